#pragma once
// The tables of the storage modules in the game database: one for each module, named after it, with a row for
// each value. Whoever calls holds the connection's lock. Everything throws db::SqliteException.
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace db {
class SqliteConnection;
}

namespace storage {

class SqliteHelper {
 public:
  explicit SqliteHelper(db::SqliteConnection& connection);
  void LoadAllTables();  // again after a transaction was undone: it may have made tables

  std::optional<std::string> GetTableData(std::string_view moduleKey, std::string_view key);
  void SetTableData(std::string_view moduleKey, std::string_view key, std::string_view blob);
  void DeleteTableData(std::string_view moduleKey, std::string_view key);
  void ClearTableData(std::string_view moduleKey);
  void DeleteTable(std::string_view moduleKey);
  void ClearAllTablesBut(const std::set<std::string, std::less<>>& spared);  // of the whole database

  // The declared type of the value column ("BLOB"; "TEXT" in an older layout), and every row as it stands.
  std::optional<std::string> GetTableValueType(std::string_view moduleKey);
  std::vector<std::pair<std::string, std::string>> GetAllTableData(std::string_view moduleKey);
  // A new table in place of the old one, in one go.
  void ReplaceTable(std::string_view moduleKey, const std::vector<std::pair<std::string, std::string>>& rows);

  bool CheckTableIntegrity(std::string_view moduleKey);
  void RepairTable(std::string_view moduleKey);  // puts a new table in its place, with every readable row

 private:
  bool HasTable(std::string_view name) const { return m_existTables.contains(name); }
  void CreateTable(std::string_view name);
  std::vector<std::pair<std::string, std::string>> RescueRows(std::string_view name);
  db::SqliteConnection& m_connection;
  std::set<std::string, std::less<>> m_existTables;
};

}  // namespace storage
