/*
 * Fills the card shown before a level and turns the player's answer into the next step.
 * OpenLevelStart puts the loaded level into LevelManager, and what follows reads the chosen level
 * from there, so it must be set before OpenUI. OnShow fills the card, and OnOpenAnimationEnd
 * begins the guides. Play, close, a lack of lives and a free booster all end in PlayCloseAni,
 * which closes the card first and then acts on the CloseType. A card that makes way for another
 * page notes it in m_isCovered, so that OnReturn can show it again.
 */
#include "level/windows/before/UICtrlMenuPlay.h"

#include "analytics/Report.h"
#include "app/LevelEntry.h"
#include "config/GameTable.h"
#include "engine/loop/Time.h"
#include "home/HomeButtons.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/LevelTargets.h"
#include "level/onehit/OneHitWinData.h"
#include "level/onehit/UICtrlOneHitWinInstruction.h"
#include "level/windows/LevelPopups.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "rewards/lives/FreeLiveManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/lives/UICtrlLife.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"
#include "ui/guides/UICtrlCommonGuide.h"

namespace level {
namespace {

using engine::On;
using player::User;
using rewards::FreeLiveManager;
using rewards::LifeManager;

constexpr int kPlayText = 10075, kFirstPlayText = 20240;

const config::LevelScriptable& ChosenLevel() { return LevelManager::Instance().CurrentLevelScriptable(); }

// One-hit-win comes first: a level whose data says CoinLevel isn't treated as one while it is
// played that way.
bool IsCoinLevel() {
  return KindOfLevel() != LevelKind::OneHitWin &&
         ChosenLevel().data.LevelType == config::MainLevelType::CoinLevel;
}

}  // namespace

// Loads into a local copy, so a level that can't be loaded leaves the chosen one as it was. True
// means that the level was chosen, not that the card is up: OpenUI may still decline.
bool OpenLevelStart(int level) {
  config::LevelScriptable data;
  if (!LoadLevel(level, data)) return false;
  LevelManager::Instance().SetLevel(std::move(data));
  UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay::enClickLevelBtn);
  return true;
}

// ---------------------------------------------------------------- opened

size_t UICtrlMenuPlayBase::Look() { return IsCoinLevel() ? Looks.size() - 1 : UICtrlLevelCard::Look(); }

// Does nothing while no level is chosen (OpenLevel below 1), or when an event panel takes over the
// opening.
void UICtrlMenuPlayBase::OpenUI(OpenMenuPlayWay) {
  if (ChosenLevel().OpenLevel < 1 || EventPanelList::All().InterceptMenuPlay()) return;
  UICtrlBase::OpenUI();
}

void UICtrlMenuPlayBase::RegisterEvent() {
  UICtrlLevelCard::RegisterEvent();
  AddUIClickEvent(uiview->BlackBack_btn, [this] {
    // A tap on the background counts only after a second, so a late tap meant for "Play" doesn't
    // close the card: shown at 12.0, it ignores a tap at 12.6 and takes one at 13.2.
    constexpr double kSlowTaps = 1;  // "Play" lay there
    if (engine::Time::Scaled() - m_shownAt > kSlowTaps) OnClickClose();
  });
  AddUIClickEvent(uiview->OneHitWinInfo_btn, [this] { ExplainOneHitWin(); });
  AddEvent(event::OnSuperColorBombUIOpen, On<&UICtrlMenuPlayBase::OnCovered>(this));
  AddEvent(event::OnClickBuffProgressInfo, On<&UICtrlMenuPlayBase::OnCovered>(this));
  AddEvent(event::OnApplyDataEnd, On<&UICtrlMenuPlayBase::Destroy>(this));
}

void UICtrlMenuPlayBase::OnShow() {
  m_shownAt = engine::Time::Scaled();
  // Being shown ends the covered state; a stale flag would let OnReturn reopen a card that the
  // player has closed since.
  m_isCovered = false;
  uiview->TitleTexts_simple->SetString(TitleOfLevel());
  uiview->LevelKindTag->Show(KindOfLevel());
  // Not each look need have this text, hence the check.
  if (uiview->SinglePlayBtnDesc_simple) {
    const bool invites = player::UserPrefs::IsFirstTry() && User::Instance().IsPurchaseMode();
    uiview->SinglePlayBtnDesc_simple->SetString(invites ? kFirstPlayText : kPlayText);
  }
  uiview->OneHitWinInfo_btn.SetActive(KindOfLevel() == LevelKind::OneHitWin);
  uiview->CoinPicture.SetActive(IsCoinLevel());
  // A coin level has neither targets nor event progress to fill in.
  if (!IsCoinLevel()) {
    ShowBuffProgress();
    ShowTargets();
  }
  UICtrlLevelCard::OnShow();
  // The handle is kept as long as the card is up; Close lets go of it.
  m_withoutPlay = home::HideHomeButtons();
}

void UICtrlMenuPlayBase::OnOpenAnimationEnd() {
  if (m_buffProgress) m_buffProgress->OnWindowOpened();
  UICtrlLevelCard::OnOpenAnimationEnd();
  GuideToOneHitWinInfo();
}

// The card comes back after it.
void UICtrlMenuPlayBase::ExplainOneHitWin() {
  // The guide points at a button of this card, so it is ended before the card closes. The callback
  // captures nothing and goes through OpenUI, with its checks, once the instruction is done.
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  Close();
  UICtrlOneHitWinInstruction::OpenUI({}, [] { OpenUI(OpenMenuPlayWay::enNone); });
}

