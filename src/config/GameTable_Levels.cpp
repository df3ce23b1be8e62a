// The tables that travel with the levels.
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "config/level/LevelFileMgr.h"
#include "config/SerializedText.h"
#include "config/TableFormat.h"
#include "engine/base/Format.h"

namespace config::GameTable {
namespace {

// No level from 0 up has the index -1, so kNoCurve always leads to a load.
constexpr int kNoCurve = -1, kFirstOptionalCurve = 10001;
constexpr std::string_view kPredictionTable = "LevelPredictionTable";
constexpr std::string_view kDefaultGuides = "NewbieGuideTable",
                           kTestGuides = "enTopNTestLevelNewbieGuideTable";

int s_curProgressCurveIdx = kNoCurve;
// A view, so it may only be set to the constants above, never to a passing string.
std::string_view s_guides;  // those of which levels are loaded; empty: none, or newer ones have come

// For tables whose file has the same name as the table; the others below pass the two separately.
bool LoadFromLevels(std::string_view name) {
  const TableConfig* table = FindTable(name);
  return table && LoadConfigSync(name, ContentPackage::Level, *table);
}

}  // namespace

void LoadLevelConfigTable() { LoadFromLevels("LevelConfigTable"); }
bool LoadCMSConfigTable() { return LoadFromLevels("SingleLevelTestTable"); }
void LoadLevelColorTable() {
  LoadFromLevels("LevelColorTable_enDefaultLevel");
  LoadFromLevels("LevelColorTable_enInfiniteLevel");
}

std::string LoadLevelVersionConfig() {
  auto bytes = assets::AssetManager::LoadLevel("levelversionconfig");
  return bytes ? ReadSerializedText(*bytes) : std::string();
}

int GetFuuuCurveIdx(int levelId) {
  constexpr int kLevelsPerCurve = 100;
  auto& names = LevelFileMgr::Instance();
  // A test level borrows the curve of another number, which has to be swapped in before the
  // division.
  if (names.IsCMSTestLevel(levelId)) levelId = names.GetCMSProgressCurveFileId(levelId);
  // Levels 0 to 99 give 0, and level 250 gives 2.
  return levelId / kLevelsPerCurve;
}

engine::Task<> AsyncLoadLevelFuuuCurveTable(int levelId) {
  int index = GetFuuuCurveIdx(levelId);
  const TableConfig* table = FindTable("LevelProgressCurveTable");
  if (index == s_curProgressCurveIdx || !table) co_return;
  // All curve files fill the same table, so it is found without the number: level 250 reads
  // "LevelProgressCurveTable2".
  std::string name = engine::Format("LevelProgressCurveTable{}", index);
  // Files from this index on may be absent, which is for levels from 1000100 up. Then the curve
  // loaded before stays.
  if (index >= kFirstOptionalCurve && !assets::AssetManager::IsValidAsset_Level(name)) co_return;
  // Noted only after a success, so a failed load is tried again at the next call.
  if (co_await LoadConfigAsync(name, ContentPackage::Level, *table)) s_curProgressCurveIdx = index;
}

engine::Task<> AsyncLoadLevelPredictionTable() {
  if (!assets::AssetManager::IsValidAsset_Level(kPredictionTable)) co_return;
  co_await LoadConfigAsync(std::string(kPredictionTable), ContentPackage::Level,
                           *FindTable(kPredictionTable));
}

// Only forgets the index; the rows stay until AsyncLoadLevelFuuuCurveTable runs again.
void AsyncReloadLevelFuuuTable() { s_curProgressCurveIdx = kNoCurve; }

void ReloadGuideTables() { s_guides = {}; }

void CheckLoadGuideTable(LevelGroupType group) {
  bool isTest = group == LevelGroupType::enTopNTestLevel;
  // For other groups the guides stay as they are.
  if (!isTest && group != LevelGroupType::enDefaultLevel && group != LevelGroupType::enCMSTestLevel) return;
  std::string_view name = isTest ? kTestGuides : kDefaultGuides;
  // Both files fill the one NewbieGuideTable, so loading one takes the place of the other. The
  // name is kept only on success, and a failure is retried at the next call.
  if (s_guides != name && LoadConfigSync(name, ContentPackage::Level, *FindTable(kDefaultGuides)))
    s_guides = name;
}

}  // namespace config::GameTable
