// The duel: who leads, what a frenzy makes of a win, and what winners and losers get, once.
#include "events/teamduel/TeamDuelWindows.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/GUIItemNum.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Content.h"
#include "support/MissingPictures.h"
#include "support/TeamEvents.h"
#include "support/Topics.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;
using core::DateTime;

// Plays the duel of two teams through JackpotManager and a simulated server, after a check of the
// scene's stages alone. A win brings 15 coins, or 30 in a frenzy; TakeWay() hands out the gifts
// whose marks were passed since the last call, and the end pays the rest together with the team's
// coins. The other team isn't played but written into the server's tables. Where the server's
// knowledge decides what follows, tests first wait for the wins in Ranks().clan_score.
TEST(TeamDuelSceneTest, TheBeamTipsTowardsTheTeamThatLeads) {
  // A negative stage leans to the other team. The lead is weighed against the scores: 4 over 100
  // is still level, 6 and 19 make one stage, 21 makes two, and 15 against nothing makes two at
  // once.
  for (const auto& [own, other, stage] : std::initializer_list<std::tuple<int, int, int>>{{0, 0, 0},
                                                                                          {0, 15, -2},
                                                                                          {15, 0, 2},
                                                                                          {100, 104, 0},
                                                                                          {100, 106, -1},
                                                                                          {100, 119, -1},
                                                                                          {100, 121, -2},
                                                                                          {121, 100, 2},
                                                                                          {110, 100, 1}})
    EXPECT_EQ(JackpotManager::CalculateSceneStage(own, other), stage) << own << " : " << other;
}

struct TeamDuelTest : tests::TeamEvents {
  // As a member it is built before the constructor's body, so the topics are in place when Begin()
  // runs.
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  JackpotManager& duel = JackpotManager::Instance();

  TeamDuelTest() : TeamEvents({"JackpotPoolStageTable", "JackpotRewardTable"}) {
    Begin(DateTime(2026, 3, 19, 1));  // a Thursday on which it comes in place of the contest
    Join();
  }
  void Join() {
    ASSERT_TRUE(Comes([&] { return duel.IsJoined() && !duel.Ranks().match_id.empty(); }))
        << "state " << int(duel.State()) << ", round " << duel.Round().number << ", asked "
        << server.Asked("10142") << " times";
    Settle();
  }
  void LetOthersHave(int score) {
    const std::string round = std::to_string(duel.Round().number), coins = std::to_string(score);
    // Puts T2 into the same match as his team, then gives it one player with all of its coins. The
    // score is the whole amount, not something added.
    server.Rows("insert or replace into entrants values('clan_duel', " + round + ", '" +
                duel.Ranks().match_id + "', 'T2', null, 0, now())");
    server.Rows("insert or replace into team_scores values('clan_duel', " + round + ", 'P3', 'T2', " + coins +
                ", 1, now())");
    duel.Refresh();
    ASSERT_TRUE(Comes([&] { return duel.EnemyScore() == score; }));
  }
};

TEST_F(TeamDuelTest, AFrenzyDoublesWhatWinsBringForTenMinutes) {
  Win(duel, 3);
  // 15 a win, and none of them doubled, because the frenzy is the second gift and begins when it
  // is taken. The fourth win then brings 30 (75), and the fifth, eleven minutes later, 15 again
  // (90).
  EXPECT_EQ(duel.Total(), 45);
  EXPECT_EQ(duel.RedPointCount(), 2);
  EXPECT_EQ(duel.TakeWay().steps.size(), 2u) << "coins, and a frenzy";
  EXPECT_EQ(duel.FrenzyMultiplier(), 2);
  EXPECT_TRUE(ui::AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::JackpotBuffRewardPanel));
  Kill();
  Win(duel, 1);
  EXPECT_EQ(duel.Total(), 75);
  server.SetTime(user().AppTime.Get().AddSeconds(11 * 60));
  Win(duel, 1);
  EXPECT_EQ(duel.Total(), 90);
  EXPECT_EQ(duel.TakeWay().steps.size(), 1u) << "the others were paid";
}

