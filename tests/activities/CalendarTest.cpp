// When what is open. Eight weeks, day by day: nobody meets two events of a kind, or too many, or from some level on
// none. An event that comes goes into its lane here. With MATCH3_CALENDAR=1 it prints them all, by the files of their rows
// and with the level from which on they run. Where several share a file, their ActivityID follows. What has a star is all
// that players of some level have:
//
//                       teams               helpers         small prizes      others               stations
//   Friday 20 March     teamevents 59 (23)  ultimate (31)   missions 43 (26)  propellerchase (17)  breakthrough 8 (14)*  ...
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>

#include "activities/Activities.h"
#include "activities/ActivityTables.h"
#include "activities/families/TimeSyntax.h"
#include "activities/merge/IMergePassActivity.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "events/teamduel/JackpotManager.h"
#include "support/Content.h"
#include "support/Pictures.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/AutoPopTable.h"

namespace {

using activities::ActivityManagerBase;
using core::DateTime;

// Both ends are included when the levels are walked through.
constexpr int kFirstLevel = 10, kLastLevel = 200;
// Levels 10 to 13 may have a day with nothing open; 14 and above may not.
constexpr int kAlwaysSomething = 14;  // from this level on
// Of the lanes that are looked at, all but Teams count towards this. Those are six, so one event
// in each just reaches it.
constexpr int kMost = 6;

// The order matters: whatever stands up to Offers is left out of the eight weeks' check by a
// comparison. A lane whose events mustn't meet has to come after Offers.
enum Lane { Always, Offers, Teams, Helpers, SmallPrizes, Others, Stations, Table, World };
// The keys are the ActivityName of each event, letter for letter. An event that is missing here
// fails the first test and is passed over by the counts.
const std::map<std::string, Lane> kLanes{
    {"activity_buff", Always},
    {"activity_super_propeller", Always},
    {"activity_super_card_buff", Always},
    {"coin_buff", Always},
    {"Collection", Always},
    {"season", Always},
    {"weekly_contest_activity", Always},
    {"AchievementSystem", Always},
    {"merge_boost_activity", Always},
    {"savingpot", Offers},
    {"TurntableGift", Offers},
    {"new_chain_gift", Offers},
    {"four_day_gift", Offers},
    {"Add5MovesPack", Offers},
    {"bubble_gift", Offers},
    {"doublegiftbags", Offers},
    {"everlasting_treasure", Offers},
    {"coinbonanza", Offers},
    {"week_package", Offers},
    {"front_ice_break", Offers},
    {"ice_break", Offers},
    {"new_friend_gift", Offers},
    {"new_friend_gift_199", Offers},
    {"new_friend_gift_099", Offers},
    {"FogEnergyGiftBag", Offers},
    {"teampack", Offers},
    {"team_goal", Teams},
    {"TouchdownBattle_New", Teams},
    {"Jackpot", Teams},
    {"Streak", Helpers},
    {"Ultimate", Helpers},
    {"Pinata", SmallPrizes},
    {"abyssalGemQuest", SmallPrizes},
    {"pirateTreasure", SmallPrizes},
    {"mission_control_activity", SmallPrizes},
    {"champions_clash", Others},
    {"tennisduel", Others},
    {"propeller_chase", Others},
    {"brave_rush", Others},
    {"GemDash", Others},
    {"oneshot", Others},
    {"sorvane_ascent_activity", Others},
    {"mission_pursuit_activity", Stations},
    {"waterrace", Stations},
    {"cakeadventure", Stations},
    {"missilerace", Stations},
    {"racevoyage", Stations},
    {"bingoactivity", Table},
    {"temple_digging", Table},
    {"knock_ball_activity", Table},
    {"DragonNest", Table},
    {"FogExploration", World},
    {"merge_3_activity", World},
    {"merge_5_activity", World},
    {"merge4_activity", World},
    {"merge_rush_activity", World},
};

using Events = std::vector<const ActivityManagerBase*>;

// The pointers belong to the list of activities; nothing here may delete them.
Events AllEvents() {  // but for those that only tests know
  Events events;
  for (const ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
    if (!std::string_view(event->Def.ActivityName).starts_with("Probe")) events.push_back(event);
  }
  return events;
}

// DayOfWeek counts from 0 for Sunday, Month from 1, hence the one taken off: March is 3 and stands
// at index 2.
std::string NameOf(const DateTime& day) {
  constexpr const char* kDays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                   "Thursday", "Friday", "Saturday"};
  constexpr const char* kMonths[] = {"January", "February", "March",     "April",   "May",      "June",
                                     "July",    "August",   "September", "October", "November", "December"};
  return engine::Format("{} {} {}", kDays[day.DayOfWeek()], day.Day(), kMonths[day.Month() - 1]);
}

