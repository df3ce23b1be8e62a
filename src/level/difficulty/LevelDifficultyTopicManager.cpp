/*
 * Plans how hard a level shall be when it starts, and works out afterwards how it went against
 * that plan. OnStartLevel adds a macro step, micro steps and a balance step into one offset and
 * picks the strategy for it; later calls get the plan back from the LevelSteering that Running()
 * finds. OnGameComplete and OnGameFailed then update streaks and what is kept of earlier tries,
 * and Value hands the figures to reports. Levels without a plan have no LevelSteering, so code
 * that needs one must test Running() for null.
 */
#include "level/difficulty/LevelDifficultyTopicManager.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "assets/AssetManager.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "core/EventDispatcher.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/content/Content.h"
#include "level/difficulty/EarlySegmentPredictManager.h"
#include "level/difficulty/LevelProgressCurveTable.h"
#include "level/difficulty/LevelSteering.h"
#include "level/difficulty/PredictCapabilityManager.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "player/Visit.h"

namespace level {
namespace {

using player::User;

constexpr const char* kDefaultStrategy = "default_strategy";
constexpr int kGuideStep = -5;                      // of a level that explains something
constexpr int kCalmLevels = 3, kMostStepThere = 3;  // after the last of these

// Null when the level is steered by something other than a LevelSteering; the callers take that as
// a level without a plan.
const LevelSteering* Running() {
  return dynamic_cast<const LevelSteering*>(&LevelManager::Instance().Steering());
}

bool IsSoonAfterGuides() { return User::Instance().MaxLevel - User::Instance().LastGuideLevel < kCalmLevels; }

// Falls back in two stages: a name that gives no text leads to the default table, and when that
// can't be loaded either, the config keeps its default values.
LevelDifficultyConfig LoadStrategy(const std::string& name) {
  auto text = assets::AssetManager::IsValidAsset(name) ? assets::AssetManager::LoadTable(name) : std::nullopt;
  if (!text && name != kDefaultStrategy) text = assets::AssetManager::LoadTable(kDefaultStrategy);
  LevelDifficultyConfig config;
  if (text) engine::Guarded("levelDifficultyConfig", [&] { config = LevelDifficultyConfig::Decode(*text); });
  return config;
}

// The first row that fits both status and offset wins, so the order of the rows matters. Rows with
// no method are passed over, and without a match the default strategy is used.
std::string ChooseStrategy(int offset, LevelStatusEnum status) {
  for (const auto& row :
       Poster_InterLvDifficulty::Instance().GetInterLvScriptStrategyData().ExpectedStepRanges) {
    if (row.LevelStatus == int(status) && Holds(row.StepRange, offset) && !row.ControlMethod.empty())
      return row.ControlMethod;
  }
  return kDefaultStrategy;
}

void AddStaticOdds(LevelPlan& plan) {
  const auto rules = Poster_LevelStaticInvisibleDifficulty::Instance().GetInternalStaticFuuu();
  const auto rows = rules.Internal_Static_Fuuu_Adjust.find(plan.ColorCount);
  if (!rules.Switch || rows == rules.Internal_Static_Fuuu_Adjust.end()) return;
  plan.StaticBounds = rules.Internal_Static_Fuuu;
  for (const std::vector<float>& odds : rows->second) plan.StaticOdds.push_back({odds});
}

// Beside the level's file lies how it went once, and shall go again.
bool HasCourse(const config::LevelScriptable& level) {
  return engine::Content::Find("levels/seed_" + level.LevelFileName).has_value();
}

// Made to go a certain way.
bool IsFixed(const config::LevelScriptable& level) {
  return level.data.randomSeed != 0 || level.data.LevelType == config::MainLevelType::CoinLevel ||
         HasCourse(level);
}

}  // namespace

LevelDifficultyTopicManager::LevelDifficultyTopicManager() {
  using engine::On;
  core::EventDispatcher::AddListener(event::OnSuccessInterrupt,
                                     On<&LevelDifficultyTopicManager::OnSuccessInterrupt>(this));
  core::EventDispatcher::AddListener(board::event::OnShowAddFive,
                                     On<&LevelDifficultyTopicManager::OnShowAddFive>(this));
}

void LevelDifficultyTopicManager::Init() {
  m_session.LastLeaveAppMinutes = User::Instance().LastLeaveAppTime;
  m_session.CheckCurSessionIsValid();
}

void LevelDifficultyTopicManager::OnPlayerIsBack() {
  // Keeps the longest absence: back after 5 days and later after 1, it stays 5.
  m_session.DayOfExit = std::max(m_session.DayOfExit, player::Visit::Instance().DaysAway());
}

// ---------------------------------------------------------------- the plan

int LevelDifficultyTopicManager::GetMacroFUUUStep(int level) {
  const auto rows = Poster_InterLvDifficulty::Instance().GetMacroFuuuStep();
  if (rows.empty()) return NULL_VALUE;
  const auto found =
      std::find_if(rows.begin(), rows.end(), [&](const auto& row) { return Holds(row.Level_Range, level); });
  // Without a row for the level the first one serves. The steps repeat: with ten of them, level
  // 123 reads index 3, which is why a row needs at least one step. In infinite levels the rank
  // counts in place of the level.
  const std::vector<int>& steps = (found == rows.end() ? rows.front() : *found).Macro_Fuuu_Step;
  const int number = InfiniteLevelsManager::IsInfiniteLevel() ? InfiniteLevelsManager::RankLevel() : level;
  return steps[size_t(std::max(0, number)) % steps.size()];
}

int LevelDifficultyTopicManager::CalculateBalanceStep() {
  // Comes first because it can set the ability group that GetOffsetStepByLevelAndRetriedTimes
  // reads.
  EarlySegmentPredictManager::TryDoUpgradeLogic();
  if (EarlySegmentPredictManager::IsOpen())
    return EarlySegmentPredictManager::GetOffsetStepByLevelAndRetriedTimes();
  const LevelAbilityBalanceLevelRangeData* row =
      PredictCapabilityManager::BalanceOf(User::Instance().MaxLevel);
  if (!row) return 0;
  const LevelAbilityBalanceStepData& steps = row->Real_Excepted_Step;
  const std::string group = PredictCapabilityManager::GetLayerCapabilityAudience();
  return group == "verystrong" ? steps.verystrong
         : group == "strong"   ? steps.strong
         : group == "medium"   ? steps.medium
         : group == "weak"     ? steps.weak
         : group == "veryweak" ? steps.veryweak
                               : 0;
}

// At the first try part of a large step becomes moves, which then hold until the level is won.
bool LevelDifficultyTopicManager::CheckUseTransformStep(int colors, int step, int moves, int& offset,
                                                        int& movesMore) {
  // The two results are written only once a rule is settled; on false the caller's values are
  // untouched and it goes on with the plain step.
  const auto config = Poster_InterLvDifficulty::Instance().GetStepTransformStrategyData();
  const auto rules = config.Transform_Rules.find(colors);
  const auto least = config.Min_Target_Steps.find(colors),
             adjust = config.Offset_Adjust_By_Color.find(colors);
  if (!config.Switch || User::Instance().LevelAttemptTime > 0 || rules == config.Transform_Rules.end() ||
      rules->second.empty() || least == config.Min_Target_Steps.end() ||
      adjust == config.Offset_Adjust_By_Color.end()) {
    return false;
  }
  if (IsSoonAfterGuides()) step = std::min(step, kMostStepThere);
  // Takes the first rule whose OffsetStep reaches the step, so the rules must be in rising order;
  // a step beyond them takes the last one.
  const auto found = std::find_if(rules->second.begin(), rules->second.end(),
                                  [&](const OffsetStepConfigData& rule) { return rule.OffsetStep >= step; });
  const OffsetStepConfigData& rule = found == rules->second.end() ? rules->second.back() : *found;
  if (rule.TargetAdj == 0 || (rule.TargetAdj < 0 && least->second >= moves)) return false;
  offset = rule.ActualOffset;
  movesMore = rule.TargetAdj;
  // Keeps the moves from falling below the minimum: with 22 moves, a minimum of 20 and a TargetAdj
  // of -4, missing is 2, so only 2 moves go. The 2 that stay are made up for in the offset: 3
  // becomes 3 + 2 plus the colour's adjustment.
  const int missing = least->second - (moves + movesMore);
  if (movesMore < 0 && missing > 0) {
    offset += missing + adjust->second;
    movesMore += missing;
  }
  return true;
}

std::optional<LevelPlan> LevelDifficultyTopicManager::OnStartLevel(const config::LevelScriptable& level) {
  User& user = User::Instance();
  m_outcome = {};
  m_failRates = {};
  m_planType = {};
  m_bumps = 0;
  if (user.LevelAttemptTime == 0) user.IngameBaseStepOffset = 0;  // of a start that was cut off
  // Fixed levels skip the macro table, and NULL_VALUE ends the planning: such a level starts
  // without a plan.
  const int macro = IsFixed(level) ? NULL_VALUE : GetMacroFUUUStep(level.OpenLevel);
  if (macro == NULL_VALUE) return {};
  LevelPlan plan;
  // On a retry the moves gained or lost at the first try come back from here, as no new
  // transformation happens then.
  plan.MovesMore = user.IngameBaseStepOffset;
  plan.BaseStep = level.data.limit + plan.MovesMore;
  plan.ColorCount = level.data.ColorCount();

  MicroSteps micro(m_session, level);
  micro.AddLabel("Macro_Step");
  const bool isGuide = NewbieGuideManager::GetIsGuideLevel(level.OpenLevel);
  // What Calculate works out is read below through Labels, IsRuleReturn, Rates and Status, so it
  // must come first. A guide level doesn't run it and takes the fixed step.
  int step = macro + (isGuide ? kGuideStep : micro.Calculate());
  if (isGuide) micro.AddLabel("Guide_Level");
  plan.Labels = micro.Labels();
  plan.IsRuleReturn = micro.IsRuleReturn();
  m_failRates = micro.Rates();

  int balance = CalculateBalanceStep(), movesMore = 0;
  if (!isGuide &&
      CheckUseTransformStep(plan.ColorCount, step + balance, plan.BaseStep, plan.OffsetStep, movesMore)) {
    // Stored with the player, so that the next try starts from the same number of moves.
    // OffsetStep was already set by the call above.
    user.IngameBaseStepOffset = plan.MovesMore = plan.MovesMore + movesMore;
    plan.BaseStep += movesMore;
  } else {
    const auto clamp = Poster_InterLvDifficulty::Instance().GetFirstTryData().AdjustmentStrategy;
    // The limits are used only when they form a real range, as std::clamp needs its bounds in
    // order. With -5 and 5, a step of 8 and a balance of 2 give 5 + 2 = 7; a balance of 6 is
    // dropped and leaves 5.
    if (clamp.MaxEasyOffset < clamp.MaxHardOffset) {
      step = std::clamp(step, clamp.MaxEasyOffset, clamp.MaxHardOffset);
      if (balance > clamp.MaxHardOffset) balance = 0;  // it was to become moves
    }
    plan.OffsetStep = step + balance;
    if (IsSoonAfterGuides()) plan.OffsetStep = std::min(plan.OffsetStep, kMostStepThere);
  }
  // Without the balance step and without the scaling below; ChoosePlanType and the reported
  // expected_step use this one.
  plan.MacroAndMicroStep = step;
  const auto standard = Poster_InterLvDifficulty::Instance().GetTargetStepsOptimizationConfig();
  if (standard.Switch) {
    // Scales the offset to the length of the level: 30 moves against a standard of 25 make 1.2,
    // and an offset of 5 becomes 6.
    const float each = float(plan.BaseStep) / float(standard.StepStandard);
    plan.OffsetStep = int(std::round(each * float(plan.OffsetStep)));
  }
  plan.ControlMethod = ChooseStrategy(plan.OffsetStep, micro.Status());
  plan.Strategy = LoadStrategy(plan.ControlMethod);
  AddStaticOdds(plan);
  const auto afterMoreMoves = AddstepsAdjustOWRData::Get();
  if (afterMoreMoves.Switch && level.OpenLevel <= afterMoreMoves.Addsteps_Adjust_Level)
    plan.OddsAfterMoreMoves = afterMoreMoves.Addsteps_Adjust_OWR;
  return plan;
}

constexpr auto kUsual = boosters::PlanType::PlanC;

// Other plans than the usual one come only so often until a level is won.
boosters::PlanType LevelDifficultyTopicManager::ChoosePlanType() {
  const LevelSteering* steering = Running();
  if (!steering || !steering->Plan().Strategy.PrepositiveEffectDatas.Switch) return kUsual;
  const auto& rows = steering->Plan().Strategy.PrepositiveEffectDatas.Prepositive_Effect_Strategy;
  const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& each) {
    return Holds(each.Excepted_Step, steering->Plan().MacroAndMicroStep);
  });
  // Without a fitting row the one found last stays in force.
  if (row != rows.end()) m_placement = *row;
  User& user = User::Instance();
  if (rows.empty() || !m_placement || user.PreBoostOtherPlanUseCount >= m_placement->Effect_Times_Per_Level)
    return kUsual;
  const std::vector<float>& ends = m_placement->Effect_Probability;
  const float draw = LevelManager::Instance().RandomRange(0.0f, 1.0f);
  // The ends are upper limits, compared in order: with 0.2, 0.5 and 1, a draw of 0.3 gives index
  // 1. A draw beyond the last end, or an index with no strategy, leaves the usual plan.
  const size_t at =
      size_t(std::find_if(ends.begin(), ends.end(), [&](float end) { return draw < end; }) - ends.begin());
  if (at >= ends.size() || at >= m_placement->Effect_Strategy.size()) return kUsual;
  const auto plan = boosters::PlanType(m_placement->Effect_Strategy[at]);
  if (plan != kUsual) ++user.PreBoostOtherPlanUseCount;
  return plan;
}

