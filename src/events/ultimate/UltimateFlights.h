#pragma once
// What flies between the board and the figure above it: energy to its bar, and strikes from there. Both move with
// the level's step and take their time from the board alone, so that the same moves give the same game whatever
// the screen, and without one.
#include "board/effects/targets/SquareTarget.h"
#include "board/effects/views/EffectView.h"

namespace events {

// One unit of energy. All take equally long: what left first arrives first.
class UltimateCollectFlyBehaviour {
 public:
  static constexpr float flyTime = 0.45f;  // seconds
  UltimateCollectFlyBehaviour(engine::Vec3 start, engine::Vec3 target, float amount);
  bool StartMove(float seconds);  // a step further; true once it is there
  const float amount;

 private:
  const engine::Vec3 m_startPos, m_targetPos;
  float m_passed = 0;
  board::EffectView m_view;
};

// One strike at a cell, with the mark that the cell bears until then.
class UltimateCrushFlyBehaviour {
 public:
  static constexpr float flyVelocity = 10, flyTime_Min = 0.1f, flyTime_Max = 0.4f;  // units a second; seconds
  static float FlyTime(float distance);

  // `way`: how far it is from the middle above the board, wherever it is seen to start.
  UltimateCrushFlyBehaviour(engine::Vec3 start, board::SquareTarget target, float way);
  bool StartMove(float seconds);
  board::SquareTarget& Target() { return m_target; }
  void ShowBang();

 private:
  const engine::Vec3 m_startPos, m_targetPos;
  const float m_seconds;
  float m_passed = 0;
  board::SquareTarget m_target;
  board::EffectView m_view, m_mark;
};

}  // namespace events
