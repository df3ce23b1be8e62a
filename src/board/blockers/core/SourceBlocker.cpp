#include "board/blockers/core/SourceBlocker.h"

#include <algorithm>
#include <cmath>

#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kVibrateHit = 121;

}  // namespace

void SourceBlocker::Reborn(int id, int parent) {
  Blocker::Reborn(id, parent);
  m_pending = 0;
}

void SourceBlocker::DecrHP() {
  if (Gives()) MarkHit();
}

Blocker* SourceBlocker::DestroyStage(Tiled* /*tiled*/) {
  if (!Gives()) {  // the same blow has just brought the last one that was wanted
    SetMarkMatch(false);
    return this;
  }
  PlayCommonAnimation(GetStyle().clip);
  Level().Stage().PlayLimitSound(GetStyle().sound);
  Level().Stage().Vibrate(kVibrateHit);
  if (m_pending++ == 0) m_hold = FallingHold::Take();
  Later(GetStyle().until, [this] { Collect(); });
  return this;
}

// With the last one that the level needs, it hears of it at once.
void SourceBlocker::Collect() {
  if (--m_pending == 0) m_hold.Release();
  SetMarkMatch(false);
  if (!IsGone()) Level().Map().CheckCollect(*this, Position() + engine::Vec3(0, GetStyle().above));
}

void SourceBlocker::OnTargetCollectComplete(int targetId) {
  if (targetId == GetCollectTargetId() && !IsGone()) OnEnough();
}

void SourceBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  const engine::Vec3 way(flight.EndPos.x - flight.StartPos.x, flight.EndPos.y - flight.StartPos.y);
  flight.CurveType = CollectCurveType::enSquirrelCollect;
  flight.CBTime = std::clamp(std::pow(way.Length() / 8.644312f, 0.4f) * 0.845f, 0.6f, 1.0f);
  flight.MaxScale = GetStyle().maxScale;
}

}  // namespace board
