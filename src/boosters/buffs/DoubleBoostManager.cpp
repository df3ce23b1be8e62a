/*
 * Keeps the player's double boosts: how many there are, whether this level has used one, and when
 * to offer more. When one of two events opens, the poster's values are copied into stored data,
 * and the rest of the class reads that copy. The same step exchanges timed doubling for boosts if
 * the feature is on, or boosts for timed doubling if it is off, by tier tables. The exchange is
 * paid at once, while its number stays stored until the pop-up has been shown. BuffSystemManager
 * spends a boost on level entry, and the flag set then must be reset before another level can
 * spend one.
 */
#include "boosters/buffs/DoubleBoostManager.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "activities/ActivityManagerBase.h"
#include "adverts/PurchaseTestManager.h"
#include "analytics/Report.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/DoubleBoostData.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace boosters {
namespace {

using player::User;

constexpr int kCakeAdventure = 7, kMissileRace = 8;  // the events that give them
constexpr char FromWayPurchase[] = "purchase", FromWayTransition[] = "transition";
constexpr int ConvertToCountDescriptionDicId = 24521, ConvertToBuffDescriptionDicId = 24522;

// What is given for so much, and by which number that is kept until the player has seen it.
struct ConvertTier {
  // Threshold is the highest amount a tier covers. ConvertState is stored with the player, so a
  // number in use must keep its meaning, be unique across both tables and differ from 0, which
  // stands for none.
  int Threshold, RewardId, ConvertState, Description;
};
// Closes each table: Convert dereferences what find_if returns, so a tier has to match whatever
// the amount is.
constexpr int kAny = std::numeric_limits<int>::max();
constexpr ConvertTier BuffToCountTiers[] = {  // for seconds of double collecting
    {1800, 2196, 1, ConvertToCountDescriptionDicId},
    {3600, 2198, 2, ConvertToCountDescriptionDicId},
    {kAny, 2201, 3, ConvertToCountDescriptionDicId}};
constexpr ConvertTier CountToBuffTiers[] = {  // for double boosts
    {15, 1437, 11, ConvertToBuffDescriptionDicId},
    {30, 1446, 12, ConvertToBuffDescriptionDicId},
    {50, 2199, 13, ConvertToBuffDescriptionDicId},
    {kAny, 2200, 14, ConvertToBuffDescriptionDicId}};

DoubleBoostData& Data() { return DoubleBoostData::Instance(); }

template <class Tiers>
void Convert(const Tiers& tiers, int value) {
  // The first match wins, so tiers must rise by Threshold. 2000 seconds are over 1800 and take the
  // 3600 tier, with reward 2198 and state 2; 15 boosts take the first tier of their table, 16 the
  // second.
  const ConvertTier& tier =
      *std::find_if(std::begin(tiers), std::end(tiers),
                    [value](const ConvertTier& each) { return value <= each.Threshold; });
  rewards::RewardManager::Instance().SendReward(tier.RewardId, FromWayTransition);
  Data().stateData->convertState = tier.ConvertState;
}

// Points into the constant tables, so the pop-up may keep the result until it opens. 0 or an
// unknown number gives null.
const ConvertTier* TierOfState(int state) {
  for (const ConvertTier& tier : BuffToCountTiers) {
    if (tier.ConvertState == state) return &tier;
  }
  for (const ConvertTier& tier : CountToBuffTiers) {
    if (tier.ConvertState == state) return &tier;
  }
  return nullptr;
}

}  // namespace

// "9900|50"; what is no number keeps the default.
Poster_DoubleBoost::Package Poster_DoubleBoost::GetPackage() const {
  Package package;
  const std::string text = GetStringValue("boost_package", "9900|50");
  // Without a bar, min turns npos into the length of the text, so all of it is read as the price
  // and the count stays 50. from_chars leaves its target alone when it fails: "abc|20" gives 9900
  // and 20.
  const size_t bar = std::min(text.find('|'), text.size());
  std::from_chars(text.data(), text.data() + bar, package.price);
  if (bar < text.size()) std::from_chars(text.data() + bar + 1, text.data() + text.size(), package.count);
  return package;
}

bool DoubleBoostManager::IsFeatureEnabled() const { return Data().posterData->featureSwitch; }
bool DoubleBoostManager::IsIconActive() const {
  return IsFeatureEnabled() && Data().guideData->hasEverObtained;
}
int DoubleBoostManager::RemainingCount() const { return Data().remainingCount; }
int DoubleBoostManager::PurchasePrice() const { return Data().posterData->purchasePrice; }
int DoubleBoostManager::PurchaseCount() const { return Data().posterData->purchaseCount; }

// ---------------------------------------------------------------- a round begins

DoubleBoostManager::DoubleBoostManager() {
  core::EventDispatcher::AddListener(activities::event::OnActivityOpened,
                                     engine::On<&DoubleBoostManager::OnActivityOpened>(this));
}

void DoubleBoostManager::OnActivityOpened(int activityId) {
  if (activityId != kCakeAdventure && activityId != kMissileRace) return;
  const Poster_DoubleBoost& poster = Poster_DoubleBoost::Instance();
  const Poster_DoubleBoost::Package package = poster.GetPackage();
  // Filled before TryConvertOnRoundOpened, which decides by this copy. A poster that changes later
  // has no effect until one of the two events opens again.
  DoubleBoostPosterData& round = Data().posterData.Get();
  round.featureSwitch =
      poster.Switch(false) && adverts::PurchaseTestManager::Instance().IsAdFullyRemovedForPurchaseUser();
  round.popTime = poster.GetPopTime();
  round.purchasePrice = package.price;
  round.purchaseCount = package.count;
  TryConvertOnRoundOpened();
}

