/*
 * Turns a text into a chain of Bezier curves and moves Flyer along them, one step for each
 * OnFrame. LoadCurves has to come before StartFly, which does nothing while Curves is empty. From
 * there OnFrame takes the phase from Ready through Flying to Done, and Prepare resets the counters
 * for each curve.
 */
#include "board/flights/BezierFlyer.h"

#include <stdexcept>

#include "config/ConvertorTool.h"
#include "core/utils/Curves.h"

namespace board {
namespace {

std::vector<float> Numbers(const std::string& text) {
  return config::ConvertorTool::StringToList_Float(text, ',');
}

engine::Curve ReadCurve(const std::string& text) {
  const std::vector<float> n = Numbers(text);
  engine::Curve curve;
  // Numbers left over after the last full group of four are dropped.
  for (size_t i = 0; i + 4 <= n.size(); i += 4)
    curve.AddKey(engine::CurveKey{n[i], n[i + 1], n[i + 2], n[i + 3]});
  return curve;
}

}  // namespace

void BezierFlyer::LoadCurves(std::string_view curves) {
  // Filled apart from Curves, so a text that throws leaves the earlier curves as they were.
  std::vector<BezierCurve> loaded;
  for (const std::string& text : config::ConvertorTool::StringToList_String(std::string(curves), ';')) {
    const std::vector<std::string> parts = config::ConvertorTool::StringToList_String(text, '@');
    const std::vector<float> n = parts.size() < 3 ? std::vector<float>() : Numbers(parts[0]);
    // At least one frame is needed, since the frame count is a divisor later.
    if (n.size() < 13 || n[12] < 1) throw std::invalid_argument("a flight curve lacks a part: " + text);
    loaded.push_back({.Start = {n[0], n[1], n[2]},
                      .StartHandle = {n[3], n[4], n[5]},
                      .End = {n[6], n[7], n[8]},
                      .EndHandle = {n[9], n[10], n[11]},
                      .VelocityCurve = ReadCurve(parts[1]),
                      .ScaleCurve = ReadCurve(parts[2]),
                      .MotionTotalFrameNum = int(n[12])});
  }
  Curves = std::move(loaded);
}

void BezierFlyer::StartFly() {
  if (m_phase != Phase::Flying && !Curves.empty()) m_phase = Phase::Ready;
}

// The speeds of all frames add up to the whole curve.
void BezierFlyer::Prepare(size_t curve) {
  const BezierCurve& next = Curves[curve];
  m_curve = curve;
  m_frame = 0;
  m_part = 0;
  m_wait = next.Delay;
  m_speedSum = 0;
  for (int i = 0; i < next.MotionTotalFrameNum; ++i) {
    m_speedSum += next.VelocityCurve.Evaluate(float(i) / float(next.MotionTotalFrameNum));
  }
}

void BezierFlyer::OnFrame() {
  // A delay of 2 lets two frames pass and starts on the third. The count then stands at -1, hence
  // the reset.
  if (m_phase == Phase::Ready && DelayStart-- < 1) {
    DelayStart = 0;
    m_phase = Phase::Flying;
    Prepare(0);
    Flyer->SetPosition(Curves.front().Start);
    Flyer->SetActive(true);
  }
  if (m_phase == Phase::Flying && (m_wait < 1 || m_wait-- < 1)) MoveOneFrame();
  if (m_phase == Phase::Done && DelayDestroy-- < 1) {
    m_phase = Phase::Idle;
    GetNode().Destroy();
  }
}

void BezierFlyer::MoveOneFrame() {
  BezierCurve& curve = Curves[m_curve];
  const engine::Vec3 at =
      core::Utils::CalculateBezierPoint(curve.Start, curve.StartHandle, curve.EndHandle, curve.End, m_part);
  Flyer->SetPosition({at.x, at.y});
  Flyer->SetLocalScale(curve.ScaleCurve.Evaluate(m_part));
  const int frames = curve.MotionTotalFrameNum;
  // Dividing by the sum makes the steps add up to 1, whatever the scale of the speed keys. A sum
  // of 0 would divide by zero, so the node then stays at the start of the curve.
  if (m_speedSum > 0) m_part += curve.VelocityCurve.Evaluate(float(m_frame) / float(frames)) / m_speedSum;
  // With 10 frames the steps run from 0 to 10, so the eleventh call draws the end of the curve
  // before the next one is prepared.
  const bool isFinished = m_frame + 1 > frames;
  m_frame = isFinished ? 0 : m_frame + 1;
  for (size_t i = 0; i < curve.Events.size(); ++i) {
    if (curve.Events[i].TriggerFrame == m_frame && curve.Events[i].CallBack) curve.Events[i].CallBack();
  }
  if (!isFinished) return;
  if (m_curve + 1 < Curves.size()) {
    Prepare(m_curve + 1);
  } else {
    m_phase = Phase::Done;
  }
}

}  // namespace board
