/*
 * Builds the path of a flight once and answers where it is at a given time. The constructor looks
 * up a builder by CurveType, and that fills key curves for position, scale and angle, or sets
 * Bezier handles in place of the position keys. FlightAnimation then reads the curves, and At
 * hides which of the two kinds of path it is. Builders may lengthen CurTime, so it is final only
 * after the constructor. GetPeakHeight and CalculateFlyTime need no built curve, so a caller can
 * use them to choose a duration beforehand.
 */
#include "board/flights/FlightCurve.h"

#include <algorithm>
#include <cmath>

#include "core/utils/Curves.h"

namespace board {

using engine::Curve;
using engine::CurveKey;
using engine::CurveWeights;
using engine::Vec3;
using Type = CollectCurveType;

namespace {

constexpr float kPeakOffset = 3.6f, kMortarPeak = 5.6f, kBagPeak = 4.6f, kThrowSpeed = 18;
constexpr float kNear = 0.7f, kTiny = 1e-6f;

float Degrees(float radians) { return radians * 57.2957795f; }
float Radians(float degrees) { return degrees / 57.2957795f; }
void Flat(Curve& curve, float time, float value) { curve.AddKey(CurveKey{time, value}); }

}  // namespace

// One function for each kind of path, in the order of their numbers. S and E are start and end, W the time
// for which it stays at its start, T the whole time.
struct FlightKinds {
  FlightCurve& c;
  const CollectData& d;
  const Vec3 S, E;
  const float W;
  // Refers to CurTime, so a builder that adds W makes the whole flight longer. The others count W
  // as part of the time they were given.
  float& T;

  void Scale(float time, float factor) {
    c.ScaleX.AddKey(time, factor);
    c.ScaleY.AddKey(time, factor);
  }
  void ScaleStart(float time = 0) {
    c.ScaleX.AddKey(time, d.OrginScaleX);
    c.ScaleY.AddKey(time, d.OrginScaleY);
  }
  void ScaleBy(float turn) {  // up to its largest at the turn, and down again
    ScaleStart();
    Scale(turn, d.MaxScale);
    Scale(T, d.FinalScale);
  }
  void X(float time, float value) { c.X.AddKey(time, value); }
  void Y(float time, float value) { c.Y.AddKey(time, value); }
  void At(float time, float x, float y) {
    X(time, x);
    Y(time, y);
  }
  void Hold(bool withScale) {
    // Equal values at 0 and W keep it still until W.
    for (float time : {0.0f, W}) {
      At(time, S.x, S.y);
      if (withScale) ScaleStart(time);
    }
  }
  void Arrive() { At(T, E.x, E.y); }
  void Smooth(int key, float bias, std::initializer_list<Curve*> curves) {
    for (Curve* curve : curves) {
      // Curves with too few keys are passed over, as scales may have fewer than the path.
      if (key < curve->KeyCount()) curve->SmoothTangents(key, bias);
    }
  }
  void SmoothPath(int key, float bias = 1) { Smooth(key, bias, {&c.X, &c.Y}); }
  void SmoothAll(int key, float bias = 1) { Smooth(key, bias, {&c.ScaleX, &c.ScaleY, &c.X, &c.Y}); }
  // 1 when the start is to the right of the end, so adding it leads away from the target and
  // subtracting it leads closer.
  float Side() const { return S.x > E.x ? 1.0f : -1.0f; }

  // A dip, a lean, and a swoop into the target.
  void Swoop(float dx, float dy, int smoothed, bool leans) {
    T += W;
    // W must be added to T first. A wait of 0.2 and a flight of 0.4 make T 0.6 and put the turn at
    // 0.38.
    const float turn = W + 0.45f * (T - W);
    c.OffsetTime = turn;
    Hold(true);
    Scale(turn, d.MaxScale);
    Scale(T, d.FinalScale);
    // dx has the sign of start minus end, so the dip already leads towards the target: from x 5 to
    // 0 with a factor of 0.2 it lies at x 4.
    At(turn, S.x - dx, S.y + dy);
    Arrive();
    SmoothAll(smoothed);
    if (leans) Lean(turn, true);
  }
  void Lean(float turn, bool holds) {
    c.Euler.AddKey(0, 0);
    if (holds) c.Euler.AddKey(W, 0);
    c.Euler.AddKey(turn, -15);
    c.Euler.AddKey(T, 0);
    Smooth(1, 1, {&c.Euler});
  }
  void CollectCommonCurve() { Swoop(0.2f * (S.x - E.x), -2, 1, true); }
  void CollectSquirrelCurve() { Swoop(0.2f * (S.x - E.x), -2, 1, false); }
  // Starting 10 to the right would shift the dip by 3, which is cut to 2.2.
  void CollectFurnaceCurve() { Swoop(std::min(0.3f * (S.x - E.x), 2.2f), -1.5f, 2, true); }

