#include "storage/SqliteStorage.h"

#include <algorithm>

#include "db/Sqlite.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "storage/SqliteHelper.h"
#include "storage/StorageManager.h"

namespace storage {
namespace {
constexpr double kInterval = 1, kLongestInterval = 60;  // seconds
}

SqliteStorage::SqliteStorage(std::shared_ptr<db::SqliteConnection> connection)
    : m_connection(std::move(connection)), m_interval(kInterval) {
  if (!m_connection) return;
  std::lock_guard lock(m_connection->Lock());
  m_tables = std::make_unique<SqliteHelper>(*m_connection);
}

SqliteStorage::~SqliteStorage() {
  engine::Guarded("the last write of module storage", [&] { Flush(); });
}

std::optional<std::string> SqliteStorage::Get(std::string_view moduleKey, std::string_view key) {
  if (auto module = m_moduleOperations.find(moduleKey); module != m_moduleOperations.end()) {
    if (auto at = module->second.find(key); at != module->second.end()) {
      return at->second ? std::optional(at->second()) : std::nullopt;
    }
  }
  if (!m_tables) return std::nullopt;
  std::lock_guard lock(m_connection->Lock());
  for (int tries = 0; tries < 2; ++tries) {
    try {
      return m_tables->GetTableData(moduleKey, key);
    } catch (const db::SqliteException& e) {
      if (!OnException(moduleKey, key, e)) break;
    }
  }
  return std::nullopt;
}

void SqliteStorage::Set(std::string_view moduleKey, std::string_view key, Value value) {
  auto module = m_moduleOperations.find(moduleKey);
  if (module == m_moduleOperations.end()) module = m_moduleOperations.emplace(moduleKey, Operations{}).first;
  auto at = module->second.find(key);
  if (at == module->second.end()) {
    module->second.emplace(key, std::move(value));
  } else {
    at->second = std::move(value);
  }
}

void SqliteStorage::Delete(std::string_view moduleKey, std::string_view key) { Set(moduleKey, key, nullptr); }

void SqliteStorage::ClearAll(std::string_view moduleKey) {
  if (auto at = m_moduleOperations.find(moduleKey); at != m_moduleOperations.end()) at->second.clear();
  if (!m_tables) return;
  std::lock_guard lock(m_connection->Lock());
  try {
    m_tables->ClearTableData(moduleKey);
  } catch (const db::SqliteException& e) {
    OnException(moduleKey, "", e);
    // The rows are still there: each is deleted with the next commit that succeeds.
    engine::Guarded("listing a module's values", [&] {
      for (const auto& [key, blob] : m_tables->GetAllTableData(moduleKey)) Delete(moduleKey, key);
    });
  }
}

void SqliteStorage::Settle(std::string_view moduleKey) {
  auto module = m_moduleOperations.find(moduleKey);
  if (module == m_moduleOperations.end()) return;
  for (auto& [key, value] : module->second) {
    if (value) value = [blob = value()] { return blob; };
  }
}

bool SqliteStorage::ConvertTable(std::string_view moduleKey, std::string_view oldType, const ToBlob& toBlob) {
  if (!m_tables) return false;
  std::lock_guard lock(m_connection->Lock());
  if (m_tables->GetTableValueType(moduleKey) != oldType) return false;
  std::vector<std::pair<std::string, std::string>> rows;
  for (auto& [key, value] : m_tables->GetAllTableData(moduleKey)) {
    if (auto blob = toBlob(key, value)) rows.emplace_back(key, std::move(*blob));
  }
  m_tables->ReplaceTable(moduleKey, rows);
  return true;
}

void SqliteStorage::Update(double now) {
  if (now - m_lastCommit < m_interval) return;
  m_lastCommit = now;
  Flush();
}

void SqliteStorage::Flush() {
  if (!m_tables) return;
  std::lock_guard lock(m_connection->Lock());
  bool failed = false;
  for (auto& [moduleKey, operations] : m_moduleOperations) {
    if (operations.empty()) continue;
    if (Write(moduleKey, operations)) {
      operations.clear();
    } else {
      failed = true;
    }
  }
  m_interval = failed ? std::min(m_interval * 2, kLongestInterval) : kInterval;
}

void SqliteStorage::SyncToDisk() {
  if (!m_connection) return;
  std::lock_guard lock(m_connection->Lock());
  engine::Guarded("bringing the database to the disk", [&] { m_connection->SyncToDisk(); });
}

bool SqliteStorage::Write(const std::string& moduleKey, const Operations& operations) {
  for (int tries = 0; tries < 2; ++tries) {
    try {
      db::SqliteTransaction transaction(*m_connection);
      for (const auto& [key, value] : operations) {
        if (value) {
          m_tables->SetTableData(moduleKey, key, value());
        } else {
          m_tables->DeleteTableData(moduleKey, key);
        }
      }
      transaction.Commit();
      return true;
    } catch (const db::SqliteException& e) {
      if (!OnException(moduleKey, "", e)) break;
    }
  }
  return false;
}

bool SqliteStorage::OnException(std::string_view moduleKey, std::string_view key,
                                const db::SqliteException& exception) {
  if (m_exceptionHandler) {
    engine::Guarded("the storage exception handler",
                    [&] { m_exceptionHandler->OnException(moduleKey, key, exception); });
  }
  engine::LogError(
      engine::Format("[SqliteStorage] OnException: ErrorCode={}, ModuleKey={}, Key={}, Message={}",
                     db::ResultCodeName(exception.code), moduleKey, key, exception.what()));
  bool repaired = false;
  engine::Guarded("repairing a table", [&] {
    m_tables->LoadAllTables();
    if (exception.code != db::SqliteCorrupt || m_tables->CheckTableIntegrity(moduleKey)) return;
    m_tables->RepairTable(moduleKey);
    repaired = true;
  });
  return repaired;
}

}  // namespace storage
