/*
 * Works out a level surface for drops that lie in uneven heaps. ColumnsOf sorts them into columns
 * one drop wide and joins touching neighbours into pools. Follow then takes the mean top of each
 * pool, and moves the stored lift and depth of its drops towards it, the less the faster the pool
 * flows. The results are kept by index, so a drop must keep its place in the list from call to
 * call.
 */
#include "minigames/pins/WaterLevel.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace minigames {

namespace {

// Drops over each other, as wide as one.
struct Column {
  std::vector<size_t> drops;  // the lowest first
  float bottom = 0, top = 0;
  size_t pool = 0;
  float Depth() const { return top - bottom; }
};

struct Pool {
  float tops = 0, speed = 0;
  int columns = 0, drops = 0;
};

std::vector<Column> ColumnsOf(const std::vector<WaterLevel::Drop>& drops) {
  constexpr float kGap = 0.5f;  // a pin between them is thicker
  std::map<int, std::vector<size_t>> byPlace;
  // Floor, not a plain cast: x = -0.1 belongs to place -1, while a cast would put it into 0 and
  // make that column twice as wide.
  for (size_t i = 0; i < drops.size(); ++i)
    if (drops[i].isThere) byPlace[int(std::floor(drops[i].at.x / WaterLevel::kDrop))].push_back(i);

  std::vector<Column> columns;
  size_t beside = 0, end = 0;  // those of the place to the left
  int last = 0;
  for (auto& [place, here] : byPlace) {
    std::ranges::sort(here, {}, [&](size_t i) { return drops[i].at.y; });
    const size_t first = columns.size();
    for (const size_t i : here) {
      const float y = drops[i].at.y;
      if (columns.size() == first || y - columns.back().top > kGap)
        columns.push_back({.bottom = y, .pool = columns.size()});
      columns.back().drops.push_back(i);
      columns.back().top = y;
    }
    // After an empty place there is no neighbour, and the range to compare with becomes empty.
    if (place != last + 1) beside = end;
    for (size_t one = first; one < columns.size(); ++one) {
      for (size_t other = beside; other < end; ++other) {
        const bool isOneWater = columns[one].bottom - WaterLevel::kDrop < columns[other].top &&
                                columns[other].bottom - WaterLevel::kDrop < columns[one].top;
        const size_t from = columns[one].pool, to = columns[other].pool;
        if (!isOneWater || from == to) continue;
        // All columns of the one pool are renamed, also those further left, so that a pool joined
        // from two sides ends up with a single number.
        for (Column& column : columns)
          if (column.pool == from) column.pool = to;
      }
    }
    beside = first, end = columns.size(), last = place;
  }
  return columns;
}

}  // namespace

void WaterLevel::Follow(const std::vector<Drop>& drops, float seconds) {
  constexpr float kMost = 2 * kDrop, kRests = 0.5f, kFlows = 1.6f, kQuick = 5;
  const std::vector<Column> columns = ColumnsOf(drops);
  std::vector<Pool> pools(columns.size());
  for (const Column& column : columns) {
    Pool& pool = pools[column.pool];
    for (const size_t i : column.drops) pool.speed += drops[i].speed, ++pool.drops;
    // Its drops still count for the speed, but its top would pull the mean surface down or up.
    if (column.Depth() < kDrop / 2) continue;  // a film on a slope, or the edge
    pool.tops += column.top, ++pool.columns;
  }

  // Has to be read before the resize below, which ends the first call's special case. Later, 0.02
  // s moves the values by 1 - exp(-0.1), about a tenth of what is left.
  const float share =
      m_seen.empty() ? 1 : 1 - std::exp(-kQuick * seconds);  // what rests from the start is level at once
  m_seen.resize(drops.size());
  for (const Column& column : columns) {
    const Pool& pool = pools[column.pool];
    // 1 up to a mean speed of 0.5, 0 from 1.6 on, and half at 1.05. A pool has at least one drop,
    // so the division holds.
    const float calm = engine::Clamp01((kFlows - pool.speed / float(pool.drops)) / (kFlows - kRests));
    const bool isDeep = column.Depth() >= kDrop / 2;
    const float rise = pool.columns > 0 ? calm * (pool.tops / float(pool.columns) - column.top) : 0;
    const float lift = isDeep ? std::clamp(rise, calm * -kMost, calm * kMost) : 0;
    for (const size_t i : column.drops) {
      // The lowest drop stays where it is and the top one gets the whole lift, so the column
      // stretches or shrinks evenly.
      const float y = drops[i].at.y, end = isDeep ? lift * (y - column.bottom) / column.Depth() : 0;
      Seen& seen = m_seen[i];
      seen.lift += (end - seen.lift) * share;
      seen.depth += (std::max(column.top + rise - y - end, 0.0f) - seen.depth) * share;
    }
  }
}

}  // namespace minigames