void DoubleBoostManager::TryConvertOnRoundOpened() {
  BuffSystemManager& buffs = BuffSystemManager::Instance();
  // Both amounts are read before either is emptied, since Convert picks its tier by the old one.
  // The cast drops fractions, so less than a full second is not exchanged.
  const int seconds = int(buffs.GetRepayBuffRemainSeconds()), count = RemainingCount();
  if (IsFeatureEnabled() && seconds > 0) {
    buffs.ClearRepayBuff();
    Convert(BuffToCountTiers, seconds);
  } else if (!IsFeatureEnabled() && count > 0) {
    Data().remainingCount = 0;
    Convert(CountToBuffTiers, count);
    core::EventDispatcher::Notify(event::OnDoubleBoostCountChanged);
  }
  // Called even when nothing was exchanged now, as an earlier exchange may still wait to be shown.
  TryEnqueueConvertShow();
}

void DoubleBoostManager::TryEnqueueConvertShow() {
  using ui::AutoPopUIManager;
  const ConvertTier* tier = TierOfState(Data().stateData->convertState);
  // The state stays set until the pop-up is done, so repeated calls would queue it again without
  // HasPop.
  if (!tier || AutoPopUIManager::Instance().HasPop(ui::UIPopDefinitionEnum::DOUBLE_BOOST_CONVERT_REWARD))
    return;
  constexpr auto kPopUp = ui::UIPopDefinitionEnum::DOUBLE_BOOST_CONVERT_REWARD;
  auto popUp = AutoPopUIManager::CreateConfig<rewards::UICtrlCommonReward>(kPopUp);
  // Only the callback handed to OpenUI clears the state. If the game ends before that, a later
  // call finds the number and queues the pop-up anew.
  popUp.CreateUI = [tier] {
    return rewards::UICtrlCommonReward::OpenUI(
        {.RewardId = tier->RewardId, .ContentStrId = tier->Description},
        [] { Data().stateData->convertState = 0; });
  };
  AutoPopUIManager::Instance().OpenUI(std::move(popUp));
}

// ---------------------------------------------------------------- got and spent

void DoubleBoostManager::AddCount(int count, const std::string& fromWay) {
  if (count < 1) return;
  Data().remainingCount += count;
  Data().analysisData->totalObtainCount += count;
  // Spending does not undo this, so the icon stays active at a count of 0 while the feature is on.
  Data().guideData->hasEverObtained = true;
  core::EventDispatcher::Notify(event::OnDoubleBoostCountChanged);
  analytics::Report("DoubleToken_Get", {{"where_from", fromWay}, {"rewards_number", std::to_string(count)}});
}

void DoubleBoostManager::ConsumeCount() {
  if (RemainingCount() < 1) return;
  Data().remainingCount -= 1;
  Data().analysisData->totalConsumeCount += 1;
  // Stored, so that entering the level again finds it paid for.
  Data().stateData->consumedForCurLevel = true;
  // Only the step to 0 is a run-out; going from 2 to 1 leaves the counter alone.
  if (RemainingCount() < 1 && Data().popData->popSkipCounter > 0) Data().popData->popSkipCounter -= 1;
  core::EventDispatcher::Notify(event::OnDoubleBoostCountChanged);
}

bool DoubleBoostManager::ConsumedForCurLevel() const { return Data().stateData->consumedForCurLevel; }
void DoubleBoostManager::ResetLevelConsumeState() {
  if (ConsumedForCurLevel()) Data().stateData->consumedForCurLevel = false;
}

bool DoubleBoostManager::TryPurchase(const std::string& pageFrom) {
  const int price = PurchasePrice(), count = PurchaseCount();
  // The order matters: gems are taken only once price and count are known to be at least 1, and
  // boosts are added only if the gems were spent.
  if (price < 1 || count < 1 || !User::Instance().SpendGems(price, "doubletoken")) return false;
  AddCount(count, FromWayPurchase);
  Data().analysisData->totalPurchaseTimes += 1;
  Data().analysisData->totalPurchaseGem += price;
  analytics::Report("DoubleBoost_Buy_Success", {{"page_from", pageFrom},
                                                {"goods_price", std::to_string(price)},
                                                {"rewards_number", std::to_string(count)}});
  return true;
}

// ---------------------------------------------------------------- pointed out

bool DoubleBoostManager::ShouldForcePopPurchase() const {
  return IsIconActive() && RemainingCount() < 1 && Data().popData->popSkipCounter < 1;
}
void DoubleBoostManager::MarkForcePopShown() {
  // The extra 1 keeps the offer from returning while the count is still 0. With popTime 1 the
  // counter becomes 2: the next run-out lowers it to 1 without an offer, the one after that to 0,
  // and the offer is due.
  Data().popData->popSkipCounter = Data().posterData->popTime + 1;
  Data().analysisData->totalPopShowTimes += 1;
}

bool DoubleBoostManager::ShouldShowGuide() const {
  return Data().guideData->hasEverObtained && !Data().guideData->isGuideCompleted && RemainingCount() > 0;
}
void DoubleBoostManager::CompleteGuide() { Data().guideData->isGuideCompleted = true; }

}  // namespace boosters
