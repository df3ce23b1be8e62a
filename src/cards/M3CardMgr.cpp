/*
 * Moves cards between players and keeps each move repeatable until the server has answered. A card
 * to give is stored in giving first, then Keep sends it and Settle removes it and books the
 * result; OnConnected sends again what is left. The other way round, Fetch claims waiting gifts
 * one by one, puts them in the album with Take and queues them in m_unseen, from which Show and
 * ShowNext make the page. OnChat feeds the same queue when it grants an own request. While
 * m_isFetching is set, no second Fetch starts and no page is asked for.
 */
#include "cards/M3CardMgr.h"

#include <algorithm>

#include "cards/CollectCardsMgr.h"
#include "cards/ui/UICtrlCollectCardsOpenBag.h"
#include "core/utils/UniqueId.h"
#include "engine/base/LooseFields.h"
#include "home/HomePages.h"
#include "net/AskPatiently.h"
#include "net/GameServerManager.h"
#include "social/friends/FriendMgr.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamMilestones.h"
#include "ui/popups/AutoPopUIManager.h"

namespace cards {

using engine::Json;
using net::GameServer;
using net::M3NetCode;
using social::HelpRequest;
using social::M3ChatInfo;

namespace {

constexpr int kWaitText = 22258;

CardTradeData& Kept() { return CardTradeData::Instance(); }

// Null means that the promise is settled or was never made. The shared pointer keeps the promise
// usable after it has left the list.
std::shared_ptr<CardPromise> FindPromise(const std::string& id) {
  for (const auto& promise : Kept().giving.List()) {
    if (promise->id == id) return promise;
  }
  return nullptr;
}

// Stores nothing: the caller adds the promise to giving or taking, or just hands it to Take.
std::shared_ptr<CardPromise> MakePromise(std::string id, int cardId, std::string userId,
                                         std::string userName = {}) {
  const auto promise = std::make_shared<CardPromise>();
  promise->id = std::move(id);
  promise->cardId = cardId;
  promise->userId = std::move(userId);
  promise->userName = std::move(userName);
  return promise;
}

// The count is fixed, since one promise stands for one copy.
Json CardInfo(int cardId) { return Json::Object{{"id", std::to_string(cardId)}, {"count", 1}}; }
int Round() { return CollectCardsMgr::Instance().GetCurrentRound(); }

// With his head, when he is known here.
social::SocialPlayer PlayerOf(const std::pair<std::string, std::string>& giver) {
  social::SocialPlayer player;
  // A friend's entry overwrites the member's when he is both. The id and name that came with the
  // gift are set last, so they hold even when neither list knows him.
  if (const auto* member = social::TeamMembers::Instance().Find(giver.first)) player = *member;
  for (const auto& each : social::FriendMgr::Instance().GetFriendList()) {
    if (each.user_id == giver.first) player = each;
  }
  player.user_id = giver.first;
  player.user_name = giver.second;
  return player;
}

// In the team's chat. The first time, the player is led there.
void ThankFor(const std::vector<std::pair<std::string, std::string>>& givers) {
  social::TeamMilestones& messages = social::TeamMilestones::Instance();
  for (const auto& [id, name] : givers) messages.SaveCardThanks(id, name);
  // Read after saving and before sending, so it tells whether thanks were waiting, whatever
  // sending does to the list.
  const bool hasThanked = !social::M3UnChatInfo::Instance().pending_card_thanks->empty();
  messages.SendPendingMilestoneMessage();
  if (!hasThanked || Kept().card_thanks_first_jump_done) return;
  Kept().card_thanks_first_jump_done = true;
  // No window is made here: the entry only switches the tab when its turn comes, and returns null.
  ui::AutoPopUIManager::Instance().OpenUI(ui::AutoPopConfig{.CreateUI = []() -> ui::IUICtrlBase* {
    core::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
    return nullptr;
  }});
}

}  // namespace

M3CardMgr::M3CardMgr() {
  core::EventDispatcher::AddListener(net::event::OnConnectedGameServer,
                                     engine::On<&M3CardMgr::OnConnected>(this));
  GameServer::Listen(M3NetCode::Get_Card_List, engine::On<&M3CardMgr::OnGifts>(this));
}

void M3CardMgr::OnConnected() {
  m_connection.Cancel();  // what it waited for is asked anew
  // Fetch returns at once while this is true, so without the reset one begun under the old
  // connection could hold back the new one.
  m_isFetching = false;
  // The loop runs over a copy, because Settle takes promises out of the list.
  for (const auto& promise : std::vector(Kept().giving.List())) Keep(promise->id).Start();
  Fetch(m_connection.Token()).Start();
}

// ---------------------------------------------------------------- asking

void M3CardMgr::AskTeam(int cardId) {
  constexpr int kNoTeamText = 22259;
  if (!social::CheckTeamConnection() || !CollectCardsMgr::Instance().IsRequestableCard(cardId)) return;
  if (!social::M3UnionInfo::Instance().HasUnion()) return social::TellTeamPlayer(kNoTeamText);
  if (CollectCardsData::Instance().GetRequestCardCoolDown() > 0) return social::TellTeamPlayer(kWaitText);
  // Sent before the server has answered, so it counts attempts and not accepted requests.
  CollectCardsMgr::Instance().EsCollectionCardRequest();
  Ask(cardId).Start();
  core::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
}

engine::Task<> M3CardMgr::Ask(int cardId) {
  // The row is used without a null check, so the card has to be in the table; AskTeam is the one
  // to sort out cards that can't be requested.
  const auto* card = config::GameTable::CollectCardTableAsset.Lookup(cardId);
  const Json asked = Json::Object{{"set", card->BookID}, {"id", cardId}, {"type", 1}, {"round", Round()}};
  const Json body = Json::Object{{"request_type", int(HelpRequest::Card)},
                                 {"content", ""},
                                 {"request_info", Json::Object{{"card_info", asked}}}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_RequestMessage, body);
  if (!answer.IsOk()) {
    // When no answer came at all, the player is told nothing here.
    if (answer.code != GameServer::Answer::kNone) social::TellTeamPlayer(social::kTryAgainText);
  } else if (engine::ReadLoosely<int>(answer.data["status"]) == 0) {
    CollectCardsData::Instance().RequestCardSuccess(cardId);
  } else {  // his last wish still stands
    CollectCardsData::Instance().WaitSinceRequest(engine::ReadLoosely<int>(answer.data["request_time"]));
    social::TellTeamPlayer(kWaitText);
  }
  social::TeamChat::Instance().Refresh();
}

// ---------------------------------------------------------------- giving

int M3CardMgr::CountPromised(int cardId) {
  const auto& giving = Kept().giving.List();
  // Each promise is one copy, so counting the entries is enough.
  return int(std::ranges::count_if(giving, [&](const auto& one) { return one->cardId == cardId; }));
}

bool M3CardMgr::CanGive(int cardId) {
  CollectCardsData& data = CollectCardsData::Instance();
  const auto* card = config::GameTable::CollectCardTableAsset.Lookup(cardId);
  if (!card || !CollectCardConfigExtend::CanGiftOrRequest(*card)) return false;
  // One copy has to stay: with 3 copies and 1 promised, 3 > 2 allows another gift; with 2 and 1
  // promised, 2 > 2 doesn't. The limit on gifts is compared with the promises of all cards, since
  // SendCardSuccess books them only once they are answered.
  return data.GetCardNumber(cardId) > 1 + CountPromised(cardId) &&
         data.GetCanSendCardNum() > int(Kept().giving.List().size()) &&
         CollectCardsMgr::Instance().GetActivitySwitch();
}

void M3CardMgr::Give(const std::string& userId, int cardId) {
  if (!social::CheckTeamConnection() || !CanGive(cardId))
    return core::EventDispatcher::Notify(event::SendCardFail);
  const std::string id = core::NewUniqueId();
  // Stored before it is sent, so a lost connection leaves something to repeat. The id made here
  // goes along as gift_id and stays the same with each repeat.
  Kept().giving.Add(MakePromise(id, cardId, userId));
  KeepOrTell(id).Start();
}

// One that isn't answered follows once the server is there again.
engine::Task<> M3CardMgr::KeepOrTell(std::string id) {
  constexpr int kLaterText = 930379;
  co_await Keep(id);
  // Settle removes the promise on a yes and on a no alike, so one that is still here got no
  // answer. It stays stored, although the player is told of a failure for now.
  if (!FindPromise(id)) co_return;
  social::TellTeamPlayer(kLaterText);
  core::EventDispatcher::Notify(event::SendCardFail);
}

bool M3CardMgr::CanHelp(const M3ChatInfo& request) {
  // The look into the promises keeps him from answering a request a second time while the first
  // answer is on its way.
  return request.Asks(HelpRequest::Card) && !request.IsOwn() && request.user_id_helped.empty() &&
         !FindPromise(request.request_id) && CanGive(request.request_info.card_info.id);
}

void M3CardMgr::Help(const M3ChatInfo& request) {
  if (!social::CheckTeamConnection() || !CanHelp(request)) return;
  // The request's id serves as the promise's id, and the empty userId is what makes Keep send an
  // answer instead of a gift.
  Kept().giving.Add(MakePromise(request.request_id, request.request_info.card_info.id, {}));
  KeepOrTell(request.request_id).Start();
  // From now on CanHelp is false for this request, so the chat is told without waiting for the
  // server.
  social::TeamChat::Tell();
}

// Asked twice for the same, the server does it once.
engine::Task<> M3CardMgr::Keep(std::string id) {
  const auto promise = FindPromise(id);
  if (!promise) co_return;
  // An answer names just the request, while a gift has to name the receiver, the card and the
  // round.
  const bool isAnswer = promise->userId == "";
  const Json body = isAnswer
                        ? Json(Json::Object{{"request_id", id}, {"request_type", int(HelpRequest::Card)}})
                        : Json(Json::Object{{"gifted_user_id", promise->userId.Get()},
                                            {"card_info", CardInfo(promise->cardId)},
                                            {"round", Round()},
                                            {"gift_id", id}});
  const auto answer =
      co_await net::AskPatiently(isAnswer ? M3NetCode::Union_ReplyMessage : M3NetCode::Send_Card, body);
  // A missing answer leaves the promise for OnConnected. A refusal settles it too, as not done, so
  // it isn't sent again.
  if (!answer.IsMissing()) Settle(id, answer.IsOk());
}

void M3CardMgr::Settle(const std::string& id, bool isDone) {
  constexpr int kGivenText = 22271, kGoneText = 22739;
  // Two runs of Keep can be under way for one id, from Give and from OnConnected. The later one
  // finds nothing here, so SendCardSuccess isn't called twice.
  const auto promise = FindPromise(id);
  if (!promise) return;
  Kept().giving.Remove(*promise);
  const std::string to = promise->userId;
  // A receiver who is in the team counts as "Team" even when he is a friend as well; whoever isn't
  // in it counts as "Friends".
  const char* way = to.empty() ? "Team news" : social::TeamMembers::Instance().Find(to) ? "Team" : "Friends";
  if (isDone) CollectCardsData::Instance().SendCardSuccess(promise->cardId, way);
  social::TellTeamPlayer(isDone ? kGivenText : kGoneText);
  social::M3UnChatInfo& chat = social::M3UnChatInfo::Instance();
  if (M3ChatInfo* request = chat.FindRequest(id); request && isDone) {
    // The message is changed through a pointer, so the list is saved by hand afterwards.
    request->AddHelper(social::OwnUserId());
    chat.list.Save();
  }
  if (!isDone) {
    // After a refusal the request leaves the local chat too, so it can't be tried again from
    // there.
    chat.Remove([&](const M3ChatInfo& message) { return message.request_id == id; });
    core::EventDispatcher::Notify(event::SendCardFail);
  }
  social::TeamChat::Tell();
}

// ---------------------------------------------------------------- what others have given

static constexpr size_t kMostAtOnce = 6;

using Gifts = std::vector<std::shared_ptr<CardPromise>>;

// One that only a newer version of the game knows waits at the server for that.
static Gifts ReadGifts(const Json& list) {
  Gifts gifts;
  for (const Json& row : list.Items()) {
    const int card = engine::ReadLoosely<int>(row["id"]);
    if (!config::GameTable::CollectCardTableAsset.Lookup(card)) continue;
    const auto read = [&](const char* key) { return engine::ReadLoosely<std::string>(row[key]); };
    // A count of 0 still gives one gift, and a count of 20 gives six, the most that one Fetch
    // takes.
    const int count = std::clamp(engine::ReadLoosely<int>(row["count"]), 1, int(kMostAtOnce));
    for (int i = 0; i < count; ++i)
      gifts.push_back(MakePromise({}, card, read("gift_user_id"), read("gift_user_name")));
  }
  return gifts;
}

// The same card from the same player.
static int CountAlike(const Gifts& gifts, size_t from, const CardPromise& gift) {
  return int(std::count_if(gifts.begin() + ptrdiff_t(from), gifts.end(), [&](const auto& each) {
    return each->cardId == gift.cardId && each->userId == gift.userId;
  }));
}

// One after the other. When the answer to one was lost, the next list tells: it has one less of them.
engine::Task<> M3CardMgr::Fetch(engine::CancelToken connection) {
  if (m_isFetching || !CollectCardsMgr::Instance().GetActivitySwitch()) co_return;
  // Set before the first wait, so a call that comes during it turns back above.
  m_isFetching = true;
  const Json body = Json::Object{{"round", Round()}};
  const auto list = co_await GameServer::AskUntilAnswered(M3NetCode::Get_Card_List, body, connection);
  size_t taken = 0;
  if (list.IsOk()) {
    const Gifts gifts = ReadGifts(list.data["card_list"]);
    auto& taking = Kept().taking;
    if (!taking.IsEmpty()) {
      const auto before = taking.List().front();
      // The claim of the last Fetch got no answer. If 3 alike waited then and 2 do now, the server
      // has handed that one over and it goes in the album here. If there are still 3, it wasn't
      // handed over, and the loop below claims it like the others.
      if (CountAlike(gifts, 0, *before) < before->alike) Take(*before);
      taking.Clear();
    }
    for (size_t i = 0; i < gifts.size() && taken < kMostAtOnce; ++i) {
      const auto& gift = gifts[i];
      // Counted from i on, because those before it have been dealt with: three alike get 3, 2 and
      // 1.
      gift->alike = CountAlike(gifts, i, *gift);
      // Stored before the claim is sent, so that the next Fetch can tell what became of it if the
      // answer is lost.
      taking.Add(gift);
      const Json claim = Json::Object{
          {"gift_user_id", gift->userId.Get()}, {"card_info", CardInfo(gift->cardId)}, {"round", Round()}};
      const auto answer = co_await net::AskPatiently(M3NetCode::Claim_Card, claim, connection);
      // The gift stays in taking, and no other is claimed until a new list has shown whether this
      // one went through.
      if (answer.IsMissing()) break;
      taking.Clear();
      if (!answer.IsOk()) continue;
      const bool isFirst = Take(*gift);
      // The card is in the album already; what waits here is only its page.
      m_unseen.push_back({gift->cardId, {gift->userId, gift->userName}, isFirst});
      ++taken;
    }
  }
  // Has to come before Show, which does nothing while this is set.
  m_isFetching = false;
  Show();
  // A new card may be one that he had asked the team for, and OnChat withdraws such a request.
  if (taken > 0) OnChat();
}

void M3CardMgr::OnChat() {
  // This is 15 hours.
  constexpr int64_t kLong = 54000;  // seconds
  constexpr int kMostStars = 2;
  if (!CollectCardsMgr::Instance().GetActivitySwitch()) return;
  for (const M3ChatInfo& wish : *social::M3UnChatInfo::Instance().list) {
    if (!wish.Asks(HelpRequest::Card) || !wish.IsOwn()) continue;
    const auto* card = config::GameTable::CollectCardTableAsset.Lookup(wish.request_info.card_info.id);
    const auto& mates = social::TeamMembers::Instance().List();
    const auto mate = std::ranges::find_if(mates, &social::SocialPlayer::IsRobot);
    // A request for a card with 2 stars is due after 54001 seconds if the team has a simulated
    // member; one for a card with 3 stars is never due. The card is tested for null before its
    // stars are read.
    const bool isDue = wish.user_id_helped.empty() && social::TeamNow() - wish.time > kLong && card &&
                       card->StarLv <= kMostStars && mate != mates.end();
    // He has got the card, but the server hasn't confirmed the withdrawal: that alone is repeated.
    const bool isGranted = Kept().granted.Contains(wish.request_id);
    // From a pack, or from a friend: nobody gives him a second one.
    const bool isThere =
        wish.user_id_helped.empty() && CollectCardsData::Instance().HaveCard(wish.request_info.card_info.id);
    if (!isDue && !isGranted && !isThere) continue;
    if (!isGranted && !isThere) {
      // Noted before the card is added, so that a failed withdrawal doesn't bring him the card
      // again.
      Kept().granted.Add(wish.request_id);
      const bool isFirst = Take(*MakePromise({}, card->ID, mate->user_id));
      m_unseen.push_back({card->ID, {mate->user_id, mate->user_name}, isFirst});
    }
    Withdraw(wish.request_id).Start();
  }
  Show();
}

// The id is taken by value, because the coroutine still needs it after the wait, when the caller's
// string may be gone.
engine::Task<> M3CardMgr::Withdraw(std::string wish) {
  const Json body = Json::Object{{"request_id", wish}};
  const auto answer = co_await GameServer::Ask(M3NetCode::Union_CancelRequest, body);
  // Without an OK both the message and the mark in granted stay, and the next OnChat asks again.
  if (answer.IsOk())
    social::M3UnChatInfo::Instance().Remove([&](const M3ChatInfo& m) { return m.request_id == wish; });
  if (answer.IsOk()) Kept().granted.Remove(wish);
}

bool M3CardMgr::Take(const CardPromise& gift) {
  CollectCardsData& album = CollectCardsData::Instance();
  // Asked before AddCard, which would make each card look owned.
  const bool isFirst = !album.HaveCard(gift.cardId);
  album.AddCard(gift.cardId, 1);
  core::EventDispatcher::Notify(event::CollectCardsDataChanged);
  return isFirst;
}

// Those that come while one such page waits join it, and those that come while it is open get one after it.
void M3CardMgr::Show() {
  if (m_unseen.empty() || m_isFetching) return;  // more may come, for the same page
  ui::AutoPopConfig page = ui::AutoPopUIManager::CreateConfig<UICtrlCollectCardsOpenBag>(
      ui::UIPopDefinitionEnum::MAIN_COLLECT_CARDS_OPEN_BAG);
  // The cards are picked when the page is made and not now, which is how later ones can still join
  // it.
  page.CreateUI = [this] { return ShowNext(); };
  // With nothing left to show, Fetch looks for gifts beyond the last six. This ends when it brings
  // none, as Show then opens no page.
  page.CompleteCallback = [this] { m_unseen.empty() ? Fetch(m_connection.Token()).Start() : Show(); };
  // Only the pages are dropped; the cards are in the album.
  page.CancelledCallback = [this] { m_unseen.clear(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

ui::IUICtrlBase* M3CardMgr::ShowNext() {
  constexpr int kOneText = 22297, kSeveralText = 22298;
  OpenBagData data;
  std::vector<Giver> givers;
  // With 8 unseen, this page takes 6 and the next one the other 2.
  while (!m_unseen.empty() && givers.size() < kMostAtOnce) {
    // Copied out, since erasing the entry would leave references to it dangling.
    const auto [card, giver, isFirst] = m_unseen.front();
    m_unseen.erase(m_unseen.begin());
    data.cards.push_back(card);
    if (isFirst) data.firsts.push_back(card);
    data.givers.emplace_back(card, PlayerOf(giver));
    givers.push_back(giver);
  }
  // Chosen before the givers outside the team are dropped, so it fits all the cards on the page.
  data.title = givers.size() == 1 ? kOneText : kSeveralText;
  std::erase_if(givers,
                [](const Giver& giver) { return !social::TeamMembers::Instance().Find(giver.first); });
  // The list is copied into the callback, which runs after this method has returned. Without a
  // giver from the team there is nobody to thank in its chat.
  if (!givers.empty()) data.thank = [givers] { ThankFor(givers); };
  return UICtrlCollectCardsOpenBag::OpenUI(std::move(data));
}

}  // namespace cards
