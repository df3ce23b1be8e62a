/*
 * Finds for each duck, or each group of linked ducks, the way by which water reaches it in the
 * fewest steps, and among equally short ways the cheapest to clear. The Planner's constructor
 * sorts the cells, measures their distance from water and then spreads candidate paths outwards,
 * one step of distance at a time. Build only reads these results: it picks one pair per group and
 * collects the cells between the ends. Cost never makes a path longer; it decides only between
 * paths of the same length.
 */
#include "board/blockers/core/water/DuckWaterChasePlanner.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <tuple>

namespace board {
namespace {

using Cell = DuckWaterChaseCell;

// A way from water to some cell. Of those that have paid for the same things only the best is kept.
struct PathState {
  size_t water;
  float cost = 0;
  DuckWaterChaseSharedCosts paid;
  std::vector<int> path;

  void Enter(const Cell& cell) {
    path.push_back(cell.TiledId);
    if (cell.IsDuck || cell.IsWater) return;
    cost += cell.LocalCompletionCost;
    // A shared thing is paid for once, at its highest weight so far. If a path meets the same key
    // with weights 2, 3 and 1, it adds 2, then 1, then 0, which makes 3 in all.
    for (const auto& [key, weight] : cell.SharedCompletionCosts) {
      float& paidFor = paid[key];
      cost += std::max(0.0f, weight - paidFor);
      paidFor = std::max(paidFor, weight);
    }
  }
  // After the cost come the index of the water and the path itself, so that equal costs still give
  // the same choice each time.
  auto Rank() const { return std::tie(cost, water, path); }
};

struct Rectangle {
  int top, bottom, left, right;
  explicit Rectangle(const Cell& cell) : top(cell.Row), bottom(cell.Row), left(cell.Col), right(cell.Col) {}
  void Include(const Cell& cell) {
    top = std::min(top, cell.Row);
    bottom = std::max(bottom, cell.Row);
    left = std::min(left, cell.Col);
    right = std::max(right, cell.Col);
  }
  // The borders belong to the rectangle, so one built from a single cell holds that cell.
  bool Holds(const Cell& cell) const {
    return cell.Row >= top && cell.Row <= bottom && cell.Col >= left && cell.Col <= right;
  }
};

// Cells go by their index, row by row: whatever comes first on the board wins a tie.
class Planner {
 public:
  // Sorting has to come first, since both maps store indices into the sorted list. SpreadPaths in
  // turn needs the distances and the order that MeasureDistances leaves behind.
  explicit Planner(std::vector<Cell> cells) : m_cells(std::move(cells)) {
    std::sort(m_cells.begin(), m_cells.end(), [](const Cell& a, const Cell& b) {
      return std::tie(a.Row, a.Col, a.TiledId) < std::tie(b.Row, b.Col, b.TiledId);
    });
    for (size_t i = 0; i < m_cells.size(); ++i) {
      m_byId[m_cells[i].TiledId] = i;
      m_byPlace[{m_cells[i].Row, m_cells[i].Col}] = i;
    }
    MeasureDistances();
    SpreadPaths();
  }

  DuckWaterChasePlan Build(DuckWaterChasePlanningMode mode) const {
    DuckWaterChasePlan plan;
    for (const std::vector<size_t>& group : Groups(mode)) {
      // A group that no water can reach gets no pair, so there may be fewer pairs than groups.
      if (auto pair = BestPair(group)) plan.Pairs.push_back(std::move(*pair));
    }
    plan.GlobalMiddleTiledIds = MiddleCells(plan.Pairs, mode);
    return plan;
  }

 private:
  const Cell& At(int id) const { return m_cells[m_byId.at(id)]; }

  std::vector<size_t> Neighbours(size_t index) const {
    std::vector<size_t> found;
    const Cell& cell = m_cells[index];
    // Up, left, right, down: the neighbours come out in rising index. Places without a cell are
    // simply absent, so paths go round holes in the board.
    for (auto [row, col] : {std::pair{-1, 0}, {0, -1}, {0, 1}, {1, 0}}) {
      const auto at = m_byPlace.find({cell.Row + row, cell.Col + col});
      if (at != m_byPlace.end()) found.push_back(at->second);
    }
    return found;
  }

