#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

#include "engine/base/Format.h"

namespace {

// The graphics chip's work, which costs a phone's battery. Whoever adds a page of light to every level hears of it here;
// `match3 --memory` with the same options tells what paints most.
TEST(PaintedTest, LevelsHomeAndItsPagesStayCheapToDraw) {
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  if (!std::filesystem::exists(folder / "content" / "game.pack") ||
      !std::filesystem::exists(folder / "match3"))
    GTEST_SKIP() << "the game isn't built";
  struct Scene {
    const char* options;
    double most;
    FILE* game = nullptr;
  } scenes[] = {{"--level 20", 2.2},
                {"--level 495", 2.4},
                {"--set MaxLevel=68 --event Pinata:closed", 3},  // a page of prizes over home
                {"--set MaxLevel=700 --event Pinata:closed --area 11:9", 3.1},
                {"--set MaxLevel=68 --event Pinata:closed --window UICtrlStore", 3.4},
                {"--set MaxLevel=68 --event Pinata:closed --window UICtrlMenuPlayNormal", 3.8},
                {"--set MaxLevel=150 --event merge_5_activity --window UICtrlMerge5ActivityMain", 3.2},
                {"--story landing", 3.8}};  // the land under clouds
  for (Scene& scene : scenes) {             // all at once
    const std::string command =
        engine::Format("{} --offscreen --silent --size 270x480 --memory --after 4 {} 2>&1",
                       (folder / "match3").string(), scene.options);
    scene.game = popen(command.c_str(), "r");
    ASSERT_TRUE(scene.game);
  }
  for (const auto& [options, most, game] : scenes) {
    SCOPED_TRACE(options);
    std::string said;
    for (char line[4096]; std::fgets(line, sizeof line, game);) said += line;
    EXPECT_EQ(pclose(game), 0);
    double times = 0;
    const size_t at = said.find("each point of the window is painted ");
    ASSERT_NE(at, std::string::npos) << said;
    ASSERT_EQ(std::sscanf(said.c_str() + at, "each point of the window is painted %lf times", &times), 1);
    EXPECT_GT(times, 1);
    EXPECT_LE(times, most) << said.substr(at);
  }
}

}  // namespace
