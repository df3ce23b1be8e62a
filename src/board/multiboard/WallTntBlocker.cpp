#include "board/multiboard/WallTntBlocker.h"

#include <algorithm>
#include <cmath>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "config/level/TargetData.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

constexpr float kExplosion = 1.26f, kBlast = 0.2f;  // seconds
constexpr float kUnderTheFlash = 0.08f;             // seconds until it is gone
constexpr float kWallHeight = 0.96f;
constexpr int kBehindPieces = -10;
constexpr int kSoundCollect = 713, kSoundDestroy = 714;
constexpr int kWithoutTargets = 10;  // shown on it
constexpr int kVibrateCharge = 146, kVibrateExplode = 155;

// Fixed steps that a spark needs over this distance.
int SparkSteps(float distance) {
  return 30 + int(std::nearbyint(10 * std::clamp((distance - 1.5f) / 8.8f, 0.0f, 1.0f)));
}

// Large machines let go of their things elsewhere than in their middle.
engine::Vec3 WayOut(const Blocker& blocker) {
  const int id = blocker.Id();
  if (IsClawMachine(id) || IsClawMachineClose(id)) return {-0.25f, -1.25f};
  return IsFurnace(id) ? engine::Vec3(0, Tiled::HEIGHT) : engine::Vec3();
}

void ShowCount(BlockerMono& wall, int count) { wall.SetPartText("Count", std::to_string(count)); }

}  // namespace

void WallTntBlocker::Build(TiledMap& map) {
  m_map = &map;
  m_isBuilt = true;
  m_sparks = m_needCollectCount = 0;
  for (const config::TargetData& target : *Level().TargetDataList)
    m_needCollectCount += std::max(target.needCollect, 0);
  if (m_needCollectCount < 1) m_needCollectCount = kWithoutTargets;
  m_tntPos = {float(map.BoardLeftCol() + map.BoardRightCol()) / 2 * Tiled::WIDTH,
              -float(map.BoardBottomRow() + 1) * Tiled::HEIGHT};
  if (!map.Mono()) return;
  m_mono = map.Mono()->TakeBlocker("WallTntBlock");
  m_mono->GetNode().SetLocalPosition(m_tntPos);
  m_mono->ChangeSortLayer("Block");
  m_mono->ChangeSortLayerOrder(kBehindPieces);
  m_mono->StretchPart("Wall", {map.BoardWorldWidth(), kWallHeight});
  m_mono->ShowPart("Flame", false);
  ShowCount(*m_mono, m_needCollectCount);
}

void WallTntBlocker::Destroy() {
  if (m_mono && m_map->Mono()) m_map->Mono()->GiveBack(*m_mono);
  m_mono = nullptr;
  m_isBuilt = false;
  m_timer.Stop();
}

void WallTntBlocker::Collect(const Blocker& blocker, int count) {
  if (!m_isBuilt) return;
  if (IsPitchingMachine(blocker.Id())) return ChangeCount(-count);  // its balls fly far already
  ++m_sparks;
  const engine::Vec3 from = blocker.LocalPosition() + WayOut(blocker);
  const float seconds = float(SparkSteps((from - m_tntPos).Length())) * engine::Time::StepLength();
  ShowSpark(from, seconds);
  After(seconds, [this, count] { OnSparkArrived(count); });
}

// On a path that sags.
void WallTntBlocker::ShowSpark(engine::Vec3 from, float seconds) {
  constexpr std::string_view kTrail = "WallTNTBlockTrail";
  engine::Node* spark = m_mono ? m_map->Mono()->TakeEffect(kTrail, from) : nullptr;
  if (!spark) return;
  Level().Stage().PlayLimitSound(kSoundCollect);
  const float sag = std::max(0.08f * (from - m_tntPos).Length(), 0.2f);
  const engine::Vec3 middle = (from + m_tntPos) * 0.5f - engine::Vec3(0, sag);
  engine::TweenPath(spark, {middle, m_tntPos}, seconds, engine::PathKind::Smooth)
      .SetEase(engine::Ease::InOutQuad);
  assets::ResourcePool::Instance().Push(kTrail, spark, seconds + 0.5f);
}

void WallTntBlocker::OnSparkArrived(int count) {
  --m_sparks;
  ChangeCount(-count);
  if (!m_mono) return;
  m_mono->Play("wall_tnt_collect");
  m_map->Mono()->ShowEffect("WallTNTCollectEffect", m_tntPos);
}

void WallTntBlocker::ChangeCount(int count) {
  m_needCollectCount = std::max(m_needCollectCount + count, 0);
  if (!m_mono) return;
  ShowCount(*m_mono, m_needCollectCount);
  m_mono->ShowPart("Flame", m_needCollectCount == 0);
}

void WallTntBlocker::Explode(std::function<void()> then) {
  auto blast = [this, then = std::move(then)] {
    Blast();
    m_timer.Start(kBlast, then);
  };
  auto begin = [this, blast = std::move(blast)] {
    Level().Stage().PlayOneShot(kSoundDestroy);
    Level().Stage().Vibrate(kVibrateCharge);
    if (m_mono) m_mono->Play("wall_tnt_start");
    m_timer.Start(kExplosion, blast);
  };
  m_timer.StartWhen([this] { return m_sparks == 0; }, std::move(begin));
}

void WallTntBlocker::Blast() {
  Level().Stage().Vibrate(kVibrateExplode);
  if (!m_mono) return;
  After(kUnderTheFlash, [this] {
    if (m_mono) m_mono->SetActive(false);
  });
  TiledMapMono& view = *m_map->Mono();
  for (int col = m_map->BoardLeftCol(); col <= m_map->BoardRightCol(); ++col)
    view.ShowEffect("WallTNTBlockWallDestroy", {float(col) * Tiled::WIDTH, m_tntPos.y});
  view.ShowEffect("WallTNTBlockTNTDestroy", m_tntPos);
  view.PlayShake(true);
}

}  // namespace board
