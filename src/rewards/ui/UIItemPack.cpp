#include "rewards/ui/UIItemPack.h"

#include "cards/CollectCardsMgr.h"
#include "cards/ui/CardInstructions.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace rewards {

void UIItemPack::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(InfoBtn, [] {
    ui::UICtrlCommonTips::HideImmediately();
    cards::UICtrlCollectCardsPackInstruction::OpenUI();
  });
}

void UIItemPack::SetCollectPack(const RewardData& packs) {
  constexpr int kLastWithNumber = 4;
  using cards::CollectCardsMgr;
  const int level = packs.GetBoostData()->ExtParam;
  const bool isXL = CollectCardsMgr::Instance().IsXLWeek();
  NewRoot.SetActive(level > kLastWithNumber);
  NumberRoot.SetActive(level <= kLastWithNumber);
  XLTag.SetActive(isXL);
  NumberText_simple->SetString(
      std::to_string(CollectCardsMgr::GetCardNumInPack(level, isXL) * packs.rewardNum));
}

}  // namespace rewards
