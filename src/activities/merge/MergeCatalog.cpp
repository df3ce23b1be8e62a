#include "activities/merge/MergeCatalog.h"

#include "activities/merge/MergeLook.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/ui/RewardWindows.h"

namespace activities {

int MergeCatalog::GetCatalogTotalCount() const {
  int count = 0;
  for (const auto& chain : CatalogItems()) count += int(chain.size());
  return count;
}

// ---------------------------------------------------------------- a thing

void MergeCatalogCell::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(claimBtn, [this] { OnClaimBtn(); });
}

void MergeCatalogCell::Show(MergeGame& game, MergeCatalog& book, int itemId) {
  constexpr engine::Color kShape{0.22f, 0.15f, 0.1f, 0.42f};
  m_game = &game;
  m_book = &book;
  m_item = itemId;
  const bool isMade = game.IsMergeItemUnlocked(itemId), isWaiting = book.IsItemWaitReward(itemId);
  icon->sprite = assets::AssetManager::LoadSprite(game.GetItemIcon(itemId));
  icon->color = isMade ? engine::Color{1, 1, 1, 1} : kShape;
  rewardObj.SetActive(isWaiting);
  claimBtn.SetActive(isWaiting);
}

void MergeCatalogCell::OnClaimBtn() {
  const rewards::RewardList given = m_book->TryClaimCatalogReward(m_item);
  Show(*m_game, *m_book, m_item);
  if (given.empty()) return;
  rewards::SimpleRewardManager::Instance().PlayRewardEff({.items = {{given.front(), GetNode().Position()}}});
}

// ---------------------------------------------------------------- the book

void MergeCatalogWindow::RegisterEvent() {
  AddEvent(event::OnMergeCatalogChanged, engine::On<&MergeCatalogWindow::Refresh>(this));
}

void MergeCatalogWindow::OnShow() {
  Game().Report("Catalog_Show");
  MergeLook::Show(View()->GetNode(), Game().GetThemeId());
  if (const int bundle = Book().GetCatalogFinishRewardId(); bundle > 0)
    Parts().finishReward->Config({.ItemSpacing = 40, .ShowPlusTag = false}).Show(bundle);
  Refresh();
}

void MergeCatalogWindow::Refresh() {
  const auto chains = Book().CatalogItems();
  for (size_t i = 0; i < std::min(chains.size(), Parts().Families.size()); ++i) {
    Parts().Families[i]->CreateCells(int(chains[i].size()), [&](int at, engine::Node& cell) {
      cell.Get<MergeCatalogCell>()->Show(Game(), Book(), chains[i][size_t(at)]);
    });
  }
  const int made = Book().GetCatalogUnlockedCount(), total = Book().GetCatalogTotalCount();
  Parts().progressBar->SetValueRange({0, float(std::max(total, 1))});
  Parts().progressBar->SetValue(float(made), false);
  Parts().progressText->SetString(engine::Format("{}/{}", made, total));
}

void MergeCatalogWindow::OnOpenAnimationEnd() {
  const rewards::RewardList given = Book().TryClaimCatalogFinalReward();
  if (given.empty()) return;
  rewards::UICtrlCommonReward::OpenUI({.RewardDataList = given});
}

}  // namespace activities
