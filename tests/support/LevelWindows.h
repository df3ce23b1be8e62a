#pragma once
// The windows of a level as a player has them, over a small board, with what events have at stake as a test wants it.
// There are adverts with support/AdvertFilms.h:
//
//   struct SettingsTest : tests::LevelWindows {};
//   TEST_F(SettingsTest, LeadOutOfTheLevel) {
//     BeginLevel();
//     UICtrlSettings::OpenUI();
//     ...
//     EXPECT_EQ(Way(), "home");
//   }
#include <set>

#include "app/LoadingManager.h"
#include "board/map/TiledMap.h"
#include "boosters/BoostProductTable.h"
#include "config/ContentSource.h"
#include "config/level/LevelSource.h"
#include "config/TableFormat.h"
#include "core/TimerManager.h"
#include "engine/content/Content.h"
#include "engine/loop/Loop.h"
#include "level/EndOfLevel.h"
#include "level/GameAcceleration.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/end/AddMovesManager.h"
#include "level/windows/EventPanels.h"
#include "level/windows/screen/ScreenStage.h"
#include "level/windows/screen/UICtrlGame.h"
#include "player/User.h"
#include "support/BoardGame.h"
#include "support/ProbeState.h"
#include "support/TemporaryFolder.h"
#include "support/Windows.h"

namespace tests {

inline constexpr const char* kSmallLevel =
    "moves 9\ntarget red 3\ntarget blue 2\ncolors red green blue yellow\n"
    "board\ng b r y g\nr r g r b\ny b y b g\n. . . . .\n";

// An event of the tests' own: what it would lose if the level were given up.
struct EventForTest {
  static inline std::set<level::SaveDialogTypeEnum> atStake;
  template <level::SaveDialogTypeEnum type>
  static std::optional<level::LevelStake> Stake() {
    if (!atStake.count(type)) return {};
    return level::LevelStake{.count = 3, .icon = "ui_common_star"};
  }
  template <level::SaveDialogTypeEnum... types>
  static void AddStakes(level::EventPanelList& panels) {
    (panels.AddStake(types, &Stake<types>), ...);
  }
};
inline const core::Registration<level::EventPanelList> s_eventForTest([](level::EventPanelList& panels) {
  using enum level::SaveDialogTypeEnum;
  EventForTest::AddStakes<AbyssalQuest, StreakWinTop, LevelStreak, SeasonUnlockBox, SeasonUnlockReward,
                          MissileRaceBoxOrDouble, MissileRaceUnlock, CakeAdventureUnlock>(panels);
});

struct LevelWindows : Windows {
  TemporaryFolder folder;
  std::set<level::SaveDialogTypeEnum>& atStake = EventForTest::atStake;
  level::LevelManager& level = level::LevelManager::Instance();
  player::User& user = player::User::Instance();
  std::string heard;  // by the states of the application
  engine::CancelSource inLevel;

  LevelWindows() {
    LoadBoardTables();
    LoadTable("AddMovesTable", config::GameTable::AddMovesTableAsset);
    LoadTable("BoostProductTable", config::GameTable::BoostProductTableAsset);
    LoadTable("SaveDialogTable", config::GameTable::SaveDialogTableAsset);
    ProbeState::Put(app::ENState::enGameLoading, heard);
    const auto file = config::EncodeContent("levels/000012.txt", kSmallLevel);
    engine::Content::AddBuiltIn(file.name, file.bytes);
    level.SetLevel(level::MakeLevel(config::ParseLevel(kSmallLevel), 12));
    level::GameAccelerationData::Instance().inGameGuideFinished = true;
    engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) {
                                                      level::LevelManager::OnFixedUpdate();
                                                      core::TimerManager::Instance().OnFixedUpdate();
                                                    }});
  }
  ~LevelWindows() override {
    ui::GUIManager::Instance().CloseAllUI();
    level.OnQuit(false);
    level.SetStage(nullptr);
    atStake.clear();
    app::LoadingManager::Instance().Reset();
    app::AppStateManager::Instance().Clear();
    player::User::Reset();
  }
  template <class Table>
  static void LoadTable(const std::string& name, Table& table) {
    const std::string path = "tables/" + name + ".json";
    config::LoadTable(table, config::EncodeContent(path, ReadContent(path)).bytes);
  }
  static bool RunUntilShown(std::string_view name) {
    return engine::Loop::RunUntil([&] { return IsShown(name); }, 6000);
  }
  // Where the player was sent since this was asked last: "level", "home" or nowhere.
  static std::string Way() {
    app::LoadingManager& loading = app::LoadingManager::Instance();
    if (!loading.IsInterluding()) return "";
    const bool isIntoLevel = loading.GetNextState(app::ENState::enGamePlay) == app::ENState::enPrepare;
    loading.Reset();
    return isIntoLevel ? "level" : "home";
  }
  // The board stands under its screen, and the first move may be made.
  void BeginLevel() {
    ASSERT_TRUE(level.PrepareGame(1));
    level.SetStage(std::make_unique<level::ScreenStage>());
    level::UICtrlGame::OpenUI();
    level.PlayGame();
    level::EndOfLevel(inLevel.Token()).Start();
    Wait(4);
    ASSERT_TRUE(level.IsReady());
  }
};

}  // namespace tests
