/*
 * Plays one level at a time. StartLevel makes a new field with its own space, has the loader fill
 * it and readies the cannon; from then on OnFixed compares the counts of things and flying balls
 * and tells the page when the level is won, lost, stuck or at rest. Those counts are shared by the
 * whole program, not kept for each field. The cannon outlives the field, so each new space has to
 * be handed to it. A level in play can be captured as level data, which StartLevel takes again.
 */
#include "events/knockball/game/KnockBallMapRoot.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/content/Template.h"
#include "engine/loop/Time.h"
#include "events/knockball/game/KnockBallBlockPanel.h"
#include "events/knockball/game/KnockBallCannonBall.h"
#include "events/knockball/game/KnockBallItem.h"
#include "events/knockball/game/KnockBallItemConfig.h"

namespace events {

using engine::Node;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr const char* kField = "KnockBallField";
constexpr const char* kCannon = "KnockBallCannon";
constexpr float GroundProbeHeight = 500;  // metres
constexpr float kWholeScale = 0.01f;      // how near to 1 a table stands still

}  // namespace

// ---------------------------------------------------------------- a level begins

void KnockBallMapRoot::RenewField() {
  // Pooled nodes must leave the field before it is destroyed, or they would be destroyed with it.
  m_loader.Clear();
  if (m_field) m_field->DestroyNow();
  m_field = engine::Instantiate(kField, &GetNode());
  m_space = m_field ? m_field->Get<engine::Space>() : nullptr;
  if (!m_space) return KnockBallItemConfig::Assert("the field has no space");
  // Splinters pass through things, balls and each other, so they can't change how a level falls.
  for (const int layer : {KnockBallThings, KnockBallBalls, KnockBallSplinters})
    m_space->SetMeet(KnockBallSplinters, layer, false);
  if (m_cannon) m_cannon->SetSpace(m_space.Get());
}

void KnockBallMapRoot::StartLevel(KnockBallLevelData level) {
  // It stays Idle until all is built, so a field without a space or a level without things is
  // never judged as won or lost.
  m_state = GameState::Idle;
  RenewField();
  if (!m_space) return;
  m_loader.Build(std::move(level), *m_field);
  MeasureFallOut();
  EnsureCannon();
  if (m_cannon) {
    m_cannon->ammoProvider = ammoProvider;
    m_cannon->SetBalls(Level().expectedBalls);
    // Without tables the distance is 0, and the cannon keeps the aim it had.
    if (const float farthest = FarthestPanelDistance(m_cannon->GetNode().Position()); farthest > 0)
      m_cannon->SetAimDistance(farthest);
  }
  m_remainingItems = KnockBallItem::AliveCount;
  m_noBallsTimer = 0;
  // The first rest is told without a shot: once the tables have come and all lies still.
  m_isRestDue = true;
  if (m_remainingItems > 0) {
    m_state = GameState::Playing;
  } else {
    KnockBallItemConfig::Assert(
        engine::Format("level contains no items, play not started (data items {}, spawned 0, panels {})",
                       Level().CountItems(), m_loader.Panels().size()));
  }
}

void KnockBallMapRoot::MeasureFallOut() {
  // The ray starts 500 metres above the field and ends 500 below it. With the last hit at a height
  // of 0 and a depth of 1.5, the limit is -1.5. Without a hit it is minus infinity, and no height
  // lies below that.
  const Vec3 above = m_field->Position() + Vec3(0, GroundProbeHeight, 0);
  const auto hits = Space().Ray(above, {0, -2 * GroundProbeHeight, 0}, 1u << KnockGround);
  KnockBallItem::FallOutY =
      hits.empty() ? -std::numeric_limits<float>::infinity() : hits.back().point.y - fallOutDepth;
}