TEST_F(TeamDuelTest, ItsPageShowsTheBestOfBothAndIsTheIntroduction) {
  Win(duel, 1);
  UICtrlJackpotMain::OpenUI();
  Wait(1);
  EXPECT_TRUE(IsShown("OwnBest"));
  EXPECT_FALSE(IsShown("EnemyBest"));
  LetOthersHave(40);
  Step(2);
  EXPECT_TRUE(IsShown("EnemyBest"));
  EXPECT_TRUE(JackpotData::Instance().autoPoped);
  JoinTeam("");
  Wait(1);
  EXPECT_FALSE(UICtrlJackpotMain::UICtrl()) << "of the team that he is in no more";
}

TEST_F(TeamDuelTest, WhatHasMovedBeforeHisEyesDoesNotMoveAgain) {
  Win(duel, 1);
  UICtrlJackpotMain::OpenUI();
  EXPECT_EQ(TextOf("Pot_txt"), "0") << "as he saw it last";
  Wait(6);
  LetOthersHave(40);
  Wait(1);
  // The page was open when the other team's 40 came in, so 55 counts as seen and won't be played
  // again.
  EXPECT_EQ(duel.Seen().pot, 15 + 40);
  UICtrlJackpotMain::CloseUI();
  Wait(1);
}

TEST_F(TeamDuelTest, OnANewPhoneWinsCountAsMuchAndGiftsWaitThatWereNotOpened) {
  Win(duel, 1);
  EXPECT_EQ(duel.TakeWay().steps.size(), 1u);
  Win(duel, 2);
  // The new phone learns its score from the server, so the 45 have to arrive before the change.
  ASSERT_TRUE(Comes([&] { return duel.Ranks().clan_score == 45; }));
  ChangePhone();
  Join();
  ASSERT_TRUE(Comes([&] { return duel.Total() == 45; }));
  EXPECT_EQ(duel.TakeWay().steps.size(), 1u) << "the second one";
  Win(duel, 1);
  EXPECT_EQ(duel.Total(), 45 + 30) << "in a frenzy";
}

TEST_F(TeamDuelTest, WhatWasWonOnAnotherPhoneCountsHere) {
  Win(duel, 3);
  ASSERT_TRUE(Comes([&] { return duel.Ranks().clan_score == 45; }));
  // Five wins at 15, as another phone would have sent them. The next win must add to these 75;
  // from the old 45 it would end at 60.
  server.Rows("update team_scores set score=75, level=5 where uid='P1'");
  duel.Refresh();
  ASSERT_TRUE(Comes([&] { return duel.Total() == 75; }));
  Win(duel, 1);
  EXPECT_TRUE(Comes([&] { return duel.Ranks().clan_score == 90; }));
}

TEST_F(TeamDuelTest, WhicheverPhoneIsOpenedFirstPaysForTheEnd) {
  Win(duel, 3);
  ASSERT_TRUE(Comes([&] { return duel.Ranks().clan_score == 45; }));
  EndsOnAnotherPhone(duel);
}

TEST_F(TeamDuelTest, WhoLeavesHisTeamIsOutUntilTheNextOne) {
  Win(duel, 3);
  ASSERT_TRUE(Comes([&] { return duel.Ranks().clan_score == 45; }));
  {
    const tests::MissingPictures pictures{{"hotfix_jackpot"}};
    EXPECT_TRUE(duel.HasMuchToLose());
  }
  JoinTeam("T2");
  Join();
  EXPECT_FALSE(duel.HasMuchToLose());
  Win(duel, 3);
  EXPECT_EQ(duel.Total(), 0);
  const int coins = user().Gems;
  JackpotData::Instance().groupId = int(JackpotType::Union);  // gifts go by the team's coins
  // The team's 500 coins come from P3 alone, and none of the gifts they reach is his, because he
  // played for T1 first.
  server.Rows("insert or replace into team_scores values('clan_duel', " +
              std::to_string(duel.Round().number) + ", 'P3', 'T2', 500, 40, 1)");
  duel.Refresh();
  ASSERT_TRUE(Comes([&] { return duel.TeamScore() == 500; }));
  EXPECT_EQ(duel.RedPointCount(), 0);
  EXPECT_TRUE(duel.TakeWay().steps.empty());
  EXPECT_EQ(duel.Standing().progress, 0);
  Pass(4 * 24);
  EXPECT_TRUE(Comes([&] { return !duel.IsSettling() && duel.State() != ActivityState::ON; }));
  EXPECT_EQ(user().Gems, coins);
}

