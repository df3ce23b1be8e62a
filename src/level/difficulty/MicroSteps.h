#pragma once
// How much easier or harder a try shall be because of how the player stands: back after days, at the fourth try, in
// a long run of wins. Each rule has a step, or none; an easier one always beats a harder one.
//
//   MicroSteps steps(session, level);
//   steps.Calculate();             // and what it says of the rules that decided
#include <algorithm>
#include <optional>
#include <string>

#include "config/level/LevelScriptable.h"
#include "level/difficulty/DifficultyPosters.h"

namespace level {

// What the rules remember of this run of the program.
struct DifficultySession {
  int DayOfExit = -1;           // days since the last run; -1 once it has had its effect
  int LastLeaveAppMinutes = 0;  // on the player's clock
  bool IsRecognizeSessionIndex = false;
  int WinsBefore = 0;                     // that
  int MaxLevelSuccessInterruptCount = 0;  // wins in a row that nothing was paid for
  void CheckCurSessionIsValid();
};

// Whom the level protects, or tests; only raised during a level.
enum class LevelStatusEnum { Normal, StreakSuperColor, FailProtect, SuperBoostActive };

int CalculateMaxMicroFUUUStep(int a, int b);

class MicroSteps {
 public:
  MicroSteps(DifficultySession& session, const config::LevelScriptable& level)
      : m_session(session), m_level(level) {}
  int Calculate();
  void AddLabel(std::string_view label);
  const std::string& Labels() const { return m_labels; }
  // The share of first tries that are lost, for reports; -1 where it isn't known.
  struct FailRates {
    float base = -1, real = -1;  // as it shall be, as it is
    float add5 = -1;             // as it is without bought moves
  };
  const FailRates& Rates() const { return m_rates; }
  LevelStatusEnum Status() const { return m_status; }
  bool IsRuleReturn() const { return m_isRuleReturn; }  // one of the kinder levels after a return

 private:
  void SetLevelStatus(LevelStatusEnum status) { m_status = std::max(m_status, status); }
  int GetReturnUserStep();
  int StepOfReturn(int leaveDays, const std::vector<int>& steps);
  int GetPurchaseUserProtectStep() const;
  int GetSuperBlockStep(std::string& label);
  int GetOneHitWinStep() const;
  int GetCoinsDoubleBuffStep() const;
  int GetDailySessionStep();
  float WantedFailRate(const FirstTryLevelRangeDifficultyData& row) const;
  bool GetFirstTryAdjustmentStep(int others, int& step, std::string& label);
  int GetOffsetStepAndUpdateState(const FirstTryData& rules, bool isHarder);
  int GetAccumulatedFailStep(std::string& label) const;
  int GetSuccessInterruptStep();
  int GetContinuousFailMicroFUUUStep(std::string& label);
  void ChooseCoinInventoryRow();
  void ChooseNearWinSteps();
  bool RollCoinInventory() const;

  DifficultySession& m_session;
  const config::LevelScriptable& m_level;
  std::string m_labels;
  bool m_isRuleReturn = false;
  LevelStatusEnum m_status = LevelStatusEnum::Normal;
  FailRates m_rates;
  std::optional<CoinInventoryControlStepArray> m_coinInventory;
  std::optional<ActivityNearWinLevelDifficultyConfigData> m_nearWin;
};

}  // namespace level
