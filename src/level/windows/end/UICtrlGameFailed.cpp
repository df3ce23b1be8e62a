/*
 * Fills the page after a lost level and turns its buttons into ways of leaving it. OnShow lists
 * the targets with what was missing, then what the loss has cost. The play, close, no-life and
 * free-booster handlers meet in PlayCloseAni, which picks the exit by CloseType. The AgainBtn and
 * ADShown ways lead on to AgainBtnTrigger, where the life is spent just before the level restarts;
 * the free-life way goes round it.
 */
#include "level/windows/end/UICtrlGameFailed.h"

#include "app/device/AudiosManager.h"
#include "app/LevelEntry.h"
#include "level/LevelManager.h"
#include "level/LevelTargets.h"
#include "level/windows/end/EndPageAdvert.h"
#include "level/windows/end/LossCosts.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/lives/FreeLiveManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/lives/UICtrlLife.h"

namespace level {
namespace {

using core::EventDispatcher;
using engine::On;
using rewards::FreeLiveManager;
using rewards::LifeManager;

constexpr int kFailAudio = 8;
constexpr int kSoClose = 40024, kGoodTry = 910000;           // texts
constexpr float kMissedScale = 1.12f, kReachedScale = 0.8f;  // what was missing is the largest thing
constexpr int kNear = 5;                                     // at most one part in so many was missing

}  // namespace

void UICtrlGameFailed::RegisterEvent() {
  UICtrlLevelCard::RegisterEvent();
  // Buying lives runs Show again on this page, so what OnShow calls has to bear being repeated.
  AddEvent(event::OnGameBuyLiveSuccess, On<&UICtrlGameFailed::Show>(this));
}

void UICtrlGameFailed::OnShow() {
  EventDispatcher::Notify(event::OnHidePanel);
  InitTarget();
  ShowLoss();
  uiview->TitleText_simple->SetString(TitleOfLevel());
  PreloadAdvertFor(EndPage::Failed);
  app::AudiosManager::Instance().PlayOneShot(kFailAudio);
  UICtrlLevelCard::OnShow();
}

// A tick for each target that was reached; for the others a cross, and how many were missing.
void UICtrlGameFailed::InitTarget() {
  // m_targets may still hold the slots of an earlier showing; they are handed over before new ones
  // are taken.
  UICtrlTarget::PushUICtrlTarget(m_targets);
  int allMissing = 0, all = 0;
  for (config::TargetData target : TargetsOfBoard()) {
    const int left = target.needCollect;
    allMissing += left;
    all += CountWanted(LevelManager::Instance().CurrentLevelScriptable().data, *target.lvldata);
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather.Get(), target);
    // A target that gets no slot has already been counted in both sums, so the consoling text
    // stays right without it.
    if (!slot) continue;
    target.insteadCollectNumToImage = true;
    // A coin target is given a status of 1 whatever is left of it, while the scale below goes by
    // the real number.
    slot->SetStatus(target, target.lvldata->type == UICtrlTarget::kCoin ? 1 : left);
    slot->View()->GetNode().SetLocalScale(left > 0 ? kMissedScale : kReachedScale);
    m_targets.push_back(slot);
  }
  UICtrlTarget::FitRow(*uiview->TargetFather, m_targets.size());
  // With 50 wanted, 10 missing gives 10 * 5 <= 50 and so kSoClose; 11 missing gives 55 and
  // kGoodTry.
  uiview->Consolation->SetString(allMissing * kNear <= all ? kSoClose : kGoodTry);
}

void UICtrlGameFailed::ShowLoss() {
  const std::string lost = WhatWasLost();
  uiview->LostRow.SetActive(!lost.empty());
  uiview->LifeLost.SetActive(LifeManager::Instance().HasTryCostLife());
  uiview->LostText->SetString(lost);
}

void UICtrlGameFailed::OnReturn() {
  SetViewActive(true);
  PlayOpenAnim();
}

// ---------------------------------------------------------------- buttons

void UICtrlGameFailed::OnClickPlay() {
  const bool isFree = FreeLiveManager::Instance().IsShowFreeLife();
  // A free life skips this check, so a player without lives can still go on while one is offered.
  if (!isFree && LifeManager::Instance().CheckIsNoLife()) return OnNoLife();
  m_boosters.AddUnlimtedBoosts();
  EventDispatcher::Notify(event::GameRetry);
  PlayCloseAni(isFree ? CloseType::FreeLive : CloseType::AgainBtn);
}

void UICtrlGameFailed::OnAdvertChosen() { EventDispatcher::Notify(event::GameRetry); }

// ---------------------------------------------------------------- the way on

void UICtrlGameFailed::PlayCloseAni(CloseType style) {
  IsClosing = true;
  m_boosters.Close();
  // The callback holds a Ref and tests it, because the page may be gone by the time the advert or
  // the booster is done with.
  auto again = [self = engine::Ref<UICtrlGameFailed>(this)] {
    if (self) self->AgainBtnTrigger();
  };
  switch (style) {
    case CloseType::AgainBtn:
      return ShowAdvertAfter(EndPage::Failed, again);
    case CloseType::ADShown:
      return boosters::PlayersPreBoosters::ShowFreeBooster(again);
    case CloseType::FreeLive:
      Close();
      return FreeLiveManager::Instance().ShowFreeLive(app::RetryLevel);  // which it pays for
    case CloseType::Close:
      boosters::PlayersPreBoosters::PutBack();
      return app::LeaveToHome();
    case CloseType::NoLifes:
      IsClosing = false;  // the player may come back with lives
      return rewards::OfferLives();
    default:
      return Close();
  }
}

void UICtrlGameFailed::AgainBtnTrigger() {
  // OnClickPlay looked for a life before the advert, but only this call takes it. If it fails, the
  // page stays and lives are offered instead of a retry.
  if (!LifeManager::Instance().SpendForTry()) return PlayCloseAni(CloseType::NoLifes);  // gone meanwhile
  Close();
  app::RetryLevel();
}

}  // namespace level
