/*
 * Builds image geometry from shares of the whole sprite, which are mapped twice: to a place in the
 * node and to a uv in the texture. The constructor works out which share has pixels, and AddPart
 * and AddTriangle cut everything down to it before UvOf is asked. AddFilled uses AddPart for
 * straight fills and a fan of triangles for radial ones. AddStretched takes ready pieces from
 * StretchSprite instead.
 */
#include "engine/ui/ImageMesh.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

Vec2 LerpWithin(const Rect& rect, Vec2 share) { return rect.Min() + rect.Size() * share; }

}  // namespace

ImageMesh::ImageMesh(GraphicMesh& mesh, const Sprite* sprite, uint32_t color)
    : m_mesh(mesh), m_sprite(sprite), m_color(color) {
  // Without a sprite the defaults stay: all of the square is drawn, with uv from 0 to 1.
  if (!sprite) return;
  const Rect all = sprite->Bounds(), drawn = sprite->DrawnBounds();
  if (all.width <= 0 || all.height <= 0) return;
  // Bounds 100 wide from 0, with pixels from 10 to 90, give x = 0.1 and width = 0.8.
  m_drawn = {(drawn.x - all.x) / all.width, (drawn.y - all.y) / all.height, drawn.width / all.width,
             drawn.height / all.height};
  m_uv = sprite->DrawnUv();
}

Vec2 ImageMesh::UvOf(Vec2 part) const {
  // With pixels from 0.1 to 0.9, a part of 0.5 lies halfway through m_uv. The lower limit keeps an
  // empty width from dividing by zero.
  return {m_uv.x + (part.x - m_drawn.x) / std::max(m_drawn.width, 1e-6f) * m_uv.width,
          m_uv.y + (part.y - m_drawn.y) / std::max(m_drawn.height, 1e-6f) * m_uv.height};
}

void ImageMesh::AddPart(const Rect& place, const Rect& part) {
  if (place.width <= 0 || place.height <= 0 || part.width <= 0 || part.height <= 0) return;
  // Only the overlap is drawn, at its own place: if pixels go from 0.1 to 0.9, a place 100 wide
  // gets a quad from 10 to 90, not one stretched to the edges.
  const Vec2 low{std::max(part.x, m_drawn.x), std::max(part.y, m_drawn.y)};
  const Vec2 high{std::min(part.Right(), m_drawn.Right()), std::min(part.Top(), m_drawn.Top())};
  if (low.x >= high.x || low.y >= high.y) return;
  auto placeOf = [&](Vec2 p) {
    return LerpWithin(place, {(p.x - part.x) / part.width, (p.y - part.y) / part.height});
  };
  const Vec2 from = placeOf(low), to = placeOf(high), uvFrom = UvOf(low), uvTo = UvOf(high);
  m_mesh.AddQuad({from.x, from.y, to.x - from.x, to.y - from.y},
                 {uvFrom.x, uvFrom.y, uvTo.x - uvFrom.x, uvTo.y - uvFrom.y}, m_color);
}

void ImageMesh::AddStretched(const Rect& place, const SpriteStretch& how) {
  if (!m_sprite) return AddPart(place, {0, 0, 1, 1});
  for (const SpritePiece& piece : StretchSprite(*m_sprite, place, how))
    m_mesh.AddQuad(piece.place, piece.uv, m_color);
}

// ---------------------------------------------------------------- up to an amount

