// What is where on the board, for effects, obstacles and boosters.
#include <algorithm>
#include <cmath>

#include "board/cells/Contains.h"
#include "board/falling/DropColors.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

// A missing cover hides nothing, so null gives false.
bool IsHiddenOrHit(const Blocker* cover) {
  return cover && (!cover->IsNotTriggerMatched() || cover->SubType() == BlockSubType::HideMiddle);
}

// Colours and how often each was counted, in the order in which they appear.
class ColorCounts {
 public:
  void Add(int color) {
    auto at = std::find_if(m_counts.begin(), m_counts.end(), [&](const auto& c) { return c.first == color; });
    // A new colour goes to the end, and that order settles ties in Most.
    if (at == m_counts.end()) at = m_counts.insert(at, {color, 0});
    ++at->second;
  }
  int Most() const {
    int best = -1, most = 0;
    for (const auto& [color, count] : m_counts) {
      // Strictly greater, so the colour met first wins a tie: after 4, 2, 2, 4 both stand at 2 and
      // the answer is 4. With nothing counted it is -1.
      if (count > most) best = color, most = count;
    }
    return best;
  }

 private:
  std::vector<std::pair<int, int>> m_counts;
};

}  // namespace

bool TiledMap::CheckTiledCanMoveByType(const Tiled* tiled, BlockType type) {
  // These checks must come first: the piece is dereferenced below on the strength of CanMove().
  if (!tiled || !tiled->CanMove() || tiled->GetSpecialID() > 0 || tiled->IsFakePosByMovableMulti)
    return false;
  const Blocker& piece = *tiled->CanMoveBlocker;
  return piece.GetBlockType() == type && !piece.Marked && !piece.Falling && piece.CanBeReplaced();
}

std::vector<Blocker*> TiledMap::AllBlockers() const {
  std::vector<Blocker*> all, large;
  auto add = [&](Blocker* blocker) {
    Blocker& whole = blocker->Entity();
    if (whole.IsMultiTiledCom()) return;  // a part that is left over
    // A blocker that fills several cells is met once for each of them, so it is looked up in large
    // and listed once. One-cell blockers skip that search.
    if (&whole != blocker || whole.IsMovableMultiTiledBlk()) {
      if (std::find(large.begin(), large.end(), &whole) != large.end()) return;
      large.push_back(&whole);
    }
    all.push_back(&whole);
  };
  for (const auto& tiled : m_tiledArray) {
    if (tiled->CanMoveBlocker) add(tiled->CanMoveBlocker);
    for (Blocker* blocker : tiled->BlockerList) add(blocker);
  }
  return all;
}

// The result is a reference to a member buffer that the next call clears; copy it if it has to
// last longer.
const std::vector<Tiled*>& TiledMap::GetAllBlockByType(BlockType type,
                                                       const std::vector<Tiled*>& expelTileds) {
  m_tempBaseBlockTileds.clear();
  for (auto& tiled : m_tiledArray) {
    if (CheckTiledCanMoveByType(tiled.get(), type) && !Contains(expelTileds, tiled.get())) {
      m_tempBaseBlockTileds.push_back(tiled.get());
    }
  }
  return m_tempBaseBlockTileds;
}

// Fills a buffer of its own, so a list from GetAllBlockByType stays intact across this call.
const std::vector<Tiled*>& TiledMap::GetAllNoMatchBlockerTileds(const std::vector<Tiled*>& expelTileds) {
  m_tempNoMatchTileds.clear();
  for (auto& tiled : m_tiledArray) {
    if (tiled->IsValidTiled() && tiled->IsCanSwitchNoMatchBlocker() && !Contains(expelTileds, tiled.get())) {
      m_tempNoMatchTileds.push_back(tiled.get());
    }
  }
  return m_tempNoMatchTileds;
}

// --- free pieces of a colour ---

bool TiledMap::CheckIsSameColor(const Tiled* tiled, int color) const {
  const Blocker* piece = tiled ? tiled->CanMoveBlocker : nullptr;
  return piece && !piece->Falling && piece->Color() > 0 && (color == 0 || piece->Color() == color) &&
         !piece->IsNoColor() && piece->IsNotTriggerMatched() &&
         (piece->ActiveMatch() || !piece->PassiveMatch());
}

// CheckIsSameColor comes first because it turns away a null cell. With needDeDuplication, cells
// already in the level's SelectTiledList are left out too.
bool TiledMap::CheckCanMoveBlockerColor(const Tiled* tiled, int color, bool needDeDuplication) const {
  return CheckIsSameColor(tiled, color) && !tiled->TopTopBlocker() && !IsHiddenOrHit(tiled->MatchBlocker()) &&
         !(needDeDuplication && Contains(Level().SelectTiledList, tiled));
}

std::vector<Blocker*> TiledMap::GetBlocksByBaseID(int color, bool needDeDuplication) const {
  std::vector<Blocker*> found;
  for (const auto& tiled : m_tiledArray) {
    if (!tiled->IsSquareTarget() && CheckCanMoveBlockerColor(tiled.get(), color, needDeDuplication)) {
      // The colour was tested on CanMoveBlocker, but what is handed out is the cell's
      // MatchBlocker().
      found.push_back(tiled->MatchBlocker());
    }
  }
  return found;
}

