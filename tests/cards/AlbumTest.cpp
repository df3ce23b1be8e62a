// The album without its windows: what packs hold, when books and rounds end, and that each prize is given once.
#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <set>

#include "activities/Activities.h"
#include "cards/CollectCardsMgr.h"
#include "cards/ui/CardInstructions.h"
#include "cards/ui/CardWindows.h"
#include "cards/ui/UICtrlCollectCardsMain.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "cards/ui/UICtrlCollectCardsStarExchange.h"
#include "cards/ui/UICtrlCollectCardsWildCardSelection.h"
#include "cards/WildCards.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/Answers.h"
#include "core/utils/Random.h"
#include "home/UICtrlTab.h"
#include "player/UserAvatarData.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "support/MissingPictures.h"
#include "support/TimedEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace {

using namespace cards;
using namespace config::GameTable;
using activities::ActivityState;
using core::DateTime;
using rewards::RewardManager;

// Album tests act through taps or straight on the managers, let time pass with Wait, and then read
// the album's data, the player's coins or the window that is open. Both references are to shared
// instances, so the helpers, the windows and the checks see one state. The constructor fixes the
// random seed and the player's level before Begin, so whatever starts there already finds them.
struct AlbumTest : tests::TimedEvents {
  CollectCardsMgr& manager = CollectCardsMgr::Instance();
  CollectCardsData& data = CollectCardsData::Instance();

  AlbumTest()
      : TimedEvents({"TimeActivityExtendTable", "GlobalConfigTable", "CollectCardTable",
                     "CollectCardBookTable", "CollectCardPackTable", "CollectCardStarWeightTable",
                     "CollectCardStarWeightPlusTable", "CollectCardGuaranteedTable",
                     "CollectCardActiveLayerTable", "CollectCardDiamondRuleTable",
                     "CollectCardWildCardRuleTable", "CollectCardXLRandomTable", "CollectCardStarBoxTable",
                     "CollectCardBadgeRewardTable", "RewardReplaceTable"}) {
    core::ConnectServices();
    // The draws repeat from run to run. A random draw added ahead of a test shifts those after it,
    // and with them the days and counts that the tests measure.
    core::Utils::SeedRandom(47);
    user().MaxLevel = 40;
    Begin();
  }
  // Goes through the announcement and the two taps on the pack that it brings. The waits leave
  // time for each step to play out. It serves again wherever a season or a round is announced.
  void OpenFirstPack() {
    Wait(1);
    // The comma makes both calls the body of the loop, so a window has a second to leave before
    // OKBtn is looked for again. Five are put away at most.
    for (int i = 0; i < 5 && !IsShown("OKBtn"); ++i) PressBack(), Wait(1);  // other events greet him, too
    Click("OKBtn");
    Wait(1);
    Click("BackBtn");  // tears the pack
    Wait(3);
    Click("BackBtn");
    Wait(3);
  }
  // Moves the clock ten minutes past the end of the album and lets the events look twice.
  // Afterwards the tests find it OFF, or in SETTLE while there are stars left to spend.
  void EndSeason() {
    user().AppTime = user().AppTime.Get().AddSeconds(manager.RemainTime() + 600);
    Check();
    Check();
  }
  std::vector<int> Open(int level, bool isXL = false) { return manager.TryPickCards(level, isXL, "test"); }
  void Give(int first, int last, int copies = 1) {
    for (int id = first; id <= last; ++id) {
      // The flag for a new card is worked out again for each copy: of three copies of a missing
      // card the first is new and the other two are doubles. No pack and no window takes part, so
      // a book that fills up this way is still unpaid when Give returns.
      for (int i = 0; i < copies; ++i) data.UpdateData({!data.HaveCard(id), id}, "test", 1);
    }
  }
};

TEST_F(AlbumTest, ThePlayerBeginsWithAFreePack) {
  EXPECT_TRUE(manager.GetActivitySwitch());
  OpenFirstPack();
  EXPECT_FALSE(data.HavePack());
  // The two numbers agree because the album was empty and the cards of one pack all differ.
  EXPECT_EQ(data.GetActiveCardNumber(), manager.GetCardNumInPack(CollectCardsMgr::FREE_PACK_ID, false));
  EXPECT_FALSE(UICtrlCollectCardsOpenBag::UICtrl());

  RewardManager::Instance().SendReward(rewards::RewardList{{282, 2}}, "Pinata");
  ASSERT_EQ(data.packList.Count(), 2) << "a prize that names packs pays them";
  EXPECT_EQ(data.packList[0].formWay, "Pinata");
  StartAnew();
  EXPECT_FALSE(data.HavePack()) << "what nobody has opened is opened at the next start";
  // Five cards of the free pack and four from each of the two others make 13. Doubles count here,
  // so the sum holds whatever was drawn; the number of different cards could be lower.
  EXPECT_EQ(data.totalGetCardNum, 5 + 2 * 4);
}

