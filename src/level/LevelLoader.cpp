/*
 * Chooses the file for a level, reads it and makes a playable LevelScriptable of it. LoadLevel
 * asks FileNumber which version this player gets, and LoadNumber and LoadFile read it. Files,
 * trials, the obstacle sheet and levels from memory all end in MakeLevel, which hands the first
 * board's rules to the later ones and sets up the targets. A level is written to the caller's
 * variable only after its data was read without an error.
 */
#include "level/LevelLoader.h"

#include <algorithm>
#include <cstdlib>

#include "analytics/Report.h"
#include "assets/AssetManager.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "config/BinaryHelper.h"
#include "config/level/LevelFileMgr.h"
#include "config/RemoteConfig.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/LevelTargets.h"
#include "level/ObstacleSheet.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace level {

using config::LevelScriptableData;

namespace {

// Of a later version of the game: what serves the levels has mistaken the player's.
void ReportNewerVersion(std::string_view file, int openLevel) {
  const int version = config::BinaryHelper(file).ReadInt();
  if (version <= LevelScriptableData::VERSION) return;
  analytics::Report("Level_File_Version_Error",
                    {{"current_version", std::to_string(version)},
                     {"max_version", std::to_string(LevelScriptableData::VERSION)},
                     {"game_current_level", std::to_string(openLevel)}});
}

bool LoadFile(const std::string& name, int openLevel, config::LevelScriptable& out) {
  const auto bytes = assets::AssetManager::LoadLevel(name);
  if (!bytes) {
    core::DebugView::Assert(engine::Format("there is no file {} for level {}", name, openLevel));
    return false;
  }
  LevelScriptableData data{.tiledData = {}};  // they come with the file
  try {
    data.Read(*bytes);
  } catch (const config::DataError& e) {
    core::DebugView::Assert(engine::Format("level {}: {}", openLevel, e.what()));
    // The same bytes have just failed to be read and may fail here too.
    engine::Guarded("version of a level", [&] { ReportNewerVersion(*bytes, openLevel); });
    return false;
  }
  data.ByteCount = int(bytes->size());
  out = MakeLevel(std::move(data), openLevel);
  out.LevelFileName = name;
  return true;
}

bool LoadNumber(int number, int openLevel, config::LevelScriptable& out) {
  if (!LoadFile(config::LevelFileMgr::Instance().GetLevelFileName(number), openLevel, out)) return false;
  // MakeLevel has put the player's number here, but the file's may be another.
  out.RealLevelId = number;
  return true;
}

// Some players get another version of a level, to try it out.
int FileNumber(int openLevel) {
  if (IsInfiniteLevelNumber(openLevel)) return openLevel - INFINITE_LEVEL_OFFSET;
  const player::User& user = player::User::Instance();
  // A packet goes before the remote test, and a level beyond the test's last one keeps its own
  // number.
  const int packet = user.GetPacketIdByLevelId(openLevel);
  if (packet > 0) return config::LevelFileMgr::Instance().GetCMSSpecialLevelId(openLevel, packet);
  const auto* remote = config::RemoteConfig::Instance().Data();
  if (!remote || !remote->topnleveltestswitch() || remote->topnleveltestmaxlevel() < openLevel)
    return openLevel;
  return TopNLevelNumber(openLevel, remote->topnleveltestmaxlevel(), remote->topnleveltestgroupcount(),
                         user.UserSegment);
}

}  // namespace

int TopNLevelNumber(int openLevel, int maxLevel, int groupCount, int segment) {
  constexpr int kSegments = 10000;
  // With 3 groups each is 10000 / 3 + 1 = 3334 segments wide: 0 to 3333, 3334 to 6667, and the
  // rest. Without the 1 more, segment 9999 would land in a fourth group.
  const int group = segment / (kSegments / (groupCount < 1 ? 3 : groupCount) + 1);
  // Each group has a block of maxLevel numbers, so blocks don't overlap while openLevel is at most
  // maxLevel: level 5 of 100 in group 1 is 5 + 100 + 500000 = 500105.
  return openLevel + maxLevel * group + kFirstTopNLevel;
}

bool LoadLevel(int openLevel, config::LevelScriptable& out) {
  const int number = FileNumber(openLevel);
  // A version that can't be loaded gives way to the usual file, which isn't tried twice when both
  // numbers are the same.
  const bool isThere =
      LoadNumber(number, openLevel, out) || (number != openLevel && LoadNumber(openLevel, openLevel, out));
  const auto difficulty =
      IsInfiniteLevelNumber(openLevel) ? InfiniteLevelsManager::DifficultyOfNext() : std::nullopt;
  for (auto* board = &out.data; difficulty && board; board = board->NextLevelData.get())
    board->difficulty = *difficulty;
  return isThere;
}

bool LoadTrial(const std::string& name, config::LevelScriptable& out) {
  constexpr std::string_view kSheet = "obstacles";
  if (!name.starts_with(kSheet)) return LoadFile("trials/" + name, 1, out);
  // The bare word without a number reads as 0 and gives page 1.
  LevelScriptableData sheet = MakeObstacleSheet(std::max(1, std::atoi(name.c_str() + kSheet.size())));
  // A page without a valid cell counts as not found and leaves out untouched.
  const bool hasAny = std::any_of(sheet.tiledData.begin(), sheet.tiledData.end(),
                                  [](const config::LevelTiledData& cell) { return cell.IsValidTiled(); });
  if (hasAny) out = MakeLevel(std::move(sheet), 1);
  return hasAny;
}

config::LevelScriptable MakeLevel(LevelScriptableData data, int openLevel) {
  config::LevelScriptable level{.data = std::move(data)};
  for (auto* next = level.data.NextLevelData.get(); next; next = next->NextLevelData.get())
    next->TakeOverRules(level.data);
  level.OpenLevel = level.RealLevelId = openLevel;
  ResetTargets(level);
  return level;
}

void ResetTargets(config::LevelScriptable& level) {
  level.TargetDataList.clear();
  level.TotalTargetCountList.clear();
  // Both lists get one entry for each board in the boards' order, so one index fits both.
  // CountWanted is given the first board's data for the later boards too.
  for (int i = 0; const auto* board = board::MultiBoardLevelDataUtility::GetBoardData(level.data, i); ++i) {
    std::vector<config::TargetData>& targets = level.TargetDataList.emplace_back();
    for (const config::LevelTargetData& target : board->targetList)
      targets.push_back({&target, CountWanted(level.data, target)});
    level.TotalTargetCountList.push_back(board->TotalTargetCount);
  }
}

}  // namespace level
