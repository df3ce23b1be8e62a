#include "activities/merge/MergeGame.h"

#include <map>

#include "activities/BaseTimeActivityManager.h"
#include "activities/merge/bubbles/MergeBubbles.h"
#include "activities/merge/pass/MergePassManager.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "core/utils/Random.h"
#include "player/User.h"
#include "rewards/RewardManager.h"

namespace activities {

using core::EventDispatcher;
using rewards::RewardList;
using rewards::RewardManager;
using enum MergeBlockType;

void MergeCounters::Reset() const {
  durationLevelNum = durationUseResourceItemNum = durationClaimRewardNum = durationMergeSuccessNum = 0;
  durationOpenLevel = forcePopConfigMax = numPopSwitchs = 0;
}

// ---------------------------------------------------------------- its run

void MergeGame::Begin(int loop, int theme, int reward, int map) {
  Reset();
  const MergeState kept = Stored();
  kept.analysis.Reset();
  kept.freeItems.Clear();
  kept.loopNum = loop;
  kept.styleId = theme;
  kept.rewardId = reward;
  kept.mapVxId = map;
  kept.curProgress = kept.curUnlockingCloudRegion = kept.resourceZoneLevel = 1;
  kept.maxProgress = Merging.MaxProgress;
  kept.leftResourceItemNum = kept.popDoubleFlag = 0;
  kept.isClickedIcon = kept.popRewardFlag = false;
  ++kept.analysis.totalJoinNum;
  kept.analysis.durationOpenLevel = player::User::Instance().MaxLevel;
  MergeBubbles::Instance().OnMergeActivityCycleReset();
  AddResourceItemNum(FirstItems());
  Act([this] { LayOut(); });
  MergePassManager::Instance().OnMergeItemUnlock(*this, 1);
}

bool MergeGame::IsAllFinished() const {
  return GetMaxProgress() >= 1 && GetCurProgress() >= GetMaxProgress();
}

int MergeGame::LastLevel(MergeBlockType kind) const {
  if (kind == MainItem) return Merging.MaxProgress;
  return kind == BoostItem || kind == CoinItem ? COIN_BOOST_MAX_ITEM_LEVEL : 0;
}

// ---------------------------------------------------------------- the source

void MergeGame::AddResourceItemNum(int count) {
  Stored().leftResourceItemNum += count;
  EventDispatcher::Notify(event::OnMergeResourceItemChanged);
}

MergeSteps MergeGame::TapSource() {
  for (const MergeCell& cell : Cells())
    if (const MergeItem* item = ItemOf(cell.item); item && item->Kind() == UpgradeItem && IsTakeable(cell))
      return Tap(cell.index);
  if (!CanPay() || !HasRoom()) return {};
  const int cost = GetPopDoubleOutput().cost;
  // Before it is paid: then there may be too few for so many.
  const std::vector<int> output = OutputOfSource();
  const MergeState kept = Stored();
  kept.leftResourceItemNum -= cost;
  kept.analysis.durationUseResourceItemNum += cost;
  MergeSteps steps = Act([&] { PlaceOrKeep(output, -1, false); });
  EventDispatcher::Notify(event::OnMergeResourceItemChanged);
  return steps;
}

std::vector<int> MergeGame::OutputOfSource() const {
  const MergeItem* item = MainItemOf(GetPopDoubleOutput().level);
  return std::vector(size_t(std::max(GetResourceZoneLevel(), 1)), item ? item->ID : 1);
}

// ---------------------------------------------------------------- several at a time

bool MergeGame::CanOpen(int times) const {
  const MergePopDoubleConfig config = PopDoubleConfig();
  const bool isTwo = times == 2, isFour = times == 4;
  const int needed = isTwo ? config.Open_x2_num : isFour ? config.Open_x4_num : config.Open_x8_num;
  const int item = isTwo ? config.Open_X2_level : isFour ? config.Open_X4_level : config.Open_X8_level;
  return GetLowestItemNum() >= needed && IsMergeItemUnlocked(item);
}

int MergeGame::GetEffectivePopDoubleFlag() const {
  if (!PopDoubleConfig().Switch) return 0;
  const int chosen = Stored().popDoubleFlag;
  if (chosen < 2) return chosen;
  for (int times = chosen; times >= 2; times /= 2)
    if (CanOpen(times)) return times;
  return 1;
}

// As much as merging would take.
MergeGame::PopDoubleOutput MergeGame::GetPopDoubleOutput() const {
  const int times = GetEffectivePopDoubleFlag();
  return times == 8   ? PopDoubleOutput{4, 8}
         : times == 4 ? PopDoubleOutput{3, 4}
         : times == 2 ? PopDoubleOutput{2, 2}
                      : PopDoubleOutput{};
}

int MergeGame::SwitchPopDouble() {
  const int chosen = Stored().popDoubleFlag;
  if (chosen == 0 || (chosen == 1 && !CanOpen(2))) return 0;
  const int next = chosen * 2;
  SetPopDoubleFlag(next <= 8 && CanOpen(next) ? next : 1);
  return Stored().popDoubleFlag;
}

bool MergeGame::IsPopDoubleNew() const {
  return PopDoubleConfig().Switch && Stored().popDoubleFlag == 0 && CanOpen(2);
}

void MergeGame::SetPopDoubleFlag(int flag) { Stored().popDoubleFlag = flag; }

// ---------------------------------------------------------------- what waits behind the button

int MergeGame::GetFreeItem() const {
  const auto& waiting = Stored().freeItems;
  return waiting.IsEmpty() ? 0 : waiting[waiting.Count() - 1];
}

// The last one comes first.
void MergeGame::Keep(int itemId) {
  auto& waiting = Stored().freeItems;
  const auto rank = RankOf(itemId);
  const auto at = std::ranges::find_if(waiting.List(), [&](int other) { return RankOf(other) > rank; });
  waiting.Insert(int(at - waiting.List().begin()), itemId);
}

// It is taken first: as it arrives, the board may move on, and others come behind the button.
MergeSteps MergeGame::PlaceFreeItem() {
  const int item = GetFreeItem();
  if (item == 0 || !HasRoom()) return {};
  Stored().freeItems.RemoveAt(GetFreeNum() - 1);
  MergeSteps steps = Act([&] { PlaceFirst(item); });
  EventDispatcher::Notify(event::OnMergeResourceItemChanged);
  return steps;
}

void MergeGame::AddMergePassItem(int itemId, int count) {
  for (int i = 0; i < count; ++i) Keep(itemId);
  EventDispatcher::Notify(event::OnMergeResourceItemChanged);
}

// ---------------------------------------------------------------- progress

bool MergeGame::IsMergeItemUnlocked(int itemId) const {
  const MergeItem* item = ItemOf(itemId);
  return item && GetCurProgress() >= 1 && GetCurProgress() >= item->Level;
}

int MergeGame::GetPassItemLevel(int itemId, bool& isMainItem) const {
  const MergeItem* item = ItemOf(itemId);
  isMainItem = item && item->Kind() == MainItem;
  return item ? item->Level : 0;
}

int MergeGame::RegionOpenedBy(int progress) const {
  const auto at = std::ranges::find(Merging.UnlockLevels, progress);
  return at == Merging.UnlockLevels.end() ? 0 : int(at - Merging.UnlockLevels.begin()) + 1;
}

int MergeGame::StepOpening(int region) const {
  const bool isThere = region >= 1 && region <= int(Merging.UnlockLevels.size());
  return isThere ? Merging.UnlockLevels[size_t(region) - 1] : 0;
}

void MergeGame::OnBorn(const MergeItem& item, MergeBlockBornType how) {
  if (how == MergeBlockBornType::MergeUpgrade) ++Stored().analysis.durationMergeSuccessNum;
  const int more = item.Kind() == MainItem ? item.Level - GetCurProgress() : 0;
  if (more < 1) return;
  MissionType::AddValue(Merging.MissionType, more);
  AddCurProgress(more);
  MergePassManager::Instance().OnMergeItemUnlock(*this, item.ID);
}

// A leap over several steps opens the regions of all.
void MergeGame::AddCurProgress(int count) {
  const int target = std::min(GetCurProgress() + count, GetMaxProgress());
  while (GetCurProgress() < target) {
    const int reached = GetCurProgress() + 1;
    Stored().curProgress = reached;
    Tell({.kind = MergeStep::Reached, .count = reached, .rewards = GivePrizeOf(reached)});
    if (reached == GetMaxProgress()) {
      TellTests("completed");
      Tell({.kind = MergeStep::Finished, .rewards = ClaimFinalReward()});
    }
    if (RegionOpenedBy(reached) < 1) continue;
    const int opened = CurRegion();
    Stored().curUnlockingCloudRegion = opened + 1;
    OnRegionOpened(opened, RowsToMove(opened + 1));
  }
  Report("Progress_Unlock");
  TellTests("progress_unlock");
}

void MergeGame::OnMerged(const MergeItem& made, int cell) {
  MergeBubbles::Instance().OnMergeCompleted(*this, made, cell);
}
void MergeGame::OnBubbleMoved(int from, int to) { MergeBubbles::Instance().OnBubbleMoved(from, to); }
void MergeGame::OnBubbleGone(int cell) { MergeBubbles::Instance().OnBubbleGone(cell); }

// ---------------------------------------------------------------- guides

// The first ones come in their order; those after the last one-time step come again.
bool MergeGame::NeedGuide(int step) const {
  if (!IsRunningNow()) return false;
  const int done = Stored().curGuideStep;
  return step <= Merging.FirstGuides ? step == done + 1 : step > Merging.OneTimeGuides || done < step;
}

void MergeGame::OnFinishGuide(int step) {
  if (step <= Merging.OneTimeGuides && step > Stored().curGuideStep) Stored().curGuideStep = step;
}

// ---------------------------------------------------------------- prizes

bool MergeGame::CanTake(const MergeItem& item) const {
  switch (item.Kind()) {
    case UpgradeItem:
      return true;
    case BoostItem:
      return !item.Rewards.empty();
    case CoinItem:
    case RewardBox:
      return item.GetRewardID(GetThemeId()) > 0;
    default:
      return false;
  }
}

RewardList MergeGame::Take(const MergeItem& item, int cell) {
  const MergeState kept = Stored();
  if (item.Kind() == UpgradeItem) {
    kept.resourceZoneLevel = std::min(kept.resourceZoneLevel + 1, MAX_ZONE_LEVEL);
    Tell({.kind = MergeStep::Upgraded, .cell = cell, .item = item.ID, .count = kept.resourceZoneLevel});
    return {};
  }
  std::vector<int> bundles{item.GetRewardID(GetThemeId())};
  if (item.Kind() == BoostItem) {  // two different ones, if there are so many
    bundles = item.Rewards;
    core::Utils::ShuffleList(bundles);
    bundles.resize(std::min<size_t>(bundles.size(), 2));
  }
  const bool isBox = item.Kind() == RewardBox;
  RewardList given;
  for (int bundle : bundles)
    std::ranges::copy(RewardManager::Instance().SendReward(bundle, Merging.FromWay, {.delay = isBox}),
                      std::back_inserter(given));
  ++kept.analysis.durationClaimRewardNum;
  Report("Reward_Claim", {{Merging.ClaimName, isBox                      ? "box" + std::to_string(item.Level)
                                              : item.Kind() == BoostItem ? "props"
                                                                         : "gold"}});
  return given;
}

RewardList MergeGame::ClaimFinalReward() {
  const RewardList prize =
      RewardManager::Instance().SendReward(Stored().rewardId, Merging.FromWay, {.delay = true});
  ++Stored().analysis.durationClaimRewardNum;
  Report("Reward_Claim", {{Merging.ClaimName, "box4"}});
  return prize;
}

int MergeGame::GetLookId(rewards::ItemType type) const {
  for (const rewards::RewardData& reward : RewardManager::Instance().GetRewardBundle(Stored().rewardId))
    if (reward.GetItemType() == type) return reward.GetBoostData()->IconId;
  return 0;
}

// What is on its way to a prize counts as much as it would take: 32 points are the last of a chain.
std::vector<int> MergeGame::GetAllRemainRewardID() const {
  int coins = 0, boosts = 0;
  std::vector<int> bundles;
  const auto count = [&](const MergeItem* item) {
    if (!item) return;
    const MergeBlockType worth = WorthOf(*item);
    if (worth == CoinItem) {
      coins += 1 << item->Level;
    } else if (worth == BoostItem) {
      boosts += 1 << item->Level;
    } else if (const int bundle = item->GetRewardID(GetThemeId()); bundle > 0) {
      bundles.push_back(bundle);
    }
  };
  for (const MergeCell& cell : Cells()) {
    if (cell.mask > 0 || IsClouded(cell)) continue;
    count(ItemOf(cell.item));
    for (int output : cell.outputs) count(ItemOf(output % MASK_OUTPUT_ENCODE_BASE));
  }
  for (int item : Stored().freeItems) count(ItemOf(item));

  const MergeItem *coin = ItemOf(Merging.TopCoin), *boost = ItemOf(Merging.TopBoost);
  if (const int bundle = coin ? coin->GetRewardID(GetThemeId()) : 0; bundle > 0)
    bundles.insert(bundles.end(), size_t(coins >> COIN_BOOST_MAX_ITEM_LEVEL), bundle);
  for (int i = 0; boost && !boost->Rewards.empty() && i < 2 * (boosts >> COIN_BOOST_MAX_ITEM_LEVEL); ++i)
    bundles.push_back(boost->Rewards[size_t(core::Utils::RandomRange(0, int(boost->Rewards.size())))]);
  return bundles;
}

// All that is there, pushed together as far as it goes. Under its last layer of ice a thing waits for its twin.
std::set<int> MergeGame::WhatMergingMakes() const {
  std::map<int, int> free, icy;
  const auto add = [&free](int output) { ++free[output % MASK_OUTPUT_ENCODE_BASE]; };
  for (const MergeCell& cell : Cells()) {
    if (IsClouded(cell) || cell.mask > 1) continue;
    ++(cell.mask > 0 ? icy : free)[cell.item];
    std::ranges::for_each(cell.outputs, add);
  }
  std::ranges::for_each(Stored().freeItems.List(), add);
  const auto canMerge = [&](const std::pair<const int, int>& some) {
    const MergeItem* item = ItemOf(some.first);
    return item && !item->IsFixed() && CheckBlockCanMerge(*item) && some.second > 0 &&
           some.second + icy[some.first] > 1;
  };
  const auto findPair = [&] { return std::ranges::find_if(free, canMerge); };
  std::set<int> made;
  for (auto pair = findPair(); pair != free.end(); pair = findPair()) {
    const int item = pair->first;
    --free[item];
    --(icy[item] > 0 ? icy : free)[item];
    ++free[item + 1];
    made.insert(item + 1);
    std::ranges::for_each(OutputsOf(*ItemOf(item + 1)), add);
  }
  return made;
}

int MergeGame::GetPassRowsLeft() {
  return MergePassManager::Instance().CountRowsFilledBy(*this, WhatMergingMakes());
}

RewardList MergeGame::PayWhatIsLeft() {
  const MergeState kept = Stored();
  RewardList given;
  if (kept.isClickedIcon) {  // else he has never seen it
    for (int bundle : GetAllRemainRewardID())
      std::ranges::copy(RewardManager::Instance().GetRewardBundle(bundle), std::back_inserter(given));
    AddRemainRewards(given);
  }
  WriteCells({});
  kept.freeItems.Clear();
  kept.leftResourceItemNum = 0;
  if (given.empty()) return {};
  given = RewardManager::Instance().SendReward(given, Merging.FromWay, {.delay = true});
  ++kept.analysis.durationClaimRewardNum;
  Report("Reward_Claim", {{Merging.ClaimName, "remain"}});
  return given;
}

// ---------------------------------------------------------------- reports

void MergeGame::Report(const char* what, std::vector<std::pair<std::string, std::string>> values) const {
  const MergeState kept = Stored();
  const auto add = [&](const char* name, int value) { values.emplace_back(name, std::to_string(value)); };
  add("event_loop", PassLoopNum());
  add("personal_event_loop", kept.analysis.totalJoinNum);
  add("event_level", EventLevel());
  add("event_number", GetCurProgress());
  add("level_number", kept.analysis.durationLevelNum);
  add("use_number", kept.analysis.durationUseResourceItemNum);
  add("rewards_number", kept.analysis.durationClaimRewardNum);
  values.emplace_back("event_state", IsRunningNow() || IsAllFinished() ? "normal" : "expired");
  analytics::Report(std::string(Merging.ReportName) + "_" + what, values);
}

void MergeGame::TellTests(const char* what) const {
  if (*Merging.TestName) analytics::ReportToTests(std::string(Merging.TestName) + "_" + what, 1);
}

}  // namespace activities
