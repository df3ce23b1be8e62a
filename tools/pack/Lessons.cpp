/*
 * Turns a level that teaches an obstacle into one or two guide rows: a card that explains it, then
 * a highlighted move. The board is first read into one colour per cell and a few sets of cells,
 * and the search for the move works on these alone. It tries swaps of neighbouring pieces on the
 * colours themselves, puts them back each time, and takes the first swap that makes a line. The
 * cells of that line then grow by what is taught beside them, and these become the area that the
 * second row highlights.
 */
#include "pack/Lessons.h"

#include <algorithm>
#include <array>
#include <optional>
#include <set>
#include <stdexcept>

#include "board/blockers/core/BlockerKinds.h"
#include "board/blockers/core/BlockTable.h"
#include "boosters/obstacles/ObstacleInfoTable.h"
#include "config/level/BlockerID.h"
#include "config/tables/IconTable.h"
#include "engine/base/Format.h"
#include "level/guides/NewbieGuideTable.h"

namespace pack {
namespace {

using config::LevelScriptableData;
using engine::Json;

constexpr int kRows = LevelScriptableData::MAX_ROW, kColumns = LevelScriptableData::MAX_COL;
constexpr int kTryIt = 912800;  // text
// Lessons about a property of the cell itself. These may lack a row in the block table; a lesson
// on anything else may not.
constexpr std::array kOfCells{boosters::kBeltInfo, boosters::kPortalInfo, boosters::kFallsInfo};

// The default comparison goes by row, then by column. The sets need it, and it also settles the
// order of the highlighted cells.
struct Cell {
  int row = 0, column = 0;
  auto operator<=>(const Cell&) const = default;
  std::array<Cell, 4> Neighbors() const {
    return {Cell{row - 1, column}, Cell{row + 1, column}, Cell{row, column - 1}, Cell{row, column + 1}};
  }
  // The row goes into x and the column into y, not the other way round.
  Json ToJson() const { return Json::Object{{"x", row}, {"y", column}}; }
};

// The search gives "from" as the left or upper cell and "to" as the right or lower one.
struct PlannedMove {
  Cell from, to;
  std::set<Cell> shown;  // both, what they match, and what that happens to
};

// The pieces that the drawing names. What holds one (jelly, a lock) may let it be matched where it stands.
class DrawnPieces {
 public:
  // A guid counts the cells row by row: if a row had 9, guid 20 would be row 2, column 2.
  explicit DrawnPieces(const LevelScriptableData& level) {
    for (int guid = 0; guid < int(m_colors.size()); ++guid) {
      m_colors[size_t(guid)] = ColorOf(level, guid);
      const Cell cell{guid / kColumns, guid % kColumns};
      if (IsHeld(level, guid)) m_held.insert(cell);
      if (IsTaught(level, guid)) m_taught.insert(cell);
      if (IsTaughtWay(level, guid)) m_ways.insert(cell);
      if (level.GetTiled(guid).type == config::TiledType::Empty) m_parts.insert(cell);
      AddWalls(level, cell);
    }
  }

  // Goes through the board row by row and returns the first swap that makes a line, or nothing.
  // Looking only to the right and down tries each pair of neighbours once.
  std::optional<PlannedMove> FindMove() {
    for (int guid = 0; guid < int(m_colors.size()); ++guid) {
      const Cell from{guid / kColumns, guid % kColumns};
      for (const Cell to : {Cell{from.row, from.column + 1}, Cell{from.row + 1, from.column}}) {
        // The cell "to" may lie beyond the edge; At gives 0 there, so CanMove turns it down before
        // its index is used. The walls are stored with the left or upper cell first, which is the
        // order of this pair.
        if (!CanMove(from) || !CanMove(to) || m_walls.contains({from, to})) continue;
        std::swap(m_colors[Index(from)], m_colors[Index(to)]);
        PlannedMove move{from, to, {}};
        // Either piece may complete a line at its new place, so both are looked at while the
        // colours are swapped.
        for (const Cell& cell : {from, to}) AddMatches(cell, move.shown);
        // Swapped back before the result is judged, so that the next try, or the caller, finds the
        // board as drawn.
        std::swap(m_colors[Index(from)], m_colors[Index(to)]);
        if (move.shown.empty()) continue;
        // Only now, since the two cells would make the set look like a match if they were added
        // before the check for an empty one.
        move.shown.insert({from, to});
        AddTaught(move.shown);
        return move;
      }
    }
    return std::nullopt;
  }

