#include "events/tennisduel/TennisDuelWindows.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "rewards/ui/RewardTips.h"
#include "social/TeamManager.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"

namespace events {

using app::VibrateScene;
using player::User;

namespace {

enum GuideStep { Rules = 0, Tips = 1, Done = -1 };

void Vibrate(VibrateScene scene) { app::VibrateManager::Instance().TriggerVibrate(scene); }

void ShowPrize(engine::Node& box) {
  rewards::ShowBundleTips(TennisDuelManager::Instance().Progress().Prize(), box, ui::EArrowDirection::Down);
}

void OpenRules(std::function<void()> then = {}) {
  if (TennisDuelManager::Instance().PlayingOldVersion()) {
    UICtrlTennisDuelInstruction::OpenUI({}, std::move(then));
  } else {
    UICtrlTennisDuelInstructionWithRank::OpenUI({}, std::move(then));
  }
}

// Nobody is "number 2" of two.
int ResultText(const TennisDuelManager& duel) {
  constexpr int kWon = 916611, kRematch = 916612, kNextTime = 914701;
  if (duel.Progress().place == 1) return kWon;
  return duel.HasNextDuel() ? kRematch : kNextTime;
}

}  // namespace

// ---------------------------------------------------------------- before a duel

void TennisDuelStart::RegisterEvent() {
  RaceStart::RegisterEvent();
  AddUIClickEvent(Parts().InterduceBtn, [this] { OnIntroduceBtnClick(); });
}

void TennisDuelStart::OnShow() {
  RaceStart::OnShow();
  Parts().Self->ShowFace(social::TeamManager::Instance().GetHeadId());
}

void TennisDuelStart::OnOpenAnimationEnd() {
  RaceStart::OnOpenAnimationEnd();
  const User& user = User::Instance();
  const bool hasPlayed = user.TennisDuel_WinCount > 0 || user.TennisDuel_LoseCount > 0;
  if (hasPlayed || user.TennisDuel_RulesGuideCompleted || user.TennisDuel_GuideStep != Rules) return;
  ui::CommonGuideHelper::StartGuide(
      ui::RulesGuide(ui::EnGuideType::enTennisDuelRules, Parts().InterduceBtn->GetNode()));
}

void TennisDuelStart::OnIntroduceBtnClick() {
  User& user = User::Instance();
  if (!user.TennisDuel_RulesGuideCompleted) {
    user.TennisDuel_RulesGuideCompleted = true;
    user.TennisDuel_GuideStep = Tips;
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  }
  OpenRules([box = engine::Ref(Parts().Boxes[TennisDuelManager::MaxStage - 1]->BoxBtn.Get())] {
    User& player = User::Instance();
    if (player.TennisDuel_GuideStep != Tips) return;
    player.TennisDuel_GuideStep = Done;
    if (box && TennisDuelManager::Instance().PlayingOldVersion()) ShowPrize(box->GetNode());
  });
}

// ---------------------------------------------------------------- while it runs, and how it went

void UICtrlTennisDuelMain::RegisterEvent() {
  RacePage::RegisterEvent();
  AddUIClickEvent(uiview->InterduceBtn, [] { OpenRules(); });
  AddUIClickEvent(uiview->RewardBtn, [this] { ShowPrize(uiview->RewardBtn->GetNode()); });
}

void UICtrlTennisDuelMain::OnShow() {
  m_isOpen = m_isResultDue = false;
  uiview->Result_Won.SetActive(false);
  uiview->Result_Failed.SetActive(false);
  uiview->Progress->ShowAsSeen();
  RacePage::OnShow();
}

void UICtrlTennisDuelMain::OnOpenAnimationEnd() {
  RacePage::OnOpenAnimationEnd();
  m_isOpen = true;
  Refresh(Race().Progress());
}

void UICtrlTennisDuelMain::Refresh(const RaceProgress& progress) {
  const bool isDecided = progress.step == RaceStep::Decided;
  const bool isResultShown =
      uiview->Result_Won->GetNode().IsActive() || uiview->Result_Failed->GetNode().IsActive();
  RacePage::Refresh(progress);
  ShowBox(uiview->RewardBtn->GetNode(), Race().PrizeOf(1));
  uiview->PlayBtn.SetActive(!isDecided || isResultShown);
  if (!m_isOpen || isResultShown || progress.step == RaceStep::Waiting) return;
  const float seconds = uiview->Progress->CountUp();
  if (isDecided && !std::exchange(m_isResultDue, true)) RegisterTimer(seconds, [this] { ShowResult(); });
}

void UICtrlTennisDuelMain::ShowResult() {
  constexpr int kComplete = 298;
  const bool isWon = Race().Progress().place == 1;
  if (!isWon) uiview->Result_Failed->SetString(ResultText(TennisDuelManager::Instance()));
  uiview->Result_Won.SetActive(isWon);
  uiview->Result_Failed.SetActive(!isWon);
  uiview->PlayBtn.SetActive(true);
  PlayRootAnimation(isWon ? "ui_anim_tennisduel_win" : "ui_anim_tennisduel_lose");
  app::AudiosManager::Instance().PlayOneShot(kComplete);
  Vibrate(VibrateScene::TennisDuelWin);
}

// ---------------------------------------------------------------- before a level

bool UITennisDuelGameFight::ShowBeforePlay(const std::function<void()>& then) {
  return TennisDuelManager::Instance().IsRacing() && OpenUI({}, then);
}

void UITennisDuelGameFight::OnShow() {
  constexpr int kVersus = 492;
  const size_t stage = size_t(TennisDuelManager::Instance().Progress().stage);
  for (size_t i = 0; i < uiview->Courts.size(); ++i) uiview->Courts[i]->SetActive(i + 1 == stage);
  uiview->Progress->ShowNow();
  app::AudiosManager::Instance().PlayOneShot(kVersus);
  Vibrate(VibrateScene::TennisDuelPK);
}

void UICtrlBuffBannerTennisDuel::OnShow() {
  RaceBanner::OnShow();
  const TennisDuelManager& duel = TennisDuelManager::Instance();
  if (duel.Progress().step == RaceStep::Decided) uiview->Invitation->SetString(ResultText(duel));
}

// ---------------------------------------------------------------- at home

void UICtrlIconTennisDuel::Refresh() {
  const TennisDuelManager& duel = TennisDuelManager::Instance();
  ShowRaceOnIcon(*uiview, duel);
  uiview->ExchangeImg->sprite =
      assets::AssetManager::LoadSprite(engine::Format("ui_icon_tennisduel_{}", duel.Progress().stage));
}

}  // namespace events
