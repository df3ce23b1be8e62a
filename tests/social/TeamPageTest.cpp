// A team is founded on its page: by a tap, and whatever the server makes of it.
#include "engine/input/Input.h"
#include "net/GameServer.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/UICtrlCreateTeam.h"
#include "support/TeamEvents.h"

namespace {

using social::M3UnionInfo;

struct TeamPageTest : tests::TeamEvents {
  TeamPageTest() {
    Begin(core::DateTime(2026, 3, 10, 12));
    JoinTeam("");
    user().Gems = 5000;
    social::UICtrlCreateTeam::OpenUI();
    Wait(1);
    Click("TeamName_input");
    engine::Input::Feed({.kind = engine::WindowEvent::Kind::Text, .text = "Bears"});
    Step(2);
  }
  static void Found() {
    Click("Create_btn");
    Wait(1);
  }
};

TEST_F(TeamPageTest, ATapFoundsATeamOnceTheServerAgrees) {
  server.Next("10005", "fail");
  Found();
  Settle();
  EXPECT_FALSE(M3UnionInfo::Instance().HasUnion());
  EXPECT_EQ(user().Gems, 5000);

  Found();
  ASSERT_TRUE(Comes([] { return M3UnionInfo::Instance().HasUnion(); }));
  EXPECT_EQ(M3UnionInfo::Instance().team->clan_name, "Bears");
  EXPECT_EQ(server.Rows("select name, icon from teams where name='Bears'")[0]["icon"].AsString(), "1");
  EXPECT_EQ(user().Gems, 3000);
}

TEST_F(TeamPageTest, WithoutAConnectionNothingIsPaidAndItCanBeTriedAgain) {
  net::GameServer::Instance().OnAppQuit();
  Found();
  EXPECT_FALSE(M3UnionInfo::Instance().HasUnion());
  EXPECT_EQ(user().Gems, 5000);

  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  Found();
  EXPECT_TRUE(Comes([] { return M3UnionInfo::Instance().HasUnion(); }));
}

}  // namespace
