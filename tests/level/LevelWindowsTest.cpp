// The windows before, during and after a level, as a player uses them.
#include <gmock/gmock.h>

#include "board/map/BoardEvents.h"
#include "core/names/CommonSourceAlias.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "level/GameCompleteManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/end/SaveDialogManager.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "level/windows/end/UICtrlGameComplete.h"
#include "level/windows/end/UICtrlGameCompleteFly.h"
#include "level/windows/end/UICtrlGameFailed.h"
#include "level/windows/end/UICtrlHalfWayQuit.h"
#include "level/windows/end/UICtrlLevelPass.h"
#include "level/windows/LevelWindowEvents.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "rewards/RewardManager.h"
#include "support/AdvertFilms.h"
#include "support/LevelWindows.h"

namespace {

using namespace level;
using player::User;
using testing::ElementsAre;

struct LevelWindowsTest : tests::LevelWindows {
  // Starts a level with a single move and the given target, makes that move and returns while it
  // is still running. Callers then run on until the window they expect is shown.
  void PlayLastMove(const std::string& target) {
    std::string source = tests::kSmallLevel;
    // Only the head before "colors" is replaced, so the colours and the board of the small level
    // stay as they are.
    source.replace(0, source.find("colors"), "moves 1\ntarget " + target + "\n");
    level.SetLevel(MakeLevel(config::ParseLevel(source), 12));
    BeginLevel();
    const board::TiledMap& map = level.Map();
    level.OnBeginDrag(map.BoardTopRow(), map.BoardLeftCol() + 2, board::Direction::Down);
  }
  // Counts the parts with this name over all listed windows, since a name may occur several times,
  // once for each target for instance.
  static int NodesShown(std::string_view name) {
    int count = 0;
    for (const auto& window : ui::GUIManager::Instance().UIList()) {
      for (auto* part : window->View()->GetNode().AllInChildren<engine::RectTransform>()) {
        count += part->GetNode().Name() == name;
      }
    }
    return count;
  }
};

TEST_F(LevelWindowsTest, TheStartCardLeadsIntoTheLevelOnce) {
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  EXPECT_EQ(TextOf("TitleTexts_simple"), "Level 12");
  EXPECT_EQ(TextOf("targetNum"), "3");
  PressBack();  // while it pops in
  Wait(0.5f);
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
  EXPECT_FALSE(IsShown("NormalBtn"));

  EXPECT_EQ(user.Lives, 4);

  // Without lives the same button opens the window for lives instead of the level, and the chosen
  // booster has to outlast that detour.
  user.Lives = 0;
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  User::Instance().SelectedBoostList = {1};
  Wait(0.5f);
  Click("NormalBtn");
  EXPECT_EQ(Way(), "");
  EXPECT_TRUE(rewards::UICtrlLife::UICtrl());
  EXPECT_EQ(User::Instance().SelectedBoostList, std::vector{1}) << "for when he has one";
  Wait(1);
  // Backing out of the window for lives gives up the attempt, and the choice of boosters goes with
  // it.
  PressBack();
  Wait(1);
  EXPECT_TRUE(User::Instance().SelectedBoostList.empty());
}

TEST_F(LevelWindowsTest, TheTargetsAreShownBeforeTheFirstMove) {
  ASSERT_TRUE(level.PrepareGame(1));
  // The stage is set after the level is prepared but before it is played, because playing is what
  // asks the stage to show the targets.
  level.SetStage(std::make_unique<ScreenStage>());
  UICtrlGame::OpenUI();
  EXPECT_FALSE(IsShown("Limit_BitmapTxt"));
  level.PlayGame();
  Wait(0.5f);
  EXPECT_EQ(level.GameState(), board::LevelPlayState::enFlyAnim);
  EXPECT_EQ(TextOf("Limit_BitmapTxt"), "9");
  Wait(4);
  EXPECT_TRUE(level.IsReady());
  // Told once more, it doesn't begin anew.
  core::EventDispatcher::Notify(level::event::OnTargetTipsHasDone);
  // A second start would put the level back into the state it had while the targets were shown,
  // and it would not be ready.
  EXPECT_TRUE(level.IsReady());
}

// The second row gets four strawberries.
TEST_F(LevelWindowsTest, AWonLevelEndsWithItsReward) {
  // A fixed day keeps the page for the first win of the day from depending on the clock.
  User::Instance().FixAppTime(core::DateTime(2026, 3, 11, 12));
  PlayLastMove("red 3");
  ASSERT_TRUE(RunUntilShown("ContinueButton_btn")) << "the first win of the day";
  Wait(1);
  Click("ContinueButton_btn");
  EXPECT_TRUE(RunUntilShown("GetCoinMono"));
  EXPECT_EQ(level.State, board::CurLevelState::Win);
  EXPECT_EQ(TextOf("GetCoinMono"), std::to_string(level.GetCurrentLevelCoinCount()));
  Wait(0.5f);
  Click("NormalBtn");
  Wait(0.1f);
  EXPECT_EQ(Way(), "home");
  // The reward manager is shared, so what this win gave is landed here and doesn't stay pending
  // for the tests that follow.
  rewards::DelayRewardManager::Instance().Land(GameCompleteManager::Instance().TakeGiven());
}

TEST_F(LevelWindowsTest, ALevelWithoutMovesIsLostOnceTheyAreDeclined) {
  // One move can't collect 99 reds, so the level is sure to run out of moves.
  PlayLastMove("red 99");
  EXPECT_TRUE(RunUntilShown("ShowPos"));  // the word that says so
  EXPECT_TRUE(RunUntilShown("RewardRoot_rect"));
  // While the offer is open the level is neither won nor lost; only declining it decides.
  EXPECT_EQ(level.State, board::CurLevelState::None);
  Wait(0.5f);
  Click("CloseBtn");
  EXPECT_TRUE(RunUntilShown("Consolation"));
  EXPECT_EQ(level.State, board::CurLevelState::Lose);
}

// From the fifth win on a page has praised it.
TEST_F(LevelWindowsTest, WhoLosesAfterManyWinsReadsWhatBecomesOfHisStreak) {
  // One value on each side of the fifth win: at 4 neither page may mention the streak, at 6 both
  // must.
  for (const int wins : {4, 6}) {
    SCOPED_TRACE(wins);
    events::StreakNumData::Instance().streak_num = wins;
    const auto namesIt = [](const char* label) {
      return TextOf(label).find("win streak") != std::string::npos;
    };
    PlayLastMove("red 99");
    ASSERT_TRUE(RunUntilShown("LossText"));
    EXPECT_EQ(namesIt("LossText"), wins > 4);
    Wait(0.5f);
    Click("CloseBtn");
    ASSERT_TRUE(RunUntilShown("LostText"));
    EXPECT_EQ(namesIt("LostText"), wins > 4);
    // The next round waits for the same label, and would find this one if the page stayed open.
    UICtrlGameFailed::CloseUI();
  }
}

TEST_F(LevelWindowsTest, MovesAreOfferedFiveTimesAtMost) {
  // All five offers count as taken, so the level is lost at once and the page with the offer never
  // opens.
  User::Instance().CurLevelGetExtraStepCount = 5;
  PlayLastMove("red 99");
  EXPECT_TRUE(RunUntilShown("Consolation"));
  EXPECT_EQ(level.State, board::CurLevelState::Lose);
  EXPECT_FALSE(IsShown("RewardRoot_rect"));
  // The user outlives the test, so the count is put back for those that come after.
  User::Instance().CurLevelGetExtraStepCount = 0;
}

TEST_F(LevelWindowsTest, CoinsOfAWinRaiseTheCounterAtHome) {
  ASSERT_TRUE(level.PrepareGame(1));
  level.CollectCoin = 30;
  // Read before the win is handled, to have the sum that must arrive at home later.
  const int won = level.CoinsOfWinNow();
  // The win, the counted bonus and the reward are reported in the order in which a played level
  // goes through them, and only then is the level left.
  GameCompleteManager::Instance().OnWin();
  GameCompleteManager::Instance().OnBonusCounted();
  GameCompleteManager::Instance().CheckReward();
  level.OnQuit(true);
  // Set after the win was handled, so that everything added to it below comes from the flight of
  // the coins.
  User::Instance().Gems = 100;
  int next = 0;
  // The callback is the way on. It must wait until the coins have landed, and then come just once.
  UICtrlGameCompleteFly::ShowFlyWindow([&] { ++next; });
  EXPECT_EQ(User::Instance().Gems, 100);
  EXPECT_EQ(next, 0);
  Wait(4);
  EXPECT_EQ(User::Instance().Gems, 100 + won);
  EXPECT_EQ(next, 1);
  // With nothing left to show the callback comes at once, and the coins aren't paid a second time.
  UICtrlGameCompleteFly::ShowFlyWindow([&] { ++next; });  // they were shown
  EXPECT_EQ(next, 2);
  EXPECT_EQ(User::Instance().Gems, 100 + won);
}

TEST_F(LevelWindowsTest, MovesArriveInFiveParts) {
  BeginLevel();
  std::vector<int> seen{level.CurrentLevelLimit()};
  core::EventDispatcher::Notify(level::event::OnGettedAddFiveRevard, 12, true);
  // Looks after each step and notes only changes, so that every part appears once in the list.
  for (int i = 0; i < 100; ++i) {
    Step();
    if (level.CurrentLevelLimit() != seen.back()) seen.push_back(level.CurrentLevelLimit());
  }
  // Twelve in five parts is 2 each by whole division, and the last part takes the remainder: 2 + 2
  // + 2 + 2 + 4. From 9 moves that leads over 17 to 21.
  EXPECT_THAT(seen, ElementsAre(9, 11, 13, 15, 17, 21));
  EXPECT_EQ(level.AwardMoves, 12);
  EXPECT_EQ(TextOf("Limit_BitmapTxt"), "21");
}

TEST_F(LevelWindowsTest, GoingOnIsPaidOnceAndAnsweredOnce) {
  BeginLevel();
  std::string answers;
  // Collects the answers in order, so that one given twice or too early would show in the text.
  const auto answer = [&](bool taken) { answers += taken ? "taken " : "declined "; };

  user.Gems = 1000;
  level.Stage().OfferMoves(answer);
  Wait(0.5f);
  Click("NormalBtn");
  Wait(2);
  // Going on costs 900 of the 1000 coins and brings five moves, 9 + 5 = 14.
  EXPECT_EQ(user.Gems, 100);
  EXPECT_EQ(level.CurrentLevelLimit(), 14);
  EXPECT_EQ(answers, "taken ");

  level.Stage().OfferMoves(answer);  // and now the player is too poor
  Wait(0.5f);
  // With 100 coins left the button leads to the shop. That is no answer yet: the offer is still
  // there after the shop closes, and only closing it declines.
  Click("NormalBtn");
  EXPECT_EQ(user.Gems, 100);
  Wait(1);
  PressBack();  // out of the shop
  Wait(1);
  EXPECT_TRUE(IsShown("RewardRoot_rect"));
  Click("CloseBtn");
  EXPECT_EQ(answers, "taken declined ");
  EXPECT_FALSE(IsShown("RewardRoot_rect"));
}

TEST_F(LevelWindowsTest, GivingUpNamesWhatWouldBeLostFirst) {
  BeginLevel();
  atStake = {SaveDialogTypeEnum::LevelStreak};
  // Reads the time at the moment the failure is told, which shows that it hasn't been cleared
  // before listeners can report it.
  struct Reports {
    float seconds = 0;
    void OnFailed(std::string) { seconds = User::Instance().LevelTimesUse; }
  } reports;
  // Kept in a variable because the same listener has to be removed at the end; it points to a
  // local object that doesn't outlive the test.
  const auto onFailed = engine::On<&Reports::OnFailed>(&reports);
  core::EventDispatcher::AddListener(board::event::GameFailed, onFailed);
  user.LevelTimesUse = 42;
  UICtrlHalfWayQuit::OpenUI();
  Wait(0.5f);
  // The first click gives nothing up while something is at stake; it only brings up the text that
  // names it.
  Click("GiveUpBtn");
  EXPECT_TRUE(IsShown("SaveDialogTxt"));
  Click("GiveUpBtn");  // too soon to have been read
  EXPECT_EQ(level.State, board::CurLevelState::None);
  Wait(0.6f);
  Click("GiveUpBtn");
  EXPECT_EQ(level.State, board::CurLevelState::GiveUp);
  EXPECT_FALSE(IsShown("GiveUpBtn"));
  EXPECT_EQ(reports.seconds, 42);
  core::EventDispatcher::RemoveListener(board::event::GameFailed, onFailed);
}

TEST_F(LevelWindowsTest, WhatCountsMostIsNamed) {
  using enum SaveDialogTypeEnum;
  // What could be lost, and what the dialog names of it, in the order in which it is named.
  struct Case {
    std::set<SaveDialogTypeEnum> atStake;
    std::vector<SaveDialogTypeEnum> named;
  };
  // The order comes from the manager and not from the case: LevelStreak is named before
  // StreakWinTop. Some entries cover others, so a box of the season hides its reward, which is
  // named only when it stands alone.
  for (const Case& c : {Case{{}, {}}, Case{{LevelStreak, AbyssalQuest}, {AbyssalQuest, LevelStreak}},
                        Case{{StreakWinTop, LevelStreak}, {LevelStreak, StreakWinTop}},
                        Case{{SeasonUnlockBox, SeasonUnlockReward}, {SeasonUnlockBox}},
                        Case{{SeasonUnlockReward}, {SeasonUnlockReward}},
                        Case{{MissileRaceBoxOrDouble, MissileRaceUnlock}, {MissileRaceBoxOrDouble}},
                        Case{{CakeAdventureUnlock, MissileRaceUnlock}, {CakeAdventureUnlock}}}) {
    atStake = c.atStake;
    EXPECT_EQ(SaveDialogManager::Instance().ShouldShow(), !c.named.empty());
    std::vector<SaveDialogTypeEnum> named;
    for (const auto& entry : SaveDialogManager::Instance().SavaDialogList()) named.push_back(entry.type);
    EXPECT_EQ(named, c.named);
  }
}

TEST_F(LevelWindowsTest, WhatCantStandBesideOthersIsNamedAloneOrNotAtAll) {
  using enum SaveDialogTypeEnum;
  atStake = {AbyssalQuest, LevelStreak};
  // The streak has priority 8 and may stand beside others, the quest may not. With 9 the quest
  // comes first and is named alone; with 7 the streak comes first and the quest is left out.
  for (const auto& [quest, named] : {std::pair{9, AbyssalQuest}, std::pair{7, LevelStreak}}) {
    // Doubled braces are plain ones to the formatter, so the only gap to fill is the priority of
    // the quest.
    const std::string rows = engine::Format(R"([{{"ID": 1, "Priority": {}}},
        {{"ID": 22, "Priority": 8, "IsSupportMultiShow": true}}])",
                                            quest);
    config::LoadTable(config::GameTable::SaveDialogTableAsset,
                      config::EncodeContent("tables/SaveDialogTable.json", rows).bytes);
    ASSERT_TRUE(SaveDialogManager::Instance().ShouldShow());
    ASSERT_EQ(SaveDialogManager::Instance().SavaDialogList().size(), 1u);
    EXPECT_EQ(SaveDialogManager::Instance().SavaDialogList()[0].type, named);
  }
}

