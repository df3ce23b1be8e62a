#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

#include "engine/base/Format.h"
#include "engine/draw/Picture.h"
#include "engine/files/Files.h"
#include "support/TemporaryFolder.h"

namespace {

// The built game, with a graphics chip.
struct PaintedTest : testing::Test {
  // No gift and no guide lies over it.
  static constexpr std::string_view AtHome =
      "--set MaxLevel=68 --set MiniBuildGuideStep=-2 --set MiniBuildReplenishDiamondVersion=99 --event "
      "Pinata:closed";
  const std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  void SetUp() override {
    const bool isBuilt = std::filesystem::exists(folder / "content" / "game.pack") &&
                         std::filesystem::exists(folder / "match3");
    if (!isBuilt) GTEST_SKIP() << "the game isn't built";
  }
  FILE* Play(const std::string& options) const {
    const std::string command = engine::Format("{} --offscreen --silent --size 270x480 {} 2>&1",
                                               (folder / "match3").string(), options);
    return popen(command.c_str(), "r");
  }
  static std::string WaitFor(FILE* game) {
    std::string said;
    for (char line[4096]; std::fgets(line, sizeof line, game);) said += line;
    EXPECT_EQ(pclose(game), 0) << said;
    return said;
  }
};

// The graphics chip's work, which costs a phone's battery. Whoever adds a page of light to every level hears of it here;
// `match3 --memory` with the same options tells what paints most.
TEST_F(PaintedTest, LevelsHomeAndItsPagesStayCheapToDraw) {
  const std::string home(AtHome);
  struct Scene {
    std::string options;
    double most;
    FILE* game = nullptr;
  } scenes[] = {{"--level 20", 2.2},
                {"--level 495", 2.4},
                {home + " --area 1:8", 2.8},
                {home + " --area 10:14", 2.9},
                {home + " --area 11:9", 2.8},
                {"--set MaxLevel=68 --event Pinata:closed", 3},  // a gift over home
                {"--set MaxLevel=68 --event Pinata:closed --window UICtrlStore", 3.4},
                {"--set MaxLevel=68 --event Pinata:closed --window UICtrlMenuPlayNormal", 3.8},
                {"--set MaxLevel=150 --event merge_5_activity --window UICtrlMerge5ActivityMain", 3.2},
                {"--story landing", 3.8}};  // the land under clouds
  for (Scene& scene : scenes) {             // all at once
    scene.game = Play(engine::Format("--memory --after 4 {}", scene.options));
    ASSERT_TRUE(scene.game);
  }
  for (const auto& [options, most, game] : scenes) {
    SCOPED_TRACE(options);
    const std::string said = WaitFor(game);
    double times = 0;
    const size_t at = said.find("each point of the window is painted ");
    ASSERT_NE(at, std::string::npos) << said;
    ASSERT_EQ(std::sscanf(said.c_str() + at, "each point of the window is painted %lf times", &times), 1);
    EXPECT_GT(times, 1);
    EXPECT_LE(times, most) << said.substr(at);
  }
}

// As home leads to the page, two of its cards ask for a photograph of the place at once.
TEST_F(PaintedTest, ThePageOfPlacesShowsWhatHeHasBuilt) {
  const tests::TemporaryFolder pictures;
  const auto fileOf = [&](int built) { return engine::Format("{}/{}.png", pictures.Path(), built); };
  std::vector<FILE*> games;
  for (int built : {0, 5}) {
    games.push_back(Play(engine::Format("{} --area 1:{} --tap Areas/MainBtn --after 3 --picture {}", AtHome,
                                        built, fileOf(built))));
    ASSERT_TRUE(games.back());
  }
  std::vector<std::shared_ptr<const engine::Picture>> seen;
  for (FILE* game : games) WaitFor(game);
  for (int built : {0, 5})
    seen.push_back(engine::Picture::Decode("", engine::Files::Read(fileOf(built)).value()));
  // The card's picture, without the bar below it.
  constexpr int kLeft = 20, kRight = 250, kTop = 145, kBottom = 260;
  int changed = 0;
  for (int y = kTop; y < kBottom; ++y) {
    for (int x = kLeft; x < kRight; ++x) {
      const size_t at = size_t(y * seen[0]->Width() + x);
      const engine::Picture::Pixel a = seen[0]->Pixels()[at], b = seen[1]->Pixels()[at];
      changed += std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) > 60;
    }
  }
  EXPECT_GT(changed, (kRight - kLeft) * (kBottom - kTop) / 20);
}

}  // namespace
