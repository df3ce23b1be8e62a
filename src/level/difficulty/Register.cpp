/*
 * Ties the difficulty code to the rest of the program through three objects whose constructors do
 * the registering. Being const at namespace level, they can't be named from other files. ForLevels
 * and the report family only pass questions on to LevelDifficultyTopicManager.
 */
#include "config/TableFormat.h"
#include "core/Answers.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/difficulty/LevelProgressCurveTable.h"
#include "level/windows/ReportRows.h"

namespace level {
namespace {

struct ForLevels : LevelPlans {
  std::optional<LevelPlan> Make(const config::LevelScriptable& level) override {
    return LevelDifficultyTopicManager::Instance().OnStartLevel(level);
  }
  std::vector<float> Curve(const LevelPlan& plan, int realLevel) override {
    return LevelDifficultyTopicManager::Instance().TryGetLevelCompletness(plan, realLevel);
  }
};

// A strategy is loaded by its name; here tools/pack finds how it is written.
struct StrategyFile {
  void Load(std::string_view text) { config = LevelDifficultyConfig::Decode(text); }
  // Packing and loading share one struct, so a field that FromJson doesn't read is lost before
  // Load could see it.
  static std::string Encode(const engine::Json& source) {
    LevelDifficultyConfig config;
    engine::FromJson(source, config);
    return LevelDifficultyConfig::Encode(config);
  }
  LevelDifficultyConfig config;
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForLevels>(); });

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  // Static, so that it lives on when this function has returned.
  static StrategyFile strategy;
  tables.AddOnDemand("default_strategy", strategy);
  tables.AddOnDemand("LevelProgressCurveTable", LevelProgressCurveTableAsset);
});

const core::Registration<ReportRows> s_reports([](ReportRows& rows) {
  rows.AddFamily(
      [](std::string_view parameter) { return LevelDifficultyTopicManager::Instance().Value(parameter); });
});

}  // namespace level
