#include "engine/draw/Cover.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace engine {
namespace {

constexpr float kUnseenPixels = 0.25f;  // only a pixel's middle counts
constexpr float kLeastSolid = 1 / 400.f, kLeastCut = 1 / 1000.f, kLeastQuad = 1 / 400.f;  // of the view
constexpr size_t kMostParts = 24;  // of a quad: more corners cost more than they save

// Between which shares of its side, 0 to 1, a quad shows no more than this part of its picture.
struct Shares {
  float low = 0, high = 0;
};
Shares SharesWithin(float from, float to, float low, float high) {
  constexpr float kRounding = 1e-4f;
  if (std::abs(to - from) < kRounding) {
    return from > low - kRounding && from < high + kRounding ? Shares{0, 1} : Shares{};
  }
  float first = (low - from) / (to - from), last = (high - from) / (to - from);
  if (first > last) std::swap(first, last);
  return {first < kRounding ? 0 : first, last > 1 - kRounding ? 1 : last};
}

}  // namespace

bool IsQuad(std::span<const uint16_t> triangles, size_t first) {
  const size_t at = first / 4 * 6;
  constexpr size_t kCorners[] = {0, 1, 2, 2, 3, 0};
  return at + 6 <= triangles.size() &&
         std::equal(kCorners, kCorners + 6, triangles.begin() + ptrdiff_t(at),
                    [first](size_t corner, uint16_t named) { return first + corner == named; });
}

void Cover::Start(const Rect& view, float pixelsPerUnit) {
  m_view = {view.Min(), view.Max()};
  m_unseen = kUnseenPixels / pixelsPerUnit;
  m_parts.clear();
}

Cover::Part Cover::Common(const Part& a, const Part& b) {
  return {{std::max(a.low.x, b.low.x), std::max(a.low.y, b.low.y)},
          {std::min(a.high.x, b.high.x), std::min(a.high.y, b.high.y)}};
}

bool Cover::FillsView(const Part& part) const {
  return part.low.x <= m_view.low.x + m_unseen && part.low.y <= m_view.low.y + m_unseen &&
         part.high.x >= m_view.high.x - m_unseen && part.high.y >= m_view.high.y - m_unseen;
}

bool Cover::IsUpright(std::span<const Vertex> quad) const {
  const Vertex &low = quad[0], &high = quad[2];
  const Vec2 turned = quad[1].position.XY() - Vec2{low.position.x, high.position.y};
  return std::abs(turned.x) + std::abs(turned.y) < m_unseen && quad[1].uv == Vec2{low.uv.x, high.uv.y};
}

Cover::Part Cover::FindSolid(std::span<const Vertex> quad, const Texture& texture) const {
  Part largest;
  const Vertex &from = quad[0], &to = quad[2];
  const Vec2 start = from.position.XY(), way = to.position.XY() - start;
  for (const Rect& solid : texture.SolidParts()) {
    const Shares x = SharesWithin(from.uv.x, to.uv.x, solid.x, solid.Right());
    const Shares y = SharesWithin(from.uv.y, to.uv.y, solid.y, solid.Top());
    if (x.high <= x.low || y.high <= y.low) continue;
    const Vec2 one = start + way * Vec2{x.low, y.low}, other = start + way * Vec2{x.high, y.high};
    const Part part{{std::min(one.x, other.x), std::min(one.y, other.y)},
                    {std::max(one.x, other.x), std::max(one.y, other.y)}};
    if (part.Area() > largest.Area()) largest = part;
  }
  return largest;
}

bool Cover::Add(std::span<const Vertex> corners, std::span<const uint16_t> triangles, const Texture& texture,
                const Rect& clip, uint32_t first) {
  Part seen{clip.Min(), clip.Max()};
  if (!FillsView(seen)) {  // its edge is rounded to whole pixels
    const Vec2 edge = Vec2{2, 2} * m_unseen;
    seen = {seen.low + edge, seen.high - edge};
  }
  const float least = kLeastSolid * m_view.Area();
  for (size_t i = 0; i + 3 < corners.size(); i += 4) {
    if (!triangles.empty() && !IsQuad(triangles, i)) return false;
    const std::span<const Vertex> quad = corners.subspan(i, 4);
    const Vec2 size = quad[2].position.XY() - quad[0].position.XY();
    const auto isFull = [](const Vertex& corner) { return corner.color >> 24 == 255; };
    if (std::abs(size.x * size.y) < least || !std::ranges::all_of(quad, isFull) || !IsUpright(quad)) continue;
    const Part solid = Common(FindSolid(quad, texture), seen);
    if (solid.IsEmpty() || solid.Area() < least) continue;
    if (FillsView(solid)) return true;
    m_parts.push_back({solid, first + uint32_t(i)});
  }
  return false;
}

void Cover::CutOut(const Part& hidden, std::vector<Part>& parts) {
  std::vector<Part> left;
  for (const Part& part : parts) {
    const Part gone = Common(part, hidden);
    if (gone.IsEmpty()) {
      left.push_back(part);
      continue;
    }
    for (const Part& beside :
         {Part{part.low, {part.high.x, gone.low.y}}, Part{{part.low.x, gone.high.y}, part.high},
          Part{{part.low.x, gone.low.y}, {gone.low.x, gone.high.y}},
          Part{{gone.high.x, gone.low.y}, {part.high.x, gone.high.y}}}) {
      if (!beside.IsEmpty()) left.push_back(beside);
    }
  }
  parts.swap(left);
}

bool Cover::Cut(std::span<const Vertex, 4> quad, uint32_t first, std::vector<Vertex>& seen) const {
  seen.clear();
  if (m_parts.empty() || first >= m_parts.back().first) return false;
  const Rect bounds = BoundsOf(quad);
  const Part whole = Common({bounds.Min(), bounds.Max()}, m_view);
  const auto isAsFirst = [&](const Vertex& corner) {
    return corner.color == quad[0].color && corner.more == quad[0].more;
  };
  const bool isWorthIt =
      whole.Area() >= kLeastQuad * m_view.Area() && IsUpright(quad) && std::ranges::all_of(quad, isAsFirst);
  std::vector<Part> hidden;
  for (auto above = m_parts.rbegin(); above != m_parts.rend() && above->first > first; ++above) {
    const Part common = Common(whole, above->part);
    if (common.IsEmpty()) continue;
    if (common.low == whole.low && common.high == whole.high) return true;
    if (isWorthIt && common.Area() >= kLeastCut * m_view.Area()) hidden.push_back(common);
  }
  if (hidden.empty()) return false;
  std::ranges::sort(hidden, std::greater(), &Part::Area);
  std::vector<Part> parts{whole};
  for (const Part& each : hidden) {
    if (parts.size() < kMostParts) CutOut(each, parts);
  }
  const Vec2 start = quad[0].position.XY(), way = quad[2].position.XY() - start;
  const Vec2 uvWay = quad[2].uv - quad[0].uv;
  for (const Part& part : parts) {
    for (Vec2 at : {part.low, Vec2{part.low.x, part.high.y}, part.high, Vec2{part.high.x, part.low.y}}) {
      Vertex corner = quad[0];
      corner.position.x = at.x, corner.position.y = at.y;
      corner.uv = quad[0].uv + uvWay * Vec2{(at.x - start.x) / way.x, (at.y - start.y) / way.y};
      seen.push_back(corner);
    }
  }
  return true;
}

}  // namespace engine