  void CollectGummyBearCurve() {
    c.OffsetTime = 0.45f * T;
    ScaleStart();
    At(0, S.x, S.y);
    // It is at the target from 0.75 of the time on, stays large until 0.84 and shrinks there.
    for (float part : {0.75f, 0.84f}) {
      Scale(part * T, d.MaxScale);
      At(part * T, E.x, E.y);
    }
    Scale(T, d.FinalScale);
    Arrive();
    SmoothAll(1);
  }

  void CollectSacredStoneCurve() {
    c.OffsetTime = 0.45f * T;
    const float x = S.x - 0.1f * Side(), y = S.y - 0.5f;
    ScaleStart();
    ScaleStart(0.3f * T);
    Scale(T, d.FinalScale);
    At(0, S.x, S.y);
    // This key is in seconds and not a part of T, so T must be above about 0.072 for it to come
    // before the next one.
    At(0.05f, x, y);
    // Half the way takes up to 0.7 of the time and the other half the remaining 0.3, so it speeds
    // up.
    At(0.7f * T, (x + E.x) / 2, (y + E.y) / 2);
    Arrive();
    SmoothAll(1);
  }

  void CollectMacaronBoxCurve() {
    const float flight = T;
    T += W;
    // For a flight of 1 second after a wait of 0.5 it has risen at 0.7 and turns at 1.1. There are
    // no scale keys, so the node keeps the size that Begin gave it.
    const float rise = W + 0.2f * flight, turn = rise + 0.4f * flight;
    c.OffsetTime = rise;
    Hold(false);
    At(rise, S.x, S.y + 1);
    At(turn, S.x - 0.1f * (S.x - E.x), S.y + 0.8f);
    Arrive();
    SmoothPath(1);
  }

  void Bezier(Vec3 a, Vec3 b, Vec3 third = {}) {
    // The handles replace the X and Y curves, which stay empty. A third handle of zero means that
    // there is none.
    c.IsUseBezier = true;
    c.BezierHandleA = a;
    c.BezierHandleB = b;
    c.BezierHandleC = third;
  }
  void PopPenguinCurve() { Bezier(S + Vec3(0, 3), E - Vec3(0, 3)); }
  void PopDragonCurve() { Bezier(S + Vec3(0, 5), E + Vec3(0, 3)); }

  void CollectPenguinCurve() {
    // T already holds the wait: 1.8 with a wait of 0.8 puts the turn at 1.0. The scale doesn't
    // wait and grows from 0 on.
    const float turn = W + 0.2f * (T - W);
    Hold(false);
    ScaleBy(turn);
    At(turn, S.x - 0.2f * (S.x - E.x), S.y - 1.5f);
    Arrive();
    SmoothPath(2);
  }
  void CollectTridentVaultCurve() {
    CollectPenguinCurve();
    // The angle curve overrides the rotation that Begin gave the picture, so it has to start at
    // the same angle about z.
    c.Euler.AddKey(0, d.StartDir.z);
    c.Euler.AddKey(W + 0.2f * (T - W), 0);
    c.Euler.AddKey(0.25f * T, E.x < S.x ? 10.0f : -10.0f);
    c.Euler.AddKey(0.6f * T, 0);
    c.Euler.AddKey(T, 0);
  }

