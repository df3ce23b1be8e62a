/*
 * Keeps the list of registered tables and fills them from packed files, and answers for texts by
 * number. The loaders all end in Fill, which turns an exception into a logged false. Texts need
 * LoadMultilanguageTable first: GetStr looks in the chosen language, then in English.
 */
#include "config/GameTable.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "config/TableFormat.h"
#include "config/TableOrder.h"
#include "config/tables/DictionaryTable.h"
#include "config/tables/LevelTables.h"
#include "core/DebugView.h"
#include "core/Registration.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"

namespace config::GameTable {
namespace {

using assets::AssetManager;

bool s_isReloadTable = false, s_isReloadFuuuTable = false;

TableList& Tables() {
  // Built at the first use and never freed, so pointers and references into the lists hold until
  // the program ends. Only the main list is sorted.
  static TableList& tables = *[] {
    auto* all = new TableList;
    core::Registration<TableList>::FillAll(*all);
    SortByLoadOrder(all->Main());
    return all;
  }();
  return tables;
}

std::optional<std::string_view> LoadBytes(std::string_view name, ContentPackage package) {
  return package == ContentPackage::Level ? AssetManager::LoadLevel(name) : AssetManager::LoadTable(name);
}

bool Fill(std::string_view name, const TableConfig& table, std::string_view bytes, std::string_view caller) {
  try {
    table.load(table.table, bytes);
    return true;
  } catch (const std::exception& e) {
    core::DebugView::Assert(engine::Format("[GameTable] {} {} failed{}", caller, name, e.what()));
    return false;
  }
}

}  // namespace

const std::vector<TableConfig>& LoadList() { return Tables().Main(); }

// The name must match exactly; callers with a numbered file cut the number off first.
const TableConfig* FindTable(std::string_view name) {
  for (auto* list : {&Tables().Main(), &Tables().OnDemand()}) {
    for (const TableConfig& table : *list) {
      if (table.AssetName == name) return &table;
    }
  }
  return nullptr;
}

bool LoadConfigSync(std::string_view name, ContentPackage package, const TableConfig& table) {
  auto bytes = LoadBytes(name, package);
  // Without a file Fill isn't called, so the table stays untouched.
  return bytes && Fill(name, table, *bytes, "LoadConfigAsync");
}

// Name and table are taken by value because the coroutine goes on a frame later, when the caller's
// own may be gone.
engine::Task<bool> LoadConfigAsync(std::string name, ContentPackage package, TableConfig table) {
  co_await engine::NextFrame();
  co_return LoadConfigSync(name, package, table);
}

engine::Task<bool> LoadConfigOnThreadPool(std::string name, ContentPackage package, TableConfig table) {
  auto bytes = LoadBytes(name, package);
  if (!bytes) co_return false;
  // The closure has its own name and table, but bytes is only a view: the memory behind it must
  // last until the pool is done.
  auto fill = [name, table, bytes] { return Fill(name, table, *bytes, "LoadConfigOnThreadPool"); };
  co_return co_await engine::OnPool(fill);
}

engine::Task<> AsyncLoadTable() {
  co_await engine::NextFrame();
  // All tables load in one frame, in list order. Results are ignored, so one failure doesn't stop
  // the rest.
  for (const TableConfig& table : LoadList()) LoadConfigSync(table.AssetName, ContentPackage::Main, table);
}

engine::Task<> AsyncReLoadTable() {
  // The flag is cleared before the load, so a request that arrives meanwhile is kept for the next
  // call.
  if (std::exchange(s_isReloadTable, false)) co_await AsyncLoadTable();
}

void ReloadAfterHotfix() {
  HotfixLevelTableCallBack();
  HotfixLevelFuuuTableCallBack();
}
void HotfixLevelTableCallBack() { s_isReloadTable = true; }
void HotfixLevelFuuuTableCallBack() { s_isReloadFuuuTable = true; }
bool IsReloadTable() { return s_isReloadTable; }
bool IsReloadFuuuTable() { return s_isReloadFuuuTable; }

// ---------------------------------------------------------------- texts

namespace {

// Loads the texts of a language that the map knows.
void LoadDictionary(std::string_view language, DictionaryTable& table) {
  if (const std::string* file = DictionaryMapTableAsset.LookUp(language)) {
    LoadConfigSync(*file, ContentPackage::Main, ConfigOf(*file, table));
  }
}

}  // namespace

void LoadMultilanguageTable(std::string_view language) {
  constexpr std::string_view kEnglish = "en", kMap = "DictionaryMapTable";
  // The map comes first, since LoadDictionary finds the file of a language in it.
  LoadConfigSync(kMap, ContentPackage::Main, ConfigOf(kMap, DictionaryMapTableAsset));
  // Emptied so that no text of the previous language remains. For English it stays empty, and
  // GetStr takes everything from the default table.
  DictionaryTableAsset = {};
  if (language != kEnglish) LoadDictionary(language, DictionaryTableAsset);
  LoadDictionary(kEnglish, DictionaryTableAsset_Default);
}

std::string GetStr(int id) {
  // A row with an empty text counts as missing and falls back to English.
  const DictionaryData* row = DictionaryTableAsset.Lookup(id);
  return row && !row->Str.empty() ? row->Str : GetDefaultLanguageStr(id);
}

std::string GetDefaultLanguageStr(int id) {
  const DictionaryData* row = DictionaryTableAsset_Default.Lookup(id);
  return row ? row->Str : std::string();
}

std::vector<std::string> GetRobotNameList(int requestCount) {
  std::vector<std::string> names;
  int count = DictionaryTableAsset_Default.LanNameCount();
  if (requestCount >= count) return names;
  for (int id : core::Utils::RandomRange(ROBOT_NAME_BEGIN_ID, ROBOT_NAME_BEGIN_ID + count, requestCount)) {
    // Names without a text are skipped, so the list can be shorter than requested. The count comes
    // from the English table, the names from the current language where it has them.
    if (std::string name = GetStr(id); !name.empty()) names.push_back(std::move(name));
  }
  return names;
}

std::string GetRobotName() {
  int count = DictionaryTableAsset_Default.LanNameCount();
  return GetStr(core::Utils::RandomRange(ROBOT_NAME_BEGIN_ID, ROBOT_NAME_BEGIN_ID + count));
}

}  // namespace config::GameTable