TEST_F(LevelWindowsTest, ALostLevelShowsWhatWasReached) {
  ASSERT_TRUE(level.PrepareGame(1));
  (*level.TargetDataList)[0].needCollect = 0;
  UICtrlGameFailed::OpenUI();
  // One target was set to nothing left and the other is still open, so there is one mark of each
  // kind.
  EXPECT_THAT(NodesShown("check"), 1);
  EXPECT_THAT(NodesShown("uncheck"), 1);
  EXPECT_EQ(TextOf("Consolation"), "Good try!") << "half of it is missing";
  Wait(0.5f);
  // Trying again needs a life. Without one the page stays open below the window for lives, and the
  // same button works as soon as there is a life.
  user.Lives = 0;
  Click("NormalBtn");
  EXPECT_EQ(Way(), "");
  ASSERT_TRUE(rewards::UICtrlLife::UICtrl());
  rewards::UICtrlLife::CloseUI();
  user.Lives = 1;
  Click("NormalBtn");
  EXPECT_EQ(Way(), "level");
}

// It isn't close at all, whatever is missing above the wall.
TEST_F(LevelWindowsTest, AWallBelowTheBoardIsWhatIsMissing) {
  level.SetLevel(MakeLevel(config::ParseLevel(tests::ReadContent("levels/000050.txt")), 50));
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  std::string numbers;
  // Joins the numbers of all targets on the start card, since looking up a single label would give
  // just one of them.
  for (auto* target : Find("TargetFather")->AllInChildren<UIViewTarget>())
    numbers += *target->targetNum->text + " ";
  EXPECT_EQ(numbers, "12 10 ") << "of both boards, before he plays";
  UICtrlMenuPlayBase::CloseUI();
  ASSERT_TRUE(level.PrepareGame(1));
  (*level.TargetDataList)[0].needCollect = 2;
  UICtrlAddFive::OpenUI();
  // Two are still open in the list, yet the offer shows 1, because the wall is what is missing.
  EXPECT_EQ(TextOf("targetNum"), "1");
  UICtrlAddFive::CloseUI();
  UICtrlGameFailed::OpenUI();
  EXPECT_EQ(NodesShown("uncheck"), 1);
  EXPECT_EQ(TextOf("Consolation"), "Good try!");
}

