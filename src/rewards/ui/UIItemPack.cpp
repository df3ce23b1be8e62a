#include "rewards/ui/UIItemPack.h"

#include "cards/CollectCardsMgr.h"
#include "cards/ui/CardInstructions.h"
#include "rewards/ui/GUIItemNum.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace rewards {

void UIItemPack::ExplainPack(GUIItemNum& item) {
  if (item.GetData().GetItemType() == ItemType::CollectPack)
    ui::GUIManager::Instance().AddUIItem<UIItemPack>(&item.GetNode());
}

void UIItemPack::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(InfoBtn, [] {
    ui::UICtrlCommonTips::HideImmediately();
    cards::UICtrlCollectCardsPackInstruction::OpenUI();
  });
}

void UIItemPack::Open() {
  UIItemBase::Open();
  XLTag.SetActive(cards::CollectCardsMgr::Instance().IsXLWeek());
}

}  // namespace rewards
