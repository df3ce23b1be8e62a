/*
 * Runs one golden wheel on the saved data: it gives out turns, draws a slot by weight, hands over
 * the prize and reports each step to analytics. A turn is settled inside Spin, so the window only
 * has to animate a result that is already stored. The free turn and the bought ones are counted
 * apart, and the free one goes first. Prizes depend on the current group index, so a slot's reward
 * is looked up before the data is reset for the next wheel.
 */
#include "events/turntable/TurntableGiftManager.h"

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "events/turntable/TurntableGiftWindows.h"
#include "player/GainFrom.h"
#include "rewards/RewardManager.h"

namespace events {

using config::GameTable::TurntableGiftTableAsset;
using player::GainFrom;

TurntableGiftManager::TurntableGiftManager()
    : OfferOf({.ActivityID = 46,
               .ActivityName = "TurntableGift",
               .IconType = home::enIconType::enTurntableGift,
               .HotfixGroups = {},  // "turntablegift", once it opens
               .Page = PageOf<UICtrlTurntableGift>(ui::UIPopDefinitionEnum::TURNTABLE_GIFT)}) {}

void TurntableGiftManager::OnOpen() {
  ++Data().PersonalCount;
  Data().FreeSpanCount = 1;
  Data().Reset(false);
}

// The group index picks the prize and is capped at the last entry: with three RewardIDs, index 1
// gives the second and index 5 still gives the third. A missing row or an empty list gives 0,
// which Spin takes as a refusal.
int TurntableGiftManager::RewardOf(int slot) const {
  const auto* row = TurntableGiftTableAsset.Lookup(slot);
  if (!row || row->RewardIDs.empty()) return 0;
  return row->RewardIDs[std::min(size_t(Data().CurShopIdGroupIndex), row->RewardIDs.size() - 1)];
}

// Weights count hundredths of a percent, so 1250 becomes 12.5. The sum of the weights isn't
// consulted here, while SpawnSlotIndex draws against it: both agree when the weights add up to
// 10000.
std::string TurntableGiftManager::Percent(int slot) const {
  return engine::Format("{}%", float(Data().CurrentSlotWeight.Get(slot)) / 100);
}

// Draws by weight: each weight is taken off the draw, and the slot that brings it below zero wins.
// With weights 10, 30 and 60, a draw of 35 goes to 25, then to -5, and gives the second slot. A
// slot of weight 0 can't win, and 0 comes back if no slot has any weight.
int TurntableGiftManager::SpawnSlotIndex() const {
  int sum = 0;
  for (const auto& [slot, weight] : Data().CurrentSlotWeight.Dict()) sum += weight;
  // The upper bound is kept at 1 or more, so that the range isn't empty when no weight is left.
  int draw = core::Utils::RandomRange(0, std::max(1, sum));
  for (const auto& [slot, weight] : Data().CurrentSlotWeight.Dict()) {
    draw -= weight;
    if (draw < 0) return slot;
  }
  return 0;
}

// The free turn brings the first prize.
std::optional<TurntableSpin> TurntableGiftManager::Spin() {
  constexpr int kDegreesOfSlot = 45;
  TurntableGiftData& data = Data();
  // Settled before the counters change, because the slot, the source of the gain and the counter
  // to lower all depend on it.
  const bool isFree = data.FreeSpanCount > 0;
  const int slot = isFree ? 1 : SpawnSlotIndex();
  // Every refusal happens here, before anything is sent, counted or stored.
  if (data.GetSpinCount() < 1 || RewardOf(slot) == 0) return {};
  // Slot 3 rests at 135 degrees. The last slot is the one whose number equals the count of rows in
  // the table.
  TurntableSpin spin{.slot = slot,
                     .to = slot * kDegreesOfSlot,
                     .isLast = slot == int(TurntableGiftTableAsset.Rows().size()),
                     .gainFrom = isFree ? GainFrom::Reward : GainFrom::Purchase};
  spin.rewards = rewards::RewardManager::Instance().SendReward(
      RewardOf(slot), core::CommonSourceAlias::TurntableGift, {.gainFrom = spin.gainFrom, .delay = true});
  --(isFree ? data.FreeSpanCount : data.PurchaseSpanCount);
  // The turn is already taken off, so event_number is what remains after this one.
  Report("GoldenWheel_Spin", {{"event_number", std::to_string(data.GetSpinCount())},
                              {"consume_currency", std::to_string(data.TotalCastSpanCount)}});
  Report("GoldenWheel_Rewards_Click", {{"rewards_number", std::to_string(slot)}});
  data.OnWon(slot);
  // Stored before the wheel moves, so a window that is opened again starts from where this turn
  // ends.
  data.LastWheelRotation = spin.to;
  if (spin.isLast) data.Reset(true);
  return spin;
}

static std::pair<std::string, std::string> PriceOf(const shop::StoreWaresInfo& ware) {
  return {"goods_price", engine::Format("{}", ware.DollarPrice)};
}

void TurntableGiftManager::OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom) const {
  Report("GoldenWheel_PurchaseClick", {PriceOf(ware)});
}

void TurntableGiftManager::OnNotBought(const shop::StoreWaresInfo& ware, shop::PurchaseFrom,
                                       shop::PurchaseFailureReason reason) const {
  Report("GoldenWheel_PurchaseFail", {{"error_code", core::NameOf(reason)}, PriceOf(ware)});
}

// Bought turns add to those still unused. Spin uses them once the free turn is gone.
void TurntableGiftManager::OnBought(const shop::Purchase& purchase) {
  Report("GoldenWheel_PurchaseSuccess", {PriceOf(*purchase.ware)});
  Data().PurchaseSpanCount += SPINS_OF_PURCHASE;
  ++Data().CurShopIdIndex;
}

// The caller's fields come first and the common ones are appended to the copy. The level is sent
// counting from 1, so group index 0 is reported as 1. The call below needs its namespace, or the
// member of the same name would hide it.
void TurntableGiftManager::Report(const char* event,
                                  std::vector<std::pair<std::string, std::string>> first) const {
  first.emplace_back("personal_event_loop", std::to_string(Data().PersonalCount));
  first.emplace_back("rewards_level", std::to_string(Data().CurShopIdGroupIndex + 1));
  first.emplace_back("event_loop", std::to_string(Record().OpenLoop()));
  analytics::Report(event, first);
}

}  // namespace events
