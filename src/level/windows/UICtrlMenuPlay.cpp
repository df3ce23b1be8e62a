/*
 * Opens the card for the chosen level and sees it through to play, advert or close. OpenLevelStart
 * stores the level in LevelManager, and OpenUI then picks the window class from it, so the level
 * has to be set first. Show resets the tap flags, refreshes panels and boosters and ends in
 * SetState, which the kinds of card extend before they call the base. Answers to the buttons go
 * through PlayCloseAni, which closes the card first and then acts on the CloseType.
 */
#include "level/windows/UICtrlMenuPlay.h"

#include "db/UserPrefs.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"
#include "level/windows/LevelPopups.h"
#include "level/windows/LevelServices.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "ui/core/UIEvents.h"

namespace level {
namespace {

using engine::On;
using player::User;
using Place = LevelServices::Place;
using Looks = WindowLooks<UICtrlMenuPlayBase, UICtrlMenuPlayNormal, UICtrlMenuPlayHardLevel,
                          UICtrlMenuPlaySuperHardLevel, UICtrlMenuPlayOneHitWinLevel>;

constexpr int kPlayText = 10075, kFirstPlayText = 20240;
constexpr int kBeforeGame = 1;  // what a booster was bought for

const config::LevelScriptable& ChosenLevel() { return LevelManager::Instance().CurrentLevelScriptable(); }

// The one-hit-win kind goes before the coin type, so a level that is both gets its card from
// Looks. OpenUI and GetUI share this test and so agree on the class.
bool IsCoinLevel() {
  return KindOfLevel() != LevelKind::OneHitWin &&
         ChosenLevel().data.LevelType == config::MainLevelType::CoinLevel;
}

}  // namespace

// Loads into a local first, so a failed load leaves the chosen level as it was. True means that
// the level was set, not that a card is up, since OpenUI may still return early.
bool OpenLevelStart(int level) {
  config::LevelScriptable data;
  if (!LoadLevel(level, data)) return false;
  LevelManager::Instance().SetLevel(std::move(data));
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  return true;
}

// ---------------------------------------------------------------- opened

UICtrlMenuPlayBase::UICtrlMenuPlayBase()
    : m_boosters([this](float delay, auto call) { RegisterTimer(delay, std::move(call)); }) {}

void UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay openWay) {
  // A level number below 1 counts as no chosen level, and then the events are not asked. After
  // either early return m_openWay keeps its former value.
  if (ChosenLevel().OpenLevel < 1 || LevelEvents::Current().InterceptMenuPlay(int(openWay))) return;
  m_openWay = openWay;
  if (IsCoinLevel()) {
    ui::GUIManager::Instance().OpenUI<UICtrlMenuPlayCoinLevel>();
  } else {
    Looks::Open();
  }
}

UICtrlMenuPlayBase* UICtrlMenuPlayBase::GetUI() {
  return IsCoinLevel() ? ui::GUIManager::Instance().GetUI<UICtrlMenuPlayCoinLevel>() : Looks::Get();
}

void UICtrlMenuPlayBase::InitCtrl() {
  UICtrlBase::InitCtrl();
  Show();
}

void UICtrlMenuPlayBase::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->BlackBack_btn, On<&UICtrlMenuPlayBase::OnClickClose>(this));
  AddUIClickEvent(uiview->CloseBtn_btn, On<&UICtrlMenuPlayBase::OnClickClose>(this));
  for (const auto& group : uiview->Btns) {
    AddUIClickEvent(group->NormalBtn, On<&UICtrlMenuPlayBase::OnClickPlay>(this));
    AddUIClickEvent(group->ADBtn, On<&UICtrlMenuPlayBase::OnClickAdvert>(this));
  }
  AddEvent(event::OnActivityInfoPageReturn, On<&UICtrlMenuPlayBase::ReopenAfterShop>(this));
  // These three close the card through OnCovered. ReopenAfterShop and OnBoostPurchaseClose bring
  // it back.
  AddEvent(event::OnBoostItemPurchaseUIOpen, On<&UICtrlMenuPlayBase::OnCovered>(this));
  AddEvent(event::OnSuperColorBombUIOpen, On<&UICtrlMenuPlayBase::OnCovered>(this));
  AddEvent(event::OnClickBuffProgressInfo, On<&UICtrlMenuPlayBase::OnCovered>(this));
  AddEvent(event::OnBoostItemPurchasePanelClose, On<&UICtrlMenuPlayBase::OnBoostPurchaseClose>(this));
  AddEvent(event::OnPreBoosterGuideShown, On<&UICtrlMenuPlayBase::OnGuideShown>(this));
  AddEvent(event::OnPreBoostUnlock, On<&UICtrlMenuPlayBase::OnPreBoostUnlock>(this));
  AddEvent(ui::event::OnBannerReady, On<&UICtrlMenuPlayBase::OnBannerReady>(this));
  AddEvent(event::OnCheckHomepageBuffState, On<&UICtrlMenuPlayBase::OnBuffState>(this));
  AddEvent(event::OnApplyDataEnd, On<&UICtrlMenuPlayBase::Destroy>(this));
}

