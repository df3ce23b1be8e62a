#pragma once
// One step of a guide: what the player is shown, what is said of it, and what happens then.
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/ui/RectTransform.h"
#include "ui/guides/EnGuideType.h"

namespace ui {

enum class EnGuideStyle { Arrow = 0, Hand = 1, Disable = 2 };                             // Disable: neither
enum class CommonGuideArrowState { NONE = 0, TOP = 1, BOTTOM = 2, Left = 3, Right = 4 };  // where it stands
enum class CommonGuideHandType { None = 0, Click = 1, Drag = 2 };

struct CommonGuideHandData {
  CommonGuideHandType HandType = CommonGuideHandType::Click;
  engine::Vec2 HandClickOffset;                      // from where it would tap
  engine::Ref<engine::RectTransform> DragStartArea;  // without one, from the target
  engine::Ref<engine::RectTransform> DragEndArea;
  float DragTime = 1, FadeTime = 0.5f;  // seconds
};

struct OneStepCommonGuideData {
  EnGuideType Type = EnGuideType::enNone;
  engine::Ref<engine::RectTransform> ResponseArea;  // the target; the guide goes when it does
  std::string ContentTxt;                           // empty: no bubble
  std::optional<float> DialogYPos;                  // of the bubble; beside the target without one
  bool HasCorner = false;                           // a friend says it

  EnGuideStyle GuideStyle = EnGuideStyle::Hand;
  CommonGuideArrowState ArrowState = CommonGuideArrowState::TOP;
  float ArrowExtraOffset = 0;
  CommonGuideHandData HandData;
  std::vector<engine::Ref<engine::RectTransform>> AppendStencilArea;  // also left light
  float blackBgAlpha = 0.35f;
  bool HideBlackBg = false;
  bool ComesAtOnce = false;  // else the player looks around first, before a step that follows no other

  // The guide answers a tap on the target itself; else the tap goes on to the target. A button that is pressed
  // there ends the step; what is no button does so by CommonGuideHelper::TryCloseGuideAndGroupNext.
  bool UseGuideBtn = false;
  std::function<void()> AlternativeBtnClickAct;
  bool IsShowSkip = false, FullScreenSkip = false;  // a button, or any tap beside; without them the third one
  std::function<void()> SkipBtnClickAct;
  engine::Ref<engine::RectTransform> KeepFree;  // a panel that the button doesn't lie over
  bool ShowContinue = false;                    // says that any tap goes on
  float ShowContinueDelayTime = 0;

  std::function<bool()> IsDue;     // asked when its turn comes, where it waits for that
  std::function<void()> StartAct;  // once, as it is seen
  std::function<void()> EndAct;    // once, when the step was done or skipped
};

}  // namespace ui
