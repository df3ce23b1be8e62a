/*
 * Checks when a mini game is offered between levels, which one it is, and what it pays. A strategy
 * comes in as settings, which have to be in place before wins are counted. Wins are then reported
 * to the manager until its button shows, and the offer is taken home, skipped or played to an end
 * that is told by events. The manager, the queue of popups and the count of things shown since the
 * last level are shared by all tests, so each leaves them as the next one needs them.
 */
#include "minigames/MiniGamesManager.h"

#include "engine/content/Content.h"
#include "rewards/DelayRewardManager.h"
#include "support/Player.h"
#include "support/Topics.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace {

using namespace minigames;
using core::EventDispatcher;

// As some settings are written: with a comma after the last member.
constexpr const char* kPinsForAll = R"({"poster-8ym28ctte": {"minigame_show_strategy":
  "{\"level_interval\": [2, 4,], \"game_type_interval_cycle\": {\"pull_pins\": 1,},}"}})";

struct MiniGamesManagerTest : tests::Windows, tests::PlayerData {
  MiniGamesManagerTest() {
    tests::LoadRewardTables();
    tests::LoadTables({"MiniGamesLevelsTable"});
    engine::Content::AddBuiltIn("levels/000050", "");  // there are more to come
    // Scenes with just the game in them, for the two levels that are offered below, 1054 and 1021.
    engine::Content::AddBuiltIn("templates/PullPins1054",
                                R"({"components": {"Space2D": {}, "PullPinsGame": {}}})");
    engine::Content::AddBuiltIn("templates/PullPins1021",
                                R"({"components": {"Space2D": {}, "PullPinsGame": {}}})");
  }
  ~MiniGamesManagerTest() override { Games().OnQuit(); }
  static MiniGamesManager& Games() { return MiniGamesManager::Instance(); }
  // Tells at which win the button shows, counted from 1, or 0 if it doesn't within the given
  // number. At least one win is always reported, so an offer that was put off by one win gives 1.
  static int WinsUntilOffer(int most = 50) {
    for (int wins = 1; wins <= most; ++wins) {
      Games().TryInitCurrentMiniGameInfo();
      if (Games().IsShowMiniGameBtn()) return wins;
    }
    return 0;
  }
  // The order matters: the end of a level begins a new count, the other things add to it, and
  // entering home decides by it whether the button stays.
  static bool ComesHome(int others) {  // from a level; so many things have come already
    ui::BetweenLevels::OnLevelOver();
    while (others-- > 0) ui::BetweenLevels::OnShown();
    Games().OnEnterMainState();
    return Games().IsShowMiniGameBtn();
  }
  // 0 stands for no offer.
  static int Offered() { return Games().CurrentLevelData() ? Games().CurrentLevelData()->LevelID : 0; }
  static void Play() {
    Games().OnPreGame();
    Games().OnStartGame();
  }
  static int Coins() { return rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin); }
};

TEST_F(MiniGamesManagerTest, NobodyIsOfferedAnythingUnlessHisCampaignOrTheSettingsSaySo) {
  EXPECT_EQ(WinsUntilOffer(), 0);
}

TEST_F(MiniGamesManagerTest, WhoeverHasComeFarBeginsWithTheFirstInterval) {
  const tests::Topics topics(kPinsForAll);
  EXPECT_EQ(WinsUntilOffer(), 2);
  EXPECT_EQ(Offered(), 1054);
  Games().OnShipMiniGame();
  EXPECT_FALSE(Games().IsShowMiniGameBtn());
  EXPECT_EQ(Coins(), 0) << "a skipped game pays nothing";
  EXPECT_EQ(WinsUntilOffer(), 2);
  EXPECT_EQ(Offered(), 1021) << "but counts as done";
  Games().OnShipMiniGame();
  EXPECT_EQ(WinsUntilOffer(), 0) << "after the next interval, there is no level left";
}

TEST_F(MiniGamesManagerTest, KindsTakeTurnsFromTheFirstOfferOn) {
  const tests::Topics topics(R"({"poster-8ym28ctte": {"minigame_show_strategy":
      "{\"level_interval\": [2], \"game_type_interval_cycle\": {\"pull_pins\": 1, \"challenge\": 1}}"}})");
  std::vector<MiniGameType> kinds;
  for (int offer = 0; offer < 4; ++offer) {
    // Loading the data anew before each offer must not move the cycle on, or the kinds below would
    // no longer alternate.
    Games().OnDownloadMiniGameData();  // another phone goes on, which is nobody's turn
    ASSERT_GT(WinsUntilOffer(), 0);
    kinds.push_back(Games().GetCurrentMiniGameType());
    Games().OnShipMiniGame();
  }
  using enum MiniGameType;
  EXPECT_EQ(kinds, (std::vector{enPullPins, enConquerLevels, enPullPins, enConquerLevels}));
}

