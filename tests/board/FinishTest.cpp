// What follows a settled move.
#include <set>

#include "board/blockers/core/BlockerID.h"
#include "board/falling/ISpoutBlocker.h"
#include "board/map/LevelStage.h"
#include "board/map/SpecialEvents.h"
#include "board/moves/FinishStateTable.h"
#include "board/moves/FSM.h"
#include "config/TableFormat.h"
#include "engine/base/JsonFields.h"
#include "level/FeaturesInLevel.h"
#include "level/RecordLevelData.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using board::CurLevelState;
using board::Direction;
using board::FSM;

// Swiping (0, 2) down brings its red between the others of the second row, "r r g r", and makes
// four in a row. The tests below rely on this move.
constexpr const char* kBoard = "g b r y g\nr r g r b\ny b y b g\n. . . . .\n";

// Throws onto plain pieces, a step later each.
struct Spout : board::ISpoutBlocker {
  int SpoutId() const override { return 41; }
  // Two throws with two targets each make the four that the test expects.
  int NormalPopCount() const override { return 2; }
  void Pop(std::function<void(bool)> done) override {
    ++pops;
    targets += PopTiledList.size();
    // The timer is a member and its callback uses this, so the spout has to outlive the throw.
    timer.StartHolding(0.1f, [this, done] {
      done(true);
      // It asks for its second turn only after done() has closed the first. The condition keeps it
      // to one more, otherwise the stage would never run empty.
      if (pops == 1) FSM::Instance().AddSecondStageBlockers(this);  // hit again while its things land
    });
  }
  int pops = 0;
  size_t targets = 0;
  board::Delay timer;
};

TEST(FinishTest, WhatWasHitThrowsBeforeTheMoveEnds) {
  BoardGame game(PlainLevel(kBoard));
  Spout spout;
  FSM::Instance().Reset();
  // The drag is begun directly, without waiting for rest, so that the spout can be added while the
  // move is still under way.
  game.Level().OnBeginDrag(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 2, Direction::Down);
  game.Step(2);
  FSM::Instance().AddSecondStageBlockers(&spout);
  EXPECT_FALSE(FSM::Instance().IsContinueMatch());  // no swipe joins now
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(spout.pops, 2);
  EXPECT_EQ(spout.targets, 4u);
  EXPECT_TRUE(FSM::Instance().SecondStageBlockers().empty());
  EXPECT_TRUE(game.Level().MovingCanMatch());
}

TEST(FinishTest, AMissingRowEndsTheMoveAllTheSame) {
  BoardGame game(PlainLevel(kBoard));
  auto& table = config::GameTable::FinishStatePriorityTableAsset;
  // The table is replaced by an empty one, so every lookup of a row misses. decltype(table) is a
  // reference, and EncodeTable needs the plain type.
  config::LoadTable(table, config::EncodeTable<std::remove_reference_t<decltype(table)>>(
                               engine::Json::Parse("[]", "none")));
  game.Swipe(0, 2, Direction::Down);
  EXPECT_TRUE(FSM::Instance().IsFinished());
  // The move is still paid for: nine moves become eight.
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 8);
}

TEST(FinishTest, ASecondSwipeJoinsWhileThePiecesFall) {
  BoardGame game(PlainLevel("g b r y g\nr r g r b\ny b y b g\n. . . . .\n. . . . .\n. . . r .\n. r r g r\n"));
  const int top = game.Map().BoardTopRow(), left = game.Map().BoardLeftCol();
  game.Level().OnBeginDrag(top, left + 2, Direction::Down);
  game.Step(20);
  // The second swipe has to come while the first move is still going on, or the test would show
  // nothing about joining.
  ASSERT_FALSE(FSM::Instance().IsFinished());
  // This red goes down into the gap of ". r r g r" and makes a match far below the first one. Both
  // moves are paid for, so nine become seven.
  game.Level().OnBeginDrag(top + 5, left + 3, Direction::Down);
  EXPECT_TRUE(game.Rest());
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 7);
  EXPECT_EQ(game.Faults(), "");
}

// --- out of moves ---

