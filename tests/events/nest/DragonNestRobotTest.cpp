// Simulated partners: who they are, how they live with and without the player, and that none does the player's part.
#include <set>

#include "app/AppEvents.h"
#include "events/nest/UICtrlDragonNestWheel.h"
#include "support/NestPlayer.h"

namespace {

using namespace events;
using enum DragonNestRobotType;

// Lets simulated partners join and follows their points while Pass moves the clock. A Tiered robot
// plays by time, whether or not the player is there; a Shadow robot lives on the tokens the player
// spends, with a little credit. Most cases join the robots first, pick one by its kind with
// Partner and then change or read its record directly. StartAnew stands for a restart, after which
// the record alone must carry the partners on.
struct DragonNestRobotTest : tests::NestPlayer {
  // The first joined robot of this kind, as a reference into the live data, so that changes reach
  // the nest. It throws if nobody of the kind has joined, so JoinRobots comes first.
  DragonNestPlayerData& Partner(DragonNestRobotType type) {
    for (const auto& robot : nest.Robots().GetJoinedRobots())
      if (robot->robotType == int(type)) return *robot;
    throw std::runtime_error("there is none");
  }
  void PassHours(int hours) { Pass(hours * 3600); }
  // Half of the boss is the most a partner may do: of 600 points, 300. The robot must have a
  // place, for the boss is found through its slot.
  int Share(const DragonNestPlayerData& robot) {
    return data.GetSlotInfoByUserId(robot.basicInfo->userId)->Boss()->Hp / 2;
  }
};

TEST_F(DragonNestRobotTest, ThreeOfTwoKindsMayJoin) {
  std::set<std::string> ids;
  // The set drops repeated ids, so its size tells how many different robots there are.
  for (const auto& robot : data.PlayerDatas.List()) ids.insert(robot->basicInfo->userId);
  EXPECT_EQ(ids.size(), 6u);
  const size_t shown = nest.Robots().GetDisplayRobotList().size();
  EXPECT_TRUE(shown >= 3 && shown <= 6) << shown;
  const std::string refused = nest.Robots().GetDisplayRobotList()[0]->basicInfo->userId;
  EXPECT_TRUE(nest.Robots().RejectInvitation(refused));
  // A refusal counts once, and whoever was refused can't be accepted afterwards.
  EXPECT_FALSE(nest.Robots().RejectInvitation(refused));
  EXPECT_FALSE(nest.Robots().AcceptInvitation(refused));
  JoinRobots();
  EXPECT_EQ(data.SlotInfos.Count(), 3);
  const DragonNestRobots joined = nest.Robots().GetJoinedRobots();
  ASSERT_EQ(joined.size(), 3u) << "there is no fourth place";
  EXPECT_NE(joined[0]->robotType, joined[1]->robotType);
  StartAnew();
  // An empty manager replaces the old one, so the three partners must be found again from the
  // record and not from memory.
  nest.Robots() = {};
  EXPECT_EQ(nest.Robots().GetJoinedRobots().size(), 3u);
  EXPECT_FALSE(nest.Robots().GetDisplayRobotList().empty()) << "others still ask after a restart";
}

TEST_F(DragonNestRobotTest, HoweverManyAreRefusedEachPlaceFindsAPartner) {
  // Twelve refusals are twice the six robots of the list, so it has to be filled again and again.
  // The first entry is read each time and must exist.
  for (int refusal = 0; refusal < 12; ++refusal) {
    const std::string refused = nest.Robots().GetDisplayRobotList()[0]->basicInfo->userId;
    EXPECT_TRUE(nest.Robots().RejectInvitation(refused));
    EXPECT_FALSE(nest.Robots().AcceptInvitation(refused)) << "not at once";
  }
  JoinRobots();
  EXPECT_EQ(data.SlotInfos.Count(), 3);
}

TEST_F(DragonNestRobotTest, APartnerWhomOnlyTheServerKnowsPlaysOn) {
  auto group = std::make_shared<DragonNestGroupsData>();
  group->invite_user_id = "DRAGON_ROBOT_of_old";
  group->boss_id = 1;
  group->role = int(DragonRole::Robot);
  // The same answer comes twice and must still give one partner, though his id was never on the
  // list.
  for (int i = 0; i < 2; ++i) nest.OnGetAllGroupsInfo({group});
  ASSERT_EQ(nest.Robots().GetJoinedRobots().size(), 1u);
  PassHours(24);
  EXPECT_GT(data.SlotInfos[0].GetInviteScore(), 0);
}

TEST_F(DragonNestRobotTest, OneGoesHisOwnWayWhetherOrNotThePlayerIsThere) {
  JoinRobots();
  // No time has passed yet, so the robot may not have any points.
  Pass(0);
  EXPECT_EQ(Partner(Tiered).totalScore, 0);
  PassHours(24);
  const int day = Partner(Tiered).totalScore;
  EXPECT_GT(day, 0);
  StartAnew();
  PassHours(96);
  // Fetched again, since the reference from before the restart need not hold.
  DragonNestPlayerData& robot = Partner(Tiered);
  EXPECT_GT(robot.totalScore, day) << "four days away";
  EXPECT_LE(robot.totalScore, Share(robot));
  // He may not have spent more than the timetable has released to him, however long the player was
  // away.
  EXPECT_LE(robot.totalChangedScore, robot.TierReleaseCoinMax);
}

// Else each minute would go to the cloud, and his other phone take it.
TEST_F(DragonNestRobotTest, WhileNobodyPlaysTheRecordStaysTheSame) {
  JoinRobots();
  Check();
  // The whole record as the cloud would get it, so a change in any field that is sent shows up as
  // different bytes.
  const auto record = [this] {
    std::string bytes;
    data.Encode(bytes, storage::Form::Cloud);
    return bytes;
  };
  const std::string before = record();
  for (int minute = 0; minute < 10; ++minute) Pass(60);
  EXPECT_EQ(record(), before);
  // Losing the focus is the moment when the minutes played are written down.
  core::EventDispatcher::Notify(app::event::OnApplicationFocus, false);
  EXPECT_NE(record(), before) << "he leaves: the minutes count as spent here";
}

TEST_F(DragonNestRobotTest, OneLivesOnWhatThePlayerSpends) {
  JoinRobots();
  Pass(700);
  DragonNestPlayerData& robot = Partner(Shadow);
  const int credit = robot.totalChangedScore;
  // The debt is kept at a hundred for each point of credit: 3 points make 300.
  EXPECT_EQ(robot.RemainAdvanceRepayment, 100 * credit) << "he has begun on credit";
  // Spent one by one. Afterwards the debt is gone, and the robot keeps his part less the credit:
  // with a coefficient of 0.5 and a credit of 3, 20 * 0.5 - 3 = 7.
  for (int coins = 0; coins < 20; ++coins) nest.Robots().OnPlayerConsumedCoins(1);
  EXPECT_EQ(robot.RemainAdvanceRepayment, 0);
  EXPECT_NEAR(robot.CoinNum, 20 * robot.difficultyCoefficient - credit, 0.1f);
  PassHours(1);
  EXPECT_GT(robot.totalChangedScore, credit);
  EXPECT_LT(robot.CoinNum, 2);

  // Cap and points are cleared each day, so that nothing but the credit holds him back. The target
  // goes 1, 2, 2.
  for (int day = 1; day <= 3; ++day) {  // the player stays away
    robot.isScoreCapped = false;
    robot.totalScore = 0;
    PassHours(25);
    EXPECT_EQ(robot.targetScore, std::min(day, 2)) << "credit, but not for ever";
  }
}

// What he has done since the player was here last is only counted as the wheel is to turn.
TEST_F(DragonNestRobotTest, OneWhoHasBeatenTheBossMeanwhileCostsThePlayerNoTokens) {
  constexpr int kTokens = 50;
  JoinRobots();
  Check();
  DragonNestPlayerData& robot = Partner(Tiered);
  DragonSlotInfo& slot = *data.GetSlotInfoByUserId(robot.basicInfo->userId);
  data.GuideStep = DragonNestMgr::GUIDE_STEP_STOP_AUTO;
  // Five points short of the end, so that the partner can finish the boss with his next move.
  data.AddMyScore(slot.SlotID, slot.Boss()->Hp - 5);
  // Coins in hand and a time long past make him due to play at the next count.
  robot.TierReleaseCoinMax = robot.CoinNum = 100;
  robot.scheduledUpdateTime = 0;
  UICtrlDragonNestWheel::OpenUI(slot.SlotID);
  Wait(2);
  Pass(60);
  // His minute has gone by, but nothing was counted yet: the click has to do it, and before it
  // takes any tokens.
  ASSERT_FALSE(slot.IsCompleteBoss());
  data.CoinNum = kTokens;
  Click("SpinBtn");
  EXPECT_TRUE(slot.IsCompleteBoss());
  EXPECT_EQ(data.CoinNum, kTokens);
  Wait(20);
  EXPECT_EQ(slot.GetStageRewards.Count(), 3) << "he sees the boss fall, and has its gifts";
}

TEST_F(DragonNestRobotTest, ASettingThatMakesNoSenseLeavesTheUsualOne) {
  // Broken text, an entry for another kind and a word in place of a number must all leave the
  // built-in values.
  for (const char* setting : {"", "{", R"({"9":{"difficulty":5}})", R"({"1":{"difficulty":"much"}})"}) {
    data.RobotConfig = setting;
    EXPECT_EQ(DragonNestRobotConfig::Of(Tiered).FirstCount, 2) << setting;
  }
  // Key 1 is the Tiered kind. The other kind is missing from this setting and so doesn't join.
  data.RobotConfig = R"({"1":{"max_count":1,"difficulty":0.5,"first_count":3}})";
  EXPECT_EQ(DragonNestRobotConfig::Of(Tiered).Difficulty, 0.5f);
  JoinRobots();
  for (const auto& robot : nest.Robots().GetJoinedRobots()) EXPECT_EQ(robot->robotType, int(Tiered));
}

}  // namespace
