/*
 * Clears a band of cells from the origin to the edge of the board, one line per beat of a rhythm.
 * OnStart marks the cells ahead and starts a timer that runs Step; when a beat is due, Step has
 * SweepLine collect and destroy the next line, and it ends the timer once the band has left the
 * board. The stopped timer is the finish condition, and Finish then lifts the marks and lets
 * pieces fall.
 */
#include "board/effects/obstacles/EffectSweeps.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

constexpr float kGuardRhythm[] = {0,      0,      0.016f, 0.016f, 0.032f, 0.016f,
                                  0.016f, 0.032f, 0.016f, 0.032f, 0.032f};
constexpr float kVacuumRhythm[] = {0.27f, 0.3f,  0.16f, 0.16f, 0.13f, 0.09f,
                                   0.08f, 0.08f, 0.08f, 0.06f, 0.04f};
constexpr int kVibrateLine = 21;

bool IsRow(Direction way) { return way == Direction::Left || way == Direction::Right; }

// A cell with a top-top blocker gets no ribbon but still lowers the target count; a
// never-destroyed middle blocker leaves the cell as it is. An existing ribbon is raised to the b
// id and counted, and another kind of bottom blocker stays untouched.
void LayRibbon(Tiled& tiled) {
  constexpr int kTarget = BlockerID::spring_guard_ribbons_a_id;
  if (tiled.TopTopBlocker()) return Level().Map().ChangeTargetCount(kTarget, -1);
  const Blocker* middle = tiled.MiddleBlocker();
  if (middle && HasTrait(middle->Id(), KindTrait::NeverDestroyed)) return;
  Blocker* bottom = tiled.BottomBlocker();
  if (!bottom) {
    tiled.UpdateToSpecial(BlockerID::spring_guard_ribbons_b_id, {.needTarget = false});
  } else if (bottom->ClassType() == BlockerClassType::SpringGuardRibbons) {
    static_cast<MultiLayerBlocker*>(bottom)->UpgradeBlock(BlockerID::spring_guard_ribbons_b_id);
    Level().Map().ChangeTargetCount(kTarget, -1);
  }
}

}  // namespace

// --- EffectSweepBase ---

void EffectSweepBase::Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) {
  EffectBase::Reset(orign, std::move(callback), data, std::move(args));
  m_distance = 0;
  m_wait = m_destroyTimeList[0];
  m_markedTileds.clear();
  m_extraMatchItems.clear();
}

void EffectSweepBase::OnRecovery() {
  EffectBase::OnRecovery();
  m_destroyTimer.Stop();
}

// So many lines away; empty beyond the board.
std::vector<Tiled*> EffectSweepBase::LineAt(int distance) const {
  std::vector<Tiled*> line;
  const Direction way = m_args.direction;
  // Left and Up count backwards: with the origin at row 4, column 5, a band of 2 and the way Left,
  // distance 2 gives (4, 3) and (5, 3).
  const int along = way == Direction::Left || way == Direction::Up ? -distance : distance;
  for (int i = 0; i < BandWidth(); ++i) {
    const int row = m_orign->Row() + (IsRow(way) ? i : along),
              col = m_orign->Col() + (IsRow(way) ? along : i);
    if (Tiled* tiled = Level().Map().GetTiled(row, col)) line.push_back(tiled);
  }
  return line;
}

void EffectSweepBase::OnStart() {
  // Marked down to the edge in advance, so that the later lines are already closed while the first
  // ones are being destroyed.
  for (int distance = 0; !LineAt(distance).empty(); ++distance) {
    for (Tiled* tiled : LineAt(distance)) {
      if (!tiled->IsValidTiled()) continue;
      tiled->SetMarked(true);
      m_markedTileds.push_back(tiled);
    }
  }
  m_destroyTimer.StartEach([this] { return Step(); });
}

void EffectSweepBase::Play() {
  TellLargeEffect(*m_orign, EffType(), m_args.direction, BandWidth());
  BlockerManager::Instance().AddDestroyBorders();
  m_matchSuccess = true;
}

bool EffectSweepBase::Step() {
  m_wait -= engine::Time::StepLength();
  // The tolerance keeps a rounding remainder from costing another step. At most one line goes per
  // call, and what a step overshoots is dropped, since the next wait replaces m_wait.
  if (m_wait > 1e-6f) return true;
  SweepLine();
  ++m_distance;
  m_wait = m_destroyTimeList[size_t(m_distance) % std::size(m_destroyTimeList)];
  return !LineAt(m_distance).empty();
}

void EffectSweepBase::SweepLine() {
  m_matchItems.clear();
  const float untilNext = m_destroyTimeList[std::min(size_t(m_distance) % 11 + 1, size_t(10))];
  for (Tiled* tiled : LineAt(m_distance)) {
    if (!tiled->IsValidTiled()) continue;
    CheckValidBlockers(tiled, m_matchItems, {});
    OnCellSwept(*tiled, m_distance < 2 ? 0 : untilNext);
  }
  // Asked before the line is destroyed, while the juice is still among its blockers; once true it
  // stays so for the later lines.
  m_carriesJuice |= m_effType == EffectType::VacuumCrush && JuiceFlow::IsAmong(StillThere(m_matchItems));
  Level().Stage().Vibrate(kVibrateLine);
  Level().Map().DestroyBlockers(StillThere(m_matchItems), m_effType);
  m_extraMatchItems.insert(m_extraMatchItems.end(), m_matchItems.begin(), m_matchItems.end());
}

void EffectSweepBase::Finish() {
  m_data->isSucced = true;
  ResetBlockTriggerEffect(m_extraMatchItems);
  for (Tiled* tiled : m_markedTileds) {
    tiled->SetMarked(false);
    tiled->CheckTriggerFall(true);
  }
  ReleaseMarkBlocks();
  End();
}

// --- the two ---

EffectSpringGuardCrush::EffectSpringGuardCrush(EffectType type) : EffectSweepBase(type, kGuardRhythm) {}

void EffectSpringGuardCrush::OnCellSwept(Tiled& tiled, float untilNext) {
  After(untilNext / 2, [&tiled] { LayRibbon(tiled); });
}

EffectVacuumCrush::EffectVacuumCrush(EffectType type) : EffectSweepBase(type, kVacuumRhythm) {}

// As high or as wide as the vacuum that stands there now: it will have left its cells before the wind is over.
void EffectVacuumCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                              EffectArgs args) {
  // The base goes first, as it sets the m_orign and m_args read below. A vacuum of 2 rows and 3
  // columns gets a band of 2 going left or right, and of 3 going up or down.
  EffectSweepBase::Reset(orign, std::move(callback), data, std::move(args));
  m_bandWidth = 1;
  Blocker* part = m_orign->MiddleBlocker();
  if (!part || part->ClassType() != BlockerClassType::Vacuum || !part->IsMultiTiledCom()) return;
  if (const auto* vacuum = dynamic_cast<const MultiTiledBlocker*>(&part->Entity()))
    m_bandWidth = IsRow(m_args.direction) ? vacuum->AreaRow() : vacuum->AreaCol();
}

}  // namespace board