void KnockBallMapRoot::EnsureCannon() {
  // A second call changes nothing, so the page may ask for the cannon before a level starts. The
  // space may still be null then; RenewField hands it over later.
  if (m_cannon) return;
  Node* node = KnockBallItemConfig::Spawn(kCannon, cannonSpawnPoint.Get());
  m_cannon = node ? node->Get<KnockBallCannon>() : nullptr;
  if (!m_cannon) return KnockBallItemConfig::Despawn(kCannon, node);
  node->SetLocalPosition({});
  node->SetLocalRotation({});
  m_cannon->SetExternalView(viewCamera.Get());
  m_cannon->SetSpace(m_space.Get());
  // Before a level it has no balls. StartLevel is Idle here too, but sets the level's own number
  // right afterwards.
  if (m_state == GameState::Idle) m_cannon->SetBalls(0);
}

void KnockBallMapRoot::AddCannonBalls(int count) {
  if (m_cannon) m_cannon->AddBalls(count);
}

float KnockBallMapRoot::FarthestPanelDistance(Vec3 from) const {
  float farthest = 0;
  for (const auto& panel : m_loader.Panels())
    farthest = std::max(farthest, Distance(from, panel->GetNode().Position()));
  return farthest;
}

// ---------------------------------------------------------------- how near the eye comes

// The widest table fills most of the picture, as far as cannon and towers stay in sight.
float KnockBallMapRoot::ClosestView() const {
  constexpr float kWidth = 0.9f, kHeight = 0.9f;   // of the picture
  constexpr float kCannon = 1.1f, kThing = 0.35f;  // metres from the middle to the side, or to the top
  float width = 0, height = 0;
  // Across the picture uv.x goes from 0 to 1, so the width is 0 in the middle and 1 at either
  // edge. The height counts from the bottom.
  const auto see = [&](Vec3 place) {
    const Vec3 uv = viewCamera->ToViewport(place);
    width = std::max(width, std::abs(uv.x * 2 - 1));
    height = std::max(height, uv.y);
  };
  const Vec3 field = m_field->Position();
  for (const float side : {-1.f, 1.f}) {
    if (m_cannon) see(m_cannon->GetNode().Position() + Vec3(kCannon * side, 0, 0));
    for (const KnockBallPanelData& table : Level().panels) {
      // Sliding tables are measured at both ends of their way, so that they don't leave the
      // picture later.
      const Vec3 place = field + table.position + Vec3(side * table.moveXOffset, table.moveYOffset, 0);
      // A turning table is measured at a yaw of 0, so a resumed level, which begins at the yaw it
      // had reached, is seen from as near as a fresh one.
      const engine::Quat turn = engine::Quat::Euler({0, table.rotateSpeed != 0 ? 0 : table.yaw, 0});
      for (const float edge : {-0.5f, 0.5f})
        see(place + turn * Vec3(side * table.length / 2, table.height, table.width * edge));
      for (const KnockBallPanelItemData& thing : table.items)
        see(place + turn * thing.position + Vec3(0, kThing, 0));
    }
  }
  // All was measured at the present zoom, so the result is a factor on it. At a zoom of 1.2 with
  // width 0.6 and height 0.45 the factors are 1.5 and 2; the smaller one wins and gives 1.8. It
  // never goes below 1.
  return std::max(1.f, viewCamera->zoom * std::min(kWidth / width, kHeight / height));
}

void KnockBallMapRoot::ComeNearer() {
  constexpr float kShare = 0.07f, kThere = 0.002f;  // of the way, in a step
  if (!viewCamera || !m_field || Level().panels.empty()) return;
  const float way = ClosestView() - viewCamera->zoom;
  // Each step takes 7 hundredths of what is left: of 0.5 first 0.035, then less. Below 0.002 it
  // takes the rest at once, as it would otherwise never quite arrive.
  viewCamera->zoom += std::abs(way) < kThere ? way : way * kShare;
}

// ---------------------------------------------------------------- it is played

bool KnockBallMapRoot::IsAnythingMoving() const {
  const auto items = m_field->AllInChildren<KnockBallItem>();
  return std::ranges::any_of(items, [](const KnockBallItem* item) { return item->IsPhysicsActive(); });
}

