/*
 * Checks animation curves and easing functions against values worked out by hand. The curve tests
 * cover the way between keys, what follows the last key, automatic and weighted tangents, and
 * reading and writing as JSON. The easing test goes through the whole enum for ends and jumps,
 * then compares single values.
 */
#include "engine/motion/Curve.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/JsonFields.h"
#include "engine/motion/Easing.h"

namespace {

using namespace engine;

TEST(CurveTest, KeysHaveTheirValuesAndTangentsTheWayBetween) {
  Curve curve;
  curve.AddKey({0, 0, 0, 0});
  curve.AddKey({2, 4, 0, 0});
  EXPECT_FLOAT_EQ(curve.Evaluate(0), 0);
  EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 4 * 0.15625f);  // 3t² - 2t³
  EXPECT_FLOAT_EQ(curve.Evaluate(1), 2);
  EXPECT_FLOAT_EQ(curve.Evaluate(2), 4);
  EXPECT_FLOAT_EQ(curve.Evaluate(9), 4) << "holds its last value";
  curve.after = CurveWrap::Loop;
  // With a length of 2, time 5 falls on 1 in the third round.
  EXPECT_FLOAT_EQ(curve.Evaluate(5), 2);
  curve.after = CurveWrap::PingPong;
  // The second round runs backwards, so 3.5 is as far from its end at 4 as 0.5 is from the start.
  EXPECT_NEAR(curve.Evaluate(3.5f), curve.Evaluate(0.5f), 1e-5);
}

TEST(CurveTest, AutomaticTangentsFollowLaterKeysAndSetOnesStay) {
  Curve curve{{0, 0}, {1, 1}};
  EXPECT_FLOAT_EQ(curve.Evaluate(0.25f), 0.25f) << "two keys make a line";
  curve.AddKey(2, 0);
  EXPECT_FLOAT_EQ(curve.Key(1).inTangent, 0);  // the mean of 1 and -1
  // Takes the slope of the stretch before the key, which is 1, in place of the mean.
  curve.SmoothTangents(1, 1);
  EXPECT_FLOAT_EQ(curve.Key(1).outTangent, 1);
  curve.AddKey(1.5f, 3);
  // An automatic tangent would now be the mean of 1 and (3 - 1) / 0.5 = 4, so 2.5. One set by hand
  // isn't worked out again.
  EXPECT_FLOAT_EQ(curve.Key(1).outTangent, 1) << "it was set";
  // A second key at the same time is refused with -1, and the first keeps its value of 3.
  EXPECT_EQ(curve.AddKey(1.5f, 7), -1);
  EXPECT_FLOAT_EQ(curve.Evaluate(1.5f), 3);
}

// A weighted tangent pulls the curve towards itself; with the usual third it changes nothing.
TEST(CurveTest, WeightsBendTheCurve) {
  auto with = [](float weight) {
    Curve curve;
    curve.AddKey({0, 0, 0, 0, weight, weight, CurveWeights::Both});
    curve.AddKey({1, 1, 0, 0, weight, weight, CurveWeights::Both});
    return curve;
  };
  // A third is the reach of an ordinary tangent, so this equals 3t² - 2t³ at 0.25.
  EXPECT_NEAR(with(1.0f / 3).Evaluate(0.25f), 0.15625f, 1e-4);
  EXPECT_NEAR(with(0).Evaluate(0.25f), 0.25f, 1e-4) << "no reach at all: a straight line";
  // Inner points at (1, 0) and (0, 1): t(s) = 3s - 6s² + 4s³ is 0.25 at s = 0.1031, which has the value
  // 0.0297.
  EXPECT_NEAR(with(1).Evaluate(0.25f), 0.0297f, 2e-4);
}

TEST(CurveTest, ContentWritesKeysAsLists) {
  Curve curve;
  // A key may have two, four or six numbers: time and value, then both tangents, then both
  // weights. Three are refused below, as one tangent alone is ambiguous, and so are two keys at
  // the same time.
  FromJson(Json::Parse("[[0, 1], [0.5, 2, 0, 0], [1, 1, 0, 0, 0.2, 0.4]]"), curve);
  EXPECT_EQ(curve.KeyCount(), 3);
  EXPECT_FLOAT_EQ(curve.Key(2).inWeight, 0.2f);
  Curve again;
  // Writing and reading again must keep tangents and weights as well, or the values between the
  // keys would differ.
  FromJson(ToJson(curve), again);
  for (float t = 0; t < 1; t += 0.1f) EXPECT_FLOAT_EQ(again.Evaluate(t), curve.Evaluate(t));
  EXPECT_THROW(FromJson(Json::Parse("[[0, 1, 2]]"), curve), JsonError);
  EXPECT_THROW(FromJson(Json::Parse("[[0, 1], [0, 2]]"), curve), JsonError);
}

TEST(EasingTest, EveryEaseBeginsAndEndsExactlyAndHasItsShape) {
  // Relies on the enum counting up from 0 with InOutBounce as its last value; an ease added behind
  // it wouldn't be tested.
  for (int i = 0; i <= int(Ease::InOutBounce); ++i) {
    Ease ease = Ease(i);
    const char* name = EnumNames(ease)[size_t(i)];
    EXPECT_NEAR(Eased(ease, 0), 0, 1e-5) << name;
    EXPECT_NEAR(Eased(ease, 1), 1, 1e-5) << name;
    // Smooth throughout: a branch that doesn't meet the next would jump.
    for (float t = 0.001f; t <= 1; t += 0.001f) {
      EXPECT_NEAR(Eased(ease, t), Eased(ease, t - 0.001f), 0.05) << name << " at " << t;
    }
  }
  struct Case {
    Ease ease;
    float t, value;
  };
  // Good ends and a smooth way don't tell one ease from another, so values in between do.
  // InOutCubic at 0.25 is 4 * 0.25³ = 0.0625, and OutBack at 0.5 is already beyond 1.
  const Case cases[] = {{Ease::Linear, 0.3f, 0.3f},          {Ease::InSine, 0.5f, 0.292893f},
                        {Ease::OutQuad, 0.5f, 0.75f},        {Ease::InCubic, 0.5f, 0.125f},
                        {Ease::InOutCubic, 0.25f, 0.0625f},  {Ease::OutQuint, 0.5f, 0.96875f},
                        {Ease::OutBack, 0.5f, 1.087698f},    {Ease::OutCirc, 0.5f, 0.866025f},
                        {Ease::OutElastic, 0.5f, 1.015625f}, {Ease::OutBounce, 0.5f, 0.765625f}};
  for (const Case& c : cases)
    EXPECT_NEAR(Eased(c.ease, c.t), c.value, 1e-4) << EnumNames(c.ease)[size_t(c.ease)];
}

}  // namespace