  // In steps from the nearest water; whatever stands in the way doesn't count here.
  void MeasureDistances() {
    m_distance.assign(m_cells.size(), -1);
    for (size_t i = 0; i < m_cells.size(); ++i) {
      if (m_cells[i].IsWater) m_order.push_back(i);
    }
    for (size_t water : m_order) m_distance[water] = 0;
    // `m_order` serves as the queue and grows during the walk, hence the index instead of an
    // iterator. All water starts in it at distance 0, so the first visit to a cell already gives
    // its shortest distance.
    for (size_t next = 0; next < m_order.size(); ++next) {
      for (size_t beside : Neighbours(m_order[next])) {
        if (m_distance[beside] >= 0) continue;
        m_distance[beside] = m_distance[m_order[next]] + 1;
        m_order.push_back(beside);
      }
    }
    // Cells of equal distance are put in board order. The distances still rise from front to back,
    // and SpreadPaths depends on that.
    std::sort(m_order.begin(), m_order.end(),
              [&](size_t a, size_t b) { return std::tie(m_distance[a], a) < std::tie(m_distance[b], b); });
  }

  void SpreadPaths() {
    m_states.resize(m_cells.size());
    for (size_t index : m_order) {
      // The order runs from near to far, so the last write wins: a key found at distances 1 and 4
      // ends up with 4.
      for (const auto& [key, weight] : m_cells[index].SharedCompletionCosts)
        m_farthest[key] = m_distance[index];
    }
    for (size_t index : m_order) {
      if (m_distance[index] == 0) Offer(index, {.water = index});
      for (size_t beside : Neighbours(index)) {
        // Passing paths only to cells one step farther keeps them shortest. By the time a cell is
        // reached in this loop, all cells nearer to water have made their offers, so its list is
        // complete and doesn't change while it is read.
        if (m_distance[beside] != m_distance[index] + 1) continue;
        for (const PathState& state : m_states[index]) Offer(beside, state);
      }
    }
  }

  // Takes its own copy, because the same state is offered to several neighbours and each extends
  // it differently.
  void Offer(size_t index, PathState state) {
    state.Enter(m_cells[index]);
    // Drops payments that can't matter any more: a key last met at distance 2 is forgotten on
    // entering a cell at distance 2. More states then become equal, which keeps the lists short.
    std::erase_if(state.paid,
                  [&](const auto& paid) { return m_farthest.at(paid.first) <= m_distance[index]; });
    std::vector<PathState>& known = m_states[index];
    // Two paths with the same payments will cost the same from here on, so the better one
    // suffices. If the payments differ, both must stay, since the dearer one may save more further
    // on.
    auto same = std::find_if(known.begin(), known.end(),
                             [&](const PathState& other) { return other.paid == state.paid; });
    if (same == known.end()) {
      known.push_back(std::move(state));
    } else if (state.Rank() < same->Rank()) {
      *same = std::move(state);
    }
  }

  std::vector<std::vector<size_t>> Groups(DuckWaterChasePlanningMode mode) const {
    std::vector<std::vector<size_t>> groups;
    std::vector<bool> isPlaced(m_cells.size());
    for (size_t first = 0; first < m_cells.size(); ++first) {
      if (!m_cells[first].IsDuck || isPlaced[first]) continue;
      std::vector<size_t>& group = groups.emplace_back(1, first);
      isPlaced[first] = true;
      // The group grows while it is walked, which also brings in ducks linked only through others.
      // In Independent mode the loop doesn't run, and each duck stays alone.
      for (size_t i = 0; i < group.size() && mode == DuckWaterChasePlanningMode::Grouped; ++i) {
        for (int id : m_cells[group[i]].ConnectedDuckTiledIds) {
          const auto at = m_byId.find(id);
          // Links to unknown cells or to cells without a duck are ignored, and a duck already
          // placed isn't added twice.
          if (at == m_byId.end() || !m_cells[at->second].IsDuck || isPlaced[at->second]) continue;
          isPlaced[at->second] = true;
          group.push_back(at->second);
        }
      }
      std::sort(group.begin(), group.end());
    }
    return groups;
  }

