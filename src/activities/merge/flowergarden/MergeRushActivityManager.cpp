/*
 * Runs the garden event on top of the shared basket event and adds a chain of maps and a
 * catalogue. The current map is not saved: it is worked out from the progress and the map ids that
 * Reset stored for the run. When a newly born item moves the progress past a map's UnlockLevel,
 * OnBorn notices the different map and ChangeMap saves the open items and lays out the next board.
 * Finds and claims change the saved lists first and then send an event, so windows redraw from the
 * new state.
 */
#include "activities/merge/flowergarden/MergeRushActivityManager.h"

#include "activities/merge/flowergarden/MergeRushActivityWindows.h"
#include "activities/missions/MissionType.h"
#include "core/names/CommonSourceAlias.h"
#include "rewards/RewardManager.h"

namespace activities {

using config::GameTable::MergeRushActivityItemTableAsset;
using config::GameTable::MergeRushActivityMapTableAsset;
using enum MergeBlockType;
using enum ui::UIPopDefinitionEnum;

MergeRushActivityManager::MergeRushActivityManager()
    : MergeBasketEvent({.ActivityID = 40,
                        .ActivityName = "merge_rush_activity",
                        .IconType = home::enIconType::enMergeRushActivity,
                        .HotfixGroups = {"hotfixmergerushactivitycommon", "hotfixmerge3activitycommon"},
                        .Page = PageOf<UICtrlMergeRushActivityMain>(MERGE_RUSH_ACTIVITY_MAIN),
                        .LastPagePop = MERGE_RUSH_ACTIVITY_SETTLE_MAIN,
                        .NeedsReward = true,
                        .ConfigLoopIndex = &MergeLook::OfRun},
                       {.Sprites = "ui_mergerushactivity_",
                        .FromWay = core::CommonSourceAlias::MergeRushReward,
                        .ReportName = "MergeRush",
                        .TestName = "mergerush",
                        .ClaimName = "rewards_from",
                        .Music = {679, 680, 681, 828, 938, 939},
                        .Basket = "ui_mergerushactivity_1_basket",
                        .TopCoin = 31,
                        .TopBoost = 26,
                        .UnlockLevels = {},
                        .FirstGuides = 4,
                        .OneTimeGuides = 4},
                       MERGE_RUSH_ACTIVITY_NAME_STYLE_REWARD) {}

void MergeRushActivityManager::Reset() {
  MergeBasketEvent::Reset();
  Data().difficult = PosterMergeRush::Instance().GetMergeRushDifficultLevel();
  // Add appends, so without this the last run's maps would stay in front and be walked first.
  Data().mapIds.Clear();
  Data().analysisData->durationShownIcon = false;
  // This list is just the fallback for the poster's setting: board 1 gets maps 1 to 4, another
  // board 5 to 8. The ids are saved, so a setting changed during a run has no effect until the
  // next reset.
  const char* usual = UsualNextBoard() == 1 ? "1,2,3,4" : "5,6,7,8";
  for (const int map : PosterMergeRush::Instance().GetMergeRushMapIds(usual)) Data().mapIds.Add(map);
}

void MergeRushActivityManager::OnIconShown() {
  // The flag is cleared in Reset, so the icon is reported once in a run, however often it is
  // shown.
  if (Data().analysisData->durationShownIcon) return;
  Data().analysisData->durationShownIcon = true;
  TellTests("icon_show");
}

std::string MergeRushActivityManager::GetItemIcon(int itemId) const {
  const MergeItem* item = ItemOf(itemId);
  // An unknown id has no item to ask for its kind, so it goes to the base together with everything
  // that isn't a door.
  if (!item || item->Kind() != Door) return MergeBasketEvent::GetItemIcon(itemId);
  return InLook("ui_mergerushactivity_1_door");
}

// ---------------------------------------------------------------- leaves and stones

int MergeRushActivityManager::LastLevel(MergeBlockType kind) const {
  constexpr int kLastStone = 8;
  return kind == SubItem ? kLastStone : MergeBasketEvent::LastLevel(kind);
}

bool MergeRushActivityManager::CanTake(const MergeItem& item) const {
  // A stone or leaf can be taken only if its row names a reward for the current theme; an id of 0
  // or less means there is none.
  return item.Kind() == SubItem ? item.GetRewardID(GetThemeId()) > 0 : MergeBasketEvent::CanTake(item);
}

// ---------------------------------------------------------------- maps

std::vector<const MergeRushActivityMapTableData*> MergeRushActivityManager::Maps() const {
  std::vector<const MergeRushActivityMapTableData*> maps;
  for (const int id : Data().mapIds)
    if (const auto* map = MergeRushActivityMapTableAsset.Lookup(id)) maps.push_back(map);
  return maps;
}

int MergeRushActivityManager::GetCurMapId() const {
  int current = 0;
  for (const auto* map : Maps()) {
    // Stopping at the first map that is still closed relies on UnlockLevel rising along the run.
    // With levels 0, 4, 7 and 10 and a progress of 8, the third map is the last one accepted. If
    // even the first is closed, or there are no maps, the id stays 0.
    if (map->UnlockLevel > GetCurProgress()) break;
    current = map->ID;
  }
  return current;
}

int MergeRushActivityManager::GetCurMapIndex() const {
  const std::vector<int>& ids = Data().mapIds.List();
  const auto at = std::ranges::find(ids, GetCurMapId());
  // The position is taken in the saved ids, not in Maps(), so an id without a row still counts.
  // With ids 5, 6, 7, 8 and current map 7 the answer is 3; if there is no current map it is 0.
  return at == ids.end() ? 0 : int(at - ids.begin()) + 1;
}

int MergeRushActivityManager::GetCurMapMaxLevel() const {
  // With levels 0, 4, 7 and 10, a progress of 8 gives 10; from 10 on no map is left to open, and
  // the goal is the end of the event.
  for (const auto* map : Maps())
    if (map->UnlockLevel > GetCurProgress()) return map->UnlockLevel;
  return GetMaxProgress();
}

const MergeMap* MergeRushActivityManager::Map() const {
  return MergeMapOf<MergeRushActivityMapTableAsset>(GetCurMapId());
}

int MergeRushActivityManager::StepOpening(int map) const {
  // Maps are numbered from 1 but stored from 0, so the range is tested before the index is used. A
  // number outside it, or an id without a row, gives 0.
  const auto* row = map >= 1 && map <= GetTotalMapCount()
                        ? MergeRushActivityMapTableAsset.Lookup(Data().mapIds[map - 1])
                        : nullptr;
  return row ? row->UnlockLevel : 0;
}

bool MergeRushActivityManager::IsMarked(int step) const {
  // Step 1 and below are left out, so the map that is open from the start gets no mark.
  return step > 1 &&
         std::ranges::any_of(Maps(), [step](const auto* map) { return map->UnlockLevel == step; });
}

// However many maps a leap opens, the last of them is the one.
void MergeRushActivityManager::OnBorn(const MergeItem& item, MergeBlockBornType how) {
  // The map id follows from the progress, so it has to be read before the base handles the birth;
  // afterwards the old value could no longer be found.
  const int map = GetCurMapId();
  MergeBasketEvent::OnBorn(item, how);
  if (GetCurMapId() != map) ChangeMap();
}

// What grows in the open comes along; what is still under ice stays behind.
void MergeRushActivityManager::ChangeMap() {
  // A copy of the board, so the loop below isn't disturbed by what it does to the bubbles and the
  // basket.
  const std::vector<MergeCell> left = Cells();
  const auto door = std::ranges::find_if(left, [this](const MergeCell& cell) {
    const MergeItem* item = ItemOf(cell.item);
    return item && item->Kind() == Door;
  });
  // The progress has already moved on, so count is the number of the new map, while cell is the
  // door's place on the old board, or -1 if no door lies there. This step is told before the kept
  // items.
  Tell({.kind = MergeStep::MapOpened,
        .cell = door == left.end() ? -1 : door->index,
        .count = GetCurMapIndex()});
  for (const MergeCell& cell : left) {
    if (cell.IsBubble()) OnBubbleGone(cell.index);
    // A mask of 1 or more is ice, so such a cell yields no item and is skipped. Unknown items and
    // the door are skipped as well.
    const MergeItem* item = cell.mask < 1 ? ItemOf(cell.item) : nullptr;
    if (!item || item->Kind() == Door) continue;
    Keep(cell.item);
    Tell({.kind = MergeStep::Kept, .from = cell.index, .item = cell.item});
  }
  // Comes after the loop, because the items of the old board must be in the basket before the new
  // one takes its place. Map() already returns the new map here.
  LayOut();
  Report("Map_Switch");
}

// ---------------------------------------------------------------- the book

std::vector<std::vector<int>> MergeRushActivityManager::CatalogItems() const {
  return MergeRushActivityItemTableAsset.IdsOf(BookShowTypes);
}

void MergeRushActivityManager::OnFound(const MergeItem& item) {
  MergeBasketEvent::OnFound(item);
  MissionType::AddValue(MissionType::MergeRush, 1);
  // Sent last, so that listeners count the new item when they redraw.
  core::EventDispatcher::Notify(event::OnMergeCatalogChanged);
}

rewards::RewardList MergeRushActivityManager::TryClaimCatalogReward(int itemId) {
  const MergeItem* item = ItemOf(itemId);
  // Removing the id below is what makes a prize payable once: a second claim for the same item
  // ends here with an empty list and sends nothing.
  if (!item || !IsItemWaitReward(itemId)) return {};
  Data().unlockItemsWaitReward.Remove(itemId);
  const rewards::RewardData coins{rewards::BoostProductId::Coin, FindCoins};
  rewards::RewardManager::Instance().SendReward(coins, Merging.FromWay);
  // Load replaced the table's 2 by SubItem's own value, so it is turned back for the report. A
  // level 3 stone is reported as "2-3".
  const int chain = item->Kind() == SubItem ? 2 : item->Type;  // as its table numbers them
  ++Data().analysisData->durationClaimRewardNum;
  Report("Reward_Claim", {{Merging.ClaimName, "catalog"}});
  Report("Catalog_Claim", {{"rewards_from", engine::Format("{}-{}", chain, item->Level)}});
  core::EventDispatcher::Notify(event::OnMergeCatalogChanged);
  return {coins};
}

void MergeRushActivityManager::ShowEnd() {
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlMergeRushActivityEndPop>(MERGE_RUSH_ACTIVITY_END_POP);
}

}  // namespace activities