boosters::PlanType LevelDifficultyTopicManager::GetCurLevelPlanType() {
  return m_planType = ChoosePlanType();
}

// ---------------------------------------------------------------- the curve

std::vector<float> LevelDifficultyTopicManager::TryGetLevelCompletness(const LevelPlan& plan,
                                                                       int realLevel) const {
  const auto* curves = LevelProgressCurveTableAsset.Lookup(realLevel);
  const auto curve = curves ? curves->find(plan.ExceptStep()) : decltype(curves->find(0))();
  if (!curves || curve == curves->end())  // an easier level is helped as much as can be
    return std::vector<float>(plan.OffsetStep < 0 ? size_t(std::max(0, plan.BaseStep)) : 0, 1.0f);
  std::vector<float> values = curve->second;
  m_bumps = CheckAddNoise(plan.Strategy.InternalDynamicUpsanddownsData, values);
  return values;
}

int LevelDifficultyTopicManager::CheckAddNoise(const InternalDynamicUpsanddownsData& config,
                                               std::vector<float>& curve) {
  using core::Utils::RandomRange;
  const auto &sizes = config.UpsAndDowns_Noise_Amplitude, &places = config.UpsAndDowns_Noise_position;
  const auto& counts = config.UpsAndDowns_Noise_Num;
  if (!config.Switch || curve.empty() || counts.empty() || sizes.size() != 2 || places.size() != 2 ||
      config.UpsAndDowns_Probability_Per_Start < RandomRange(0.0f, 1.0f)) {
    return 0;
  }
  // Bumps go on the gain of single moves, not on the curve itself. The curve 0.2, 0.5, 1 has gains
  // 0.2, 0.3, 0.5; a bump of 0.25 on the second gives sums 0.2, 0.75, 1.25, and dividing by the
  // total of 1.25 gives 0.16, 0.6, 1. This needs a curve that ends at 1, which is why the total
  // starts there.
  std::vector<float> steps(curve.size());
  std::adjacent_difference(curve.begin(), curve.end(), steps.begin());
  float total = 1;
  const int bumps = counts[size_t(RandomRange(0, int(counts.size())))];
  for (int i = 0; i < bumps; ++i) {
    const float place = RandomRange(places[0], places[1]), size = RandomRange(sizes[0], sizes[1]);
    // Turns a share of the level into an index: 0.5 of three moves gives ceil(1.5) - 1 = 1. A
    // share of 0 would give -1, hence the clamp.
    const int at = int(std::ceil(place * float(curve.size()))) - 1;
    steps[size_t(std::clamp(at, 0, int(curve.size()) - 1))] += size;
    total += size;
  }
  std::partial_sum(steps.begin(), steps.end(), curve.begin());
  for (float& value : curve) value /= total;
  curve.back() = 1;
  return bumps;
}

