/*
 * Turns hits into steps of a roll instead of damage. AddEnergy adds one or two steps to
 * m_RollingTimes for a hit, while m_MaxRollingTimes, measured when the board is built, holds the
 * steps of track still ahead. DestroyStage queues the ball with the FSM, and Pop hands the
 * gathered steps to a RollingCrush effect. A RollingCrush hit is also what lets DestroyAll end the
 * ball.
 */
#include "board/blockers/single/IceCreamBallBlocker.h"

#include <algorithm>

#include "board/blockers/core/CellPath.h"
#include "board/blockers/single/IceCreamPathBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundPushed = 119, kSoundStops = 121;

// Effects push it by two cells, but for those that only touch it.
int PushOf(EffectType effect) {
  using T = EffectType;
  // SquareCrush is listed and gives 1; RollingCrush is not and would give 2.
  constexpr T kLight[] = {
      T::None, T::BaseCrush, T::SquareCrush, T::SquareLineCompose, T::SquareAreaCompose, T::SquareAndSquare};
  return std::find(std::begin(kLight), std::end(kLight), effect) != std::end(kLight) ? 1 : 2;
}

}  // namespace

void IceCreamBallBlocker::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_RollingTimes = m_MaxRollingTimes = 0;
  m_effData = {};
}

void IceCreamBallBlocker::OnShown() {
  Mono()->ShowIcon(TableData().data.IconId);
  Mono()->ShowPart("Arrow", false);
  Mono()->ChangeSortLayerOrder(int(Layer()) + 1);
}

void IceCreamBallBlocker::OnBoardBuilt() {
  if (!SelfTiled) return;
  const std::vector<Tiled*> path = FollowPath(
      *SelfTiled, [](const config::LevelTiledData& cell) { return NextOf(cell.iceCreamPathData); });
  // The path starts with the ball's own cell: 5 cells leave 4 steps. With a single cell the result
  // is 0, and the arrow stays hidden.
  m_MaxRollingTimes = int(path.size()) - 1;
  if (m_MaxRollingTimes > 0) SetDir(WayTo(*SelfTiled, *path[1]));
}

void IceCreamBallBlocker::SetDir(Direction way) {
  // Indexed by Direction. The guard below keeps None and anything beyond Right away from the
  // table.
  constexpr float kAngles[] = {0, 180, 0, 90, -90};
  if (!Mono() || way == Direction::None || way > Direction::Right) return;
  Mono()->ShowPart("Arrow", true);
  Mono()->TurnPart("Arrow", kAngles[int(way)]);
}

// Both counters drop together. With 3 steps pushed and 2 cells left, two calls leave 1 and 0, so
// IsRolling() turns false at the end of the track.
void IceCreamBallBlocker::DecrRollingTimes() {
  --m_RollingTimes;
  --m_MaxRollingTimes;
}

Blocker* IceCreamBallBlocker::DestroyStage(Tiled* /*tiled*/) {
  AddEnergy();
  SetMarkMatch(false);  // the same move may hit it again
  FSM::Instance().AddSecondStageBlockers(this);
  return this;
}

// Only its own roll ends it, in the bucket.
Blocker* IceCreamBallBlocker::DestroyAll(Tiled* tiled) {
  return MatchEffectType() == EffectType::RollingCrush ? RealDestroy(tiled) : DestroyStage(tiled);
}

void IceCreamBallBlocker::AddEnergy() {
  m_RollingTimes += PushOf(MatchEffectType());
  constexpr const char* kClips[] = {"icecreamcar_1", "icecreamcar_2", "icecreamcar_3"};
  // The clip follows the total gathered so far, not this push alone: a total of 5 is clamped to 3
  // and plays icecreamcar_3.
  PlayCommonAnimation(kClips[std::clamp(m_RollingTimes, 1, 3) - 1]);
  Level().Stage().PlayLimitSound(kSoundPushed);
}

void IceCreamBallBlocker::Pop(std::function<void(bool needFalling)> done) {
  if (!SelfTiled) return done(false);
  EffectController& roll = EffectControllerFactory::PopController([done] { done(true); });
  // The number of steps travels in the id field.
  roll.CreateEffect(EffectType::RollingCrush, SelfTiled, m_effData, {.id = m_RollingTimes});
  roll.Execute();
}

void IceCreamBallBlocker::OnRollEnd(Tiled& tiled) {
  SetMarkMatch(false);
  PlayCommonAnimation("icecreamcar_stop");
  Level().Stage().PlayLimitSound(kSoundStops);
  if (auto* track = dynamic_cast<IceCreamPathBlocker*>(tiled.BottomBlocker())) track->OnSetEnd();
}

}  // namespace board