  // X runs between two keys while Y passes through height at the turn, which may also lie below
  // the start.
  void Thrown(float turn, float height) {
    X(0, S.x);
    X(T, E.x);
    Y(0, S.y);
    Y(turn, height);
    Y(T, E.y);
    Smooth(0, 1, {&c.Y});
    Smooth(1, 0, {&c.Y});
    Smooth(2, 1.5f, {&c.Y});
  }
  void PopCurve() {
    const bool isLevel = std::abs(E.y - S.y) <= 2, falls = E.y < S.y;
    // Heights within 2 of each other turn halfway, 3 above the start. Falling turns early, 2 above
    // the start; rising turns late, 1 above the end: from 0 to 5 it reaches 6 at 0.7 of the time.
    const float turn = (isLevel ? 0.5f : falls ? 0.3f : 0.7f) * T;
    c.OffsetTime = turn;
    ScaleBy(turn);
    Thrown(turn, isLevel ? S.y + 3 : falls ? S.y + 2 : E.y + 1);
  }
  void MergeItemMoveCurve() {
    Thrown(0.1f * T, S.y + 0.1f * (E - S).Length());
    ScaleBy(0.5f * T);
  }
  void MergeItemTaskCollectMoveCurve() {
    const float turn = 0.2f * T;
    // Draws back in height while it already moves sideways: from (0, 0) to (10, 10) it is at (1.5,
    // -1) after a fifth of the time.
    Thrown(turn, S.y - 0.1f * (E.y - S.y));
    X(turn, S.x + 0.15f * (E.x - S.x));
    ScaleBy(turn);
  }

  void CatBagPopCurve() {
    const float height = FlightCurve::GetPeakHeight(Type::enCatBagPop, S, E);
    // The peak is at least 3.6 above the start, so the quotient is about 0.6 or more and the top
    // comes at 0.6 of the time.
    const float turn = T * std::min(std::max(std::abs(height - S.y) / 6, 0.4f), 0.6f);
    At(0, S.x, S.y);
    Arrive();
    Smooth(0, 0, {&c.X});
    Smooth(1, 0, {&c.X});
    // Level tangents with large weights on both sides make a broad, round top.
    c.Y.AddKey({turn, height, 0, 0, 0.85f, 0.65f, CurveWeights::Both});
    ScaleBy(turn);
  }

  void CatCollectionCurve() {
    ScaleBy(0.7f * T);
    At(0, S.x, S.y);
    // From (4, 0) to (0, 10) it is at (1.6, 4) at half time, so more of the height is left for the
    // second half.
    At(0.5f * T, (S.x + E.x) / 2 - std::min(0.1f * (S.x - E.x), 0.5f), S.y + 0.4f * (E.y - S.y));
    Arrive();
    SmoothAll(1);
  }

  void UltimateCurve() {
    ScaleBy(0.25f * T);
    At(0, S.x, S.y);
    At(0.25f * T, S.x + 0.5f, S.y - 0.8f);
    Arrive();
  }

  void ObstacleCollectElementCurve() {
    const float first = 0.36f * T, second = 0.83f * T;
    const float dx = std::abs(S.x - E.x), dy = std::abs(S.y - E.y);
    const bool falls = S.y > E.y, isWide = dx > dy;
    c.OffsetTime = first;
    Hold(true);
    ScaleStart(first);
    ScaleStart(second);
    Scale(T, d.FinalScale);
    // First a small move off, along the longer axis away from the target.
    At(first, S.x + (isWide ? 0.8f * Side() : 0.2f), S.y + (isWide ? 0.2f : falls ? 0.8f : -0.8f));
    // Then halfway across and at least 2 above the end, to come down on it: falling 10 puts this
    // point 7 above the end.
    At(second, S.x - 0.5f * Side() * dx, E.y + (falls ? std::max(0.7f * dy, 2.0f) : 2));
    At(T, E.x, E.y + 0.5f);
  }

  void FlyTargetsCurve() {
    auto scale = [&](Curve& curve, float start) {
      // A start size of 0 or less leaves its axis without keys, and then FlightAnimation changes
      // neither axis.
      if (start <= 0) return;
      curve.AddKey(0, start);
      curve.AddKey(W / 2, d.MaxScale);
      curve.AddKey(W, d.FinalScale);
      curve.AddKey(T, d.FinalScale);
    };
    scale(c.ScaleX, d.OrginScaleX);
    scale(c.ScaleY, d.OrginScaleY);
    X(0, S.x);
    X(W, S.x);
    X(T, E.x);
    Smooth(1, 1, {&c.X});
    const bool isAbove = d.OffSetY > 0;
    Flat(c.Y, 0, S.y);
    Flat(c.Y, W, S.y);
    // A positive offset is measured from the end and any other from the start. With W 0.2, T 1 and
    // OffSetPro 0.5 the key lies at 0.6.
    Flat(c.Y, W + (T - W) * d.OffSetPro, d.OffSetY + (isAbove ? E.y : S.y));
    c.Y.AddKey({T, E.y, isAbove ? -40.0f : 50.0f});
  }

