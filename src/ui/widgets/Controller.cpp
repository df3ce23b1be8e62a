/*
 * Carries a named state from a controller to the components that follow it. Controller::Set stores
 * the state, notifies OnChange and then calls the components in controlActives directly. A binding
 * joins OnChange in OnCreated and leaves it in OnDestroyed; its own Set then compares the state
 * with its lists and changes its node.
 */
#include "ui/widgets/Controller.h"

#include <algorithm>

#include "engine/ui/Image.h"

namespace ui {
namespace {

// Calls with each value whose key is this state.
template <class Value, class Call>
void ForState(const std::string& state, const std::vector<std::string>& keys,
              const std::vector<Value>& values, const Call& call) {
  // Keys and values count in pairs: with three keys and two values the third key is ignored. A key
  // that stands twice calls twice, so the later value wins.
  for (size_t i = 0; i < std::min(keys.size(), values.size()); ++i) {
    if (keys[i] == state) call(values[i]);
  }
}

}  // namespace

void Controller::Set(std::string v) {
  value = std::move(v);
  OnChange.Notify("controller", value);
  // A ControlActive that is listed here and has subscribed as well hears the state twice;
  // IsIgnoreCallBack leaves it this way only.
  for (const auto& active : controlActives) {
    if (active) active->Set(value);
  }
}

void Controller::AddListener(engine::Handler<std::string> o) {
  // Called before it is added, so a binding created after the last Set still starts in the current
  // state.
  o(value);
  OnChange.Add(o);
}

void ControlBinding::OnCreated() {
  if (selector) selector->AddListener(engine::On<&ControlBinding::Set>(this));
}

void ControlBinding::OnDestroyed() {
  if (selector) selector->RemoveListener(engine::On<&ControlBinding::Set>(this));
}

void ControlActive::OnCreated() {
  if (!IsIgnoreCallBack) ControlBinding::OnCreated();
}

void ControlActive::Set(std::string value) {
  const bool isListed = std::find(ValueList.begin(), ValueList.end(), value) != ValueList.end();
  // Listed without Inverse is true != false, so the node is shown; listed with Inverse is true !=
  // true, so it is hidden.
  GetNode().SetActive(isListed != Inverse);
}

void ControlColor::Set(std::string value) {
  ForState(value, Key, Value, [this](engine::Color color) {
    if (auto* shown = GetNode().Get<engine::Tintable>()) shown->SetColor(color);
  });
}

void ControlImage::Set(std::string value) {
  ForState(value, Key, Value, [this](const engine::Asset<engine::Sprite>& sprite) {
    if (auto* image = GetNode().Get<engine::Image>()) {
      image->sprite = sprite;
      if (nativeSize) image->SetNativeSize();
    } else if (auto* raw = GetNode().Get<engine::RawImage>()) {
      // A RawImage draws a whole texture, so uvRect has to cut the sprite's part out of its
      // picture. Without a sprite both are reset.
      raw->texture = sprite ? sprite->Picture() : nullptr;
      raw->uvRect = sprite ? sprite->FullUv() : engine::Rect{0, 0, 1, 1};
      if (nativeSize && sprite) raw->Rectangle().SetSize(sprite->PixelSize());
    }
  });
}

void ControlImageMaterail::Set(std::string value) {
  ForState(value, Key, Value, [this](const engine::Asset<engine::Material>& material) {
    if (auto* graphic = GetNode().Get<engine::Graphic>()) graphic->material = material;
  });
}

void ControlTransform::Set(std::string value) {
  auto* own = engine::RectTransform::Of(GetNode());
  const auto at = std::find(Key.begin(), Key.end(), value);
  const size_t index = size_t(at - Key.begin());
  // An unknown state gives index Key.size(), which fails the bound, and the rectangle stays as it
  // is.
  if (own && index < std::min(Key.size(), Value.size()) && Value[index]) CopyTransform(*Value[index], *own);
}

void ControlTransform::CopyTransform(const engine::RectTransform& from, engine::RectTransform& to) {
  to.GetNode().SetLocalScale(from.GetNode().LocalScale());
  to.GetNode().SetLocalRotation(from.GetNode().LocalRotation());
  to.SetAnchors(from.AnchorMin(), from.AnchorMax());
  to.SetPivot(from.Pivot());
  to.SetOffsets(from.OffsetMin(), from.OffsetMax());
}

}  // namespace ui
