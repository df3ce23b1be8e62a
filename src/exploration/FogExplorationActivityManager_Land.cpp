/*
 * Opens things on the land and answers what is open, what it costs and which coins are left.
 * TryUnlockItem is the way in: it checks, takes the price, lets Open follow the chain of things
 * that open together, has the tasks updated and only then tells of items, areas and tasks. Nearly
 * all answers are worked out anew from the land's items and the lists in Data, so there are no
 * totals that could fall out of step.
 */
#include <algorithm>

#include "core/names/CommonSourceAlias.h"
#include "core/utils/Numbers.h"
#include "exploration/films/FogFilm.h"
#include "exploration/FogExplorationActivityManager.h"
#include "rewards/RewardManager.h"

namespace exploration {

using core::EventDispatcher;
using enum FogExplorationItemUnlockType;

// Gathers what one call of TryUnlockItem opens, so that its events can wait until the tasks are
// updated too.
struct FogExplorationActivityManager::Opened {
  std::vector<const FogExplorationItemData*> items;  // in the order in which they opened
  std::vector<int> areas;
};

const FogExplorationLand& FogExplorationActivityManager::Land() const {
  return FogExplorationLand::Of(Data().CurMapId);
}

// ---------------------------------------------------------------- opening

// First all is kept, then it is told.
bool FogExplorationActivityManager::TryUnlockItem(int itemId) {
  const FogExplorationItemData* item = Land().Find(itemId);
  // Comes before the payment, so a thing that may not open yet, or an unknown id, costs nothing.
  if (!item || !MayUnlock(*item, *this)) return false;
  if (item->IsPaidWithEnergy() && !TrySpendEnergyToUnlock(PriceOf(*item))) return false;

  // One price for each stage. With prices 2, 3 and 4, the first two calls store stages 1 and 2 and
  // return; the third finds no further stage and goes on to open the thing. That last stage isn't
  // stored, as the list of open things then says it.
  if (item->ItemUnlockType == MultiProgressItem) {
    const int stage = GetMultiProgressItemStage(itemId) + 1;
    if (size_t(stage) < item->IntParams.size()) {
      UpdateMultiprogressItemStage(itemId, stage);
      EventDispatcher::Notify(event::OnFogExplorationItemStage, itemId, stage);
      return true;
    }
  }
  // Reported after the price is paid but before Open, so the energy in the report is without this
  // thing's own gift.
  LogClickItemEvent(*item);
  Opened opened;
  Open(*item, opened);
  // Needs the whole chain in the record, since tasks count open things. It comes before the
  // events, so a listener that asks about tasks gets the new state.
  const bool isNextRegion = UpdateTasks();
  for (const auto* each : opened.items) {
    EventDispatcher::Notify(event::OnUnlockFogExplorationMapItem, each->ItemId);
  }
  for (const int area : opened.areas) EventDispatcher::Notify(event::OnUnlockCloudArea, area);
  for (const auto* each : opened.items) {
    if (each->TaskId > 0) EventDispatcher::Notify(event::OnUnlockFogExplorationTaskSuccess, each->TaskId);
  }
  // Last, when the items and tasks of the region just left have been told.
  if (isNextRegion) EventDispatcher::Notify(event::OnRefreshFogExplorationTaskRegion);
  return true;
}

// Follows UnlockItemIds depth first. Things further down the chain open without a price and
// without MayUnlock; ids that the land doesn't have are passed over.
void FogExplorationActivityManager::Open(const FogExplorationItemData& item, Opened& opened) {
  // Together with the Add below, which comes before the recursion, this ends the chain when two
  // things name each other, and it keeps a gift from being given twice.
  if (IsItemUnlock(item.ItemId)) return;
  FogExplorationActivityData& data = Data();
  data.CurMapUnlockItemId.Add(item.ItemId);
  opened.items.push_back(&item);
  Give(item);
  // Several things may name the same area; only the first to open adds it, so it is told once. 0
  // means that no area opens.
  if (item.UnlockCloudId > 0 && !IsCloudAreaUnlocked(item.UnlockCloudId)) {
    data.CurUnlockCloud.Add(item.UnlockCloudId);
    opened.areas.push_back(item.UnlockCloudId);
  }
  if (!item.AddIdleAniName.empty() && !data.CurMapAddedIdelAnims.Contains(item.AddIdleAniName)) {
    data.CurMapAddedIdelAnims.Add(item.AddIdleAniName);
    EventDispatcher::Notify(event::OnAddFogExplorationRoleIdleAniName, item.AddIdleAniName);
  }
  for (const int next : item.UnlockItemIds) {
    if (const FogExplorationItemData* each = Land().Find(next)) Open(*each, opened);
  }
}

// Called from Open only, once the item is in the list of open things. Energy is added without
// telling the counters.
void FogExplorationActivityManager::Give(const FogExplorationItemData& item) {
  const LandGift gift = item.Gift();
  if (gift.count < 1) return;
  if (gift.isCoin) {
    rewards::RewardManager::Instance().SendRewardByNum(CoinItemId, gift.count,
                                                       core::CommonSourceAlias::FogExploration);
  } else {
    ChangeEnergyCount(gift.count, false);
  }
}

// An exact half goes to the even neighbour.
int FogExplorationActivityManager::PriceOf(const FogExplorationItemData& item) const {
  if (!item.IsPaidWithEnergy() || item.IntParams.empty()) return 0;
  // A stage costs what the table says; the chapter's factor applies to the other things only. The
  // index is held at the last price, should the stored stage lie past the list.
  if (item.ItemUnlockType == MultiProgressItem) {
    const size_t stage = size_t(GetMultiProgressItemStage(item.ItemId));
    return std::max(0, item.IntParams[std::min(stage, item.IntParams.size() - 1)]);
  }
  // With a factor of 1.5, a price of 5 becomes 7.5 and so 8, while 3 becomes 4.5 and so 4.
  return std::max(0, core::Utils::RoundToInt(float(item.IntParams[0]) * GetDifficultyConfigValue()));
}

// Asks in the same way as TryUnlockItem but pays nothing and opens no window. One affordable thing
// in an open area is enough.
bool FogExplorationActivityManager::CanSpendEnergy() const {
  return std::ranges::any_of(Land().Items(), [this](const FogExplorationItemData& item) {
    return item.IsPaidWithEnergy() && IsCloudAreaUnlocked(item.BelongCloudAreaId) && MayUnlock(item, *this) &&
           PriceOf(item) <= GetCurEnergyCount();
  });
}

// ---------------------------------------------------------------- what is kept

bool FogExplorationActivityManager::IsItemUnlock(int itemId) const {
  return Data().CurMapUnlockItemId.Contains(itemId);
}
bool FogExplorationActivityManager::IsItemUnlock(const std::vector<int>& itemIds) const {
  return std::ranges::all_of(itemIds, [this](int itemId) { return IsItemUnlock(itemId); });
}
bool FogExplorationActivityManager::IsCloudAreaUnlocked(int areaId) const {
  return Data().CurUnlockCloud.Contains(areaId);
}
bool FogExplorationActivityManager::IsTaskCompleted(int taskId) const {
  return Data().CompletedTaskIds.Contains(taskId);
}
// Done goes by what is open now, even before the region's turn; completed means ticked off in the
// record. A task that the table no longer has can't be counted, so the record alone decides.
bool FogExplorationActivityManager::IsTaskDone(int taskId) const {
  const TaskRow* task = config::GameTable::FogExplorationTaskConfigTableAsset.Lookup(taskId);
  return task ? RemainingOf(*task) == 0 : IsTaskCompleted(taskId);
}

int FogExplorationActivityManager::GetCurUnlockCloudMaxID() const {
  const std::vector<int>& areas = Data().CurUnlockCloud.List();
  // The maximum of an empty list is undefined, so that case is answered first.
  return areas.empty() ? 0 : std::max(0, std::ranges::max(areas));
}

// A thing without a record has no stage paid yet.
int FogExplorationActivityManager::GetMultiProgressItemStage(int itemId) const {
  for (const auto& item : Data().RecordMapLastData->MultiProgressItemData) {
    if (item.ItemId == itemId) return std::max(0, item.ProgressStage.Get());
  }
  return 0;
}
// Changes the record that is there and adds one only if there is none: the lookup stops at the
// first match, so a second one would never be read.
void FogExplorationActivityManager::UpdateMultiprogressItemStage(int itemId, int stage) {
  auto& items = Data().RecordMapLastData->MultiProgressItemData;
  for (auto& item : items) {
    if (item.ItemId == itemId) return void(item.ProgressStage = stage);
  }
  auto& item = items.Add();
  item.ItemId = itemId;
  item.ProgressStage = stage;
}

// ---------------------------------------------------------------- what films change

bool FogExplorationActivityManager::IsShown(int itemId) const {
  // In spite of its name, RecordItemHideStat lists the things that have been shown.
  return Data().RecordMapLastData->RecordItemHideStat.Contains(itemId);
}

// Adds only what is missing, so it can run after each unlock. It keeps the things that films show,
// but not their weather; that is left to KeepWhatFilmChanges.
void FogExplorationActivityManager::RevealWhatFilmsShow() {
  const FogFilms& films = FogFilms::Of(Data().CurMapId);
  const auto reveal = [&](const std::string& name) {
    const FogFilm* film = name.empty() ? nullptr : films.Find(name);
    if (!film) return;
    for (const int itemId : film->ShownItems()) {
      if (!IsShown(itemId)) Data().RecordMapLastData->RecordItemHideStat.Add(itemId);
    }
  };
  // Includes the current chapter, whose opening film may still be waiting to be played.
  for (int chapter = 1; chapter <= GetCurrentChapter(); ++chapter) {
    if (const auto* row = ChapterOf(Data().CurMapId, chapter)) reveal(row->StartTimeLineName);
  }
  for (const FogExplorationItemData& item : Land().Items()) {
    if (!item.GenerateTimeLinePrefabName.empty() && IsItemUnlock(item.ItemId)) {
      reveal(item.GenerateTimeLinePrefabName);
    }
  }
}

void FogExplorationActivityManager::KeepWhatFilmChanges(const FogFilm& film) {
  for (const int itemId : film.ShownItems()) {
    if (!IsShown(itemId)) Data().RecordMapLastData->RecordItemHideStat.Add(itemId);
  }
  auto& weather = Data().CurPlayWeatherEffect;
  // Applied in the order given, so the last word on a kind of weather holds.
  for (const auto& [kind, isOn] : film.Weather()) {
    if (isOn && !weather.Contains(kind)) weather.Add(kind);
    if (!isOn) weather.Remove(kind);
  }
}

// ---------------------------------------------------------------- coins that lie there

bool FogExplorationActivityManager::IsClaimable(const FogExplorationItemData& item) const {
  return item.CoinCount() > 0 && !IsItemUnlock(item.ItemId) && IsCloudAreaUnlocked(item.BelongCloudAreaId);
}

// Adds up coins, not things: heaps of 10 and 25 make 35. Those still under clouds count too.
int FogExplorationActivityManager::GetTotalCoinItemCount() const {
  int coins = 0;
  for (const FogExplorationItemData& item : Land().Items()) coins += item.CoinCount();
  return coins;
}
int FogExplorationActivityManager::GetClaimedCoinItemCount() const {
  int coins = 0;
  for (const FogExplorationItemData& item : Land().Items()) {
    if (IsItemUnlock(item.ItemId)) coins += item.CoinCount();
  }
  return coins;
}
// Leaves out coins under clouds, so claimed and claimable together may be less than the total.
int FogExplorationActivityManager::GetTotalClaimableCoinAmount() const {
  int coins = 0;
  for (const FogExplorationItemData& item : Land().Items()) {
    if (IsClaimable(item)) coins += item.CoinCount();
  }
  return coins;
}
float FogExplorationActivityManager::GetCoinItemClaimedRatio() const {
  const int total = GetTotalCoinItemCount();
  // A land without coins gives 0, although IsAllCoinItemsClaimed is true there.
  return total > 0 ? engine::Clamp01(float(GetClaimedCoinItemCount()) / float(total)) : 0;
}

// Keys come first.
const FogExplorationItemData* FogExplorationActivityManager::NextCoinItem() const {
  // The first heap is only remembered, since a key may still follow in the list. A key ends the
  // search at once.
  const FogExplorationItemData* coins = nullptr;
  for (const FogExplorationItemData& item : Land().Items()) {
    if (item.IsBankKey() && !IsItemUnlock(item.ItemId) && IsCloudAreaUnlocked(item.BelongCloudAreaId)) {
      return &item;
    }
    if (!coins && IsClaimable(item)) coins = &item;
  }
  return coins;
}

}  // namespace exploration