  void PopBubbleCurve() {
    c.OffsetTime = 0.35f * T;
    At(0, S.x, S.y);
    At(0.35f * T, S.x - 1.5f, S.y);
    Arrive();
    Smooth(1, 1, {&c.Y});
    ScaleStart();
    Scale(T, d.MaxScale);
  }

  void PicnicBasketCurve() {
    // Worked out before T grows, as 0.6 is meant of the flight without the wait: W 0.1 and T 1
    // turn at 0.7 and end at 1.1.
    const float turn = W + 0.6f * T;
    T += W;
    c.OffsetTime = turn;
    Hold(true);
    Scale(turn, d.MaxScale);
    Scale(T, d.FinalScale);
    At(turn, (S.x + E.x) / 2, std::min(S.y, E.y) - 2);
    Arrive();
    c.Euler.AddKey(T, 0);
  }

  // A balloon that floats past its aim and comes back.
  void PopCornCurve() {
    c.OffsetTime = 0.1f;
    c.ScaleX.AddKey(0, d.OrginScaleX);
    c.ScaleX.AddKey(T, 1);
    c.ScaleY.AddKey(0, d.OrginScaleY);
    c.ScaleY.AddKey(0.4f * T, 1);
    c.ScaleY.AddKey(T, 1);
    At(0, S.x, S.y);
    // Sizes the handles. The limits keep a short flight from losing its swing and a long one from
    // swinging too wide: ways of 10 and 20 get the same handles.
    const float L = std::clamp((E - S).Length(), 2.0f, 10.0f);
    const float angle = Degrees(std::atan2(S.y - E.y, S.x - E.x));
    auto cosine = [](float degrees) { return std::abs(std::cos(Radians(degrees))); };
    auto sine = [](float degrees) { return std::abs(std::sin(Radians(degrees))); };
    // Without their signs, so each case below has to set the direction itself.
    const float cs = cosine(angle), sn = sine(angle);
    const bool isAbove = std::abs(S.x - E.x) < kNear, isLevel = std::abs(S.y - E.y) < kNear;
    const bool fromRight = S.x > E.x, falls = S.y > E.y;
    Vec3 first = S + Vec3(1, 1) * (0.2f * L), b, third;
    // Falling from the right, or from straight above in the right half of the world.
    if (isAbove ? S.x > 0 && falls : fromRight && !isLevel && falls) {
      first = S + Vec3(1, 1.5f) * (0.2f * L);
      // 0.6 back towards the start and 0.85 across that line, in units of L; the third handle lies
      // on the far side of the aim.
      b = {0.6f * cs - 0.85f * sn, 0.6f * sn + 0.85f * cs};
      third = {-0.2f * cosine(angle - 30), -0.2f * sine(angle - 30)};
    } else if (isAbove) {
      b = {0.85f, -0.03f};
      third = {0, S.y < E.y ? 0.2f : -0.2f};
    } else if (fromRight) {
      b = isLevel ? Vec3(0.03f, 0.85f) : Vec3(0.85f * sn + 0.03f * cs, 0.85f * cs - 0.03f * sn);
      third = isLevel ? Vec3(-0.2f, 0) : Vec3(-0.2f * cosine(angle - 30), 0.2f * sine(angle - 30));
    } else if (isLevel) {
      b = {-0.03f, 0.85f};
      third = {0.2f, 0};
    } else {
      const float up = falls ? 1.0f : -1.0f;
      b = {up * 0.85f * sn - 0.03f * cs, 0.85f * cs + up * 0.03f * sn};
      third = {0.2f * cosine(angle + 30), -up * 0.2f * sine(angle + 30)};
    }
    const Vec3 aim(E.x, E.y);
    // The third handle isn't zero here, so At takes the Bezier with five points.
    Bezier(first, aim + b * L, aim + third * L);
  }

