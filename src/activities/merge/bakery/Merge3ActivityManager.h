#pragma once
// The Sweet Bakery. Won levels bring firewood, each log bakes an egg in the oven, and two of a kind become
// something better, up to the wedding cake at the thirteenth step: it wins a frame for the player's head.
#include "activities/merge/bakery/Merge3ActivityData.h"
#include "activities/merge/MergeEvent.h"

namespace activities {

class Merge3ActivityManager
    : public MergeEvent<TimeActivityOf<Merge3ActivityManager, Merge3ActivityData, Poster_Merge3>> {
 public:
  Merge3ActivityManager();
  MergeState Stored() const override;
  const MergeItem* ItemOf(int itemId) const override;
  const MergeMap* Map() const override;
  MergePopDoubleConfig PopDoubleConfig() const override;
  std::string BuffIcon() const override;  // a log
  std::string GetItemIcon(int itemId) const override;
  std::string GetMaskIcon(int layers) const override;
  std::string GetTiledIcon(bool isOdd) const override;
  std::string GetSourceIcon() const override;
  const MergeItem* MainItemOf(int level) const override;

 protected:
  void Reset() override;
  void ShowEnd() override;
  MergePopRules PopRules() const override;
  int MapOfRun() const override { return Poster_Merge3::Instance().GetMerge3MapId(UsualNextBoard()); }
};

}  // namespace activities
