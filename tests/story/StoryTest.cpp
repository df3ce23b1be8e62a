// One player, any phone: the life of each event is told in several ways, and in the end he owns the same in all of them, on
// each of his phones.
//
// He comes on the event's first day, on a later one, after its end, and in its next run. Each time he looks at home until
// nothing opens by itself any more, opens the event, and wins levels. A visit is a process of its own, in the folder of its
// phone (Visit.h). All phones have one server, whose clock stands at the day of the visit. An event that is added later is
// told by itself.
//
// The first telling, on one phone, finds the days, and what the others are compared with. kWays has those. It takes minutes,
// so it is told only when asked for:
//
//   MATCH3_STORY=quick build/debug/tests --gtest_filter='StoryTest.*'
//
//   MATCH3_STORY=quick               most events, in the first ways, in which most was lost: as CI does, in a few minutes
//   MATCH3_STORY=all                 all events in all ways
//   MATCH3_STORY="Pinata GemDash"    these events in all ways
//   MATCH3_STORY_WAY="killed|slow"   ... only on one phone and in these ways, and all folders stay
//
// exceptions.json names the events that the quick half leaves out, each with its reason: most give this player nothing.
// "GemDash: killed in each visit" would leave out one way.
//
// The folders of a telling that differs stay in /tmp/match3-story-*, each phone with a log of what the player saw there and
// was given.
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "activities/Activities.h"
#include "activities/teamevents/TeamEvent.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "story/Visit.h"
#include "support/Pictures.h"
#include "support/Server.h"
#include "support/WholeGame.h"

