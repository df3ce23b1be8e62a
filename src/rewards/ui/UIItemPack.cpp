#include "rewards/ui/UIItemPack.h"

#include "cards/CollectCardsMgr.h"
#include "cards/ui/CardInstructions.h"
#include "rewards/ui/SeasonPrizes.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace rewards {

void UIItemPack::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(InfoBtn, [this] {
    ui::UICtrlCommonTips::HideImmediately();
    cards::UICtrlCollectCardsPackInstruction::OpenUI({.isOfSeason = m_isOfSeason});
  });
}

void UIItemPack::SetCollectPack(const RewardData& packs) {
  constexpr int kLastWithNumber = 4;
  using cards::CollectCardsMgr;
  const int level = packs.GetBoostData()->ExtParam;
  m_isOfSeason = SeasonPrizes::AreAround(GetNode());
  const bool isXL = !m_isOfSeason && CollectCardsMgr::Instance().IsXLWeek();
  NewRoot.SetActive(level > kLastWithNumber);
  NumberRoot.SetActive(level <= kLastWithNumber);
  XLTag.SetActive(isXL);
  InfoBtn.SetActive(true);
  NumberText_simple->SetString(
      std::to_string(CollectCardsMgr::GetCardNumInPack(level, isXL) * packs.rewardNum));
}

}  // namespace rewards
