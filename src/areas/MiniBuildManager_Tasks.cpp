/*
 * Works out what can be built in the current area and at what price, takes the payment, sends the
 * gifts and reports it. Nearly everything is derived anew on each call from CurrentTasks() and the
 * player's bits, so a recorded task shows in the counts at once. Those bits belong to the current
 * area alone; finished areas are therefore counted whole. Paid and seen are two different counts:
 * MiniBuildCurFinishBuildTask names a building that is paid but still to be shown.
 */
#include <algorithm>
#include <cmath>

#include "analytics/Report.h"
#include "areas/AreaEvents.h"
#include "areas/MiniBuildManager.h"
#include "areas/Posters.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/DebugView.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "player/User.h"
#include "rewards/RewardManager.h"

namespace areas {

namespace Source = core::CommonSourceAlias;
using core::EventDispatcher;
using player::User;
using rewards::RewardList;
using rewards::RewardManager;

namespace {

// The first two serve an area that has no row in the table; the third is the first area's end gift
// whether it has a row or not.
constexpr int kHalfRewardId = 351, kEndRewardId = 352, kFirstEndRewardId = 818;

bool IsFinished(const MiniBuildTaskConfigData& task) { return task.IsFinished(); }

}  // namespace

// ---------------------------------------------------------------- tasks and prices

TaskList MiniBuildManager::GetBuildListByAreasId(int areasId) const {
  TaskList tasks = CreateTaskConfigList(areasId, GetAreasConsumeById(areasId));
  // The prices were shared out in the order of the table and travel with their tasks, so sorting
  // doesn't change what any of them costs.
  std::stable_sort(tasks.begin(), tasks.end(),
                   [](const auto& a, const auto& b) { return a.Cfg->BuildId < b.Cfg->BuildId; });
  return tasks;
}

TaskList MiniBuildManager::GetReViewBuildListByAreasId(int areasId) const {
  TaskList tasks = GetBuildListByAreasId(areasId);
  // Tasks that start at the same moment stay in the order of their BuildId, because the sort is
  // stable.
  std::stable_sort(tasks.begin(), tasks.end(), [](const auto& a, const auto& b) {
    return a.Cfg->SpinePlayWaitTime < b.Cfg->SpinePlayWaitTime;
  });
  return tasks;
}

TaskList MiniBuildManager::CurrentTasks() const {
  return GetBuildListByAreasId(User::Instance().MiniBuildCurAreasId);
}

std::optional<MiniBuildTaskConfigData> MiniBuildManager::GetConfigByBuildId(int buildId) const {
  for (const MiniBuildTaskConfigData& task : CurrentTasks()) {
    if (task.Cfg->BuildId == buildId) return task;
  }
  return std::nullopt;
}

int MiniBuildManager::LatestTier() const {
  // Stays 0 while nothing is paid, which makes tier 1 the next one for GetCurBuildList().
  int tier = 0;
  for (const MiniBuildTaskConfigData& task : CurrentTasks()) {
    if (task.IsFinished()) tier = std::max(tier, task.Cfg->PriorityNew);
  }
  return tier;
}

// The tier that was begun, else the next one, else all that is left.
TaskList MiniBuildManager::GetCurBuildList() const {
  TaskList left = CurrentTasks();
  std::erase_if(left, IsFinished);
  const int latest = LatestTier();
  // With tiers 1, 1, 2 and nothing paid, both of tier 1 are offered; after one of them only the
  // other, and then tier 2. A gap in the numbers, such as 3 right after 1, leads to the full rest,
  // so the player is not stuck.
  for (int tier : {latest, latest + 1}) {
    TaskList found;
    std::copy_if(left.begin(), left.end(), std::back_inserter(found),
                 [tier](const auto& task) { return task.Cfg->PriorityNew == tier; });
    if (!found.empty()) return found;
  }
  return left;
}

int MiniBuildManager::GetCurrencyCount() const { return User::Instance().MiniBuildCurrencyCount; }

int MiniBuildManager::CanBuildCount() const {
  int count = 0, money = GetCurrencyCount();
  for (const MiniBuildTaskConfigData& task : GetCurBuildList()) {
    // A task that is too dear is passed over and the search goes on: 20 in hand and prices of 15,
    // 10, 5 give 2. The tasks are taken in the order of the list, not the cheapest first; the
    // result is above zero exactly when at least one can be paid for.
    if (task.BuildPrice > money) continue;
    money -= task.BuildPrice;
    ++count;
  }
  return count;
}

int MiniBuildManager::CurAreasFinishTaskCount() const {
  const TaskList tasks = CurrentTasks();
  return int(std::count_if(tasks.begin(), tasks.end(), IsFinished));
}

int MiniBuildManager::GetCurAreasBuildFinishCount() const {
  // The comparison counts as 1 from PayTask() until ResetUserBuildFinishTask(), so this number
  // lags one behind the paid tasks meanwhile.
  return CurAreasFinishTaskCount() - (User::Instance().MiniBuildCurFinishBuildTask != 0);
}

bool MiniBuildManager::IsAllBuildTaskFinish() const {
  // Without the check for tasks, an area with none would pass as finished, since 0 equals 0.
  return GetCurAreasBuildCount() > 0 && GetCurAreasBuildFinishCount() == GetCurAreasBuildCount();
}

bool MiniBuildManager::IsFinishAllBuild() const { return IsAllBuildTaskFinish() && !GetNextAreasCfg(); }

int MiniBuildManager::FinishTaskCount() const {
  int count = CurAreasFinishTaskCount();
  for (int id : FinishedAreas()) count += int(GetBuildListByAreasId(id).size());
  return count;
}

// Adds up the prices of the present tables, not amounts noted at payment, so a change of the
// tables changes the result too.
int MiniBuildManager::SpentCurrency() const {
  int spent = 0;
  for (const MiniBuildTaskConfigData& task : CurrentTasks()) spent += task.IsFinished() ? task.BuildPrice : 0;
  for (int id : FinishedAreas()) {
    for (const MiniBuildTaskConfigData& task : GetBuildListByAreasId(id)) spent += task.BuildPrice;
  }
  return spent;
}

int MiniBuildManager::GetTotalLeftAreaCount() const {
  // The loop adds an unfinished current area whole, hence the paid tasks are taken off beforehand:
  // 4 paid out of 10, and 8 in another area, leave 14.
  int left = -CurAreasFinishTaskCount();
  for (const MiniBuildAreasData& area : config::GameTable::MiniBuildAreasTableAsset.Rows()) {
    if (!GetAreasIsFinish(area.AreasId)) left += int(GetBuildListByAreasId(area.AreasId).size());
  }
  return left;
}

bool MiniBuildManager::IsUserBuildFinishTaskLegal() {
  const int buildId = User::Instance().MiniBuildCurFinishBuildTask;
  if (buildId == 0) return false;
  const auto task = GetConfigByBuildId(buildId);
  if (task && task->IsFinished()) return true;
  core::DebugView::assertSampled(engine::Format("BuildTask is {}, which isn't built", buildId));
  // Clears the stale number, so that the same mismatch isn't met again at the next call and no
  // longer lowers the count of seen buildings.
  ResetUserBuildFinishTask();
  return false;
}

void MiniBuildManager::ResetUserBuildFinishTask() { User::Instance().MiniBuildCurFinishBuildTask = 0; }

// ---------------------------------------------------------------- payment

void MiniBuildManager::Record(const MiniBuildTaskConfigData& task) {
  // BuildId starts at 1 and the bits at 0: BuildId 32 is bit 31.
  User::Instance().SetMiniBuildFinishBuild(task.Cfg->BuildId - 1, true);
}

std::optional<MiniBuildManager::Gift> MiniBuildManager::PayTask(int buildId) {
  const auto task = GetConfigByBuildId(buildId);
  User& user = User::Instance();
  // Spending stands last, so an unknown or already paid task is refused before any currency is
  // touched.
  if (!task || task->IsFinished() || !user.SpendMiniBuildCurrency(task->BuildPrice)) return std::nullopt;
  // Sent before Record(), so the counts, the progress and the tier in the report are those without
  // this task.
  ReportPayment(*task);
  if (user.MiniBuildGuideStep == 2) user.MiniBuildGuideStep = -1;  // he needs no hand to show him
  user.MiniBuildCurFinishBuildTask = buildId;
  Record(*task);

  Gift gift = Gift::None;
  const int area = user.MiniBuildCurAreasId;
  // The end is checked first: in an area of one task HalfWay() is 1 as well, and only the end gift
  // is sent. Each payment adds one task, so the equality for half-way holds at a single payment:
  // the fourth of seven.
  if (CurAreasFinishTaskCount() == GetCurAreasBuildCount()) {
    gift = Gift::End;
    RewardManager::Instance().SendReward(GetAreasEndReward(area), Source::MiniBuildAreaFinish,
                                         {.delay = true});
  } else if (area != kFirstArea && CurAreasFinishTaskCount() == HalfWay()) {
    gift = Gift::HalfWay;
    RewardManager::Instance().SendReward(GetAreasHalfReward(area), Source::MiniBuildAreaHalf,
                                         {.delay = true});
  }
  // Comes after the record and the gift, so listeners find the new state.
  EventDispatcher::Notify(event::MiniBuildTaskFinish);
  return gift;
}

bool MiniBuildManager::RapidBuildCurArea() {
  if (!CanUseRapidBuild() || !User::Instance().SpendMiniBuildCurrency(GetCurAreaCost())) return false;
  // Must be gathered before the tasks are recorded: it goes by the paid count, and with all paid
  // the list would be empty.
  const RewardList gifts = GetCurAreaLeftRewardList();
  for (const MiniBuildTaskConfigData& task : CurrentTasks()) {
    if (!task.IsFinished()) Record(task);
  }
  // No single building is left to be shown, so paid and seen counts agree at once.
  ResetUserBuildFinishTask();
  RewardManager::Instance().SendReward(gifts, Source::MiniBuildAreaFinish, {.delay = true});
  HasRapidRewardWaitShow = !gifts.empty();
  EventDispatcher::Notify(event::MiniBuildTaskFinish);
  return true;
}

int MiniBuildManager::GetCurAreaCost() const {
  int cost = 0;
  for (const MiniBuildTaskConfigData& task : CurrentTasks()) cost += task.IsFinished() ? 0 : task.BuildPrice;
  return cost;
}

bool MiniBuildManager::CanUseRapidBuild() const {
  const MiniBuildAreasData* area = GetCurAreasCfg();
  // Not offered in the area that comes first in this player's order, nor when nothing is left to
  // pay for.
  return Poster_MiniBuild::Instance().GetRapidBuildSwitch() && area && area->Order() > 1 &&
         CurAreasFinishTaskCount() < GetCurAreasBuildCount() && GetCurrencyCount() >= GetCurAreaCost();
}

// ---------------------------------------------------------------- gifts

RewardList MiniBuildManager::GetAreasHalfReward(int areasId) const {
  if (areasId == kFirstArea) return {};
  const MiniBuildAreasData* area = GetAreasConfigData(areasId);
  return RewardManager::Instance().GetRewardBundle(area ? area->RewardId1 : kHalfRewardId);
}

RewardList MiniBuildManager::GetAreasEndReward(int areasId) const {
  const MiniBuildAreasData* area = GetAreasConfigData(areasId);
  return RewardManager::Instance().GetRewardBundle(areasId == kFirstArea ? kFirstEndRewardId
                                                   : area                ? area->RewardId2
                                                                         : kEndRewardId);
}

bool MiniBuildManager::IsRewardBoxGot(Gift gift) const {
  if (gift == Gift::End) return IsAllBuildTaskFinish();
  // The first area has no half-way gift, so its box counts as got from the start. Elsewhere the
  // seen count decides, not the paid one.
  return User::Instance().MiniBuildCurAreasId == kFirstArea || GetCurAreasBuildFinishCount() >= HalfWay();
}

RewardList MiniBuildManager::GetCurAreaLeftRewardList() const {
  const int area = User::Instance().MiniBuildCurAreasId, paid = CurAreasFinishTaskCount();
  // Goes by paid tasks, as PayTask() sends a gift at payment: of 7 tasks with 3 paid both gifts
  // are left, with 4 paid only the end one.
  RewardList gifts = paid < HalfWay() ? GetAreasHalfReward(area) : RewardList();
  if (paid < GetCurAreasBuildCount()) {
    for (const rewards::RewardData& reward : GetAreasEndReward(area)) gifts.push_back(reward);
  }
  return gifts;
}

// ---------------------------------------------------------------- reports

std::string MiniBuildManager::GetCurrentAreaBuildProgress() const {
  const int count = GetCurAreasBuildCount();
  // Multiplied before dividing, since whole numbers would otherwise give 0 until the end; 2 of 3
  // gives 66.
  return std::to_string(count > 0 ? 100 * CurAreasFinishTaskCount() / count : 0);
}

std::string MiniBuildManager::GetCurAreasNameForES() const {
  const MiniBuildAreasData* area = GetCurAreasCfg();
  if (!area) return "none";
  return IsFinishAllBuild() ? "finish" : config::GameTable::GetDefaultLanguageStr(area->AreasNameId);
}

void MiniBuildManager::ReportPayment(const MiniBuildTaskConfigData& task) const {
  const User& user = User::Instance();
  analytics::Report("Build_Consume_Complete_New",
                    {{"consume_currency", std::to_string(task.BuildPrice)},
                     {"area_progress", GetCurrentAreaBuildProgress()},
                     {"build_id", std::to_string(task.Cfg->BuildId)},
                     {"build_task_total", std::to_string(FinishTaskCount())},
                     {"build_currentarea_task_total", std::to_string(CurAreasFinishTaskCount())},
                     {"current_area_actual_order", std::to_string(user.MiniBuildAreasOrder)},
                     {"build_priority", std::to_string(LatestTier())},
                     {"area_id", std::to_string(user.MiniBuildCurAreasId)}});
}

void MiniBuildManager::BuryPointBuildTaskShowNew() const {
  // Remains as it is in the report when no unpaid task is left.
  int first = 99999;
  for (const MiniBuildTaskConfigData& task : CurrentTasks()) {
    if (!task.IsFinished()) first = std::min(first, task.Cfg->BuildId);
  }
  analytics::Report("Build_Show",
                    {{"build_id", std::to_string(first)},
                     {"build_priority", std::to_string(LatestTier())},
                     {"area_progress", GetCurrentAreaBuildProgress()},
                     {"build_task_total", std::to_string(FinishTaskCount())},
                     {"build_currentarea_task_total", std::to_string(CurAreasFinishTaskCount())},
                     {"area_id", std::to_string(User::Instance().MiniBuildCurAreasId)}});
}

void MiniBuildManager::BuryPointCurrencyLackShow(int buildPrice) const {
  analytics::Report("Build_CurrencyLack_Show", {{"consume_currency", std::to_string(buildPrice)},
                                                {"area_progress", GetCurrentAreaBuildProgress()}});
}

}  // namespace areas
