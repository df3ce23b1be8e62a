/*
 * Finds out which parts of a view are covered by opaque pictures, so that what lies beneath
 * needn't be drawn. Start sets the view, Add collects solid upright parts, Settle joins and sorts
 * them, and Cut then splits a quad into what remains visible; the order matters, since Cut reads
 * what Settle left. Vertex numbers stand for the drawing order: a greater one lies on top. What a
 * picture contains comes from the shape of its sheet, which Find translates into shares of a quad
 * and remembers in a shared table.
 */
#include "engine/draw/Cover.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <functional>
#include <tuple>

#include "engine/draw/SheetShape.h"

namespace engine {
namespace {

constexpr float kUnseenPixels = 0.25f;  // only a pixel's middle counts
// Shares of the view. What is smaller costs more time here than it saves there.
constexpr float kLeastSolid = 1 / 300.f, kLeastCut = 1 / 600.f, kLeastQuad = 1 / 200.f, kLeastTile = 1 / 50.f;
constexpr uint32_t kLeastVeil = 0.6f * 255;          // its alpha
constexpr size_t kMostSolids = 64, kMostParts = 48;  // of a list, and of a quad

// Between which shares of its side, 0 to 1, a quad shows no more than this part of its picture.
struct Shares {
  float low = 0, high = 0;
  float Size() const { return high - low; }
};
// Solves for the shares at which the picture coordinate reaches low and high. With from 0.2, to
// 0.6 and a part from 0.3 to 0.5 they are 0.25 and 0.75; a mirrored quad gives them the other way
// round, hence the swap. When the part lies outside, low ends up above high.
Shares SharesWithin(float from, float to, float low, float high) {
  constexpr float kRounding = 1e-4f;
  if (std::abs(to - from) < kRounding) {
    return from > low - kRounding && from < high + kRounding ? Shares{0, 1} : Shares{};
  }
  float first = (low - from) / (to - from), last = (high - from) / (to - from);
  if (first > last) std::swap(first, last);
  return {first < kRounding ? 0 : first, last > 1 - kRounding ? 1 : last};
}

// The sides of a quad, which may be turned.
struct Sides {
  Vec2 start, up, right;
  explicit Sides(std::span<const Vertex, 4> quad)
      : start(quad[0].position.XY()),
        up(quad[1].position.XY() - start),
        right(quad[3].position.XY() - start) {}
  static float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
  // Holds for a parallelogram with some area: the point is start + right * x + up * y, and each
  // cross product drops one of the two unknowns.
  Vec2 SharesAt(Vec2 point) const {  // (0, 0) at the first corner, (1, 1) at the one across
    const float area = Cross(right, up);
    return {Cross(point - start, up) / area, Cross(right, point - start) / area};
  }
};

// Colour and the rest come from the first corner, so callers must make sure that the corners agree
// in them.
Vertex VertexAt(std::span<const Vertex, 4> quad, Vec2 shares) {
  Vertex vertex = quad[0];
  vertex.position +=
      (quad[3].position - quad[0].position) * shares.x + (quad[1].position - quad[0].position) * shares.y;
  vertex.uv += (quad[3].uv - quad[0].uv) * shares.x + (quad[1].uv - quad[0].uv) * shares.y;
  return vertex;
}

}  // namespace

// Corners and indices run in step, 4 to 6: with first = 8 the indices from 12 on must be 8, 9, 10,
// 10, 11, 8.
bool IsQuad(std::span<const uint16_t> triangles, size_t first) {
  const size_t at = first / 4 * 6;
  constexpr size_t kCorners[] = {0, 1, 2, 2, 3, 0};
  return at + 6 <= triangles.size() &&
         std::equal(kCorners, kCorners + 6, triangles.begin() + ptrdiff_t(at),
                    [first](size_t corner, uint16_t named) { return first + corner == named; });
}

void Cover::Start(const Rect& view, float pixelsPerUnit) {
  m_view = {view.Min(), view.Max()};
  m_viewArea = view.width * view.height;
  m_unseen = kUnseenPixels / pixelsPerUnit;
  m_parts.clear();
}

bool Cover::IsWorthIt(Vec2 low, Vec2 high) const {
  return Part{low, high}.Area() >= kLeastSolid * m_viewArea;
}

// To the last bit, as its neighbours end there.
Cover::Part Cover::Around(std::span<const Vertex> corners) {
  Part part{corners[0].position.XY(), corners[0].position.XY()};
  for (const Vertex& corner : corners) {
    const Vec3& at = corner.position;
    part = {{std::min(part.low.x, at.x), std::min(part.low.y, at.y)},
            {std::max(part.high.x, at.x), std::max(part.high.y, at.y)}};
  }
  return part;
}

// Where the two don't overlap, a high end lies below its low end. Two such sides would multiply to
// a positive area, so IsEmpty has to be asked before Area.
Cover::Part Cover::Common(const Part& a, const Part& b) {
  return {{std::max(a.low.x, b.low.x), std::max(a.low.y, b.low.y)},
          {std::min(a.high.x, b.high.x), std::min(a.high.y, b.high.y)}};
}

bool Cover::FillsView(const Part& part) const {
  return part.low.x <= m_view.low.x + m_unseen && part.low.y <= m_view.low.y + m_unseen &&
         part.high.x >= m_view.high.x - m_unseen && part.high.y >= m_view.high.y - m_unseen;
}

// The second corner must share its x with the first and its y with the third, in the sheet as
// well: a picture that lies turned there fails, since Place ties x to u and y to v. Mirrored quads
// pass.
bool Cover::IsUpright(Quad quad) const {
  const Vertex &low = quad[0], &high = quad[2];
  const Vec2 turned = quad[1].position.XY() - Vec2{low.position.x, high.position.y};
  return std::abs(turned.x) + std::abs(turned.y) < m_unseen && quad[1].uv == Vec2{low.uv.x, high.uv.y};
}

// As light does that turns behind a page.
bool Cover::ContainsView(Quad quad) const {
  const Sides sides(quad);
  // Zero for a parallelogram, the one shape for which SharesAt is right. It has no dents, so four
  // view corners within it prove that the whole view is.
  const Vec2 across = quad[2].position.XY() - sides.start - sides.up - sides.right;
  if (std::abs(across.x) + std::abs(across.y) > m_unseen) return false;
  const auto isWithin = [&](Vec2 corner) {
    const Vec2 shares = sides.SharesAt(corner);
    return shares.x >= 0 && shares.x <= 1 && shares.y >= 0 && shares.y <= 1;
  };
  const auto& [low, high] = m_view;
  return isWithin(low) && isWithin(high) && isWithin({low.x, high.y}) && isWithin({high.x, low.y});
}

// Its parts are shares of the quad: (0, 0) is its first corner, (1, 1) the one across.
struct Cover::Known {
  uint64_t shape = 0;
  Vec2 from, to;             // in the sheet
  std::vector<Part> solid;   // the largest first
  std::vector<Part> filled;  // beyond these there is nothing; none: there may be

