/*
 * Runs a visit to a house as one coroutine. Run takes the next pending step, waits for a tap or
 * for a step granted without play, lets PlayLevel see its level through, and then shows the
 * building. The board and the windows don't steer this loop directly: they set m_isNodeClicked,
 * m_end or m_isTargetDisplayCompleted, and the coroutine waits on these. m_CurrentStep is set only
 * from the tap until QuitLevel, and it decides whether the camera belongs to the house and whether
 * fixed updates reach the level.
 */
#include "minigames/house/StoryMiniGameContext.h"

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "board/map/LevelStage.h"
#include "engine/input/GameInput.h"
#include "engine/ui/EventSystem.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/screen/ScreenStage.h"
#include "minigames/house/StoryMiniGameManager.h"
#include "minigames/house/StoryMiniGameWindows.h"
#include "minigames/windows/MiniGameWindows.h"
#include "ui/core/UIEvents.h"

namespace minigames {

using level::LevelManager;

namespace {

// The board's way to the small screen.
class StoryStage final : public board::LevelStage {
 public:
  // Keeps a reference, so the stage must not outlive the context. QuitLevel puts a ScreenStage in
  // its place, and the destructor calls that too.
  explicit StoryStage(StoryMiniGameContext& context) : m_context(context) {}

  board::BoardRoom RoomForBoard() override { return {.TopPanel = 300, .BottomPanel = 60}; }
  bool IsPointerTaken() override {
    return engine::EventSystem::IsOverInterface(engine::GameInput::Frame().Position);
  }
  void PlayOneShot(int audioId) override { app::AudiosManager::Instance().PlayOneShot(audioId); }
  void PlayLimitSound(int audioId) override { app::AudiosManager::Instance().PlayLimitSound(audioId); }
  void Vibrate(int scene) override {
    app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene(scene));
  }
  // Only notes the result. PlayLevel picks it up from its wait, so the level isn't taken down from
  // inside its own callback.
  void OnLevelEnd(bool won) override {
    m_context.EndLevel(won ? StoryMiniGameContext::LevelEnd::Won : StoryMiniGameContext::LevelEnd::Lost);
  }

 private:
  StoryMiniGameContext& m_context;
};

}  // namespace

StoryMiniGameContext::StoryMiniGameContext(int sceneID)
    : m_sceneID(sceneID), m_levelBefore(LevelManager::Instance().OpenLevel) {
  m_house.Init(sceneID, StoryMiniGameManager::GetCompletedStepOrders(sceneID));
  m_house.FitCamera();
  core::EventDispatcher::AddListener(ui::event::OnScreenResolutionChanged,
                                     engine::On<&StoryMiniGameContext::OnScreenChanged>(this));
}

// The listener holds this pointer and has to go with the object. QuitLevel covers a visit that
// ends in the middle of a level; otherwise it does nothing.
StoryMiniGameContext::~StoryMiniGameContext() {
  core::EventDispatcher::RemoveListener(ui::event::OnScreenResolutionChanged,
                                        engine::On<&StoryMiniGameContext::OnScreenChanged>(this));
  QuitLevel();
}

void StoryMiniGameContext::OnScreenChanged() {
  if (!m_CurrentStep) m_house.FitCamera();  // else the board has its own
}

void StoryMiniGameContext::Start() { Run(m_life.Token()).Start(); }

void StoryMiniGameContext::OnFixedUpdate() {
  if (m_CurrentStep) LevelManager::OnFixedUpdate();
}

engine::Task<> StoryMiniGameContext::Run(engine::CancelToken alive) {
  constexpr float kToLookAtIt = 1.5f;  // seconds
  StoryMiniGameManager& manager = StoryMiniGameManager::Instance();
  UICtrlStoryMiniGameMain* page = UICtrlStoryMiniGameMain::OpenUI();
  // The completed orders are read anew in each round, so a step marked in the last one is passed
  // over and one that wasn't won is offered again.
  while (const auto* step =
             m_house.GetNextPendingStep(StoryMiniGameManager::GetCompletedStepOrders(m_sceneID))) {
    // Otherwise the tap that began the last step would begin this one as well.
    m_isNodeClicked = false;
    page->RefreshNextNode(*step);
    co_await engine::Until([this] { return m_isNodeClicked || m_stepsByItself > 0; });
    // Goes before the tap: if both are there, the step is built without its level.
    if (m_stepsByItself > 0) {
      --m_stepsByItself;
      co_await engine::Seconds(kToLookAtIt);
      page->HideStepUI();
      // Marked before the animations, as PlayLevel does on a win. Leaving while they run doesn't
      // lose the step, and the next visit shows it built.
      manager.MarkStepCompleted(m_sceneID, step->StepOrder);
    } else {
      m_CurrentStep = step;
      UICtrlMiniGameControls::CloseUI();  // a level has a way back of its own
      const bool isWon = co_await PlayLevel(alive);
      QuitLevel();
      UICtrlMiniGameControls::OpenUI()->ResetCick();
      if (!isWon) continue;
    }
    co_await page->PlayTargetFlyAnimation(*step, alive);
    co_await m_house.PlayBuildStep(*step, alive);
  }
  // Also reached without a single round when all steps were done on entry. It sets the scene and
  // coin count that the manager answers with from then on, so it comes before the reward page.
  manager.OnSceneCompleted(m_sceneID);
  co_await engine::Seconds(kToLookAtIt);
  UICtrlStoryMiniGamePassReward::OpenUI();
}

