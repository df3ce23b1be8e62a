// The fixed orders of the game: one that fails holds up no other.
#include "core/Call.h"

#include <gtest/gtest.h>

#include "core/SingletonBase.h"
#include "engine/base/Log.h"

namespace {

using core::Call;
using core::Make;

// Collects what ran, in order, so a step that was skipped would be missing from the text.
std::string s_heard;

struct EventBase {
  void OnLevelEnd(bool isWon) { s_heard += isWon ? "won " : "lost "; }
};
struct GemQuest : EventBase, core::SingletonBase<GemQuest> {
  void Fail() { throw std::runtime_error("no gems"); }
};
struct LifeManager : core::SingletonBase<LifeManager> {
  // Throws before there is an instance, so the failure has to be caught in Make.
  LifeManager() { throw std::runtime_error("no lives"); }
};
void CountWin() { s_heard += "counted "; }

TEST(CallTest, TheRestOfAnOrderRunsWhenOneFails) {
  engine::LogCapture log;
  Make<LifeManager>();
  Make<GemQuest>();
  Call<&GemQuest::Fail>();
  // The inherited method's pointer has the type of a member of EventBase, so the class whose
  // instance is meant is named as well.
  Call<&GemQuest::OnLevelEnd, GemQuest>(true);
  Call<&CountWin>();
  EXPECT_EQ(s_heard, "won counted ");
  EXPECT_TRUE(log.Has("LifeManager failed: no lives"));
  EXPECT_TRUE(log.Has("GemQuest::Fail failed: no gems"));
}

}  // namespace
