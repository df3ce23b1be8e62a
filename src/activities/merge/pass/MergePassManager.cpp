/*
 * Runs the merge pass from start to settlement on the one stored MergePassData, which the methods
 * here read and change. An event's calls start a pass by copying table rows into tasks, and
 * unlocked items then advance those tasks. Finished tasks can be claimed on the free side, and on
 * the paid side once a payment has set isVip. Claim is the one path by which a prize is marked and
 * sent, both for a tap and for the giving at the end. SettleOver closes the old run and has to
 * come before Begin, which replaces the tasks it reads.
 */
#include "activities/merge/pass/MergePassManager.h"

#include <algorithm>

#include "activities/Activities.h"
#include "activities/merge/pass/UICtrlMergePassMain.h"
#include "analytics/Report.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "player/GainFrom.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/wares/ShopManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

using config::GameTable::MergePassTableAsset;
using core::EventDispatcher;
using core::CommonSourceAlias::MergePass;
using rewards::RewardList;
using rewards::RewardManager;

// ---------------------------------------------------------------- its event

IMergePassActivity* MergePassManager::Host() const {
  // After settling there is no host, even if the event is still listed, so IsOpen, IsSold and the
  // event facts in Report all fall away together.
  if (Data().isSettle) return nullptr;
  for (BaseTimeActivityManager* event : ActivityList::All().Managers()) {
    if (event->Def.ActivityID != Data().activityId) continue;
    auto* host = dynamic_cast<IMergePassActivity*>(event);
    // An event with the right id still gives null if it can't carry a pass or is already in
    // another run.
    return host && IsOf(*host) ? host : nullptr;
  }
  return nullptr;
}

bool MergePassManager::IsOf(IMergePassActivity& activity) {
  // A stored loop of 0 fits any run of the same event; otherwise 4 fits run 4 and not run 5.
  const int loop = Data().loopNum;
  return !Data().isSettle && Data().activityId == activity.Event().Def.ActivityID &&
         (loop == 0 || loop == activity.PassLoopNum());
}

bool MergePassManager::IsOpen() const {
  IMergePassActivity* host = Host();
  return host && !Data().items.IsEmpty() && host->Event().IsActivityOpenByTime();
}

double MergePassManager::LogicRemainTime() const {
  IMergePassActivity* host = Host();
  // This can be -1 while IsOpen is still true: an event that waits for its settlement may still be
  // open by time, so that prizes can be taken.
  return host && !host->IsWaitingSettleOrFinished() ? host->Event().RemainTime() : -1;
}

// ---------------------------------------------------------------- its run

// What was made before the pass was there counts, too.
void MergePassManager::TryInitMergePassData(IMergePassActivity& activity) {
  IMergePassActivity* host = Host();
  // A pass already begun for this run stays as it is, and so does the pass of another event that
  // is still open. Without this check each call would throw away the player's progress.
  if (IsOf(activity) || (host && host->Event().IsActivityOpenByTime())) return;
  // The old run is settled before the switch is looked at, so its prizes are given even when no
  // new pass may begin.
  SettleOver();
  const PosterMergePass& poster = PosterMergePass::Instance();
  const int id = activity.Event().Def.ActivityID;
  if (!poster.IsSwitch()) return;
  Data().Begin(id, activity.PassLoopNum());
  Data().isSwitch = true;
  Data().groupId = poster.GetGroupId();
  Data().vipLevel = GetSuggestVipLevel(id, Data().groupId);
  Data().shopId = MergePassTableAsset.GetShopId(id, Data().groupId, Data().vipLevel);
  Data().analysisData->totalJoinNum = 1;
  for (const MergePassTableData* row : MergePassTableAsset.GetConfigs(id, Data().groupId, Data().vipLevel)) {
    const auto [item, count] = row->GetTarget();
    MergePassTaskItem& task = Data().items.Add();
    task.id = row->id;
    // The new task is already counted here, so levels start at 1 and a task's index in the list is
    // its level less 1. GetLastFinishTaskIndex relies on that.
    task.level = Data().items.Count();
    task.progressTarget = count;
    if (activity.IsMergeItemUnlocked(item)) task.TryAddProgress(item);
  }
}

// The dearest one that the player has paid for something lately, or the cheapest.
int MergePassManager::GetSuggestVipLevel(int activityId, int groupId) {
  constexpr int kPurchases = 5;
  const float spent =
      shop::GoodsPurchaseInfoManager::Instance().GetLastNTimesHighestConsumeMoney(kPurchases, true);
  const auto [least, most] = MergePassTableAsset.GetVipLevelRange();
  int suggested = least;
  // Goes up the price steps and stops at the first ware dearer than the highest recent payment,
  // which needs prices that rise with the level. With wares at 5, 10 and 20 dollars and 12 spent,
  // the 10 dollar step is chosen; with 3 spent, the lowest one. Steps without a ware are passed
  // over.
  for (int level = least; level <= most; ++level) {
    const shop::Ware ware =
        shop::ShopManager::Instance().LookUpById(MergePassTableAsset.GetShopId(activityId, groupId, level));
    if (!ware) continue;
    if (spent < ware->DollarPrice) break;
    suggested = level;
  }
  return suggested;
}

