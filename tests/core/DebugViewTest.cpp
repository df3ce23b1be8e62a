/*
 * Compares the lines that DebugView writes with what its filter, sampling and formats should let
 * through. A captured log collects them, and the fixture resets the loop around each test so that
 * nodes and frame numbers do not carry over. The level filter applies once a DebugView sits on a
 * node; before that, log writes nothing.
 */
#include "core/DebugView.h"

#include <gtest/gtest.h>

#include "core/AssertSample.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"
#include "support/TemporaryFolder.h"

namespace {

using core::DebugView;
using core::LogLevel;

struct DebugViewTest : testing::Test {
  tests::TemporaryFolder folder;
  engine::LogCapture log;
  void SetUp() override { engine::Loop::Reset(); }
  void TearDown() override { engine::Loop::Reset(); }
  // Returns what was logged since the last call, so each check sees its own lines only.
  std::string Written() {
    std::string text;
    for (size_t i = m_read; i < log.Lines().size(); ++i) text += log.Lines()[i].text + "\n";
    m_read = log.Lines().size();
    return text;
  }

 private:
  size_t m_read = 0;
};

TEST_F(DebugViewTest, TheFilterLetsOneLevelThroughOrAll) {
  if (!DebugView::IsLogCompiled) GTEST_SKIP() << "this build has no debug lines";
  DebugView::log("too early");
  EXPECT_EQ(Written(), "");
  engine::Node::Create("Log")->Add<DebugView>();
  DebugView::log("a");
  DebugView::warning("b", LogLevel::GemDash);
  // The fields are joined by ", ", and an empty one keeps its place, which is why the line starts
  // with a comma.
  DebugView::logES("level_start", {"", "7", "hard"});
  EXPECT_EQ(Written(),
            "[OrvixLog-log]: a\n[OrvixLog-GemDash]: b\n[OrvixLog-log-es-level_start]: , 7, hard\n");
  DebugView::SetLogLevel(LogLevel::warning);
  int built = 0;
  // Counts how often a text is built. "c1" shows that the two levels held back never called it.
  auto text = [&] { return "c" + std::to_string(++built); };
  DebugView::error(text);
  DebugView::log(text);
  DebugView::warning(text);
  EXPECT_EQ(Written(), "[OrvixLog-warning]: c1\n");
  DebugView::SetLogLevel(LogLevel::none);
  DebugView::warning("d");
  // Written even at the level none, which silences warning.
  DebugView::w("e");
  EXPECT_EQ(Written(), "[OrvixLog-w]: e\n");
}

TEST_F(DebugViewTest, OneInstallInTenReportsSampledAsserts) {
  for (int sample : {1, 2, 10}) {
    engine::Preferences::SetInt("DebugView_AssertSample", sample);
    // The preference is taken over by this call, so it has to be set first. Of the values tried,
    // only 1 reports.
    core::ReadAssertSample();
    DebugView::assertSampled("x");
    EXPECT_EQ(Written(), sample == 1 ? "[OrvixLog-assert]: x\n" : "") << sample;
  }
}

TEST_F(DebugViewTest, TheSampleIsDrawnOnceAndKept) {
  core::ReadAssertSample();
  int sample = engine::Preferences::GetInt("DebugView_AssertSample");
  EXPECT_GE(sample, 1);
  EXPECT_LE(sample, 10);
}

TEST_F(DebugViewTest, OnlineLinesSayWhen) {
  DebugView::online("sold out", "17");
  std::string line = Written();
  EXPECT_TRUE(line.starts_with("[OrvixLog-online], [Time: ")) << line;
  // The time differs from run to run, so just the two ends of the line are compared. The frame is
  // 0 because no frame has run since the reset.
  EXPECT_TRUE(line.ends_with("s, Frame: 0], id = 17: sold out\n")) << line;
}

}  // namespace
