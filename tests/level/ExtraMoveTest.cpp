// More moves that are offered before a level's first one.
#include "app/StoredLevelRecord.h"
#include "config/RemoteConfig.h"
#include "level/RecordLevelData.h"
#include "level/windows/before/MoveReserve.h"
#include "level/windows/before/UICtrlExtraMove.h"
#include "support/AdvertFilms.h"
#include "support/LevelWindows.h"
#include "support/Topics.h"

namespace {

using namespace level;

// The offer is switched on and there are 1000 gems to spend. `topics` is a member, so the switch
// holds for the whole test.
struct ExtraMoveTest : tests::LevelWindows {
  tests::Topics topics{R"({"poster-a08zu9i3s": {"coins_extramoves_switch": true}})"};
  ExtraMoveTest() {
    user.PurchaseMode = 1;
    user.Gems = 1000;
  }
  // Starts the small level anew under the given number, so a test can make several tries in a row.
  // The game screen opens before the level is played, and the wait lets the offer appear.
  void Begin(int number) {
    level.SetLevel(MakeLevel(config::ParseLevel(tests::kSmallLevel), number));
    ASSERT_TRUE(level.PrepareGame(1));
    level.SetStage(std::make_unique<ScreenStage>());
    UICtrlGame::OpenUI();
    level.PlayGame();
    Wait(2);
  }
};

TEST_F(ExtraMoveTest, TheLevelBeginsWithoutAnAnswer) {
  Begin(29);
  EXPECT_TRUE(level.IsReady()) << "so early there are none";
  Begin(30);
  EXPECT_TRUE(IsShown("CoinBtn"));
  EXPECT_FALSE(level.IsReady());
  // Left unanswered, the offer gives way by itself and costs nothing.
  Wait(6);
  EXPECT_TRUE(level.IsReady());
  EXPECT_EQ(user.Gems, 1000);
}

TEST_F(ExtraMoveTest, BoughtOnesComeInOnceTheOthersHaveRunOut) {
  Begin(30);
  Click("CoinBtn");
  Wait(2);
  ASSERT_TRUE(level.IsReady());
  EXPECT_EQ(user.Gems, 400);
  // The five moves cost 600 gems and are held back: the limit stays 9, and they join in once it
  // has run out.
  EXPECT_EQ(level.CurrentLevelLimit(), 9);
  EXPECT_EQ(TextOf("ExtraMoveReserve"), "+5");
  const engine::Vec3 place = Find("ExtraMoveReserve")->Position();

  int poured = 0;
  // As if all moves were made. The first call takes the reserve and answers true, the second finds
  // none; after the wait the limit is 5 and one callback has run.
  level.SetCurrentLevelLimit(0);
  EXPECT_TRUE(level.Stage().ConsumePendingPreGameSteps([&] { ++poured; }));
  EXPECT_FALSE(level.Stage().ConsumePendingPreGameSteps([&] { ++poured; }));
  Wait(2);
  EXPECT_EQ(level.CurrentLevelLimit(), 5);
  EXPECT_EQ(poured, 1);
  level.PendingPreGameSteps = 5;
  MoveReserve::Show();
  EXPECT_EQ(Find("ExtraMoveReserve")->Position(), place) << "beside the counter, not on it";
}

// The player couldn't help it.
TEST_F(ExtraMoveTest, TheyGoAlongWhenTheBoardWasStuck) {
  Begin(30);
  Click("CoinBtn");
  Wait(2);
  SettleStuckBoard();
  level.OnQuit(false);
  EXPECT_EQ(app::LevelRecordData::Instance().movesFromStuckBoard, 5)
      << "kept for whoever closes the game now";
  // The kept moves are given once: this try starts with 5 and no offer, the next has none and is
  // offered some again.
  Begin(30);
  EXPECT_TRUE(level.IsReady());
  EXPECT_EQ(level.PendingPreGameSteps, 5);
  Begin(30);  // another try
  EXPECT_FALSE(level.IsReady());
  EXPECT_EQ(level.PendingPreGameSteps, 0);
}

TEST_F(ExtraMoveTest, SoDoThoseThatWereBoughtAsTheOthersRanOut) {
  Begin(30);
  Wait(6);
  ASSERT_TRUE(level.IsReady());
  // Paid for during play and not through the offer, so the next try has both: 5 kept and 5 newly
  // bought make 10.
  level.AddPaidMoves(5);
  SettleStuckBoard();
  level.OnQuit(false);
  Begin(30);
  EXPECT_EQ(level.PendingPreGameSteps, 5);
  EXPECT_TRUE(IsShown("CoinBtn")) << "he may have more";
  Click("CoinBtn");
  Wait(2);
  EXPECT_EQ(level.PendingPreGameSteps, 10);
}

TEST_F(ExtraMoveTest, AnAdvertThatComesToNothingGivesNone) {
  engine::Content::AddBuiltIn("tables/remoteconfig", config::RemoteConfig::Encode(R"({"AddFiveMoveCfg": [
      {"key": "Default", "value": {"AddFiveMove": [{"key": "Before", "value": {"AD_Switch": true}}]}}]})"));
  tests::AdvertFilms films;
  for (const bool rewards : {false, true}) {
    films.areWatched = rewards;
    Begin(30);
    Click("ExtraMoveBtn");
    Wait(2);
    EXPECT_TRUE(level.IsReady());
    EXPECT_EQ(level.PendingPreGameSteps, rewards ? 5 : 0);
  }
  // Now the offer's window is destroyed in between. `areWatched` is still true from the last turn,
  // so the moves must be given all the same.
  films.meanwhile = [] { UICtrlExtraMove::UICtrl()->DestroyImmediately(); };
  Begin(30);
  Click("ExtraMoveBtn");
  Wait(2);
  EXPECT_EQ(level.PendingPreGameSteps, 5);
}

// The record is made while the offer is open: all that comes before the first move is still to come.
TEST_F(ExtraMoveTest, ALevelThatWasCutOffBeforehandBeginsAsAny) {
  Begin(30);
  const RecordLevelData record = level.Record();
  EXPECT_TRUE(record.ExtraMoveShouldShow);
  level.OnQuit(false);
  ASSERT_TRUE(level.PrepareGame(record));
  level.SetStage(nullptr);
  level.PlayGame();
  Wait(3);
  EXPECT_TRUE(level.IsReady());
  for (const auto& tiled : level.Map().TiledArray()) EXPECT_FALSE(tiled->CanGoIn());
}

}  // namespace