// By their ActivityID.
std::map<int, std::string> ReadFilesOfRows() {
  // A set, because an event may have several rows in a file and must still count as one.
  std::map<std::string, std::set<int>> events;
  for (const char* table : {"TimeActivityControllerTable", "TimeSyntaxActivityConfigTable"}) {
    for (const auto& file :
         std::filesystem::directory_iterator(tests::SourceFolder() / "content/tables" / table)) {
      const auto rows = engine::Json::Parse(engine::Files::Read(file.path().string()).value());
      // The number stands in the column ActivityID where a row has one, else in ID.
      for (const engine::Json& row : rows.Items())
        events[file.path().stem().string()].insert(row[row.Find("ActivityID") ? "ActivityID" : "ID"].AsInt());
    }
  }
  // A file with one event gives its bare name, one with several adds the number, as in "missions
  // 43". Should two files hold the same number, the later one in the alphabet wins, since the map
  // goes through them in that order.
  std::map<int, std::string> names;
  for (const auto& [file, ids] : events)
    for (const int id : ids) names[id] = ids.size() == 1 ? file : engine::Format("{} {}", file, id);
  return names;
}

// The files are read at the first call and kept for the rest of the run. An event without a row in
// them goes by its ActivityName.
std::string NameOf(const ActivityManagerBase& event) {
  static const std::map<int, std::string> files = ReadFilesOfRows();
  const auto file = files.find(event.Def.ActivityID);
  return file == files.end() ? event.Def.ActivityName : file->second;
}

// "breakthrough 7 and waterrace"
std::string NamesOf(const Events& events) {
  std::string names;
  for (size_t i = 0; i < events.size(); ++i) {
    // The last name gets the "and". With three, the second follows a comma (2 < 3) and the third
    // an "and" (3 < 3 is false): "a, b and c".
    if (i > 0) names += i + 1 < events.size() ? ", " : " and ";
    names += NameOf(*events[i]);
  }
  return names.empty() ? "nothing" : names;
}

// Writes one line for a day. Always and Offers have no column, as the caller never puts them into
// the map.
void Print(const DateTime& day, const std::map<Lane, Events>& open,
           const std::set<const ActivityManagerBase*>& alone) {
  constexpr struct {
    Lane lane;
    const char* name;
    int width;
  } kColumns[] = {{Teams, "teams", 20},   {Helpers, "helpers", 16},   {SmallPrizes, "small prizes", 20},
                  {Others, "others", 22}, {Stations, "stations", 22}, {Table, "table", 16},
                  {World, "world", 22}};
  // The headings come anew each Monday. The eight weeks begin on one, so the first line has them
  // too.
  if (day.DayOfWeek() == 1) {
    std::printf("\n%-20s", "");
    for (const auto& column : kColumns) std::printf("%-*s", column.width, column.name);
    std::printf("\n");
  }
  std::printf("%-20s", NameOf(day).c_str());
  for (const auto& column : kColumns) {
    std::string events;
    if (const auto lane = open.find(column.lane); lane != open.end()) {
      for (const ActivityManagerBase* event : lane->second)
        events += engine::Format("{} ({}){} ", NameOf(*event), event->OpenLevel(),
                                 alone.contains(event) ? "*" : "");
    }
    // The width pads but doesn't cut: a longer entry pushes the columns after it to the right.
    std::printf("%-*s", column.width, events.c_str());
  }
  std::printf("\n");
}

// The player stays at the last level throughout. What a lower level meets is worked out from each
// event's OpenLevel, not by changing him.
struct CalendarTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  CalendarTest() : TimedEvents({"TimeSyntaxActivityConfigTable"}) { user().MaxLevel = kLastLevel; }
};

