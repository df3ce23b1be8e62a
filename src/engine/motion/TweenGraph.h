#pragma once
// Movements written into a template: flows with a name, each a tree of steps. A step begins when the one
// before it has ended; steps beside each other begin together.
//
//   { "id": "fly", "steps": [
//     { "Prepare": { "Target": "Coin", "Active": true, "Scale": [1, 1, 1] },
//       "then": [ { "PathToTargetV3": { "Target": "Coin", "TargetValue": "$End", "Duration": 0.6,
//                                       "CurvePathSmart": true },
//                   "then": [ { "Event": { "Event": "landed" } } ] },
//                 { "ScaleTo": { "Target": "Coin", "TargetValue": [0.6, 0.6, 1], "Duration": 0.6 } } ] } ] }
//
// A value stands there, or has a name by which code gives it: "$End", or with a first value {"$Pause": 0.2}.
#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/content/Template.h"
#include "engine/motion/Curve.h"
#include "engine/motion/PathCreator.h"
#include "engine/motion/Tween.h"

namespace engine {

constexpr auto EnumNames(LoopType) { return std::array{"Restart", "Yoyo", "Incremental"}; }
constexpr auto EnumNames(TurnMode) { return std::array{"Shortest", "Beyond360", "AddWorld", "AddLocal"}; }

template <class T>
struct PropertyReference {
  using Type = T;
  T value{};
  std::string name = {};  // empty: nobody else gives it
  bool isGiven = false;   // the template says something about it
  operator const T&() const { return value; }
  const T& operator*() const { return value; }
  const T* operator->() const { return &value; }
};
template <class T>
void FromJson(const Json& json, PropertyReference<T>& out, FieldLinks* links) {
  const auto isName = [](const std::string& text) { return text.size() > 1 && text[0] == '$'; };
  out.isGiven = true;
  if (json.IsString() && isName(json.AsString())) {
    out.name = json.AsString().substr(1);
  } else if (json.IsObject() && json.Members().size() == 1 && isName(json.Members()[0].first)) {
    out.name = json.Members()[0].first.substr(1);
    FromJson(json.Members()[0].second, out.value, links);
  } else {
    FromJson(json, out.value, links);
  }
}
template <class T>
void CopyField(const PropertyReference<T>& from, PropertyReference<T>& to, FieldLinks& links) {
  to = from;
  CopyField(from.value, to.value, links);
}

// A step on its way. One without a tween has done its work.
struct TweenUnit {
  Tween tween;
  std::function<void()> rewind;         // takes back what isn't the tween's
  std::function<void(float)> setSpeed;  // of a figure that moves by itself meanwhile; 0 holds it
  bool isFrom = false;
};

// ---------------------------------------------------------------- steps: Start throws when it can't be done

struct TweenTargetReference {
  PropertyReference<Ref<Node>> Target;
  FIELDS(Target)
  Node& Object() const;
};

// What all have in common that take a value to another.
struct TweeningReference : TweenTargetReference {
  PropertyReference<bool> From;    // from the value given here to where things stand
  PropertyReference<int> Loop{1};  // -1: endless
  PropertyReference<engine::LoopType> LoopType;
  PropertyReference<float> Delay, Duration;
  PropertyReference<engine::Curve> Curve;  // its ease; none: even
  FIELDS_AND(TweenTargetReference, From, Loop, LoopType, Delay, Duration, Curve)
  TweenUnit Run(Tween tween, bool isRelative = false) const;
};

struct MoveToReference : TweeningReference {
  static constexpr std::string_view Name = "MoveTo";
  PropertyReference<bool> Relative, WorldSpace;
  PropertyReference<Vec3> TargetValue;
  FIELDS_AND(TweeningReference, Relative, WorldSpace, TargetValue)
  TweenUnit Start() const;
};
struct MoveToTargetReference : TweeningReference {
  static constexpr std::string_view Name = "MoveToTarget";
  PropertyReference<Ref<Node>> TargetValue;
  FIELDS_AND(TweeningReference, TargetValue)
  TweenUnit Start() const;
};
// Along a drawn path, which is bent so that it leads from the one to the other; at an even speed.
struct PathToTargetReference : TweeningReference {
  static constexpr std::string_view Name = "PathToTarget";
  PropertyReference<Ref<PathCreator>> Path;
  PropertyReference<Ref<Node>> TargetValue;
  FIELDS_AND(TweeningReference, Path, TargetValue)
  TweenUnit Start() const;

