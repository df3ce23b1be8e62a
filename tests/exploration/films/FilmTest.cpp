// The films of the first land, as they are played on it: watched, skipped, broken off, and with steps that fail.
#include <thread>

#include "assets/AssetManager.h"
#include "engine/loop/Time.h"
#include "exploration/films/FilmWindows.h"
#include "exploration/films/FogExplorationGuideManager.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/things/FogExplorationMapRoot.h"
#include "exploration/windows/UICtrlFogExploration.h"
#include "support/Content.h"
#include "support/LandVisitor.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/UICtrlCommonDialog.h"

namespace {

using namespace exploration;

// Every test begins on the entered first land with its clouds open. The managers and the data are
// singletons, so whatever a test changes there is shared with the map that is being shown.
struct FilmTest : tests::TimedEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  FogExplorationActivityManager& event = FogExplorationActivityManager::Instance();
  FogExplorationActivityData& data = FogExplorationActivityData::Instance();
  assets::EntityObject root;

  FilmTest() {
    tests::UseFirstLand();
    user().MaxLevel = 22;
    Begin();
    OpenClouds();
    Enter();
  }
  ~FilmTest() override { Leave(); }

  void OpenClouds() {
    // The count includes area 0, which the loop leaves out: it adds 1 to 26.
    constexpr int kAreas = 27;
    // This writes to the data alone and shows nothing, so it has to come before Enter, which
    // builds the land.
    data.IsAlreadyInMap = true;
    for (int area = 1; area < kAreas; ++area) data.CurUnlockCloud.Add(area);
  }
  void Enter() {
    root = assets::AssetManager::Instantiate("FogExplorationMapRoot");
    bool isThere = false;
    // The coroutine reaches root and isThere through this lambda's captures, so the lambda has to
    // live until Init is done. Starting a temporary one instead would leave the coroutine with
    // dangling captures.
    const auto enter = [&]() -> engine::Task<> {
      isThere = co_await root.entity->Get<FogExplorationMapRoot>()->Init(1);
    };
    enter().Start();
    for (int i = 0; i < 2000 && !isThere; ++i) {  // the ways are found beside the game
      Wait(0.1f);
      // Wait advances the game's time, but the other thread needs real time. 2000 rounds of 5 ms
      // give it at least ten seconds.
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ASSERT_TRUE(isThere);
  }
  void Leave() {
    // The destructor comes here even if Enter failed, so there may be no entity to clear.
    if (root.entity) root.entity->Get<FogExplorationMapRoot>()->Clear();
    root.Release();
    Step(2);
  }

  static FogStorySessionManager& films() { return *FogStorySessionManager::Instance(); }
  // As somebody who taps on whenever the film waits.
  void Watch(float seconds) {
    // The 0.3 seconds after a tap aren't counted in `passed`, so a film with many pages may be
    // watched for longer than `seconds`. It returns early once the film is over; whether it is
    // over is for the caller to check.
    for (float passed = 0; passed < seconds && films().IsBusy(); passed += 0.1f) {
      Wait(0.1f);
      for (const char* waits : {"Next_Button", "CloseBtn", "CloseMask"}) {
        if (!IsShown(waits)) continue;
        Click(waits);
        Wait(0.3f);  // it goes
        break;       // the others lie under it
      }
    }
  }
  // What has to hold after a film however it ended: nothing is playing, time runs at its usual
  // speed, the map takes taps, and the things and the weather are as the film leaves them.
  void ExpectLandAsAfter(const FogFilm& film) {
    EXPECT_FALSE(films().IsBusy());
    const auto takesTaps = [] { return MapCameraController::Instance()->CheckIsClickable(); };
    // Up to ten seconds are granted; a camera that never gives the taps back fails the check
    // below.
    for (int i = 0; i < 100 && !takesTaps(); ++i)
      Wait(0.1f);  // the camera may be on its way to a task's goal
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_TRUE(takesTaps());
    for (const int item : film.ShownItems()) {
      const FogExplorationItem* shown = FogExplorationMap::Instance()->GetMapItem(item);
      EXPECT_TRUE(shown && shown->GetNode().IsActive()) << item;
    }
    ExpectWeatherAsAfter(film);
  }
  void ExpectWeatherAsAfter(const FogFilm& film) {
    for (const auto& [kind, isOn] : film.Weather()) EXPECT_EQ(data.CurPlayWeatherEffect.Contains(kind), isOn);
  }
};

// The films follow one another on the same land without a fresh start, so one that left something
// behind would disturb the next.
TEST_F(FilmTest, EachCanBeWatchedToItsEnd) {
  // With no films loaded the loop would pass without checking anything.
  ASSERT_GE(FogFilms::Of(1).Films.size(), 13u);
  for (const FogFilm& film : FogFilms::Of(1).Films) {
    SCOPED_TRACE(film.Name);
    int ends = 0;
    films().TryPlayTimeline(film.Name, [&] { ++ends; });
    Watch(60);
    // The callback must come exactly once: none would leave its caller waiting, a second one would
    // let it go on twice.
    EXPECT_EQ(ends, 1);
    ExpectLandAsAfter(film);
  }
}

TEST_F(FilmTest, EachCanBeSkippedAtAnyMoment) {
  constexpr int kMoments = 20;
  // The limit grows with the speed of skipping. It is counted in the same seconds that Wait is
  // given.
  constexpr float kLongestSkip = 8 * FogStorySessionManager::SkipSpeed;
  for (const FogFilm& film : FogFilms::Of(1).Films) {
    for (int moment = 0; moment < kMoments; ++moment) {
      SCOPED_TRACE(film.Name + " at " + std::to_string(moment));
      films().TryPlayTimeline(film.Name);
      // The moments lie 0.7 seconds apart, from 0.1 to 13.4 seconds.
      Watch(0.1f + float(moment) * 0.7f);
      // The film was over before this moment, so later ones would find nothing to skip either.
      if (!films().IsBusy()) break;
      FogStorySessionManager::SkipFastForwardTimeline();
      for (float passed = 0; passed < kLongestSkip && films().IsBusy(); passed += 0.5f) Wait(0.5f);
      ExpectLandAsAfter(film);
    }
  }
}

TEST_F(FilmTest, BeginsOnceItsThingIsOpenOrItsChapterBegins) {
  ASSERT_TRUE(event.TryUnlockItem(11));
  Wait(0.3f);
  EXPECT_FALSE(films().IsPlaying()) << "she still digs";
  Wait(4);
  EXPECT_EQ(films().CurrentPlayingTimelineName(), "clouds");
  Watch(30);
  // The chapter's beginning is only announced; no task has to be done for it.
  core::EventDispatcher::Notify(exploration::event::OnFogExplorationChapterBegins, 2);
  Wait(0.3f);
  EXPECT_EQ(films().CurrentPlayingTimelineName(), "valley");
}

TEST_F(FilmTest, OneThatIsAskedForMeanwhileComesAfterIt) {
  std::string ended;
  EXPECT_EQ(films().TryPlayTimeline("bell", [&] { ended += "bell "; }), FogStoryPlayResult::Success);
  // AlreadyPlaying is no refusal: the film is kept for later, and its callback still comes.
  EXPECT_EQ(films().TryPlayTimeline("drum", [&] { ended += "drum "; }), FogStoryPlayResult::AlreadyPlaying);
  EXPECT_EQ(films().TryPlayTimeline("none", [&] { ended += "none "; }), FogStoryPlayResult::LoadingFailed);
  Watch(30);
  // The film that can't be loaded calls back at once, thus before the one that is already playing;
  // the others end in the order in which they were asked for.
  EXPECT_EQ(ended, "none bell drum ");
}

TEST_F(FilmTest, GoesOnWhicheverStepFails) {
  // This has to be a copy, since Replace below puts other films in place of those that Of returns.
  const FogFilms all = FogFilms::Of(1);
  for (const char* name : {"landing", "watchers", "lighthouse"}) {
    for (size_t i = 0; i < all.Find(name)->Markers.size(); ++i) {
      SCOPED_TRACE(std::string(name) + ", step " + std::to_string(i));
      FogFilm broken = *all.Find(name);
      // The step keeps its kind but loses all its parameters. What it gets instead names a role
      // and an asset that aren't there, so that whatever it looks up fails.
      broken.Markers[i].Params = {{.Key = "CharacterID", .IntVal = 77},
                                  {.Key = "AssetName", .StringVal = "none"}};
      // During this round the land has just this one film.
      FogFilms::Replace(1, {{broken}});
      films().TryPlayTimeline(name);
      Wait(0.5f);
      FogStorySessionManager::SkipFastForwardTimeline();
      // 80 rounds of half a second: a film that hangs at the broken step is given up after 40
      // seconds and then fails as still busy.
      for (int j = 0; j < 80 && films().IsBusy(); ++j) Wait(0.5f);
      // The expectations are taken from the broken film, not from the whole one.
      ExpectLandAsAfter(broken);
    }
  }
  // The replaced films would otherwise outlive this test and be met by the next ones.
  FogFilms::Replace(1, all);
}

TEST_F(FilmTest, PagesThatLackWhatTheyShowEndAtOnce) {
  int ends = 0;
  const auto end = [&] { ++ends; };
  // There is nothing with the id 99. Each of the four must call back nevertheless, for whoever
  // opened it waits for that, and must not leave an empty window behind.
  UICtrlFogExplorationStoryLetter::Show(99, end);
  UICtrlFogExplorationMapPointAnimation::Show(99, end);
  UICtrlFogExplorationOpeningStory::Show(99, end);
  FogDialog::Open(99, end);
  Wait(0.5f);
  EXPECT_EQ(ends, 4);
  EXPECT_FALSE(UICtrlFogExplorationStoryLetter::UICtrl() || UICtrlFogExplorationMapPointAnimation::UICtrl() ||
               UICtrlFogExplorationOpeningStory::UICtrl() || ui::UICtrlCommonDialog::UICtrl());
}

TEST_F(FilmTest, GuidesLeadBackToWhatMatters) {
  using enum FogExplorationGuideManager::PropGuideState;
  auto& guides = *FogExplorationGuideManager::Instance();
  FogExplorationItem* trunk = FogExplorationMap::Instance()->GetMapItem(49);
  // Entering the land may have begun a guide; ending it makes room for the one that is tested.
  guides.CompleteGuide();
  trunk->ShowPopWindow();
  EXPECT_EQ(guides.CurrentGuideID(), trunk->Item().TriggerGuideId);
  Wait(2);  // the camera arrives
  EXPECT_EQ(guides.State(), Active);
  const auto touch = [] { core::EventDispatcher::Notify(exploration::event::OnFogExplorationMapUserInput); };
  touch();
  EXPECT_EQ(guides.State(), Hidden);
  Wait(2);
  touch();  // the three seconds go on
  // By now 4.5 seconds have passed since the first touch but 2.5 since the second. Had the second
  // touch begun the three seconds anew, the guide would still be hidden.
  Wait(2.5f);
  EXPECT_EQ(guides.State(), Active);
  ASSERT_TRUE(event.TryUnlockItem(49));
  // -1 means that there is no guide: opening its thing ends it.
  EXPECT_EQ(guides.CurrentGuideID(), -1);
}

// The way to a task shows it above the clouds.
TEST_F(FilmTest, AHandTakesTapsOnceItsTurnHasCome) {
  // Being shown isn't enough: a bubble counts when its body also catches taps. Other bubbles may
  // count as well, so the test compares with the number before.
  const auto countTappable = [] {
    return std::ranges::count_if(LandPin::Layer()->AllInChildren<FogExplorationItemPopWindow>(),
                                 [](auto* each) { return each->IsShown() && each->Body->blocksRaycasts; });
  };
  FogExplorationItem* telescope = FogExplorationMap::Instance()->GetMapItem(104);
  const auto before = countTappable();
  telescope->ShowPopWindow();
  EXPECT_EQ(countTappable(), before);
  // These go straight into the data, which tells nobody. The bubbles look again on the event that
  // follows, so the order can't be turned round.
  for (const int id : telescope->Item().PreUnlockItemIds) data.CurMapUnlockItemId.Add(id);
  core::EventDispatcher::Notify(exploration::event::OnUnlockFogExplorationTaskSuccess, 0);
  EXPECT_EQ(countTappable(), before + 1);
}

// On the first visit energy lies beside the first price.
TEST_F(FilmTest, AnImportantGuideFollowsTheOneThatWasThereFirst) {
  using enum FogExplorationGuideManager::PropGuideState;
  auto& guides = *FogExplorationGuideManager::Instance();
  FogExplorationItem *bottle = FogExplorationMap::Instance()->GetMapItem(137),
                     *trunk = FogExplorationMap::Instance()->GetMapItem(49);
  const int first = bottle->Item().TriggerGuideId;
  // Waits up to ten seconds for a guide to become active, and then tells whether it is the
  // trunk's.
  const auto isTaught = [&] {
    for (int i = 0; i < 100 && guides.State() != Active; ++i) Wait(0.1f);
    return guides.CurrentGuideID() == trunk->Item().TriggerGuideId;
  };
  // The first guide can end by a touch or by its thing being picked up. Picking up comes second
  // because the bottle can't be closed again for another round.
  for (const bool isPickedUp : {false, true}) {
    guides.CompleteGuide();
    guides.CheckGuideOnBubbleShow(first, *bottle);
    ASSERT_EQ(guides.CurrentGuideID(), first);
    // The bubble may still be open from the round before; closing it first makes the next line a
    // real opening.
    trunk->ClosePopWindow(false);
    trunk->ShowPopWindow();
    // The trunk's guide has to wait and must not push the first one aside.
    EXPECT_EQ(guides.CurrentGuideID(), first);
    if (isPickedUp) {
      ASSERT_TRUE(event.TryUnlockItem(137));
    } else {
      core::EventDispatcher::Notify(exploration::event::OnFogExplorationMapUserInput);
    }
    EXPECT_TRUE(isTaught()) << isPickedUp;
    // Forgets that the first guide was read, so that the second round can begin with it again.
    FogExplorationGuideManager::ReadAgain(first);
  }
}

// Each thing that he opens looks after the others, too.
TEST_F(FilmTest, AHintThatWasReadComesAgainOnlyByATapOnItsThing) {
  using enum FogExplorationGuideManager::PropGuideState;
  auto& guides = *FogExplorationGuideManager::Instance();
  FogExplorationItem* cactus = FogExplorationMap::Instance()->GetMapItem(45);
  const auto waitForIt = [&] {
    for (int i = 0; i < 100 && guides.State() != Active; ++i) Wait(0.1f);
  };
  guides.CompleteGuide();
  cactus->ShowPopWindow();
  waitForIt();
  ASSERT_EQ(guides.CurrentGuideID(), cactus->Item().TriggerGuideId);
  // The touch counts as having read the hint, so opening the bubble again on the next line must
  // not bring it back.
  core::EventDispatcher::Notify(exploration::event::OnFogExplorationMapUserInput);
  cactus->ShowPopWindow();
  EXPECT_EQ(guides.State(), None);
  // The bubble has to be gone first: the tap below is meant to open it anew.
  cactus->ClosePopWindow(false);
  Wait(1);
  cactus->Area->Tapped.Notify("tap");
  waitForIt();
  EXPECT_EQ(guides.CurrentGuideID(), cactus->Item().TriggerGuideId);
}

// Under the back button a tap would lead home. What the camera shows meanwhile is seen to its end.
TEST_F(FilmTest, AGuidePointsAtNothingBelowTheBars) {
  using enum FogExplorationGuideManager::PropGuideState;
  auto& guides = *FogExplorationGuideManager::Instance();
  auto& camera = *MapCameraController::Instance();
  FogExplorationItem* trunk = FogExplorationMap::Instance()->GetMapItem(49);
  const auto& bars = *UICtrlFogExploration::OpenUI();
  // Chosen so that the camera, once there, looks at a point 4 units to the right of the trunk and
  // 9 below it.
  const engine::Vec3 below = trunk->Item().Position + engine::Vec3{4, -9, 0};
  guides.CompleteGuide();
  engine::Vec3 arrival;
  camera.MoveToTargetPos(below, [&] { arrival = camera.GetNode().Position(); });
  // The camera is still on its way when the trunk's bubble asks for its guide.
  Wait(0.3f);
  trunk->ShowPopWindow();
  for (int i = 0; i < 100 && guides.State() != Active; ++i) Wait(0.1f);
  // The first move ended where it was meant to; the guide didn't turn the camera aside halfway.
  EXPECT_LT((arrival.XY() - below.XY()).Length(), 0.1f);
  EXPECT_EQ(guides.State(), Active);
  // The camera has then moved on for the guide, until the trunk's middle is at a point of the
  // screen that no bar covers.
  EXPECT_TRUE(bars.LeavesFree(camera.WorldToScreenPoint(trunk->Middle()).XY()));
}

// The game is closed at any moment, also before the film begins. MATCH3_KILLS=20 does so that often in each.
TEST_F(FilmTest, WhatItShowsIsThereAlsoForWhoNeverSawIt) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 1;
  const std::vector<FogFilm> all = FogFilms::Of(1).Films;
  for (size_t i = 0; i < all.size(); ++i) {
    // A film that leaves neither things nor weather behind has nothing that could be missing.
    if (all[i].ShownItems().empty() && all[i].Weather().empty()) continue;
    for (int kill = 0; kill < kills; ++kill) {
      SCOPED_TRACE(all[i].Name + ", kill " + std::to_string(kill));
      // The fixture's land is left before its data are begun anew, so that no shown map works on
      // data that change beneath it. Clouds, chapter and opened things are then set before the
      // land is entered again.
      Leave();
      data.BeginLand(1);
      OpenClouds();
      data.CurChapter = 3;
      for (const auto& thing : event.Land().Items()) {
        // The things that would start this film are recorded as opened without being opened in the
        // game, as if it had been closed just after that.
        if (thing.GenerateTimeLinePrefabName == all[i].Name) data.CurMapUnlockItemId.Add(thing.ItemId);
      }
      Enter();
      films().TryPlayTimeline(all[i].Name);
      // The moment varies with film and round: the first film is broken off after 0 seconds, the
      // fourth after 1.5, and in a second round each half a second later.
      Watch(float(i % 4 + size_t(kill)) * 0.5f);
      Leave();
      // It comes between leaving and entering, so the new map can rely just on what was kept and
      // not on what the old one still knew.
      StartAnew();
      Enter();
      for (const int item : all[i].ShownItems()) {
        EXPECT_TRUE(FogExplorationMap::Instance()->GetMapItem(item)->GetNode().IsActive()) << item;
      }
      ExpectWeatherAsAfter(all[i]);
      EXPECT_EQ(engine::Time::Scale(), 1);
      EXPECT_TRUE(MapCameraController::Instance()->CheckIsClickable());
    }
  }
}

}  // namespace
