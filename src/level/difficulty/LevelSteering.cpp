/*
 * Compares how far the level has come with the curve of its plan and sets the refill to match. A
 * counted move, a strike or a large effect leads to CheckDynamicAdjust, which finds stage and lead
 * and from them the row of odds, the drop type and the drop rule. While pieces fall, the planned
 * drops are then worked out and handed out cell by cell. All state lives in m_memory, and what the
 * refill reads is also written to Level().Colors, so the two must change together.
 */
#include "level/difficulty/LevelSteering.h"

#include <algorithm>
#include <cmath>

#include "board/cells/ComposableColor.h"
#include "board/falling/DropColors.h"
#include "board/map/TiledMap.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "engine/base/Format.h"
#include "level/difficulty/EffectPrediction.h"
#include "player/User.h"

namespace level {
namespace {

using namespace board;
// The first is a share of the level, so 20 percentage points. The other two are compared with
// percentages, after the prediction has been multiplied by 100.
constexpr float kFarBehind = -0.2f, kNothingPredicted = 0.0005f, kHardlyPredicted = 0.01f;
constexpr int kTimesFarBehind = 3;
constexpr float kOddsAfterTargets = 0.3f;

// What a table has for the level's colours at this stage; null when it has nothing.
template <class T>
const T* Find(const ByColorsAndStage<T>& table, int colors, int stage) {
  const auto ofColors = table.find(colors);
  if (ofColors == table.end()) return nullptr;
  const auto ofStage = ofColors->second.find(stage);
  return ofStage == ofColors->second.end() ? nullptr : &ofStage->second;
}

// A list that is too short gives 0, so a missing drop map probability means that no drops are
// planned.
template <class T>
T At(const std::vector<T>& list, size_t index) {
  return index < list.size() ? list[index] : T();
}

// Draws come from the level itself, so a call more or fewer shifts what later draws get. Keep the
// conditions that guard them in their order.
float LevelDraw() { return Level().RandomRange(0.0f, 1.0f); }

bool HasAreaPiece(const TiledMap& map) {
  return std::any_of(map.TiledArray().begin(), map.TiledArray().end(), [](const auto& tiled) {
    const Blocker* first = tiled->IsValidTiled() ? tiled->MatchBlocker() : nullptr;
    return first && IsAreaBlocker(first->Id());
  });
}

// Whether a lollipop lies there, or one move makes it.
bool HasColorBombInReach(TiledMap& map) {
  return SpecialCounts::Of(map).hasColorBomb || SettledBoard(map).CountColorBombs() > 0;
}

}  // namespace

LevelSteering::~LevelSteering() = default;

// ---------------------------------------------------------------- how the level stands

void LevelSteering::OnMoveCounted(Tiled& dest, Tiled* origin, EffectType type) {
  // The result of a move is known only when the next one begins, so the first call records
  // nothing. AheadAfterLastMove takes its move number from the size of Ahead and must run before
  // the value is added.
  if (m_memory.Moves++ > 0) m_memory.Ahead.push_back(AheadAfterLastMove());
  CheckCurrentSCR(dest, origin, type);
}

void LevelSteering::OnStruck(Tiled& last) { CheckCurrentSCR(last, nullptr, EffectType::None); }

void LevelSteering::CheckCurrentSCR(Tiled& dest, Tiled* origin, EffectType type) {
  // Drops planned for the last move no longer fit the board.
  m_memory.ColorDropMap.clear();
  // Whoever has gone on with extra moves gets one fixed chance, and the comparison with the curve
  // is left out.
  if (m_plan.OddsAfterMoreMoves > 0 && player::User::Instance().CurLevelGetExtraStepCount > 0) {
    SetSameColorProbability({m_plan.OddsAfterMoreMoves});
  } else {
    CheckDynamicAdjust(dest, origin, true, PredictEffect(m_plan.Strategy, dest, type, Direction::None, 0));
  }
  if (Level().CurrentLevelLimit() > 1) return;
  const SpecialCounts specials = SpecialCounts::Of(Level().Map());
  m_memory.CombosBefore = specials.combos;
  m_memory.EffectsBefore = specials.effects;
}

float LevelSteering::AheadAfterLastMove() const {
  const float ahead =
      TargetCount().GameCompletionrate() - GetCurStepCompletness(int(m_memory.Ahead.size()) + 1);
  // Percentage points, rounded to tenths: 34.56 done where 30 was expected gives 4.6.
  return std::nearbyint(ahead * 10) / 10;
}

std::string LevelSteering::ProgressCurve() const {
  if (m_memory.Moves == 0) return {};
  std::string text;
  for (float ahead : m_memory.Ahead) text += engine::Format("{}|", ahead);
  text += engine::Format("{}", AheadAfterLastMove());
  // A single value still gets a separator, so one move reads as a list too.
  return m_memory.Ahead.empty() ? text + '|' : text;
}

void LevelSteering::OnLargeEffect(Tiled& origin, EffectType type, Direction way, int width) {
  const bool isOfObstacle = type == EffectType::MortarCrush || type == EffectType::FlamethrowerExplore ||
                            type == EffectType::VacuumCrush || type == EffectType::BoxingGlove ||
                            type == EffectType::SpringGuardCrush;
  if (isOfObstacle && !m_plan.Strategy.PositiveObstaclesCompletionPredictionSwitch) return;
  // Not a move: the odds are set anew, but the counts of leading and lagging steps stay as they
  // are.
  CheckDynamicAdjust(origin, nullptr, false, PredictEffect(m_plan.Strategy, origin, type, way, width));
}

const std::vector<DropOdds>* LevelSteering::OddsOf(int stage) const {
  const auto& table = m_plan.Strategy.ColorAdjustConfig.Color_Adjust_New;
  const auto* odds = Find(table, m_plan.ColorCount, stage);
  // Stage 0 holds the odds for stages that have no row of their own.
  return odds ? odds : Find(table, m_plan.ColorCount, 0);
}

// Nothing: the strategy says nothing of this moment.
std::optional<LevelSteering::Progress> LevelSteering::GetProgress(float predicted) const {
  const auto& config = m_plan.Strategy.NewDynamicProgressStatus;
  const std::vector<float>& curve = m_plan.Completness;
  if (curve.empty() || m_plan.BaseStep < 1) return {};
  const int used = std::min(Level().CurUseStep(), int(curve.size()));
  // The switch counts as a number here: when it is 1, the stage is that of the coming move. After
  // 4 of 20 moves the share is then 0.25 instead of 0.2.
  const float share = float(used + m_plan.Strategy.UseLastCompletionSwitch) / float(m_plan.BaseStep);
  const auto& ranges = config.Progress_Status.step_ranges;
  const auto range = std::find_if(ranges.begin(), ranges.end(), [&](const StepRange& each) {
    // Both ends belong to the range, so a share on a shared border goes to the range listed first.
    return each.range.size() == 2 && each.range[0] <= share && share <= each.range[1];
  });
  if (range == ranges.end() || range->stage == -1) return {};
  // Entry 0 belongs to the first move; before any move it serves as well.
  const float expected = curve[size_t(std::max(0, used - 1))];
  Progress progress{.stage = range->stage};
  progress.completion = std::max(0.0f, TargetCount().GameCompletionrate()) / 100 + predicted;
  progress.ahead = progress.completion - expected;
  if (config.Completion_Reckon_Switch && std::abs(predicted) * 100 <= kNothingPredicted)
    progress.ahead *= (1 - expected) * config.Completion_Reckon_K + 1;
  return progress;
}

// The order decides which help wins: without progress the board's connectivity counts, then come
// the last drops near a defeat, then delayed help, and only then the usual row by lead.
void LevelSteering::CheckDynamicAdjust(Tiled& dest, Tiled* origin, bool isMove, float predicted) {
  if (m_plan.Strategy.UseLastCompletionSwitch) SetSameColorProbability({});
  m_memory.AdjustType = 0;
  // Lets OnNewDropRule count once more for this adjustment.
  m_memory.IsRuleCounted = false;
  const std::optional<Progress> progress = GetProgress(predicted);
  const std::vector<DropOdds>* odds = progress ? OddsOf(progress->stage) : nullptr;
  if (!progress) {
    m_memory.DropMapDraw = 0;
    return TryStaticDiffSameColorPro();
  }
  // The moment has a stage but no odds: drop type and drop rule stay as the last adjustment left
  // them.
  if (!odds || odds->empty()) return;
  CountBehind(progress->ahead);
  if (isMove && progress->ahead != 0) {
    const bool isAhead = progress->ahead > 0;
    m_memory.AdjustType = isAhead ? 2 : 1;
    ++(isAhead ? m_memory.LeadingSteps : m_memory.LaggingSteps);
  }
  if (TryNearDefeat(*progress, *odds, dest, origin)) return;
  if (progress->ahead < 0 && std::abs(predicted) * 100 <= kHardlyPredicted && NeedsDelayedHelp()) {
    // Delayed help takes the place of the protection piece, so both do not come for the same lag.
    m_memory.IsProtectionDue = false;
    ++m_memory.DelayedHelps;
    return SetSameColorProbability({m_plan.Strategy.DelayedHelpConfig.Color_Adjust_MAX});
  }
  const std::vector<float>& ends =
      m_plan.Strategy.NewDynamicProgressStatus.Progress_Status.completion_diff_ranges;
  const auto end =
      std::find_if(ends.begin(), ends.end(), [&](float each) { return progress->ahead <= each; });
  // The first end not below the lead gives the row. With ends -0.2, -0.05, 0.05 and four rows,
  // -0.1 gives row 1, and 0.3 lies past all ends and gives row 3. With fewer rows the last one
  // serves.
  const size_t bucket =
      std::min(end == ends.end() ? odds->size() : size_t(end - ends.begin()), odds->size() - 1);
  SetSameColorProbability((*odds)[bucket].data);
  TrySetSameColorDropConfigType(bucket, progress->stage);
  TrySetDropRuleConfig(bucket, progress->stage);
}

void LevelSteering::CountBehind(float ahead) {
  if (ahead >= kFarBehind) {
    m_memory.TimesBehind = 0;
    return;
  }
  const auto& protection = m_plan.Strategy.ConsecutiveBehindProtectionConfig;
  const bool isOn = protection.Match_Switch || protection.Drop_Switch;
  // Adjustments are counted, not moves, so a large effect can add to the row too. The draw comes
  // last and is made only from the third time on with a switch on.
  if (++m_memory.TimesBehind >= kTimesFarBehind && isOn && LevelDraw() <= protection.Drop_Switch_Prob)
    m_memory.IsProtectionDue = true;
}

bool LevelSteering::TryNearDefeat(const Progress& progress, const std::vector<DropOdds>& odds, Tiled& dest,
                                  Tiled* origin) {
  const NearDefeatStrategyType strategy =
      OpenNearDefeatWindow(m_plan.Strategy.Near_Defeat_Window_Config, progress.completion);
  if (strategy == NearDefeatStrategyType::None) return false;
  m_memory.NearDefeatStrategy = int(strategy);
  if (strategy == NearDefeatStrategyType::OnlySameColorRate) {
    // The first row is the one for the lowest leads, whatever the lead is now.
    SetSameColorProbability(odds.front().data);
  } else {
    m_memory.NearDefeatMap = PlanLastDrops(Level().Map(), dest, origin, strategy);
  }
  return true;
}

// Strong pieces lie there and only have to be used.
bool LevelSteering::NeedsDelayedHelp() const {
  const DelayedHelpConfigData& config = m_plan.Strategy.DelayedHelpConfig;
  if (!config.Switch) return false;
  const auto specialOn = [](const Tiled* tiled) {
    // 0 stands for no special piece, which isStrongPair takes as no pair.
    const Blocker* piece = tiled && tiled->IsValidTiled() ? tiled->CanMoveBlocker : nullptr;
    return piece && piece->GetBlockType() == BlockType::SpecialBlock ? piece->Id() : 0;
  };
  const auto isStrongPair = [&](int a, int b) {
    if (a == 0 || b == 0) return false;
    const bool hasArea = IsAreaBlocker(a) || IsAreaBlocker(b);
    const auto isLineOrArea = [](int id) { return IsLineBlocker(id) || IsAreaBlocker(id); };
    return (config.SameColorCombineDetection && (IsSameColor(a) || IsSameColor(b))) ||
           (config.LineBlock_AreaBlockDetection && hasArea && isLineOrArea(a) && isLineOrArea(b)) ||
           (config.SquareBlock_AreaBlockDetection && hasArea && (IsSquareBlocker(a) || IsSquareBlocker(b)));
  };
  const auto& cells = Level().Map().TiledArray();
  return std::any_of(cells.begin(), cells.end(), [&](const auto& tiled) {
    const int special = specialOn(tiled.get());
    return special && ((config.SingleSameColorDetection && IsSameColor(special)) ||
                       isStrongPair(special, specialOn(tiled->GetNeighborRight())) ||
                       isStrongPair(special, specialOn(tiled->GetNeighborBottom())));
  });
}

float LevelSteering::GetCurStepCompletness(int move) const {
  if (m_plan.Completness.empty() || move < 1) return 0;
  // In percent, with moves counted from 1. Past the end of the curve the level should be done, so
  // 100.
  return size_t(move) > m_plan.Completness.size() ? 100 : 100 * m_plan.Completness[size_t(move - 1)];
}

// ---------------------------------------------------------------- how the refill is set

void LevelSteering::SetSameColorProbability(const std::vector<float>& odds) {
  // The copy in memory is what GoOnWith restores from.
  m_memory.SameColorProbability = odds;
  Level().Colors.SetSameColorProbability(odds);
}

// Nobody knows how the level goes: a board whose pieces hang together badly gets some help.
void LevelSteering::TryStaticDiffSameColorPro() {
  const std::vector<float>& bounds = m_plan.StaticBounds;
  const float connectivity = Level().Map().TiledMapAverageConnectivity();
  const auto bound =
      std::find_if(bounds.begin(), bounds.end(), [&](float each) { return connectivity <= each; });
  // Connectivity above all bounds gives the row after the last bound, which has an effect only if
  // there is one row of odds more than bounds.
  const size_t row = size_t(bound - bounds.begin());
  if (row < m_plan.StaticOdds.size()) SetSameColorProbability(m_plan.StaticOdds[row].data);
}

void LevelSteering::TrySetSameColorDropConfigType(size_t bucket, int stage) {
  const SameColorDropConfigData& config = m_plan.Strategy.SameColorDropConfig.SameColorDropConfigData;
  const auto* types = Find(config.Check_Ball_Drop, m_plan.ColorCount, stage);
  const auto* chances = Find(config.Check_Ball_Prob, m_plan.ColorCount, stage);
  if (!config.Switch || !types || !chances || bucket >= types->size() || bucket >= chances->size()) return;
  using Type = SameColorDropConfigType;
  Type type = Type((*types)[bucket]);
  // These two types are not set here; the one in force stays.
  if (type == Type::DropAreaCrushBlockAuto || type == Type::DropAAreaBlock) return;
  // A chance of 0 is never met, as the draw is at least 0. No draw is made for None.
  if (type != Type::None && (*chances)[bucket] <= LevelDraw()) type = Type::None;
  // No need to steer towards a lollipop that is there or one move away.
  if (type == Type::DropSameColorBlockManual && HasColorBombInReach(Level().Map())) type = Type::None;
  Level().Colors.ConfigType = type;
  m_memory.SameColorDropType = int(type);
}

void LevelSteering::TrySetDropRuleConfig(size_t bucket, int stage) {
  const NewDropConfigData* rule =
      Find(m_plan.Strategy.NewDropRuleConfig.New_DropRule, m_plan.ColorCount, stage);
  if (!rule || bucket >= rule->NewDropRuleProbility.size()) return;
  m_memory.NewDropRuleProbability = Level().Colors.NewDropRuleProbability =
      rule->NewDropRuleProbility[bucket];
  m_memory.DropMapProbability = At(rule->DropMapProbility, bucket);
  m_memory.MaxSameColorCount = At(rule->MaxSameColorCount, bucket);
  m_memory.MinSameColorCount = At(rule->MinSameColorCount, bucket);
  // CalculateColorDropMap reads the weights by position: same colour, area, line, square. Keep
  // both orders alike.
  m_memory.Weights = {At(rule->SameColorProbability, bucket), At(rule->AreaBlockerProbability, bucket),
                      At(rule->LineBlockProbability, bucket), At(rule->SquareBlockerProbability, bucket)};
  // Drawn once for each adjustment and compared in HasPlan, so all refills until the next one
  // share the same decision.
  m_memory.DropMapDraw = LevelDraw();
}

// Restoring the memory alone is not enough, since the refill reads its own copies in Colors.
void LevelSteering::GoOnWith(const SteeringMemory& memory) {
  m_memory = memory;
  DropColors& colors = Level().Colors;
  colors.SetSameColorProbability(memory.SameColorProbability);
  colors.ConfigType = SameColorDropConfigType(memory.SameColorDropType);
  colors.NewDropRuleProbability = memory.NewDropRuleProbability;
}

void LevelSteering::OnTargetAllCollectOver() {
  SetSameColorProbability({kOddsAfterTargets});
  // Below 0 OnBlockerGone stops counting, so HasPlan makes no further map.
  m_memory.GoneSincePlan = -1;
  m_memory.DropMapProbability = 0;
}

int LevelSteering::GetCollectColorDropProOffset(float probability) {
  constexpr float kUsual[] = {0.5f, 0.333333f, 0.25f, 0.2f};  // of two colours, three...
  const ColorBlockBalanceConfigData& config = m_plan.Strategy.ColorBlockBalanceConfig;
  const auto more = config.ColorBlock_Adjust.find(m_plan.ColorCount);
  const int colors = m_plan.ColorCount - 2;
  const bool applies = config.Switch && more != config.ColorBlock_Adjust.end() && colors >= 0 && colors < 4;
  // With four colours the usual share is 0.25: a probability of 0.3 gets the offset, 0.2 gets 0.
  return applies && probability >= kUsual[colors] ? more->second : 0;
}

void LevelSteering::OnNewDropRule() {
  m_memory.IsNewDropRuleUsed = true;
  // The exchange stands last, so the mark is set only when a step is really counted. Type 0 means
  // no lead or lag was noted.
  if (m_memory.AdjustType == 0 || Level().IsTargetCompleted || std::exchange(m_memory.IsRuleCounted, true))
    return;
  ++(m_memory.AdjustType == 2 ? m_memory.LeadingRuleSteps : m_memory.LaggingRuleSteps);
}

// ---------------------------------------------------------------- drops that are planned

void LevelSteering::OnBlockerGone() {
  if (m_memory.GoneSincePlan >= 0) ++m_memory.GoneSincePlan;
}

// Anew whenever something has left the board since.
bool LevelSteering::HasPlan() {
  if (m_memory.DropMapDraw < m_memory.DropMapProbability && m_memory.GoneSincePlan > 0) {
    m_memory.ColorDropMap.clear();
    CalculateColorDropMap();
    m_memory.GoneSincePlan = 0;
    const int move = Level().CurUseStep();
    // Several maps within one move count as one step.
    if (std::exchange(m_memory.LastDropMapStep, move) != move) ++m_memory.DropMapSteps;
  }
  return !m_memory.ColorDropMap.empty();
}

void LevelSteering::CalculateColorDropMap() {
  const SettledBoard board(Level().Map());
  const int colorBombs = board.CountColorBombs();
  DropMap& drops = m_memory.ColorDropMap;
  if (colorBombs < m_memory.MinSameColorCount) {
    drops = board.ForColorBomb();
    return;
  }
  if (colorBombs >= m_memory.MaxSameColorCount) {
    // Enough of them already: the map stays empty and the refill is told to hold them back through
    // its type.
    Level().Colors.ConfigType = SameColorDropConfigType::DeductSameColorBlockManual;
    m_memory.SameColorDropType = int(Level().Colors.ConfigType);
    return;
  }
  const std::vector<int>& weights = m_memory.Weights;
  float all = 0;
  for (int weight : weights) all += float(weight);
  float draw = Level().RandomRange(0.0f, all);
  size_t kind = 0;
  // With weights 10, 20, 30, 40 a draw of 35 loses 10 and 20, and the 5 left picks kind 2, a line.
  // The last kind takes whatever remains.
  for (; kind + 1 < weights.size() && draw > float(weights[kind]); ++kind) draw -= float(weights[kind]);
  drops = kind == 0   ? board.ForColorBomb()
          : kind == 1 ? board.ForArea()
          : kind == 2 ? board.ForLine()
                      : board.ForSquare();
}

// Unlike the drops handed out by Take, these stay in the map until it is cleared. 0 means nothing
// is planned for the cell.
int LevelSteering::PlannedColor(const Tiled* landing) {
  const DropMap& drops = m_memory.ColorDropMap;
  const auto drop = std::find_if(drops.begin(), drops.end(),
                                 [&](const PlannedDrop& each) { return each.guid == landing->Guid(); });
  return drop == drops.end() ? 0 : drop->id;
}

int LevelSteering::PlannedColorBeside(const Tiled& landing) const {
  for (const PlannedDrop& drop : m_memory.ColorDropMap) {
    const Tiled* tiled = Level().Map().GetTiledByGUID(drop.guid);
    if (tiled && std::abs(tiled->Row() - landing.Row()) + std::abs(tiled->Col() - landing.Col()) == 1)
      return drop.id;
  }
  return 0;
}

// The first of these that fits; it comes only once.
template <class Fits>
static int Take(DropMap& drops, Fits fits) {
  const auto drop = std::find_if(drops.begin(), drops.end(), fits);
  if (drop == drops.end()) return 0;
  const int id = drop->id;
  drops.erase(drop);
  return id;
}

int LevelSteering::TryGetNearDefeatSameColorDropId(int column) {
  // Only the column has to fit, so the order of the map decides which drop comes first.
  return Take(m_memory.NearDefeatMap,
              [&](const PlannedDrop& drop) { return drop.guid % TiledMap::MAX_COL == column; });
}

int LevelSteering::TryGetAreaConposeID(const Tiled* landing) {
  // Runs even without a landing cell, as it also notes whether earlier help has arrived.
  TryCalculateProtectionMap();
  if (!landing) return 0;
  return Take(m_memory.ProtectionMap, [&](const PlannedDrop& drop) { return drop.guid == landing->Guid(); });
}

void LevelSteering::TryCalculateProtectionMap() {
  const auto& config = m_plan.Strategy.ConsecutiveBehindProtectionConfig;
  if (m_memory.TimesBehind < kTimesFarBehind || (!config.Match_Switch && !config.Drop_Switch)) return;
  // The matched help counts as a success only once an area piece lies on the board; until then the
  // lag count stays up.
  if (m_memory.IsProtectionOnItsWay && HasAreaPiece(Level().Map())) {
    m_memory.TimesBehind = 0;
    m_memory.IsProtectionOnItsWay = false;
    ++m_memory.LaggingHelpSuccesses;
    return;
  }
  // The due mark is used up here even if neither way of helping works out below.
  if (!std::exchange(m_memory.IsProtectionDue, false)) return;
  const SettledBoard board(Level().Map());
  m_memory.ProtectionMap = config.Match_Switch ? board.ReadyArea() : DropMap();
  if (!m_memory.ProtectionMap.empty()) {
    m_memory.IsProtectionOnItsWay = true;
    ++m_memory.LaggingHelps;
    return;
  }
  if (!config.Drop_Switch || board.LowestEmpty() < 0) return;
  // The piece itself falls into the lowest empty cell, so help and success are counted at once and
  // the lag starts over.
  m_memory.ProtectionMap = {{board.LowestEmpty(), BlockerID::package}};
  m_memory.TimesBehind = 0;
  m_memory.IsProtectionOnItsWay = false;
  ++m_memory.LaggingHelps;
  ++m_memory.LaggingHelpSuccesses;
}

}  // namespace level
