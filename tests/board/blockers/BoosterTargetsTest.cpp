// Boosters cost coins: each one that is accepted does something, and where it couldn't it is refused.
#include "board/map/BoardRecord.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"
#include "engine/base/JsonFields.h"
#include "support/BoardGame.h"

namespace tests {
namespace {

using namespace board;
using Boost = FSBoostData::BoostCrushType;

struct BoosterTargetsTest : testing::TestWithParam<Boost> {};

// On all that stands in the trials, one after the other: so stages that are reached meanwhile are hit, too.
TEST_P(BoosterTargetsTest, NoneIsWasted) {
  int used = 0;
  for (const auto& [name, data] : AllLevels()) {
    if (name.find("trials") == name.npos) continue;
    BoardGame game(data, 1);
    const auto state = [&] {
      return game.Map().GetTargetDataStr() + engine::ToJson(RecordBoard(game.Map())).Dump();
    };
    for (const auto& tiled : game.Map().TiledArray()) {
      const Blocker* first = tiled->IsValidTiled() ? tiled->MatchBlocker() : nullptr;
      if (!first || first->IsBaseBlocker() || !tiled->CheckCanUseBoost()) continue;
      const std::string before = state(), picture = game.Picture();
      const int id = first->Id();
      ASSERT_TRUE(FSM::Instance().BoostStart({.crushType = GetParam(), .CurTiled = tiled.get()})) << name;
      game.Rest();
      if (game.Level().State != CurLevelState::None) break;
      EXPECT_TRUE(state() != before) << name << ", " << id << " at " << tiled->Row() << ", " << tiled->Col()
                                     << "\n"
                                     << picture;
      ++used;
    }
  }
  EXPECT_GT(used, 250);
}

INSTANTIATE_TEST_SUITE_P(Boosters, BoosterTargetsTest,
                         testing::Values(Boost::enHammerMallet, Boost::enCrossLine, Boost::enTNT),
                         [](const auto& info) {
                           return std::string(info.param == Boost::enHammerMallet ? "Hammer"
                                              : info.param == Boost::enCrossLine  ? "Cross"
                                                                                  : "Tnt");
                         });

}  // namespace
}  // namespace tests
