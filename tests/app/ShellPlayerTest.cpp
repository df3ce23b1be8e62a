// Somebody at a shell gets as far as somebody with a finger, and no further.
#include "trial/ShellPlayer.h"

#include <gmock/gmock.h>

#include "engine/files/Files.h"
#include "support/WholeGame.h"

namespace {

using engine::Files;
using testing::HasSubstr;
using testing::Not;

// Talks to the running game through two files in one folder: a line of words goes into "in", and
// the answer is read from "out". Say is one such exchange, and the tests chain them, so what one
// line does to the game is what the next one finds.
struct ShellPlayerTest : tests::WholeGame {
  ShellPlayerTest() { app::ShellPlayer::Start(folder.Path()); }
  std::string Say(const std::string& words) {
    // The last answer goes first, because the wait ends as soon as the file exists and would hand
    // back the old text.
    Files::Delete(out);
    Files::Write(folder.Path() + "/in", words + "\n");
    return Comes([this] { return Files::Exists(out); }) ? *Files::Read(out) : "no answer";
  }
  const std::string out = folder.Path() + "/out";
};

TEST_F(ShellPlayerTest, GoesFromHomeThroughALevel) {
  const std::string home = Say("see");
  EXPECT_THAT(home, HasSubstr("home, on top "));
  EXPECT_THAT(home, HasSubstr("/gameLevel_Button "));
  EXPECT_THAT(Say("tap NormalBtn"), HasSubstr("no such button can be reached"));
  EXPECT_THAT(Say("moves 1"), HasSubstr("no move can be made now"));

  Say("tap gameLevel_Button");
  EXPECT_THAT(Say("tap gameLevel_Button"), HasSubstr("no such button")) << "the card lies over it";
  Say("tap NormalBtn");
  ASSERT_TRUE(LevelBegins(1));
  EXPECT_THAT(Say("state"), HasSubstr("; level 1, moves left "));
  EXPECT_THAT(Say("win"), HasSubstr("next level 2"));
}

TEST_F(ShellPlayerTest, AFaultyWordIsAnswered) {
  EXPECT_THAT(Say("jump"), HasSubstr("no such word: jump"));
  EXPECT_THAT(Say("see /nowhere/at/all.png"), HasSubstr("/nowhere")) << "and the next one is heard";
  // The complaint about the path belongs to one answer and must not stick to the next.
  EXPECT_THAT(Say("state"), Not(HasSubstr("nowhere")));
}

}  // namespace