void KnockBallMapRoot::OnFixed() {
  // The view moves in every state, also when the level is over.
  ComeNearer();
  if (m_state != GameState::Playing) return;
  // Winning is checked before the balls, so a last ball that clears the tables wins.
  m_remainingItems = KnockBallItem::AliveCount;
  if (m_remainingItems < 1) {
    m_state = GameState::Won;
    return onWin.Notify("a knock ball level was won");
  }
  // Any ball in flight makes a new rest due, and telling it clears the flag. So onRest comes once
  // after the shots have settled, not in every step.
  m_isRestDue |= KnockBallCannonBall::FlyingCount > 0;
  if (m_isRestDue && KnockBallCannonBall::FlyingCount == 0 && AreTablesThere() && !IsAnythingMoving()) {
    m_isRestDue = false;
    onRest.Notify("a knock ball level rests");
  }
  // Balls or movement start the wait afresh, so the delay has to pass in one piece.
  if (!m_cannon || m_cannon->Balls() > 0 || IsAnythingMoving()) {
    m_noBallsTimer = 0;
    return;
  }
  // True if the delay had already passed before this step, so onStuck is told once for each wait.
  // With a delay of 2 and steps of 0.5, the step from 1.5 to 2 tells it and the one from 2 to 2.5
  // doesn't.
  const bool isKnown = m_noBallsTimer >= loseCheckDelay;
  m_noBallsTimer += engine::Time::StepLength();
  if (m_noBallsTimer < loseCheckDelay) return;
  if (loseEnabled) {
    m_state = GameState::Lost;
    onLose.Notify("a knock ball level was lost");
  } else if (!isKnown) {
    onStuck.Notify("a knock ball level waits for balls");
  }
}

void KnockBallMapRoot::FreezeLevelPhysics() {
  if (!m_field) return;
  for (auto* item : m_field->AllInChildren<KnockBallItem>(true)) item->ResetForReuse();
  for (auto* body : m_field->AllInChildren<engine::Body>(true)) body->SetFrozen(true);
}

void KnockBallMapRoot::Shutdown() {
  m_loader.Clear();
  if (m_field) m_field->DestroyNow();
  // What the page lent to the cannon is taken off before it goes into the pool, or its next user
  // would find it there.
  if (m_cannon) {
    m_cannon->BallCountTMP = nullptr;
    m_cannon->ammoProvider = nullptr;
    KnockBallItemConfig::Despawn(kCannon, &m_cannon->GetNode());
    m_cannon = nullptr;
  }
  ammoProvider = nullptr;
  // Whoever wants to wait for balls must switch this off again after a shutdown.
  loseEnabled = true;
  m_state = GameState::Idle;
  m_remainingItems = 0;
}

// ---------------------------------------------------------------- to go on later

bool KnockBallMapRoot::AreTablesThere() const {
  const auto& panels = m_loader.Panels();
  // A table that failed to spawn makes this false for the whole level: no rest is told and no
  // snapshot taken. A table at 0.98 on each axis is about 0.035 away from full size, so it still
  // counts as coming.
  return panels.size() == Level().panels.size() && std::ranges::all_of(panels, [](const auto& panel) {
           return panel && Distance(panel->GetNode().LocalScale(), {1, 1, 1}) <= kWholeScale;
         });
}

