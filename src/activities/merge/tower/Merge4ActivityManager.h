#pragma once
// The Magic Tower. Won levels bring drops of magic; two make a spark, and eleven steps on stands the crystal: it writes
// the player's name in magic letters. Steps 10 and 11 open a box each.
//
//   tower.AddResourceItemNum(3);          // drops, into the bottle
//   Play(tower.TapSource());              // the next one comes onto the board
#include "activities/merge/tower/Merge4ActivityData.h"

namespace activities {

class Merge4ActivityManager
    : public MergeBasketEvent<TimeActivityOf<Merge4ActivityManager, Merge4ActivityData, Poster_Merge4>,
                              config::GameTable::Merge4ActivityItemTableAsset,
                              config::GameTable::Merge4ActivityMapTableAsset> {
 public:
  Merge4ActivityManager();
  MergeState Stored() const override;
  const MergeMap* Map() const override;
  MergePopDoubleConfig PopDoubleConfig() const override;
  std::vector<int> PopPassTaskLevels() const override { return {8, 11}; }
  bool IsMarked(int step) const override { return PrizeOf(step) > 0; }
  int PrizeOf(int step) const override;
  void OnIconShown() override;

 protected:
  void Reset() override;
  int FirstItems() const override { return 3; }
  std::vector<int> OutputsOf(const MergeItem& made) const override;
  void Release(const MergeItem& made, int cell) override;
  rewards::RewardList GivePrizeOf(int step) override;
  bool IsPopDueByLevels() override;
  void OnPageShown() override;
  void ShowEnd() override;
};

}  // namespace activities
