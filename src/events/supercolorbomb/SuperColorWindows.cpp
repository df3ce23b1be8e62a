/*
 * Shows the player's way to the super lollipop in four windows and moves the player between them.
 * The panel beside the level card leads to the event's page, the page leads to its rules, and
 * closing either of those brings the level card back. The panel and the page keep no count of
 * their own: on show they ask SuperColorActivityManager for wins and state. The panel also takes
 * the progress shown last, which lets its bar move from the old count to the new one. A fourth
 * window celebrates the earned bomb and sends it flying.
 */
#include "events/supercolorbomb/SuperColorWindows.h"

#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {
namespace {

using config::GameTable::GetStr;
using engine::FormatText;
using ui::CommonGuideHelper;
using ui::EnGuideType;
using Guide = SuperColorActivityManager::Guide;
using State = SuperColorActivityManager::ActivityIconState;

constexpr int kWinsToGoText = 21376, kEarnedText = 21377, kRuleText = 21670, kBeginText = 21671;
constexpr int kOpensSoonText = 22621, kUpgradeText = 22622, kLevelText = 20178;

SuperColorActivityManager& Bomb() { return SuperColorActivityManager::Instance(); }
int Needed() { return SuperColorActivityManager::LEVEL_WIN_REWARD(); }
// With 10 wins needed, three wins read "3/10".
std::string Count(int wins) { return engine::Format("{}/{}", wins, Needed()); }
std::string WithNumber(int text, int number) { return FormatText(GetStr(text), number); }
std::string WithStartLevel(int text) { return WithNumber(text, Poster_SuperColor::Instance().StartLevel()); }

// The card was closed to make room for the page, so whoever leaves the page or its rules has to be
// given it back here.
void BackToLevelCard() { level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enNone); }

}  // namespace

// ---------------------------------------------------------------- beside the card of a level

void UICtrlMenuPlaySuperColorBomb::RegisterEvent() {
  AddUIClickEvent(uiview->Icon_btn, [] { OnClickIconBtn(); });
}

// Only the panel before a level can be clicked and may start a guide; in any other position it
// just displays.
void UICtrlMenuPlaySuperColorBomb::OnShow() {
  constexpr float kCardIsIn = 0.5f;  // seconds
  const bool isBeforeLevel = m_data == level::PopPositionType::Main;
  uiview->Icon_btn->interactable = isBeforeLevel;
  uiview->Icon_btn->isPlayScaleAnim = isBeforeLevel;
  // While the unlock guide is still due the panel keeps its locked look, although the event is
  // open by then; PlayUnlock changes it once the lock has broken.
  const bool isToBeUnlocked = isBeforeLevel && Bomb().DueGuide() == Guide::Unlock;  // before his eyes
  ShowLook(isToBeUnlocked ? State::Locked : Bomb().GetIconState());
  if (isBeforeLevel) RegisterTimer(kCardIsIn, [this] { PointOut(); });
}

// Hide switches both roots off, Locked only shows the lock; either way the text names the start
// level. Progress is taken by ShowProgress in the Show state alone, so a locked look doesn't use
// it up.
void UICtrlMenuPlaySuperColorBomb::ShowLook(State state) {
  uiview->LockedRoot_obj.SetActive(state == State::Locked);
  uiview->NormalRoot_obj.SetActive(state == State::Show);
  if (state != State::Show) {
    return uiview->Progress_txt->SetString(WithStartLevel(kLevelText));
  }
  // A time scale of 0 holds the skeleton still until the bomb is active.
  uiview->Bomb_skeletonAni->timeScale = Bomb().IsBombActive() ? 1 : 0;
  ShowProgress();
}

// What was won or lost since it was shown last happens before the player's eyes.
void UICtrlMenuPlaySuperColorBomb::ShowProgress() {
  // With 3 shown last and 4 wins now, the bar starts at 3 and moves on to 4; after a loss at 4 it
  // starts there and runs back to 0. When 0 was shown last there is nothing to start from, and the
  // bar is set to the wins directly.
  const int wins = SuperColorActivityManager::WinCount(), before = Bomb().TakeLastProgress();
  uiview->Progress_txt->SetString(Count(wins));
  uiview->CircleProgressBar->SetValueRange({0, float(Needed())});
  if (before == 0) return uiview->CircleProgressBar->SetValue(float(wins), true);
  uiview->CircleProgressBar->SetValue(float(before), true);
  uiview->CircleProgressBar->SetValueByTween(float(wins), true);
}