std::optional<KnockBallLevelData> KnockBallMapRoot::CaptureResumeSnapshot() const {
  const auto& panels = m_loader.Panels();
  if (m_state != GameState::Playing || !AreTablesThere()) return {};
  // The copy keeps sizes and obstacles as the level has them; yaw, motion and things of the tables
  // are overwritten. AreTablesThere has made sure that both lists match place by place.
  KnockBallLevelData now = Level();
  for (size_t i = 0; i < panels.size(); ++i) {
    const auto& panel = panels[i];
    now.panels[i].yaw = panel->GetNode().LocalRotation().ToEuler().y;
    now.panels[i].items.clear();
    KnockBallPanelMotion::SaveTo(*panel, now.panels[i]);
  }
  for (const KnockBallItem* item : m_field->AllInChildren<KnockBallItem>()) {
    const Node& node = item->GetNode();
    // It is already lost, though not yet taken away, and must not come back on resuming.
    if (node.Position().y < KnockBallItem::FallOutY) continue;
    // None for what lies on an obstacle: it falls then.
    const auto* own = node.GetInParent<KnockBallBlockPanel>();
    const auto at = std::ranges::find_if(panels, [&](const auto& panel) { return panel.Get() == own; });
    // What belongs to no table is stored with the first one, in that table's space.
    const size_t place = at == panels.end() ? 0 : size_t(at - panels.begin());
    const Node& panel = panels[place]->GetNode();
    KnockBallPanelItemData& data = now.panels[place].items.emplace_back();
    data.itemId = item->ItemId();
    data.position = panel.ToLocal(node.Position());
    // The table's own turn is taken out: a thing at a yaw of 120 on a table at 90 is stored with
    // 30.
    data.rotation = panel.Rotation().Inverse() * node.Rotation();
    data.scale = node.LocalScale();
    data.physicsActive = item->IsPhysicsActive() || at == panels.end();
    if (KnockBallLoader::IsFinite(data.position) && KnockBallLoader::IsFinite(data.scale)) continue;
    KnockBallItemConfig::Assert("non-finite item pose in resume snapshot, skipped (item=" + node.Name() +
                                ")");
    // One bad pose gives up the whole snapshot, where the loader would leave out the one thing: a
    // level with a thing missing would be easier.
    return {};
  }
  // StartLevel wouldn't play a level without things.
  if (now.CountItems() == 0) return {};
  return now;
}

// ---------------------------------------------------------------- tables come and go

float KnockBallMapRoot::PlayPanelsEnterAnim() {
  float longest = 0;
  // The tables grow at the same time, so the longest time is the one to wait for, not the sum.
  for (const auto& panel : m_loader.Panels()) longest = std::max(longest, panel->PlayScaleIn());
  return longest;
}
float KnockBallMapRoot::PlayPanelsExitAnim() {
  // Things must be still before the tables shrink away beneath them.
  FreezeLevelPhysics();
  float longest = 0;
  for (const auto& panel : m_loader.Panels()) longest = std::max(longest, panel->PlayScaleOut());
  return longest;
}

// ---------------------------------------------------------------- points of the picture

std::optional<float> KnockBallMapRoot::LowestPanelAimUvY() const {
  std::optional<float> lowest;
  if (!viewCamera) return lowest;
  for (const auto& panel : m_loader.Panels()) {
    for (const float x : {-0.5f, 0.5f}) {
      for (const float z : {-0.5f, 0.5f}) {
        // The lower corners count, so the edge of the board belongs to the table as well.
        const Vec3 corner(panel->length * x, -panel->PanelThickness(), panel->width * z);
        const Vec3 uv = viewCamera->ToViewport(panel->Surface().ToWorld(corner));
        // A corner behind the camera has no useful place in the picture. The first one in front is
        // compared with itself and so becomes the lowest.
        if (uv.z > 0) lowest = std::min(lowest.value_or(uv.y), uv.y);
      }
    }
  }
  return lowest;
}

std::optional<Vec2> KnockBallMapRoot::LowestPanelSurfaceUv() const {
  std::optional<Vec2> lowest;
  if (!viewCamera) return lowest;
  for (const auto& panel : m_loader.Panels()) {
    const Vec3 uv = viewCamera->ToViewport(panel->Surface().Position());
    if (uv.z > 0 && (!lowest || uv.y < lowest->y)) lowest = uv.XY();
  }
  return lowest;
}

std::optional<Vec2> KnockBallMapRoot::CannonBallCountUv() const {
  if (!viewCamera || !m_cannon || !m_cannon->countPlace) return {};
  // A place at 0.95 is drawn at 0.88; the height is left alone.
  constexpr float kCrate = 0.88f;  // it stays on the page
  const Vec3 uv = viewCamera->ToViewport(m_cannon->countPlace->Position());
  return uv.z > 0 ? std::optional(Vec2(std::min(uv.x, kCrate), uv.y)) : std::nullopt;
}

}  // namespace events