// ---------------------------------------------------------------- how it ended

void LevelDifficultyTopicManager::OnSuccessInterrupt(std::string source) {
  if (!Running()) return;
  // Several interruptions are joined, as in a|b. A text that isn't empty breaks the streak in
  // CountStreak, which then clears it for the next level.
  if (!m_successInterruptSource.empty()) m_successInterruptSource += '|';
  m_successInterruptSource += source;
}

void LevelDifficultyTopicManager::CountStreak(bool isWon) {
  // A win counts only without an interruption: three clean wins and then an interrupted one give
  // 0.
  const bool goesOn = isWon && m_successInterruptSource.empty();
  const auto rules =
      Poster_InterLvDifficulty::Instance().GetContinuousSuccessAndAccumulatedFailData().Continuous_Success;
  if (Running() && rules.Switch && User::Instance().MaxLevel >= rules.Effective_Level)
    m_session.MaxLevelSuccessInterruptCount = goesOn ? m_session.MaxLevelSuccessInterruptCount + 1 : 0;
  m_cleanWins = goesOn ? m_cleanWins + 1 : 0;
  m_successInterruptSource.clear();
}

void LevelDifficultyTopicManager::OnGameComplete() {
  User& user = User::Instance();
  if (m_session.IsRecognizeSessionIndex) {
    ++user.DailySessionStepIndex;
  } else {
    ++m_session.WinsBefore;
  }
  SetEsAdjustResultStep(true);
  CountStreak(true);
  user.PreBoostOtherPlanUseCount = 0;
  constexpr int kRollsOfLevel = 1 | 4;
  user.SetLevelDifficultyAdjustFlags(kRollsOfLevel, false);  // the next level rolls again
  const LevelSteering* steering = Running();
  if (!steering) return;
  const bool isPaid = Poster_InterLvDifficulty::Instance().GetFirstTryData().Add5FailSwitch &&
                      user.CurLevelGetExtraStepCount > 0;
  user.UpdateFirstTryStepAdjustmentLevelSuccess(!isPaid);
  if (steering->Plan().IsRuleReturn) ++user.ReturnUserProtectStartLevelsIndex;
  const auto rules =
      Poster_InterLvDifficulty::Instance().GetContinuousSuccessAndAccumulatedFailData().Accumulated_Fail;
  // Runs from the oldest slot down, so that each value moves one place: with 3, slot 3 takes slot
  // 2 and slot 2 takes slot 1 before slot 1 gets this level's numbers. Counting up would copy slot
  // 1 into all of them.
  for (int i = rules.Passed_N_Level; i > 1; --i) {
    user.SetMaxLevelFailAccCount(i, user.GetMaxLevelFailAccCount(i - 1));
    user.SetMaxLevelAdd5AccCoin(i, user.GetMaxLevelAdd5AccCoin(i - 1));
  }
  user.SetMaxLevelFailAccCount(1, user.MaxLevelFailCount());
  user.SetMaxLevelAdd5AccCoin(1, user.MaxLevelAdd5stepsCoinNum());
}

