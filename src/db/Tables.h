/*
 * Declares one struct per table, from which the templates in Table.h derive the statements that
 * create, read and write it. Table gives the name, the key and the columns that deviate, while
 * FIELDS decides which members are stored and in which order they are bound and read. A member
 * missing from FIELDS is not stored, and one renamed without its old column name gets a new column
 * while the old values stay behind unread. The leaderboard rows share their members through base
 * structs, and ForEachTable passes the row types to a caller.
 */
#pragma once
// The rows of the game database. Moments are counted in ticks of 100 nanoseconds since the year 1; 0 is
// never. A member's name is its column unless the table says otherwise.
#include <cstdint>
#include <string>

#include "db/TableInfo.h"

namespace db {

// The player's base times: a single row.
struct SqlUserTableData {
  // These entries fill all nine places that TableInfo has for columns, so another one needs a
  // larger array there. A nullptr keeps the member's name as the column; the "0" after it is what
  // rows get that are older than the column.
  static constexpr TableInfo Table{
      .name = "t_user",
      .columns = {{"RegisterTime", "registertime"},
                  {"AppTime", "apptime"},
                  {"LastUpdateAppTime", "lasttime"},
                  {"LastRequestUserPurchaseTypeDate", "last_request_purchase_type_time"},
                  {"DateOfExit", nullptr, "0"},
                  {"LoginDateTime", nullptr, "0"},
                  {"LoginTime", nullptr, "0"},
                  {"DailyFirstLaunchTime", nullptr, "0"},
                  {"FirstCmpShowAppTime", nullptr, "0"}}};
  // The fixed key keeps the table at one row: Replace runs into the conflict on Id 1 and updates
  // that row in place of adding a second.
  int Id = 1;
  int64_t RegisterTime = 0, AppTime = 0, LastUpdateAppTime = 0, LastRequestUserPurchaseTypeDate = 0;
  int64_t DateOfExit = 0, LoginDateTime = 0, LoginTime = 0, DailyFirstLaunchTime = 0, FirstCmpShowAppTime = 0;
  // The initial value counts for new structs only. Reading a row overwrites it with the stored
  // number.
  int Version = 2;
  FIELDS(Id, RegisterTime, AppTime, LastUpdateAppTime, LastRequestUserPurchaseTypeDate, DateOfExit,
         LoginDateTime, LoginTime, DailyFirstLaunchTime, FirstCmpShowAppTime, Version)
};

// The times of single features: a single row.
struct SqlTimeTableData {
  static constexpr TableInfo Table{.name = "t_timedata"};
  // As in t_user, a constant key makes every Replace of a default-constructed row land on the same
  // record.
  int Id = 1;
  int64_t ClaimFreeLiveTime = 0, IvtForbidEndTimeOfMaliceTime = 0, WaterRaceCurRoundBeginTime = 0;
  int64_t LastFivePassTime = 0, FirstPurchaseTime = 0, FreeGoodsClaimTime = 0, InfiniteLevelEndTime = 0;
  int64_t FestivalActivityLLTTime = 0, FestivalActivityOpenTime = 0, TriggerGiftBagEndTime = 0;
  int64_t PraisePopWinningStreakTime = 0, PraisePopAppearIntervalTime = 0, LoginGuideUILastOpenDate = 0;
  int64_t LastUpdateMaxDesignLevelTime = 0, DailyRewardLastRefreshTime = 0, ReinstallTime = 0;
  int Version = 2;
  FIELDS(Id, ClaimFreeLiveTime, IvtForbidEndTimeOfMaliceTime, WaterRaceCurRoundBeginTime, LastFivePassTime,
         FirstPurchaseTime, FreeGoodsClaimTime, InfiniteLevelEndTime, FestivalActivityLLTTime,
         FestivalActivityOpenTime, TriggerGiftBagEndTime, PraisePopWinningStreakTime,
         PraisePopAppearIntervalTime, LoginGuideUILastOpenDate, LastUpdateMaxDesignLevelTime,
         DailyRewardLastRefreshTime, ReinstallTime, Version)
};

// A kind of item in the backpack.
struct SqlItemTableData {
  // The column limit is also an SQL keyword. It works because the generated statements put column
  // names in quotes, and SQL written by hand has to do the same.
  static constexpr TableInfo Table{.name = "t_items",
                                   .key = "itemId",
                                   .columns = {{"limitCondition", "limit"},
                                               {"receivedTime", "received"},
                                               {"triggeredTime", "triggered"},
                                               {"deadlineTime", "deadline"}}};
  int itemId = 0, itemType = 0, limitCondition = 0, count = 0;
  int64_t receivedTime = 0, triggeredTime = 0;
  // A bool is kept as an integer column, written as 0 or 1; any other number than 0 reads as true.
  bool isLocked = false;
  // The deadline has another unit and epoch than the ticks above, so it must be converted before
  // it is compared with them.
  int maxCount = 0, deadlineTime = 0;  // the deadline in seconds since 1970, app time
  // Constness follows the argument: a mutable row gives a key that can be changed, a const row one
  // that can only be read. It has to return the member that Table.key names, or callers and
  // statements would disagree on the key.
  static auto& KeyOf(auto& row) { return row.itemId; }
  FIELDS(itemId, itemType, limitCondition, count, receivedTime, triggeredTime, isLocked, maxCount,
         deadlineTime)
};

// Written by earlier versions only.
struct SqlDailyTaskTableData {
  static constexpr TableInfo Table{.name = "t_dailytasks"};
  int Id = 0, Degree = 0, Num = 0, State = 0;
  FIELDS(Id, Degree, Num, State)
};

// EndTime is a double and so becomes a float column, which SQLite keeps as an eight-byte real,
// without loss of precision.
struct SqlBuffTableData {
  static constexpr TableInfo Table{.name = "t_buffs"};
  int Id = 0;
  double EndTime = 0;
  FIELDS(Id, EndTime)
};

// A timed activity. Ids join several with "|"; "empty" stands for none.
struct SqlActivityTableData {
  // The fallback equals the initial value of both members, so a row older than these columns reads
  // the same as a fresh struct. An empty string would be a different value from "empty".
  static constexpr TableInfo Table{
      .name = "t_activitydata",
      .columns = {{"ActiveIds", nullptr, "empty"}, {"NextActiveIds", nullptr, "empty"}}};
  int Id = 0;
  int64_t LastOpenTime = 0, CoolDownEnd = 0, LastLeaveTime = 0, StartTime = 0;
  int OpenLoop = 0, ActiveId = 0, NextActiveId = 0;
  bool FinishFlags = false;
  int State = 0, VersionCode = 0, ReadyCount = 0;
  std::string ActiveIds = "empty", NextActiveIds = "empty";
  int Version = 1;
  FIELDS(Id, LastOpenTime, CoolDownEnd, LastLeaveTime, StartTime, OpenLoop, ActiveId, NextActiveId,
         FinishFlags, State, VersionCode, ReadyCount, ActiveIds, NextActiveIds, Version)
};

struct SqlGiftBagTableData {
  static constexpr TableInfo Table{.name = "t_giftbagdata"};
  int Id = 0;
  int64_t FirstBeginTime = 0, BeginTime = 0;
  int OpenTimes = 0, BuyTimes = 0;
  bool CurTimeStillOpenSignal = false, FirstPopSwitch = false;
  int Version = 1;
  FIELDS(Id, FirstBeginTime, BeginTime, OpenTimes, BuyTimes, CurTimeStillOpenSignal, FirstPopSwitch, Version)
};

// Fails of the levels passed last: 1 is the last one.
struct SqlLevelFailAccCountTableData {
  // Id is a position and not an identity. When another level is passed, the row that was 1 has to
  // become 2 before the new one can take its place, since Replace would overwrite it.
  static constexpr TableInfo Table{.name = "t_levelfailacccountdata",
                                   .columns = {{"Add5AccCoin", nullptr, "0"}}};
  int Id = 0, FailAccCount = 0, Add5AccCoin = 0, Version = 1;
  FIELDS(Id, FailAccCount, Add5AccCoin, Version)
};

// Levels passed so many days ago: 0 is today.
struct SqlLevelDayPassTableData {
  // Ids shift with the calendar here: what is 0 today belongs under 1 tomorrow.
  static constexpr TableInfo Table{.name = "t_leveldaypassdata"};
  int Id = 0, DayPassCount = 0, Version = 1;
  FIELDS(Id, DayPassCount, Version)
};

struct SqlPurchasePopTableData {
  static constexpr TableInfo Table{.name = "t_purchasepopdata"};
  int Id = 0, DailyTimes = 0, First = 0, Version = 1;
  FIELDS(Id, DailyTimes, First, Version)
};

struct SqlWindowPopTableData {
  static constexpr TableInfo Table{.name = "t_windowpopdata"};
  int Id = 0, DailyTimes = 0, LifeTimeWindowPopTimes = 0, SuccessTimesWhenWindowPoped = 0, Version = 1;
  FIELDS(Id, DailyTimes, LifeTimeWindowPopTimes, SuccessTimesWhenWindowPoped, Version)
};

struct SqlPurchaseAdTimesTableData {
  static constexpr TableInfo Table{.name = "t_purchaseadtimesdata"};
  int Id = 0, DailyTimes = 0, Version = 1;
  FIELDS(Id, DailyTimes, Version)
};

struct SqlPurchasePriceTestTableData {
  static constexpr TableInfo Table{.name = "t_purchasepricetestdata"};
  int Id = 0, PriceTestState = 0, Version = 1;
  FIELDS(Id, PriceTestState, Version)
};

struct SqlUAEventTableData {
  // The key is text, so Delete takes the event's name, and a second Replace with the same name
  // updates the first row.
  static constexpr TableInfo Table{.name = "t_uaeventdata", .key = "EventName"};
  std::string EventName;
  bool Reported = false;
  int FrequencyTimes = 0, ExtraParam = 0, Version = 1;
  static auto& KeyOf(auto& row) { return row.EventName; }
  FIELDS(EventName, Reported, FrequencyTimes, ExtraParam, Version)
};

// A purchase. The database numbers them.
struct SqlGoodsPurchaseInfo {
  // Replace leaves Number out and therefore adds a row on each call; the struct passed in is const
  // and doesn't learn its number. Insert does bind Number, so a default row would be stored as 0
  // and a second one would throw. The member has to stay an int: SQLite allows autoincrement on an
  // integer primary key only, and an int64_t would be declared bigint.
  static constexpr TableInfo Table{.name = "t_goodspurchaseinfo", .key = "Number", .autoIncrement = true};
  int Number = 0, GoodsId = 0;
  // A float is widened to double for storage, so 4.99 is kept as about 4.9899998. It reads back as
  // the same float, but an SQL comparison with 4.99 doesn't match.
  float GoodsPrice = 0;
  std::string GoodsPurchaseFrom;
  int64_t GoodsPurchaseTime = 0;
  int GoodPurchaseArchiveLevel = 0;
  static auto& KeyOf(auto& row) { return row.Number; }
  FIELDS(Number, GoodsId, GoodsPrice, GoodsPurchaseFrom, GoodsPurchaseTime, GoodPurchaseArchiveLevel)
};

// The content packet chosen for a level. -1 is none.
struct SqlCMSTestTableData {
  // Columns added to an older table would hold null without these fallbacks; with them old rows
  // say "none" just as new structs do.
  static constexpr TableInfo Table{.name = "t_cmstestdata",
                                   .columns = {{"PacketId", nullptr, "-1"},
                                               {"RandomIndex", nullptr, "-1"},
                                               {"LevelIdCount", nullptr, "-1"},
                                               {"KeyIdTotalValue", nullptr, "-1"}}};
  int Id = 0, PacketId = -1, RandomIndex = -1, LevelIdCount = -1, KeyIdTotalValue = -1, Version = 1;
  FIELDS(Id, PacketId, RandomIndex, LevelIdCount, KeyIdTotalValue, Version)
};

struct SqlHotfixTableData {
  // The fallback differs from the member's initial value: rows older than TryCount get -1, while a
  // new struct starts at 0.
  static constexpr TableInfo Table{
      .name = "t_hotfixdata", .key = "GroupName", .columns = {{"TryCount", nullptr, "-1"}}};
  std::string GroupName;
  int TryCount = 0, Version = 1;
  static auto& KeyOf(auto& row) { return row.GroupName; }
  FIELDS(GroupName, TryCount, Version)
};

// What all leaderboards hold of an entry.
struct SqlLeaderboardBaseData {
  // It has no Table of its own, so only the structs derived from it can be used with the table
  // functions. Rank is the key: storing an entry at rank 3 replaces whoever held rank 3, and
  // nothing stops the same ID from appearing at two ranks.
  int Rank = 0, Version = 1;
  std::string Name, ID, Icon;
  int Avatar = 0, Frame = 0, AvatarBadgeId = 0, NameStyleId = 0;
  static auto& KeyOf(auto& row) { return row.Rank; }
  FIELDS(Rank, Version, Name, ID, Icon, Avatar, Frame, AvatarBadgeId, NameStyleId)
};
// A member added here or in the base becomes a column of every table whose row derives from it,
// and Create adds it to existing ones.
struct SqlLeaderboardPlayerBaseDataData : SqlLeaderboardBaseData {
  std::string ClanName, ClanID;
  int InfiniteBadge = 0, MainLevel = 0;
  bool IsPaid = false, IsSeasonVip = false;
  // The Blob type selects a blob column and BindBlob; a plain std::string would be declared
  // varchar and bound as text.
  Blob SocialProfile;
  FIELDS_AND(SqlLeaderboardBaseData, ClanName, ClanID, InfiniteBadge, MainLevel, IsPaid, IsSeasonVip,
             SocialProfile)
};
struct SqlLeaderboardTeamBaseDataData : SqlLeaderboardBaseData {
  int Members = 0, Score = 0;
  std::string Region;
  FIELDS_AND(SqlLeaderboardBaseData, Members, Score, Region)
};
struct SqlLeaderboardFriendData : SqlLeaderboardPlayerBaseDataData {
  // The key must be spelled out, since TableInfo assumes "Id". Add compares names with case, so
  // the member ID wouldn't match, no column would be the key, and the replace statement would name
  // none in its conflict clause.
  static constexpr TableInfo Table{.name = "t_leaderboardfriend", .key = "Rank"};
};
struct SqlLeaderboardPlayerLocalData : SqlLeaderboardPlayerBaseDataData {
  static constexpr TableInfo Table{.name = "t_leaderboardlocalplayer", .key = "Rank"};
};
struct SqlLeaderboardPlayerGlobalData : SqlLeaderboardPlayerBaseDataData {
  static constexpr TableInfo Table{.name = "t_leaderboardglobalplayer", .key = "Rank"};
};
struct SqlLeaderboardTeamLocalData : SqlLeaderboardTeamBaseDataData {
  static constexpr TableInfo Table{.name = "t_leaderboardteamlocal", .key = "Rank"};
};
struct SqlLeaderboardTeamGlobalData : SqlLeaderboardTeamBaseDataData {
  static constexpr TableInfo Table{.name = "t_leaderboardteamglobal", .key = "Rank"};
};
struct SqlLeaderboardApplyAddFriendData : SqlLeaderboardPlayerBaseDataData {
  static constexpr TableInfo Table{.name = "t_leaderboardapplyaddfriend", .key = "Rank"};
  int SourceType = 0, FriendsNum = 0;
  FIELDS_AND(SqlLeaderboardPlayerBaseDataData, SourceType, FriendsNum)
};
struct SqlLeaderboardRecommendFriendData : SqlLeaderboardPlayerBaseDataData {
  static constexpr TableInfo Table{.name = "t_leaderboardrecommendfriend", .key = "Rank"};
  int SourceType = 0, FriendsNum = 0;
  FIELDS_AND(SqlLeaderboardPlayerBaseDataData, SourceType, FriendsNum)
};

// The preferences as of the last commit, so that they and all the rest are of the same moment: a single row.
struct SqlPreferencesTableData {
  static constexpr TableInfo Table{.name = "t_preferences"};
  int Id = 1;
  // All preferences travel as one value, so a change to one of them rewrites the whole blob.
  Blob Values;
  FIELDS(Id, Values)
};

// Calls f with one row of each table, in the order in which they are made.
template <class F>
void ForEachTable(F f) {
  // The rows are temporaries of different types, so f must be generic and can't take them by
  // non-const lvalue reference. The comma operator runs the calls from left to right, which keeps
  // the order fixed, and an exception from f leaves the later tables unvisited. A new row type has
  // to be added here to be seen by callers.
  f(SqlPreferencesTableData());
  f(SqlUserTableData()), f(SqlTimeTableData()), f(SqlItemTableData()), f(SqlDailyTaskTableData());
  f(SqlBuffTableData()), f(SqlActivityTableData()), f(SqlGiftBagTableData());
  f(SqlLevelFailAccCountTableData()), f(SqlLevelDayPassTableData()), f(SqlPurchasePopTableData());
  f(SqlWindowPopTableData()), f(SqlPurchaseAdTimesTableData()), f(SqlPurchasePriceTestTableData());
  f(SqlUAEventTableData()), f(SqlGoodsPurchaseInfo()), f(SqlCMSTestTableData()), f(SqlHotfixTableData());
  f(SqlLeaderboardFriendData()), f(SqlLeaderboardPlayerLocalData()), f(SqlLeaderboardPlayerGlobalData());
  f(SqlLeaderboardTeamLocalData()), f(SqlLeaderboardTeamGlobalData());
  f(SqlLeaderboardApplyAddFriendData()), f(SqlLeaderboardRecommendFriendData());
}

}  // namespace db
