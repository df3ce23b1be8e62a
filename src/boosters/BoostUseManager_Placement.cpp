// Special pieces that boosters bring onto the board. Each takes the place of a plain piece, which nothing
// else touches from then on, and they pop up one after the other.
#include <algorithm>

#include "app/LevelRecord.h"
#include "app/StoredLevelRecord.h"
#include "board/effects/targets/BestMatchFacade.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "boosters/BoosterEvents.h"
#include "boosters/BoostUseManager.h"
#include "config/level/LevelScriptableData.h"
#include "config/level/TargetData.h"
#include "config/tables/GlobalConfigTable.h"
#include "events/streak/StreakActivityManager.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/guides/NewbieGuideManager.h"
#include "level/LevelManager.h"
#include "level/replay/ReplayWriter.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"

namespace boosters {
namespace {

namespace BlockerID = board::BlockerID;
using board::Direction;
using board::Tiled;
using level::LevelManager;
using level::ReplayWriter;
using player::User;
using rewards::BackpackManager;

struct PlacedBoosters {  // in this level
  // Pieces scheduled so far, and so how many intervals the next one waits.
  int count = 0;
  std::vector<int> products;                // chosen before it
  std::vector<StreakReward> streakRewards;  // still to come
  std::vector<Tiled*> taken, launchCells;   // by the pieces that came with the moves bought last
};
PlacedBoosters& Placed() { return LevelManager::Instance().OfLevel<PlacedBoosters>(); }

float SecondsBetween() {
  using config::GlobalTableID::BoostBeforeGameInitInterval;
  // The setting is in milliseconds: 200 gives 0.2 seconds.
  return float(config::GameTable::GlobalConfigAsset.Param(BoostBeforeGameInitInterval, 200)) / 1000;
}

// One item can bring several pieces: DetectiveAndLine gives a line and a square. Types not named
// here give an empty list, so a caller that takes front() must pass one that is.
std::vector<PieceKind> PiecesOf(ItemType type) {
  switch (type) {
    case ItemType::SameColor:
      return {PieceKind::SameColor};
    case ItemType::Area:
      return {PieceKind::Area};
    case ItemType::DetectiveAndLine:
      return {PieceKind::Line, PieceKind::Square};
    case ItemType::SingleLineCrush:
      return {PieceKind::Line};
    case ItemType::SingleBomb:
      return {PieceKind::Area};
    case ItemType::SingleRocket:
      return {PieceKind::Square};
    default:
      return {};
  }
}

// Cells of its column or row with something that the level still needs.
int WantedAlong(const Tiled& at, int line) {
  const LevelManager& level = LevelManager::Instance();
  const auto& cells = level.Map().TiledArray();
  return int(std::count_if(cells.begin(), cells.end(), [&](const auto& tiled) {
    const bool isOnLine = line == BlockerID::vertical ? tiled->Col() == at.Col() : tiled->Row() == at.Row();
    // A cell counts once, however many targets it holds.
    return isOnLine &&
           std::any_of(level.TargetDataList->begin(), level.TargetDataList->end(),
                       [&](const auto& target) { return tiled->ContainTarget(target.lvldata->type); });
  }));
}

// With 3 wanted cells in the column and 5 in the row it answers horizontal. Only a tie is left to
// chance.
int BestLineAt(const Tiled& at) {
  const int inColumn = WantedAlong(at, BlockerID::vertical), inRow = WantedAlong(at, BlockerID::horizontal);
  if (inColumn != inRow) return inColumn > inRow ? BlockerID::vertical : BlockerID::horizontal;
  return LevelManager::Instance().RandomRange(0, 2) == 0 ? BlockerID::horizontal : BlockerID::vertical;
}

// The default is for lines, the one kind whose blocker depends on the cell it lands on.
int BlockerOf(PieceKind kind, const Tiled& at) {
  switch (kind) {
    case PieceKind::SameColor:
      return BlockerID::multicolor;
    case PieceKind::Area:
      return BlockerID::package;
    case PieceKind::Square:
      return BlockerID::squareid;
    default:
      return BestLineAt(at);
  }
}

std::vector<Tiled*> CellsOfLesson() {
  std::vector<Tiled*> cells;
  for (const auto& tiled : LevelManager::Instance().Map().TiledArray()) {
    if (level::NewbieGuideManager::Instance().IsAboutToShow(*tiled)) cells.push_back(tiled.get());
  }
  return cells;
}

// Claims the cell now and changes its piece later. The count goes up after it is read, so the
// first piece has no delay: at 0.2 seconds apart, three pieces come at 0, 0.2 and 0.4.
void DelayCreateBoost(Tiled& tiled, int blockerId) {
  // Marked at once and not when the timer fires, since the plain piece stays on the board while it
  // waits its turn.
  tiled.CanMoveBlocker->SetMarkMatch(true);
  // The cell is captured by reference, so it has to outlive the wait.
  board::After(SecondsBetween() * float(Placed().count++), [&tiled, blockerId] {
    tiled.UpdateToSpecial(blockerId, {.bornEffect = board::BornEffect::boost});
  });
}

}  // namespace

// ---------------------------------------------------------------- chosen before the level

// One plan finds cells for both, the chosen ones first.
float BoostUseManager::InitChoseBoostBeforeGame() {
  constexpr float kAfterLast = 0.5f;  // seconds
  User& user = User::Instance();
  const bool isReplay = user.CurPlayMode == player::PlayMode::Replay;
  auto& free = app::LevelRecordData::Instance().freeBoosters;
  // In a replay both lists are emptied before they are copied and no streak rewards are fetched,
  // so there are no pieces and the method returns 0 below.
  if (isReplay) user.SelectedBoostList.clear(), free.Clear();
  std::vector<int> chosen = user.SelectedBoostList;
  chosen.insert(chosen.end(), free.List().begin(), free.List().end());

  std::vector<PieceKind> pieces;
  std::vector<int> owners;
  for (int id : chosen) {
    const auto* product = rewards::BackpackManager::GetBoostProduct(id);
    // Keeps owners parallel to pieces. A DetectiveAndLine product with ID 3 followed by an Area
    // product with ID 2 gives the pieces Line, Square, Area and the owners 3, 3, 2. An ID without
    // a row adds nothing.
    for (PieceKind piece : PiecesOf(product ? product->ItemType : ItemType::none)) {
      pieces.push_back(piece);
      owners.push_back(id);
    }
  }
  std::vector<ItemType> rewards;
  if (!isReplay) rewards = events::StreakActivityManager::Instance().GetCurStageReward();
  // Rewards come after all chosen pieces and get no owner, so an index of owners.size() or more
  // marks a reward. They must be types that PiecesOf() knows.
  for (ItemType reward : rewards) pieces.push_back(PiecesOf(reward).front());
  if (pieces.empty()) return 0;
  if (!free.IsEmpty()) ReplayWriter::Instance().CountFreeBooster();

  const auto cells = PlacementPlans::Find(
      level::LevelDifficultyTopicManager::Instance().GetCurLevelPlanType(), pieces, CellsOfLesson());
  std::vector<int>& placed = Placed().products;
  for (const auto& [piece, tiled] : cells) {
    // With three owners, piece 4 is rewards[1]. Its cell is only remembered here; the piece
    // appears when SendStreakReward() is called for it.
    if (piece >= owners.size()) {
      Placed().streakRewards.push_back({rewards[piece - owners.size()], tiled});
      continue;
    }
    const int blocker = BlockerOf(pieces[piece], *tiled);
    DelayCreateBoost(*tiled, blocker);
    ReplayWriter::Instance().AddPreBooster(*tiled, blocker);
    // Only the last entry is compared, so the two pieces of one product have to follow each other
    // in the plan's answer for the product to be counted once.
    if (!placed.empty() && placed.back() == owners[piece]) continue;  // its second piece
    placed.push_back(owners[piece]);
    ++user.UseBoosterCount;
    user.PredictFrontBoosterNum += 1;
    core::EventDispatcher::Notify(event::OnPreBoostShown, owners[piece]);
  }
  const int count = Placed().count;
  // Three pieces at 0.2 seconds give 3 * 0.2 + 0.5 = 1.1 seconds. Streak rewards add nothing, as
  // they don't go through DelayCreateBoost().
  return count == 0 ? 0 : SecondsBetween() * float(count) + kAfterLast;
}

// The steps used must exceed boostEffectiveStep: if that is 1, the booster costs one from the
// second step on. Without level data the answer is false.
bool BoostUseManager::CheckReturnChoseBoost(int productId) {
  const LevelManager& level = LevelManager::Instance();
  const std::vector<int>& placed = Placed().products;
  return level.CurrentLevelScriptableData &&
         level.CurUseStep() > level.CurrentLevelScriptableData->boostEffectiveStep &&
         std::find(placed.begin(), placed.end(), productId) != placed.end();
}

// A copy of the three lists that GoOnWith() puts back. Their order counts: selected, free, placed.
ChosenBoosters BoostUseManager::RecordChosen() {
  return {User::Instance().SelectedBoostList, app::LevelRecordData::Instance().freeBoosters.List(),
          Placed().products};
}

void BoostUseManager::GoOnWith(const ChosenBoosters& record) {
  const BackpackManager& backpack = BackpackManager::Instance();
  User& user = User::Instance();
  user.SelectedBoostList = record.SelectBoostIdList;
  auto& free = app::LevelRecordData::Instance().freeBoosters;
  free.Clear();
  for (const int id : record.FreeSelectedBoostIdList) free.Add(id);
  // Only the selected ones are filtered. Those already placed stay listed as recorded, so
  // CheckReturnChoseBoost() still finds them after the level is resumed.
  std::erase_if(user.SelectedBoostList, [&](int id) { return backpack.HasRunOut(id); });
  Placed().products = record.PlacedBoostIdList;
}

// ---------------------------------------------------------------- for levels won in a row

const std::vector<StreakReward>& BoostUseManager::StreakRewards() { return Placed().streakRewards; }

void BoostUseManager::SendStreakReward(StreakReward reward) {
  constexpr int kLines[] = {BlockerID::horizontal, BlockerID::vertical};
  // Erasing is also the test: a reward is known by its type and cell, and a second call for it
  // finds nothing and leaves the board alone.
  if (std::erase(Placed().streakRewards, reward) == 0) return;  // it has come
  // A line from a streak gets its direction by chance, unlike the chosen ones, which go by
  // BestLineAt().
  const int blocker = reward.type == ItemType::SingleLineCrush
                          ? kLines[LevelManager::Instance().RandomRange(0, 2)]
                          : BlockerOf(PiecesOf(reward.type).front(), *reward.tiled);
  // Changes the piece at once, without a place in the queue that DelayCreateBoost() keeps.
  reward.tiled->UpdateToSpecial(blocker, {.bornEffect = board::BornEffect::sevenwins});
  ReplayWriter::Instance().AddSentPiece(*reward.tiled, blocker);
}

void BoostUseManager::SendStreakRewards() {
  // Walks a copy, because each call erases its reward from the list itself.
  for (const StreakReward& reward : std::vector(StreakRewards())) SendStreakReward(reward);
}

// ---------------------------------------------------------------- with more moves

namespace {

using Cells = std::vector<Tiled*>;

// Needs at least one cell. AddBoostInGame() makes sure of that by returning early when nothing is
// free.
Tiled* Draw(const Cells& cells) {
  return cells[size_t(LevelManager::Instance().RandomRange(0, int(cells.size())))];
}

// From which this special piece reaches most; null when none of these reaches anything.
Tiled* BestCellFor(int blockerId, const Cells& free) {
  Tiled* best = board::BestMatchFacade::GetBestLaunchPosForBoostInTargetTiled(blockerId, free);
  // The answer is accepted only if it is one of the free cells; anything else becomes null, and
  // the caller falls back to another choice.
  return std::find(free.begin(), free.end(), best) == free.end() ? nullptr : best;
}

// Beside a piece that came before it: they can be swapped at once.
Tiled* CellBeside(const Cells& pieces, const Cells& free) {
  // Goes through the pieces in the order they were added, and around each one up, left, right,
  // down. The first free neighbour wins, not the best one.
  for (const Tiled* piece : pieces) {
    for (Direction way : {Direction::Up, Direction::Left, Direction::Right, Direction::Down}) {
      const auto beside = std::find(free.begin(), free.end(), piece->Neighbor(way));
      if (beside != free.end()) return *beside;
    }
  }
  return nullptr;
}

// And which of the two lines it is to be.
Tiled* BestCellForLine(const Cells& free, int& line) {
  Tiled* upright = BestCellFor(BlockerID::vertical, free);
  Tiled* flat = BestCellFor(BlockerID::horizontal, free);
  // The row wins only with strictly more wanted cells: at 3 against 3 the upright line is kept.
  const bool isFlat = flat && (!upright || WantedAlong(*flat, BlockerID::horizontal) >
                                               WantedAlong(*upright, BlockerID::vertical));
  // When neither direction has a good cell, one is drawn by chance and BestLineAt() picks the
  // direction there.
  Tiled* best = isFlat ? flat : upright ? upright : Draw(free);
  line = isFlat ? int(BlockerID::horizontal) : upright ? int(BlockerID::vertical) : BestLineAt(*best);
  return best;
}

}  // namespace

// Call this before the first AddBoostInGame() of a batch. The count also includes pieces placed
// before the level, so after three of them a new piece would wait 0.6 seconds at 0.2 apart, and
// the cells of the last batch would still be left out.
void BoostUseManager::ResetAddFiveBoostLaunchList() {
  Placed().count = 0;
  Placed().taken.clear();
  Placed().launchCells.clear();
}

// While the board isn't at rest yet, it is recorded as soon as it is.
void BoostUseManager::RecordAddFiveBoosts() {
  if (Placed().count == 0) return;
  // This is one interval after the last piece, which waits count - 1 of them. Called right after a
  // batch of three at 0.2 seconds, it runs at 0.6, when the last piece came at 0.4.
  board::After(SecondsBetween() * float(Placed().count), [] {
    if (board::FSM::Instance().IsFinished()) app::LevelRecord::SaveRecordData();
  });
}

// Adds one piece per call: picks a free cell, schedules the change, and notes the cell for the
// calls that follow. What it picks therefore depends on the pieces added before it in the same
// batch.
void BoostUseManager::AddBoostInGame(ItemType type) {
  PlacedBoosters& placed = Placed();
  // Cells taken earlier in the batch are left out explicitly, since their pieces may still be
  // waiting for their timers.
  const Cells free =
      LevelManager::Instance().Map().GetAllBlockByType(board::BlockType::BaseBlock, placed.taken);
  if (free.empty()) return;
  // Stays null when a case finds no cell, and for SingleRocket, which doesn't look for one; a
  // random free cell is used then.
  Tiled* tiled = nullptr;
  int blocker = 0;
  switch (type) {
    case ItemType::SameColor:
      blocker = BlockerID::multicolor;
      // Looks beside pieces that are already in launchCells, so add SameColor after the others. As
      // the first of a batch it has no neighbours to choose from and lands at random.
      tiled = CellBeside(placed.launchCells, free);
      break;
    case ItemType::SingleBomb:
      blocker = BlockerID::package;
      tiled = BestCellFor(blocker, free);
      break;
    case ItemType::SingleRocket:
      blocker = BlockerID::squareid;
      break;
    case ItemType::SingleLineCrush:
      tiled = BestCellForLine(free, blocker);
      break;
    default:
      return;
  }
  if (!tiled) tiled = Draw(free);
  DelayCreateBoost(*tiled, blocker);
  ReplayWriter::Instance().AddSentPiece(*tiled, blocker);
  placed.taken.push_back(tiled);
  // SameColor is taken but not a launch cell, so a later SameColor looks for a place beside the
  // other pieces and not beside this one.
  if (type != ItemType::SameColor) placed.launchCells.push_back(tiled);
}

}  // namespace boosters
