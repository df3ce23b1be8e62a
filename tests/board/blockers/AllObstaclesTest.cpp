// Whatever has a row in the block table and can be hit, without a list: hit in every way until it is gone, it
// leaves a board at rest, counts for its target, and looks on change nothing.
#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/TiledMap.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

enum class Way { Directly, MatchBeside, Bomb };
constexpr int kMostHits = 40;

// What a kind must know of its level to stand there.
std::string DataFor(int id) {
  if (id == BlockerID::roman_column_id)
    return R"(data RomanColumnList {"Index": 20, "Direction": 4, "TotalCount": 3})";
  return "";
}

bool CanBeHit(const BlockScriptableData& row) {
  const bool isPiece = row.type() == BlockType::BaseBlock || row.type() == BlockType::SpecialBlock;
  const bool isBorder = row.layer() == BlockLayer::LeftBorder || row.layer() == BlockLayer::TopBorder;
  return !isPiece && !isBorder && !HasTrait(row.id(), KindTrait::NeverSelected) &&
         !HasTrait(row.id(), KindTrait::NeverDestroyed);
}

// The first stage of each kind: those that nothing else turns into.
std::vector<int> Ids() {
  LoadBoardTables();
  const auto& rows = config::GameTable::BlockTableAsset.Rows();
  std::vector<int> ids;
  for (const BlockTableData& row : rows) {
    const bool isLater =
        std::any_of(rows.begin(), rows.end(), [&](const auto& r) { return r.ParentId == row.ID; });
    if (!isLater && CanBeHit(*GetBlockData(row.ID))) ids.push_back(row.ID);
  }
  return ids;
}

std::string LevelWith(int id) {
  const BlockScriptableData& row = *GetBlockData(id);
  const bool isOverPiece = row.layer() != BlockLayer::Middle;
  std::string level = "moves 99\ncolors red green blue yellow purple\nboard\n";
  for (int i = 0; i < 49; ++i) {
    const std::string cell = isOverPiece ? "r{" : "{";
    level += (i == 16 ? cell + std::to_string(id) + "}" : ".") + std::string(i % 7 == 6 ? "\n" : " ");
  }
  const int target = CountedTargetId(RootBlockId(id));
  return "target " + std::to_string(target) + " 1\ntarget red 999\n" + DataFor(id) + "\n" + level;
}

// A cell where it can be hit; null once it is gone.
Tiled* Find(BoardGame& game, BlockerClassType kind, bool onlyFirst) {
  for (const auto& tiled : game.Map().TiledArray()) {
    std::vector<Blocker*> all = tiled->BlockerList;
    if (tiled->CanMoveBlocker) all.push_back(tiled->CanMoveBlocker);
    for (Blocker* blocker : all) {
      if (blocker->ClassType() == kind && (!onlyFirst || blocker == tiled->MatchBlocker()))
        return tiled.get();
    }
  }
  return nullptr;
}

void HitOnce(BoardGame& game, Tiled& tiled, int id, Way way) {
  const BlockScriptableData& row = *GetBlockData(id);
  if (way == Way::Directly && row.layer() == BlockLayer::Bottom) {
    Blocker* floor = tiled.BottomBlocker();
    floor->DecrHP();
    tiled.DestroyBlocker(floor->Id(), false, false);
  } else if (way == Way::Directly) {
    Hit(tiled);
  } else if (way == Way::MatchBeside) {
    const int color = tiled.MatchBlocker()->Color();
    CrushBeside(tiled, IsBaseBlock(color) ? color : int(BlockerID::baseredid));
  } else {
    Tiled* beside = tiled.GetNeighborLeft();
    beside->UpdateToSpecial(BlockerID::package,
                            {.playRebound = false, .needTarget = false, .isShowDes = false});
    game.Tap(beside->Row() - game.Map().BoardTopRow(), beside->Col() - game.Map().BoardLeftCol());
  }
  game.Rest();
}

std::string Play(int id, Way way, bool isShown) {
  BoardGame game(LevelWith(id), 7, {.isShown = isShown});
  const BlockerClassType kind = GetBlockData(id)->blockerType();
  const bool isFloor = GetBlockData(id)->layer() == BlockLayer::Bottom;
  int hits = 0;
  for (Tiled* tiled; (tiled = Find(game, kind, !isFloor)) && hits < kMostHits; ++hits)
    HitOnce(game, *tiled, id, way);
  EXPECT_GT(hits, 0) << "it never stood there\n" << game.Picture();
  EXPECT_LT(hits, kMostHits) << "it can't be removed\n" << game.Picture();
  EXPECT_EQ(game.Faults(), "") << game.Picture();
  const TargetData& target = game.Level().TargetDataList->front();
  EXPECT_EQ(target.needCollect, 0) << "it didn't count for " << target.lvldata->type;
  return game.Picture();
}

struct AllObstaclesTest : testing::TestWithParam<int> {};
TEST_P(AllObstaclesTest, GoAndLeaveTheBoardAtRest) {
  const int id = GetParam();
  const std::string unseen = Play(id, Way::Directly, false);
  EXPECT_EQ(Play(id, Way::Directly, true), unseen) << "a view changes the game";
  Play(id, Way::Bomb, false);
  if (GetBlockData(id)->layer() != BlockLayer::Bottom) Play(id, Way::MatchBeside, false);
}
INSTANTIATE_TEST_SUITE_P(Rows, AllObstaclesTest, testing::ValuesIn(Ids()),
                         [](const auto& info) { return "Block" + std::to_string(info.param); });

}  // namespace
}  // namespace tests