// Once, and never again.
void UICtrlMenuPlayBase::GuideToOneHitWinInfo() {
  // A reference into the singleton, not a copy: the guide's callback sets the flag through it,
  // perhaps long after this method has returned. Until then the guide may be offered again at a
  // later opening.
  auto& isSeen = OneHitWinData::Instance().isInfoBtnGuideShowed;
  if (KindOfLevel() != LevelKind::OneHitWin || isSeen || ui::CommonGuideHelper::IsGuiding()) return;
  ui::CommonGuideHelper::StartGuide(ui::RulesGuide(
      ui::EnGuideType::enOneHitWinInfo, uiview->OneHitWinInfo_btn->GetNode(), [&isSeen] { isSeen = true; }));
}

// TakesTaps asks this, so the card takes no taps while the event's progress is guiding the player.
bool UICtrlMenuPlayBase::IsBusy() const {
  return (m_buffProgress && m_buffProgress->IsGuiding()) || UICtrlLevelCard::IsBusy();
}

// The flag is only ever added to here: a second covering event finds the card inactive and must
// not wipe out what the first one noted.
void UICtrlMenuPlayBase::OnCovered() {
  m_isCovered |= IsActive();
  Close();
}

void UICtrlMenuPlayBase::OnReturn() {
  if (m_isCovered && !IsActive()) Show();
}

// ---------------------------------------------------------------- answered

void UICtrlMenuPlayBase::OnClickPlay() {
  LifeManager& lives = LifeManager::Instance();
  // A free life is looked at first, so such a try neither needs nor spends one of the player's
  // own. If spending fails, the card stays open and nothing has changed hands.
  const bool isFree = FreeLiveManager::Instance().IsShowFreeLife();
  if (!isFree && lives.CheckIsNoLife()) return PlayCloseAni(CloseType::NoLives);
  if (!isFree && !lives.SpendForTry()) return;
  // The life is paid, or given: the way is open.
  engine::Guarded("boosters", [this] { m_boosters.AddUnlimtedBoosts(); });
  PlayCloseAni(isFree ? CloseType::FreeLive : CloseType::HaveLives);
}

void UICtrlMenuPlayBase::OnClickClose() {
  // While the guide explains the one-hit-win button, or the card is still opening, a tap to close
  // is ignored.
  const bool isExplained = ui::UICtrlCommonGuide::IsShowing(ui::EnGuideType::enOneHitWinInfo);
  if (!IsOpening() && !isExplained) PlayCloseAni(CloseType::Close);
}

void UICtrlMenuPlayBase::PlayCloseAni(CloseType closeType) {
  // The number is copied before closing, so what runs later depends neither on this card nor on
  // which level is chosen by then.
  const int level = ChosenLevel().OpenLevel;
  const auto play = [level] { app::PlayLevel(level); };
  Close();
  // HaveLives comes with its life already spent by OnClickPlay. ADShown comes without, so the life
  // is spent only after the free booster has been shown, and the offer of lives follows if that
  // fails. Only Close puts the chosen boosters back. The remaining kinds just close the card.
  switch (closeType) {
    case CloseType::HaveLives:
      analytics::ReportToAttribution("Level_Start");
      return play();
    case CloseType::NoLives:
      return rewards::OfferLives();  // with the boosters that he has chosen
    case CloseType::Close:
      return boosters::PlayersPreBoosters::PutBack();
    case CloseType::ADShown:
      return boosters::PlayersPreBoosters::ShowFreeBooster(
          [play] { LifeManager::Instance().SpendForTry() ? play() : rewards::OfferLives(); });
    case CloseType::FreeLive:
      return FreeLiveManager::Instance().ShowFreeLive(play);
    default:
      return;
  }
}

void UICtrlMenuPlayBase::Close() {
  RecycleTimer();  // what was still to be pointed out
  m_boosters.Close();
  m_withoutPlay = nullptr;
  UICtrlBase::Close();
}

// ---------------------------------------------------------------- targets

void UICtrlMenuPlayBase::ShowTargets() {
  // Slots from an earlier showing are handed back before new ones are taken.
  UICtrlTarget::PushUICtrlTarget(m_targets);
  const std::vector<config::LevelTargetData> targets = TargetsOfLevel(ChosenLevel());
  uiview->TargetGroupBorad.SetActive(!targets.empty());
  engine::Node* row = uiview->TargetFather.Get();
  for (const config::LevelTargetData& wanted : targets) {
    const config::TargetData target{&wanted, wanted.count};
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(row, target);
    if (!slot) continue;
    slot->SetInfos(target, false);
    m_targets.push_back(slot);
  }
  // Counts the slots that were really made, not the targets wanted, so a missing slot leaves no
  // gap.
  UICtrlTarget::FitRow(*row, m_targets.size());
}

void UICtrlMenuPlayBase::ShowBuffProgress() {
  uiview->BuffRoot_obj.SetActive(true);  // widgets are made where they can be seen
  m_buffProgress = nullptr;              // its event may be over, and another run
  if (uiview->BuffRoot_obj) {
    m_buffProgress = EventPanelList::All().Attach(EventPanelKind::BuffProgress, PopPositionType::Main,
                                                  *uiview->BuffRoot_obj);
  }
  // Without a running event the root, switched on above for the attaching, is hidden again.
  uiview->BuffRoot_obj.SetActive(m_buffProgress != nullptr);
}

}  // namespace level
