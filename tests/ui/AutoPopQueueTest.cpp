// Home shows its pop-ups one after another, and is never left locked.
#include <gmock/gmock.h>

#include "activities/Activities.h"
#include "support/Windows.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/WindowList.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"
#include "ui/popups/PopOrder.h"

namespace {

using namespace ui;
using core::EventDispatcher;

// CloseTop in the fixture clicks this button by its name.
struct UIViewPop : UIViewBase {
  CLOSE_BUTTONS(CloseBtn);
};
// A window class has one instance at a time, so two classes are needed for a pop-up to open while
// a cancelled one still stands.
template <class T>
struct Pop : UICtrlBase<T, UIViewPop> {};
class UICtrlFirstForTests : public Pop<UICtrlFirstForTests> {};
class UICtrlSecondForTests : public Pop<UICtrlSecondForTests> {};

struct AutoPopQueueTest : tests::Windows {
  AutoPopQueueTest() {
    WindowList::All().Add<UICtrlFirstForTests>();
    WindowList::All().Add<UICtrlSecondForTests>();
    AutoPopTable table;
    // The third number ranks the groups, the higher first, and the fourth ranks within a group: 4
    // and 6 come before 3 and 1, then 2, then 5.
    for (const AutoPopTableData& row : {AutoPopTableData{1, 0, 5, 1},
                                        {2, 0, 3, 9},
                                        {3, 0, 5, 7},
                                        {4, 0, 9, 1},
                                        {5, 0, 1, 1},
                                        {6, 0, 9, 0}}) {
      table.Add(row);
    }
    config::GameTable::AutoPopTableAsset = std::move(table);
    EventDispatcher::AddListener(ui::event::OnAutoPopBlockRaycast, On<&AutoPopQueueTest::OnBlocked>(this));
  }
  // The queue, the dispatcher and the table outlive each test. What is left is cleared, home is
  // left as absent, and the listener goes before the fixture it points to.
  ~AutoPopQueueTest() override {
    EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
    EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
    EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
    EventDispatcher::RemoveListener(ui::event::OnAutoPopBlockRaycast, On<&AutoPopQueueTest::OnBlocked>(this));
    config::GameTable::AutoPopTableAsset = {};
  }
  void OnBlocked(bool isBlocked) { isHomeBlocked = isBlocked; }

  // Tells when its turn has come. Its window is one of two, so that a cancelled one may still stand there.
  AutoPopConfig Config(int id) {
    AutoPopConfig config = AutoPopUIManager::CreateConfig<UICtrlFirstForTests>(UIPopDefinitionEnum(id));
    // Notes the id before any window opens, so shown is the order in which turns came. Where a
    // test replaces CreateUI, nothing is noted.
    config.CreateUI = [this, id]() -> IUICtrlBase* {
      shown.push_back(id);
      if (UICtrlFirstForTests::UICtrl()) return UICtrlSecondForTests::OpenUI();
      return UICtrlFirstForTests::OpenUI();
    };
    return config;
  }
  void Add(int id) { queue.OpenUI(Config(id)); }
  static void Home() { EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart); }
  static void Leave() { EventDispatcher::Notify(ui::event::AutoUIPopCheckPause); }
  // When it returns, the next pop-up in line is already open, so tests look at shown right after
  // it.
  static void CloseTop() {
    Wait(0.5f);
    Click("CloseBtn");
    Step(2);
  }

  AutoPopUIManager& queue = AutoPopUIManager::Instance();
  std::vector<int> shown;
  bool isHomeBlocked = false;
};

using testing::ElementsAre;

// Home is not there while the first four are added, so nothing opens before Home() and the order
// of adding doesn't matter.
TEST_F(AutoPopQueueTest, ShowsGroupsInOrderWhateverHappensToThem) {
  Add(2);
  Add(1);
  Add(5);
  AutoPopConfig broken = Config(3);
  // Takes the place of the function that writes to shown, which is why 3 doesn't appear in it. Its
  // failure must not stop those behind it.
  broken.CreateUI = []() -> IUICtrlBase* { throw std::runtime_error("no template"); };
  queue.OpenUI(broken);
  EXPECT_FALSE(isHomeBlocked);
  Home();
  EXPECT_TRUE(isHomeBlocked);
  EXPECT_THAT(shown, ElementsAre(1));  // 3 has the better place, and fails

  Add(4);  // waits, though it has a better place
  Add(0);  // what the player taps comes last while home is blocked
  EXPECT_THAT(shown, ElementsAre(1));
  // Cancelling frees the place at once, so 4 opens in the second window beside the first.
  queue.CancelUI(1);  // its window stays
  EXPECT_THAT(shown, ElementsAre(1, 4));
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(1, 4, 2));
  UICtrlFirstForTests::UICtrl()->Destroy();  // the cancelled one has nothing to say any more
  EXPECT_THAT(shown, ElementsAre(1, 4, 2));
  CloseTop();
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(1, 4, 2, 5, 0));
  EXPECT_TRUE(isHomeBlocked);
  CloseTop();
  EXPECT_FALSE(isHomeBlocked);
  EXPECT_EQ(queue.PopCount(), 0);
  Add(2);  // home is there: at once
  EXPECT_EQ(shown.back(), 2);
}