  void CollectClawMachineCurve() {
    const float turn = 0.45f * T;
    c.OffsetTime = turn;
    ScaleBy(turn);
    At(0, S.x, S.y);
    At(turn, S.x - std::min(0.3f * (S.x - E.x), 2.2f), S.y + 0.6f);
    Arrive();
    SmoothAll(2);
    Lean(turn, false);
  }

  // Thrown over the board; both sides of the top may take different times.
  void Throw(Type type, float inWeight, float outWeight) {
    // Speed across, used as the tangent of all X keys, so it moves evenly sideways while Y makes
    // the arc.
    const float top = FlightCurve::GetPeakHeight(type, S, E), way = (E.x - S.x) / T;
    // Splits the time by the height to climb and to fall: from 0 over 5.6 down to 2 in 1 second
    // gives 0.61. The limits are seconds, so T must be above 0.35 for the top to come before the
    // end.
    const float turn = std::clamp(T * (top - S.y) / (2 * top - S.y - E.y), 0.35f, 0.65f);
    c.OffsetTime = turn;
    c.X.AddKey({0, S.x, 0, way});
    c.X.AddKey({turn, S.x + way * turn, way, way});
    c.X.AddKey({T, E.x, way, 0});
    // Leaves at 2.5 times its mean climbing speed, and below lands at 1.5 times its mean falling
    // speed, with a slow top between.
    c.Y.AddKey({0, S.y, 0, 2.5f * (top - S.y) / turn, 0, 0.2f, CurveWeights::Out});
    c.Y.AddKey({turn, top, 0, 0, inWeight, outWeight, CurveWeights::Both});
    c.Y.AddKey({T, E.y, 1.5f * (E.y - top) / (T - turn), 0, 0.5f, 0, CurveWeights::In});
    ScaleBy(turn);
  }
  void MortarParabolaCurve() { Throw(Type::enMortarParabola, 0.85f, 0.65f); }
  void BoostTNTThrowCurve() {
    Throw(Type::enBoostTNTThrow, 0.45f, 0.4f);
    // Mirrors the spin of about 106 degrees, so that it rolls the way it is thrown.
    const float side = E.x - S.x < -kTiny ? -1.0f : 1.0f;
    Flat(c.Euler, 0, -237.54143f * side);
    Flat(c.Euler, T, -343.56912f * side);
  }

  void SuitcaseCollectCurve() {
    const float turn = 0.6f * T;
    const float lean = std::abs(E.x - S.x) < 0.5f ? 0 : 0.3f * Side();
    At(0, S.x, S.y);
    // Winds up by moving 0.8 away from the target, and is left with 0.4 of the time for the whole
    // way.
    At(turn, S.x + lean, S.y + (S.y < E.y ? -0.8f : 0.8f));
    Arrive();
    ScaleBy(turn);
    for (int key = 0; key < c.X.KeyCount(); ++key) SmoothAll(key, 0);
  }

  // Winds up, dips, and rises into its aim.
  void SugarBowlColaFlyCurve() {
    // Without a wait it takes a wind-up of its own. Either is added to T, so the flight keeps its
    // full length.
    const float windUp = W > kTiny ? W : 0.48333332f, flight = T, dx = E.x - S.x;
    T += windUp;
    Flat(c.X, 0, S.x);
    // The tangents are parts of the mean speed: it sets off slowly, is fastest in between and
    // slows down before the end.
    c.X.AddKey({windUp, S.x, 0, 0.140365f * dx / flight});
    c.X.AddKey({T, E.x, 0.313439f * dx / flight, 0});
    constexpr float kDip = 2.179322f, kDipPart = 0.496962f;
    // The lowest point comes about halfway through the flight, 2.18 below the start.
    const float dip = windUp + kDipPart * flight;
    Flat(c.Y, 0, S.y);
    c.Y.AddKey({windUp, S.y, 0, -kDip / (kDipPart * flight) * 0.825989f});
    Flat(c.Y, dip, S.y - kDip);
    c.Y.AddKey({T, E.y, 2.353432f * (E.y - S.y + kDip) / (T - dip), 0});
    // Without a largest size it goes evenly towards its last one, and the peak key is left out.
    const bool swells = d.MaxScale > kTiny;
    const float peak = swells ? d.MaxScale : d.FinalScale, until = swells ? flight / 2 : flight;
    for (auto [curve, start] : {std::pair{&c.ScaleX, d.OrginScaleX}, {&c.ScaleY, d.OrginScaleY}}) {
      Flat(*curve, 0, start);
      curve->AddKey({windUp, start, 0, 0.7012985f * (peak - start) / until});
      if (swells) Flat(*curve, windUp + until, d.MaxScale);
      Flat(*curve, T, d.FinalScale);
    }
  }

