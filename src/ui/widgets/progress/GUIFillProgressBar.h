#pragma once
// The game doesn't use this yet: its bars are those of ui/widgets/progress/ProgressBar.h.
// A bar of two pieces, round outside and flat where they meet: they slide in from the left, then the head
// stretches. Moves only upwards, and lap after lap beyond the whole.
//
//   bar->SetMoveType(GUIFillProgressBar::ChangingType::Linear).ShowPercent(0.8f, 0.2f, [this] { Claim(); });
#include <functional>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/ui/Image.h"

namespace ui {

class GUIFillProgressBar : public engine::Component {
 public:
  enum class ChangingType { Lerp, Linear };  // slows down towards its end; or one speed
  using Action = std::function<void()>;

  float BGWidth = 600;              // of the ground
  float ProgressMaskScaleRate = 1;  // by which what cuts the bar off is scaled
  float SliderEdgeOffset = 0;       // what a full bar leaves free
  // Holds both pieces. All three begin at their parent's left edge.
  engine::Ref<engine::RectTransform> ProgressHandleGroupRect;
  engine::Ref<engine::Image> ProgressTailHandle, ProgressHeadHandle;
  FIELDS(BGWidth, ProgressMaskScaleRate, SliderEdgeOffset, ProgressHandleGroupRect, ProgressTailHandle,
         ProgressHeadHandle)

  void ShowPercent(float tarP, float oriP, Action act = {});
  // One action after each full lap, and one at the end.
  void ShowMultiplePercent(float tarP, float oriP, std::vector<Action> acts);
  void ShowPercentDirectly(float tarP);
  void StopPercent() { m_isMoving = false; }

  GUIFillProgressBar& SetMoveType(ChangingType type);
  GUIFillProgressBar& SetMoveRate(float rate);                              // 0 to 1
  GUIFillProgressBar& SetPercentAction(std::function<void(float)> action);  // hears the next move's shares
  GUIFillProgressBar& SetFloatZeroThresholdValue(float value);              // so near is there
  GUIFillProgressBar& ResetDefaultSetting();                                // type and rate

  void OnFixed() override;

 private:
  void Start(float from, float to, std::vector<Action> actions);
  void Show(float share);
  void CallNext();

  ChangingType m_type = ChangingType::Lerp;
  float m_rate = 0.5f, m_near = 0.02f;
  std::function<void(float)> m_percentAction;
  std::vector<Action> m_actions;  // still to be called
  bool m_isMoving = false;
  float m_current = 0, m_target = 0;
};

}  // namespace ui