void UICtrlMenuPlayBase::Show() {
  UICtrlBase::Show();
  // A covered card comes back through Show, so a tap from before must be forgotten here, or the
  // buttons would stay dead.
  m_isPlayClicked = m_isCloseClicked = false;
  m_panels.Show(*uiview);
  m_boosters.Show(uiview->PreBoostGroup_rect);
  SetState();
}

void UICtrlMenuPlayBase::SetState() {
  uiview->TitleTexts_simple->SetString(TitleOfLevel());
  ChangeBtnState(LevelServices::Current().IsAdvertOffered(Place::FreeBooster));
  // The card is centred by the height of its content, so this follows the title and the buttons.
  // For the same reason the derived cards fill in their own parts before they call this method.
  m_panels.LayOut(*uiview);
  PlayOpenAnim();
  m_boosters.PlayOpenAni();
}

// Also called with false after an advert without reward, which withdraws the offer until the next
// SetState.
void UICtrlMenuPlayBase::ChangeBtnState(bool hasAdvert) {
  ShowButtons(uiview->Btns, hasAdvert);
  if (hasAdvert) LevelServices::Current().PreloadAdvert();
  if (!uiview->SinglePlayBtnDesc_simple) return;
  const bool invites = db::UserPrefs::IsFirstTry() && User::Instance().IsPurchaseMode();
  uiview->SinglePlayBtnDesc_simple->SetString(invites ? kFirstPlayText : kPlayText);
}

void UICtrlMenuPlayBase::OnOpenAnimationEnd() {
  UICtrlBase::OnOpenAnimationEnd();
  m_panels.OnWindowOpened();
  m_boosters.OnOpened();
}

// ---------------------------------------------------------------- covered for a while

void UICtrlMenuPlayBase::ReopenAfterShop() {
  // Show on a card that is still up would reset its tap flags and play the opening again.
  if (!IsActive()) Show();
}

void UICtrlMenuPlayBase::OnBoostPurchaseClose(bool success, int itemType, int actionSpace) {
  if (actionSpace != kBeforeGame) return;
  // The card is shown before the event goes out, so it is up when the listeners hear of the
  // purchase. A failed purchase is passed on too.
  Show();
  app::EventDispatcher::Notify(event::OnAutoClickBoost, success, itemType, actionSpace);
}

void UICtrlMenuPlayBase::OnPreBoostUnlock() {
  if (IsActive()) m_boosters.OnUnlock();
}

// Centring also decides whether the banners stay: if the card had to shrink to, say, 0.95 to make
// room for them, they are hidden and it is centred without them.
void UICtrlMenuPlayBase::OnBannerReady() { m_panels.LayOut(*uiview); }
void UICtrlMenuPlayBase::OnBuffState() {
  m_panels.Show(*uiview);
  m_panels.LayOut(*uiview);
}

// ---------------------------------------------------------------- answered

bool UICtrlMenuPlayBase::IsBusy() const { return m_boosters.IsWaitingForGuide() || m_panels.IsGuiding(); }

void UICtrlMenuPlayBase::OnClickPlay() {
  // IsBusy comes first, so a tap during a guide doesn't set the flag and a later one still counts.
  if (IsBusy() || std::exchange(m_isPlayClicked, true)) return;
  LevelServices& services = LevelServices::Current();
  // Asked before the lives are counted: a player with 0 lives and a free one due is shown the free
  // life, not the window that sells them.
  if (services.IsFreeLifeDue()) return PlayCloseAni(CloseType::FreeLive);
  if (!services.HasLife()) return PlayCloseAni(CloseType::NoLives);
  if (!services.SpendLife()) return;
  m_boosters.AddUnlimtedBoosts();
  PlayCloseAni(CloseType::HaveLives);
}

void UICtrlMenuPlayBase::OnClickAdvert() {
  LevelServices& services = LevelServices::Current();
  if (IsBusy() || m_isPlayClicked || !services.CheckAdvert()) return;
  // Set only after CheckAdvert has agreed, so a refusal leaves the buttons usable.
  m_isPlayClicked = true;
  if (services.IsFreeLifeDue()) {
    SetViewActive(false);
    // The card may be gone by the time the answer comes. The reference is then empty and the
    // answer is dropped.
    return services.ShowFreeLife(FreeLiveGetWay::PlayAD, [self = engine::Ref<UICtrlMenuPlayBase>(this)] {
      if (self) self->ShowAdvert();
    });
  }
  if (!services.HasLife()) return PlayCloseAni(CloseType::NoLives);
  ShowAdvert();
}

void UICtrlMenuPlayBase::ShowAdvert() {
  m_boosters.AddUnlimtedBoosts();
  ShowFreeBoosterAdvert([self = engine::Ref<UICtrlMenuPlayBase>(this)](bool rewarded) {
    if (self) self->OnAdvertAnswer(rewarded);
  });
}

