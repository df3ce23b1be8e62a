#pragma once
// A list of who is how far, the best first. The player's own row stays at its edge while it lies beyond, and climbs past
// those whom he has overtaken since he looked last. The template "BoardList".
//
//   PARTS(ui::RankedList, List);
//   uiview->List->ShowRanks({.count = 50, .own = 11, .cell = [](int, engine::Node* root) {
//     return UICtrlRankCell::OpenChildUI(root);   // a RankedRow, so that it can climb
//   }});
//   if (!uiview->List->ClimbFrom(29)) uiview->List->JumpToOwn();
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/GUIRankAnimBehaviour.h"

namespace ui {

class RankedRow : public GUIInfiniteScrollViewItemBase<>, public IGUIRankAnimItem {
 public:
  float Play(std::string_view clip) override { return PlayRootAnimation(clip); }
};

struct Ranks {
  int count = 0;
  int own = -1;                               // the player's; below 0: he isn't there
  GUIInfiniteScrollView::KindCreater cell;    // the first one counts
  std::function<int(int index)> kindOf = {};  // all of one kind without it
};

class RankedList final : public GUIInfiniteScrollView {
 public:
  void ShowRanks(Ranks ranks);  // it stays where it is scrolled to; dropped while a row climbs
  bool ClimbFrom(int formerIndex, std::function<void()> onLanded = {});  // false: he hasn't climbed
  bool IsClimbing() const;
  void JumpToOwn();  // from the top, if he is in sight there: so are the first and their prizes
  int OwnIndex() const { return m_ranks.own; }
  void OnLate() override;

 private:
  int KindAt(int index) const { return m_ranks.kindOf ? m_ranks.kindOf(index) : 0; }
  int FormerIndex(int index) const;
  void LetRowsClimb();
  Ranks m_ranks;
  bool m_isBuilt = false;
};

}  // namespace ui
