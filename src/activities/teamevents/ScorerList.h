#pragma once
// Who has brought how much to his team, the best first. The player's own row is green, stays at the edge of the list
// while it lies beyond, and climbs past those whom he has overtaken since he looked last.
//
//   PARTS(ScorerList, Scorers);                          // { "use": "ScorerList", "name": "Scorers" }
//   uiview->Scorers->Show(ScorerList::RowsOf(members, {674, 675, 676}));
//   uiview->Scorers->Climb(placeBefore);
#include "activities/teamevents/TeamScorer.h"
#include "rewards/ui/PrizeBox.h"
#include "social/LeaderboardCells.h"
#include "social/PlayerRow.h"
#include "ui/widgets/lists/RankedList.h"

namespace activities {

struct ScorerRow {
  TeamScorer player;
  std::optional<social::TeamsLeaderboardCellData> team = {};  // in place of a player
  int notice = 0;                                             // a text in place of both: it says who follows
  int noticeValue = 0;                                        // that it names
  int place = 0;                                              // 0: none is said
  int prize = 0;                                              // a bundle, for his place
  std::string badge = {};                                     // a sprite, beside his head

  int Kind() const { return notice > 0 ? 1 : team ? 2 : 0; }
  bool IsOwn() const;
  int Score() const { return team ? team->score : player.score; }
};

class ScorerList : public ui::PartGroup {
 public:
  PARTS(ui::RankedList, List);
  const char* ReportedAs = "";  // when a tap leads back to the player's own row; empty: not at all

  // `prizes`: bundles for the first places. Those who take no part, and those who mayn't, come last, with a notice.
  static std::vector<ScorerRow> RowsOf(const std::vector<TeamScorer>& scorers,
                                       const std::vector<int>& prizes);
  static std::vector<ScorerRow> RowsOf(const std::vector<social::TeamsLeaderboardCellData>& teams,
                                       const std::vector<int>& prizes);
  void Show(std::vector<ScorerRow> rows);  // once his own has landed, if it climbs
  void Climb(int formerPlace);
  bool IsClimbing() const { return List->IsClimbing(); }
  void ShowOwnScore(int score);                  // until the list is shown anew
  std::optional<engine::Vec3> OwnPlace() const;  // in the world, of the own row's number

 private:
  ui::IInfiniteScrollViewItem* OwnCell() const;
  int OwnIndex() const;
  std::vector<ScorerRow> m_rows, m_next;
};

struct ScorerRows {
  const std::vector<ScorerRow>* rows = nullptr;  // the list has them
  const char* event = "";                        // for reports
  const ScorerRow* At(int index) const {
    return rows && index >= 0 && index < int(rows->size()) ? &(*rows)[size_t(index)] : nullptr;
  }
};

struct UIViewTeamScorerCell : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  PARTS(rewards::PrizeBox, Prize);
  IMAGES(Badge_img);
  BUTTONS(ResponseArea_btn);
};
class UICtrlTeamScorerCell : public ui::UICtrlBase<UICtrlTeamScorerCell, UIViewTeamScorerCell,
                                                   ui::Shows<ScorerRows, ui::RankedRow>> {
 public:
  void RefreshWithOldIndex(int oldIndex) override;
  void ShowScore(int score);

 private:
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
};

// A team among others.
struct UIViewTeamGroupCell : ui::UIViewBase {
  NODES(OtherGround, SelfGround);
  IMAGES(Rank_img, Badge_img);
  TEXTS(Rank_txt, TeamName_txt, MembersProgress_txt, Level_txt);
  PARTS(rewards::PrizeBox, Prize);
  BUTTONS(ResponseArea_btn);
};
class UICtrlTeamGroupCell
    : public ui::UICtrlBase<UICtrlTeamGroupCell, UIViewTeamGroupCell, ui::Shows<ScorerRows, ui::RankedRow>> {
 public:
  void RefreshWithOldIndex(int oldIndex) override { ShowPlace(oldIndex + 1); }

 private:
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
  void ShowPlace(int place);
};

struct UIViewTeamScorerNotice : ui::UIViewBase {
  TEXTS(Says_txt);
};
class UICtrlTeamScorerNotice
    : public ui::UICtrlBase<UICtrlTeamScorerNotice, UIViewTeamScorerNotice,
                            ui::Shows<ScorerRows, ui::GUIInfiniteScrollViewItemBase<>>> {
  void OnRefresh() override;
};

}  // namespace activities
