#pragma once
#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/loop/Loop.h"
#include "engine/motion/Motion.h"

namespace tests {

// The loop with motion in it, and no content but what the test adds. A level runs, so that all moves in steps
// of 0.016 s.
struct MotionFixture : testing::Test {
  void SetUp() override {
    engine::Loop::Parts().motion = &engine::AdvanceMotion;
    engine::Loop::Parts().reset = &engine::ResetMotion;
    engine::Loop::Reset();
    engine::Content::Reset();
    engine::RegisterMotion();
    engine::Loop::SetLevelRuns(true);
  }
  void TearDown() override {
    engine::Loop::Reset();
    engine::Content::Reset();
    engine::Loop::Parts().motion = nullptr;
    engine::Loop::Parts().reset = nullptr;
  }
};

}  // namespace tests
