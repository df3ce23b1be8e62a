#pragma once
// Of some levels there are several sets, each a package with a number. Which one the player gets is a setting, unless
// he belongs to those for whom another one has been found better.
//
//   LevelSegmentManager::Instance().GetLevelConfigGroup()      // 15
#include "core/SingletonBase.h"
#include "level/difficulty/DifficultyRules.h"

namespace level {

class LevelSegmentManager : public core::SingletonBase<LevelSegmentManager> {
 public:
  void OnMistrelHotfixGetRemote();  // what Poster_LevelConfig says is known
  void OnGameComplete();            // once the next level is open
  int GetLevelConfigGroup() const;
  void TryAddGameGroupingUpdateEvent();  // another set of levels has been loaded

 private:
  friend class core::SingletonBase<LevelSegmentManager>;
  LevelSegmentManager();
  void PurchaseGoodsChange() { TryGetNewLevelConfigData(); }
  void TryGetNewLevelConfigData();
  bool OpenBeatLevelCategory() const;

  BeatLevelCategoryData m_beatLevelCategoryData;
  bool m_waitingAddESEvent = false;
};

}  // namespace level
