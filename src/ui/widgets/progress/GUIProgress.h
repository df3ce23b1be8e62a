#pragma once
// The game doesn't use this yet: its bars are those of ui/widgets/progress/ProgressBar.h.
// A bar whose picture fills between two amounts, with a head that moves along its edge. A second picture can
// show what gathers meanwhile.
#include <functional>

#include "engine/base/Fields.h"
#include "engine/ui/Image.h"

namespace ui {

class GUIProgress : public engine::Component {
 public:
  using Action = std::function<void()>;

  engine::Ref<engine::Image> m_slider;     // that of its node unless named
  engine::Ref<engine::Image> m_guiSlider;  // what gathers; the same
  engine::Ref<engine::Node> m_head;
  float MaxWidth = 1, MinWidth = 0;                       // fills at which the head still looks right
  float Head_Oripos = 0, Head_Tarpos = 0, Head_Ypos = 0;  // of the head at these two
  int SmoothSliderSpeed = 5;                              // the higher, the sooner it is there
  int LinearSliderSpeed = 100;                            // percent a second
  float Offset = 0.005f;                                  // so near is there
  FIELDS(m_slider, m_guiSlider, m_head, MaxWidth, MinWidth, Head_Oripos, Head_Tarpos, Head_Ypos,
         SmoothSliderSpeed, LinearSliderSpeed, Offset)

  // To this share: at once, without `action`; or smoothly upwards. `refreshCallBack` hears all that is shown.
  void SliderShow(float x, bool ifSmooth = false, Action action = {}, float ori = 0,
                  std::function<void(float)> refreshCallBack = {}, bool isLinear = false);
  // One callback on the way, where `doSthAmount` isn't 0, and one at the end.
  void AccumulateSliderShow(float targetAmount, float doSthAmount, Action doSth, Action endDoSth);
  void UpdateAccSlider(float amount);
  void Stop() { m_isMoving = m_isGathering = false; }

  void OnFixed() override;

 private:
  engine::Ref<engine::Image> OrOwn(const engine::Ref<engine::Image>& image) const;
  void UpdateDisplay(float share);
  void Move();
  void Gather();

  bool m_isMoving = false, m_isLinear = false;
  float m_current = 0, m_target = 0;
  Action m_endAction;
  std::function<void(float)> m_refreshCallBack;

  bool m_isGathering = false;
  float m_gathered = 0, m_gatherTarget = 0, m_doSthAmount = 0;
  Action m_doSth, m_gatherEnd;
};

}  // namespace ui