namespace {

using tests::Account;
namespace fs = std::filesystem;

constexpr int64_t kHour = 3600;
constexpr int64_t kBegin = 1'773'064'800;  // a Monday in March 2026, 14:00

// ---------------------------------------------------------------- the story

enum Day { First, Later, LastHour, AfterEnd, NextRun, kDays };

enum Trouble {
  None,
  Offline,
  SlowAnswers,       // home is there before his records
  FirstAnswersFail,  // to each question, as after a break of the servers
  PicturesMissing,   // those of the event, as after an update
  DateAhead,         // by ten days, without a connection
  StoreIsSilent,  // it takes what he pays, and tells it in the next visit without this trouble, on whichever phone
};

struct Chapter {
  char phone;
  Day day;
  const char* acts;
  Trouble trouble = None;
};
using Way = std::vector<Chapter>;

constexpr const char kFirst[] = "home event spree win lose home leave",
                     kLater[] = "home event spree win home leave", kAfterEnd[] = "home win home leave",
                     kNextRun[] = "home event win home leave";

const Way kOnePhone{
    {'a', First, kFirst}, {'a', Later, kLater}, {'a', AfterEnd, kAfterEnd}, {'a', NextRun, kNextRun}};

constexpr size_t kQuickWays = 2;  // the first ones
const std::vector<std::pair<const char*, Way>> kWays{
    {"another phone at each moment",
     {{'a', First, kFirst},
      {'b', Later, kLater},
      {'a', AfterEnd, "page leave"},
      {'c', AfterEnd, "paid leave"},
      {'b', AfterEnd, kAfterEnd},
      {'a', NextRun, kNextRun}}},
    {"the event's pictures come a day late",  // he had joined before
     {{'a', First, "home event leave"},
      {'a', First, "spree leave", PicturesMissing},
      {'a', First, "home play win lose home leave"},
      {'a', Later, kLater},
      {'a', AfterEnd, kAfterEnd},
      {'a', NextRun, kNextRun}}},
    {"two phones, and after the end the one that he had last",
     {{'a', First, kFirst}, {'b', Later, kLater}, {'b', AfterEnd, kAfterEnd}, {'b', NextRun, kNextRun}}},
    {"two phones in turn",
     {{'a', First, kFirst}, {'b', Later, kLater}, {'a', AfterEnd, kAfterEnd}, {'b', NextRun, kNextRun}}},
    {"two phones in turn, and slow answers",
     {{'a', First, kFirst},
      {'b', Later, kLater},
      {'a', AfterEnd, kAfterEnd, SlowAnswers},
      {'b', NextRun, kNextRun, SlowAnswers}}},
    {"the other phone while the prize lies on the screen",
     {{'a', First, kFirst},
      {'b', Later, kLater},
      {'a', AfterEnd, "paid leave"},
      {'b', AfterEnd, kAfterEnd},
      {'a', NextRun, kNextRun}}},
    {"gone before home has told him anything",  // as after a round of gems, or a race
     {{'a', First, "home event spree win lose leave"},
      {'b', Later, kLater},
      {'a', AfterEnd, kAfterEnd},
      {'b', NextRun, kNextRun}}},
    {"a new phone after the end",
     {{'a', First, kFirst}, {'a', Later, kLater}, {'b', AfterEnd, kAfterEnd}, {'b', NextRun, kNextRun}}},
    {"no connection before and after the end",
     {{'a', First, kFirst},
      {'a', Later, "home event leave"},  // without one, no race can be joined
      {'a', Later, "spree win home leave", Offline},
      {'a', AfterEnd, "home leave", Offline},  // nor is the end certain: a level would count
      {'a', AfterEnd, kAfterEnd},
      {'a', NextRun, kNextRun}}},
    {"killed in each visit",  // what was played of a level is kept: it goes on
     {{'a', First, "home event spree enter kill"},
      {'a', First, "home lose home leave"},
      {'a', Later, "home event spree win kill"},
      {'a', Later, "home leave"},
      {'a', AfterEnd, "paid kill"},
      {'a', AfterEnd, "home enter kill"},
      {'a', AfterEnd, "home leave"},
      {'a', NextRun, "home event enter kill"},
      {'a', NextRun, "home leave"}}},
    {"a level that was cut off is won on the other phone",
     {{'a', First, kFirst},
      {'b', Later, "home event enter kill"},
      {'a', Later, kLater},
      {'b', Later, "home leave"},
      {'a', AfterEnd, kAfterEnd},
      {'b', NextRun, kNextRun}}},
    {"the end in a level",  // which is won too late to count: one less follows
     {{'a', First, kFirst},
      {'a', LastHour, "home event spree win late home leave"},
      {'a', AfterEnd, "home leave"},
      {'a', NextRun, kNextRun}}},
    {"the first answer to each question fails",
     {{'a', First, kFirst, FirstAnswersFail},
      {'a', Later, kLater, FirstAnswersFail},
      {'a', AfterEnd, kAfterEnd, FirstAnswersFail},
      {'a', NextRun, kNextRun, FirstAnswersFail}}},
    {"the phone's date is ahead for one visit",
     {{'a', First, kFirst},
      {'a', First, "home leave", DateAhead},
      {'a', Later, kLater},
      {'a', AfterEnd, kAfterEnd},
      {'a', NextRun, kNextRun}}},
};

// What the event's page sells is bought on the first day. These are compared with the first of them.
constexpr const char kBuys[] = "home event spree buy win lose home leave";
const std::vector<std::pair<const char*, Way>> kPaidWays{
    {"paid, and answered at once",
     {{'a', First, kBuys}, {'a', Later, kLater}, {'a', AfterEnd, kAfterEnd}, {'a', NextRun, kNextRun}}},
    {"paid, and answered after the end",
     {{'a', First, kBuys, StoreIsSilent},
      {'a', Later, kLater, StoreIsSilent},
      {'a', AfterEnd, kAfterEnd},
      {'a', NextRun, kNextRun}}},
    {"paid, and answered after the end on the other phone",
     {{'a', First, kBuys, StoreIsSilent},
      {'b', Later, kLater, StoreIsSilent},
      {'b', AfterEnd, kAfterEnd},
      {'a', NextRun, kNextRun}}},
};

// ---------------------------------------------------------------- a telling of it

std::mutex s_servers;  // each tells the whole process its address

class Telling {
 public:
  Telling(const std::string& event, const fs::path& folder, const fs::path& begin)
      : m_event(event), m_folder(folder) {
    fs::create_directories(folder);
    if (!begin.empty()) fs::copy(begin, folder, fs::copy_options::recursive);
    const std::scoped_lock lock(s_servers);
    m_server = std::make_unique<tests::Server>(folder / "server.db");
  }
  ~Telling() {
    const std::scoped_lock lock(s_servers);
    m_server.reset();
  }
  void JoinTeam() {
    m_server->Rows("insert into teams(id, name) values('T1', 'Otters')");
    m_server->Rows("insert into members select uid, 'T1', 1, 1 from players");
  }
  Account Visit(int64_t time, const Chapter& part) {
    const fs::path phone = m_folder / std::string(1, part.phone);
    fs::create_directories(phone);
    constexpr int64_t kFarAhead = 10 * 24 * kHour;
    const Trouble trouble = part.trouble;
    m_server->Forget();
    m_server->Tell(engine::Json::Object{{"time", time}});
    if (trouble == SlowAnswers) m_server->Next("/qn/user/me/storage*", "", {{"wait", 7}});
    if (trouble == FirstAnswersFail) m_server->Next("*", "fail", {{"each", true}});
    // What he has paid is the store's to know, not the phone's.
    const fs::path orders = m_folder / "orders.json", ordersHere = phone / "trial_store.json";
    if (trouble != StoreIsSilent && fs::exists(orders)) fs::rename(orders, ordersHere);
    const Account account = tests::Play({.phone = phone,
                                         .server = m_server->Address(),
                                         .time = trouble == DateAhead ? time + kFarAhead : time,
                                         .event = m_event,
                                         .acts = part.acts,
                                         .isOnline = trouble != Offline && trouble != DateAhead,
                                         .lacksPictures = trouble == PicturesMissing,
                                         .isStoreSilent = trouble == StoreIsSilent});
    if (fs::exists(ordersHere)) fs::rename(ordersHere, orders);
    return account;
  }

