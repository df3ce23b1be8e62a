#include <gtest/gtest.h>

#include <cstdlib>

#include "config/RemoteConfig.h"
#include "core/SerialQueue.h"
#include "core/utils/Random.h"
#include "engine/files/Files.h"

// Each test begins the same, whichever ran before it. LUCK=8 tries another luck.
struct SameStart : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    config::RemoteConfig::Instance().Forget();
    const char* wanted = std::getenv("LUCK");
    core::Utils::SeedRandom(wanted ? unsigned(std::atoi(wanted)) : 7);
  }
};

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  // Whoever plays on this machine is left alone. A test that will be killed has a folder, and couldn't clear another away.
  if (!std::getenv("MATCH3_KILLED_IN")) engine::Files::UseFolderOfThisRun();
  testing::UnitTest::GetInstance()->listeners().Append(new SameStart);
  const int result = RUN_ALL_TESTS();
  core::SerialQueue::Finish();  // what still ran would miss what ends with the process
  return result;
}
