/*
 * Holds service constants as a map from key to text. Init fills it and resolves placeholders on
 * the way, so UseServer must set the address before it calls Init again. Each Value looks its text
 * up through Find when read.
 */
#include "config/GlobalConfig.h"

#include <cstring>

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
  // Cleared only once the new table is read, so a DataError leaves the old values. References from
  // Find end here.
  m_dataMap.clear();
  for (const auto& row : table.Rows()) m_dataMap[row.configKey] = AddressOf(row.configValue);
}

std::string GlobalConfig::AddressOf(std::string value) const {
  for (const auto& [name, scheme] : {std::pair("{server}", "http"), std::pair("{socket}", "ws")}) {
    if (!value.starts_with(name)) continue;
    if (m_server.empty()) return {};
    // With an "https" address the "s" is kept, so "{socket}" becomes "wss". The address must begin
    // with "http".
    value.replace(0, std::strlen(name), scheme + m_server.substr(4));  // what follows "http"
  }
  return value;
}

void GlobalConfig::UseServer(const std::string& address) {
  m_server = address;
  IsDebugServer = !address.empty();
  Init();
}

const std::string& GlobalConfig::Find(std::string_view key, bool hasVariants) const {
  static const std::string kNone;
  std::string full(key);
  if (hasVariants) full += IsDebugServer ? "_debug" : "_release";
  auto at = m_dataMap.find(full);
  return at == m_dataMap.end() ? kNone : at->second;
}

const std::string& GlobalConfig::GamesServiceId(const std::string& achievement) const {
  return Find("GAMES_" + achievement, false);
}

int GlobalConfig::GAME_SERVER_APP_ID() const {
  constexpr int kUsual = 1;
  try {
    auto numbers = ConvertorTool::StringToArray_Int(Find("GAME_SERVER_APP_ID", false), ',');
    // A missing entry gives an empty list, and so the usual id.
    return numbers.size() == 1 ? numbers[0] : kUsual;
  } catch (const DataError&) {
    return kUsual;
  }
}

}  // namespace config
