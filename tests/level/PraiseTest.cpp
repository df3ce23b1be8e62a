// Words of praise: who is praised, and what their experiment leaves when it is off.
#include "config/posters/PosterBase.h"
#include "engine/base/JsonFields.h"
#include "level/praise/InLevelEmotionHintManager.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::Direction;
using level::InLevelEmotionHintManager;

// Counts praise with the experiment switched on and off. The topic has to be set before a game is
// built; a swipe or a skill then raises one of the five numbers that the manager gives as a single
// text.
struct PraiseIsOn : config::RemoteTopics {
  const engine::Json* GetTopic(std::string_view name) override {
    // Static, as the caller gets a pointer that must hold after the return.
    static const engine::Json topic = engine::Json::Parse(R"({"switch": true})");
    return isOn && name == "poster-a00k1gbzn" ? &topic : nullptr;
  }
  bool isOn = true;
};

struct PraiseTest : testing::Test {
  PraiseTest() { config::RemoteTopics::SetCurrent(&topics); }
  ~PraiseTest() override { config::RemoteTopics::SetCurrent(nullptr); }
  static std::string Counts() { return InLevelEmotionHintManager::Instance().GetResultESParam(); }
  PraiseIsOn topics;
};

const std::string kBombs = PlainLevel("r g b y r g\ng C C r g b\nb y r g b y\ny r g b y r\n");

TEST_F(PraiseTest, TwoColorBombsAreGreat) {
  BoardGame game(kBombs);
  // Row 1 has its two bombs in columns 1 and 2, so this swaps one with the other.
  game.Swipe(1, 1, Direction::Right);
  EXPECT_EQ(Counts().substr(0, 6), "0|1|0|");
}

TEST_F(PraiseTest, ASkillIsPraisedWhateverTheExperimentSays) {
  topics.isOn = false;
  BoardGame game(kBombs);
  game.Swipe(1, 1, Direction::Right);
  InLevelEmotionHintManager::Instance().OnUltimateCharged();
  InLevelEmotionHintManager::Instance().OnUltimateReleased();
  // The same swipe now leaves the second number at 0, while the skill still raises the third.
  EXPECT_EQ(Counts(), "0|0|1|0|0");
}

}  // namespace
}  // namespace tests
