#pragma once
// The configuration tables: each is a variable of this namespace, declared beside its row, and is filled by
// the passes below. A missing or faulty file is logged and leaves its table as it was (a table that was empty
// keeps the rows before the fault), and the pass goes on.
//
//   GameTable::AudiosTableAsset.Lookup(3)
//   GameTable::GetStr(10083)
#include <string>
#include <string_view>
#include <vector>

#include "config/level/LevelGroupType.h"
#include "engine/loop/Task.h"

namespace config {

struct TableConfig;
enum class ContentPackage { Main, Level };

namespace GameTable {

// --- the pass at start-up; nobody repeats it yet, as after a content patch ---
engine::Task<> AsyncLoadTable();
bool IsReloadTable();
bool IsReloadFuuuTable();

// --- one table ---
const std::vector<TableConfig>& LoadList();           // what the pass loads, in its order
const TableConfig* FindTable(std::string_view name);  // of any kind; null when no folder has it
// False when there is no such file or it is faulty.
bool LoadConfigSync(std::string_view name, ContentPackage package, const TableConfig& table);
engine::Task<bool> LoadConfigAsync(std::string name, ContentPackage package, TableConfig table);

// --- tables that travel with the levels ---
void LoadLevelConfigTable();
bool LoadCMSConfigTable();  // whether it was read
void LoadLevelColorTable();
// The version of the level files; empty when there is none. Throws DataError on anything but one text.
std::string LoadLevelVersionConfig();
int GetFuuuCurveIdx(int levelId);  // the file with the level's progress curve, one for a hundred levels
engine::Task<> AsyncLoadLevelFuuuCurveTable(int levelId);
engine::Task<> AsyncLoadLevelPredictionTable();
void AsyncReloadLevelFuuuTable();  // the next level start reads both again
void CheckLoadGuideTable(LevelGroupType group);
void ReloadGuideTables();  // when a guide is next asked for

// --- texts ---
// Reads the language's texts, and always the English ones, which stand in for what it lacks.
void LoadMultilanguageTable(std::string_view language);
std::string GetStr(int id);  // empty when there is no such text
std::string GetDefaultLanguageStr(int id);
std::vector<std::string> GetRobotNameList(int requestCount);  // different ones; none when there are too few
std::string GetRobotName();

// --- the game doesn't call these yet ---
engine::Task<> AsyncReLoadTable();  // only when a reload was asked for
void ReloadAfterHotfix();
void HotfixLevelTableCallBack();
void HotfixLevelFuuuTableCallBack();
// The table must not be read until this is done.
engine::Task<bool> LoadConfigOnThreadPool(std::string name, ContentPackage package, TableConfig table);

}  // namespace GameTable
}  // namespace config
