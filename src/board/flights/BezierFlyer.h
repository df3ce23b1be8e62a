#pragma once
// The game doesn't use this yet.
// Flies a node along a chain of curves that a text describes. It counts drawn frames, not seconds.
//
//   13 numbers @ speed keys @ size keys ; the next curve ...
//
// The numbers are start, its handle, end and its handle (x, y, z each, in the world), and the frames that the
// curve takes. Keys are groups of four: time, value and the tangents in and out, over a time of 0 to 1.
#include <functional>
#include <string_view>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/motion/Curve.h"
#include "engine/scene/Node.h"

namespace board {

struct BezierCurveEvent {
  int TriggerFrame = 0;
  std::function<void()> CallBack;
};

struct BezierCurve {
  engine::Vec3 Start, StartHandle, End, EndHandle;
  engine::Curve VelocityCurve, ScaleCurve;
  int MotionTotalFrameNum = 1;
  int Delay = 0;  // frames before it moves
  std::vector<BezierCurveEvent> Events;

  // After so many frames, or so much of the curve.
  void AddFrameCallBack(std::function<void()> call, int frame) { Events.push_back({frame, std::move(call)}); }
  void AddFrameCallBack(std::function<void()> call, float part) {
    AddFrameCallBack(std::move(call), int(float(MotionTotalFrameNum) * part));
  }
};

class BezierFlyer final : public engine::Component {
 public:
  engine::Ref<engine::Node> Flyer;
  int DelayStart = 0, DelayDestroy = 0;  // frames; at the end it destroys its node
  FIELDS(Flyer, DelayStart, DelayDestroy)
  std::vector<BezierCurve> Curves;

  void LoadCurves(std::string_view curves);  // throws std::invalid_argument when a curve lacks a part
  void StartFly();
  void OnFrame() override;

 private:
  void Prepare(size_t curve);
  void MoveOneFrame();
  enum class Phase { Idle, Ready, Flying, Done } m_phase = Phase::Idle;
  size_t m_curve = 0;
  int m_frame = 0, m_wait = 0;
  float m_part = 0, m_speedSum = 1;
};

}  // namespace board
