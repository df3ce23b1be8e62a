#pragma once
// A wheel that turns clockwise and comes to rest where it shall. Its pegs tick, and push a pointer aside.
//
//   uiview->Wheel->SetAngle(36);                                      // in degrees, as nodes count them
//   co_await uiview->Wheel->Turn({.to = 144, .creep = 16}, shown);
//
//   "FortuneWheel": { "pointer": "Pointer", "blur": "WheelRoot/Blur", "pegs": 30, "tickAudio": 770 }
#include "engine/loop/Task.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

namespace ui {

struct WheelTurn {
  float to = 0;
  int rounds = 8;
  float seconds = 2.6f;
  float creep = 0;  // so many degrees before its end it seems to stop, and then goes on
};

class FortuneWheel : public engine::Component {
 public:
  engine::Ref<engine::Node> pointer;
  engine::Ref<engine::Image> blur;  // seen while it is fast
  int pegs = 0;
  int tickAudio = 0;
  FIELDS(pointer, blur, pegs, tickAudio)

  void SetAngle(float degrees);
  engine::Task<> Turn(WheelTurn turn, engine::CancelToken owner);
  void SetSpeed(float speed);  // 2: twice as fast; also of the turn that runs

  void OnFrame() override;

 private:
  engine::Tween Roll(float way, float seconds, engine::Ease ease);
  void ShowAngle(float degrees);

  float m_angle = 0, m_shownAngle = 0, m_speed = 1;
  float m_push = 0;  // of the pointer, 1 as a peg passes
  double m_tickedAt = 0;
  engine::Tween m_roll;
};

}  // namespace ui
