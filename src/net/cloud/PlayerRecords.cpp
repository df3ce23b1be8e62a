// What the cloud keeps of the player's own data: see CloudRecords.h. Events and the area have theirs in their folders.
#include <algorithm>

#include "app/device/Platform.h"
#include "experiments/NewSdkInitializer.h"
#include "level/EndOfLevel.h"
#include "net/cloud/CloudRecords.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/Lessons.h"
#include "player/LocalClock.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "player/Visit.h"
#include "records/AddFiveGift.pb.h"
#include "records/DoubleBoost.pb.h"
#include "records/FourDayGift.pb.h"
#include "records/GoodsPurchase.pb.h"
#include "records/LevelConfig.pb.h"
#include "records/PlayerBasicInfo.pb.h"
#include "records/ServerActivity.pb.h"
#include "records/ServerBackpack.pb.h"
#include "records/ServerSeason.pb.h"
#include "records/TurntableGift.pb.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "storage/FieldWire.h"

namespace net {
namespace {

using namespace Game::Proto;
using core::DateTime;
using player::User;
using storage::UserDataType;
using enum storage::CsDataPriority;

User& Player() { return User::Instance(); }

// Entries that have the fields of a table's rows, in the same order.
template <class Entry, class Row>
void FillEntry(Entry& entry, const Row& row) {
  // The row becomes wire bytes, and these are read as the entry, so nothing is matched by name: a
  // field needs the same number and a fitting type on both sides. Parsing clears what the entry
  // held before, so whatever is set by hand, such as the number of a purchase, has to come after
  // this.
  entry.ParseFromString(storage::ToWire(row));
}
template <class Row, class Entry>
Row RowOf(const Entry& entry) {
  return storage::FromWire<Row>(entry.SerializeAsString());
}

// --- levels ---

void Fill(ConfLevelConfigData& record) {
  record.set_maxlevel(Player().MaxLevel);
  record.set_lastguidelevel(Player().LastGuideLevel);
  for (int level : Player().NewGuid) record.add_guidesseen(level);
}
// Progress is only raised: 40 in the record and 35 here gives 40, while 35 in the record leaves 40
// as it is. The two calls inside belong to a level that has really risen, and come after it is
// stored.
void Take(const ConfLevelConfigData& record) {
  if (record.maxlevel() > Player().MaxLevel) {
    Player().MaxLevel = record.maxlevel();
    experiments::NewSdkInitializer::TellLevel();
    level::SettleVoidLevel();  // the one that was cut off here was won there
  }
  if (record.lastguidelevel() > Player().LastGuideLevel) Player().LastGuideLevel = record.lastguidelevel();
  auto& seen = Player().NewGuid;
  // Both lists are joined: 3 and 5 here with 5 and 8 in the record give 3, 5 and 8. The search
  // covers what was just added, so a level that the record names twice comes in once.
  for (int level : record.guidesseen()) {
    if (std::find(seen.begin(), seen.end(), level) == seen.end()) seen.Add(level);
  }
}

void Fill(ConfServerInfiniteLevelData& record) {
  record.set_infinitelevelactivitystatus(Player().InfiniteLevelActivityState);
  record.set_infinitelevelendtime(Player().InfiniteLevelEndTime.Get().ToString());
  record.set_totalround(Player().InfiniteLevelTotalRound);
}
// Who has come to a later round elsewhere, or to the end of this one, isn't paid here once more.
void Take(const ConfServerInfiniteLevelData& record) {
  // With round 4 here, a record of round 3 is left alone, one of round 4 brings its state and end,
  // and one of round 5 also clears the group, the rank and the user's round.
  const int own = Player().InfiniteLevelTotalRound;
  if (record.totalround() < own) return;
  if (record.totalround() != own) {  // who is in his group there, the server tells
    Player().InfiniteLevelUserGroupName = "";
    Player().InfiniteLevelPlayerGroupRank = "";
    Player().InfiniteLevelUserRound = 0;
  }
  Player().InfiniteLevelActivityState = record.infinitelevelactivitystatus();
  DateTime end;
  // A text that can't be read as a time leaves the end as it is here; state and round are taken
  // all the same.
  if (DateTime::TryParse(record.infinitelevelendtime(), end)) Player().InfiniteLevelEndTime = end;
  Player().InfiniteLevelTotalRound = record.totalround();
}

// --- coins, items and lives ---

// What was given and is still on its way to its counter is the player's, too: the mark that it was taken may go up
// first, and the phone be lost then.
int OnItsWay(rewards::ItemType type, db::LimitCondition limit) {
  // Adds up the parcels of one kind: two that hold 3 and 2 of it give 5. A parcel whose product
  // isn't known counts for nothing.
  int count = 0;
  for (const auto& parked : rewards::DelayRewardManager::Instance().Box()) {
    const auto* product = rewards::BackpackManager::GetBoostProduct(parked.BoosterID);
    const bool isIt = product && product->ItemType == type && product->LimitCondition == limit;
    if (isIt) count += parked.BoosterCount;
  }
  return count;
}
int OnItsWay(const db::SqlItemTableData& item) {
  const auto type = rewards::ItemType(item.itemType);
  // Coins are left out because the record of the coins adds them itself; here they would be
  // counted a second time. Items that last for a time aren't added to a count either:
  // TimedOnTheirWay names them.
  const bool isCurrency = type == rewards::ItemType::Coin || type == rewards::ItemType::Diamond;
  return item.limitCondition == db::enNormal && !isCurrency ? OnItsWay(type, db::enNormal) : 0;
}
// Some last for a time that begins when they land. Until then the records only name them.
std::vector<int> TimedOnTheirWay(bool areLives) {
  // An id stands here once for each piece: a parcel with two of product 40 gives 40, 40. A count
  // below zero gives none.
  std::vector<int> ids;
  for (const auto& parked : rewards::DelayRewardManager::Instance().Box()) {
    const auto* product = rewards::BackpackManager::GetBoostProduct(parked.BoosterID);
    const bool isTimed =
        product && (product->LimitCondition == db::enUnlimited || product->LimitCondition == db::enLimited);
    // Splits them between two records: unlimited lives go with their own, everything else with the
    // backpack. Each piece is in exactly one of them, so it can't land twice.
    if (isTimed && (product->ItemType == rewards::ItemType::UnlimitedLives) == areLives)
      ids.insert(ids.end(), size_t(std::max(parked.BoosterCount, 0)), parked.BoosterID);
  }
  return ids;
}
template <class Record>
void FillWaiting(Record& record, bool areLives) {
  for (int id : TimedOnTheirWay(areLives)) record.add_waiting(id);
}
// What waits there, and not here, lands now; what waits here alone has landed there.
template <class Record>
void TakeWaiting(const Record& record, bool areLives) {
  // Works piece by piece. If 40, 40 and 41 wait here and the record names 40 and 42, one 40 is
  // paired off, 42 is given now, and the other 40 and the 41 are taken out of the box, since the
  // record already holds their time.
  std::vector<int> here = TimedOnTheirWay(areLives);
  for (int id : record.waiting()) {
    if (const auto at = std::ranges::find(here, id); at != here.end()) {
      // Each piece here answers for one in the record, so a second 40 there needs a second 40
      // here.
      here.erase(at);
    } else {
      rewards::RewardManager::Instance().SyncReward2Property({id, 1, "cloud"});
    }
  }
  for (int id : here) rewards::DelayRewardManager::Instance().TakeAway(id);
}

int CoinsOnTheirWay() { return OnItsWay(rewards::ItemType::Coin, db::enNormal); }

// With 1000 on the counter and 50 on their way, 1050 go up. Taking 1050 back while the 50 still
// wait sets the counter to 1000, and they land on it later. If the record has fewer than are
// waiting, the counter stops at zero.
void Fill(ConfGemsData& record) { record.set_goldcount(Player().Gems + CoinsOnTheirWay()); }
void Take(const ConfGemsData& record) { Player().Gems = std::max(0, record.goldcount() - CoinsOnTheirWay()); }

// Another phone may not have come to open it.
bool IsOpenByLevel(int itemId) {
  const auto* product = rewards::BackpackManager::GetBoostProduct(itemId);
  // The level itself isn't enough: something that unlocks at 10 counts as open from a highest
  // level of 11. An unknown product is never open.
  return product && product->UnlockLevel < Player().MaxLevel;
}

void Fill(ConfServerBackpackDataList& record) {
  // The items go up with their counts as they will be once everything has landed; Take subtracts
  // what waits on the phone that reads them.
  for (const db::SqlItemTableData& item : Player().BackpackItemList()) {
    ConfServerBackpackData& entry = *record.add_list();
    entry.set_itemid(item.itemId);
    entry.set_count(item.count + OnItsWay(item));
    entry.set_islocked(item.isLocked);
    entry.set_deadlinetime(item.deadlineTime);
  }
  FillWaiting(record, false);
}
void Take(const ConfServerBackpackDataList& record) {
  for (const ConfServerBackpackData& entry : record.list()) {
    const db::SqlItemTableData* found = Player().FindItem(entry.itemid());
    if (!found) continue;  // this version has no such item
    // It was opened here, with a gift. What was won on a copy comes along by itself.
    const bool isOpenedHere = entry.islocked() && IsOpenByLevel(entry.itemid());
    // Leaves the whole item as it is here, count and deadline too. On a copy the count and
    // deadline of the record are taken, but the lock isn't, so the item stays open.
    if (isOpenedHere && !CloudSyncData::Instance().isCopy) continue;
    // Starts from the item as it is here, so that the fields that the record doesn't have keep
    // their values.
    db::SqlItemTableData item = *found;
    if (!isOpenedHere) item.isLocked = entry.islocked();
    // 5 in the record with 2 still on their way here puts 3 on the counter; the 2 follow when they
    // land.
    item.count = std::max(0, entry.count() - OnItsWay(item));
    item.deadlineTime = entry.deadlinetime();
    Player().SetItem(item);
  }
  // Has to come after the loop: what lands now changes items, and SetItem would write the record's
  // count and deadline over it.
  TakeWaiting(record, false);
}

void Fill(ConfUnlimitedLiveTime& record) {
  record.set_unlimitlivetime(Player().UnlimitedLifeTime);
  // Without unlimited lives there is no zone in the record, and Take then leaves the clock's zone
  // alone.
  if (Player().UnlimitedLifeTime != 0) record.set_zone(player::ClockOfUnlimitedLives.Zone());
  FillWaiting(record, true);
}
void Take(const ConfUnlimitedLiveTime& record) {
  if (record.has_zone()) player::ClockOfUnlimitedLives.SetZone(record.zone());
  // The record's time replaces the one here before the waiting lives are settled; the other way
  // round, the time they add would be lost.
  Player().UnlimitedLifeTime = record.unlimitlivetime();
  TakeWaiting(record, true);
}

// --- purchases and offers ---

void Fill(ConfGoodsPurchaseInfo& record) {
  record.set_userpurchasegrouptag(int(Player().UserPurchaseGroupTag.Get()));
  record.set_purchase_doublegiftbags_lastupgradetime(Player().Purchase_DoubleGiftBags_LastUpgradeTime);
  record.set_doublegiftbagsrank(Player().DoubleGiftBagsRank);
  record.set_isnormalbagsold(Player().DoubleGiftBags_Normal_SoldOut);
  record.set_isplusbagsold(Player().DoubleGiftBags_Plus_SoldOut);
  record.set_bagsshowntoday(Player().DoubleGiftBagsDailyPopCount);
  for (const db::SqlGoodsPurchaseInfo& purchase : Player().Purchases()) {
    FillEntry(*record.add_list(), purchase);
    // Counted from 1 in the order of the list. With the phone's own numbers the same purchases
    // would make a different record on each phone, and look like a change.
    record.mutable_list()->rbegin()->set_number(record.list_size());  // its own differs from phone to phone
  }
}
void Take(const ConfGoodsPurchaseInfo& record) {
  // Purchases are added to those that are here; none is removed because the record lacks it.
  for (const ConfGoodsInfo& entry : record.list()) {
    auto purchase = RowOf<db::SqlGoodsPurchaseInfo>(entry);
    purchase.Number = 0;  // the next one here
    Player().AddGoodsPurchaseInfo(purchase);
  }
  Player().UserPurchaseGroupTag = db::UserPurchaseGroupTag::Unknown;  // worked out anew
  const int upgrade = record.purchase_doublegiftbags_lastupgradetime();
  // Zero stands for no such time, and mustn't wipe out one that is known here.
  if (upgrade != 0) Player().Purchase_DoubleGiftBags_LastUpgradeTime = upgrade;
  // Rank, both sold-out marks and the day's count describe one offer, so they are taken together
  // or not at all. The purchases and the upgrade time above come in either way.
  if (record.doublegiftbagsrank() == 0) return;  // they were never on offer there
  Player().DoubleGiftBagsRank = record.doublegiftbagsrank();
  Player().DoubleGiftBags_Normal_SoldOut = record.isnormalbagsold();
  Player().DoubleGiftBags_Plus_SoldOut = record.isplusbagsold();
  Player().DoubleGiftBagsDailyPopCount = record.bagsshowntoday();
}

void Fill(ConfGiftBagTableData& record) {
  for (const db::SqlGiftBagTableData& bag : Player().GiftBags.All()) FillEntry(*record.add_list(), bag);
}
void Take(const ConfGiftBagTableData& record) {
  for (const ConfGiftBagData& entry : record.list()) {
    // The record's row replaces the one here whole. Bags that the record doesn't name keep their
    // rows.
    Player().GiftBags.Edit(entry.id()) = RowOf<db::SqlGiftBagTableData>(entry);
  }
}

// Each of these has fields of its own in the record. One more would need new fields there and a
// line for them in both Fill and Take.
constexpr int kIceBreak299 = 27, kIceBreak099 = 28, kNewFriends = 196;  // gift bags

void Fill(ConfIceBreakPurchaseData& record) {
  const auto begin = [](int bag) { return Player().GetGiftBagBeginTime(bag).ToString(); };
  record.set_icebreak299purchasetime(begin(kIceBreak299));
  record.set_icebreak099purchasetime(begin(kIceBreak099));
  record.set_newfriendspurchasetime(begin(kNewFriends));
  record.set_icebreak299buytimes(Player().GetGiftBagBuyTimes(kIceBreak299));
  record.set_icebreak099buytimes(Player().GetGiftBagBuyTimes(kIceBreak099));
  record.set_newfriendsbuytimes(Player().GetGiftBagBuyTimes(kNewFriends));
}
void Take(const ConfIceBreakPurchaseData& record) {
  const auto take = [](int bag, const std::string& begin, int bought) {
    DateTime time;
    // A begin that can't be read, or is the same as here, isn't set. The number of purchases is
    // handled apart from it and follows the record even downwards: 2 here and 1 there gives 1.
    const bool isBegun = DateTime::TryParse(begin, time) && time != Player().GetGiftBagBeginTime(bag);
    if (isBegun) Player().SetGiftBagBeginTime(bag, time);
    if (bought != Player().GetGiftBagBuyTimes(bag)) Player().SetGiftBagBuyTimes(bag, bought);
  };
  take(kIceBreak299, record.icebreak299purchasetime(), record.icebreak299buytimes());
  take(kIceBreak099, record.icebreak099purchasetime(), record.icebreak099buytimes());
  take(kNewFriends, record.newfriendspurchasetime(), record.newfriendsbuytimes());
}

void Fill(ConfAddfiveGiftbagData& record) { record.set_rank(Player().AddFiveActivityRank); }
// The rank is at least 1: a record that was never filled reads as 0 and gives 1.
void Take(const ConfAddfiveGiftbagData& record) { Player().AddFiveActivityRank = std::max(record.rank(), 1); }

void Fill(ConfAddFiveLastPurchaseTimeData& record) {
  record.set_lasttime(Player().AddFiveGiftBagRankLastChangeTime);
}
void Take(const ConfAddFiveLastPurchaseTimeData& record) {
  Player().AddFiveGiftBagRankLastChangeTime = record.lasttime();
}

// --- who the player is, and how well they play ---

void Fill(ConfDateOfExitData& record) {
  record.set_date(Player().DateOfExitTime.Ticks());
  record.set_day(Player().LoginDateTime.Ticks());
}
void Take(const ConfDateOfExitData& record) {
  // The day of the last login goes up from LoginDateTime but isn't written back there: it is kept
  // beside it in Visit, and the login of this phone stays as it is.
  player::Visit::Instance().DayOfRecords = DateTime::FromTicks(record.day());
  // A date of zero means that none was noted, and the one here stays.
  if (record.date() > 0) Player().DateOfExitTime = DateTime::FromTicks(record.date());
}

void Fill(ConfServerUserVersionData& record) {
  player::UserPrefs& prefs = player::UserPrefs::Instance();
  const app::Platform& platform = app::Platform::Instance();
  record.set_first_touch_timestamp(prefs.UserFirstTouchTimeStamp());
  record.set_first_launch_version_name(prefs.UserFirstLaunchVersionName(platform.VersionName));
  record.set_first_launch_version_code(prefs.UserFirstLaunchVersionCode(platform.VersionCode));
  record.set_user_segment(Player().UserSegment);
  // The lessons travel in this record because it has no other place for them; a name that the
  // reading phone doesn't know has no effect there.
  for (const std::string& lesson : KnownLessons()) record.add_lessons(lesson);
}
void Take(const ConfServerUserVersionData& record) {
  // Comes before the checks below, so lessons are learned even from a record that lacks the first
  // start or the segment.
  for (const std::string& lesson : record.lessons()) Learn(lesson);
  const std::string& first = record.first_touch_timestamp();
  // Time, name and code describe one first start. If one of them is missing, all three stay as
  // they are here, rather than being mixed from two phones.
  if (!first.empty() && !record.first_launch_version_name().empty() &&
      !record.first_launch_version_code().empty()) {
    DateTime time = DateTime::Now();
    DateTime::TryParse(first, time);
    Player().RegisterTime = time;
    // The value is the same as before; it is set for the sake of what the setter works out
    // besides, which is why the time of registration is changed first.
    Player().SetReinstallTime(Player().ReinstallTime);  // counts the player's days anew
    player::UserPrefs& prefs = player::UserPrefs::Instance();
    prefs.SetUserFirstTouchTimeStamp(first);
    prefs.SetUserFirstLaunchVersionName(record.first_launch_version_name());
    prefs.SetUserFirstLaunchVersionCode(record.first_launch_version_code());
  }
  const int segment = record.user_segment();
  // A segment of 0 is a real value, so whether the field is there has to be asked separately. From
  // 0 to 9999 it is taken; anything else leaves the one here.
  if (record.has_user_segment() && segment >= 0 && segment <= 9999) Player().UserSegment = segment;
}

void Fill(ConfServerLayerCapabilityData& record) {
  const User& user = Player();
  // The cast drops the fraction: a prediction of 23.7 moves goes up as 23.
  record.set_usemoves(int(user.PredictMoves));
  record.set_addfiveshowtimes(int(user.PredictAdd5stepsShowNum));
  record.set_predict100add5stepsshownum(int(user.Predict100Add5stepsShowNum));
  record.set_predict200add5stepsshownum(int(user.Predict200Add5stepsShowNum));
  record.set_usemovesgroup(user.LevelMovesUseGroup5);
  record.set_addfiveshowgroup(user.Add5StepsShowGroup200);
  record.set_addfiveshowgrouplevel100(user.Add5StepsShowGroup100);
  record.set_onelevelinvalideliminategroup(user.OneLevelInvalidEliminationGroup);
  record.set_oneleveltimeusegroup(user.OneLevelTimeuseGroup);
  record.set_onelevelinitiativepropnumgroup(user.OneLevelInitiativePropNumGroup);
  record.set_onelevelinvalideliminatenumber(user.OneLevelInvalidEliminationNumber);
  record.set_oneleveltimeusenumber(user.OneLevelTimeuseNumber);
  record.set_onelevelinitiativepropnumber(user.OneLevelInitiativePropNumber);
  record.set_onelevelusestepofend(user.OneLevelUseStepOfEnd);
  record.set_fivelevelpredictmoves(user.FiveLevelPredictMoves);
  record.set_predict500add5stepsshownum(user.Predict500Add5stepsShowNum);
  // Says which level the three counts after it belong to, so that a phone at another level can
  // tell that they aren't meant for it.
  record.set_failsatlevel(user.MaxLevel);
  record.set_failsinarow(user.FailedTimes);
  record.set_failsoflevel(user.MainLevelFailCount);
  record.set_coinsformoves(user.MainLevelAdd5stepsCoinNum);
}
void Take(const ConfServerLayerCapabilityData& record) {
  User& user = Player();
  // Taken only when higher, and with its group, so that number and group fit each other. As
  // fractions are dropped on the way up, 23.7 here comes back as 23 and is kept; 24 replaces it.
  if (float(record.usemoves()) > user.PredictMoves) {
    user.PredictMoves = float(record.usemoves());
    user.LevelMovesUseGroup5 = record.usemovesgroup();
  }
  if (float(record.addfiveshowtimes()) > user.PredictAdd5stepsShowNum) {
    user.PredictAdd5stepsShowNum = float(record.addfiveshowtimes());
    user.Add5StepsShowGroup200 = record.addfiveshowgroup();
  }
  // From here on the record's values replace those here, lower ones too.
  user.Add5StepsShowGroup100 = record.addfiveshowgrouplevel100();
  user.OneLevelInvalidEliminationGroup = record.onelevelinvalideliminategroup();
  user.OneLevelTimeuseGroup = record.oneleveltimeusegroup();
  user.OneLevelInitiativePropNumGroup = record.onelevelinitiativepropnumgroup();
  user.OneLevelInvalidEliminationNumber = record.onelevelinvalideliminatenumber();
  user.OneLevelTimeuseNumber = record.oneleveltimeusenumber();
  user.OneLevelInitiativePropNumber = record.onelevelinitiativepropnumber();
  user.OneLevelUseStepOfEnd = record.onelevelusestepofend();
  user.FiveLevelPredictMoves = record.fivelevelpredictmoves();
  user.Predict100Add5stepsShowNum = float(record.predict100add5stepsshownum());
  user.Predict200Add5stepsShowNum = float(record.predict200add5stepsshownum());
  user.Predict500Add5stepsShowNum = record.predict500add5stepsshownum();
  // Three failures at level 40 mean nothing to a player who is at 41 here: the counts are taken
  // only if both are at the same level.
  if (record.failsatlevel() != user.MaxLevel) return;
  user.FailedTimes = record.failsinarow();
  user.MainLevelFailCount = record.failsoflevel();
  user.MainLevelAdd5stepsCoinNum = record.coinsformoves();
}

// --- timed events ---

void Fill(ConfServerActivityData& record) {
  for (const db::SqlActivityTableData& row : Player().Activities.All()) {
    FillEntry(*record.add_sqlactivitytabledatas(), row);
  }
}
void Take(const ConfServerActivityData& record) {
  for (const ConfActivityTableData& entry : record.sqlactivitytabledatas()) {
    db::SqlActivityTableData& row = Player().Activities.Edit(entry.id());
    // The row is about to be replaced whole, but its version belongs to this phone's table and is
    // put back afterwards.
    const int version = row.Version;
    row = RowOf<db::SqlActivityTableData>(entry);
    row.Version = version;
    // A row holds the word "empty" where it has no ids, so a text that arrives without content is
    // turned into that word. This has to follow the assignment, which would overwrite it.
    for (std::string* ids : {&row.ActiveIds, &row.NextActiveIds}) {
      if (ids->empty()) *ids = "empty";
    }
  }
}

void Fill(ConfFreeRewardData& record) {
  record.set_freerewardstate(Player().FreeRewardState);
  record.set_freerewardpreviewshown(Player().FreeRewardPreviewShown);
  record.set_freegoodsclaimtime(Player().FreeGoodsClaimTime.Get().Ticks());
  record.set_freelivesclaimtime(Player().ClaimFreeLiveTime.Get().Ticks());
}
void Take(const ConfFreeRewardData& record) {
  // All four are taken as they stand, even if they are behind those here: a later claim on this
  // phone gives way to an earlier one in the record.
  Player().FreeRewardState = record.freerewardstate();
  Player().FreeRewardPreviewShown = record.freerewardpreviewshown();
  Player().FreeGoodsClaimTime = DateTime::FromTicks(record.freegoodsclaimtime());
  Player().ClaimFreeLiveTime = DateTime::FromTicks(record.freelivesclaimtime());
}

void Fill(ConfUserUpdateRewardCode& record) {
  record.set_userupdaterewardcode(Player().UserUpdateRewardCode);
}
void Take(const ConfUserUpdateRewardCode& record) {
  Player().UserUpdateRewardCode = record.userupdaterewardcode();
}

}  // namespace

// The empty message handed to add is there only for its type. From that type the compiler picks
// the one Fill and the one Take that fit, so a new record needs both of them above and a row here.
const core::Registration<CloudRecords> s_records([](CloudRecords& records) {
  const auto add = [&]<class Record>(Record, storage::CloudRow row) {
    records.Add<Record>(row, &Fill, &Take);
  };
  // HeldHere looks up this row and that of the backpack and uses what it finds without a check, so
  // neither may be dropped.
  add(ConfGemsData(), {UserDataType::user_goldcount, First, First, 0});
  // Delivery asks the cloud for this record before it sends anything, to learn whether another
  // phone has written. Without this row it would have no record to ask by.
  add(ConfLevelConfigData(), {UserDataType::level_config, First, First, 0});
  add(ConfServerInfiniteLevelData(), {UserDataType::infiniteleveldata, First, First, 0});
  add(ConfServerBackpackDataList(), {UserDataType::backpack, First, First, 1});
  add(ConfDateOfExitData(), {UserDataType::dateofexit, First, First, 1});
  // OtherGame reads this record of the game that gives way, to hand over what was paid for there
  // and to keep its history.
  add(ConfGoodsPurchaseInfo(), {UserDataType::goodspurchaseinfo, First, First, 1});
  add(ConfServerUserVersionData(), {UserDataType::userversion, First, First, 1});
  add(ConfIceBreakPurchaseData(), {UserDataType::ice_break_purchase_time, Second, Second, 2});
  add(ConfServerLayerCapabilityData(), {UserDataType::layer_capability, Second, Second, 2});
  add(ConfUnlimitedLiveTime(), {UserDataType::unlimitlivetime, Second, Second, 2});
  // This record and the gift bags copy whole table rows, so a new column there also needs a field
  // in the matching entry.
  add(ConfServerActivityData(), {UserDataType::activitydata, Third, Third, 3});
  add(ConfAddfiveGiftbagData(), {UserDataType::addfive_giftbag, Third, Third, 3});
  add(ConfAddFiveLastPurchaseTimeData(), {UserDataType::add_five_purchase_time, Third, Third, 3});
  add(ConfFreeRewardData(), {UserDataType::freereward, Third, Third, 3});
  add(ConfGiftBagTableData(), {UserDataType::goods, Third, Third, 3});
  add(ConfUserUpdateRewardCode(), {UserDataType::userupdaterewardcode, Third, Third, 3});
});

}  // namespace net
