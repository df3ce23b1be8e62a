#pragma once
// The game doesn't use this yet.
// Small movements that templates carry.
#include <functional>
#include <vector>

#include "core/EventDispatcher.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/ClipEvents.h"
#include "engine/motion/Curve.h"
#include "engine/ui/RectTransform.h"

namespace ui {

namespace event {
inline constexpr core::Event<> OnFirstAnimationEnd{"OnFirstAnimationEnd"};  // nobody listens
}

// One part of a page that grows to its size.
struct CommonScaleAniCurve {
  engine::Ref<engine::Node> Obj;
  engine::Curve ScaleCurve;   // its size over the seconds
  float IntervalTime = 0.2f;  // after the part before it
  FIELDS(Obj, ScaleCurve, IntervalTime)
};

// Lets the parts of a page appear one after another, each time the page is shown.
class CommonScaleAniController : public engine::Component {
 public:
  std::vector<CommonScaleAniCurve> AniCurves;
  FIELDS(AniCurves)

  // Replaces who is called at the end; begins unless it is under way.
  void PlayOpenAnimation(std::function<void()> animEndCallBack);
  bool IsAllAniScaleEnd() const { return m_isEnded; }

  void OnEnabled() override { Begin(); }
  void OnFixed() override;

 private:
  void Begin();
  float m_time = 0;  // since it began
  bool m_isEnded = true;
  std::function<void()> m_animEndCallBack;
};

// One of several pictures, by number; clips change it with their event "SetFrame".
class SpriteAnimation : public engine::Component, public engine::ClipListener {
 public:
  std::vector<engine::Asset<engine::Sprite>> frames;
  int animationFrame = 0;
  FIELDS(frames, animationFrame)

  int FrameCount() const { return int(frames.size()); }
  void SetFrame(int frame);
  METHODS(SetFrame)
  void OnEnabled() override { SetFrame(animationFrame); }
};

// A tick that is there, or is drawn in.
class UICommonTick : public engine::Component {
 public:
  engine::Ref<engine::Node> TickObj;  // as it stands
  engine::Ref<engine::RectTransform> TickRoot;
  FIELDS(TickObj, TickRoot)

  static constexpr const char *TICKANIM = "CommonCheckAnim", *COMMONCHECK = "ui_anim_commoncheck";
  void SetTickActive(bool isActive);
  float PlayTickAnim(float speed = 1);  // its seconds

 private:
  engine::Ref<engine::Node> m_tick;  // that is drawn in
};

// Tells the game that the clip of its node has come to this event.
class FirstAnimationCallback : public engine::Component, public engine::ClipListener {
 public:
  void OnAnimationEnd() { core::EventDispatcher::Notify(event::OnFirstAnimationEnd); }
  METHODS(OnAnimationEnd)
};

}  // namespace ui
