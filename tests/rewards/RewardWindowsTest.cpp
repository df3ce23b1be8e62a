#include "rewards/ui/RewardWindows.h"

#include "cards/ui/CardInstructions.h"
#include "cards/ui/UICtrlCollectCardsWildCardSelection.h"
#include "config/ContentSource.h"
#include "engine/content/Content.h"
#include "engine/ui/EventSystem.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/FreeLiveManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "rewards/RewardManager.h"
#include "social/teams/TeamHelp.h"
#include "support/Content.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace {

using namespace rewards;

constexpr char kWindowWay[] = "test";

struct RewardWindowsTest : tests::PlayerData, tests::Windows {
  // Different ones, as many as asked for, among them one that the game doesn't know.
  static RewardList Rewards(int count) {
    boosters::BoostProductTable catalogue;
    for (const auto& row : config::GameTable::BoostProductTableAsset.Rows()) catalogue.Add(row);
    RewardList rewards{{4711, 1}};
    for (int i = 0; i < count; ++i) {
      if (!catalogue.Lookup(1000 + i)) catalogue.Add({.ID = 1000 + i, .ItemType = ItemType::Coin});
      rewards.push_back({1000 + i, 10});
    }
    config::GameTable::BoostProductTableAsset = std::move(catalogue);
    return rewards;
  }
};

TEST_F(RewardWindowsTest, EachEndsAndPaysHoweverMuchItShows) {
  using Open = std::function<void(UICommonRewardData, std::function<void()>)>;
  const std::pair<const char*, Open> windows[] = {{"card", &UICtrlCommonReward::OpenUI},
                                                  {"plain card", &UICtrlCommonRewardNew::OpenUI},
                                                  {"box", &UICtrlCommonGiftBoxReward::OpenUI},
                                                  {"large box", &UICtrlCommonBoxReward::OpenUI},
                                                  {"thousand", &UICtrlRewardThousand::OpenUI}};
  for (const auto& [name, open] : windows) {
    for (int count : {0, 1, 5, 12, 30}) {
      SCOPED_TRACE(std::string(name) + " with " + std::to_string(count));
      const int coins = user().Gems;
      const RewardList given =
          RewardManager::Instance().SendReward(Rewards(count), kWindowWay, {.delay = true});
      bool hasClosed = false;
      open({.RewardDataList = given}, [&] { hasClosed = true; });
      Wait(count > 0 ? 8 : 1);  // a box opens by itself after five seconds
      const engine::Vec2 place{200, 400};
      EXPECT_EQ(engine::EventSystem::IsOverInterface(place), count > 0);
      if (count > 0) Click("NormalBtn");
      Wait(4);
      EXPECT_TRUE(hasClosed);
      EXPECT_EQ(user().Gems, coins + 10 * count);
      EXPECT_FALSE(engine::EventSystem::IsOverInterface(place)) << "what lies below can be touched again";
    }
  }
}

TEST_F(RewardWindowsTest, ItemsAndTextLeaveEachOtherRoom) {
  constexpr int kText = 10149;
  const std::function<void(UICommonRewardData)> windows[] = {
      [](UICommonRewardData data) { UICtrlCommonReward::OpenUI(std::move(data)); },
      [](UICommonRewardData data) { UICtrlCommonGiftBoxReward::OpenUI(std::move(data)); },
      [](UICommonRewardData data) { UICtrlCommonBoxReward::OpenUI(std::move(data)); }};
  for (const auto& open : windows) {
    open({.RewardDataList = Rewards(5), .ContentStrId = kText});
    Wait(8);
    const auto text = engine::RectTransform::Of(*Find("ContentText"))->WorldCorners();
    for (const auto* each : engine::Scene::All<GUIItemNum>()) {
      const auto item = engine::RectTransform::Of(each->GetNode())->WorldCorners();
      EXPECT_TRUE(item[1].y <= text[0].y + 0.01f || item[0].y >= text[1].y - 0.01f);
    }
    Click("NormalBtn");
    Wait(4);
  }
}

TEST_F(RewardWindowsTest, ItemsFloatUntilTheyAreTaken) {
  const std::string clip = "clips/ui_anim_giftbox_reward_hover_left";
  engine::Content::AddBuiltIn(clip, tests::ReadContent(clip + ".json"));
  UICtrlCommonReward::OpenUI({.RewardDataList = {{BoostProductId::Coin, 50}}});
  Wait(3);
  const engine::Node& icon = *Find("IconRoot_trans");
  const float before = icon.LocalPosition().y;
  Wait(0.6f);
  EXPECT_GT(std::abs(icon.LocalPosition().y - before), 1);
}

