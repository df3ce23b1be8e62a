#include "ui/guides/GuideHand.h"

#include "engine/motion/Tween.h"

namespace ui {

constexpr float kTapped = 0.86f, kTapSeconds = 0.45f;

void GuideHand::Stop() {
  engine::KillTweens(&GetNode());
  GetNode().SetLocalScale(1);
}

void GuideHand::Tap(engine::Vec2 at) {
  Stop();
  GetNode().SetLocalPosition({at.x, at.y, 0});
  engine::TweenFade(&GetNode(), 1, 0);
  engine::TweenScale(&GetNode(), kTapped, kTapSeconds)
      .SetEase(engine::Ease::InOutSine)
      .SetLoops(-1, engine::LoopType::Yoyo);
}

void GuideHand::Drag(engine::Vec2 from, engine::Vec2 to, float seconds, float fadeSeconds) {
  Stop();
  engine::Node* hand = &GetNode();
  hand->SetLocalPosition({from.x, from.y, 0});
  engine::TweenFade(hand, 1, fadeSeconds / 2);
  engine::TweenMove(hand, {to.x, to.y, 0}, seconds)
      .SetDelay(fadeSeconds / 2)
      .SetEase(engine::Ease::InOutSine)
      .OnComplete([=, this] {
        engine::TweenFade(hand, 0, fadeSeconds).OnComplete([=, this] {
          Drag(from, to, seconds, fadeSeconds);
        });
      });
}

}  // namespace ui
