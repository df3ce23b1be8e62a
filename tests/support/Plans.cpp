/*
 * Builds level plans in two ways. PlanFor puts one together directly from the level's data, an
 * offset of moves and a strategy. PlanOfTry sets up the player's record and lets the game's own
 * difficulty code decide, once for each try up to the wanted one. Both take the progress curve
 * from the content, by the number of moves that the plan ends up with.
 */
#include "support/Plans.h"

#include "config/ContentSource.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Content.h"
#include "engine/files/Files.h"
#include "level/difficulty/DynamicUserCapabilityUserGroupData.h"
#include "level/difficulty/LevelDifficultyTopicManager.h"
#include "level/difficulty/LevelProgressCurveTable.h"
#include "level/guides/NewbieGuideTable.h"
#include "level/LevelLoader.h"
#include "player/User.h"
#include "support/Content.h"
#include "support/Topics.h"

namespace tests {

using level::LevelPlan;

// Empty, when the level has none for so many moves.
static std::vector<float> CurveOf(int number, int moves) {
  static std::map<int, level::LevelProgressCurveTable> tables;  // by the hundred
  // Level 214 belongs to LevelProgressCurveTable2.json, which is read at the first question about
  // levels 200 to 299 and then kept.
  const auto [table, isNew] = tables.try_emplace(number / 100);
  if (isNew) {
    const std::string path = engine::Format("levels/LevelProgressCurveTable{}.json", number / 100);
    table->second.Load(level::LevelProgressCurveTable::Encode(engine::Json::Parse(ReadContent(path))));
  }
  const auto* curves = table->second.Lookup(number);
  // Without curves for the level this is a mere placeholder; the next line tests `curves` first
  // and so doesn't compare it.
  const auto curve = curves ? curves->find(moves) : decltype(curves->end())();
  return curves && curve != curves->end() ? curve->second : std::vector<float>();
}

LevelPlan PlanFor(int number, const config::LevelScriptableData& data, int offset,
                  const std::string& strategy) {
  // Kept by path for the whole process: a strategy file that changes after its first use isn't
  // read again.
  static std::map<std::string, level::LevelDifficultyConfig> strategies;
  const auto [config, isNew] = strategies.try_emplace(strategy);
  if (isNew) {
    const std::string text = strategy.empty() ? ReadContent("tables/default_strategy.json")
                                              : engine::Files::Read(strategy).value();
    engine::FromJson(engine::Json::Parse(text), config->second);
  }
  LevelPlan plan;
  plan.BaseStep = data.limit;
  plan.OffsetStep = offset;
  // A list of colours outweighs the plain number: with four in the list it is 4, whatever
  // colorLimit says.
  plan.ColorCount = data.ColorLimitList.empty() ? data.colorLimit : int(data.ColorLimitList.size());
  // The curve is that of the moves really given: a limit of 30 with an offset of -5 asks for the
  // one for 25 moves.
  plan.Completness = CurveOf(number, data.limit + offset);
  plan.Strategy = config->second;
  return plan;
}

std::optional<LevelPlan> PlanOfTry(int number, const config::LevelScriptableData& data,
                                   level::PlayerSkill skill, int losses) {
  static const bool isReady = [] {
    const std::string path = "tables/default_strategy.json";
    engine::Content::AddBuiltIn("tables/default_strategy",
                                config::EncodeContent(path, ReadContent(path)).bytes);
    return true;
  }();
  static_cast<void>(isReady);
  const Topics topics(ReadContent("settings/RemoteTopics.json"));
  // The table is replaced at each call, so that it holds a lesson for this level at most and none
  // from an earlier call.
  engine::Json::Array lessons;
  if (data.Lesson) lessons.push_back(engine::Json::Object{{"level", number}, {"step", 1}});
  config::GameTable::NewbieGuideTableAsset.Load(level::NewbieGuideTable::Encode(lessons));
  player::User& user = player::User::Instance();
  user.MaxLevel = number;
  user.IngameBaseStepOffset = 0;
  user.PreBoostOtherPlanUseCount = 0;
  // In the order of PlayerSkill, whose value is the index here.
  constexpr const char* kGroups[] = {"weak", "medium", "strong"};
  auto& group = level::DynamicUserCapabilityUserGroupData::Instance();
  group.current_ability_group = std::string(kGroups[size_t(skill)]);
  group.rule_version = 1;
  std::optional<LevelPlan> plan;
  // Two losses mean three starts, with 0, 1 and 2 losses on record; the plan of the last one
  // counts. The offsets are therefore set to zero before the loop and not within it.
  for (int lost = 0; lost <= losses; ++lost) {  // moves that a try gives or takes stay for the next one
    user.MaxLevelFailCount() = user.LevelAttemptTime = lost;
    plan = level::LevelDifficultyTopicManager::Instance().OnStartLevel(level::MakeLevel(data, number));
  }
  if (plan) plan->Completness = CurveOf(number, plan->ExceptStep());
  return plan;
}

}  // namespace tests
