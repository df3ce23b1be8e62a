#include "activities/merge/MergeClouds.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>
#include <span>
#include <vector>

#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "engine/ui/ImageMesh.h"

namespace activities {

using engine::Vec2;

namespace {

const engine::Color kLater = engine::Color::Hex(0xE4EBFE);
constexpr float kPage = 580;  // of the drawing, which shows each piece in its middle
constexpr int kRepeats = 4;   // the bank, after so many cells
constexpr int kLooks = 4;     // of a puff
constexpr float kMelts = 36;  // so far from its border the bank is solid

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

bool MergeClouds::StandsOut(Bank bank, const Cell& cell) const {
  const auto isThere = [&](int line, int column) {
    return IsIn(bank, {cell.line + line, cell.column + column});
  };
  return isThere(0, -1) + isThere(0, 1) + isThere(-1, 0) + isThere(1, 0) <= 1;
}

// A large one in the middle of each open side, and one where two sides meet. What lies above comes first.
std::vector<MergeClouds::Puff> MergeClouds::PuffsAround(Bank bank, const std::vector<Cell>& cells) const {
  constexpr Cell kSides[] = {{-1, 0}, {0, -1}, {0, 1}, {1, 0}};
  constexpr float kRadius = 60, kHalf = kPitch / 2;
  std::vector<Puff> puffs;
  const auto add = [&](Vec2 at, float size, const Cell& cell, int number) {
    const int look = int(Chance(cell, number) * (kLooks - 0.01f));
    puffs.push_back({Drifted(at, float(number + 5 * cell.column)), size, look});
  };
  std::set<Cell> corners;  // each by the cell to its lower right
  for (const Cell& cell : cells) {
    for (const int line : {0, 1})
      for (const int column : {0, 1}) corners.insert({cell.line + line, cell.column + column});
    if (StandsOut(bank, cell)) {
      add(MiddleOf(cell) + Vec2{2, 12}, 1.14f, cell, 1);
      add(MiddleOf(cell) + Vec2{-36, -20}, 0.84f, cell, 2);
      add(MiddleOf(cell) + Vec2{32, -24}, 0.96f, cell, 3);
      continue;
    }
    int number = 0;
    for (const Cell& side : kSides) {
      ++number;
      if (IsIn(bank, {cell.line + side.line, cell.column + side.column})) continue;
      const Vec2 out{float(side.column), -float(side.line)}, along{out.y, out.x};
      const float size = 0.96f + 0.2f * Chance(cell, number);
      const float hangs = 27 + 9 * Chance(cell, number + 7);
      const float inside = kRadius * size - hangs, aside = 16 * (Chance(cell, number + 13) - 0.5f);
      add(MiddleOf(cell) + out * (kHalf - inside) + along * aside, size, cell, number);
    }
  }
  for (const Cell& corner : corners) {
    Vec2 inwards;
    int around = 0;
    bool isOfSmall = false;
    for (const int line : {-1, 0})
      for (const int column : {-1, 0}) {
        if (!IsIn(bank, {corner.line + line, corner.column + column})) continue;
        ++around;
        isOfSmall = around == 1 && StandsOut(bank, {corner.line + line, corner.column + column});
        inwards += {column + 0.5f, -(line + 0.5f)};
      }
    if (around == 4 || (around == 1 && isOfSmall)) continue;
    const float size = (around == 1 ? 0.92f : 0.78f) + 0.14f * Chance(corner, 31);
    const float hangs = 20 + 8 * Chance(corner, 37);
    const float deep = around == 1 ? 56 : kRadius * size - hangs;
    const Vec2 at =
        MiddleOf(corner) + Vec2{-kHalf, kHalf} + inwards * (deep / std::max(inwards.Length(), 0.1f));
    add(at, size, corner, 41);
  }
  std::ranges::stable_sort(puffs, std::greater(), [](const Puff& puff) { return puff.middle.y; });
  return puffs;
}

// In large pieces: few of them hide all that lies below. Towards an open side it melts away.
void MergeClouds::AddInside(engine::GraphicMesh& mesh, Bank bank, const std::vector<Cell>& cells,
                            const engine::Sprite& inside, engine::Color tint) const {
  constexpr float kFirst = (1 - kRepeats) / 2.0f;
  const auto add = [&](const Cell& cell, engine::Rect part) {  // of the cell, from its lower left corner
    const Vec2 low{part.x - kPitch / 2, part.y - kPitch / 2}, at = Drifted(MiddleOf(cell)) + low;
    const Vec2 from =
        Vec2{float(Modulo(cell.column, kRepeats)) + kFirst, float(Modulo(-cell.line, kRepeats)) + kFirst};
    const Vec2 place = (from * kPitch + low) / kPage;
    engine::ImageMesh(mesh, &inside, tint.Packed())
        .AddPart({at.x, at.y, part.width, part.height},
                 {place.x + 0.5f, place.y + 0.5f, part.width / kPage, part.height / kPage});
  };
  const auto isSolid = [&](const Cell& cell) {
    for (const int line : {-1, 0, 1})
      for (const int column : {-1, 0, 1})
        if (!IsIn(bank, {cell.line + line, cell.column + column})) return false;
    return true;
  };
  for (size_t i = 0, count = 1; i < cells.size(); i += count, count = 1) {
    const Cell& cell = cells[i];
    if (isSolid(cell)) {
      while (i + count < cells.size() && Modulo(cell.column, kRepeats) + int(count) < kRepeats &&
             cells[i + count] == Cell{cell.line, cell.column + int(count)} && isSolid(cells[i + count]))
        ++count;
      add(cell, {0, 0, kPitch * float(count), kPitch});
      continue;
    }
    constexpr float kEnds[] = {0, kMelts, kPitch - kMelts, kPitch};
    const bool isSmall = StandsOut(bank, cell);
    const auto isThere = [&](int x, int y) {  // at a corner of these pieces
      const int column = x == 0 ? -1 : x == 3 ? 1 : 0, line = y == 0 ? 1 : y == 3 ? -1 : 0;
      if (isSmall && column == 0 && line == 0) return false;
      return IsIn(bank, {cell.line + line, cell.column + column}) &&
             IsIn(bank, {cell.line + line, cell.column}) && IsIn(bank, {cell.line, cell.column + column});
    };
    for (int y = 0; y < 3; ++y) {
      for (int x = 0; x < 3; ++x) {
        const size_t first = mesh.vertices.size();
        add(cell, {kEnds[x], kEnds[y], kEnds[x + 1] - kEnds[x], kEnds[y + 1] - kEnds[y]});
        const Vec2 middle = Drifted(MiddleOf(cell)) +
                            Vec2{kEnds[x] + kEnds[x + 1] - kPitch, kEnds[y] + kEnds[y + 1] - kPitch} / 2;
        for (engine::Vertex& corner : std::span(mesh.vertices).subspan(first)) {
          const bool isRight = corner.position.x > middle.x, isUpper = corner.position.y > middle.y;
          if (!isThere(x + isRight, y + isUpper)) corner.color = engine::Tinted(corner.color, {1, 1, 1, 0});
        }
      }
    }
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
  constexpr Cell kWhereShadowFalls[] = {{0, 0}, {1, -1}, {1, 0}, {1, 1}, {0, 1}};
  for (const Cell& cell : cells) {
    for (const Cell& aside : kWhereShadowFalls) {
      const bool isItself = aside == Cell{};
      if (isItself ? !StandsOut(bank, cell)
                   : IsIn(bank, {cell.line + aside.line, cell.column + aside.column}))
        continue;
      const Vec2 away = Vec2{float(aside.column), -float(aside.line)} * kPitch, half{kPitch / 2, kPitch / 2};
      const Vec2 low = Drifted(MiddleOf(cell)) + away - half, part = (away - half) / kPage;
      engine::ImageMesh(mesh, &*shadow, tint.Packed())
          .AddPart({low.x, low.y, kPitch, kPitch},
                   {part.x + 0.5f, part.y + 0.5f, kPitch / kPage, kPitch / kPage});
    }
  }
  for (const Puff& puff : PuffsAround(bank, cells)) {
    const float side = kPage * puff.size;
    engine::ImageMesh(mesh, &*looks[size_t(puff.look)], tint.Packed())
        .AddPart({puff.middle.x - side / 2, puff.middle.y - side / 2, side, side}, {0, 0, 1, 1});
  }
  AddInside(mesh, bank, cells, *inside, tint);
}

void MergeClouds::FillMesh(engine::GraphicMesh& mesh) {
  for (const Bank bank : {Bank::All, Bank::Next}) Add(mesh, bank);
}

}  // namespace activities
