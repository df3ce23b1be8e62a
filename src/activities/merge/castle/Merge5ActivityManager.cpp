/*
 * Gives the shared merge event its castle rules: which tables it reads, what the workshop throws
 * out, how the animal is fed and what the book pays. Progress lives in the saved record behind
 * Data(). A newly born item goes through OnBorn into the book, where its prize waits until it is
 * claimed or AddRemainRewards collects it. Reset empties the animal and the book, so leftovers
 * have to be collected before it runs.
 */
#include "activities/merge/castle/Merge5ActivityManager.h"

#include <algorithm>

#include "activities/merge/bakery/Merge3ActivityData.h"
#include "activities/merge/castle/Merge5ActivityWindows.h"
#include "activities/missions/MissionType.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "rewards/RewardManager.h"

namespace activities {

using config::GlobalTableID;
using config::GameTable::Merge5ActivityItemTableAsset;
using rewards::RewardList;
using rewards::RewardManager;
using enum MergeBlockType;
using enum ui::UIPopDefinitionEnum;

static int Global(GlobalTableID id) { return config::GameTable::GlobalConfigAsset.Param(id, 0); }

Merge5ActivityManager::Merge5ActivityManager()
    : MergeEvent({.ActivityID = 63,
                  .ActivityName = "merge_5_activity",
                  .IconType = home::enIconType::enMerge5Activity,
                  .HotfixGroups = {"hotfixmerge5activitycommon", "hotfixmerge3activitycommon"},
                  .Page = PageOf<UICtrlMerge5ActivityMain>(MERGE_5_ACTIVITY_ICON_MAIN),
                  .LastPagePop = MERGE_5_ACTIVITY_MAIN_FINISH,
                  .NeedsReward = true,
                  .ConfigLoopIndex = &MergeLook::OfRun},
                 {.FromWay = core::CommonSourceAlias::Merge5Activity,
                  .ReportName = "MergeFun",
                  .Boxes = {"wood", "gift_yellow", "gold"},
                  .Music = {880, 881, 882},
                  .MaxProgress = 12,
                  .TopCoin = 405,
                  .TopBoost = 305,
                  .OneTimeGuides = 9},
                 MERGE_5_ACTIVITY_REWARD_POP) {}

// ---------------------------------------------------------------- where it keeps things

MergeState Merge5ActivityManager::Stored() const {
  Merge5ActivityData& data = Data();
  // Gathers fields from several records into the one state of the shared event; the harvest fields
  // serve as its resource zone.
  return StateOf(data,
                 {.mapVxId = data.mapVxId,
                  .curUnlockingCloudRegion = data.boardData->curUnlockingCloudRegion,
                  .leftResourceItemNum = data.harvestData->leftHarvestItemNum,
                  .resourceZoneLevel = data.harvestData->harvestLevel},
                 data.popRewardFlag, data.analysisData->Counters());
}

int Merge5ActivityManager::FirstItems() const { return Global(GlobalTableID::Merge5InitialToolCount); }

// Who has learned to merge in the bakery needn't be taught again.
void Merge5ActivityManager::Reset() {
  // Only an untouched castle guide, at step 0, is moved past the first guides; one already begun
  // keeps its step.
  if (Data().curGuideStep == 0 && Merge3ActivityData::Instance().curGuideStep > 0)
    Data().curGuideStep = Merging.FirstGuides;
  Data().outputConfig = Poster_Merge5::Instance().GetMerge5OutputConfig();
  Data().animalData->isFed = false;
  Data().animalData->remainDropCount = 0;
  Data().catalogData->unlockItems.Clear();
  Data().catalogData->unlockItemsWaitReward.Clear();
  Data().catalogData->finalRewardClaimed = false;
}

MergePopRules Merge5ActivityManager::PopRules() const {
  return {.First_levels_passed = 4, .Daily_popup_limit = 3, .Interval_levels = 20};
}

// ---------------------------------------------------------------- its tables

const MergeItem* Merge5ActivityManager::ItemOf(int itemId) const {
  return Merge5ActivityItemTableAsset.Lookup(itemId);
}

const MergeItem* Merge5ActivityManager::MainItemOf(int level) const {
  return Merge5ActivityItemTableAsset.GetTypeLevelItem(MainItem, level);
}

const MergeMap* Merge5ActivityManager::Map() const {
  return MergeMapOf<config::GameTable::Merge5ActivityMapTableAsset>(Data().mapVxId);
}

MergePopDoubleConfig Merge5ActivityManager::PopDoubleConfig() const {
  return Poster_Merge5::Instance().GetMerge5PopDoubleConfig();
}

// Food ends at level 5, the level the animal eats, and stones at 9; other kinds keep the shared
// limit.
int Merge5ActivityManager::LastLevel(MergeBlockType kind) const {
  constexpr int kLastStone = 9;
  return kind == FeedItem ? FEED_ITEM_LEVEL : kind == SubItem ? kLastStone : MergeEvent::LastLevel(kind);
}

// What is left of stones is worth as much as coins, of food as much as boosters.
MergeBlockType Merge5ActivityManager::WorthOf(const MergeItem& item) const {
  return item.Kind() == SubItem ? CoinItem : item.Kind() == FeedItem ? BoostItem : item.Kind();
}

// ---------------------------------------------------------------- the workshop, and what waits

std::vector<int> Merge5ActivityManager::OutputOfSource() const {
  std::vector<int> output = MergeEvent::OutputOfSource();
  // The progress is checked first, so no draw is made before food is unlocked. The draw must lie
  // below the set chance: with 30, a 29 brings food and a 30 doesn't.
  if (GetCurProgress() < Global(GlobalTableID::Merge5FeedItemUnlockMainLevel) ||
      core::Utils::RandomRange(0, 100) >= Global(GlobalTableID::Merge5FeedItemDropProbability))
    return output;
  // The food takes its level from the doubled output and comes in the same number as what is
  // already there: two logs become two logs and two foods. If the table has no food of that level,
  // only the logs come.
  const auto* food = Merge5ActivityItemTableAsset.GetTypeLevelItem(FeedItem, GetPopDoubleOutput().level);
  if (food) output.insert(output.end(), output.size(), food->ID);
  return output;
}

// Boxes, then what is far on, the beginnings at the end.
std::pair<int, int> Merge5ActivityManager::RankOf(int itemId) const {
  // The pair compares by its first number, then by level. A first-level log gets {1, 1} and a
  // second-level one {8, 2}, so one merge lifts it from below a new stone, {3, 1}, to above coins
  // at 4 and boosters at 5. An unknown id ranks below everything.
  const MergeItem* item = ItemOf(itemId);
  if (!item) return {-1, 0};
  const bool isFar = item->Level > 1;
  switch (item->Kind()) {
    case RewardBox:
      return {9, item->Level};
    case MainItem:
      return {isFar ? 8 : 1, item->Level};
    case SubItem:
      return {isFar ? 7 : 3, item->Level};
    case FeedItem:
      return {isFar ? 6 : 2, item->Level};
    case BoostItem:
      return {5, item->Level};
    case CoinItem:
      return {4, item->Level};
    default:
      return {0, item->Level};
  }
}

// ---------------------------------------------------------------- the animal

bool Merge5ActivityManager::CanTake(const MergeItem& item) const {
  // Food below level 5 is never taken, and a full meal only while the animal sleeps, so a second
  // meal can't overwrite stones that are still owed.
  if (item.Kind() == FeedItem) return item.Level == FEED_ITEM_LEVEL && !IsAnimalAwake();
  return MergeEvent::CanTake(item);
}

RewardList Merge5ActivityManager::Take(const MergeItem& item, int cell) {
  if (item.Kind() != FeedItem) return MergeEvent::Take(item, cell);
  // The meal itself pays nothing, hence the empty list; its worth comes later as four stones
  // through TapAnimal.
  Data().animalData->isFed = true;
  Data().animalData->remainDropCount = ANIMAL_DROP_COUNT;
  Report("Animal_Click");
  return {};
}

// Gives the id of the text to show, or 0 if there is none; it covers just the meal that CanTake
// refuses because the animal is awake.
int Merge5ActivityManager::WhyItMustWait(const MergeItem& touched) const {
  constexpr int kStillAwakeText = 24431;
  const bool isMeal = touched.Kind() == FeedItem && touched.Level == FEED_ITEM_LEVEL;
  return isMeal && IsAnimalAwake() ? kStillAwakeText : 0;
}

std::optional<int> Merge5ActivityManager::GetFeedableTiledItem() const {
  for (const MergeCell& cell : Cells())
    if (const MergeItem* item = ItemOf(cell.item); item && item->Kind() == FeedItem && IsTakeable(cell))
      return cell.index;
  return {};
}

MergeSteps Merge5ActivityManager::TapAnimal() {
  if (!IsAnimalAwake()) {
    const auto food = GetFeedableTiledItem();
    return food ? Tap(*food) : MergeSteps();
  }
  const auto* stone = Merge5ActivityItemTableAsset.GetTypeLevelItem(SubItem, 1);
  // Checked before the count goes down, so a tap on a full board costs no stone.
  if (!stone || !HasRoom()) return {};
  auto& animal = *Data().animalData;
  // The count runs from 4 through 3, 2 and 1 to 0; the fourth stone puts the animal back to sleep,
  // and only then can it eat again.
  animal.remainDropCount -= 1;
  animal.isFed = animal.remainDropCount > 0;
  return Act([&] { PlaceFirst(stone->ID); });
}

// ---------------------------------------------------------------- the book

bool Merge5ActivityManager::AddToCatalog(const MergeItem& item) {
  // The kind is tested first, so coins, boosters and boxes never enter the saved lists. Add also
  // fails for an item already found, and then no change is announced.
  if (!std::ranges::count(CatalogShowTypes, item.Kind()) || !Finds().Add(item.ID)) return false;
  core::EventDispatcher::Notify(event::OnMergeCatalogChanged);
  return true;
}

void Merge5ActivityManager::OnBorn(const MergeItem& item, MergeBlockBornType how) {
  const bool isNew = AddToCatalog(item);
  MergeEvent::OnBorn(item, how);
  if (!isNew) return;
  // A new find made by merging counts for the mission; one born otherwise only reaches the pass,
  // and a repeated item reaches neither.
  if (how == MergeBlockBornType::MergeUpgrade) MissionType::AddValue(MissionType::Merge5, 1);
  MergePassManager::Instance().OnMergeItemUnlock(*this, item.ID);
}

bool Merge5ActivityManager::IsMergeItemUnlocked(int itemId) const {
  return Data().catalogData->unlockItems.Contains(itemId);
}

std::vector<std::vector<int>> Merge5ActivityManager::CatalogItems() const {
  return Merge5ActivityItemTableAsset.IdsOf(CatalogShowTypes);
}

int Merge5ActivityManager::GetCatalogFinishRewardId() const {
  return Global(GlobalTableID::Merge5CatalogFinishReward);
}

bool Merge5ActivityManager::IsCatalogFinishRewardClaimable() const {
  // An empty table would leave 0 - 0 to do and look like a full book, so the total must be above
  // 0. Single prizes that still wait don't hold this one back.
  return GetCatalogFinishRewardId() > 0 && !Data().catalogData->finalRewardClaimed &&
         GetCatalogTotalCount() > 0 && LeftToDo() < 1;
}

bool Merge5ActivityManager::IsAllFinished() const {
  // A full book isn't enough: its last prize has to be claimed too.
  return IsAllMainFinished() && Data().catalogData->finalRewardClaimed;
}

RewardList Merge5ActivityManager::TryClaimCatalogReward(int itemId) {
  const auto* item = Merge5ActivityItemTableAsset.Lookup(itemId);
  if (!item || !IsItemWaitReward(itemId)) return {};
  // Off the list before anything is paid, so a second call finds nothing waiting and gives an
  // empty list. Each item pays the same reward.
  Data().catalogData->unlockItemsWaitReward.Remove(itemId);
  const RewardList given = RewardManager::Instance().SendReward(CatalogItemRewardId, Merging.FromWay);
  Report("Catalog_Claim", {{"rewards_from", engine::Format("{}-{}", item->catalog_group, item->Level)}});
  core::EventDispatcher::Notify(event::OnMergeCatalogChanged);
  return given;
}

RewardList Merge5ActivityManager::TryClaimCatalogFinalReward() {
  if (!IsCatalogFinishRewardClaimable()) return {};
  Data().catalogData->finalRewardClaimed = true;
  const RewardList given =
      RewardManager::Instance().SendReward(GetCatalogFinishRewardId(), Merging.FromWay, {.delay = true});
  Report("Catalog_Claim", {{"rewards_from", "4"}});
  core::EventDispatcher::Notify(event::OnMergeCatalogChanged);
  return given;
}

void Merge5ActivityManager::AddRemainRewards(RewardList& rewards) {
  auto& catalog = *Data().catalogData;
  // Adds one bundle for each waiting item, so three of them give three bundles. They are only put
  // into the list here, not sent.
  for (int i = 0; i < catalog.unlockItemsWaitReward.Count(); ++i)
    std::ranges::copy(RewardManager::Instance().GetRewardBundle(CatalogItemRewardId),
                      std::back_inserter(rewards));
  // Cleared, like the flag set below, so that what was collected can't be claimed again from the
  // book.
  catalog.unlockItemsWaitReward.Clear();
  if (!IsCatalogFinishRewardClaimable()) return;
  catalog.finalRewardClaimed = true;
  std::ranges::copy(RewardManager::Instance().GetRewardBundle(GetCatalogFinishRewardId()),
                    std::back_inserter(rewards));
}

// ---------------------------------------------------------------- how it looks

std::string Merge5ActivityManager::BuffIcon() const { return InLook("ui_merge5activity_1_id"); }

std::string Merge5ActivityManager::GetItemIcon(int itemId) const {
  const MergeItem* item = ItemOf(itemId);
  if (!item) return {};
  // Logs, stones and food pass through InLook; coins, boosters and boxes have one fixed name. A
  // third-level log asks for ui_merge5activity_1_a3, while a second-level coin is plainly
  // ui_merge5activity_j2.
  const auto themed = [&](const char* part) {
    return InLook(engine::Format("ui_merge5activity_1_{}{}", part, item->Level));
  };
  const auto common = [&](const char* part) {
    return engine::Format("ui_merge5activity_{}{}", part, item->Level);
  };
  switch (item->Kind()) {
    case MainItem:
      return themed("a");
    case SubItem:
      return themed("b");
    case FeedItem:
      return themed("c");
    case CoinItem:
      return common("j");
    case BoostItem:
      return common("b");
    case RewardBox:
      return common("r");
    case ItemBox:
      return common("itembox_");
    default:
      return InLook("ui_merge5activity_1_upgrade");
  }
}

std::string Merge5ActivityManager::GetMaskIcon(int layers) const {
  return InLook(engine::Format("ui_merge5activity_1_s{}", layers));
}
std::string Merge5ActivityManager::GetTiledIcon(bool isOdd) const {
  return InLook(isOdd ? "ui_merge5activity_boardgrid1_1" : "ui_merge5activity_boardgrid2_1");
}

void Merge5ActivityManager::ShowEnd() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlMerge5ActivityEndPop>(MERGE_5_ACTIVITY_END_POP);
}

}  // namespace activities
