/*
 * Decides by chance whether the last move gets help, and plans the drops for it.
 * OpenNearDefeatWindow picks the strategy; PlanLastDrops then plays the move through in a
 * Simulation, a light copy of the cells, and offers the cells left empty to PlanColumn first and
 * to PlanColorBomb only if no column was planned. Cells are addressed by guid, which must equal
 * row * kColumns + col, as the code turns one into the other.
 */
#include "level/difficulty/NearDefeatWindow.h"

#include <algorithm>
#include <map>
#include <set>

#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "player/User.h"

namespace level {
namespace {

using namespace board;
constexpr int kColumns = TiledMap::MAX_COL;
constexpr int kMostSpecials = 4, kColumnLength = 5;

bool IsSpecial(const Tiled* tiled) {
  const Blocker* piece = tiled && tiled->IsValidTiled() ? tiled->CanMoveBlocker : nullptr;
  return piece && piece->GetBlockType() == BlockType::SpecialBlock;
}

int AnySpecial() {
  constexpr int kSpecials[] = {BlockerID::vertical, BlockerID::horizontal, BlockerID::package,
                               BlockerID::squareid};
  return kSpecials[Level().RandomRange(0, 4)];
}

class Simulation {
 public:
  explicit Simulation(TiledMap& map) : m_map(map), m_rows(map.MaxRow()), m_cells(size_t(map.TiledCount())) {
    for (const auto& tiled : map.TiledArray()) m_cells[size_t(tiled->Guid())] = Read(*tiled);
  }

  // A cell loses one hit point for every time it is listed, so one that two pieces of the chain
  // reach loses two. Ranges are read off the real board, not off m_cells, so this has to come
  // before Settle moves the cells.
  void SetOff(const Tiled& tiled) {
    std::vector<int> hits;
    CollectHits(tiled, hits);
    for (int guid : hits) {
      Cell& cell = m_cells[size_t(guid)];
      if (cell.id > 0 && --cell.hp < 1) cell = {};
    }
  }

  // Each round that matches is followed by a fall, so the pieces are at rest at the end, even when
  // the limit on rounds cuts it short.
  void Settle() {
    Fall();
    for (int round = 0; round < SettledBoard::MostRounds && Match(); ++round) Fall();
  }

  std::vector<int> EmptyCells() const {  // the lowest first
    std::vector<int> empty;
    for (int row = m_rows - 1; row >= 0; --row) {
      for (int col = 0; col < kColumns; ++col) {
        Tiled* tiled = m_map.GetTiled(row, col);
        if (m_cells[size_t(tiled->Guid())].id == 0 &&
            (tiled->IsConnectedToEnterPoint() || tiled->IsEnterPoint()))
          empty.push_back(tiled->Guid());
      }
    }
    return empty;
  }

 private:
  // Negative, so that the tests for id > 0 pass them over, and not 0, which means empty. Cells
  // with these ids don't fall, so they hold up what comes from above.
  enum { Covered = -3, NoCell = -4 };
  struct Cell {
    int id = 0, hp = 0;
    bool falls = false, isPlain = false, isHitFromBeside = false;
  };

  static Cell Read(const Tiled& tiled) {
    if (!tiled.IsValidTiled()) return {NoCell};
    const Blocker* first = tiled.MatchBlocker();
    if (!first || first->Layer() == BlockLayer::Bottom) return {};
    if (first->Layer() == BlockLayer::Top || first->Layer() == BlockLayer::TopTop) return {Covered};
    return {first->Id(), first->CurHP, first->CanMove(), IsBaseBlock(first->Id()),
            first->NearMatch() || first->PassiveMatch()};
  }