// Another phone's progress comes while a question holds the pop-ups: they were the old one's.
TEST_F(AutoPopQueueTest, ForgetsWhatWaitsForAHomeThatIsntThere) {
  Add(2);
  Leave();
  EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  Home();
  EXPECT_THAT(shown, ElementsAre());
  EXPECT_EQ(queue.PopCount(), 0);
}

TEST_F(AutoPopQueueTest, OneThatTheTableDoesntKnowIsOverWhenItsWindowGoes) {
  Home();
  Add(777);
  Add(2);
  // It still counts as present while its window is open, though it has left the line.
  EXPECT_TRUE(queue.HasPop(UIPopDefinitionEnum(777)));
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(777, 2));
  CloseTop();
  EXPECT_FALSE(isHomeBlocked);
}

// 3 and 1 form a group. 4 and 6 rank higher but come when it has begun, so they wait until 1 is
// closed too.
TEST_F(AutoPopQueueTest, AGroupThatHasBegunIsShownToItsEnd) {
  Add(1);
  Add(3);
  Home();
  Add(4);
  Add(6);
  CloseTop();
  CloseTop();
  CloseTop();
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(3, 1, 4, 6));
}

TEST_F(AutoPopQueueTest, GoesOnWhereItWasWhenHomeComesBack) {
  bool isDue = false;
  int skipped = 0;
  AutoPopConfig later = Config(4);
  later.Condition = [&] { return isDue; };
  // Called when the condition fails at its turn. The pop-up isn't lost by that: it stays and is
  // asked again at the next Home().
  later.SkippedCallback = [&] { ++skipped; };
  queue.OpenUI(later);
  Add(1);
  Add(2);
  Home();
  EXPECT_THAT(shown, ElementsAre(1));
  EXPECT_EQ(skipped, 1);
  Leave();
  EXPECT_FALSE(isHomeBlocked);
  // Closing a window while home is away brings nothing on.
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(1));
  isDue = true;
  // Now that 4 is due, it goes before 2, which has waited just as long but ranks lower.
  Home();
  EXPECT_THAT(shown, ElementsAre(1, 4));
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(1, 4, 2));
}

// Its icon stands at home, or no longer does.
struct ProbeFair : activities::ActivityManagerBase, core::SingletonBase<ProbeFair> {
  ProbeFair()
      : ActivityManagerBase(
            {.ActivityID = 77, .ActivityName = "ProbeFair", .IconType = home::enIconType::enPinata}) {}
  bool CheckIconActive() override { return isThere; }
  int OpenLevel() const override { return 1; }
  double GetSecondsToNextOpen() const override { return -1; }
  void FindTimes() override {}
  void CheckState(bool) override {}
  void ClearTimes() override {}
  double SecondsLeft() const override { return -1; }
  bool isThere = true;
};
const core::Registration<activities::ActivityList> s_fair([](activities::ActivityList& activities) {
  activities.Add<ProbeFair>();
});

