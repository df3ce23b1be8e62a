// The offer to go on with a lost level: what each way to pay gives, and what becomes of one that comes to
// nothing.

#include "analytics/ReportListener.h"
#include "config/RemoteConfig.h"
#include "level/windows/end/AddMovesPosters.h"
#include "level/windows/end/UICtrlAddFive.h"
#include "shop/ShopEvents.h"
#include "support/AdvertFilms.h"
#include "support/LevelWindows.h"

namespace {

using namespace level;

// Row 1 of the deals gives five moves, 2 a line piece with them, 3 a bomb as well.
constexpr const char* kOffers = R"({"AddFiveMoveCfg": [{"key": "Default", "value": {"AddFiveMove": [
  {"key": "Add_1st", "value": {"AD_Switch": true, "Coin_Switch": true, "AD_Deal": 2, "Coin_Deal": 2, "Coin_Count": 900}},
  {"key": "Add_2nd", "value": {"AD_Switch": true, "Coin_Switch": true, "AD_Deal": 1, "Coin_Deal": 3, "Coin_Count": 900}},
  {"key": "Add_3rd", "value": {"AD_Switch": true, "Coin_Switch": false, "AD_Deal": 1, "Coin_Deal": 1, "Coin_Count": 900}}
]}}]})";

// Answers for two remote topics while it lives, and has none for other names. GetTopic hands out
// pointers to the members, so a test may set `steps` or `cards` at any time before the offer asks
// for them.
struct Topics : config::RemoteTopics {
  engine::Json steps, cards;
  Topics() { SetCurrent(this); }
  ~Topics() override { SetCurrent(nullptr); }
  const engine::Json* GetTopic(std::string_view name) override {
    return name == "poster-978m2cge2" ? &steps : name == "poster-a08zu9i3s" ? &cards : nullptr;
  }
};

// Each test begins with 1000 coins, enough for one offer at 900 but not for two. `answers` gathers
// what the offers reported, so one that answers twice shows up as two words.
struct AddFiveTest : tests::LevelWindows {
  Topics topics;
  // Optional, so that a test can end them before the fixture goes.
  std::optional<tests::AdvertFilms> films{std::in_place};
  std::string answers;
  AddFiveTest() {
    engine::Content::AddBuiltIn("tables/remoteconfig", config::RemoteConfig::Encode(kOffers));
    user.Gems = 1000;
  }

  static shop::Ware GiftBag() {
    return std::make_shared<const shop::StoreWaresInfo>(shop::ShopTableData{.Name = "addfive_bag"});
  }
  // The level's `rank`th offer, once it stands.
  void Offer(int rank) {
    // The count of offers already taken picks the row: rank 1 sets 0 and gets Add_1st, rank 3 sets
    // 2 and gets Add_3rd.
    user.CurLevelGetExtraStepCount = rank - 1;
    // The callback writes into the fixture, which outlives the level's offer. The blank after each
    // word keeps two answers apart.
    level.Stage().OfferMoves([this](bool taken) { answers += taken ? "taken " : "declined "; });
    Wait(0.5f);
  }
  // Special pieces on the board: a letter for each bomb and line.
  std::string Pieces() {
    using namespace board::BlockerID;
    std::string pieces;
    for (const board::Blocker* blocker : level.Map().AllBlockers()) {
      // Bombs go to the front and lines to the back, so the text doesn't depend on where the
      // pieces lie: a line, a bomb and a line give "BLL".
      if (blocker->Id() == package) pieces = "B" + pieces;
      if (blocker->Id() == horizontal || blocker->Id() == vertical) pieces += "L";
    }
    return pieces;
  }
};

