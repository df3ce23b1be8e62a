/*
 * Moves a pointing hand by tweens on its own node, either tapping in one place or dragging between
 * two. Tap and Drag both begin with Stop, which ends the earlier motion, so one can replace the
 * other at any moment. Both then loop until Stop is called.
 */
#include "ui/guides/GuideHand.h"

#include "engine/motion/Tween.h"
#include "engine/ui/RectTransform.h"

namespace ui {

constexpr float kTapped = 0.86f, kTapSeconds = 0.45f;

void GuideHand::Stop() {
  engine::KillTweens(&GetNode());
  // A tap may be cut off halfway, with the hand still shrunk.
  GetNode().SetLocalScale(1);
}

engine::Rect GuideHand::Body(engine::Vec2 at, float angle) const {
  // Needs a child named Picture. Its offset is turned with the hand, but the rectangle returned
  // stays upright and keeps the picture's size.
  const engine::RectTransform& picture = *engine::RectTransform::Of(*GetNode().Find("Picture"));
  const engine::Vec2 middle =
      at + (engine::Quat::Turn(angle) * engine::Vec3(picture.GetAnchoredPosition())).XY();
  const engine::Vec2 size = picture.Size();
  return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

void GuideHand::Tap(engine::Vec2 at, float angle) {
  Stop();
  GetNode().SetLocalAngle(angle);
  MoveTo(at);
  // A drag that was cut off may have left the hand faded; Stop doesn't undo that.
  engine::TweenFade(&GetNode(), 1, 0);
  engine::TweenScale(&GetNode(), kTapped, kTapSeconds)
      .SetEase(engine::Ease::InOutSine)
      .SetLoops(-1, engine::LoopType::Yoyo);
}

void GuideHand::Drag(engine::Vec2 from, engine::Vec2 to, float seconds, float fadeSeconds) {
  Stop();
  engine::Node* hand = &GetNode();
  hand->SetLocalAngle(0);
  hand->SetLocalPosition({from.x, from.y, 0});
  engine::TweenFade(hand, 1, fadeSeconds / 2);
  engine::TweenMove(hand, {to.x, to.y, 0}, seconds)
      .SetDelay(fadeSeconds / 2)
      .SetEase(engine::Ease::InOutSine)
      .OnComplete([=, this] {
        // Starts the next round once the hand has faded out. With 1 s and a fade of 0.5 s, a round
        // takes 0.25 + 1 + 0.5 = 1.75 s.
        engine::TweenFade(hand, 0, fadeSeconds).OnComplete([=, this] {
          Drag(from, to, seconds, fadeSeconds);
        });
      });
}

}  // namespace ui
