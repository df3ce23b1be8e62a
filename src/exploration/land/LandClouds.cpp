#include "exploration/land/LandClouds.h"

#include "engine/draw/DrawList.h"

#include <algorithm>
#include <random>

namespace exploration {

using engine::Vec2;

namespace {

constexpr float kBeyond = 16;  // units around the land: as far as the camera ever sees
constexpr float kStep = 0.5f;
constexpr float kLargest = 1.55f;
constexpr float kLargeOnes = 0.21f;  // of all places

// The areas around a place, its own first.
std::vector<int> AreasAround(const LandPlan& plan, Vec2 at) {
  std::vector<int> areas{plan.AreaAt(at)};
  for (int y = -1; y <= 1; ++y) {
    for (int x = -1; x <= 1; ++x) {
      const int area = plan.AreaAt(at + Vec2{float(x), float(y)} * 0.8f);
      if (std::ranges::find(areas, area) == areas.end()) areas.push_back(area);
    }
  }
  return areas;
}

}  // namespace

void LandClouds::Show(int mapId, const MapCloudMask& mask) {
  const LandPlan& plan = LandPlan::Of(mapId);
  if (plan.IsEmpty()) return;
  m_mask = &mask;
  m_material = std::make_shared<engine::Material>("FogPuff");
  m_base = std::make_shared<engine::Material>("FogCloudBase");
  mask.Describe(*m_base);
  std::minstd_rand random(7);
  std::uniform_real_distribution<float> any;
  for (float y = float(plan.Height) + kBeyond; y > -kBeyond; y -= kStep) {
    for (float x = -kBeyond; x < float(plan.Width) + kBeyond; x += kStep) {
      const Vec2 at{x + any(random) * kStep, y + any(random) * kStep};
      const float size = any(random), chance = any(random), drift = any(random);
      const bool isOutside =
          at.x < -1 || at.y < -1 || at.x > float(plan.Width) + 1 || at.y > float(plan.Height) + 1;
      std::vector<int> areas = isOutside ? std::vector<int>{} : AreasAround(plan, at);
      const bool isLarge = chance < kLargeOnes;
      if (!isLarge && areas.size() < 2) continue;
      m_puffs.push_back({at, isLarge ? 1.05f + (kLargest - 1.05f) * size : 0.55f + 0.45f * size, drift,
                         mask.ToMask(at), isLarge ? std::vector<int>{} : std::move(areas)});
    }
  }
  std::ranges::stable_sort(m_puffs, std::greater(), [](const Puff& puff) { return puff.middle.y; });
  Refresh();
}

void LandClouds::Refresh() {
  if (!m_mask) return;
  const float gone = m_mask->IsOpening() ? 0.9f : 0.5f;  // none stays half seen
  m_left.clear();
  const auto isOpen = [this](int area) { return m_mask->IsAreaOpen(area); };
  for (const Puff& puff : m_puffs) {
    const bool isNeeded = puff.edgeOf.empty() || std::ranges::any_of(puff.edgeOf, isOpen);
    if (isNeeded && m_mask->SampleDissolveAtWorldPos(puff.middle) < gone) m_left.push_back(&puff);
  }
}

engine::Rect LandClouds::Bounds() const {
  constexpr float kFar = 1000;
  return {-kFar, -kFar, 2 * kFar, 2 * kFar};
}

void LandClouds::Draw(engine::DrawList& list) {
  if (!m_base) return;
  const engine::Rect& view = list.View();
  m_corners.resize(4);
  engine::PlaceQuad(m_corners.data(), {}, view, {0, 0, 1, 1}, 0xFFFFFFFF);
  for (engine::Vertex& corner : m_corners) corner.more = corner.position.XY();
  list.AddQuads(m_corners, *engine::Texture::White(), m_base.get());
  m_corners.clear();
  const auto first = std::ranges::lower_bound(m_left, view.Top() + kLargest, std::greater(),
                                              [](const Puff* puff) { return puff->middle.y; });
  for (auto each = first; each != m_left.end() && (*each)->middle.y > view.y - kLargest; ++each) {
    const Puff* puff = *each;
    const engine::Rect place{puff->middle.x - puff->radius, puff->middle.y - puff->radius, 2 * puff->radius,
                             2 * puff->radius};
    if (place.Right() < view.x || place.x > view.Right()) continue;
    m_corners.resize(m_corners.size() + 4);
    engine::Vertex* corners = &m_corners[m_corners.size() - 4];
    engine::PlaceQuad(corners, {}, place, {0, 0, 1, 1}, engine::Color{puff->drift, 1, 1, 1}.Packed());
    for (int i = 0; i < 4; ++i) corners[i].more = puff->inMask;
  }
  if (!m_corners.empty()) list.AddQuads(m_corners, *engine::Texture::White(), m_material.get());
}

}  // namespace exploration