TEST_F(AddFiveTest, EachWayToPayGivesItsOwn) {
  BeginLevel();
  struct Case {
    int rank;
    const char* button;
    int price;
    const char* pieces;  // with those of the offers before
  };
  // All are played in one level, so pieces add up. Deal 2 adds a line twice, "L" and "LL"; deal 3
  // adds a bomb and a line, "BLLL"; the adverts of the second and third offer have deal 1 and add
  // none.
  for (const Case& c :
       {Case{1, "NormalBtn", 900, "L"}, Case{1, "ADBtn", 0, "LL"}, Case{2, "NormalBtn", 900, "BLLL"},
        Case{2, "ADBtn", 0, "BLLL"}, Case{3, "ADBtn", 0, "BLLL"}}) {
    SCOPED_TRACE(c.button + std::to_string(c.rank));
    // Filled up again, or the second purchase at 900 would lead to the shop.
    user.Gems = 1000;
    const int moves = level.CurrentLevelLimit();
    Offer(c.rank);
    // Coin_Switch is off in the third row alone.
    EXPECT_EQ(IsShown("NormalBtn"), c.rank != 3);
    Click(c.button);
    Wait(2);
    EXPECT_EQ(level.CurrentLevelLimit(), moves + 5);
    EXPECT_EQ(user.Gems, 1000 - c.price);
    EXPECT_EQ(Pieces(), c.pieces);
    // Emptied as it is read, so that the next case sees only its own answer.
    EXPECT_EQ(std::exchange(answers, {}), "taken ");
  }
}

TEST_F(AddFiveTest, WhatWasPaidForIsGivenThoughNobodyCanBeTold) {
  // Both kinds of report throw. Neither may come between taking the 900 coins and giving the
  // moves.
  struct : analytics::ReportListener {
    void OnReport(std::string_view, const analytics::Parameters&) override {
      throw std::runtime_error("offline");
    }
    void OnReportToTests(std::string_view, double) override { throw std::runtime_error("no experiments"); }
  } reports;
  BeginLevel();
  const int moves = level.CurrentLevelLimit();
  Offer(1);
  Click("NormalBtn");
  Wait(2);
  EXPECT_EQ(user.Gems, 100);
  EXPECT_EQ(level.CurrentLevelLimit(), moves + 5);
}

TEST_F(AddFiveTest, AFilmThatWasWatchedCarriesOnThoughTheOfferHasGone) {
  BeginLevel();
  // Runs while the film is on and destroys the window that asked for it. The moves and the answer
  // must therefore not need the window any more.
  films->meanwhile = [] { UICtrlAddFive::UICtrl()->DestroyImmediately(); };
  const int moves = level.CurrentLevelLimit();
  Offer(3);
  Click("ADBtn");
  Wait(2);
  EXPECT_EQ(level.CurrentLevelLimit(), moves + 5);
  EXPECT_EQ(answers, "taken ");
}

TEST_F(AddFiveTest, AnAdvertThatComesToNothingLeavesTheCoins) {
  BeginLevel();
  films->areWatched = false;
  // The third offer has no button for coins at first. When its advert fails, the advert's button
  // goes and that for coins takes over, which is why NormalBtn can be clicked below.
  Offer(3);
  Click("ADBtn");
  Wait(2);
  EXPECT_FALSE(IsShown("ADBtn"));
  Click("NormalBtn");
  EXPECT_EQ(user.Gems, 100);
}

TEST_F(AddFiveTest, WhatWouldBeLostIsToldOnce) {
  BeginLevel();
  films->areWatched = false;
  // Something to lose makes the first CloseBtn show it instead of declining. Only the second one
  // declines.
  atStake = {SaveDialogTypeEnum::LevelStreak};
  Offer(1);
  Click("CloseBtn");
  Wait(0.6f);
  Click("ADBtn");  // comes to nothing
  // The failed advert must leave the page about the loss in place: going back to the offer would
  // tell of the loss again at the next CloseBtn.
  Wait(2);
  EXPECT_TRUE(IsShown("TargetFather_rect"));
  EXPECT_FALSE(IsShown("LeaveBtn"));
  Click("CloseBtn");
  EXPECT_EQ(answers, "declined ");
}

TEST_F(AddFiveTest, WhoWantsToLeaveFindsLeaveWherePlayOnWas) {
  BeginLevel();
  atStake = {SaveDialogTypeEnum::LevelStreak};
  Offer(1);
  // Kept before the click, because the same label carries the other title afterwards.
  const std::string offer = TextOf("Title");
  Click("CloseBtn");
  // The page changes with a short delay, and its buttons are there only after it.
  Wait(0.6f);
  EXPECT_NE(TextOf("Title"), offer);
  EXPECT_TRUE(IsShown("NormalBtn"));
  Click("LeaveBtn");
  EXPECT_EQ(answers, "declined ");
  EXPECT_EQ(user.Gems, 1000);
}

