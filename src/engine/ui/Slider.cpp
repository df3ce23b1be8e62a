/*
 * Holds a number between two ends and lays out the fill and the handle by its share of the way.
 * Pointer methods only assign value; the assignment leads to OnPropertyChanged, which rounds and
 * limits it, moves the parts through Show and tells Changed. ShareAt turns a screen point into a
 * share of the track, which is the parent of the handle or else of the fill.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace engine {

float Slider::Share() const { return max == min ? 0 : Clamp01((value - min) / (max - min)); }

void Slider::OnEnabled() {
  Selectable::OnEnabled();
  // Set before the call below, so that enabling tells Changed only if the value had to be
  // corrected.
  m_told = value;
  OnPropertyChanged(Effect::Value);
}

void Slider::OnPropertyChanged(Effect effect) {
  if (effect != Effect::Value) return Selectable::OnPropertyChanged(effect);
  // The ends may stand the wrong way round, and std::clamp needs the lower one first.
  const float low = std::min(*min, *max), high = std::max(*min, *max);
  // Rounded before it is limited, so an end that isn't whole still holds: with max 2.5, a value of
  // 2.6 becomes 3 and then 2.5.
  const float kept = std::clamp(wholeNumbers ? std::round(value) : *value, low, high);
  if (kept != value) {
    value = kept;  // and is back here with it
    return;
  }
  Show();
  // A new min or max moves the parts, but is told only if it changes the value.
  if (std::exchange(m_told, kept) != kept) Changed.Notify("Changed", kept);
}

void Slider::Show() {
  const float share = Share();
  if (fill) {
    const Vec2 end = vertical ? Vec2{fill->AnchorMax().x, share} : Vec2{share, fill->AnchorMax().y};
    fill->SetAnchors(vertical ? Vec2{fill->AnchorMin().x, 0} : Vec2{0, fill->AnchorMin().y}, end);
  }
  if (handle) {
    Vec2 low = handle->AnchorMin(), high = handle->AnchorMax();
    (vertical ? low.y : low.x) = (vertical ? high.y : high.x) = share;
    handle->SetAnchors(low, high);
  }
}

// Along what the handle, or the fill, lies in.
std::optional<float> Slider::ShareAt(Vec2 screen) const {
  const RectTransform* part = handle ? handle.Get() : fill.Get();
  const RectTransform* track = part ? RectTransform::ParentOf(part->GetNode()) : nullptr;
  const Canvas* canvas = GetNode().GetInParent<Canvas>();
  if (!track || !canvas) return std::nullopt;
  const std::optional<Vec2> point = track->ToLocal(canvas->ScreenToWorld(screen));
  const Rect& rect = track->LocalRect();
  const float length = vertical ? rect.height : rect.width;
  if (!point || length <= 0) return std::nullopt;
  return (vertical ? point->y - rect.y : point->x - rect.x) / length;
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!IsInteractable()) return;
  const bool onHandle = handle && event.over && event.over->IsChildOf(handle->GetNode());
  const std::optional<float> share = ShareAt(event.position);
  if (!share) return;
  // A handle at 0.5 taken at 0.45 gives a grip of 0.05, so a drag to 0.6 sets 0.65 and the handle
  // doesn't jump.
  m_grip = onHandle ? Share() - *share : 0;
  if (!onHandle) value = Lerp(min, max, Clamp01(*share));
}

void Slider::OnDrag(PointerEvent& event) {
  if (!IsInteractable()) return;
  if (const std::optional<float> share = ShareAt(event.position))
    value = Lerp(min, max, Clamp01(*share + m_grip));
}

}  // namespace engine
