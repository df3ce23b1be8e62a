/*
 * Fills the places of the wheel and the score rows of both players. A place takes its points from
 * the table for usual turns or the one for strikes, times the multiplier. A score row is set at
 * once by RefreshScore or counted up by AddScoreByTween; both keep the final number in m_score,
 * from which the next count starts.
 */
#include "events/nest/UIItemDragonNestWheel.h"

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "events/nest/DragonNestWheel.h"
#include "home/profile/UIItemCommonHead.h"
#include "social/PlayerRow.h"

namespace events {

using config::GameTable::DragonNestWheelSlotWeightTableAsset;
using config::GameTable::DragonNestWheelStrikeSlotWeightTableAsset;

void UIItemDragonNestWheelInfo::RefreshScore(int slot, bool isStrike, int multiplier) {
  const int group = DragonNestWheel::GetGroupID();
  const auto* usual = DragonNestWheelSlotWeightTableAsset.LookupSlot(group, slot);
  const auto* strike = DragonNestWheelStrikeSlotWeightTableAsset.LookupSlot(group, slot);
  // Only the table in use must have the place. In a strike the usual row may be null, so its type
  // isn't read below.
  if (isStrike ? !strike : !usual) return;
  const auto type = isStrike ? DragonNestWheelSlotType() : DragonNestWheelSlotType(usual->Type);
  const bool isFree = type == DragonNestWheelSlotType::Free, isBlow = type == DragonNestWheelSlotType::Strike;
  FreeText.SetActive(isFree);
  StrikeText.SetActive(isBlow);
  ScoreText.SetActive(!isFree && !isBlow);
  ScoreText->SetString(core::Utils::GetNumberString((isStrike ? strike->Score : usual->Score) * multiplier));
}

void UIItemDragonNestWheelScoreInfo::ShowSelf() {
  // The head is made once and kept; if that gave nothing, the next call tries again.
  if (!m_head) m_head = home::UIItemCommonHead::OpenUI(PlayerHeadRoot.Get());
  if (m_head) m_head->SetIsSelf(true);
  if (m_head) m_head->SetBtnActiveState(false);
  NameItem->SetSelf();
}

void UIItemDragonNestWheelScoreInfo::ShowPartner(const DragonSlotInfo& slot) {
  const social::SocialPlayer partner = slot.GetPlayerData();
  social::ShowPlayerHead(m_head, PlayerHeadRoot.Get(), partner);
  social::ShowPlayerName(*NameItem, partner);
}

void UIItemDragonNestWheelScoreInfo::RefreshScore(int score) {
  // A count that is still running would write over the new number.
  m_count.Kill();
  m_score = score;
  ScoreText->SetString(core::Utils::GetNumberString(score));
}

void UIItemDragonNestWheelScoreInfo::AddScoreByTween(int to) {
  constexpr float kCountTime = 0.6f;
  constexpr int kArrivedAudio = 10042;
  if (to == m_score) return;
  AddScoreText->SetString("+" + core::Utils::GetNumberString(to - m_score));
  const float delay = FlyScore->Play("nest_score_joins");
  const int from = m_score;
  // The target is stored before the count has run. If 150 is on its way and 180 comes, the row
  // shows +30 and counts from 150, whatever number is visible at that moment.
  m_score = to;
  m_count.Kill();
  // Counting and its sound wait for the delay that the flying animation returned.
  m_count = engine::TweenFloat(
                float(from), float(to), kCountTime,
                [this](float shown) { ScoreText->SetString(core::Utils::GetNumberString(int(shown))); })
                .SetTarget(ScoreText.Get())
                .SetDelay(delay)
                .OnStart([] { app::AudiosManager::Instance().PlayOneShot(kArrivedAudio); });
}

}  // namespace events
