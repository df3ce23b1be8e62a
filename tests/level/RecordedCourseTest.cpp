// A level that comes with a course: what drops in is that of the course, as long as the player follows it.
#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"
#include "level/replay/OperateDataManager.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::Direction;

const std::string kPlayedBoard = PlainLevel("g b r y g\nr r g r b\ny b y b g\nb g b y b\n");

std::string PlayedBy(int seed, int row, int col, Direction way) {
  BoardGame game(kPlayedBoard, seed);
  game.Swipe(row, col, way);
  return game.Picture();
}

// One move, as it went with that seed.
std::string PlayedCourse() {
  BoardGame game(kPlayedBoard, 7);
  level::OperateDataManager::StartRecording();
  game.Swipe(3, 0, Direction::Right);  // comes to nothing
  game.Swipe(0, 2, Direction::Down);
  return R"({"datas": [)" + engine::ToJson(*level::OperateDataManager::Recorded()).Dump() + "]}";
}

TEST(RecordedCourseTest, DecidesWhatDropsInWhileThePlayerFollows) {
  EXPECT_NE(PlayedBy(1, 0, 2, Direction::Down), PlayedBy(2, 0, 2, Direction::Down))
      << "without one the seed decides";
  const std::string asRecorded = PlayedBy(7, 0, 2, Direction::Down);
  engine::Content::AddBuiltIn("levels/seed_", PlayedCourse());
  EXPECT_EQ(PlayedBy(1, 0, 2, Direction::Down), asRecorded);
  EXPECT_EQ(PlayedBy(1, 0, 2, Direction::Down), PlayedBy(2, 1, 2, Direction::Up)) << "the same two pieces";
  EXPECT_NE(PlayedBy(1, 2, 2, Direction::Down), PlayedBy(2, 2, 2, Direction::Down)) << "another move";
}

}  // namespace
}  // namespace tests