  // An arc to one side.
  void MergeScoreMoveCurve() {
    const Vec3 way(E.x - S.x, E.y - S.y);
    const float length = way.Length();
    // Aside is a quarter turn clockwise from the way, so a flight upwards bends to the right. With
    // no length there is no direction, and zero avoids the division.
    const Vec3 along = length > 1e-5f ? way * (1 / length) : Vec3(), aside(along.y, -along.x);
    c.m_start.z = c.m_end.z = 0;
    // For a way of 10 the first handle lies 1 along and 1.6 aside, the second 7.5 before the end
    // and 3 aside.
    Bezier(c.m_start + along * (0.1f * length) + aside * (0.16f * length),
           c.m_end - along * (0.75f * length) + aside * (0.3f * length));
    ScaleStart();
    Scale(d.CBTime / 2, d.MaxScale);
    Scale(d.CBTime, d.FinalScale);
  }

  void MapItemCollectCurve() {
    c.OffsetTime = 0.1f;
    Scale(0, 1.3f);
    Scale(0.5f * T, 1.5f);
    Scale(T, 1);
    c.Euler = Curve{{0, -25}, {0.5f * T, -25}, {T, -155}};
    const float dip = 0.4f * std::clamp((E - S).Length(), 2.0f, 10.0f);
    const float middle = (S.x + E.x) / 2;
    Vec3 first;
    if (std::abs(S.x - E.x) < kNear) {
      first = S.x > 0 && S.y > E.y ? Vec3(S.x, E.y) : Vec3(S.x, S.y - dip);
    } else {
      // Picks the lower end when the heights differ, so the handle hangs below both.
      const bool fromEnd = std::abs(S.y - E.y) < kNear ? S.x > E.x : S.y > E.y;
      first = {middle, (fromEnd ? E.y : S.y) - dip};
    }
    // The last handle is straight below the end, so it arrives from below.
    Bezier(first, {E.x, E.y - dip});
  }

  void UIStraightMoveCurve() {
    At(0, S.x, S.y);
    // A wait of nearly zero would put a second key on the time of the first.
    if (W > kTiny) {
      At(W, S.x, S.y);
      T += W;
    }
    Arrive();
  }

