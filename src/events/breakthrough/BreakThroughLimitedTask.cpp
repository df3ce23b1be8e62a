/*
 * Begins, pays and ends a timed task that adds prizes to a few stages of the ladder. Each win
 * comes in through OnStageReached, which may begin a task by TryTrigger, then pays the stages the
 * player has passed and ends the task after its last prize; the clock and the event's settling end
 * it too. What must last is in the saved m_data, where state 1 means running, and only the news
 * flag is lost with the process. The stages themselves aren't saved but worked out from the first
 * one and a table row.
 */
#include "events/breakthrough/BreakThroughLimitedTask.h"

#include <algorithm>

#include "analytics/Report.h"
#include "core/time/TimeUtils.h"
#include "events/breakthrough/BreakThroughActivityBase.h"
#include "player/User.h"
#include "rewards/RewardManager.h"

namespace events {

using config::GameTable::BreakThroughLimitedConfigTableAsset;
using config::GameTable::BreakThroughLimitedRewardTableAsset;

namespace {

constexpr int kWinsOfDay = 5, kLeastSeconds = 600, kPrizes = 3, kPlacesOfLastInterval = 2;

// The end of a task is both set and checked by this clock, the player's AppTime. Mixing in another
// one would shift the countdown.
int64_t Now() { return int64_t(core::TimeUtils::GetTotalSecondsSince1970(player::User::Instance().AppTime)); }

int Today() {
  const core::DateTime today = player::User::Instance().AppTime;
  // Month and day have two digits each, so no two dates give the same number.
  return today.Year() * 10000 + today.Month() * 100 + today.Day();
}

}  // namespace

int BreakThroughLimitedTaskHandler::GetRemainingSeconds() const {
  if (m_data.state != 1) return 0;
  // Time that ran out long ago still gives 0 and nothing negative, which is what Tick compares
  // with.
  return int(std::max<int64_t>(0, m_data.end_timestamp - Now()));
}

std::vector<LimitedRewardStageData> BreakThroughLimitedTaskHandler::GetLimitedRewardStages() const {
  std::vector<LimitedRewardStageData> stages;
  // Once the time is up the list is empty, even before End has cleared the state.
  if (!IsActive()) return stages;
  for (const auto& row : BreakThroughLimitedRewardTableAsset.Rows()) {
    if (row.activity_type != int(m_event.Kind.type) || row.interval_id != m_data.interval_id) continue;
    // A task begun on stage 7 covers 7, 8 and 9, or fewer if the row has fewer prizes. The claimed
    // marks hold the place 0, 1 or 2, not the stage's ID.
    for (int i = 0; i < std::min(kPrizes, int(row.reward_ids.size())); ++i)
      stages.push_back({m_data.trigger_stage_id.Get() + i, row.reward_ids[size_t(i)],
                        m_data.reward_claimed_cursors.Contains(i)});
    break;
  }
  return stages;
}

std::optional<LimitedRewardStageData> BreakThroughLimitedTaskHandler::StageFor(int stageId) const {
  for (const LimitedRewardStageData& stage : GetLimitedRewardStages()) {
    if (stage.TargetStageId == stageId) return stage;
  }
  return {};
}

std::optional<LimitedRewardStageData> BreakThroughLimitedTaskHandler::NextStage() const {
  for (const LimitedRewardStageData& stage : GetLimitedRewardStages()) {
    if (!stage.Claimed) return stage;
  }
  return {};
}

rewards::RewardList BreakThroughLimitedTaskHandler::OnStageReached(int stageId) {
  // This comes before the win is counted, so the win that begins a task is also its first.
  // Switching tasks off only stops new ones; one that runs is still paid.
  if (m_event.Kind.hasTasks()) TryTrigger(stageId);
  rewards::RewardList all;
  if (m_data.state != 1) return all;
  m_data.analysis_data->limited_pass_count += 1;
  const std::vector<LimitedRewardStageData> stages = GetLimitedRewardStages();
  for (size_t i = 0; i < stages.size(); ++i) {
    // A stage is paid when the player stands above it: the prize of 7 comes on reaching 8, and a
    // jump from 7 to 10 pays three at once.
    if (stages[i].TargetStageId >= stageId || stages[i].Claimed) continue;
    // This mark keeps the next win from paying the same prize again.
    m_data.reward_claimed_cursors.Add(int(i));
    const rewards::RewardList given = rewards::RewardManager::Instance().SendReward(
        stages[i].RewardId, m_event.Kind.limitedWay, {.delay = true});
    all.insert(all.end(), given.begin(), given.end());
  }
  // The list is also empty when time ran out since the last Tick, or the table has no row; the
  // task ends then too.
  if (stages.empty() || m_data.reward_claimed_cursors.Count() >= int(stages.size())) End();
  return all;
}

// Each stretch of the ladder has one a run, begun on its first stages.
void BreakThroughLimitedTaskHandler::TryTrigger(int stageId) {
  if (m_data.daily_pass_date != Today()) {
    m_data.daily_pass_date = Today();
    m_data.daily_pass_count = 0;
  }
  m_data.daily_pass_count += 1;
  // Later wins of the day pass as well, so a fifth win in a place without a task doesn't spoil the
  // chance.
  if (m_data.state == 1 || m_data.daily_pass_count < kWinsOfDay) return;
  const auto& rows = BreakThroughLimitedConfigTableAsset.Rows();
  const auto interval = std::ranges::find_if(rows, [&](const BreakThroughLimitedConfigTableData& row) {
    return row.activity_type == int(m_event.Kind.type) && row.interval_start <= stageId &&
           stageId <= row.interval_end;
  });
  const auto& ladder = m_event.StageDatas();
  // A finished ladder gives an ID above its last stage, and no task begins there.
  if (interval == rows.end() || ladder.empty() || stageId > ladder.back().ID) return;
  // If the ladder ends within this stretch, at most two places remain: 4 in the table become 2.
  const bool isLast = ladder.back().ID <= interval->interval_end;
  const int places = isLast ? std::min(interval->triggerable_tier_count, kPlacesOfLastInterval)
                            : interval->triggerable_tier_count;
  const int before = m_data.trigger_stage_id;
  const auto seconds = int(std::max(0.0, m_event.RemainTime()));
  // With a start of 11 and 3 places, a task may begin on 11, 12 or 13. A trigger stage of 0 means
  // none yet in this run, so the gap isn't asked for.
  if (stageId >= interval->interval_start + places || seconds < kLeastSeconds ||
      m_data.triggered_interval_ids.Contains(interval->interval_id) ||
      (before > 0 && stageId - before < interval->min_interval_gap))
    return;
  m_data.state = 1;
  m_data.interval_id = interval->interval_id;
  m_data.trigger_stage_id = stageId;
  // The countdown never outlasts the event: 3600 seconds with 1500 left become 1500.
  m_data.end_timestamp = Now() + std::min(interval->countdown_seconds, seconds);
  m_data.reward_claimed_cursors.Clear();
  m_data.triggered_interval_ids.Add(interval->interval_id);
  m_data.analysis_data->limited_pass_count = 0;
  m_hasNews = true;
}

void BreakThroughLimitedTaskHandler::End() {
  // Several paths lead here, and this lets only the first one report.
  if (m_data.state != 1) return;
  m_data.state = m_data.daily_pass_count = 0;  // the next one takes as many wins again
  m_hasNews = false;
  analytics::Report("LimitedCollection_Finish",
                    {{"event_number", std::to_string(m_data.interval_id)},
                     {"user_level_number", std::to_string(m_data.analysis_data->limited_pass_count)},
                     {"log_type", m_event.Kind.logType}});
  core::EventDispatcher::Notify(event::OnCheckBreakThroughBannerState);
}

void BreakThroughLimitedTaskHandler::Tick() {
  if (m_data.state == 1 && GetRemainingSeconds() == 0) End();
}

void BreakThroughLimitedTaskHandler::OnActivityOpen() {
  // The day's wins are left alone, as they belong to the date and not to the run.
  m_data.state = m_data.interval_id = m_data.trigger_stage_id = 0;
  m_data.end_timestamp = 0;
  m_data.reward_claimed_cursors.Clear();
  m_data.triggered_interval_ids.Clear();
  m_hasNews = false;
}

void BreakThroughLimitedTaskHandler::OnActivitySettle() { End(); }

void BreakThroughLimitedTaskHandler::ReportOpen() const {
  analytics::Report("LimitedCollection_Open", {{"event_number", std::to_string(m_data.interval_id)},
                                               {"log_type", m_event.Kind.logType}});
}

}  // namespace events
