/*
 * Gathers the free cells of the board into pools in order of preference and draws targets from
 * them by lot. The constructors fill the pools of a SpoutTargets, while ChooseFloors and
 * ChooseHouseTargets build pools of their own for a single call. Each of these choices asks
 * Prescribed first, and whatever the level's log hands out replaces the draw. Draw takes a cell
 * out of its pool and records it in that same log.
 */
#include "board/blockers/core/SpoutTargets.h"

#include <algorithm>

#include "board/cells/Contains.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

// One by lot from the first pool that has any; null when all are empty.
Tiled* Draw(std::initializer_list<std::vector<Tiled*>*> pools) {
  // The order of the pools is the preference: a later one is touched only when all before it are
  // empty. With pools of 0, 2 and 5 cells the first two draws empty the second pool, and the third
  // draw goes to the last.
  for (std::vector<Tiled*>* pool : pools) {
    if (pool->empty()) continue;
    auto chosen = pool->begin() + Level().RandomRange(0, int(pool->size()));
    Tiled* tiled = *chosen;
    pool->erase(chosen);
    Level().Log().AddTargetTiled(tiled->Guid());
    return tiled;
  }
  return nullptr;
}

// Either a plain piece could move there, or the cell is valid and its blocker, which matches
// nothing, can be switched.
bool IsFree(const Tiled& tiled) {
  return TiledMap::CheckTiledCanMoveByType(&tiled, BlockType::BaseBlock) ||
         (tiled.IsValidTiled() && tiled.IsCanSwitchNoMatchBlocker());
}

// The cells that a house may use: each is looked at once.
struct HousePools {
  const config::LevelScriptableData& level = *Level().CurrentLevelScriptableData;
  std::vector<Tiled*> first, highest, extra;

  // Cells of the level's first list are refused here because AddFirst deals with them. Those
  // already in `highest` are refused too, so AddColumns can't add again what AddAlongWays found.
  bool IsOpen(Tiled* tiled) const {
    const int guid = tiled->Guid();
    return tiled->IsValidTiled() && !tiled->IsRecycle && !Level().IsSelected(*tiled) && IsFree(*tiled) &&
           !Contains(level.CoffeeMakerCantAsTargetList, guid) && !Contains(highest, tiled) &&
           !Contains(Level().CoffeeMakerFirstTargetList, guid);
  }

  void AddFirst() {
    for (int guid : Level().CoffeeMakerFirstTargetList) {
      Tiled* tiled = Level().Map().GetTiledByGUID(guid);
      if (tiled && !Level().IsSelected(*tiled) && IsFree(*tiled) &&
          !Contains(level.CoffeeMakerCantAsTargetList, guid)) {
        // A listed cell that isn't free now is passed over but stays on the level's list, so a
        // later call can still use it.
        first.push_back(tiled);
      }
    }
  }

  // Where pieces fall other ways: the first open cell of each way.
  void AddAlongWays() {
    TiledMap& map = Level().Map();
    for (int guid : level.moveDirectionList) {
      Tiled* tiled = map.GetTiledByGUID(guid);
      // The bound ends the walk even if the ways lead round in a ring. Where two ways join, the
      // second finds the shared cell already in `highest` and goes on to its next open one.
      for (int i = 0; tiled && i < map.TiledCount(); ++i) {
        if (IsOpen(tiled)) {
          highest.push_back(tiled);
          break;
        }
        const auto& turned = tiled->TiledTableData().moveDirectionData;
        tiled = turned ? map.GetTiledByGUID(turned->nextTiledGUID) : nullptr;
      }
    }
  }

  void AddColumns() {
    TiledMap& map = Level().Map();
    for (int col = 0; col < TiledMap::MAX_COL; ++col) {
      int found = 0;
      for (int row = 0; row < map.MaxRow() && found < 2; ++row) {
        Tiled* tiled = map.GetTiled(row, col);
        // The first open cell of a column goes to `highest`, the second to `extra`, and then the
        // column is done. With rows 2, 3 and 5 open, row 2 is preferred, row 3 is spare and row 5
        // is never looked at.
        if (IsOpen(tiled)) (found++ == 0 ? highest : extra).push_back(tiled);
      }
    }
  }
};

}  // namespace

std::vector<Tiled*> SpoutTargets::Prescribed(int count) {
  std::vector<Tiled*> tileds;
  while (int(tileds.size()) < count) {
    const std::optional<int> guid = Level().Log().TargetTiled();
    if (!guid) break;
    // A guid without a cell on this map is used up but doesn't count, so the loop asks for
    // another. Fewer than `count` come back when the log runs out.
    if (Tiled* tiled = Level().Map().GetTiledByGUID(*guid)) tileds.push_back(tiled);
  }
  return tileds;
}