TEST_F(AlbumTest, WhileItsPicturesComePrizesKeepToCardsWhichOpenAtHomeWithThem) {
  constexpr int kOneMoment = 20238;
  OpenFirstPack();
  // Taken before the prize, to show that neither the pack nor the wild card is turned into coins
  // while the pictures are missing. Both are kept instead, one in packList and one among the
  // claims.
  const int coins = user().Gems;
  tests::MissingPictures pictures{{"collection"}};  // after an update of the game
  RewardManager::Instance().SendReward(rewards::RewardList{{282, 1}, {293, 1}}, "test");
  EXPECT_EQ(data.packList.Count(), 1);
  EXPECT_EQ(NativeWildCardRewardData::Instance().claims.Count(), 1);
  EXPECT_EQ(user().Gems, coins);
  bool isNext = false;
  // The callback has to run although no pack can be opened, or whatever is queued behind the packs
  // would wait for good.
  manager.OpenPacks(0, [&isNext] { isNext = true; });
  Wait(1);
  EXPECT_TRUE(isNext);
  EXPECT_FALSE(UICtrlCollectCardsOpenBag::UICtrl());

  UICtrlCollectCardsMain::OpenUI()->PureShow();
  EXPECT_EQ(TextOf("DesText"), GetStr(kOneMoment));
  // He is in a level when the pictures arrive. The page that is already open may fill itself then,
  // but the packs have to wait for the return to enMain.
  GoTo(app::ENState::enGamePlay);
  pictures.canCome = true;
  manager.IsOpen();  // whoever asks begins the download anew
  Wait(2);
  EXPECT_TRUE(UICtrlCollectCardsMain::UICtrl()->View()->ActiveObj->IsActive());
  UICtrlCollectCardsMain::CloseUI();
  EXPECT_FALSE(UICtrlCollectCardsOpenBag::UICtrl()) << "not over a level";
  GoTo(app::ENState::enMain);
  EXPECT_TRUE(Comes<UICtrlCollectCardsOpenBag>());
  EXPECT_TRUE(data.HavePack()) << "first he sees what they hold, then he chooses a card";
  UICtrlCollectCardsOpenBag::CloseUI();
  EXPECT_TRUE(Comes<UICtrlCollectCardsWildCardSelection>());
}

TEST_F(AlbumTest, PacksOfARaceWaitForItsWindow) {
  OpenFirstPack();
  const auto win = [](const char* way) {
    // The way that is passed here becomes the formWay of the pack, and HoldPacks picks the packs
    // by it.
    RewardManager::Instance().SendReward(rewards::RewardList{{282, 1}}, way);
  };
  win("race");
  data.HoldPacks("race", "its result");
  EXPECT_FALSE(data.HavePack());
  win("Pinata");
  manager.OpenPack(*data.GetPack());
  EXPECT_FALSE(data.HavePack());
  win("race");
  // The second hold takes the race's new pack and leaves the first under "its result". Freeing
  // that one therefore gives a count of 1, and freeing "its box" gives 2. Had the second hold
  // taken over both packs, the first count would be 0.
  data.HoldPacks("race", "its box");
  data.FreePacks("its result");
  EXPECT_EQ(data.PackCount(), 1) << "the other one waits on";
  data.FreePacks("its box");
  EXPECT_EQ(data.PackCount(), 2);
  data.HoldPacks("race", "its result");
  StartAnew();
  EXPECT_TRUE(data.packList.IsEmpty()) << "nothing waits beyond the next start";
}

TEST_F(AlbumTest, AFilmDoublesThePacksOfCardsToo) {
  OpenFirstPack();
  for (const int pack : {281, 282, 283, 284}) {
    // The list grows by one entry for each prize, doubled or not: 281 leaves one pack in it and
    // 284 leaves four.
    RewardManager::Instance().SendReward(rewards::RewardList{{pack, 1}}, "test", {.isDoubled = true});
    EXPECT_EQ(data.packList.Count(), pack - 280);
  }
}

