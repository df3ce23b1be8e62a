#include "activities/merge/MergeClouds.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/ImageMesh.h"

namespace activities {

using engine::Vec2;

namespace {

const engine::Color kLater = engine::Color::Hex(0xD0DDF9);

int Modulo(int value, int by) { return (value % by + by) % by; }

}  // namespace

void MergeClouds::Show(Regions regions, Vec2 first) {
  constexpr float kBrightens = 0.5f;  // seconds
  int next = 0;
  for (const auto& [_, region] : regions) next = next == 0 ? region : std::min(next, region);
  if (const int last = std::exchange(m_next, next); last > 0 && last < next) {
    color = kLater;
    engine::TweenColor(&GetNode(), engine::Color(), kBrightens);
  }
  m_regions = std::move(regions);
  m_first = first;
  SetDirty();
}

void MergeClouds::Drift(float time, float wind) {
  m_time = time, m_wind = wind;
  SetDirty();
}

bool MergeClouds::HasShadow(const Cell& cell) const {
  constexpr Cell kWhereItFalls[] = {{1, 0}, {0, 1}, {1, 1}};
  return std::ranges::any_of(kWhereItFalls, [&](const Cell& aside) {
    const auto beside = m_regions.find({cell.line + aside.line, cell.column + aside.column});
    return beside == m_regions.end() || beside->second > m_regions.at(cell);
  });
}

void MergeClouds::Add(engine::GraphicMesh& mesh, std::string_view piece, const Cell& cell, Vec2 moved) const {
  constexpr float kSize = 240;  // of all pieces, around the cell's middle
  const auto sprite = assets::AssetManager::LoadSprite(engine::Format("ui_merge3activity_cloud_{}", piece));
  const Vec2 middle = m_first + Vec2{float(cell.column), -float(cell.line)} * kPitch + moved;
  const engine::Color tint = m_regions.at(cell) == m_next ? *color : kLater;
  if (sprite)
    engine::ImageMesh(mesh, sprite.get(), tint.Packed())
        .AddPart({middle.x - kSize / 2, middle.y - kSize / 2, kSize, kSize}, {0, 0, 1, 1});
}

// They repeat every three cells, and every second line.
void MergeClouds::AddHeap(engine::GraphicMesh& mesh, const Cell& cell) const {
  constexpr float kFar = 5;
  const float phase = m_time + float(3 * cell.line + 5 * cell.column);
  Add(mesh, std::to_string(Modulo(cell.line, 2) * 3 + Modulo(cell.column, 3) + 1), cell,
      Vec2{std::sin(phase), std::cos(phase * 1.3f) / 2} * (kFar * m_wind));
}

// The later a region, the farther behind; and in each, every second heap lies before those around it.
void MergeClouds::FillMesh(engine::GraphicMesh& mesh) {
  std::set<int, std::greater<>> regions;
  for (const auto& [_, region] : m_regions) regions.insert(region);
  for (const int region : regions) {
    const auto forEach = [&](auto&& add) {
      for (const auto& [cell, itsRegion] : m_regions)
        if (itsRegion == region) add(cell);
    };
    forEach([&](const Cell& cell) {
      if (HasShadow(cell)) Add(mesh, "shadow", cell);
    });
    for (const int layer : {0, 1}) {
      forEach([&](const Cell& cell) {
        if (Modulo(cell.line + cell.column, 2) == layer) AddHeap(mesh, cell);
      });
    }
  }
}

}  // namespace activities