void MergePassManager::OnAllDataReady(IMergePassActivity& activity) {
  // The pass has to be there first: the check for the finish page counts the prizes of the pass
  // that belongs to this event.
  TryInitMergePassData(activity);
  OnActivitySettle(activity);
}

void MergePassManager::OnActivitySettle(IMergePassActivity& activity) {
  if (activity.IsWaitingSettleOrFinished() && PassRemainRewardNum(activity) > 0)
    TryPopUI(OpenType::Finish, 0);
}

void MergePassManager::OnActivityClosed(IMergePassActivity& activity) {
  // Compares the id alone and not the loop, unlike IsOf, so the pass is settled even if the event
  // already reports another run number.
  if (Data().activityId == activity.Event().Def.ActivityID) SettleOver();
}

// A paid side that has brought nothing opens the next pass: it may have been paid after the event's time was over.
void MergePassManager::SettleOver() const {
  // A settled pass is left alone, so several closing calls in a row give the prizes once.
  if (Data().isSettle || Data().items.IsEmpty()) return;
  const bool hasBrought =
      std::ranges::any_of(Data().items.List(), [](const auto& task) { return task->vipClaimed.Get(); });
  // This must come before the giving, which claims paid prizes only while isVip is set and marks
  // them as it goes. If one paid prize was taken, or one of worth is waiting, the payment stays
  // with this run.
  if (IsVip() && !hasBrought && !IsPaidSideEarned()) {
    Data().isVip = false;
    Data().isNextVip = true;
  }
  if (GiveWhatWasEarned()) Report("MergePass_Finish_Show");
  // Set last, because Host returns null from here on and the reports sent during the giving would
  // lose their event facts.
  Data().isSettle = true;
}

static RewardList WithoutMergeItems(RewardList rewards) {  // their board is gone
  std::erase_if(rewards, [](const rewards::RewardData& reward) { return reward.IsMergeItem(); });
  return rewards;
}

// All at once, so that no kill parts the marks from the prizes.
bool MergePassManager::GiveWhatWasEarned() const {
  constexpr int kTitle = 917601;  // the pass
  RewardList earned;
  // Claim marks the task before the merge items are dropped, so a prize made of nothing else
  // counts as taken but adds nothing to the window. If no reward is left at all, no window opens
  // and the result is false.
  for (const auto& task : Data().items.List())
    for (const Side side : {Free, Paid})
      std::ranges::copy(WithoutMergeItems(Claim(*task, side, true)), std::back_inserter(earned));
  if (earned.empty()) return false;
  // The free side's page may still wait.
  ui::AutoPopUIManager::Instance().OpenUI(ui::AutoPopUIManager::CreateAnother<rewards::UICtrlCommonRewardNew>(
      ui::UIPopDefinitionEnum::MAIN_MERGE_PASS_REWARD, {.RewardDataList = earned, .TitleStrId = kTitle}));
  return true;
}

// ---------------------------------------------------------------- its tasks

void MergePassManager::OnMergeItemUnlock(IMergePassActivity& activity, int itemId) {
  // The pass may not have begun yet, for instance because the switch was off when the event
  // opened. If it still isn't this event's afterwards, the item counts for nothing.
  if (!IsOf(activity)) TryInitMergePassData(activity);
  if (!IsOf(activity)) return;
  const auto& tasks = Data().items.List();
  // The predicate itself adds the progress, and the search stops at the first task that accepts
  // it, so one unlock advances one task at most.
  const auto at = std::ranges::find_if(tasks, [&](const auto& task) { return task->TryAddProgress(itemId); });
  if (at == tasks.end()) return;
  const MergePassTaskItem& task = **at;
  // Finished tasks refuse progress, so a finished one here was completed by this very item.
  // Smaller steps don't change what can be taken and need no notice.
  if (task.IsFinish()) EventDispatcher::Notify(event::MergePassNoticeChanged);
  bool isMain = false;
  const int level = activity.GetPassItemLevel(itemId, isMain);
  const auto isAmong = [](const std::vector<int>& levels, int one) {
    return std::ranges::count(levels, one) > 0;
  };
  // TryMark stands last in both conditions, so a level's bit is used up only when the page is
  // really wanted for it. Both are worked out before the page is asked for: if both hold, both
  // bits are set and the page comes once, as Guide.
  const bool popMain = isMain && isAmong(activity.PopMainItemLevels(), level) &&
                       MergePassData::TryMark(Data().popMainItemLevels, level);
  const bool popTask = task.IsFinish() && isAmong(activity.PopPassTaskLevels(), task.level) &&
                       MergePassData::TryMark(Data().popPassTaskLevels, task.level);
  if (popMain || popTask) TryPopUI(popMain ? OpenType::Guide : OpenType::AutoPop, task.level);
}