  // Of the filled ones, for quads that are turned: four corners for two triangles.
  std::span<const Vec2> Mesh();

 private:
  void MakeMesh();
  std::vector<Vec2> m_mesh;  // made when it is asked for
};

std::span<const Vec2> Cover::Known::Mesh() {
  if (m_mesh.empty()) MakeMesh();
  return m_mesh;
}

// Neighbours share all corners on a common side. Else a breath of what lies below would shine through there.
void Cover::Known::MakeMesh() {
  std::vector<Vec2> all, around;
  for (const Part& part : filled) {
    const auto& [low, high] = part;
    all.insert(all.end(), {low, {low.x, high.y}, high, {high.x, low.y}});
  }
  for (const Part& part : filled) {
    const auto& [low, high] = part;
    const Vec2 corners[] = {low, {low.x, high.y}, high, {high.x, low.y}, low};
    around.clear();
    for (int side = 0; side < 4; ++side) {
      const Vec2 from = corners[side], to = corners[side + 1];
      const auto begin = around.insert(around.end(), from);
      const auto isWithin = [](float at, float a, float b) {
        return at > std::min(a, b) && at < std::max(a, b);
      };
      // An index, because push_back may move the vector and leave begin invalid.
      const size_t first = size_t(begin - around.begin()) + 1;
      for (Vec2 at : all) {
        // Corners of other parts that lie inside this side become corners here too. The comparison
        // is exact, so touching parts must have the very same coordinate there.
        if ((from.x == to.x && at.x == from.x && isWithin(at.y, from.y, to.y)) ||
            (from.y == to.y && at.y == from.y && isWithin(at.x, from.x, to.x)))
          around.push_back(at);
      }
      std::sort(around.begin() + ptrdiff_t(first), around.end(),
                [from](Vec2 a, Vec2 b) { return Dot(a - from, a - from) < Dot(b - from, b - from); });
    }
    const size_t count = around.size();
    // A fan around the middle, two triangles to a group of four. With 5 corners the third group
    // runs out and repeats its last point, which leaves its second triangle empty.
    for (size_t i = 0; i < count; i += 2) {
      const Vec2 next = around[(i + 1) % count];
      m_mesh.insert(m_mesh.end(),
                    {(low + high) / 2, around[i], next, i + 1 < count ? around[(i + 2) % count] : next});
    }
  }
}

// Looks through all of a sheet's, of which there may be hundreds: the same quads come frame after frame.
Cover::Known& Cover::Find(Quad quad, const Texture& texture) {
  // 1024 places, two for each hash: the place itself and its neighbour. No lock guards them, so
  // calls must come from one thread at a time, and a returned reference holds until a later Find
  // moves or replaces the entry.
  static std::vector<Known> all(1 << 10);
  static Known nothing;
  const SheetShape* shape = texture.Shape();
  if (!shape) return nothing;
  const Vec2 from = quad[0].uv, to = quad[2].uv;
  uint32_t hash = uint32_t(shape->Number());
  for (float each : {from.x, from.y, to.x, to.y}) hash = (hash ^ std::bit_cast<uint32_t>(each)) * 0x9E3779B1u;
  const size_t place = hash >> 22;
  for (size_t each : {place, place ^ 1}) {
    Known& known = all[each];
    if (known.shape == shape->Number() && known.from == from && known.to == to) return known;
  }
  std::swap(all[place], all[place ^ 1]);  // two that share a place both stay
  Known& known = all[place];
  known = Known();
  known.shape = shape->Number(), known.from = from, known.to = to;
  const float width = float(texture.Width()), height = float(texture.Height());
  // Sheet rectangles count from the top, v from the bottom: rows 20 to 60 of 100 become v 0.4 to
  // 0.8.
  const auto sharesOf = [&](const Rect& pixels) {  // from the top
    const Shares x = SharesWithin(from.x, to.x, pixels.x / width, pixels.Right() / width);
    const Shares y = SharesWithin(from.y, to.y, 1 - pixels.Top() / height, 1 - pixels.y / height);
    return Part{{x.low, y.low}, {x.high, y.high}};
  };
  const auto add = [&](const Rect& pixels, std::vector<Part>& parts) {
    if (const Part part = sharesOf(pixels); !part.IsEmpty()) parts.push_back(part);
  };
  for (const Rect& solid : shape->solid) add(solid, known.solid);
  std::ranges::stable_sort(known.solid, std::greater(), &Part::Area);
  constexpr Part kAll{{0, 0}, {1, 1}};
  for (const SheetShape::Airy& airy : shape->airy) {
    // The list tells nothing about pixels outside its place, so it serves when the quad shows no
    // more than that.
    if (sharesOf(airy.place) != kAll) continue;
    for (const Rect& filled : airy.filled) add(filled, known.filled);
  }
  return known;
}

Cover::Part Cover::Place(Quad quad, const Part& shares) {
  const Vec3 &start = quad[0].position, &end = quad[2].position;
  const auto between = [](float low, float high, float share) {
    // The end exactly, since a rounded one could leave a seam to the neighbour that ends there
    // too.
    return share == 1 ? high : Lerp(low, high, share);
  };
  const Vec2 one{between(start.x, end.x, shares.low.x), between(start.y, end.y, shares.low.y)};
  const Vec2 other{between(start.x, end.x, shares.high.x), between(start.y, end.y, shares.high.y)};
  return {{std::min(one.x, other.x), std::min(one.y, other.y)},
          {std::max(one.x, other.x), std::max(one.y, other.y)}};
}

bool Cover::Add(std::span<const Vertex> corners, std::span<const uint16_t> triangles, const Texture& texture,
                const Rect& clip, uint32_t first) {
  Part seen{clip.Min(), clip.Max()};
  if (!FillsView(seen)) {  // its edge is rounded to whole pixels
    const Vec2 edge = Vec2{2, 2} * m_unseen;
    seen = {seen.low + edge, seen.high - edge};
  }
  const float least = kLeastSolid * m_viewArea;
  for (size_t i = 0; i + 3 < corners.size(); i += 4) {
    if (!triangles.empty() && !IsQuad(triangles, i)) return false;
    const Quad quad = corners.subspan(i).first<4>();
    const Vec2 size = quad[2].position.XY() - quad[0].position.XY();
    const auto isFull = [](const Vertex& corner) { return corner.color >> 24 == 255; };
    // The cheap tests come first and spare the lookup. A corner below alpha 255 would let what
    // lies beneath shine through.
    if (std::abs(size.x * size.y) < least || !std::ranges::all_of(quad, isFull) || !IsUpright(quad)) continue;
    for (const Part& shares : Find(quad, texture).solid) {
      const Part solid = Common(Place(quad, shares), seen);
      if (solid.IsEmpty() || solid.Area() < least) continue;
      if (FillsView(solid)) return true;
      m_parts.push_back({solid, first + uint32_t(i)});
    }
  }
  return false;
}

// A veil is one upright quad with alpha from 153 to 254 whose largest solid part fills the view;
// its colour isn't looked at. Fully opaque quads are left to Add.
bool Cover::IsVeil(std::span<const Vertex> corners, std::span<const uint16_t> triangles,
                   const Texture& texture, const Rect& clip) const {
  if (corners.size() != 4 || (!triangles.empty() && !IsQuad(triangles, 0))) return false;
  const Quad quad = corners.first<4>();
  const auto isDark = [](const Vertex& corner) {
    return corner.color >> 24 >= kLeastVeil && corner.color >> 24 < 255;
  };
  if (!std::ranges::all_of(quad, isDark) || !IsUpright(quad)) return false;
  const std::vector<Part>& solid = Find(quad, texture).solid;
  return !solid.empty() && FillsView(Common(Place(quad, solid.front()), {clip.Min(), clip.Max()}));
}

// Those that lie side by side also hide as one, as the cells of a board do.
void Cover::JoinNeighbors(float Vec2::*along, float Vec2::*across) {
  std::ranges::sort(m_largest, {}, [=](const Solid& solid) {
    const auto& [low, high] = solid.part;
    return std::tuple(low.*across, high.*across, low.*along);
  });
  const size_t count = m_largest.size();
  for (size_t i = 0; i < count;) {
    Solid joined = m_largest[i];
    const size_t start = i++;
    for (; i < count; ++i) {
      const auto& [low, high] = m_largest[i].part;
      // The sides across must be equal to the bit; along the row a gap of a fortieth of a pixel is
      // let pass.
      if (low.*across != joined.part.low.*across || high.*across != joined.part.high.*across ||
          low.*along > joined.part.high.*along + m_unseen / 10) {
        break;
      }
      joined.part.high.*along = std::max(joined.part.high.*along, high.*along);
      // The lowest number, as the joined part hides just what lies beneath all its members: 40, 8
      // and 12 give 8. The members stay in the list, because the one with 40 hides more than that.
      joined.first = std::min(joined.first, m_largest[i].first);
    }
    if (i > start + 1) m_largest.push_back(joined);
  }
}

void Cover::Settle() {
  m_largest = m_parts;
  // First cells into rows, then equal rows into blocks, so a full board ends up as one part.
  JoinNeighbors(&Vec2::x, &Vec2::y);
  JoinNeighbors(&Vec2::y, &Vec2::x);
  const auto end = m_largest.begin() + ptrdiff_t(std::min(m_largest.size(), kMostSolids));
  std::ranges::partial_sort(m_largest, end, std::greater(),
                            [](const Solid& solid) { return solid.part.Area(); });
  m_largest.erase(end, m_largest.end());

  // Tiles fill a view together. What lies before the first of them is hidden.
  m_hidden = 0;
  std::vector<Solid> fromAbove = m_largest;
  std::erase_if(fromAbove,
                [this](const Solid& solid) { return solid.part.Area() < kLeastTile * m_viewArea; });
  // From the topmost down, taking each tile out of what is still open. Three thirds of the view
  // with 20, 16 and 12 leave nothing open at the last, so what comes before 12 is hidden.
  std::ranges::sort(fromAbove, std::greater(), &Solid::first);
  std::vector<Part> open{m_view};
  for (const Solid& solid : fromAbove) {
    CutOut(solid.part, open);
    // Slivers thinner than a fortieth of a pixel don't count, or rounding between tiles would keep
    // the view open.
    std::erase_if(open, [this](const Part& part) {
      return std::min(part.high.x - part.low.x, part.high.y - part.low.y) < m_unseen / 10;
    });
    if (open.empty()) {
      m_hidden = solid.first;
      break;
    }
  }
}

void Cover::CutOut(const Part& hidden, std::vector<Part>& parts) {
  static std::vector<Part> left;  // kept for its memory
  left.clear();
  for (const Part& part : parts) {
    const Part gone = Common(part, hidden);
    if (gone.IsEmpty()) {
      left.push_back(part);
      continue;
    }
    // Below and above in full width, then left and right at the height of the hole. A hole of 2 x
    // 2 in the middle of 10 x 10 leaves two parts of 10 x 4 and two of 4 x 2.
    for (const Part& beside :
         {Part{part.low, {part.high.x, gone.low.y}}, Part{{part.low.x, gone.high.y}, part.high},
          Part{{part.low.x, gone.low.y}, {gone.low.x, gone.high.y}},
          Part{{gone.high.x, gone.low.y}, {part.high.x, gone.high.y}}}) {
      if (!beside.IsEmpty()) left.push_back(beside);
    }
  }
  parts.swap(left);
}

// False: the quad is to be drawn as it is. True: seen takes its place, and when that is empty
// there is nothing to draw.
bool Cover::Cut(Quad quad, uint32_t first, const Texture* plain, std::vector<Vertex>& seen) const {
  seen.clear();
  if (Hides(first)) return true;
  const Vec2 way = quad[2].position.XY() - quad[0].position.XY();
  // The squares of two sides add up to at least twice their product, so a diagonal this short
  // rules out a large enough rectangle without further work.
  if (Dot(way, way) < 2 * kLeastQuad * m_viewArea) return false;
  const Part whole = Common(Around(quad), m_view);
  const auto isAsFirst = [&](const Vertex& corner) {
    return corner.color == quad[0].color && corner.more == quad[0].more;
  };
  if (whole.IsEmpty() || whole.Area() < kLeastQuad * m_viewArea || !std::ranges::all_of(quad, isAsFirst))
    return false;
  const bool isUpright = IsUpright(quad);
  // Upright parts can be cut from a turned quad when it covers the view, as the pieces are then
  // rectangles of the view. Otherwise its slanted edges show, and just the empty areas of its
  // picture can be left out.
  if (!isUpright && !ContainsView(quad)) return plain && CutTurned(quad, Find(quad, *plain).Mesh(), seen);

  static std::vector<Part> parts;  // kept for its memory
  parts.assign(1, whole);
  bool isCut = false;
  if (isUpright && plain) {
    const std::vector<Part>& all = Find(quad, *plain).filled;
    isCut = !all.empty();
    // The filled parts replace the whole. When none of them lies in the view, parts stays empty
    // and nothing is drawn.
    if (isCut) parts.clear();
    for (const Part& filled : all) {
      const Part part = Common(Place(quad, filled), m_view);
      if (!part.IsEmpty()) parts.push_back(part);
    }
  }
  for (const Solid& above : m_largest) {
    if (above.first <= first) continue;
    const Part hidden = Common(whole, above.part);
    // Once there are many parts the rest stays uncut: more is drawn, but the picture is the same.
    if (hidden.IsEmpty() || hidden.Area() < kLeastCut * m_viewArea || parts.size() >= kMostParts) continue;
    CutOut(hidden, parts);
    isCut = true;
  }
  if (!isCut) return false;
  const Sides sides(quad);
  for (const Part& part : parts) {
    for (Vec2 at : {part.low, Vec2{part.low.x, part.high.y}, part.high, Vec2{part.high.x, part.low.y}}) {
      Vertex& corner = seen.emplace_back(VertexAt(quad, sides.SharesAt(at)));
      // Set again from the part, because the way through shares rounds, and neighbours must meet
      // to the last bit.
      corner.position.x = at.x, corner.position.y = at.y;
    }
  }
  return true;
}

bool Cover::CutTurned(Quad quad, std::span<const Vec2> mesh, std::vector<Vertex>& seen) const {
  const Vec2 bent = VertexAt(quad, {1, 1}).position.XY() - quad[2].position.XY();
  const Vec2 low = quad[0].uv, high = quad[2].uv;
  // The mesh fits a parallelogram whose picture is upright in the sheet. Find goes by the first
  // and third corners alone, so the other two are checked here, before anything is added to seen.
  if (mesh.empty() || std::abs(bent.x) + std::abs(bent.y) > m_unseen / 10 ||
      quad[1].uv != Vec2{low.x, high.y} || quad[3].uv != Vec2{high.x, low.y}) {
    return false;
  }
  for (Vec2 shares : mesh) seen.push_back(VertexAt(quad, shares));
  return true;
}

}  // namespace engine
