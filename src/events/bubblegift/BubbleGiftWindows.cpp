/*
 * Shows the bubble's page and the icon that drifts over home. The icon's Tick watches the whole
 * seconds left: each change goes to OnSecond, which shows or hides the bubble, sets the clock and
 * at 0 starts Burst, which calls the manager's TimeOutClose. Between those changes Tick moves the
 * icon. Which animations have been played is kept in BubbleGiftData, so a window built anew
 * doesn't repeat them.
 */
#include "events/bubblegift/BubbleGiftWindows.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Random.h"
#include "engine/loop/Time.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using engine::Vec2;

static BubbleGiftMgr& Gift() { return BubbleGiftMgr::Instance(); }

void UICtrlBubbleGift::RegisterEvent() {
  constexpr int kBuyFirst = 23923;
  OfferPage::RegisterEvent();
  AddUIClickEvent(uiview->m_FreeBtn,
                  [] { ui::UICtrlCommonToast::OpenUI(std::string(config::GameTable::GetStr(kBuyFirst))); });
}

void UICtrlBubbleGift::OnShow() {
  OfferPage::OnShow();
  if (const auto* row = Gift().GetRewardData())
    uiview->FreeRewards->Config({.ItemAdjustScale = 0.8f, .ShowPlusTag = false}).Show(row->FreeReward);
}

// ---------------------------------------------------------------- the bubble

void UICtrlIconBubbleGift::RegisterEvent() {
  AddUIClickEvent(uiview->m_Btn, [] { Gift().OpenPageOnTap(); });
  AddEvent(event::OnCheckBubbleIconState, engine::On<&UICtrlIconBubbleGift::RefreshState>(this));
}

void UICtrlIconBubbleGift::OnShow() { RefreshState(); }

void UICtrlIconBubbleGift::RefreshState() {
  const bool isThere = Gift().IsShowIcon();
  // Only the step from hidden to shown places the bubble; otherwise the refresh on each second
  // would make it jump.
  const bool comes = isThere && !uiview->m_MainRect->GetNode().IsActive();
  uiview->m_MainRect.SetActive(isThere);
  if (!comes) return;
  // Half the difference is the room on each side: 600 against 100 leaves 250.
  const Vec2 room = (uiview->m_MainRect->Size() - uiview->m_IconRect->Size()) * 0.5f;
  uiview->m_IconRect->SetAnchoredPosition(
      {core::Utils::RandomRange(-room.x, room.x), core::Utils::RandomRange(-room.y, room.y)});
  Turn();
  if (BubbleGiftData::Instance().isShowedOpenAnim) return;
  PlayRootAnimation("ui_anim_IconBubbleGift_in");
  BubbleGiftData::Instance().isShowedOpenAnim = true;
}

void UICtrlIconBubbleGift::Turn() {
  constexpr float kBetween = 2;  // seconds
  const float angle = core::Utils::RandomRange(0.0f, 2 * std::numbers::pi_v<float>);
  m_velocity = Vec2{std::cos(angle), std::sin(angle)} * uiview->m_speed;
  m_toTurn = kBetween;
}

void UICtrlIconBubbleGift::Tick() {
  const int left = int(Gift().GetIconRemainTime());
  // m_secondsLeft starts at -1, so the first tick counts as a change even at 0. This comes before
  // the test for visibility, since OnSecond is what may show the bubble.
  if (left != std::exchange(m_secondsLeft, left)) OnSecond(left);
  if (!uiview->m_MainRect->GetNode().IsActive()) return;
  const float step = engine::Time::StepLength();
  if ((m_toTurn -= step) <= 0) Turn();
  const Vec2 room = (uiview->m_MainRect->Size() - uiview->m_IconRect->Size()) * 0.5f;
  Vec2 place = uiview->m_IconRect->GetAnchoredPosition() + m_velocity * step;
  // Beyond the edge the direction flips and the place is clamped: with room for 250, 253 becomes
  // 250 and the velocity points inwards again.
  if (std::abs(place.x) > room.x) m_velocity.x = -m_velocity.x;
  if (std::abs(place.y) > room.y) m_velocity.y = -m_velocity.y;
  uiview->m_IconRect->SetAnchoredPosition(
      {std::clamp(place.x, -room.x, room.x), std::clamp(place.y, -room.y, room.y)});
}

void UICtrlIconBubbleGift::OnSecond(int left) {
  RefreshState();
  // Before the bubble comes, 0 seconds are left as well; without this it would burst unseen.
  if (!Gift().IsShowIcon()) return;
  uiview->m_Clock->SetString(core::TimeUtils::GetFormatCountDownStr(left));
  if (left <= 0) Burst();
}

void UICtrlIconBubbleGift::Burst() {
  if (BubbleGiftData::Instance().isShowedCloseAnim) return Gift().TimeOutClose(), RefreshState();
  BubbleGiftData::Instance().isShowedCloseAnim = true;
  RegisterTimer(PlayRootAnimation("ui_anim_IconBubblueGIft_out"), [this] {
    Gift().TimeOutClose();
    RefreshState();
  });
}

}  // namespace events
