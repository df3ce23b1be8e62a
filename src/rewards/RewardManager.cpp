/*
 * Carries rewards from a request to the player's property. The SendReward overloads settle what is
 * given; for bundles and lists, Deal then marks the claim, tells the album of card packs and hands
 * on the items in order. DealRewardItem decides for each whether it waits for a choice of card, is
 * parked, or goes through SyncReward2Property to buffs, boosts or the backpack. The number of a
 * parked item travels back up into the returned list, so that whatever shows it can pay it.
 */
#include "rewards/RewardManager.h"

#include <algorithm>

#include "boosters/buffs/BuffManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "cards/CollectCardsMgr.h"
#include "cards/WildCards.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/Looks.h"
#include "rewards/RewardTables.h"

namespace rewards {

using cards::CollectCardsMgr;
using core::DebugView;
using engine::Format;

// ---------------------------------------------------------------- bundles

static const RewardList* FindGroup(int id, int group) {
  const RewardTableData* row = config::GameTable::RewardTableAsset.Lookup(id);
  if (!row) {
    DebugView::Assert(Format("Cannot Find ID = {0} in RewardTable", id));
    return nullptr;
  }
  constexpr int kMostGroups = 5;
  const int count = int(row->RewardDatasGroup.size());
  // Both limits count: of three groups, 4 is refused, and of seven, 6 is.
  if (group < 1 || group > std::min(count, kMostGroups)) {
    DebugView::Assert(
        Format("Cannot Find Group Number (1 to 5) = {0} in RewardTable, ID = {1} "
               "data.RewardDatasGroup.Count = {2}",
               group, id, count));
    return nullptr;
  }
  // Groups count from 1, the vector from 0. This points into the table itself; GetRewardBundle
  // hands out a copy, which callers may change.
  return &row->RewardDatasGroup[size_t(group - 1)];
}

RewardList RewardManager::GetRewardBundle(int id, int group, bool replaceReward) const {
  const RewardList* rewards = FindGroup(id, group);
  if (!rewards) return {};
  return replaceReward ? RewardCheckManager::CheckReward(*rewards) : *rewards;
}

std::map<boosters::ActionSpace, RewardList> RewardManager::GetRewardActionSpaceGroupBundle(int id,
                                                                                           int group) const {
  std::map<boosters::ActionSpace, RewardList> spaces;
  for (const RewardData& reward : GetRewardBundle(id, group, false)) {
    // Items without a row in the catalogue have no space and are left out.
    if (const auto* product = reward.GetBoostData()) spaces[product->ActionSpace].push_back(reward);
  }
  return spaces;
}

// ---------------------------------------------------------------- giving

RewardList RewardManager::SendReward(int rewardId, const std::string& fromWay, const SendOptions& options) {
  // Fetched without replacement, because GetRewardBundle knows nothing of options.removed. The
  // replacement follows once, with it.
  RewardList rewards = GetRewardBundle(rewardId, options.group, false);
  if (!options.ignoreReplace) rewards = RewardCheckManager::CheckReward(rewards, options.removed);
  return Deal(rewards, fromWay, options, rewardId);
}

RewardList RewardManager::SendReward(const RewardList& rewards, const std::string& fromWay,
                                     const SendOptions& options) {
  return Deal(RewardCheckManager::CheckReward(rewards, options.removed), fromWay, options, -1);
}

RewardList RewardManager::SendReward(const RewardData& reward, const std::string& fromWay,
                                     const SendOptions& options) {
  RewardData given = RewardCheckManager::CheckSingleRewardReplace(reward);
  // This way doesn't pass through Deal, so it has to mark the claim itself, before the item is
  // dealt.
  if (options.mark) options.mark();
  given.parked = DealRewardItem({{given.rewardId, given.rewardNum, fromWay, options.gainFrom}}, options);
  return {given};
}

RewardList RewardManager::SendRewardByNum(int boostID, int num, const std::string& fromWay,
                                          const SendOptions& options) {
  if (boostID == BoostProductId::Coin && num < 1) {
    DebugView::Assert(Format("SendRewardByNum: boostID:{0} num:{1} fromWay:{2} gainFrom:{3} delay:{4}",
                             boostID, num, fromWay, int(options.gainFrom), options.delay));
  }
  // Comes before the mark, so a negative count leaves the claim due. A count of 0 goes on.
  if (num < 0) return {};
  if (options.mark) options.mark();
  RewardData given{boostID, num};
  if (given.IsCardPack()) CollectCardsMgr::Instance().AddPacks({{boostID, 1}}, fromWay, false);
  given.parked = DealRewardItem({{boostID, num, fromWay, options.gainFrom}}, options);
  return {given};
}

RewardList RewardManager::Deal(const RewardList& rewards, const std::string& fromWay,
                               const SendOptions& options, int subRewardID) {
  // An empty list returns before the mark: what held nothing isn't used up.
  if (rewards.empty()) return {};
  if (options.mark) options.mark();
  // The album gets the whole list at once, before the single items are dealt. The packs still take
  // their turn in the loop below.
  if (HasCollectPack(rewards)) CollectCardsMgr::Instance().AddPacks(rewards, fromWay, options.isDoubled);
  RewardList given = GetRewardGrantOrder(rewards);
  for (RewardData& reward : given) {
    reward.parked = DealRewardItem(
        {{reward.rewardId, reward.rewardNum, fromWay, options.gainFrom}, subRewardID}, options);
  }
  return given;
}

// Only wild cards move, and only among the places that wild cards held: golden, coin, silver
// becomes silver, coin, golden. Cards of the same kind keep their order.
RewardList RewardManager::GetRewardGrantOrder(const RewardList& rewards) {
  const auto isWildCard = [](const RewardData& reward) { return reward.GetItemType() == ItemType::WildCard; };
  RewardList ordered = rewards, wildCards;
  std::copy_if(rewards.begin(), rewards.end(), std::back_inserter(wildCards), isWildCard);
  std::stable_partition(wildCards.begin(), wildCards.end(), [](const RewardData& card) {
    return cards::CollectCardConfigExtend::GetWildCardType(card.rewardId) ==
           cards::CollectCardConfigExtend::WildCardTypeSilver;
  });
  auto next = wildCards.begin();
  for (RewardData& reward : ordered) {
    // The same test picked the cards and finds their places, so next can't run past the end.
    if (isWildCard(reward)) reward = *next++;
  }
  return ordered;
}

int RewardManager::DealRewardItem(const DealRewardItemStruct& deal, const SendOptions& options) {
  const RewardParam& item = deal.item;
  const RewardData reward{item.RewardID};
  const ItemType type = reward.GetItemType();
  // An id that the catalogue doesn't know ends here, and nothing is given.
  if (type == ItemType::none) return 0;
  // Must come before the question of delay, or a wild card would be parked.
  if (type == ItemType::WildCard) return DealNativeWildCardReward(deal, options);
  // Looks are given at once even when a delay is asked for, so their number is 0.
  if (!options.delay || IsLook(reward)) return SyncReward2Property(item), 0;
  return DelayRewardManager::Instance().AddDelayReward({.BoosterID = item.RewardID,
                                                        .BoosterCount = item.Count,
                                                        .SubRewardID = deal.SubRewardID,
                                                        .FromWay = item.FromWay,
                                                        .GainFrom = item.GainFrom});
}

// The player chooses the card that it stands for, so it is never parked.
int RewardManager::DealNativeWildCardReward(const DealRewardItemStruct& deal, const SendOptions& options) {
  if (deal.item.Count < 1) return 0;
  // Asked for a single card, so that the replacement is the worth of one and can be multiplied by
  // the count below.
  const RewardData one{deal.item.RewardID, 1};
  const RewardData given = RewardCheckManager::CheckSingleRewardReplace(one);
  if (given.GetItemType() == ItemType::WildCard) {
    // The fallback is looked up as if the event were off, since the player may find no card to
    // choose later. It too is for one card.
    cards::WildCardRewardFlow::Enqueue(
        {deal.item, RewardCheckManager::CheckSingleRewardReplace(one, true), !options.deferWildCards});
    return 0;
  }
  DealRewardItemStruct replaced = deal;
  replaced.item.RewardID = given.rewardId;
  // 3 wild cards that are each worth 50 become 150 of the new item.
  replaced.item.Count *= given.rewardNum;
  replaced.item.FromWay = core::CommonSourceAlias::WildCard;
  // Ends after one more round, because the item is no wild card any more. It can now be parked
  // like others.
  return DealRewardItem(replaced, options);
}

void RewardManager::SyncReward2Property(const RewardParam& item) {
  const BoostProductTableData* product = BackpackManager::GetBoostProduct(item.RewardID);
  if (!product) return;
  if (product->ItemType == ItemType::WildCard) {
    // DealRewardItem sends wild cards elsewhere, so this serves callers that come here directly.
    // With default options the card is chosen now.
    DealNativeWildCardReward({item}, {});
    return;
  }
  // The buff is asked first: an item with a BuffId goes to the buffs whatever its type, and never
  // reaches the backpack.
  if (product->BuffId >= 1) return boosters::BuffManager::Instance().AddBuff(product->BuffId, item.Count);
  if (product->ItemType == ItemType::DoubleBoostToken) {
    // 2 tokens with an ExtParam of 3 add 6.
    return boosters::DoubleBoostManager::Instance().AddCount(item.Count * product->ExtParam, item.FromWay);
  }
  if (product->ItemType == ItemType::DoubleRepayBuff) {
    // Minutes become seconds: an ExtParam of 15, twice, adds 1800. Starting with 60.0 keeps the
    // product out of int.
    return boosters::BuffSystemManager::Instance().AddRepayBuff(60.0 * product->ExtParam * item.Count);
  }
  BackpackManager::Instance().AddNewBackpackItem(item);
}

// ---------------------------------------------------------------- coupons

RewardList RewardManager::BuildBoostedContents(const RewardList& rewards) {
  RewardList boosted = rewards;
  for (RewardData& reward : boosted) reward.rewardNum *= 2;
  return boosted;
}

RewardList RewardManager::SendCouponBoostedReward(int rewardId, const std::string& fromWay,
                                                  const SendOptions& options) {
  // Replaced first and doubled afterwards, so what took the place of an item is doubled as well.
  return Deal(BuildBoostedContents(GetRewardBundle(rewardId, options.group)), fromWay, options, rewardId);
}

// ---------------------------------------------------------------- showing

void SortRewards(RewardList& rewards) {
  // Highest SortId first. Equal ones keep their order, and items without a row count as 0.
  std::stable_sort(rewards.begin(), rewards.end(),
                   [](const RewardData& a, const RewardData& b) { return a.SortId() > b.SortId(); });
}

bool HasCollectPack(const RewardList& rewards) {
  return std::any_of(rewards.begin(), rewards.end(), [](const auto& reward) { return reward.IsCardPack(); });
}

std::string GetLimitBoostTimeShowStr(const BoostProductTableData& product, int count) {
  constexpr int kHour = 60, kDay = 24 * kHour, kHours = 953004;
  const auto* buff = config::GameTable::BuffTableAsset.Lookup(product.BuffId);
  // The buff's LifeTime is in seconds, ExtParam already in minutes.
  const int minutes = (buff ? int(buff->LifeTime) / 60 : product.ExtParam) * count;
  // 1590 minutes make 1 day, 2 hours and 30 minutes.
  const int days = minutes / kDay, hours = minutes % kDay / kHour, rest = minutes % kHour;
  std::string text;
  const auto add = [&](const std::string& number, int unit) {
    const std::string part = engine::FormatText(config::GameTable::GetStr(unit), number);
    const bool hasBlanks = part.find(' ') != std::string::npos;  // "1 T 2 h"
    text += (hasBlanks && !text.empty() ? " " : "") + part;
  };
  if (days > 0) add(std::to_string(days), 953003);
  // Two bytes are the digit and a unit of one letter, as in "1h". A unit with a blank or a letter
  // of several bytes is longer.
  const bool areUnitsShort = engine::FormatText(config::GameTable::GetStr(kHours), 1).size() == 2;
  if (hours > 0 && rest > 0 && !areUnitsShort) {  // "1 ชม. 30 นาที" would find no room beside its picture
    // 65 minutes are written as 1:05 with the unit of hours alone.
    add(engine::Format("{}:{:02}", hours, rest), kHours);
  } else {
    if (hours > 0) add(std::to_string(hours), kHours);
    if (rest > 0) add(std::to_string(rest), 953005);
  }
  // Less than a minute leaves the text empty.
  return text;
}

}  // namespace rewards