TEST_F(LevelWindowsTest, AnAdvertDoublesTheCoinsOfAWin) {
  ASSERT_TRUE(level.PrepareGame(1));
  level.CollectCoin = 40;
  level.OpenLevel = 20;  // from here on adverts are offered
  tests::AdvertFilms films;
  user.Gems = 7;
  // Is set once the page has let the player go on, and its value tells whether another advert may
  // be skipped.
  engine::Completion<bool> left;
  UICtrlGameComplete::OpenUI(left);
  Wait(1);
  EXPECT_EQ(TextOf("GetCoinMono"), "40");
  Click("ADBtn");
  Wait(3);
  EXPECT_EQ(user.Gems, 7) << "until they land at home";
  // What the film adds is parked and not yet paid out: 40 are pending, while the total of the win
  // already reads 80.
  EXPECT_EQ(rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin), 40);
  EXPECT_EQ(GameCompleteManager::Instance().TotalRewardCoinCount(), 80);
  ASSERT_TRUE(left.IsSet()) << "the way on";
  EXPECT_TRUE(left.Get().await_resume()) << "no other advert follows";
}

TEST_F(LevelWindowsTest, AFilmThatWasWatchedPaysThoughItsPageHasGone) {
  ASSERT_TRUE(level.PrepareGame(1));
  level.CollectCoin = 40;
  level.OpenLevel = 20;
  tests::AdvertFilms films;
  // Takes the page away while the film runs, so the reward can't depend on the page still being
  // there.
  films.meanwhile = [] { UICtrlGameComplete::UICtrl()->DestroyImmediately(); };
  const auto parked = [] {
    return rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin);
  };
  // The manager is shared and may hold coins of earlier tests, so only the difference is checked.
  const int before = parked();
  UICtrlGameComplete::OpenUI();
  Wait(1);
  Click("ADBtn");
  Wait(1);
  EXPECT_EQ(parked() - before, 40);
}