void LevelDifficultyTopicManager::OnGameFailed() {
  CountStreak(false);
  if (Running()) User::Instance().UpdateFirstTryStepAdjustmentLevelSuccess(false);
}

// ---------------------------------------------------------------- for reports

void LevelDifficultyTopicManager::OnShowAddFive() {
  // Taken at each offer, so a later one overwrites an earlier one, and a win replaces both. It
  // comes before the null test because levels without a plan get their fixed figures there.
  SetEsAdjustResultStep(false);
  const LevelSteering* steering = Running();
  if (!steering) return;
  const SpecialCounts now = SpecialCounts::Of(LevelManager::Instance().Map());
  const SteeringMemory& memory = steering->Memory();
  m_outcome.specials =
      engine::Format("{}|{}|{}|{}", memory.CombosBefore, memory.EffectsBefore, now.combos, now.effects);
}

// How many moves of this curve what is done would have taken; 0: not even the first.
static int MovesFor(const std::vector<float>& curve, float done) {
  // Looks from the end for the last value not above done: in 0.1, 0.3, 0.6, 1 a done of 0.4 stops
  // at 0.3, which makes 2 moves.
  const auto last = std::find_if(curve.rbegin(), curve.rend(), [&](float each) { return each <= done; });
  return int(curve.rend() - last);
}