TEST_F(AlbumTest, PacksAreOpenedBeforeTheRestOfAPrizeFlies) {
  OpenFirstPack();
  const int coins = user().Gems;
  // With delay the prize is handed to the window and not paid at once. That is why the coins can
  // still be unchanged when the pack opens, and are there only after its two taps.
  rewards::UICtrlCommonReward::OpenUI(
      {.RewardDataList = RewardManager::Instance().SendReward(
           rewards::RewardList{{boosters::BoostProductId::Coin, 10}, {282, 1}}, "test", {.delay = true})});
  Wait(2);
  Click("NormalBtn");
  Wait(4);
  ASSERT_TRUE(UICtrlCollectCardsOpenBag::UICtrl());
  EXPECT_EQ(user().Gems, coins) << "nothing flies behind the cards";
  Click("BackBtn");  // tears the pack
  Wait(3);
  Click("BackBtn");
  Wait(6);
  EXPECT_EQ(user().Gems, coins + 10);
}

TEST_F(AlbumTest, WhatElseWasInAStarBoxFliesBeforeTheBookThatItHasFilled) {
  OpenFirstPack();
  home::UICtrlTab::OpenUI()->Jump2PageDirectly(home::EnTabTag::enCollection);
  Wait(1);
  // Cards 1 to 9 are the whole first book, so it is full before the box is opened, whatever the
  // pack in the box holds.
  Give(1, 9);
  const int coins = user().Gems;
  rewards::UICtrlCommonGiftBoxReward::OpenUI(
      {.RewardDataList = RewardManager::Instance().SendReward(
           rewards::RewardList{{boosters::BoostProductId::Coin, 10}, {282, 1}}, "test", {.delay = true})});
  while (!IsShown("NormalBtn")) Wait(0.5f);
  Click("NormalBtn");
  // Gives up after 60 steps of half a second. It stops as soon as the page of the book appears, so
  // the coins are read at that moment: 10 more means that the box has paid and the book's own 100
  // have not come yet.
  for (int i = 0; i < 60 && !UICtrlCollectCardsBookComplete::UICtrl(); ++i) {
    Wait(0.5f);
    if (UICtrlCollectCardsOpenBag::UICtrl()) PressBack();
  }
  EXPECT_TRUE(UICtrlCollectCardsBookComplete::UICtrl());
  EXPECT_EQ(user().Gems, coins + 10);
  home::UICtrlTab::UICtrl()->Jump2PageDirectly(home::EnTabTag::enHome);
}

// Whoever has led him there, and whatever is announced first.
TEST_F(AlbumTest, ItsPageIsExplainedAtTheSecondVisit) {
  constexpr auto enCollection = ui::EnGuideType::enCollection;
  home::UICtrlTab& tab = *home::UICtrlTab::OpenUI();
  tab.Jump2PageDirectly(home::EnTabTag::enCollection);
  OpenFirstPack();
  Wait(2);
  EXPECT_FALSE(ui::CommonGuideHelper::IsGuiding()) << "he looks around";
  tab.Jump2PageDirectly(home::EnTabTag::enHome);
  Wait(1);
  // Another guide brings him to the page for the second time, so the page has to start its own
  // explanation just as that one is answered.
  ui::CommonGuideHelper::StartGuide(
      {.ResponseArea = tab.TabRect(home::EnTabTag::enCollection),
       .ComesAtOnce = true,
       .UseGuideBtn = true,
       .AlternativeBtnClickAct = [&] { tab.Jump2PageDirectly(home::EnTabTag::enCollection); }});
  Wait(0.5f);
  Click("AlternativeBtn");
  Wait(2);
  EXPECT_TRUE(ui::CommonGuideHelper::IsType(enCollection));
  // The guide is put away before the page changes, so that none is left open over the home page.
  ui::CommonGuideHelper::TryCloseGuide();
  tab.Jump2PageDirectly(home::EnTabTag::enHome);
}

TEST_F(AlbumTest, TheBookOfTheSecondRoundIsExplainedAfterTheAnnouncement) {
  OpenFirstPack();
  data.newUserGuideShow = true;
  // The next start announces round two. Its window has the same buttons as that of the free pack,
  // which is why OpenFirstPack can tap through it below.
  data.pendingCollectCardsRoundStart = 2;
  StartAnew();
  data.MarkDiamondGuideStarted();
  home::UICtrlTab::OpenUI()->Jump2PageDirectly(home::EnTabTag::enCollection);
  OpenFirstPack();
  Wait(2);
  EXPECT_TRUE(ui::CommonGuideHelper::IsType(ui::EnGuideType::enCollectionDiamondBook));
  ui::CommonGuideHelper::TryCloseGuide();
  home::UICtrlTab::UICtrl()->Jump2PageDirectly(home::EnTabTag::enHome);
}

