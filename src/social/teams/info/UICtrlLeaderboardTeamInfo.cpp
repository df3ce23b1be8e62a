/*
 * Shows a team with its members, the player's own or another's; IsSelf decides which way the data
 * comes. The own team is read from M3UnionInfo and TeamMembers and follows their events, while
 * another's is fetched by Load, which tries until it has an answer. Both ways fill m_Team and
 * m_members, from which Render draws the facts and ShowMembers the list. The cells hold a pointer
 * to m_members and find their member by Index, so ShowMembers has to follow each change of that
 * vector.
 */
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"

#include <algorithm>

#include "analytics/Report.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "events/teamcontest/NewTeamGVGManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "social/TeamManager.h"
#include "social/teams/info/UICtrlTeamPopGrayDialog.h"
#include "social/teams/M3ChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/TeamDoor.h"
#include "social/teams/page/UICtrlCreateTeam.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamFinder.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamReports.h"
#include "social/WordFilter.h"

namespace social {

using ui::On;

// ---------------------------------------------------------------- a member

const M3UnionMember* UICtrlTeamMemberListCell::Member() const {
  // A cell may still carry an index that a shorter list no longer has; it then gets null, and its
  // callers do nothing. The pointer holds only until the vector changes, so it is asked for at
  // each use and not kept.
  const bool isThere = m_data.members && Index >= 0 && Index < int(m_data.members->size());
  return isThere ? &(*m_data.members)[size_t(Index)] : nullptr;
}

void UICtrlTeamMemberListCell::RegisterEvent() {
  AddUIClickEvent(uiview->SelfBtn_obj, [this] {
    const M3UnionMember* member = Member();
    // The menu is for mates alone: not in a stranger's team, not for the player himself, and not
    // for an applicant, who has the two buttons for accepting and refusing.
    if (!member || !m_data.isOwnTeam || member->user_id == OwnUserId() || member->IsApplicant()) return;
    UICtrlTeamPopGrayDialog::OpenFor(*member, uiview->SelfBtn_obj->GetNode());
  });
  AddUIClickEvent(uiview->AcceptBtn, [this] {
    if (const M3UnionMember* member = Member()) TeamMembers::Instance().ReviewJoin(member->user_id, true);
  });
  AddUIClickEvent(uiview->RefuseBtn, [this] {
    if (const M3UnionMember* member = Member()) TeamMembers::Instance().ReviewJoin(member->user_id, false);
  });
}

void UICtrlTeamMemberListCell::OnRefresh() {
  constexpr int kMemberText = 917340, kLeaderText = 917341, kCoLeaderText = 917342, kApplicantText = 917339;
  const M3UnionMember* member = Member();
  if (!member) return;
  // Applicants stand before the members, so their count is taken off the place. With 2 applicants,
  // the cell with Index 2 shows 2 + 1 - 2 = 1, the first member. Applicants themselves get 0.
  const auto applicants = std::ranges::count_if(*m_data.members, &M3UnionMember::IsApplicant);
  uiview->AcceptBtn.SetActive(member->IsApplicant());
  uiview->RefuseBtn.SetActive(member->IsApplicant());
  uiview->Row->Show(*member, member->IsApplicant() ? 0 : Index + 1 - int(applicants));
  uiview->Row->Says_txt->SetString(member->IsApplicant()  ? kApplicantText
                                   : member->IsLeader()   ? kLeaderText
                                   : member->IsCoLeader() ? kCoLeaderText
                                                          : kMemberText);
  uiview->Row->Number_txt->SetString(std::to_string(member->main_level));
  ShowWins(*member);
  uiview->Help_obj.SetActive(member->help_number > 0);
  uiview->HelpNum_txt->SetString(std::to_string(member->help_number));
}

// The badge of the last contest, and cups of the endless levels.
void UICtrlTeamMemberListCell::ShowWins(const M3UnionMember& member) {
  constexpr int kBadgeText = 22176;
  const bool isSelf = member.user_id == OwnUserId();
  const std::string badge =
      events::NewTeamGVGManager::GetTeamGVGBadgeIcon(events::TeamGVGBadgeType(member.medal));
  uiview->BadgeRoot_obj.SetActive(!badge.empty());
  if (!badge.empty()) {
    core::Utils::SetSprite(uiview->Badge_img, badge);
    // The names of the badges have consecutive text ids, counted from the medal's number: medal 2
    // gives 22176 + 2 = 22178. This is reached only if the medal has an icon.
    uiview->BadgeName_txt->SetString(kBadgeText + member.medal);
  }
  // The player's own cups come from the local manager, those of the others from the member record.
  const int cups =
      isSelf ? level::InfiniteLevelsManager::Instance().Self().current_badge : member.infinite_badge;
  uiview->TrophyRoot_obj.SetActive(cups > 0);
  uiview->CupCount->SetString(std::to_string(cups));
}

// ---------------------------------------------------------------- the team

bool UICtrlLeaderboardTeamInfo::IsSelf() const {
  return M3UnionInfo::Instance().team->IsSameUnion(m_data.clanId);
}

void UICtrlLeaderboardTeamInfo::RegisterEvent() {
  AddUIClickEvent(uiview->JoinBtn, [this] {
    analytics::Report("Team_OtherInfo_Join_Click", {{"page_from", m_data.from}});
    // Team and origin are copied into the callback, so that it needs nothing of this window when
    // it runs.
    Answer([team = m_Team, from = m_data.from] { EnterTeam(team, from); });
  });
  AddUIClickEvent(uiview->Leave_btn, [] {
    analytics::Report("Team_Info_Leave_Click", {{"member_identity", TeamRoleName()}});
    AskToLeaveTeam();
  });
  AddUIClickEvent(uiview->Edit_btn, [] {
    analytics::Report("Team_Info_Edit_Click", {{"member_identity", TeamRoleName()}});
    UICtrlTeamEdit::OpenUI();
  });
  AddEvent(event::OnSelfUnionMemberListRefresh, On<&UICtrlLeaderboardTeamInfo::OnMembers>(this));
  AddEvent(event::OnRefreshSelfUnion, On<&UICtrlLeaderboardTeamInfo::OnOwnTeam>(this));
  AddEvent(event::OnBeQuitTeam, On<&UICtrlLeaderboardTeamInfo::Destroy>(this));
}

void UICtrlLeaderboardTeamInfo::InitCtrl() {
  // The cells get the address of m_members, not its contents, so the vector may be refilled but
  // must stay the same object. Whether it is the own team is settled here once for all cells,
  // whereas the window asks IsSelf anew each time.
  const TeamMemberData data{&m_members, IsSelf()};
  uiview->Scroll_slider->Init(
      0, [data](engine::Node* root) { return UICtrlTeamMemberListCell::OpenChildUI(root, data); });
}

void UICtrlLeaderboardTeamInfo::OnShow() {
  // The buttons stay hidden until Render knows the team; otherwise a tap on Join could hand over
  // an m_Team that has not been loaded.
  uiview->JoinBtn.SetActive(false);
  uiview->Leave_btn.SetActive(false);
  uiview->Edit_btn.SetActive(false);
  m_members.clear();
  ShowMembers();
  if (!IsSelf()) return Load(Alive()).Start();
  analytics::Report("Team_Info_Show", {{"member_identity", TeamRoleName()}});
  analytics::Report("Team_MemberInfo_Show");
  // The team comes before its members, because OnMembers also calls Render, which needs m_Team.
  // What is already known is drawn first, and only then is a newer list asked for.
  OnOwnTeam();
  OnMembers();
  TeamMembers::Instance().RefreshWhenOld();
}

void UICtrlLeaderboardTeamInfo::OnOwnTeam() {
  // The events tell of the player's own team even while this window shows another, whose data they
  // must not overwrite.
  if (!IsSelf()) return;
  m_Team = *M3UnionInfo::Instance().team;
  Render();
}

// Applicants stay until the newer ones have come.
void UICtrlLeaderboardTeamInfo::OnMembers() {
  if (!IsSelf()) return;
  // Drops all former members, and those applicants who have become members meanwhile. From
  // applicants A and B and member C, with A now accepted, only B is left; C and A then come back
  // from the new list, behind B.
  std::erase_if(m_members, [](const M3UnionMember& each) {
    return !each.IsApplicant() || TeamMembers::Instance().Find(each.user_id);
  });
  const std::vector<M3UnionMember>& members = TeamMembers::Instance().List();
  m_members.insert(m_members.end(), members.begin(), members.end());
  Render();
  ShowMembers();
  LoadApplicants(Alive()).Start();
}

engine::Task<> UICtrlLeaderboardTeamInfo::LoadApplicants(engine::CancelToken owner) {
  const std::vector<M3UnionMember> applicants = co_await TeamMembers::LoadApplicants(owner);
  // The former applicants go only now that the answer is here, and the new ones take their place
  // at the front with no wait in between, so the list is never drawn without them.
  const auto former = std::erase_if(m_members, [](const M3UnionMember& each) { return each.IsApplicant(); });
  // With no applicants before or after, nothing has changed, and the list is not built anew.
  if (applicants.empty() && former == 0) co_return;
  m_members.insert(m_members.begin(), applicants.begin(), applicants.end());
  ShowMembers();
}

engine::Task<> UICtrlLeaderboardTeamInfo::Load(engine::CancelToken) {
  constexpr int kGoneText = 917343;
  TeamFinder::Details details;
  // Each round waits for the connection before it asks. An answer with neither a team nor isGone
  // counts as a failure and is tried again after a second; a team goes on with a wait of 0.
  while (!details.team && !details.isGone) {
    co_await engine::Until(&IsTeamConnected);
    details = co_await TeamFinder::GetUnionInfo(m_data.clanId);
    co_await engine::RealSeconds(details.team ? 0 : 1);
  }
  if (details.isGone) {
    TellTeamPlayer(kGoneText);
    co_return Destroy();
  }
  m_Team = *details.team;
  // The team is drawn before its members are loaded, so the player can already read about it and
  // join.
  Render();
  analytics::Parameters facts = TeamFacts(m_Team);
  facts.insert(facts.begin(),
               {{"page_from", m_data.from},
                {"namestate", TeamManager::Instance().CheckUserHaveName() ? "True" : "False"}});
  facts.push_back({"team_type", m_Team.open == M3UnionItem::Open ? "open" : "close"});
  analytics::Report("Team_OtherInfo_Show", facts);
  std::optional<std::vector<M3UnionMember>> members;
  // Only a missing value means failure and leads to another try; an empty list is an answer, too,
  // and ends the loop.
  while (!members) {
    co_await engine::Until(&IsTeamConnected);
    members = co_await TeamFinder::GetMemberList(m_data.clanId);
    co_await engine::RealSeconds(members ? 0 : 1);
  }
  m_members = std::move(*members);
  ShowMembers();
}

// The members are asked anew more often than their team is.
static int LivesSentThisWeek(const M3UnionItem& team, const std::vector<M3UnionMember>& members) {
  int sent = 0;
  for (const M3UnionMember& member : members) sent += member.help_number;
  // The larger number wins, as either may be behind: members with 3, 4 and 5 make 12 against a
  // team's 10, so 12 is shown. While no members are loaded the sum is 0, and the team's own number
  // stands.
  return std::max(sent, team.help_number_weekly);
}

void UICtrlLeaderboardTeamInfo::Render() {
  constexpr int kOpenText = 21032, kClosedText = 20834;
  ShowTeamBadge(uiview->BadgeIcon_img, m_Team.icon);
  uiview->TeamName_txt->SetString(m_Team.clan_name);
  uiview->Descript_txt->SetString(WordFilter::Replace(m_Team.intro));
  uiview->MemberCount_txt->SetString(std::to_string(m_Team.members) + "/" + std::to_string(m_Team.num));
  uiview->TeamScoreCount_txt->SetString(core::Utility::Number2Thousand(m_Team.score));
  uiview->WeeklyHelpCount_txt->SetString(std::to_string(LivesSentThisWeek(m_Team, m_members)));
  // A team can't be entered before teams are unlocked, so a lower demand is raised to that level:
  // a team that asks for 5 shows 20 if teams open at 20.
  uiview->RequireLevel_txt->SetString(std::to_string(std::max(m_Team.level, TeamOpenLevel())));
  uiview->TeamType_txt->SetString(m_Team.open == M3UnionItem::Closed ? kClosedText : kOpenText);
  uiview->JoinBtn.SetActive(!IsSelf());
  uiview->Leave_btn.SetActive(IsSelf());
  uiview->Edit_btn.SetActive(IsSelf() && M3UnionInfo::Instance().IsInCharge());
  // A member who is not in charge has no use for the bar, and the list gets its room.
  ShowBar(!IsSelf() || M3UnionInfo::Instance().IsInCharge());
}

void UICtrlLeaderboardTeamInfo::ShowBar(bool isShown) {
  uiview->Bar.SetActive(isShown);
  engine::RectTransform& list = *engine::RectTransform::Of(uiview->Scroll_slider->GetNode());
  const float height = engine::RectTransform::Of(*uiview->Bar)->Size().y;
  // Moves only the lower edge of the list: with a bar 120 high it ends 120 higher, without one it
  // goes down to 0. The left edge keeps its offset.
  list.SetOffsetMin({list.OffsetMin().x, isShown ? height : 0});
}

void UICtrlLeaderboardTeamInfo::ShowMembers() {
  uiview->Buffering_obj.SetActive(m_members.empty());
  uiview->Scroll_slider->ShowAnew(int(m_members.size()));
}

}  // namespace social
