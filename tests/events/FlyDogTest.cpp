// The flying dog: up with won levels, down with lost ones, and the gifts of its landings.
#include "events/flydog/FlyDogActivityManager.h"

#include "events/flydog/FlyDogWindows.h"
#include "net/cloud/CloudRecords.h"
#include "rewards/ui/RewardWindows.h"
#include "support/MissingPictures.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Reports the ends of levels straight to the manager and checks the height, balloons and gifts
// that result, and when the page comes by itself. The constructor sets level and date before
// Begin(), since the page shows itself at that start. Play() leaves the main screen for the
// levels; ComeHome() returns and leaves eight seconds for a page to appear. The tests change the
// shared data of user() directly where a state would be long to reach.
struct FlyDogTest : tests::TimedEvents {
  FlyDogActivityManager& dog = FlyDogActivityManager::Instance();
  FlyDogTest() : TimedEvents({"PosterFlyDogTable"}) {
    user().MaxLevel = 18;
    user().FlyDogIsPop = false;
    user().FixAppTime(DateTime(2026, 3, 16, 12));  // a Monday
    Begin();
  }
  void Play(int levels, LevelEnd end) {
    GoTo(ENState::enGamePlay);
    for (int i = 0; i < levels; ++i) dog.OnLevelEnds(end);
  }
  // Tests that later ask whether the page has come need the first one gone, or UICtrl() would be
  // set already and prove nothing.
  void CloseFirstPage() {
    Wait(1);
    Click("CloseBtn");
    Wait(1);
    user().FlyDogIsGuide = true;  // its way was shown
  }
  static void ComeHome() {
    GoTo(ENState::enMain);
    Wait(8);
  }
};

TEST_F(FlyDogTest, ClimbsToItsLandingsAndKeepsTheirGifts) {
  Wait(1);
  ASSERT_TRUE(UICtrlFlyDog::UICtrl()) << "it shows itself at the level that it opens with";
  EXPECT_EQ(TextOf("ProgressText"), "0/3");
  Click("CloseBtn");
  Wait(1);
  // Three wins fill "0/3" and reach the first landing; the fourth is the first of four towards the
  // next, hence "1/4".
  Play(4, LevelEnd::Won);
  ComeHome();
  ASSERT_TRUE(UICtrlFlyDog::UICtrl()) << "the first landing";
  EXPECT_EQ(TextOf("ProgressText"), "1/4");
  EXPECT_EQ(dog.RedPointCount(), 1);
  const int coins = user().Gems;
  EXPECT_FALSE(dog.ClaimRank(1).empty());
  EXPECT_TRUE(dog.ClaimRank(1).empty()) << "once";
  EXPECT_TRUE(dog.ClaimRank(2).empty()) << "it isn't there yet";
  StartAnew();
  EXPECT_TRUE(dog.ClaimRank(1).empty());
  // Exactly one gift of 100, though ClaimRank(1) was called three times, the last time after a new
  // start.
  EXPECT_EQ(user().Gems, coins + 100);
}

TEST_F(FlyDogTest, InvitesAlsoWhoIsFurtherAtItsFirstRun) {
  CloseFirstPage();
  // Level 25 lies beyond the 18 at which the fixture starts, so an invitation bound to exactly
  // that level would fail here.
  user().MaxLevel = 25;
  user().FlyDogIsPop = false;
  StartAnew();
  EXPECT_TRUE(Comes<UICtrlFlyDog>());
}

TEST_F(FlyDogTest, TheFirstVisitShowsAlsoHowFarItHasComeMeanwhile) {
  Wait(1);
  // CloseFirstPage() won't do here: it sets FlyDogIsGuide, and the next visit would no longer
  // count as the first.
  Click("CloseBtn");  // before it has told its way
  Wait(1);
  Play(3, LevelEnd::Won);
  ComeHome();
  Wait(6);
  ASSERT_TRUE(UICtrlFlyDog::UICtrl());
  const UIViewFlyDog& page = *UICtrlFlyDog::UICtrl()->View();
  // Three wins lead to the first landing, index 0, so the dog has to stand at about its height.
  EXPECT_NEAR(page.Dog->GetNode().Position().y, page.Landings[0]->Root()->Position().y, 100);
}

