#include "activities/merge/MergeBasketWindow.h"

#include "assets/AssetManager.h"
#include "engine/content/Content.h"

namespace activities {

// Several at a time come as the one thing that they would become; an empty basket shows what levels bring.
void MergeBasketWindow::Refresh() {
  MergeWindow::Refresh();
  const MergeGame& game = Game();
  const MergeItem *lowest = game.MainItemOf(1), *next = game.ItemOf(game.GetFreeItem());
  if (lowest && (!next || next == lowest)) next = game.MainItemOf(game.GetPopDoubleOutput().level);
  if (next)
    static_cast<UIViewMergeBasketWindow&>(Parts()).NextIcon->sprite =
        assets::AssetManager::LoadSprite(game.GetItemIcon(next->ID));

  const std::string basket = game.InLook(game.Merging.Basket), empty = basket + "_empty";
  const bool isEmpty = game.GetFreeNum() == 0 && engine::Content::Find("sprites/" + empty);
  Parts().Sources[0]->sprite = assets::AssetManager::LoadSprite(isEmpty ? empty : basket);
}

}  // namespace activities