void ImageMesh::AddFilled(const Rect& place, FillMethod method, FillOrigin origin, bool clockwise,
                          float amount) {
  amount = Clamp01(amount);
  if (amount >= 1) return AddPart(place, {0, 0, 1, 1});
  if (amount <= 0) return;
  if (method == FillMethod::Horizontal || method == FillMethod::Vertical) {
    const bool fromEnd = origin == FillOrigin::Right || origin == FillOrigin::Top;
    // 0.3 from the right shows the part from 0.7 to 1 in the same share of the place, so the
    // picture is uncovered and not squeezed.
    const float from = fromEnd ? 1 - amount : 0;
    const Rect part = method == FillMethod::Horizontal ? Rect{from, 0, amount, 1} : Rect{0, from, 1, amount};
    const Vec2 low = LerpWithin(place, part.Min());
    return AddPart({low.x, low.y, place.width * part.width, place.height * part.height}, part);
  }

  // A fan around the point that the origin stands for, measured in a square so that each corner is reached at
  // the same share whatever the picture's proportions.
  struct Fan {
    Vec2 middle, reach;
    float inwards;  // direction from the origin into the picture, in degrees
  };
  // Indexed by FillOrigin, so the rows must keep the order of that enum. The reach is how far the
  // fan extends from its middle along each axis.
  static constexpr Fan kFans[] = {{{0, 0.5f}, {1, 0.5f}, 0},  {{1, 0.5f}, {1, 0.5f}, 180},
                                  {{0.5f, 0}, {0.5f, 1}, 90}, {{0.5f, 1}, {0.5f, 1}, 270},
                                  {{0, 0}, {1, 1}, 45},       {{0, 1}, {1, 1}, 315},
                                  {{1, 1}, {1, 1}, 225},      {{1, 0}, {1, 1}, 135}};
  Fan fan = kFans[size_t(origin)];
  const float sweep = method == FillMethod::Radial90 ? 90 : method == FillMethod::Radial180 ? 180 : 360;
  // A full circle turns around the centre; of the origin only the direction is left, which decides
  // where it starts.
  if (method == FillMethod::Radial360) fan.middle = fan.reach = {0.5f, 0.5f};
  auto cornerAt = [&](float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const Vec2 direction{std::cos(angle), std::sin(angle)};
    // Dividing by the longer side moves the point from the circle out to the square: 30 degrees,
    // (0.87, 0.5), becomes (1, 0.58).
    const float edge = std::max(std::abs(direction.x), std::abs(direction.y));
    const Vec2 part = fan.middle + fan.reach * (direction / edge);
    return Corner{LerpWithin(place, part), part};
  };
  const float direction = clockwise ? -1.0f : 1.0f;
  // The sweep is centred on the inward direction. Bottom, Radial360 and clockwise start at 90 +
  // 180 = 270 degrees, straight down; an amount of 0.25 ends at 180, on the left.
  const float first = fan.inwards - direction * sweep / 2, last = first + direction * sweep * amount;
  const Corner middle{LerpWithin(place, fan.middle), fan.middle};
  float angle = first;
  while (direction * (last - angle) > 0.001f) {
    // On to the next corner of the square, or to the end.
    const float turns = (angle * direction - 45) / 90;
    // Corners lie at 45 degrees and every 90 from there. Clockwise from 270, turns is -3.5 and the
    // corner 225. The small excess over 1 matters when the angle is already a corner: rounding
    // could otherwise yield that same corner again, and the loop would not advance.
    const float corner = direction * (std::floor(turns + 1.0001f) * 90 + 45);
    const float next = direction * (last - corner) > 0 ? corner : last;
    const Corner a = cornerAt(angle), b = cornerAt(next);
    // The order is swapped so that the triangles wind the same way in both directions.
    if (clockwise)
      AddTriangle(middle, a, b);
    else
      AddTriangle(middle, b, a);
    angle = next;
  }
}

// Without the parts of the triangle where the sprite has no pixels.
void ImageMesh::AddTriangle(const Corner& a, const Corner& b, const Corner& c) {
  // Each cut keeps the polygon convex and adds at most one corner, so three can become seven.
  std::vector<Corner> corners{a, b, c}, kept;
  auto cut = [&](auto inside) {  // inside: how far a corner lies on the good side
    kept.clear();
    for (size_t i = 0; i < corners.size(); ++i) {
      const Corner &from = corners[i], &to = corners[(i + 1) % corners.size()];
      const float one = inside(from.part), other = inside(to.part);
      if (one >= 0) kept.push_back(from);
      if ((one >= 0) != (other >= 0)) {
        // Distances of 0.2 and -0.3 give a share of 0.4. The signs differ here, so the divisor is
        // not zero. Place and part move by the same share and stay matched.
        const float share = one / (one - other);
        kept.push_back({Lerp(from.place, to.place, share), Lerp(from.part, to.part, share)});
      }
    }
    corners.swap(kept);
  };
  cut([&](Vec2 p) { return p.x - m_drawn.x; });
  cut([&](Vec2 p) { return m_drawn.Right() - p.x; });
  cut([&](Vec2 p) { return p.y - m_drawn.y; });
  cut([&](Vec2 p) { return m_drawn.Top() - p.y; });
  // Nothing is left when the triangle lies wholly in the empty edges.
  if (corners.size() < 3) return;
  const int first = int(m_mesh.vertices.size());
  for (const Corner& corner : corners) m_mesh.AddVertex(corner.place, UvOf(corner.part), m_color);
  // A fan from the first corner suffices for a convex polygon: five corners give three triangles.
  // Indices count from the vertices that were there before.
  for (int i = 2; i < int(corners.size()); ++i) m_mesh.AddTriangle(first, first + i - 1, first + i);
}

}  // namespace engine
