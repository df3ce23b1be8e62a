/*
 * Drives the booster row and the event panels from the window's calls and from events, and leads
 * from the advert button to its reward. Showing fills the panels, the row and the buttons before
 * it lays them out, and the end of the opening animation is passed on to panels and row. A tap on
 * the advert goes by way of a free life or the check of lives to the advert, whose answer ends in
 * the subclass or back on the card without the offer. What play, covering and return do is left to
 * the subclass.
 */
#include "level/windows/before/UICtrlLevelCard.h"

#include "adverts/Adverts.h"
#include "home/buffs/HomeBuffs.h"
#include "level/windows/LevelReport.h"
#include "level/windows/LevelWindowEvents.h"
#include "rewards/lives/FreeLiveManager.h"
#include "rewards/lives/LifeManager.h"
#include "ui/core/UIEvents.h"

namespace level {

using adverts::Adverts;
using engine::On;
using rewards::FreeLiveManager;

constexpr int kBeforeGame = 1;  // what a booster was bought for

UICtrlLevelCard::UICtrlLevelCard(PopPositionType position)
    : m_boosters([this](float delay, auto call) { RegisterTimer(delay, std::move(call)); }),
      m_panels(position) {}

void UICtrlLevelCard::RegisterEvent() {
  for (const auto& group : Card().Btns) {
    AddUIClickEvent(group->NormalBtn, [this] { OnClickPlay(); });
    AddUIClickEvent(group->ADBtn, [this] { OnClickAdvert(); });
  }
  AddEvent(event::OnActivityInfoPageReturn, On<&UICtrlLevelCard::OnReturn>(this));
  AddEvent(event::OnBoostItemPurchaseUIOpen, On<&UICtrlLevelCard::OnCovered>(this));
  AddEvent(event::OnBoostItemPurchasePanelClose, On<&UICtrlLevelCard::OnBoostPurchaseClose>(this));
  AddEvent(event::OnPreBoosterGuideShown, On<&UICtrlLevelCard::OnGuideShown>(this));
  AddEvent(event::OnPreBoostUnlock, On<&UICtrlLevelCard::OnPreBoostUnlock>(this));
  AddEvent(home::event::OnCheckHomepageBuffState, On<&UICtrlLevelCard::OnBuffState>(this));
}

void UICtrlLevelCard::OnShow() {
  m_panels.Show(Card());
  m_boosters.Show(Card().PreBoostGroup_rect);
  ShowBtns(Adverts::IsOffered(adverts::place::FreeBooster));
  LayOut();
  m_boosters.PlayOpenAni();
}

void UICtrlLevelCard::ShowBtns(bool hasAdvert) {
  ShowButtons(Card().Btns, hasAdvert);
  if (hasAdvert) Adverts::Preload();
}

void UICtrlLevelCard::OnOpenAnimationEnd() {
  m_panels.OnWindowOpened();
  m_boosters.OnOpened();
}

bool UICtrlLevelCard::IsBusy() const { return m_boosters.IsWaitingForGuide() || m_panels.IsGuiding(); }

// ---------------------------------------------------------------- told by others

void UICtrlLevelCard::OnBoostPurchaseClose(bool success, int itemType, int actionSpace) {
  // Purchases for another purpose are not for this card. For its own, the card comes back first
  // and then the result is announced, a failed one too.
  if (actionSpace != kBeforeGame) return;
  OnReturn();
  core::EventDispatcher::Notify(event::OnAutoClickBoost, success, itemType, actionSpace);
}

void UICtrlLevelCard::OnPreBoostUnlock() {
  // The event can reach a card that isn't active, and such a card must not unlock.
  if (IsActive()) m_boosters.OnUnlock();
}

void UICtrlLevelCard::OnBuffState() {
  m_panels.Show(Card());
  LayOut();
}

// ---------------------------------------------------------------- a booster for an advert

void UICtrlLevelCard::OnClickAdvert() {
  if (IsOpening() || !Adverts::Check()) return;
  // Stays set while the advert is on; OnAdvertAnswer clears it when nothing was won, so that the
  // card goes on.
  IsClosing = true;
  OnAdvertChosen();
  if (FreeLiveManager::Instance().IsShowFreeLife()) {
    // Hidden until the advert has answered: OnAdvertAnswer shows the view again.
    SetViewActive(false);
    return FreeLiveManager::Instance().ShowFreeLive([self = engine::Ref<UICtrlLevelCard>(this)] {
      if (self) self->ShowAdvert();
    });
  }
  // Without a life the advert is not shown from here; the subclass decides in OnNoLife how to go
  // on.
  rewards::LifeManager::Instance().CheckIsNoLife() ? OnNoLife() : ShowAdvert();
}

void UICtrlLevelCard::ShowAdvert() {
  m_boosters.AddUnlimtedBoosts();
  ReportLevel("pregame_popup_adbooster_clicked",
              {"game_current_level", "level_difficulty", "game_attempt_time", "network"});
  Adverts::Show(adverts::place::FreeBooster, [self = engine::Ref<UICtrlLevelCard>(this)](bool rewarded) {
    if (self) return self->OnAdvertAnswer(rewarded);
    if (rewarded) boosters::PlayersPreBoosters::ShowFreeBooster([] {});  // for the next try
  });
}

void UICtrlLevelCard::OnAdvertAnswer(bool rewarded) {
  SetViewActive(true);
  if (rewarded) return OnFreeBooster();
  IsClosing = false;
  ShowBtns(false);
}

}  // namespace level
