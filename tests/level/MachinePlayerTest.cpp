// Somebody who plans keeps special pieces for each other.
#include "level/MachinePlayer.h"

#include "engine/base/Format.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::ComposeMode;
using level::MachinePlayer;
using level::PlayerSkill;

// Of all matches one lets the bomb fall to the side of the other piece.
constexpr const char* kOneStepApart =
    "moves {}\ntarget purple 9\ncolors red green blue yellow purple\nboard\n"
    "g b y g b\n"
    "y g B y g\n"
    "b H g b y\n"
    "g y r y b\n"
    "y b g r r\n"
    "b g y b g\n";

ComposeMode PlayOne(BoardGame& game, PlayerSkill skill) {
  const board::MatchTipsData move = MachinePlayer(skill, 1).Choose(game.Level());
  MachinePlayer::Play(game.Level(), move);
  game.Rest();
  return move.Mode;
}

TEST(MachinePlayerTest, WhoPlansBringsSpecialPiecesTogether) {
  BoardGame game(engine::Format(kOneStepApart, 9));
  EXPECT_EQ(PlayOne(game, PlayerSkill::Skilled), ComposeMode::NormalThreeMatch);
  EXPECT_EQ(PlayOne(game, PlayerSkill::Skilled), ComposeMode::LineAndArea);
}

TEST(MachinePlayerTest, NobodyKeepsThemBeyondTheLastMove) {
  BoardGame game(engine::Format(kOneStepApart, 1));
  EXPECT_GE(PlayOne(game, PlayerSkill::Skilled), ComposeMode::SpecialAndNormal);
}

TEST(MachinePlayerTest, OthersSetOffWhatTheyHave) {
  BoardGame game(engine::Format(kOneStepApart, 9));
  EXPECT_GE(PlayOne(game, PlayerSkill::Ordinary), ComposeMode::SpecialAndNormal);
}

}  // namespace
}  // namespace tests