TEST_F(AlbumTest, EachTapOnItsHelpLeadsOn) {
  OpenFirstPack();
  UICtrlCollectCardsInstruction::OpenUI();
  // Three taps are needed before ContinueBtn shows. The middle one lands on "Tap" and the others
  // on "Pages", so both areas are seen to lead on.
  for (int page = 0; page < 3; ++page) {
    Wait(1);
    EXPECT_FALSE(IsShown("ContinueBtn")) << page;
    Click(page == 1 ? "Tap" : "Pages");
  }
  Wait(1);
  EXPECT_TRUE(IsShown("ContinueBtn"));
}

TEST_F(AlbumTest, CardsOfTeamMatesAreOneThingBetweenTwoLevels) {
  OpenFirstPack();
  ui::BetweenLevels::OnLevelOver();
  // The window gets a list of cards in place of a pack, and still has to count as exactly one
  // thing.
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlCollectCardsOpenBag>(
      ui::UIPopDefinitionEnum::MAIN_COLLECT_CARDS_OPEN_BAG, {.cards = {5}});
  Wait(1);
  ASSERT_TRUE(UICtrlCollectCardsOpenBag::UICtrl());
  EXPECT_EQ(ui::BetweenLevels::Things(), 1);
}

TEST_F(AlbumTest, APackHoldsDifferentCards) {
  // A pack number that holds nothing gives an empty list, not a failure.
  EXPECT_TRUE(Open(9).empty());
  const std::map<std::pair<int, bool>, size_t> sizes{{{1, false}, 3}, {{4, false}, 6}, {{4, true}, 9}};
  for (const auto& [pack, size] : sizes) {
    // Draws are random, so each size is tried 50 times. A set drops doubles: if it is as large as
    // the list, all the cards differ. The size is asserted first, which also means that there is a
    // largest card to look at.
    for (int i = 0; i < 50; ++i) {
      const std::vector<int> ids = Open(pack.first, pack.second);
      ASSERT_EQ(ids.size(), size);
      ASSERT_EQ(std::set(ids.begin(), ids.end()).size(), size);
      ASSERT_LE(*std::ranges::max_element(ids), 135) << "diamonds come with the second round";
    }
  }
}

TEST_F(AlbumTest, APackThatCantBeFilledEnds) {
  data.ResetData(1);
  // Taken after ResetData, so that these are the lists of the album that has just begun. With all
  // three emptied and card 7 put into one, a pack has a single card to draw from. It must stop
  // there and not go on looking for the rest.
  auto& stages = *data.specialCardData;
  stages.specialLv0CardList.Clear();
  stages.specialLv1CardList.Clear();
  stages.specialLv2CardList.Clear();
  stages.specialLv0CardList.Add(7);
  EXPECT_EQ(Open(2), std::vector{7});
  EXPECT_EQ(Open(2), std::vector{7}) << "a double";
}

TEST_F(AlbumTest, EachAlbumHasItsBadgesAndOneThatHeHadIsWorthCoins) {
  const auto coins = [this] {
    int sum = 0;
    // IsCoin counts as 0 or 1, so prizes other than coins add nothing to the sum.
    for (const auto& reward : manager.GetSkinRewardData(true)) sum += reward.IsCoin() * reward.rewardNum;
    return sum;
  };
  // Both are read before the badge is won, as the album names no badge once he has it and the
  // album has come again. The 100 coins that then take its place are measured against this sum.
  const int badge = manager.GetCurBadgeRewardID(), before = coins();
  // The badges lie two numbers apart: album 1 has 20009, album 2 has 20011.
  EXPECT_EQ(badge, 20007 + 2 * manager.GetAlbum());
  Give(1, 135);
  data.TryGrantBadgeAfterPick();
  EXPECT_TRUE(player::UserAvatarData::Instance().badgeList.Contains(badge));
  EXPECT_EQ(manager.GetCurBadgeRewardID(), badge) << "in the box, which is still to be opened";
  data.ResetData(1);  // the album comes again
  EXPECT_EQ(manager.GetCurBadgeRewardID(), 0);
  EXPECT_EQ(coins(), before + 100);
}

TEST_F(AlbumTest, WhoLooksAtCardsBeforeThereIsAnAlbumIsLedThereLater) {
  OpenFirstPack();
  EndSeason();
  ASSERT_EQ(manager.State(), ActivityState::OFF);
  home::TabPage& page = *UICtrlCollectCardsMain::OpenUI();
  page.OnJump2Page();
  // A visit without an album must not use up the guide, or he wouldn't be led when there is
  // something to show. The same call an hour later, with the next season on, does set the mark.
  EXPECT_FALSE(data.CollectionStartGuideShow);
  ui::GUIManager::Instance().CloseAllUI();
  user().AppTime = user().AppTime.Get().AddSeconds(3600);
  Check();
  page.OnJump2Page();
  EXPECT_TRUE(data.CollectionStartGuideShow);
}

