/*
 * Queues the banners of missions that reached a stage and opens them one at a time. Add puts a
 * toast into one of two queues and calls ShowNext, which starts ShowInTurn unless a run is already
 * waiting. That run waits until home is quiet, opens one window and stops; the window's onClosed
 * callback calls ShowNext again. Each MissionToast then plays its own sequence in Run and destroys
 * itself.
 */
#include "events/missions/MissionToasts.h"

#include "app/AppStateManager.h"
#include "areas/AreaEvents.h"
#include "areas/UICtrlMiniBuildNew.h"
#include "assets/AssetManager.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "level/windows/screen/UICtrlGame.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

// ---------------------------------------------------------------- which is next

MissionToasts::MissionToasts(MissionToastWindow window) : m_window(window) {
  core::EventDispatcher::AddListener(ui::event::AutoUIPopCheckRestart,
                                     engine::On<&MissionToasts::ShowNext>(this));
  // ShowInTurn gives up while the mini build is presenting, so this event is what gets the queue
  // going again.
  core::EventDispatcher::AddListener(areas::event::MiniBuildAllSeen,
                                     engine::On<&MissionToasts::ShowNext>(this));
}

void MissionToasts::Add(MissionToastData toast, bool isForHome) {
  (isForHome ? m_atHome : m_anywhere).push_back(std::move(toast));
  ShowNext();
}

void MissionToasts::ShowNext() {
  // Exchange returns the old flag, so several toasts added in one frame share a single run.
  if (!std::exchange(m_isNext, true)) ShowInTurn().Start();
}

// Home's own news comes first, and what follows from the last window's answer.
engine::Task<> MissionToasts::ShowInTurn() {
  const auto isAtHome = [] { return app::AppStateManager::Instance().IsMainState(); };
  // Away from home there is no waiting; at home both the queue of popups and the open windows must
  // be gone.
  const auto isQuiet = [=] {
    return !isAtHome() ||
           (ui::AutoPopUIManager::Instance().PopCount() == 0 && !ui::GUIManager::Instance().IsWindowOpen());
  };
  co_await engine::NextFrame();
  co_await engine::Until(isQuiet);
  // Cleared before the checks below, so that a call from now on can start a new run.
  m_isNext = false;
  if (areas::UICtrlMiniBuildNew::IsPresenting()) co_return;
  while (!m_shown || !m_shown->IsActive()) {
    // Away from home the home toasts stay in their queue and the others go ahead.
    auto& waiting = isAtHome() && !m_atHome.empty() ? m_atHome : m_anywhere;
    if (waiting.empty()) co_return;
    MissionToastData next = std::move(waiting.front());
    waiting.pop_front();
    // A null window leaves m_shown empty, so the loop drops this toast and tries the next one.
    m_shown = m_window(std::move(next), [this] { ShowNext(); });
  }
}

// ---------------------------------------------------------------- the banner

void UIItemMissionPrize::Set(const std::string& sprite, int count) {
  picture->sprite = assets::AssetManager::LoadSprite(sprite);
  countText->SetString(count > 0 ? engine::Format("x{}", count) : "");
}

void MissionToast::OnShow() {
  auto& view = static_cast<UIViewMissionToast&>(*View());
  // Below what counts up meanwhile: the panel of a level, or the strip and the counters at home.
  constexpr float kOwnTop = 55;
  // The taller the top panel, the lower the banner: a height of 150 gives y = 55 - 150 = -95.
  view.GetNode().SetLocalPosition({0, kOwnTop - level::UICtrlGame::GetTopUIHeight()});
  view.icon->sprite = assets::AssetManager::LoadSprite(m_data.icon);
  view.prize->Set(m_data.prizeIcon, m_data.score);
  view.missionTitle->SetString(m_data.title);
  // At least 1, so a target of 0 doesn't make an empty range.
  view.missionProgress->SetValueRange({0, float(std::max(m_data.target, 1))});
  Run(Alive()).Start();
}

// Stops the count started in Run, whose callback still refers to this object and its view.
void MissionToast::OnEnd() { engine::KillTweens(this); }

engine::Task<> MissionToast::Run(engine::CancelToken) {
  constexpr float kCountTime = 0.5f;
  auto& view = static_cast<UIViewMissionToast&>(*View());
  const auto show = [this, &view](float count) {
    view.missionProgress->SetValue(count, false);
    view.missionProgressText->SetString(core::Utils::GetProgressString(int(count), m_data.target));
  };
  show(float(m_data.progress));
  co_await engine::Seconds(view.Banner->Play("mission_toast_in"));
  // The tween passes fractions and the text cuts them off, so 3.7 is written as 3 until 4 is
  // reached.
  co_await engine::TweenFloat(float(m_data.progress), float(m_data.target), kCountTime, show).SetTarget(this);
  co_await engine::Seconds(view.progressAnim->Play("mission_toast_done"));
  co_await engine::Seconds(view.Banner->Play("mission_toast_out"));
  Destroy();
}

}  // namespace events
