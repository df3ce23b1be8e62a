#include "rewards/ui/UIItemJokerCard.h"

#include "cards/ui/UICtrlCollectCardsWildCardSelection.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace rewards {

void UIItemJokerCard::OnCreated() {
  UIItemBase::OnCreated();
  constexpr int JOKER_TIPS_TEXT_ID = 24428;
  AddUIClickEvent(JokerClickBtn, [this] {
    ui::UICtrlCommonTips::ShowDescriptionTips(JOKER_TIPS_TEXT_ID, engine::RectTransform::Of(GetNode()));
  });
  AddUIClickEvent(InstructionBtn, [] {
    ui::UICtrlCommonTips::HideImmediately();
    cards::UICtrlCollectCardsWildCardInstruction::OpenUI();
  });
}

}  // namespace rewards
