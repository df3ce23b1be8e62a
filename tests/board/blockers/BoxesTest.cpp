// Boxes over several cells from which things go one by one, and machines that open and shut.
#include "board/blockers/multi/ButterCookiesBlocker.h"
#include "board/blockers/multi/MacaronBoxBlocker.h"
#include "board/blockers/multi/NutCracker.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "board/view/BlockerMono.h"
#include "config/level/TargetData.h"
#include "engine/content/Template.h"
#include "support/MotionFixture.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

// Two by two cells in the middle of pieces that don't match.
std::string BoardWith(int id) {
  // The id stands at (2, 2), and the cells marked _ are the rest of the box: (2, 3), (3, 2) and
  // (3, 3). The tests below count on these places.
  return PlainLevel(R"(  b y b y b y
  y b y b y b
  b y {)" + std::to_string(id) +
                    R"(} _ b y
  y b _ _ y b
  b y b y b y
  y b y b y b)");
}

// A cell may hold just a part, so the way to the box itself goes through Entity(). It is looked up
// anew at each call, as a hit may turn the box into another stage. Don't call it once the box is
// gone.
Blocker& Box(BoardGame& game) { return game.At(2, 2).MatchBlocker()->Entity(); }

// Plays a match without a move: the piece above the box gets the colour and the number of the
// match, then touches each listed cell. The cells of one call share the number and so belong to
// one match; another number makes another match.
void MatchBeside(BoardGame& game, int color, int match, std::initializer_list<std::pair<int, int>> cells) {
  Blocker& piece = *game.At(1, 2).CanMoveBlocker;
  piece.ChangeColor(color);
  piece.MatchGuid = match;
  for (auto [row, col] : cells) game.At(row, col).TriggerAroundDestroyBlocker(&piece, EffectType::BaseCrush);
  game.Map().ResetDestroyedTiledList();
}

// Of 9, the first match takes nothing, the second gives one cookie for each of its two cells,
// which leaves 7, and three hits on a single cell leave 4.
TEST(ButterCookiesTest, GivesACookieForEachCellOnceItIsOpen) {
  BoardGame game("target 182 9\n" + BoardWith(BlockerID::butter_cookies_c_id));
  MatchBeside(game, 0, 1000001, {{2, 2}, {2, 3}});
  EXPECT_EQ(game.Missing(182), 9) << "the first match only takes the lid off";
  MatchBeside(game, 0, 1000002, {{2, 2}, {2, 3}});
  EXPECT_EQ(game.Missing(182), 7);
  for (int i = 0; i < 3; ++i) Hit(game.At(3, 3));
  game.Rest();
  EXPECT_EQ(game.Missing(182), 4);
  EXPECT_EQ(game.Faults(), "") << game.Picture();
}

TEST(MacaronBoxTest, GivesTheMacaronOfTheColourBesideIt) {
  BoardGame game("target 123 9\n" + BoardWith(BlockerID::macaronBox));
  // In the order of the box's parts; 0 stands for a part whose macaron is gone.
  auto colors = [&] {
    std::vector<int> left;
    for (const MultiTiledComBlocker* part : static_cast<MacaronBoxBlocker&>(Box(game)).SelfComList())
      left.push_back(part->Color());
    return left;
  };
  const std::vector<int> all = colors();
  auto match = [&](int color) {
    // A new number for each call, so that two matches of one colour don't pass for the same one.
    static int guid = 2000000;
    static_cast<MacaronBoxBlocker&>(Box(game)).OnMatchBeside(
        static_cast<MacaronBoxComBlocker&>(*game.At(2, 2).MatchBlocker()), false, ++guid, color);
  };
  match(all[1]);
  EXPECT_EQ(colors(), all) << "the first hit only opens it";
  match(all[1]);
  EXPECT_EQ(colors(), (std::vector{all[0], 0, all[2], all[3]}));
  match(all[1]);
  EXPECT_EQ(game.Missing(123), 8) << "there is no other of that colour";
}

TEST(SweetCakesTest, EachCakeIsWorkThatIsLeft) {
  constexpr int kReds = 99;  // which the level wants as well
  BoardGame game("target 10015 1\n" + BoardWith(BlockerID::sweet_cakes_id));
  for (int cakes = 10; cakes > 0; --cakes) {
    // It counts the cakes inside and not the one box that the target names: 10 + 99 = 109 before
    // the first hit, 100 before the last.
    EXPECT_EQ(TargetCount().RemainTargetCount(), float(cakes + kReds));
    Hit(game.At(2, 2));
    game.Rest();
  }
  EXPECT_EQ(game.Missing(BlockerID::sweet_cakes_id), 0);
}

struct CupboardTest : MotionFixture {};
TEST_F(CupboardTest, SeveralHitsAtOnceTakeAsManyCakes) {
  engine::RegisterComponent<BlockerMono>("BlockerMono");
  engine::Content::AddBuiltIn("templates/SweetCakesBlock",
                              R"({"components": {"BlockerMono": {}}, "children": [
      {"name": "Thing0"}, {"name": "Thing1"}, {"name": "Thing2"}, {"name": "Thing3"}, {"name": "Thing4"}]})");
  BoardGame game(BoardWith(BlockerID::sweet_cakes_id), 1, {.isShown = true});
  std::vector<Blocker*> parts;
  for (auto [row, col] : {std::pair(2, 2), {2, 3}, {3, 2}, {3, 3}})
    parts.push_back(game.At(row, col).MatchBlocker());
  // All parts lose their hit before the first of them is destroyed, as when one blast reaches them
  // together. Each hit must still hide a thing of its own: 5 - 4 leaves one.
  for (Blocker* part : parts) part->DecrHP();
  for (Blocker* part : parts) part->Destroy(part->SelfTiled);
  std::string seen;
  for (const engine::Node* cake : Box(game).Mono()->GetNode().Children()) {
    if (cake->Name().starts_with("Thing") && cake->IsActive()) seen += cake->Name();
  }
  EXPECT_EQ(seen, "Thing4");
}

