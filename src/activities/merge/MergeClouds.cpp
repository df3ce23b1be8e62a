#include "activities/merge/MergeClouds.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
#include <vector>

#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/ImageMesh.h"

namespace activities {

using engine::Vec2;

namespace {

const engine::Color kLater = engine::Color::Hex(0xDDE7FD);
constexpr float kPage = 580;  // of the drawing, which shows each piece in its middle
constexpr int kRepeats = 4;   // the bank, after so many cells
constexpr int kLooks = 4;     // of a puff

auto Piece(std::string_view name) {
  return assets::AssetManager::LoadSprite(engine::Format("ui_merge3activity_cloud_{}", name));
}

int Modulo(int value, int by) { return (value % by + by) % by; }

// From 0 to 1; the same each time.
float Chance(const MergeClouds::Cell& cell, int what) {
  const float mixed = std::sin(float(cell.line * 127 + cell.column * 311 + what * 74)) * 4375.5f;
  return mixed - std::floor(mixed);
}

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

engine::Color MergeClouds::TintOf(const Cell& cell) const {
  const auto found = m_regions.find(cell);
  return found != m_regions.end() && found->second == m_next ? engine::Color() : kLater;
}

Vec2 MergeClouds::Drifted(Vec2 at, float phase) const {
  constexpr float kFar = 3;
  phase += m_time;
  return at + Vec2{std::sin(phase), std::cos(phase * 1.3f) / 2} * (kFar * m_wind);
}

bool MergeClouds::IsIn(Bank bank, const Cell& cell) const {
  const auto found = m_regions.find(cell);
  return found != m_regions.end() && (bank == Bank::All || found->second == m_next);
}

// Two for each open side. What lies above comes first.
std::vector<MergeClouds::Puff> MergeClouds::PuffsAround(Bank bank, const std::vector<Cell>& cells) const {
  constexpr Cell kSides[] = {{-1, 0}, {0, -1}, {0, 1}, {1, 0}};
  constexpr float kRadius = 50;
  std::vector<Puff> puffs;
  for (const Cell& cell : cells) {
    const bool isHighest = !IsIn(bank, {cell.line - 1, cell.column});
    int number = 0;
    for (const Cell& side : kSides) {
      const Vec2 out{float(side.column), -float(side.line)}, along{out.y, out.x};
      for (const float half : {-0.25f, 0.25f}) {
        number += 4;
        if (IsIn(bank, {cell.line + side.line, cell.column + side.column})) continue;
        const bool isLarge = (half < 0) == (Chance(side, cell.line * 5 + cell.column) < 0.5f);
        const float size = (isLarge ? 1.12f : 0.93f) + 0.1f * Chance(cell, number);
        const float hangs = (out.y > 0 ? 30 : 24) + 8 * Chance(cell, number + 1);
        const float aside = half + 0.1f * (Chance(cell, number + 2) - 0.5f);
        const float inside = kRadius * size - hangs;
        const Vec2 at = out * (kPitch / 2 - inside) + along * (aside * kPitch);
        puffs.push_back({Drifted(MiddleOf(cell) + at, float(number + 5 * cell.column)), out, size, inside - 6,
                         int(Chance(cell, number + 3) * (kLooks - 0.01f)), isHighest && at.y > 0});
      }
    }
  }
  std::ranges::stable_sort(puffs, std::greater(), [](const Puff& puff) { return puff.middle.y; });
  return puffs;
}

// Within the border's cells it soon melts into the bank. The bank's head is in the light, its foot in the shade.
void MergeClouds::Add(engine::GraphicMesh& mesh, const Puff& puff, const engine::Sprite& look,
                      engine::Color tint) {
  const bool isLow = puff.out.y < 0;
  const engine::Color gone{1, 1, 1, 0}, shade = tint * engine::Color::Hex(0xD9E1FA);
  const engine::Color light = engine::Lerp(tint, engine::Color(), 0.9f);
  if (puff.isLit) tint = engine::Lerp(tint, light, 0.4f);
  const float side = kPage * puff.size, deep = isLow ? 26 : 20;
  const Vec2 across = Vec2{std::abs(puff.out.y), std::abs(puff.out.x)} * (side / 2);
  const auto add = [&](float from, float to) {  // the strip between these distances
    const Vec2 a = puff.out * from, b = puff.out * to;
    const Vec2 low = Vec2{std::min(a.x, b.x), std::min(a.y, b.y)} - across;
    const Vec2 size = Vec2{std::abs(a.x - b.x), std::abs(a.y - b.y)} + across * 2, at = puff.middle + low;
    engine::ImageMesh(mesh, &look, tint.Packed())
        .AddPart({at.x, at.y, size.x, size.y},
                 {low.x / side + 0.5f, low.y / side + 0.5f, size.x / side, size.y / side});
  };
  const size_t first = mesh.vertices.size();
  add(puff.melts, side / 2);
  add(puff.melts - deep, puff.melts);
  for (engine::Vertex& corner : std::span(mesh.vertices).subspan(first)) {
    const float outwards = Dot(corner.position.XY() - puff.middle, puff.out) - puff.melts;
    if (outwards < -1) corner.color = engine::Tinted(corner.color, gone);
    if (outwards > 1 && (isLow || puff.isLit)) corner.color = (isLow ? shade : light).Packed();
  }
}

void MergeClouds::Add(engine::GraphicMesh& mesh, Bank bank) const {
  const auto shadow = Piece("shadow"), inside = Piece("bank");
  std::array<decltype(Piece("")), kLooks> looks;
  for (int look = 0; look < kLooks; ++look) looks[size_t(look)] = Piece(engine::Format("puff{}", look + 1));
  if (!shadow || !inside || !std::ranges::all_of(looks, [](const auto& look) { return bool(look); })) return;

  const engine::Color tint = bank == Bank::Next ? *color : kLater;
  std::vector<Cell> cells;
  for (const auto& [cell, region] : m_regions)
    if ((region == m_next) == (bank == Bank::Next)) cells.push_back(cell);
  // So many cells of a piece, side by side; both places are the middle of the first, the second one on the drawing.
  const auto add = [&](const engine::Sprite& piece, Vec2 at, Vec2 from, int count = 1) {
    const Vec2 low = at - Vec2{kPitch, kPitch} / 2, part = (from - Vec2{kPitch, kPitch} / 2) / kPage;
    const float wide = kPitch * float(count);
    engine::ImageMesh(mesh, &piece, tint.Packed())
        .AddPart({low.x, low.y, wide, kPitch}, {part.x + 0.5f, part.y + 0.5f, wide / kPage, kPitch / kPage});
  };
  constexpr Cell kWhereShadowFalls[] = {{1, -1}, {1, 0}, {1, 1}, {0, 1}};
  for (const Cell& cell : cells) {
    for (const Cell& aside : kWhereShadowFalls) {
      const Vec2 away = Vec2{float(aside.column), -float(aside.line)} * kPitch;
      if (!IsIn(bank, {cell.line + aside.line, cell.column + aside.column}))
        add(*shadow, Drifted(MiddleOf(cell)) + away, away);
    }
  }
  // In large pieces: few of them hide all that lies below.
  for (size_t i = 0, count = 0; i < cells.size(); i += count) {
    const Cell& cell = cells[i];
    const int column = Modulo(cell.column, kRepeats);
    const auto isNext = [&](int away) {
      return i + size_t(away) < cells.size() && column + away < kRepeats &&
             cells[i + size_t(away)] == Cell{cell.line, cell.column + away};
    };
    for (count = 1; isNext(int(count));) ++count;
    const Vec2 part{float(column), float(Modulo(-cell.line, kRepeats))};
    constexpr float kFirst = (1 - kRepeats) / 2.0f;
    add(*inside, Drifted(MiddleOf(cell)), (part + Vec2{kFirst, kFirst}) * kPitch, int(count));
  }
  for (const Puff& puff : PuffsAround(bank, cells)) Add(mesh, puff, *looks[size_t(puff.look)], tint);
}

void MergeClouds::FillMesh(engine::GraphicMesh& mesh) {
  for (const Bank bank : {Bank::All, Bank::Next}) Add(mesh, bank);
}

}  // namespace activities