void UICtrlMenuPlayBase::OnAdvertAnswer(bool rewarded) {
  // Undoes the hiding in OnClickAdvert. Without a reward the card stays, with the tap flag
  // cleared, so the player can still choose the plain button.
  SetViewActive(true);
  if (rewarded) return PlayCloseAni(CloseType::ADShown);
  m_isPlayClicked = false;
  ChangeBtnState(false);
}

void UICtrlMenuPlayBase::OnClickClose() {
  if (IsOpening() || IsBusy() || std::exchange(m_isCloseClicked, true)) return;
  PlayCloseAni(CloseType::Close);
}

// Reports the press as handled even when OnClickClose ignores it.
bool UICtrlMenuPlayBase::AndroidBackPressed() {
  OnClickClose();
  return true;
}

void UICtrlMenuPlayBase::PlayCloseAni(CloseType closeType) {
  // Taken before Close, and by value: play may run much later, from a callback, and needs neither
  // the card nor the level chosen by then.
  const int level = ChosenLevel().OpenLevel;
  const auto play = [level] { Ways.PlayLevel(level); };
  Close();
  LevelServices& services = LevelServices::Current();
  switch (closeType) {
    case CloseType::HaveLives:
      player::PlayerServices::Current().ReportToAttribution("Level_Start");
      return play();
    case CloseType::NoLives:
      // No level begins on this way or on Close, so the boosters picked for it are dropped.
      User::Instance().ClearSelectedBoosts();
      return services.ShowBuyLives();
    case CloseType::Close:
      return User::Instance().ClearSelectedBoosts();
    case CloseType::ADShown:
      // The life is spent only after the free booster has been shown, and without one the level
      // doesn't start. For HaveLives it was already spent in OnClickPlay.
      return PreBoosters::Current().ShowFreeBooster([play] {
        if (LevelServices::Current().SpendLife()) play();
      });
    case CloseType::FreeLive:
      return services.ShowFreeLife(FreeLiveGetWay::Play, play);
    default:
      return;
  }
}

void UICtrlMenuPlayBase::Close() {
  // The boosters register their delayed calls with this window, as the constructor shows, so these
  // go before the boosters close.
  RecycleTimer();  // what was still to be pointed out
  m_boosters.Close();
  UICtrlBase::Close();
}

void UICtrlMenuPlayBase::DestroyImmediately() {
  // Panels can be child windows inside this view, so they go before the view does.
  m_panels.Clear();
  UICtrlBase::DestroyImmediately();
}

// ---------------------------------------------------------------- targets

void UICtrlMenuPlayNormal::SetState() {
  // Must come first: it shows the target board whenever there are targets, and a buff's progress
  // then hides it again below.
  BuildTargets();
  // A panel that can still refresh is kept. When there is none, or Refresh answers false, a new
  // one is asked for and replaces it.
  if (uiview->BuffRoot_obj && (!m_buffProgress || !m_buffProgress->Refresh())) {
    m_buffProgress = LevelEvents::Current().Attach(EventPanelKind::BuffProgress, PopPositionType::Main,
                                                   *uiview->BuffRoot_obj);
  }
  uiview->BuffRoot_obj.SetActive(m_buffProgress != nullptr);
  if (m_buffProgress) uiview->TargetGroupBorad.SetActive(false);
  UICtrlMenuPlayBase::SetState();
}

void UICtrlMenuPlayNormal::OnOpenAnimationEnd() {
  if (m_buffProgress) m_buffProgress->OnWindowOpened();
  UICtrlMenuPlayBase::OnOpenAnimationEnd();
}

bool UICtrlMenuPlayNormal::IsBusy() const {
  // This panel is held apart from m_panels, so the base doesn't know of its guide.
  return (m_buffProgress && m_buffProgress->IsGuiding()) || UICtrlMenuPlayBase::IsBusy();
}

void UICtrlMenuPlayNormal::BuildTargets() {
  // SetState runs at each Show, so the slots of the last time are handed back before new ones are
  // taken.
  UICtrlTarget::PushUICtrlTarget(m_targets);
  const auto& boards = ChosenLevel().TargetDataList;
  uiview->TargetGroupBorad.SetActive(!boards.empty());
  if (boards.empty()) return;
  for (const board::TargetData& target : boards.back()) {  // the last board's are those of the whole level
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetFather.Get(), target);
    // A target without a slot is left out, and the row is fitted to the slots that exist: 4
    // targets with one refused make a row of 3.
    if (!slot) continue;
    slot->SetInfos(target, false);
    m_targets.push_back(slot);
  }
  UICtrlTarget::FitRow(*uiview->TargetFather, m_targets.size());
}

void UICtrlMenuPlayCoinLevel::SetState() {
  uiview->CoinPicture.SetActive(true);
  UICtrlMenuPlayBase::SetState();
}

void UICtrlMenuPlayNormal::DestroyImmediately() {
  // Its window can hang in this view, so it is released before the base takes the view down.
  m_buffProgress = nullptr;
  UICtrlMenuPlayBase::DestroyImmediately();
}

}  // namespace level
