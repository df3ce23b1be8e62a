/*
 * Converts points into footballs, badges, phases and bar shares, all from one list of exactly nine
 * steps. Build adds up the totals, and the constructor swaps an unusable list for the usual one,
 * so that the other methods can divide by Score1 and rely on Last(). A step is done when the
 * points reach its TotalScore; past the last total, its Score1 and Score2 repeat.
 */
#include "events/teamcontest/GvgSteps.h"

#include <algorithm>

#include "events/teamcontest/TeamGvgNewData.h"

namespace events {

std::vector<TeamGvgNewConfigItem> GvgSteps::Build(const std::vector<int>& points,
                                                  const std::vector<int>& footballs,
                                                  const std::vector<int>& rewards) {
  std::vector<TeamGvgNewConfigItem> items;
  int total = 0;
  for (size_t i = 0; i < std::min({points.size(), footballs.size(), rewards.size()}); ++i) {
    total += points[i];
    items.push_back({int(i) + 1, points[i], footballs[i], rewards[i], total});
  }
  return items;
}

// A list that is too short or has a step without points is replaced whole, as Score1 is a divisor
// below; of a longer one the first nine stay.
GvgSteps::GvgSteps(std::vector<TeamGvgNewConfigItem> items) : m_items(std::move(items)) {
  const bool isSound = int(m_items.size()) >= kCount &&
                       std::ranges::all_of(m_items, [](const auto& item) { return item.Score1 > 0; });
  if (!isSound) {
    const Poster_TeamGVG::Follow usual;
    m_items = Build(usual.Score, usual.FootBallNum, Poster_TeamGVG::UsualRewards());
  }
  m_items.resize(kCount);
}

int GvgSteps::FootballsOf(int points) const {
  int footballs = 0;
  for (const TeamGvgNewConfigItem& item : m_items) {
    if (points < item.TotalScore) break;
    footballs += item.Score2;
  }
  // With a last total of 500 and a last step of 100 points for 50 footballs, 720 points add 220 /
  // 100 = 2 steps, so 100 footballs.
  const int beyond = points - Last().TotalScore;
  return beyond > 0 ? footballs + beyond / Last().Score1 * Last().Score2 : footballs;
}

// Goes back to the end of the last step that is fully covered: if 10 points bring 20 footballs and
// 15 more bring 30, then 45 footballs give 25 - 15 = 10 points.
int GvgSteps::PointsOf(int footballs) const {
  for (const TeamGvgNewConfigItem& item : m_items) {
    if (FootballsOf(item.TotalScore) > footballs) return item.TotalScore - item.Score1;
  }
  const int beyond = footballs - FootballsOf(Last().TotalScore);
  return Last().TotalScore + beyond / std::max(1, Last().Score2) * Last().Score1;
}

int GvgSteps::PointsToFirst() const {
  const auto first = std::ranges::find_if(m_items, [](const auto& item) { return item.Score2 > 0; });
  return (first == m_items.end() ? Last() : *first).TotalScore;
}

// Capped at Badge_AllStar, so points alone can't give Badge_MVP.
TeamGVGBadgeType GvgSteps::BadgeOf(int points) const {
  const auto badges = std::ranges::count_if(
      m_items, [&](const TeamGvgNewConfigItem& item) { return item.IsBadge() && points >= item.TotalScore; });
  return TeamGVGBadgeType(std::min<int>(int(badges), int(TeamGVGBadgeType::Badge_AllStar)));
}

int GvgSteps::PhaseOf(int points) const {
  const auto next = std::ranges::find_if(
      m_items, [&](const TeamGvgNewConfigItem& item) { return points < item.TotalScore; });
  return std::min(int(next - m_items.begin()) / kInPhase, kCount / kInPhase);
}

bool GvgSteps::BeginsAnew(int end) const {
  return PhaseOf(end) != PhaseOf(end - 1) || PhaseOf(end) == kCount / kInPhase;
}

std::vector<int> GvgSteps::Next(int from, int to) const {
  std::vector<int> ends;
  for (const TeamGvgNewConfigItem& item : m_items) {
    if (item.TotalScore > from && item.TotalScore <= to) ends.push_back(item.TotalScore);
  }
  // From 620, with a last total of 500 and steps of 100, done is 1 and the first end added is 700;
  // from itself isn't listed.
  const int done = std::max(0, (from - Last().TotalScore) / Last().Score1);
  for (int end = Last().TotalScore + (done + 1) * Last().Score1; end <= to; end += Last().Score1)
    ends.push_back(end);
  return ends;
}

float GvgSteps::ShareOfNext(int points) const {
  int from = 0;
  for (const TeamGvgNewConfigItem& item : Items()) {
    if (points < item.TotalScore) return float(points - from) / float(item.TotalScore - from);
    from = item.TotalScore;
  }
  return float((points - from) % Last().Score1) / float(Last().Score1);
}

}  // namespace events
