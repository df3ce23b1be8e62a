/*
 * Adds up the area that a draw list paints, measured in whole windows. The triangles of each batch
 * are moved into the view, cut to what its clip leaves visible, and credited to the node that drew
 * them; masks and fading sheets get entries of their own. Several lists can be added to one total,
 * and Sort belongs after the last of them, since new parts are appended in the order they turn up.
 */
#include "engine/draw/Painted.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr int kNamesShown = 4;

// Takes the node and up to three above it: E below A/B/C/D gives "B/C/D/E". Null gives an empty
// name.
std::string NameOf(const Node* node) {
  std::string name;
  for (int i = 0; node && i < kNamesShown; ++i, node = node->Parent()) {
    name = node->Name() + (name.empty() ? "" : "/") + name;
  }
  return name;
}

// Of the part of a triangle that lies within the rectangle.
double AreaWithin(const Rect& within, std::array<Vec2, 3> triangle) {
  std::vector<Vec2> corners(triangle.begin(), triangle.end()), kept;
  auto cut = [&](auto inside) {  // inside: how far a corner lies on the good side
    kept.clear();
    for (size_t i = 0; i < corners.size(); ++i) {
      const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()];
      const float one = inside(from), other = inside(to);
      if (one >= 0) kept.push_back(from);
      // The edge crosses the border here: with 3 inside and -1 outside, the cut lies at 3 / (3 +
      // 1) = 0.75 of the way. The signs differ, so the divisor is not zero.
      if ((one >= 0) != (other >= 0)) kept.push_back(Lerp(from, to, one / (one - other)));
    }
    corners.swap(kept);
  };
  cut([&](Vec2 p) { return p.x - within.x; });
  cut([&](Vec2 p) { return within.Right() - p.x; });
  cut([&](Vec2 p) { return p.y - within.y; });
  cut([&](Vec2 p) { return within.Top() - p.y; });
  double twice = 0;
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
    twice += double(a.x) * b.y - double(b.x) * a.y;
  }
  // The sum's sign tells only which way round the corners run. A triangle cut away entirely leaves
  // no corners and gives 0.
  return std::abs(twice) / 2;
}

}  // namespace

void Painted::Add(const std::string& name, double more, int triangles) {
  times += more;
  auto part = std::ranges::find(parts, name, &Part::name);
  if (part == parts.end()) part = parts.insert(part, {name});
  part->times += more;
  part->triangles += triangles;
}

void Painted::Sort() { std::ranges::stable_sort(parts, std::greater(), &Part::times); }

void Painted::Add(DrawList& list, const Affine& toView, double shareOfWindow) {
  constexpr Rect kView{-1, -1, 2, 2};
  // The view is 2 by 2, so its area is 4. Filling a view that takes half the window gives 4 * 0.5
  // / 4 = 0.5.
  const double share = shareOfWindow / 4;
  const auto within = [&](const Rect& world) { return Common(kView, WorldBounds(toView, world)); };
  const auto areaOf = [&](const Rect& seen, const Vertex& a, const Vertex& b, const Vertex& c) {
    if (seen.IsEmpty()) return 0.0;
    const auto at = [&](const Vertex& vertex) { return toView.Point(vertex.position).XY(); };
    return AreaWithin(seen, {at(a), at(b), at(c)});
  };

  const std::vector<DrawList::Batch> batches = list.Finish();
  const std::vector<Vertex>& vertices = list.Vertices();
  const std::vector<DrawList::Author>& authors = list.Authors();
  int prepared = 0;  // the mask that the chip keeps
  for (const DrawList::Batch& batch : batches) {
    // A mask is counted only when it differs from that of the batch before: for masks 0, 2, 2, 0,
    // 2 it is painted at the second and the fifth batch. Each time, the masks around it are
    // counted too, until outer is 0.
    for (int mask = std::exchange(prepared, batch.mask) == batch.mask ? 0 : batch.mask; mask;) {
      const DrawList::Mask& shown = list.Masks()[size_t(mask)];
      for (const DrawList::MaskShape& shape : shown.shapes) {
        double area = 0;
        const std::vector<Vertex>& c = shape.corners;
        for (size_t i = 0; i + 2 < shape.triangles.size(); i += 3)
          area += areaOf(kView, c[shape.triangles[i]], c[shape.triangles[i + 1]], c[shape.triangles[i + 2]]);
        // A shape without indices has its corners in fours, each four making two triangles.
        for (size_t i = 0; shape.triangles.empty() && i + 3 < c.size(); i += 4)
          area += areaOf(kView, c[i], c[i + 1], c[i + 2]) + areaOf(kView, c[i + 2], c[i + 3], c[i]);
        Add("masks", area * share, int(std::max(shape.triangles.size() / 3, c.size() / 2)));
      }
      mask = shown.outer;
    }
    const Rect seen = within(list.Clips()[size_t(batch.clip)]);
    const std::vector<uint32_t>& indices = list.Indices();
    for (uint32_t i = batch.firstIndex; i + 2 < batch.firstIndex + batch.indexCount; i += 3) {
      // Finds the last author that starts at or before this vertex: with starts at 0 and 40,
      // vertex 45 belongs to the second. The authors must be in order of firstVertex.
      const auto after = std::ranges::upper_bound(authors, indices[i], {}, &DrawList::Author::firstVertex);
      const Node* author = after == authors.begin() ? nullptr : std::prev(after)->node;
      Add(NameOf(author),
          areaOf(seen, vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]) * share, 1);
    }
  }
  // The first entry is left out, and the list must have at least that one for subspan(1) to be
  // valid.
  for (const DrawList::Fade& fade : std::span(list.Fades()).subspan(1)) {
    const Rect seen = within(fade.world);
    if (!seen.IsEmpty()) Add("fading sheets", double(seen.width) * seen.height * share, 2);
  }
}

}  // namespace engine