 protected:
  std::vector<Vec3> FitPath(const std::string& name) const;
};
// The same for a path of one segment; slower where that is bent.
struct PathToTargetReferenceV2 : PathToTargetReference {
  static constexpr std::string_view Name = "PathToTargetV2";
  TweenUnit Start() const;
};
// On an arc; see ArcCurveConfig.
struct PathToTargetReferenceV3 : TweeningReference {
  static constexpr std::string_view Name = "PathToTargetV3";
  PropertyReference<Ref<Node>> TargetValue;
  PropertyReference<bool> CurvePathSmart;
  PropertyReference<float> CurvePathSmartArcStrength{1}, CurvePathStartArc, CurvePathStartRatio,
      CurvePathEndArc, CurvePathEndRatio{1};
  FIELDS_AND(TweeningReference, TargetValue, CurvePathSmart, CurvePathSmartArcStrength, CurvePathStartArc,
             CurvePathStartRatio, CurvePathEndArc, CurvePathEndRatio)
  TweenUnit Start() const;
};
struct RotateToReference : TweeningReference {
  static constexpr std::string_view Name = "RotateTo";
  PropertyReference<bool> Relative;
  PropertyReference<TurnMode> RotateType;
  PropertyReference<Vec3> TargetValue;  // degrees
  FIELDS_AND(TweeningReference, Relative, RotateType, TargetValue)
  TweenUnit Start() const;
};
struct ScaleToReference : TweeningReference {
  static constexpr std::string_view Name = "ScaleTo";
  PropertyReference<bool> Relative;
  PropertyReference<Vec3> TargetValue;
  FIELDS_AND(TweeningReference, Relative, TargetValue)
  TweenUnit Start() const;
};

enum class PunchType { Position, Rotation, Scale };
constexpr auto EnumNames(PunchType) { return std::array{"Position", "Rotation", "Scale"}; }
struct PunchReference : TweeningReference {
  static constexpr std::string_view Name = "Punch";
  PropertyReference<engine::PunchType> PunchType;
  PropertyReference<Vec3> PunchValue;
  PropertyReference<int> PunchVibrato{10};
  PropertyReference<float> PunchElasticity{1};
  FIELDS_AND(TweeningReference, PunchType, PunchValue, PunchVibrato, PunchElasticity)
  TweenUnit Start() const;
};
struct ShakeReference : TweeningReference {
  static constexpr std::string_view Name = "Shake";
  PropertyReference<engine::PunchType> ShakeType;
  PropertyReference<Vec3> ShakeValue;
  PropertyReference<int> ShakeVibrato{10};
  PropertyReference<float> ShakeRandomness{90};
  PropertyReference<bool> ShakeFadeOut{true};
  FIELDS_AND(TweeningReference, ShakeType, ShakeValue, ShakeVibrato, ShakeRandomness, ShakeFadeOut)
  TweenUnit Start() const;
};

enum class FadeType { CanvasGroup, Graphic };  // with all below it; or what the node itself shows
constexpr auto EnumNames(FadeType) { return std::array{"CanvasGroup", "Graphic"}; }
struct FadeToReference : TweeningReference {
  static constexpr std::string_view Name = "FadeTo";
  PropertyReference<engine::FadeType> FadeType;
  PropertyReference<float> TargetValue;
  FIELDS_AND(TweeningReference, FadeType, TargetValue)
  TweenUnit Start() const;
};
struct ColorReference : TweeningReference {
  static constexpr std::string_view Name = "ColorTo";
  PropertyReference<Color> TargetValue;
  FIELDS_AND(TweeningReference, TargetValue)
  TweenUnit Start() const;
};

// Of a material of the target's own.
enum class MaterialPropertyType { Float, Int, Color, Vector };
constexpr auto EnumNames(MaterialPropertyType) { return std::array{"Float", "Int", "Color", "Vector"}; }
struct MaterialPropertyReference : TweeningReference {
  static constexpr std::string_view Name = "MaterialProperty";
  PropertyReference<MaterialPropertyType> PropertyType;
  PropertyReference<std::string> PropertyName;
  PropertyReference<float> FloatValue;
  PropertyReference<int> IntValue;
  PropertyReference<Color> ColorValue;
  PropertyReference<Rect> VectorValue;  // [x, y, z, w]
  FIELDS_AND(TweeningReference, PropertyType, PropertyName, FloatValue, IntValue, ColorValue, VectorValue)
  TweenUnit Start() const;
};
// A slider's value.
struct ProgressToReference : TweeningReference {
  static constexpr std::string_view Name = "ProgressTo";
  PropertyReference<float> StartValue, TargetValue;
  FIELDS_AND(TweeningReference, StartValue, TargetValue)
  TweenUnit Start() const;
};

// ---------------------------------------------------------------- steps that are done at once

struct SortingLayerReference : TweenTargetReference {
  static constexpr std::string_view Name = "SortingLayer";
  PropertyReference<std::string> SortingLayer;
  PropertyReference<int> OrderInLayer;
  FIELDS_AND(TweenTargetReference, SortingLayer, OrderInLayer)
  TweenUnit Start() const;
};
// Sets what is given.
struct PrepareReference : TweenTargetReference {
  static constexpr std::string_view Name = "Prepare";
  PropertyReference<bool> Active;
  PropertyReference<Vec3> Position, WorldPosition, Rotation, WorldRotation, Scale;
  PropertyReference<float> Alpha;
  PropertyReference<engine::Color> Color;
  FIELDS_AND(TweenTargetReference, Active, Position, WorldPosition, Rotation, WorldRotation, Scale, Alpha,
             Color)
  TweenUnit Start() const;
};
struct EventReference {
  static constexpr std::string_view Name = "Event";
  PropertyReference<std::string> Event, Parameter;  // for TweenGraphView::OnEvent
  FIELDS(Event, Parameter)
  TweenUnit Start() const;
};
struct DelayReference {
  static constexpr std::string_view Name = "Delay";
  PropertyReference<float> Delay;
  FIELDS(Delay)
  TweenUnit Start() const;
};

// ---------------------------------------------------------------- steps for figures that move by themselves

struct AnimatorControlReference : TweenTargetReference {
  static constexpr std::string_view Name = "AnimatorControl";
  std::map<std::string, int> IntControls;  // by parameter
  std::map<std::string, float> FloatControls;
  std::map<std::string, bool> BoolControls, TriggerControls;
  FIELDS_AND(TweenTargetReference, IntControls, FloatControls, BoolControls, TriggerControls)
  TweenUnit Start() const;
};
struct AnimationControlReference : TweenTargetReference {
  static constexpr std::string_view Name = "AnimationControl";
  PropertyReference<bool> PlayOrStop{true};
  PropertyReference<std::string> Animation;
  FIELDS_AND(TweenTargetReference, PlayOrStop, Animation)
  TweenUnit Start() const;
};
struct ParticleSystemControlReference : TweenTargetReference {
  static constexpr std::string_view Name = "ParticleSystemControl";
  PropertyReference<bool> PlayOrStop{true}, EnableLoop;
  FIELDS_AND(TweenTargetReference, PlayOrStop, EnableLoop)
  TweenUnit Start() const;
};
struct SpineControlReference : TweenTargetReference {
  static constexpr std::string_view Name = "SpineControl";
  PropertyReference<bool> PlayOrStop{true}, Loop;
  PropertyReference<std::string> Animation;
  FIELDS_AND(TweenTargetReference, PlayOrStop, Loop, Animation)
  TweenUnit Start() const;
};

// ---------------------------------------------------------------- the tree

using TweenReference =
    std::variant<DelayReference, MoveToReference, MoveToTargetReference, PathToTargetReference,
                 PathToTargetReferenceV2, PathToTargetReferenceV3, RotateToReference, ScaleToReference,
                 PunchReference, ShakeReference, FadeToReference, ColorReference, MaterialPropertyReference,
                 ProgressToReference, SortingLayerReference, PrepareReference, EventReference,
                 AnimatorControlReference, AnimationControlReference, ParticleSystemControlReference,
                 SpineControlReference>;

struct TweenFlowNode {
  TweenReference step;
  std::vector<TweenFlowNode> children;  // "then"
  int Count() const;                    // with all after it
};
void FromJson(const Json& json, TweenFlowNode& out, FieldLinks* links);
void CopyField(const std::vector<TweenFlowNode>& from, std::vector<TweenFlowNode>& to, FieldLinks& links);

struct TweenFlow {
  std::string id;  // flows of the same one play together
  bool autoPlay = false;
  std::vector<TweenFlowNode> steps;
  FIELDS(id, autoPlay, steps)
};

}  // namespace engine
