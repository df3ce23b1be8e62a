#include "config/GlobalConfig.h"

#include "assets/AssetManager.h"
#include "config/ConvertorTool.h"
#include "config/TableFormat.h"
#include "config/tables/AppConstConfigTable.h"

namespace config {

GlobalConfig& GlobalConfig::Instance() {
  static GlobalConfig instance;
  return instance;
}

void GlobalConfig::Init() {
  auto bytes = assets::AssetManager::LoadTable("appconstconfig");
  if (!bytes) return;
  AppConstConfigTable table;
  LoadTable(table, *bytes);
  m_dataMap.clear();
  for (const auto& row : table.Rows()) m_dataMap[row.configKey] = row.configValue;
}

const std::string& GlobalConfig::Find(std::string_view key, bool hasVariants) const {
  static const std::string kNone;
  std::string full(key);
  if (hasVariants) full += IsDebugServer ? "_debug" : "_release";
  auto at = m_dataMap.find(full);
  return at == m_dataMap.end() ? kNone : at->second;
}

int GlobalConfig::GAME_SERVER_APP_ID() const {
  constexpr int kUsual = 1;
  try {
    auto numbers = ConvertorTool::StringToArray_Int(Find("GAME_SERVER_APP_ID", false), ',');
    return numbers.size() == 1 ? numbers[0] : kUsual;
  } catch (const DataError&) {
    return kUsual;
  }
}

}  // namespace config
