/*
 * Runs an offer made of a row of wagons, some free and some sold, which are emptied strictly in
 * order. The player's stage names the wagon in front, and PullUp moves it on by one and pays the
 * gifts for the lollies collected. A free wagon goes through OnDealPurchase at once, while a sold
 * one waits there for the store and moves on in OnBought. Run number and stage together identify a
 * payment, so that a late one doesn't move a later run. When a run ends, free wagons that were
 * paid for are emptied for the player.
 */
#include "events/gifttrain/EverlastingTreasureManager.h"

#include <algorithm>

#include "activities/EventPrize.h"
#include "activities/festivals/FestivalSkinManager.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/gifttrain/EverlastingTreasureWindows.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/ShowAtHome.h"
#include "shop/purchase/IAPManager.h"
#include "shop/strategy/GiftBagManager.h"
#include "shop/strategy/PurchasePopManager.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "shop/wares/ShopManager.h"

namespace events {

using config::GameTable::EverlastingTreasureRewardTableAsset;
using config::GameTable::EverlastingTreasureTableAsset;
using core::CommonSourceAlias::EverlastingTreasure;
using player::User;
using rewards::RewardManager;

constexpr int kTrainText = 919400;

EverlastingTreasureManager::EverlastingTreasureManager()
    : OfferOf({.ActivityID = 15,
               .ActivityName = "everlasting_treasure",
               .IconType = home::enIconType::enEverlastingTreasure,
               .HotfixGroups = {"everlastingtreasure"},
               .Page = activities::PageOf<UICtrlEverlastingTreasureNew>(
                   ui::UIPopDefinitionEnum::EVERLASTING_TREASURE_FORCE_POP)}) {
  core::EventDispatcher::AddListener(player::event::OnNewDay,
                                     engine::On<&EverlastingTreasureManager::OnNewDay>(this));
}

std::string EverlastingTreasureManager::GetEventTimeIds() const {
  return shop::SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().everlasting_treasure;
}

// ---------------------------------------------------------------- a run

// Begun as the one before ends, too: who has emptied that one finds the next.
void EverlastingTreasureManager::OnOpen() {
  User& user = User::Instance();
  user.AddGiftBagOpenTimes(int(shop::ENGiftBagType::everlastingTreasure));
  user.EverlastingTreasureCurStage = 1;
  // The new run number is what makes payments of the run before differ from Run(), although the
  // stages start at 1 again.
  EverlastingTreasureData::Instance().run = Record().OpenLoop();
  user.EverlastingTreasureCirclePopCount = 0;
  ++user.EverlastingTreasureActivityOpenTime;
}

void EverlastingTreasureManager::OnClose() {
  // Counted before the wagons are emptied, since that moves the stage. Free wagons in front of the
  // first sold one are reported too, but not given out below.
  const int left = GetUnClaimNum(Stage());
  if (left > 0) {
    analytics::Report(
        "EverlastingTreasure_Reward_Unclaim",
        WithRun({{"treasure_state", std::to_string(Stage())}, {"unclaimed_num", std::to_string(left)}}));
  }
  EmptyWhatIsPaid();
}

// The later run counts, and in the same one who is further.
void EverlastingTreasureManager::OnRemoteChangeStage(int run, int stage, int activityType) {
  User& user = User::Instance();
  auto& own = EverlastingTreasureData::Instance().run;
  // Pairs compare the run first: run 3 at stage 1 beats run 2 at stage 9. An equal state changes
  // nothing.
  if (std::pair(run, stage) <= std::pair(own.Get(), user.EverlastingTreasureCurStage.Get())) return;
  own = run;
  user.EverlastingTreasureCurStage = stage;
  user.EverlastingTreasureActivityType = std::max(activityType, 1);
}

analytics::Parameters EverlastingTreasureManager::WithRun(analytics::Parameters values) const {
  const User& user = User::Instance();
  values.insert(values.end(), {{"treasure_level", "default"},
                               {"level_change", user.EverlastingTreasurePChangeStr},
                               {"treasure_ui", "EverlastingTreasure"},
                               {"activity_id", std::to_string(Schedule().GetTimeCtrlId())},
                               {"event_loop", std::to_string(user.EverlastingTreasureActivityOpenTime)}});
  return values;
}

static std::string Theme() {
  using enum activities::FestivalSkinFeatureId;
  return std::to_string(activities::FestivalSkinManager::Instance().GetSkinId(EverlastingTreasure));
}

// ---------------------------------------------------------------- its wagons

int EverlastingTreasureManager::Stage() const {
  // A stored stage of 0, as before the first run, counts as the first wagon.
  return std::max(1, int(User::Instance().EverlastingTreasureCurStage));
}
const EverlastingTreasureTableData* EverlastingTreasureManager::Wagon(int stage) {
  return EverlastingTreasureTableAsset.Lookup(stage);
}

// Free ones behind one that is sold were paid for with it.
static bool IsPaid(int stage) {
  // With wagon 3 sold and the others free, stages 1 to 3 are unpaid and 4 onward are paid. The
  // sold wagon itself doesn't count, as it is still to be bought while it stands in front.
  return std::ranges::any_of(EverlastingTreasureTableAsset.Rows(),
                             [&](const auto& row) { return row.IsPurchase && row.ID < stage; });
}

activities::EventTokens EverlastingTreasureManager::TokensLeft() const {
  // Free wagons that nobody has paid for are not owed, so they count as none and lapse with the
  // run.
  return {.count = IsPaid(Stage()) ? GetUnClaimNum(Stage()) : 0};
}

static void Append(rewards::RewardList& all, const rewards::RewardList& more) {
  all.insert(all.end(), more.begin(), more.end());
}

static rewards::RewardList Empty(int stage, bool isParked = false) {
  // The wagon must exist, as the pointer is used without a check; callers make sure of it first.
  // The stage isn't moved here, that is left to PullUp.
  return RewardManager::Instance().SendReward(
      EverlastingTreasureManager::Wagon(stage)->RewardID3, EverlastingTreasure,
      {.gainFrom = IsPaid(stage) ? player::GainFrom::Purchase : player::GainFrom::Reward, .delay = isParked});
}

// Once nobody can tap on them any more.
void EverlastingTreasureManager::EmptyWhatIsPaid(rewards::RewardList given) {
  // The count is taken anew after each wagon, so its limit of seven doesn't cut a longer row
  // short. The loop stops at the next sold wagon or behind the last one.
  while (TokensLeft().count > 0) {
    Append(given, Empty(Stage(), true));
    Append(given, PullUp(true));
  }
  // The gifts are sent parked and shown together once, along with whatever the caller brought.
  rewards::ShowAfterThanks(std::move(given), kTrainText);
}

// Whoever is on its page may empty what he has paid for. It doesn't come again for that.
bool EverlastingTreasureManager::OnSettle() {
  const auto* page = UICtrlEverlastingTreasureNew::UICtrl();
  // True lets the run end now. While the page is active the answer is false, and OnPageLeft ends
  // the run later.
  return !page || !page->IsActive();
}

void EverlastingTreasureManager::OnPageLeft() {
  if (IsSettling()) End();
}

int EverlastingTreasureManager::GetUnClaimNum(int stage) {
  // No more than this many wagons are counted. With 4 and 5 free and 6 sold, stage 4 gives 2; a
  // sold wagon in front gives 0, and so does a stage past the last one.
  constexpr int kInSight = 7;
  int count = 0;
  while (count < kInSight && Wagon(stage + count) && !Wagon(stage + count)->IsPurchase) ++count;
  return count;
}

bool EverlastingTreasureManager::OnDealPurchase(int stage, float standingSeconds) {
  const EverlastingTreasureTableData* wagon = Wagon(stage);
  // A second tap on the same wagon fails here, because the first has already moved the stage on.
  if (!wagon || stage != Stage() || !IsOpen()) return false;
  // Free wagons are done within this call. The lists of gifts are dropped, so nothing is shown
  // from here.
  if (!wagon->IsPurchase) return Empty(stage), PullUp(), true;
  const shop::Ware ware = shop::ShopManager::Instance().LookUpById(wagon->ShopID);
  shop::IAPManager& store = shop::IAPManager::Instance();
  if (!ware || !store.IsInitalizedAndDoSomething(true)) return false;
  const auto* page = UICtrlEverlastingTreasureNew::UICtrl();
  // A page that isn't there counts as opened by a tap.
  const bool isTapped = !page || page->IsOpenedByTap();
  const auto from = isTapped ? shop::PurchaseFrom::IconClick : shop::PurchaseFrom::ShowClick;
  shop::ShopManager::Instance().OnAddShopClickGoodsEvent(*ware, from, int(standingSeconds));
  analytics::Report("EverlastingTreasure_Purchase_Click",
                    WithRun({{"treasure_state", std::to_string(stage)},
                             {"Goods_Name", ware->Name},
                             {"goods_price", engine::Format("{}", ware->DollarPrice)}}));
  // The stage stays where it is until OnBought. True therefore means that the purchase has been
  // started, not that it is paid.
  store.BuyIAPItem(ware, from);
  return true;
}

// A payment names its run and its wagon. Late, or twice, it still brings what was in there, and moves no other one.
std::string EverlastingTreasureManager::Run() const {
  // Written as run and stage, for example "3:5". OnBought reads this format back, so the two have
  // to change together.
  return std::to_string(EverlastingTreasureData::Instance().run) + ":" + std::to_string(Stage());
}

std::string EverlastingTreasureManager::RunOf(const shop::StoreWaresInfo& ware) const {
  const EverlastingTreasureTableData* first = Wagon(Stage());
  // Only the ware of the wagon in front gets a name, since the current stage says nothing about
  // another one.
  return first && first->ShopID == ware.ID ? Run() : std::string();
}

rewards::RewardList EverlastingTreasureManager::ContentsOf(const shop::StoreWaresInfo& ware) const {
  const auto& wagons = EverlastingTreasureTableAsset.Rows();
  // Found by the ware and not by the stage, so a late payment gets its own contents wherever the
  // player is now. If wagons share a ware, the first of them counts.
  const auto wagon = std::ranges::find(wagons, ware.ID, &EverlastingTreasureTableData::ShopID);
  return wagon == wagons.end() ? rewards::RewardList()
                               : RewardManager::Instance().GetRewardBundle(wagon->RewardID3);
}

void EverlastingTreasureManager::OnBought(const shop::Purchase& purchase) {
  analytics::Report("EverlastingTreasure_Purchase_Success",
                    WithRun({{"treasure_state", std::to_string(Stage())},
                             {"Goods_Name", purchase.ware->Name},
                             {"goods_price", engine::Format("{}", purchase.ware->DollarPrice)},
                             {"current_theme", Theme()}}));
  // Both stay 0 if the offer can't be read, and then neither branch below applies.
  int run = 0, stage = 0;
  std::sscanf(purchase.offer.c_str(), "%d:%d", &run, &stage);
  // The paid wagon is still in front. A repeated payment for "3:5" finds "3:6" here and, as its
  // run is the current one, does nothing further: the free wagons behind are still there to be
  // tapped.
  if (purchase.offer == Run()) {
    const auto* page = UICtrlEverlastingTreasureNew::UICtrl();
    const bool isSeen = page && page->IsActive();  // the page shows what its jar gives
    rewards::RewardList given = PullUp(!isSeen && purchase.isParked);
    // The page shows these itself, so they would otherwise be seen twice.
    if (isSeen) given.clear();
    // The time ran out while the payment was under way, so the free wagons behind this one are
    // emptied at once.
    if (!IsActivityOpenByTime()) return EmptyWhatIsPaid(std::move(given));
    rewards::ShowAfterThanks(std::move(given), kTrainText);
  } else if (stage > 0 && run != EverlastingTreasureData::Instance().run) {
    rewards::RewardList given;
    // The run of this payment is over, so the free wagons behind the paid one are given without
    // touching the current stage. For "3:5" with 6 and 7 free and 8 sold, the count from 6 is 2,
    // and 6 and 7 are emptied.
    for (int left = GetUnClaimNum(++stage); left > 0; --left)
      Append(given, Empty(stage++, purchase.isParked));
    rewards::ShowAfterThanks(std::move(given), kTrainText);
  }
}

// Each mark that its lollies pass gives its gift, in the same step.
rewards::RewardList EverlastingTreasureManager::PullUp(bool isParked) {
  // The score follows from the stage, so it has to be read before the stage moves.
  const int stage = Stage(), before = GetAlreadyHaveLollyScore();
  analytics::Report("EverlastingTreasure_Reward_Claim", WithRun({{"treasure_rank", std::to_string(stage)}}));
  User::Instance().EverlastingTreasureCurStage = stage + 1;
  rewards::RewardList given;
  int mark = 0;
  for (const EverlastingTreasureRewardTableData& row : EverlastingTreasureRewardTableAsset.Rows()) {
    mark += row.Score;
    // Scores of 10 and 20 put the marks at 10 and 30. Going from 8 to 13 passes the first only;
    // landing exactly on a mark counts, and the next step won't give it again. One wagon can pass
    // several marks.
    if (before < mark && mark <= GetAlreadyHaveLollyScore())
      Append(given,
             RewardManager::Instance().SendReward(row.RewardID, EverlastingTreasure, {.delay = isParked}));
  }
  // Checked after the gifts are sent, so the last one is included before the run ends.
  if (IsAlreadyGetAllReward()) EndOnPage();
  return given;
}

// ---------------------------------------------------------------- its lollies

int EverlastingTreasureManager::GetAlreadyHaveLollyScore() const {
  int total = 0;
  for (const EverlastingTreasureTableData& wagon : EverlastingTreasureTableAsset.Rows()) {
    // The total isn't stored but summed over the wagons already passed: at stage 4 these are 1 to
    // 3. A change to the table therefore changes the score of a run under way.
    if (wagon.ID < Stage()) total += wagon.LollyScore3;
  }
  return total;
}

LollyProgress EverlastingTreasureManager::GetProgressShow(int total) {
  const auto& marks = EverlastingTreasureRewardTableAsset.Rows();
  LollyProgress progress{.needed = -1};
  for (size_t i = 0; i < marks.size(); ++i) {
    // With marks of 10 and 20, a total of 13 gives 3 of 20 at index 1. Past the last mark, 35
    // gives 5 of 20: the last mark stays and the score is what is left over. An empty table keeps
    // needed at -1.
    progress = {total, marks[i].Score, int(i), marks[i].RewardID};
    if (total < marks[i].Score) return progress;
    total -= marks[i].Score;
    progress.score = total;
  }
  return progress;
}

bool EverlastingTreasureManager::IsAlreadyGetAllScore(int total) {
  for (const auto& mark : EverlastingTreasureRewardTableAsset.Rows()) total -= mark.Score;
  // Reaching the sum of all marks exactly is enough.
  return total >= 0;
}

std::string EverlastingTreasureManager::BoxLook(int rewardId) {
  switch (rewardId) {
    case 1779:
      return "gift_green";
    case 1781:
      return "gift_blue";
    case 1783:
      return "gift_purple";
    case 1785:
      return "silver";
    case 1787:
      return "gold";
    default:
      return "";
  }
}

// ---------------------------------------------------------------- it opens by itself

bool EverlastingTreasureManager::IsPageDue() {
  return State() == activities::ActivityState::ON && User::Instance().EverlastingTreasureFirstPop;
}
void EverlastingTreasureManager::OnPageShown() {
  User& user = User::Instance();
  // Tested before the flag is cleared, so the showing is counted once per flag and later openings
  // of the page aren't.
  if (user.EverlastingTreasureFirstPop)
    shop::PurchasePopManager::AddPurchasePopTimes(shop::PurchasePopEnum::EverlastingTreasure);
  user.EverlastingTreasureFirstPop = false;
  user.EverlastingTreasureCirclePopCount = 0;
}

bool EverlastingTreasureManager::CheckCyclePop() {
  constexpr int kLevelsBetween = 4;
  // More than four means that the fifth level begun since the last reset makes the page due.
  // Showing the page, a new day and a new run each reset the count.
  return IsRunning() && User::Instance().EverlastingTreasureCirclePopCount > kLevelsBetween;
}
void EverlastingTreasureManager::PurchasePopWindow() {
  ui::AutoPopConfig page = Def.Page.Create(ui::UIPopDefinitionEnum::EVERLASTING_TREASURE_CYCLE_POP);
  // Handed over as a callback, so that it can be asked when the page's turn comes and the run may
  // have ended.
  page.Condition = [this] { return IsOpen(); };
  page.OpenCallback = [this] { OnPageShown(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

void EverlastingTreasureManager::OnLevelBegins() {
  // Levels begun while the offer is closed don't bring the page any closer.
  if (IsOpen()) ++User::Instance().EverlastingTreasureCirclePopCount;
}
void EverlastingTreasureManager::OnNewDay() { User::Instance().EverlastingTreasureCirclePopCount = 0; }

void EverlastingTreasureManager::ReportShown(const std::string& from) const {
  const auto* page = UICtrlEverlastingTreasureNew::UICtrl();
  // A page that opened by the forced pop-up is reported as "guide", whatever the caller passed in.
  const bool isFirst = page && page->GetPopID() == ui::UIPopDefinitionEnum::EVERLASTING_TREASURE_FORCE_POP;
  analytics::Report(ReportNames().shown, WithRun({{"page_from", isFirst ? "guide" : from},
                                                  {"treasure_state", std::to_string(Stage())},
                                                  {"current_theme", Theme()}}));
}

}  // namespace events
