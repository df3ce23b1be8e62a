/*
 * Keeps a single badge, shared through a static reference, that shows the level manager's pending
 * moves on the level's screen. Putting it up first takes the old one down, so repeated calls leave
 * one badge. The flight and the pour animate it and then run the caller's callback, or run that at
 * once when there is nothing to animate. The number of pending moves is only read here.
 */
#include "level/windows/before/MoveReserve.h"

#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "level/LevelManager.h"
#include "level/windows/screen/UICtrlGame.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace level {
namespace {

using engine::Vec3;

constexpr char kBadge[] = "ExtraMoveReserve";
constexpr float kFlight = 0.55f, kPour = 0.35f;  // seconds
constexpr float kShownScale = 2;                 // as large as on the card that they come from

}  // namespace

bool MoveReserve::PutUp() {
  TakeDown();
  const int moves = LevelManager::Instance().PendingPreGameSteps;
  const UICtrlGame* screen = UICtrlGame::UICtrl();
  if (moves < 1 || !screen) return false;
  s_badge = engine::Instantiate(kBadge, screen->View()->LimitObjTrans.Get());
  if (!s_badge) return false;
  if (auto* text = s_badge->GetInChildren<ui::SimpleTextMeshPro>()) {
    text->SetString("+" + std::to_string(moves));
  }
  // FlyIn reads the badge's resting place right after this, so the layout must be settled by then.
  engine::Layout::Settle();
  return true;
}

void MoveReserve::TakeDown() {
  if (s_badge) std::exchange(s_badge, nullptr)->Destroy();
}

void MoveReserve::Show() { PutUp(); }

void MoveReserve::FlyIn(const engine::Node& from, std::function<void()> landed) {
  const Vec3 start = from.Position();
  if (!PutUp()) return landed();
  const Vec3 place = s_badge->LocalPosition();
  s_badge->SetPosition(start);
  const Vec3 way = place - s_badge->LocalPosition();
  // The way turned by a quarter gives the bend: for a way of (100, 0) the path passes 50 along and
  // 20 to the side before it reaches its place.
  const Vec3 aside = s_badge->LocalPosition() + way * 0.5f + Vec3{-way.y, way.x, 0} * 0.2f;
  s_badge->SetLocalScale(kShownScale);
  engine::TweenScale(s_badge.Get(), 1, kFlight).SetEase(engine::Ease::InQuad);
  engine::TweenPath(s_badge.Get(), {aside, place}, kFlight)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([landed = std::move(landed)] {
        if (s_badge) engine::TweenPunchScale(s_badge.Get(), {0.3f, 0.3f, 0}, 0.4f, 6, 0.6f);
        landed();
      });
}

// They hop onto the number that they raise.
void MoveReserve::Pour(std::function<void()> poured) {
  const UICtrlGame* screen = UICtrlGame::UICtrl();
  if (!s_badge || !screen) return poured();
  const Vec3 counter = screen->View()->Limit_BitmapTxt->GetNode().Position();
  engine::TweenScale(s_badge.Get(), kShownScale, kPour).SetEase(engine::Ease::OutQuad);
  engine::TweenMoveWorld(s_badge.Get(), counter, kPour)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([poured = std::move(poured)] {
        // Down before the callback, so that a badge which the callback puts up stays.
        TakeDown();
        poured();
      });
}

}  // namespace level
