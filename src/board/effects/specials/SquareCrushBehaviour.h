#pragma once
// One flight of a square piece: on a curve to its target, after it when that falls or slides away, and to
// another one when it breaks on the way. It only flies and reports; the effect that owns it does the
// crushing. All of it depends on the level's generator and its fixed step alone, so the same moves give the
// same game, seen or unseen.
#include <functional>

#include "board/effects/targets/SquareTarget.h"
#include "board/effects/views/EffectView.h"
#include "board/falling/Delay.h"
#include "board/map/LevelContext.h"

namespace board {

enum class SquareBlockStateChangeType : int;

class SquareCrushBehaviour final : public IUpdateMono {
 public:
  struct Plan {
    Tiled* origin = nullptr;
    SquareTarget target;
    int index = 0, count = 1;  // in a formation that fans out first; 1: none
    bool isGhostPlane = false;
    bool isCarrying = false;  // another piece: then it goes for the cell, not for what stands there
    std::function<void(SquareCrushBehaviour&)> arrived;  // or cut short: then the target is empty
    std::function<SquareTarget()> chooseTarget;          // another one; may be empty
  };
  ~SquareCrushBehaviour() override { Stop(); }
  void Start(Plan plan);
  void Stop();  // without a word
  bool IsFlying() const { return m_isFlying; }
  void OnFixedUpdateCustom(float seconds) override;

  SquareTarget& Target() { return m_plan.target; }
  engine::Vec3 Position() const { return m_position; }
  bool IsGhostPlane() const { return m_plan.isGhostPlane; }
  EffectView& View() { return m_view; }  // shown by the effect, which knows what flies

 private:
  struct Curve {
    engine::Vec3 start, startHandle, targetHandle, target;
    engine::Vec3 At(float t) const;
    engine::Vec3 Tangent(float t) const;  // one unit long, or nothing
  };
  bool IsSuperPropellerFly() const { return Level().SuperCardBuff.SuperPropeller && !m_plan.isGhostPlane; }
  static bool IsReCheckChooseTarget();  // whether a flight may still change its mind
  void StartEnterAnim();
  void Enter(float seconds);
  void StartLeg();
  void Retarget();
  void SetLeg(const Curve& curve, float seconds);
  Curve FirstCurve();
  bool LeavesBoard(engine::Vec3 position) const;
  bool WatchTarget(float seconds);  // true when it took another way
  bool CheckReChooseTarget();
  bool ReChooseTarget();
  bool IsTargetSpent() const;
  bool TurnAway();  // at the end of its way
  bool CheckTargetBlockerPosChange();
  engine::Vec3 GetCurrentBlockerPos() const;
  Blocker* TargetBlocker() const;  // null when it is gone
  void OnBlockSquareStateChange(const Blocker* blocker, SquareBlockStateChangeType type);
  void HoldTargetTiled();
  static void LetGo(Tiled* held);
  void Arrive();
  void Report();
  void Show(float t);

  Plan m_plan;
  bool m_isFlying = false, m_isEntering = false;
  engine::Vec3 m_position, m_targetPos;
  engine::Vec3 m_enterStart, m_enterEnd;
  float m_enterTime = 0, m_enterDelay = 0, m_enterDuration = 0;
  Curve m_curve;
  float m_distCovered = 0, m_moveRealTime = 0;  // seconds of this leg
  float m_speed = 0;                            // the greatest so far, units a second
  float m_accel = 1;                            // below 1: the leg starts more slowly
  float m_shown = 0;                            // the furthest share of a leg that was seen
  float m_angle = 0;                            // in which it is seen
  float m_reCheckInterval = 0;
  bool m_reCheck = false;           // the target moves: look after it
  bool m_checkOtherTarget = false;  // it is gone, and no other was found yet
  bool m_isTargetMarked = false;    // too late for another on the way
  bool m_hasTurnedAway = false;
  Tiled* m_markBlockerTiled = nullptr;
  EffectView m_view;
};

}  // namespace board