// Pop-ups that wait ask whether the album is on, time and again.
TEST_F(AlbumTest, WhoeverAsksWhetherItIsOnStoresNothing) {
  struct {
    int count = 0;
    void Add(int) { ++count; }
  } stored;
  // Asked once before anyone listens, so that a value stored at the first question isn't counted.
  // What matters is that asking again changes nothing.
  ASSERT_TRUE(manager.GetActivitySwitch());
  data.CurSkinReward.OnValueChanged.Add(engine::On<&decltype(stored)::Add>(&stored));
  EXPECT_TRUE(manager.GetActivitySwitch());
  // The listener points to a local variable and has to go before that does.
  data.CurSkinReward.OnValueChanged.RemoveAll();
  EXPECT_EQ(stored.count, 0);
}

TEST_F(AlbumTest, BooksAndTheAlbumPayOnce) {
  const int badge = manager.GetCurBadgeRewardID();
  Give(1, 9);
  const int coins = user().Gems;
  StartAnew();
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_TRUE(data.alreadyCollectBook.Contains(1));
  StartAnew();
  EXPECT_EQ(user().Gems, coins + 100);

  Give(1, 135);
  // A pack is still waiting when the album is full, so one start has to deal with the pack, the
  // books, the badge and the change of round together.
  RewardManager::Instance().SendReward(rewards::RewardList{{281, 1}}, "test");
  StartAnew();
  EXPECT_EQ(data.curLoopNum, 2);
  EXPECT_TRUE(player::UserAvatarData::Instance().badgeList.Contains(badge));
  EXPECT_EQ(data.diamondCardGroupType.Count(), 9);
  // Measured anew once round two has begun. Another start with nothing new must leave both the
  // coins and the round as they are.
  const int afterRound = user().Gems;
  StartAnew();
  EXPECT_EQ(user().Gems, afterRound);
  EXPECT_EQ(data.curLoopNum, 2);
}

TEST_F(AlbumTest, ACompleteAlbumIsPaidWhenTheSeasonEnds) {
  Give(1, 135);
  CollectCardTableAsset = {};  // the phone is a new one, which hasn't looked at the season's cards yet
  // Validate runs while the card table is empty, and the table is filled only afterwards. The end
  // of the season then has to recognize a full album without having seen its cards earlier.
  CollectCardConfigValidator::Validate();
  tests::LoadTables({"CollectCardTable"});
  const int coins = user().Gems;
  EndSeason();
  EXPECT_EQ(manager.State(), ActivityState::OFF);
  EXPECT_GT(user().Gems, coins + 2000);
  // The prize of the season's end doesn't begin a second round, unlike that of an album which is
  // filled while the season runs.
  EXPECT_EQ(data.curLoopNum, 1);
  const int settled = user().Gems;
  user().AppTime = user().AppTime.Get().AddSeconds(3600);
  Check();
  EXPECT_EQ(manager.State(), ActivityState::ON) << "the next season";
  EXPECT_EQ(user().Gems, settled);
  EXPECT_EQ(data.selfRoundNum, 2);
}

TEST_F(AlbumTest, StarsAreOfferedOnceBeforeTheyEnd) {
  OpenFirstPack();
  Give(1, 135);
  // A hundred more copies of each of six cards give plenty of stars, enough to buy a box and still
  // have some left.
  Give(130, 135, 100);
  // With each book marked as paid, no page about a book comes first, and the album itself is the
  // next thing to be offered.
  for (const auto& book : CollectCardBookTableAsset.Rows()) data.alreadyCollectBook.Add(book.ID);
  data.UpdateRedPoint(false);
  ASSERT_TRUE(data.CanExchange());
  const int stars = data.curStarNum;
  // Round two begins without stars, as the last check shows, so the exchange has to come before
  // the prize of the album. Buying a box brings the exchange back while stars remain, and leaving
  // it needs an answer.
  manager.OfferPrizes();
  Wait(1);
  ASSERT_TRUE(UICtrlCollectCardsStarExchange::UICtrl()) << "a full album waits for that";
  Click("GreenBtn");
  Wait(2);
  EXPECT_LT(data.curStarNum, stars);
  Click("NormalBtn");
  Wait(3);
  ASSERT_TRUE(UICtrlCollectCardsStarExchange::UICtrl()) << "there is more to buy";
  Click("CloseBtn");
  Wait(1);
  Click("No_Btn");  // he is asked first
  Wait(2);
  EXPECT_TRUE(UICtrlCollectCardsGiftBoxReward::UICtrl());
  EXPECT_EQ(data.curLoopNum, 2);
  EXPECT_EQ(data.curStarNum, 0);
}

