/*
 * Shows the progress and remaining time of super kites beside a level's card, and handles the
 * pages that explain and reward them. The numbers come from ActivitySuperPropellerMgr through
 * Kites(), and LastShowProgress there links one showing to the next: OnShow draws the ring at that
 * old value, then OnWindowOpened stores the current one and moves the ring to it. The page's info
 * button opens the instruction, and a guide points the button out.
 */
#include "events/superpropeller/SuperPropellerWindows.h"

#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/base/Format.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using config::GameTable::GetStr;
using engine::FormatText;
using ui::CommonGuideHelper;

constexpr int kBeginText = 21670, kEarnedText = 913131, kGuideText = 913134;

static ActivitySuperPropellerMgr& Kites() { return ActivitySuperPropellerMgr::Instance(); }

// ---------------------------------------------------------------- beside a level's card

void UICtrlMenuPlaySuperPropeller::RegisterEvent() {
  AddUIClickEvent(uiview->Icon_btn, [this] { OnClickIconBtn(); });
}

void UICtrlMenuPlaySuperPropeller::OnShow() {
  const int needed = Kites().GetActivationLevelNum();
  // At least 1, so that the range isn't empty when the needed number is 0.
  uiview->CircleProgressBar->SetValueRange({0, float(std::max(needed, 1))});
  // The ring starts at the old progress while the text already has the new one; the tween in
  // OnWindowOpened closes the gap.
  uiview->CircleProgressBar->SetValue(float(Kites().LastShowProgress), false);
  uiview->Progress_txt->SetString(engine::Format("{}/{}", Kites().GetProgress(), needed));
  Tick();
}

// What was won or lost since it was shown last happens before the player's eyes.
void UICtrlMenuPlaySuperPropeller::OnWindowOpened() {
  Kites().LastShowProgress = Kites().GetProgress();
  uiview->CircleProgressBar->SetValueByTween(float(Kites().LastShowProgress), true);
}

void UICtrlMenuPlaySuperPropeller::Tick() {
  const double seconds = Kites().GetBuffRemainTime();
  uiview->RemainTime_txt->SetString(core::TimeUtils::GetShortCountDownStr(seconds));
}

void UICtrlMenuPlaySuperPropeller::OnClickIconBtn() {
  // On the card of a lost level the icon only informs: a tap neither opens the page nor closes the
  // card.
  if (m_data == level::PopPositionType::Fail) return;
  Kites().OpenPageOnTap(nullptr, [] { level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enNone); });
  if (level::UICtrlMenuPlayBase* card = level::UICtrlMenuPlayBase::UICtrl()) card->Close();
}

// ---------------------------------------------------------------- its page

void UICtrlSuperPropellerMain::RegisterEvent() {
  EventPage::RegisterEvent();
  AddUIClickEvent(uiview->Info_btn, [] {
    // The guide may be pointing at this very button, so it is closed before the instruction opens.
    CommonGuideHelper::TryCloseGuideAndGroupNext();
    UICtrlSuperPropellerInstruction::OpenUI();
  });
}

void UICtrlSuperPropellerMain::InitCtrl() { Kites().ESActivityMainViewShow(); }

void UICtrlSuperPropellerMain::OnOpenAnimationEnd() {
  EventPage::OnOpenAnimationEnd();
  ExplainOnce(ActivitySuperPropellerData::Instance().isGuideShowed, ui::EnGuideType::enSuperPropellerInfo,
              kGuideText, uiview->Info_btn->GetNode());
}

void UICtrlSuperPropellerInstruction::OnShow() {
  uiview->Instruction_CompleteLevels_txt->SetString(
      FormatText(GetStr(kBeginText), Kites().GetActivationLevelNum()));
}

std::string UICtrlSuperPropellerReward::Text() const { return GetStr(kEarnedText); }

}  // namespace events
