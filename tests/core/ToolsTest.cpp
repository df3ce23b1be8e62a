/*
 * Covers enums and struct members that are reached by name, times that are sampled and saved as a
 * table, and a label that shows the frame rate. The enum and the struct are declared here with the
 * macros under test, so the assertions read back what those generate.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/NamedEnum.h"
#include "core/profiling/FPSInfoGUI.h"
#include "core/profiling/ProfilerTimeTool.h"
#include "core/utils/Reflection.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"
#include "engine/ui/TextGraphic.h"
#include "support/TemporaryFolder.h"

namespace {

// Values run on as in a plain enum, so Playing is 6 and Over is 16. A number between them has no
// name and is written as digits.
NAMED_ENUM(PlayState, int32_t, None, Ready = 5, Playing, Over = 0x10)

TEST(ToolsTest, EnumsKnowTheirNames) {
  EXPECT_EQ(core::NameOf(PlayState::Playing), "Playing");
  EXPECT_EQ(core::NameOf(PlayState::Over), "Over");
  EXPECT_EQ(core::NameOf(PlayState(9)), "9");
  EXPECT_EQ(core::ParseEnum<PlayState>("Ready"), PlayState::Ready);
  // The whole name has to match, a beginning isn't enough.
  EXPECT_EQ(core::ParseEnum<PlayState>("Read"), std::nullopt);
}

struct Cub {
  int weight = 0;
  std::string name;
  // The order given here is the order in which the fields are listed.
  FIELDS(weight, name)
};

TEST(ToolsTest, MembersAreReachedByName) {
  namespace Reflection = core::Utility::Reflection;
  EXPECT_THAT(Reflection::GetTypeAllFields<Cub>(), testing::ElementsAre("weight", "name"));
  Cub cub;
  Reflection::SetFieldValue(cub, "weight", 7);
  EXPECT_EQ(Reflection::GetFieldValue(cub, "weight").AsInt(), 7);
  EXPECT_THROW(Reflection::SetFieldValue(cub, "height", 7), core::FrameworkException);
  EXPECT_EQ(core::Utility::Json::ToObject<Cub>(core::Utility::Json::ToJson(cub)).weight, 7);
  EXPECT_THROW(core::Utility::Json::ToObject<Cub>("{"), core::FrameworkException);
}

TEST(ToolsTest, SamplesBecomeATable) {
  // SaveReport is given a bare file name, which ends up in this folder, so the folder has to be
  // there first.
  tests::TemporaryFolder folder;
  core::ProfilerTimeTool::BeginSampleGameTime("load");
  core::ProfilerTimeTool::EndSampleGameTime("load");
  core::ProfilerTimeTool::EndSampleGameTime("never begun");
  core::ProfilerTimeTool::SaveReport("times.txt");
  core::ProfilerTimeTool::Clear();
  std::string report = engine::Files::Read(folder.Path() + "/times.txt").value();
  EXPECT_EQ(std::count(report.begin(), report.end(), '\n'), 4);
  EXPECT_NE(report.find("\nload  "), std::string::npos);
  // After Clear no sample is left, and -1 stands for a time that couldn't be measured.
  EXPECT_EQ(core::ProfilerTimeTool::EndSampleGameTimeForRelease("never begun"), -1);
}

TEST(ToolsTest, FramesAreCounted) {
  engine::Loop::Reset();
  engine::Node* node = engine::Node::Create("FPS");
  node->Add<core::FPSInfoGUI>();
  // Nobody added a TextGraphic: the component above brings it along.
  auto* label = node->Get<engine::TextGraphic>();
  EXPECT_EQ(*label->text, "FPS: --");
  // 40 frames take two thirds of a second, long enough for the label to replace its dashes with a
  // rate.
  for (int i = 0; i < 40; ++i) engine::Loop::RunFrame(1 / 60.0);
  EXPECT_EQ(*label->text, "FPS: 60");
  engine::Loop::Reset();
}

}  // namespace