// ---------------------------------------------------------------- the level of a step

// Until it is won, or the player has had enough of it.
engine::Task<bool> StoryMiniGameContext::PlayLevel(engine::CancelToken) {
  constexpr float kCounterIsLate = 2, kToSeeIt = 0.5f;  // seconds
  // Each round is one try. Won returns true, Again goes round once more, and Left or a level that
  // can't be started ends with false.
  while (StartLevel()) {
    co_await engine::Until([this] { return m_end.has_value(); });
    if (m_end == LevelEnd::Won) {
      StoryMiniGameManager::Instance().MarkStepCompleted(m_sceneID, m_CurrentStep->StepOrder);
      // If the counter never reports, this goes on after 2 seconds.
      co_await engine::Until([this] { return m_isTargetDisplayCompleted; }, kCounterIsLate);
      co_await engine::Seconds(kToSeeIt);
      ReportLevel("Fixhouse_Level_Complete");
      co_return true;
    }
    if (m_end == LevelEnd::Lost) {
      // EndLevel keeps the first end it gets, so Lost must be cleared before the window's answer,
      // Again or Left, can be taken.
      m_end.reset();
      UICtrlStoryMiniGameLevelEnd::OpenUI({.isLost = true});
      co_await engine::Until([this] { return m_end.has_value(); });
    }
    if (m_end != LevelEnd::Again) break;
  }
  co_return false;
}

bool StoryMiniGameContext::StartLevel() {
  const int number = StoryMiniGameManager::LevelNumber(*m_CurrentStep);
  config::LevelScriptable data;
  if (m_CurrentStep->LevelID < 1 || !level::LoadTrial(std::to_string(number), data)) return false;
  // Has to be empty before the new try, or the wait in PlayLevel would be over at once with the
  // old result.
  m_end.reset();
  m_isTargetDisplayCompleted = false;
  data.OpenLevel = number;
  LevelManager& level = LevelManager::Instance();
  // From here on the end of the level is told to this context.
  level.SetStage(std::make_unique<StoryStage>(*this));
  level.SetLevel(std::move(data));
  if (!level.PrepareGame()) return false;
  ReportLevel("Fixhouse_Level_Start");
  auto* screen = ui::GUIManager::Instance().OpenUI<UICtrlStoryMiniGameLevel>();
  if (screen) screen->SetUp();  // also when it is still there from the last try
  const auto* game = StoryMiniGameManager::GetGameBySceneID(m_sceneID);
  if (screen && game && game->NeedGuide && m_CurrentStep->LevelID == 1) screen->GuideFirstMove();
  level.PlayGame();
  return true;
}

void StoryMiniGameContext::ReportLevel(const char* event) const {
  const int number = StoryMiniGameManager::LevelNumber(*m_CurrentStep);
  analytics::Report(event, {{"area_id", std::to_string(m_sceneID)}, {"level_id", std::to_string(number)}});
}

void StoryMiniGameContext::EndLevel(LevelEnd end) {
  // A Left that comes after Won changes nothing: the step stays won.
  if (!m_end) m_end = end;
}

void StoryMiniGameContext::QuitLevel() {
  // Takes the step and clears it in one go, so a second call, such as the destructor's after
  // Run's, returns here.
  if (!std::exchange(m_CurrentStep, nullptr)) return;
  if (auto* screen = ui::GUIManager::Instance().GetUI<UICtrlStoryMiniGameLevel>()) screen->Close();
  LevelManager::Instance().OnQuit(m_end == LevelEnd::Won);
  LevelManager::Instance().OpenLevel = m_levelBefore;
  LevelManager::Instance().SetStage(std::make_unique<level::ScreenStage>());
  // Resolution changes were passed over while the level had the camera, so the view is worked out
  // again now.
  m_house.FitCamera();
}

}  // namespace minigames