  // Lists what a special piece reaches, then what those in its reach set off in turn. m_fired lets
  // a piece go off only once, which ends the recursion when two lie in each other's range. It
  // lasts from one SetOff to the next, so an origin that dest has already set off doesn't fire
  // again.
  void CollectHits(const Tiled& tiled, std::vector<int>& hits) {
    if (!IsSpecial(&tiled) || !m_fired.insert(tiled.Guid()).second) return;
    const size_t first = hits.size();
    AddRange(tiled, hits);
    // The end is fixed beforehand because the recursion appends to hits, and the call that appends
    // has followed its own entries already. An index stays good when the vector grows; an iterator
    // might not.
    for (size_t i = first, last = hits.size(); i < last; ++i)
      CollectHits(*m_map.GetTiledByGUID(hits[i]), hits);
  }

  void AddRange(const Tiled& from, std::vector<int>& hits) const {
    const int id = from.CanMoveBlocker->Id();
    if (IsSameColor(id)) {
      std::vector<int> colors{m_map.GetMostBaseID({})};
      if (IsSuperSameColor(id)) colors.push_back(m_map.GetMostBaseID(colors));
      for (int color : colors) {
        for (const Tiled* tiled : m_map.GetTiledsByBaseID(color, false)) hits.push_back(tiled->Guid());
      }
      return hits.push_back(from.Guid());
    }
    for (const auto& tiled : m_map.TiledArray()) {
      const int rows = std::abs(tiled->Row() - from.Row()), cols = std::abs(tiled->Col() - from.Col());
      // The square kind reaches its own cell and the four beside it, a line kind its whole row or
      // column, the area kind five by five cells without the corners: there rows + cols is 4. That
      // makes 21.
      const bool isHit = IsSquareBlocker(id)  ? rows + cols < 2
                         : IsHLineBlocker(id) ? rows == 0
                         : IsVLineBlocker(id) ? cols == 0
                                              : IsAreaBlocker(id) && rows < 3 && cols < 3 && rows + cols < 4;
      if (isHit) hits.push_back(tiled->Guid());
    }
  }

  // Pieces drop straight down, never sideways. With five rows and falling pieces in rows 0 and 2,
  // the lower one goes to row 4 and the upper one to row 3. A piece that can't fall becomes the
  // floor for those above it.
  void Fall() {
    for (int col = 0; col < kColumns; ++col) {
      int floor = m_rows;  // the lowest place that isn't taken lies above it
      for (int row = m_rows - 1; row >= 0; --row) {
        Cell& cell = At(row, col);
        if (cell.id == 0) continue;
        if (!cell.falls) {
          floor = row;
        } else if (--floor != row) {
          At(floor, col) = std::exchange(cell, {});
        }
      }
    }
  }

