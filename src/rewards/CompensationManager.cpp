/*
 * Takes a list of ids from the game server, claims them one at a time and gives what each answer
 * holds. OnCompensationList fills m_compensations, OnFixedUpdate starts a request for the front
 * id, and the answer removes that id before its reward is given and its page queued. The next
 * request is held back by m_isRequestRewarding while one runs, and by the MAIN_COMPENSATION page
 * after that. ServerGifts keeps the marks of what was given, and is asked both when the list comes
 * and when the answer does.
 */
#include "rewards/CompensationManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "cards/CollectCardsData.h"
#include "cards/WildCards.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/LooseFields.h"
#include "engine/loop/Time.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/GameServer.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "rewards/ui/RareRewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace rewards {

using engine::Json;
using engine::ReadLoosely;
using net::GameServer;
using net::M3NetCode;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kTitle = 916900, kText = 21349, kOk = 10065;
constexpr const char* kWay = core::CommonSourceAlias::CompensationReward;

}  // namespace

RewardList Compensation::Rewards() const {
  RewardList rewards;
  for (const Item& item : content) {
    RewardData reward{item.item_id, item.num};
    const auto* product = reward.GetBoostData();
    if (!product || item.num < 1) continue;
    // Only a MaxCount above 0 caps: with 5, a num of 8 gives 5 and a num of 3 stays 3.
    if (product->MaxCount > 0) reward.rewardNum = std::min(item.num, product->MaxCount);
    rewards.push_back(reward);
  }
  return rewards;
}

CompensationManager::CompensationManager() {
  GameServer::Listen(M3NetCode::Union_Compensations,
                     engine::On<&CompensationManager::OnCompensationList>(this));
}

void CompensationManager::OnCompensationList(const Json& data) {
  // A list that comes while ids still wait replaces them but keeps this time, so repeated lists
  // can't put off the claim.
  if (m_compensations.empty()) m_namedAt = engine::Time::Real();
  m_compensations.clear();
  for (const Json& each : data["compensations"].Items()) {
    const auto id = ReadLoosely<std::string>(each);
    if (!id.empty() && !ServerGifts::Instance().Has(kWay, id)) m_compensations.push_back(id);
  }
}

// Home may be built anew with what the cloud knows, and its queue of pages with it.
void CompensationManager::OnFixedUpdate() {
  constexpr double kPatience = 30;  // seconds
  if (m_compensations.empty() || m_isRequestRewarding) return;
  const net::QNDataSyncManager& cloud = net::QNDataSyncManager::Instance();
  if (cloud.GetPendingReinstallData()) return;  // he is asked which of two games goes on
  // Without a ready account the claim waits out kPatience: named at second 100, it may start from
  // second 130.
  if (!cloud.IsAccountReady() && engine::Time::Real() < m_namedAt + kPatience) return;
  if (AutoPopUIManager::Instance().HasPop(MAIN_COMPENSATION)) return;  // the one before is being shown
  SendRewardRequest(m_compensations.front()).Start();
}

// One that isn't answered makes room for the next. The server names it again when the player has returned.
engine::Task<> CompensationManager::SendRewardRequest(std::string id) {
  m_isRequestRewarding = true;
  const Json body = Json::Object{{"compensation_id", id}};
  const GameServer::Answer answer = co_await GameServer::Ask(M3NetCode::Union_Compensation_Claim, body);
  m_isRequestRewarding = false;
  // Done for a failed answer too, or the next update would ask for the same id again. It goes by
  // value because a new list may have replaced the old one during the wait, and the id need not be
  // in front any more.
  std::erase(m_compensations, id);
  const auto gift = ReadLoosely<Compensation>(answer.data["compensation"]);
  if (!answer.IsOk() || gift.compensation_id != id) co_return;
  if (!ServerGifts::Instance().Has(kWay, id)) SendCompensationReward(gift);
}

// Given with its mark, and then shown: no kill can part them. Its cards wait until it has been announced.
void CompensationManager::SendCompensationReward(const Compensation& gift) {
  ServerGifts::Instance().Keep({kWay, gift.compensation_id, gift.Rewards()});
  // The page needs this returned list rather than gift.Rewards(), as its entries carry the numbers
  // by which parked rewards land.
  const RewardList rewards =
      RewardManager::Instance().SendReward(gift.Rewards(), kWay, {.delay = true, .deferWildCards = true});
  // Held under kWay until the page opens and frees them under the same key.
  cards::CollectCardsData::Instance().HoldPacks(kWay, kWay);
  const int text = config::GameTable::GetStr(gift.desc).empty() ? kText : gift.desc;
  // When no item passed the checks, the player still gets the text, on a page with just the OK
  // button.
  ui::AutoPopConfig pop =
      rewards.empty()
          ? AutoPopUIManager::CreateConfig<ui::UICtrlCommonConfirmTip>(
                MAIN_COMPENSATION, {.Title = kTitle, .Content = text, .YesStrId = kOk, .IsHideNoBtn = true})
          : AutoPopUIManager::CreateConfig<UICtrlCompensationReward>(
                MAIN_COMPENSATION, {.RewardDataList = rewards, .ContentStrId = text});
  pop.OpenCallback = [] {
    cards::CollectCardsData::Instance().FreePacks(kWay);
    analytics::Report("CompensationReward_Show");
  };
  pop.CompleteCallback = &cards::WildCardRewardFlow::CheckPendingRecovery;
  AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

}  // namespace rewards
