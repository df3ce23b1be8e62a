/*
 * Keeps the icon in step with the number of double boosts left, and decides what a tap or the
 * opening of the card leads to. Each change of the count comes in as an event and ends in Refresh,
 * which holds still while m_countFlyPending is set. A tap opens the explanation when some are
 * left, and otherwise opens or closes the offer. OnWindowOpened leads after a short wait to
 * PointOut, which starts the guide or brings up the offer by itself.
 */
#include "boosters/buffs/UICtrlDoubleBoostBuffIcon.h"

#include "boosters/buffs/DoubleBoostManager.h"
#include "boosters/buffs/UICtrlDoubleBoost.h"
#include "engine/motion/Tween.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/PlaceIn.h"

namespace boosters {

using ui::CommonGuideHelper;

bool UICtrlDoubleBoostBuffIcon::IsDue() { return Boosts().IsIconActive(); }

void UICtrlDoubleBoostBuffIcon::RegisterEvent() {
  AddUIClickEvent(uiview->SelfBtn, [this] { OnClick(); });
  AddEvent(event::OnDoubleBoostCountChanged, ui::On<&UICtrlDoubleBoostBuffIcon::Refresh>(this));
}

void UICtrlDoubleBoostBuffIcon::Refresh() {
  // The count may change while the bought ones are still in the air. With 0 before and 3 bought,
  // the label stays at 0 until OnCountFlyEnd.
  if (m_countFlyPending) return;
  const int count = Boosts().RemainingCount();
  uiview->CountTxt->SetString(std::to_string(count));
  uiview->AddMark.SetActive(count < 1);
  uiview->ActivatedEff_obj.SetActive(count > 0);
  uiview->FlyEndEff_obj.SetActive(false);
}

void UICtrlDoubleBoostBuffIcon::OnCountFlyEnd() {
  constexpr float FLY_END_EFF_DURATION = 1;
  // The flag has to fall before Refresh, which would return at once otherwise. Refresh also hides
  // FlyEndEff_obj, so the effect is switched on after it.
  m_countFlyPending = false;
  Refresh();
  uiview->FlyEndEff_obj.SetActive(true);
  RegisterTimer(FLY_END_EFF_DURATION, [this] { uiview->FlyEndEff_obj.SetActive(false); });
  engine::TweenPunchScale(&uiview->SelfBtn->GetNode(), {0.25f, 0.25f, 0}, 0.6f, 6, 0.6f);
}

void UICtrlDoubleBoostBuffIcon::OnClick() {
  CommonGuideHelper::TryCloseGuideAndGroupNext();
  if (Boosts().RemainingCount() > 0) {
    UICtrlDoubleBoostInstruction::OpenUI();
  } else if (UICtrlDoubleBoost* offer = UICtrlDoubleBoost::UICtrl(); offer && offer->IsActive()) {
    // A second tap puts the bubble away. While the bubble doesn't take taps, this one does
    // nothing.
    if (offer->TakesTaps()) offer->Destroy();
  } else {
    Offer("icon");
  }
}

bool UICtrlDoubleBoostBuffIcon::Offer(const char* pageFrom) {
  return UICtrlDoubleBoost::OpenUI({pageFrom, &engine::RectTransform::Ensure(uiview->SelfBtn->GetNode())});
}

// ---------------------------------------------------------------- pointed out

bool UICtrlDoubleBoostBuffIcon::IsGuiding() {
  return ui::UICtrlCommonGuide::IsShowing(ui::EnGuideType::enDoubleBoost);
}

// The card's boosters and its other events explain themselves first.
void UICtrlDoubleBoostBuffIcon::OnWindowOpened() {
  constexpr float kAfterOthers = 0.5f;  // seconds
  RegisterTimer(kAfterOthers, [this] { PointOut(); });
}

// The first ones are explained, and when all are gone more are offered.
void UICtrlDoubleBoostBuffIcon::PointOut() {
  // Much can change during the wait: if the icon is out of sight or another guide runs by now,
  // this opening of the card passes without a word.
  if (!ui::IsSeen(engine::RectTransform::Of(uiview->GetNode())) || CommonGuideHelper::IsGuiding()) return;
  if (Boosts().ShouldShowGuide()) {
    CommonGuideHelper::StartGuide({.Type = ui::EnGuideType::enDoubleBoost,
                                   .ResponseArea = &engine::RectTransform::Ensure(uiview->SelfBtn->GetNode()),
                                   .StartAct = [] { Boosts().CompleteGuide(); }});
  } else if (Boosts().ShouldForcePopPurchase() && Offer("pop")) {
    // Reached only if the offer did open, so one that failed to open isn't counted as shown.
    Boosts().MarkForcePopShown();
  }
}

}  // namespace boosters
