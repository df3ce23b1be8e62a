#pragma once
// A team and all who are in it. A stranger may join here; a member finds the way out, and those who lead it change
// what it says of itself.
//
//   UICtrlLeaderboardTeamInfo::OpenUI({.clanId = row.clan_id, .from = "leaderboard"});
#include "social/PlayerRow.h"
#include "social/teams/TeamRecords.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace social {

// Of a list's cells: the window has it.
struct TeamMemberData {
  const std::vector<M3UnionMember>* members = nullptr;
  bool isOwnTeam = false;
};

struct UIViewTeamMemberListCell : ui::UIViewBase {
  BUTTONS(SelfBtn_obj);
  PARTS(PlayerRow, Row);
  TEXTS(HelpNum_txt);
  NODES(Help_obj);
  BUTTONS(AcceptBtn, RefuseBtn);  // of who would like to join
  NODES(BadgeRoot_obj, TrophyRoot_obj);
  IMAGES(Badge_img);
  TEXTS(BadgeName_txt, CupCount);
};

class UICtrlTeamMemberListCell
    : public ui::UICtrlBase<UICtrlTeamMemberListCell, UIViewTeamMemberListCell,
                            ui::Shows<TeamMemberData, ui::GUIInfiniteScrollViewItemBase<>>> {
 private:
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
  const M3UnionMember* Member() const;
  void ShowWins(const M3UnionMember& member);
};

struct TeamInfoData {
  std::string clanId, from;  // where the player came from, for analytics
};

struct UIViewLeaderboardTeamInfo : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_obj);
  IMAGES(BadgeIcon_img);
  TEXTS(TeamName_txt, Descript_txt, MemberCount_txt, TeamScoreCount_txt, WeeklyHelpCount_txt,
        RequireLevel_txt, TeamType_txt);
  PARTS(ui::GUIInfiniteScrollView, Scroll_slider);
  NODES(Buffering_obj);
  BUTTONS(JoinBtn, Leave_btn, Edit_btn);
  NODES(Bar);  // below the list, while a button lies there
};

class UICtrlLeaderboardTeamInfo
    : public ui::UICtrlBase<UICtrlLeaderboardTeamInfo, UIViewLeaderboardTeamInfo, ui::Shows<TeamInfoData>> {
 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  engine::Task<> Load(engine::CancelToken);
  bool IsSelf() const;
  void OnMembers();
  void OnOwnTeam();
  void Render();
  void ShowBar(bool isShown);
  void ShowMembers();
  engine::Task<> LoadApplicants(engine::CancelToken owner);

  M3UnionItem m_Team;
  std::vector<M3UnionMember> m_members;  // first those who would like to be
};

}  // namespace social
