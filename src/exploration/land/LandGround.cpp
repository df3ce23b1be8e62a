/*
 * Draws the ground as quads of one material and keeps the scenery as sprite nodes below its own
 * node. Show loads the pictures, makes the material and places the scenery; until it has
 * succeeded, Draw and SetClock do nothing. Later RefreshScenery switches the nodes by open areas
 * and cloud mask, OnLate fades what hides the explorer, and Draw fills the strips that the clouds
 * leave in sight, or the whole view if no clouds were given.
 */
#include "exploration/land/LandGround.h"

#include <algorithm>

#include "app/device/QualitySettingManager.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "engine/draw/DrawList.h"
#include "engine/loop/Time.h"
#include "exploration/land/FogExplorationTopCloudAlphaAsset.h"
#include "exploration/land/LandNoise.h"
#include "exploration/land/LandOrder.h"
#include "exploration/land/RoleManager.h"

namespace exploration {

using engine::Node;
using engine::Texture;
using engine::Vec2;

void LandGround::Show(int mapId, const MapCloudMask& clouds, const LandRecords& records) {
  const LandPlan& plan = LandPlan::Of(mapId);
  const auto picture = [mapId](const char* what) {
    return engine::Load<engine::Picture>(engine::Format("FogExplorationMap_{}_{}", mapId, what));
  };
  const auto ground = picture("Ground"), lawn = picture("Lawn");
  // Nothing has been changed yet at this point, so a plan or picture that is missing leaves the
  // ground as it was.
  if (plan.IsEmpty() || !ground || !lawn) return;
  m_records = &records;
  m_mask = &clouds;
  const bool isWeak = app::QualitySettingManager::Instance().IsAssetLow();
  m_material = std::make_shared<engine::Material>(isWeak ? "FogGroundPlain" : "FogGround");
  m_material->SetTexture("_Ground", Texture::Create(*ground, Texture::Filter::Linear));
  m_material->SetTexture("_Lawn", Texture::Create(*lawn, Texture::Filter::Linear));
  m_material->SetTexture("_Noise", LandNoise());
  m_material->SetVector("_Size", float(plan.Width), float(plan.Height));
  clouds.Describe(*m_material);
  for (const LandScenery& each : plan.Scenery) AddScenery(each, plan);
  RefreshScenery();
}

engine::SpriteRenderer* LandGround::AddPicture(const LandScenery& scenery) {
  Node* node = Node::Create(scenery.Sprite, &GetNode(), false);
  node->SetLocalPosition(scenery.Position);
  auto* renderer = node->Add<engine::SpriteRenderer>();
  renderer->sprite = assets::AssetManager::LoadSprite(scenery.Sprite);
  renderer->flipX = scenery.IsMirrored;
  return renderer;
}

void LandGround::AddScenery(const LandScenery& scenery, const LandPlan& plan) {
  engine::SpriteRenderer* picture = AddPicture(scenery);
  // A foot at y = 3 gets order -300, one at y = 1 gets -100 and is drawn over it. What lies flat
  // gets -25000, below the -20000 where feet end.
  picture->sortingOrder = scenery.LiesOnGround ? kOrderOfGround : OrderOfFeet(scenery.Position.y);
  Node* top = nullptr;
  // The same picture a second time, in a node of its own, so that it can be switched apart from
  // the one below the clouds.
  if (scenery.PeeksOut) {
    engine::SpriteRenderer* above = AddPicture(scenery);
    above->sortingOrder = kOrderAboveClouds;
    top = &above->GetNode();
    auto* sinks = top->Add<FogExplorationTopCloudAlphaAsset>();
    sinks->bottomFadeStart = 0.4f, sinks->bottomFadeEnd = 0.56f;
  }
  std::vector<int> areas;
  constexpr float kPeepsOut = 1.6f;
  // Twelve points around the foot, from 1.6 below it to 3.2 above, as a picture rises from its
  // foot. Each area met is kept once.
  for (const float x : {-kPeepsOut, 0.0f, kPeepsOut}) {
    for (const float y : {-kPeepsOut, 0.0f, kPeepsOut, 2 * kPeepsOut}) {
      const int area = plan.AreaAt(scenery.Position.XY() + Vec2{x, y});
      if (std::ranges::find(areas, area) == areas.end()) areas.push_back(area);
    }
  }
  m_scenery.push_back({&picture->GetNode(), std::move(areas), top});
}

void LandGround::RefreshScenery() {
  for (const Scenery& each : m_scenery) {
    // One open area among those around is enough, so scenery near a border is there before its own
    // area opens.
    each.node->SetActive(
        std::ranges::any_of(each.areas, [this](int area) { return m_records->IsCloudAreaUnlocked(area); }));
    if (each.top) each.top->SetActive(AreCloudsAround(*each.top));
  }
}

// At its foot, or behind its upper part.
bool LandGround::AreCloudsAround(const Node& thing) const {
  constexpr float kUpperPart = 0.7f, kGone = 0.5f;
  const auto& sprite = thing.Get<engine::SpriteRenderer>()->sprite;
  // A sprite drawn up to 4 above its foot is tested at 2.8. Without a sprite both samples fall on
  // the foot.
  const engine::Vec3 foot = thing.Position(), up{0, sprite ? sprite->DrawnBounds().Top() * kUpperPart : 0};
  return m_mask->SampleDissolveAtWorldPos(foot) < kGone ||
         m_mask->SampleDissolveAtWorldPos(foot + up) < kGone;
}

void LandGround::OnLate() {
  constexpr float kSeenThrough = 0.45f, kFade = 3;  // a second
  const RoleManager* roles = RoleManager::Instance();
  const IRoleBase* explorer = roles ? roles->CurrentRole() : nullptr;
  if (!explorer) return;
  const engine::Rect body = explorer->Bounds();
  const Vec2 head{body.Center().x, body.Top()};
  const float step = kFade * engine::Time::Delta();
  for (const Scenery& each : m_scenery) {
    auto* picture = each.node->Get<engine::SpriteRenderer>();
    // The top of her body as seen from the picture's foot, since the sprite's bounds are relative
    // to that. For a mirrored picture the point is mirrored instead of the bounds.
    Vec2 at = head - each.node->Position().XY();
    if (picture->flipX) at.x = -at.x;
    // A higher order than hers means that it is drawn over her. What lies on the ground never
    // passes this test, as her order is at least -20000.
    const bool hidesHer = picture->sortingOrder > OrderOfFeet(body.y) && picture->sprite &&
                          picture->sprite->DrawnBounds().Contains(at);
    float& alpha = picture->color.a;
    // Moves by 3 a second and stops at the limits: from 1 down to 0.45 takes about 0.18 seconds,
    // and as long back.
    alpha = hidesHer ? std::max(alpha - step, kSeenThrough) : std::min(alpha + step, 1.0f);
  }
}

void LandGround::SetClock(float seconds) {
  if (m_material) m_material->SetNumber("_Clock", seconds);
}

engine::Rect LandGround::Bounds() const {
  // A fixed square of 2000 around the origin, whatever the land's size; Draw itself cuts the
  // strips to the view.
  constexpr float kFar = 1000;
  return {-kFar, -kFar, 2 * kFar, 2 * kFar};
}

void LandGround::Draw(engine::DrawList& list) {
  if (!m_material) return;
  m_corners.clear();
  // A named vector, so that both branches below are of one kind and the loop copies neither.
  const std::vector<engine::Rect> all{list.View()};
  for (const engine::Rect& strip : m_clouds ? m_clouds->GroundInSight() : all) {
    const engine::Rect seen = Common(strip, list.View());
    if (seen.IsEmpty()) continue;
    m_corners.resize(m_corners.size() + 4);
    engine::PlaceQuad(&m_corners[m_corners.size() - 4], {}, seen, {0, 0, 1, 1}, 0xFFFFFFFF);
  }
  // Texture coordinates run from 0 to 1 in each strip, whatever its size, so the place on the land
  // is passed on separately.
  for (engine::Vertex& corner : m_corners) corner.more = corner.position.XY();
  list.AddQuads(m_corners, *Texture::White(), m_material.get());
}

}  // namespace exploration