  // Runs and squares go; the longer ones leave a special piece.
  bool Match() {
    std::set<int> inRow, inColumn, inSquare;
    std::map<int, std::pair<int, int>> births;  // (rank, id)
    // Where several shapes claim one cell the highest rank wins: 4 for five or more in line, 3 for
    // a crossing, 2 for four in line, 1 for a square.
    const auto request = [&](int guid, int rank, int id) {
      auto& birth = births[guid];
      if (rank > birth.first) birth = {rank, id};
    };
    // Serves rows and columns alike. isRow counts as 0 or 1 and shifts the place of the new piece:
    // five in a row from column 2 put it in column 4, five in a column put it in the top cell.
    const auto scan = [&](int lines, int length, auto guidOf, std::set<int>& matched, int lineId,
                          bool isRow) {
      for (int line = 0; line < lines; ++line) {
        for (int start = 0, end; start < length; start = end) {
          const Cell& first = m_cells[size_t(guidOf(line, start))];
          for (end = start + 1;
               end < length && first.isPlain && m_cells[size_t(guidOf(line, end))].id == first.id;)
            ++end;
          if (end - start < 3) continue;
          for (int i = start; i < end; ++i) matched.insert(guidOf(line, i));
          if (end - start == 4) request(guidOf(line, start + isRow), 2, lineId);
          if (end - start > 4) request(guidOf(line, start + 2 * isRow), 4, BlockerID::multicolor);
        }
      }
    };
    scan(
        m_rows, kColumns, [](int row, int col) { return row * kColumns + col; }, inRow, BlockerID::horizontal,
        true);
    scan(
        kColumns, m_rows, [](int col, int row) { return row * kColumns + col; }, inColumn,
        BlockerID::vertical, false);
    for (int row = 0; row < m_rows - 1; ++row) {
      for (int col = 0; col < kColumns - 1; ++col) {
        const int guid = row * kColumns + col,
                  square[] = {guid, guid + 1, guid + kColumns, guid + kColumns + 1};
        const auto isSame = [&](int each) { return m_cells[size_t(each)].id == m_cells[size_t(guid)].id; };
        if (!m_cells[size_t(guid)].isPlain || !std::all_of(std::begin(square), std::end(square), isSame))
          continue;
        // Squares that overlap bear one piece between them: with two rows of three equal pieces
        // the second square is cleared too, but asks for nothing.
        if (std::none_of(std::begin(square), std::end(square),
                         [&](int each) { return inSquare.contains(each); }))
          request(guid, 1, BlockerID::squareid);
        inSquare.insert(std::begin(square), std::end(square));
      }
    }
    std::set<int> matched = inRow;
    matched.insert(inColumn.begin(), inColumn.end());
    matched.insert(inSquare.begin(), inSquare.end());
    if (matched.empty()) return false;
    for (int guid : inRow) {
      if (inColumn.contains(guid)) request(guid, 3, BlockerID::package);
    }
    HitBeside(matched);
    for (int guid : matched) m_cells[size_t(guid)] = {};
    // Has to follow the clearing, or the new pieces would go with the match that made them. They
    // aren't plain, so they fall but start no match in later rounds.
    for (const auto& [guid, birth] : births) m_cells[size_t(guid)] = {birth.second, 1, true};
    return true;
  }

  void HitBeside(const std::set<int>& matched) {
    // A set, so that a blocker loses one hit point per round however many matched cells touch it.
    std::set<int> hit;
    for (int guid : matched) {
      const Tiled* tiled = m_map.GetTiledByGUID(guid);
      for (Direction way : kSides) {
        const Tiled* near = tiled->Neighbor(way);
        if (!near || matched.contains(near->Guid())) continue;
        const Cell& cell = m_cells[size_t(near->Guid())];
        if (cell.id > 0 && cell.isHitFromBeside) hit.insert(near->Guid());
      }
    }
    for (int guid : hit) {
      if (--m_cells[size_t(guid)].hp < 1) m_cells[size_t(guid)] = {};
    }
  }

  Cell& At(int row, int col) { return m_cells[size_t(row * kColumns + col)]; }