void MergePassManager::OnMergeFinalRewardClaimed(IMergePassActivity& activity) {
  if (IsOf(activity)) TryPopUI(OpenType::Finish, 0);
}

void MergePassManager::TryPopUI(OpenType type, int popLevel) const {
  // IsOpen also makes sure that Host isn't null on the next line.
  if (!IsOpen()) return;
  // The event gets the opening as a callback and decides about it; the values are captured by
  // copy, so it doesn't depend on this call's locals.
  Host()->TryPopMainUI(
      [type, popLevel] {
        UICtrlMergePassMain::OpenUI({type, popLevel});
      },
      type == OpenType::Finish);
}

bool MergePassManager::IsClaimed(const MergePassTaskItem& task, Side side) {
  return side == Free ? task.freeClaimed : task.vipClaimed;
}

bool MergePassManager::CanClaim(const MergePassTaskItem& task, Side side) {
  return task.IsFinish() && !IsClaimed(task, side) && (side == Free || IsVip());
}

int MergePassManager::RewardIdOf(const MergePassTaskItem& task, Side side) {
  const MergePassTableData* row = task.config();
  return !row ? 0 : side == Free ? row->FreeRewardId() : row->VipRewardId();
}

RewardList MergePassManager::Claim(MergePassTaskItem& task, Side side, bool isParked) const {
  // The mark is set before the prize is sent, so a second call for the same side finds nothing to
  // claim and returns an empty list.
  if (!CanClaim(task, side)) return {};
  (side == Free ? task.freeClaimed : task.vipClaimed) = true;
  // Taken by hand, a free prize is a Reward and a paid one a Purchase. Parked, both sides are a
  // Purchase once the pass is paid for, and both a Reward otherwise.
  const bool isBought = isParked ? IsVip() : side == Paid;  // all that is parked comes as one list
  const auto gainFrom = isBought ? player::GainFrom::Purchase : player::GainFrom::Reward;
  const RewardList given = RewardManager::Instance().SendReward(RewardIdOf(task, side), MergePass,
                                                                {.gainFrom = gainFrom, .delay = isParked});
  Report(side == Free ? "MergePass_FreeReward_Get" : "MergePass_PayReward_Get",
         {{"season_rank", std::to_string(task.level)}});
  EventDispatcher::Notify(event::MergePassNoticeChanged);
  return given;
}

int MergePassManager::GetGreenNoticeNum() {
  int count = 0;
  // Each side counts by itself: a finished task with nothing taken adds 1, or 2 once the paid side
  // is open.
  for (const auto& task : Data().items.List()) count += CanClaim(*task, Free) + CanClaim(*task, Paid);
  return count;
}

int MergePassManager::PassRemainRewardNum(IMergePassActivity& activity) {
  return IsOf(activity) ? GetGreenNoticeNum() : 0;
}

int MergePassManager::CountRowsFilledBy(IMergePassActivity& activity, const std::set<int>& items) const {
  if (!IsOf(activity)) return 0;
  return int(std::ranges::count_if(Data().items.List(), [&](const auto& task) {
    const MergePassTableData* row = task->config();
    // Counts rows that lack exactly one step: with a target of 3, progress 2 counts and progress 1
    // doesn't.
    return row && task->progressTarget - task->progress == 1 && items.contains(row->GetTarget().item);
  }));
}

int MergePassManager::GetLastFinishTaskIndex() {
  int last = 0;
  for (const auto& task : Data().items.List()) {
    // The last finished task wins, even with gaps before it: with levels 1 and 3 done the result
    // is index 2. With none done it is 0, the top of the list.
    if (task->IsFinish()) last = task->level - 1;
  }
  return last;
}

void MergePassManager::MarkAllTaskItemShown() {
  for (const auto& task : Data().items.List()) {
    if (task->progressShow != task->progress) task->progressShow = task->progress.Get();
  }
}

void MergePassManager::AddMergePassItem(int itemId, int count) const {
  // Without a running event there is no board to put it on, and the call does nothing.
  if (IMergePassActivity* host = Host()) host->AddMergePassItem(itemId, count);
}

// ---------------------------------------------------------------- the paid side