struct Offer : board::LevelStage {
  bool CanAddMoves() override { return offers < 2; }
  void OfferMoves(std::function<void(bool)> answer) override {
    // The first offer gives one move before it answers yes, so the level has something to go on
    // with. The second answers no, and the level is lost.
    if (++offers == 1) board::Level().SetCurrentLevelLimit(1);
    answer(offers == 1);
  }
  int offers = 0;
};

TEST(FinishTest, MovesCanBeAddedWhenNoneIsLeft) {
  BoardGame game(PlainLevel(kBoard));
  auto stage = std::make_unique<Offer>();
  // Taken before the stage is moved into the level, which owns it from then on. The reference
  // holds as long as the level keeps that stage.
  Offer& offer = *stage;
  game.Level().SetStage(std::move(stage));
  game.Level().SetCurrentLevelLimit(1);
  game.Swipe(0, 2, Direction::Down);
  EXPECT_EQ(offer.offers, 1);
  EXPECT_EQ(game.Level().State, CurLevelState::None);
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 1);

  // The first swipe used up the reds, so the board is laid again for the same swipe.
  game.Refill(kBoard);
  game.Swipe(0, 2, Direction::Down);
  EXPECT_EQ(offer.offers, 2);
  EXPECT_EQ(game.Level().State, CurLevelState::Lose);
}

