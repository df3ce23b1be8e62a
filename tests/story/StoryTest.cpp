#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "activities/Activities.h"
#include "story/Visit.h"
#include "support/Server.h"

namespace {

using tests::Owned;
using tests::Play;
using tests::Visit;
namespace fs = std::filesystem;

constexpr int64_t kBegin = 1773064800;  // 9 March 2026, 14:00
constexpr int64_t kHour = 3600;
const std::string kFolder = "/tmp/story";

struct Times {
  int64_t untilOpen = -1, left = -1;
  int state = 0;
  explicit Times(const Owned& owned, const std::string& event = "now") {
    const auto at = owned.find("time." + event);
    if (at != owned.end()) std::istringstream(at->second) >> untilOpen >> left >> state;
  }
};

std::mutex s_servers;  // they tell the whole process their addresses

struct Telling {
  std::string event, way, folder;
  std::unique_ptr<tests::Server> server;

  Telling(const std::string& event, const std::string& way) : event(event), way(way), folder(kFolder + "/" + event + "." + way) {
    fs::remove_all(folder);
    fs::create_directories(folder);
    fs::copy(kFolder + "/begin/server.db", folder + "/server.db");
    fs::copy(kFolder + "/begin/a", folder + "/a", fs::copy_options::recursive);
    const std::scoped_lock lock(s_servers);
    server = std::make_unique<tests::Server>(folder + "/server.db");
  }
  ~Telling() {
    const std::scoped_lock lock(s_servers);
    server.reset();
  }
  Owned Come(const std::string& phone, int64_t time, int wins) {
    fs::create_directories(folder + "/" + phone);
    server->SetAhead(int(time - std::time(nullptr)));
    return Play({.phone = folder + "/" + phone, .server = server->Address(), .time = time, .event = event, .acts = wins ? "home event win win home leave" : "home leave"});
  }
};

struct Story {
  std::string event;
  std::vector<int64_t> days;
  std::map<std::string, Owned> ends;
  std::string told;
};

void TellFirst(Story& story, int64_t first) {
  Telling telling(story.event, "a");
  int64_t day = first;
  Owned owned;
  for (int run = 0; run < 5; ++run) {
    owned = telling.Come("a", day, 2);
    const Times now(owned);
    if (now.left > 0) break;
    if (now.untilOpen < 0) return void(story.told = "never opens");
    day += now.untilOpen + kHour;
  }
  const Times now(owned);
  if (now.left <= 0) return void(story.told = "doesn't open");
  const int64_t end = day + now.left;
  story.days = {day, day + now.left * 6 / 10, end + kHour};
  telling.Come("a", story.days[1], 2);
  owned = telling.Come("a", story.days[2], 1);
  const Times after(owned);
  story.days.push_back(story.days[2] + std::max<int64_t>(after.untilOpen, 0) + 2 * kHour);
  telling.Come("a", story.days[3], 1);
  story.ends["a"] = telling.Come("a", story.days[3] + kHour, 0);
}

void TellAgain(Story& story, const std::string& way, const std::string& phones) {
  Telling telling(story.event, way);
  constexpr int kWins[] = {2, 2, 1, 1};
  std::set<char> used;
  for (int i = 0; i < 4; ++i) {
    telling.Come(std::string(1, phones[i]), story.days[i], kWins[i]);
    used.insert(phones[i]);
  }
  int64_t last = story.days[3] + kHour;
  for (char phone : used) story.ends[way + " on " + phone] = telling.Come(std::string(1, phone), last, 0), last += 600;
}

TEST(StoryTest, Probe) {
  fs::create_directories(kFolder + "/begin/a");
  if (!fs::exists(kFolder + "/begin/a/owned.json")) {
    tests::Server server(kFolder + "/begin/server.db");
    server.SetAhead(int(kBegin - std::time(nullptr)));
    Play({.phone = kFolder + "/begin/a", .server = server.Address(), .time = kBegin});
    server.Rows("insert into teams(id, name) values('T1', 'Otters')");
    server.Rows("insert into members select uid, 'T1', 1, 1 from players");
  }
  const Owned begin = tests::ReadOwned(kFolder + "/begin/a");
  std::vector<Story> stories;
  const char* wanted = std::getenv("MATCH3_STORY");
  for (const auto* event : activities::ActivityList::All().Everything()) {
    const std::string name = event->Def.ActivityName;
    if (name.starts_with("Probe")) continue;
    if (wanted && (" " + std::string(wanted) + " ").find(" " + name + " ") == std::string::npos) continue;
    stories.push_back({name});
  }
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (int i = 0; i < 8; ++i) {
    threads.emplace_back([&] {
      for (size_t at; (at = next++) < stories.size();) {
        Story& story = stories[at];
        const Times times(begin, story.event);
        TellFirst(story, kBegin + std::max<int64_t>(times.untilOpen, 0) + kHour);
        if (story.days.empty()) continue;
        TellAgain(story, "b", "abab");
        TellAgain(story, "d", "aacc");
      }
    });
  }
  threads.clear();
  for (const Story& story : stories) {
    std::printf("--- %s %s\n", story.event.c_str(), story.told.c_str());
    if (story.days.empty()) continue;
    const Owned& first = story.ends.at("a");
    for (const auto& [name, value] : first)
      if (!name.starts_with("other.") && !name.starts_with("event.") && !name.starts_with("time") && !(begin.contains(name) && begin.at(name) == value))
        std::printf("    %s: %s -> %s\n", name.c_str(), begin.contains(name) ? begin.at(name).c_str() : "0", value.c_str());
    for (const auto& [way, owned] : story.ends) {
      if (way == "a") continue;
      std::set<std::string> names;
      for (const auto* each : {&first, &owned})
        for (const auto& [name, value] : *each) names.insert(name);
      for (const std::string& name : names) {
        if (name.starts_with("other.")) continue;
        const auto of = [&](const Owned& all) { return all.contains(name) ? all.at(name) : std::string("0"); };
        if (of(first) != of(owned)) std::printf("  %s: %s: %s, not %s\n", way.c_str(), name.c_str(), of(owned).substr(0, 200).c_str(), of(first).substr(0, 200).c_str());
      }
    }
  }
}

}  // namespace
