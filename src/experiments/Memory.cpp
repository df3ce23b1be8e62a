/*
 * Loads the settings and tables of the persistent folder while a Memory is built, and writes
 * changed settings back through the serial queue. Reading runs in the constructors, on the thread
 * that calls them; Set changes only the values in memory, and Save hands their text to the queue.
 * Memory builds its members in the order of their declaration, and later ones need earlier ones:
 * the shared settings name the account, and its id names the account's own files.
 */
#include "experiments/Memory.h"

#include "db/Database.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/files/Files.h"
#include "experiments/Words.h"

namespace experiments {

using engine::Files;

namespace {

std::string InFolder(const std::string& name) { return Files::PersistentFolder() + "/" + name; }

// As part of a file's name: "a/b" is "a%2fb".
std::string Escaped(const std::string& id) {
  std::string name;
  for (const char c : id) {
    const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
    // '%' itself becomes "%25", so two different ids never get the same name.
    name += isPlain ? std::string(1, c) : engine::Format("%{:02x}", static_cast<unsigned char>(c));
  }
  return name;
}

// A file that is missing, empty, unreadable or no JSON object gives nothing, which sends the
// constructor on to the file before it.
std::optional<Json> ReadSettings(const std::string& path) {
  std::optional<Json> settings;
  engine::Guarded("settings of experiments", [&] {
    const std::string text = Files::Read(path).value_or("");
    if (text.empty()) return;
    if (Json json = Json::Parse(text, path); json.IsObject()) settings = std::move(json);
  });
  return settings;
}

}  // namespace

// ---------------------------------------------------------------- settings

Settings::Settings(const std::string& name) : m_file(std::make_shared<File>()) {
  m_file->path = InFolder(name), m_file->previous = InFolder("bak_" + name);
  std::optional<Json> settings = ReadSettings(m_file->path);
  if (!settings) settings = ReadSettings(m_file->previous);
  if (settings) m_values = std::move(*settings);
}

bool Settings::Set(std::string_view key, Json value) {
  if (m_values[key] == value) return false;
  if (value.IsNull()) {
    m_values.Remove(key);
  } else {
    m_values.Set(key, std::move(value));
  }
  return true;
}

void Settings::Save() {
  std::string text = m_values.Dump();
  std::lock_guard lock(m_file->mutex);
  // A text still waiting means that a job is queued and will take whatever stands here then, so a
  // second Save only replaces the text. The job empties it, and the next Save posts anew.
  const bool isOnItsWay = !m_file->text.empty();
  m_file->text = std::move(text);
  if (isOnItsWay) return;
  core::SerialQueue::Post([file = m_file] {
    std::string newest;
    {
      std::lock_guard taking(file->mutex);
      newest.swap(file->text);
    }
    Files::Write(file->path, newest, file->previous);
  });
}

// ---------------------------------------------------------------- tables

Disk::Disk(const std::string& name) {
  const std::string path = InFolder(name);
  const auto open = [&] {
    m_connection = std::make_shared<db::SqliteConnection>(path, db::SqliteConnection::Alone);
    if (!m_connection->IsIntact()) throw db::SqliteException(db::SqliteCorrupt, "the file is damaged");
  };
  try {
    open();
  } catch (const db::SqliteException& e) {
    if (e.code != db::SqliteCorrupt && e.code != db::SqliteNotADatabase) {
      throw db::SqliteException(e.code, name + ": " + e.what());
    }
    // The connection was opened for itself alone and is still held when the check fails, so it
    // goes before the repair opens the file.
    m_connection.reset();
    db::OpenDatabase(path);  // saves what can be read
    open();
  }
  db::SqliteQuery version(*m_connection, "PRAGMA user_version");
  if (version.Step() && version.Int(0) == 0) m_connection->Execute("PRAGMA user_version = 1");
}

Memory::Memory()
    : shared("settings.json"),
      m_ofPhone(std::make_shared<Disk>("vx.db")),
      appEventMetas(m_ofPhone),
      defaultCases(m_ofPhone),
      events(m_ofPhone),
      topicMetas(m_ofPhone),
      localCases(m_ofPhone),
      accountId(shared.Text(keys::LoginAccount)),
      account("secluded_" + Escaped(accountId) + "settings.json"),
      m_ofAccount(std::make_shared<Disk>("isolated_" + Escaped(accountId) + "vx.db")),
      currentCases(m_ofAccount),
      newUserEvents(m_ofAccount),
      remoteCases(m_ofAccount),
      updateInfos(m_ofAccount) {}

}  // namespace experiments
