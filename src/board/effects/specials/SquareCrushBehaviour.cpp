/*
 * Moves one flying piece along cubic curves in fixed steps until it reaches its target. Start
 * registers it for updates; a formation fans out through Enter first, then StartLeg lays the first
 * curve and OnFixedUpdateCustom follows it. On the way WatchTarget looks whether the target has
 * moved or is spent, and Retarget lays a new curve from the present position. State change events
 * only set flags, on which later steps act. Arrive looks once more before Report ends the flight
 * and calls back.
 */
#include "board/effects/specials/SquareCrushBehaviour.h"

#include <algorithm>
#include <cmath>

#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "config/level/LevelScriptableData.h"
#include "engine/scene/Node.h"

namespace board {
namespace {

using engine::Vec3;

// Seconds, unless it says otherwise.
constexpr float MoveTimeBase = 1, kMoveTimeWay = 4 * Tiled::WIDTH;  // for a way of so many units
constexpr float MoveMintime = 0.8f, MoveMaxTime = 1.5f, MoveIntervalTime = 0.1f, kOnTheSpot = 0.25f;
constexpr float ReChooseTargetTimeReducePer = 0.8f, ReChooseTargetMaxSpeed = 10;  // units a second
constexpr float ReCheckTargetInterval = 0.05f, LastMarkInterval = 0.1f;

constexpr int kSoundCarries = 52, kSoundFlies = 53;
constexpr float kLandsSoon = 0.45f;

// The formation: the last of it starts later, further and with a turn.
constexpr float EnterDuration = 0.4f, EnterDelayOffset = 0.2f, EnterAngleOffset = 10,
                EnterDistScaleOffset = 0.15f;
constexpr float EnterDurationOffset = 0.08f, EnterScale = 1.95f;
constexpr float ActivityFlyTimeFactor = 0.9f, ActivityRetargetHandleScale = 0.5f;
constexpr float FlyHandleOffsetDiff = 0.5f, FlyHandlePosDiff = 0.3f, FlySpeedDiff = 0.5f;

// Where the handles of the curve lie: along the way, and to its side, as shares of its length.
constexpr float StartHandlePosPer = -0.12f, StartHandleOffsetPer = 0.5f, TargetHandlePosPer = 0.62f,
                TargetHandleOffsetPer = 0.4f;

constexpr float kPi = 3.14159265f;

Vec3 Turned(Vec3 v, float degrees) {
  const float a = degrees * kPi / 180;
  return {v.x * std::cos(a) - v.y * std::sin(a), v.x * std::sin(a) + v.y * std::cos(a)};
}
// To the right of the way: flying up, (0, 1), gives (1, 0).
Vec3 Side(Vec3 way) { return Vec3(way.y, -way.x).Normalized(); }

// On and on: each sounds as long as its row keeps it from sounding again.
void Whirr(bool isCarrying) { Level().Stage().PlayLimitSound(isCarrying ? kSoundCarries : kSoundFlies); }

// The table for five is in cell widths, the pair for two in units. Other counts stand evenly on a
// circle one cell wide in radius, the first straight below: of four, index 1 is at 0 degrees, to
// the right. With five, the index must lie within 0 to 4.
Vec3 EnterOffset(int index, int count) {
  constexpr float kFive[][2] = {{0.4f, 1.7f}, {-1.7f, 0.4f}, {1.7f, -0.4f}, {-1.0f, -1.6f}, {1.0f, -1.7f}};
  if (count == 5) return Vec3(kFive[index][0], kFive[index][1]) * Tiled::WIDTH;
  if (count == 2) return {index == 0 ? -1.74f : 1.74f, 0.812f};
  return Turned({Tiled::WIDTH, 0}, 360.0f / float(std::max(count, 1)) * float(index) - 90);
}

}  // namespace

Vec3 SquareCrushBehaviour::Curve::At(float t) const {
  const float s = 1 - t;
  return start * (s * s * s) + startHandle * (3 * s * s * t) + targetHandle * (3 * s * t * t) +
         target * (t * t * t);
}
// The derivative of At without its factor 3, since only the direction counts. It is zero when all
// four points coincide, as on a leg that stays on the spot.
Vec3 SquareCrushBehaviour::Curve::Tangent(float t) const {
  const float s = 1 - t;
  const Vec3 way = (startHandle - start) * (s * s) + (targetHandle - startHandle) * (2 * s * t) +
                   (target - targetHandle) * (t * t);
  return way.Length() > 1e-5f ? way.Normalized() : Vec3();
}

// --- a flight ---

void SquareCrushBehaviour::Start(Plan plan) {
  // A flight still under way is taken off the updates and the event first, so it is never
  // registered twice. The plan needs an origin, a target cell and both callbacks: they are used
  // without a test.
  Stop();
  m_plan = std::move(plan);
  m_position = m_plan.origin->LocalPosition();
  m_targetPos = GetCurrentBlockerPos();
  m_speed = m_shown = m_angle = 0;
  m_accel = 1;
  m_reCheckInterval = ReCheckTargetInterval;
  // A target that falls already may have announced it before this flight was listening.
  m_reCheck = TargetBlocker() && TargetBlocker()->Falling;
  m_checkOtherTarget = m_isTargetMarked = m_hasTurnedAway = false;
  m_markBlockerTiled = nullptr;
  m_isFlying = true;
  Whirr(m_plan.isCarrying);
  Level().AddUpdateMono(this);
  Level().Map().SquareTargetChanged().Add(engine::On<&SquareCrushBehaviour::OnBlockSquareStateChange>(this));
  if (IsSuperPropellerFly()) {
    StartEnterAnim();
  } else {
    StartLeg();
  }
}

void SquareCrushBehaviour::Stop() {
  // Does nothing unless it flies, so Start, Report and the destructor can all call it. The target
  // stays in m_plan, where the callback reads it through Target().
  if (!std::exchange(m_isFlying, false)) return;
  m_isEntering = false;
  m_view.Recycle();
  Level().RemoveUpdateMono(this);
  Level().Map().SquareTargetChanged().Remove(
      engine::On<&SquareCrushBehaviour::OnBlockSquareStateChange>(this));
}

void SquareCrushBehaviour::OnFixedUpdateCustom(float seconds) {
  if (Level().GameState() == LevelPlayState::enSkipComplete) {
    m_plan.target.Release();
    return Report();
  }
  if (m_isEntering || m_moveRealTime - m_distCovered > kLandsSoon) Whirr(m_plan.isCarrying);
  if (m_isEntering) return Enter(seconds);
  if (!m_isTargetMarked && WatchTarget(seconds)) return;
  m_distCovered += seconds;
  const float t = std::min(1.0f, m_distCovered / m_moveRealTime);
  // With m_accel 1 the curve is run through evenly. With 0.5, half of the time gives 0.5 * 0.5 +
  // 0.5 * 0.25 = 0.375 of it; at t = 1 the result is 1 for any m_accel, so the leg still ends on
  // its target.
  m_position = m_curve.At(m_accel * t + (1 - m_accel) * t * t);
  Show(t);
  if (m_distCovered >= m_moveRealTime) Arrive();
}

void SquareCrushBehaviour::Arrive() {
  if (IsReCheckChooseTarget() && (CheckTargetBlockerPosChange() || TurnAway())) return Retarget();
  // The held cell keeps its mark until the callback has returned. It is kept in a local because
  // the callback may start this flight again, and Start clears the member.
  Tiled* held = std::exchange(m_markBlockerTiled, nullptr);
  Report();
  LetGo(held);
}

// Whoever hears it may send this one off again.
void SquareCrushBehaviour::Report() {
  Stop();
  // Moved out of the plan before the call: a new Start from inside would replace m_plan, and with
  // it the function that is running.
  auto arrived = std::move(m_plan.arrived);
  arrived(*this);
}

// --- fanning out ---

void SquareCrushBehaviour::StartEnterAnim() {
  // From 0 for the first to 1 for the last. The last of five waits 0.2 seconds, takes 0.48 instead
  // of 0.4, and goes 1.15 times as far, turned by 10 degrees.
  const float later = m_plan.count > 1 ? float(m_plan.index) / float(m_plan.count - 1) : 0;
  m_isEntering = true;
  m_enterTime = 0;
  m_enterDelay = EnterDelayOffset * later;
  m_enterDuration = EnterDuration + EnterDurationOffset * later;
  m_enterStart = m_position;
  m_enterEnd = m_position + Turned(EnterOffset(m_plan.index, m_plan.count), EnterAngleOffset * later) *
                                (1 + EnterDistScaleOffset * later);
}

void SquareCrushBehaviour::Enter(float seconds) {
  m_enterTime += seconds;
  // Negative until the delay is over, and then held at 0: the piece waits at its start.
  const float share = std::clamp((m_enterTime - m_enterDelay) / m_enterDuration, 0.0f, 1.0f);
  m_position = m_enterStart + (m_enterEnd - m_enterStart) * share;
  if (engine::Node* node = m_view.Get()) {
    node->SetLocalPosition(m_position);
    node->SetLocalScale(1 + share * (EnterScale - 1));
  }
  if (share < 1) return;
  m_isEntering = false;
  StartLeg();
}

// --- legs ---

// So far left or right that it can't be seen.
bool SquareCrushBehaviour::LeavesBoard(Vec3 position) const {
  return position.x < 0 || position.x > float(TiledMap::MAX_COL) * Tiled::WIDTH;
}

SquareCrushBehaviour::Curve SquareCrushBehaviour::FirstCurve() {
  const Vec3 way = m_targetPos - m_position, side = Side(way) * way.Length();
  if (IsSuperPropellerFly()) {
    // On along the way it fanned out, then to one side; each plane of the formation a little differently.
    const float share = m_plan.count > 1 ? float(m_plan.index) / float(m_plan.count - 1) : 0;
    // From -1 for the first to 1 for the last, so the first handle lies between -0.3 and 0.3 of
    // the way along it, and between -0.3 and 0.7 of it to the side.
    const float spread = 2 * share - 1;
    // Picks the side of the way towards which this one has fanned out.
    const Vec3 out = side * (Dot(side, m_enterEnd - m_enterStart) < 0 ? -1.0f : 1.0f);
    return {m_position,
            m_position + way * (FlyHandlePosDiff * spread) + out * (0.2f + FlyHandleOffsetDiff * spread),
            m_position + way * 0.65f + out * 0.25f, m_targetPos};
  }
  auto curve = [&](float sign) {
    return Curve{m_position, m_position + way * StartHandlePosPer + side * (StartHandleOffsetPer * sign),
                 m_position + way * TargetHandlePosPer + side * (TargetHandleOffsetPer * sign), m_targetPos};
  };
  const Curve one = curve(1), other = curve(-1);
  const bool oneLeaves = LeavesBoard(one.startHandle) || LeavesBoard(one.targetHandle);
  const bool otherLeaves = LeavesBoard(other.startHandle) || LeavesBoard(other.targetHandle);
  // Drawn even when the board's edges have already decided, so each of these curves takes exactly
  // one number from the level's generator.
  const bool takesOne = Level().RandomRange(0, 2) == 1;
  // A side that leaves the board gives way to the other. If both leave it, `one` is taken.
  return (takesOne && !oneLeaves) || otherLeaves ? one : other;
}

void SquareCrushBehaviour::StartLeg() {
  const bool isThere =  // one of a formation has left it
      m_plan.target.tiled == m_plan.origin && m_position == m_plan.origin->LocalPosition();
  if (isThere) return SetLeg({m_position, m_position, m_position, m_position}, kOnTheSpot);
  const float distance = (m_targetPos - m_position).Length();
  // Two cells would take 0.5 seconds and are raised to 0.8; eight would take 2 and are cut to 1.5.
  // Index 4 adds 0.4 after the clamp.
  float seconds = std::clamp(distance / kMoveTimeWay * MoveTimeBase, MoveMintime, MoveMaxTime) +
                  MoveIntervalTime * float(m_plan.index);
  const bool isFormation = IsSuperPropellerFly();
  if (isFormation) {
    const float share = m_plan.count > 1 ? float(m_plan.index) / float(m_plan.count - 1) : 0;
    // The first of five takes 0.9 of its time, the last 0.45: over a short way 0.72 and 0.54
    // seconds. That makes up for much of the last one's later start.
    seconds *= ActivityFlyTimeFactor * (1 - share * FlySpeedDiff);
  }
  SetLeg(FirstCurve(), seconds);
  const float startSpeed = 3 * (m_curve.startHandle - m_curve.start).Length() / seconds;
  if (isFormation && startSpeed > 1e-4f) {
    // Lets the leg begin at the speed of the fanning out: at 2.5 units a second against a curve
    // that starts with 5, m_accel is 0.5. It must follow SetLeg, which puts it back to 1.
    m_accel = std::clamp((m_enterEnd - m_enterStart).Length() / m_enterDuration / startSpeed, 0.15f, 1.0f);
  }
}

// Bends from the way it flies now towards where the target has gone.
void SquareCrushBehaviour::Retarget() {
  // A leg on the spot has no direction to bend from, so a target elsewhere gets a fresh first leg.
  if (m_plan.target.tiled != m_plan.origin && m_curve.start == m_curve.target) return StartLeg();
  const float share = m_moveRealTime > 0 ? std::min(1.0f, m_distCovered / m_moveRealTime) : 0;
  // The same share of the curve as in OnFixedUpdateCustom, so the new curve leaves in the
  // direction of the present flight. Read before SetLeg replaces curve and times.
  const Vec3 tangent = m_curve.Tangent(m_accel * share + (1 - m_accel) * share * share);
  const Vec3 way = m_targetPos - m_position;
  const float distance = std::max(way.Length(), 1e-3f);
  const float handle = StartHandleOffsetPer * (IsSuperPropellerFly() ? ActivityRetargetHandleScale : 1);
  const Vec3 side = Side(way) * (Dot(Side(way), tangent) < 0 ? -1.0f : 1.0f);
  // The present pace, from the slope of the easing, divided by 0.8 and so a quarter faster: 4
  // units a second become 5 when m_accel is 1. The distance has a floor above, which keeps the
  // leg's time over zero; later steps divide by it.
  const float speed = std::min(ReChooseTargetMaxSpeed,
                               m_speed * (m_accel + 2 * share * (1 - m_accel)) / ReChooseTargetTimeReducePer);
  SetLeg({m_position, m_position + tangent * (distance * handle),
          m_position + way * TargetHandlePosPer + side * (distance * TargetHandleOffsetPer), m_targetPos},
         std::min(distance / std::max(speed, 0.1f), MoveMaxTime));
}

void SquareCrushBehaviour::SetLeg(const Curve& curve, float seconds) {
  m_curve = curve;
  m_moveRealTime = seconds;
  m_distCovered = 0;
  m_accel = 1;
  // Never lowered within a flight, so a short hop to a new target doesn't slow the legs after it.
  m_speed = std::max(m_speed, (curve.target - curve.start).Length() / seconds);
}

// --- the target ---

// Once a level is won they fly on to where they were going.
bool SquareCrushBehaviour::IsReCheckChooseTarget() {
  switch (Level().LevelType()) {
    case config::MainLevelType::CoinLevel:
      return true;
    case config::MainLevelType::Normal:
      return Level().State != CurLevelState::Win && !FSM::Instance().CheckWin();
    default:
      return false;
  }
}

Blocker* SquareCrushBehaviour::TargetBlocker() const {
  Blocker* blocker = m_plan.target.blocker.Get();
  return blocker && blocker->SelfTiled && !blocker->IsDestroy() ? blocker : nullptr;
}

Vec3 SquareCrushBehaviour::GetCurrentBlockerPos() const {
  const Blocker* blocker = TargetBlocker();
  return blocker && blocker->Falling ? blocker->LocalPosition() : m_plan.target.tiled->LocalPosition();
}

bool SquareCrushBehaviour::WatchTarget(float seconds) {
  if (!IsReCheckChooseTarget()) return false;
  // In the last 0.1 seconds it looks at every step, flagged or not, and holds the cell if nothing
  // has changed. Before that it looks only when flagged, and every 0.05 seconds at most.
  if (m_moveRealTime - m_distCovered <= LastMarkInterval) {
    if (!CheckReChooseTarget()) {
      HoldTargetTiled();
      return false;
    }
  } else {
    if (!m_reCheck && !m_checkOtherTarget) return false;
    m_reCheckInterval -= seconds;
    if (m_reCheckInterval > 0) return false;
    m_reCheckInterval = ReCheckTargetInterval;
    if (!CheckReChooseTarget()) return false;
  }
  Retarget();
  return true;
}

// What it is about to hit stays where it is.
void SquareCrushBehaviour::HoldTargetTiled() {
  // Set even when nothing is left to hold, since it also ends the watching.
  m_isTargetMarked = true;
  const Blocker* blocker = TargetBlocker();
  if (!blocker) return;
  m_markBlockerTiled = blocker->SelfTiled;
  m_markBlockerTiled->SetMarked(true);
}

void SquareCrushBehaviour::LetGo(Tiled* held) {
  if (!held) return;
  // The mark comes off first, so that the fall check finds the cell unmarked.
  held->SetMarked(false);
  held->CheckTriggerFall(true);
}

bool SquareCrushBehaviour::CheckReChooseTarget() {
  // Another target comes first; when none is found, it still follows the old one if that has
  // moved.
  return (IsTargetSpent() && ReChooseTarget()) || CheckTargetBlockerPosChange();
}

// Something else has hit it so often that another hit is wasted, even if it has still to burst.
bool SquareCrushBehaviour::IsTargetSpent() const {
  // A carrying flight ignores the state of what stands on the cell, and looks for another target
  // only after an event has asked for it.
  if (m_checkOtherTarget || m_plan.isCarrying) return m_checkOtherTarget;
  Blocker* blocker = TargetBlocker();
  return !blocker || blocker->Entity().CurHP < 1;
}

// What was struck in the very last moment is left once it is reached, and only once.
bool SquareCrushBehaviour::TurnAway() {
  if (m_hasTurnedAway || !IsTargetSpent() || !ReChooseTarget()) return false;
  m_hasTurnedAway = true;
  m_isTargetMarked = false;
  LetGo(std::exchange(m_markBlockerTiled, nullptr));
  return true;
}

bool SquareCrushBehaviour::ReChooseTarget() {
  SquareTarget other = m_plan.chooseTarget();
  if (!other) return false;
  // The same cell again is no change: the new pick is released and the old target kept.
  // m_checkOtherTarget stays as it was, so a pending search goes on at the next look.
  if (other.tiled == m_plan.target.tiled) {
    other.Release();
    return false;
  }
  m_plan.target.Release();
  m_plan.target = other;
  m_checkOtherTarget = false;
  m_targetPos = GetCurrentBlockerPos();
  return true;
}

bool SquareCrushBehaviour::CheckTargetBlockerPosChange() {
  Blocker* blocker = TargetBlocker();
  if (!blocker || m_plan.isCarrying) return false;
  // The cell's flag moves along with the blocker, so the cell it has left no longer counts as a
  // target.
  if (blocker->SelfTiled != m_plan.target.tiled) {
    m_plan.target.tiled->SetSquareTarget(false);
    m_plan.target.tiled = blocker->SelfTiled;
    m_plan.target.tiled->SetSquareTarget(true);
  }
  const Vec3 position = GetCurrentBlockerPos();
  // Measured from the last position taken over, so small shifts add up: at 0.004 a look, the third
  // one counts.
  if ((position - m_targetPos).Length() <= 0.01f) return false;
  m_targetPos = position;
  return true;
}

void SquareCrushBehaviour::OnBlockSquareStateChange(const Blocker* blocker, SquareBlockStateChangeType type) {
  using Type = SquareBlockStateChangeType;
  Blocker* target = m_plan.target.blocker.Get();
  const bool isOfTarget = target && (blocker == target || blocker == &target->Entity());
  if (!isOfTarget || !IsReCheckChooseTarget()) return;
  if (type == Type::Switching || type == Type::Falling) {
    m_reCheck = true;
    return;
  }
  // Looked for in its own time: the board is in the middle of something.
  m_checkOtherTarget = true;
  // The next look that goes by the interval needn't wait for the rest of it.
  m_reCheckInterval = 0;
}

// --- looks ---

// It rises towards the player, and comes down on its target; in a formation it is up there already. One that takes
// another way stays as high as it is until it would have come down there.
void SquareCrushBehaviour::Show(float t) {
  engine::Node* node = m_view.Get();
  if (!node) return;
  constexpr float kComesDown = 0.5f, kSwells = 0.7f;
  constexpr float kTurns = 0.18f;  // with each step, of what is left
  // A new leg starts again at t = 0, but the height goes by the furthest share reached, so it
  // doesn't rise a second time.
  m_shown = std::max(m_shown, t);
  const bool isUp = IsSuperPropellerFly();
  const float share = std::min(m_shown * 1.15f, 1.0f);
  const float height = isUp && share < kComesDown ? 1 : std::sin(share * kPi);
  const Vec3 way = m_curve.Tangent(t);
  node->SetLocalPosition(m_position);
  node->SetLocalScale(1 + height * (isUp ? EnterScale - 1 : kSwells));
  const float ahead = std::atan2(way.y, way.x) * 180 / kPi - 90;
  // On the spot it makes one full turn. Otherwise it goes the shorter way round: 350 degrees ahead
  // count as -10, of which this step takes -1.8.
  m_angle = way == Vec3() ? t * 360 : m_angle + std::remainder(ahead - m_angle, 360.0f) * kTurns;
  node->SetLocalAngle(m_angle);
}

}  // namespace board