TEST_F(AddFiveTest, TwoCardsWhereAnAdvertGivesOtherMoves) {
  BeginLevel();
  // Three moves for the advert differ from the five for coins, so each way gets a card of its own.
  // Set before Offer, which builds the cards from it.
  topics.cards = engine::Json::Parse(R"({"ad_addsteps": 3, "step_marker_switch": true})");
  Offer(1);
  EXPECT_TRUE(IsShown("CoinCard"));
  EXPECT_EQ(TextOf("AdBadgeGroup"), "+3");
  const int moves = level.CurrentLevelLimit();
  Click("ADBtn");
  Wait(2);
  EXPECT_EQ(level.CurrentLevelLimit(), moves + 3);
  // Without cards, this advert's deal 2 would have added a line piece.
  EXPECT_EQ(Pieces(), "");  // its card shows moves alone
}

TEST_F(AddFiveTest, AnAdvertAloneShowsTheMovesThatItGives) {
  BeginLevel();
  topics.cards = engine::Json::Parse(R"({"ad_addsteps": 3})");
  // The third offer has no coins to set the advert against, so the one item for moves has to show
  // 3 instead of the usual 5.
  Offer(3);
  EXPECT_EQ(TextOf("AddFiveRewardStepItem"), "+3");
  const int moves = level.CurrentLevelLimit();
  Click("ADBtn");
  Wait(2);
  EXPECT_EQ(level.CurrentLevelLimit(), moves + 3);
}

// The card of the advert shows no boosters: there are none for it when the cards have gone, either.
TEST_F(AddFiveTest, WhatWouldBeLostTakesThePlaceOfTheCards) {
  BeginLevel();
  topics.cards = engine::Json::Parse(R"({"ad_addsteps": 3})");
  atStake = {SaveDialogTypeEnum::LevelStreak};
  Offer(1);
  Click("CloseBtn");
  // Straight after the click the cards have gone and the loss isn't shown yet. The wait below is
  // for that gap.
  EXPECT_FALSE(IsShown("CoinCard"));
  EXPECT_FALSE(IsShown("TargetFather_rect"));
  Wait(0.6f);
  Click("ADBtn");
  Wait(2);
  EXPECT_EQ(answers, "taken ");
  EXPECT_EQ(Pieces(), "");
}

TEST_F(AddFiveTest, AGiftBagFromTheShopGivesTheUsualMoves) {
  BeginLevel();
  // Ten moves for whoever pays the offer itself, so that a sum of five proves that the gift bag's
  // own moves were the only ones added.
  topics.steps = engine::Json::Parse(R"({"switch": true, "addmoresteps_step": "10"})");
  user.Gems = 10;
  Offer(1);
  const int moves = level.CurrentLevelLimit();
  // Ten coins don't pay 900, so this opens the shop instead of buying.
  Click("NormalBtn");
  // The goods bring their five moves first, and the event then tells the offer. It has to close as
  // taken without adding its ten moves or its line piece.
  level.AddPaidMoves(AddMovesManager::BaseAddSteps);  // with the goods
  core::EventDispatcher::Notify(shop::event::OnGiftBagPurchaseOnStore, true, GiftBag(), user.Gems,
                                shop::PurchaseFailureReason::Unknown);
  Wait(2);
  EXPECT_EQ(level.CurrentLevelLimit(), moves + 5);
  EXPECT_EQ(Pieces(), "");
  EXPECT_EQ(answers, "taken ");
}

TEST_F(AddFiveTest, TheShopLeadsBackToTheSameOffer) {
  BeginLevel();
  user.Gems = 10;
  Offer(1);
  // The visit to the shop comes after this: the offer was counted when it was shown.
  EXPECT_EQ(user.HitBottomAddStepsTotalCount, 1);
  Click("NormalBtn");
  EXPECT_FALSE(IsShown("NormalBtn"));
  // As if coins had been bought in the shop, which hides the offer meanwhile.
  user.Gems = 2000;
  Wait(1);
  // Leaves the shop. The offer must stand again with its price, and 2000 less 900 leaves 1100.
  PressBack();
  Wait(1);
  EXPECT_EQ(TextOf("Price_txt_simple"), "900");
  Click("NormalBtn");
  EXPECT_EQ(user.Gems, 1100);
  Wait(2);
  EXPECT_EQ(answers, "taken ");
}

