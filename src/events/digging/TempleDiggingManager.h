#pragma once
// Under the lawn lie stone animals. Each won level brings a pickaxe, and each pickaxe digs a cell of the ground away;
// an animal that is free flies into its hollow in an old gate, and the full gate opens on the next chamber. Each
// chamber has a box with prizes; the last one ends the run.
#include "activities/CollectingEvent.h"
#include "events/digging/TempleDiggingActivityBoardData.h"

namespace events {

class TempleDiggingManager
    : public CollectingEvent<
          TimeActivityOf<TempleDiggingManager, TempleDiggingActivityData, Poster_TempleDigging>> {
 public:
  static constexpr int MAX_STAGE = 5;  // without rows in the table
  enum TempleDiggingGuideStep {        // of which the last that is done is kept
    None,
    FirstDigAndHighLightPickaxe,
    SecondDigAndHighLightPickaxe,
    HighLightPickaxeAfterFly,
    HighlightTop
  };

  TempleDiggingManager();
  std::string BuffIcon() const override { return "ui_itemnumicon_mine"; }
  int RedPointCount() override;
  bool HasPrizeToTake() override { return false; }
  int LeftToDo() const override { return TempleDiggingActivityBoardData::Instance().GetLeftTreasures(); }
  EventTokens TokensLeft() const override;
  int GetCurCollectScore() const { return IsValidForBuff() ? WithBuffs(1) : 0; }  // of the next win

  // --- its chambers ---
  int GetMaxStage() const;
  const TempleDiggingMapTableData* GetMapCfgByStage(int stage) const;  // null when there is none
  std::vector<const TempleDiggingMapTableData*> GetTreasureCfgLst() const;
  bool GetBoxClaimedStateByBoxIndex(int index) const;  // from 0 on; true for one that isn't there

  // --- asked by the board ---
  bool CostHammer();  // false: no pickaxe is left
  void OnTreasureCollected(int treasureId);
  StageEnd TryMoveToNextStage();  // all of this one are free: its prizes are given

  void ReportShowEvent(const char* from) const;

 private:
  void OnOpen() override;
  void OnClose() override { Report("templedigging_finish", Data().currentStage + 1); }
  bool IsPageDue() override;
  void OnCollected(int pickaxes) override;
  bool IsDataValid() const;
  bool LayOut();  // the board and the gate of the current stage; without them the event ends
  rewards::RewardList SendReward(int stage);
  void Report(const char* event, int stage,
              std::vector<std::pair<std::string, std::string>> first = {}) const;
};

namespace event {
// Pickaxes came or went, or its page was seen.
inline constexpr core::Event<> TempleDiggingRefreshIcon{"TempleDiggingRefreshIcon"};
}  // namespace event

}  // namespace events
