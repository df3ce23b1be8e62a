/*
 * Opens a menu beside a member's row and carries out what the player picks there. OpenFor packs
 * the member and the row's rectangle into the window's data, and OnShow leaves only the buttons
 * that TeamMembers grants. A change of job or a removal first closes the menu through Answer and
 * then asks for confirmation; TeamMembers is called only after a yes.
 */
#include "social/teams/info/UICtrlTeamPopGrayDialog.h"

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "social/teams/TeamReports.h"
#include "social/WordFilter.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace social {
namespace {

// About this member; his name is drawn as it is.
void Ask(int title, int question, const std::string& name, std::function<void()> yes) {
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = title,
       .ContentStr = engine::FormatText(config::GameTable::GetStr(question), WordFilter::WithoutMarkup(name)),
       .YesAction = std::move(yes)});
}

}  // namespace

void UICtrlTeamPopGrayDialog::OpenFor(const M3UnionMember& member, const engine::Node& row) {
  analytics::Report("Team_MemberInfo_Click");
  TeamMemberMenuData data;
  data.AttachRect = engine::RectTransform::Of(row);
  // The member is copied, since the caller's reference points into a list that may be refilled
  // while the menu is open.
  data.member = member;
  OpenUI(std::move(data));
}

void UICtrlTeamPopGrayDialog::RegisterEvent() {
  AddUIClickEvent(uiview->PromoteBtn, [this] { AskToChangeJob(TeamJob::CoLeader); });
  AddUIClickEvent(uiview->DePromoteBtn, [this] { AskToChangeJob(TeamJob::Member); });
  AddUIClickEvent(uiview->KickOutBtn, [this] { AskToKickOut(); });
  AddUIClickEvent(uiview->FriendBtn, [this] {
    Answer([mate = m_data.member] { activities::OpenWallOfMate(mate, "team_info"); });
  });
}

void UICtrlTeamPopGrayDialog::OnShow() {
  // The rights cover three of the buttons; the one that leads to the mate's wall is not touched
  // here and depends on no right.
  const TeamMembers::Rights rights = TeamMembers::Instance().RightsOver(m_data.member);
  uiview->PromoteBtn.SetActive(rights.promote);
  uiview->DePromoteBtn.SetActive(rights.demote);
  uiview->KickOutBtn.SetActive(rights.kickOut);
  PlaceAt(m_data);
}

void UICtrlTeamPopGrayDialog::AskToChangeJob(TeamJob job) {
  constexpr int kPromote = 21056, kDemote = 21055, kPromoteText = 21057, kDemoteText = 21058;
  // Only CoLeader counts as a step up; any other job would be asked about and reported as a
  // demotion.
  const bool isUp = job == TeamJob::CoLeader;
  analytics::Report(isUp ? "Team_Promote_Click" : "Team_Demote_Click", {{"member_identity", TeamRoleName()}});
  // The callbacks hold their own copy of the member, because the question is answered after this
  // menu has given its answer. The click is reported before that, the showing of the question
  // within it.
  Answer([member = m_data.member, job, isUp] {
    analytics::Report(isUp ? "Team_Promote_Show" : "Team_Demote_Show", {{"member_identity", TeamRoleName()}});
    Ask(isUp ? kPromote : kDemote, isUp ? kPromoteText : kDemoteText, member.user_name,
        [member, job] { TeamMembers::Instance().ChangeJob(member.user_id, job); });
  });
}

void UICtrlTeamPopGrayDialog::AskToKickOut() {
  constexpr int kTitle = 917344, kText = 21052;
  analytics::Report("Team_KickOut_Click", {{"member_identity", TeamRoleName()}});
  Answer([member = m_data.member] {
    analytics::Report("Team_KickOut_Show", {{"member_identity", TeamRoleName()}});
    Ask(kTitle, kText, member.user_name, [member] { TeamMembers::Instance().DeleteMember(member.user_id); });
  });
}

}  // namespace social
