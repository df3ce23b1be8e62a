// The steps that change how something looks, and those that only wait or tell.
#include <stdexcept>

#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Sequence.h"
#include "engine/motion/TweenGraph.h"
#include "engine/scene/Animatable.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Slider.h"

namespace engine {

// The component on this node that has such a value; throws when there is none.
template <class T>
static T& Find(const Node& node, const char* missing) {
  if (T* found = node.Get<T>()) return *found;
  throw std::runtime_error(missing);
}

TweenUnit FadeToReference::Start() const {
  if (*FadeType == engine::FadeType::CanvasGroup) {
    // Called just for its exception: TweenFade looks up the Fadable itself, and without one it
    // would pass the time without a word.
    Find<Fadable>(Object(), "FadeTo type is CanvasGroup but the required component was not found");
    return Run(TweenFade(&Object(), TargetValue, Duration));
  }
  // TweenFade won't do here, because it prefers a Fadable when the node has both, and would then
  // fade the group instead of the picture.
  auto& picture = Find<Tintable>(
      Object(), "FadeTo type is Graphic or SpriteRenderer but the required component was not found");
  // Each write reads the colour anew and replaces alpha alone, so that red, green and blue may
  // change meanwhile. The lambdas hold a plain reference, hence the picture itself as target; the
  // cast is needed because Tintable is not a Component by type.
  return Run(TweenFloat([&picture] { return picture.GetColor().a; },
                        [&picture](float alpha) { picture.SetColor(picture.GetColor().WithAlpha(alpha)); },
                        TargetValue, Duration)
                 .SetTarget(dynamic_cast<Component*>(&picture)));
}

TweenUnit ColorReference::Start() const {
  // Just a check, its result is dropped. TweenColor would silently do nothing on a node without a
  // Tintable.
  Find<Tintable>(Object(),
                 "ColorTo type is Graphic or SpriteRenderer but the required component was not found");
  return Run(TweenColor(&Object(), TargetValue, Duration));
}

TweenUnit MaterialPropertyReference::Start() const {
  auto* renderer = Object().Get<Renderer>();
  auto* graphic = Object().Get<Graphic>();
  // Points to the component's slot, not to the material, because the slot is given another
  // material below. A Renderer goes before a Graphic.
  Asset<Material>* material = renderer ? &renderer->material : graphic ? &graphic->material : nullptr;
  if (!material || !*material) throw std::runtime_error("No editable Renderer/Graphic material was found");
  const std::string& name = PropertyName;
  if (name.empty()) throw std::runtime_error("Material property name is empty");
  if (!(*material)->HasProperty(name)) {
    throw std::runtime_error("Material '" + (*material)->Name() + "' is missing property '" + name + "'");
  }
  // The node gets a copy of its own, so that the tween doesn't change the look of others that
  // share the asset.
  const auto mine = std::make_shared<Material>(**material);
  *material = mine;

  // All four kinds travel as four numbers in a Color, so one Lerp serves them. A float of 0.5
  // becomes {0.5, 0, 0, 0}, and write reads back just the first.
  Color to = ColorValue;
  if (*PropertyType == MaterialPropertyType::Float) to = {FloatValue, 0, 0, 0};
  if (*PropertyType == MaterialPropertyType::Int) to = {float(*IntValue), 0, 0, 0};
  if (*PropertyType == MaterialPropertyType::Vector) {
    to = {VectorValue->x, VectorValue->y, VectorValue->width, VectorValue->height};
  }
  const Material::Value* set = mine->Find(name);
  // Without a value set on the material the change starts from zeros.
  const Color from = set ? Color{(*set)[0], (*set)[1], (*set)[2], (*set)[3]} : Color{0, 0, 0, 0};
  const auto write = [mine, name, from, to, type = *PropertyType](float share) {
    const Color now = Lerp(from, to, share);
    switch (type) {
      case MaterialPropertyType::Float:
        return mine->SetNumber(name, now.r);
      case MaterialPropertyType::Int:
        // From 0 to 10 at a share of 0.33 gives 3.3, written as 3.
        return mine->SetNumber(name, std::nearbyint(now.r));
      case MaterialPropertyType::Color:
        return mine->SetColor(name, now);
      case MaterialPropertyType::Vector:
        return mine->SetVector(name, now.r, now.g, now.b, now.a);
    }
  };
  return Run(TweenFloat(0, 1, Duration, write).SetTarget(&Object()));
}

TweenUnit ProgressToReference::Start() const {
  auto& slider = Find<Slider>(Object(), "ProgressTo requires a Slider component but none was found");
  // Set at once, and the tween too starts from StartValue, whatever the slider showed before.
  slider.value = StartValue;
  return Run(TweenFloat(StartValue, TargetValue, Duration, [&slider](float value) {
               slider.value = value;
             }).SetTarget(&slider));
}

TweenUnit SortingLayerReference::Start() const {
  auto* canvas = Object().Get<Canvas>();
  // A canvas counts only while it overrides sorting; otherwise a SpriteRenderer is required, even
  // if there is a canvas. The cast gives both branches of the conditional one type.
  Renderer& renderer =
      canvas && canvas->overrideSorting
          ? *canvas
          : static_cast<Renderer&>(Find<SpriteRenderer>(
                Object(),
                "SortingLayer requires Canvas or SpriteRenderer but the required component was not found"));
  const auto put = [target = Ref<Renderer>(&renderer)](engine::SortingLayer layer, int order) {
    if (!target) return;
    target->sortingLayer = layer;
    target->sortingOrder = order;
  };
  // Copies the old layer and order into the lambda, so it has to be built before the put below
  // overwrites them.
  const auto back = [put, layer = renderer.sortingLayer, order = renderer.sortingOrder] {
    put(layer, order);
  };
  put(*SortingLayer, OrderInLayer);
  return {.rewind = back};
}

TweenUnit PrepareReference::Start() const {
  Node& node = Object();
  auto* group = node.Get<Fadable>();
  auto* picture = node.Get<Tintable>();
  std::vector<std::function<void()>> back;
  // Applies a value if the template gives one, and notes how to undo it. `now` is read as each
  // call is made, so it already includes what the calls before it have written.
  const auto set = [&back](const auto& wanted, auto now, auto write) {
    if (!wanted.isGiven) return;
    back.push_back([write, now] { write(now); });
    write(*wanted);
  };
  set(Active, node.IsActive(), [&node](bool value) { node.SetActive(value); });
  set(Position, node.LocalPosition(), [&node](Vec3 value) { node.SetLocalPosition(value); });
  set(WorldPosition, node.Position(), [&node](Vec3 value) { node.SetPosition(value); });
  set(Rotation, node.LocalRotation().ToEuler(),
      [&node](Vec3 value) { node.SetLocalRotation(Quat::Euler(value)); });
  set(WorldRotation, node.Rotation().ToEuler(),
      [&node](Vec3 value) { node.SetRotation(Quat::Euler(value)); });
  set(Scale, node.LocalScale(), [&node](Vec3 value) { node.SetLocalScale(value); });
  // Alpha goes to the group if there is one, else to the picture; with neither it is left out.
  if (group) {
    set(Alpha, group->GetAlpha(), [group](float value) { group->SetAlpha(value); });
  } else if (picture) {
    set(Alpha, picture->GetColor().a,
        [picture](float value) { picture->SetColor(picture->GetColor().WithAlpha(value)); });
  }
  // Comes after Alpha and writes the whole colour. Without a group, an Alpha of 0.5 followed by a
  // Color with alpha 1 leaves the picture at 1.
  if (picture) set(Color, picture->GetColor(), [picture](engine::Color value) { picture->SetColor(value); });
  return {.rewind = [target = Ref<Node>(&node), back = std::move(back)] {
    // Backwards, since later entries saved what earlier ones had written. For a node without a
    // parent at x = 0, with Position 5 and WorldPosition 9, the saved values are 0 and 5; undoing
    // writes 5, then 0. Forwards it would end at 5.
    for (size_t i = back.size(); i-- > 0 && target;) back[i]();
  }};
}

// Checks the name and returns an empty unit: there is nothing to run and nothing to rewind.
TweenUnit EventReference::Start() const {
  if (Event->empty()) throw std::runtime_error("Event cannot be empty");
  return {};
}

// An interval without a target, so its length depends on no component.
TweenUnit DelayReference::Start() const { return {.tween = MakeSequence().AppendInterval(Delay)}; }

}  // namespace engine
