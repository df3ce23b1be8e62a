// Whatever has a row in the block table and can be hit, without a list: hit in every way until it is gone, it
// leaves a board at rest, counts for its target, and looks on change nothing.
#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/blockers/core/MultiTiledBlocker.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "support/MotionFixture.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;

enum class Way { Directly, MatchBeside, Bomb };
constexpr int kMostHits = 40;

// What a kind must know of its level to stand there.
std::string DataFor(int id) {
  if (IsCreamMachine(id)) return "data CreamMachineTileds 20\ndata 40 CreamIdx 0";
  if (id == BlockerID::ice_machine_id) return "target 353 3";
  std::string lines;
  for (const char* list : {"RomanColumnList", "SawmillList", "BreadDogList"})
    lines += std::string("data ") + list + R"( {"Index": 20, "Direction": 4, "TotalCount": 3})" + "\n";
  return lines;
}

// Those that never leave, roll home on a path, lie under the ice or wait for water: their trial levels and
// tests of their own play them.
bool HasOtherEnd(int id) {
  return IsGreedyMonster(id) || IsMagician(id) || IsIceCreamBall(id) || IsIceCreamBucket(id) ||
         IsIceCreamPath(id) || IsGummyBear(id) || IsDuck(id) || IsDuckWater(id);
}

