#pragma once
// The path of a flight over time. The same flight always takes the same path.
//
//   FlightCurve curve(data, seconds);
//   node->SetPosition(curve.At(time));     // time runs to CurTime, Speed times as fast as the clock
#include "board/flights/CollectData.h"
#include "engine/motion/Curve.h"

namespace board {

class FlightCurve {
 public:
  FlightCurve(const CollectData& data, float seconds);

  engine::Curve X, Y, ScaleX, ScaleY, Euler;  // degrees; one without keys leaves that as it is
  float CurTime;                              // its length
  float OffsetTime = 0;                       // its turning point; 0: none
  float Speed = 1;
  // By way of these points in place of X and Y; four with a third handle, else three.
  bool IsUseBezier = false;
  engine::Vec3 BezierHandleA, BezierHandleB, BezierHandleC;

  bool HasPath() const { return IsUseBezier || (X.KeyCount() > 0 && Y.KeyCount() > 0); }
  engine::Vec3 At(float time) const;
  float Seconds() const { return CurTime / Speed; }  // by the clock

  // How long a throw takes, and how high it goes.
  static float CalculateFlyTime(CollectCurveType type, engine::Vec3 start, engine::Vec3 end);
  static float GetPeakHeight(CollectCurveType type, engine::Vec3 start, engine::Vec3 end);

 private:
  friend struct FlightKinds;
  engine::Vec3 m_start, m_end;
};

}  // namespace board