// And worth something without its event's board.
bool MergePassManager::IsPaidSideEarned() {
  return std::ranges::any_of(Data().items.List(), [](const auto& task) {
    // Doesn't ask whether the side is paid for, since the question is what a payment would bring.
    // A task that is unfinished, already taken or without a paid prize counts as 0.
    const int prize = task->IsFinish() && !task->vipClaimed ? RewardIdOf(*task, Paid) : 0;
    return prize > 0 && !WithoutMergeItems(RewardManager::Instance().GetRewardBundle(prize)).empty();
  });
}

shop::Ware MergePassManager::GetStoreWaresInfo() {
  return shop::ShopManager::Instance().LookUpById(Data().shopId);
}

bool MergePassManager::IsSold() const {
  if (IsVip() || !Host() || !GetStoreWaresInfo()) return false;
  const auto isEarned = [](const auto& task) { return task->IsFinish() && RewardIdOf(*task, Paid) > 0; };
  // While time is left the paid side is sold even with no task done; after that one finished task
  // with a paid prize is needed.
  return LogicRemainTime() > 0 || std::ranges::any_of(Data().items.List(), isEarned);
}

std::string MergePassManager::Run() { return engine::Format("{}:{}", Data().activityId, Data().loopNum); }

void MergePassManager::Purchase(OpenType opened, int popLevel, int standingSeconds) {
  shop::IAPManager& store = shop::IAPManager::Instance();
  if (!IsSold() || !store.IsInitalizedAndDoSomething(true)) return;
  const shop::Ware ware = GetStoreWaresInfo();
  const auto from = opened == OpenType::Click ? shop::PurchaseFrom::IconClick : shop::PurchaseFrom::ShowClick;
  // Kept before the store is called, because OnBought and OnNotBought read it for their reports
  // once the store answers.
  m_boughtOn = opened, m_boughtOnLevel = popLevel;
  Report("MergePass_VIP_PurchaseClick", {{"page_from", GetPageFromStr(opened, popLevel)}});
  shop::ShopManager::Instance().OnAddShopClickGoodsEvent(*ware, from, standingSeconds);
  store.BuyIAPItem(ware, from);
}

// Paid twice, or so late that it brings nothing of its run any more, it opens the next one.
void MergePassManager::OnBought(const shop::Purchase& purchase) const {
  const bool isOver = Data().isSettle || Data().items.IsEmpty();
  // A settled pass keeps its tasks until the next Begin. A payment made for "63:4" that arrives
  // after settling can therefore still open that run, provided the stored run is the same and an
  // untaken paid prize is worth something. Otherwise it is kept for the next pass.
  const bool isOfThisRun = !isOver || (purchase.offer == Run() && IsPaidSideEarned());
  (IsVip() || !isOfThisRun ? Data().isNextVip : Data().isVip) = true;
  // The free prizes were given at settling, so what this can still find are the paid ones that
  // isVip has just opened.
  if (isOver) GiveWhatWasEarned();
  const char* earlier = purchase.from == shop::PurchaseFrom::IconClick ? "icon" : "pop";
  Report("MergePass_VIP_PurchaseSuccess",
         {{"page_from", purchase.isLate ? earlier : GetPageFromStr(m_boughtOn, m_boughtOnLevel)}});
  EventDispatcher::Notify(event::MergePassNoticeChanged);
}

void MergePassManager::OnNotBought(shop::PurchaseFailureReason reason) const {
  Report("MergePass_VIP_PurchaseFail",
         {{"page_from", GetPageFromStr(m_boughtOn, m_boughtOnLevel)}, {"error_code", core::NameOf(reason)}});
}

// ---------------------------------------------------------------- reports

std::string MergePassManager::GetPageFromStr(OpenType type, int popLevel) {
  switch (type) {
    case OpenType::Guide:
      return "guide";
    case OpenType::AutoPop:
      // For level 3 this is "pop_3".
      return engine::Format("pop_{}", popLevel);
    case OpenType::Finish:
      return "finish";
    default:
      return "icon";
  }
}

void MergePassManager::Report(const char* name,
                              std::vector<std::pair<std::string, std::string>> values) const {
  // The facts come from the running event and go behind the caller's own values; without a host
  // just those values are sent.
  if (IMergePassActivity* host = Host()) {
    int highest = 0;
    for (const auto& task : Data().items.List()) highest = task->IsFinish() ? task->level.Get() : highest;
    const std::pair<const char*, int> facts[] = {
        {"season_day", host->PassOpenedDay()}, {"event_level", Data().vipLevel},
        {"group_id", Data().groupId},          {"personal_event_loop", Data().analysisData->totalJoinNum},
        {"event_loop", host->PassLoopNum()},   {"rewards_level", highest}};
    for (const auto& [fact, value] : facts) values.emplace_back(fact, std::to_string(value));
  }
  analytics::Report(name, values);
}

}  // namespace activities