void LevelDifficultyTopicManager::SetEsAdjustResultStep(bool isWin) {
  constexpr int kFixedLevel = 999, kNoCurve = -999;
  const LevelManager& level = LevelManager::Instance();
  const LevelSteering* steering = Running();
  if (!steering) {
    m_outcome = {kFixedLevel, kFixedLevel, "", ""};
    return;
  }
  const LevelPlan& plan = steering->Plan();
  const SteeringMemory& memory = steering->Memory();
  const SpecialCounts specials = SpecialCounts::Of(level.Map());
  // Indexed by NearDefeatStrategy: 0 has not helped, 1 has if there is a colour bomb, 2 if there
  // is a combo, 3 has in any case. The clamp keeps other values inside the array.
  const bool hasHelped[] = {false, specials.hasColorBomb, specials.combos > 0, true};
  m_outcome.help = engine::Format("{}|{}|{}|{}|{}|{:d}", memory.ColorsWanted, memory.LaggingHelps,
                                  memory.LaggingHelpSuccesses, memory.DelayedHelps, memory.NearDefeatStrategy,
                                  hasHelped[size_t(std::clamp(memory.NearDefeatStrategy, 0, 3))]);
  m_outcome.resultStep = 0;
  if (isWin) {
    m_outcome.resultStep = -level.CurrentLevelLimit();
    // Below 0 when the win took fewer moves than planned: 27 used against 30 gives -3.
    m_outcome.resultExpected = level.CurUseStep() - plan.ExceptStep();
    return;
  }
  const auto* curves = LevelProgressCurveTableAsset.Lookup(level.CurrentLevelScriptable().RealLevelId);
  const auto usual = curves ? curves->find(plan.BaseStep) : decltype(curves->find(0))();
  if (!curves || usual == curves->end() || plan.Completness.empty()) {
    m_outcome.resultStep = m_outcome.resultExpected = kNoCurve;
    return;
  }
  const float done = board::TargetCount().GameCompletionrate() / 100;
  // How far the player was from the end of the usual curve: with 30 moves in it and progress that
  // is due after 24, the result is 6. Progress below the first value leaves the 0 set above.
  if (const int moves = MovesFor(usual->second, done))
    m_outcome.resultStep = int(usual->second.size()) - moves;
  if (const int moves = MovesFor(plan.Completness, done))
    m_outcome.resultExpected = level.CurUseStep() - moves;
}

