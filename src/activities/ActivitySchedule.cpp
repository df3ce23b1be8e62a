/*
 * Answers for one event when it runs, for how long, and with which theme and reward. The rows kept
 * by SetControls are asked in their order through the control for their open type, and the first
 * that has an answer decides. The row in force gives the id for the extend table, and the number
 * of the run picks the entry from the lists found there. SetControls has to come first: without
 * rows the times are -1.
 */
#include "activities/ActivitySchedule.h"

#include <algorithm>

#include "activities/TimeActivityControllerManager.h"
#include "config/ConvertorTool.h"
#include "player/User.h"

namespace activities {

using core::DateTime;
using player::User;
using Info = TimeActivityControlInfo;

namespace {

// The rows of the extend table for a row of the control table; one without a date never comes.
std::vector<TimeActivityExtendInfo> ExtendsOf(int controlId) {
  std::vector<TimeActivityExtendInfo> infos;
  for (const TimeActivityExtendTableData& row : config::GameTable::TimeActivityExtendTableAsset.Rows()) {
    DateTime start;
    if (row.ActivityCtrlID != controlId || !DateTime::TryParse(row.StartTime, start)) continue;
    infos.push_back({start, config::ConvertorTool::StringToList_String(row.ThemeId, ';'),
                     config::ConvertorTool::StringToList_String(row.RewardId, ';')});
  }
  // Both callers rely on rising dates: CurrentExtend keeps the last that has begun, UpcomingExtend
  // stops at the first to come. Rows with the same date stay in table order.
  std::ranges::stable_sort(infos, {}, &TimeActivityExtendInfo::StartTime);
  return infos;
}

// Starts again after the last: with three ids, index 4 gives the one at 1. The list must not be
// empty, as its size is the divisor, and the reference lives no longer than the list.
const std::string& Repeating(const std::vector<std::string>& ids, int index) {
  return ids[size_t(index) % ids.size()];
}

}  // namespace

void ActivitySchedule::SetControls(const std::vector<int>& controlIds) {
  m_infos.clear();
  for (int id : controlIds) {
    auto info = Info::Create(m_activityId, id);
    // A row whose open type has no control is dropped here, which is why the other methods use the
    // result of GetActivityStateControl for these rows without a null check.
    if (info && GetActivityStateControl(info->OpenType)) m_infos.push_back(*info);
  }
}

double ActivitySchedule::FirstAnswer(Query query) const {
  for (const Info& info : m_infos) {
    const double answer = (GetActivityStateControl(info.OpenType)->*query)(info);
    // Zero is an answer too; a negative one passes the question to the next row.
    if (answer >= 0) return answer;
  }
  return -1;
}

double ActivitySchedule::GetRemainTimeInSeconds() const {
  return FirstAnswer(&BaseActivityStateControl::GetRemainTimeInSeconds);
}
double ActivitySchedule::GetTotalTimeInSeconds() const {
  return FirstAnswer(&BaseActivityStateControl::GetTotalTimeInSeconds);
}
double ActivitySchedule::GetPassedTimeInSeconds() const {
  return FirstAnswer(&BaseActivityStateControl::GetPassedTimeInSeconds);
}

double ActivitySchedule::GetGroupRemainTimeInSeconds() const {
  if (m_infos.size() < 2) return GetRemainTimeInSeconds();
  for (auto info = m_infos.rbegin(); info != m_infos.rend(); ++info) {
    const double remain = GetActivityStateControl(info->OpenType)->GetRemainTimeInSeconds(*info);
    // Take two stages of equal length with anchors two days apart: with 3600 seconds left in the
    // first, the second ends in 3600 + 172800 = 176400 seconds.
    if (remain > 0) return remain + (m_infos.back().AnchorTime - info->AnchorTime).TotalSeconds();
  }
  return -1;
}

int ActivitySchedule::GetTimeCtrlId() const {
  for (const Info& info : m_infos) {
    if (GetActivityStateControl(info.OpenType)->GetRemainTimeInSeconds(info) >= 0) return info.ControlID;
  }
  return -1;
}

int ActivitySchedule::GetLoopNumByTime(const DateTime& time) const {
  if (m_infos.empty()) return -1;
  // Stands in when the moment lies in no row's zone.
  const Info* current = &m_infos.back();
  for (const Info& info : m_infos) {
    if (GetActivityStateControl(info.OpenType)->GetControlZone(time, info).IsInvalid()) continue;
    current = &info;
    break;
  }
  const auto place = ActivityGroupPlace::Of(current->ControlID).value_or(ActivityGroupPlace{});
  const Info* leader =
      place.LeaderControlID
          ? TimeActivityControllerManager::Instance().GetTimeActivityControlInfo(place.LeaderControlID)
          : current;
  if (!leader) leader = current;
  const double loop = GetActivityStateControl(leader->OpenType)->GetLoopTime(*leader);
  // Without a fixed loop the number comes from the zone, and is -1 outside one.
  if (loop <= 0) return GetActivityStateControl(current->OpenType)->GetControlZone(time, *current).LoopNum;
  // Whole loops since the leader's anchor. For the second of two members with a weekly loop, 15
  // days give 2 loops and run 2 + 2 * 2 = 6.
  return place.LoopNum(int((time - leader->AnchorTime).TotalSeconds() / loop));
}

// ---------------------------------------------------------------- looks and rewards

int ActivitySchedule::CurrentLoop() const { return GetLoopNumByTime(User::Instance().AppTime); }

int ActivitySchedule::IndexOf(int loopIndex) const {
  const int index = std::max(loopIndex, 0);
  // Clamped before and after the mapping, since CurrentLoop() may be -1 and the result is used as
  // an index.
  return ConfigLoopIndex ? std::max(ConfigLoopIndex(index), 0) : index;
}

std::optional<TimeActivityExtendInfo> ActivitySchedule::CurrentExtend() const {
  std::optional<TimeActivityExtendInfo> current;
  for (TimeActivityExtendInfo& info : ExtendsOf(GetTimeCtrlId())) {
    if (info.StartTime < User::Instance().AppTime) current = std::move(info);
  }
  return current;
}

std::vector<std::string> ActivitySchedule::GetThemeIdList() const {
  const auto extend = CurrentExtend();
  return extend ? extend->ThemeIds : std::vector<std::string>();
}

std::string ActivitySchedule::ThemeAt(int loopIndex) const {
  const std::vector<std::string> themes = GetThemeIdList();
  return themes.empty() ? "" : Repeating(themes, IndexOf(loopIndex));
}

std::string ActivitySchedule::GetRewardId() const {
  const auto extend = CurrentExtend();
  // Rewards don't repeat as themes do: without a mapping, run 4 has index 3, and a list of three
  // gives an empty id.
  const size_t index = size_t(IndexOf(CurrentLoop() - 1));
  return extend && index < extend->RewardIds.size() ? extend->RewardIds[index] : "";
}

// ---------------------------------------------------------------- the next run

// The first that is still to come, else the last one that has come.
std::optional<TimeActivityExtendInfo> ActivitySchedule::UpcomingExtend() const {
  if (m_infos.empty()) return {};
  std::optional<TimeActivityExtendInfo> found;
  for (TimeActivityExtendInfo& info : ExtendsOf(m_infos.front().ControlID)) {
    found = std::move(info);
    if (found->StartTime > User::Instance().AppTime) break;
  }
  return found;
}

double ActivitySchedule::GetUpcomingRemainSeconds() const {
  if (m_infos.empty()) return -1;
  const Info& info = m_infos.front();
  const double upcoming = GetActivityStateControl(info.OpenType)->GetUpcomingRemainSeconds(info);
  if (upcoming >= 0 || ActivityRecord(m_activityId).State() != ActivityState::OFF) return upcoming;
  const double remain = GetRemainTimeInSeconds();  // of the zone in which it has run already
  // In a day loop with 600 seconds left and a pause of 1440 minutes that is 600 + 86400 = 87000
  // seconds.
  return remain >= 0 ? remain + info.Interval * 60.0 : upcoming;
}

double ActivitySchedule::GetSecondsToNextOpen() const {
  const DateTime now = User::Instance().AppTime;
  constexpr int kStep = 600, kSteps = 366 * 144;  // ten minutes, for a year
  for (int i = 0; i < kSteps; ++i) {
    for (const Info& info : m_infos) {
      // The steps only have to hit a zone, as the answer is taken from its start: if one begins in
      // 1500 seconds, the sample at 1800 finds it and 1500 is returned. A zone longer than ten
      // minutes can't fall between two samples.
      const auto zone =
          GetActivityStateControl(info.OpenType)->GetControlZone(now.AddSeconds(i * kStep), info);
      if (!zone.IsInvalid()) return std::max((zone.StartTime - now).TotalSeconds(), 0.0);
    }
  }
  return m_infos.empty() ? -1 : 0;  // it opens as soon as it may
}

std::string ActivitySchedule::GetUpcomingThemeId() const {
  const auto extend = UpcomingExtend();
  if (!extend || extend->ThemeIds.empty()) return "";
  int loop = 0;
  if (extend->StartTime <= User::Instance().AppTime) {
    const bool isRunning =
        GetRemainTimeInSeconds() >= 0 && ActivityRecord(m_activityId).State() != ActivityState::OFF;
    // Counted from 1, the number of this run is the index of the next. In run 3, before the event
    // has closed, index 2 is the third theme; once it is OFF, index 3 is the fourth.
    loop = CurrentLoop() - (isRunning ? 1 : 0);
  }
  return Repeating(extend->ThemeIds, IndexOf(loop));
}

bool ActivitySchedule::IsActivityUpcoming() const {
  const ActivityState state = ActivityRecord(m_activityId).State();
  if (m_infos.empty() || (state != ActivityState::None && state != ActivityState::OFF)) return false;
  if (TimeActivityControllerManager::Instance().CheckMutuallyID(m_infos.front().MutuallyID)) return false;
  const auto extend = UpcomingExtend();
  if (!extend) return true;
  if (extend->ThemeIds.empty()) return false;
  if (extend->RewardIds.empty()) return true;
  const int loop = extend->StartTime > User::Instance().AppTime ? 0 : CurrentLoop();
  // With three rewards and no mapping, run 2 is followed by index 2, while after run 3 index 3
  // finds nothing left to give.
  return size_t(IndexOf(loop)) < extend->RewardIds.size();
}

std::vector<int> ActivitySchedule::GetUpComingMutuallyExclusiveActivityIds() const {
  if (m_infos.empty()) return {};
  return TimeActivityControllerManager::GetMutuallyActivityList(m_infos.front().MutuallyID);
}

}  // namespace activities
