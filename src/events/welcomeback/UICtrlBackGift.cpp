/*
 * Shows the comeback gifts as one cell for each day. The page takes the bundles from BackGiftData,
 * while RewardBackManager decides the state of a day and does the giving; a cell only sets its
 * lock, button and tick to match.
 */
#include "events/welcomeback/UICtrlBackGift.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "events/welcomeback/RewardBackManager.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using enum RewardBackManager::DayState;

void UIItemBackGiftReward::SetData(int day, int rewardId) {
  constexpr int kDayText = 20553;
  // Kept for SetClaimBtnState, which asks for the state by this number here and again after a
  // claim.
  m_dayNum = day;
  DayTxt->SetString(engine::FormatText(config::GameTable::GetStr(kDayText), day));
  Rewards->Config({.ItemAdjustScale = 0.66f, .ShowPlusTag = false}).Show(rewardId);
  SetClaimBtnState();
}

void UIItemBackGiftReward::SetClaimBtnState() {
  const auto state = RewardBackManager::Instance().StateOf(m_dayNum);
  LockGo.SetActive(state == Locked);
  ClaimBtn.SetActive(state == Ready);
  TickIconGo.SetActive(state == Claimed);
}

void UICtrlBackGift::OnShow() {
  const auto& gifts = BackGiftData::Instance().RewardList;
  // The page is destroyed from a timer, not in the middle of its own OnShow.
  if (gifts.IsEmpty()) return RegisterTimer(0, [this] { Destroy(); });
  constexpr float kAroundDays = 304, kDay = 176;
  // For 7 gifts that makes 304 + 7 * 176 = 1536.
  engine::RectTransform::Ensure(*uiview->Card).SetHeight(kAroundDays + kDay * float(gifts.Count()));
  uiview->RewardItemList->CreateCells(int(gifts.Count()), [&](int i, engine::Node& cell) {
    auto* item = cell.Get<UIItemBackGiftReward>();
    const int id = gifts[i];
    item->SetData(i + 1, id);
    AddUIClickEvent(item->ClaimBtn, [this, day = i + 1, item] { Claim(day, *item); });
  });
}

void UICtrlBackGift::Claim(int day, UIItemBackGiftReward& cell) {
  const rewards::RewardList given = RewardBackManager::Instance().Claim(day);
  // Nothing was given, so the cell stays as it is and no harvest window opens.
  if (given.empty()) return;
  cell.SetClaimBtnState();
  rewards::UICtrlCommonHarvestNew::OpenUI({.RewardDataList = given});
}

}  // namespace events