TEST_F(FlyDogTest, FallsBackToTheLandingWithItsLastBalloon) {
  Play(2, LevelEnd::Failed);
  EXPECT_EQ(user().FlyDogCurRankLives, 3) << "there is nothing to lose on the meadow";
  // Five wins pass the landing at 3 and stop at 5. Two failures then leave one of three balloons,
  // Stuck takes none, and GivenUp takes the last: back to level 3 with three balloons again.
  Play(5, LevelEnd::Won);
  Play(2, LevelEnd::Failed);
  EXPECT_EQ(dog.GetFlyDogCurLives(), 1);
  Play(1, LevelEnd::Stuck);
  EXPECT_EQ(dog.GetFlyDogCurLives(), 1) << "the same try goes on";
  // Lives until the end of the test, so the fall below also happens while the pictures are
  // missing.
  const tests::MissingPictures pictures{{"flydogactivity"}};
  EXPECT_EQ(dog.GetFlyDogCurLives(), 1) << "he is warned also while its pictures come";
  Play(1, LevelEnd::GivenUp);
  EXPECT_EQ(user().FlyDogCurPassLevel, 3);
  EXPECT_EQ(user().FlyDogCurRankLives, 3);
}

TEST_F(FlyDogTest, ItHangsOnAsManyBalloonsOnAnotherPhone) {
  Play(5, LevelEnd::Won);
  Play(1, LevelEnd::Failed);
  const net::CsDataBase& cloud = *net::CloudRecords::All().Find(storage::UserDataType::fly_dog);
  const std::string bytes = cloud.GetUploadData();
  // Overwrites the count after the upload was written, so that the 2 expected below can come only
  // from the applied bytes.
  user().FlyDogCurRankLives = 3;
  cloud.ApplyData(bytes);
  EXPECT_EQ(dog.GetFlyDogCurLives(), 2);
  Play(1, LevelEnd::Failed);
  EXPECT_EQ(dog.GetFlyDogCurLives(), 1);
  EXPECT_EQ(user().FlyDogCurPassLevel, 5);
}

TEST_F(FlyDogTest, ItsPageShowsAFallFromTheHighestPlaceUnlessItHasRisenAgain) {
  CloseFirstPage();
  user().FlyDogPosterFailPopup = true;
  Play(2, LevelEnd::Won);
  // Three failures use up the three balloons below the first landing, so he falls from 2 to 0.
  // Seen() keeps the 2 as the height from which the page shows the fall, until a win or a visit
  // clears it.
  Play(3, LevelEnd::Failed);
  EXPECT_TRUE(dog.Seen().hasFallen);
  EXPECT_EQ(dog.Seen().height, 2);
  Play(1, LevelEnd::Won);
  EXPECT_FALSE(dog.Seen().hasFallen);
  EXPECT_EQ(dog.Seen().height, 0);
  ComeHome();
  EXPECT_FALSE(UICtrlFlyDog::UICtrl()) << "that is made good";
  Play(3, LevelEnd::Failed);
  ComeHome();
  ASSERT_TRUE(UICtrlFlyDog::UICtrl()) << "it comes by itself";
  EXPECT_EQ(TextOf("ProgressText"), "0/3");
  EXPECT_EQ(dog.Seen().height, 0) << "it was seen";
  GoTo(ENState::enGamePlay);
  // Up to 2, down to 0, then three wins to the landing at 3: a fall that has been made good isn't
  // shown.
  Play(2, LevelEnd::Won), Play(3, LevelEnd::Failed), Play(3, LevelEnd::Won);
  EXPECT_FALSE(dog.Seen().hasFallen) << "it has reached the first landing";
  EXPECT_EQ(dog.Seen().height, 0);
}