// Unlike GetBlocksByBaseID this returns cells, keeps those that are square targets, and tests the
// cover on TopBlocker() instead of MatchBlocker().
std::vector<Tiled*> TiledMap::GetTiledsByBaseID(int color, bool needDeDuplicate) const {
  std::vector<Tiled*> found;
  for (const auto& tiled : m_tiledArray) {
    if (CheckIsSameColor(tiled.get(), color) && !tiled->TopTopBlocker() &&
        !IsHiddenOrHit(tiled->TopBlocker()) &&
        !(needDeDuplicate && Contains(Level().SelectTiledList, tiled.get()))) {
      found.push_back(tiled.get());
    }
  }
  return found;
}

bool TiledMap::IsHaveSameColorCanDestroyBlocker() const {
  return std::any_of(m_tiledArray.begin(), m_tiledArray.end(),
                     [&](const auto& tiled) { return CheckCanMoveBlockerColor(tiled.get(), 0, false); });
}

// Gives -1 when no piece qualifies. Besides plain pieces, sticky blockers of a colour are counted;
// on a tie the colour met first on the board wins.
int TiledMap::GetMostBaseID(const std::vector<int>& without) const {
  ColorCounts counts;
  for (const auto& tiled : m_tiledArray) {
    const Blocker* piece = tiled->CanMoveBlocker;
    if (!piece || piece->Falling || piece->MarkMatch() || piece->Color() < 1 ||
        Contains(without, piece->Color()))
      continue;
    if (piece->GetBlockType() != BlockType::BaseBlock && !piece->IsSticky()) continue;
    if (!tiled->TopTopBlocker() && !IsHiddenOrHit(tiled->TopBlocker())) counts.Add(piece->Color());
  }
  return counts.Most();
}

int TiledMap::GetMostSameColorId(const std::vector<int>& forbidden, std::vector<Blocker*>& pieces) {
  pieces.clear();
  std::vector<int> best;
  // Starting at 1 keeps out colours without a free piece, so best stays empty when there are none.
  size_t most = 1;
  for (int color : Level().Colors.ColorLimitList()) {
    if (color == BlockerID::basepurpleid || Contains(forbidden, color)) continue;
    const size_t count = GetBlocksByBaseID(color, true).size();
    if (count < most) continue;
    // A higher count throws out the earlier leaders, an equal one joins them: counts of 3, 5 and 5
    // leave the last two colours to choose from.
    if (count > most) best.clear();
    most = count;
    best.push_back(color);
  }
  if (best.empty()) return -1;
  // The random number is drawn on a tie alone, so a single leader doesn't advance the level's
  // random sequence.
  const int color = best.size() > 1 ? best[size_t(Level().RandomRange(0, int(best.size())))] : best.front();
  pieces = GetBlocksByBaseID(color, true);
  return color;
}

// --- geometry ---

Tiled* TiledMap::GetCurrentColLastValidTiled(int col) const {
  // Searches from the bottom row upwards, and GetTiled may give null for a place without a cell.
  for (int row = m_maxRow - 1; row >= 0; --row) {
    if (Tiled* tiled = GetTiled(row, col); tiled && tiled->IsValidTiled()) return tiled;
  }
  return nullptr;
}

Tiled* TiledMap::GetCurrentRowFirstValidTiled(int row) const {
  for (int col = 0; col < MAX_COL; ++col) {
    if (Tiled* tiled = GetTiled(row, col); tiled && tiled->IsValidTiled()) return tiled;
  }
  return nullptr;
}

// Follows the previous cells back until one is an entry point. A null current means to begin at
// start itself, while coming back to start ends the search with null.
EntryTiled* TiledMap::FindEntry(const Tiled* start, const Tiled* current) const {
  if (current == start) return nullptr;
  const Tiled* cell = current ? current : start;
  // The number of cells bounds the walk, so a ring that doesn't contain start can't keep it going
  // for ever.
  for (int i = 0; cell && i < TiledCount(); ++i) {
    if (cell->IsEnterPoint()) return cell->EnterPoint;
    cell = cell->GetPrevTiled();
    if (cell == start) return nullptr;
  }
  return nullptr;
}

Direction TiledMap::GetComposeDir(int fromGuid, int toGuid) {
  if (fromGuid < 0 || toGuid < 0) return Direction::None;
  // A guid is row * MAX_COL + column. The row decides first and the column counts within one row:
  // with 9 columns, 20 (row 2, column 2) to 12 (row 1, column 3) is Up. Equal guids give Right.
  const int rows = toGuid / MAX_COL - fromGuid / MAX_COL;
  if (rows != 0) return rows < 0 ? Direction::Up : Direction::Down;
  return toGuid % MAX_COL < fromGuid % MAX_COL ? Direction::Left : Direction::Right;
}

float TiledMap::TiledMapAverageConnectivity() const {
  int connections = 0, cells = 0;
  for (const auto& tiled : m_tiledArray) {
    if (!tiled->IsValidTiled()) continue;
    connections += tiled->CountConnectivity();
    ++cells;
  }
  // Scaling by 100 before rounding keeps two decimals: 7 connections over 3 cells become 233.33,
  // then 233, then 2.33. A board without valid cells gives 0.
  return cells > 0 ? float(std::nearbyint(100.0 * connections / cells) / 100) : 0;
}

// Exclusion goes by the guid of the piece, not of the cell, so a caller can ask again for another
// one by adding the last find to the list.
Tiled* TiledMap::GetCanMatchSpecialBlocker(const std::vector<int>& withoutPieces) const {
  for (const auto& tiled : m_tiledArray) {
    const Blocker* piece = tiled->CanMoveBlocker;
    if (piece && piece->IsNoColor() && !piece->MarkMatch() && !Contains(withoutPieces, piece->Guid()))
      return tiled.get();
  }
  return nullptr;
}

}  // namespace board