TEST(DogBoxTest, ADogGetsUpAfterEachMoveWithoutAHit) {
  BoardGame game("target 270 9\n" + PlainLevel(R"(  b y b y b y
  y b y b y b
  b y {270} _ b y
  y b _ _ y b
  r r y r b y
  y b y b y b)"));
  const auto hitOnce = [&] { Hit(game.At(2, 2)); };
  game.Level().SetCurrentLevelLimit(game.Level().CurrentLevelLimit() - 1);  // a move
  hitOnce();
  game.Level().SetCurrentLevelLimit(game.Level().CurrentLevelLimit() -
                                    1);  // another, while pieces still fall
  EXPECT_EQ(Box(game).CurHP, 3);
  // The first move's hit left 3. The second move had none, but that shows only when the board
  // settles, so the test brings this about by itself: 3 + 1 = 4.
  game.Map().TellBlockers(&Blocker::OnBoardSettled);
  EXPECT_EQ(Box(game).CurHP, 4);
}

TEST(JuiceTest, WantsOneColourAfterTheOther) {
  BoardGame game("target 187 4\ndata JuiceColorLimit 4\ndata JuiceFirstColor 11\n" +
                 PlainLevel("  {187} . b y\n  .     . y b\n  b     y b y"));
  Tiled* corner = &game.At(0, 1);
  // Each round offers a wrong colour and then the one asked for. Only three of the six crushes
  // count, so 4 - 3 = 1 is left for the plain hit at the end.
  for (int color : {BlockerID::baseyellowid, BlockerID::baseredid, BlockerID::basegreenid}) {
    ASSERT_EQ(corner->MatchBlocker()->Color(), color);
    CrushBeside(*corner, color == BlockerID::baseredid ? BlockerID::baseyellowid : BlockerID::baseredid);
    CrushBeside(*corner, color);
    game.Rest();
  }
  EXPECT_EQ(corner->MatchBlocker()->CurHP, 1);
  EXPECT_EQ(game.Missing(BlockerID::juice_id), 1);
  Hit(*corner);
  game.Rest();
  EXPECT_FALSE(game.Map().IsTargetNeeded(BlockerID::juice_id)) << game.Picture();
  EXPECT_EQ(game.Faults(), "");
}

TEST(NutCrackerTest, WhatHitsTheSoldiersDoesNotReachHim) {
  BoardGame game(BoardWith(BlockerID::nut_cracker_a_id));
  for (int i = 0; i < 4; ++i) Hit(game.At(2, 2));
  // The parts are gathered before any is hit, so that all four hits go to those that stood there
  // together, even if the box changes its stage in between.
  std::vector<Blocker*> parts;
  for (auto [row, col] : {std::pair(2, 2), {2, 3}, {3, 2}, {3, 3}})
    parts.push_back(game.At(row, col).MatchBlocker());
  for (Blocker* part : parts) part->DecrHP(), part->Destroy(part->SelfTiled);
  EXPECT_EQ(Box(game).Id(), BlockerID::nut_cracker_b_id);
  EXPECT_EQ(Box(game).CurHP, Box(game).TableData().data.HP);
}

TEST(PitchingMachineTest, BeginsClosedWithAsManyBallsAsItsIdSays) {
  BoardGame game("target 226 9\n" + BoardWith(BlockerID::pitching_machine_c_id));
  EXPECT_EQ(Box(game).Id(), BlockerID::pitching_machine_g_id);
  // The first hit only opens it and leaves 9; three more bring a ball each. Then no brace is left
  // in the picture, so the box has gone with its last ball.
  for (int missing : {9, 8, 7, 6}) {
    Hit(game.At(2, 2));
    game.Rest();
    EXPECT_EQ(game.Missing(226), missing);
  }
  EXPECT_EQ(game.Picture().find('{'), std::string::npos) << game.Picture();
}

TEST(ClawMachineTest, TakesHitsWhileItIsOpen) {
  BoardGame game("target 264 9\n" + BoardWith(BlockerID::claw_machine_open_9_id));
  Hit(game.At(2, 2));
  game.Rest();
  EXPECT_EQ(game.Missing(264), 8);
  Box(game).OnMoveCounted(false);
  Hit(game.At(2, 2));
  game.Rest();
  EXPECT_EQ(game.Missing(264), 8);
  // Two calls on purpose: the first opens the closed machine, and if the second shut it again, the
  // hit would take nothing and 8 would stay.
  Box(game).OnMoveCounted(true);
  Box(game).OnMoveCounted(true);
  Hit(game.At(2, 2));
  game.Rest();
  EXPECT_EQ(game.Missing(264), 7) << "for the last move it stays open";
}

}  // namespace
}  // namespace tests
