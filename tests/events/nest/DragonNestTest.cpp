// The nest: what its wheel deals, what a spin leaves behind, and that each gift comes once, however the run ends.
#include <map>

#include "events/nest/DragonNestWindows.h"
#include "support/MissingPictures.h"
#include "support/NestPlayer.h"

namespace {

using namespace events;
using config::GameTable::DragonNestWheelSlotWeightTableAsset;
using core::DateTime;
using enum DragonNestWheelSlotType;

// Plays the nest event on a test player, partly through its model and partly through its windows.
// A test puts known results into the pool or hands in partners' groups, spins or adds points, and
// then reads back tokens, places and gems. StartAnew stands between steps wherever something has
// to outlive a restart. The tests about the end move the clock past the event and keep checking
// until it is off and its gifts are paid.
struct DragonNestTest : tests::NestPlayer {
  // As if it had just been refilled with these.
  void Deal(std::vector<DragonNestWheelSlotType> results) {
    // Emptied first, so the next spins take exactly these, from the front.
    data.LowResultPool.Clear();
    for (const auto result : results) data.LowResultPool.Add(int(result));
    data.PersonalEventLoop = 2;  // the first run begins with fixed ones
    data.LastSpinResult = 0;
  }
  // The progress is the partner's share of the points. It comes back as the slot's invite score,
  // which ends at the Hp of the boss.
  static std::shared_ptr<DragonNestGroupsData> Group(const char* partner, int boss, int progress = 0) {
    auto group = std::make_shared<DragonNestGroupsData>();
    group->invite_user_id = partner;
    group->boss_id = boss;
    group->progress = progress;
    return group;
  }
  // These are the player's gems, in which gifts are paid. The tokens a spin costs are
  // data.CoinNum.
  int Coins() { return user().Gems; }
};

TEST_F(DragonNestTest, TheWheelDealsWhatItsTableSays) {
  for (const int tokens : {1, 10, 50}) {
    // Several rows may share a type, so their counts are summed. Rows with a count of zero are
    // left out, as an entry of zero would make the maps differ.
    std::map<int, int> expected, dealt;
    for (const auto& row : DragonNestWheelSlotWeightTableAsset.GetGroupList(1))
      if (const int count = tokens == 1 ? row.LowLvCount : tokens == 10 ? row.MidLvCount : row.HighLvCount)
        expected[row.Type] += count;
    DragonNestPlayerData owner;
    DragonNestWheel::SetProbabilityPool(PoolsOf(owner), tokens);
    auto& pool = tokens == 1    ? owner.LowResultPool
                 : tokens == 10 ? owner.MidResultPool
                                : owner.HighResultPool;
    for (int result : pool.List()) ++dealt[result];
    EXPECT_EQ(dealt, expected) << tokens;
  }
}

// A fresh start shows no start window to a player who has already been inside. On 11 April,
// shortly before the end, the same start does show it.
TEST_F(DragonNestTest, WhoHasFoundItHimselfIsRemindedNearItsEndToo) {
  user().MaxLevel = nest.OpenLevel();
  data.NewUserInfo->IsEnterMainPanel = true;
  StartAnew();
  EXPECT_FALSE(UICtrlDragonNestStart::UICtrl());
  user().FixAppTime(DateTime(2026, 4, 11, 12));
  StartAnew();
  EXPECT_TRUE(UICtrlDragonNestStart::UICtrl());
}

TEST_F(DragonNestTest, APoolOfNothingButLowResultsIsDealtToItsEnd) {
  const auto usual = DragonNestWheelSlotWeightTableAsset.Rows();
  DragonNestWheelSlotWeightTable low;
  // Four equal results and no other kind to mix in: the dealing must still finish and put in all
  // four.
  low.Add({.ID = 1, .Group = 1, .Slot = 1, .Type = 5, .Score = 5, .LowLvCount = 4});
  DragonNestWheelSlotWeightTableAsset = std::move(low);
  DragonNestPlayerData owner;
  DragonNestWheel::SetProbabilityPool(PoolsOf(owner), 1);
  EXPECT_EQ(owner.LowResultPool.Count(), 4);
}

TEST_F(DragonNestTest, ASpinLeavesNothingToBeStoredLater) {
  JoinRobots();
  EXPECT_EQ(data.CoinNum, 6);
  EXPECT_EQ(nest.Spin(1, 1).score.AddScore, 30) << "the first run begins well";
  EXPECT_EQ(nest.Spin(1, 1).score.AddScore, 100);

  // The spin for 5 tokens takes the first Free and leaves 7 - 5 = 2. The three free spins then
  // bring 20, 30 (the second Free is passed over) and Strike, and the strike spin follows; none of
  // these four costs a token.
  Deal({Free, Score_20, Free, Score_30, Strike, Score_50});
  data.CoinNum = 7;
  nest.Spin(1, 5);
  StartAnew();
  EXPECT_EQ(data.CoinNum, 2);
  EXPECT_EQ(nest.SpinType(), DragonNestWheelBtnType::Free);
  EXPECT_EQ(nest.Spin(1, 50).score.AddScore, 5 * 20) << "by the tokens of the spin that has won it";
  EXPECT_EQ(nest.Spin(1, 50).score.AddScore, 5 * 30) << "no free spins by free ones";
  EXPECT_EQ(nest.Spin(1, 50).result, int(Strike));
  StartAnew();
  EXPECT_EQ(nest.SpinType(), DragonNestWheelBtnType::Strike);
  EXPECT_GE(nest.Spin(1, 50).score.AddScore, 5 * 80);
  EXPECT_EQ(nest.SpinType(), DragonNestWheelBtnType::Normal);
  EXPECT_EQ(data.CoinNum, 2);
  EXPECT_TRUE(nest.CanSpin(1, 1));
  EXPECT_FALSE(nest.CanSpin(1, 5)) << "too dear";
  EXPECT_FALSE(nest.CanSpin(4, 1)) << "there is no such place";
}

TEST_F(DragonNestTest, GroupsFromOutsideFindTheirPlaces) {
  const std::vector<int> bosses = nest.GetBossIDsByRow();
  // No partner, boss 0 and boss 4 get no place. C and D remain: C comes first and has the boss
  // both asked for, D gets another.
  nest.OnGetAllGroupsInfo({Group("", 1), Group("A", 0), Group("B", 4), Group("C", 2, 50), Group("D", 2)});
  ASSERT_EQ(data.SlotInfos.Count(), 2);
  EXPECT_EQ(data.SlotInfos[0].BossID, bosses[1]);
  EXPECT_EQ(data.SlotInfos[1].BossID, bosses[0]) << "both wanted the same";
  nest.OnGetAllGroupsInfo({Group("C", 2, 40), Group("D", 2, 1'000'000), Group("E", 3), Group("F", 1)});
  ASSERT_EQ(data.SlotInfos.Count(), 3);
  EXPECT_FALSE(data.GetSlotInfoByUserId("F")) << "there is no fourth place";
  EXPECT_EQ(data.GetSlotInfoByUserId("C")->GetInviteScore(), 50) << "never less than before";
  EXPECT_EQ(data.GetSlotInfoByUserId("D")->GetInviteScore(), data.GetSlotInfoByUserId("D")->Boss()->Hp);

  // C had place 1 and bosses[1]. F asks for 3, which E holds, so it gets the one boss nobody has.
  data.SlotInfos.RemoveAt(0);
  nest.OnGetAllGroupsInfo({Group("F", 3)});
  EXPECT_EQ(data.GetSlotInfoByUserId("F")->SlotID, 1) << "the place that has become free";
  EXPECT_EQ(data.GetSlotInfoByUserId("F")->BossID, bosses[1]);
}

struct DragonNestEndTest : DragonNestTest {
  void PassToTheEnd() {
    GoTo(app::ENState::enMain);
    user().FixAppTime(DateTime(2026, 4, 13, 1));
    const auto& parked = rewards::DelayRewardManager::Instance().Box();
    // Goes on while the event is still on or a gift is still parked, and closes one window a
    // round. The limit of 40 lets a run that never ends fail instead of hang.
    for (int i = 0; i < 40 && (nest.State() != activities::ActivityState::OFF || !parked.empty()); ++i) {
      Check();
      Wait(3);
      if (IsShown("NormalBtn")) {
        Click("NormalBtn");
      } else {
        PressBack();
      }
    }
    EXPECT_EQ(nest.State(), activities::ActivityState::OFF);
    Wait(4);
    EXPECT_TRUE(parked.empty()) << "what was shown has landed";
  }
};

TEST_F(DragonNestEndTest, WhatWasReachedAndNotTakenComesAtTheEnd) {
  nest.OnGetAllGroupsInfo({Group("A", 1), Group("B", 2)});
  const int coins = Coins();
  data.AddMyScore(1, data.SlotInfos[0].Boss()->Hp);
  // Claimed by hand before the end, so its 100 may appear only once in the sum below.
  nest.ClaimStage(data.SlotInfos[0], 0);
  data.AddMyScore(2, data.SlotInfos[1].Boss()->StageScore[0]);
  PassToTheEnd();
  EXPECT_EQ(Coins(), coins + 100 + 250 + 100 + 200) << "three stages, one of another boss, and the first box";
}

TEST_F(DragonNestEndTest, OnANewPhoneTheLastGiftsWaitForTheirPictures) {
  nest.OnGetAllGroupsInfo({Group("A", 1)});
  data.AddMyScore(1, data.SlotInfos[0].Boss()->StageScore[0]);
  const int coins = Coins();
  user().FixAppTime(DateTime(2026, 4, 13, 1));
  // The pictures are missing before the restart, so the last gifts have nothing to be shown with.
  // The event stays settling and pays nothing until they can come.
  tests::MissingPictures pictures{{"dragonnest"}};
  StartAnew();
  for (int i = 0; i < 5; ++i) Check();
  EXPECT_TRUE(nest.IsSettling());
  EXPECT_EQ(Coins(), coins);
  pictures.canCome = true;
  PassToTheEnd();
  EXPECT_EQ(Coins(), coins + 100);
}

TEST_F(DragonNestEndTest, WithNothingLeftItJustEnds) {
  const int coins = Coins();
  PassToTheEnd();
  EXPECT_EQ(Coins(), coins);
  user().FixAppTime(DateTime(2026, 5, 5, 1));
  for (int i = 0; i < 5; ++i) Check();
  EXPECT_TRUE(nest.IsRunning());
  EXPECT_EQ(data.CoinNum, 5) << "six for the first run alone";
}

TEST_F(DragonNestEndTest, TheNinthStageEndsItAtOnce) {
  JoinRobots();
  const int coins = Coins();
  // Three bosses of three stages each, all beaten, make the nine.
  for (DragonSlotInfo& slot : data.SlotInfos) data.AddMyScore(slot.SlotID, slot.Boss()->Hp);
  EXPECT_TRUE(nest.TakeFinalReward().empty()) << "not before the stages were seen";
  TakeGifts();
  EXPECT_FALSE(nest.TakeFinalReward().empty());
  EXPECT_TRUE(nest.TakeFinalReward().empty()) << "once";
  rewards::DelayRewardManager::Instance().CheckSettle();
  // Each boss brings 100 + 250 = 350 gems, so 1050 + 900 + 1500 = 3450 in all, counted after
  // CheckSettle.
  EXPECT_EQ(Coins(), coins + 3 * 350 + 900 + 1500);
  EXPECT_FALSE(nest.IsRunning());
  Check();
  EXPECT_FALSE(nest.IsRunning()) << "for the rest of its time";
}

}  // namespace