TEST_F(RewardWindowsTest, WhatIsClosedEarlyIsPaidAndTheNextOneWaits) {
  const int coins = user().Gems;
  for (int count : {30, 50}) {
    UICtrlCommonReward::OpenUI({.RewardDataList = RewardManager::Instance().SendRewardByNum(
                                    BoostProductId::Coin, count, kWindowWay, {.delay = true})});
  }
  Wait(1);
  EXPECT_EQ(TextOf("Count_txt"), "30");
  UICtrlCommonReward::UICtrl()->Destroy();
  EXPECT_EQ(user().Gems, coins + 30);
  Wait(1);
  EXPECT_EQ(TextOf("Count_txt"), "50");
}

TEST_F(RewardWindowsTest, APlayerWithoutLivesIsHelpedOnceADay) {
  FreeLiveManager& gift = FreeLiveManager::Instance();
  EXPECT_FALSE(gift.IsShowFreeLife()) << "there are lives";
  user().Lives = 0;
  user().ClaimFreeLiveTime = core::DateTime(2025, 3, 10, 12, 0, 0);
  ASSERT_TRUE(gift.IsShowFreeLife()) << "claimed on this day, but last year";
  bool isPlaying = false;
  gift.ShowFreeLive([&] { isPlaying = true; });
  Wait(1);
  Click("NormalBtn");
  Wait(2);
  EXPECT_TRUE(isPlaying);
  EXPECT_EQ(LifeManager::Instance().UnlimitedSeconds(), 30 * 60);
  user().UnlimitedLifeTime = 0;
  EXPECT_FALSE(gift.IsShowFreeLife());
  const core::StoppedClock ahead{core::DateTime::UtcNow().AddDays(1)};
  EXPECT_FALSE(gift.IsShowFreeLife()) << "only the phone's date has moved";
}

TEST_F(RewardWindowsTest, APackTellsItsCardsAndAWildCardWhatItIs) {
  constexpr int kPack = 281, kWildCard = 293;
  tests::LoadTables({"CollectCardPackTable"});
  UICtrlCommonReward::OpenUI({.RewardDataList = {{kPack, 2}}});
  Wait(3);
  EXPECT_EQ(TextOf("NumberText_simple"), "6");
  EXPECT_FALSE(IsShown("JokerClickBtn"));
  Click("InfoBtn");
  Wait(1);
  EXPECT_TRUE(cards::UICtrlCollectCardsPackInstruction::UICtrl());
  PressBack();
  Wait(1);
  Click("NormalBtn");
  Wait(4);
  UICtrlCommonReward::OpenUI({.RewardDataList = {{kWildCard, 1}}});
  Wait(3);
  Click("InstructionBtn");
  Wait(1);
  EXPECT_TRUE(cards::UICtrlCollectCardsWildCardInstruction::UICtrl());
  PressBack();
  Wait(1);
  Click("JokerClickBtn");
  Wait(0.5f);
  EXPECT_TRUE(ui::UICtrlCommonTips::UICtrl());
}

TEST_F(RewardWindowsTest, ARefillIsBoughtOnceAndOnlyWhenItIsNeeded) {
  user().Lives = 1;
  bool hasLife = false;
  UICtrlLife::OpenUI({.then = [&] { hasLife = true; }});
  Wait(1);
  Click("PayBtn_btn");
  EXPECT_EQ(user().Lives, 5);
  EXPECT_EQ(user().Gems, 1700);
  Wait(2);
  EXPECT_TRUE(hasLife);
  UICtrlLife::OpenUI();
  Wait(1);
  EXPECT_FALSE(IsShown("PayBtn_btn"));
}

TEST_F(RewardWindowsTest, WhoTakesALifeFromHisTeamGoesOn) {
  user().MaxLevel = 100;
  user().Lives = 0;
  UICtrlLife::OpenUI();
  user().TeamFreeLives = "Ann,7;Bob,8;";
  core::EventDispatcher::Notify(social::event::OnRefreshTabLife);
  EXPECT_EQ(TextOf("FreeLivesBtn_btn"), "+2") << "they have come while he looks";
  UICtrlLife::CloseUI();
  Wait(1);
  for (const bool takes : {false, true}) {
    user().Lives = 0;
    std::string next;
    UICtrlLife::OpenUI({.then = [&] { next = "play"; }, .without = [&] { next = "home"; }});
    Wait(1);
    Click("FreeLivesBtn_btn");
    Wait(1);
    if (takes) Click("Claim_btn");
    EXPECT_EQ(next, "") << "there may be more to take";
    PressBack();
    Wait(1);
    EXPECT_EQ(next, takes ? "play" : "home");
  }
}

}  // namespace
