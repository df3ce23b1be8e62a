/*
 * Lays out a stage's hidden animals on a square board and digs it up cell by cell. GenerateMap
 * looks up the stage, finds places for all its animals and only then replaces the stored board.
 * TryDigBlock pays for a dig through the manager, lowers the cell's hp, and collects an animal
 * whose last cell came free, which may end the stage. The class keeps no state itself: board,
 * stage and miss count are in TempleDiggingActivityData, so a board has to be generated before the
 * digs and queries mean anything.
 */
#include "events/digging/TempleDiggingActivityBoardData.h"

#include <algorithm>
#include <array>

#include "core/DebugView.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "events/digging/TempleDiggingManager.h"

namespace events {

using config::GameTable::TempleDiggingTreasureTableAsset;
using enum TempleDiggingTreasureDir;
using Footprints = std::vector<TreasurePlace>;
using Treasures = std::vector<const TempleDiggingTreasureTableData*>;

namespace {

// Counts the places looked at in one whole search, not for each animal. Without a limit, going
// back and forth could take exponentially long on a crowded board.
constexpr int kMostTries = 20'000;  // some milliseconds

TempleDiggingActivityData& Data() { return TempleDiggingActivityData::Instance(); }

// Returns false so that a caller can log and leave in one statement.
template <class... Args>
bool Fail(std::string_view what, const Args&... args) {
  core::DebugView::Assert("[TempleDigging]" + engine::FormatText(what, args...));
  return false;
}

// Where they lie the first time that the player digs: the guide knows the first one.
struct GuidePlace {
  int x, y;
  TempleDiggingTreasureDir direction;
};
// Matched by position in the stage's TreasureList, not by id. If the second animal is 2 wide and 1
// high, Down turns it to 1 by 2; from (2, 3) it covers (2, 3) and (2, 4), so the board needs at
// least 5 cells a side.
constexpr std::array kGuidePlaces{GuidePlace{0, 2, Left}, GuidePlace{2, 3, Down}, GuidePlace{1, 2, Up},
                                  GuidePlace{0, 0, Left}};

// Tests only the far edges, since x and y come from kGuidePlaces, which has no negative ones.
bool LiesInside(const TreasurePlace& place, int size) {
  return place.x + place.width <= size && place.y + place.height <= size;
}
bool IsFree(const TreasurePlace& place, const Footprints& taken) {
  return std::ranges::none_of(taken, [&](const auto& other) { return place.Overlaps(other); });
}

// Lists each position at which the footprint stays inside; the x and y passed in are overwritten.
// A 2 by 1 footprint on a board of 5 has x from 0 to 3 and y from 0 to 4, so 20 places. One larger
// than the board has none, which makes PlaceNext fail.
Footprints PlacesFor(TreasurePlace treasure, int size) {
  Footprints places;
  for (treasure.y = 0; treasure.y + treasure.height <= size; ++treasure.y) {
    for (treasure.x = 0; treasure.x + treasure.width <= size; ++treasure.x) places.push_back(treasure);
  }
  // PlaceNext takes the first place that works, so the chance in a board comes from this shuffle.
  core::Utils::ShuffleList(places);
  return places;
}

// One after the other; where there is no room for the next, those before it move.
bool PlaceNext(const Footprints& treasures, int size, Footprints& placed, int& triesLeft) {
  // The size of placed is also the index of the next treasure, so depth and progress can't drift
  // apart.
  if (placed.size() == treasures.size()) return true;
  for (const TreasurePlace& place : PlacesFor(treasures[placed.size()], size)) {
    // All levels share this count. Once it is used up, each level above takes its place back,
    // fails here on its next try, and the search unwinds quickly.
    if (--triesLeft < 0) return false;
    if (!IsFree(place, placed)) continue;
    placed.push_back(place);
    if (PlaceNext(treasures, size, placed, triesLeft)) return true;
    placed.pop_back();
  }
  return false;
}

// All or nothing: an animal too many, outside the board or on top of another gives no result. An
// empty list would give an empty result, so callers rule that out first.
std::optional<Footprints> PlaceForGuide(const Treasures& treasures, int size) {
  Footprints placed;
  for (const auto* treasure : treasures) {
    if (placed.size() == kGuidePlaces.size()) return {};
    const GuidePlace& guide = kGuidePlaces[placed.size()];
    TreasurePlace place = FootprintOf(*treasure, guide.direction);
    place.x = guide.x, place.y = guide.y;
    if (!LiesInside(place, size) || !IsFree(place, placed)) return {};
    placed.push_back(place);
  }
  return placed;
}

// Only the position is left to chance; how an animal lies is set by its row.
std::optional<Footprints> PlaceAnywhere(const Treasures& treasures, int size) {
  Footprints footprints;
  for (const auto* treasure : treasures)
    footprints.push_back(FootprintOf(*treasure, TempleDiggingTreasureDir(treasure->Orientation)));
  return PlaceTreasures(footprints, size);
}

// Keeps an entry for each id, null for an unknown one, so that callers can find nulls before they
// use the list.
Treasures TreasuresOf(const TempleDiggingMapTableData& stage) {
  Treasures treasures;
  for (int id : stage.TreasureList) treasures.push_back(TempleDiggingTreasureTableAsset.Lookup(id));
  return treasures;
}

bool Covers(const TempleDiggingTreasureData& treasure, int x, int y) {
  return x >= treasure.x && x < treasure.x + treasure.width && y >= treasure.y &&
         y < treasure.y + treasure.height;
}

}  // namespace

// A side below 1 counts as 1, so that each footprint covers ground. An animal 2 wide and 3 high
// becomes 3 by 2 for Up or Down and stays 2 by 3 otherwise.
TreasurePlace FootprintOf(const TempleDiggingTreasureTableData& treasure,
                          TempleDiggingTreasureDir direction) {
  const int width = std::max(1, treasure.Width), height = std::max(1, treasure.Height);
  const bool isTurned = direction == Up || direction == Down;
  return {.width = isTurned ? height : width, .height = isTurned ? width : height};
}

std::optional<Footprints> PlaceTreasures(const Footprints& footprints, int size) {
  Footprints placed;
  int triesLeft = kMostTries;
  if (!PlaceNext(footprints, size, placed, triesLeft)) return {};
  return placed;
}

// Names at most one mistake for a row, the first that applies. Nulls have to be ruled out first,
// because both ways of placing dereference each entry.
std::vector<std::string> FindDiggingMistakes() {
  std::vector<std::string> mistakes;
  for (const auto& stage : config::GameTable::TempleDiggingMapTableAsset.Rows()) {
    const Treasures treasures = TreasuresOf(stage);
    const char* mistake = nullptr;
    if (treasures.empty() || std::ranges::count(treasures, nullptr)) {
      mistake = "row {0} lists no animals, or unknown ones";
    } else if (!PlaceAnywhere(treasures, stage.Size)) {
      mistake = "the animals of row {0} don't fit on its board";
    } else if (stage.Stage == 1 && !PlaceForGuide(treasures, stage.Size)) {
      // Stage 1 has to pass both tests: a player's first run lays it out by kGuidePlaces, later
      // runs at random.
      mistake = "the animals of row {0} don't fit where the guide needs them";
    }
    if (mistake) mistakes.push_back(engine::FormatText(mistake, stage.ID));
  }
  return mistakes;
}

// ---------------------------------------------------------------- a new board

bool TempleDiggingActivityBoardData::GenerateMap() {
  const int number = Data().currentStage;
  const auto* stage = TempleDiggingManager::Instance().GetMapCfgByStage(number);
  if (!stage) return Fail("GenerateMap: mapConfig is null, currentStage={0}", number);
  const Treasures treasures = TreasuresOf(*stage);
  if (treasures.empty())
    return Fail("GenerateMap: treasureIdList is null or empty, currentStage={0}", number);
  if (std::ranges::count(treasures, nullptr))
    return Fail("GenerateMap: treasure cfg not found, currentStage={0}", number);

  // OnOpen raises personalLoopNum before it lays out the board, so the first run is 1 here.
  const bool isForGuide = number == 1 && Data().personalLoopNum == 1;
  const auto places =
      isForGuide ? PlaceForGuide(treasures, stage->Size) : PlaceAnywhere(treasures, stage->Size);
  if (!places) return Fail("GenerateMap: the treasures don't fit, currentStage={0}", number);

  // Made after all the checks and stored as the last step, so a failed call leaves the earlier
  // board as it was.
  const auto board = std::make_shared<TempleDiggingBoardData>();
  board->width = board->height = stage->Size;
  for (int i = 0; i < stage->Size * stage->Size; ++i) {
    auto& block = board->blocks.Add();
    // The reverse of x + y * width, by which cells are looked up: on a board of 5, i = 13 is x =
    // 3, y = 2.
    block.x = i % stage->Size;
    block.y = i / stage->Size;
    block.hp = 1;
  }
  for (size_t i = 0; i < treasures.size(); ++i) {
    auto& treasure = board->treasures.Add();
    treasure.x = (*places)[i].x;
    treasure.y = (*places)[i].y;
    treasure.width = (*places)[i].width;
    treasure.height = (*places)[i].height;
    treasure.treasureType = treasures[i]->ID;
    // Has to be the direction by which width and height were turned; for the guide that is the one
    // in kGuidePlaces, not the row's.
    treasure.treasureDirection = isForGuide ? int(kGuidePlaces[i].direction) : treasures[i]->Orientation;
  }
  Data().boardData = board;
  return true;
}

// ---------------------------------------------------------------- digging

DigResult TempleDiggingActivityBoardData::TryDigBlock(int x, int y) {
  TempleDiggingManager& manager = TempleDiggingManager::Instance();
  const auto* block = GetBlockDataByPos(x, y);
  // CostHammer comes last because it takes the pickaxe: a tap outside the board or on a dug cell
  // must cost nothing.
  if (!block || block->hp < 1 || !manager.CostHammer()) return {};
  // Has to be asked before CollectTreasureAt marks the animal, or the dig that frees it would
  // count as a miss.
  Data().currentMissCount = IsCellInAnyActiveTreasure(x, y) ? 0 : Data().currentMissCount + 1;
  auto& dug = Data().boardData->blocks[x + y * Data().boardData->width];
  --dug.hp;
  DigResult result{.isDug = true, .hp = dug.hp};
  if (dug.hp > 0) return result;
  result.treasure = CollectTreasureAt(x, y);
  // This may replace the stored board, so dug must not be used after it.
  if (result.treasure && AllTreasuresCollected()) result.end = manager.TryMoveToNextStage();
  return result;
}

// No two lie under one cell.
std::optional<TreasureFlyData> TempleDiggingActivityBoardData::CollectTreasureAt(int x, int y) {
  for (const auto& treasure : Data().boardData->treasures.List()) {
    // Reads the stored cells, so the hp of the dug cell has to be lowered before.
    if (treasure->isCollected || !Covers(*treasure, x, y) || !IsTreasureFullyDug(*treasure)) continue;
    treasure->isCollected = true;
    TempleDiggingManager::Instance().OnTreasureCollected(treasure->treasureType);
    return TreasureFlyData{treasure->treasureType, treasure->x, treasure->y};
  }
  return {};
}

// ---------------------------------------------------------------- what is where

const TempleDiggingBoardBlockData* TempleDiggingActivityBoardData::GetBlockDataByPos(int x, int y) const {
  const TempleDiggingBoardData& board = *Data().boardData;
  const int index = x + y * board.width;
  // Both coordinates are tested, not just the index: on a board 5 wide, (5, 0) would give index 5,
  // which is the cell (0, 1).
  const bool isInside = x >= 0 && y >= 0 && x < board.width && y < board.height;
  return isInside && index < board.blocks.Count() ? &board.blocks[index] : nullptr;
}

bool TempleDiggingActivityBoardData::GetBlockIsDug(int x, int y) const {
  const auto* block = GetBlockDataByPos(x, y);
  return block && block->hp < 1;
}

bool TempleDiggingActivityBoardData::IsCellInAnyActiveTreasure(int x, int y) const {
  return std::ranges::any_of(Data().boardData->treasures.List(), [=](const auto& treasure) {
    return !treasure->isCollected && Covers(*treasure, x, y);
  });
}

bool TempleDiggingActivityBoardData::IsTreasureFullyDug(const TempleDiggingTreasureData& treasure) const {
  for (int y = treasure.y; y < treasure.y + treasure.height; ++y) {
    for (int x = treasure.x; x < treasure.x + treasure.width; ++x) {
      if (!GetBlockIsDug(x, y)) return false;
    }
  }
  return true;
}

bool TempleDiggingActivityBoardData::AllTreasuresCollected() const {
  return std::ranges::all_of(Data().boardData->treasures.List(), [this](const auto& treasure) {
    return treasure->isCollected || IsTreasureFullyDug(*treasure);
  });
}

// With 2 animals uncollected on the board of stage 4 and 4 listed for stage 5, the last, this
// gives 6. Stages without a row add nothing.
int TempleDiggingActivityBoardData::GetLeftTreasures() const {
  const TempleDiggingManager& manager = TempleDiggingManager::Instance();
  int left = int(std::ranges::count_if(Data().boardData->treasures.List(),
                                       [](const auto& treasure) { return !treasure->isCollected; }));
  for (int stage = Data().currentStage + 1; stage <= manager.GetMaxStage(); ++stage) {
    if (const auto* row = manager.GetMapCfgByStage(stage)) left += int(row->TreasureList.size());
  }
  return left;
}

}  // namespace events
