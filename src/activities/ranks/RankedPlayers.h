#pragma once
// A contest of names and points, as its players see it: at its end the podium, whose template uses "RankPodium".
// RankBanner.h has what they see after a level.
//
//   class UICtrlWeeklyContestPodium : public ui::UICtrlBase<UICtrlWeeklyContestPodium, UIViewRankPodium> {
//     void OnShow() override { uiview->ShowPlayers(Contest().GetRankList(), "{0} levels"); }
//   };
#include "activities/ForEvents.h"
#include "home/profile/UIItemName.h"
#include "social/LeaderboardCells.h"
#include "ui/core/UIViewBase.h"

namespace home {
class UIItemCommonHead;
}
namespace social {
struct PlayerRow;
}

namespace activities {

struct RankedPlayer : social::PlayerLeaderboardCellData {
  bool isSelf = false;
  int score = 0;
};
using RankedPlayers = std::vector<RankedPlayer>;  // the best first

void ShowRanked(social::PlayerRow& row, const RankedPlayer& player);  // in the list

struct UIRankedPlayer : ui::PartGroup {
  NODES(HeadRoot, SelfGround);
  TEXTS(Rank_txt, Score_txt);
  PARTS(home::UIItemName, NameItem);
  void Show(const RankedPlayer& player);

 private:
  engine::Ref<home::UIItemCommonHead> m_head;
};

struct UIViewRankPodium : ui::UIViewBase {
  CLOSE_BUTTONS(ContinueBtn, BlackBackBtn);
  LIST_OF(UIRankedPlayer, Players);  // the first three
  TEXTS(Says_txt);
  void ShowPlayers(const RankedPlayers& list, const std::string& scoreText);  // "{0} levels"
};

}  // namespace activities
