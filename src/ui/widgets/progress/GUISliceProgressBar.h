#pragma once
// The game doesn't use this yet: its bars are those of ui/widgets/progress/ProgressBar.h.
// A picture that fills up. Beyond the whole it runs lap after lap.
//
//   bar->ShowPercent(0.8f, 0.2f, [this] { Claim(); });
#include <functional>

#include "engine/base/Fields.h"
#include "engine/ui/Image.h"

namespace ui {

class GUISliceProgressBar : public engine::Component {
 public:
  using Action = std::function<void()>;

  engine::Ref<engine::Image> FillProgressImg;
  FIELDS(FillProgressImg)

  // Within a second, laps faster. One action at the end, one after each full lap on the way.
  void ShowPercent(float tarP, float oriP, Action act = {}, Action multiAction = {});
  void ShowMultipleProgress(float tar, float ori, Action fillAct);  // after each lap; at the end of a single
  void ShowPercentDirectly(float tarP);
  void Stop() { m_isMoving = false; }
  // Hears every share that is shown on the way.
  GUISliceProgressBar& SetPercentAction(std::function<void(float)> action);

  void OnFixed() override;

 private:
  void UpdateAmount(float share);

  std::function<void(float)> m_percentAction;
  Action m_completeAction, m_multiFillAction;
  bool m_isMoving = false;
  float m_current = 0, m_target = 0;  // the target counts whole laps too
  float m_step = 0;
};

}  // namespace ui
