#pragma once
// The game doesn't use this yet: its bars are those of ui/widgets/progress/ProgressBar.h.
// A bar whose fill is a share of its parent's width. Moves only upwards, at a steady speed.
#include "engine/base/Fields.h"
#include "engine/loop/Task.h"
#include "engine/ui/RectTransform.h"

namespace ui {

class GUISimpleProgressBar : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> Bar;
  float speed = 0.2f;  // of the whole, each second
  FIELDS(Bar, speed)

  float Value() const { return m_value; }
  void Set(float p, float trialOffset = 0);  // the offset is left free of the parent's width
  // Calls back when the bar has arrived, or when it is hidden on the way, but not once it was stopped.
  engine::Task<> Move(float p, std::function<void()> cb = {});
  void StopMove();

  void OnFrame() override;
  void OnDisabled() override { m_target = kNoMove; }

 private:
  static constexpr float kNoMove = -1;
  float m_value = 0, m_target = kNoMove;
  bool m_isStopped = false;
};

}  // namespace ui
