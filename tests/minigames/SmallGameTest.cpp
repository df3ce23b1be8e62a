/*
 * Runs the whole game and goes through a small game of pins from home: offered, played, won or
 * lost, and back. Each test puts level 1054 in as built-in content under its template name. To
 * make the game due, the tests reset the level at which one was last shown; two of them then
 * report a level as over and enter the main state, in that order, and the third starts the game
 * anew.
 */
#include "app/AppFacade.h"
#include "core/GameServices.h"
#include "engine/content/Content.h"
#include "engine/draw/Camera.h"
#include "minigames/BaseMiniGamesController.h"
#include "minigames/MiniGamesManager.h"
#include "minigames/pins/PullPinsGame.h"
#include "minigames/PinsLevel.h"
#include "minigames/windows/MiniGameWindows.h"
#include "player/User.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "ui/popups/BetweenLevels.h"

namespace {

using namespace minigames;
using player::User;

struct SmallGameTest : tests::WholeGame {
  SmallGameTest() : WholeGame(true, 30) {}
};

TEST_F(SmallGameTest, IsPlayedInPlaceOfALevelAndLeadsHomeWithItsPrize) {
  ASSERT_TRUE(Comes(IsAtHome));
  const std::string level = TemplateOf(tests::PinsLevel::Read(1054), "PullPins1054").Dump();
  engine::Content::AddBuiltIn("templates/PullPins1054", level);
  User::Instance().LastPassLevelShowMini = 0;
  MiniGamesManager& games = MiniGamesManager::Instance();
  ui::BetweenLevels::OnLevelOver();  // nothing else has come
  games.OnEnterMainState();
  ASSERT_TRUE(games.IsShowMiniGameBtn());
  // Noted before playing, since the prize is checked as a difference of 20.
  const int coins = User::Instance().Gems;

  games.GoOnMiniGames();
  ASSERT_TRUE(Comes([&] { return games.IsPlaying(); }));
  BaseMiniGamesController& pins = *MiniGameKinds::Find(MiniGameType::enPullPins);
  pins.PlayByItself(9);
  const auto* puzzle = pins.MapGameObject()->Get<PullPinsGame>();
  ASSERT_TRUE(Comes([&] { return puzzle->GameState() == MiniGameState::Succeed; }));
  tests::Windows::Wait(0.5f);
  // Half a second after the win the puzzle has not yet told its end to the others. Leaving now
  // must still count as a success and bring the window with the prize.
  tests::Windows::Click("quit_Button");  // while the win is still looked at
  ASSERT_TRUE(Comes([] { return UICtrlMiniGameComplete::UICtrl() != nullptr; }));
  EXPECT_EQ(games.MiniStatus(), MiniGamesManager::MiniGameStatus::enSuccess);

  games.GoOutMiniGames();
  ASSERT_TRUE(Comes(IsAtHome));
  EXPECT_TRUE(Comes([&] { return User::Instance().Gems == coins + 20; }))
      << "once they have flown to their counter";
  // What has been won isn't offered a second time.
  EXPECT_FALSE(games.IsShowMiniGameBtn());
}

TEST_F(SmallGameTest, TwoTapsOnAgainPullNoPin) {
  ASSERT_TRUE(Comes(IsAtHome));
  const std::string level = TemplateOf(tests::PinsLevel::Read(1054), "PullPins1054").Dump();
  engine::Content::AddBuiltIn("templates/PullPins1054", level);
  User::Instance().LastPassLevelShowMini = 0;
  MiniGamesManager& games = MiniGamesManager::Instance();
  ui::BetweenLevels::OnLevelOver();
  games.OnEnterMainState();
  games.GoOnMiniGames();
  ASSERT_TRUE(Comes([&] { return games.IsPlaying(); }));
  tests::Windows::Wait(2);
  // The loss is told directly, so the puzzle needn't be played to its end to get the retry button.
  core::EventDispatcher::Notify(minigames::event::OnMiniGameComplicated, false);
  ASSERT_TRUE(Comes([] { return tests::Windows::IsShown("retry_Button"); }));
  tests::Windows::Wait(1);

  // Finds the first pin anew at each call, so no pointer from before the retry is kept. The pin's
  // place in the world is turned into one on the screen, because the tap goes through the same
  // input as a finger's.
  const auto tapOnPin = [] {
    BaseMiniGamesController& pins = *MiniGameKinds::Find(MiniGameType::enPullPins);
    DefaultPin* pin = pins.MapGameObject()->AllInChildren<DefaultPin>().front();
    engine::Camera& camera = *core::GameServices::Current().Camera2D();
    tests::Windows::TapAt(camera.WorldToScreenPoint(pin->GetNode().Position()).XY());
    return pin->HasOperated();
  };
  tests::Windows::Click("retry_Button");
  EXPECT_FALSE(tapOnPin());
  tests::Windows::Wait(1);
  // The same tap works a second later, which shows that the first one hit the right place and was
  // held back.
  EXPECT_TRUE(tapOnPin());
}

TEST_F(SmallGameTest, ThatWasDueIsOnThePlayButtonAlsoAfterAStart) {
  EXPECT_FALSE(tests::Windows::IsShown("MiniGamePrize"));
  User::Instance().LastPassLevelShowMini = 0;
  End();
  // The template has to be there before the player is read, so it is added from this hook in the
  // middle of the start. An empty one will do, as the level isn't opened. The hook is cleared
  // afterwards, or later starts would run it too.
  auto& onStart = app::AppFacade::Instance().BeforePlayerIsRead;
  onStart = [] { engine::Content::AddBuiltIn("templates/PullPins1054", "{}"); };
  Start(true);
  onStart = nullptr;
  EXPECT_TRUE(tests::Windows::IsShown("MiniGamePrize"));
}

}  // namespace