TEST_F(MiniGamesManagerTest, ItComesOneWinLaterWhenSomethingElseHasCome) {
  const tests::Topics topics(kPinsForAll);
  WinsUntilOffer();
  // The offer was due, but one other thing has come since the level, so the button is taken back
  // until the next win.
  EXPECT_FALSE(ComesHome(1));
  EXPECT_EQ(WinsUntilOffer(), 1);
  EXPECT_TRUE(ComesHome(1)) << "it waits but once";
  // One is the thing reported by ComesHome, and the other is the offer itself.
  EXPECT_EQ(ui::BetweenLevels::Things(), 2) << "home says less then";

  Games().OnShipMiniGame();
  WinsUntilOffer();
  // It is waiting in the queue and hasn't been shown, so even with a count of 0 the offer has to
  // stand back.
  ui::AutoPopUIManager::Instance().OpenUI(
      {.Id = int(ui::UIPopDefinitionEnum::INNER_BOOST_GUIDE_PASS_REWARD)});
  EXPECT_FALSE(ComesHome(0)) << "the last level has brought something";

  EXPECT_EQ(WinsUntilOffer(), 1);
  Games().OnShipMiniGame();
  // Taken out of the queue, so that what follows is put off by the event alone.
  ui::AutoPopUIManager::Instance().CancelUI(ui::UIPopDefinitionEnum::INNER_BOOST_GUIDE_PASS_REWARD);
  WinsUntilOffer();
  constexpr int kNews = 60;
  constexpr auto kCardsBegin = ui::UIPopDefinitionEnum::MAIN_COLLECT_CARDS_START;
  ui::AutoPopUIManager::Instance().OpenUI({.Id = int(kCardsBegin), .Group = kNews});
  EXPECT_FALSE(ComesHome(0)) << "an event begins that is new to him";
  ui::AutoPopUIManager::Instance().CancelUI(kCardsBegin);
}

TEST_F(MiniGamesManagerTest, WhatHomeHasOfferedStays) {
  const tests::Topics topics(kPinsForAll);
  WinsUntilOffer();
  EXPECT_TRUE(ComesHome(0));
  // Raises the count after the button was shown at home, which is too late to take the offer back.
  ui::BetweenLevels::OnShown();  // a page opens, and is closed
  EventDispatcher::Notify(ui::event::OnAutoPopSceneCompleted);
  EXPECT_TRUE(Games().IsShowMiniGameBtn());
  // One other thing has come, as in the test before, but there home had not yet shown the offer.
  EXPECT_TRUE(ComesHome(1)) << "after a lost level";
  Games().OnDownloadMiniGameData();  // as after a start: what it showed is forgotten
  EXPECT_TRUE(ComesHome(1));
}

TEST_F(MiniGamesManagerTest, AGamePaysOnceAndOnlyWhenItIsWon) {
  const tests::Topics topics(kPinsForAll);
  WinsUntilOffer();
  Play();
  // Gems already in the purse, to compare with after the restart; Coins() counts those still to be
  // handed out.
  const int coins = user().Gems;
  EventDispatcher::Notify(minigames::event::OnMiniGameComplicated, false);
  EXPECT_EQ(Games().MiniStatus(), MiniGamesManager::MiniGameStatus::enFailed);
  EXPECT_EQ(Coins(), 0);

  Games().OnGameRetry();
  // The 20 are granted when the outcome is decided, while the game still runs. The end, told three
  // times below, adds nothing.
  EventDispatcher::Notify(minigames::event::OnMiniGameDecided, true);
  EXPECT_EQ(Coins(), 20) << "the game may be closed while it shows how it ended";
  EXPECT_TRUE(Games().IsPlaying());
  for (int i = 0; i < 3; ++i) EventDispatcher::Notify(minigames::event::OnMiniGameComplicated, true);
  EXPECT_EQ(Coins(), 20);
  Games().OnQuit();
  EXPECT_FALSE(Games().IsShowMiniGameBtn());
  Restart();
  // The reward was still pending when the process ended, and the restart has to move it to the
  // purse, once.
  EXPECT_EQ(user().Gems, coins + 20) << "also when the game was closed before they had flown";
  EXPECT_EQ(WinsUntilOffer(), 2) << "the countdown outlives the process";
}

}  // namespace
