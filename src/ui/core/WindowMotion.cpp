#include "ui/core/WindowMotion.h"

#include "engine/motion/Animation.h"
#include "engine/motion/Tween.h"
#include "ui/core/UIViewBase.h"

namespace ui {
namespace {

constexpr float kDimSeconds = 0.2f, kLeaveSeconds = 0.16f;
constexpr float kLeaveScale = 0.8f;

engine::Node* Backdrop(const engine::Node& window) {
  for (engine::Node* child : window.Children()) {
    if (child->Name().starts_with("BlackBack")) return child;
  }
  return nullptr;
}

}  // namespace

void WindowMotion::Finish(UIViewBase& view) { engine::KillTweens(&view.GetNode(), true); }

void WindowMotion::Enter(UIViewBase& view) {
  engine::Node& window = view.GetNode();
  engine::KillTweens(&window);
  if (view.RootAnim) view.RootAnim->GetNode().SetLocalScale(1);
  if (engine::Node* backdrop = Backdrop(window)) backdrop->GetOrAdd<engine::CanvasGroup>()->alpha = 0;
}

void WindowMotion::Dim(UIViewBase& view) {
  engine::Node& window = view.GetNode();
  if (engine::Node* backdrop = Backdrop(window))
    engine::TweenFade(backdrop, 1, kDimSeconds).SetTarget(&window);
}

void WindowMotion::Leave(UIViewBase& view, std::function<void()> gone) {
  engine::Node& window = view.GetNode();
  engine::KillTweens(&window);
  view.SetRaycastEnable(false);
  if (view.RootAnim) {
    view.RootAnim->Stop();
    engine::TweenScale(&view.RootAnim->GetNode(), kLeaveScale, kLeaveSeconds)
        .SetEase(engine::Ease::InQuad)
        .SetTarget(&window);
  }
  engine::TweenFade(&window, 0, kLeaveSeconds)
      .SetEase(engine::Ease::InQuad)
      .SetTarget(&window)
      .OnKill(std::move(gone));
}

}  // namespace ui
