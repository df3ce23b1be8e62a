/*
 * Turns scorers or teams into rows with places and prizes, and shows them in a ranked list that
 * can move the player's own row up from a former place. RowsOf builds the rows, Show stores them
 * in m_rows, and the cells read them by index through a ScorerRows pointer to that vector. Rows
 * that arrive during a climb wait in m_next and are shown when it ends. Both RowsOf functions keep
 * the order of their input, so callers must pass the best first.
 */
#include "activities/teamevents/ScorerList.h"

#include <algorithm>

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "analytics/Report.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/ui/Row.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamIcons.h"

namespace activities {

using social::M3UnionInfo;

namespace {

constexpr int kMemberText = 917340, kLeaderText = 917341, kCoLeaderText = 917342;
constexpr int kNoPartText = 21147, kForbiddenText = 21148;

int PrizeOf(int place, const std::vector<int>& prizes) {
  // Places count from 1: with prizes {674, 675}, place 2 gets 675, while place 3 and place 0 get
  // 0, which means no prize.
  return place > 0 && place <= int(prizes.size()) ? prizes[size_t(place) - 1] : 0;
}

void ShowPrize(rewards::PrizeBox& box, const ScorerRow& row) {
  box.GetNode().SetActive(row.prize > 0);
  if (row.prize == 0) return;
  box.Set({.bundleId = row.prize, .look = row.place == 1 ? "gold" : row.place == 2 ? "silver" : "wood"});
}

}  // namespace

bool ScorerRow::IsOwn() const {
  // A notice row still holds a default player, so it is ruled out before anybody is compared.
  if (notice > 0) return false;
  return team ? team->clan_id == M3UnionInfo::Instance().GetSelfUnionID() : player.IsSelf();
}

// ---------------------------------------------------------------- the list

// Once somebody has won a level, there are no places for nothing.
std::vector<ScorerRow> ScorerList::RowsOf(const std::vector<TeamScorer>& scorers,
                                          const std::vector<int>& prizes) {
  const auto hasWon = [](const TeamScorer& scorer) { return scorer.score > 0 || scorer.level > 0; };
  const bool hasBegun = std::ranges::any_of(scorers, hasWon);
  const auto hasPlace = [&](const TeamScorer& scorer) {
    // While nobody has won, all who take part have a place; after the first win, those with
    // neither score nor level lose theirs.
    return scorer.TakesPart() && (hasWon(scorer) || !hasBegun);
  };
  std::vector<ScorerRow> rows;
  const auto add = [&](int notice, auto belongsThere) {
    for (const TeamScorer& scorer : scorers) {
      if (!belongsThere(scorer)) continue;
      // The exchange clears the notice after its first use, so it stands once above its group, and
      // a group with nobody in it gets none.
      if (notice > 0) rows.push_back({.notice = std::exchange(notice, 0)});
      // The row count gives the place because the ranked group is added first and without a
      // notice: with two rows there, the next scorer is third. Adding another group earlier would
      // shift the places.
      const int place = hasPlace(scorer) ? int(rows.size()) + 1 : 0;
      // A level alone is enough for a place, but a prize needs a score above 0.
      rows.push_back(
          {.player = scorer, .place = place, .prize = scorer.score > 0 ? PrizeOf(place, prizes) : 0});
    }
  };
  add(0, hasPlace);
  add(kNoPartText, [&](const TeamScorer& scorer) { return !hasPlace(scorer) && !scorer.IsForbidden(); });
  add(kForbiddenText, [](const TeamScorer& scorer) { return scorer.IsForbidden(); });
  return rows;
}

std::vector<ScorerRow> ScorerList::RowsOf(const std::vector<social::TeamsLeaderboardCellData>& teams,
                                          const std::vector<int>& prizes) {
  std::vector<ScorerRow> rows;
  for (const auto& team : teams) {
    // Teams have no notices between them, so the place is the index plus one; the team cell's
    // RefreshWithOldIndex relies on this.
    const int place = int(rows.size()) + 1;
    rows.push_back({.team = team, .place = place, .prize = PrizeOf(place, prizes)});
  }
  return rows;
}

int ScorerList::OwnIndex() const {
  const auto own = std::ranges::find_if(m_rows, &ScorerRow::IsOwn);
  return own == m_rows.end() ? -1 : int(own - m_rows.begin());
}

void ScorerList::Show(std::vector<ScorerRow> rows) {
  if (IsClimbing()) {
    // Replacing the rows now would change what the climbing cells read. A later call overwrites
    // the waiting rows, so the newest win.
    m_next = std::move(rows);
    return;
  }
  m_next.clear();
  m_rows = std::move(rows);
  // The cells get the address of m_rows, not a copy. This object must therefore stay where it is
  // and outlive them, and new rows are visible to them as soon as they are assigned.
  const ScorerRows data{&m_rows, ReportedAs};
  List->ShowRanks({.count = int(m_rows.size()),
                   .own = OwnIndex(),
                   .cell = [data](int kind, engine::Node* root) -> ui::IInfiniteScrollViewItem* {
                     // These numbers must match ScorerRow::Kind: 1 is a notice, 2 a team, and 0 a
                     // player or an index out of range.
                     if (kind == 1) return UICtrlTeamScorerNotice::OpenChildUI(root, data);
                     if (kind == 2) return UICtrlTeamGroupCell::OpenChildUI(root, data);
                     return UICtrlTeamScorerCell::OpenChildUI(root, data);
                   },
                   .kindOf = [data](int index) { return data.At(index) ? data.At(index)->Kind() : 0; }});
}

void ScorerList::Climb(int formerPlace) {
  const auto former = std::ranges::find(m_rows, formerPlace, &ScorerRow::place);
  // Notices and rows without a place hold 0, so a former place below 1 would match one of them and
  // is refused.
  if (formerPlace < 1 || former == m_rows.end()) return;
  List->ClimbFrom(int(former - m_rows.begin()), [this] {
    // The exchange empties m_next before Show gets the rows, so they aren't shown twice.
    if (!m_next.empty()) Show(std::exchange(m_next, {}));
  });
}

ui::IInfiniteScrollViewItem* ScorerList::OwnCell() const {
  const int own = OwnIndex();
  return own < 0 ? nullptr : List->GetItemByDataIndex(own);
}

void ScorerList::ShowOwnScore(int score) {
  // The cast gives null for a team's cell and for a missing one, and the score is then left alone.
  auto* cell = dynamic_cast<UICtrlTeamScorerCell*>(OwnCell());
  if (cell) cell->ShowScore(score);
}

std::optional<engine::Vec3> ScorerList::OwnPlace() const {
  constexpr float kToNumber = 4;
  const auto* cell = OwnCell();
  if (!cell) return {};
  return cell->Rect()->GetNode().Position() + engine::Vec3{engine::Row::Onwards(kToNumber), 0, 0};
}

// ---------------------------------------------------------------- its rows

static bool LeadsToOwnRow(ui::IInfiniteScrollViewItem& cell, const ScorerRows& data) {
  if (!cell.LeadsToItsEntry()) return false;
  // Looks at the first character: an empty name reports nothing, but the pointer itself must not
  // be null.
  if (*data.event) analytics::Report("QuickPositioning", {{"set_from", data.event}});
  return true;
}

void UICtrlTeamScorerCell::RegisterEvent() {
  AddUIClickEvent(uiview->ResponseArea_btn, [this] {
    const ScorerRow* row = m_data.At(Index);
    // A tap that leads back to the player's own entry is used up by that and doesn't open the wall
    // as well.
    if (!row || LeadsToOwnRow(*this, m_data)) return;
    OpenWallOfMate(row->player, "team_event");
  });
}

void UICtrlTeamScorerCell::OnRefresh() {
  const ScorerRow* row = m_data.At(Index);
  if (!row) return;
  uiview->Row->Show(row->player, row->place);
  uiview->Row->Says_txt->SetString(row->player.IsLeader()     ? kLeaderText
                                   : row->player.IsCoLeader() ? kCoLeaderText
                                                              : kMemberText);
  ShowScore(row->player.score);
  uiview->Badge_img.SetActive(!row->badge.empty());
  if (!row->badge.empty()) core::Utils::SetSprite(uiview->Badge_img, row->badge);
  ShowPrize(*uiview->Prize, *row);
}

void UICtrlTeamScorerCell::ShowScore(int score) {
  uiview->Row->Number_txt->SetString(core::Utils::GetNumberString(score));
}

void UICtrlTeamScorerCell::RefreshWithOldIndex(int oldIndex) {
  const ScorerRow *row = m_data.At(Index), *former = m_data.At(oldIndex);
  // Combines this row's player with the place of the row at the old index: if that one is fifth,
  // he is shown as fifth until a later refresh gives him his own place.
  if (row && former) uiview->Row->Show(row->player, former->place);
}

void UICtrlTeamGroupCell::RegisterEvent() {
  AddUIClickEvent(uiview->ResponseArea_btn, [this] {
    const ScorerRow* row = m_data.At(Index);
    if (row && row->team && !LeadsToOwnRow(*this, m_data))
      social::UICtrlLeaderboardTeamInfo::OpenUI({.clanId = row->team->clan_id, .from = "team_event"});
  });
}

void UICtrlTeamGroupCell::ShowPlace(int place) {
  // Places 1 to 3 show a medal and hide the number; from 4 on it is the other way round.
  const bool hasMedal = place <= 3;
  uiview->Rank_img.SetActive(hasMedal);
  uiview->Rank_txt.SetActive(!hasMedal);
  if (hasMedal) core::Utils::SetSprite(uiview->Rank_img, ui::GUIInfiniteScrollView::GetRankIcon(place));
  uiview->Rank_txt->SetString(std::to_string(place));
}

void UICtrlTeamGroupCell::OnRefresh() {
  const ScorerRow* row = m_data.At(Index);
  // The row behind an index can be of another kind after new rows are assigned, so the team is
  // checked before it is read.
  if (!row || !row->team) return;
  uiview->SelfGround.SetActive(row->IsOwn());
  uiview->OtherGround.SetActive(!row->IsOwn());
  ShowPlace(row->place);
  social::ShowTeamBadge(uiview->Badge_img, row->team->icon);
  uiview->TeamName_txt->SetString(row->team->clan_name);
  uiview->MembersProgress_txt->SetString("");
  uiview->Level_txt->SetString(core::Utils::GetNumberString(row->team->score));
  ShowPrize(*uiview->Prize, *row);
}

void UICtrlTeamScorerNotice::OnRefresh() {
  if (const ScorerRow* row = m_data.At(Index))
    uiview->Says_txt->SetStringFormat(row->notice, row->noticeValue);
}

}  // namespace activities
