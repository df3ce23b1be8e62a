/*
 * Covers a rectangle of cells with a map that is opened piece by piece and rolls up once the last
 * piece is open. All maps share one table of closed cells, from which TakeCell draws; UncoverAt
 * then finds the map over such a cell and opens that piece. Uncover takes each piece from Covered
 * through BeingUncovered to Uncovered, and the last one to finish decides whether falling goes on
 * or RollUp starts. Opened pieces are kept as bits in m_open, and LayOver opens them again on a
 * restored board.
 */
#include "board/blockers/multi/MapBlocker.h"

#include <algorithm>
#include <map>

#include "board/blockers/core/AnchorRecord.h"
#include "board/blockers/core/BlockerMemory.h"
#include "board/blockers/multi/MapPicture.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/MapMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundPiece = 650, kSoundAll = 651, kSoundMapGone = 652, kSoundScroll = 653;
constexpr float kUncovers = 0.4f, kShines = 0.35f, kShowsScroll = 0.1f, kEachCell = 0.06f;  // seconds

// The closed cells of every map on the board, by the order in which maps are uncovered.
struct ClosedCells {
  // Sorted by index, so begin() is the map that is to be opened first.
  std::map<int, std::vector<Tiled*>> byIndex;
};
ClosedCells& Closed() { return Level().Shared<ClosedCells>(); }

// Item 35 is bit 5 of the second number; the four names in Remember thus cover 120 cells.
constexpr int kBits = 30;  // cells in one number of the memory

}  // namespace

Tiled* MapBlocker::TakeCell() {
  auto& byIndex = Closed().byIndex;
  if (byIndex.empty()) return nullptr;
  std::vector<Tiled*>& cells = byIndex.begin()->second;
  const auto at = cells.begin() + Level().RandomRange(0, int(cells.size()));
  Tiled* tiled = *at;
  // Struck off as it is handed out, so it is not drawn twice. When a list runs out here its map is
  // dropped, and the next index has its turn.
  cells.erase(at);
  if (cells.empty()) byIndex.erase(byIndex.begin());
  return tiled;
}

void MapBlocker::UncoverAt(Tiled& tiled) {
  Blocker* cover = tiled.TopTopBlocker();
  auto* map = cover ? dynamic_cast<MapBlocker*>(&cover->Entity()) : nullptr;
  if (!map) return;
  const auto& parts = map->SelfComList();
  // The place of the part in the list is the item number. The cell is not struck off the closed
  // ones here, so it must have come from TakeCell or it could still be drawn.
  const auto at = std::find(parts.begin(), parts.end(), cover);
  map->Uncover(int(at - parts.begin()), false);
}

void MapBlocker::Reborn(int id, int parent) {
  MultiTiledBlocker::Reborn(id, parent);
  m_area = {};
  m_mapIndex = 0;
  m_open = {};
  m_isOpen = false;
}

void MapBlocker::OnCreated(const config::LevelBlockData* saved) {
  if (const auto* record = FindRecord(Level().CurrentLevelScriptableData->MapBlockDataList, SelfTiled)) {
    m_area = {record->Row, record->Col};
    m_mapIndex = record->Index;
  }
  // Sized by the area, which therefore has to be read from the record first: 3 rows of 4 make 12
  // items.
  m_items.assign(size_t(m_area.rows * m_area.cols), ItemState::Covered);
  MultiTiledBlocker::OnCreated(saved);
}

void MapBlocker::Remember(BlockerMemory& memory) {
  constexpr const char* kNames[] = {"Open", "Open2", "Open3", "Open4"};
  for (size_t i = 0; i < m_open.size(); ++i) memory(kNames[i], m_open[i]);
}

void MapBlocker::GenerateMultiTiledComBlocker(Tiled& tiled) {
  AddCom<MultiTiledNotDestroyableComBlocker>(tiled);
  // Cells opened earlier are entered too; LayOver takes them out again.
  Closed().byIndex[m_mapIndex].push_back(&tiled);
}

void MapBlocker::LayOver(Tiled& anchor) {
  MultiTiledBlocker::LayOver(anchor);
  const MapPicture picture = DrawMapPicture(m_area.rows, m_area.cols);
  if (MapMono* view = View()) view->Begin(picture, m_area.rows, m_area.cols);
  for (int i = 0; i < int(SelfComList().size()); ++i) {
    if (!(m_open[size_t(i / kBits)] >> (i % kBits) & 1)) continue;
    // An open piece must leave the table, or TakeCell would hand out a cell with nothing left to
    // uncover.
    std::erase(Closed().byIndex[m_mapIndex], SelfComList()[size_t(i)]->SelfTiled);
    Uncover(i, true);
  }
}

