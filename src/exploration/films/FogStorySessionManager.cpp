#include "exploration/films/FogStorySessionManager.h"

#include <algorithm>

#include "app/LoadingManager.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "exploration/films/FilmWindows.h"
#include "exploration/films/FogExplorationMapWeatherEffectManager.h"
#include "exploration/films/FogStoryActions.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/things/FogExplorationMap.h"
#include "exploration/things/QuietLand.h"
#include "exploration/windows/UICtrlFogExploration.h"
#include "ui/popups/UICtrlCommonDialog.h"

namespace exploration {

using core::EventDispatcher;
using engine::Time;
using engine::Vec3;

namespace {

constexpr float kZoomTime = 0.8f;

engine::Ref<FogStorySessionManager> s_session;

// Nothing is being opened there, and no window lies over it.
bool IsLandSeen() {
  return !QuietLand::IsAny() && !ui::GUIManager::Instance().IsWindowOpen() &&
         !app::LoadingManager::Instance().IsInterluding();
}

}  // namespace

FogStorySessionManager* FogStorySessionManager::Instance() { return s_session.Get(); }
void FogStorySessionManager::OnEnabled() { s_session = this; }
void FogStorySessionManager::OnDisabled() {
  m_next.clear();
  if (const FilmRunPtr run = std::exchange(m_run, nullptr)) {
    run->plays.Cancel();
    run->line.Kill();
    GiveLandBack();
  }
  if (s_session.Get() == this) s_session = nullptr;
}

// ---------------------------------------------------------------- one after another

FogStoryPlayResult FogStorySessionManager::TryPlayTimeline(const std::string& name, Done onComplete) {
  const FogFilm* film = FogFilms::Of(FogExplorationActivityData::Instance().CurMapId).Find(name);
  if (!film) {
    if (onComplete) onComplete();
    return FogStoryPlayResult::LoadingFailed;
  }
  const bool isFirst = !IsBusy();
  m_next.push_back({*film, std::move(onComplete)});
  FogExplorationActivityManager::Instance().KeepWhatFilmChanges(*film);  // he may leave before it begins
  if (!std::exchange(m_isPlayingAll, true)) PlayAll(Alive()).Start();
  return isFirst ? FogStoryPlayResult::Success : FogStoryPlayResult::AlreadyPlaying;
}

engine::Task<> FogStorySessionManager::PlayAll(engine::CancelToken alive) {
  while (!m_next.empty()) {
    auto isSeen = [] { return IsLandSeen(); };
    co_await engine::Until(isSeen, alive);
    m_run = std::make_shared<FilmRun>(m_next.front().film);
    const Done onComplete = std::move(m_next.front().onComplete);
    m_next.pop_front();
    engine::Guarded("a film begins", [this] { Begin(); });
    auto isOver = [this] { return IsOver(); };
    co_await engine::Until(isOver, alive);
    engine::Guarded("a film ends", [this] { End(); });
    if (onComplete) engine::Guarded("after a film", onComplete);
  }
  m_isPlayingAll = false;
  if (auto* map = FogExplorationMap::Instance()) map->OnOpeningDone();
}

bool FogStorySessionManager::IsStillHidden(int itemId) const {
  const auto shows = [itemId](const Next& next) {
    const std::vector<int> shown = next.film.ShownItems();
    return std::ranges::find(shown, itemId) != shown.end();
  };
  return (m_run && m_run->hidden.contains(itemId)) || std::ranges::any_of(m_next, shows);
}

// ---------------------------------------------------------------- a film

void FogStorySessionManager::Begin() {
  m_hasPlayed = true;
  m_timeScale = Time::Scale();
  for (const int itemId : m_run->film.ShownItems()) m_run->hidden.insert(itemId);
  EventDispatcher::Notify(event::SetFogExplorationMapClickable, false);
  EventDispatcher::Notify(event::OnFogExplorationMapUserInput);  // all that rests wakes up
  if (const auto* camera = MapCameraController::Instance()) m_cameraSize = camera->SizeAhead();
  EventDispatcher::Notify(event::SetCameraOrthoSizeAnimateToTargetSize, MapCameraController::BASE_ORTHO_SIZE,
                          kZoomTime, {});
  PutInterfaceAway(true);
  Arrange();
}

void FogStorySessionManager::Arrange() {
  m_run->line = engine::MakeSequence();
  for (const FogStoryEventMarker& marker : m_run->film.Markers) {
    m_run->line.InsertCallback(marker.Time, [run = std::weak_ptr(m_run), &marker] {
      if (const FilmRunPtr film = run.lock()) FogStoryActionFactory::Handle(film, marker);
    });
  }
  for (const CameraMoveClip& clip : m_run->film.CameraMoves) Glide(clip);
  for (const ScreenEffectClip& clip : m_run->film.ScreenEffects) Colour(clip);
}

// From wherever the camera is then.
void FogStorySessionManager::Glide(const CameraMoveClip& clip) {
  const auto start = std::make_shared<std::optional<Vec3>>();
  const auto move = [start, clip](float share) {
    const auto* camera = MapCameraController::Instance();
    if (!camera) return;
    if (!*start) *start = camera->GetNode().Position();
    EventDispatcher::Notify(event::SetCameraDirectionToTargetPos,
                            engine::Lerp(**start, FogStoryActionFactory::EndOf(clip), share));
  };
  m_run->line.Insert(clip.Start,
                     engine::TweenFloat(0, 1, clip.Duration, move).SetEase(engine::Ease::InOutSine));
}

void FogStorySessionManager::Colour(const ScreenEffectClip& clip) {
  const auto paint = [this, color = clip.Color](float alpha) {
    if (!overlay) return;
    overlay->SetActive(alpha > 0.01f);
    overlay->Get<engine::Image>()->color = engine::Color::Hex(uint32_t(color), alpha);
  };
  m_run->line.Insert(clip.Start, engine::TweenFloat(clip.StartAlpha, clip.EndAlpha, clip.Duration, paint)
                                     .SetTarget(this)
                                     .SetEase(engine::Ease::InOutSine));
}

bool FogStorySessionManager::IsOver() const {
  const bool isTooLong = m_run->isSkipped && Time::Scaled() - m_skippedAt > LongestSkip * SkipSpeed;
  return isTooLong || HasPlayedOut();
}
bool FogStorySessionManager::HasPlayedOut() const {
  return m_run->underWay == 0 && (!m_run->line.IsAlive() || m_run->line.IsComplete());
}

void FogStorySessionManager::End() {
  const bool isWhole = HasPlayedOut();
  const FilmRunPtr run = std::exchange(m_run, nullptr);
  run->plays.Cancel();
  run->line.Kill();
  if (!isWhole) FogStoryActionFactory::LeaveAsInTheEnd(run->film);
  for (const auto& node : run->spawned) {
    if (node) node->Destroy();
  }
  auto* weather = FogExplorationMapWeatherEffectManager::Instance();
  if (weather && m_next.empty()) weather->ShowAsKept();  // else that of the next film is kept already
  GiveLandBack();
  if (run->taskToShow > 0) EventDispatcher::Notify(event::TriggerTimeLineTaskPathShow, run->taskToShow);
}

void FogStorySessionManager::GiveLandBack() {
  Time::SetScale(m_timeScale);
  m_oldFilm.reset();
  if (overlay) overlay->SetActive(false);
  EventDispatcher::Notify(event::SetCameraOrthoSizeAnimateToTargetSize, m_cameraSize, kZoomTime, {});
  EventDispatcher::Notify(event::SetFogExplorationMapClickable, true);
  PutInterfaceAway(false);
}

void FogStorySessionManager::PutInterfaceAway(bool isAway) {
  if (auto* map = FogExplorationMap::Instance()) map->PutPricesAway(isAway);
  if (UICtrlFogExploration* window = UICtrlFogExploration::UICtrl()) window->SetViewActive(!isAway);
  UICtrlFogExplorationSkip* skip = UICtrlFogExplorationSkip::UICtrl();
  if (!isAway) return skip ? skip->OnFilmOver() : void();
  if (skip) skip->DestroyImmediately();  // of the film before
  UICtrlFogExplorationSkip::OpenUI();
}

// ---------------------------------------------------------------- skipping

void FogStorySessionManager::SkipFastForwardTimeline() {
  FogStorySessionManager* films = Instance();
  if (!films || !films->IsPlaying() || films->IsSkipping()) return;
  FogExplorationActivityManager::Instance().LogStorySkip(films->CurrentPlayingTimelineName());
  films->FastForwardToEnd(SkipSpeed);
  EventDispatcher::Notify(event::OnFogStorySkipActionTriggered);
  ui::UICtrlCommonDialog::Skip();
}

// The picture turns into an old film that runs faster.
void FogStorySessionManager::FastForwardToEnd(float speed) {
  if (!m_run || std::exchange(m_run->isSkipped, true)) return;
  m_skippedAt = Time::Scaled();
  Time::SetScale(m_timeScale * speed);
  m_oldFilm.emplace();
  if (auto* skip = UICtrlFogExplorationSkip::UICtrl()) skip->View()->GetNode().SetActive(false);
}

}  // namespace exploration
