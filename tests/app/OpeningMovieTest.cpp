// The film that a new player sees first.
#include <thread>

#include "app/device/AudiosManager.h"
#include "app/movie/UICtrlOpeningMovie.h"
#include "config/tables/OpeningMovieSubtitleTable.h"

#include "support/Films.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using app::UICtrlOpeningMovie;

// The dispatcher outlives each test, so the destructor removes the very listeners that the
// constructor added; otherwise a later event would call a fixture that is gone.
struct OpeningMovieTest : tests::Windows, tests::PlayerData {
  OpeningMovieTest() {
    const engine::Picture black(8, 8, {0, 0, 0, 255});
    engine::Content::AddBuiltIn("films/Opening", tests::MakeFilm(std::vector(8, black), 1000));
    core::EventDispatcher::AddListener(ui::event::AutoUIPopCheckPause,
                                       engine::On<&OpeningMovieTest::OnPause>(this));
    core::EventDispatcher::AddListener(ui::event::AutoUIPopCheckRestart,
                                       engine::On<&OpeningMovieTest::OnRestart>(this));
  }
  ~OpeningMovieTest() override {
    core::EventDispatcher::RemoveListener(ui::event::AutoUIPopCheckPause,
                                          engine::On<&OpeningMovieTest::OnPause>(this));
    core::EventDispatcher::RemoveListener(ui::event::AutoUIPopCheckRestart,
                                          engine::On<&OpeningMovieTest::OnRestart>(this));
  }
  void OnPause() { ++paused; }
  void OnRestart() { --paused; }
  // A count and not a flag: 1 while a film holds the pop-ups back, 0 when it has let them go, and
  // below 0 if it did so twice.
  int paused = 0;  // home's pop-ups
};

TEST_F(OpeningMovieTest, CanBeSkippedAfterAMomentAndHoldsItsLastPicture) {
  auto* movie = UICtrlOpeningMovie::OpenUI({.holdOnFinished = true, .film = "Opening"});
  EXPECT_EQ(paused, 1);
  auto* player = Find("VideoPlayer")->Get<engine::VideoPlayer>();
  // The steps run faster than real time, so a short sleep gives the reading a chance to finish.
  // The limit of 250 rounds keeps a film that never starts from hanging the test.
  for (int i = 0; i < 250 && !player->IsPlaying(); ++i) {
    Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // its first picture is read beside the steps
  }
  // Counted from the first picture, the button is still hidden after 1.8 seconds and is there
  // after 2.2.
  Wait(1.8f);
  EXPECT_FALSE(IsShown("BtnSkip"));
  Wait(0.4f);
  Click("BtnSkip");
  EXPECT_TRUE(movie->IsPlayFinishedOrNotPlaying());
  // The film counts as finished, but holdOnFinished keeps its picture up until CloseAfterHold is
  // called.
  Wait(1);
  EXPECT_TRUE(IsShown("VideoPlayer"));
  movie->CloseAfterHold();
  Wait(1);
  EXPECT_FALSE(IsShown("VideoPlayer"));
  EXPECT_EQ(paused, 0);
}

TEST_F(OpeningMovieTest, HomeGoesOnHoweverItEnds) {
  // A film that can't be found shows the fallback instead, which goes away by itself and must let
  // the pop-ups go on as well.
  UICtrlOpeningMovie::OpenUI({.film = "Missing"});
  Wait(1);
  EXPECT_TRUE(IsShown("FallbackRoot"));
  Wait(3);
  EXPECT_FALSE(IsShown("FallbackRoot"));
  EXPECT_EQ(paused, 0);

  UICtrlOpeningMovie::OpenUI({.film = "Opening"});
  Wait(1);
  EXPECT_EQ(paused, 1);
  // Here the window is closed from outside, before the film has come to an end of its own.
  ui::GUIManager::Instance().CloseAllUI();
  Wait(1);
  EXPECT_EQ(paused, 0);
}

}  // namespace
