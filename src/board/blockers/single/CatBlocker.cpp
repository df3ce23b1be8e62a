/*
 * Runs the cat's idle clips, its unrolling and its flight. A hit stops the idling and lets the
 * base class take the stage off; the id that is left then decides on sound and clip.
 */
#include "board/blockers/single/CatBlocker.h"

#include <algorithm>

#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundUnrolls = 793, kSoundLooksOut = 794, kSoundCatFlies = 795;
constexpr float kUnitsEachSecond = 20.69f;

}  // namespace

void CatBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  // The cat_c stage has no idle clips.
  if (Id() != BlockerID::cat_c_id) m_idle.Start({"catball_idle", "catball_idle2"});
}

void CatBlocker::PlayFlyEndAnimation(Direction) { PlayCommonAnimation("catballfly_fallend"); }

Blocker* CatBlocker::DestroyStage(Tiled* tiled) {
  m_idle.Stop();
  Blocker* left = ObstacleBlocker::DestroyStage(tiled);
  // With no stage left there is nothing to animate.
  if (!left) return nullptr;
  SetMarkMatch(false);  // the same move may hit it again
  const bool isFree = Id() == BlockerID::cat_a_id;
  Level().Stage().PlayLimitSound(isFree ? kSoundLooksOut : kSoundUnrolls);
  PlayCommonAnimation(isFree ? "catball2-1" : "catball3-2");
  return left;
}

void CatBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  Level().Stage().PlayLimitSound(kSoundCatFlies);
  const engine::Vec3 way(flight.EndPos.x - flight.StartPos.x, flight.EndPos.y - flight.StartPos.y);
  flight.CurveType = CollectCurveType::enCatCollection;
  // Flight time follows the distance: 12 units take 0.58 s. Below about 9.3 units it stays at 0.45
  // s, above about 24.8 at 1.2 s.
  flight.CBTime = std::clamp(way.Length() / kUnitsEachSecond, 0.45f, 1.2f);
  flight.CollectObj = Mono()->CopyToFly("catballflying", "catballflying");
  flight.TrailPath = "CatBagBallFlyTrail";
}

}  // namespace board
