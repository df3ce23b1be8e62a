/*
 * Shows the castle's catalogue and pays out its prizes. Opening the window sets the final prize
 * and calls Refresh, which fills three lists with cells and sets the progress bar; each cell then
 * asks the manager for the state of its own item. A claim goes to the manager first, and the cell
 * redraws from what the manager says afterwards. The final prize is tried once the opening
 * animation has ended. No progress is kept here, so a change event needs just another Refresh.
 */
#include "activities/merge/castle/UICtrlMerge5Catalog.h"

#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "player/PlayerServices.h"
#include "rewards/flight/SimpleRewardManager.h"

namespace activities {

using config::GameTable::Merge5ActivityItemTableAsset;

static Merge5ActivityManager& Castle() { return Merge5ActivityManager::Instance(); }

// ---------------------------------------------------------------- a thing

void Merge5CatalogCellGrid::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(claimBtn, [this] { OnClaimBtn(); });
}

void Merge5CatalogCellGrid::Show(int itemId) {
  m_item = itemId;
  // The two answers are separate: a made item whose prize was taken shows its icon without the
  // button, and an unmade one shows the lock.
  const bool isMade = Castle().IsMergeItemUnlocked(itemId), isWaiting = Castle().IsItemWaitReward(itemId);
  icon->sprite = assets::AssetManager::LoadSprite(Castle().GetItemIcon(itemId));
  icon.SetActive(isMade);
  lockObj.SetActive(!isMade);
  rewardObj.SetActive(isWaiting);
  claimBtn.SetActive(isWaiting);
}

void Merge5CatalogCellGrid::OnClaimBtn() {
  const rewards::RewardList given = Castle().TryClaimCatalogReward(m_item);
  // Redrawing has to follow the claim, since Show reads the waiting state anew. It also runs when
  // nothing was given, so a stale button is corrected.
  Show(m_item);
  if (given.empty()) return;
  // Just the first reward flies, starting from this cell's position.
  rewards::SimpleRewardManager::Instance().PlayRewardEff({.items = {{given.front(), GetNode().Position()}}});
}

// ---------------------------------------------------------------- the book

void UICtrlMerge5Catalog::RegisterEvent() {
  AddEvent(event::OnMerge5CatalogChanged, engine::On<&UICtrlMerge5Catalog::Refresh>(this));
}

void UICtrlMerge5Catalog::OnShow() {
  player::PlayerServices::Current().Report("MergeFun_Catalog_Show");
  uiview->finishReward->Config({.ShowPlusTag = false})
      .Show(Merge5ActivityManager::GetCatalogFinishRewardId());
  Refresh();
}

void UICtrlMerge5Catalog::Refresh() {
  // The order matters: index i picks both the list and its entry in CatalogShowTypes, so 0 fills
  // Main, 1 Sub and 2 Feed.
  const engine::Ref<ui::UIList> lists[] = {uiview->Main, uiview->Sub, uiview->Feed};
  for (size_t i = 0; i < std::size(lists); ++i) {
    const auto items = Merge5ActivityItemTableAsset.GetTypeList(Merge5ActivityManager::CatalogShowTypes[i]);
    lists[i]->CreateCells(int(items.size()), [&](int at, engine::Node& cell) {
      cell.Get<Merge5CatalogCellGrid>()->Show(items[size_t(at)]->ID);
    });
  }
  const int made = Castle().GetCatalogUnlockedCount(), total = Castle().GetCatalogTotalCount();
  // An empty catalogue would give a range from 0 to 0, so the upper end is at least 1; the text
  // still says 0/0.
  uiview->progressBar->SetValueRange({0, float(std::max(total, 1))});
  uiview->progressBar->SetValue(float(made), false);
  uiview->progressText->SetString(engine::Format("{}/{}", made, total));
}

void UICtrlMerge5Catalog::OnOpenAnimationEnd() {
  const rewards::RewardList given = Castle().TryClaimCatalogFinalReward();
  if (given.empty()) return;
  rewards::UICtrlCommonReward::OpenUI({.RewardDataList = given,
                                       .IgnoreReplaceReward = true,
                                       .DelayRenderFromWayStr = Castle().Merging.FromWay});
}

}  // namespace activities