// For each day it gathers what is open into lanes, then walks through the levels and asks three
// things: one event at most in a lane, not too many together, and something from level 14 on.
TEST_F(CalendarTest, EightWeeksHoldOneToSixEventsNeverTwoOfAKind) {
  Begin();
  for (const ActivityManagerBase* event : AllEvents())
    EXPECT_TRUE(kLanes.contains(event->Def.ActivityName)) << event->Def.ActivityName << " has no lane";
  for (int day = 0; day < 8 * 7; ++day) {
    // Day 0 is Monday 9 March and day 55 Sunday 3 May, each looked at once, at 15:00. An event
    // that opens and closes between two such looks isn't seen.
    user().FixAppTime(DateTime(2026, 3, 9, 15).AddSeconds(day * 86400.0));
    std::map<Lane, Events> open;
    for (const ActivityManagerBase* event : AllEvents()) {
      const auto lane = kLanes.find(event->Def.ActivityName);
      // Zero seconds to the next opening means that it is open now. A missing lane has been
      // reported before the loop.
      if (lane == kLanes.end() || lane->second <= Offers || event->GetSecondsToNextOpen() != 0) continue;
      // An event whose place the jackpot takes is not counted, or it would stand in the calendar
      // beside its substitute.
      if (events::JackpotManager::Instance().TakesPlaceOf(event->Def.ActivityID)) continue;
      open[lane->second].push_back(event);
    }
    // Begun anew each day, with the complaint's text as the key. A clash that starts at level 31
    // and lasts to 200 is reported once, with 31; if a further event joins it, the text differs
    // and is told again.
    std::set<std::string> told;  // what holds from one level on is said once
    std::set<const ActivityManagerBase*> alone;
    for (int level = kFirstLevel; level <= kLastLevel; ++level) {
      const auto expect = [&](bool isSo, const std::string& otherwise) {
        // The text is only put into the set when the check has failed, because the first condition
        // cuts the second short.
        if (isSo || !told.insert(otherwise).second) return;
        ADD_FAILURE() << NameOf(user().AppTime) << ", level " << level << ": " << otherwise;
      };
      Events all;
      for (const auto& [lane, events] : open) {
        Events here;
        // An event counts from its OpenLevel on, that level included.
        std::ranges::copy_if(events, std::back_inserter(here),
                             [level](const auto* event) { return level >= event->OpenLevel(); });
        expect(here.size() <= 1, NamesOf(here) + " are of one kind");
        // One more than the others: it's for those who are in one.
        if (lane != Teams) all.insert(all.end(), here.begin(), here.end());
      }
      expect(int(all.size()) <= kMost, NamesOf(all) + " are too many");
      // Teams isn't in this list, so a day on which only a team event is open still counts as
      // empty.
      expect(!all.empty() || level < kAlwaysSomething, "nothing is open");
      // One level at which it stands alone is enough for the star, even if others join it higher
      // up.
      if (all.size() == 1 && level >= kAlwaysSomething) alone.insert(all.front());
    }
    if (std::getenv("MATCH3_CALENDAR")) Print(user().AppTime, open, alone);
    // Without the printing the first bad day ends the test. With it the weeks run to the end, so
    // that the table is whole.
    if (HasFailure() && !std::getenv("MATCH3_CALENDAR")) return;
  }
}

// The game knows it by one table, the servers by the other.
TEST_F(CalendarTest, TheTeamsGoalHasTheSameWeekForGameAndServers) {
  constexpr int kTeamGoal = 19;
  const auto game = activities::TimeSyntaxInfo::Create(kTeamGoal);
  const auto* servers = config::GameTable::TimeActivityOpenConfigTableAsset.Lookup(kTeamGoal);
  // Both are dereferenced from here on, so a missing row has to stop the test.
  ASSERT_TRUE(game && servers);
  ASSERT_EQ(game->Times.Zones.size(), 1u);
  EXPECT_EQ(activities::TimeActivityOpenType(servers->OpenType),
            activities::TimeActivityOpenType::enNormalWeek);
  EXPECT_EQ(game->Times.LoopSeconds, 7 * 86400);
  DateTime start;
  ASSERT_TRUE(DateTime::TryParse(servers->Anchor, start));
  const auto& zone = game->Times.Zones.front();
  // The servers' anchor is a date, the game's zone a place within its repeating week. Find turns
  // the first into the second, and it must fall exactly on the zone's start.
  EXPECT_EQ(game->Times.Find(start).Time, zone.Start);
  // The servers count in minutes, the game in seconds: a Duration of 1440 would ask for a zone of
  // 86400.
  EXPECT_EQ(zone.End - zone.Start, servers->Duration * 60);
}

