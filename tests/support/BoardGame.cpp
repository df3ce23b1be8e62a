/*
 * Plays a level on the game's own level manager, without waiting for a player. Begin resets the
 * loop, loads the tables, hooks the level and the timers to each step, and plays until the board
 * rests; a swipe or tap then does its move and rests again. Since the manager, the loop and the
 * tables are shared by the whole process, just one BoardGame can live at a time, and its
 * destructor puts them back for the next. Picture and Refill translate between the board and
 * letters, and Faults looks for what a resting board mustn't show.
 */
#include "support/BoardGame.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <map>
#include <sstream>

#include "board/blockers/core/BlockTable.h"
#include "board/effects/EffectTable.h"
#include "board/falling/FallingManager.h"
#include "board/map/TiledMap.h"
#include "board/moves/FinishStateTable.h"
#include "board/moves/FSM.h"
#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/level/BoardLetters.h"
#include "config/level/LevelSource.h"
#include "config/TableFormat.h"
#include "core/TimerManager.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "level/LevelLoader.h"
#include "level/RecordLevelData.h"
#include "support/Pictures.h"

namespace tests {
namespace {

using namespace board;

constexpr int kLongestMove = 6000;  // steps

void OnStep() {
  level::LevelManager::OnFixedUpdate();
  core::TimerManager::Instance().OnFixedUpdate();
}

}  // namespace

std::string PlainLevel(std::string_view board) {
  return engine::Format("moves 9\ntarget red 99\ncolors red green blue yellow\nboard\n{}", board);
}

// They lie elsewhere once one was loaded anew.
static std::array<const void*, 3> RowsOfBoardTables() {
  using namespace config::GameTable;
  // The addresses of the rows serve as a mark of who loaded last. IconTable isn't among them, so a
  // change to that one alone goes unnoticed.
  return {BlockTableAsset.Rows().data(), EffectTableAsset.Rows().data(),
          FinishStatePriorityTableAsset.Rows().data()};
}

void LoadBoardTables() {
  static std::array<const void*, 3> loaded{};
  // Nothing is loaded at first, hence the look at the first entry. Later, one moved table is
  // enough to have all four loaded again.
  if (loaded[0] && loaded == RowsOfBoardTables()) return;
  for (const char* name : {"BlockTable", "EffectTable", "FinishStatePriorityTable", "IconTable"}) {
    const config::TableConfig& table = *config::GameTable::FindTable(name);
    const std::string path = engine::Format("tables/{}.json", name);
    // Reading and encoding happen once per process; after that the kept bytes are loaded. A file
    // changed meanwhile isn't seen.
    static std::map<std::string, std::string> encoded;
    std::string& bytes = encoded[path];
    if (bytes.empty()) bytes = config::EncodeContent(path, ReadContent(path)).bytes;
    table.load(table.table, bytes);
  }
  // Noted after the loading, as that is what moves the rows.
  loaded = RowsOfBoardTables();
}

// Padded to six digits: level 40 is levels/000040.txt.
static std::string PathOfLevel(int number) { return engine::Format("levels/{:06}.txt", number); }

bool HasLevel(int number) {
  return std::filesystem::exists(SourceFolder() / "content" / PathOfLevel(number));
}

config::LevelScriptableData ReadLevel(int number) {
  const std::string path = PathOfLevel(number);
  return config::ParseLevel(ReadContent(path), path);
}

bool IsDrawnByHand(int number) { return !ReadContent(PathOfLevel(number)).starts_with("// From "); }

// A name that doesn't begin with a number gives 0 and is tried, as long as the path has no level
// 0. Of the path's levels, 40 is always taken, 37 only if drawn by hand. HasLevel comes first, so
// that the text is read only of a file that exists.
static bool IsToBeTried(const std::string& name) {
  const int number = std::atoi(name.c_str());
  return !HasLevel(number) || number % 10 == 0 || IsDrawnByHand(number);
}

std::map<std::string, config::LevelScriptableData> AllLevels() {
  std::map<std::string, config::LevelScriptableData> levels;
  // The iterator doesn't go into subfolders, so the trials are named on their own.
  for (const char* folder : {"levels", "levels/trials"}) {
    for (const auto& file : std::filesystem::directory_iterator(SourceFolder() / "content" / folder)) {
      if (file.path().extension() != ".txt" || !IsToBeTried(file.path().stem())) continue;
      const std::string path = std::string(folder) + "/" + file.path().filename().string();
      // The map sorts by path, so the order doesn't depend on how the disk lists its files.
      levels.emplace(path, config::ParseLevel(ReadContent(path), path));
    }
  }
  return levels;
}

BoardGame::BoardGame(std::string_view source, int seed, PlayOptions options) : m_options(options) {
  Begin(config::ParseLevel(source), seed);
}
BoardGame::BoardGame(config::LevelScriptableData data, int seed, PlayOptions options) : m_options(options) {
  Begin(std::move(data), seed);
}

void BoardGame::Begin(config::LevelScriptableData data, int seed) {
  engine::Loop::Reset();
  LoadBoardTables();
  BlockerManager::Instance().SetReuse(m_options.reuse);
  // From here on a step of the loop moves the level and its timers. Without it Rest would wait in
  // vain for the board.
  engine::Loop::StepTicks().Add(engine::Handler<>{nullptr, [](void*) { OnStep(); }});
  if (m_options.isShown) Level().ShowIn(engine::Node::Create("Level"), nullptr);
  Level().SetLevel(level::MakeLevel(std::move(data)));
  if (!Level().PrepareGame(seed)) throw std::runtime_error("the level can't be played");
  Level().PlayGame();
  // What falls or bursts at the start is over before the test makes its first move.
  Rest();
}

BoardGame::~BoardGame() {
  // Back to the default of PlayOptions, as the manager outlives this game.
  BlockerManager::Instance().SetReuse(BlockerManager::Reuse::AfterRest);
  Level().OnQuit(false);
  Level().SetStage(nullptr);
  Level().ShowIn(nullptr, nullptr);
  engine::Loop::Reset();
}

void BoardGame::Swipe(int row, int col, Direction way) {
  // Cells are given as in the picture: if the board begins at row 2 and column 1, the picture's
  // (0, 0) is the board's (2, 1).
  Level().OnBeginDrag(row + Map().BoardTopRow(), col + Map().BoardLeftCol(), way);
  Rest();
}
void BoardGame::Tap(int row, int col) {
  Level().OnDoubleClick(row + Map().BoardTopRow(), col + Map().BoardLeftCol());
  Rest();
}
void BoardGame::Step(int count) { engine::Loop::RunSteps(count, nullptr, nullptr, m_options.stepsEach); }

bool BoardGame::Rest() {
  // One step first: right after a swipe the board may still look at rest, and the wait would end
  // before the move has begun.
  Step();
  // These must hold in the same step. A level that is over counts as resting whatever its state.
  auto rests = [&] {
    return FSM::Instance().IsFinished() && FallingManager::Instance().IsStopFalling() &&
           !Level().IsShuffing && !Level().InMapChanging &&
           Level().GameState() != LevelPlayState::enBoostBorn &&
           (Level().State == CurLevelState::None || Level().IsOver());
  };
  // Gives up after kLongestMove steps and returns false. Swipe, Tap and Begin drop that answer, so
  // a test that cares calls Rest itself.
  return engine::Loop::RunUntil(rests, kLongestMove, m_options.stepsEach);
}

// Only writes the record down; the level goes on standing until GoOn replaces it.
std::string BoardGame::Leave() { return engine::ToJson(Level().Record()).Dump(); }

void BoardGame::GoOn(const std::string& record) {
  level::RecordLevelData read;
  engine::FromJson(engine::Json::Parse(record), read);
  // A failed ASSERT leaves just this function: the test itself runs on, with the level not
  // started.
  ASSERT_TRUE(Level().PrepareGame(read));
  Level().PlayGame();
  Rest();
}

// The level must have this target, as what is found is used at once.
int BoardGame::Missing(int target) { return Map().GetFistTargetDataById(target)->needCollect; }

int BoardGame::Count(bool (*is)(int id)) {
  int count = 0;
  for (const board::Blocker* blocker : Map().AllBlockers()) count += is(blocker->Id());
  return count;
}
int BoardGame::Count(int id) {
  int count = 0;
  for (const board::Blocker* blocker : Map().AllBlockers()) count += blocker->Id() == id;
  return count;
}

std::string BoardGame::Picture() {
  std::string picture;
  for (int row = 0; row <= Map().BoardBottomRow() - Map().BoardTopRow(); ++row) {
    for (int col = 0; col <= Map().BoardRightCol() - Map().BoardLeftCol(); ++col) {
      const Tiled& tiled = At(row, col);
      std::string cell = tiled.IsValidTiled() ? "" : "-";
      if (tiled.CanMoveBlocker) cell += config::DrawBlock(tiled.CanMoveBlocker->Id());
      // A copy, so that sorting for the picture doesn't reorder the board's own list.
      std::vector<Blocker*> others = tiled.BlockerList;
      // From the lowest layer up; those of one layer keep the order they have in the cell.
      std::stable_sort(others.begin(), others.end(),
                       [](const Blocker* a, const Blocker* b) { return a->Layer() < b->Layer(); });
      for (const Blocker* blocker : others) cell += config::DrawBlock(blocker->Id());
      if (cell.empty()) cell = ".";
      picture += (col == 0 ? "" : " ") + cell;
    }
    picture += "\n";
  }
  return picture;
}

// Cells are parted by spaces, and only the first letter of each counts, so what lies on a piece
// can't be given. Letters must be known ones. No step is run here: what the new pieces set off
// comes with the next Step or Rest.
void BoardGame::Refill(std::string_view picture) {
  std::istringstream rows{std::string(picture)};
  std::string line, letter;
  for (int row = 0; std::getline(rows, line);) {
    std::istringstream cells(line);
    int col = 0;
    for (; cells >> letter; ++col) {
      if (letter == "." || letter == "-") continue;
      const int id = config::FindBlockByLetter(letter[0])->id;
      At(row, col).UpdateToSpecial(
          id, {.playRebound = false, .needTarget = false, .isShowDes = false, .needFalling = false});
    }
    // A blank line is no row, so a raw string may begin with a line break.
    if (col > 0) ++row;
  }
}

// Meant for a board at rest: during a move, falling pieces and marked cells are reported as well.
// Each finding is a line with the cell's row and column on the board, not those of the picture.
std::string BoardGame::Faults() {
  std::string faults;
  auto report = [&](const Tiled& tiled, std::string_view what) {
    faults += engine::Format("({}, {}): {}\n", tiled.Row(), tiled.Col(), what);
  };
  if (FallingManager::Instance().DelayCount() != 0) faults += "something still holds the board\n";
  // Where each blocker was met first, to notice one that turns up in a second cell.
  std::map<const Blocker*, const Tiled*> seen;
  for (const auto& tiled : Map().TiledArray()) {
    if (tiled->Marked()) report(*tiled, "the cell is marked");
    if (Level().IsSelected(*tiled)) report(*tiled, "the cell is still taken by an effect");
    if (tiled->GetSpecialID() > 0) report(*tiled, "a special piece is still to be born");
    const Tiled* above = tiled->GetPrevTiled();
    // The cell could take a piece and the one above has a piece that may come down, so falling has
    // stopped too early.
    if (tiled->CanArrive(nullptr) && above && above->CanMoveBlocker &&
        tiled->CheckCanArriveFromLineTiled(above, true)) {
      report(*tiled, "nothing falls into the empty cell");
    }
    std::vector<const Blocker*> blockers(tiled->BlockerList.begin(), tiled->BlockerList.end());
    if (tiled->CanMoveBlocker) blockers.push_back(tiled->CanMoveBlocker);
    for (const Blocker* blocker : blockers) {
      if (blocker->IsDestroy()) report(*tiled, "its blocker is destroyed");
      if (blocker->MarkMatch()) report(*tiled, "its blocker is still hit");
      if (blocker->CrushState) report(*tiled, "its blocker is still crushed");
      if (blocker->Marked) report(*tiled, "its blocker is still reserved");
      if (blocker->Falling || blocker->IsSwitching()) report(*tiled, "its blocker is still on its way");
      // Those that cover several cells are rightly met more than once, so the checks below, which
      // expect one cell for each, don't fit them.
      if (blocker->IsMultiTiledCom() || blocker->IsMovableMultiTiledBlk()) continue;
      // A blocker whose table gives it no hit points has none left from the start and isn't meant
      // here.
      const bool isSpent = blocker->CurHP < 1 && blocker->TableData().data.HP > 0;
      if (isSpent && blocker->CheckSquareTarget() && Level().IsReady())
        report(*tiled, "its blocker stands, though no hit is left");
      if (blocker->SelfTiled != tiled.get()) report(*tiled, "its blocker believes to be elsewhere");
      if (!seen.emplace(blocker, tiled.get()).second) report(*tiled, "its blocker lies on two cells");
    }
  }
  return faults;
}

}  // namespace tests
