// What the tabs tell of their pages.
#include "home/tabs/TabNews.h"

#include "home/tabs/TabSigns.h"
#include "home/UICtrlTab.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace {

using home::EnTabTag;
using home::TabSign;
using Sign = home::TabSign::Kind;

// A source of news whose answers the tests set by hand. A change of rank is handed out once and is
// zero from then on.
struct News : home::TabNews {
  // The 60 still to wait keep the green sign away until a case sets them to 0.
  Team team{.IsOpen = true, .IsMember = true, .RequestRemainTime = 60};
  Ranks ranks;
  int rankChange = 0;
  Team GetTeam() override { return team; }
  Ranks GetRanks() override { return ranks; }
  int TakeRankChange() override { return std::exchange(rankChange, 0); }
};

struct TabNewsTest : tests::Windows, tests::PlayerData {
  News news;
  TabNewsTest() { home::TabNews::SetCurrent(&news); }
  ~TabNewsTest() override {
    // An open tab page may still ask for news, so the windows go before their source does.
    ui::GUIManager::Instance().CloseAllUI();
    home::TabNews::SetCurrent(nullptr);
  }
};

TEST_F(TabNewsTest, WhatThePlayerCanTakeFromTheTeamComesFirst) {
  const home::TabNews::Team member = news.team;
  // Each case starts from the same untouched team, so no change is carried into the next one.
  const auto with = [&](auto change) {
    news.team = member;
    change(news.team);
    return home::SignOf(EnTabTag::enTeam);
  };
  using Team = home::TabNews::Team;
  EXPECT_EQ(with([](Team&) {}), TabSign());
  // Lives to give and new messages are added up: 2 + 3 = 5.
  EXPECT_EQ(with([](Team& team) { team.HelpLiveCount = 2, team.NewChatMessageCount = 3; }),
            (TabSign{Sign::Red, 5}));
  // A request that can be made again outranks the two lives to give. With 11 free lives, in the
  // next case, it no longer does, and the red 2 is back; the 11 aren't counted in.
  EXPECT_EQ(with([](Team& team) { team.HelpLiveCount = 2, team.RequestRemainTime = 0; }),
            (TabSign{Sign::Green, 1}));
  EXPECT_EQ(
      with([](Team& team) { team.HelpLiveCount = 2, team.RequestRemainTime = 0, team.FreeLifeCount = 11; }),
      (TabSign{Sign::Red, 2}));
  EXPECT_EQ(with([](Team& team) { team.IsMember = false, team.HelpLiveCount = 2; }), TabSign{Sign::Warning});
  EXPECT_EQ(with([](Team& team) { team.IsOpen = team.IsMember = false; }), TabSign());
}

TEST_F(TabNewsTest, AChangedRankIsToldOnce) {
  news.rankChange = -1;
  home::UICtrlTab::OpenUI();
  Step(2);
  EXPECT_TRUE(IsShown("LeaderBoardRankDown_obj"));
  EXPECT_FALSE(IsShown("LeaderBoardRankUp_obj"));
  // The arrow is gone after about three seconds.
  Wait(3.1f);
  EXPECT_FALSE(IsShown("LeaderBoardRankDown_obj"));
  news.ranks.NeedShowRedPoint = true;
  // The page asks again on this event, without a step in between. The change was already taken, so
  // the arrow stays away and the red point shows.
  app::EventDispatcher::Notify(home::event::OnTabNews);
  EXPECT_FALSE(IsShown("LeaderBoardRankDown_obj"));
  EXPECT_TRUE(IsShown("RedPoint_obj"));
}

}  // namespace
