/*
 * Drives two rockets from one clock: Play starts a timer that calls Sweep step by step, and Sweep
 * turns the time played into a number of cells passed. From that number it places both rockets and
 * crushes the cells they have reached, with m_horCol and m_verRow remembering where each line goes
 * on. What was hit gathers in m_destroyList until the sweep is over. Sweep then returns false,
 * which ends the timer that the finish condition waits for.
 */
#include "board/effects/boosters/EffectCrossLineCrush.h"

#include "board/effects/EffectTable.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace board {
namespace {

// Seconds: the rockets take aim, sweep and leave.
constexpr float FLY_ANIM_SWEEP_START = 1.1666f, FLY_ANIM_END = 2.35f, kSecondsACell = 0.06f;
constexpr float RECYCLE_DELAY = 0.6f;
constexpr int kVibrateCrossStrike = 17, kVibrateCrossCrushed = 121;

}  // namespace

void EffectCrossLineCrush::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                 EffectArgs args) {
  EffectLineBase::Reset(orign, std::move(callback), data, std::move(args));
  m_playTime = 0;
  m_horCol = 0;
  // Rows count downwards, so the column sweep starts at the last row and goes down to 0.
  m_verRow = Level().Map().MaxRow() - 1;
  m_isOriginBlockerCrushed = false;
  m_destroyList.clear();
}

void EffectCrossLineCrush::OnRecovery() {
  EffectLineBase::OnRecovery();
  // The timer's callback uses this object, so no step may follow once it is recovered.
  m_timer.Stop();
  m_view.Recycle();
}

std::string EffectCrossLineCrush::GetPlayAniName() const {
  return m_row ? m_row->PlayAniName : std::string();
}

void EffectCrossLineCrush::Play() {
  // The type is fixed here and in Crush, so a derived effect is also announced and destroys as
  // BoostCrossLine.
  TellLargeEffect(*m_orign, EffectType::BoostCrossLine);
  Level().Stage().Vibrate(kVibrateCrossStrike);
  core::EventDispatcher::Notify(event::OneStepHasDone);
  InitEndPoint(*m_orign, Direction::Down);
  InitEndPoint(*m_orign, Direction::Left);
  m_view.Show(GetPlayAniName(), m_orign->LocalPosition());
  m_timer.StartEach([this] { return Sweep(); });
}

bool EffectCrossLineCrush::Sweep() {
  TiledMap& map = Level().Map();
  m_playTime += engine::Time::StepLength();
  // Negative until the sweep starts, so nothing is crushed while the rockets take aim. At 1.36 s
  // it is about 3.2: columns 0 to 3 are done, and with the chosen cell in column 4 the rocket
  // stands 0.8 cells to its left.
  const float cells = (m_playTime - FLY_ANIM_SWEEP_START) / kSecondsACell;  // passed so far
  Place("EffHorizontalUp", {(cells - float(m_orign->Col())) * Tiled::WIDTH, 0}, 0);
  Place("EffVerticalUp", {0, (cells - float(map.MaxRow() - 1 - m_orign->Row())) * Tiled::HEIGHT}, 90);

  // A loop and not a single check: after a long step several cells may have been passed, and none
  // may be left out.
  for (; m_horCol < TiledMap::MAX_COL && float(m_horCol) <= cells; ++m_horCol) {
    if (m_horCol == 0) map.PlayShake(true);
    Crush(map.GetTiled(m_orign->Row(), m_horCol), Direction::Left);
  }
  for (; m_verRow >= 0 && float(map.MaxRow() - 1 - m_verRow) <= cells; --m_verRow) {
    if (m_verRow == map.MaxRow() - 1) map.PlayShake(true);
    Crush(map.GetTiled(m_verRow, m_orign->Col()), Direction::Down);
  }
  // With nine rows the column is done after about 1.65 s, but the animation still plays on to its
  // end at 2.35 s.
  if (m_horCol < TiledMap::MAX_COL || m_verRow >= 0 || m_playTime < FLY_ANIM_END) return true;
  m_view.Recycle(RECYCLE_DELAY);
  ResetBlockTriggerEffect(m_destroyList);
  return false;
}

void EffectCrossLineCrush::Crush(Tiled* tiled, Direction way) {
  if (!tiled->IsValidTiled()) return;
  // Both rockets cross the chosen cell; the flag grants the extra hit to the first one only. It
  // has to come before CheckMatchAction, which then finds the cell as that hit has left it.
  if (tiled == m_orign && !std::exchange(m_isOriginBlockerCrushed, true)) CrushOriginBlocker();
  m_removeList.clear();
  if (!CheckMatchAction(way, *tiled, m_removeList) || m_removeList.empty()) return;
  Level().Stage().Vibrate(kVibrateCrossCrushed);
  m_destroyList.insert(m_destroyList.end(), m_removeList.begin(), m_removeList.end());
  Level().Map().DestroyBlockers(StillThere(m_removeList), EffectType::BoostCrossLine);
}

// What the player has aimed at takes a hit of its own; the line then reaches what lies under it.
void EffectCrossLineCrush::CrushOriginBlocker() {
  Blocker* first = m_orign->MatchBlocker();
  if (!first || first->CurHP < 1 || !m_orign->IsCanCrushBottomBlocker()) return;
  first->DecrHP();
  first->OnLineCrushTrigger();
}

void EffectCrossLineCrush::Place(const char* name, engine::Vec3 at, float angle) {
  engine::Node* rocket = m_view.Get() ? m_view.Get()->Find(name) : nullptr;
  if (!rocket) return;
  rocket->SetLocalPosition(at);
  rocket->SetLocalAngle(angle);
}

}  // namespace board
