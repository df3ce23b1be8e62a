#pragma once
// What remote configuration says of how hard levels shall be. Steps are moves: a level shall take so many more than
// it has, or fewer. DifficultyPosters.h brings these records, and has their defaults.
#include <map>
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace level {

constexpr int NULL_VALUE = -999;      // no step at all
constexpr int NO_ADJUST_VALUE = -99;  // the same, in lists

using Range = std::vector<int>;  // first and last
inline bool Holds(const Range& range, int number) {
  return range.size() == 2 && range[0] <= number && number <= range[1];
}

// --- by the level ---

struct LevelMacroFuuuStepData {
  Range Level_Range;
  std::vector<int> Macro_Fuuu_Step;  // in turn
  FIELDS(Level_Range, Macro_Fuuu_Step)
};

// --- by how often the player has lost it: normal, hard and super hard levels ---

struct LevelMicroFUUUStepData {
  Range Level_Range;
  std::vector<int> Micro_Fuuu_Step_Normal, Micro_Fuuu_Step_Hard, Micro_Fuuu_Step_Superhard;
  FIELDS(Level_Range, Micro_Fuuu_Step_Normal, Micro_Fuuu_Step_Hard, Micro_Fuuu_Step_Superhard)
};

struct CoinInventoryControlStepArray {  // of players who buy and have many coins: other lists for them
  std::vector<int> Coin_Range;
  float First_Try_Adj = 0;
  std::vector<int> Single_Micro_Fuuu_Step_Normal_Owr;
  float Single_Micro_Fuuu_Step_Normal_Pro = 0;
  std::vector<int> Single_Micro_Fuuu_Step_Hard_Owr, Single_Micro_Fuuu_Step_Superhard_Owr;
  FIELDS(Coin_Range, First_Try_Adj, Single_Micro_Fuuu_Step_Normal_Owr, Single_Micro_Fuuu_Step_Normal_Pro,
         Single_Micro_Fuuu_Step_Hard_Owr, Single_Micro_Fuuu_Step_Superhard_Owr)
};
struct CoinInventoryControlData {
  bool Switch = false;
  std::map<std::string, std::vector<CoinInventoryControlStepArray>> Coin_Inventory_Control_Config;
  FIELDS(Switch, Coin_Inventory_Control_Config)
};

// --- by wins and losses in a row; thresholds fall or rise with every hundred levels: {slope, base} ---

struct ContinuousSuccessInterruptData {
  bool Switch = false;
  std::vector<float> Continuous_Success_Times;
  int Continuous_Success_Min_Times = 0;
  std::vector<int> Continuous_Success_Step_Overwrite;
  int Effective_Level = 0;
  FIELDS(Switch, Continuous_Success_Times, Continuous_Success_Min_Times, Continuous_Success_Step_Overwrite,
         Effective_Level)
};
struct AccumulatedFailProtectData {
  bool Switch = false;
  int Passed_N_Level = 0;
  std::vector<float> Accumulated_Fail_Times;
  int Accumulated_Fail_Max_Times = 0;
  std::vector<float> Accumulated_Consume_Coins;
  int Accumulated_Consume_Max_Coins = 0;
  std::vector<int> Accumulated_Fail_Step_Overwrite;
  FIELDS(Switch, Passed_N_Level, Accumulated_Fail_Times, Accumulated_Fail_Max_Times,
         Accumulated_Consume_Coins, Accumulated_Consume_Max_Coins, Accumulated_Fail_Step_Overwrite)
};
struct ContinuousSuccessAndAccumulatedFailData {
  ContinuousSuccessInterruptData Continuous_Success;
  AccumulatedFailProtectData Accumulated_Fail;
  FIELDS(Continuous_Success, Accumulated_Fail)
};

// --- the first try at a level shall be lost so often ---

struct FirstTryLevelRangeDifficultyData {
  Range LevelRange;
  int LevelNum = 0;
  std::vector<float> BaseFailRate;  // slope and intercept
  int MaxConsecutiveWin = 0, MaxConsecutiveFail = 0;
  FIELDS(LevelRange, LevelNum, BaseFailRate, MaxConsecutiveWin, MaxConsecutiveFail)
};
struct FirstTryAdjustmentStrategyData {
  std::vector<int> HardOffsetStep, EasyOffsetStep;
  int MaxHardOffset = 0, MaxEasyOffset = 0;
  FIELDS(HardOffsetStep, EasyOffsetStep, MaxHardOffset, MaxEasyOffset)
};
struct FirstTryData {
  bool Switch = false;
  std::vector<FirstTryLevelRangeDifficultyData> LevelRangeDifficulty;
  FirstTryAdjustmentStrategyData AdjustmentStrategy;
  bool Add5FailSwitch = false;
  FIELDS(Switch, LevelRangeDifficulty, AdjustmentStrategy, Add5FailSwitch)
};
struct DailyStrategyLevelRangeData {
  Range Level_Range;  // of the day's wins
  float Difficulty_Offset = 0;
  FIELDS(Level_Range, Difficulty_Offset)
};
struct DailyStrategyData {
  bool Switch = false;
  std::vector<DailyStrategyLevelRangeData> Daily_Difficulty;
  FIELDS(Switch, Daily_Difficulty)
};

// --- by who comes back, plays often or has bought ---

struct ReturnUserProtectData {
  bool Switch = false;
  std::vector<int> Return_Step_Owr;
  int Leave_Days = 0, Effective_Level = 0;
  FIELDS(Switch, Return_Step_Owr, Leave_Days, Effective_Level)
};
struct PurchaseUserProtectData {
  bool Switch = false;
  int LT_Purchase_Protect_Time = 0;
  std::vector<int> Purchase_Step_Overwrite;
  FIELDS(Switch, LT_Purchase_Protect_Time, Purchase_Step_Overwrite)
};
struct LevelDailySessionReturnData {
  int Leave_Days = 0;
  std::vector<int> Step_Owr;
  FIELDS(Leave_Days, Step_Owr)
};
struct LevelDailySessionGroupData {
  LevelDailySessionReturnData Return;
  std::vector<std::vector<int>> Session;  // by session of the day, by level
  FIELDS(Return, Session)
};
struct LevelDailySessionStrategyData {
  bool Switch = false;
  // By the share of the day that is played, at most.
  std::map<std::string, LevelDailySessionGroupData> Like_Play;
  FIELDS(Switch, Like_Play)
  const LevelDailySessionGroupData* GroupOf(double likePlay) const;
};

// --- by the kind of level, and by what the player has running ---

struct OneHitWinStrategyData {
  bool Switch = false;
  int OneHitWin_Step_Overwrite = 0;
  FIELDS(Switch, OneHitWin_Step_Overwrite)
};
struct CoinsDoubleBuffData {
  bool Switch = false;
  int Coins_Double_Levels_OWR_normal = 0, Coins_Double_Levels_OWR_hard = 0,
      Coins_Double_Levels_OWR_superhard = 0;
  float Coins_Double_Levels_OWR_Prob = 1;
  FIELDS(Switch, Coins_Double_Levels_OWR_normal, Coins_Double_Levels_OWR_hard,
         Coins_Double_Levels_OWR_superhard, Coins_Double_Levels_OWR_Prob)
};
struct CoinsDoubleBuffWrapper {
  CoinsDoubleBuffData Coins_Double_Buff;
  FIELDS(Coins_Double_Buff)
};

// --- by events ---

// Stronger special pieces: a step for each win with them, in turn.
struct PaperPlane_With_SuperColorBombData {
  bool Switch = false;
  std::vector<int> Combo_Step_OWR_Loop;
  FIELDS(Switch, Combo_Step_OWR_Loop)
};
struct PaperPlane_With_SuperColorBombWrapper {
  PaperPlane_With_SuperColorBombData PaperPlane_With_SuperColorBomb;
  FIELDS(PaperPlane_With_SuperColorBomb)
};

struct SuperColorBombInactivated {  // by the wins on the way to the super lollipop
  bool Switch = false;
  std::vector<int> Super_ColorBomb_Step_OWR;
  FIELDS(Switch, Super_ColorBomb_Step_OWR)
};
// By the wins with it, the first ones and then in turn; and by the kind of level.
struct SuperColorBombActivated {
  bool Switch = false;
  std::vector<int> Adjusted_Levels, Adjusted_Levels_OWR;
  std::vector<int> Adjusted_Intervals, Adjusted_Intervals_OWR;
  int Super_ColorBomb_Step_OWR_normal = NO_ADJUST_VALUE, Super_ColorBomb_Step_OWR_hard = NO_ADJUST_VALUE,
      Super_ColorBomb_Step_OWR_superhard = NO_ADJUST_VALUE;
  bool Super_ColorBomb_Step_OWR_New_Priority = false;  // both count
  float Super_ColorBomb_Step_OWR_Prob = 0;
  FIELDS(Switch, Adjusted_Levels, Adjusted_Levels_OWR, Adjusted_Intervals, Adjusted_Intervals_OWR,
         Super_ColorBomb_Step_OWR_normal, Super_ColorBomb_Step_OWR_hard, Super_ColorBomb_Step_OWR_superhard,
         Super_ColorBomb_Step_OWR_New_Priority, Super_ColorBomb_Step_OWR_Prob)
};
struct LevelRaiseDifficultData {
  SuperColorBombInactivated Super_ColorBomb_Inactivated;
  SuperColorBombActivated Super_ColorBomb_Activated;
  FIELDS(Super_ColorBomb_Inactivated, Super_ColorBomb_Activated)
};

struct ActivityNearWinLevelDifficultyConfigData {  // for who is about to win a prize
  bool Switch = false;
  float First_Try_Adj = 0;
  std::vector<int> Single_Micro_Fuuu_Step_Normal_Owr, Single_Micro_Fuuu_Step_Hard_Owr,
      Single_Micro_Fuuu_Step_Superhard_Owr;
  FIELDS(Switch, First_Try_Adj, Single_Micro_Fuuu_Step_Normal_Owr, Single_Micro_Fuuu_Step_Hard_Owr,
         Single_Micro_Fuuu_Step_Superhard_Owr)
};
struct NearWinConfigData {
  int Daily_Win_Times = 0;
  float Probability = 0;
  float Chance(bool isRacing, int winsToday) const {
    return isRacing && winsToday >= Daily_Win_Times ? Probability : 0;
  }
  FIELDS(Daily_Win_Times, Probability)
};
struct RaceVoyageStepArray {
  std::vector<int> Steps;  // by the levels won in a row
  FIELDS(Steps)
};
struct RaceVoyageData {
  bool Switch = false;
  // By stage; the fourth for who repeats the last one.
  std::vector<RaceVoyageStepArray> RaceVoyage_Step_Overwrite;
  int RaceVoyage_Step_MaxStageTimes = 0;
  float RaceVoyage_Step_Owr_Prob = 0;
  FIELDS(Switch, RaceVoyage_Step_Overwrite, RaceVoyage_Step_MaxStageTimes, RaceVoyage_Step_Owr_Prob)
};
// On the way of the gem quest: by the kind of level, else by the levels won there.
struct InterruptLevelConf {
  bool Switch = false;
  std::vector<int> AbyssalGemQuest_Step_Overwrite;
  int AbyssalGemQuest_Step_Overwrite_normal = NO_ADJUST_VALUE,
      AbyssalGemQuest_Step_Overwrite_hard = NO_ADJUST_VALUE,
      AbyssalGemQuest_Step_Overwrite_superhard = NO_ADJUST_VALUE;
  float AbyssalGemQuest_Step_Owr_Prob = 0;  // 0: always
  FIELDS(Switch, AbyssalGemQuest_Step_Overwrite, AbyssalGemQuest_Step_Overwrite_normal,
         AbyssalGemQuest_Step_Overwrite_hard, AbyssalGemQuest_Step_Overwrite_superhard,
         AbyssalGemQuest_Step_Owr_Prob)
};
struct ActivityNearWinConfigData {
  ActivityNearWinLevelDifficultyConfigData Level_Difficulty_Config;
  NearWinConfigData CakeAdventure, MissileRace, WaterRace, TennisDuel, PropellerChase;
  FIELDS(Level_Difficulty_Config, CakeAdventure, MissileRace, WaterRace, TennisDuel, PropellerChase)
};

// --- by how well the player does ---

struct LevelAbilityBalanceStepData {
  int verystrong = 0, strong = 0, medium = 0, weak = 0, veryweak = 0;
  FIELDS(verystrong, strong, medium, weak, veryweak)
};
struct LevelAbilityBalanceLevelRangeData {
  Range Level_Range;
  std::vector<int> Tier_Boundaries;
  LevelAbilityBalanceStepData Real_Excepted_Step;
  FIELDS(Level_Range, Tier_Boundaries, Real_Excepted_Step)
};
struct LevelAbilityBalanceData {
  bool Switch = false;
  std::vector<LevelAbilityBalanceLevelRangeData> Ability_Balance;
  FIELDS(Switch, Ability_Balance)
};

struct EarlySegmentLevelAbilityBalanceStepData {  // by group, then by tries
  std::vector<int> verystrong, strong, medium, weak, veryweak, normal;
  FIELDS(verystrong, strong, medium, weak, veryweak, normal)
};
struct EarlySegmentLevelAbilityBalanceLevelRangeData {
  Range Level_Range;
  EarlySegmentLevelAbilityBalanceStepData Real_Excepted_Step;
  FIELDS(Level_Range, Real_Excepted_Step)
};
struct EarlySegmentLevelAbilityBalanceData {
  bool Switch = false;
  std::vector<EarlySegmentLevelAbilityBalanceLevelRangeData> Ability_Balance;
  FIELDS(Switch, Ability_Balance)
};

// Which set of levels a player gets, by what was found out about him after 50, 100 and 200 of them.
struct BeatLevelCategoryData {
  bool Switch = false;
  std::map<std::string, int> level_50_base, level_100_base, level_200_base;
  int end_level = 0;
  FIELDS(Switch, level_50_base, level_100_base, level_200_base, end_level)
};

// --- what becomes of the step ---

struct InterLvScriptStrategyStepRangeData {
  Range StepRange;
  int LevelStatus = 0;
  std::string ControlMethod;  // the name of a strategy
  FIELDS(StepRange, LevelStatus, ControlMethod)
};
struct InterLvScriptStrategyData {
  std::vector<InterLvScriptStrategyStepRangeData> ExpectedStepRanges;
  FIELDS(ExpectedStepRanges)
};
struct
    TargetStepsOptimizationConfigData {  // a step counts for a level of so many moves, and more in a longer one
  bool Switch = false;
  int StepStandard = 0;
  FIELDS(Switch, StepStandard)
};
struct OffsetStepConfigData {
  int OffsetStep = 0, ActualOffset = 0;
  int TargetAdj = 0;  // moves that the player gets more, or fewer
  FIELDS(OffsetStep, ActualOffset, TargetAdj)
};
struct StepTransformStrategyConfigData {  // part of a large step becomes moves; each by the number of colours
  bool Switch = false;
  std::map<int, std::vector<OffsetStepConfigData>> Transform_Rules;
  std::map<int, int> Min_Target_Steps, Offset_Adjust_By_Color;
  FIELDS(Switch, Transform_Rules, Min_Target_Steps, Offset_Adjust_By_Color)
};

// --- after the player has gone on with more moves ---

struct AddstepsAdjustOWRData {  // the odds that a colour comes again, in the first levels
  bool Switch = false;
  int Addsteps_Adjust_Level = 0;
  float Addsteps_Adjust_OWR = 0;
  FIELDS(Switch, Addsteps_Adjust_Level, Addsteps_Adjust_OWR)
  static AddstepsAdjustOWRData Get();
};

// --- without a curve: the odds of a colour, by how well the board's pieces hang together ---

struct InternalStaticFuuuData {
  bool Switch = false;
  std::vector<float> Internal_Static_Fuuu;
  std::map<int, std::vector<std::vector<float>>> Internal_Static_Fuuu_Adjust;
  FIELDS(Switch, Internal_Static_Fuuu, Internal_Static_Fuuu_Adjust)
};

}  // namespace level
