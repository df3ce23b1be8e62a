/*
 * Adds an item with the player's own information to a card and gives it the name style and head
 * frame found in a reward bundle, so that he sees the prize on himself.
 */
#include "activities/merge/MergeRules.h"

#include "rewards/RewardManager.h"
#include "ui/widgets/UIItemSelfInfo.h"

namespace activities {

void ShowPlayerInPrize(engine::Node& card, int bundleId) {
  constexpr float kAboveButton = 330;
  auto* player = ui::GUIManager::Instance().AddUIItem<ui::UIItemSelfInfo>(&card);
  if (!player) return;
  auto& place = engine::RectTransform::Ensure(player->GetNode());
  place.SetAnchoredPosition({0, kAboveButton});
  player->InitShow();
  for (const rewards::RewardData& reward : rewards::RewardManager::Instance().GetRewardBundle(bundleId)) {
    const auto* product = reward.GetBoostData();
    // Without boost data a reward carries no look to show.
    if (!product) continue;
    if (product->ItemType == rewards::ItemType::NameStyle) player->SetNameStyleId(product->IconId);
    if (product->ItemType == rewards::ItemType::HeadFrame) player->SetFrame(product->IconId);
  }
}

}  // namespace activities