  TiledMap& m_map;
  const int m_rows;
  std::vector<Cell> m_cells;
  std::set<int> m_fired;
};

// Five of one colour in the column that has room for them.
DropMap PlanColumn(const std::vector<int>& empty, NearDefeatStrategyType strategy) {
  std::map<int, std::vector<int>> columns;
  for (int guid : empty) columns[guid % kColumns].push_back(guid);
  const std::vector<int>* longest = nullptr;
  for (const auto& [col, cells] : columns) {
    if (!longest || cells.size() > longest->size()) longest = &cells;
  }
  if (!longest) return {};
  size_t start = 0, best = 0, length = 0;
  for (size_t i = 0; i < longest->size(); ++i) {
    // Guids come lowest first, so the cell directly above is kColumns less; another difference is
    // a gap and starts a new run. Empty rows 9, 7, 6, 5, 4 and 3 give a run of five from index 1,
    // and rows 7 to 3 are filled.
    if (i > 0 && (*longest)[i - 1] - (*longest)[i] != kColumns) start = i;
    if (i + 1 - start > length) length = i + 1 - start, best = start;
  }
  if (length < kColumnLength) return {};
  const std::vector<int>& colors = Level().Colors.ColorLimitList();
  const int color = colors[size_t(Level().RandomRange(0, int(colors.size())))];
  DropMap drops;
  for (size_t i = 0; i < kColumnLength; ++i) drops.push_back({(*longest)[best + i], color});
  // A sixth drop for the same column. It can name the lowest cell again because a drop goes by the
  // column of its guid.
  if (strategy == NearDefeatStrategyType::SameColorWithEffect)
    drops.push_back({(*longest)[best], AnySpecial()});
  return drops;
}

DropMap PlanColorBomb(const std::vector<int>& empty, NearDefeatStrategyType strategy) {
  if (empty.empty()) return {};
  for (int guid : empty) {
    // guid + 1 is the cell to the right only within a row; from the last column it would be the
    // first cell of the next row, hence the test of the column.
    const bool isPair = strategy == NearDefeatStrategyType::SameColorWithEffect &&
                        guid % kColumns < kColumns - 1 &&
                        std::find(empty.begin(), empty.end(), guid + 1) != empty.end();
    if (isPair) return {{guid, BlockerID::multicolor}, {guid + 1, AnySpecial()}};
  }
  return {{empty.front(), BlockerID::multicolor}};
}

}  // namespace

SpecialCounts SpecialCounts::Of(const TiledMap& map) {
  SpecialCounts counts;
  for (const auto& tiled : map.TiledArray()) {
    if (!IsSpecial(tiled.get())) continue;
    ++counts.effects;
    if (!IsSameColor(tiled->CanMoveBlocker->Id())) continue;
    counts.hasColorBomb = true;
    counts.combos += std::any_of(std::begin(kSides), std::end(kSides),
                                 [&](Direction way) { return IsSpecial(tiled->Neighbor(way)); });
  }
  return counts;
}

NearDefeatStrategyType OpenNearDefeatWindow(const NearDefeatWindowConfigData& config, float completion) {
  LevelContext& level = Level();
  if (level.CurrentLevelLimit() > 0 || !config.Switch) return NearDefeatStrategyType::None;
  const SpecialCounts specials = SpecialCounts::Of(level.Map());
  if (specials.effects > kMostSpecials || specials.combos > 0) return NearDefeatStrategyType::None;
  const auto& ranges = config.Completion_Trigger_Prob;
  // A range takes in its lower end but not its upper one, and the first that fits decides. Entries
  // without exactly two ends are passed over.
  const auto range = std::find_if(ranges.begin(), ranges.end(), [&](const auto& each) {
    return each.Completion_Range.size() == 2 && each.Completion_Range[0] <= completion &&
           completion < each.Completion_Range[1];
  });
  // With <= a probability of 0 keeps the window shut even on a draw of exactly 0.
  if (range == ranges.end() || range->Trigger_Prob <= level.RandomRange(0.0f, 1.0f))
    return NearDefeatStrategyType::None;
  const size_t times = size_t(std::max(0, player::User::Instance().CurLevelGetExtraStepCount));
  if (times >= config.Anchor_Strategy_Config_Prob_New.size()) return NearDefeatStrategyType::None;
  float draw = level.RandomRange(0.0f, 1.0f);
  const std::vector<float>& odds = config.Anchor_Strategy_Config_Prob_New[times].data;
  // One draw is used up along the odds. With 0.5 and 0.3, a draw of 0.6 misses the first, leaves
  // 0.1 and so takes the second, SameColorWithEffect. If the odds add up to less than 1, the rest
  // means None.
  for (size_t i = 0; i < std::min(odds.size(), size_t(3)); ++i) {
    if (draw < odds[i]) return NearDefeatStrategyType(i + 1);
    draw -= odds[i];
  }
  return NearDefeatStrategyType::None;
}

DropMap PlanLastDrops(TiledMap& map, const Tiled& dest, const Tiled* origin,
                      NearDefeatStrategyType strategy) {
  Simulation simulation(map);
  simulation.SetOff(dest);
  if (origin) simulation.SetOff(*origin);
  simulation.Settle();
  const std::vector<int> empty = simulation.EmptyCells();
  DropMap drops = PlanColumn(empty, strategy);
  return drops.empty() ? PlanColorBomb(empty, strategy) : drops;
}

}  // namespace level
