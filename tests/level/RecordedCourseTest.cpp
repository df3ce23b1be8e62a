// A level that comes with a course: what drops in is that of the course, as long as the player follows it.
#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"
#include "level/replay/OperateDataManager.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::Direction;

const std::string kBoard = PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n");

std::string Play(int seed, int row, int col, Direction way) {
  BoardGame game(kBoard, seed);
  game.Swipe(row, col, way);
  return game.Picture();
}

// Its only step makes a line of four reds, and each column gets the colours in turn.
std::string Course() {
  BoardGame game(kBoard);
  const board::Tiled &from = game.At(0, 2), &to = game.At(1, 2);
  level::OperateStepData step{from.Row(), from.Col(), to.Row(), to.Col(), {}, {}};
  for (const board::EntryTiled* entry : game.Map().EntryTiledList()) {
    std::vector<int>& drops = step.m_StepColData[std::to_string(entry->Guid())];
    for (int i = 0; i < 99; ++i) drops.push_back(board::BlockerID::baseredid + (i + entry->Col() * 2) % 4);
  }
  return R"({"datas": [)" + engine::ToJson(level::RecordedCourse{{}, {step}}).Dump() + "]}";
}

TEST(RecordedCourseTest, DecidesWhatDropsInWhileThePlayerFollows) {
  EXPECT_NE(Play(1, 0, 2, Direction::Down), Play(2, 0, 2, Direction::Down)) << "without one the seed decides";
  engine::Content::AddBuiltIn("levels/seed_", Course());
  EXPECT_EQ(Play(1, 0, 2, Direction::Down), Play(2, 0, 2, Direction::Down));
  EXPECT_EQ(Play(1, 0, 2, Direction::Down), Play(2, 1, 2, Direction::Up)) << "the same two pieces";
  EXPECT_NE(Play(1, 2, 2, Direction::Down), Play(2, 2, 2, Direction::Down)) << "another move";
}

}  // namespace
}  // namespace tests
