#pragma once
// A path drawn into a template, for things to fly along: anchors with two control points between each and the
// next, in the space of its node.
//
//   "PathCreator": { "points": [[0, 0], [-80, 200], [120, 260], [300, 40]] }
#include <vector>

#include "engine/base/Fields.h"
#include "engine/scene/Node.h"

namespace engine {

// The game doesn't use this yet: no template has it.
class PathCreator final : public Component {
 public:
  std::vector<Vec2> points;
  std::vector<Ref<Node>> mappingPoints;  // stand for the points, when there is one for each
  bool isClosed = false;                 // the last anchor leads back to the first
  bool autoSetControlPoints = false;     // control points follow the anchors
  FIELDS(points, mappingPoints, isClosed, autoSetControlPoints)

  int NumPoints() const { return int(points.size()); }
  int NumSegments() const { return NumPoints() / 3; }
  // An anchor takes its control points along; a control point keeps the one opposite in line.
  void MovePoint(int index, Vec2 position);
  // Where it lies in the world: of each segment the end, then its first and its second control point.
  std::vector<Vec3> GetCubicBizerPath() const;

 private:
  bool Has(int index) const { return isClosed || (index >= 0 && index < NumPoints()); }
  Vec2& At(int index) { return points[size_t(LoopIndex(index))]; }
  int LoopIndex(int index) const { return (index + NumPoints()) % NumPoints(); }
  Vec3 WorldPoint(int index) const;
  void AutoSetAnchorControlPoints(int anchor);
  void AutoSetAllAffectedControlPoints(int anchor);
};

}  // namespace engine