  void CollectPenguinSnowCurve() {
    T = std::max(T, 0.02f);
    const float wait = std::clamp(W, 0.0f, T - 0.01f);
    // These limits leave at least 0.005 seconds after the turn, and the slope below divides by
    // that rest. They need the lower limit on T and the upper one on the wait above.
    const float turn = wait + std::clamp(d.RiseDuration, 0.005f, std::max(0.005f, T - wait - 0.005f));
    const float high = d.RiseEndPos.y, slope = (E.y - high) / (T - turn);
    c.OffsetTime = turn;
    Flat(c.X, 0, S.x);
    Flat(c.X, turn, S.x);
    Flat(c.X, T, E.x);
    Flat(c.Y, 0, S.y);
    if (wait > 0) Flat(c.Y, wait, S.y);
    Flat(c.Y, turn, high);
    // At half of the remaining time 0.65 of the height is done, while X moves evenly.
    c.Y.AddKey({(turn + T) / 2, high + 0.65f * (E.y - high), slope, slope});
    Flat(c.Y, T, E.y);
    for (auto [curve, start] : {std::pair{&c.ScaleX, d.OrginScaleX}, {&c.ScaleY, d.OrginScaleY}}) {
      Flat(*curve, 0, start);
      if (wait > 0) Flat(*curve, wait, start);
      Flat(*curve, turn, d.MaxScale);
      Flat(*curve, T, d.FinalScale);
    }
    Flat(c.Euler, 0, 0);
    Flat(c.Euler, T, 0);
  }
};

FlightCurve::FlightCurve(const CollectData& data, float seconds)
    : CurTime(seconds), m_start(data.StartPos), m_end(data.EndPos) {
  struct Kind {
    void (FlightKinds::*build)();
    float speed = 1;
  };
  using K = FlightKinds;
  // A row's place is the number of its CollectCurveType, so a new type needs its row at the same
  // place. A speed of 0.44 makes each second of the curve last about 2.27 seconds.
  static constexpr Kind kinds[] = {{&K::CollectCommonCurve, 0.44f},
                                   {&K::CollectGummyBearCurve, 0.44f},
                                   {&K::CollectSacredStoneCurve, 0.44f},
                                   {&K::CollectMacaronBoxCurve, 0.44f},
                                   {&K::CollectCommonCurve, 0.44f},
                                   {&K::PopPenguinCurve},
                                   {&K::PopDragonCurve},
                                   {&K::CollectPenguinCurve},
                                   {&K::PopCurve},
                                   {&K::CatBagPopCurve},
                                   {&K::CatCollectionCurve},
                                   {&K::UltimateCurve, 0.44f},
                                   {&K::ObstacleCollectElementCurve},
                                   {&K::FlyTargetsCurve},
                                   {&K::PopBubbleCurve},
                                   {&K::PicnicBasketCurve, 0.44f},
                                   {&K::PopCornCurve, 0.44f},
                                   {&K::CollectFurnaceCurve, 0.44f},
                                   {&K::CollectClawMachineCurve, 0.44f},
                                   {&K::CollectSquirrelCurve},
                                   {&K::MortarParabolaCurve},
                                   {&K::BoostTNTThrowCurve},
                                   {&K::SuitcaseCollectCurve},
                                   {&K::CollectTridentVaultCurve},
                                   {&K::SugarBowlColaFlyCurve},
                                   {&K::PopCurve},
                                   {&K::MergeItemMoveCurve},
                                   {&K::MergeItemTaskCollectMoveCurve},
                                   {&K::MergeScoreMoveCurve},
                                   {&K::MapItemCollectCurve, 0.5f},
                                   {&K::UIStraightMoveCurve},
                                   {&K::CollectPenguinSnowCurve}};
  const size_t type = size_t(data.CurveType);
  // Unknown numbers take the common path; a negative one becomes very large as size_t and ends up
  // there too.
  const Kind& kind = kinds[type < std::size(kinds) ? type : 0];
  Speed = kind.speed;
  // CurTime goes in by reference and must hold its seconds by now, as the builder reads and may
  // change it.
  FlightKinds builder{*this, data, data.StartPos, data.EndPos, data.WaitFly, CurTime};
  (builder.*kind.build)();
}

Vec3 FlightCurve::At(float time) const {
  if (!IsUseBezier) return {X.Evaluate(time), Y.Evaluate(time)};
  using core::Utils::CalculateBezierPoint;
  // Bezier points want 0 to 1, so CurTime must not be 0 for these paths.
  const float part = time / CurTime;
  return BezierHandleC == Vec3()
             ? CalculateBezierPoint(m_start, BezierHandleA, BezierHandleB, m_end, part)
             : CalculateBezierPoint(m_start, BezierHandleA, BezierHandleB, BezierHandleC, m_end, part);
}

float FlightCurve::GetPeakHeight(Type type, Vec3 start, Vec3 end) {
  // From 0 to 1 the peak is 4.6; a mortar shell is then lifted to 5.6.
  const float height = std::max(start.y, end.y) + kPeakOffset;
  return type == Type::enMortarParabola ? std::max(height, kMortarPeak)
         : type == Type::enCatBagPop    ? std::max(height, kBagPeak)
                                        : height;
}

float FlightCurve::CalculateFlyTime(Type type, Vec3 start, Vec3 end) {
  if (type == Type::enSugarBowlColaFly)
    return core::Utils::CalculateFlyTimeByDistance(start, end, 8.8f, 0.77f, 0.7f, 1);
  const float top = GetPeakHeight(type, start, end), half = std::abs(end.x - start.x) / 2;
  const float up = std::max(top - start.y, 0.5f), down = std::max(top - end.y, 0.5f);
  // Takes two straight slopes for the arc. A mortar shot 10 across on height 0 has its top at 5.6
  // and takes 15.01 / 18, about 0.83 seconds.
  const float time = (std::hypot(half, up) + std::hypot(half, down)) / kThrowSpeed;
  return type == Type::enMortarParabola ? std::clamp(time, 0.6f, 1.2f) : std::clamp(time, 0.9f, 1.0f);
}

}  // namespace board
