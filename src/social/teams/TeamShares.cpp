/*
 * Claims the gifts that teammates' purchases bring, and tells the server of the player's own
 * purchases. Both are stored in TeamShareData before the server is asked, so that OnConnected can
 * ask again for what is still open. A claim goes from ClaimUNShare through Claim to Pay, which
 * gives the reward and notifies listeners; a purchase goes from OnBuyTeamSharRewardSuccess to
 * Give, which works through the list one by one. Requests carry the token of m_connection, which
 * each new connection cancels and replaces.
 */
#include "social/teams/TeamShares.h"

#include <algorithm>

#include "analytics/Report.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "events/season/SeasonActivityManager.h"
#include "net/GameServer.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "social/teams/chat/ChatItem.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"

namespace social {

using engine::Json;
using net::GameServer;
using net::M3NetCode;
using enum TeamShareRewardType;

namespace {

// Asked for, and not paid yet. The kind stays with the claim: the message may be gone by then.
struct TeamClaim {
  std::string share_id;
  int share_type = 0;
  FIELDS(share_id, share_type)
};
// Bought, and the server hasn't said that it knows.
struct TeamGift {
  int purchase_type = 0;
  int64_t end_date = 0;
  FIELDS(purchase_type, end_date)
};
// The strings are the keys the data is stored under; renaming one would leave what was saved
// before unfound.
struct TeamShareData : storage::StorageModule<TeamShareData> {
  static constexpr auto ModuleKey = "TeamShareData";
  storage::StorageData<std::vector<TeamClaim>> claims{this, "claims"};
  storage::StorageData<std::vector<TeamGift>> gifts{this, "gifts"};
};

std::vector<TeamClaim>::iterator FindClaim(const std::string& shareId) {
  return std::ranges::find(*TeamShareData::Instance().claims, shareId, &TeamClaim::share_id);
}
bool IsClaimed(const std::string& shareId) {
  return FindClaim(shareId) != TeamShareData::Instance().claims->end();
}

struct PackReward {
  TeamShareRewardType type;
  int reward;
  const char *source, *name;
};
constexpr PackReward kPacks[] = {{enTeamPack1, 845, "team_trustpack_share", "Trust_Team_Pack"},
                                 {enTeamPack2, 846, "team_supportpack_share", "Support_Team_Pack"},
                                 {enTeamPack3, 847, "team_dymanicpack_share", "Dymanic_Team_Pack"}};
// Type 12 finds the second row, with reward 846; types 1 and 14 are in no row and give null.
const PackReward* PackOf(int type) {  // null: it is a season's ticket
  const auto pack = std::ranges::find(kPacks, TeamShareRewardType(type), &PackReward::type);
  return pack == std::end(kPacks) ? nullptr : pack;
}
// This names the source of a reward and is also half of the key in ServerGifts. CanClaim and Pay
// must both take it from here, or a gift already paid would not be recognised.
const char* WayOf(int type) {
  const PackReward* pack = PackOf(type);
  return pack ? pack->source : core::CommonSourceAlias::Team_seasonshare;
}

}  // namespace

bool TeamShares::IsSeasonPassShareType(int type) {
  return type == int(enSeason) || type == int(enSeasonSvip);
}

// The golden ticket's is worth more once there is a royal one.
int TeamShares::GetSeasonShareCoinNum(int type) {
  using enum config::GlobalTableID;
  constexpr int kUsual = 50, kRoyal = 80;
  const auto& settings = config::GameTable::GlobalConfigAsset;
  // The royal ticket has a setting of its own. Any other type gives a flat 50 while IsSvipOn is
  // false, and SeasonVipGuildShareCoin once it is true.
  if (type == int(enSeasonSvip)) return settings.Param(SeasonSvipGuildShareCoin, kRoyal);
  return events::SeasonActivityManager::Instance().IsSvipOn()
             ? settings.Param(SeasonVipGuildShareCoin, kUsual)
             : kUsual;
}

// IsClaimed rules out a gift whose claim still waits for an answer, and ServerGifts one whose
// reward was already given. A deadline equal to the present second still counts.
bool TeamShares::CanClaim(const M3ChatInfo& gift) const {
  return gift.Is(M3MessageType::Share) && !gift.IsOwn() && !gift.share_claimed &&
         gift.share_deadline >= TeamNow() && !IsClaimed(gift.share_id) &&
         !rewards::ServerGifts::Instance().Has(WayOf(gift.share_type), gift.share_id);
}

int TeamShares::SeasonShareRewardCount() const {
  const auto isThere = [this](const M3ChatInfo& message) {  // and the chat shows it
    return CanClaim(message) && ChatKinds::All().KindOf(message) >= 0;
  };
  return int(std::ranges::count_if(*M3UnChatInfo::Instance().list, isThere));
}

void TeamShares::ClaimUNShare(const M3ChatInfo& gift) {
  if (!CheckTeamConnection() || !CanClaim(gift)) return;
  auto& claims = TeamShareData::Instance().claims;
  // The claim must be stored before the request starts: Pay gives nothing without it, and CanClaim
  // refuses a second tap because of it.
  claims->push_back({gift.share_id, gift.share_type});
  claims.Save();
  Claim(gift.share_id, m_connection.Token()).Start();
  TeamChat::Tell();
}

engine::Task<> TeamShares::Claim(std::string shareId, engine::CancelToken connection) {
  const Json body = Json::Object{{"share_id", shareId}};
  const auto answer = co_await GameServer::AskUntilAnswered(M3NetCode::Union_ClaimShare, body, connection);
  // The claim is looked up again after the wait, as the list may have changed meanwhile. An answer
  // that isn't Ok drops the claim and removes the message from the chat.
  if (answer.IsOk()) {
    Pay(shareId);
  } else if (const auto claim = FindClaim(shareId); claim != TeamShareData::Instance().claims->end()) {
    TeamShareData::Instance().claims->erase(claim);
    TeamShareData::Instance().claims.Save();
    // It has run out.
    M3UnChatInfo::Instance().Remove([&](const M3ChatInfo& m) { return m.share_id == shareId; });
  }
  TeamChat::Tell();
}

// Once for each gift: the claim goes with it.
void TeamShares::Pay(const std::string& shareId) {
  auto& claims = TeamShareData::Instance().claims;
  const auto claim = FindClaim(shareId);
  if (claim == claims->end()) return;
  // The type is read before erasing, which invalidates the iterator. Erasing and saving come
  // before the reward, so a second call for the same id finds no claim and returns.
  const int type = claim->share_type;
  claims->erase(claim);
  claims.Save();
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (M3ChatInfo* gift = chat.FindGift(shareId)) {
    gift->share_claimed = true;
    chat.list.Save();
  }
  const char *name = "Gold_Ticket", *way = WayOf(type);
  // By now the claim is gone and the message marked as claimed, so the chat is right even when no
  // reward follows.
  if (rewards::ServerGifts::Instance().Has(way, shareId)) return;  // on his other phone
  rewards::RewardList given;
  // Type 11 gives reward 845 and is reported as Trust_Team_Pack; a season's type gives coins and
  // keeps the name Gold_Ticket.
  if (const PackReward* pack = PackOf(type)) {
    name = pack->name;
    given = rewards::RewardManager::Instance().SendReward(pack->reward, way);
  } else {
    const rewards::RewardData coins{boosters::BoostProductId::Coin, GetSeasonShareCoinNum(type)};
    given = rewards::RewardManager::Instance().SendReward(coins, way);
  }
  // Kept under the same source and id that the check above asks for, which blocks any later
  // payment of this share.
  rewards::ServerGifts::Instance().Keep({way, shareId, given});
  core::EventDispatcher::Notify(event::OnTeamReward, shareId, given);
  analytics::Report("Team_ShareReward_Claim", {{"team_reward_name", name}});
}

// Paying often costs the connection: the others get their gift with the next one. Told twice, it is the same.
void TeamShares::OnBuyTeamSharRewardSuccess(TeamShareRewardType type, int64_t until) {
  auto& gifts = TeamShareData::Instance().gifts;
  gifts->push_back({int(type), until});
  gifts.Save();
  // A size of 1 means the list was empty before, so no Give is working on it. With more, the loop
  // already under way or the next OnConnected gets to the new gift.
  if (gifts->size() == 1) Give(m_connection.Token()).Start();
}

engine::Task<> TeamShares::Give(engine::CancelToken connection) {
  constexpr double kPatience =
      180;  // seconds, with one that the server can't take: the others don't wait for it
  auto& gifts = TeamShareData::Instance().gifts;
  while (!gifts->empty()) {
    // A copy, since the vector may grow and move its elements during the wait.
    const TeamGift gift = gifts->front();
    const auto answer = co_await GameServer::AskUntilAnswered(M3NetCode::Union_BuyShare, engine::ToJson(gift),
                                                              connection, kPatience);
    if (gifts->empty()) break;
    // The gift leaves the front after any outcome, but goes to the back if no answer came: with A
    // and B waiting, a missing answer for A leaves B, A.
    gifts->erase(gifts->begin());
    if (answer.IsMissing()) gifts->push_back(gift);
    gifts.Save();
  }
}

// What waits for an answer is asked anew: it may be another player's connection.
void TeamShares::OnConnected() {
  m_connection.Cancel();
  // Each Claim can erase from the stored list, so the loop runs over a copy.
  for (const TeamClaim& claim : std::vector(*TeamShareData::Instance().claims))
    Claim(claim.share_id, m_connection.Token()).Start();
  Give(m_connection.Token()).Start();
}

}  // namespace social