  // The duck that is nearest to water, even where another one would take less clearing.
  std::optional<DuckWaterChasePairPlan> BestPair(const std::vector<size_t>& ducks) const {
    const PathState* best = nullptr;
    size_t reached = 0;
    for (size_t duck : ducks) {
      // A duck that water can't reach has no states, so its distance of -1 never enters the
      // comparison.
      for (const PathState& state : m_states[duck]) {
        const auto rank = std::make_tuple(m_distance[duck], state.cost, duck);
        const auto bestRank = std::make_tuple(m_distance[reached], best ? best->cost : 0, reached);
        // The first state is taken without comparison, as `bestRank` means nothing until `best` is
        // set. The states' own ranks settle what is still equal for the same duck.
        if (best && (rank > bestRank || (rank == bestRank && state.Rank() >= best->Rank()))) continue;
        best = &state;
        reached = duck;
      }
    }
    if (!best) return {};
    return DuckWaterChasePairPlan{m_cells[reached].TiledId, m_cells[best->water].TiledId, best->path,
                                  best->cost};
  }

  std::vector<int> MiddleCells(const std::vector<DuckWaterChasePairPlan>& pairs,
                               DuckWaterChasePlanningMode mode) const {
    std::vector<Rectangle> areas;
    std::vector<int> ends;
    for (const DuckWaterChasePairPlan& pair : pairs) {
      ends.insert(ends.end(), {pair.DuckTiledId, pair.WaterTiledId});
      // Independent mode opens a rectangle for each pair. Otherwise the first pair opens the only
      // one, and all later pairs widen it.
      if (mode == DuckWaterChasePlanningMode::Independent || areas.empty())
        areas.emplace_back(At(pair.DuckTiledId));
      if (mode == DuckWaterChasePlanningMode::Independent) {
        // The two ends span the area: a duck at row 5, column 2 and water at row 2, column 4 give
        // rows 2 to 5 and columns 2 to 4. That is 12 cells at most, 10 without the ends.
        areas.back().Include(At(pair.WaterTiledId));
      } else {
        // The whole path is included, as one that goes round a hole can leave the rectangle
        // between its ends.
        for (int id : pair.PathTiledIds) areas.back().Include(At(id));
      }
    }
    std::vector<int> middle;
    for (const Cell& cell : m_cells) {
      const bool isEnd = std::find(ends.begin(), ends.end(), cell.TiledId) != ends.end();
      const bool isBetween =
          std::any_of(areas.begin(), areas.end(), [&](const Rectangle& area) { return area.Holds(cell); });
      // Only the ends of chosen pairs are left out; other water or ducks inside an area remain in
      // the list.
      if (!isEnd && isBetween) middle.push_back(cell.TiledId);
    }
    return middle;
  }

  std::vector<Cell> m_cells;
  std::map<int, size_t> m_byId;
  std::map<std::pair<int, int>, size_t> m_byPlace;
  std::vector<int> m_distance;  // -1: no water reaches it
  std::vector<size_t> m_order;  // of those that it does, the nearest first
  // Where each shared thing is met for the last time: beyond that it no longer matters who has paid.
  std::map<DuckWaterChaseSharedCostKey, int> m_farthest;
  std::vector<std::vector<PathState>> m_states;  // of the shortest ways to each cell
};

}  // namespace

// Adds up the pairs separately: a shared thing that lies on two paths is counted in both. Without
// pairs the sum is 0, which therefore doesn't tell whether water can reach the ducks.
float DuckWaterChasePlan::TotalPathCompletionCost() const {
  return std::accumulate(Pairs.begin(), Pairs.end(), 0.0f, [](float sum, const DuckWaterChasePairPlan& pair) {
    return sum + pair.PathCompletionCost;
  });
}

// The planner lives only for this call. An empty list of cells gives a plan without pairs or
// middle cells.
DuckWaterChasePlan BuildDuckWaterChasePlan(std::vector<DuckWaterChaseCell> cells,
                                           DuckWaterChasePlanningMode mode) {
  return Planner(std::move(cells)).Build(mode);
}

}  // namespace board