// Covers the three guide types that PointOut can start; being static, it can be asked without a
// panel at hand.
bool UICtrlMenuPlaySuperColorBomb::IsGuiding() {
  using enum ui::EnGuideType;
  return ui::UICtrlCommonGuide::IsShowing(enSuperColorMenuPlayUpgrade) ||
         ui::UICtrlCommonGuide::IsShowing(enSuperColorMenuPlayPreWarm) ||
         ui::UICtrlCommonGuide::IsShowing(enSuperColorMenuPlayUnlock);
}

// If another guide is running, this one isn't started and isn't marked as seen either, so it stays
// due for a later show.
void UICtrlMenuPlaySuperColorBomb::PointOut() {
  if (CommonGuideHelper::IsGuiding()) return;
  const Guide guide = Bomb().DueGuide();
  ui::OneStepCommonGuideData step{.ResponseArea = &engine::RectTransform::Ensure(uiview->Icon_btn->GetNode()),
                                  .GuideStyle = ui::EnGuideStyle::Arrow,
                                  .ArrowState = ui::CommonGuideArrowState::Right,  // "Play" lies below
                                  .IsShowSkip = true,
                                  .StartAct = [panel = engine::Ref(this), guide] {
                                    // Marked as seen when the step starts, not when it is closed.
                                    // The panel may be gone by then, hence the test before the
                                    // unlock is played on it.
                                    Bomb().OnGuideSeen(guide);
                                    if (panel && guide == Guide::Unlock) panel->PlayUnlock();
                                  }};
  // Upgrade names the wins needed and PreWarm the start level; Unlock gets no text, as the
  // breaking lock is what there is to see.
  switch (guide) {
    case Guide::None:
      return;
    case Guide::Upgrade:
      step.Type = EnGuideType::enSuperColorMenuPlayUpgrade;
      step.ContentTxt = WithNumber(kUpgradeText, Needed());
      break;
    case Guide::PreWarm:
      step.Type = EnGuideType::enSuperColorMenuPlayPreWarm;
      step.ContentTxt = WithStartLevel(kOpensSoonText);
      break;
    case Guide::Unlock:
      step.Type = EnGuideType::enSuperColorMenuPlayUnlock;
  }
  CommonGuideHelper::StartGuide(std::move(step));
}

// The sound is timed to the moment in the clip when the lock breaks. The look changes only after
// the clip's full length, because ShowLook hides the locked root; it also fills in the progress
// that OnShow left out.
void UICtrlMenuPlaySuperColorBomb::PlayUnlock() {
  constexpr int kUnlockAudio = 187;
  constexpr float kLockBreaks = 0.46f;  // seconds
  const float length = uiview->Unlock_animation->Play("ui_anim_uictrltabseasonrewardunit_unlock");
  RegisterTimer(kLockBreaks, [] { app::AudiosManager::Instance().PlayOneShot(kUnlockAudio); });
  RegisterTimer(length, [this] { ShowLook(State::Show); });
}

// The guide is closed first, since it points at a button of the card that goes away next. Nothing
// here uses the panel itself, which may not outlive CloseUI().
void UICtrlMenuPlaySuperColorBomb::OnClickIconBtn() {
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  level::UICtrlMenuPlayBase::CloseUI();  // its page may have to wait for others, and brings the card back
  ui::AutoPopUIManager::Instance().OpenUI<UICtrlSuperColorBomb>(ui::UIPopDefinitionEnum::UNDEFINED);
  analytics::Report("Super_ColorBomb_Click",
                    {{"event_level", std::to_string(Needed())}, {"page_from", "click"}});
}

// ---------------------------------------------------------------- the event's page

void UICtrlSuperColorBomb::RegisterEvent() {
  AddUIClickEvent(uiview->Info_btn, [this] { OnClickInfoBtn(); });
}

