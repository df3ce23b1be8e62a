/*
 * Keeps how far the clouds of each area have dissolved, and gives it out in two ways: worked out
 * at a single point, and as a picture drawn by a camera of its own. SetMapCloudPoints files the
 * points by area and by cell, closes all areas and builds that camera. Unlocking then only stamps
 * an area with a start time, from which Progress works out a point's share whenever it is asked.
 * Drawing and sampling both go by Progress, so they keep in step without sharing any pixels.
 */
#include "exploration/land/MapCloudMask.h"

#include <algorithm>
#include <cmath>

#include "core/EventDispatcher.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Material.h"
#include "engine/draw/RenderTexture.h"
#include "engine/loop/Time.h"
#include "exploration/FogExplorationEvents.h"
#include "exploration/land/CloudBrush.h"
#include "exploration/land/CloudBrushes.h"
#include "exploration/land/Smooth.h"

namespace exploration {

using engine::Clamp01;
using engine::On;
using engine::Time;
using engine::Vec2;

namespace {

engine::Ref<MapCloudMask> s_cloudMask;

constexpr float kDots = 8;  // a unit
constexpr float kAtOnce = 0.0001f;

// A point with a padding below 0 opens only where the brush is stronger than that, and wholly at twice as much.
float EdgeFactor(float padding, float alpha) {
  constexpr float kNone = 0.001f;
  // With a padding of -0.4, a brush of 0.4 gives 0, one of 0.6 gives 0.5 and one of 0.8 gives 1. A
  // padding near 0 would spoil the division, so it counts as none.
  return std::abs(padding) > kNone ? Clamp01((padding + alpha) / std::abs(padding)) : 1;
}

const std::shared_ptr<engine::Texture>& BrushTexture() {
  // Made at the first call and never freed, so no destructor runs for it at exit.
  static const std::shared_ptr<engine::Texture>& texture = *new auto([] {
    constexpr int kSize = 64;
    engine::Picture picture(kSize, kSize);
    for (int y = 0; y < kSize; ++y) {
      for (int x = 0; x < kSize; ++x) {
        // Takes the middle of a dot into a square from -1 to 1: x = 63 becomes 63.5 / 32 - 1,
        // about 0.98.
        const Vec2 at = Vec2{float(x) + 0.5f, float(y) + 0.5f} / (kSize / 2.0f) - Vec2{1, 1};
        picture.At(x, y) = {255, 255, 255, uint8_t(std::lround(CloudBrush(at.Length()) * 255))};
      }
    }
    return engine::Texture::Create(std::move(picture), engine::Texture::Filter::Linear);
  }());
  return texture;
}

}  // namespace

void CloudBrushes::Draw(engine::DrawList& list) {
  static const engine::Material& material = *new engine::Material("FogBrush");
  std::vector<engine::Vertex> corners;
  for (const auto& [id, area] : mask->m_areas) {
    if (!area.isOpen) continue;
    for (const size_t index : area.points) {
      const PBMapCloudPointData& point = mask->m_points[index];
      const float progress = mask->Progress(point);
      if (progress <= 0) continue;
      const float half = point.Radius / 2;
      corners.resize(corners.size() + 4);
      // The address is taken anew after each resize, which may have moved the corners.
      engine::PlaceQuad(&corners[corners.size() - 4], {},
                        {point.Position.x - half, point.Position.y - half, point.Radius, point.Radius},
                        {0, 0, 1, 1}, engine::Color{1, 1, 1, progress}.Packed());
      // All points go out in one batch, so what differs between them travels with the corners: the
      // padding here, the progress in the colour's alpha.
      for (auto corner = corners.end() - 4; corner != corners.end(); ++corner) corner->more.x = point.Padding;
    }
  }
  if (!corners.empty()) list.AddQuads(corners, *BrushTexture(), &material);
}

MapCloudMask* MapCloudMask::Instance() { return s_cloudMask.Get(); }

void MapCloudMask::OnEnabled() {
  s_cloudMask = this;
  core::EventDispatcher::AddListener(event::OnShowUnlockCloudArea, On<&MapCloudMask::UnlockAreaById>(this));
}
void MapCloudMask::OnDisabled() {
  // Another mask may have been enabled meanwhile and taken the place, which it then keeps.
  if (s_cloudMask.Get() == this) s_cloudMask = nullptr;
  core::EventDispatcher::RemoveListener(event::OnShowUnlockCloudArea,
                                        On<&MapCloudMask::UnlockAreaById>(this));
}
void MapCloudMask::OnDestroyed() {
  if (m_picture && engine::Material::GetGlobalTexture("_FogDissolveMask") == m_picture)
    engine::Material::SetGlobalTexture("_FogDissolveMask", nullptr);
}

void MapCloudMask::SetMapCloudPoints(std::vector<PBMapCloudPointData> points) {
  // Areas and cells hold indices into m_points, so all three must be replaced together.
  m_points = std::move(points);
  m_areas.clear(), m_cells.clear();
  m_widest = 0;
  m_place = {};
  for (size_t i = 0; i < m_points.size(); ++i) {
    const PBMapCloudPointData& point = m_points[i];
    m_areas[point.AreaGroupID].points.push_back(i);
    // Rounded down and not cast, so that x = -0.5 falls into cell -1 and not into cell 0 beside
    // 0.5.
    m_cells[CellOf(int(std::floor(point.Position.x / kCell)), int(std::floor(point.Position.y / kCell)))]
        .push_back(i);
    m_widest = std::max(m_widest, point.Radius);
    const float half = point.Radius / 2;
    m_place = Around(m_place, {point.Position.x - half, point.Position.y - half, point.Radius, point.Radius});
  }
  ResetAllArea();
  MakePicture();
}

void MapCloudMask::ResetAllArea() {
  for (auto& [id, area] : m_areas) area.isOpen = false;
  m_openUntil = 0;
  m_isSettled = false;
  Changed.Notify("Changed");
}

void MapCloudMask::UnlockAreaById(int areaGroupId) { Unlock(areaGroupId, false); }
void MapCloudMask::UnlockAreaByMapInit(const std::vector<int>& areaGroupIds) {
  for (const int id : areaGroupIds) Unlock(id, true);
}

void MapCloudMask::Unlock(int areaGroupId, bool atOnce) {
  const auto area = m_areas.find(areaGroupId);
  // An area that is already open keeps its start time, so a second unlock doesn't make its clouds
  // grow back and open again.
  if (area == m_areas.end() || area->second.isOpen) return;
  float longest = 0.001f;
  for (const size_t index : area->second.points)
    longest = std::max(longest, m_points[index].DissolveDuration);
  area->second.isOpen = true;
  // Dated back by its longest duration, the area has all its points at their end right away. The
  // picture still gets drawn once, because m_isSettled is false.
  area->second.since = Time::Scaled() - (atOnce ? longest : 0);
  m_openUntil = std::max(m_openUntil, area->second.since + longest);
  m_isSettled = false;
  Changed.Notify("Changed");
}

bool MapCloudMask::IsAreaOpen(int areaGroupId) const {
  const auto area = m_areas.find(areaGroupId);
  return area != m_areas.end() && area->second.isOpen;
}

bool MapCloudMask::IsOpening() const { return Time::Scaled() < m_openUntil; }

float MapCloudMask::Progress(const PBMapCloudPointData& point) const {
  // The lookup can't fail for a point from m_points, as SetMapCloudPoints made an entry for the
  // area of each.
  const Area& area = m_areas.at(point.AreaGroupID);
  if (!area.isOpen) return 0;
  if (point.DissolveDuration <= kAtOnce) return 1;
  return Smooth(Clamp01(float(Time::Scaled() - area.since) / point.DissolveDuration));
}

float MapCloudMask::SampleDissolveAtWorldPos(engine::Vec3 worldPos) const {
  if (!m_place.Contains(worldPos.XY())) return 0;
  // A point is filed under the cell of its middle, but its brush reaches half its width further.
  // With a widest of 6 and cells of 2, 3 / 2 is rounded up to 2 cells each way.
  const int reach = int(std::ceil(m_widest / 2 / kCell));
  const int x = int(std::floor(worldPos.x / kCell)), y = int(std::floor(worldPos.y / kCell));
  float closed = 1;
  for (int j = y - reach; j <= y + reach; ++j) {
    for (int i = x - reach; i <= x + reach; ++i) {
      const auto cell = m_cells.find(CellOf(i, j));
      if (cell == m_cells.end()) continue;
      for (const size_t index : cell->second) {
        const PBMapCloudPointData& point = m_points[index];
        const Vec2 away = worldPos.XY() - point.Position.XY();
        const float alpha = CloudBrush(away.Length() / (point.Radius / 2));
        // Multiplies what each point leaves closed, so overlapping brushes strengthen each other
        // softly: two that open 0.5 each leave 0.25, and the result is 0.75.
        if (alpha > 0) closed *= 1 - alpha * EdgeFactor(point.Padding, alpha) * Progress(point);
      }
    }
  }
  return 1 - closed;
}

// ---------------------------------------------------------------- the picture

void MapCloudMask::MakePicture() {
  if (m_lens) m_lens->Destroy();
  m_lens = nullptr;
  // With no points there is no lens, and OnLate then has nothing to do.
  if (m_place.IsEmpty()) return;
  m_picture = engine::RenderTexture::Create(int(m_place.width * kDots), int(m_place.height * kDots));
  engine::Material::SetGlobalTexture("_FogDissolveMask", m_picture);
  m_lens = engine::Node::Create("Lens", &GetNode(), false);
  m_lens->SetLayer(BrushLayer);
  m_lens->SetPosition({m_place.Center(), -10});
  auto* lens = m_lens->Add<engine::Camera>();
  lens->order = -1000;
  lens->cullingMask = 1u << BrushLayer;
  lens->background = {0, 0, 0, 0};
  // The size is half the height seen: a place of 40 by 20 units gets 320 by 160 dots and a size of
  // 10, so the picture covers just that place.
  lens->orthographicSize = m_place.height / 2;
  lens->target = m_picture;
  m_lens->Add<CloudBrushes>()->mask = this;
}

void MapCloudMask::OnLate() {
  if (!m_lens) return;
  const bool isOpening = IsOpening();
  m_lens->SetActive(isOpening || !m_isSettled || m_picture->IsLost());
  // Comes after the lens was switched for this frame: the finished state is still drawn once, and
  // only the next frame puts the lens to rest.
  if (!isOpening && !std::exchange(m_isSettled, true)) Changed.Notify("Changed");
}

void MapCloudMask::Describe(engine::Material& material) const {
  material.SetVector("_FogMask", m_place.x, m_place.y, m_place.width, m_place.height);
}

Vec2 MapCloudMask::ToMask(Vec2 point) const {
  return {(point.x - m_place.x) / m_place.width, (point.y - m_place.y) / m_place.height};
}

}  // namespace exploration
