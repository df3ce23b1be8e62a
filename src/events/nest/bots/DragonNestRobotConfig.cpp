/*
 * Works out how strong a kind of simulated partner is, by joining the rows of a setting to the
 * table by ID. `Of` tries the remote text first and then the built-in one, and takes the first
 * that reads without a JsonError. If both fail, it leaves plain defaults: a difficulty of 1 and a
 * first count of 0.
 */
#include "events/nest/bots/DragonNestRobotConfig.h"

#include <algorithm>
#include <map>

#include "core/utils/Random.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Log.h"
#include "events/nest/DragonNestData.h"

namespace events {

namespace {

struct DragonNestRobotConfigData {  // of the remote setting
  int max_count = 0;                // nobody reads it
  float difficulty = 1;
  int first_count = 0;
  FIELDS(max_count, difficulty, first_count)
};

// Throws JsonError. One that isn't there leaves what would hold without a setting.
DragonNestRobotConfig Read(const std::string& text, DragonNestRobotType type) {
  DragonNestRobotConfig config;
  config::PosterBase::ReadText(text, "robot_config", [&](const engine::Json& json) {
    std::map<int, DragonNestRobotConfigData> rows;
    engine::FromJson(json, rows);
    for (const auto& [id, row] : rows) {
      const auto* table = config::GameTable::DragonNestRobotConfigTableAsset.Lookup(id);
      // One unknown ID spoils the whole text, and `Of` goes on to the next.
      if (!table) engine::FailField(json, "names a row that isn't there");
      // With two rows of one kind the higher ID wins, as the map goes through them in order.
      if (table->RobotType == int(type)) config = {row.difficulty, row.first_count, *table};
    }
  });
  return config;
}

}  // namespace

DragonNestRobotConfig DragonNestRobotConfig::Of(DragonNestRobotType type) {
  for (const std::string& setting :
       {DragonNestData::Instance().RobotConfig.Get(), std::string(Poster_DragonNest::DefaultRobotConfig)}) {
    try {
      return Read(setting, type);
    } catch (const engine::JsonError& e) {
      engine::LogWarning(e.what());
    }
  }
  return {};
}

float DragonNestRobotConfig::DrawDifficulty() const {
  const float range = TableData.DifficultyFloatRange;
  // The floor keeps the result above zero: 0.1 with a draw of -0.3 would be -0.2, and becomes
  // 0.01.
  return std::max(0.01f, Difficulty + core::Utils::RandomRange(-range, range));
}

const NewDragonNestRobotConfigTableData& NewDragonNestRobotConfigTable::Of(DragonNestRobotType type) const {
  static const NewDragonNestRobotConfigTableData kUsual;
  const auto row = std::ranges::find(Rows(), int(type), &NewDragonNestRobotConfigTableData::RobotType);
  return row == Rows().end() ? kUsual : *row;
}

}  // namespace events
