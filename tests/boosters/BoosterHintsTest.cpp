// Near the end of a level: the move, or the booster and its cell, that finishes it.
#include <ctime>

#include "board/FSM.h"
#include "boosters/hints/BoostTipsManager.h"
#include "level/MachinePlayer.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using boosters::BoosterTip;
using boosters::BoostTipsManager;
using boosters::ItemType;
using Crush = board::FSBoostData::BoostCrushType;

struct Case {
  const char *name, *board;
  ItemType type = ItemType::none;
  int row = -1, col = -1;
};

// Crates that no match reaches: there is a hole around them.
constexpr Case kCases[] = {
    {"one", "1 - r g b y\n- - g b y r\nr g b y r g\n", ItemType::HammerMallet, 0, 0},
    {"one of two layers", "2 - r g b y\n- - g b y r\nr g b y r g\n"},
    {"two near each other", "1 - 1 - b y\n- r - g y r\nr g b y r g\n", ItemType::TNT, 0, 0},
    {"two in a row, far apart", "1 - r g b y r - 1\n- g b y r g b r -\nr b g y b r y g b\n",
     ItemType::CrossLine, 0, 4},
    {"one beside a match", "1 r r g b y\nr g b y r g\n"},
    {"one in the reach of a bomb", "1 - r g b y\n- B g b y r\nr g b y r g\n"},
};

TEST(BoosterHintsTest, SuggestsTheBoosterThatFinishesTheLevel) {
  for (const Case& c : kCases) {
    SCOPED_TRACE(c.name);
    BoardGame game(std::string("moves 3\ntarget cookie\ncolors red green blue yellow\nboard\n") + c.board);
    const std::optional<BoosterTip> tip = BoostTipsManager::FindTip(3);
    EXPECT_EQ(tip ? tip->type : ItemType::none, c.type) << game.Picture();
    EXPECT_EQ(tip ? tip->at : nullptr, c.row < 0 ? nullptr : &game.At(c.row, c.col));
  }
}

// ---------------------------------------------------------------- real endings

int Endings() {
  const char* more = std::getenv("ENDINGS");  // for a long run by hand
  return more ? std::stoi(more) : 60;
}

Crush CrushOf(ItemType type) {
  return type == ItemType::TNT         ? Crush::enTNT
         : type == ItemType::CrossLine ? Crush::enCrossLine
                                       : Crush::enHammerMallet;
}

struct Counts {
  int count = 0, finished = 0;
  double longest = 0;  // look at a board, in ms
  std::map<std::string, int> failed;
};

double ThreadTime() {  // in ms
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

std::optional<BoosterTip> Look(Counts& endings) {
  const double start = ThreadTime();
  std::optional<BoosterTip> tip = BoostTipsManager::FindTip(3);
  endings.longest = std::max(endings.longest, ThreadTime() - start);
  return tip;
}

// The machine plays, with as many moves as it likes, until a booster would end the level; and that is used.
void PlayToTip(const std::string& name, const config::LevelScriptableData& data, int seed, Counts& endings) {
  BoardGame game(data, seed);
  for (int move = 0; move < 60 && game.Level().IsReady(); ++move) {
    game.Level().SetCurrentLevelLimit(20);
    const std::string before = game.Picture();
    if (const std::optional<BoosterTip> tip = Look(endings)) {
      EXPECT_EQ(game.Picture(), before);
      ++endings.count;
      board::FSM::Instance().BoostStart({.crushType = CrushOf(tip->type), .CurTiled = tip->at});
      game.Rest();
      const bool isFinished = game.Level().State == board::CurLevelState::Win;
      endings.finished += isFinished;
      if (!isFinished && endings.failed[name]++ == 0 && std::getenv("ENDINGS")) {
        std::cerr << name << " seed " << seed << ": " << int(tip->type) << " at "
                  << tip->at->Row() - game.Map().BoardTopRow() << ", "
                  << tip->at->Col() - game.Map().BoardLeftCol() << "\n"
                  << before << game.Map().GetTargetDataStr() << "\n";
      }
      return;
    }
    const board::MatchTipsData next = level::MachinePlayer().Choose(game.Level());
    if (!next.Orign) return;
    level::MachinePlayer::Play(game.Level(), next);
    game.Rest();
  }
}

TEST(BoosterHintsTest, WhatItSuggestsEndsRealLevels) {
  Counts endings;
  const auto levels = AllLevels();
  for (int seed = 1; seed < 100 && endings.count < Endings(); ++seed) {
    for (const auto& [name, data] : levels) {
      if (endings.count < Endings()) PlayToTip(name, data, seed, endings);
    }
  }
  std::cerr << endings.finished << " of " << endings.count << " levels ended; " << endings.longest << " ms\n";
  for (const auto& [name, count] : endings.failed) std::cerr << "  " << name << " " << count << "\n";
  EXPECT_GE(endings.finished, endings.count * 95 / 100);
}

}  // namespace
}  // namespace tests