 private:
  const std::string m_event;
  const fs::path m_folder;
  std::unique_ptr<tests::Server> m_server;
};

// ---------------------------------------------------------------- all tellings of one event

struct Ending {
  std::string way = "one phone";
  Account account = {};
  int coinsOfLevels = 0;  // among them
};

struct Story {
  std::string event;
  bool needsTeam = false;
  int64_t days[kDays] = {};
  Ending end = {};  // that of the other tellings shall be the same
  bool isTold = false, givesNothing = false;
  std::vector<std::string> differences = {};
};

class Teller {
 public:
  explicit Teller(const fs::path& folder) : m_folder(folder) {
    ::setenv(tests::WholeGame::kContentFile, (folder / "content").c_str(), 1);
    Telling begin("", folder / "begin", {});
    begin.Visit(kBegin, {'a', First, "home leave"});
  }

  // On one phone. False: it doesn't open for this player.
  bool TellFirst(Story& story) const {
    constexpr int kRuns = 5;  // others may take its place
    int64_t day = kBegin + kHour;
    for (int run = 0; run < kRuns; ++run) {
      const fs::path folder = FolderOf(story, "one phone");
      fs::remove_all(folder);
      Telling telling(story.event, folder, m_folder / "begin");
      if (story.needsTeam) telling.JoinTeam();
      const Account first = telling.Visit(day, kOnePhone[0]);
      if (first.left > 0) {
        FindDays(story, telling, day, first.left);
        auto given = GivenIn(folder);
        story.end.coinsOfLevels = given[tests::kOfLevels];
        given.erase(tests::kOfLevels), given.erase("coins: BasicCoin");  // of the first day
        story.givesNothing = given.empty();
        return true;
      }
      if (first.opensIn < 0) return false;
      day += first.opensIn + kHour;
    }
    return false;
  }

  void TellAgain(Story& story, const std::string& name, const Way& way) const {
    const size_t before = story.differences.size();
    for (const Ending& end : Tell(story, name, way)) Compare(story, end);
    if (story.differences.size() > before)
      CompareGifts(story, FolderOf(story, story.end.way), FolderOf(story, name));
  }

  // The first one is what the others are compared with.
  template <class Wanted>
  void TellPaidWays(Story& story, Wanted isWanted) const {
    const auto& [first, firstWay] = kPaidWays.front();
    if (std::ranges::none_of(kPaidWays, [&](const auto& way) { return isWanted(way.first); })) return;
    Ending paid = Tell(story, first, firstWay).front();
    if (paid.account.bought == 0) return;
    paid.way = first;
    const Ending unpaid = std::exchange(story.end, paid);
    for (const auto& [name, way] : kPaidWays)
      if (name != first && isWanted(name)) TellAgain(story, name, way);
    story.end = unpaid;
  }

 private:
  // As it is on each of his phones.
  std::vector<Ending> Tell(const Story& story, const std::string& name, const Way& way) const {
    const fs::path folder = FolderOf(story, name);
    Telling telling(story.event, folder, m_folder / "begin");
    if (story.needsTeam) telling.JoinTeam();
    std::set<char> phones;
    int64_t time = 0;
    int bought = 0;
    for (const Chapter& part : way) {
      time = std::max(time + kHour / 20, story.days[part.day]);  // what runs for ten minutes still does
      bought = std::max(bought, telling.Visit(time, part).bought);
      phones.insert(part.phone);
    }
    std::vector<Ending> ends;
    for (char phone : phones) {
      Account account = telling.Visit(time += kHour, {phone, NextRun, "home leave"});
      account.bought = bought;
      ends.push_back({name + ", phone " + phone, account, GivenIn(folder)[tests::kOfLevels]});
    }
    return ends;
  }

  fs::path FolderOf(const Story& story, const std::string& way) const { return m_folder / story.event / way; }

  static void FindDays(Story& story, Telling& telling, int64_t first, int64_t left) {
    story.days[First] = first;
    story.days[Later] = first + left * 6 / 10;
    story.days[LastHour] = first + left - kHour;
    story.days[AfterEnd] = first + left + kHour;
    telling.Visit(story.days[Later], kOnePhone[1]);
    const Account after = telling.Visit(story.days[AfterEnd], kOnePhone[2]);
    story.days[NextRun] = story.days[AfterEnd] + std::max<int64_t>(after.opensIn, 0) + 2 * kHour;
    telling.Visit(story.days[NextRun], kOnePhone[3]);
    story.end.account = telling.Visit(story.days[NextRun] + kHour, {'a', NextRun, "home leave"});
  }

