#pragma once
// The ultimate race: levels won in a row raise the player's ultimate level, up to three, and a lost one lowers it.
// In a level the figure above the board gathers energy from special pieces, and strikes the board when its bar
// is full, the more often the higher the level (UltimateInLevel.h).
#include "activities/families/TimeSyntaxActivityManagerBase.h"
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "core/SingletonBase.h"
#include "events/ultimate/UltimateTable.h"

namespace events {

class Poster_Ultimate : public config::PosterOf<Poster_Ultimate, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Ultimate() : PosterOf(3, "poster-8is8thi3g") {}
  int GetEventId() const { return GetIntValue("event_config_id", 1); }    // the next run's row
  int GetEventTimeId() const { return GetIntValue("event_time_id", 3); }  // and that of its times
  bool GetAccumulativeChange() const { return GetBoolValue("accumulative_change", false); }
  void RemoteValueGet() override;
};

class UltimateManager : public TimeSyntaxActivityManagerBase, public core::SingletonBase<UltimateManager> {
 public:
  static constexpr int ULTIMATEMAXRANK = 3;

  UltimateManager();
  const PosterUltimateTableData* PosterCfg() const;  // of this run; null when there is none at all
  int GetUltimateCount(int level) const;             // strikes of a full bar; 0 where there are none
  bool CurrentStageIsMaxStage();
  static std::string IconName(int level);

  // The level that the player has seen last: the banner goes on from there.
  int GetLastUltimateLevel() const { return m_lastUltimateLevel; }
  bool IsRankChanged() const;
  void RefreshLastUltimateLevel();

  void OnLevelBegins() override;
  void OnLevelEnds(LevelEnd end) override;
  void PreLoadAfterLoopData();  // its remote settings are there

 private:
  void OnOpen() override;
  void OnReady() override;
  bool IsInGameUpdateActivity() const override { return true; }
  bool ExtraOpenCondition() override;  // not in the player's first days, where the settings say so
  static void RaiseLevel();
  void LowerLevel() const;

  int m_lastUltimateLevel = 0;
};

}  // namespace events
