#include "ui/guides/GuideHand.h"

#include <cmath>
#include <numbers>

#include "engine/motion/Tween.h"

namespace ui {

constexpr float kTapped = 0.86f, kTapSeconds = 0.45f;

void GuideHand::Stop() {
  engine::KillTweens(&GetNode());
  GetNode().SetLocalScale(1);
}

engine::Rect GuideHand::Body(engine::Vec2 at, float angle) {
  constexpr float kSize = 200, kFromTip = 84, kAside = 30;  // its finger isn't in its middle
  const float turned = angle * std::numbers::pi_v<float> / 180;
  const engine::Vec2 along{std::sin(turned), -std::cos(turned)}, aside{std::cos(turned), std::sin(turned)};
  const engine::Vec2 middle = at + along * kFromTip + aside * kAside;
  return {middle.x - kSize / 2, middle.y - kSize / 2, kSize, kSize};
}

void GuideHand::Tap(engine::Vec2 at, float angle) {
  Stop();
  GetNode().SetLocalAngle(angle);
  MoveTo(at);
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
        engine::TweenFade(hand, 0, fadeSeconds).OnComplete([=, this] {
          Drag(from, to, seconds, fadeSeconds);
        });
      });
}

}  // namespace ui