 private:
  static size_t Index(const Cell& cell) { return size_t(cell.row * kColumns + cell.column); }
  // Beyond the board it is 0, as for a cell without a piece that can match. This is what ends a
  // line at the edge.
  int At(const Cell& cell) const {
    const bool isOn = cell.row >= 0 && cell.row < kRows && cell.column >= 0 && cell.column < kColumns;
    return isOn ? m_colors[Index(cell)] : 0;
  }

  // A held piece keeps its colour and can be part of a line, but it is never one of the two that
  // are swapped.
  bool CanMove(const Cell& cell) const { return At(cell) != 0 && !m_held.contains(cell); }

  // Those on its left and its upper edge.
  void AddWalls(const LevelScriptableData& level, const Cell& cell) {
    // A wall that isn't one of the two left ones counts as an upper one. A left wall of row 3,
    // column 4 is stored as (3,3), (3,4), an upper one as (2,4), (3,4).
    for (const config::LevelBlockData& wall : level.GetTiled(Index(cell)).borderDataList) {
      const bool isLeft = wall.id == board::BlockerID::left_rope || wall.id == board::BlockerID::left_candy;
      m_walls.insert({isLeft ? Cell{cell.row, cell.column - 1} : Cell{cell.row - 1, cell.column}, cell});
    }
  }

  // An obstacle has an id for each of its states, but one picture as a target. A duck waits for the water.
  static bool IsTaught(const LevelScriptableData& level, int guid) {
    const board::BlockScriptableData* lesson = board::GetBlockData(level.Lesson);
    return std::ranges::any_of(level.GetTiled(guid).blockDataList, [&](const config::LevelBlockData& block) {
      if (level.Lesson == board::BlockerID::duck_id && board::IsDuckWater(block.id)) return true;
      // A TargetId of 0 is no common target; without that check all blocks that have none would
      // pass for the one that is taught.
      const board::BlockScriptableData* row = board::GetBlockData(block.id);
      return block.id == level.Lesson ||
             (row && lesson && row->data.TargetId != 0 && row->data.TargetId == lesson->data.TargetId);
    });
  }

  static bool IsTaughtWay(const LevelScriptableData& level, int guid) {
    const config::LevelTiledData& cell = level.GetTiled(guid);
    return (level.Lesson == boosters::kPortalInfo && (cell.IsTeleportIn || cell.IsTeleportOut)) ||
           (level.Lesson == boosters::kFallsInfo && cell.moveDirectionData);
  }

  // What the match happens to: it lies beside it. Ways are shown from one end to the other.
  void AddTaught(std::set<Cell>& shown) const {
    // Goes over a copy, because AddWhole inserts into the set. So only neighbours of the match are
    // looked at, not those of an obstacle just added.
    for (const Cell& cell : std::set(shown)) {
      for (const Cell next : cell.Neighbors()) {
        if (m_taught.contains(next) || m_parts.contains(next)) AddWhole(next, shown);
      }
    }
    // All of them, wherever they lie, even if the move is far away.
    shown.insert(m_ways.begin(), m_ways.end());
  }

  // With all cells that a large obstacle lies on.
  void AddWhole(const Cell& cell, std::set<Cell>& shown) const {
    // The set also marks where the walk has been; without this the recursion would go back and
    // forth between two cells for ever.
    if (!shown.insert(cell).second) return;
    for (const Cell next : cell.Neighbors()) {
      // From a taught cell it goes on only to parts, so two small obstacles side by side aren't
      // joined. With a taught cell at (2,2) and parts at (2,3), (3,2) and (3,3), a start at (3,3)
      // reaches (2,3), from there (2,2), and then (3,2).
      if (m_parts.contains(next) || (m_parts.contains(cell) && m_taught.contains(next)))
        AddWhole(next, shown);
    }
  }