void MapBlocker::OnShown() { Mono()->ChangeSortLayerOrder(1200); }

// Null when there is no picture, so callers check it and the rules run without one.
MapMono* MapBlocker::View() const { return Mono() ? Mono()->GetNode().Get<MapMono>() : nullptr; }

void MapBlocker::Uncover(int item, bool isRestored) {
  Level().Stage().PlayLimitSound(kSoundPiece);
  m_items[size_t(item)] = ItemState::BeingUncovered;
  if (MapMono* view = View()) view->Uncover(item, isRestored ? 0 : kUncovers);
  // Open neighbours lose their torn edge towards this piece. TearEdges ignores numbers outside the
  // map and pieces not yet open.
  for (int beside : {item - 1, item + 1, item - m_area.cols, item + m_area.cols}) TearEdges(beside);
  auto finish = [this, item] {
    m_items[size_t(item)] = ItemState::Uncovered;
    TearEdges(item);
  };
  // A restored piece is done at once: its bit is set already, and it neither holds the falling nor
  // starts the roll.
  if (isRestored) return finish();
  // Several pieces may be opening together; they share one hold.
  if (!m_hold) m_hold = FallingHold::Take();
  Later(kUncovers, [this, item, finish] {
    // Set only when the piece is fully open, so a piece saved halfway comes back closed.
    m_open[size_t(item / kBits)] |= 1 << item % kBits;
    finish();
    auto has = [this](ItemState state) {
      return std::find(m_items.begin(), m_items.end(), state) != m_items.end();
    };
    // With pieces still opening, the last of them decides. If closed ones remain then, the hold is
    // released; if none do, it is kept for the roll.
    if (has(ItemState::BeingUncovered)) return;
    if (!has(ItemState::Covered)) return RollUp();
    m_hold.Release();
  });
}

// Towards boards that are still closed an open piece shows a torn edge, each drawn by lot.
void MapBlocker::TearEdges(int item) {
  if (item < 0 || item >= int(m_items.size()) || m_items[size_t(item)] != ItemState::Uncovered) return;
  const int col = item % m_area.cols;
  // Left and right need the column check: with 4 columns item 4 starts a row, and item 3 is not
  // beside it. Up and down simply fall outside the range.
  const struct {
    Direction way;
    int beside;
  } edges[] = {{Direction::Up, item - m_area.cols},
               {Direction::Left, col > 0 ? item - 1 : -1},
               {Direction::Right, col < m_area.cols - 1 ? item + 1 : -1},
               {Direction::Down, item + m_area.cols}};
  for (const auto& [way, beside] : edges) {
    const bool isTorn =
        beside >= 0 && beside < int(m_items.size()) && m_items[size_t(beside)] == ItemState::Covered;
    // -1 stands for no torn edge, so one that was shown before is replaced too.
    const int edge = isTorn ? Level().RandomRange(0, MapMono::kEdges) : -1;
    if (MapMono* view = View()) view->ShowEdge(item, way, edge);
  }
}

void MapBlocker::RollUp() {
  // The longer side sets the time: 5 by 3 cells roll for 5 * 0.06 + 0.1 = 0.4 seconds.
  const float rolls = float(std::max(m_area.rows, m_area.cols)) * kEachCell + 0.1f;
  Level().Stage().PlayLimitSound(kSoundAll);
  // Each step starts when the one before is over; for 5 by 3 cells that is 0.35 + 0.1 + 0.4 = 0.85
  // seconds until the end.
  Later(kShines, [this, rolls] {
    Level().Stage().PlayLimitSound(kSoundScroll);
    Later(kShowsScroll, [this, rolls] {
      if (MapMono* view = View()) view->RollUp(rolls);
      Later(rolls, [this] {
        Level().Stage().PlayLimitSound(kSoundMapGone);
        m_isOpen = true;
        // The cells are reached through the parts, so they are shown and freed before End.
        ShowCells(SelfComList());
        FreeCells(SelfComList());
        End();
      });
    });
  });
}

void MapBlocker::OnDestroyObj(bool isQuit) {
  // View goes through Mono, so the map is cleared before the base class takes its turn.
  if (MapMono* view = View()) view->Clear();
  MultiTiledBlocker::OnDestroyObj(isQuit);
}

}  // namespace board
