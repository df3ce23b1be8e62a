// The nest with others: whoever joins has one place, whatever becomes of the server's answers.
#include "net/socket/M3Network.h"
#include "support/NestPlayer.h"
#include "support/Phone.h"
#include "support/TeamEvents.h"

namespace {

using namespace events;
using core::DateTime;

// Plays the nest against a test server whose answers can fail, get lost or never come, and
// compares the player's record with the server's tables. A place appears when the server's groups
// arrive, not when a partner is accepted, so the cases wait with HavePlaces. Bob exists as rows
// alone: BobAsks writes his invitation, and AskForPlayers fetches it. Open has to come before any
// partner, and Settle lets requests under way come to an end.
struct DragonNestServerTest : tests::TeamEvents {
  tests::Phone phone;
  DragonNestMgr& nest = DragonNestMgr::Instance();
  DragonNestData& data = DragonNestData::Instance();
  M3DragonMgr& partners = M3DragonMgr::Instance();

  DragonNestServerTest() {
    // A shorter wait for answers keeps the silent cases quick. The limits are shared by the whole
    // process; m_limits has copied them before this body runs, and the destructor puts them back.
    net::M3Network::Limits.answer = 2;
    tests::LoadNestTables();
  }
  ~DragonNestServerTest() override { net::M3Network::Limits = m_limits; }
  // A failed ASSERT_TRUE leaves Open alone, and the case goes on.
  void Open() {
    Begin(DateTime(2026, 4, 7, 9));
    user().MaxLevel = 60;
    Check();
    ASSERT_TRUE(nest.IsRunning());
  }
  bool HavePlaces(int count) {
    return Comes([&] { return data.SlotInfos.Count() == count; });
  }
  // Throws if no robot is on display.
  std::string NextRobot() { return nest.Robots().GetDisplayRobotList().at(0)->basicInfo->userId; }
  // On the server, by Bob.
  void BobAsks() {
    // The round is taken from nests, so a place must be there already: with an empty table
    // max(round) is null. Hence the cases wait for their first place before Bob asks.
    server.Rows(
        "insert into nest_invitations select round, 'P2', 'P1', 0, 1 from (select max(round) round from "
        "nests)");
  }

