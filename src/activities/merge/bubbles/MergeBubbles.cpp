/*
 * Carries bubbles from the merge that makes them to their purchase or bursting. The board in
 * MergeGame holds the bubble itself, while m_bubbles keeps its end time and the reason it came, by
 * cell, so moves on the board have to be passed to OnBubbleMoved. Prices and rules come from
 * MergeBubbleConfig and MergeBubbleRuleHelper, and the steps returned tell what changed on the
 * board.
 */
#include "activities/merge/bubbles/MergeBubbles.h"

#include <algorithm>

#include "activities/BaseTimeActivityManager.h"
#include "analytics/Report.h"
#include "core/utils/Random.h"
#include "engine/loop/Time.h"
#include "player/User.h"
#include "shop/OfferCoins.h"

namespace activities {

using engine::Time;

// What can still be merged towards a thing of that level.
static int ComputeConvertibleLevel1Count(const MergeGame& game, int targetLevel) {
  int count = 0;
  const auto add = [&](int itemId) {
    const MergeItem* item = game.ItemOf(itemId);
    if (item && item->Kind() == MergeBlockType::MainItem && item->Level < targetLevel)
      count += MergeBubbleRuleHelper::Level1Equivalent(item->Level);
  };
  // Things under a mask or a cloud don't count, as they can't be merged yet, but those still
  // waiting in freeItems do.
  for (const MergeCell& cell : game.Cells())
    if (cell.mask < 1 && !game.IsClouded(cell)) add(cell.item);
  for (const int itemId : game.Stored().freeItems) add(itemId);
  return count;
}

void MergeBubbles::OnMergeActivityCycleReset() {
  m_bubbles.clear();
  MergeBubbleData::Instance().ResetOnMergeActivityCycleReset();
}

void MergeBubbles::OnMergeCompleted(MergeGame& game, const MergeItem& made, int cell) {
  const std::vector<MergeCell> cells = game.Cells();
  // Taken before the bubble is put down, while its future cell is still free.
  const std::vector<int> free = game.GetValidTiledsByDistance(cell);
  const MergeBubbleDecision why = MergeBubbleRuleHelper::Decide(
      {.IsMainItem = made.Kind() == MergeBlockType::MainItem,
       .MergedItemLevel = made.Level,
       .EmptyTiledCount = int(free.size()),
       .BubbleCount = int(std::ranges::count_if(cells, &MergeCell::IsBubble)),
       .MaxMergedLevelThisCycle = game.GetCurProgress(),
       .GetConvertibleLevel1Count = [&] { return ComputeConvertibleLevel1Count(game, made.Level); },
       .RandomPercent = core::Utils::RandomRange(0, 100)});
  if (!why.ShouldPop()) return;
  // Decide asks for at least three free cells, so front() exists here. The record goes under that
  // cell while PutBubble is given the cell of the merge, so PutBubble has to choose the same
  // nearest one.
  const Bubble& bubble = m_bubbles[free.front()] = {Time::Real() + BUBBLE_LIFETIME_SECONDS, why};
  game.PutBubble(made.ID, cell);
  Report("Bubble_Pop", game, bubble, made.Level, PriceOf(game, free.front()));
}

void MergeBubbles::OnBubbleMoved(int from, int to) {
  // The node is taken out and put back under its new key, so end time, reason and wasSeen stay as
  // they were. A cell without a record is ignored.
  auto bubble = m_bubbles.extract(from);
  if (bubble.empty()) return;
  bubble.key() = to;
  m_bubbles.insert(std::move(bubble));
}

double MergeBubbles::GetBubbleRemainSeconds(int cell) const {
  const auto at = m_bubbles.find(cell);
  return at == m_bubbles.end() ? 0 : std::max(0.0, at->second.end - Time::Real());
}

MergeSteps MergeBubbles::BurstExpired(MergeGame& game, int chosen) const {
  MergeSteps steps;
  const bool isOn = MergeBubbleConfig::IsBubbleSwitchOn();
  for (const MergeCell& cell : game.Cells()) {
    // A bubble without a record has 0 seconds left and so bursts at once. With the switch off,
    // time no longer counts.
    if (!cell.IsBubble() || (isOn && GetBubbleRemainSeconds(cell.index) > 0)) continue;
    // The chosen bubble may outlast its time, but only if it has a record.
    if (cell.index == chosen && m_bubbles.contains(chosen)) continue;
    std::ranges::copy(game.BurstBubble(cell.index), std::back_inserter(steps));
  }
  return steps;
}

bool MergeBubbles::TakeFirstLook(int cell) {
  const auto at = m_bubbles.find(cell);
  // The exchange comes last, so wasSeen is set only for a bubble of the rule First, and a second
  // call gives false.
  return at != m_bubbles.end() && at->second.why.CycleNumber == MergeBubbleDecision::First &&
         !std::exchange(at->second.wasSeen, true);
}

int MergeBubbles::PriceOf(const MergeGame& game, int cell) const {
  const auto at = m_bubbles.find(cell);
  // The gift is tested before the board and the settings, so it stays free whatever price its
  // level has.
  if (at != m_bubbles.end() && at->second.why.IsFree) return 0;
  const auto there = game.CellAt(cell);
  const MergeItem* item = there ? game.ItemOf(there->InBubble()) : nullptr;
  const auto level = item ? MergeBubbleConfig::GetLevelConfig(item->Level) : std::nullopt;
  return level ? level->price : 0;
}

MergeSteps MergeBubbles::TryBuy(MergeGame& game, int cell) {
  const auto there = game.CellAt(cell);
  if (!there || !there->IsBubble()) return {};
  const MergeItem* item = game.ItemOf(there->InBubble());
  // What the bubble holds is no longer in the table, so it bursts without being charged.
  if (!item) return game.BurstBubble(cell);
  const int price = PriceOf(game, cell);
  // A price of 0 skips the payment. If paying fails, the offer opens and the bubble stays on the
  // board for another try.
  if (price > 0 && !player::User::Instance().SpendGems(price, "merge_bubble")) {
    shop::OfferCoins(shop::PurchaseFrom::MergeBubble);
    return {};
  }
  const auto at = m_bubbles.find(cell);
  // Copied before the bubble is opened, because the report below still needs its reason; without a
  // record an empty one serves.
  const Bubble bubble = at == m_bubbles.end() ? Bubble() : at->second;
  MergeSteps steps = game.FreeBubble(cell);
  MergeBubbleRuleHelper::OnBubblePurchased(item->Level);
  Report("Bubble_Success", game, bubble, item->Level, price);
  return steps;
}

void MergeBubbles::Report(const char* name, MergeGame& game, const Bubble& bubble, int itemLevel, int price) {
  // A bubble without a record has rule 0 and is reported as 1.
  const int rule = std::max(int(bubble.why.CycleNumber), 1);
  analytics::Report(name, {{"current_theme", std::to_string(game.Event().Def.ActivityID)},
                           {"cycle_number", std::to_string(rule)},
                           {"event_level", std::to_string(itemLevel)},
                           {"goods_price", std::to_string(price)}});
}

}  // namespace activities
