/*
 * Fills the banner's ranked list and scrolls it to the player's own row. The view keeps the list,
 * and each row reads its player from it by index.
 */
#include "activities/ranks/RankBanner.h"

#include <algorithm>

namespace activities {

void UICtrlRankBannerRow::OnRefresh() {
  if (size_t(Index) >= m_data->players.size()) return;
  const RankedPlayer& player = m_data->players[size_t(Index)];
  uiview->Player->Show(player);
  uiview->UpLine.SetActive(player.rank == m_data->lastUp);
  uiview->DownLine.SetActive(player.rank == m_data->firstDown);
}

void UIViewRankBanner::ShowPlayers(RankBannerList list) {
  m_list = std::move(list);
  const RankedPlayers& players = m_list.players;
  // Without an own row the search ends at players.size(), so ShowRanks gets -1 and nothing is
  // scrolled to.
  const int own = int(std::ranges::find_if(players, &RankedPlayer::isSelf) - players.begin());
  const bool isThere = own < int(players.size());
  List->ShowRanks({.count = int(players.size()),
                   .own = isThere ? own : -1,
                   .cell = [this](int, engine::Node* root) -> ui::RankedList::Cell* {
                     // Rows hold a pointer to m_list, not a copy, so the view must outlive them.
                     return UICtrlRankBannerRow::OpenChildUI(root, &m_list);
                   }});
  if (isThere) List->JumpToIndex(own);
}

}  // namespace activities