struct HomeVisitTest : AutoPopQueueTest {
  // Starts at 11, because rows 1 to 6 of the base fixture stay in the table.
  enum { Gift = 11, Event, OtherEvent, Offer, OtherOffer, Question, News, Result, SoonOver };
  // The numbers begin with 77, the ActivityID of ProbeFair, whose pages these are.
  enum { FairInvites = 7701, FairOffers, FairEnds, FairIsNew, FairIcon };
  HomeVisitTest() {
    // Here the third number stands for the sort of thing: 80 for prizes, down to 50 for events, 30
    // for offers and 20 for questions. A 9 puts one before its equals.
    for (const AutoPopTableData& row : {AutoPopTableData{Gift, 0, 80},
                                        {Event, 0, 50, 9},
                                        {OtherEvent, 0, 50},
                                        {Offer, 0, 30, 9},
                                        {OtherOffer, 0, 30},
                                        {SoonOver, 0, 50},
                                        {Question, 0, 20},
                                        {FairInvites, 0, 50},
                                        {FairOffers, 0, 30},
                                        {FairEnds, 0, 70},
                                        {FairIsNew, 0, 60, 9},
                                        {FairIcon, 0, 60},
                                        {News, 0, 60},
                                        {Result, 0, 70}})
      config::GameTable::AutoPopTableAsset.Add(row);
  }
  // Closes all that comes.
  std::vector<int> Stay() {
    // PopCount leaves out what is put off to a later visit, so the loop ends although HasPop may
    // still be true for some.
    shown.clear();
    Home();
    while (queue.PopCount() > 0) CloseTop();
    return shown;
  }
  // Things shown at the level's end are reported after OnLevelOver, which starts the count anew,
  // and before BeginVisit. They take up room that greetings would have had.
  std::vector<int> ComeFromLevel(int seenAtItsEnd = 0) {
    Leave();
    BetweenLevels::OnLevelOver();
    while (seenAtItsEnd-- > 0) BetweenLevels::OnShown(BetweenLevels::InLevel);
    queue.BeginVisit();
    return Stay();
  }
};

TEST_F(HomeVisitTest, GreetsWithTwoWindowsAndOneOfferAtATime) {
  // Added from the lowest rank to the highest, so the order shown can only come from the table.
  for (int id : {Question, OtherOffer, Offer, OtherEvent, Event, Gift}) Add(id);
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Gift, Event));
  EXPECT_FALSE(isHomeBlocked);
  EXPECT_TRUE(queue.HasPop(UIPopDefinitionEnum(OtherEvent)));
  Leave();
  // Without BeginVisit, coming home again makes no new room.
  EXPECT_THAT(Stay(), ElementsAre()) << "he was on another tab only";
  EXPECT_THAT(ComeFromLevel(), ElementsAre(OtherEvent, Offer));
  int closed = 0;
  AutoPopConfig newer = Config(OtherOffer);
  newer.CompleteCallback = [&] { ++closed; };
  // The same id is waiting already, and yet it is shown only once, with the newer callback. The
  // question stays behind, although a second place is free.
  queue.OpenUI(newer);
  EXPECT_THAT(ComeFromLevel(), ElementsAre(OtherOffer));
  EXPECT_EQ(closed, 1);
  Leave();
  Add(Gift);
  Add(Event);
  queue.CancelUI(Question);
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Gift, Event));
  EXPECT_THAT(ComeFromLevel(), ElementsAre());
}

TEST_F(HomeVisitTest, PrizesBesideTheQueueLeaveLessRoomForGreetings) {
  AutoPopConfig gift = Config(Gift);
  // Counts two more things as the gift opens. With it that makes three, and the event has to wait
  // for the next visit.
  gift.OpenCallback = [] {  // a pack of cards was in it, and a full book
    BetweenLevels::OnShown();
    BetweenLevels::OnShown();
  };
  queue.OpenUI(gift);
  Add(Event);
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Gift));
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Event));
}

// A streak's page, a small game, a lesson in the next level: with them there is room for three things.
TEST_F(HomeVisitTest, WhatElseComesBetweenTwoLevelsLeavesLessRoom) {
  for (int id : {Gift, Event, Offer}) Add(id);
  // Three things leave no room at all, and the gift comes nevertheless. After two there is room
  // for just one, as the next visits show.
  EXPECT_THAT(ComeFromLevel(3), ElementsAre(Gift)) << "prizes never wait";
  EXPECT_THAT(ComeFromLevel(2), ElementsAre(Event));
  EXPECT_THAT(ComeFromLevel(2), ElementsAre(Offer));
}

TEST_F(HomeVisitTest, WhatCameWithALevelLeavesRoomOnceHeWasAway) {
  Add(Event);
  EXPECT_THAT(ComeFromLevel(3), ElementsAre());
  Leave();
  // Clears what the level had used up, though no new level was played.
  BetweenLevels::OnReturn();
  queue.BeginVisit();
  EXPECT_THAT(Stay(), ElementsAre(Event));
}

