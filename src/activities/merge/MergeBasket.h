#pragma once
// A merging event without an oven: what won levels bring are the lowest things of its main chain themselves. They
// wait in a basket, with all else that has no place yet, and a tap takes out the next one. Its board is a whole map,
// much of it under ice, and merges shake out smaller things, so that one push leads to the next:
//
//   class Merge4ActivityManager
//       : public MergeBasketEvent<TimeActivityOf<Merge4ActivityManager, Merge4ActivityData, Poster_Merge4>,
//                                 Merge4ActivityItemTableAsset, Merge4ActivityMapTableAsset> { ... };
//
// Each thing that is made for the first time has a small prize.
#include "activities/merge/MergeEvent.h"
#include "engine/base/Format.h"

namespace activities {

// ---------------------------------------------------------------- its tables

// What comes out of a thing depends on how hard the run is: a list for each level of that.
struct MergeBasketItem : MergeItem {
  std::string NameIDString, Reward;      // one for each theme: "916601|916602"
  std::string OutputItemsString;         // "3;3|3": two of them, or, when it is harder, one
  std::string OutPutItemWithMaskString;  // the same, under ice
  std::vector<int> OutputsOf(int level) const { return ListOf(OutputItemsString, level); }
  std::vector<int> OutputsWithMaskOf(int level) const { return ListOf(OutPutItemWithMaskString, level); }

 protected:
  static std::vector<int> ListOf(std::string_view lists, int level);
};

// Tiles of a row are separated by ';', the top row comes first. ItemsString is the ice, BlocksString what lies there.
struct MergeIceMap {
  static constexpr char separator = '|';
  int ID = 0, Width = 0, Height = 0;
  std::vector<std::string> ItemsString, BlocksString;
  MergeMap map;

 protected:
  void Build();
};

// What shakes out half of what it has cost, or more, would let the board play itself. A line for each.
std::vector<std::string> FindGenerousMerges(const std::vector<const MergeBasketItem*>& mainChain);

template <auto& Maps, auto& Items>
std::vector<std::string> FindIceMapMistakes() {
  std::vector<std::string> mistakes = FindMergeMapMistakes<Maps, Items>();
  std::vector<const MergeBasketItem*> chain;
  for (const auto* item : Items.GetTypeList(MergeBlockType::MainItem)) chain.push_back(item);
  std::ranges::copy(FindGenerousMerges(chain), std::back_inserter(mistakes));
  return mistakes;
}

// ---------------------------------------------------------------- what it keeps

// What only events with an oven and clouds keep: here it is always as a run begins.
struct MergeUnkept : storage::Record {
  storage::StorageField<int> mapVxId{this, "mapVxId", 1},
      curUnlockingCloudRegion{this, "curUnlockingCloudRegion", 2, 1};
  storage::StorageField<int> leftResourceItemNum{this, "leftResourceItemNum", 3};
  storage::StorageField<int> resourceZoneLevel{this, "resourceZoneLevel", 4, 1};
  storage::StorageField<int> durationOpenLevel{this, "durationOpenLevel", 5},
      forcePopConfigMax{this, "forcePopConfigMax", 6};
  storage::StorageField<bool> popRewardFlag{this, "popRewardFlag", 7};
};

// ---------------------------------------------------------------- the event

template <class TBase, auto& Items, auto& Maps>
class MergeBasketEvent : public MergeEvent<TBase> {
 protected:
  static auto& Board() { return *TBase::Data().boardData; }

 public:
  using MergeEvent<TBase>::MergeEvent;
  using MergeEvent<TBase>::Merging;
  static constexpr int FindCoins = 5;  // for what was made for the first time

  // --- its tables ---
  const MergeItem* ItemOf(int itemId) const override { return Items.Lookup(itemId); }
  const MergeItem* MainItemOf(int level) const override {
    return Items.GetTypeLevelItem(MergeBlockType::MainItem, level);
  }
  MergeGeometry Geometry() const override {
    return {.columns = std::max(Board().width.Get(), 1), .rows = Board().height, .isTopFirst = true};
  }
  bool IsMergeItemUnlocked(int itemId) const override { return this->Data().unlockItems.Contains(itemId); }

  // --- the basket ---
  bool HasBasket() const final { return true; }
  int GetResourceItemNum() const override { return this->GetFreeNum(); }
  int GetLowestItemNum() const override {
    const MergeItem* lowest = MainItemOf(1);
    return lowest ? int(std::ranges::count(this->Data().freeItems.List(), lowest->ID)) : 0;
  }
  void AddResourceItemNum(int count) override {
    const MergeItem* lowest = MainItemOf(1);
    for (int i = 0; lowest && i < count; ++i) this->Keep(lowest->ID);
    core::EventDispatcher::Notify(event::OnMergeResourceItemChanged);
  }
  bool CanPay() const override { return this->GetFreeNum() > 0; }
  MergeSteps TapSource() override;

  // --- how it looks ---
  std::string GetItemIcon(int itemId) const override;
  std::string GetMaskIcon(int layers) const override { return Themed("s", layers); }
  std::string GetTiledIcon(bool isOdd) const override {
    return this->InLook(engine::Format("{}boardgrid{}_1", Merging.Sprites, isOdd ? 1 : 2));
  }
  std::string GetSourceIcon() const override { return GetItemIcon(MainItemOf(1) ? MainItemOf(1)->ID : 0); }
  std::string BuffIcon() const override { return GetSourceIcon(); }

