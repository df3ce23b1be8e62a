#pragma once
// The banner of a contest after a won level: all who take part, the best first, opened at the player's own row. Its
// template uses "RankBanner".
//
//   void OnShow() override { uiview->ShowPlayers({.players = Contest().GetRankList()}); }
#include "activities/ranks/RankedPlayers.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/RankedList.h"

namespace activities {

struct RankBannerList {
  RankedPlayers players;
  int lastUp = 0, firstDown = 0;  // places beside the lines that one may cross; 0: there is none
};

struct UIViewRankBannerRow : ui::UIViewBase {
  PARTS(UIRankedPlayer, Player);
  NODES(UpLine, DownLine);
};
class UICtrlRankBannerRow
    : public ui::UICtrlBase<UICtrlRankBannerRow, UIViewRankBannerRow,
                            ui::Shows<const RankBannerList*, ui::GUIInfiniteScrollViewItemBase<>>> {
  void OnRefresh() override;
};

struct UIViewRankBanner : ui::UIViewBase {
  TEXTS(Says_txt);
  PARTS(ui::RankedList, List);
  void ShowPlayers(RankBannerList list);

 private:
  RankBannerList m_list;
};

}  // namespace activities
