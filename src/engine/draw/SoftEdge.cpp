/*
 * Cuts polygons at two heights and lowers the alpha of what lies between them, so that the chip
 * blends the fade from corner to corner. FadeOut takes its input apart into quads and triangles,
 * FadePolygon splits each into a whole and a fading part, and AddPolygon appends both to the
 * CutShape as triangles. What lies beyond the farther height is dropped.
 */
#include "engine/draw/SoftEdge.h"

#include <algorithm>

#include "engine/draw/Cover.h"

namespace engine {
namespace {

// A triangle or quad that was cut by two lines.
struct CutPolygon {
  // Room enough: each cut adds at most one corner to a convex quad, so 4 become 5 and then 6.
  Vertex corners[8];
  size_t count = 0;
  void Add(const Vertex& corner) {
    if (count < std::size(corners)) corners[count++] = corner;
  }
  std::span<const Vertex> All() const { return {corners, count}; }
};

// Colours are mixed unpacked, as mixing the packed numbers would let one channel spill into the
// next.
Vertex CornerBetween(const Vertex& a, const Vertex& b, float share) {
  return {
      Lerp(a.position, b.position, share), Lerp(a.uv, b.uv, share),
      a.color == b.color ? a.color : Lerp(Color::Unpacked(a.color), Color::Unpacked(b.color), share).Packed(),
      Lerp(a.more, b.more, share)};
}

// What lies on that side of a height: 1 above, -1 below.
CutPolygon SideOf(std::span<const Vertex> whole, float height, float side) {
  CutPolygon part;
  for (size_t i = 0; i < whole.size(); ++i) {
    const Vertex &a = whole[i], &b = whole[(i + 1) % whole.size()];
    // Distances of 1 and -3 from the line give the share 1 / (1 + 3) = 0.25. A corner right on the
    // line is kept by both sides and adds no second one, since the product is 0.
    const float from = (a.position.y - height) * side, to = (b.position.y - height) * side;
    if (from >= 0) part.Add(a);
    if (from * to < 0) part.Add(CornerBetween(a, b, from / (from - to)));
  }
  return part;
}

void AddPolygon(std::span<const Vertex> polygon, CutShape& to) {
  if (polygon.size() < 3) return;
  const size_t first = to.corners.size();
  to.corners.insert(to.corners.end(), polygon.begin(), polygon.end());
  for (size_t i = 1; i + 1 < polygon.size(); ++i) {
    if (i == 2 && polygon.size() == 4) {  // as quads have them
      to.triangles.insert(to.triangles.end(), {uint16_t(first + 2), uint16_t(first + 3), uint16_t(first)});
    } else {
      to.triangles.insert(to.triangles.end(),
                          {uint16_t(first), uint16_t(first + i), uint16_t(first + i + 1)});
    }
  }
}

void FadePolygon(const SoftEdge& edge, std::span<const Vertex> polygon, CutShape& left) {
  const float inwards = edge.gone > edge.whole ? -1 : 1;
  const auto isWhole = [&](const Vertex& corner) { return (corner.position.y - edge.whole) * inwards >= 0; };
  if (std::ranges::all_of(polygon, isWhole)) return AddPolygon(polygon, left);
  AddPolygon(SideOf(polygon, edge.whole, inwards).All(), left);
  CutPolygon fading = SideOf(SideOf(polygon, edge.whole, -inwards).All(), edge.gone, inwards);
  for (Vertex& corner : std::span(fading.corners, fading.count)) {
    // Whole at 10 and gone at 12 give a corner at 11 the share 0.5. One at 10 gets 1, so the two
    // parts meet without a seam.
    const float share = (edge.gone - corner.position.y) / (edge.gone - edge.whole);
    corner.color = Tinted(corner.color, {1, 1, 1, std::clamp(share, 0.0f, 1.0f)});
  }
  AddPolygon(fading.All(), left);
}

}  // namespace

void FadeOut(const SoftEdge& edge, std::span<const Vertex> corners, std::span<const uint16_t> triangles,
             CutShape& left) {
  left.corners.clear();
  left.triangles.clear();
  for (size_t i = 0; triangles.empty() && i + 3 < corners.size(); i += 4)
    FadePolygon(edge, corners.subspan(i, 4), left);
  for (size_t i = 0; i + 2 < triangles.size();) {
    // At i = 6 a quad means corners 4 to 7; it is cut as one piece instead of two.
    if (i % 6 == 0 && IsQuad(triangles, i / 6 * 4)) {
      FadePolygon(edge, corners.subspan(i / 6 * 4, 4), left);
      i += 6;
    } else {
      const Vertex triangle[] = {corners[triangles[i]], corners[triangles[i + 1]], corners[triangles[i + 2]]};
      FadePolygon(edge, triangle, left);
      i += 3;
    }
  }
}

}  // namespace engine