 protected:
  std::string Themed(const char* part, int level) const {
    return this->InLook(engine::Format("{}1_{}{}", Merging.Sprites, part, level));
  }
  MergeState StoredIn(storage::StorageField<bool>& popRewardFlag, MergeCounters analysis) const;
  mutable MergeUnkept m_unkept;
  virtual int GetOutputLevel() const { return this->Data().difficult; }

  void Reset() override {
    this->Data().unlockItems.Clear();
    this->Data().unlockItemsWaitReward.Clear();
  }
  void LayOut() override {
    const MergeMap* map = this->Map();
    Board().width = map ? map->columns : 0;
    Board().height = map ? map->rows : 0;
    MergeEvent<TBase>::LayOut();
    if (const MergeItem* lowest = MainItemOf(1)) Discover(*lowest);
  }
  // A board that fits no size, as after a broken record, is laid out anew.
  std::vector<MergeCell> ReadCells() const override {
    std::vector<MergeCell> cells = MergeEvent<TBase>::ReadCells();
    if (int(cells.size()) != Board().width * Board().height) cells.clear();
    return cells;
  }
  void OnReady() override {
    if (this->IsRunningNow() && this->Cells().empty()) this->Act([this] { LayOut(); });
    MergeEvent<TBase>::OnReady();
  }

  std::pair<int, int> RankOf(int itemId) const override;
  std::vector<int> OutputsOf(const MergeItem& made) const override {
    return static_cast<const MergeBasketItem&>(made).OutputsOf(GetOutputLevel());
  }

  // --- what was made for the first time ---
  virtual void OnFound(const MergeItem& item) {
    MergePassManager::Instance().OnMergeItemUnlock(*this, item.ID);
  }
  void OnBorn(const MergeItem& item, MergeBlockBornType how) override {
    Discover(item);
    MergeEvent<TBase>::OnBorn(item, how);
  }
  void AddRemainRewards(rewards::RewardList& rewards) override {
    const int found = this->Data().unlockItemsWaitReward.Count();
    if (found > 0) rewards.push_back({rewards::BoostProductId::Coin, FindCoins * found});
    this->Data().unlockItemsWaitReward.Clear();
  }

 private:
  void Discover(const MergeItem& item) {
    if (item.IsFixed() ||
        !MergeFinds{this->Data().unlockItems, this->Data().unlockItemsWaitReward}.Add(item.ID))
      return;
    OnFound(item);
  }
};

template <class TBase, auto& Items, auto& Maps>
MergeSteps MergeBasketEvent<TBase, Items, Maps>::TapSource() {
  const MergeItem* next = ItemOf(this->GetFreeItem());
  if (!next || !this->HasRoom()) return this->PlaceFreeItem();
  const auto [level, cost] =
      next == MainItemOf(1) ? this->GetPopDoubleOutput() : MergeGame::PopDoubleOutput{};
  if (next->Kind() == MergeBlockType::MainItem) this->Stored().analysis.durationUseResourceItemNum += cost;
  const MergeItem* made = cost > 1 ? MainItemOf(level) : nullptr;
  if (!made) return this->PlaceFreeItem();
  auto& waiting = this->Data().freeItems;
  for (int i = 0; i < cost; ++i)
    waiting.RemoveAt(waiting.Count() - 1);  // the lowest are the last, so all are that
  MergeSteps steps = this->Act([&] { this->PlaceFirst(made->ID); });
  core::EventDispatcher::Notify(event::OnMergeResourceItemChanged);
  return steps;
}

// Boxes, then what is far on, the beginnings at the end.
template <class TBase, auto& Items, auto& Maps>
std::pair<int, int> MergeBasketEvent<TBase, Items, Maps>::RankOf(int itemId) const {
  using enum MergeBlockType;
  const MergeItem* item = ItemOf(itemId);
  if (!item) return {};
  const MergeBlockType kind = item->Kind();
  const int rank = kind == RewardBox   ? 6
                   : kind == MainItem  ? (item->Level > 1 ? 5 : 1)
                   : kind == SubItem   ? 4
                   : kind == BoostItem ? 3
                   : kind == CoinItem  ? 2
                                       : 0;
  return {rank, item->Level};
}

template <class TBase, auto& Items, auto& Maps>
std::string MergeBasketEvent<TBase, Items, Maps>::GetItemIcon(int itemId) const {
  using enum MergeBlockType;
  const MergeItem* item = ItemOf(itemId);
  if (!item) return {};
  const MergeBlockType kind = item->Kind();
  if (kind == MainItem || kind == SubItem) return Themed(kind == MainItem ? "a" : "b", item->Level);
  return engine::Format("{}{}{}", Merging.Sprites,
                        kind == BoostItem  ? "b"
                        : kind == CoinItem ? "j"
                                           : "r",
                        item->Level);
}

template <class TBase, auto& Items, auto& Maps>
MergeState MergeBasketEvent<TBase, Items, Maps>::StoredIn(storage::StorageField<bool>& popRewardFlag,
                                                          MergeCounters analysis) const {
  return StateOf(this->Data(),
                 {.mapVxId = m_unkept.mapVxId,
                  .curUnlockingCloudRegion = m_unkept.curUnlockingCloudRegion,
                  .leftResourceItemNum = m_unkept.leftResourceItemNum,
                  .resourceZoneLevel = m_unkept.resourceZoneLevel},
                 popRewardFlag, analysis);
}

}  // namespace activities