TEST_F(AlbumTest, ASeasonEndsOnceItsLastStarsAreSpentOrLeft) {
  OpenFirstPack();
  Give(130, 135, 100);
  data.UpdateRedPoint(false);
  UICtrlCollectCardsStarExchange::OpenUI();
  Wait(1);
  EndSeason();
  Wait(1);
  EXPECT_EQ(manager.State(), ActivityState::SETTLE);
  const auto* boxes = UICtrlCollectCardsStarExchange::UICtrl();
  ASSERT_TRUE(boxes && boxes->IsLast()) << "in place of the one that he had open";
  // The back button asks a question each time. The first two answers keep the window, which the
  // next pass asserts, and No_Btn leaves it; that one must come last.
  for (const char* answer : {"Yes_Btn", "Close_Btn", "No_Btn"}) {
    ASSERT_TRUE(UICtrlCollectCardsStarExchange::UICtrl()) << answer;
    PressBack();
    Wait(1);
    Click(answer);
    Wait(1);
  }
  // The state is looked at again now that the stars are gone, which takes it from SETTLE to OFF
  // and leaves the album empty.
  Check();
  EXPECT_EQ(manager.State(), ActivityState::OFF);
  EXPECT_EQ(data.GetActiveCardNumber(), 0);
}

TEST_F(AlbumTest, BooksThatFillUpUnseenAreTold) {
  OpenFirstPack();
  Give(1, 9);
  const int coins = user().Gems;
  StartAnew();
  Wait(1);
  EXPECT_EQ(user().Gems, coins + 100);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  EXPECT_NE(
      TextOf("ContentText")
          .find(config::GameTable::GetStr(manager.GetSkinBookNameID(*CollectCardBookTableAsset.Lookup(1)))),
      std::string::npos);
  Click("NormalBtn");
  Wait(2);

  Give(1, 135);
  // The books count as paid already, so the coins and the text of the next window can come from
  // the album alone.
  for (const auto& book : CollectCardBookTableAsset.Rows()) data.alreadyCollectBook.Add(book.ID);
  const int before = user().Gems;
  StartAnew();
  Wait(1);
  EXPECT_GT(user().Gems, before + 1000);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  EXPECT_EQ(TextOf("ContentText"), config::GameTable::GetStr(930383)) << "the album's own prize";
}

TEST_F(AlbumTest, DoublesPay) {
  data.ResetData(1);
  Give(5, 5, 3);
  Give(1, 1, 2);
  const int star = CollectCardTableAsset.Lookup(5)->StarLv;
  // Cards were put in directly, so the stars are counted anew. One copy of each card is kept: two
  // doubles of card 5 and one of card 1 pay.
  data.ReSetStarNum();
  ASSERT_EQ(data.curStarNum, 2 * star + 1);
  // One star more than there is. The request is refused as a whole, and no card goes.
  EXPECT_FALSE(data.UpdateStarNum(2 * star + 2));
  EXPECT_EQ(data.GetCardNumber(5), 3);
  EXPECT_TRUE(data.UpdateStarNum(star + 1)) << "what there is most of goes first, then the cheapest";
  EXPECT_EQ(data.GetCardNumber(5), 2);
  EXPECT_EQ(data.GetCardNumber(1), 1);
  // The one double left is of card 5. If that card had three stars, he would begin with 7, have 3
  // after paying 4, and paying 1 more would spend the card and bring back 2.
  EXPECT_TRUE(data.UpdateStarNum(1));
  EXPECT_EQ(data.curStarNum, star - 1) << "the rest comes back in cards of one star";
}

TEST_F(AlbumTest, DiamondsComeWithTheSecondRound) {
  data.ResetData(2);
  const int rare = data.GetCurrentDiamondRareCardId();
  UICtrlCollectCardsCardTips::OpenUI(rare);
  EXPECT_EQ(TextOf("DescTxt"), config::GameTable::GetStr(930382)) << "only royal packs hold it";
  UICtrlCollectCardsCardTips::CloseUI();
  // Enough packs for all nine diamonds, 136 to 144, to turn up, the rare one among them.
  for (int i = 0; i < 300; ++i) Open(4);
  int diamonds = 0;
  for (int id = 136; id <= 144; ++id) diamonds += data.HaveCard(id);
  EXPECT_EQ(diamonds, 9);
  for (int i = 0; i < 30; ++i) {
    data.ResetData(3);
    // The first pass asks that round three picks another rare card than round two did. The later
    // ones ask only that there is one, as a random choice may well repeat.
    ASSERT_NE(data.GetCurrentDiamondRareCardId(), i ? 0 : rare);
    ASSERT_TRUE(data.IsDiamondCardGroupStateValid());
  }
}

