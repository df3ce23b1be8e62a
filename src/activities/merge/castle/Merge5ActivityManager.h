#pragma once
// The Castle Builders. Won levels bring hammers, each makes a log in the workshop, and twelve steps on stands a castle.
// Now and then there is food among the logs. At its fifth step the beaver eats it, and pays with four stones that can be
// merged as well. A book shows all that was ever built, with a prize for each, and one for the whole.
//
//   Play(castle.TapAnimal());                                       // it eats, or gives a stone
//   if (castle.IsItemWaitReward(item)) castle.TryClaimCatalogReward(item);
#include "activities/merge/castle/Merge5ActivityData.h"
#include "activities/merge/MergeCatalog.h"
#include "activities/merge/MergeEvent.h"

namespace activities {

class Merge5ActivityManager
    : public MergeEvent<TimeActivityOf<Merge5ActivityManager, Merge5ActivityData, Poster_Merge5>>,
      public MergeCatalog {
 public:
  static constexpr int FEED_ITEM_LEVEL = 5, ANIMAL_DROP_COUNT = 4, CatalogItemRewardId = 2179;
  static constexpr MergeBlockType CatalogShowTypes[] = {MergeBlockType::MainItem, MergeBlockType::SubItem,
                                                        MergeBlockType::FeedItem};

  Merge5ActivityManager();
  MergeState Stored() const override;
  const MergeItem* ItemOf(int itemId) const override;
  const MergeItem* MainItemOf(int level) const override;
  const MergeMap* Map() const override;
  MergePopDoubleConfig PopDoubleConfig() const override;
  bool IsAllFinished() const override;  // the castle stands, and the book is full
  bool IsAllMainFinished() const { return MergeEvent::IsAllFinished(); }
  bool IsMergeItemUnlocked(int itemId) const override;
  int LeftToDo() const override { return GetCatalogTotalCount() - GetCatalogUnlockedCount(); }
  int WhyItMustWait(const MergeItem& touched) const override;
  std::string BuffIcon() const override;  // a hammer
  std::string GetItemIcon(int itemId) const override;
  std::string GetMaskIcon(int layers) const override;
  std::string GetTiledIcon(bool isOdd) const override;
  std::string GetSourceIcon() const override { return BuffIcon(); }

  // --- the animal ---
  bool IsAnimalAwake() const { return Data().animalData->isFed; }
  int GetAnimalRemainDropCount() const { return Data().animalData->remainDropCount; }
  std::optional<int> GetFeedableTiledItem() const;  // the cell with food for it
  MergeSteps TapAnimal();                           // nothing without food, and on a full board

  // --- the book ---
  std::vector<std::vector<int>> CatalogItems() const override;
  rewards::RewardList TryClaimCatalogReward(int itemId) override;
  rewards::RewardList TryClaimCatalogFinalReward() override;
  bool IsCatalogFinishRewardClaimable() const override;
  int GetCatalogFinishRewardId() const override;

 protected:
  MergeFinds Finds() const override {
    return {Data().catalogData->unlockItems, Data().catalogData->unlockItemsWaitReward};
  }
  void Reset() override;
  int FirstItems() const override;
  void ShowEnd() override;
  int RowsToMove(int region) const override { return region == 9 ? 1 : MergeEvent::RowsToMove(region); }
  std::vector<int> OutputOfSource() const override;
  MergeBlockType WorthOf(const MergeItem& item) const override;
  void AddRemainRewards(rewards::RewardList& rewards) override;
  int LastLevel(MergeBlockType kind) const override;
  std::pair<int, int> RankOf(int itemId) const override;
  void OnBorn(const MergeItem& item, MergeBlockBornType how) override;
  bool CanTake(const MergeItem& item) const override;
  rewards::RewardList Take(const MergeItem& item, int cell) override;
  MergePopRules PopRules() const override;
  int MapOfRun() const override { return Poster_Merge5::Instance().GetMerge5MapId(UsualNextBoard()); }

 private:
  bool AddToCatalog(const MergeItem& item);  // false: it was there, or isn't shown there
};

}  // namespace activities
