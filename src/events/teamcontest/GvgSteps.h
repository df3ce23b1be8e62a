#pragma once
// Points of won levels become footballs, step by step: each step has a box or a badge, and the last one comes again and
// again. Members and teams are ranked by footballs.
//
//   const GvgSteps steps(list);                // or the usual ones, where it makes no sense
//   steps.FootballsOf(65);                     // 70: of the first three steps
#include <vector>

#include "engine/base/Fields.h"

namespace events {

struct TeamGvgNewConfigItem {
  int ID = 0;          // from 1 on
  int Score1 = 0;      // points, beyond the step before it
  int Score2 = 0;      // footballs
  int Reward = 0;      // a bundle; below 1: a badge
  int TotalScore = 0;  // points from zero on
  FIELDS(ID, Score1, Score2, Reward, TotalScore)
  bool IsBadge() const { return Reward < 1; }
};

enum class TeamGVGBadgeType { None, Badge_CorePlayer, Badge_AllStar, Badge_MVP };

class GvgSteps {
 public:
  static constexpr int kInPhase = 4, kCount = 9;  // two phases of boxes, and the step that comes again
  explicit GvgSteps(std::vector<TeamGvgNewConfigItem> items);
  static std::vector<TeamGvgNewConfigItem> Build(const std::vector<int>& points,
                                                 const std::vector<int>& footballs,
                                                 const std::vector<int>& rewards);

  const std::vector<TeamGvgNewConfigItem>& Items() const& { return m_items; }
  const TeamGvgNewConfigItem& Last() const { return m_items.back(); }
  int FootballsOf(int points) const;
  int PointsOf(int footballs) const;  // the fewest that bring as many
  int PointsToFirst() const;          // that bring any
  TeamGVGBadgeType BadgeOf(int points) const;
  int PhaseOf(int points) const;                  // 0, 1, and then 2
  bool BeginsAnew(int end) const;                 // the bar is empty again there, where a step ends
  float ShareOfNext(int points) const;            // of the step at hand
  std::vector<int> Next(int from, int to) const;  // where steps end on the way, in points

 private:
  std::vector<TeamGvgNewConfigItem> m_items;
};

}  // namespace events