TEST_F(HomeVisitTest, ANewEventNeedsTheRoomOfTwoAndWhatPointsAtItWaits) {
  for (int id : {int(FairIsNew), int(FairIcon), int(News), int(Event)}) Add(id);
  // FairIsNew ranks higher but needs two places, and after two things only one is left.
  EXPECT_THAT(ComeFromLevel(2), ElementsAre(News)) << "it takes a tap";
  EXPECT_THAT(ComeFromLevel(1), ElementsAre(FairIsNew));
  // One thing from the level and two for the new event.
  EXPECT_EQ(BetweenLevels::Things(), 3);
  EXPECT_THAT(ComeFromLevel(), ElementsAre(FairIcon));
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Event));
}

// Two that came first have put its pages off.
struct FairTest : HomeVisitTest {
  // Fills the room before home appears, so that all three pages are still waiting when a test
  // begins.
  FairTest() {
    for (int id : {FairInvites, FairOffers, FairEnds}) Add(id);
    BetweenLevels::OnLevelOver();
    for (int i = 0; i < 3; ++i) BetweenLevels::OnShown(BetweenLevels::InLevel);
    Stay();
    EXPECT_THAT(shown, ElementsAre());
  }
  ~FairTest() override { fair.isThere = true; }
  ProbeFair& fair = ProbeFair::Instance();
};

TEST_F(FairTest, NobodyIsInvitedToWhereHeHasBeenButHearsHowItEnds) {
  // Removes the invitation and the offer, but not the page that tells how it ended.
  queue.CancelInvitations(fair);
  EXPECT_THAT(ComeFromLevel(), ElementsAre(FairEnds));
  EXPECT_THAT(ComeFromLevel(), ElementsAre());
}

TEST_F(FairTest, NobodyIsInvitedToWhatIsOver) {
  // The same two disappear without being cancelled, as the icon is no longer active when their
  // turn comes.
  fair.isThere = false;
  EXPECT_THAT(ComeFromLevel(), ElementsAre(FairEnds));
  EXPECT_THAT(ComeFromLevel(), ElementsAre());
}

TEST_F(FairTest, ATapBringsWhatWaitsForHim) {
  int closed = 0;
  EXPECT_TRUE(queue.BringForward(UIPopDefinitionEnum(FairEnds), "icon", [&] { ++closed; }));
  // It is open by now and no longer waiting, so a second tap finds nothing to bring.
  EXPECT_FALSE(queue.BringForward(UIPopDefinitionEnum(FairEnds), "icon"));
  EXPECT_THAT(shown, ElementsAre(FairEnds));
  EXPECT_STREQ(UICtrlFirstForTests::UICtrl()->CameFrom(), "icon");
  CloseTop();
  EXPECT_EQ(closed, 1);
}

TEST_F(HomeVisitTest, NobodyIsInvitedInTheSameBreathAsHisDefeat) {
  for (int id : {Result, Event, Offer}) Add(id);
  // The result alone, although there would be room for more.
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Result));
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Event, Offer));
}

// He looks around and is about to tap something: it would open under his finger.
TEST_F(HomeVisitTest, AnOfferThatComesOnceHomeIsAtRestWaits) {
  ComeFromLevel();
  Wait(1);
  Add(Offer);  // still in the same breath
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(Offer));
  ComeFromLevel();
  // After 1 second an offer still opened; after 2.5 it is put off to the next visit. A result
  // opens even then.
  Wait(2.5f);
  Add(Offer);
  Add(Result);
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(Result));
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Offer));
}

TEST_F(HomeVisitTest, WhatEndsSoonComesFirst) {
  // Event ends last but has the 9 in the table. The other two are equals there, so the one with an
  // hour left goes before the one with 20. The third finds no place among two greetings.
  for (const auto& [id, hours] : {std::pair<int, int>(Event, 40), {OtherEvent, 20}, {SoonOver, 1}}) {
    AutoPopConfig page = Config(id);
    PutByEnd(page, hours * 3600);
    queue.OpenUI(std::move(page));
  }
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Event, SoonOver)) << "but a priority counts more";
}

TEST_F(HomeVisitTest, AWinComesBeforeWhatEndsSoon) {
  AutoPopConfig page = Config(SoonOver), win = Config(OtherEvent);
  PutByEnd(page, 60);
  // Marks a win, which goes ahead of an equal that ends in 60 seconds.
  PutFirst(win);
  queue.OpenUI(std::move(page));
  queue.OpenUI(std::move(win));
  EXPECT_THAT(ComeFromLevel(), ElementsAre(OtherEvent, SoonOver));
}

