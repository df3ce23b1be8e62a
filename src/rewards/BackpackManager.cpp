/*
 * Looks up products in the config table and changes the rows of the backpack, which User holds. A
 * gain starts in AddNewBackpackItem, which may swap the product for its transition one;
 * GiveToOwner then hands it on, or AddToRow puts it into a row. Spending takes a copy of the row,
 * lowers its count and stores it. Ids spent in a level are also collected in
 * m_needUpdateBackpackItem until UpdateUseInGameBackpackItem sets their rows once more. Init has
 * to come before the questions about unlocking, which search the two lists it fills.
 */
#include "rewards/BackpackManager.h"

#include <algorithm>
#include <limits>

#include "activities/merge/pass/MergePassManager.h"
#include "activities/missions/MissionType.h"
#include "adverts/AdReports.h"
#include "analytics/Report.h"
#include "app/StoredLevelRecord.h"
#include "boosters/BoostUseManager.h"
#include "config/GameTable.h"
#include "core/time/TimeUtils.h"
#include "events/nest/DragonNestData.h"
#include "exploration/FogExplorationActivityManager.h"
#include "level/replay/ReplayWriter.h"
#include "level/windows/LevelReport.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/RewardReplaceData.h"

namespace rewards {

using activities::MissionType;
using boosters::ActionSpace;
using core::TimeUtils::GetTotalSecondsFromAppTime;
using player::User;

namespace {

bool IsOpenToPlayer(const BoostProductTableData& product) {
  // Unlimited boosters for use before a level are open from the start. The others open once their
  // level is passed: with UnlockLevel 10, a MaxLevel of 10 is too low and 11 is enough.
  return BackpackManager::IsUnLimitGameBeforBoost(product.ItemType, product.LimitCondition) ||
         product.UnlockLevel < User::Instance().MaxLevel;
}

}  // namespace

void BackpackManager::Init() {
  const auto listOf = [](std::initializer_list<int> ids) {
    Products products;
    for (int id : ids) {
      // Ids that the table lacks are left out, so the lists hold no null pointers but can be
      // shorter or empty. They point at rows of the table and don't own them.
      if (const auto* product = GetBoostProduct(id)) products.push_back(product);
    }
    return products;
  };
  using namespace BoostProductId;
  m_preBoostList = listOf({SameColor, FirecrackerAndBomb, Rockets});
  m_inerBoostList = listOf({HammerMallet, Winnower, CrossFirecracker, TNT});

  std::vector<db::ItemDB::BoostProduct> products;
  for (const BoostProductTableData& row : config::GameTable::BoostProductTableAsset.Rows()) {
    products.push_back({.ID = row.ID,
                        .ItemType = int(row.ItemType),
                        .LimitCondition = row.LimitCondition,
                        .UnlockLevel = row.UnlockLevel,
                        .MaxCount = row.MaxCount,
                        .RewardNumber = row.RewardNumber});
  }
  User& user = User::Instance();
  user.CheckIsSave(products, user.MaxLevel, user.AppTimeIsValid);
}

// ---------------------------------------------------------------- the catalogue

const BoostProductTableData* BackpackManager::GetBoostProduct(int id) {
  return config::GameTable::BoostProductTableAsset.Lookup(id);
}

// Gives -1 for an unknown id. The replacement is taken as it is, without asking whether it is open
// itself, so there is one step at most.
int BackpackManager::GetTransitionBoostID(int realId) {
  const BoostProductTableData* product = GetBoostProduct(realId);
  if (!product) return -1;
  return IsOpenToPlayer(*product) ? realId : product->TransitionBoostID;
}

bool BackpackManager::IsUnLimitGameBeforBoost(ItemType type, db::LimitCondition limitCondition) {
  return limitCondition == db::enUnlimited && boosters::IsPreLevelBooster(type);
}

// Finds the largest coin product that count still reaches, or else the smallest. With products of
// 100, 500 and 1000, a count of 700 gives 500 and one of 50 gives 100. Null means that the table
// has no coins at all.
const BoostProductTableData* BackpackManager::GetCoinProduct(int count) const {
  const BoostProductTableData *lowest = nullptr, *found = nullptr;
  for (const BoostProductTableData& row : config::GameTable::BoostProductTableAsset.Rows()) {
    if (row.ItemType != ItemType::Coin) continue;
    if (!lowest || row.ExtParam < lowest->ExtParam) lowest = &row;
    if (row.ExtParam <= count && (!found || row.ExtParam > found->ExtParam)) found = &row;
  }
  return found ? found : lowest;
}

const BoostProductTableData* BackpackManager::GetBoostProductByUnlockLevel(int unlockLevel,
                                                                           ActionSpace space) const {
  if (space != ActionSpace::enGameIn && space != ActionSpace::enGameBefore) return nullptr;
  const Products& products = space == ActionSpace::enGameIn ? m_inerBoostList : m_preBoostList;
  // The level must match exactly. If two products share it, the first in the list is found.
  const auto at = std::find_if(products.begin(), products.end(),
                               [&](const auto* product) { return product->UnlockLevel == unlockLevel; });
  return at == products.end() ? nullptr : *at;
}

// Finds the booster that opens at this level, as long as its row is still locked. Once it is
// unlocked, or if the player has no row for it, the answer is null.
const BoostProductTableData* BackpackManager::CheckUnlockBoost(int openLevel, ActionSpace space) const {
  const BoostProductTableData* product = GetBoostProductByUnlockLevel(openLevel, space);
  return product && CheckUnlockBackPackItem(product->ID) ? product : nullptr;
}

bool BackpackManager::IsUnlockGameBeforBoostByLevel() const {
  return CheckUnlockBoost(User::Instance().OpenLevel(), ActionSpace::enGameBefore);
}

bool BackpackManager::IsUnlockGameBeforBoostByBuy() const {
  const BackpackItem* shown = GetDisplayDBBackpackItem(ItemType::SameColor);
  // The test for an empty list must come before front(). The first booster still has to be locked
  // while an unlimited one of SameColor is on display.
  return !m_preBoostList.empty() && CheckUnlockBackPackItem(m_preBoostList.front()->ID) && shown &&
         shown->limitCondition == db::enUnlimited;
}

bool BackpackManager::CheckUnlockBackPackItem(int id) const {
  const BackpackItem* item = GetDBBackpackItemById(id);
  // True means that the row exists and is still locked. A missing row gives false, just as an
  // unlocked one does.
  return item && item->isLocked;
}

// ---------------------------------------------------------------- what the player has

const BackpackItem* BackpackManager::GetDBBackpackItemById(int id) const {
  return User::Instance().FindItem(id);
}

int BackpackManager::GetBackpackItemCount(int id) const {
  const BackpackItem* item = GetDBBackpackItemById(id);
  return item ? item->count : 0;
}

// A type can have one row for each limit condition, so both are needed to find it. The result
// points into User's list: copy the row before changing and storing it.
const BackpackItem* BackpackManager::GetByItemTypeAndLimitCondition(ItemType type,
                                                                    db::LimitCondition limitCondition) const {
  const auto& items = User::Instance().BackpackItemList();
  const auto at = std::find_if(items.begin(), items.end(), [&](const BackpackItem& item) {
    return item.itemType == int(type) && item.limitCondition == limitCondition;
  });
  return at == items.end() ? nullptr : &*at;
}

bool BackpackManager::IsInEffectiveTime(int deadlineTime, int count) {
  // An empty row isn't in effect even if its deadline is still ahead.
  return count >= 1 && db::ItemDB::IsInEffectiveTime(deadlineTime);
}

static bool IsInEffect(const BackpackItem* item) {
  return item && BackpackManager::IsInEffectiveTime(item->deadlineTime, item->count);
}

// The other rows don't run out with time, so their deadlineTime must not be looked at.
static bool HasDeadline(const BackpackItem& item) {
  return item.limitCondition == db::enUnlimited || item.limitCondition == db::enLimited;
}

bool BackpackManager::HasRunOut(int id) const {
  const BackpackItem* item = GetDBBackpackItemById(id);
  // Rows without a deadline haven't run out even at a count of 0, and neither has a missing one.
  return item && HasDeadline(*item) && !IsInEffect(item);
}

// Decides which row stands for a type: a running unlimited one, then pieces for the level only,
// then limited ones in time, then the normal row. That last one is returned even when it is empty,
// and is null if there is none.
const BackpackItem* BackpackManager::GetDisplayDBBackpackItem(ItemType type) const {
  const auto* unlimited = GetByItemTypeAndLimitCondition(type, db::enUnlimited);
  if (IsInEffect(unlimited)) return unlimited;
  const auto* ofLevel = GetByItemTypeAndLimitCondition(type, db::enLvOnly);
  if (ofLevel && ofLevel->count > 0) return ofLevel;
  const auto* limited = GetByItemTypeAndLimitCondition(type, db::enLimited);
  return IsInEffect(limited) ? limited : GetByItemTypeAndLimitCondition(type, db::enNormal);
}

int BackpackManager::GetBoosterUnlimitedTime(ItemType type) const {
  const auto* item = GetByItemTypeAndLimitCondition(type, db::enUnlimited);
  // Seconds that are left: a deadline of 5000 at app time 4400 gives 600.
  return IsInEffect(item) ? item->deadlineTime - GetTotalSecondsFromAppTime() : 0;
}

// Holds from a spend until another level is open, since SpendDBBackpackItem notes the level it
// happened in.
bool BackpackManager::UsedBooster() const { return m_spendItemLevel == User::Instance().OpenLevel(); }

// ---------------------------------------------------------------- gaining

namespace {

const char* NameOf(db::LimitCondition limitCondition) {
  switch (limitCondition) {
    case db::enUnlimited:
      return "unlimited";
    case db::enLimited:
      return "limited";
    case db::enLvOnly:
      return "lvonly";
    default:
      return "normal";
  }
}

void ReportGain(const BoostProductTableData& product, const RewardParam& param) {
  const int seconds =
      product.LimitCondition == db::enUnlimited ? product.ExtParam * core::TimeUtils::Minute2Second : 0;
  // One report for each piece, so a reward of 3 sends three. Each carries the time of a single
  // piece: an ExtParam of 30 minutes is reported as 1800 seconds.
  for (int i = 0; i < param.Count; ++i) {
    level::ReportLevel("Booster_Gain",
                       {"game_current_level", "level_difficulty", "booster_name", "booster_from",
                        "booster_unlimited", "booster_unlimited_time", "ispurchase_item"},
                       {{"booster_name", config::GameTable::GetDefaultLanguageStr(product.NameId)},
                        {"booster_from", param.FromWay},
                        {"booster_unlimited", NameOf(product.LimitCondition)},
                        {"booster_unlimited_time", std::to_string(seconds)},
                        {"ispurchase_item", std::to_string(int(param.GainFrom))}});
  }
}

// Limited boosters are marked by their slots, so that the player can be reminded of them.
// Nobody reads it yet.
void MarkLimited(int slot, int count) {
  constexpr size_t kSlots = 20;
  // Slots 0 to 19 are kept, others are ignored.
  if (slot < 0 || size_t(slot) >= kSlots) return;
  User& user = User::Instance();
  user.PreBoostisLimitedSignal.Set(count > 0, slot);
  std::vector<int> counts = user.BoosterBalanceLimitCountLst;
  // Makes room for the slot before it is written. A list that is already longer isn't cut.
  counts.resize(std::max(counts.size(), kSlots));
  counts[size_t(slot)] = count;
  user.BoosterBalanceLimitCountLst = counts;
}

// What isn't kept in the backpack goes to its owner.
bool GiveToOwner(const BoostProductTableData& product, const RewardParam& param) {
  // Has to stand before the test for enNormal, which would turn unlimited lives away and send them
  // to a row.
  if (product.ItemType == ItemType::UnlimitedLives && product.LimitCondition == db::enUnlimited) {
    LifeManager::Instance().AddUnlimitLife(product.ID, param.Count, param.FromWay);
    return true;
  }
  if (product.LimitCondition != db::enNormal) return false;
  switch (product.ItemType) {
    case ItemType::Coin:
      User::Instance().AddGems(param.Count, param.FromWay, param.GainFrom);
      return true;
    case ItemType::Diamond:
    case ItemType::Star:
      User::Instance().AddMiniBuildCurrency(param.Count);
      return true;
    case ItemType::NameStyle:
      // For name styles the IconId is the id of the style.
      User::Instance().AddNewNameStyleAndEquip(product.IconId);
      return true;
    case ItemType::DragonNestCoin:
      events::DragonNestData::Instance().AddCoinNum(param.Count);
      if (param.FromWay == "WaterRace") {
        RewardReplaceData::CountSoon(RewardReplaceData::Instance().WaterRaceDragonNestCoinCount);
      }
      return true;
    case ItemType::Merge2Item:
    case ItemType::Merge3Item:
    case ItemType::Merge4Item:
    case ItemType::Merge5Item:
      activities::MergePassManager::Instance().AddMergePassItem(product.IconId, param.Count);
      return true;
    case ItemType::FogExplorationEnergy:
      exploration::FogExplorationActivityManager::Instance().CreditEnergy(param.Count);
      return true;
    case ItemType::GemDashGem:  // who gives them has counted them
    case ItemType::JackpotFrenzyX2:
    case ItemType::JackpotFrenzyX4:
    case ItemType::JackpotFrenzyX8:
      return true;
    default:
      // False sends the reward to a row of the backpack.
      return false;
  }
}

void AddTo(BackpackItem& item, const BoostProductTableData& product, int count) {
  const bool hasDeadline = HasDeadline(item);
  // Must be asked before the count changes, because the count is part of the answer.
  const bool isRunning = IsInEffect(&item);
  // Pieces that have run out are dropped, or the new deadline would bring them back.
  if (hasDeadline && !isRunning) item.count = 0;
  // An unlimited row holds 1 however many are gained; more of them make it last longer.
  item.count = item.limitCondition == db::enUnlimited ? 1 : item.count + count;
  if (hasDeadline) {
    // A running booster is prolonged from its end, another starts now. Two pieces of 30 minutes
    // add 3600 seconds: a deadline of 1600 becomes 5200, while one that has run out, at app time
    // 1000, becomes 4600.
    const int64_t start = isRunning ? item.deadlineTime : GetTotalSecondsFromAppTime();
    // Reckoned in 64 bits and then capped, so a large reward can't overflow the int.
    const int64_t deadline = start + int64_t(product.ExtParam) * count * core::TimeUtils::Minute2Second;
    item.deadlineTime = int(std::min<int64_t>(deadline, std::numeric_limits<int>::max()));
  }
}

}  // namespace

void BackpackManager::AddNewBackpackItem(const RewardParam& param, bool isForceUnlock) {
  // From here on the product may be another than the one in param. An unknown id ends at the next
  // line without a trace.
  const BoostProductTableData* product = GetBoostProduct(GetTransitionBoostID(param.RewardID));
  if (!product || product->LimitCondition == db::enUnknown) return;
  // Frames and badges are noted among the looks and get a row here as well, because GiveToOwner
  // doesn't take them.
  if (product->ItemType == ItemType::HeadFrame) User::Instance().AddNewFrame(product->IconId);
  if (product->ItemType == ItemType::UserBadge) User::Instance().AddNewBadge(product->IconId);
  const bool isKeptHere = !GiveToOwner(*product, param);
  if (isKeptHere) AddToRow(*product, param.Count, isForceUnlock);
  // Goes up by one for each reward, whatever its count.
  User::Instance().PredictGainBoosterSum += 1;

  const ItemType type = product->ItemType;
  // Lives and coins stop here, without the event and the report of a gain.
  if (type == ItemType::UnlimitedLives || type == ItemType::Coin) return;
  core::EventDispatcher::Notify(event::UpdateBoostItem, type);
  if (product->ActionSpace == ActionSpace::enGameIn) {
    level::ReplayWriter::Instance().AddBoost(int(type), param.Count);
  }
  // What went to another owner isn't reported as a booster.
  if (isKeptHere) ReportGain(*product, param);
}

void BackpackManager::AddToRow(const BoostProductTableData& product, int count, bool isForceUnlock) {
  const auto* found = GetByItemTypeAndLimitCondition(product.ItemType, product.LimitCondition);
  // Works on a copy, or on a new row if this type and limit condition had none.
  BackpackItem item = found ? *found
                            : BackpackItem{.itemId = product.ID,
                                           .itemType = int(product.ItemType),
                                           .limitCondition = product.LimitCondition};
  AddTo(item, product, count);
  // A row is opened here but not locked again: if the condition fails, isLocked stays as it was.
  if (isForceUnlock || IsOpenToPlayer(product)) item.isLocked = false;
  item.maxCount = product.MaxCount;
  Store(item);
  if (product.LimitCondition != db::enLimited) return;
  // Asked after Store, so that the new pieces are counted. The row on display can be of another
  // kind, and then its count is the one marked.
  const BackpackItem* shown = GetDisplayDBBackpackItem(product.ItemType);
  // TransitionBoostID serves as the number of the slot.
  MarkLimited(product.TransitionBoostID, shown ? shown->count : 0);
}

void BackpackManager::UnlockAndAddItem(int id, int count, const std::string& fromWay) {
  // Opens the row whatever the player's level. The swap for the transition product still happens
  // first, so below the level it is that product's row which is opened.
  AddNewBackpackItem({id, count, fromWay}, true);
}

void BackpackManager::Store(const BackpackItem& item) { User::Instance().SetItem(item); }

// ---------------------------------------------------------------- spending

static void ReportUse(const BoostProductTableData& product, int count) {
  const auto nameOf = [](ItemType type) {
    switch (type) {
      case ItemType::SameColor:
        return "booster_use_colorbomb";
      case ItemType::Area:
        return "booster_use_firecrackerandbomb";
      case ItemType::DetectiveAndLine:
        return "booster_use_rockets";
      case ItemType::HammerMallet:
        return "booster_use_spoon";
      case ItemType::Winnower:
        return "booster_use_rocketlauncher";
      case ItemType::CrossLine:
        return "booster_use_hummer";
      case ItemType::TNT:
        return "booster_use_magicwand";
      default:
        // An empty name stands for no report of its own; the caller tests for it.
        return "";
    }
  };
  if (product.ActionSpace == ActionSpace::enGameIn) analytics::ReportToTests("ingame_booster_use", 1);
  if (product.ActionSpace == ActionSpace::enGameBefore) analytics::ReportToTests("pregame_booster_use", 1);
  if (const char* name = nameOf(product.ItemType); *name) analytics::ReportToTests(name, 1);
  // Missions count all the pieces, while the reports above go out with 1 for each call.
  MissionType::AddValue(MissionType::UseBooster, count);
}

void BackpackManager::SpendDBBackpackItem(int itemId, int spendCount) {
  const BackpackItem* found = GetDBBackpackItemById(itemId);
  if (!found) return;
  // Unlimited boosters cost nothing. Returning here also means that their use isn't reported and
  // doesn't count for UsedBooster.
  if (found->limitCondition == db::enUnlimited) return;
  // An empty normal row ends the call. Limited and level-only rows go on, and their count stops at
  // 0.
  if (found->limitCondition == db::enNormal && found->count < 1) return;
  const BoostProductTableData* product = GetBoostProduct(itemId);

  adverts::AdReports::Instance().TrackMaxUseProp();
  BackpackItem item = *found;
  item.count = std::max(0, item.count - spendCount);
  m_spendItemLevel = User::Instance().OpenLevel();
  // The last limited piece is gone, so its slot is cleared as well.
  if (product && item.limitCondition == db::enLimited && item.count == 0) {
    MarkLimited(product->TransitionBoostID, 0);
  }
  const bool isInLevel = product && product->ActionSpace == ActionSpace::enGameIn;
  if (isInLevel) {
    User::Instance().SetItem(item);
    // Each id is noted once, however often the booster is used in the level.
    if (std::find(m_needUpdateBackpackItem.begin(), m_needUpdateBackpackItem.end(), itemId) ==
        m_needUpdateBackpackItem.end())
      m_needUpdateBackpackItem.push_back(itemId);
  } else {
    Store(item);
  }
  core::EventDispatcher::Notify(event::UpdateBoostItem, ItemType(item.itemType));
  // A row whose product is no longer in the table is still lowered, but there is nothing to report
  // it under.
  if (!product) return;
  // The minus marks a use in the replay; gains are written with a positive count.
  if (isInLevel) level::ReplayWriter::Instance().AddBoost(int(product->ItemType), -1);
  ReportUse(*product, spendCount);
}

// One that found no place on the board costs nothing, nor does any when the level was left at once.
void BackpackManager::SettlementSelectedBoosts() {
  User& user = User::Instance();
  // Goes through a copy, so a change to the selection while spending can't disturb the loop.
  for (int id : std::vector<int>(user.SelectedBoostList)) {
    if (boosters::BoostUseManager::CheckReturnChoseBoost(id)) SpendDBBackpackItem(id, 1);
  }
  // Cleared after the loop, so that settling twice doesn't charge the same boosters again.
  user.SelectedBoostList.clear();
  app::LevelRecordData::Instance().freeBoosters.Clear();
}

void BackpackManager::UpdateUseInGameBackpackItem() {
  if (m_needUpdateBackpackItem.empty()) return;
  for (int id : m_needUpdateBackpackItem) {
    // Takes the row as it is now and not as it was at the spend, so gains made since then aren't
    // lost. Ids without a row are passed over.
    if (const BackpackItem* item = GetDBBackpackItemById(id)) User::Instance().SetItem(*item);
  }
  m_needUpdateBackpackItem.clear();
}

void BackpackManager::SpendSpecialDBBackpackItem(const BackpackItem& item) {
  // The row is written as the caller gave it, apart from the count. An outdated copy would
  // overwrite newer values in its other fields.
  BackpackItem spent = item;
  spent.count = 0;
  Store(spent);
}

// ---------------------------------------------------------------- all rows

// A clock that was ahead leaves running boosters as long as they had.
void BackpackManager::UpdateAllUnlimitedTimeBooster(double seconds) {
  const int moved = int(seconds);
  // Only a clock set back by a whole second or more matters: -0.9 is cut to 0 and ends here, as
  // does a move forward.
  if (moved >= 0) return;
  // The copy is needed because Store changes the rows during the loop.
  for (BackpackItem item : std::vector<BackpackItem>(User::Instance().BackpackItemList())) {
    if (item.limitCondition != db::enUnlimited || !IsInEffect(&item)) continue;
    // Adds a negative number: with -3600 a deadline of 10000 becomes 6400. A clock that went from
    // 9000 to 5400 then still has 1000 seconds to go.
    item.deadlineTime += moved;
    Store(item);
  }
}

// The rows stay, locked and empty. Their deadlines aren't reset, but with a count of 0 none of
// them is in effect.
void BackpackManager::ClearAll() {
  for (BackpackItem item : std::vector<BackpackItem>(User::Instance().BackpackItemList())) {
    item.isLocked = true;
    item.count = 0;
    User::Instance().SetItem(item);
  }
}

}  // namespace rewards
