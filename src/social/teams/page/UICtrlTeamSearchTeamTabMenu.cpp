/*
 * Shows teams to join, in one of two uses: recommended ones alone, or with a search bar above
 * them. Every request goes through Ask, which notes the name and time and replaces a running Load;
 * Load waits for the connection, fills m_teams and shows the list anew. The cells hold no team of
 * their own but look it up in m_teams by index whenever they need it. A search without a result
 * falls back to recommendations.
 */
#include "social/teams/page/UICtrlTeamSearchTeamTabMenu.h"

#include "analytics/Report.h"
#include "core/utils/Objects.h"
#include "engine/loop/Time.h"
#include "home/profile/UICtrlHeadSetting.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/page/TeamDoor.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamFinder.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamMembership.h"
#include "social/teams/TeamReports.h"
#include "social/WordFilter.h"

namespace social {

// ---------------------------------------------------------------- a team

const M3UnionItem* UICtrlTeamListCell::Team() const {
  // The list can be replaced by a shorter one while a cell still has its old index, so each use
  // checks it and copes with null.
  const bool isThere = m_data.teams && Index >= 0 && Index < int(m_data.teams->size());
  return isThere ? &(*m_data.teams)[size_t(Index)] : nullptr;
}

void UICtrlTeamListCell::RegisterEvent() {
  AddUIClickEvent(uiview->JoinBtn, [this] {
    if (const M3UnionItem* team = Team()) EnterTeam(*team, m_data.from);
  });
  AddUIClickEvent(uiview->SelfBtn_btn, [this] {
    const M3UnionItem* team = Team();
    if (!team) return;
    analytics::Parameters facts = TeamFacts(*team);
    // Places are reported from 1 on: the cell with index 0 is 1.
    facts.insert(facts.begin(), {{"page_name", m_data.from}, {"team_range", std::to_string(Index + 1)}});
    analytics::Report("Team_View_Button_Click", facts);
    UICtrlLeaderboardTeamInfo::OpenUI({.clanId = team->clan_id, .from = m_data.from});
  });
}

void UICtrlTeamListCell::OnRefresh() {
  constexpr int kLevelText = 917320;
  const M3UnionItem* team = Team();
  if (!team) return;
  ShowTeamBadge(uiview->Team_img, team->icon);
  uiview->Name_txt->SetString(team->clan_name);
  uiview->Intro_txt->SetString(WordFilter::Replace(team->intro));
  uiview->PlayerCount_txt->SetString(std::to_string(team->members) + "/" + std::to_string(team->num));
  // A level is worth showing only where it asks for more than having teams open at all.
  uiview->Level_txt.SetActive(team->level > TeamOpenLevel());
  uiview->Level_txt->SetStringFormat(kLevelText, team->level);
}

// ---------------------------------------------------------------- the list

void UICtrlTeamSearchTeamTabMenu::RegisterEvent() {
  AddUIClickEvent(uiview->SearchBtn, [this] { Search(); });
  uiview->Search_input->Submitted.Add(ui::On<&UICtrlTeamSearchTeamTabMenu::OnSubmitted>(this));
  AddEvent(event::OnTeamJoinRefused, ui::On<&UICtrlTeamSearchTeamTabMenu::OnTeamJoinRefused>(this));
}

void UICtrlTeamSearchTeamTabMenu::InitCtrl() {
  // The cells get the address of m_teams, so new results must be put into this same vector, as
  // Load does.
  const TeamListData data{&m_teams, m_data.isSearch ? "team_search" : "team_join"};
  uiview->SearchBar.SetActive(m_data.isSearch);
  uiview->Scroll_slider->Init(
      0, [data](engine::Node* root) { return UICtrlTeamListCell::OpenChildUI(root, data); });
}

void UICtrlTeamSearchTeamTabMenu::OnShow() {
  if (m_data.isSearch) analytics::Report("Team_Search_Show", {{"user_status", TeamUserStatus()}});
  Ask("");
}

// The connection may have broken before the answer came, and teams fill up.
void UICtrlTeamSearchTeamTabMenu::LookAgain() {
  constexpr double kOld = 300;  // seconds
  // Only recommendations grow old; what the player has searched for isn't swapped away under him
  // by time alone.
  const bool isOld = m_name.empty() && engine::Time::Real() - m_askedAt > kOld;
  // The text for an empty list doubles as the sign that the last request found nothing.
  if (isOld || uiview->Nothing_txt->GetNode().IsActive()) Ask("");
}

// Its leader may open it at any moment: the next tap goes by what holds then.
void UICtrlTeamSearchTeamTabMenu::OnTeamJoinRefused() { Ask(m_name, true); }

void UICtrlTeamSearchTeamTabMenu::Ask(std::string name, bool isAgain) {
  m_name = name;
  m_askedAt = engine::Time::Real();
  // The earlier load is cancelled before the new token is taken, so that a late answer to an old
  // name isn't wanted any more.
  m_load.Cancel();
  Load(std::move(name), isAgain, m_load.Token()).Start();
}

// As teams write their names, whatever their language.
void UICtrlTeamSearchTeamTabMenu::Search() {
  constexpr int kTooShortText = 21016;
  constexpr size_t kShortest = 3;
  const std::string typed = uiview->Search_input->text;
  std::string name = home::FilterOthersName(typed);
  // Cuts every space at the end: "abc  " becomes "abc". With nothing but spaces, npos + 1 wraps to
  // 0 and the whole name goes, to be refused as too short.
  name.erase(name.find_last_not_of(' ') + 1);
  analytics::Report("Team_Search_Button_Click", {{"user_status", TeamUserStatus()}});
  if (name.size() < kShortest) return TellTeamPlayer(kTooShortText);
  // A search is a tap that expects an answer, so it stops here without a connection, while the
  // requests made by the page itself wait for one in Load.
  if (!CheckTeamConnection()) return;
  Ask(name);
}

engine::Task<> UICtrlTeamSearchTeamTabMenu::Load(std::string name, bool isAgain, engine::CancelToken wanted) {
  uiview->Buffering_obj.SetActive(true);
  uiview->Nothing_txt.SetActive(false);
  // The sign of loading stays on while this waits, however long the connection takes.
  co_await engine::Until(&IsTeamConnected);
  auto teams = name.empty() ? TeamFinder::Recommend(wanted) : TeamFinder::Search(name, wanted);
  m_teams = co_await std::move(teams);
  if (m_teams.empty() && !name.empty()) {  // others may do, too
    constexpr int kNotFoundText = 21084;
    TellTeamPlayer(kNotFoundText);
    // What follows is a recommendation, so it has to count as one: LookAgain may then renew it,
    // and a refused join doesn't repeat the fruitless search.
    m_name.clear();
    m_teams = co_await TeamFinder::Recommend(wanted);
  }
  uiview->Buffering_obj.SetActive(false);
  uiview->Nothing_txt.SetActive(m_teams.empty());
  uiview->Scroll_slider->ShowAnew(int(m_teams.size()));
  // A new request starts at the top; one repeated after a refusal leaves the player where he was.
  if (!isAgain) uiview->Scroll_slider->JumpToIndex(0);
}

}  // namespace social