TEST_F(AlbumTest, AWildCardBecomesAMissingCard) {
  data.IsAlertFirstOpen = true;
  // Leaves two gaps, 1 and 135. The silver card can fill the first and a golden one the second, so
  // the second of the two golden cards finds nothing to become.
  Give(2, 134);
  RewardManager::Instance().SendReward(rewards::RewardList{{295, 1}, {293, 2}}, "test",
                                       {.deferWildCards = true});
  EXPECT_EQ(WildCardRewardFlow::WildCardType(), 1) << "the silver one comes first";
  EXPECT_FALSE(WildCardRewardFlow::Choose(135)) << "a golden card";
  EXPECT_FALSE(WildCardRewardFlow::Choose(2)) << "it is there already";
  EXPECT_TRUE(WildCardRewardFlow::Choose(1));
  EXPECT_TRUE(WildCardRewardFlow::Choose(135));
  EXPECT_EQ(data.GetActiveCardNumber(), 135);
  EXPECT_FALSE(manager.HasAnyChooseableCard(WildCardRewardFlow::WildCardType()));
  const int coins = user().Gems;
  WildCardRewardFlow::TryResolveNoChooseableCard();
  // A claim that has no prize to fall back on must leave the queue as well, or it would block
  // those behind it.
  WildCardRewardFlow::Enqueue({.cards = {.Count = 1}});  // with nothing in its place
  WildCardRewardFlow::TryResolveNoChooseableCard();
  EXPECT_TRUE(NativeWildCardRewardData::Instance().claims.IsEmpty());
  Wait(1);
  StartAnew();
  EXPECT_GE(user().Gems, coins + 1000) << "in place of the last one";
  EXPECT_TRUE(NativeWildCardRewardData::Instance().claims.IsEmpty());
}

TEST_F(AlbumTest, AWildCardThatWaitsAsTheSeasonEndsIsOfferedInTheNextOne) {
  const auto& claims = NativeWildCardRewardData::Instance().claims;
  OpenFirstPack();
  RewardManager::Instance().SendReward(rewards::RewardList{{293, 1}}, "test");
  Wait(2);
  ASSERT_TRUE(UICtrlCollectCardsWildCardSelection::UICtrl());
  EndSeason();
  ASSERT_EQ(manager.State(), ActivityState::OFF);
  // Choosing is refused while there is no album, and the refusal doesn't use up the claim. It
  // survives the end of the season and is offered again after the next free pack.
  EXPECT_FALSE(WildCardRewardFlow::Choose(135)) << "the album is gone";
  Wait(2);
  EXPECT_FALSE(UICtrlCollectCardsWildCardSelection::UICtrl());
  EXPECT_EQ(claims.Count(), 1);
  Click("CloseBtn");  // the season's last words
  user().AppTime = user().AppTime.Get().AddSeconds(3600);
  Check();
  ASSERT_EQ(manager.State(), ActivityState::ON);
  OpenFirstPack();
  Wait(1);
  EXPECT_TRUE(UICtrlCollectCardsWildCardSelection::UICtrl());
  EXPECT_TRUE(WildCardRewardFlow::Choose(135));
  EXPECT_TRUE(claims.IsEmpty());
}

// The season's last page waits behind that of the card.
TEST_F(AlbumTest, WhoHasntChosenACardAsTheSeasonEndsCanStillSpendHisStars) {
  OpenFirstPack();
  Give(130, 134, 100);
  RewardManager::Instance().SendReward(rewards::RewardList{{293, 1}}, "test");
  Wait(2);
  ASSERT_TRUE(UICtrlCollectCardsWildCardSelection::UICtrl());
  // The end of the season takes away the page for choosing a card, and the one for spending stars
  // follows. The claim itself is kept.
  EndSeason();
  Wait(2);
  EXPECT_FALSE(UICtrlCollectCardsWildCardSelection::UICtrl());
  EXPECT_TRUE(UICtrlCollectCardsStarExchange::UICtrl());
  EXPECT_EQ(NativeWildCardRewardData::Instance().claims.Count(), 1) << "it waits for the next season";
}