TEST_F(LevelWindowsTest, ACoinBuffRaisesTheCoinsOfAWinAndKeepsCount) {
  events::CoinBuffData& buff = events::CoinBuffData::Instance();
  buff.isBuffActivated = true;
  tests::AdvertFilms films;
  ASSERT_TRUE(level.PrepareGame(1));
  level.CollectCoin = 101;
  level.OpenLevel = 20;
  UICtrlGameComplete::OpenUI();
  Wait(0.5f);
  // The page first shows the plain sum and then counts up to the raised one.
  EXPECT_EQ(TextOf("GetCoinMono"), "101");
  Wait(3);
  // Half of 101 is 50.5 and is rounded up to 51, which makes 152.
  EXPECT_EQ(TextOf("GetCoinMono"), "152");
  EXPECT_EQ(buff.extraCoinsEarned, 51);
  Click("ADBtn");
  // The advert doubles the raised sum, 2 * 152 = 304, and the extra coins with it, 2 * 51 = 102.
  EXPECT_EQ(GameCompleteManager::Instance().TotalRewardCoinCount(), 304);
  EXPECT_EQ(buff.extraCoinsEarned, 102);
  buff.Clear();
}

TEST_F(LevelWindowsTest, AFirstTryIsPraisedUnlessMovesWereAdded) {
  const struct {
    int tries, offersTaken;
    // Expected only for the first try without added moves; either a second try or one accepted
    // offer is enough to lose the praise.
    bool isPraised;
  } cases[] = {{1, 0, true}, {2, 0, false}, {1, 1, false}};
  for (const auto& [tries, offersTaken, isPraised] : cases) {
    user.LevelAttemptTime = tries;
    user.CurLevelGetExtraStepCount = offersTaken;
    UICtrlLevelPass::OpenUI();
    EXPECT_EQ(IsShown("FirstPassText_obj"), isPraised) << tries << " " << offersTaken;
    UICtrlLevelPass::CloseUI();
  }
  user.CurLevelGetExtraStepCount = 0;
}

TEST_F(LevelWindowsTest, WhoSkipsTheBonusSkipsTheCheer) {
  UICtrlLevelPass::OpenUI();
  EXPECT_TRUE(IsShown("Word"));
  core::EventDispatcher::Notify(board::event::OnTapSkipComplete);
  // No step lies between the message and this check, so the word has to go at once.
  EXPECT_FALSE(IsShown("Word"));
}

}  // namespace
