// The boards, as the server sends them and as the phone keeps them.
#include <gtest/gtest.h>

#include <thread>

#include "app/device/Platform.h"
#include "cards/CollectCardsData.h"
#include "core/GameServices.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "events/weeklycontest/WeeklyContestData.h"
#include "home/tabs/TabNews.h"
#include "home/UICtrlTab.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/boards/UICtrlTabLeaderBoard.h"
#include "social/friends/FriendMgr.h"
#include "support/AllPages.h"
#include "support/Player.h"
#include "support/Server.h"
#include "support/Windows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace social;
using enum LeaderboardType;

// Runs the boards against a test server whose tables are filled by SQL. The player is Ann, with
// uid P1 and level 30, behind Bob with 50 and Cid with 40. A test asks for a board, lets Settle
// run the loop until the answer is in, and then reads the rows from the shared manager. The
// fixture is also the current game services, so that the network counts as present.
struct LeaderBoardTest : tests::PlayerData, tests::Windows, core::WithoutGame {
  tests::Server server;

  bool IsNetworkState() override { return true; }
  // The services point at this fixture, which is about to go.
  ~LeaderBoardTest() override { SetCurrent(nullptr); }
  LeaderBoardTest() {
    SetCurrent(this);
    app::Platform::Instance().Init();
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows(
        "insert into players(uid, name, level) values('P1', 'Ann', 30), ('P2', 'Bob', 50), ('P3', 'Cid', "
        "40)");
    user().QNServer_UserID = "P1";
    user().Token = "one";
    user().MaxLevel = 30;
    user().LeaderboardIsUnlock = true;
    // Comes last, since the login needs the user's id and a token that matches the row in
    // sessions.
    Boards().OnLogin();
  }
  static LeaderBoardManager& Boards() { return LeaderBoardManager::Instance(); }
  // The loop's steps take the answer in, and the short sleeps give the server real time to send
  // it. When nothing is on its way it returns at once, so it may be called without knowing whether
  // a request was made.
  static void Settle(LeaderboardType type) {
    while (Boards().IsWaitingFor(type)) {  // the request has its own end
      engine::Loop::RunSteps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  // The query counts from 1 to count and makes uids such as L50-1. The level is part of them, so
  // calls with different levels never make the same uid.
  void AddPlayers(int count, int level) {
    server.Rows(
        engine::Format("with recursive n(i) as (select 1 union all select i + 1 from n where i < {0}) "
                       "insert into players(uid, name, level) select 'L{1}-' || i, 'Eve', {1} from n",
                       count, level));
  }
  static std::string Names() {
    std::string names;
    // A space follows each name, the last one too, and the expected texts end the same way.
    for (const auto& player : Boards().PlayersOf(enPlayerGlobal)) names += player.user_name + " ";
    return names;
  }
};

TEST_F(LeaderBoardTest, WonLevelsLiftThePlayerUntilTheServerSaysMore) {
  ASSERT_TRUE(Boards().TryRequestData(enPlayerGlobal));
  Settle(enPlayerGlobal);
  EXPECT_EQ(Names(), "Bob Cid Ann ");
  EXPECT_EQ(Boards().OwnRank(enPlayerGlobal), 3);
  EXPECT_EQ(Boards().OwnRank(enTeamsGlobal), -1) << "in no team";

  // A tie leaves the order as it was, so level 40 changes no rank and 41 lifts Ann by one.
  user().MaxLevel = 40;  // as far as Cid, who was there before
  Boards().OnGameSuccess();
  EXPECT_EQ(Boards().TakeRankChange(), 0);
  user().MaxLevel = 41;
  Boards().OnGameSuccess();
  EXPECT_EQ(Names(), "Bob Ann Cid ");
  home::UICtrlTab::OpenUI();
  Step(2);
  EXPECT_TRUE(IsShown("LeaderBoardRankUp_obj"));
  EXPECT_FALSE(IsShown("LeaderBoardRankDown_obj"));
  Wait(3.1f);
  // Makes the tabs look for news again. The first look has taken the change of rank, so nothing is
  // left to show.
  core::EventDispatcher::Notify(home::event::OnTabNews);
  EXPECT_FALSE(IsShown("LeaderBoardRankUp_obj")) << "told once";
  ui::GUIManager::Instance().CloseAllUI();
}

// After its end endless levels bring no cups.
TEST_F(LeaderBoardTest, EndlessLevelsLiftThePlayerWhileTheirRoundRuns) {
  constexpr int kOpen = 2;
  ASSERT_TRUE(Boards().TryRequestData(enPlayerGlobal));
  Settle(enPlayerGlobal);
  user().MaxLevel = 40;  // as far as Cid
  Boards().OnGameSuccess();
  level::LevelManager::Instance().SetLevel(level::MakeLevel({}, level::INFINITE_LEVEL_OFFSET + 61));
  user().InfiniteLevelActivityState = kOpen;
  // The ended round comes first, because a lift would stay. The state says open in both rounds, so
  // only the end time can make the difference. Ann is level with Cid, and a single cup takes her
  // past him.
  for (const auto& [daysLeft, names] : {std::pair(-1, "Bob Cid Ann "), {1, "Bob Ann Cid "}}) {
    user().InfiniteLevelEndTime = user().AppTime.Get().AddDays(daysLeft);
    Boards().OnGameSuccess();
    EXPECT_EQ(Names(), names);
  }
}

TEST_F(LeaderBoardTest, AFailedAnswerLeavesWhatIsKnownAndIsNotAskedForAtOnce) {
  ASSERT_TRUE(Boards().TryRequestData(enPlayerGlobal));
  Settle(enPlayerGlobal);
  // Forgets what is in memory, so the rows that come back after the login can only be those stored
  // on the phone.
  Restart();
  Boards().OnLogin();
  EXPECT_TRUE(engine::Loop::RunUntil([] { return Names() == "Bob Cid Ann "; }, 10'000'000))
      << "kept on the phone";

  server.Next("/game/rank/user", "fail");
  ASSERT_TRUE(Boards().TryRequestData(enPlayerGlobal));
  Settle(enPlayerGlobal);
  EXPECT_EQ(Names(), "Bob Cid Ann ");
  // The failure counts as an attempt: the next request has to wait, though no newer rows came.
  EXPECT_FALSE(Boards().TryRequestData(enPlayerGlobal));
}

TEST_F(LeaderBoardTest, TheServerIsAskedOnceAfterTheStartAndThenByWhoLooks) {
  for (int visit = 0; visit < 2; ++visit) {
    Boards().OnBackToMain();
    Settle(enPlayerGlobal);
    EXPECT_EQ(server.Asked("/game/rank/user"), 1);
    // Lifts the wait between requests. The second visit home still doesn't ask, and after the loop
    // this lets the page's own request through.
    Boards().AskAnew();  // five minutes have passed
  }
  home::TabPage& page = *UICtrlTabLeaderBoard::OpenUI();
  Step(2);
  EXPECT_FALSE(Boards().IsWaitingFor(enPlayerGlobal)) << "it is only made";
  page.OnJump2Page();
  EXPECT_TRUE(Boards().IsWaitingFor(enPlayerGlobal));
  // Takes the answer in before the windows close, so that it doesn't arrive in another test.
  Settle(enPlayerGlobal);
  ui::GUIManager::Instance().CloseAllUI();
}

// The rows of the last time are there at once; newer ones come while he scrolls through them.
TEST_F(LeaderBoardTest, AnAnswerLeavesWhoeverScrollsWhereHeIs) {
  AddPlayers(60, 50);
  ASSERT_TRUE(Boards().TryRequestData(enPlayerGlobal));
  Settle(enPlayerGlobal);
  Restart();
  Boards().OnLogin();
  ASSERT_TRUE(
      engine::Loop::RunUntil([] { return Boards().PlayersOf(enPlayerGlobal).size() > 60; }, 10'000'000));
  // These are known to the server alone. The page opens with the 63 stored rows, and the new ones
  // come with the answer to its visit.
  AddPlayers(500, 60);
  const UICtrlTabLeaderBoard& page = *UICtrlTabLeaderBoard::OpenUI();
  Step(2);
  ui::RankedList& list = *page.View()->Lists[size_t(enPlayerGlobal)];
  EXPECT_TRUE(list.IsItemInViewport(list.OwnIndex()));
  static_cast<home::TabPage&>(*UICtrlTabLeaderBoard::UICtrl()).OnJump2Page();
  // Leaves the own row, which the list shows on opening, before the answer arrives. An update that
  // went back to it would be noticed below.
  list.JumpToIndex(0);
  Settle(enPlayerGlobal);
  Step(2);
  // At least 560 others now stand above Ann, 500 with level 60 and 60 with level 50, so this shows
  // that the new rows have arrived while the list still begins with its first.
  EXPECT_GT(list.OwnIndex(), 500);
  EXPECT_EQ(list.Items().front()->Index, 0);
  ui::GUIManager::Instance().CloseAllUI();
}

TEST_F(LeaderBoardTest, WhoClimbsStaysHimselfWhileNewerRowsCome) {
  AddPlayers(40, 35);
  ASSERT_TRUE(Boards().TryRequestData(enPlayerGlobal));
  Settle(enPlayerGlobal);
  const UICtrlTabLeaderBoard& page = *UICtrlTabLeaderBoard::OpenUI();
  home::TabPage& visit = *UICtrlTabLeaderBoard::UICtrl();
  Step(2);
  visit.OnJump2Page();
  // Lifts the own row as a won level does and then tells the page that rows have come, as after an
  // answer, without asking the server.
  const auto win = [](int level) {
    user().MaxLevel = level;
    Boards().OnGameSuccess();
    core::EventDispatcher::Notify(social::event::OnLeaderboardSeverDataReady, enPlayerGlobal);
  };
  // Level 36 passes the forty players with 35, which gives the list a way to climb on the next
  // visit.
  win(36);
  visit.OnJump2Page();
  const ui::RankedList& list = *page.View()->Lists[size_t(enPlayerGlobal)];
  ASSERT_TRUE(list.IsClimbing());
  win(90);  // others stand in his place now
  auto* own = dynamic_cast<UICtrlLeaderBoardPlayersCell*>(list.RankAnim->FloatItem());
  // The item that floats upwards must keep the look of the own row in every step, though the rows
  // below it have changed. The limit of steps ends a climb that would never finish.
  for (int i = 0; i < 3000 && list.IsClimbing(); ++i) {
    ASSERT_TRUE(own->View()->Row->SelfGround->IsActive());
    Step();
  }
  Step(2);
  EXPECT_EQ(list.OwnIndex(), 0);
  ui::GUIManager::Instance().CloseAllUI();
}

TEST_F(LeaderBoardTest, WhoAsksBeforeHisEyesIsNoNewsAnyMore) {
  constexpr int kFriends = 2, kFindFriends = 1;
  const UICtrlTabLeaderBoard& page = *UICtrlTabLeaderBoard::OpenUI();
  home::TabPage& visit = *UICtrlTabLeaderBoard::UICtrl();
  // Raises the flag and tells of it. A page that shows the requests at that moment takes the flag
  // down again before the call returns, so the result says whether it is still news.
  const auto ask = [] {
    user().IsReadNewFriendAddRequest = true;  // some aren't read
    core::EventDispatcher::Notify(social::event::OnFriendAddRequestChanged);
    return FriendMgr::Instance().HasNewAddRequest();
  };
  Step(2);
  visit.OnJump2Page();
  EXPECT_TRUE(ask()) << "he looks at another list";
  page.View()->TabGroupCtrl->SwitchTab(kFriends);
  page.View()->FriendSwitch->SwitchTab(kFindFriends);
  EXPECT_FALSE(ask());
  EXPECT_FALSE(IsShown("AddRedPointObj"));
  // The same tabs stay selected, but nobody looks at them any more, so a request is news again.
  visit.OnLeavePage();
  EXPECT_TRUE(ask());
  ui::GUIManager::Instance().CloseAllUI();
}

// Those of events and of who may be a friend open later than their page.
struct BoardsAtHomeTest : tests::AllPages {};

TEST_F(BoardsAtHomeTest, ASwipeAcrossEachListTurnsThePage) {
  GoHome();
  player::User::Instance().FixAppTime(core::DateTime(2026, 3, 18, 12));
  ASSERT_TRUE(Comes([] { return EventBoards::All()[int(EventTab::WeeklyContest)].IsOpen(); }));
  home::UICtrlTab& home = *home::UICtrlTab::UICtrl();
  home.Jump2PageDirectly(home::EnTabTag::enLeaderBoard);
  tests::Windows::Wait(1);
  const UIViewTabLeaderBoard& page = *home.View()->GetNode().GetInChildren<UIViewTabLeaderBoard>(true);
  constexpr int kFriends = 2, kContest = 3;
  for (const int tab : {kFriends, kContest}) {
    page.TabGroupCtrl->SwitchTab(tab);
    if (tab == kFriends) page.FriendSwitch->SwitchTab(1);
    tests::Windows::Wait(1);
    const auto lists = page.GetNode().AllInChildren<ui::GUIScrollRect>();
    // Without any list the loop below would check nothing and pass.
    EXPECT_FALSE(lists.empty()) << tab;
    // A list hands a sideways drag on to its parent; without one the swipe would end in the list.
    for (const ui::GUIScrollRect* list : lists) EXPECT_TRUE(list->Parent) << tab << list->GetNode().Name();
  }
}

TEST_F(BoardsAtHomeTest, WhoOnlyPassesByHasntSeenTheContest) {
  constexpr int kContest = 3;
  GoHome();
  player::User::Instance().FixAppTime(core::DateTime(2026, 3, 18, 12));
  const EventBoard& contest = EventBoards::All()[int(EventTab::WeeklyContest)];
  ASSERT_TRUE(Comes([&] { return contest.IsOpen(); }));
  home::UICtrlTab& home = *home::UICtrlTab::UICtrl();
  home.Jump2PageDirectly(home::EnTabTag::enLeaderBoard);
  // Leaves the contest's tab selected on the page, so that later only the player's whereabouts
  // decide whether he sees it.
  home.View()->GetNode().GetInChildren<UIViewTabLeaderBoard>(true)->TabGroupCtrl->SwitchTab(kContest);
  tests::Windows::Wait(3);
  home.Jump2PageDirectly(home::EnTabTag::enHome);
  // Set only after he has gone home, because the visit above would have cleared it.
  events::WeeklyContestData::Instance().showRedTip = true;
  for (const auto& [page, isNews] :
       {std::pair(home::EnTabTag::enAreas, true), {home::EnTabTag::enLeaderBoard, false}}) {
    home.Jump2PageIndirectly(page);
    tests::Windows::Wait(2);
    EXPECT_EQ(contest.HasNews(), isNews);
  }
}

TEST_F(BoardsAtHomeTest, HomeLeadsToANewContestOnce) {
  BeginAnew();
  player::User::Instance().FixAppTime(core::DateTime(2026, 3, 18, 12));
  const EventBoard& contest = EventBoards::All()[int(EventTab::WeeklyContest)];
  cards::CollectCardsData::Instance().CollectionStartGuideShow = true;  // the album's comes first
  ASSERT_TRUE(Comes([&] { return contest.NeedsGuide(); }));
  auto& pops = ui::AutoPopUIManager::Instance();
  // Asks home to look for news first, since that is when the guide is put into the queue.
  const auto isLed = [&] {
    core::EventDispatcher::Notify(home::event::OnTabNews);
    return pops.HasPop(ui::UIPopDefinitionEnum::GUIDE_WEEKLY_CONTEST_ICON);
  };
  EXPECT_TRUE(isLed());
  // Removes the guide queued by the first look, so that the second answer shows only whether it
  // was queued again.
  pops.CancelUI(ui::UIPopDefinitionEnum::GUIDE_WEEKLY_CONTEST_ICON);
  // The first step of the hint is the way from home. With it reached home stops leading there,
  // while the rest of the guide is still to come.
  contest.Hint()->Reach(1);
  EXPECT_FALSE(isLed());
  EXPECT_TRUE(contest.NeedsGuide()) << "its rules are still explained there";
}

}  // namespace
