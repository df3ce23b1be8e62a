#pragma once
// The Flower Garden. Won levels bring seeds; thirteen steps on blooms the golden tulip. It is four gardens, one behind
// the other: at some steps a key opens the door to the next, and all that grows in the open comes along in the basket.
// What lies about, leaves and stones, can be merged, too. A book shows every plant, and pays for each new one.
//
//   garden.Drag(from, to);                // may open the door: then another garden lies there
//   garden.GetCurMapIndex();              // the second of four
#include "activities/merge/flowergarden/MergeRushActivityData.h"
#include "activities/merge/MergeCatalog.h"

namespace activities {

class MergeRushActivityManager
    : public MergeBasketEvent<
          TimeActivityOf<MergeRushActivityManager, MergeRushActivityData, PosterMergeRush>,
          config::GameTable::MergeRushActivityItemTableAsset,
          config::GameTable::MergeRushActivityMapTableAsset>,
      public MergeCatalog {
 public:
  static constexpr MergeBlockType BookShowTypes[] = {MergeBlockType::MainItem, MergeBlockType::SubItem,
                                                     MergeBlockType::BoostItem, MergeBlockType::CoinItem};
  MergeRushActivityManager();
  MergeState Stored() const override {
    return StoredIn(Data().popRewardFlag, Data().analysisData->Counters());
  }
  MergePopDoubleConfig PopDoubleConfig() const override {
    return PosterMergeRush::Instance().GetMergeRushPopDoubleConfig();
  }
  std::vector<int> PopMainItemLevels() const override { return {3}; }
  std::vector<int> PopPassTaskLevels() const override { return {6, 8, 10}; }
  int LeftToDo() const override { return GetCatalogTotalCount() - GetCatalogUnlockedCount(); }
  std::string GetItemIcon(int itemId) const override;

  // --- its maps, one after the other ---
  const MergeMap* Map() const override;  // that lies there now
  int GetCurMapId() const;               // 0: none
  int GetCurMapIndex() const;            // from 1 on
  int GetTotalMapCount() const { return Data().mapIds.Count(); }
  int GetCurMapMaxLevel() const override;  // the step that opens the next one, or the last of all
  bool IsMarked(int step) const override;
  int StepOpening(int map) const override;
  void OnIconShown() override;

  // --- the book ---
  std::vector<std::vector<int>> CatalogItems() const override;
  rewards::RewardList TryClaimCatalogReward(int itemId) override;

 protected:
  int EventLevel() const override { return GetCurMapIndex(); }
  MergeFinds Finds() const override { return {Data().unlockItems, Data().unlockItemsWaitReward}; }
  void Reset() override;
  int FirstItems() const override { return 5; }
  int LastLevel(MergeBlockType kind) const override;
  int GetOutputLevel() const override { return std::max(MergeBasketEvent::GetOutputLevel(), 1); }
  void OnBorn(const MergeItem& item, MergeBlockBornType how) override;
  bool CanTake(const MergeItem& item) const override;
  void OnFound(const MergeItem& item) override;
  MergePopRules PopRules() const override { return PosterMergeRush::Instance().GetMergeRushPopConfig(); }
  void ShowEnd() override;

 private:
  std::vector<const MergeRushActivityMapTableData*> Maps() const;  // of this run, as far as they exist
  void ChangeMap();
};

}  // namespace activities
