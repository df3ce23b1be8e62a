/*
 * Puts a film's conversations, letters, unfolding pictures and picture book on the screen. A
 * conversation is a row of ids separated by semicolons, and its lines bring their own sounds and
 * gestures. The pages find their content by id when they are shown; one that lacks it marks itself
 * empty, is destroyed on a later tick, and still calls its end action. The picture book works the
 * other way round: an event in its animation starts the film. Skipping goes through
 * FogStorySessionManager.
 */
#include "exploration/films/FilmWindows.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "app/MultipleLanguageManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "exploration/films/FogStoryActions.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/land/LandTables.h"
#include "ui/popups/DialogLines.h"

namespace exploration {

using engine::Format;

namespace {

void PlayFilmSound(std::string_view name) { app::AudiosManager::Instance().PlayAudioByName(name, 1); }

// Returns a reference, so an unknown id needs an empty string that outlives the call.
const std::string& LinesOf(int dialogId) {
  static const std::string none;
  const auto* row = config::GameTable::FogExplorationDialogTableAsset.Lookup(dialogId);
  return row ? row->DialogContent : none;
}

}  // namespace

// ---------------------------------------------------------------- conversations

void FogDialog::Open(int dialogId, std::function<void()> end) {
  const auto& table = config::GameTable::FogExplorationDialogContentTableAsset;
  ui::UICtrlCommonDialogData data{.Lines = ui::ReadDialogLines(LinesOf(dialogId), table),
                                  .EndAction = std::move(end)};
  const auto* films = FogStorySessionManager::Instance();
  // Outside a film there is nothing to skip, so the action stays unset.
  if (films && films->IsPlaying()) data.SkipAction = &FogStorySessionManager::SkipFastForwardTimeline;
  const std::vector<std::string> ids = config::ConvertorTool::StringToList_String(LinesOf(dialogId), ';');
  for (size_t i = 0; i < data.Lines.size(); ++i) {
    // Line and id are paired by position alone: ReadDialogLines has to keep the order and count of
    // the ids in the string.
    data.Lines[i].Perform = [row = table.Lookup(std::atoi(ids[i].c_str()))] {
      PlayFilmSound("Audio_UI_Fogexploration_PortFX");
      app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FogExplorationDialogue);
      FogDialogPerformDispatcher::Dispatch(row->PerformSounds, row->PerformAnims);
    };
  }
  ui::UICtrlCommonDialog::Say(std::move(data));
}

// Goes through the ids in one loop without waiting between them; an id without a row is passed
// over.
void FogDialog::PerformAll(int dialogId) {
  for (const std::string& id : config::ConvertorTool::StringToList_String(LinesOf(dialogId), ';')) {
    const auto* row = config::GameTable::FogExplorationDialogContentTableAsset.Lookup(std::atoi(id.c_str()));
    if (row) FogDialogPerformDispatcher::Dispatch(row->PerformSounds, row->PerformAnims);
  }
}

// ---------------------------------------------------------------- letters

void UICtrlFogExplorationStoryLetter::OnShow() {
  const auto* row = config::GameTable::FogExplorationLetterContentTable.Lookup(m_data.Id);
  if (!row) {
    core::DebugView::Assert(Format("[StoryLetter] LetterContentTable data not found, id:{}", m_data.Id));
    return LeaveAtOnce();
  }
  PlayFilmSound("Audio_UI_Fogexploration_PageFlip");
  // The drawn page needs both English as the language and an image name in the row. In other cases
  // page is null, and the text below is switched on in its place.
  const auto page = app::MultipleLanguageManager::Instance().CurLanguage == app::LanguageEnum::en &&
                            !row->EnglishContentImgName.empty()
                        ? assets::AssetManager::LoadSprite(row->EnglishContentImgName)
                        : nullptr;
  uiview->EnglishContentImg->sprite = page;
  uiview->EnglishContentImg->GetNode().SetActive(page != nullptr);
  uiview->LetterContent->GetNode().SetActive(!page);
  uiview->LetterContent->SetString(config::GameTable::GetStr(row->ContentID));
  if (!row->LetterBgName.empty()) uiview->BgImg->sprite = assets::AssetManager::LoadSprite(row->LetterBgName);
}

// ---------------------------------------------------------------- pictures that unfold

void UICtrlFogExplorationMapPointAnimation::OnShow() {
  // The id is part of the asset's name: 2 loads "FogExplorationMapPointAnimation2".
  engine::Node* node = assets::AssetManager::InstAsset(Format("FogExplorationMapPointAnimation{}", m_data.Id),
                                                       uiview->MainRoot.Get());
  m_main = node ? node->Get<FogExplorationMapPointAnimation>() : nullptr;
  if (!m_main || !m_main->Anim) return LeaveAtOnce();
  PlayFilmSound("Audio_UI_Fogexploration_PageFlip");
  m_isOpenPlaying = true;
  // What Play returns serves as the timer's delay, so closing is possible once the opening clip
  // has run.
  RegisterTimer(m_main->Anim->Play(m_main->openClip), [this] { m_isOpenPlaying = false; });
}

