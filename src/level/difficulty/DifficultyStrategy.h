#pragma once
// How the refill steers a level towards the wanted number of moves. One for a level, by its name:
// content/tables/default_strategy.json.
//
// The player's progress is compared with the level's curve after every move. The share of the moves gives the
// stage, and how far they are ahead or behind gives the bucket, 0 for those far behind. All that follows stands
// by the number of the level's colours, by stage and by bucket.
#include <map>
#include <string>
#include <vector>

#include "engine/base/Fields.h"

namespace level {

template <class T>
using ByColorsAndStage = std::map<int, std::map<int, T>>;

struct
    DropOdds {  // the chances that a colour comes again at the same entry: of its first drop, its second...
  std::vector<float> data;
  FIELDS(data)
};
struct ColorAdjustData {
  ByColorsAndStage<std::vector<DropOdds>> Color_Adjust_New;
  FIELDS(Color_Adjust_New)
};

struct SameColorDropConfigData {  // help with lollipops, or the contrary: a SameColorDropConfigType, a chance
  bool Switch = false;
  ByColorsAndStage<std::vector<int>> Check_Ball_Drop;
  ByColorsAndStage<std::vector<float>> Check_Ball_Prob;
  FIELDS(Switch, Check_Ball_Drop, Check_Ball_Prob)
};
struct SameColorDropConfig {
  level::SameColorDropConfigData SameColorDropConfigData;
  FIELDS(SameColorDropConfigData)
};

struct StepRange {
  std::vector<float> range;  // shares of the moves, both included
  int stage = 0;             // -1: no steering then
  FIELDS(range, stage)
};
struct ProgressStatus {
  std::vector<StepRange> step_ranges;
  std::vector<float> completion_diff_ranges;  // the upper ends of the buckets
  FIELDS(step_ranges, completion_diff_ranges)
};
struct NewDynamicProgressStatusData {
  ProgressStatus Progress_Status;
  bool Completion_Reckon_Switch = false;  // early on a difference weighs more, by this
  float Completion_Reckon_K = 0;
  FIELDS(Progress_Status, Completion_Reckon_Switch, Completion_Reckon_K)
};

struct NewDropConfigData {                  // each by bucket
  std::vector<float> NewDropRuleProbility;  // that the neighbours' colours are avoided
  std::vector<float> DropMapProbility;  // that the next drops are planned, to make a special piece possible
  std::vector<int> MaxSameColorCount, MinSameColorCount;  // lollipops, there or about to be
  // Weights of what is planned for.
  std::vector<int> LineBlockProbability, SameColorProbability, AreaBlockerProbability,
      SquareBlockerProbability;
  FIELDS(NewDropRuleProbility, DropMapProbility, MaxSameColorCount, MinSameColorCount, LineBlockProbability,
         SameColorProbability, AreaBlockerProbability, SquareBlockerProbability)
};
struct NewDropRuleConfigData {
  ByColorsAndStage<NewDropConfigData> New_DropRule;
  FIELDS(New_DropRule)
};

struct PrepositiveEffectPosData {
  std::vector<int> Excepted_Step;
  std::vector<int> Effect_Strategy;       // a boosters::PlanType
  std::vector<float> Effect_Probability;  // up to which draw each is taken
  int Effect_Times_Per_Level = 0;
  FIELDS(Excepted_Step, Effect_Strategy, Effect_Probability, Effect_Times_Per_Level)
};
struct PrepositiveEffectData {  // where boosters chosen before the level are placed
  bool Switch = false;
  std::vector<PrepositiveEffectPosData> Prepositive_Effect_Strategy;
  FIELDS(Switch, Prepositive_Effect_Strategy)
};

struct InternalDynamicUpsanddownsData {  // bumps on the curve: a level isn't always hard in the same places
  bool Switch = false;
  float UpsAndDowns_Probability_Per_Start = 0;
  std::vector<float> UpsAndDowns_Noise_Amplitude;
  std::vector<int> UpsAndDowns_Noise_Num;
  std::vector<float> UpsAndDowns_Noise_position;
  FIELDS(Switch, UpsAndDowns_Probability_Per_Start, UpsAndDowns_Noise_Amplitude, UpsAndDowns_Noise_Num,
         UpsAndDowns_Noise_position)
};

struct ColorBlockBalanceConfigData {  // more of the colours that obstacles need
  bool Switch = false;
  std::map<int, int> ColorBlock_Adjust;
  FIELDS(Switch, ColorBlock_Adjust)
};

struct ConsecutiveBehindProtectionConfigData {  // for who is far behind again and again
  bool Match_Switch = false, Drop_Switch = false;
  float Drop_Switch_Prob = 0;
  FIELDS(Match_Switch, Drop_Switch, Drop_Switch_Prob)
};

struct DelayedHelpConfigData {  // none, as long as strong pieces lie there unused
  bool Switch = false, SameColorCombineDetection = false, LineBlock_AreaBlockDetection = false,
       SquareBlock_AreaBlockDetection = false, SingleSameColorDetection = false;
  float Color_Adjust_MAX = 0;
  FIELDS(Switch, SameColorCombineDetection, LineBlock_AreaBlockDetection, SquareBlock_AreaBlockDetection,
         SingleSameColorDetection, Color_Adjust_MAX)
};

struct NearDefeatWindowCompletionTriggerProbData {
  std::vector<float> Completion_Range;
  float Trigger_Prob = 0;
  FIELDS(Completion_Range, Trigger_Prob)
};
struct NearDefeatWindowConfigData {  // the last move of a level that is nearly won may bring something strong
  bool Switch = false;
  std::vector<NearDefeatWindowCompletionTriggerProbData> Completion_Trigger_Prob;
  std::vector<DropOdds> Anchor_Strategy_Config_Prob_New;
  FIELDS(Switch, Completion_Trigger_Prob, Anchor_Strategy_Config_Prob_New)
};

// In its file the order of the members counts: each has the number of its place.
struct LevelDifficultyConfig {
  ColorAdjustData ColorAdjustConfig;
  level::SameColorDropConfig SameColorDropConfig;
  NewDynamicProgressStatusData NewDynamicProgressStatus;
  bool SpecialBlockComposeEffectSwitch = false;  // what a strong effect is about to collect counts already
  bool FirstBlockControlSwitch = false;
  NewDropRuleConfigData NewDropRuleConfig;
  PrepositiveEffectData PrepositiveEffectDatas;
  level::InternalDynamicUpsanddownsData InternalDynamicUpsanddownsData;
  bool UseLastCompletionSwitch = false;  // the move that is being made doesn't count yet
  ColorBlockBalanceConfigData ColorBlockBalanceConfig;
  ConsecutiveBehindProtectionConfigData ConsecutiveBehindProtectionConfig;
  DelayedHelpConfigData DelayedHelpConfig;
  NearDefeatWindowConfigData Near_Defeat_Window_Config;
  bool PositiveObstaclesCompletionPredictionSwitch = false;  // likewise of obstacles that fire
  FIELDS(ColorAdjustConfig, SameColorDropConfig, NewDynamicProgressStatus, SpecialBlockComposeEffectSwitch,
         FirstBlockControlSwitch, NewDropRuleConfig, PrepositiveEffectDatas, InternalDynamicUpsanddownsData,
         UseLastCompletionSwitch, ColorBlockBalanceConfig, ConsecutiveBehindProtectionConfig,
         DelayedHelpConfig, Near_Defeat_Window_Config, PositiveObstaclesCompletionPredictionSwitch)

  static LevelDifficultyConfig Decode(std::string_view text);  // of a strategy file; throws when it is none
  static std::string Encode(const LevelDifficultyConfig& config);
};

}  // namespace level