// A guide lets home be touched, whatever waits behind it.
TEST_F(HomeVisitTest, WhatIsTappedComesBeforeAllThatWaits) {
  queue.BeginVisit();
  for (int id : {Event, Offer, News}) Add(id);
  Home();
  // The tap waits behind the open News only, and goes before the event and the offer.
  Add(0);
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(News, 0));
  // OtherEvent ranks below the waiting Event and still comes first, because it is added while the
  // tapped window closes.
  UICtrlFirstForTests::UICtrl()->SetCloseAction([this] { Add(OtherEvent); });
  CloseTop();
  EXPECT_THAT(shown, ElementsAre(News, 0, OtherEvent)) << "the tap has led to it";
  UICtrlFirstForTests::UICtrl()->SetCloseAction([this] { Add(Question); });
  Wait(0.5f);
  PressBack();
  EXPECT_THAT(shown, ElementsAre(News, 0, OtherEvent, Question)) << "so has the back key";
  CloseTop();
  // The event and the offer have not been shown; they are put off and come with the next visit.
  EXPECT_EQ(queue.PopCount(), 0);
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Event, Offer));
}

// Who is asked for a rematch, and wants it, isn't led to another event first.
TEST_F(HomeVisitTest, WhatAnAnswerAsksForComesBeforeNewsOfOthers) {
  queue.BeginVisit();
  for (int id : {Result, Event}) Add(id);
  Home();
  Add(0);  // as its window is answered
  while (queue.PopCount() > 0) CloseTop();
  EXPECT_THAT(shown, ElementsAre(Result, 0));
  EXPECT_THAT(ComeFromLevel(), ElementsAre(Event));
}

TEST_F(AutoPopQueueTest, ATapOpensAtOnceBesideWhatLetsHomeBeTouched) {
  AutoPopConfig flight = Config(4);
  // Home stays open to touch while this one is shown, so a tap need not wait for it. The tapped
  // one blocks home until it is closed, even with the first still standing.
  flight.BlockRaycast = false;
  queue.OpenUI(flight);
  Home();
  EXPECT_FALSE(isHomeBlocked);
  Add(0);
  EXPECT_THAT(shown, ElementsAre(4, 0));
  EXPECT_TRUE(isHomeBlocked);
  CloseTop();
  EXPECT_FALSE(isHomeBlocked);
  CloseTop();
  EXPECT_EQ(queue.PopCount(), 0);
}

// He begins a level before it could open: its page doesn't greet him after the win.
TEST_F(AutoPopQueueTest, WhatWasTappedDoesntOutliveTheVisit) {
  Add(1);
  Home();
  Add(0);
  Add(2);
  Leave();
  // Drops 0, which was tapped, and keeps 2, which came by itself.
  queue.ForgetTaps();
  CloseTop();
  Home();
  EXPECT_THAT(shown, ElementsAre(1, 2));
}

// What its answer asks for comes first, whatever waits already.
TEST_F(AutoPopQueueTest, WaitsForAWindowThatThePlayerHasOpened) {
  config::GameTable::UICtrlConfigTableAsset.Add({.PrefabName = "UICtrlSecondForTests"});
  // Opened outside the queue, and still 1 has to wait until it is closed. 4 is added in that
  // moment and goes before 1.
  UICtrlSecondForTests::OpenUI()->SetCloseAction([this] { Add(4); });
  Home();
  Add(1);
  Wait(0.5f);
  EXPECT_THAT(shown, ElementsAre());
  CloseTop();
  Wait(0.5f);
  EXPECT_THAT(shown, ElementsAre(4));
}

// It leaves home itself.
TEST_F(AutoPopQueueTest, WhatHasNoWindowIsDoneOnce) {
  int told = 0, led = 0;
  // Creates no window and leaves home from within its own turn. The second therefore has to wait
  // for the next Home(), and neither may be called again in the third.
  queue.OpenUI({.CreateUI = [&]() -> IUICtrlBase* { return ++led, Leave(), nullptr; }});
  queue.OpenUI({.CreateUI = [&]() -> IUICtrlBase* { return ++told, nullptr; }});
  for (int visit = 0; visit < 3; ++visit) Home();
  EXPECT_EQ(led, 1);
  EXPECT_EQ(told, 1) << "the second one has a place of its own";
  EXPECT_EQ(queue.PopCount(), 0);
}

}  // namespace