void UICtrlFogExplorationMapPointAnimation::OnClickClose() {
  // The order matters: while the picture still unfolds, IsClosing stays untouched, so a later tap
  // can close it. Once it is set, further taps don't start the closing clip again.
  if (m_isOpenPlaying || std::exchange(IsClosing, true)) return;
  RegisterTimer(m_main ? m_main->Anim->Play(m_main->closeClip) : 0, [this] { DestroyImmediately(); });
}

// ---------------------------------------------------------------- skipping

void UICtrlFogExplorationSkip::RegisterEvent() {
  AddUIClickEvent(uiview->SkipBtn_btn, [this] { AndroidBackPressed(); });
}
void UICtrlFogExplorationSkip::OnShow() {
  uiview->SkipBtn_btn->GetNode().SetActive(true);
  uiview->TakesTaps.SetActive(false);
}

void UICtrlFogExplorationSkip::OnFilmOver() {
  constexpr float kTooLate = 0.5f;  // seconds
  // The tap catcher lies in this view, so the view has to be active even if it was hidden before.
  View()->GetNode().SetActive(true);
  uiview->SkipBtn_btn->GetNode().SetActive(false);
  uiview->TakesTaps.SetActive(true);
  RegisterTimer(kTooLate, [this] { DestroyImmediately(); });
}

bool UICtrlFogExplorationSkip::AndroidBackPressed() {
  FogStorySessionManager::SkipFastForwardTimeline();
  return true;
}

// ---------------------------------------------------------------- the picture book

void UICtrlFogExplorationOpeningStory::RegisterEvent() {
  // The base listens for the skipped film; without this call the book would stay open after it.
  FogStoryPageOf::RegisterEvent();
  AddUIClickEvent(uiview->SkipBtn_btn, [this] { JumpToFilm(); });
}

void UICtrlFogExplorationOpeningStory::OnShow() {
  engine::Node* node = assets::AssetManager::InstAsset(
      Format("FogExplorationOpeningStoryPrefabMap{}", m_data.Id), uiview->MainRoot.Get());
  m_main = node ? node->Get<FogExplorationOpeningStory>() : nullptr;
  // A negative time means that the animation holds no event, and so no film to go on with.
  if (!m_main || !m_main->SpineAnim || m_main->SpineAnim->EventTime(m_main->PlayAnimName) < 0) {
    return LeaveAtOnce();
  }
  // Added before the animation starts, so that an event at its very beginning is heard too. OnEnd
  // takes it off again.
  m_main->SpineAnim->Events.Add(ui::On<&UICtrlFogExplorationOpeningStory::OnStoryEvent>(this));
  m_trackEntry = m_main->SpineAnim->SetAnimation(0, m_main->PlayAnimName, false);
  if (!m_main->OpeningStoryAudioName.empty()) PlayFilmSound(m_main->OpeningStoryAudioName);
  ReadBook(Alive()).Start();
}

engine::Task<> UICtrlFogExplorationOpeningStory::ReadBook(engine::CancelToken) {
  // Asks the track itself instead of counting seconds, so a jump ahead shortens the wait as well.
  auto isRead = [track = m_trackEntry] { return track->IsComplete(); };
  co_await engine::Until(isRead);
  DestroyImmediately();
}

void UICtrlFogExplorationOpeningStory::OnEnd() {
  // m_main is null if the prefab was missing; the base call below must still run, since it calls
  // the end action.
  if (m_main && m_main->SpineAnim) {
    m_main->SpineAnim->Events.Remove(ui::On<&UICtrlFogExplorationOpeningStory::OnStoryEvent>(this));
  }
  FogStoryPageOf::OnEnd();
}

void UICtrlFogExplorationOpeningStory::JumpToFilm() {
  if (!m_main || !m_trackEntry) return;
  const float film = m_main->SpineAnim->EventTime(m_main->PlayAnimName);
  // With the event at 12 s and the track at 4 s, the time becomes 11.999 and the next step passes
  // the event, which starts the film. A track already past 12 s is left alone, so the film isn't
  // started twice.
  if (m_trackEntry->time < film) m_trackEntry->time = film - 0.001f;  // the event is still ahead
}

void UICtrlFogExplorationOpeningStory::OnStoryEvent(engine::SkeletonEvent told) {
  // The jump leads up to this event, so from here on the button would have nothing to do.
  uiview->SkipBtn_btn->GetNode().SetActive(false);
  if (auto* films = FogStorySessionManager::Instance()) films->TryPlayTimeline(told.name);
}

}  // namespace exploration
