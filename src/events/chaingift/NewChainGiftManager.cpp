/*
 * Leads the player along a path of gifts, of which current_rank is the next. OnCollected adds
 * mushrooms to the balance; TryClaimRank spends them on a gift, while TryPurchaseRank only starts
 * a payment that OnBought completes. Both ways go through Advance, and once the last rank is
 * passed the event ends. If it ends earlier, DuePrize gathers the gifts still affordable for a
 * player who has paid. The page opens by itself when IsPageDue finds a reason, and OnPageShown
 * records that reason as used.
 */
#include "events/chaingift/NewChainGiftManager.h"

#include <algorithm>

#include "activities/GivePrize.h"
#include "activities/PrizeFrom.h"
#include "analytics/Report.h"
#include "db/ActivityDB.h"
#include "engine/base/Format.h"
#include "events/chaingift/NewChainGiftWindows.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/purchase/IAPManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "shop/wares/ShopManager.h"

namespace events {

using config::GameTable::NewChainGiftConfigTableAsset;
using config::GameTable::NewChainGiftTierTableAsset;

constexpr char kWay[] = "NewChainGift";

NewChainGiftManager::NewChainGiftManager()
    : CollectingEvent(
          {.ActivityID = 62,
           .ActivityName = "new_chain_gift",
           .IconType = home::enIconType::enNewChainGift,
           .HotfixGroups = {"hotfix_newchaingift"},
           .Page = PageOf<UICtrlNewChainGiftMain>(ui::UIPopDefinitionEnum::NEW_CHAIN_GIFT_FORCE_POP)}) {}

std::string NewChainGiftManager::GetEventTimeIds() const {
  return shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().NewChainGift;
}

// Opened anew within the same run, as after an update, it goes on.
void NewChainGiftManager::OnOpen() {
  const int loop = Schedule().GetLoopNumByTime(player::User::Instance().AppTime);
  // A rank above 0 shows that a run was set up before; an equal loop number alone wouldn't prove
  // it.
  if (loop == Data().time_loop && Data().current_rank > 0) return;
  const int order = shop::GiftOrderChooseManger::Instance().GetGiftOrder(shop::GiftType::NewChainGift);
  Data().price_tier = std::max(1, order);
  Data().time_loop = loop;
  // Part of Run(), so it must change with each new run, or a payment from an old one could match a
  // gift of this one.
  ++Data().event_loop;
  Data().current_rank = 1;
  Data().mushroom_balance = 0;
  Data().has_paid_this_cycle = false;
  Data().pop_flags = 0;
}

// ---------------------------------------------------------------- its gifts

int NewChainGiftManager::GetMaxRank() {
  // Taken over all price tiers, not just the player's. IsAllWon compares with it, so a tier with
  // fewer ranks than the longest would not reach its end. An empty table gives 0, which IsAllWon
  // doesn't take for a win.
  int max = 0;
  for (const auto& row : NewChainGiftTierTableAsset.Rows()) max = std::max(max, row.rank);
  return max;
}

const NewChainGiftTierTableData* NewChainGiftManager::GetTierConfigByRank(int rank) const {
  constexpr int kRanks = 100;
  // Tier 3 and rank 12 give id 312. Ranks must stay below 100, or they would run into the ids of
  // the next tier.
  return NewChainGiftTierTableAsset.Lookup(Data().price_tier * kRanks + rank);
}

int NewChainGiftManager::GetClaimableRewardCount() const {
  int count = 0, left = Data().mushroom_balance;
  // Walks on as if each gift were claimed in turn. With 10 mushrooms and costs of 3, 4 and 5, the
  // first two leave 3, so the count is 2. A gift for money stops it even if those behind it could
  // be afforded. Past the last gift the lookup gives null, which ends the loop.
  for (int rank = Data().current_rank;; ++rank, ++count) {
    const auto* row = GetTierConfigByRank(rank);
    if (!row || row->is_paid || row->mushroom_cost > left) return count;
    left -= row->mushroom_cost;
  }
}

void NewChainGiftManager::Advance(int rank) {
  Data().current_rank = rank + 1;
  analytics::Report(
      "NewChainGift_Reward_Claim",
      {{"treasure_rank", std::to_string(rank)}, {"personal_event_loop", std::to_string(Data().event_loop)}});
}

rewards::RewardList NewChainGiftManager::TryClaimRank(int rank) {
  const auto* row = GetTierConfigByRank(rank);
  // Only the next gift can be claimed, so a second tap on the same one gets an empty list and
  // costs nothing.
  if (rank != Data().current_rank || !row || row->is_paid || row->mushroom_cost > Data().mushroom_balance)
    return {};
  // The cost is taken and the rank moved before the refresh is sent, so that listeners see the new
  // balance and the next gift.
  Data().mushroom_balance -= row->mushroom_cost;
  rewards::RewardList given =
      rewards::RewardManager::Instance().SendReward(row->reward_id, kWay, {.delay = true});
  Advance(rank);
  core::EventDispatcher::Notify(event::RefreshNewChainGiftUI);
  if (IsAllWon()) End();
  return given;
}

// ---------------------------------------------------------------- those that cost money

// A payment names its gift, and holds what is in it: so it is had however late it is paid.
std::string NewChainGiftManager::Run() const {
  // The fifth gift of the third run is "3:5". Any advance changes it, so a payment matches only
  // while its gift is still the next.
  return std::to_string(Data().event_loop) + ":" + std::to_string(Data().current_rank);
}

std::string NewChainGiftManager::RunOf(const shop::StoreWaresInfo& ware) const {
  const auto* next = GetTierConfigByRank(Data().current_rank);
  return next && next->shop_id == ware.ID ? Run() : std::string();
}

rewards::RewardList NewChainGiftManager::ContentsOf(const shop::StoreWaresInfo& ware) const {
  const auto& rows = NewChainGiftTierTableAsset.Rows();
  // Sought by ware in all tiers, independent of the current rank. If rows share a ware, the first
  // one decides the contents.
  const auto row = std::ranges::find(rows, ware.ID, &NewChainGiftTierTableData::shop_id);
  return row == rows.end() ? rewards::RewardList()
                           : rewards::RewardManager::Instance().GetRewardBundle(row->reward_id);
}

bool NewChainGiftManager::TryPurchaseRank(int rank, int standingSeconds) {
  const auto* row = GetTierConfigByRank(rank);
  // True means just that the purchase was started. The rank doesn't move here but in OnBought, so
  // a payment broken off leaves the path as it was.
  if (rank != Data().current_rank || !row || !row->is_paid) return false;
  const shop::Ware ware = shop::ShopManager::Instance().LookUpById(row->shop_id);
  shop::IAPManager& store = shop::IAPManager::Instance();
  if (!ware || !store.IsInitalizedAndDoSomething(true)) return false;
  analytics::Report("NewChainGift_Purchase_Click",
                    {{"treasure_rank", std::to_string(rank)},
                     {"tools_number", std::to_string(Data().mushroom_balance)},
                     {"goods_price", engine::Format("{}", ware->DollarPrice)},
                     {"Goods_Name", ware->Name},
                     {"personal_event_loop", std::to_string(Data().event_loop)}});
  constexpr auto kFrom = shop::PurchaseFrom::ShowClick;  // however the page was opened
  shop::ShopManager::Instance().OnAddShopClickGoodsEvent(*ware, kFrom, standingSeconds);
  store.BuyIAPItem(ware, kFrom);
  return true;
}

void NewChainGiftManager::ReportShown(const std::string& from) const {
  analytics::Report(ReportNames().shown, {{"page_from", from},
                                          {"tools_number", std::to_string(Data().mushroom_balance)},
                                          {"personal_event_loop", std::to_string(Data().event_loop)}});
}

void NewChainGiftManager::OnBought(const shop::Purchase& purchase) {
  // A late payment doesn't move the path. Nor does the same one arriving twice, since Advance
  // below has changed Run() by then.
  if (purchase.offer != Run()) return;
  // DuePrize below tests this flag, so it must be set first: this payment may be the very one that
  // entitles the player to the rest.
  Data().has_paid_this_cycle = true;
  Advance(Data().current_rank);
  if (IsAllWon()) return End();
  if (State() == ActivityState::ON || IsSettling()) return;
  const std::optional<EventPrize> rest = DuePrize();  // the end has passed without it
  if (!rest) return;
  ui::AutoPopConfig page = rest->window(rest->popId, activities::Give(*rest));
  page.MayWait = false;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

// ---------------------------------------------------------------- levels bring mushrooms

static int DropOfLevel(const NewChainGiftConfigTableData& row) {
  using config::LevelDifficulty;
  // Any difficulty other than Hard and SuperHard brings the normal number.
  const LevelDifficulty difficulty = level::LevelManager::Instance().CurrentLevelScriptable().data.difficulty;
  return difficulty == LevelDifficulty::SuperHard ? row.drop_super_hard
         : difficulty == LevelDifficulty::Hard    ? row.drop_hard
                                                  : row.drop_normal;
}

int NewChainGiftManager::HardLevelMagnification() const {
  const auto* row = NewChainGiftConfigTableAsset.Lookup(1);
  // Whole numbers only: a drop of 5 against a normal 2 gives 2. A normal drop of 0 would divide by
  // zero, so it gives 1, as does a missing row.
  return row && row->drop_normal > 0 ? DropOfLevel(*row) / row->drop_normal : 1;
}

int NewChainGiftManager::CollectedInLevel() {
  const auto* row = NewChainGiftConfigTableAsset.Lookup(1);
  if (!IsUnderWay() || State() != activities::ActivityState::ON || !row) return 0;
  const int count = WithBuffs(DropOfLevel(*row));
  // Doubles what the buffs have already raised: 4 after WithBuffs become 8.
  return level::LevelManager::Instance().SuperCardBuff.SuperPropeller ? 2 * count : count;
}

void NewChainGiftManager::OnCollected(int mushrooms) {
  if (mushrooms < 1) return;
  // Added before IsPageDue is asked, as these mushrooms may be what makes a further gift
  // affordable.
  Data().mushroom_balance += mushrooms;
  core::EventDispatcher::Notify(event::RefreshNewChainGiftUI);
  if (IsPageDue()) OpenPage();
}

// It opens by itself once the mushrooms are enough for all gifts up to one of these, each once in a run; those for money
// on the way there are left to the player. Where they have become enough for several meanwhile, the last one counts.
int NewChainGiftManager::GetNextCycleForcePopRank() const {
  const auto* config = NewChainGiftConfigTableAsset.Lookup(1);
  if (!config || State() != ActivityState::ON) return 0;
  const auto ranks = db::ActivityDB::SplitIds(config->force_pop_ranks, '|');
  // With 6 mushrooms, costs of 2, 0, 3 and 4 and the ranks "1|3", the walk pays for the first
  // three, has 1 left and stops at the fourth; reached is 3. Unlike in GetClaimableRewardCount, a
  // gift for money doesn't stop it.
  int left = Data().mushroom_balance, reached = 0;
  for (int rank = Data().current_rank;; ++rank) {
    const auto* gift = GetTierConfigByRank(rank);
    if (!gift || gift->mushroom_cost > left) break;
    left -= gift->mushroom_cost;
    if (std::ranges::count(ranks, rank) > 0) reached = rank;
  }
  // Bit n stands for rank n, so rank 3 is marked by 8. Bit 0 stays clear, and a reached of 0 gives
  // 0 either way. Ranks listed for opening must fit into the bits of an int.
  return Data().pop_flags >> reached & 1 ? 0 : reached;
}

bool NewChainGiftManager::IsPageDue() {
  const bool isNews = Data().career_first_pop_shown == 0 && NewChainGiftConfigTableAsset.Lookup(1);
  return isNews || GetNextCycleForcePopRank() > 0;
}
void NewChainGiftManager::OnPageShown() {
  Data().career_first_pop_shown = 1;
  // Asks for the rank again and marks it, whatever the page was opened for. Without the mark,
  // IsPageDue would stay true after each won level.
  if (const int rank = GetNextCycleForcePopRank()) Data().pop_flags = Data().pop_flags | 1 << rank;
}

// ---------------------------------------------------------------- its end

// Who has paid gets what the mushrooms are still enough for.
std::optional<EventPrize> NewChainGiftManager::DuePrize() {
  constexpr int kPathText = 914945;
  const int count = GetClaimableRewardCount();
  // While the event is on, the player claims the gifts one by one, so nothing is due yet.
  if (State() == ActivityState::ON || !Data().has_paid_this_cycle || count < 1) return {};
  // From rank 3 with a count of 2, next is 5: gifts 3 and 4 are put together, and the rank later
  // moves to 5.
  const int next = Data().current_rank + count;
  int left = Data().mushroom_balance;
  rewards::RewardList all;
  for (int rank = Data().current_rank; rank < next; ++rank) {
    // The lookup can't give null here, as GetClaimableRewardCount has counted only ranks that have
    // a row.
    const NewChainGiftTierTableData& row = *GetTierConfigByRank(rank);
    const auto gift = rewards::RewardManager::Instance().GetRewardBundle(row.reward_id);
    all.insert(all.end(), gift.begin(), gift.end());
    left -= row.mushroom_cost;
  }
  return activities::PrizeFrom<rewards::UICtrlCommonReward, kPathText>(
      {.popId = ui::UIPopDefinitionEnum::NEW_CHAIN_GIFT_REWARD,
       .rewards = all,
       .fromWay = kWay,
       .onGiven = [next, left, count] {
         analytics::Report("NewChainGift_Reward_Unclaim",
                           {{"unclaimed_num", std::to_string(count)},
                            {"personal_event_loop", std::to_string(Data().event_loop)}});
         // Moved only once the gifts are given; until then the same prize stays due. Afterwards
         // the next rank is the one that stopped the count, so DuePrize finds nothing more.
         Data().current_rank = next, Data().mushroom_balance = left;
       }});
}

}  // namespace events