  static bool IsHeld(const LevelScriptableData& level, int guid) {
    return std::ranges::any_of(level.GetTiled(guid).blockDataList, [](const config::LevelBlockData& block) {
      const board::BlockScriptableData* row = board::GetBlockData(block.id);
      return row && row->data.ForbidSwitch != 0;
    });
  }

  // The id of the base block serves as the colour. A cover gives 0 at once, whether it is listed
  // before or after the piece; blocks on the bottom layer cover nothing.
  static int ColorOf(const LevelScriptableData& level, int guid) {
    int color = 0;
    for (const config::LevelBlockData& block : level.GetTiled(guid).blockDataList) {
      const board::BlockScriptableData* row = board::GetBlockData(block.id);
      if (board::IsBaseBlock(block.id)) {
        color = block.id;
      } else if (row && row->layer() != board::BlockLayer::Bottom && row->data.Match == 0) {
        return 0;  // it is covered
      }
    }
    return color;
  }

  // Judges the row and the column apart: three across and two down add only the three. The cell
  // must hold a colour, or the walk would not stop at the edge, where At is 0 too.
  void AddMatches(const Cell& cell, std::set<Cell>& matched) const {
    for (const Cell step : {Cell{0, 1}, Cell{1, 0}}) {
      std::set<Cell> line{cell};
      for (int way : {-1, 1}) {
        Cell next = cell;
        // The first round inserts the cell itself, which the set already has, and each further one
        // a neighbour of the same colour. If a piece comes to column 4 with its like in 2, 3 and
        // 5, the line ends up with four cells.
        do line.insert(next), next = {next.row + way * step.row, next.column + way * step.column};
        while (At(next) == At(cell));
      }
      if (line.size() > 2) matched.merge(line);
    }
  }

  std::array<int, size_t(kRows* kColumns)> m_colors{};
  std::set<Cell> m_held;                    // cells whose piece can't be moved
  std::set<Cell> m_taught;                  // cells with what the lesson is about
  std::set<Cell> m_ways;                    // cells of the portals or arrows that the lesson is about
  std::set<Cell> m_parts;                   // cells that a large obstacle beside them lies on
  std::set<std::pair<Cell, Cell>> m_walls;  // between these, where no piece can be moved
};

// The picture with which the obstacle is explained later, too.
int IconOf(const boosters::ObstacleInfoTableData& info, const board::BlockScriptableData* block) {
  // Without a block there is no icon in its data, so the explanation's own id stands in.
  if (!block) return info.ID;
  if (info.InstructionPic.empty()) return block->data.IconId;
  for (const auto& icon : config::GameTable::IconTableAsset.Rows()) {
    if (icon.IconName == info.InstructionPic) return icon.ID;
  }
  // Reached when no row of the IconTable bears the picture's name.
  return block->data.TargetId;
}

}  // namespace

Json::Array StepsOfLesson(int number, const LevelScriptableData& level) {
  const auto* info = boosters::FindObstacleInfo(level.Lesson);
  const board::BlockScriptableData* block = board::GetBlockData(level.Lesson);
  if (!info || (!block && std::ranges::count(kOfCells, level.Lesson) == 0)) {
    throw std::runtime_error(engine::Format("ObstacleInfoTable doesn't explain the block {}", level.Lesson));
  }
  Json::Array steps{Json::Object{{"level", number},
                                 {"step", 1},
                                 {"responseType", int(level::ResponseType::ClickAnyWhere)},
                                 {"GuideType", 1},
                                 {"fullScreenGuideTile", info->TitleID},
                                 {"fullScreenGuideDesc", info->DescID},
                                 {"fullScreenGuideIcon", IconOf(*info, block)}}};
  // If no swap makes a line, the lesson consists of the card alone.
  if (const std::optional<PlannedMove> move = DrawnPieces(level).FindMove()) {
    Json::Array shown;
    for (const Cell& cell : move->shown) shown.push_back(cell.ToJson());
    steps.push_back(Json::Object{{"level", number},
                                 {"step", 2},
                                 {"responseType", int(level::ResponseType::ResponseArea)},
                                 {"contentId", kTryIt},
                                 {"highLightArea", shown},
                                 {"startPos", move->from.ToJson()},
                                 {"endPos", move->to.ToJson()}});
  }
  return steps;
}

}  // namespace pack