TEST_F(AlbumTest, AnHourOfBiggerPacks) {
  // Counts back from the end: 80580 minutes are 56 days less an hour, so day 0 is the first day of
  // the season. The loop then looks at each day twelve hours in.
  const DateTime begin = user().AppTime.Get().AddSeconds(manager.RemainTime() - 80580 * 60);
  int days = 0;
  for (int day = 0; day < 56; ++day) {
    user().AppTime = begin.AddSeconds(day * 86400.0 + 12 * 3600);
    // Asking is what starts the hour, so it has the full 3600 seconds left right afterwards. The
    // clock then goes two hours back, to before that start, and on to one second after the end;
    // both times the answer is no.
    if (!manager.IsXLWeek()) continue;
    ++days;
    EXPECT_GE(day, 14) << "from the third week on";
    EXPECT_EQ(manager.GetXLRemainTime(), 3600);
    user().AppTime = user().AppTime.Get().AddSeconds(-7200);
    EXPECT_FALSE(manager.IsXLWeek()) << "a clock set back";
    user().AppTime = user().AppTime.Get().AddSeconds(7200 + 3601);
    EXPECT_FALSE(manager.IsXLWeek()) << "once a day";
  }
  EXPECT_GE(days, 10);
}

TEST_F(AlbumTest, AWrongAlbumIsRefused) {
  EXPECT_TRUE(CollectCardConfigValidator::FindMistakes().empty());
  struct Case {
    const char* mistake;
    void (*make)(std::vector<CollectCardDiamondRuleTableData>&);
  };
  const Case cases[] = {
      {"卡包 4 的钻石卡概率和超过 10000", [](auto& rules) { rules[3].Prob = 9900; }},
      {"钻石规则 1 保底阈值必须严格递增且大于 0",
       [](auto& rules) {
         // The second step equals the first, so the list doesn't rise strictly.
         rules[0].GuaranteeThresholdList = {5, 5, 9};
       }},
      {"钻石规则 2 MaxTimes 必须大于 0", [](auto& rules) { rules[1].MaxTimes = 0; }},
  };
  // A copy of the right rows. Each case spoils a fresh one, so the mistake of one case can't show
  // up in the next, and exactly one message is expected each time.
  const auto all = CollectCardDiamondRuleTableAsset.Rows();
  for (const Case& wrong : cases) {
    auto rows = all;
    wrong.make(rows);
    config::Table<CollectCardDiamondRuleTableData> table;
    for (const auto& row : rows) table.Add(row);
    CollectCardDiamondRuleTableAsset = std::move(table);
    EXPECT_EQ(CollectCardConfigValidator::FindMistakes(), std::vector<std::string>{wrong.mistake});
  }
}

// How long a player with so many packs a day takes for the album. MATCH3_ALBUMS=1000 plays as many of them, and prints
// the days to each book.
TEST_F(AlbumTest, TheFirstBookClosesInTheFirstWeekAndTheAlbumInEight) {
  const char* wanted = std::getenv("MATCH3_ALBUMS");
  const size_t albums = wanted ? size_t(std::atoi(wanted)) : 30;
  struct Row {
    int packsADay;
    std::pair<int, int> first, all;  // days of the album in the middle
  };
  for (const Row& row : {Row{4, {3, 7}, {35, 45}}, Row{3, {4, 9}, {48, 60}}}) {
    std::array<std::vector<int>, 15> days;  // to each book
    for (size_t album = 0; album < albums; ++album) {
      data.ResetData(1);
      for (int day = 1, books = 0; books < 15 && day < 100; ++day) {
        // The packs take turns: four a day are packs 1, 2, 3 and 1, three a day are one of each.
        for (int pack = 0; pack < row.packsADay; ++pack) Open(1 + pack % 3);
        // A full book is found again and again until it is marked, so the loop ends only because
        // of the next line. Days are stored in the order in which books fill up, not by their
        // numbers: days[0] is for whichever was first.
        while (const auto* book = data.FindPendingBook()) {
          data.alreadyCollectBook.Add(book->ID);
          days[size_t(books++)].push_back(day);
        }
      }
    }
    for (auto& book : days) {
      // An album that isn't full after 99 days leaves a list short. This also makes sure that the
      // middle one exists.
      ASSERT_EQ(book.size(), albums) << "each album is filled";
      std::ranges::sort(book);
    }
    // The lists are sorted by now, so this is the median: of 30 albums, the one at index 15. The
    // printed range leaves out a tenth at either end.
    const auto middle = [&](size_t book) { return days[book][albums / 2]; };
    EXPECT_GE(middle(0), row.first.first);
    EXPECT_LE(middle(0), row.first.second);
    EXPECT_GE(middle(14), row.all.first);
    EXPECT_LE(middle(14), row.all.second);
    for (size_t book = 0; book < 15 && wanted; ++book) {
      std::printf("%d packs a day, book %2zu: day %d (%d to %d)\n", row.packsADay, book + 1, middle(book),
                  days[book][albums / 10], days[book][albums * 9 / 10]);
    }
  }
}

}  // namespace
