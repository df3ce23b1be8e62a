#pragma once
// The board of a merging event, without a screen. The player drags a thing onto its twin, and both become the
// next of their chain. Each act changes the stored cells in one go and tells what happened, in this order; a
// page plays that list, and may be closed at any moment of it:
//
//   for (const MergeStep& step : board.Drag(from, to)) ...     // none: it can't be done, and the thing goes back
//
// Cells are told apart by their index in the whole map, row by row: that stays what it is while the board
// moves on. What an event adds stands under "protected"; MergeGame adds what its things are worth.
#include <functional>
#include <optional>

#include "activities/merge/MergeTables.h"
#include "rewards/RewardCheckManager.h"

namespace activities {

struct MergeCell {
  int index = 0;
  int item = 0;                   // 0: it is empty; above kBubble: a bubble with what is left
  int mask = 0;                   // merges beside or on it that set it free
  int region = 0;                 // of the clouds
  std::vector<int> outputs = {};  // came out of it and wait for room: see MergeBoard::Release
  static constexpr int kBubble = 10000;
  bool IsBubble() const { return item >= kBubble; }
  int InBubble() const { return IsBubble() ? item - kBubble : 0; }
  bool operator==(const MergeCell&) const = default;
};

enum class MergeBlockBornType { MapPreset, MergeUpgrade, MergePop };

struct MergeStep {
  enum Kind {
    Moved,     // `item` lies at `cell` now, no longer at `from`
    Swapped,   // ... and what lay there at `from`
    Merged,    // `from` was pushed onto `cell`, which became `item`
    Unmasked,  // `cell` lost a layer of its mask; `count` are left
    Placed,  // `item` came to `cell`, out of what lies at `from` or, from -1, of the event's source; masked by `count`
    Kept,       // `item`, out of `from`, found no room, or left with its row: it waits behind the button
    Taken,      // `item` at `cell` was opened, or gave its prize: `rewards`
    Deleted,    // `item` at `cell` is gone
    Bubbled,    // a bubble with `item` came to `cell`, out of what lies at `from`
    Burst,      // ... and is gone
    Freed,      // ... and has left `item` there
    Upgraded,   // the source is at level `count`, by `item` at `cell`
    Reached,    // `count` is the highest level of the main chain now
    Opened,     // the clouds of region `count` are gone
    RowsMoved,  // the board shows `count` rows that come next; as many have left
    MapOpened,  // another map lies there, the `count`th; `cell` was its door, if there was one
    Finished,   // the main chain is complete: `rewards`
  };
  Kind kind{};
  int cell = -1, from = -1, item = 0, count = 0;
  rewards::RewardList rewards = {};
};
using MergeSteps = std::vector<MergeStep>;

struct MergeGeometry {
  int columns = 7, rows = 7;  // that are shown
  bool isTopFirst = false;    // row 0 lies at the top
};

class MergeBoard {
 public:
  virtual ~MergeBoard() = default;
  virtual MergeGeometry Geometry() const { return {}; }

  // --- what lies there ---
  std::vector<MergeCell> Cells() const {
    return m_depth > 0 ? m_cells : ReadCells();
  }  // those shown, by index
  std::optional<MergeCell> CellAt(int index) const;
  const MergeItem* ItemAt(int index) const;               // null for an empty cell, and for a bubble
  virtual const MergeItem* ItemOf(int itemId) const = 0;  // null when there is none
  bool IsClouded(const MergeCell& cell) const { return cell.region >= CurRegion(); }
  virtual const MergeMap* Map() const = 0;     // that it began with; null when there is none
  virtual int CurRegion() const { return 1; }  // whose badge waits for a key; those below are open
  std::vector<int> GetValidTileds() const;     // free cells, as one reads, from the top left
  std::vector<int> GetValidTiledsByDistance(int cell) const;  // the nearest first
  bool HasRoom() const { return !GetValidTileds().empty(); }

  // --- what can be done ---
  bool IsDraggable(const MergeCell& cell) const;
  bool CheckBlockCanMerge(const MergeItem& item) const;  // it isn't the last of its chain
  bool CanMerge(const MergeCell& from, const MergeCell& to) const;
  bool IsTakeable(const MergeCell& cell) const;         // a tap opens it, or gives its prize
  std::optional<std::pair<int, int>> FindPair() const;  // from and to: best of all sets something free

  // --- what the player does ---
  MergeSteps Drag(int from, int to);
  MergeSteps Tap(int cell);
  MergeSteps Delete(int cell);

  // --- for bubbles (things can change places with them) ---
  MergeSteps PutBubble(int itemId, int from);  // on the nearest free cell; nothing without one
  MergeSteps BurstBubble(int cell);
  MergeSteps FreeBubble(int cell);  // what is in it lies there now

 protected:
  // --- where the cells are kept ---
  virtual std::vector<MergeCell> ReadCells() const = 0;
  virtual void WriteCells(const std::vector<MergeCell>& cells) = 0;

  // --- what an event adds. Each is called within an act, and may Tell more steps ---
  virtual int LastLevel(MergeBlockType kind) const = 0;  // 0: nothing of it merges
  virtual void Keep(int itemId) = 0;                     // it waits behind the button
  // It lies in the open for the first time.
  virtual void OnBorn(const MergeItem& item, MergeBlockBornType how) = 0;
  virtual void OnMerged(const MergeItem& /*made*/, int /*cell*/) {}  // last of all
  virtual bool CanTake(const MergeItem& item) const = 0;
  virtual rewards::RewardList Take(const MergeItem& item, int cell) = 0;  // its cell is empty already
  virtual void OnBubbleMoved(int /*from*/, int /*to*/) {}
  virtual void OnBubbleGone(int /*cell*/) {}
  virtual void LayOut();  // as the map says
  // What comes out of a thing as it is made: onto the cells nearest to it.
  virtual std::vector<int> OutputsOf(const MergeItem& made) const { return made.Outputs; }
  virtual void Release(const MergeItem& made, int cell) { PlaceOrKeep(OutputsOf(made), cell, true); }

  // --- of which it builds its own acts ---
  MergeSteps Act(const std::function<void()>& act);  // all within it is stored, and told, in one go
  void Tell(MergeStep step) { m_steps.push_back(std::move(step)); }
  void PlaceFirst(int itemId);  // on the first free cell, if there is one
  void PlaceOrKeep(const std::vector<int>& items, int from, bool isNearest);
  // Those that wait on the cell they came out of; a thousand thousands more: under a mask. With each act that
  // makes room they go on.
  static constexpr int MASK_OUTPUT_ENCODE_BASE = 1000000;
  void PlaceOutputs();
  void OnRegionOpened(int region, int rowsToMove);  // CurRegion() has gone up by one
  MergeCell* Find(int index);                       // only within an act

 private:
  void Put(MergeCell& cell, int itemId, int from, MergeBlockBornType how, int mask = 0);
  void Merge(MergeCell& from, MergeCell& to);
  void HitMask(MergeCell& cell, bool isBeside);
  void MoveRows(int rows);
  int RowOf(int index) const { return index / Geometry().columns; }
  int ColumnOf(int index) const { return index % Geometry().columns; }

  std::vector<MergeCell> m_cells;  // during an act
  MergeSteps m_steps;
  int m_depth = 0;
};

}  // namespace activities