TEST_F(AddFiveTest, MoreFailuresGiveMoreMoves) {
  const AddMovesManager& moves = AddMovesManager::Instance();
  // Without a topic even nine failures give the usual five.
  user.FailedTimes = 9;
  EXPECT_EQ(moves.GetCoinAddSteps(), 5);
  // The list of moves is shorter than that of failures: its last entry holds for the rest.
  topics.steps = engine::Json::Parse(
      R"({"switch": true, "addmoresteps_failtimes": "x,2, 3,4", "addmoresteps_step": "5,10,15"})");
  // Both lists are read together: fewer than 2 failures give 5, 2 give 10 and 3 give 15. The "x"
  // and the blank before 3 don't disturb the rest.
  for (const auto& [failures, count] : {std::pair{0, 5}, {1, 5}, {2, 10}, {3, 15}, {9, 15}}) {
    user.FailedTimes = failures;
    EXPECT_EQ(moves.GetCoinAddSteps(), count) << failures;
    EXPECT_EQ(moves.GetAdAddSteps(), count) << failures;
  }
  // A slip in the list costs nobody his moves.
  user.FailedTimes = 9;
  // After nine failures the last entry counts, so "5,10,15," gives 15 and its last comma is passed
  // over. A list that ends in 0, is empty or holds no number falls back to 5.
  for (const auto& [steps, count] : {std::pair{"5,10,15,", 15}, {"5,10,0", 5}, {"", 5}, {"x", 5}}) {
    topics.steps = engine::Json::Object{{"switch", true}, {"addmoresteps_step", steps}};
    EXPECT_EQ(moves.GetCoinAddSteps(), count) << steps;
  }
  topics.steps = engine::Json::Parse(R"({"switch": true, "addmoresteps_step": "5,10,15"})");
  // Once the offer stands, the additional ones fly to the usual five.
  BeginLevel();
  user.FailedTimes = 2;
  Offer(2);
  // The count begins at 0, so 4 names the fifth row, and 5 names the first again.
  EXPECT_EQ(AddMovesManager::GetSecondGroupName(4), "Add_5th");
  EXPECT_EQ(AddMovesManager::GetSecondGroupName(5), "Add_1st");
}

TEST_F(AddFiveTest, AdditionalMovesFlyToTheUsualOnes) {
  BeginLevel();
  topics.steps = engine::Json::Parse(R"({"switch": true, "addmoresteps_step": "10"})");
  films.reset();
  Offer(1);
  // The item begins with the usual five and shows all ten only when the additional ones have
  // arrived, hence the wait.
  EXPECT_EQ(TextOf("AddFiveRewardStepItem"), "+5");
  Wait(1.5f);
  EXPECT_EQ(TextOf("AddFiveRewardStepItem"), "+10");
}

// Bought before the first move, and there once all others are gone.
TEST_F(AddFiveTest, MovesBoughtBeforeTheLevelComeLast) {
  // Set before the game is opened, as the button for these moves belongs to its beginning.
  topics.cards = engine::Json::Parse(R"({"coins_extramoves_switch": true})");
  user.PurchaseMode = 1;
  level.SetLevel(level::MakeLevel(config::ParseLevel(tests::kSmallLevel), 40));
  ASSERT_TRUE(level.PrepareGame(1));
  level.SetStage(std::make_unique<ScreenStage>());
  UICtrlGame::OpenUI();
  level.PlayGame();
  Wait(2);
  Click("CoinBtn");
  Wait(1);
  // They cost 600 of the 1000 coins.
  EXPECT_EQ(user.Gems, 400);
  EXPECT_FALSE(IsShown("CoinBtn"));
  // The five are kept apart: the level still has its 9 moves, and the reserve is shown beside
  // them.
  EXPECT_EQ(level.CurrentLevelLimit(), 9);
  EXPECT_EQ(TextOf("ExtraMoveReserve"), "+5");
  bool goesOn = false;
  // True says that moves were waiting and that the level must hold on until the callback. Only
  // then are they added, 9 and 5 giving 14. Without a reserve it returns false.
  EXPECT_TRUE(level.Stage().ConsumePendingPreGameSteps([&] { goesOn = true; }));
  Wait(2);
  EXPECT_TRUE(goesOn);
  EXPECT_EQ(level.CurrentLevelLimit(), 14);
  EXPECT_FALSE(level.Stage().ConsumePendingPreGameSteps([] {})) << "they come once";
}

}  // namespace
