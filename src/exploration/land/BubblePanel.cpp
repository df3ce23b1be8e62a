/*
 * Shows a text for a while and keeps its bubble within the screen. Show and Hide both cancel
 * m_shown first, so one text's tasks end before the next begins. OnLate then places the body anew
 * each time, relative to the pin that follows the speaker.
 */
#include "exploration/land/BubblePanel.h"

#include <algorithm>

#include "engine/draw/Sheets.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "exploration/land/LandPin.h"

namespace exploration {

using engine::RectTransform;

constexpr float kTasksTop = 250, kTasksWidth = 270;  // of the corner that their button keeps

void BubblePanel::Show(const std::string& text, float duration) {
  // Without this, the timer of the previous text could close the new one too early.
  m_shown.Cancel();
  if (bubbleText) bubbleText->text = text;
  GetNode().SetActive(true);
  ComeWhole(m_shown.Token()).Start();
  if (duration > 0) HideLater(duration, m_shown.Token()).Start();
}

// The first one would else stand there without its plate.
engine::Task<> BubblePanel::ComeWhole(engine::CancelToken) {
  constexpr float kLongestWait = 1, kUnseen = 0.001f;
  const engine::Ref looks = GetNode().GetOrAdd<engine::CanvasGroup>();
  const auto isHere = [this] { return engine::AreSheetsHere(GetNode()); };
  if (!isHere()) {
    looks->alpha = kUnseen;
    co_await engine::Until(isHere, kLongestWait);
  }
  looks->alpha = 1;
}

void BubblePanel::Hide() {
  m_shown.Cancel();
  GetNode().SetActive(false);
}

engine::Task<> BubblePanel::HideLater(float seconds, engine::CancelToken) {
  co_await engine::Seconds(seconds);
  GetNode().SetActive(false);
}

void BubblePanel::OnLate() {
  const auto* canvas = GetNode().GetInParent<engine::Canvas>();
  if (!canvas || !bubbleBody || !arrowRect) return;
  if (LandPin* pin = GetNode().Get<LandPin>()) pin->Follow();
  const engine::Vec2 size = canvas->Root().Rectangle().Size();
  const float width = size.x;
  const float body = RectTransform::Of(*bubbleBody)->Size().x / 2,
              arrow = RectTransform::Of(*arrowRect)->Size().x / 2;
  const engine::Vec3 tip = canvas->Root().GetNode().ToLocal(GetNode().Position());
  // Measured from the canvas's middle. With a width of 1000, a margin of 0.18 and half a body of
  // 200, room is 120: a tip at 200 moves the body by -80. With half an arrow of 12, reach is 140,
  // so the arrow still points at the speaker.
  const float at = tip.x, room = std::max(width * (0.5f - safeMarginX) - body, 0.0f);
  const float reach = std::max(body - arrowPaddingX - arrow, 0.0f);
  float moved = std::clamp(at, -room, room) - at;
  const bool isPointing = std::abs(moved) <= reach;
  const float foot =
      tip.y + bubbleBody->LocalPosition().y + RectTransform::Of(*bubbleBody)->LocalRect().Min().y;
  // Low on the screen the body also keeps left of the tasks' corner, but never by more than reach,
  // or the arrow would leave it.
  if (isPointing && foot < kTasksTop - size.y / 2)
    moved = std::min(moved, std::max(width / 2 - kTasksWidth - body - at, -reach));
  // Only the parts are switched. The node itself stays active, so IsShowing still holds and the
  // bubble can return when the speaker does.
  bubbleBody->SetActive(isPointing);
  arrowRect->SetActive(isPointing);
  const engine::Vec3 place = bubbleBody->LocalPosition();
  if (place.x != moved) bubbleBody->SetLocalPosition({moved, place.y, place.z});
}

}  // namespace exploration
