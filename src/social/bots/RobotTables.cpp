/*
 * Weighs the looks that robots can wear and draws from them. RefreshList joins each row of
 * HeadIconChooseTable with its weights and sorts it into lists of frames, badges and name styles,
 * from which the draws are made until the next refresh. A draw before any refresh fills the lists
 * by set B.
 */
#include "social/bots/RobotTables.h"

#include <cmath>
#include <ranges>

#include "core/utils/Numbers.h"
#include "home/profile/HeadTables.h"
#include "player/User.h"
#include "social/bots/RobotUtils.h"

namespace social {
namespace {

using core::DateTime;
using player::User;

constexpr int kBadgeLevel = 400;

// Without a start time or with a curve value below 1, the usual weight holds. The rise is rounded,
// halves to even: with PeakTime 100 and Shape 1, minute 50 gives 0 and minute 51 gives usual plus
// WeightBuff, until ShowMinutes is reached.
int GetWeight(const RobotHeadIconTableData& look, bool isA, const DateTime& now) {
  const int usual = isA ? look.WeightA : look.WeightB;
  if (look.StartTime == "-1" || look.ShowMinutes < 1 || look.PeakTime < 1 || look.WeightBuff < 1)
    return usual;
  DateTime start;
  if (!DateTime::TryParse(look.StartTime, start)) {
    throw config::DataError("no time: " + look.StartTime);
  }
  if (start > now) return 0;
  const int minutes = int((now - start).TotalMinutes());
  if (minutes >= look.ShowMinutes) return usual;
  const float rise = std::nearbyint(std::pow(float(minutes) / float(look.PeakTime), float(look.Shape)));
  return rise < 1 ? 0 : usual + look.WeightBuff;
}

}  // namespace

void RobotHeadIconTable::RefreshList(bool isA) {
  m_isRefreshData = true;
  m_frames.clear(), m_badges.clear(), m_nameStyles.clear();
  for (const home::HeadIconChooseTableData& offered : home::GameTable::HeadIconChooseTableAsset.Rows()) {
    const RobotHeadIconTableData* look = Lookup(offered.HeadIconId);
    if (!look) continue;
    const Choice choice{look->ID, GetWeight(*look, isA, User::Instance().AppTime)};
    if (offered.IsFrame()) m_frames.push_back(choice);
    if (offered.Type == home::HeadIconType::Badge) m_badges.push_back(choice);
    if (offered.IsNameStyle()) m_nameStyles.push_back(choice);
  }
}

void RobotHeadIconTable::CheckRefreshData() {
  if (!m_isRefreshData) RefreshList(false);
}

int RobotHeadIconTable::GetRandomID(const Choices& choices) {
  std::vector<int> weights;
  int sum = 0;
  for (const Choice& choice : choices) weights.push_back(choice.weight), sum += choice.weight;
  // An empty list or one of zero weights ends here, since the index for an empty one would be -1.
  return sum < 1 ? 0 : choices[size_t(RobotUtils::WeightedRandomIndex(weights))].id;
}

int RobotHeadIconTable::RandomFrameIcon() {
  CheckRefreshData();
  return GetRandomID(m_frames);
}

int RobotHeadIconTable::RandomBadgeIcon() {
  if (User::Instance().MaxLevel <= kBadgeLevel) return -1;
  CheckRefreshData();
  return GetRandomID(m_badges);
}

int RobotHeadIconTable::RandomNameStyleId() {
  CheckRefreshData();
  const int style = GetRandomID(m_nameStyles);
  return style == User::DEFAULT_NAME_STYLE_ID || style == User::SEASON_VIP_NAME_STYLE_ID ? 0 : style;
}

// Needs rows in rising order of Level, as the last one below the player's level counts. Rounds up:
// a rate of 0.25 for 9 robots is 2.25, so 3.
int RobotRangeRate::GetRobotANum(int robotNum) const {
  for (const RobotRangeRateData& range : Rows() | std::views::reverse) {
    if (range.Level < User::Instance().MaxLevel) return int(std::ceil(range.RobotRate * float(robotNum)));
  }
  return 0;
}

}  // namespace social
