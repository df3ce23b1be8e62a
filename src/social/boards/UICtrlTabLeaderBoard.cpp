#include "social/boards/UICtrlTabLeaderBoard.h"

#include <algorithm>

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "core/utils/Objects.h"
#include "engine/loop/Time.h"
#include "player/PlayerServices.h"
#include "player/User.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamIcons.h"

namespace social {

using enum LeaderboardType;

static LeaderBoardManager& Boards() { return LeaderBoardManager::Instance(); }

template <class Rows>
static auto RowAt(const Rows& rows, int index) {
  return index >= 0 && index < int(rows.size()) ? &rows[size_t(index)] : nullptr;
}

// ---------------------------------------------------------------- rows

const PlayerLeaderboardCellData* UICtrlLeaderBoardPlayersCell::Player() const {
  return RowAt(Boards().PlayersOf(m_data.type), Index);
}

void UICtrlLeaderBoardPlayersCell::RegisterEvent() {
  AddUIClickEvent(uiview->ResponseArea_btn, [this] {
    if (const auto* player = Player()) activities::OpenWallOf(*player, "view_leaderboard");
  });
}

void UICtrlLeaderBoardPlayersCell::OnRefresh() {
  const auto* player = Player();
  if (!player) return;
  uiview->Row->Show(*player, player->rank);
  uiview->Row->Says_txt->SetString(player->clan_name);
  uiview->Row->Number_txt->SetString(std::to_string(player->main_level + player->infinite_badge));
}

const TeamsLeaderboardCellData* UICtrlLeaderBoardTeamsCell::Team() const {
  return RowAt(Boards().TeamsOf(m_data.type), Index);
}

void UICtrlLeaderBoardTeamsCell::RegisterEvent() {
  AddUIClickEvent(uiview->ResponseArea_btn, [this] {
    const TeamsLeaderboardCellData* team = Team();
    if (team && !team->clan_id.empty())
      UICtrlLeaderboardTeamInfo::OpenUI({.clanId = team->clan_id, .from = "leaderboard"});
  });
}

void UICtrlLeaderBoardTeamsCell::OnRefresh() {
  constexpr int kRoom = 50;
  const TeamsLeaderboardCellData* team = Team();
  if (!team) return;
  const bool isOwn = team->clan_id == M3UnionInfo::Instance().GetSelfUnionID();
  uiview->SelfGround.SetActive(isOwn);
  uiview->OtherGround.SetActive(!isOwn);
  uiview->Rank_img.SetActive(team->rank <= 3);
  uiview->Rank_txt.SetActive(team->rank > 3);
  if (team->rank <= 3)
    core::Utils::SetSprite(uiview->Rank_img, ui::GUIInfiniteScrollView::GetRankIcon(team->rank));
  uiview->Rank_txt->SetString(std::to_string(team->rank));
  core::Utils::SetSprite(uiview->Badge_img, LoadTeamBadgeIcon(team->icon));
  uiview->TeamName_txt->SetString(team->clan_name);
  uiview->MembersProgress_txt->SetString(std::to_string(std::min(team->members, kRoom)) + "/" +
                                         std::to_string(kRoom));
  uiview->Level_txt->SetString(std::to_string(team->score));
}

// ---------------------------------------------------------------- the page

void UICtrlTabLeaderBoard::RegisterEvent() {
  uiview->TabGroupCtrl->OnTabChanged.Add(engine::On<&UICtrlTabLeaderBoard::OnTab>(this));
  uiview->SwitchMono->OnTabChanged.Add(engine::On<&UICtrlTabLeaderBoard::OnTab>(this));
  AddEvent(event::OnLeaderboardSeverDataReady, engine::On<&UICtrlTabLeaderBoard::OnAnswer>(this));
}

void UICtrlTabLeaderBoard::InitCtrl() {
  uiview->TabGroupCtrl->InitializeTabs();
  uiview->SwitchMono->InitializeTabs();
}

void UICtrlTabLeaderBoard::ScreenAdapter(const home::PageRoom& room) {
  uiview->Column->SetOffsetMax({uiview->Column->OffsetMax().x, -room.topDistance});
}

void UICtrlTabLeaderBoard::OnShow() { Refresh(); }

LeaderboardType UICtrlTabLeaderBoard::Shown() const {
  const bool ofTeams = uiview->TabGroupCtrl->CurrentTabIndex() == 1;
  const bool isLocal = uiview->SwitchMono->CurrentTabIndex() == 1;
  return ofTeams ? (isLocal ? enTeamsLocal : enTeamsGlobal) : (isLocal ? enPlayerLocal : enPlayerGlobal);
}

// The phone may only now be online.
void UICtrlTabLeaderBoard::Tick() {
  constexpr float kBetween = 1;
  if (!uiview->Nobody_obj->IsActive() || (m_toRetry -= engine::Time::StepLength()) > 0) return;
  m_toRetry = kBetween;
  if (Boards().TryRequestData(Shown())) ShowRows(Shown());
}

void UICtrlTabLeaderBoard::OnAnswer(LeaderboardType type) {
  if (type == Shown()) ShowRows(type);
}

void UICtrlTabLeaderBoard::Refresh() {
  const LeaderboardType type = Shown();
  for (size_t i = 0; i < uiview->Lists.size(); ++i)
    uiview->Lists[i]->GetNode().SetActive(i == size_t(type) - 1);
  const std::string region = Boards().RegionOf(type);
  uiview->Local_txt->SetString(region);
  uiview->LocalSelected_txt->SetString(region);
  Boards().TryRequestData(type);
  ShowRows(type);
  const int rank = Boards().OwnRank(type);
  player::PlayerServices::Current().Report(
      IsOfTeams(type) ? "Leaderboard_Teams_Show" : "Leaderboard_Players_Show",
      {{IsOfTeams(type) ? "user_team_rank" : "user_rank", std::to_string(std::max(0, rank))},
       {"area_tab", type == enPlayerGlobal || type == enTeamsGlobal ? std::string("world") : region}});
}

// Rows that are there stay in sight while the server is asked for newer ones.
void UICtrlTabLeaderBoard::ShowRows(LeaderboardType type) {
  ui::GUIInfiniteScrollView& list = *uiview->Lists[size_t(type) - 1];
  const int count = int(IsOfTeams(type) ? Boards().TeamsOf(type).size() : Boards().PlayersOf(type).size());
  const bool isWaiting = Boards().IsWaitingFor(type);
  uiview->WaitSymbol_obj.SetActive(count == 0 && isWaiting);
  uiview->Nobody_obj.SetActive(count == 0 && !isWaiting);
  if (count == 0) return;
  const int own = Boards().OwnRank(type) - 1;  // below 0: not on it, now
  const auto cell = [type](engine::Node* root) -> ui::GUIInfiniteScrollView::Cell* {
    if (IsOfTeams(type)) return UICtrlLeaderBoardTeamsCell::OpenChildUI(root, {type});
    return UICtrlLeaderBoardPlayersCell::OpenChildUI(root, {type});
  };
  if (std::exchange(m_isBuilt[size_t(type)], true)) {
    list.RefreshCount(count);
    list.JumpToIndex(std::max(0, own));
  } else {
    list.InitWithIndex(count, std::max(0, own), cell);
  }
  list.EnableBottomCell(own, cell);
  list.EnableTopCell(own, cell);
}

}  // namespace social
