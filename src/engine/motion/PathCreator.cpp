/*
 * Edits a chain of Bezier segments in which indices 0, 3, 6 and so on are anchors and the others
 * control points. Moving a point either drags or turns the control points near it, or lays them
 * anew from the anchors in automatic mode. For reading, the points are turned into world
 * positions, segment by segment.
 */
#include "engine/motion/PathCreator.h"

#include <algorithm>

namespace engine {

static Vec2 Direction(Vec2 v) { return Vec3(v).Normalized().XY(); }

void PathCreator::MovePoint(int index, Vec2 position) {
  const bool isAnchor = index % 3 == 0;
  if (!isAnchor && autoSetControlPoints) return;
  const Vec2 way = position - At(index);
  At(index) = position;
  if (autoSetControlPoints) {
    AutoSetAllAffectedControlPoints(index);
  } else if (isAnchor) {
    for (int control : {index - 1, index + 1}) {
      if (Has(control)) At(control) += way;
    }
  } else {
    // Finds the anchor beside this control point and the one beyond it: index 2 has anchor 3 and
    // opposite 4, index 4 has anchor 3 and opposite 2. The opposite one turns but keeps its
    // distance.
    const int side = (index + 1) % 3 == 0 ? 1 : -1, opposite = index + 2 * side;
    if (!Has(opposite)) return;
    const Vec2 anchor = At(index + side);
    At(opposite) = anchor + Direction(anchor - position) * (anchor - At(opposite)).Length();
  }
}

// On a line through the anchor that leads from one neighbour towards the other.
void PathCreator::AutoSetAnchorControlPoints(int anchor) {
  const Vec2 here = At(anchor);
  Vec2 line;
  float reach[2] = {0, 0};
  for (int side : {-1, 1}) {
    if (!Has(anchor + 3 * side)) continue;
    const Vec2 way = At(anchor + 3 * side) - here;
    // The line points towards the previous anchor, so the reach is positive on that side and
    // negative on the other. Each control point then lies half as far away as the anchor on its
    // side.
    line -= Direction(way) * float(side);
    reach[side > 0] = -float(side) * way.Length();
  }
  for (int side : {-1, 1}) {
    if (Has(anchor + side)) At(anchor + side) = here + Direction(line) * (reach[side > 0] * 0.5f);
  }
}

void PathCreator::AutoSetAllAffectedControlPoints(int anchor) {
  for (int near : {anchor - 3, anchor, anchor + 3}) {
    if (Has(near)) AutoSetAnchorControlPoints(LoopIndex(near));
  }
  // The ends of an open path have a neighbour on one side only, so their control points go halfway
  // to the next control point instead.
  if (isClosed || NumPoints() < 4) return;
  const int last = NumPoints() - 1;
  At(1) = (At(0) + At(2)) / 2;
  At(last - 1) = (At(last) + At(last - 2)) / 2;
}

Vec3 PathCreator::WorldPoint(int index) const {
  // On a closed path the last segment ends at index NumPoints, which wraps round to the first
  // anchor.
  const size_t at = size_t(LoopIndex(index));
  const bool isMapped =
      mappingPoints.size() == points.size() && std::all_of(mappingPoints.begin(), mappingPoints.end(),
                                                           [](const Ref<Node>& node) { return bool(node); });
  return isMapped ? mappingPoints[at]->Position() : GetNode().ToWorld(points[at]);
}

std::vector<Vec3> PathCreator::GetCubicBizerPath() const {
  std::vector<Vec3> path;
  for (int segment = 0; segment < NumSegments(); ++segment) {
    for (int point : {3, 1, 2}) path.push_back(WorldPoint(3 * segment + point));
  }
  return path;
}

}  // namespace engine
