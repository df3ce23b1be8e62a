/*
 * Turns the texts of content/ into the bytes that get packed. EncodeContent splits the path and
 * picks an encoder by folder, name and extension; tables go through EncodeTable, drawn levels
 * through EncodeLevel. JoinedContent works before that step: it merges pieces of one shape and
 * gives back a single JSON source.
 */
#include "config/ContentSource.h"

#include "config/GameSettings.h"
#include "config/GameTable.h"
#include "config/level/LevelSource.h"
#include "config/RemoteConfig.h"
#include "config/SerializedText.h"
#include "config/TableFormat.h"
#include "config/tables/DictionaryTable.h"

namespace config {
namespace {

// Tells two editions of a level apart, as the times it was saved would. By what is read of it: remarks don't count.
int64_t EditionOf(LevelScriptableData level) {
  // An FNV-1a hash of the written level. The shift leaves 30 bits, so the result also fits a
  // signed 32-bit number.
  uint32_t hash = 2166136261;
  for (char c : level.Write()) hash = (hash ^ uint8_t(c)) * 16777619;
  return hash >> 2;
}

}  // namespace

std::string EncodeTable(std::string_view tableName, const engine::Json& source) {
  constexpr std::string_view kTriedOut = "enTopNTestLevel";  // for those who try out the first levels
  // Such a table has the format of the one without the prefix: "enTopNTestLevelNewbieGuideTable"
  // is encoded as "NewbieGuideTable".
  if (tableName.starts_with(kTriedOut)) return EncodeTable(tableName.substr(kTriedOut.size()), source);
  const TableConfig* table = GameTable::FindTable(tableName);
  if (!table)  // a table in several files has numbers behind its name
    table = GameTable::FindTable(tableName.substr(0, tableName.find_last_not_of("0123456789") + 1));
  if (!table) engine::FailField(source, "there is no table \"" + std::string(tableName) + "\"");
  return table->encode(source);
}

std::string EncodeLevel(std::string_view source, std::string_view file, const std::vector<int>& usualScores) {
  LevelScriptableData level = ParseLevel(source, file);
  // Taken before the usual scores are filled in, so new measurements alone don't make another
  // edition.
  level.WriteTimes = EditionOf(level);
  // With any other count, as with the empty default, the scores stay as ParseLevel gave them.
  if (usualScores.size() == 2) {
    level.CurLevelSquareScore = usualScores[0];
    level.CurLevelSameColorScore = usualScores[1];
  }
  return level.Write();
}

JoinedContent::JoinedContent(std::string_view source) {
  const engine::Json json = engine::Json::Parse(source);
  m_isList = json.IsArray();
  m_rows = json.Items();
  m_members = json.Members();
  for (const auto& [name, value] : m_members) m_names.insert(name);
}

void JoinedContent::Add(std::string_view piece) {
  const engine::Json added = engine::Json::Parse(piece);
  if (m_isList != added.IsArray()) engine::FailField(added, "this piece has another shape");
  m_rows.insert(m_rows.end(), added.Items().begin(), added.Items().end());
  for (const auto& [name, value] : added.Members()) {
    // The insert checks and records at once, so each further piece is held against all names
    // before it.
    if (!m_names.insert(name).second) engine::FailField(value, "there is a \"" + name + "\" already");
    m_members.emplace_back(name, value);
  }
}

std::string JoinedContent::Source() const {
  return (m_isList ? engine::Json(m_rows) : engine::Json(m_members)).Dump();
}

PackedFile EncodeContent(std::string_view path, std::string_view source) {
  std::string file(path);
  // "levels/000012.txt" splits at the first slash and the last dot into "levels/" and "000012".
  size_t slash = path.find('/'), dot = path.rfind('.');
  if (slash == std::string_view::npos || dot == std::string_view::npos || dot < slash) {
    throw engine::JsonError(file, 0, "this is no source of content");
  }
  std::string folder(path.substr(0, slash + 1)), name(path.substr(slash + 1, dot - slash - 1));
  bool isLevel = folder == "levels/";
  // Drawings are no JSON, so they have to leave before the parse below.
  if (isLevel && path.substr(dot) == ".txt") return {folder + name, EncodeLevel(source, path)};
  engine::Json json = engine::Json::Parse(source, path);
  try {
    // The single files come before the general rule for their folder, which would look them up as
    // tables.
    if (path == "levels/levelversionconfig.json") {
      return {folder + name, WriteSerializedText(json.AsString())};
    }
    if (path == "tables/remoteconfig.json") return {folder + name, RemoteConfig::Encode(json.Dump())};
    if (isLevel && name.starts_with("seed_")) return {folder + name, json.Dump()};  // the course of a level
    if (isLevel || folder == "tables/") return {folder + name, EncodeTable(name, json)};
    if (folder == "texts/") return {"tables/DictionaryTable_" + name, DictionaryTable::Encode(json)};
    if (path == "settings/RemoteTopics.json") return {folder + name, json.Dump()};
    if (folder == "settings/") {
      // Read only as a check: the result is dropped and the source is packed as it was written.
      GameSettings settings;
      FromJson(json, settings);
      return {folder + name, std::string(source)};
    }
  } catch (const engine::JsonError& e) {
    throw e.In(file);
  }
  throw engine::JsonError(file, 0, "this folder is not known");
}

}  // namespace config
