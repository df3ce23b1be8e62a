// Boosters cost coins: each one that is accepted does something, and where it couldn't it is refused.
#include "board/effects/targets/BestMatchFacade.h"
#include "board/map/BoardRecord.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "engine/base/JsonFields.h"
#include "support/Obstacles.h"

namespace tests {
namespace {

using namespace board;
using Boost = FSBoostData::BoostCrushType;

struct BoosterTargetsTest : testing::TestWithParam<Boost> {};

template <class F>
void InEachTrial(F play) {
  for (const auto& [name, data] : AllLevels()) {
    if (name.find("trials") == name.npos) continue;
    SCOPED_TRACE(name);
    BoardGame game(data, 1);
    play(game);
  }
}

std::string StateOf(BoardGame& game) {
  return game.Map().GetTargetDataStr() + engine::ToJson(RecordBoard(game.Map())).Dump();
}

// On all that stands in the trials, one after the other: so stages that are reached meanwhile are hit, too.
TEST_P(BoosterTargetsTest, NoneIsWasted) {
  int used = 0;
  InEachTrial([&](BoardGame& game) {
    for (const auto& tiled : game.Map().TiledArray()) {
      const Blocker* first = tiled->IsValidTiled() ? tiled->MatchBlocker() : nullptr;
      if (!first || first->IsBaseBlocker() || !tiled->CheckCanUseBoost()) continue;
      const std::string before = StateOf(game), picture = game.Picture();
      const int id = first->Id();
      ASSERT_TRUE(FSM::Instance().BoostStart({.crushType = GetParam(), .CurTiled = tiled.get()}));
      game.Rest();
      if (game.Level().State != CurLevelState::None) break;
      EXPECT_TRUE(StateOf(game) != before) << id << " at " << tiled->Row() << ", " << tiled->Col() << "\n"
                                           << picture;
      ++used;
    }
  });
  EXPECT_GT(used, 250);
}

INSTANTIATE_TEST_SUITE_P(Boosters, BoosterTargetsTest,
                         testing::Values(Boost::enHammerMallet, Boost::enCrossLine, Boost::enTNT),
                         [](const auto& info) {
                           return std::string(info.param == Boost::enHammerMallet ? "Hammer"
                                              : info.param == Boost::enCrossLine  ? "Cross"
                                                                                  : "Tnt");
                         });

// Square pieces choose for themselves. In the place of a plain piece may fall another like it, and balls roll as
// the move ends.
TEST(SquareTargetsTest, NoneIsWasted) {
  int flown = 0;
  InEachTrial([&](BoardGame& game) {
    for (int i = 0; i < 30 && game.Level().State == CurLevelState::None; ++i) {
      std::vector<SquareTarget> found = BestMatchFacade::GetBestTileds(1);
      if (found.empty()) break;
      Tiled& tiled = *found.front().tiled;
      found.front().Release();
      const std::string before = StateOf(game), picture = game.Picture();
      const int id = tiled.MatchBlocker()->Id();
      const bool changesLater = tiled.MatchBlocker()->IsBaseBlocker() || IsIceCreamBall(id);
      Hit(tiled);
      game.Rest();
      ASSERT_TRUE(changesLater || StateOf(game) != before)
          << id << " at " << tiled.Row() << ", " << tiled.Col() << "\n"
          << picture;
      ++flown;
    }
  });
  EXPECT_GT(flown, 1000);
}

}  // namespace
}  // namespace tests
