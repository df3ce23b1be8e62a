/*
 * Fills the small windows around the wall of cups: the notice that a run begins or has ended, the
 * popup for a new cup and the details of one cup. The details window takes its cup and player from
 * m_data, while the popup asks AchievementManager which cup is new. A tap on the popup leads from
 * OnClickClose to Fly, which notifies the listeners after the animation and then destroys the
 * window.
 */
#include "activities/achievements/AchievementWindows.h"

#include "activities/achievements/AchievementTips.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "rewards/ui/RewardTarget.h"

namespace activities {

using assets::AssetManager;
using config::GameTable::GetStr;

// ---------------------------------------------------------------- a run begins, or has ended

void UICtrlAchievementOpen::OnShow() {
  constexpr int kBegins = 23331, kEnds = 23332;
  uiview->Content_txt->SetString(m_data.isEnd ? kEnds : kBegins);
  // A run that has ended gets no clock and isn't reported as a start.
  if (m_data.isEnd) return;
  ShowClock(AchievementManager::Instance().RemainTime());
  const int loop = AchievementDiffcultyData::Instance().analysisData->personalLoopNum;
  analytics::Report("Achievement_Start_Show", {{"personal_event_loop", std::to_string(loop)}});
}

void UICtrlAchievementOpen::OnEnd() {
  if (!m_data.isEnd) core::EventDispatcher::Notify(event::OnAchievementOpenClose);
}

// ---------------------------------------------------------------- a new cup

void UICtrlAchievementUpgradePop::OnShow() {
  constexpr int kFanfare = 612;
  AchievementManager& manager = AchievementManager::Instance();
  const AchievementType type = manager.TakeNewCup();
  const int level = manager.GetCup(type).level;
  uiview->Name_txt->SetString(manager.GetTrophyName(type, level));
  uiview->Event_txt->SetString(manager.GetEventName(type));
  core::Utils::SetSprite(uiview->CupIcon_img, AssetManager::LoadSprite(manager.GetCupSprite(type, level)));
  app::AudiosManager::Instance().PlayOneShot(kFanfare);
}

void UICtrlAchievementUpgradePop::OnClickClose() {
  if (IsOpening() || IsClosing) return;
  // Set before the flight starts, so a second tap stops at the check above and can't start another
  // Fly with another Destroy.
  IsClosing = true;
  Fly(Alive()).Start();
}

engine::Task<> UICtrlAchievementUpgradePop::Fly(engine::CancelToken) {
  constexpr float kSeconds = 0.6f, kScale = 0.25f;
  uiview->Root.SetActive(false);
  engine::Node& cup = uiview->CupIcon_img->GetNode();
  if (const auto* head = rewards::RewardTarget::Find(rewards::ItemType::HeadFrame)) {
    // The scaling isn't awaited, so it runs beside the move, and both take 0.6 s. If Find gives no
    // head, both are skipped, but the events below still go out and the window still closes.
    engine::TweenScale(&cup, kScale, kSeconds);
    co_await engine::TweenMoveWorld(&cup, head->GetNode().Position(), kSeconds).SetEase(engine::Ease::InSine);
  }
  core::EventDispatcher::Notify(event::AchievementCollectFlyFinished);
  core::EventDispatcher::Notify(event::RefreshAchievementWarning);
  Destroy();
}

// ---------------------------------------------------------------- one cup

void UICtrlAchievementPopTips::OnShow() {
  const AchievementManager& manager = AchievementManager::Instance();
  const AchievementCup cup = manager.GetCup(m_data.type, m_data.wins);
  const auto spriteOf = [&](int level) {
    return AssetManager::LoadSprite(manager.GetCupSprite(m_data.type, level));
  };
  core::Utils::SetSprite(uiview->CurrentCup_img, spriteOf(cup.level));
  uiview->Event_txt->SetString(manager.GetEventName(m_data.type));
  uiview->ActivityTips_txt->SetString(
      m_data.player ? AchievementTips::OfPlayer(m_data.type, m_data.wins, m_data.player->user_name)
                    : AchievementTips::ForNext(m_data.type));
  int level = 0;
  for (const auto& icon : uiview->CupList) {
    ++level;
    // Levels count from 1. With cup.levels 5 and cup.level 2, icons 1 to 5 are visible, 1 and 2
    // are ticked, and further ones are hidden.
    icon->Root()->SetActive(level <= cup.levels);
    core::Utils::SetSprite(icon->CupIcon_img, spriteOf(level));
    icon->Ticked_tra.SetActive(level <= cup.level);
  }
}

}  // namespace activities
