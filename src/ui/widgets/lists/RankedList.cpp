/*
 * Shows ranked rows in a scrolling list and lets the player's own row climb. ShowRanks stores the
 * data in m_ranks and builds the list on its first call. The callbacks given out then read the
 * kinds from m_ranks, so later calls replace the data and pass on the new count. ClimbFrom works
 * on that data, so the ranks have to be shown first. While the floating row of a climb is active,
 * new ranks are refused and the held rows are hidden.
 */
#include "ui/widgets/lists/RankedList.h"

#include <algorithm>

#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"

namespace ui {

void RankedList::ShowRanks(Ranks ranks) {
  if (IsClimbing()) return;
  m_ranks = std::move(ranks);
  // The exchange returns the old flag, so the first call builds and later ones refill.
  if (std::exchange(m_isBuilt, true)) {
    ShowAnew(m_ranks.count);
  } else {
    InitWithMulti(m_ranks.count, 0, m_ranks.cell, [this](int index) { return KindAt(index); });
    LetRowsClimb();
  }
  if (m_ranks.own >= 0) {
    const auto pinned = [this](engine::Node* root) { return m_ranks.cell(KindAt(m_ranks.own), root); };
    EnableBottomCell(pinned);
    EnableTopCell(pinned);
  }
  RefreshBottomCell(m_ranks.own);
  RefreshTopCell(m_ranks.own);
}

void RankedList::LetRowsClimb() {
  if (!RankAnim) return;
  const auto play = [](std::string_view clip) {
    return [clip](Cell& row) {
      auto* climber = dynamic_cast<IGUIRankAnimItem*>(&row);
      return climber ? climber->Play(clip) : 0;
    };
  };
  RankAnim->Init(play(GUIRankAnimBehaviour::UpAnim), play(GUIRankAnimBehaviour::DownAnim),
                 [this](int index) { return FormerIndex(index); });
}

// Rows of another kind, lines between the players for example, stay where they are.
int RankedList::FormerIndex(int index) const {
  // With the kinds 0, 0, 1, 0, index 3 skips the 1 at index 2 and gives 1. Index 0 gives -1.
  int former = index - 1;
  while (former > 0 && KindAt(former) != KindAt(index)) --former;
  return former;
}

bool RankedList::ClimbFrom(int formerIndex, std::function<void()> onLanded) {
  const int from = std::min(formerIndex, m_ranks.count - 1);
  if (m_ranks.own < 0 || from <= m_ranks.own || !RankAnim) return false;
  if (!RankAnim->PrepareSwitch(from, m_ranks.own, std::move(onLanded))) return false;
  RankAnim->Switch();
  return true;
}

void RankedList::JumpToOwn() {
  const int own = std::max(0, m_ranks.own);
  // A row that starts at 500 and is 100 long fits a view of 650, so the list goes to 0.
  const bool isSeenFromTop = Index2Distance(own) + GetItemSize(own) <= ViewSize();
  JumpToIndex(isSeenFromTop ? 0 : own);
}

// While the player's row climbs, or comes in with the others, it isn't held at the edge as well.
void RankedList::OnLate() {
  // The base goes first, so that the visibility set below has the last word.
  GUIInfiniteScrollView::OnLate();
  const bool isMoving = IsClimbing() || (ItemAnim && ItemAnim->IsPlaying());
  for (const auto& held : {TopCellParent, BottomCellParent}) {
    if (held) held->GetNode().SetActive(!isMoving);
  }
}

bool RankedList::IsClimbing() const {
  const Cell* row = RankAnim ? RankAnim->FloatItem() : nullptr;
  return row && row->Rect()->GetNode().IsActive();
}

}  // namespace ui