bool CanBeHit(const BlockScriptableData& row) {
  const bool isPiece = row.type() == BlockType::BaseBlock || row.type() == BlockType::SpecialBlock;
  const bool isBorder = row.layer() == BlockLayer::LeftBorder || row.layer() == BlockLayer::TopBorder;
  return !isPiece && !isBorder && !HasTrait(row.id(), KindTrait::NeverSelected) &&
         !HasTrait(row.id(), KindTrait::NeverDestroyed) && !HasOtherEnd(row.id()) && !IsGrapeJuice(row.id());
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

// The target that it is itself; 0 for those that only hold something to collect.
int TargetOf(int id) {
  for (const BlockTableData& row : config::GameTable::BlockTableAsset.Rows()) {
    if (HoldsTarget(id, row.ID))
      return GetBlockData(row.ID)->blockerType() == GetBlockData(id)->blockerType() ? row.ID : 0;
  }
  return IsSpent(id) ? 0 : CountedTargetId(RootBlockId(id));
}

std::string LevelWith(int id) {
  const BlockScriptableData& row = *GetBlockData(id);
  const bool isOverPiece = row.layer() != BlockLayer::Middle;
  std::string level = "moves 99\ncolors red green blue yellow purple\nboard\n";
  for (int i = 0; i < 49; ++i) {
    const std::string cell = isOverPiece ? "r{" : "{";
    level += (i == 16 ? cell + std::to_string(id) + "}" : ".") + std::string(i % 7 == 6 ? "\n" : " ");
  }
  const int target = TargetOf(id);
  return (target > 0 ? "target " + std::to_string(target) + " 1\n" : "") + "target red 999\n" + DataFor(id) +
         "\n" + level;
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

// A special piece that goes off there makes a move of it.
void SetOff(BoardGame& game, Tiled& tiled, int special) {
  tiled.UpdateToSpecial(special, {.playRebound = false, .needTarget = false, .isShowDes = false});
  game.Tap(tiled.Row() - game.Map().BoardTopRow(), tiled.Col() - game.Map().BoardLeftCol());
}

void HitOnce(BoardGame& game, Tiled& tiled, int id, Way way, int number) {
  const BlockScriptableData& row = *GetBlockData(id);
  if (way == Way::Directly && row.layer() == BlockLayer::Bottom) {
    Blocker* floor = tiled.BottomBlocker();
    floor->DecrHP();
    tiled.DestroyBlocker(floor->Id(), false, false);
  } else if (way == Way::Directly) {
    Hit(tiled);
  } else if (way == Way::MatchBeside) {
    const int color = tiled.MatchBlocker()->Color();
    CrushBeside(tiled, IsBaseBlock(color) ? color : BlockerID::baseredid + number % 5);  // some want each
  } else {
    SetOff(game, *tiled.GetNeighborLeft(), BlockerID::package);
  }
  // Some act once a move is over.
  if (way != Way::Bomb) SetOff(game, game.At(6, 6), BlockerID::horizontal);
  game.Rest();
}

// What stands there must be seen, whatever clips it has played.
std::string Unseen(BoardGame& game) {
  std::string unseen;
  for (const Blocker* blocker : game.Map().AllBlockers()) {
    const BlockerMono* looks = blocker->Mono();
    if (!looks || !looks->GetNode().IsActive()) continue;
    const engine::SpriteRenderer& picture = *looks->Icon;
    const float size = std::abs(picture.GetNode().WorldScale().x);
    if (picture.color.a < 0.1f || size < 0.1f) unseen += std::to_string(blocker->Id()) + " ";
  }
  return unseen;
}

// What somebody else has used before looks like a new one.
void ExpectNewViews(board::TiledMapMono& board) {
  constexpr int kMostUsed = 200;
  const auto looksOf = [](const BlockerMono& view) {
    const engine::SpriteRenderer& picture = *view.Icon;
    const engine::Node &root = view.GetNode(), &icon = picture.GetNode();
    return std::tuple(root.ChildCount(), root.AllComponents().size(), root.LocalRotation().z,
                      root.LocalScale().x, icon.ChildCount(), icon.LocalPosition().x, icon.LocalPosition().y,
                      icon.LocalRotation().z, icon.LocalScale().x, picture.color.r, picture.color.a,
                      bool(picture.flipX), bool(picture.flipY),
                      picture.drawMode == engine::SpriteDrawMode::Simple, root.IsActive() && icon.IsActive());
  };
  auto* fresh = engine::Node::Create("New")->Add<BlockerMono>();
  fresh->Reset();
  for (int i = 0; i < kMostUsed; ++i) EXPECT_EQ(looksOf(*board.TakeBlocker({})), looksOf(*fresh)) << i;
}

std::string Play(int id, Way way, bool isShown) {
  BoardGame game(LevelWith(id), 7, {.isShown = isShown});
  const BlockerClassType kind = GetBlockData(id)->blockerType();
  const bool isFloor = GetBlockData(id)->layer() == BlockLayer::Bottom;
  int hits = 0;
  for (Tiled* tiled; (tiled = Find(game, kind, !isFloor)) && hits < kMostHits; ++hits) {
    HitOnce(game, *tiled, id, way, hits);
    EXPECT_EQ(Unseen(game), "") << "after hit " << hits + 1;
  }
  EXPECT_GT(hits, 0) << "it never stood there\n" << game.Picture();
  EXPECT_LT(hits, kMostHits) << "it can't be removed\n" << game.Picture();
  EXPECT_EQ(game.Faults(), "") << game.Picture();
  const int target = TargetOf(id);
  EXPECT_FALSE(target > 0 && game.Map().IsTargetNeeded(target)) << "it didn't count for " << target;
  if (isShown) ExpectNewViews(*game.Map().Mono());
  return game.Picture();
}

struct AllObstaclesTest : MotionFixture, testing::WithParamInterface<int> {
  void SetUp() override {
    MotionFixture::SetUp();
    engine::Content::AddBuiltIn("presets/clips", ReadClipRules());
  }
};
TEST_P(AllObstaclesTest, GoAndLeaveTheBoardAtRest) {
  const int id = GetParam();
  const std::string unseen = Play(id, Way::Directly, false);
  EXPECT_EQ(Play(id, Way::Directly, true), unseen) << "a view changes the game";
  Play(id, Way::Bomb, false);
  const BlockScriptableData& row = *GetBlockData(id);
  if (row.layer() != BlockLayer::Bottom && row.HasAction(FirstActionType::PassiveMatch))
    Play(id, Way::MatchBeside, false);
}
INSTANTIATE_TEST_SUITE_P(Rows, AllObstaclesTest, testing::ValuesIn(Ids()),
                         [](const auto& info) { return "Block" + std::to_string(info.param); });

}  // namespace
}  // namespace tests
