#include "board/multiboard/WallTntBlocker.h"

#include <algorithm>
#include <cmath>

#include "board/LevelContext.h"
#include "board/TargetData.h"
#include "board/TiledMap.h"
#include "engine/loop/Time.h"

namespace board {
namespace {

constexpr float kExplosion = 1.26f, kBlast = 0.2f;  // seconds

// Fixed steps that a spark needs over this distance.
int SparkSteps(float distance) {
  return 30 + int(std::nearbyint(10 * std::clamp((distance - 1.5f) / 8.8f, 0.0f, 1.0f)));
}

}  // namespace

void WallTntBlocker::Build(const TiledMap& map) {
  m_isBuilt = true;
  m_sparks = m_needCollectCount = 0;
  for (const TargetData& target : *Level().TargetDataList)
    m_needCollectCount += std::max(target.needCollect, 0);
  m_tntPos = {float(map.BoardLeftCol() + map.BoardRightCol()) / 2 * Tiled::WIDTH,
              -float(map.BoardBottomRow() + 1) * Tiled::HEIGHT};
}

void WallTntBlocker::Destroy() {
  m_isBuilt = false;
  m_timer.Stop();
}

void WallTntBlocker::Collect(const Blocker& blocker) {
  if (!m_isBuilt) return;
  ++m_sparks;
  const int steps = SparkSteps((blocker.LocalPosition() - m_tntPos).Length());
  After(float(steps) * engine::Time::StepLength(), [this] { OnSparkArrived(); });
}

void WallTntBlocker::OnSparkArrived() {
  --m_sparks;
  ChangeCount(-1);
}

void WallTntBlocker::ChangeCount(int count) { m_needCollectCount = std::max(m_needCollectCount + count, 0); }

void WallTntBlocker::Explode(std::function<void()> then) {
  m_timer.StartWhen([this] { return m_sparks == 0; },
                    [this, then = std::move(then)] { m_timer.Start(kExplosion + kBlast, then); });
}

}  // namespace board
