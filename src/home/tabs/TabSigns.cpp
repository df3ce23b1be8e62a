/*
 * Sums up what waits on a page of home into the sign at its tab. SignOf picks the function for the
 * tab, and each of these reads the current state of its managers and keeps nothing itself, so a
 * sign is as fresh as the last call.
 */
#include "home/tabs/TabSigns.h"

#include "cards/CollectCardsMgr.h"
#include "cards/ui/TeamCards.h"
#include "social/boards/EventBoard.h"
#include "social/friends/FriendMgr.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamShares.h"

namespace home {
namespace {

using cards::CollectCardsMgr;
using enum TabSign::Kind;

// What the player can take comes before what others ask for.
TabSign TeamSign() {
  constexpr size_t kMostFreeLives = 10;
  if (!social::IsTeamUnlocked() || !social::IsTeamConnected()) return {};
  // No count is set, so a player without a team sees the exclamation mark.
  if (!social::M3UnionInfo::Instance().HasUnion()) return {Red};
  const social::TeamHelp& help = social::TeamHelp::Instance();
  // Ten lives in store still allow asking, eleven don't.
  const bool mayAskForLives = help.RequestRemainTime() <= 0 && help.FreeLives().size() <= kMostFreeLives;
  // Each yes adds 1: free to ask for lives, two season rewards and a card to ask for make 4.
  const int green = int(mayAskForLives) + social::TeamShares::Instance().SeasonShareRewardCount() +
                    int(cards::CanAskTeamForCard());
  const int red = help.HelpLiveCount() + social::TeamChat::Instance().NewChatMessageCount();
  // Green hides red instead of adding to it: 2 green and 5 red show a green 2.
  if (green > 0) return {Green, green};
  return red > 0 ? TabSign{Red, red} : TabSign{};
}

TabSign RankSign() {
  const social::EventBoards& boards = social::EventBoards::All();
  const bool hasNews = social::FriendMgr::Instance().HasNewAddRequest() || boards.HasNews();
  // The highlight is independent of the kind, so a gift can light up a tab that has no red sign.
  return {.kind = hasNews ? Red : None, .isHighlighted = boards.HasGift()};
}

TabSign AlbumSign() {
  CollectCardsMgr& album = CollectCardsMgr::Instance();
  const bool hasNews = album.GetActivitySwitch() && cards::CollectCardsData::Instance().redPoint;
  // The clock is passed on even when there is no news.
  return {.kind = hasNews ? Red : None, .clock = album.GetAnnouncedXLTime()};
}

}  // namespace

TabSign SignOf(EnTabTag tag) {
  switch (tag) {
    case EnTabTag::enTeam:
      return TeamSign();
    case EnTabTag::enLeaderBoard:
      return RankSign();
    case EnTabTag::enCollection:
      return AlbumSign();
    default:
      return {};
  }
}

}  // namespace home