TEST_F(FlyDogTest, WhatWasNotTakenIsGivenAtTheEnd) {
  CloseFirstPage();
  // Seven wins reach two landings, 3 + 4. The coins expected at the end are the 100 of the first
  // one's gift.
  Play(7, LevelEnd::Won);
  const int coins = user().Gems;
  user().FixAppTime(DateTime(2026, 3, 19, 1));
  GoTo(ENState::enMain);
  Check();
  dog.GiveUpTokens();  // as its page does when it is left
  EXPECT_TRUE(dog.IsSettling()) << "the gifts come first";
  Wait(2);
  ASSERT_TRUE(UICtrlFlyDog::UICtrl()) << "its page, once more";
  // How many taps the page needs before it closes isn't fixed here; the loop stops as soon as it
  // is gone, and after three at the latest.
  for (int i = 0; i < 3 && UICtrlFlyDog::UICtrl(); ++i) Click("CloseBtn"), Wait(1);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  Wait(2);
  Click("NormalBtn");
  Wait(3);
  Check();
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_EQ(dog.State(), ActivityState::OFF);
}

TEST_F(FlyDogTest, AtTheTopOneTapCollectsAllGifts) {
  CloseFirstPage();
  Play(25, LevelEnd::Won);
  const int coins = user().Gems;
  ComeHome();
  // The page may not have come by itself, so it is opened as by a tap on its icon.
  if (!UICtrlFlyDog::UICtrl()) dog.OpenPageOnTap(), Wait(8);
  ASSERT_TRUE(UICtrlFlyDog::UICtrl());
  // One gift for each of the five ranks, none of them claimed on the way.
  EXPECT_EQ(dog.GetFlyDogRemainRewardCount(), 5);
  Click("ClaimBtn");
  Wait(3);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  Click("NormalBtn");
  Wait(3);
  EXPECT_EQ(dog.GetFlyDogRemainRewardCount(), 0);
  EXPECT_GT(user().Gems, coins);
  EXPECT_EQ(dog.State(), ActivityState::OFF);
}

TEST_F(FlyDogTest, NothingIsOfferedAtTheEndWhenItsLastPageWasEmptied) {
  CloseFirstPage();
  Play(4, LevelEnd::Won);
  user().FixAppTime(DateTime(2026, 3, 19, 1));
  ComeHome();
  Check();
  Wait(2);
  ASSERT_TRUE(UICtrlFlyDog::UICtrl());
  // Takes the gift directly from the manager while the page is open, so closing the page finds
  // nothing left to give.
  EXPECT_FALSE(dog.ClaimRank(1).empty());
  // Capturing starts only here, so that messages from the steps before don't count;
  // GetCapturedStderr() ends it.
  testing::internal::CaptureStderr();
  for (int i = 0; i < 3 && UICtrlFlyDog::UICtrl(); ++i) Click("CloseBtn"), Wait(1);
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "") << "a window without rewards complains";
  Check();
  EXPECT_EQ(dog.State(), ActivityState::OFF);
}

TEST_F(FlyDogTest, AClimbedLadderMakesTheNextOneHarder) {
  Play(25, LevelEnd::Won);
  EXPECT_TRUE(user().FlyDogIsFinishAllLevel);
  for (int rank = 1; rank <= 5; ++rank) EXPECT_FALSE(dog.ClaimRank(rank).empty());
  // The clock hasn't moved: taking the last gift ends the event before its time.
  EXPECT_EQ(dog.State(), ActivityState::OFF);
  user().FixAppTime(DateTime(2026, 3, 30, 12));
  GoTo(ENState::enMain);
  Check();
  EXPECT_EQ(dog.State(), ActivityState::ON);
  EXPECT_EQ(user().FlyDogDifficultyRank, 4);
}

TEST_F(FlyDogTest, ItsLaddersCanBeClimbed) {
  EXPECT_TRUE(FindFlyDogMistakes().empty());
  PosterFlyDogTable table;
  // A single rank that asks for no levels has to be reported as exactly one mistake.
  table.Add({.ID = 1, .RankData = {{{.rank = 1, .rewardId = 1801, .totalLevel = 0, .levelCount = 0}}}});
  // The check reads the table from GameTable, so the faulty one has to take the place of the
  // loaded one.
  std::swap(config::GameTable::PosterFlyDogTableAsset, table);
  EXPECT_EQ(FindFlyDogMistakes().size(), 1u);
}

}  // namespace
