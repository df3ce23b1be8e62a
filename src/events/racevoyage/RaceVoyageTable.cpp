/*
 * Checks the configurations of each stage and returns one message for each broken rule, or an
 * empty list.
 */
#include "events/racevoyage/RaceVoyageTable.h"

#include "engine/base/Format.h"
#include "events/racevoyage/RaceVoyageData.h"

namespace events {

std::vector<std::string> FindRaceVoyageMistakes() {
  std::vector<std::string> mistakes;
  const auto expect = [&](bool isRight, int stage, const char* what) {
    if (!isRight) mistakes.push_back(engine::Format("voyage, stage {}: {}", stage, what));
  };
  // Poster_RaceVoyage asks for 2 by default. With a single configuration, Config() would clamp
  // that to the first.
  constexpr size_t kUsualConfig = 2;  // the one that is raced by when nobody says otherwise
  for (const RaceVoyageTableData& row : config::GameTable::RaceVoyageTableAsset.Rows()) {
    expect(row.ConfigList.size() >= kUsualConfig, row.StageID, "the second configuration is the usual one");
    for (const RaceVoyageConfigData& config : row.ConfigList) {
      expect(config.ConfigLevel > 0, row.StageID, "nobody can win without a line");
      expect(config.TimeL > 0 && config.TimeL <= config.TimeR, row.StageID,
             "a level takes TimeL to TimeR seconds");
      // DrawVoyage() would raise a shorter length to the goal: goal 5 and length 3 give 1 2 3 4 5,
      // a rival that never loses.
      expect(config.LevelL >= config.ConfigLevel && config.LevelL <= config.LevelR, row.StageID,
             "a rival needs at least as many levels as there are to the line");
    }
  }
  return mistakes;
}

}  // namespace events
