// The way between home and a level: what the player sees of it, and that it never gets stuck.
#include "app/LoadingManager.h"

#include "analytics/ReportListener.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "support/ProbeState.h"
#include "support/Windows.h"

namespace {

using app::AppStateManager;
using app::ENState;
using app::LoadingManager;
using app::SceneType;
using tests::ProbeState;

// The state and loading managers are shared by the whole process, so both ends of a test put them
// back. The probes write what happens to them into `heard`.
struct LoadingManagerTest : tests::Windows {
  LoadingManagerTest() {
    states.Clear();
    loading.Reset();
    loading.ShowsViewIntoLevel = loading.ShowsViewOutOfLevel = true;
    for (ENState state : {ENState::enMain, ENState::enPrepare, ENState::enGamePlay}) {
      ProbeState::Put(state, heard);
    }
    states.SwitchState(ENState::enMain);
    // Entering home has already been noted; each test begins with an empty record.
    heard.clear();
  }
  ~LoadingManagerTest() override {
    loading.Reset();
    loading.ShowsViewIntoLevel = loading.ShowsViewOutOfLevel = true;
    states.Clear();
  }
  bool IsCovered() const { return !loading.GetCurrentMonoName().empty(); }
  // Takes the text away as it returns it, so each expectation covers just what happened since the
  // last call.
  std::string Heard() { return std::exchange(heard, ""); }

  std::string heard;
  AppStateManager& states = AppStateManager::Instance();
  LoadingManager& loading = LoadingManager::Instance();
};

TEST_F(LoadingManagerTest, TheScreenIsCoveredWhileTheStateChanges) {
  loading.Start(SceneType::NormalGame);
  EXPECT_TRUE(IsCovered());
  EXPECT_EQ(Heard(), "");  // home is still seen through the closing view
  // A second call during the switch must change nothing: the text below has one switch, not a
  // second one back home.
  loading.Start(SceneType::NormalGame);
  Wait(2);
  // Home is 5 and the way leads through 10, which has no probe and so shows up just as the place
  // come from. A first arrival is noted as "init", a later one as "enter".
  EXPECT_EQ(Heard(), "leave 5, init 8 from 10, ");

  // The switch from preparation to play is made by hand here, and its notes are thrown away.
  states.SwitchState(ENState::enGamePlay);
  Heard();
  loading.Finish(SceneType::NormalGame);
  EXPECT_EQ(Heard(), "");  // not before it can be seen
  Wait(2);
  EXPECT_EQ(Heard(), "render 9, ");
  EXPECT_FALSE(IsCovered());

  // The same call now leads home, since the direction follows from the current state.
  loading.Start(SceneType::NormalGame);
  Wait(2);
  EXPECT_EQ(Heard(), "leave 9, enter 5 from 10, ");
}

TEST_F(LoadingManagerTest, OnlyTheWayOutOfALevelIsTimed) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters& values) override {
      // The second parameter has to be a number in text form, or std::stod throws.
      if (event == "level_loadingout_end") seconds.push_back(std::stod(values[1].second));
    }
    std::vector<double> seconds;
  } reports;
  loading.OnAddLevelOutLoadingEndEvent();  // home shows another phone's progress
  EXPECT_TRUE(reports.seconds.empty());
  states.SwitchState(ENState::enGamePlay);
  loading.Start(SceneType::NormalGame);
  Wait(2);
  loading.OnAddLevelOutLoadingEndEvent();
  ASSERT_EQ(reports.seconds.size(), 1u);
  // A wide bound: it tells a span measured from Start from a wild value, not how long the way
  // takes.
  EXPECT_LT(reports.seconds[0], 60);
}

TEST_F(LoadingManagerTest, AQuickDeviceDoesWithoutTheView) {
  loading.ShowsViewIntoLevel = false;
  loading.Start(SceneType::NormalGame);
  // Without the view the switch happens inside Start, with no Wait, and straight from 5 instead of
  // through 10.
  EXPECT_EQ(Heard(), "leave 5, init 8 from 5, ");
  EXPECT_FALSE(IsCovered());
  loading.Finish(SceneType::NormalGame);
  EXPECT_EQ(Heard(), "render 8, ");
}

TEST_F(LoadingManagerTest, AMissingViewStopsNoSwitch) {
  // An empty object under the template's name gives the manager no view to show.
  engine::Content::AddBuiltIn("templates/UIMiniGameLoading", "{}");
  engine::LogCapture log;
  // The first pass leads from home to preparation, the second back. The second would not switch if
  // the first had left the manager in the midst of its work.
  for (int i = 0; i < 2; ++i) {
    loading.Start(SceneType::MiniGames);
    EXPECT_EQ(states.CurrentStateType(), i == 0 ? ENState::enPrepare : ENState::enMain);
    loading.Finish(SceneType::MiniGames);
    EXPECT_FALSE(loading.IsInterluding());
  }
  EXPECT_TRUE(log.Has("UIMiniGameLoading is missing"));
}

TEST_F(LoadingManagerTest, OtherWaysLeadToTheLandAndToSmallGamesAndBack) {
  const auto goThereAndBack = [&](SceneType scene, ENState place) {
    // The fixture has probes for three states only, so the place gets its own before the way there
    // begins.
    ProbeState::Put(place, heard);
    loading.Start(scene, place);
    Wait(2);
    loading.Finish(scene);
    Wait(2);
    loading.Start(scene);
    Wait(2);
    loading.Finish(scene);
    Wait(2);
  };
  goThereAndBack(SceneType::FogExploration, ENState::enFogExploration);
  EXPECT_EQ(Heard(), "leave 5, init 14 from 10, render 14, leave 14, enter 5 from 10, render 5, ");
  goThereAndBack(SceneType::MiniGames, ENState::enMiniGames);
  EXPECT_EQ(Heard(), "leave 5, init 12 from 10, render 12, leave 12, enter 5 from 10, render 5, ");
}

// It is large, and the player often goes straight back.
TEST_F(LoadingManagerTest, TheFogViewStaysForHalfAMinute) {
  engine::Content::AddBuiltIn("templates/UIFogExplorationLoading",
                              std::string(*engine::Content::Find("templates/UIGameLoading")));
  const auto isKept = [] { return engine::Scene::Find("UIFogExplorationLoading") != nullptr; };
  // The second Finish is followed by 2 + 20 seconds before the check, though 46 have passed since
  // the first; a countdown that was not begun anew would have removed the view. Another 15 make
  // 37, past the half minute.
  const auto leaveTheFog = [&] {
    loading.Start(SceneType::FogExploration);
    Wait(2);
    loading.Finish(SceneType::NormalGame);
    Wait(2);
  };
  leaveTheFog();
  Wait(20);
  EXPECT_TRUE(isKept());
  leaveTheFog();
  Wait(20);
  EXPECT_TRUE(isKept());  // its half minute has begun anew
  Wait(15);
  EXPECT_FALSE(isKept());
}

}  // namespace
