/*
 * Decides which face the team page shows: the invitation, the lost connection, the chat, or the
 * tabs for finding and founding a team. Render works it out anew from the player's progress, his
 * team and the connection, and is called upon events, taps and, through Tick, when the connection
 * counts as lost or found. Child windows are opened only when their face is first needed. The
 * unlock popup at the end shares the invitation's state with the page, through User::TeamIsGuide.
 */
#include "social/teams/page/UICtrlTeam.h"

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "home/UICtrlTab.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "player/User.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/TeamDoor.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamFinder.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamTips.h"
#include "ui/popups/AutoPopUIManager.h"

namespace social {

using core::EventDispatcher;
using player::User;
using ui::On;

namespace {

// The popup sets Announced as it shows, and a tap on join, there or on the page, sets Accepted.
// Only Accepted lets a player without a team past the invitation.
enum GuideStep { NotAnnounced, Announced, Accepted };  // User::TeamIsGuide

void Accept() { User::Instance().TeamIsGuide = Accepted; }
bool IsAccepted() {
  // Being in a team counts as acceptance, even below the level at which teams open; such a player
  // goes straight to his chat.
  return M3UnionInfo::Instance().HasUnion() || (IsTeamUnlocked() && User::Instance().TeamIsGuide == Accepted);
}

}  // namespace

void UICtrlTeam::RegisterEvent() {
  AddUIClickEvent(uiview->TeamInvitedJoinBtn_obj, [this] {
    analytics::Report("Team_Guide_Unlock_Join_Click");
    AcceptInvitation();
  });
  AddUIClickEvent(uiview->TeamInfo_chat_obj, [] {
    analytics::Report("Team_MemberInfo_Button_Click");
    UICtrlLeaderboardTeamInfo::OpenUI(
        {.clanId = M3UnionInfo::Instance().GetSelfUnionID(), .from = "team_page"});
  });
  AddUIClickEvent(uiview->RetryBtn, [this] {
    // Set before Render, which then shows the sign of trying in place of the retry button.
    m_isTrying = true;
    net::GameServer::ConnectNow();
    Render();
  });
  uiview->Tabs->OnTabChanged.Add(On<&UICtrlTeam::ShowTab>(this));
  AddEvent(event::OnRefreshSelfUnion, On<&UICtrlTeam::Render>(this));
  AddEvent(net::event::OnConnectedGameServer, On<&UICtrlTeam::OnConnected>(this));
}

void UICtrlTeam::OnShow() { Render(); }

void UICtrlTeam::PureShow() {
  // In view isn't yet here: the chat may be visible while the page slides in, but Enter waits for
  // OnJump2Page.
  m_isInView = true;
  TabPage::PureShow();
}

void UICtrlTeam::Close() {
  m_isInView = false;
  // The chat hears of it before the base closes the page.
  if (m_chat) m_chat->SetInView(false);
  UICtrlBase::Close();
}

void UICtrlTeam::OnLeavePage() {
  m_isHere = false;
  if (m_chat) m_chat->Leave();
}

void UICtrlTeam::OnJump2Page() {
  TeamTips::Instance().ClearDeferredToast();
  ReportFace();
  // Both flags have to be set before Render, since it offers teams and enters the chat only for a
  // player who is here.
  m_isHere = m_isInView = true;
  Render();
}

void UICtrlTeam::ReportFace() const {
  // Asks in the same order as Render chooses its faces, so that what is reported is what is seen.
  // Keep the two in step when a face is added.
  const M3UnionInfo& info = M3UnionInfo::Instance();
  if (!info.HasUnion() && !IsTeamUnlocked()) return analytics::Report("Team_Lock_Show");
  if (!IsAccepted()) return analytics::Report("Team_UnLock_Show", {{"page_from", "active"}});
  if (IsLost())
    return analytics::Report("Team_NoConnect_Show", {{"page_from", info.HasUnion() ? "Chat" : "Join"}});
  if (!info.HasUnion()) return analytics::Report("Team_Join_Show", {{"team_join_page_from", "active"}});
  analytics::Report("Team_Chat_Show", {{"team_online_numbers", std::to_string(info.team->online_num)},
                                       {"team_numbers", std::to_string(info.team->members)}});
}

void UICtrlTeam::ScreenAdapter(const home::PageRoom& room) {
  uiview->Column->SetOffsetMax({uiview->Column->OffsetMax().x, -room.topDistance});
}

// ---------------------------------------------------------------- the faces

// It may come back at any moment: a short gap isn't worth a word.
bool UICtrlTeam::IsLost() {
  // A gap of 6 seconds leaves the page as it is; from 7 on it counts as lost.
  constexpr double kPatience = 7;  // seconds
  return net::GameServer::AwayFor() >= kPatience;
}

void UICtrlTeam::Tick() {
  // Time alone can turn the connection into a lost one, without an event, so it is compared at
  // each tick. Drawing happens only when the answer differs from what is shown.
  if (m_isLost != IsLost()) Render();
}

void UICtrlTeam::Render() {
  constexpr int kLockedText = 20988, kInvitationText = 917330;
  const bool isOpen = IsTeamUnlocked(), isAccepted = IsAccepted();
  m_isLost = IsLost();
  // Trying ends by itself once the connection is no longer lost, so the next loss starts with the
  // retry button again.
  m_isTrying &= m_isLost;
  // A lost connection matters only after acceptance; before that the invitation stays, whatever
  // the connection does. That way just one of the four roots is active.
  const bool isLost = isAccepted && m_isLost, hasTeam = M3UnionInfo::Instance().HasUnion();
  uiview->InvitedRoot_obj.SetActive(!isAccepted);
  uiview->Lock.SetActive(!isOpen);
  uiview->TeamInvitedJoinBtn_obj.SetActive(isOpen);
  if (isOpen) {
    uiview->TeamInvitedDes_txt->SetString(kInvitationText);
  } else {
    uiview->TeamInvitedDes_txt->SetStringFormat(kLockedText, TeamOpenLevel());
  }
  // Asked for only while the player looks and nothing has been found yet. Render may come again
  // before the answer, so the earlier request is cancelled and a single one remains wanted.
  if (isOpen && !isAccepted && m_isHere && m_offered.empty()) {
    m_offer.Cancel();
    OfferTeams(m_offer.Token()).Start();
  }
  uiview->ConnectLost_obj.SetActive(isLost);
  uiview->RetryBtn.SetActive(!m_isTrying);
  uiview->Trying.SetActive(m_isTrying);
  uiview->HasTeam_obj.SetActive(isAccepted && !isLost && hasTeam);
  uiview->NoTeam_obj.SetActive(isAccepted && !isLost && !hasTeam);
  if (!isAccepted || isLost) return;
  // The index can be negative while no tab is chosen; 0 then opens the tab for joining.
  if (!hasTeam) return ShowTab(std::max(0, uiview->Tabs->CurrentTabIndex()));
  ShowHeader();
  // The window must be attached before it can be told anything; on later calls this does nothing
  // and the same chat is entered again.
  Attach(m_chat, uiview->ChatRoot.Get());
  if (m_chat) m_chat->SetInView(m_isInView);  // a team may be joined while another page is shown
  if (m_isHere && m_chat) m_chat->Enter();
}

void UICtrlTeam::ShowHeader() {
  constexpr int kMembersText = 917331;
  const M3UnionItem& team = *M3UnionInfo::Instance().team;
  ShowTeamBadge(uiview->TeamBadgeIcon_chat_img, team.icon);
  uiview->TeamName_chat_txt->SetString(team.clan_name);
  // The player reading this is online himself, so a count of 0 is shown as 1.
  uiview->TeamMember_txt->SetStringFormat(kMembersText, team.members, team.num, std::max(1, team.online_num));
}

template <class T>
void UICtrlTeam::Attach(engine::Ref<T>& window, engine::Node* root, typename T::Data data) {
  // A window that still lives is kept, and with it its lists and what was typed. Once it is gone
  // its Ref is empty, and the next call opens another.
  if (window || !root) return;
  window = T::OpenChildUI(root, data);
  home::UICtrlTab::TakeListsOf(*root);
}

void UICtrlTeam::ShowTab(int tab) {
  enum { Join, Search, Create };
  uiview->JoinRoot.SetActive(tab == Join);
  uiview->SearchRoot.SetActive(tab == Search);
  uiview->CreateRoot.SetActive(tab == Create);
  if (tab == Join) Attach(m_join, uiview->JoinRoot.Get());
  if (tab == Search) Attach(m_search, uiview->SearchRoot.Get(), {.isSearch = true});
  if (tab == Create) Attach(m_create, uiview->CreateRoot.Get());
  // Both lists are asked, not just the one in front; each decides for itself whether it needs new
  // teams. One that was not opened yet is skipped.
  for (const auto& teams : {m_join, m_search}) {
    if (teams) teams->LookAgain();
  }
}

// ---------------------------------------------------------------- the invitation

void UICtrlTeam::AcceptInvitation() {
  analytics::Report("Team_Join_Click", {{"page_from", "active"}});
  Accept();
  Render();
}

engine::Task<> UICtrlTeam::OfferTeams(engine::CancelToken wanted) {
  constexpr size_t kMost = 3;
  // OnConnected calls Render, and as m_offered is still empty, that starts this task again.
  if (!IsTeamConnected()) co_return;  // it is called again with the connection
  m_offered = co_await TeamFinder::Recommend(wanted);
  if (m_offered.size() > kMost) m_offered.resize(kMost);
  ShowOffered();
}

void UICtrlTeam::ShowOffered() {
  constexpr int kJoinText = 917563, kMoreText = 917566;
  // The label and the pictures follow the same test: with no team found, the plain invitation
  // stays as it was.
  uiview->JoinLabel->SetString(m_offered.empty() ? kJoinText : kMoreText);
  uiview->Badges.SetActive(m_offered.empty());
  uiview->Friends.SetActive(m_offered.empty());
  uiview->OfferedTeams.SetActive(!m_offered.empty());
  uiview->OfferedTeams->CreateCells(int(m_offered.size()), [this](int i, engine::Node& cell) {
    auto* offered = cell.Get<OfferedTeam>();
    offered->Refresh(m_offered[size_t(i)]);
    // The tap keeps its own copy of the team, since m_offered can be replaced while the cell is
    // shown. Accepting comes first, so the page has left the invitation even if the team can't be
    // entered.
    AddUIClickEvent(offered->JoinBtn, [this, team = m_offered[size_t(i)]] {
      AcceptInvitation();
      EnterTeam(team, "team_join");
    });
  });
}

void OfferedTeam::Refresh(const M3UnionItem& team) {
  ShowTeamBadge(Badge, team.icon);
  Name->SetString(team.clan_name);
  Members->SetString(engine::Format("{}/{}", team.members, team.num));
}

void UICtrlTeamUnlock::OfferWhenDue() {
  // Put before the player just once: after the popup has shown, the step is no longer
  // NotAnnounced. A team or an earlier acceptance makes it pointless too.
  if (!IsTeamUnlocked() || IsAccepted() || User::Instance().TeamIsGuide != NotAnnounced || !IsTeamConnected())
    return;
  auto page = ui::AutoPopUIManager::CreateConfig<UICtrlTeamUnlock>(ui::UIPopDefinitionEnum::POP_TEAM_UNLOCK);
  // Given as a function so that it goes by the state at the time it is asked; the player may have
  // accepted on the page in between.
  page.Condition = [] { return !IsAccepted(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

void UICtrlTeamUnlock::RegisterEvent() {
  AddUIClickEvent(uiview->JoinBtn_btn, [this] {
    analytics::Report("Team_Unlock_Popup_Join_Click");
    Answer([] {
      // Accept before the change of page, so that the team page finds the invitation already
      // accepted when it is drawn.
      Accept();
      EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
    });
  });
}

void UICtrlTeamUnlock::OnClickClose() {
  analytics::Report("Team_Unlock_Popup_Close_Click");
  Destroy();
}

void UICtrlTeamUnlock::OnShow() {
  analytics::Report("Team_Unlock_Popup_Show");
  // Set when it is really seen, not when it is queued: a popup that didn't get its turn can be
  // offered again.
  User::Instance().TeamIsGuide = Announced;
}

}  // namespace social