SpoutTargets::SpoutTargets(CantAsBlockerTargetType kind, const Accepts& accepts) {
  TiledMap& map = Level().Map();
  m_pieces = map.GetAllBlockByType(BlockType::BaseBlock, Level().SelectTiledList);
  if (accepts) std::erase_if(m_pieces, [&](const Tiled* tiled) { return !accepts(*tiled); });
  m_noMatch = map.GetAllNoMatchBlockerTileds(Level().SelectTiledList);
  const std::vector<int>* last = Level().CurrentLevelScriptableData->GetCantAsBlockerTargetList(int(kind));
  if (!last) return;
  for (std::vector<Tiled*>* pool : {&m_pieces, &m_noMatch}) {
    // Runs backwards, so that erasing doesn't shift the cells still to be looked at. `m_last`
    // thereby gets them in reverse order, which matters because Draw picks by position.
    for (size_t i = pool->size(); i-- > 0;) {
      if (!Contains(*last, (*pool)[i]->Guid())) continue;
      m_last.push_back((*pool)[i]);
      pool->erase(pool->begin() + std::ptrdiff_t(i));
    }
  }
}

// Keeps a pointer to `first` and later erases from it, so the caller's list must outlive this
// object. Only plain pieces are moved to the front pool; a listed cell that holds a no-match
// blocker stays among `m_noMatch`.
SpoutTargets::SpoutTargets(std::vector<int>& first, const std::vector<int>& never) : m_firstGuids(&first) {
  TiledMap& map = Level().Map();
  m_pieces = map.GetAllBlockByType(BlockType::BaseBlock, Level().SelectTiledList);
  m_noMatch = map.GetAllNoMatchBlockerTileds(Level().SelectTiledList);
  for (std::vector<Tiled*>* pool : {&m_pieces, &m_noMatch})
    std::erase_if(*pool, [&](const Tiled* tiled) { return Contains(never, tiled->Guid()); });
  auto others = std::stable_partition(m_pieces.begin(), m_pieces.end(),
                                      [&](const Tiled* tiled) { return Contains(first, tiled->Guid()); });
  m_first.assign(m_pieces.begin(), others);
  m_pieces.erase(m_pieces.begin(), others);
}

// With too few free cells nothing is drawn, but prescribed cells are still handed out. For a count
// of 3 and 2 free cells the result is whatever the log gives, or empty.
std::vector<Tiled*> SpoutTargets::Choose(int count) {
  return Count() < count ? Prescribed(count) : ChooseUpTo(count);
}

std::vector<Tiled*> SpoutTargets::ChooseUpTo(int count) {
  std::vector<Tiled*> chosen = Prescribed(count);
  // Even a single prescribed cell ends the choice; the rest isn't filled up by lot.
  if (!chosen.empty()) return chosen;
  for (int i = std::min(count, Count()); i > 0; --i) {
    chosen.push_back(Draw({&m_first, &m_pieces, &m_noMatch, &m_last}));
    // Each listed cell is preferred once: when drawn, it leaves the caller's list.
    if (m_firstGuids) std::erase(*m_firstGuids, chosen.back()->Guid());
  }
  return chosen;
}

std::vector<Tiled*> SpoutTargets::ChooseFloors(CantAsBlockerTargetType kind, int count, const Accepts& first,
                                               const Accepts& after) {
  std::vector<Tiled*> chosen = Prescribed(count), floors, lastFloors, others;
  if (!chosen.empty()) return chosen;
  const std::vector<int>* last = Level().CurrentLevelScriptableData->GetCantAsBlockerTargetList(int(kind));
  for (const auto& tiled : Level().Map().TiledArray()) {
    if (!tiled->IsValidToPopBottomBlocker() || Level().IsSelected(*tiled)) continue;
    // Without `first` each reachable floor qualifies, and `after` is never asked. Otherwise
    // `after` judges just the cells that `first` refused, and a cell that both refuse is left out.
    if (!first || first(*tiled)) {
      (last && Contains(*last, tiled->Guid()) ? lastFloors : floors).push_back(tiled.get());
    } else if (after && after(*tiled)) {
      others.push_back(tiled.get());
    }
  }
  for (int i = std::min(count, int(floors.size() + lastFloors.size() + others.size())); i > 0; --i)
    chosen.push_back(Draw({&floors, &lastFloors, &others}));
  return chosen;
}

int PopCountOf(int blockId, int usual) {
  for (const auto& split : Level().CurrentLevelScriptableData->SplitList) {
    // The first entry for the block decides, and a number of 0 or less there means `usual`: with a
    // usual 3, a SplitNum of 5 gives 5 and 0 gives 3.
    if (split.BlockId == blockId) return split.SplitNum > 0 ? split.SplitNum : usual;
  }
  return usual;
}

std::vector<Tiled*> ChooseHouseTargets(int count) {
  std::vector<Tiled*> chosen = SpoutTargets::Prescribed(count);
  if (!chosen.empty()) return chosen;
  HousePools pools;
  pools.AddFirst();
  // The board is searched only as far as needed: ways and columns when the listed cells are too
  // few, and columns only while `highest` alone is still short of `count`.
  if (int(pools.first.size()) < count) {
    if (Level().Map().IsMoveDirection()) pools.AddAlongWays();
    if (int(pools.highest.size()) < count) pools.AddColumns();
  }
  // All or nothing, and decided before the first draw, so a refusal changes neither the log nor
  // the level's list.
  if (int(pools.first.size() + pools.highest.size() + pools.extra.size()) < count) return chosen;
  for (int i = 0; i < count; ++i) {
    chosen.push_back(Draw({&pools.first, &pools.highest, &pools.extra}));
    std::erase(Level().CoffeeMakerFirstTargetList, chosen.back()->Guid());
  }
  return chosen;
}

}  // namespace board
