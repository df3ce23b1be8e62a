/*
 * Lets the player pick a friend or team mate for a card and confirm it before it goes.
 * ShowPlayers() fills m_players from the current tab and the search text; the rows hold only a
 * pointer to that list and look up their player by index at each use. A row's button opens the
 * confirmation with the function that gives the card. The confirmation closes on success and on
 * failure, the list only on success.
 */
#include "cards/ui/CardGifts.h"

#include <algorithm>

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "cards/CollectCardsMgr.h"
#include "cards/M3CardMgr.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "home/profile/UIItemCommonHead.h"
#include "social/friends/FriendMgr.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamMembers.h"
#include "social/WordFilter.h"

namespace cards {

using config::GameTable::GetStr;
using core::Utils::Lower;
using social::PlayerLeaderboardCellData;

namespace {

enum Tab { kFriends, kTeam };

// Gathers the list anew at each call. Applicants aren't members yet and are left out of the team,
// and the player himself is taken out of either list.
std::vector<PlayerLeaderboardCellData> PlayersOf(int tab) {
  std::vector<PlayerLeaderboardCellData> players;
  if (tab == kFriends) {
    players = social::FriendMgr::Instance().GetFriendList();
  } else {
    for (const social::M3UnionMember& member : social::TeamMembers::Instance().List()) {
      if (!member.IsApplicant()) players.push_back({member});
    }
  }
  std::erase_if(players, [](const auto& player) { return player.user_id == social::OwnUserId(); });
  return players;
}

}  // namespace

std::string GiftsLeftToday() {
  constexpr int kLimitText = 22261;
  const int left = CollectCardsData::Instance().GetCanSendCardNum();
  return engine::FormatText(GetStr(kLimitText), std::to_string(left),
                            std::to_string(CollectCardsData::kMostGifts));
}

// ---------------------------------------------------------------- one of them

const PlayerLeaderboardCellData* UICollectCardsSendCardItem::Player() const {
  const auto& players = *m_data.players;
  // Null once a search has left fewer players than this row's index: with 4 players, index 4 is
  // already out of range. The callers check for it.
  return Index >= 0 && size_t(Index) < players.size() ? &players[size_t(Index)] : nullptr;
}

void UICollectCardsSendCardItem::RegisterEvent() {
  AddUIClickEvent(uiview->ClickArea_btn, [this] {
    if (const auto* player = Player()) activities::OpenWallOf(*player, "collection");
  });
  AddUIClickEvent(uiview->GiveBtn, [this] {
    const auto* player = Player();
    if (!player) return;
    // Id and card are copied, because the list may be refilled or the row may show someone else
    // before the player confirms.
    const auto give = [id = player->user_id, card = m_data.cardId] { M3CardMgr::Instance().Give(id, card); };
    UICtrlCollectCardsSendCardConfirm::OpenUI(
        {m_data.cardId, *player, social::FriendMgr::Instance().IsFriend(player->user_id), give});
  });
}

void UICollectCardsSendCardItem::OnRefresh() {
  constexpr int kLevelText = 10131;
  const auto* player = Player();
  if (!player) return;
  uiview->Row->Show(*player, 0);
  uiview->Row->Says_txt->SetStringFormat(kLevelText, player->main_level);
}

// ---------------------------------------------------------------- all of them

void UICtrlCollectCardsSendCard::RegisterEvent() {
  AddEvent(event::SendCardSuccess, ui::On<&UICtrlCollectCardsSendCard::OnSent>(this));
  uiview->TabGroup->OnTabChanged.Add(ui::On<&UICtrlCollectCardsSendCard::OnTab>(this));
  uiview->Search->Changed.Add(ui::On<&UICtrlCollectCardsSendCard::OnTyped>(this));
}

// Who has no friends yet sees his team.
void UICtrlCollectCardsSendCard::OnShow() {
  uiview->Card->InitSimpleCardData(m_data);
  uiview->LimitTxt->SetString(GiftsLeftToday());
  // The rows get the address of m_players, not a copy, so what ShowPlayers() puts there later
  // reaches them too.
  const CardReceivers data{m_data, &m_players};
  uiview->FriendList->InitWithIndex(
      0, 0, [data](engine::Node* root) { return UICollectCardsSendCardItem::OpenChildUI(root, data); });
  // The list has to be set up before this, as a change of tab leads through OnTab() to
  // ShowPlayers(), which refreshes it.
  uiview->TabGroup->InitializeTabs();
  // Without friends and without team mates he stays with the friends' tab.
  if (PlayersOf(kFriends).empty() && !PlayersOf(kTeam).empty()) uiview->TabGroup->SwitchTab(kTeam);
}

void UICtrlCollectCardsSendCard::OnTab(int tab) {
  constexpr int kFindFriend = 22267, kFindMate = 22268;
  uiview->Search->text = "";
  uiview->PlaceHolder->SetString(tab == kFriends ? kFindFriend : kFindMate);
  ShowPlayers();
}

void UICtrlCollectCardsSendCard::ShowPlayers() {
  constexpr int kNoFriends = 930375, kNoTeam = 22259, kNobody = 21831;
  const int tab = uiview->TabGroup->CurrentTabIndex();
  const std::string typed = uiview->Search->text, wanted = Lower(typed);
  m_players = PlayersOf(tab);
  // Read before the search thins the list, so that an empty tab and a search without a hit get
  // different texts.
  const bool isAlone = m_players.empty();
  // Case doesn't matter, and the text may stand anywhere in the name: "an" finds both "Anna" and
  // "Juan". With nothing typed, all players stay.
  std::erase_if(m_players, [&](const auto& player) {
    return Lower(player.user_name).find(wanted) == std::string::npos;
  });
  uiview->NobodyTxt.SetActive(m_players.empty());
  uiview->NobodyTxt->SetString(!isAlone ? kNobody : tab == kFriends ? kNoFriends : kNoTeam);
  // m_players has changed by now, so the rows on show are recycled before the new count goes in.
  uiview->FriendList->RecycleAll();
  uiview->FriendList->RefreshCount(int(m_players.size()));
  uiview->FriendList->JumpToIndex(0);
}

// ---------------------------------------------------------------- once more, before it goes

void UICtrlCollectCardsSendCardConfirm::RegisterEvent() {
  // Either answer ends the window; after a failure the player starts again from the list, which is
  // still open.
  AddEvent(event::SendCardSuccess, ui::On<&UICtrlCollectCardsSendCardConfirm::OnAnswer>(this));
  AddEvent(event::SendCardFail, ui::On<&UICtrlCollectCardsSendCardConfirm::OnAnswer>(this));
  AddUIClickEvent(uiview->ContinueBtn, [this] {
    // The mark is set before give() runs, so a second tap can't give the card twice while the
    // answer is awaited. If the connection check fails it stays unset, and the player can tap
    // again.
    if (!m_isUnderWay && social::CheckTeamConnection()) m_isUnderWay = true, m_data.give();
  });
}

void UICtrlCollectCardsSendCardConfirm::OnShow() {
  constexpr int kToFriend = 22269, kToMate = 22270;
  m_isUnderWay = false;
  uiview->Card->InitSimpleCardData(m_data.cardId);
  social::ShowPlayerHead(m_head, uiview->HeadRoot.Get(), m_data.receiver);
  // The name is a player's own text, so its markup is taken out before it becomes part of the
  // sentence.
  uiview->SendCardDesc->SetString(
      engine::FormatText(GetStr(m_data.isFriend ? kToFriend : kToMate),
                         social::WordFilter::WithoutMarkup(m_data.receiver.user_name)));
}

}  // namespace cards