// A dog gets up, a slot machine turns back: nobody pays for more moves and finds more missing than was said.
TEST(FinishTest, ObstaclesActBeforeMoreMovesAreOffered) {
  struct Payer : board::LevelStage {
    explicit Payer(std::function<int()> missing) : missing(std::move(missing)) {}
    bool CanAddMoves() override { return true; }
    void OfferMoves(std::function<void(bool)> answer) override {
      // Notes what is missing at the moment of the offer, as the player would see it.
      shown = missing();
      board::Level().AwardMoves += 5;
      board::Level().SetCurrentLevelLimit(5);
      answer(true);
    }
    std::function<int()> missing;
    int shown = 0;
  };
  BoardGame game("target 270 9\n" + PlainLevel(R"(  b y b y r r y r
  y b y b g b g b
  {270} _ b y b g b g
  _ _ y b g b g b)"));
  auto stage = std::make_unique<Payer>([&] { return game.Missing(board::BlockerID::dog_box_id); });
  const Payer& payer = *stage;
  game.Level().SetStage(std::move(stage));
  game.Level().SetCurrentLevelLimit(1);
  board::Blocker& part = *game.At(2, 0).MatchBlocker();
  // One part is hit directly, outside any move, which brings the missing count from nine to eight.
  part.DecrHP(), part.Destroy(part.SelfTiled);
  ASSERT_EQ(game.Missing(board::BlockerID::dog_box_id), 8);
  // Red comes to the left and makes three with its neighbours in the top row. The obstacle isn't
  // hit in this move, so it recovers, and the offer must already show nine again.
  game.Swipe(0, 6, Direction::Right);  // far from it
  EXPECT_EQ(payer.shown, 9) << game.Picture();
  EXPECT_EQ(game.Missing(board::BlockerID::dog_box_id), 9);
}

// Older versions wrote that such a level hadn't begun yet: it was never asked for moves again, and stood still.
TEST(FinishTest, ALevelWithoutMovesAsksForThemWhenItGoesOn) {
  struct Waiting : board::LevelStage {
    explicit Waiting(int& offers) : offers(offers) {}
    bool CanAddMoves() override { return true; }
    // The answer is never given, so the level is left waiting. The count lives in the test and not
    // in the stage.
    void OfferMoves(std::function<void(bool)>) override { ++offers; }
    int& offers;
  };
  int offers = 0;
  BoardGame game(PlainLevel(kBoard));
  game.Level().SetStage(std::make_unique<Waiting>(offers));
  game.Level().SetCurrentLevelLimit(1);
  game.Swipe(0, 2, Direction::Down);
  ASSERT_EQ(offers, 1);
  level::RecordLevelData record = game.Level().Record();
  // Writes the record as an older version would have, then goes on from it. The second offer shows
  // that the level asked again.
  record.HasBegun = false;
  game.GoOn(engine::ToJson(record).Dump());
  EXPECT_EQ(offers, 2);
}

// --- won ---

TEST(FinishTest, MovesThatAreLeftPayCoins) {
  BoardGame game(
      "moves 6\ntarget red 3\ncolors red green blue yellow\nboard\ng b r y g\nr r g r b\ny b y b g\n. . . . "
      ".\n");
  game.Swipe(0, 2, Direction::Down);
  EXPECT_EQ(game.Level().State, CurLevelState::Win);
  EXPECT_TRUE(game.Level().IsOver());
  // The first swipe collects enough reds with five of six moves left. These are counted down to
  // zero while they are paid out, and the special pieces they make are all set off before the
  // level is over.
  EXPECT_EQ(game.Level().CurrentLevelLimit(), 0);
  EXPECT_EQ(game.Map().GetCanMatchSpecialBlocker(), nullptr) << game.Picture();
  EXPECT_GE(game.Level().GetCurrentLevelCoinCount(), 10 + 5);  // the base, and one for each move
}

TEST(FinishTest, EachMoveThatIsLeftMakesASpecialPiece) {
  struct Listener {
    // Adds one only if the new piece has no colour, so the total of five also proves what kind of
    // piece was made.
    void OnMade(const board::Tiled* tiled) { made += tiled->CanMoveBlocker->IsNoColor(); }
    int made = 0;
  } listener;
  // Kept in a variable because the same handler has to be given again to remove the listener,
  // which dies with this test.
  const auto heard = engine::On<&Listener::OnMade>(&listener);
  core::EventDispatcher::AddListener(board::event::SpecialMadeByMoveLeft, heard);
  BoardGame game(
      "moves 6\ntarget red 3\ncolors red green blue yellow\nboard\ng b r y g\nr r g r b\ny b y b g\n. . . . "
      ".\n");
  game.Swipe(0, 2, Direction::Down);
  core::EventDispatcher::RemoveListener(board::event::SpecialMadeByMoveLeft, heard);
  EXPECT_EQ(listener.made, 5);
}

// Reds first, as an event wants it; the others follow while stars still fly.
TEST(FinishTest, NoTwoMovesThatAreLeftBecomeOnePiece) {
  struct RedFirst : board::LevelFeatures {
    int FirstStarColor() override { return board::BlockerID::baseredid; }
  };
  struct Listener {
    void OnMade(const board::Tiled* tiled) { cells.push_back(tiled); }
    std::vector<const board::Tiled*> cells;
  } listener;
  const auto heard = engine::On<&Listener::OnMade>(&listener);
  core::EventDispatcher::AddListener(board::event::SpecialMadeByMoveLeft, heard);
  BoardGame game(std::string("moves 20\ntarget red 3\ncolors red green blue yellow\nboard\n") + kBoard);
  game.Level().SetFeatures(std::make_unique<RedFirst>());
  game.Swipe(0, 2, Direction::Down);
  // The class RedFirst belongs to this test, so the usual features are put back before the next
  // one.
  game.Level().SetFeatures(std::make_unique<level::FeaturesInLevel>());
  core::EventDispatcher::RemoveListener(board::event::SpecialMadeByMoveLeft, heard);
  // Twenty moves less the swipe leave nineteen, and one of those makes no piece. A set as large as
  // the list means that no cell was chosen twice.
  EXPECT_EQ(listener.cells.size(), 18u) << "one goes for the change of colours";
  EXPECT_EQ(std::set(listener.cells.begin(), listener.cells.end()).size(), listener.cells.size());
}

TEST(FinishTest, TheEndCanBeSkipped) {
  BoardGame game(
      "moves 30\ntarget red 3\ncolors red green blue yellow\nboard\ng b r y g\nr r g r b\ny b y b g\n. . . . "
      ".\n");
  game.Level().OnBeginDrag(game.Map().BoardTopRow(), game.Map().BoardLeftCol() + 2, Direction::Down);
  while (game.Level().State != CurLevelState::Win) game.Step();
  // Some steps let the payout begin, so that it is skipped in its midst. What is skipped must
  // still be paid: the base of 10 and 29 for the moves left of 30.
  game.Step(40);
  game.Level().OnSwitchPlayState(board::LevelPlayState::enSkipComplete);
  game.Step(100);
  EXPECT_TRUE(game.Level().IsOver());
  EXPECT_GE(game.Level().GetCurrentLevelCoinCount(), 10 + 29);
}

}  // namespace
}  // namespace tests
