/*
 * Opens one bubble in place of another and fills it with a text, rewards or both. The Show helpers
 * only build the data and end in Open, which drops the tap that has just closed a bubble, destroys
 * the one that stands and shows the next. OnShow fills in the content before it places the bubble,
 * since the place depends on the size.
 */
#include "ui/popups/UICtrlCommonTips.h"

#include "config/GameTable.h"

namespace ui {

constexpr size_t kInOneRow = 3;
constexpr float kItemScale = 0.9f, kShownSeconds = 10;

void UICtrlCommonTips::Open(UICtrlCommonTipsData data) {
  if (WasClosedBy(data)) return;
  // What lies in a bubble is explained in that one's place.
  const UICtrlCommonTips* shown = UICtrl();
  // The old bubble's target, limit and arrow are copied while it still exists, as HideImmediately
  // destroys it. Only the base part is overwritten, so the new text and rewards stay.
  if (shown && data.AttachRect && data.AttachRect->GetNode().IsChildOf(shown->uiview->GetNode()))
    static_cast<UITipsBaseData&>(data) = shown->m_data;
  HideImmediately();
  OpenUI(std::move(data));
}

void UICtrlCommonTips::ShowDescriptionTips(std::string description, Target attachRect,
                                           EArrowDirection arrowDirection) {
  Open({{attachRect, {}, arrowDirection}, std::move(description)});
}

void UICtrlCommonTips::ShowDescriptionTips(int descriptionID, Target attachRect,
                                           EArrowDirection arrowDirection) {
  ShowDescriptionTips(config::GameTable::GetStr(descriptionID), attachRect, arrowDirection);
}

void UICtrlCommonTips::ShowRewardTips(std::vector<SaveDialogReward> rewards, Target attachRect,
                                      EArrowDirection arrowDirection) {
  Open({{attachRect, {}, arrowDirection}, {}, std::move(rewards)});
}

void UICtrlCommonTips::HideImmediately() {
  if (UICtrlCommonTips* shown = UICtrl()) shown->Destroy();
}

void UICtrlCommonTips::OnShow() {
  uiview->DescText2.SetActive(!m_data.InPutText.empty());
  uiview->DescText2->SetString(m_data.InPutText);
  ShowRewards();
  RegisterTimer(kShownSeconds, [this] { Destroy(); });
  PlaceAt(m_data);
}

// Up to three side by side; more in two rows, the upper one the longer.
void UICtrlCommonTips::ShowRewards() {
  const size_t count = m_data.rewardDatas.size();
  // Five rewards give 3 above and 2 below, four give 2 and 2, three stay in one row.
  const size_t first = count > kInOneRow ? (count + 1) / 2 : count;
  for (size_t i = 0; i < count && UICtrlCommonSaveDialog::MakeRewardItem; ++i) {
    engine::Node& row = i < first ? *uiview->ItemContent1 : *uiview->ItemContent2;
    UIItemBase* item = UICtrlCommonSaveDialog::MakeRewardItem(m_data.rewardDatas[i], row);
    if (!item) continue;
    item->GetNode().SetLocalScale(kItemScale);
    m_items.push_back(item);
  }
  // Only items that were made count, so without a maker both rows stay hidden.
  uiview->ItemContent1.SetActive(!m_items.empty());
  uiview->ItemContent2.SetActive(m_items.size() > first);
}

}  // namespace ui