void UICtrlSuperColorBomb::InitCtrl() {
  analytics::Report("Super_ColorBomb_Show",
                    {{"event_level", std::to_string(Needed())}, {"super_colorbomb_page_from", m_data.page}});
}

// Locked is tested before the wins, so an event that isn't open yet names its start level whatever
// the count. With 10 needed, 0 wins hide the progress and ask for 10, while 7 wins leave 3 missing
// and the text says 3.
void UICtrlSuperColorBomb::OnShow() {
  core::EventDispatcher::Notify(level::event::OnSuperColorBombUIOpen);
  const int wins = SuperColorActivityManager::WinCount(), missing = Needed() - wins;
  const bool isLocked = Bomb().GetIconState() == State::Locked;
  uiview->Info_btn.SetActive(!isLocked);
  uiview->NormalState_obj.SetActive(wins > 0);
  uiview->ProgressBar->SetValueRange({0, float(Needed())});
  uiview->ProgressBar->SetValue(float(wins), true);
  uiview->ProgressBar_text->SetString(Count(wins));
  uiview->Describe_txt->SetString(isLocked       ? WithStartLevel(kOpensSoonText)
                                  : wins == 0    ? WithNumber(kBeginText, Needed())
                                  : missing == 0 ? WithNumber(kEarnedText, missing)
                                                 : WithNumber(kWinsToGoText, missing));
}

// Waits for the opening animation, so that the guide points at a button that has come to rest. The
// callback writes through a reference to the user's own field, which outlasts this function; until
// it has run, the rules are explained again at the next opening.
void UICtrlSuperColorBomb::OnOpenAnimationEnd() {
  auto& isExplained = player::User::Instance().SuperColorBombIsUnLock;
  if (isExplained || Bomb().GetIconState() != State::Show) return;
  CommonGuideHelper::StartGuide(ui::RulesGuide(EnGuideType::enSuperColor, uiview->Info_btn->GetNode(),
                                               [&isExplained] { isExplained = true; }));
}

void UICtrlSuperColorBomb::OnClickInfoBtn() {
  // Has to be asked before the guide is closed: afterwards a tap that followed the guide couldn't
  // be told from a plain click in the report.
  const bool isGuided = CommonGuideHelper::IsType(EnGuideType::enSuperColor);
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  analytics::Report("Super_ColorBomb_Introduce_Show",
                    {{"event_level", std::to_string(Needed())},
                     {"super_colorbomb_introduce_from", isGuided ? "guide" : "click"}});
  Answer([] { UICtrlSuperColorBombInstruction::OpenUI(); });
}

void UICtrlSuperColorBomb::OnClickClose() {
  Answer([] { BackToLevelCard(); });
}

void UICtrlSuperColorBombInstruction::OnShow() {
  uiview->Instruction_CompleteLevels_txt->SetString(WithNumber(kRuleText, Needed()));
  // A sample, not the player's own count: half of the wins needed, rounded up. 10 gives "5/10",
  // and 7 would give "4/7".
  uiview->Instruction_ProgressBar_text->SetString(Count((Needed() + 1) / 2));
}

void UICtrlSuperColorBombInstruction::OnClickClose() {
  Answer([] { BackToLevelCard(); });
}

// ---------------------------------------------------------------- earned

void UICtrlSuperColorReward::InitCtrl() {
  analytics::Report("Super_ColorBomb_Activate_Show", {{"event_level", std::to_string(Needed())}});
}

// The flight starts from the gift in this window, so its position is read before Destroy(). Unlike
// the page and the rules, this window doesn't reopen the level card.
void UICtrlSuperColorReward::OnClickClose() {
  rewards::RewardMoveManager::Instance().StartMove({.ItemId = rewards::BoostProductId::SameColor,
                                                    .OriPos = uiview->Gift_trans->Position(),
                                                    .IconSprite = "ui_super_color_bomb",
                                                    .ItemScale = 2,
                                                    .MoveType = rewards::RewardMoveType::BezierBase,
                                                    .FlyItemCount = 1});
  Destroy();
}

}  // namespace events
