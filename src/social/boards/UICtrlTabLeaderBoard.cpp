/*
 * Shows the page of the leaderboards: players, teams, friends and one tab for each event board.
 * The tabs hold the state: Shown turns them into a LeaderboardType, which picks the list and its
 * entry in m_rows, while event tabs go to ShowEvent and a list of their own. OnShow and Refresh
 * draw the page; only after OnJump2Page has set m_isHere does it also ask the server and report
 * itself. Answers and changes among the friends come back as events and end in ShowRows. The cells
 * read m_rows through a pointer, so these rows stay as they are while a list still climbs.
 */
#include "social/boards/UICtrlTabLeaderBoard.h"

#include <algorithm>

#include "account/LoginReports.h"
#include "account/SaveProgress.h"
#include "account/ThirdPartyLoginManager.h"
#include "activities/achievements/UICtrlAchievementInfo.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/loop/Time.h"
#include "home/UICtrlTab.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "player/User.h"
#include "social/friends/FriendMgr.h"
#include "social/friends/UICtrlFriendMenu.h"
#include "social/friends/UICtrlFriendsSearch.h"
#include "social/OwnUserId.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamIcons.h"

namespace social {

using enum LeaderboardType;

constexpr int kNoTeamText = 917560;

// The numbers are places in TabGroupCtrl: with kEvents at 3, tab 4 is the event board 1.
enum Tab { kPlayers, kTeams, kFriends, kEvents };  // from there on one for each of EventBoards

static LeaderBoardManager& Boards() { return LeaderBoardManager::Instance(); }

static int OwnIndex(LeaderboardType type) {  // below 0: not on it, now
  if (type != enFriend) return Boards().OwnRank(type) - 1;
  const auto& friends = Friends().GetFriendList();
  // The friends aren't a board that LeaderBoardManager fills, so his place in their list counts.
  const auto own = std::ranges::find(friends, OwnUserId(), &PlayerLeaderboardCellData::user_id);
  return own == friends.end() ? -1 : int(own - friends.begin());
}
static BoardRows RowsOf(LeaderboardType type) {
  if (IsOfTeams(type)) return {.players = {}, .teams = Boards().TeamsOf(type), .own = OwnIndex(type)};
  // Without friends the list counts as empty, even if he stands in it himself; ShowRows then shows
  // EmptyFriend_obj.
  const bool isAlone = type == enFriend && Friends().GetFriendCount() == 0;
  if (isAlone) return {};
  return {.players = type == enFriend ? Friends().GetFriendList() : Boards().PlayersOf(type),
          .teams = {},
          .own = OwnIndex(type)};
}

template <class Rows>
static auto RowAt(const Rows& rows, int index) {
  // Cells keep their index while newer rows may be fewer, so an index beyond them gives null and
  // callers must test it.
  return index >= 0 && index < int(rows.size()) ? &rows[size_t(index)] : nullptr;
}

static engine::Task<> SignIn() {
  using account::SignInEnd;
  constexpr auto kService = account::LoginChannelType::facebook;
  account::TrackLoginClick(kService, "friends");
  const SignInEnd end = co_await account::ThirdPartyLoginManager::Instance().SignIn(
      kService, account::LoginClickPage::Leaderboard);
  const bool isDone = end == SignInEnd::Linked || end == SignInEnd::Kept || end == SignInEnd::Switched;
  if (end != SignInEnd::Busy)
    analytics::Report("Friends_Facebook_Connect", {{"connect_result", isDone ? "success" : "fail"}});
}

// ---------------------------------------------------------------- rows

const PlayerLeaderboardCellData* UICtrlLeaderBoardPlayersCell::Player() const {
  return RowAt(m_data.rows->players, Index);
}

void UICtrlLeaderBoardPlayersCell::RegisterEvent() {
  AddUIClickEvent(uiview->ResponseArea_btn, [this] {
    // Looked up at the click, not when the handler is made: the rows may have been exchanged
    // since.
    const PlayerLeaderboardCellData* player = Player();
    if (!player || LeadsToItsEntry()) return;
    // The menu is only for friends in the friends' list; in the other lists even a friend's row
    // opens his wall.
    if (Friends().IsFriend(player->user_id) && m_data.type == enFriend)
      return UICtrlFriendMenu::OpenFor(*player, uiview->ResponseArea_btn->GetNode());
    activities::OpenWallOf(*player, "view_leaderboard");
  });
}

void UICtrlLeaderBoardPlayersCell::RefreshWithOldIndex(int oldIndex) {
  // Shows the place of the old index instead of player->rank: 11 gives 12. The team's name and the
  // number stay as OnRefresh set them.
  if (const auto* player = Player()) uiview->Row->Show(*player, oldIndex + 1);
}

void UICtrlLeaderBoardPlayersCell::OnRefresh() {
  const PlayerLeaderboardCellData* player = Player();
  if (!player) return;
  uiview->Row->Show(*player, player->rank);
  uiview->Row->Says(player->clan_name);
  // The same sum by which LeaderBoardManager sorts the players after a won level.
  uiview->Row->Number_txt->SetString(std::to_string(player->main_level + player->infinite_badge));
}

const TeamsLeaderboardCellData* UICtrlLeaderBoardTeamsCell::Team() const {
  return RowAt(m_data.rows->teams, Index);
}

void UICtrlLeaderBoardTeamsCell::RegisterEvent() {
  AddUIClickEvent(uiview->ResponseArea_btn, [this] {
    const TeamsLeaderboardCellData* team = Team();
    if (team && !team->clan_id.empty() && !LeadsToItsEntry())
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
  uiview->Gold.SetActive(!isOwn);
  uiview->Rank_img.SetActive(team->rank <= 3);
  uiview->Rank_txt.SetActive(team->rank > 3);
  if (team->rank <= 3)
    core::Utils::SetSprite(uiview->Rank_img, ui::GUIInfiniteScrollView::GetRankIcon(team->rank));
  uiview->Rank_txt->SetString(std::to_string(team->rank));
  ShowTeamBadge(uiview->Badge_img, team->icon);
  uiview->TeamName_txt->SetString(team->clan_name);
  // More members than there is room for are shown as full: 53 gives "50/50".
  uiview->MembersProgress_txt->SetString(std::to_string(std::min(team->members, kRoom)) + "/" +
                                         std::to_string(kRoom));
  uiview->Level_txt->SetString(core::Utility::Number2Thousand(team->score));
}

// ---------------------------------------------------------------- the page

void UICtrlTabLeaderBoard::RegisterEvent() {
  // All three groups share OnTab, since what is shown depends on them together.
  for (ui::TabGroupController* tabs :
       {uiview->TabGroupCtrl.Get(), uiview->SwitchMono.Get(), uiview->FriendSwitch.Get()})
    tabs->OnTabChanged.Add(engine::On<&UICtrlTabLeaderBoard::OnTab>(this));
  AddEvent(event::OnLeaderboardSeverDataReady, engine::On<&UICtrlTabLeaderBoard::OnAnswer>(this));
  AddEvent(event::OnShowEventBoard, engine::On<&UICtrlTabLeaderBoard::TrySwitchToTab>(this));
  AddEvent(event::OnFriendListChanged, engine::On<&UICtrlTabLeaderBoard::OnFriends>(this));
  AddEvent(event::OnFriendAddRequestChanged, engine::On<&UICtrlTabLeaderBoard::ShowFriendSigns>(this));
  AddEvent(account::event::OnUpdateChannelLoginState, engine::On<&UICtrlTabLeaderBoard::ShowSignIn>(this));
  AddUIClickEvent(uiview->FindFriendsBtn, [this] { uiview->FriendSwitch->SwitchTab(1); });
  AddUIClickEvent(uiview->SignInBtn, [] { SignIn().Start(); });
}

// Below the list, which makes room for it.
void UICtrlTabLeaderBoard::ShowSignIn() {
  constexpr float kHeight = 170;
  const bool isOffered = Shown() == enFriend && !IsOnEvent() && !IsFindingFriends() &&
                         account::SaveProgress::IsPossible() &&
                         !account::ThirdPartyLoginManager::Instance().IsFacebookLoggedIn();
  engine::RectTransform& list = *engine::RectTransform::Of(uiview->Lists[size_t(enFriend)]->GetNode());
  uiview->SignInBar.SetActive(isOffered);
  // Set back to 0 when the bar goes; ShowRows leaves this edge of the friends' list alone.
  list.SetOffsetMin({list.OffsetMin().x, isOffered ? kHeight : 0});
}

// The row of the friends comes first: the others hide it, and hidden tabs don't get their places.
void UICtrlTabLeaderBoard::InitCtrl() {
  uiview->FriendSwitch->InitializeTabs();
  // Asked for each tab by its number; the first three are always there, an event only while it is
  // open.
  uiview->TabGroupCtrl->IsTabVisible = [](int tab) {
    return tab < kEvents || EventBoards::All()[tab - kEvents].IsOpen();
  };
  uiview->TabGroupCtrl->InitializeTabs();
  uiview->SwitchMono->InitializeTabs();
}

void UICtrlTabLeaderBoard::ScreenAdapter(const home::PageRoom& room) {
  uiview->Column->SetOffsetMax({uiview->Column->OffsetMax().x, -room.topDistance});
}

void UICtrlTabLeaderBoard::OnShow() {
  if (m_friendsSearch) m_friendsSearch->Leave();
  // The event tabs come first, for an ended event changes the tab that Refresh draws. A wanted
  // event comes last, when the page can place its tabs.
  ShowEventTabs();
  Refresh();
  ShowWantedEvent();
}

// An event may have begun or ended since the page was last seen.
void UICtrlTabLeaderBoard::ShowEventTabs() {
  bool hasChanged = false;
  for (int i = 0; i < EventBoards::Count(); ++i) {
    const bool isOpen = EventBoards::All()[i].IsOpen();
    engine::Node& tab = uiview->TabGroupCtrl->GetTabItem(kEvents + i)->GetNode();
    hasChanged |= tab.IsActive() != isOpen;
    tab.SetActive(isOpen);
  }
  // Tick comes by each second, so unchanged tabs are left alone.
  if (!hasChanged) return;
  const int shown = uiview->TabGroupCtrl->CurrentTabIndex();
  // An event that ended while it was shown leads back to the players; otherwise the same tab is
  // chosen again.
  const bool isGone = IsOnEvent() && !EventBoards::All()[shown - kEvents].IsOpen();
  uiview->TabGroupCtrl->SetTabVisibleAndSwitchTab(isGone ? int(kPlayers) : shown, true);
}

// The one to which a guide has led goes before those with news; -1: there is none.
static int EventToShow() {
  int withNews = -1;
  // Runs backwards so that the first event with news is the one left: with news at 0 and 1 it
  // gives 0. A guide ends the search at once.
  for (int i = EventBoards::Count() - 1; i >= 0; --i) {
    const EventBoard& event = EventBoards::All()[i];
    if (!event.IsOpen()) continue;
    if (event.NeedsGuide()) return i;
    if (event.HasNews()) withNews = i;
  }
  return withNews;
}

// A page out of view can't place its tabs.
void UICtrlTabLeaderBoard::TrySwitchToTab(EventTab event) {
  // Kept until OnShow if the page is out of view; a later wish replaces it.
  m_wantedEvent = event;
  if (IsActive()) ShowWantedEvent();
}

void UICtrlTabLeaderBoard::ShowWantedEvent() {
  // EventTab::Count stands for no wish. The wish is taken even if the event is closed, so that it
  // can't turn the page later.
  const int event = int(std::exchange(m_wantedEvent, EventTab::Count));
  if (event < EventBoards::Count() && EventBoards::All()[event].IsOpen())
    uiview->TabGroupCtrl->SwitchTab(kEvents + event);
}

// What the event's board has to tell is seen first, and then who has asked to be a friend.
void UICtrlTabLeaderBoard::OnJump2Page() {
  if (const int event = EventToShow(); event >= 0) uiview->TabGroupCtrl->SwitchTab(kEvents + event);
  if (Shown() == enFriend && Friends().HasNewAddRequest()) uiview->FriendSwitch->SwitchTab(1);
  m_isHere = true;  // each board reports itself from now on, as he turns to it, and asks for news
  // For an event tab Shown would name a board of players, whose rows mustn't be asked for or
  // reported.
  if (IsOnEvent()) return;
  AskForRows();
  ShowRows(Shown());  // or that they are on their way
  if (IsFindingFriends()) Friends().ClearNewAddRequest();
  Report(Shown());
  Climb(Shown());
}

void UICtrlTabLeaderBoard::OnLeavePage() { m_isHere = false; }

LeaderboardType UICtrlTabLeaderBoard::Shown() const {
  const int who = uiview->TabGroupCtrl->CurrentTabIndex();
  const bool isLocal = uiview->SwitchMono->CurrentTabIndex() == 1;
  if (who == kFriends) return enFriend;
  // An event tab falls through to the players too, so IsOnEvent must be asked where this matters.
  return who == kTeams ? (isLocal ? enTeamsLocal : enTeamsGlobal)
                       : (isLocal ? enPlayerLocal : enPlayerGlobal);
}

bool UICtrlTabLeaderBoard::IsOnEvent() const { return uiview->TabGroupCtrl->CurrentTabIndex() >= kEvents; }

bool UICtrlTabLeaderBoard::IsFindingFriends() const {
  return Shown() == enFriend && uiview->FriendSwitch->CurrentTabIndex() == 1;
}

// The phone may only now be online.
void UICtrlTabLeaderBoard::Tick() {
  constexpr float kBetween = 1;
  // Rows that came during the climb were held back by ShowRows and are taken as soon as it ends.
  if (m_areRowsOld && !uiview->Lists[size_t(Shown())]->IsClimbing()) ShowRows(Shown());
  // The rest runs once a second, or right after Refresh, which sets m_toRetry to 0.
  if ((m_toRetry -= engine::Time::StepLength()) > 0) return;
  m_toRetry = kBetween;
  if (!ui::GUIManager::Instance().IsWindowOpen()) ShowEventTabs();
  const double season = IsOnEvent() || Shown() == enFriend ? 0 : Boards().SeasonRemainTime();
  uiview->SeasonTime_txt.SetActive(season > 0);
  uiview->SeasonTime_txt->SetString(core::TimeUtils::GetFormatCountDownStr(season));
  // An empty board is tried again each second; TryRequestData itself keeps to the longer waits and
  // refuses while offline.
  const bool isMissing = m_isHere && uiview->Nobody_obj->IsActive();
  if (isMissing && Boards().TryRequestData(Shown())) ShowRows(Shown());
}

void UICtrlTabLeaderBoard::OnAnswer(LeaderboardType type) {
  if (type == Shown()) ShowRows(type);
}

void UICtrlTabLeaderBoard::OnFriends() {
  if (Shown() == enFriend) ShowRows(enFriend);
}

// He sees at once who asks while he looks at that list.
void UICtrlTabLeaderBoard::ShowFriendSigns() {
  // Cleared before the signs are set, so that they don't light up for what he is looking at.
  if (m_isHere && IsFindingFriends()) Friends().ClearNewAddRequest();
  const bool hasNew = Friends().HasNewAddRequest();
  uiview->FriendRedPointObj.SetActive(hasNew);
  uiview->AddRedPointObj.SetActive(hasNew);
}

void UICtrlTabLeaderBoard::Refresh() {
  const int tab = uiview->TabGroupCtrl->CurrentTabIndex();
  for (size_t i = 0; i < uiview->EventBoards.size(); ++i)
    uiview->EventBoards[i]->GetNode().SetActive(tab == kEvents + int(i));
  const bool isFinding = IsFindingFriends();
  if (!isFinding && m_friendsSearch) m_friendsSearch->Leave();
  if (IsOnEvent()) return ShowEvent();
  const LeaderboardType type = Shown();
  uiview->SwitchMono->GetNode().SetActive(type != enFriend);
  uiview->FriendSwitch->GetNode().SetActive(type == enFriend);
  uiview->FriendsSearch.SetActive(isFinding);
  for (size_t i = 0; i < uiview->Lists.size(); ++i)
    uiview->Lists[i]->GetNode().SetActive(i == size_t(type) && !isFinding);
  constexpr int kNearbyText = 953012;
  const std::string known = Boards().RegionOf(type);
  const std::string region = known == "Local" ? config::GameTable::GetStr(kNearbyText) : known;
  uiview->Local_txt->SetString(region);
  uiview->LocalSelected_txt->SetString(region);
  // Tick then brings the season's time up to date at its next step, not a second later.
  m_toRetry = 0;
  // Opened when first needed and kept from then on; later visits only show its node.
  if (isFinding && !m_friendsSearch) {
    m_friendsSearch = UICtrlFriendsSearch::OpenChildUI(uiview->FriendsSearch.Get());
    home::UICtrlTab::TakeListsOf(*uiview->FriendsSearch);
  }
  ShowFriendSigns();
  ShowSignIn();
  // Before ShowRows, so that an empty board shows the wait symbol instead of Nobody_obj.
  if (m_isHere) AskForRows();
  ShowRows(type, true);
  if (m_isHere) Report(type);
}

void UICtrlTabLeaderBoard::AskForRows() {
  const LeaderboardType type = Shown();
  type == enFriend ? Friends().AskAnew() : void(Boards().TryRequestData(type));
}

void UICtrlTabLeaderBoard::ShowEvent() {
  ShowSignIn();
  for (engine::Node* other : {&uiview->SwitchMono->GetNode(), &uiview->FriendSwitch->GetNode(),
                              uiview->FriendsSearch.Get(), uiview->WaitSymbol_obj.Get(),
                              uiview->Nobody_obj.Get(), uiview->EmptyFriend_obj.Get(), uiview->Own.Get()})
    other->SetActive(false);
  for (const auto& list : uiview->Lists) list->GetNode().SetActive(false);
  const int event = uiview->TabGroupCtrl->CurrentTabIndex() - kEvents;
  engine::Ref<ui::IUICtrlBase>& board = m_eventBoards[size_t(event)];
  // Each event's list is opened once and then only shown again.
  if (board) return board->Show();
  engine::Node& place = uiview->EventBoards[size_t(event)]->GetNode();
  // Open isn't tested for null: a registration whose IsOpen can be true must bring it.
  board = EventBoards::All()[event].Open(&place);
  home::UICtrlTab::TakeListsOf(place);
}

void UICtrlTabLeaderBoard::Report(LeaderboardType type) const {
  // Not on the board is reported as 0: an index of -2 gives -1, which is raised. Index 4 is
  // reported as 5.
  const std::string rank = std::to_string(std::max(0, OwnIndex(type) + 1));
  const std::string season = std::to_string(Boards().SeasonNumber());
  const std::string seasons = std::to_string(player::User::Instance().LeaderboardPersonalRoundIntLst->size());
  if (type == enFriend) {
    const std::string friends = std::to_string(Friends().GetFriendCount());
    // The search reports itself instead of the list, so only one of the two counts as shown.
    if (!IsFindingFriends()) {
      analytics::Report("Leaderboard_Friends_Show",
                        {{"user_rank", rank}, {"rank_loop", season}, {"personal_rank_loop", seasons}});
      return analytics::Report("Friends_List_Show", {{"friends_count", friends}});
    }
    return analytics::Report(
        "Friends_Add_Show", {{"friends_count", friends},
                             {"friends_request_count", std::to_string(Friends().GetAddRequestList().size())},
                             {"friends_suggest_count", std::to_string(Friends().GetRecommendList().size())}});
  }
  const bool isOfWorld = type == enPlayerGlobal || type == enTeamsGlobal;
  analytics::Report(IsOfTeams(type) ? "Leaderboard_Teams_Show" : "Leaderboard_Players_Show",
                    {{IsOfTeams(type) ? "user_team_rank" : "user_rank", rank},
                     {"area_tab", isOfWorld ? std::string("world") : Boards().RegionOf(type)},
                     {"rank_loop", season},
                     {"personal_rank_loop", seasons}});
}

// The board is too short for him: his place is beyond all that are listed.
void UICtrlTabLeaderBoard::ShowOwnRow(bool isShown, int listed) {
  uiview->Own.SetActive(isShown);
  if (!isShown) return;
  const std::string team = M3UnionInfo::Instance().team->clan_name;
  uiview->OwnRow->Show({.user_id = OwnUserId()}, 0);
  // The number of listed rows stands for his unknown rank: 1000 rows give "1000+". With none there
  // is no rank.
  uiview->OwnRow->Rank_txt.SetActive(listed > 0);
  uiview->OwnRow->Rank_txt->SetString(std::to_string(listed) + "+");
  uiview->OwnRow->Says(team.empty() ? config::GameTable::GetStr(kNoTeamText) : team);
  const level::InfiniteLevelsManager& endless = level::InfiniteLevelsManager::Instance();
  // Added to MaxLevel as in the listed rows, but only while the endless levels are open.
  const int cups = endless.IsOpen() ? endless.Self().current_badge : 0;
  uiview->OwnRow->Number_txt->SetString(std::to_string(player::User::Instance().MaxLevel + cups));
}

// Rows that are there stay in sight while the server is asked for newer ones, and whoever scrolls through them stays where
// he is. His own row he doesn't lose from sight.
void UICtrlTabLeaderBoard::ShowRows(LeaderboardType type, bool atOwn) {
  // Tick and answers come here on an event tab too, where Shown names a board of players that must
  // stay hidden.
  if (IsOnEvent()) return;
  ui::RankedList& list = *uiview->Lists[size_t(type)];
  BoardRows& rows = m_rows[size_t(type)];
  m_areRowsOld = list.IsClimbing();
  if (!m_areRowsOld) rows = RowsOf(type);
  const int count = rows.Count();
  const bool isAlone = type == enFriend && count == 0;
  const bool isWaiting = Boards().IsWaitingFor(type);
  uiview->WaitSymbol_obj.SetActive(count == 0 && isWaiting);
  uiview->Nobody_obj.SetActive(count == 0 && !isWaiting && type != enFriend);
  // Only the boards of players have his own row below them: rows are there, but none is his.
  const bool isOutside = type != enFriend && !IsOfTeams(type) && count > 0 && rows.own < 0;
  ShowOwnRow(uiview->Nobody_obj->IsActive() || isOutside, count);
  uiview->OwnGround.SetActive(isOutside);
  uiview->EmptyFriend_obj.SetActive(isAlone && !IsFindingFriends());
  list.GetNode().SetActive(count > 0 && !IsFindingFriends());
  // The friends' list is left out, since ShowSignIn sets its lower edge. The others make room for
  // his row, or take the room back.
  if (type != enFriend) {
    engine::RectTransform& place = *engine::RectTransform::Of(list.GetNode());
    const float own = isOutside ? engine::RectTransform::Of(*uiview->Own)->Size().y : 0;
    place.SetOffsetMin({place.OffsetMin().x, own});
  }
  if (count == 0 || m_areRowsOld) return;
  // Holds the address of the entry in m_rows, which is a member, so cells see the rows that come
  // later.
  const auto cell = [data = BoardShown{type, &rows}](int, engine::Node* root) -> ui::RankedList::Cell* {
    if (IsOfTeams(data.type)) return UICtrlLeaderBoardTeamsCell::OpenChildUI(root, data);
    return UICtrlLeaderBoardPlayersCell::OpenChildUI(root, data);
  };
  const auto isOwnSeen = [&list] { return list.OwnIndex() >= 0 && list.IsItemInViewport(list.OwnIndex()); };
  // Asked before ShowRanks moves the rows: if he was in sight and the new rows carry him out of
  // it, the list follows him. Whoever had scrolled away from his own row stays there.
  const bool wasOwnSeen = isOwnSeen();
  // A list that was empty until now begins at his row.
  atOwn |= list.ItemDataCount() == 0;
  list.ShowRanks({.count = count, .own = rows.own, .cell = cell});
  if (atOwn || (wasOwnSeen && !isOwnSeen())) list.JumpToOwn();
}

// From where he saw himself last, past those whom he has overtaken since.
void UICtrlTabLeaderBoard::Climb(LeaderboardType type) {
  // Friends and teams don't climb, and without rows the seen rank mustn't be used up by
  // TakeSeenRank.
  if (type == enFriend || IsOfTeams(type) || m_rows[size_t(type)].Count() == 0) return;
  // Rank 40 becomes index 39. TakeSeenRank keeps the present rank at the same time, so the next
  // visit climbs only what was won since.
  uiview->Lists[size_t(type)]->ClimbFrom(Boards().TakeSeenRank(type) - 1);
}

}  // namespace social
