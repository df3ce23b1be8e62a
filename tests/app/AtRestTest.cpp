// What the game does while nobody touches it costs battery, and wears out the phone's storage.
#include <gmock/gmock.h>

#include <filesystem>
#include <future>
#include <map>

#include "app/LevelEntry.h"
#include "core/SerialQueue.h"
#include "core/time/DateTime.h"
#include "db/Database.h"
#include "db/Sqlite.h"
#include "engine/base/Format.h"
#include "engine/loop/Stall.h"
#include "engine/loop/Time.h"
#include "support/OverHome.h"
#include "support/WholeGame.h"
#include "support/Windows.h"

namespace {

namespace fs = std::filesystem;

struct AtRestTest : tests::WholeGame {
  static constexpr int kLevel = 40;
  AtRestTest() : WholeGame(true, kLevel) { tests::LeaveAllWindows(); }
  core::DateTime now = core::DateTime::UtcNow();

  // What lies on the disk: each file by when it was written, the game database by its commits and its tables.
  std::map<std::string, std::string> Kept(db::SqliteConnection& database) const {
    std::map<std::string, std::string> kept;
    for (const auto& file : fs::recursive_directory_iterator(folder.Path())) {
      const std::string name = file.path().filename().string();
      std::error_code isGone;  // one that is just written has another name until it is whole
      const auto written = file.last_write_time(isGone);
      if (!isGone && !name.starts_with("games.db"))
        kept[name] = std::to_string(written.time_since_epoch().count());
    }
    db::SqliteQuery version(database, "PRAGMA data_version");
    while (version.Step()) kept["games.db"] = version.Text(0);
    db::SqliteQuery tables(database, "SELECT name FROM sqlite_master WHERE type = 'table'");
    while (tables.Step()) {
      std::string& text = kept[" " + tables.Text(0)];
      db::SqliteQuery rows(database, "SELECT * FROM \"" + tables.Text(0) + "\"");
      while (rows.Step()) {
        for (int i = 0; i < rows.Columns(); ++i) text += rows.Blob(i) + "\n";
      }
    }
    return kept;
  }

  // By all clocks. The disk has what was to be written then.
  static void PassSecond() {
    const double begin = engine::Time::Real();
    engine::Loop::RunSteps(int(1 / engine::Time::StepLength()));
    std::promise<void> isWritten;
    core::SerialQueue::Post([&] { isWritten.set_value(); });
    isWritten.get_future().wait();
    engine::FinishPool();
    engine::PassAsleep(std::max(0.0, 1 - (engine::Time::Real() - begin)));
  }

  // In which seconds of a minute that was written to, and what of it. On a busy machine one write may be seen in two.
  std::vector<std::string> Writes() {
    db::SqliteConnection database(db::GamesPath());
    std::vector<std::string> writes;
    auto before = Kept(database);
    int newest = -2;
    for (int second = 0; second < 60; ++second) {
      now = now.AddSeconds(1);
      const core::StoppedClock clock(now);
      PassSecond();
      auto kept = Kept(database);
      std::string changed;
      for (const auto& [name, state] : kept) changed += before[name] == state ? "" : " " + name;
      if (!changed.empty() && second > newest + 1) {
        writes.push_back(engine::Format("{}:{}", second, changed));
        newest = second;
      }
      before = std::move(kept);
    }
    return writes;
  }

  // Of the quietest minute: the start has something to say some minutes later, and so have ten minutes of play.
  std::vector<std::string> WritesAtRest() {
    std::vector<std::string> fewest = Writes();
    for (int minute = 1; minute < 5; ++minute) {
      std::vector<std::string> writes = Writes();
      if (writes.size() < fewest.size()) fewest = std::move(writes);
    }
    return fewest;
  }
};

TEST_F(AtRestTest, HomeWritesTwiceAMinuteAtMost) {
  EXPECT_THAT(WritesAtRest(), testing::SizeIs(testing::Le(2)));
}

TEST_F(AtRestTest, SoDoesALevel) {
  app::PlayLevel(kLevel);
  ASSERT_TRUE(LevelBegins(kLevel));
  EXPECT_THAT(WritesAtRest(), testing::SizeIs(testing::Le(2)));
}

}  // namespace