  // What levels bring is a matter of luck, and no event's.
  static void Compare(Story& story, const Ending& end) {
    if (end.account.owned.empty())
      return story.differences.push_back(end.way + ": the game didn't get as far as its end");
    auto all = end.account.owned;
    all.insert(story.end.account.owned.begin(), story.end.account.owned.end());
    for (const auto& [name, unused] : all) {
      const auto of = [&name = name](const Ending& each) {
        const auto at = each.account.owned.find(name);
        return (at == each.account.owned.end() ? 0 : at->second) - (name == "coins" ? each.coinsOfLevels : 0);
      };
      if (of(end) != of(story.end))
        story.differences.push_back(end.way + ": " + std::to_string(of(end)) + " " + name + ", " +
                                    story.end.way + ": " + std::to_string(of(story.end)));
    }
  }

  static std::map<std::string, int> GivenIn(const fs::path& telling) {
    std::map<std::string, int> all;
    for (const auto& phone : fs::directory_iterator(telling))
      if (phone.is_directory())
        for (const auto& [what, count] : tests::Given(phone.path())) all[what] += count;
    return all;
  }
  static void CompareGifts(Story& story, const fs::path& first, const fs::path& other) {
    std::map<std::string, int> more = GivenIn(other);
    for (const auto& [what, count] : GivenIn(first)) more[what] -= count;
    for (const auto& [what, count] : more)
      if (count != 0) story.differences.push_back("    given " + std::to_string(count) + " " + what);
  }

  const fs::path m_folder;
};

bool IsNamed(const std::string& way, const char* names) {
  if (!names) return true;
  std::istringstream parts(names);
  for (std::string name; std::getline(parts, name, '|');)
    if (way.find(name) != way.npos) return true;
  return false;
}

TEST(StoryTest, OnAnyPhoneThePlayerOwnsTheSame) {
  const std::string wanted = std::getenv("MATCH3_STORY") ? std::getenv("MATCH3_STORY") : "";
  if (wanted.empty()) GTEST_SKIP() << "MATCH3_STORY says what is told";
  const char* only = std::getenv("MATCH3_STORY_WAY");
  char name[] = "/tmp/match3-story-XXXXXX";
  const fs::path folder = ::mkdtemp(name);
  const auto exceptions = engine::Json::Parse(
      *engine::Files::Read(tests::SourceFolder() / "tests/story/exceptions.json"), "exceptions.json");
  std::vector<Story> stories;
  for (const activities::ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
    const std::string& name = event->Def.ActivityName;
    const bool isWanted = (wanted == "quick" && !exceptions.Find(name)) || wanted == "all" ||
                          (" " + wanted + " ").find(" " + name + " ") != wanted.npos;
    if (!isWanted || name.starts_with("Probe")) continue;
    stories.push_back({name, dynamic_cast<const activities::TeamEventHost*>(event) != nullptr});
  }
  ASSERT_FALSE(stories.empty()) << "No event is called " << wanted;
  const auto report = [&](const Story& story) {  // at once: who ends a long run keeps what it found
    const bool isException = exceptions.Find(story.event);
    if (!story.isTold && !isException) ADD_FAILURE() << story.event << " doesn't open";
    if (story.givesNothing && !isException) ADD_FAILURE() << story.event << " gives nothing";
    for (const std::string& difference : story.differences)
      ADD_FAILURE() << story.event << ": " << difference;
    if (story.differences.empty() && !only) fs::remove_all(folder / story.event);
  };
  const Teller teller(folder);
  const size_t ways = wanted == "quick" ? kQuickWays : kWays.size();
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads(2 *
                                    std::max(2u, std::thread::hardware_concurrency()));  // they often wait
  for (std::jthread& thread : threads) {
    thread = std::jthread([&] {
      for (size_t at; (at = next++) < stories.size();) {
        stories[at].isTold = teller.TellFirst(stories[at]);
        const auto isWanted = [&](const char* way) {
          return !exceptions.Find(stories[at].event + ": " + way) && IsNamed(way, only);
        };
        for (size_t way = 0; stories[at].isTold && way < ways; ++way)
          if (isWanted(kWays[way].first)) teller.TellAgain(stories[at], kWays[way].first, kWays[way].second);
        if (stories[at].isTold && wanted != "quick") teller.TellPaidWays(stories[at], isWanted);
        report(stories[at]);
      }
    });
  }
  threads.clear();
  if (!HasFailure() && !only) fs::remove_all(folder);
}

}  // namespace
