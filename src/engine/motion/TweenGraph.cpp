/*
 * Reads trees of steps from JSON, copies and counts them, and turns the steps that move, turn,
 * scale, punch or shake a node into tweens. Reading picks a step's type by its key and fills its
 * fields. Later its Start checks the nodes it needs, builds a tween and hands it to Run, which
 * puts on the settings these steps share. A node that isn't set makes Start throw before there is
 * a tween.
 */
#include "engine/motion/TweenGraph.h"

#include <stdexcept>

#include "engine/motion/ArcCurvePath.h"

namespace engine {
namespace {

// Fills the step whose kind has this name; false when none has.
template <size_t I = 0>
bool ReadStep(std::string_view kind, const Json& json, TweenReference& out, FieldLinks* links) {
  if constexpr (I == std::variant_size_v<TweenReference>) {
    return false;
  } else {
    // Kinds are tried in the variant's order: "MoveTo" fails at index 0, DelayReference, and fits
    // at index 1. Past the last one the answer is false.
    if (kind != std::variant_alternative_t<I, TweenReference>::Name)
      return ReadStep<I + 1>(kind, json, out, links);
    // emplace drops the step held before and makes a fresh one, so a field the JSON leaves out has
    // its default.
    FromJson(json, out.emplace<I>(), links);
    return true;
  }
}

}  // namespace

// Without a step key out.step stays as it was; in a new node that is a DelayReference, the
// variant's first type. Of two step keys the later one wins.
void FromJson(const Json& json, TweenFlowNode& out, FieldLinks* links) {
  if (!json.IsObject()) FailField(json, "a step was expected");
  for (const auto& [kind, value] : json.Members()) {
    if (kind == "then") {
      FromJson(value, out.children, links);
    } else if (!ReadStep(kind, value, out.step, links)) {
      FailField(value, "there is no step \"" + kind + "\"");
    }
  }
}

void CopyField(const std::vector<TweenFlowNode>& from, std::vector<TweenFlowNode>& to, FieldLinks& links) {
  // Has to come first: it gives to[i].step the type of from[i].step, without which std::get below
  // would throw.
  to = from;
  for (size_t i = 0; i < from.size(); ++i) {
    std::visit(
        [&](auto& copy) {
          CopyFields(std::get<std::remove_reference_t<decltype(copy)>>(from[i].step), copy, links);
        },
        to[i].step);
    CopyField(from[i].children, to[i].children, links);
  }
}

// The node itself and everything below it. In the header's example Prepare has 1 + (1 + 1) + 1 =
// 4.
int TweenFlowNode::Count() const {
  int count = 1;
  for (const TweenFlowNode& child : children) count += child.Count();
  return count;
}

// ---------------------------------------------------------------- movement

static Node& Destination(const PropertyReference<Ref<Node>>& value, const std::string& step) {
  if (!*value) throw std::runtime_error(step + " destination is required but not set");
  return **value;
}

// Carries the node over a curve; `t` goes from 0 to 1.
static Tween TweenCurve(Node& node, Vec3 control1, Vec3 control2, Vec3 end, float seconds) {
  // The start is copied now, when the step begins, while the node is held by reference and must be
  // there whenever this is called. A t outside 0 to 1 leaves the node at an end of the curve.
  const auto move = [&node, start = node.Position(), control1, control2, end](float t) {
    node.SetPosition(CubicBezier(start, control1, control2, end, Clamp01(t)));
  };
  // TweenFloat sees only numbers and a callback, so it has to be told whose tween this is.
  return TweenFloat(0, 1, seconds, move).SetTarget(&node);
}

Node& TweenTargetReference::Object() const {
  if (!*Target) throw std::runtime_error("Tween target is null; check whether tween target is assigned");
  return **Target;
}

TweenUnit TweeningReference::Run(Tween tween, bool isRelative) const {
  tween.SetDelay(Delay).SetLoops(Loop, LoopType);
  // Asks isGiven, since the property holds some Curve even when the template names none.
  if (Curve.isGiven) {
    tween.SetEase(*Curve);
  } else {
    tween.SetEase(Ease::Linear);
  }
  if (From) {
    tween.From(isRelative);
  } else {
    tween.SetRelative(isRelative);
  }
  // isFrom goes along because such a tween ends where things stood, and rewinding has to know
  // which end that is.
  return {.tween = tween, .isFrom = From};
}

TweenUnit MoveToReference::Start() const {
  return Run(WorldSpace ? TweenMoveWorld(&Object(), TargetValue, Duration)
                        : TweenMove(&Object(), TargetValue, Duration),
             Relative);
}

TweenUnit MoveToTargetReference::Start() const {
  Node& node = Object();
  // Takes the destination's position once; if that node moves later, the tween doesn't follow.
  return Run(TweenMoveWorld(&node, Destination(TargetValue, "MoveToTarget").Position(), Duration));
}

std::vector<Vec3> PathToTargetReference::FitPath(const std::string& name) const {
  const Node& node = Object();
  if (!*Path) throw std::runtime_error(name + " requires PathCreator but it is not set");
  PathCreator& path = **Path;
  const Vec3 end = Destination(TargetValue, name).Position();
  // Moves the ends of the PathCreator itself, in its node's own space, before the curve is read
  // from it.
  path.MovePoint(0, path.GetNode().ToLocal(node.Position()).XY());
  path.MovePoint(path.NumPoints() - 1, path.GetNode().ToLocal(end).XY());
  std::vector<Vec3> points = path.GetCubicBizerPath();
  // The path is flat, so the node keeps its depth: from z 5 to a destination at z 0 it arrives at
  // z 5.
  for (Vec3& point : points) point.z = node.Position().z;
  return points;
}

TweenUnit PathToTargetReference::Start() const {
  return Run(TweenPathWorld(&Object(), FitPath("PathToTarget"), Duration, PathKind::Bezier));
}

TweenUnit PathToTargetReferenceV2::Start() const {
  const std::vector<Vec3> points = FitPath("PathToTargetV2");
  // The three points are the end, then the two control points; the start isn't among them, and
  // TweenCurve takes it from the node.
  if (points.size() != 3) throw std::runtime_error("PathToTargetV2 path must be a cubic Bezier curve");
  return Run(TweenCurve(Object(), points[1], points[2], points[0], Duration));
}

TweenUnit PathToTargetReferenceV3::Start() const {
  Node& node = Object();
  const Vec3 end = Destination(TargetValue, "PathToTargetV3").Position();
  // Needs no drawn path: both control points come from the two ends and the arc settings.
  const auto [control1, control2] = CalculateControlPoints(node.Position(), end,
                                                           {.smart = CurvePathSmart,
                                                            .smartArcStrength = CurvePathSmartArcStrength,
                                                            .startArc = CurvePathStartArc,
                                                            .endArc = CurvePathEndArc,
                                                            .startRatio = CurvePathStartRatio,
                                                            .endRatio = CurvePathEndRatio});
  return Run(TweenCurve(node, control1, control2, end, Duration));
}

TweenUnit RotateToReference::Start() const {
  return Run(TweenTurn(&Object(), *TargetValue, Duration, RotateType), Relative);
}

TweenUnit ScaleToReference::Start() const {
  return Run(TweenScale(&Object(), *TargetValue, Duration), Relative);
}

TweenUnit PunchReference::Start() const {
  // The three functions take the same arguments, so only the choice differs. The type is written
  // engine::PunchType because the member of that name hides it.
  const auto tween = *PunchType == engine::PunchType::Position   ? TweenPunchMove
                     : *PunchType == engine::PunchType::Rotation ? TweenPunchTurn
                                                                 : TweenPunchScale;
  return Run(tween(&Object(), PunchValue, Duration, PunchVibrato, PunchElasticity));
}

TweenUnit ShakeReference::Start() const {
  const auto tween = *ShakeType == engine::PunchType::Position   ? TweenShakeMove
                     : *ShakeType == engine::PunchType::Rotation ? TweenShakeTurn
                                                                 : TweenShakeScale;
  return Run(tween(&Object(), ShakeValue, Duration, ShakeVibrato, ShakeRandomness, ShakeFadeOut));
}

}  // namespace engine