std::string LevelDifficultyTopicManager::Value(std::string_view parameter) const {
  if (parameter == "streak_nothing_num") return std::to_string(m_cleanWins);
  if (parameter == "upsanddowns_num") return std::to_string(m_bumps);
  if (parameter == "prepositive_effect") return std::to_string(int(m_planType));
  if (parameter == "basic_fail_rate") return engine::Format("{}", m_failRates.base);
  if (parameter == "real_fail_rate") return engine::Format("{}", m_failRates.real);
  if (parameter == "add5_real_fail_rate") return engine::Format("{}", m_failRates.add5);
  if (parameter == "result_step") return std::to_string(m_outcome.resultStep);
  if (parameter == "result_expected_step_adj") return std::to_string(m_outcome.resultExpected);
  if (parameter == "enrichment_strategy") return m_outcome.help;
  if (parameter == "fail_reason") return m_outcome.specials;
  const LevelSteering* steering = Running();
  // Answered without a plan as well: a fixed level says that it was adjusted beforehand, and
  // another level without a plan gives NULL.
  if (parameter == "level_adjust") {
    return steering                                                     ? steering->Plan().Labels
           : IsFixed(LevelManager::Instance().CurrentLevelScriptable()) ? "Have_Ajusted"
                                                                        : "NULL";
  }
  // From here on the figures come from the plan and the steering's memory. Without them the answer
  // is empty, as it is for an unknown parameter.
  if (!steering) return {};
  const LevelPlan& plan = steering->Plan();
  const SteeringMemory& memory = steering->Memory();
  if (parameter == "lv_progress_curve") return steering->ProgressCurve();
  if (parameter == "lv_script_strategy") return plan.ControlMethod;
  if (parameter == "expected_step") return std::to_string(plan.MacroAndMicroStep);
  if (parameter == "real_expected_step") return std::to_string(plan.OffsetStep);
  if (parameter == "drop_map_step") return std::to_string(memory.DropMapSteps);
  if (parameter == "leading_adjust_step") return std::to_string(memory.LeadingSteps);
  if (parameter == "lagging_adjust_step") return std::to_string(memory.LaggingSteps);
  if (parameter == "check_leading_adjust_step") return std::to_string(memory.LeadingRuleSteps);
  if (parameter == "check_lagging_adjust_step") return std::to_string(memory.LaggingRuleSteps);
  if (parameter == "ischeck_adjust") return memory.IsNewDropRuleUsed ? "1" : "0";
  return {};
}

}  // namespace level
