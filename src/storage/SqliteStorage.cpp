/*
 * Keeps module values in a queue in memory and brings them to the database in whole transactions.
 * Set and Delete only change the queue, Get asks it before the table, and Commit turns each
 * module's queue into a Part that is cleared once the transaction is through. Database failures in
 * Get, ClearAll and Commit go to OnException, whose answer decides whether the same work is tried
 * again. Work on the tables is done under the connection's lock.
 */
#include "storage/SqliteStorage.h"

#include <algorithm>

#include "db/Sqlite.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "storage/SqliteHelper.h"
#include "storage/StorageManager.h"
#include "storage/StorageModule.h"

namespace storage {

SqliteStorage::SqliteStorage(std::shared_ptr<db::SqliteConnection> connection)
    : m_connection(std::move(connection)) {
  // Without a connection m_tables stays null, which the other methods test before they touch the
  // database.
  if (!m_connection) return;
  std::lock_guard lock(m_connection->Lock());
  m_tables = std::make_unique<SqliteHelper>(*m_connection);
}

SqliteStorage::~SqliteStorage() {
  // An exception that left a destructor would end the program, so the commit runs guarded.
  engine::Guarded("the last write of module storage", [&] { Commit(); });
}

std::optional<std::string> SqliteStorage::Get(std::string_view moduleKey, std::string_view key) {
  if (auto module = m_moduleOperations.find(moduleKey); module != m_moduleOperations.end()) {
    if (auto at = module->second.find(key); at != module->second.end()) {
      // An empty function is a waiting delete: the answer is nothing, even if the row is still in
      // the table.
      return at->second ? std::optional(at->second()) : std::nullopt;
    }
  }
  // After ForgetAllBut the old rows stay on the disk until the next commit, so they must be hidden
  // here.
  if (!m_tables || (m_spared && !m_spared->contains(moduleKey))) return std::nullopt;
  std::lock_guard lock(m_connection->Lock());
  for (int tries = 0; tries < 2; ++tries) {
    try {
      return m_tables->GetTableData(moduleKey, key);
    } catch (const db::SqliteException& e) {
      // The second try comes only after a repair; any other failure reads as a missing value.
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
  // The queue goes first, or an older waiting write would bring a row back after the clearing.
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
    // Calls the encoder now and keeps its result in a function that returns the same blob each
    // time. Empty functions stay as they are, since they mean deletes.
    if (value) value = [blob = value()] { return blob; };
  }
}

bool SqliteStorage::ConvertTable(std::string_view moduleKey, std::string_view oldType, const ToBlob& toBlob) {
  if (!m_tables) return false;
  std::lock_guard lock(m_connection->Lock());
  if (m_tables->GetTableValueType(moduleKey) != oldType) return false;
  std::vector<std::pair<std::string, std::string>> rows;
  // The rows are all converted in memory before the table is replaced, so an exception from
  // `toBlob` leaves the table as it was.
  for (auto& [key, value] : m_tables->GetAllTableData(moduleKey)) {
    if (auto blob = toBlob(key, value)) rows.emplace_back(key, std::move(*blob));
  }
  m_tables->ReplaceTable(moduleKey, rows);
  return true;
}

namespace {
// Others concern the disk, or the whole database.
bool ConcernsOneTable(const db::SqliteException& e) {
  // For these codes Commit leaves out one part and goes on; for others it gives up with every
  // queue intact.
  return e.code == db::SqliteError || e.code == db::SqliteCorrupt || e.code == db::SqliteConstraint;
}
}  // namespace

SqliteStorage::Kept SqliteStorage::Commit(std::vector<Part> parts) {
  if (!m_tables) return Kept::Nothing;
  for (auto& [moduleKey, operations] : m_moduleOperations) {
    if (operations.empty()) continue;
    // The part refers to the queue itself, so a retry writes what waits by then. The queue is
    // emptied only in onWritten, after the transaction has been committed.
    parts.push_back({[&](auto&) { Write(moduleKey, operations); }, [&] { operations.clear(); }, moduleKey});
  }
  // Also true when there are no parts at all. A pending ForgetAllBut needs a transaction even
  // then.
  if (!m_spared && std::ranges::all_of(parts, &Part::mayWait)) return Kept::All;
  std::lock_guard lock(m_connection->Lock());
  std::set<std::string> repaired, leftOut;
  const auto end = [&] {
    m_leftOut = std::move(leftOut);
    return m_leftOut.empty() ? Kept::All : Kept::Some;
  };
  // Each failed round returns, uses up a key's single repair, or removes a part, so the loop ends.
  // Say A, B and C are to be written and B is corrupt: after a repair all three are tried again;
  // if B still fails it is left out, A and C are written, and the result is Some.
  while (!parts.empty() || m_spared) {
    auto part = parts.end();
    // A table already left out of the last commit is neither reported nor repaired again. At the
    // end there is no part to ask, and the failure counts as news.
    const auto isNews = [&] { return part == parts.end() || !m_leftOut.contains(part->moduleKey); };
    try {
      db::SqliteTransaction transaction(*m_connection);
      // Clearing comes before the parts, so that values set after ForgetAllBut survive in the same
      // transaction.
      if (m_spared) m_tables->ClearAllTablesBut(*m_spared);
      for (part = parts.begin(); part != parts.end(); ++part) part->write(*m_connection);
      transaction.Commit();
      m_spared.reset();
      for (const Part& written : parts) written.onWritten();
      return end();
    } catch (const db::SqliteException& e) {
      const std::string moduleKey = part == parts.end() ? "" : part->moduleKey;
      if (isNews() && OnException(moduleKey, "", e) && repaired.insert(moduleKey).second) continue;
      // With `part` at the end, the failure came from outside the writes, such as the clearing or
      // the commit itself, and no single part can be left out for it.
      if (part == parts.end() || !ConcernsOneTable(e)) return Kept::Nothing;
    } catch (const std::exception& e) {
      const db::SqliteException failure(db::SqliteError, std::string("it can't be encoded: ") + e.what());
      if (isNews()) OnException(part == parts.end() ? "" : part->moduleKey, "", failure);
      if (part == parts.end()) return Kept::Nothing;
    }
    leftOut.insert(part->moduleKey);
    parts.erase(part);
  }
  return end();
}

void SqliteStorage::ForgetAllBut(const ModuleKeys& spared) {
  std::erase_if(m_moduleOperations, [&](const auto& module) { return !spared.contains(module.first); });
  // Only marks the other tables as forgotten: Get hides them at once, and Commit drops the mark
  // when they have been cleared.
  m_spared = spared;
}

bool SqliteStorage::SyncToDisk() {
  if (!m_connection) return false;
  std::lock_guard lock(m_connection->Lock());
  return engine::Guarded("bringing the database to the disk", [&] { m_connection->SyncToDisk(); });
}

void SqliteStorage::Write(const std::string& moduleKey, const Operations& operations) {
  for (const auto& [key, value] : operations) {
    if (value) {
      m_tables->SetTableData(moduleKey, key, value());
    } else {
      m_tables->DeleteTableData(moduleKey, key);
    }
  }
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
    // Set before the module saves, so that an exception from there still lets the caller try
    // again.
    repaired = true;
    if (auto* module = StorageManager::Instance().GetModule(moduleKey)) module->SaveAllToStorage();
  });
  return repaired;
}

}  // namespace storage
