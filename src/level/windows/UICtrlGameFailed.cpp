/*
 * Runs the page of a lost level, from the list of its targets to the way off it. Show resets the
 * click flags and rebuilds panels, boosters, targets and buttons, and it runs again when lives
 * have been bought. A click on again or on the advert is let through once by m_ifAgainClick and
 * ends in PlayCloseAni, whose CloseType picks what comes next. Most ways to another try meet in
 * AgainBtnTrigger, which spends the life; a free life goes round it.
 */
#include "level/windows/UICtrlGameFailed.h"

#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelServices.h"
#include "level/windows/LevelWays.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/RemoteSettings.h"
#include "player/User.h"
#include "ui/core/UIEvents.h"
#include "ui/core/UIServices.h"

namespace level {
namespace {

using app::EventDispatcher;
using engine::On;
using Place = LevelServices::Place;
// A level that is won with one hit has no look of its own here.
using Looks = WindowLooks<UICtrlGameFailed, UICtrlGameFailedNormal, UICtrlGameFailedHardLevel,
                          UICtrlGameFailedSuperHardLevel, UICtrlGameFailedNormal>;

constexpr int kFailAudio = 8;
constexpr int kCoinTarget = 1;
constexpr int kBeforeGame = 1;  // what a booster was bought for
constexpr char kFailedPage[] = "failedpage";

}  // namespace

// The boosters get their timers from this window through the callback, so they need not know the
// page itself.
UICtrlGameFailed::UICtrlGameFailed()
    : m_boosters([this](float delay, auto call) { RegisterTimer(delay, std::move(call)); }) {}

void UICtrlGameFailed::OpenUI() { Looks::Open(); }
UICtrlGameFailed* UICtrlGameFailed::UICtrl() { return Looks::Get(); }
void UICtrlGameFailed::CloseUI() {
  if (UICtrlGameFailed* page = UICtrl()) page->Close();
}

void UICtrlGameFailed::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlGameFailed::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  // Every button group gets the same two handlers, so it doesn't matter which of them ShowButtons
  // leaves on view.
  for (const auto& group : uiview->Btns) {
    AddUIClickEvent(group->NormalBtn, On<&UICtrlGameFailed::OnClickAgain>(this));
    AddUIClickEvent(group->ADBtn, On<&UICtrlGameFailed::OnClickAdvert>(this));
  }
  AddUIClickEvent(uiview->CloseBtn, On<&UICtrlGameFailed::OnClickClose>(this));
  AddEvent(event::OnActivityInfoPageReturn, On<&UICtrlGameFailed::OnReturn>(this));
  AddEvent(event::OnBoostItemPurchaseUIOpen, On<&UICtrlGameFailed::OnCovered>(this));
  AddEvent(event::OnBoostItemPurchasePanelClose, On<&UICtrlGameFailed::OnBoostPurchaseClose>(this));
  AddEvent(event::OnPreBoosterGuideShown, On<&UICtrlGameFailed::OnGuideShown>(this));
  AddEvent(event::OnPreBoostUnlock, On<&UICtrlGameFailed::OnPreBoostUnlock>(this));
  // Bought lives run the whole Show again, which also frees both click flags.
  AddEvent(event::OnGameBuyLiveSuccess, On<&UICtrlGameFailed::Show>(this));
  AddEvent(ui::event::OnBannerReady, On<&UICtrlGameFailed::LayOut>(this));
  AddEvent(event::OnCheckHomepageBuffState, On<&UICtrlGameFailed::OnBuffState>(this));
}

void UICtrlGameFailed::Show() {
  UICtrlBase::Show();
  m_ifCloseClick = m_ifAgainClick = false;
  // The panels come before SetState, because the LayOut in there asks which of them exist.
  m_panels.Show(*uiview);
  m_boosters.Show(uiview->PreBoostGroup_rect);
  SetState();
}

void UICtrlGameFailed::SetState() {
  LevelServices& services = LevelServices::Current();
  const bool hasAdvert = services.IsAdvertOffered(Place::FreeBooster);
  EventDispatcher::Notify(event::OnHidePanel);
  InitTarget();
  uiview->TitleText_simple->SetString(TitleOfLevel());
  ShowButtons(uiview->Btns, hasAdvert);
  // An advert is loaded ahead only if its button is offered; the interstitial is loaded in any
  // case, as the normal button may lead to it.
  if (hasAdvert) services.PreloadAdvert();
  services.PreloadInterstitial(kFailedPage);
  ui::UIServices::Current().PlaySound(kFailAudio);
  LayOut();
  PlayOpenAnim();
  m_boosters.PlayOpenAni();
}