TEST_F(TeamDuelTest, AllKeepTheirCoinsAndTheWinnersShareTheOthers) {
  const int gift = rewards::RewardManager::Instance().GetRewardBundle(1951).front().rewardNum;
  // Asked again, the server says that he has it, or stumbles no more.
  for (const auto& [others, won, fault] : {std::tuple{40, 45 + 40, "lost"}, {400, 45, "fail"}}) {
    Win(duel, 3);
    ASSERT_TRUE(Comes([&] { return duel.Ranks().clan_score == 45; }));
    LetOthersHave(others);
    const int coins = user().Gems;
    server.Next("10145", fault);
    Pass(4 * 24);
    ASSERT_TRUE(Comes([&] { return duel.Round().IsSettled(); }));
    Kill();
    EXPECT_EQ(user().Gems, coins + won + gift) << others;
    EXPECT_TRUE(duel.IsSettling()) << "its last page comes again";
    if (others == 400) break;
    // The round stays in settling until its last page was closed, so that comes before the next
    // Join().
    CloseLastPage(duel);
    server.SetTime(DateTime(2026, 4, 13, 1));  // the next one comes in place of the team's goal
    Join();
  }
}

TEST_F(TeamDuelTest, ItsLastPageComesWithItsPictures) {
  Win(duel, 3);
  ASSERT_TRUE(Comes([&] { return duel.Ranks().clan_score == 45; }));
  {
    // Paying doesn't wait for pictures, only the page does. The scope ends before CloseLastPage(),
    // so by then they are there again.
    const tests::MissingPictures pictures{{"hotfix_jackpot"}};  // after an update of the game
    Pass(4 * 24);
    ASSERT_TRUE(Comes([&] { return duel.Round().IsSettled(); }));
    Step(12);
    EXPECT_FALSE(UICtrlJackpotSettle::UICtrl());
  }
  CloseLastPage(duel);
}

TEST_F(TeamDuelTest, WhoLeavesAfterTheFirstGiftSeesTheOthersAtHome) {
  Win(duel, 6);
  ASSERT_EQ(duel.RedPointCount(), 3) << "the second one starts a frenzy, which has a page of its own";
  UICtrlJackpotMain::OpenUI();
  // A number on the move canvas means that the first gift is being paid, the moment at which he
  // leaves.
  ASSERT_TRUE(Comes([] {
    return rewards::RewardMoveManager::MoveCanvas()->GetInChildren<rewards::GUIItemNum>() != nullptr;
  }));
  PressBack();
  ASSERT_TRUE(LooksThroughHome<rewards::UICtrlCommonReward>());
  Wait(2);
  EXPECT_EQ(Find("RewardRoot_trans")->AllInChildren<rewards::GUIItemNum>().size(), 2u) << "of the third one";
}

// Whoever never opens the page has won less in frenzies, but has each gift.
TEST_F(TeamDuelTest, AllGiftsThatNobodyLookedAtComeWithTheEnd) {
  constexpr int kLevels = 60;
  Win(duel, kLevels);
  int gifts = 0;
  for (const JackpotManager::Step& step : duel.Steps()) {
    for (const auto& reward : rewards::RewardManager::Instance().GetRewardBundle(step.row->rewardId))
      gifts += reward.IsCoin() ? reward.rewardNum : 0;
  }
  // All gifts are in the sum above, so the test holds only if he has passed the last mark.
  ASSERT_GE(duel.Total(), duel.Steps().back().mark);
  ASSERT_TRUE(Comes([&] { return duel.Ranks().clan_score == duel.Total(); }));
  // This is the pay for a win, which he gets because nobody was given coins on the other side.
  const int coins = user().Gems, won = duel.GetIfWinSettleResult();
  Pass(4 * 24);
  ASSERT_TRUE(Comes([&] { return duel.Round().IsSettled(); }));
  Kill();  // before its last page has come
  EXPECT_EQ(user().Gems, coins + won + gifts);
}

}  // namespace