// Whoever reaches a level, on whatever day, meets one of the things that open there.
TEST_F(CalendarTest, InTheFirstHourEachLevelBringsOneNewThingAtMost) {
  constexpr int kLast = 24;
  // Levels at which something other than an event opens. There no event may open at all.
  const std::map<int, std::string> others{
      {10, "ranks"}, {13, "boosters"}, {15, "boosters"}, {21, "houses"}, {22, "teams"}};
  Begin();
  for (int day = 0; day < 8 * 7; ++day) {
    user().FixAppTime(DateTime(2026, 3, 9, 15).AddSeconds(day * 86400.0));
    // Keyed by the level at which they open, not by lane: two events of different kinds clash here
    // if they begin at the same level.
    std::map<int, Events> news;
    for (const ActivityManagerBase* event : AllEvents()) {
      const auto lane = kLanes.find(event->Def.ActivityName);
      // Offers, team events and the achievements don't count as news, nor does what has no lane.
      // The rest of Always does count, unlike in the test of the eight weeks.
      const bool isQuiet = lane == kLanes.end() || lane->second == Offers || lane->second == Teams ||
                           lane->first == "AchievementSystem";
      if (!isQuiet && event->GetSecondsToNextOpen() == 0) news[event->OpenLevel()].push_back(event);
    }
    for (const auto& [level, events] : news) {
      if (level < kFirstLevel || level > kLast) continue;
      const auto other = others.find(level);
      // At level 13, where the boosters come, 0 events are allowed; at level 14, which isn't in
      // the map, 1.
      EXPECT_LE(events.size(), other == others.end() ? 1u : 0u)
          << NameOf(user().AppTime) << ", level " << level << ": " << NamesOf(events)
          << (other == others.end() ? "" : " beside " + other->second);
    }
    if (HasFailure()) return;
  }
}

struct MergeLooksTest : tests::TimedEvents {
  MergeLooksTest() : TimedEvents({"TimeActivityExtendTable"}) { user().MaxLevel = kLastLevel; }
};

// Goes through a year day by day and collects the pairs of look and prize that each merging event
// shows. Being a set, it keeps a pair once however many days it lasts.
TEST_F(MergeLooksTest, ThreeRunsOfAMergingEventHaveThreeLooksWithAPrizeEach) {
  Begin();
  std::map<std::string, std::set<std::pair<std::string, int>>> looks;
  for (int day = 0; day < 366; ++day) {
    user().FixAppTime(DateTime(2026, 3, 9, 15).AddSeconds(day * 86400.0));
    for (ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
      // Gives null for events that aren't of the merging kind, which are then skipped.
      auto* merging = dynamic_cast<activities::IMergePassActivity*>(event);
      if (!merging || event->GetSecondsToNextOpen() != 0) continue;
      const auto& timed = merging->Event();
      looks[event->Def.ActivityName].emplace(timed.ThemeId(), timed.GetRewardId(-1));
    }
  }
  // Without this the loop below would pass if no event had been found.
  EXPECT_EQ(looks.size(), 4u);
  for (const auto& [name, found] : looks) {
    std::set<std::string> themes;
    std::set<int> prizes;
    for (const auto& [theme, prize] : found) themes.insert(theme), prizes.insert(prize);
    EXPECT_EQ(themes, (std::set<std::string>{"1", "2", "3"})) << name;
    EXPECT_EQ(prizes.size(), 3u) << name;
    // Three looks, three prizes and three pairs together mean one prize for each look. If look 1
    // came with two prizes, there would be four pairs.
    EXPECT_EQ(found.size(), 3u) << name << ": a look has always the same prize";
  }
}

// Without one it passes for something that the player has tapped, and comes into the midst of whatever he does.
TEST_F(CalendarTest, EachPageHasAPlaceAmongThePopUpsOfHome) {
  for (const ActivityManagerBase* event : AllEvents()) {
    const auto page = event->Def.Page;
    if (!page.Create) continue;
    EXPECT_TRUE(config::GameTable::AutoPopTableAsset.Lookup(int(page.PopId))) << event->Def.ActivityName;
  }
}

// By it home knows whose icon stands for a pop-up.
TEST_F(CalendarTest, ThePopUpsOfAnEventBeginWithItsNumber) {
  for (const ActivityManagerBase* event : AllEvents()) {
    if (event->IconType() == home::enIconType::enAbandoned) continue;
    for (const int pop : {int(event->Def.Page.PopId), int(event->Def.LastPagePop)}) {
      // The number is the ActivityID followed by two digits: 4302 / 100 is 43. Numbers below 100
      // belong to no event in this way and are let through.
      EXPECT_TRUE(pop < 100 || pop / 100 == event->Def.ActivityID) << event->Def.ActivityName;
    }
  }
}

}  // namespace