void UICtrlGameFailed::OnOpenAnimationEnd() {
  UICtrlBase::OnOpenAnimationEnd();
  m_panels.OnWindowOpened();
  m_boosters.OnOpened();
}

// A tick for each target that was reached, a cross for the others.
void UICtrlGameFailed::InitTarget() {
  // Slots of an earlier showing are given back first, or a second Show would add another row to
  // the old one.
  UICtrlTarget::PushUICtrlTarget(m_targets);
  const LevelManager& manager = LevelManager::Instance();
  const config::LevelScriptable& level = manager.CurrentLevelScriptable();
  // Must come before the index is worked out: size() - 1 on an empty list would wrap round to a
  // huge number.
  if (level.TargetDataList.empty()) return;
  // Held within the list at both ends. With three boards an index of -1 gives 0 and one of 5 gives
  // 2.
  const size_t board = std::min(size_t(std::max(0, manager.UnlockMapIndex)), level.TargetDataList.size() - 1);
  const std::vector<int>& missing = level.GameFailedRemainTargetDataList;
  for (size_t i = 0; i < level.TargetDataList[board].size(); ++i) {
    // A copy, so the flag set below stays out of the level's own data.
    board::TargetData target = level.TargetDataList[board][i];
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather.Get(), target);
    if (!slot) continue;
    target.insteadCollectNumToImage = true;
    // The list of what is missing may be shorter than the targets. If it holds only {5}, the first
    // target has 5 left and the second counts as wholly missing, with its full needCollect.
    const int left = i < missing.size() ? missing[i] : target.needCollect;
    // A coin target is handed 1 whatever the list says.
    slot->SetStatus(target, target.lvldata->type == kCoinTarget ? 1 : left);
    m_targets.push_back(slot);
  }
  // Fitted to the slots that were really made, since a target without a slot is skipped.
  UICtrlTarget::FitRow(*uiview->TargetFather, m_targets.size());
}

// ---------------------------------------------------------------- covered for a while

void UICtrlGameFailed::OnReturn() {
  SetViewActive(true);
  PlayOpenAnim();
}

void UICtrlGameFailed::OnBoostPurchaseClose(bool success, int itemType, int actionSpace) {
  // The same event is sent for purchases made elsewhere, and those must not bring this page back.
  if (actionSpace != kBeforeGame) return;
  OnReturn();
  // Sent only once the page is back in view, with the result passed on as it came.
  EventDispatcher::Notify(event::OnAutoClickBoost, success, itemType, actionSpace);
}

void UICtrlGameFailed::OnPreBoostUnlock() {
  // Skipped while the page is inactive, for instance when it is covered by the purchase window.
  if (IsActive()) m_boosters.OnUnlock();
}

void UICtrlGameFailed::LayOut() {
  uiview->Friend.SetActive(!m_panels.Has(EventPanelKind::SuperCards));  // they lie there
  m_panels.LayOut(*uiview);
}

void UICtrlGameFailed::OnBuffState() {
  // Panels may have come or gone with the buff, so they are built again before the layout asks for
  // them.
  m_panels.Show(*uiview);
  LayOut();
}

// ---------------------------------------------------------------- buttons

void UICtrlGameFailed::OnClickAgain() {
  // The flag is set last, after the other two checks: a click during the opening or a guide is
  // dropped without using up the one click that counts.
  if (IsOpening() || m_boosters.IsWaitingForGuide() || std::exchange(m_ifAgainClick, true)) return;
  m_boosters.Close();
  LevelServices& services = LevelServices::Current();
  // A free life is asked for first, so a player with no lives left can still go on when one is
  // due.
  const bool isFree = services.IsFreeLifeDue();
  if (!isFree && !services.HasLife()) return PlayCloseAni(CloseType::NoLifes);
  m_boosters.AddUnlimtedBoosts();
  EventDispatcher::Notify(event::GameRetry);
  PlayCloseAni(isFree ? CloseType::FreeLive : CloseType::AgainBtn);
}

