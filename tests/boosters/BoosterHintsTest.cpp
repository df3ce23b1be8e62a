// Near the end of a level: the move, or the booster and its cell, that finishes it.
#include "board/moves/FSM.h"
#include "boosters/hints/BoostTipsManager.h"
#include "engine/base/Format.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using boosters::BoosterTip;
using boosters::BoostTipsManager;
using boosters::ItemType;
using Crush = board::FSBoostData::BoostCrushType;

// Puts the booster tips to the test in two ways. A table of small boards, each with the booster
// and cell expected, goes straight to FindTip. Then real levels are played by MachinePlayer until
// an Ending, either a booster or a last move, finds something and carries it out, and a given
// share of these has to bring the win. Counts gathers the results over all levels and seeds, with
// pictures of those that missed.
struct Case {
  const char *name, *target, *board;
  ItemType type = ItemType::none;
  // A row of -1 stands for no tip at all: a case that leaves out type and cell expects FindTip to
  // return nothing, as with the cookie of two layers.
  int row = -1, col = -1;
};

// No match reaches them: there is a hole around them.
constexpr Case kCases[] = {
    {"one", "cookie", "1 - r g b y\n- - g b y r\nr g b y r g\n", ItemType::HammerMallet, 0, 0},
    {"one of two layers", "cookie", "2 - r g b y\n- - g b y r\nr g b y r g\n"},
    {"two near each other", "cookie", "1 - 1 - b y\n- r - g y r\nr g b y r g\n", ItemType::TNT, 0, 0},
    {"two in a row, far apart", "cookie", "1 - r g b y r - 1\n- g b y r g b r -\nr b g y b r y g b\n",
     ItemType::CrossLine, 0, 4},
    {"one beside a match", "cookie", "1 r r g b y\nr g b y r g\n"},
    {"one in the reach of a bomb", "cookie", "1 - r g b y\n- B g b y r\nr g b y r g\n"},
    {"a string of firecrackers, each of which counts", "64 3",
     "{64} {64} {64} - g b\n- - - y r g\nr g b y r g\n\n"
     "groups ribbons\n1 1 1 . . .\n. . . . . .\n. . . . . .\n",
     ItemType::HammerMallet, 0, 0},
    {"the pot of an ivy", "217 1",
     "{217} {217} {217} - g b\n- - - y r g\nr g b y r g\n\n"
     "path ivy\no < < . . .\n. . . . . .\n. . . . . .\n",
     ItemType::HammerMallet, 0, 2},
    {"a candy in its bag", "63 1", "{63}{58} - r g b y\n- - g b y r\nr g b y r g\n", ItemType::HammerMallet,
     0, 0},
    {"a shut toaster beside a match", "178 1", "{177} r r g b y\nr g b y r g\n", ItemType::HammerMallet, 0,
     0},
};

TEST(BoosterHintsTest, SuggestsTheBoosterThatFinishesTheLevel) {
  for (const Case& c : kCases) {
    SCOPED_TRACE(c.name);
    BoardGame game(
        engine::Format("moves 3\ntarget {}\ncolors red green blue yellow\nboard\n{}", c.target, c.board));
    const std::optional<BoosterTip> tip = BoostTipsManager::FindTip(3);
    // An absent tip reads as none with a null cell, so the same two checks serve the cases with a
    // booster and those without.
    EXPECT_EQ(tip ? tip->type : ItemType::none, c.type) << game.Picture();
    EXPECT_EQ(tip ? tip->at : nullptr, c.row < 0 ? nullptr : &game.At(c.row, c.col));
  }
}

// ---------------------------------------------------------------- real endings

int Endings() {
  // std::stoi throws if the variable doesn't begin with a number.
  const char* more = std::getenv("ENDINGS");  // for a long run by hand
  return more ? std::stoi(more) : 60;
}

// Whatever is neither TNT nor CrossLine becomes the hammer, so a new type of tip needs a branch of
// its own here.
Crush CrushOf(ItemType type) {
  return type == ItemType::TNT         ? Crush::enTNT
         : type == ItemType::CrossLine ? Crush::enCrossLine
                                       : Crush::enHammerMallet;
}

// What ends the level in play, as it is found and used; false: nothing yet.
using Ending = bool (*)(BoardGame& game);

bool UseBooster(BoardGame& game) {
  const std::string before = game.Picture();
  const std::optional<BoosterTip> tip = BoostTipsManager::FindTip(3);
  // The search may try things out, but must leave the board as it found it; hence this check
  // before the booster is started.
  EXPECT_EQ(game.Picture(), before);
  if (tip) board::FSM::Instance().BoostStart({.crushType = CrushOf(tip->type), .CurTiled = tip->at});
  return bool(tip);
}

bool MakeLastMove(BoardGame& game) {
  const std::optional<board::MatchTipsData> move = BoostTipsManager::TryGetClearAllHint();
  if (move) level::MachinePlayer::Play(game.Level(), *move);
  return bool(move);
}

struct Counts {
  int count = 0, finished = 0;
  std::string missed;
};

// The machine plays, with as many moves as it likes, until something would end the level; and that is done.
void PlayToEnding(BoardGame& game, const std::string& name, Ending ending, Counts& counts) {
  for (int move = 0; move < 60 && game.Level().IsReady(); ++move) {
    // Set back to 20 before each move, so that the level can't run out of moves first; the bound
    // of 60 ends a level in which no ending turns up.
    game.Level().SetCurrentLevelLimit(20);
    const std::string before = game.Picture() + game.Map().GetTargetDataStr();
    if (ending(game)) {
      // The ending has only been started. The state is read once the board rests, or a win still
      // under way would count as missed.
      game.Rest();
      const bool isFinished = game.Level().State == board::CurLevelState::Win;
      ++counts.count;
      counts.finished += isFinished;
      if (!isFinished) counts.missed += engine::Format("{}\n{}\n\n{}\n", name, before, game.Picture());
      return;
    }
    const board::MatchTipsData next = level::MachinePlayer().Choose(game.Level());
    // With no move left the level is dropped and not counted, neither as ended nor as missed.
    if (!next.Orign) return;
    level::MachinePlayer::Play(game.Level(), next);
    game.Rest();
  }
}

void ExpectToEnd(int percent, Ending ending) {
  Counts counts;
  const auto levels = AllLevels();
  for (int seed = 1; seed < 100 && counts.count < Endings(); ++seed) {
    for (const auto& [name, data] : levels) {
      // Once there are enough endings the other levels are passed over, and the outer condition
      // then stops the seeds.
      if (counts.count >= Endings()) continue;
      BoardGame game(data, seed);
      // Levels of several boards are left out.
      if (game.Level().BoardCount == 1) PlayToEnding(game, name, ending, counts);
    }
  }
  // Whole numbers round down: of 60 endings 99 percent is 59, so one may miss, and 93 percent is
  // 55, so five may.
  EXPECT_GE(counts.finished, counts.count * percent / 100) << counts.missed;
  if (std::getenv("ENDINGS")) std::cerr << counts.finished << " of " << counts.count << " levels ended\n";
}

TEST(BoosterHintsTest, TheBoosterEndsRealLevels) { ExpectToEnd(99, UseBooster); }
// Of a colour bomb beside another special piece nobody counts what it will hit.
TEST(BoosterHintsTest, TheMoveEndsRealLevels) { ExpectToEnd(93, MakeLastMove); }

}  // namespace
}  // namespace tests
