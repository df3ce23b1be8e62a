// Tweens that carry a node along a path, at an even speed.
#include <algorithm>

#include "engine/motion/ArcCurvePath.h"
#include "engine/motion/TweenState.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr int kPieces = 12;  // in which a segment's length is measured

// Begin lays out the curve from where the node stands and measures it into a table of lengths.
// Show looks up the travelled length there to find the curve's parameter, which is what makes the
// speed even across long and short segments.
class PathChange final : public TweenChange {
 public:
  PathChange(Node* node, std::vector<Vec3> points, PathKind kind, bool world)
      : m_node(node), m_points(std::move(points)), m_kind(kind), m_world(world) {}

  void SetRelative(bool relative) override { m_relative = relative; }

  void Begin() override {
    Vec3 start = m_world ? m_node->Position() : m_node->LocalPosition();
    // Relative points count from the start; otherwise the origin is zero and they are taken as
    // they are.
    Build(start, m_relative ? start : Vec3());
    m_lengths.assign(1, 0);
    Vec3 last = start;
    for (const Segment& segment : m_segments) {
      // Lengths are straight lines between neighbouring points of the curve. With the leading 0,
      // the table holds 12 entries per segment plus one.
      for (int i = 1; i <= kPieces; ++i) {
        Vec3 point = segment.At(float(i) / kPieces);
        m_lengths.push_back(m_lengths.back() + Distance(last, point));
        last = point;
      }
    }
  }

  void Show(float progress, int) override {
    // Without segments the table holds a single 0, and the search range below would end before it
    // begins.
    if (m_segments.empty()) return;
    float way = progress * m_lengths.back();
    // The first and last entries are left out of the search, so `next` has an entry before it and
    // can be read even when an ease overshoots either end.
    auto next = std::upper_bound(m_lengths.begin() + 1, m_lengths.end() - 1, way);
    size_t piece = size_t(next - m_lengths.begin()) - 1;
    float length = *next - m_lengths[piece];
    // Segments of 12 and 36 have pieces of 1 and 3. At half way, 24, the next entry is 27, the
    // piece is 16, and place is 16 / 12 = 1.33: a third into the second segment. A piece without
    // length would divide by zero.
    float place = (float(piece) + (length > 0 ? (way - m_lengths[piece]) / length : 0)) / kPieces;
    // At the very end place equals the number of segments, and the last one is then asked for t =
    // 1.
    size_t segment = std::min(size_t(std::max(place, 0.0f)), m_segments.size() - 1);
    Vec3 point = m_segments[segment].At(place - float(segment));
    if (m_world)
      m_node->SetPosition(point);
    else
      m_node->SetLocalPosition(point);
  }

 private:
  struct Segment {
    Vec3 a, b, c, d;
    Vec3 At(float t) const { return CubicBezier(a, b, c, d, t); }
  };

  void Build(Vec3 start, Vec3 origin) {
    m_segments.clear();
    if (m_kind == PathKind::Bezier) {
      // Points come in threes: the end first, then the two control points. An incomplete group at
      // the end is ignored.
      for (size_t i = 0; i + 2 < m_points.size(); i += 3) {
        Vec3 end = m_points[i] + origin;
        m_segments.push_back({start, m_points[i + 1] + origin, m_points[i + 2] + origin, end});
        start = end;
      }
      return;
    }
    std::vector<Vec3> line{start};
    for (Vec3 point : m_points) line.push_back(point + origin);
    for (size_t i = 0; i + 1 < line.size(); ++i) {
      Vec3 a = line[i], d = line[i + 1];
      // Control points at the thirds make the cubic a straight line run through evenly.
      Vec3 out = (d - a) / 3, in = out;
      if (m_kind == PathKind::Smooth) {
        // At an inner point both neighbouring segments use a sixth of the way from the point
        // before it to the one after, so the direction doesn't break there. The path's two ends
        // keep the straight third.
        if (i > 0) out = (d - line[i - 1]) / 6;
        if (i + 2 < line.size()) in = (line[i + 2] - a) / 6;
      }
      m_segments.push_back({a, a + out, d - in, d});
    }
  }

  Node* m_node;
  std::vector<Vec3> m_points;
  PathKind m_kind;
  bool m_world, m_relative = false;
  std::vector<Segment> m_segments;
  std::vector<float> m_lengths;  // from the start to each piece's end
};

Tween StartPath(Node* node, std::vector<Vec3> points, float seconds, PathKind kind, bool world) {
  return TweenState::Create(std::make_unique<PathChange>(node, std::move(points), kind, world), seconds, node)
      .SetTarget(node);
}

}  // namespace

Tween TweenPath(Node* node, std::vector<Vec3> points, float seconds, PathKind kind) {
  return StartPath(node, std::move(points), seconds, kind, false);
}
Tween TweenPathWorld(Node* node, std::vector<Vec3> points, float seconds, PathKind kind) {
  return StartPath(node, std::move(points), seconds, kind, true);
}

}  // namespace engine
