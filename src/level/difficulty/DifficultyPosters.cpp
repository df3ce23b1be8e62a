/*
 * Turns remote texts into typed settings for the difficulty of levels, with standards for those
 * that aren't set. The usual path of a getter is Get, which fetches the text by its key and
 * returns the standard if it is empty, else Parse, which walks the JSON with the Read overloads.
 * Some getters then drop rows or turn a switch off, so that their callers don't meet lists without
 * entries. Nothing is kept here: a getter reads its text anew on each call and returns a copy.
 */
#include "level/difficulty/DifficultyPosters.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "level/difficulty/LevelSegmentManager.h"
#include "level/windows/end/AddMovesPosters.h"

namespace level {
namespace {

using engine::Json;

// --- texts of a server are read more freely than our own files ---

bool IsSameName(std::string_view a, std::string_view b) {
  // With both ends given, names of different length are unequal rather than read past the end. The
  // characters are taken as unsigned because tolower isn't defined for negative values.
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

template <class T>
void Read(const Json& json, T& value) {
  engine::FromJson(json, value);
}
// Both are declared ahead because the overload for records calls them for its members. Without
// that a list would go to the plain overload above, and the names in its records would no longer
// be matched without regard to case.
template <class T>
void Read(const Json& json, std::vector<T>& list);
template <class K, class T>
void Read(const Json& json, std::map<K, T>& map);
template <engine::HasFields T>
void Read(const Json& json, T& record) {
  // A member whose key is missing or null keeps the value it had. If two keys differ only in case,
  // the later one wins.
  T::Fields(record, [&](std::string_view name, auto& member) {
    for (const auto& [key, value] : json.Members()) {
      if (IsSameName(key, name) && !value.IsNull()) Read(value, member);
    }
  });
}
template <class T>
void Read(const Json& json, std::vector<T>& list) {
  list.clear();
  for (const Json& item : json.Items()) Read(item, list.emplace_back());
}
template <class K, class T>
void Read(const Json& json, std::map<K, T>& map) {
  map.clear();
  for (const auto& [key, value] : json.Members()) {
    if constexpr (std::is_integral_v<K>) {
      // Keys in JSON are text: "3" becomes 3. One that doesn't start with a number throws, and
      // Parse then gives up the whole setting, not just this entry.
      Read(value, map[K(std::stol(key))]);
    } else {
      Read(value, map[key]);
    }
  }
}

template <class T>
T Parse(const std::string& text, std::string_view key) {
  T value;
  try {
    config::PosterBase::ReadText(text, key, [&](const Json& json) { Read(json, value); });
  } catch (const std::exception& e) {
    engine::LogWarning(std::string("remote setting ") + e.what());
    // A fresh one, as value may be half filled by now.
    return T();
  }
  return value;
}

template <class T>
T Get(const config::PosterBase& poster, std::string_view key, T standard) {
  const std::string text = poster.GetStringValue(key, "");
  // The standard counts only as a whole and only when there is no text. A text that names a single
  // field leaves the others at the initial values of T, not at those of the standard, and one that
  // can't be read gives T() as well.
  return text.empty() ? standard : Parse<T>(text, key);
}

// A list that is empty has no step for anybody.
template <class Row, class List>
void DropWithout(std::vector<Row>& rows, List Row::*list) {
  std::erase_if(rows, [&](const Row& row) { return (row.*list).empty(); });
}

constexpr int kLast = 9999;
const Range kExtraLevels{400001, 500000};

}  // namespace

std::vector<LevelMacroFuuuStepData> Poster_InterLvDifficulty::GetMacroFuuuStep() const {
  std::vector<LevelMacroFuuuStepData> rows =
      Get<std::vector<LevelMacroFuuuStepData>>(*this, "inter_lv_macro_strategy",
                                               {{{1, 38}, {-5, -5, -5, -5, -5, -5, -5, -5, -5, -5}},
                                                {{39, 70}, {0, 0, 3, 3, 0, 3, 0, 3, 0, 3}},
                                                {{71, 140}, {-5, 0, 0, 0, -3, 3, -3, 0, 0, 3}},
                                                {{101, 140}, {0, 0, 0, 3, -3, 3, -3, 0, 0, 3}},
                                                {{141, 200}, {0, 3, 3, 0, 0, 3, 0, 3, 0, 3}},
                                                {{201, 250}, {-2, 0, 0, 3, 0, 4, -2, 0, 3, 4}},
                                                {{251, 300}, {0, 0, 0, 3, 0, 4, 0, 0, 3, 5}},
                                                {{301, 351}, {0, 0, 0, 3, 0, 5, 0, 3, 3, 6}},
                                                {{351, 400}, {0, 0, 3, 4, 0, 5, 0, 4, 3, 6}},
                                                {{401, 450}, {0, 0, 3, 4, 2, 5, 0, 5, 3, 6}},
                                                {{451, 500}, {0, 0, 3, 4, 3, 5, 0, 5, 3, 6}},
                                                {{501, kLast}, {0, 3, 4, 5, 3, 6, 0, 5, 3, 6}},
                                                {kExtraLevels, {0, 3, 4, 5, 3, 6, 0, 5, 3, 6}}});
  // Done after reading, so it holds for remote rows too: callers get rows with at least one step.
  DropWithout(rows, &LevelMacroFuuuStepData::Macro_Fuuu_Step);
  return rows;
}

ContinuousSuccessAndAccumulatedFailData Poster_InterLvDifficulty::GetContinuousSuccessAndAccumulatedFailData()
    const {
  auto data = Get<ContinuousSuccessAndAccumulatedFailData>(
      *this, "inter_lv_micro_strategy",
      {{true, {-1, 10}, 5, {1, 2, 3}, 51}, {true, 3, {0.6f, 9}, 20, {4.5f, 30000}, 30000, {-9, -11}}});
  // Can only turn a switch off: one that is on without any steps would leave nothing to overwrite
  // with. The two halves are judged apart, so an empty list in one doesn't stop the other.
  data.Continuous_Success.Switch &= !data.Continuous_Success.Continuous_Success_Step_Overwrite.empty();
  data.Accumulated_Fail.Switch &= !data.Accumulated_Fail.Accumulated_Fail_Step_Overwrite.empty();
  return data;
}

FirstTryData Poster_InterLvDifficulty::GetFirstTryData() const {
  auto data = Get<FirstTryData>(*this, "inter_lv_firsttry_adj",
                                {false,
                                 {{{49, 120}, 10, {0.0014f, 0.03f}, 5, 2},
                                  {{121, 300}, 10, {0.001f, 0.1f}, 5, 4},
                                  {{301, 800}, 10, {0.0004f, 0.28f}, 5, 5},
                                  {{801, kLast}, 10, {0, 0.7f}, 4, 6},
                                  {kExtraLevels, 10, {0, 0.8f}, 4, 6}},
                                 {{1, 2, 3, 4, 5}, {-2, -4, -6, -8}, 8, -6},
                                 false});
  // The rate is a pair, such as 0.0014 and 0.03 in the first standard row; a remote row with one
  // number or three is dropped. The switch below needs both offset lists, for hard and for easy.
  std::erase_if(data.LevelRangeDifficulty, [](const auto& row) { return row.BaseFailRate.size() != 2; });
  data.Switch &=
      !data.AdjustmentStrategy.HardOffsetStep.empty() && !data.AdjustmentStrategy.EasyOffsetStep.empty();
  return data;
}

InterLvScriptStrategyData Poster_InterLvDifficulty::GetInterLvScriptStrategyData() const {
  // The three standard rows name the same strategy, so a difference between them can come from a
  // remote text alone.
  return Get<InterLvScriptStrategyData>(*this, "inter_lv_script_strategy",
                                        {{{{-999, 999}, 0, "default_strategy"},
                                          {{-999, 999}, 1, "default_strategy"},
                                          {{-999, 999}, 2, "default_strategy"}}});
}

TargetStepsOptimizationConfigData Poster_InterLvDifficulty::GetTargetStepsOptimizationConfig() const {
  auto data = Get<TargetStepsOptimizationConfigData>(*this, "inter_lv_step_adjust", {true, 25});
  // A standard of zero or less turns the adjustment off.
  data.Switch &= data.StepStandard > 0;
  return data;
}

StepTransformStrategyConfigData Poster_InterLvDifficulty::GetStepTransformStrategyData() const {
  std::vector<OffsetStepConfigData> rules;
  // Nineteen rules, each with the step, the step held within -5 to 5, and a correction for the far
  // ends: -9 gives -5 and 5, -6 gives -5 and 2, 8 gives 5 and -2. From -5 to 6 the correction is
  // 0. Both entries below share these rules.
  for (int step = -9; step <= 9; ++step)
    rules.push_back({step, std::clamp(step, -5, 5), step < -5 ? -4 - step : step > 6 ? 6 - step : 0});
  return Get<StepTransformStrategyConfigData>(
      *this, "inter_lv_step_transform_strategy",
      {true, {{3, rules}, {4, rules}}, {{3, 21}, {4, 24}}, {{3, 1}, {4, 0}}});
}

LevelAbilityBalanceData Poster_LevelDifficulty::GetLvDifficultyAdj() const {
  // Of the standard rows only the last fills its second list. Its range ends at 500000 and so
  // takes in kExtraLevels, which other settings list in a row of their own.
  return Get<LevelAbilityBalanceData>(*this, "lv_difficulty_adj",
                                      {true,
                                       {{{6, 50}, {39, 47, 53, 61}, {}},
                                        {{51, 100}, {566, 657, 708, 774}, {}},
                                        {{101, 200}, {2, 5, 9, 16}, {}},
                                        {{201, 500000}, {23, 40, 60, 90}, {0, 0, 0, -2, -4}}}});
}

EarlySegmentLevelAbilityBalanceData Poster_LevelDifficulty::GetDynamicUserCapabilityStratificationConfig()
    const {
  // The standard is an empty record: what it holds beyond initial values has to come from the
  // remote text.
  return Get<EarlySegmentLevelAbilityBalanceData>(*this, "dynamic_user_capability_stratification", {});
}

BeatLevelCategoryData Poster_LevelConfig::GetBeatLevelCategory() const {
  const std::map<std::string, int> later = {
      {"general", 16}, {"strong", 15}, {"ad", 16}, {"fail_unaddstep", 15}, {"fail_addstep", 15}};
  return Get<BeatLevelCategoryData>(
      *this, "beatlevel_category",
      {false, {{"mayfail", 5}, {"maystrong", 5}, {"ad", 16}, {"fail", 15}}, later, later, 500});
}

void Poster_LevelConfig::RemoteValueGet() {
  // Set before the segment manager is told, so that it is already true during that call. The other
  // two ways to finish tell the manager as well but leave the flag alone.
  GetRemoteGroupNumber = true;
  InitSuccessUseLocalValue();
}

void Poster_LevelConfig::InitSuccessUseLocalValue() {
  LevelSegmentManager::Instance().OnMistrelHotfixGetRemote();
}

void Poster_LevelConfig::InitSuccessWhileCannotGetTopic() { InitSuccessUseLocalValue(); }

InternalStaticFuuuData Poster_LevelStaticInvisibleDifficulty::GetInternalStaticFuuu() const {
  // Fixed here: no remote text is asked for, so a change needs a new build.
  return {true,
          {1, 3, 8},
          {{2, {{1.15f, 1.15f, 1.15f, 1.15f, 1}, {1}, {1}}},
           {3, {{1.2f, 1.2f, 1.2f, 1.2f, 1}, {1}, {1}}},
           {4, {{1.4f, 1.4f, 1.4f, 1.4f, 1.2f}, {1.15f}, {1.15f}}},
           {5, {{1.4f, 1.4f, 1.4f, 1.4f, 1.2f}, {1.15f}, {1.15f}}}}};
}

std::vector<LevelMicroFUUUStepData> Poster_SingleLvMicroStrategy::GetMicroFuuuStep() const {
  const std::vector<int> normal{0, 0, 0, -8, -10}, hard{0, 0, 0, -9, -11};
  auto rows = Get<std::vector<LevelMicroFUUUStepData>>(
      *this, "micro_fuuu_step_range",
      {{{1, 99999}, normal, hard, hard}, {{400000, 500000}, normal, hard, hard}});
  // One empty list is enough to lose the row: a remote row that fills only the normal steps passes
  // here and is dropped by the next call. In the standard, hard and superhard share their steps.
  DropWithout(rows, &LevelMicroFUUUStepData::Micro_Fuuu_Step_Normal);
  DropWithout(rows, &LevelMicroFUUUStepData::Micro_Fuuu_Step_Hard);
  DropWithout(rows, &LevelMicroFUUUStepData::Micro_Fuuu_Step_Superhard);
  return rows;
}

ReturnUserProtectData Poster_WhenLvDifficulty::GetReturnUserProtect() const {
  return Get<ReturnUserProtectData>(*this, "return_protect_owr", {true, {-9}, 3, 21});
}

PurchaseUserProtectData Poster_WhenLvDifficulty::GetPurchaseUserProtect() const {
  return Get<PurchaseUserProtectData>(*this, "purchase_protect_owr", {true, 999, {-9, -9, -6, -6}});
}

DailyStrategyData Poster_WhenLvDifficulty::GetDailyStrategyData() const {
  return Get<DailyStrategyData>(*this, "inter_lv_daily_strategy",
                                {false, {{{1, 3}, -0.3f}, {{4, 30}, 0}, {{31, kLast}, 0.1f}}});
}

CoinInventoryControlData Poster_WhenLvDifficulty::GetCoinInventoryControlData() const {
  // The lists differ in length, from six to nine entries, so whoever walks them has to go by the
  // size of each.
  const std::vector<int> normal{0, 0, 0, 0, 0, -3, -5, -8}, late{0, 0, 0, 0, 0, -5, -8, -9},
      last{0, 0, 0, 0, 0, 0, -6, -9, -9}, soon{0, 0, 0, 0, -5, -8, -9}, later{0, 0, 0, 0, 0, -6, -9, -9};
  return Get<CoinInventoryControlData>(*this, "coin_inventory_strategy",
                                       {true,
                                        {{"Super_Value",
                                          {{{30000, 999999}, 0.2f, normal, 0.5f, late, last},
                                           {{15000, 30000}, 0.1f, normal, 0.5f, late, last},
                                           {{0, 14999}, 0, normal, 0.5f, soon, later}}},
                                         {"High_Value",
                                          {{{30000, 999999}, 0.2f, normal, 0.5f, late, last},
                                           {{30000, 29999}, 0.1f, normal, 0.5f, late, last},
                                           {{0, 14999}, 0, {0, 0, 0, -3, -5, -8}, 0.5f, soon, later}}}}});
}

CoinsDoubleBuffData Poster_WhenLvDifficulty::GetCoinsDoubleBuff() const {
  // The remote text has one more object around the setting, so the wrapper is read and its member
  // returned. The standard needs the extra braces for the same reason. The member is returned by
  // value, so it outlives the wrapper.
  return Get<CoinsDoubleBuffWrapper>(*this, "coinsbuff_owr", {{true, NO_ADJUST_VALUE, 3, 5, 1}})
      .Coins_Double_Buff;
}

LevelDailySessionStrategyData Poster_WhenLvDifficulty::GetLevelDailySessionStrategy() const {
  // Shared by six of the seven standard entries, so without a remote text there are two cases: a
  // like_play of 0 or less takes the group "0", one above that and up to 1 takes this.
  const LevelDailySessionGroupData often{{1, {0, 0, 0}}, {{-9, -9, -9}, {-9, -9, -9}, {-9, -9, -9}}};
  return Get<LevelDailySessionStrategyData>(*this, "lv_daily_session_strategy",
                                            {true,
                                             {{"0", {{1, {0, -2, -4}}, {{-9, -2, -3}, {-7, -6, -5}, {-8}}}},
                                              {"0.001", often},
                                              {"0.005", often},
                                              {"0.02", often},
                                              {"0.04", often},
                                              {"0.08", often},
                                              {"1", often}}});
}

OneHitWinStrategyData Poster_WhenLvDifficulty::GetOneHitWin() const {
  return Get<OneHitWinStrategyData>(*this, "onehitwin_owr", {true, 5});
}

LevelRaiseDifficultData Poster_WhenLvDifficulty::GetSuperColorBomb() const {
  // The parentheses matter: they make ten equal entries, while braces would make a list of two, 10
  // and the constant.
  return Get<LevelRaiseDifficultData>(
      *this, "supercolorbomb_owr",
      {{true, std::vector<int>(10, NO_ADJUST_VALUE)},
       {true, {1}, {-3}, {1, 10}, {-3, -3}, NO_ADJUST_VALUE, 3, 3, false, 1}});
}

PaperPlane_With_SuperColorBombData Poster_WhenLvDifficulty::GetPaperPlane_With_SuperColorBomb() const {
  constexpr int kNone = NO_ADJUST_VALUE;
  return Get<PaperPlane_With_SuperColorBombWrapper>(*this, "super_propeller_owr",
                                                    {{true, {kNone, 2, kNone, kNone, 3, kNone, 4, kNone, 5}}})
      .PaperPlane_With_SuperColorBomb;
}

ActivityNearWinConfigData Poster_WhenLvDifficulty::GetActivityNearWinConfig() const {
  return Get<ActivityNearWinConfigData>(*this, "activity_near_win_config",
                                        {{true,
                                          0.2f,
                                          {0, -1, -2, -3, -4, -3, -5, -8},
                                          {0, 0, 0, 0, 0, -5, -8, -9},
                                          {0, 0, 0, 0, 0, 0, -6, -9, -9}},
                                         {0, 0.5f},
                                         {0, 0.5f},
                                         {2, 0.5f},
                                         {2, 0.5f},
                                         {2, 0.5f}});
}

RaceVoyageData Poster_WhenLvDifficulty::GetRaceVoyage() const {
  // NULL_VALUE here, but NO_ADJUST_VALUE in the functions before and after that also call it
  // kNone: rows can't be copied between them without a look at this line.
  constexpr int kNone = NULL_VALUE;
  return Get<RaceVoyageData>(*this, "racevoyage_owr",
                             {true,
                              {{{kNone, kNone, 3}},
                               {{kNone, kNone, kNone, kNone, 3}},
                               {{kNone, kNone, kNone, kNone, 3, kNone, 3}},
                               {{5, kNone, kNone, kNone, 3, kNone, 3}}},
                              2,
                              1});
}

InterruptLevelConf Poster_WhenLvDifficulty::GetAbyssalgemquestOwr() const {
  constexpr int kNone = NO_ADJUST_VALUE;
  return Get<InterruptLevelConf>(*this, "abyssalgemquest_owr",
                                 {true, {kNone, kNone, kNone, kNone, 5, kNone, 5}, kNone, 5, 5, 1});
}

AddstepsAdjustOWRData AddstepsAdjustOWRData::Get() {
  // Has no standard to fall back on, unlike the settings that go through Get: a text that can't be
  // read gives a record with its initial values.
  return Parse<AddstepsAdjustOWRData>(Poster_LevelAddStepsControl::Instance().GetddstepsAdjustOWR(),
                                      "addsteps_adjust_owr");
}

const LevelDailySessionGroupData* LevelDailySessionStrategyData::GroupOf(double likePlay) const {
  // Points into Like_Play, so it is valid only while this record lives: keep the result of
  // GetLevelDailySessionStrategy in a variable before asking it. Null if likePlay lies above the
  // highest bound.
  const LevelDailySessionGroupData* group = nullptr;
  double least = 0;
  for (const auto& [upTo, each] : Like_Play) {
    const double share = std::atof(upTo.c_str());
    // Finds the smallest bound that isn't below likePlay, whatever the order of the entries, as
    // the keys are numbers kept as text. With the standard bounds, 0.01 passes over 0, 0.001 and
    // 0.005 and takes "0.02"; exactly 0.02 takes it too.
    if (share >= likePlay && (!group || share < least)) group = &each, least = share;
  }
  return group;
}

}  // namespace level
