#pragma once
// A counter of coins that runs up to a new number in six steps, while it is doubled.
#include <functional>

#include "engine/motion/Animation.h"
#include "engine/ui/TextGraphic.h"

namespace board {

class GetCoinEffect final : public engine::Component {
 public:
  engine::Ref<engine::Animation> MainAni;
  engine::Ref<engine::TextGraphic> CountTxt;
  FIELDS(MainAni, CountTxt)

  void Show();
  void SetCount(int count);
  void ShowEffect(int oriNum, int targetNum, std::function<void()> endAction);
  void Stop();         // and shows 0
  void ResetSwitch();  // stops counting and leaves what is seen
  void OnFixed() override;

 private:
  void ResetAni();
  std::function<void()> m_endAction;
  bool m_showSwitch = false;
  int m_step = 0, m_count = 0, m_curNum = 0, m_targetNum = 0;
  float m_totalTimer = 0, m_nextStep = 0, m_clipLength = 0;  // seconds
};

// The game doesn't use this yet.
// Moves its node across the interface, as fast as the curve says.
class MoveUIEffect final : public engine::Component {
 public:
  engine::Curve SpeedCurve;  // over seconds
  int Intervel = 1;          // the way of one step at speed 1
  FIELDS(SpeedCurve, Intervel)

  // A move that still runs goes on to the new aim, and ends with its own action.
  void MoveUI(engine::Vec2 oriPos, engine::Vec2 tarPos, std::function<void()> endAction);
  void StopTimer() { m_isMoving = false; }
  void OnFixed() override;

 private:
  engine::Vec2 m_oriPos, m_tarPos, m_currentPos, m_dir;
  std::function<void()> m_endAction;
  float m_timer = 0;
  bool m_isMoving = false;
};

}  // namespace board
