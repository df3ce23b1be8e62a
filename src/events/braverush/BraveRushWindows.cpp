/*
 * Wires the buttons of the start page, which also opens the rules by itself on the first visit
 * ever. The icon is redrawn from the race's progress. Its Refresh remembers the steady animation
 * and the place it showed last, so that only a change of one of them sets something new in motion.
 */
#include "events/braverush/BraveRushWindows.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "rewards/ui/RewardTips.h"

namespace events {

using config::GameTable::GetStr;

void UICtrlBraveRushStart::RegisterEvent() {
  RacePage::RegisterEvent();
  AddUIClickEvent(uiview->InfoButton, [] { UICtrlBraveRushInstruction::OpenUI(); });
  AddUIClickEvent(uiview->BoxRewardButton, [this] {
    rewards::ShowBundleTips(BraveRushManager::GRAND_REWARD_ID, uiview->BoxRewardButton->GetNode(),
                            ui::EArrowDirection::Down);
  });
}

void UICtrlBraveRushStart::OnOpenAnimationEnd() {
  RacePage::OnOpenAnimationEnd();
  if (BraveRushManager::Instance().OnStartUIShown()) UICtrlBraveRushInstruction::OpenUI();
}

void UICtrlIconBraveRush::Refresh() {
  constexpr int kRound = 24413, kEnded = 20190;
  const BraveRushManager& rush = BraveRushManager::Instance();
  const RaceProgress progress = rush.Progress();
  const bool isRunning = progress.step == RaceStep::Running;
  // Zero stands for no place, which also keeps the animation of a changed place from playing when
  // a race begins or ends.
  const int rank = isRunning ? rush.PlaceOnIcon() : 0;
  const bool isInDanger = isRunning && rush.IsInDangerZone(rank);
  ShowRaceOnIcon(*uiview, rush);
  uiview->ExclamationSymbol_obj.SetActive(isInDanger);
  uiview->RemainRewardCount_txt.SetActive(progress.step != RaceStep::Waiting);
  uiview->RemainRewardCount_txt->SetString(engine::FormatText(GetStr(kRound), progress.stage));
  uiview->TimePill.SetActive(progress.step != RaceStep::Waiting);
  if (progress.step == RaceStep::Decided) uiview->CountDownTime_txt->SetString(GetStr(kEnded));

  const char* steady = !isRunning   ? "UI_anim_UICtrlIconBraveRush_pre"
                       : isInDanger ? "UI_anim_UICtrlIconBraveRush_warning"
                                    : "UI_anim_UICtrlIconBraveRush_idle";
  // IdleAnimBox hands out the remembered name, so it is exchanged before StartAnim, and an
  // unchanged one goes on undisturbed.
  if (std::exchange(m_currentSteadyAnimation, steady) != steady) StartAnim();
  const int before = std::exchange(m_displayRank, rank);
  if (before > 0 && rank > 0 && before != rank)
    uiview->Root_animation->Play("UI_anim_UICtrlIconBraveRush_change");
}

}  // namespace events