 private:
  const net::Waits m_limits = net::M3Network::Limits;
};

TEST_F(DragonNestServerTest, ASimulatedPartnerHasHisPlaceOnceTheServerKnows) {
  Open();
  int places = 0;
  for (const char* fault : {"silent", "lost", "fail"}) {
    // The fault hits the next request that AcceptRobot sends. The call still returns true, but no
    // place is given until the groups are fetched.
    server.Next("10131", fault);
    ASSERT_TRUE(partners.AcceptRobot(NextRobot()));
    EXPECT_EQ(data.SlotInfos.Count(), places) << fault;
    EXPECT_TRUE(Comes([&] { return server.Asked("10131") > 0; }));
    Win(nest, 1);  // asks for the groups
    EXPECT_TRUE(HavePlaces(++places)) << fault;
    // Clears the count of requests too, so that Asked speaks of the next fault and not of this
    // one.
    server.Forget();
  }
  Kill();
  Settle();
  EXPECT_EQ(data.SlotInfos.Count(), 3);
  // One row for each place: neither the faults nor the restart have entered a partner twice.
  EXPECT_EQ(server.Rows("select * from nests").size(), 3u);
}

TEST_F(DragonNestServerTest, AServerThatWakesUpLateIsHeard) {
  // The first three answers fail, and each round below gives the client another occasion to ask.
  server.Next("10027", "fail", {{"times", 3}});
  Open();
  ASSERT_TRUE(partners.AcceptRobot(NextRobot()));
  for (int i = 0; i < 3; ++i) {
    Settle();
    Win(nest, 1);
  }
  EXPECT_TRUE(HavePlaces(1));
}

TEST_F(DragonNestServerTest, TwoPlayersSeeEachOthersPoints) {
  Open();
  ASSERT_TRUE(partners.AcceptRobot(NextRobot()));
  ASSERT_TRUE(HavePlaces(1));
  BobAsks();
  partners.AskForPlayers();
  ASSERT_TRUE(Comes([&] { return partners.GetInviteList().size() == 1; }));
  EXPECT_TRUE(partners.ReplyInviteRequset("P2", true));
  ASSERT_TRUE(HavePlaces(2));
  const DragonSlotInfo& slot = *data.GetSlotInfoByUserId("P2");
  EXPECT_EQ(slot.GetPlayerData().user_name, "Bob");

  // The report of the spin is lost, and the next win has to bring the 30 points to the server
  // after all.
  server.Next("10135", "fail");
  nest.Spin(slot.SlotID, 1);
  Settle();
  Win(nest, 1);  // what wasn't heard is told again
  EXPECT_TRUE(
      Comes([&] { return server.Rows("select 1 from nests where uid='P1' and points=30").size() == 1; }));
  server.Rows("update nests set points=70 where uid='P2'");
  Win(nest, 1);
  EXPECT_TRUE(Comes([&] { return slot.GetInviteScore() == 70; }));
  // A lower number from the server is older news: the partner's 70 points must not fall to 10.
  server.Rows("update nests set points=10 where uid='P2'");
  Win(nest, 1);
  Settle();
  EXPECT_EQ(slot.GetInviteScore(), 70);
}

TEST_F(DragonNestServerTest, WhoWasntHeardMayTryAgainAndWhoWasLateMayNot) {
  Open();
  ASSERT_TRUE(partners.AcceptRobot(NextRobot()));
  ASSERT_TRUE(HavePlaces(1));
  server.Next("10130", "fail");
  ASSERT_TRUE(partners.InviteUserRequest("P2"));
  // The mark is set as soon as the request goes out, and a failure takes it away again.
  EXPECT_TRUE(partners.IsUserAlreadySendInvite("P2"));
  EXPECT_TRUE(Comes([&] { return !partners.IsUserAlreadySendInvite("P2"); }));

  social::M3ChatInfo call;
  call.user_id = "P2", call.request_id = "help-1";
  // While the request is open the call can't be joined twice. After the failure it can, but once
  // the server has answered that it is gone, it stays closed.
  server.Next("10020", "fail");
  partners.Join(call);
  EXPECT_FALSE(partners.CanJoin(call));
  EXPECT_TRUE(Comes([&] { return partners.CanJoin(call); }));
  partners.Join(call);  // it is gone
  Settle();
  EXPECT_FALSE(partners.CanJoin(call));

  BobAsks();
  // Three rows fill all of Bob's places, so the server can't grant what the player agrees to next.
  for (const std::string place : {"1", "2", "3"})
    server.Rows("insert into nests(round, uid, partner, place, id, role, time) select max(round), 'P2', 'X" +
                place + "', " + place + ", 'X', 0, 1 from nests");
  partners.AskForPlayers();
  ASSERT_TRUE(Comes([&] { return partners.GetInviteList().size() == 1; }));
  ASSERT_TRUE(partners.ReplyInviteRequset("P2", true));
  EXPECT_TRUE(Comes([&] { return server.Rows("select 1 from nest_invitations where is_open").empty(); }))
      << "his nest is full: the invitation ends";
  EXPECT_EQ(data.SlotInfos.Count(), 1);
}

// The parameter tells whether the server fails for a while after the end of the nest.
struct DragonNestLastDayTest : DragonNestServerTest, testing::WithParamInterface<bool> {};

// Also where the first answer after the end is none.
TEST_P(DragonNestLastDayTest, WhatAPartnerDidIsPaidToBoth) {
  Open();
  ASSERT_TRUE(partners.AcceptRobot(NextRobot()));
  ASSERT_TRUE(HavePlaces(1));
  BobAsks();
  partners.AskForPlayers();
  ASSERT_TRUE(Comes([&] { return partners.GetInviteList().size() == 1; }));
  partners.ReplyInviteRequset("P2", true);
  ASSERT_TRUE(HavePlaces(2));
  // More than the boss needs, and known to the server alone: the client hasn't asked again before
  // the nest ends.
  server.Rows("update nests set points=100000 where uid='P2'");
  Pass(7 * 24);
  Kill();
  if (GetParam()) {
    server.Next("*", "fail", {{"each", true}});
    Check();
    // However often it looks, the nest may not close its books while no answer has come.
    for (int second = 0; second < 20; ++second) Settle(), Check();
    ASSERT_TRUE(nest.IsSettling()) << "it waits for them";
    server.Forget();
    partners.AskForPlayers();  // as with each connection
  }
  // Goes through whatever windows come, by their button or by the back key, until the activity is
  // off.
  EXPECT_TRUE(Comes([&] {
    Wait(3);  // its button comes last
    if (IsShown("NormalBtn")) {
      Click("NormalBtn");
    } else {
      PressBack();
    }
    Check();
    return nest.State() == activities::ActivityState::OFF;
  }));
  // All three stages of Bob's boss are paid to the player, though the points reached him after the
  // end.
  EXPECT_EQ(data.GetSlotInfoByUserId("P2")->GetStageRewards.Count(), 3);
}

INSTANTIATE_TEST_SUITE_P(WithAndWithoutAFault, DragonNestLastDayTest, testing::Bool());

}  // namespace
