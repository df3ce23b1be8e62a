/*
 * Plays a film with subtitles, or shows a still picture when the film doesn't start. OnShow mutes
 * sounds and pauses the automatic pop-ups, and OnEnd undoes both, whichever way the window closes.
 * m_isOver links the player's callbacks, the timers and whoever waits for the film.
 */
#include "app/movie/UICtrlOpeningMovie.h"

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "config/tables/OpeningMovieSubtitleTable.h"
#include "ui/popups/AutoPopUIManager.h"

namespace app {
namespace {

constexpr float PREPARE_TIMEOUT = 5, SKIP_BUTTON_DELAY = 2;  // seconds
constexpr float kStillPicture = 3;

std::vector<ui::SubtitleEntry> Subtitles() {
  std::vector<ui::SubtitleEntry> entries;
  for (const auto& row : config::GameTable::OpeningMovieSubtitleTable.Rows()) {
    std::string text = row.TextId > 0 ? config::GameTable::GetStr(row.TextId) : "";
    // Rows without a text ID or with an empty text are left out.
    if (!text.empty()) entries.push_back({row.StartTime, row.EndTime, std::move(text)});
  }
  return entries;
}

}  // namespace

void UICtrlOpeningMovie::RegisterEvent() {
  SetIdentityID(ui::UIIdentityEnum::OPENING_MOVIE);
  AddUIClickEvent(uiview->BtnSkip, [this] { OnPlayed("Fixhouse_CG_Skip"); });
  uiview->VideoPlayer->OnStarted = [this] { OnStarted(); };
  uiview->VideoPlayer->OnEnded = [this] { OnPlayed("Fixhouse_CG_Complete"); };
}

void UICtrlOpeningMovie::OnShow() {
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  AudiosManager::Instance().SetSoundTempMute(true);
  m_isOver = false;
  uiview->BtnSkip.SetActive(false);
  uiview->FallbackRoot.SetActive(false);
  if (!uiview->VideoPlayer->Play(m_data.film)) return ShowFallback();
  // A film that was skipped or has ended isn't playing either, so m_isOver keeps the still picture
  // from covering its held last frame.
  RegisterTimer(PREPARE_TIMEOUT, [this] {
    if (!uiview->VideoPlayer->IsPlaying() && !m_isOver) ShowFallback();
  });
}

void UICtrlOpeningMovie::OnStarted() {
  AudiosManager::Instance().StopMusic();
  m_isMusicStopped = true;
  analytics::Report("Fixhouse_CG_Show");
  uiview->SubtitlePlayer->Play(*uiview->VideoPlayer, Subtitles());
  // With holdOnFinished the window may outlive a film shorter than this delay; the button then
  // stays hidden.
  RegisterTimer(SKIP_BUTTON_DELAY, [this] { uiview->BtnSkip.SetActive(!m_isOver); });
}

void UICtrlOpeningMovie::OnPlayed(const char* report) {
  // Skipping and the natural end both lead here; the first one counts, so only one of them is
  // reported.
  if (m_isOver) return;
  analytics::Report(report);
  uiview->SubtitlePlayer->Stop();
  m_isOver = true;
  if (!m_data.holdOnFinished) return Destroy();
  uiview->VideoPlayer->Pause();
  uiview->BtnSkip.SetActive(false);
}

void UICtrlOpeningMovie::ShowFallback() {
  uiview->VideoPlayer->Stop();
  m_isOver = true;
  uiview->FallbackRoot.SetActive(true);
  if (!m_data.holdOnFinished) RegisterTimer(kStillPicture, [this] { Destroy(); });
}

void UICtrlOpeningMovie::CloseAfterHold() { Destroy(); }

void UICtrlOpeningMovie::OnEnd() {
  m_isOver = true;
  // Music comes back only if OnStarted stopped it; the exchange also resets the flag for the next
  // showing.
  if (std::exchange(m_isMusicStopped, false)) AudiosManager::Instance().PlayMusic();
  AudiosManager::Instance().SetSoundTempMute(false);
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
}

}  // namespace app
