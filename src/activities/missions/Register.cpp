#include "activities/missions/MissionConfigTable.h"
#include "activities/missions/MissionSystem.h"
#include "config/TableFormat.h"
#include "core/Answers.h"
#include "core/names/CommonSourceAlias.h"
#include "core/Registration.h"
#include "level/replay/ReplayWriter.h"
#include "player/PlayerServices.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("MissionConfigTable", config::GameTable::MissionConfigTableAsset);
});

namespace {

struct ForPlayer : player::PlayerCounts {
  // The coins of the level with which a mission event has opened don't count for it.
  void OnCoinsGained(int count, std::string_view source, player::GainFrom) override {
    const auto* missions = MissionSystem::GetActiveMissionSystem();
    const bool isOfLevel = source == core::CommonSourceAlias::LevelCoin;
    level::ReplayWriter::Instance().AddCoin(count);
    if (!isOfLevel || (missions && !missions->IsJustCurLevelOpen()))
      MissionType::AddValue(MissionType::GetCoin, count);
  }
  void OnCoinsSpent(int count, std::string_view) override {
    level::ReplayWriter::Instance().AddCoin(-count);
    MissionType::AddValue(MissionType::CostCoin, count);
  }
  void OnBuildFinished() override { MissionType::AddValue(MissionType::FinishBuildArea, 1); }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForPlayer>(); });

}  // namespace activities