void UICtrlGameFailed::OnClickAdvert() {
  LevelServices& services = LevelServices::Current();
  // CheckAdvert comes last, so it is asked only when the page can take the click. If it says no,
  // the flag stays clear and the button can be tried again.
  if (IsOpening() || m_ifAgainClick || !services.CheckAdvert()) return;
  m_ifAgainClick = true;
  EventDispatcher::Notify(event::GameRetry);
  if (services.IsFreeLifeDue()) {
    SetViewActive(false);
    // The page is hidden but kept, for the advert follows when the free life has been shown. The
    // weak reference lets the callback do nothing if the page has ended by then.
    return services.ShowFreeLife(FreeLiveGetWay::RetryAD, [self = engine::Ref<UICtrlGameFailed>(this)] {
      if (self) self->ShowAdvert();
    });
  }
  if (!services.HasLife()) return PlayCloseAni(CloseType::NoLifes);
  ShowAdvert();
}

void UICtrlGameFailed::ShowAdvert() {
  m_boosters.AddUnlimtedBoosts();
  ShowFreeBoosterAdvert([self = engine::Ref<UICtrlGameFailed>(this)](bool rewarded) {
    if (self) self->OnAdvertAnswer(rewarded);
  });
}

void UICtrlGameFailed::OnAdvertAnswer(bool rewarded) {
  SetViewActive(true);
  if (rewarded) return PlayCloseAni(CloseType::ADShown);
  // Without the reward the page stays. The flag is freed and the advert button taken away, which
  // leaves the normal button for another try.
  m_ifAgainClick = false;
  ShowButtons(uiview->Btns, false);
}

void UICtrlGameFailed::OnClickClose() {
  // Once a retry has begun, closing is refused, so the two ways can't both run. The close flag is
  // again set last, after all the checks.
  if (IsOpening() || m_boosters.IsWaitingForGuide() || m_ifAgainClick ||
      std::exchange(m_ifCloseClick, true)) {
    return;
  }
  PlayCloseAni(CloseType::Close);
}

bool UICtrlGameFailed::AndroidBackPressed() {
  OnClickClose();
  // True even when the click was dropped, so the back key gets the same answer during the opening.
  return true;
}

// ---------------------------------------------------------------- the way on

void UICtrlGameFailed::PlayCloseAni(CloseType style) {
  m_boosters.Close();
  LevelServices& services = LevelServices::Current();
  // Adverts and the booster window answer later, when the page may have gone; then there is no
  // retry.
  auto again = [self = engine::Ref<UICtrlGameFailed>(this)] {
    if (self) self->AgainBtnTrigger();
  };
  switch (style) {
    case CloseType::AgainBtn:
      // With this set the retry goes on at once and no interstitial is asked for.
      if (EndPageAdverts::Get().fail) return again();
      return services.ShowInterstitial(kFailedPage, again);
    case CloseType::ADShown:
      // The page stays open under the booster window and is closed by AgainBtnTrigger.
      return PreBoosters::Current().ShowFreeBooster(again);
    case CloseType::FreeLive:
      // Goes to RetryLevel without AgainBtnTrigger, so SpendLife isn't called on this way.
      Close();
      return services.ShowFreeLife(FreeLiveGetWay::Retry, Ways.RetryLevel);  // which it pays for
    case CloseType::Close:
      // Boosters picked for another try must not stay selected once the player goes home.
      player::User::Instance().ClearSelectedBoosts();
      return Ways.LeaveToHome();
    case CloseType::NoLifes:
      m_ifAgainClick = false;  // the player may come back with lives
      return services.ShowBuyLives();
    default:
      return Close();
  }
}

void UICtrlGameFailed::AgainBtnTrigger() {
  // Asked again although the click checked HasLife, as time may have passed under an advert. If no
  // life can be spent, the chosen boosters are dropped and the player goes home with the offer to
  // buy lives.
  if (LevelServices::Current().SpendLife()) {
    Close();
    return Ways.RetryLevel();
  }
  player::User::Instance().ClearSelectedBoosts();
  LevelServices::Current().ShowBuyLives();
  Ways.LeaveToHome();
}

void UICtrlGameFailed::DestroyImmediately() {
  // The panels are cleared while the view that holds them is still there.
  m_panels.Clear();
  UICtrlBase::DestroyImmediately();
}

}  // namespace level
