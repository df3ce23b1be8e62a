#pragma once
// What experiments keep between runs: settings as JSON, records as rows of SQLite. All of it is in memory,
// too: nobody waits for the disk, and what fails there is written with the next change.
//
//   auto open = [] { return std::make_shared<Memory>(); };            // reads the files: away from the main thread
//   auto memory = co_await core::SerialQueue::Run(open);
//   memory->currentCases.Put({.TopicId = "poster-978m2cge2", .CaseId = "more"});
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "core/SerialQueue.h"
#include "db/Table.h"
#include "experiments/Records.h"

namespace experiments {

// One JSON file, with the one before it beside it: that counts when this one can't be read.
class Settings {
 public:
  explicit Settings(const std::string& name);  // "settings.json", in the persistent folder

  const Json& operator[](std::string_view key) const { return m_values[key]; }
  std::string Text(std::string_view key) const { return TextOf(m_values[key]); }
  std::optional<core::DateTime> Time(std::string_view key) const { return DateTimeFormat(Text(key)); }
  bool Set(std::string_view key, Json value);  // the null value removes it; false when it was so before
  bool Set(std::string_view key, const core::DateTime& time) { return Set(key, Json(StringFormat(time))); }
  void Save();  // soon; of several, the last one's state is written

 private:
  struct File {
    std::string path, previous, text;
    std::mutex mutex;  // guards the text
  };
  std::shared_ptr<File> m_file;
  Json m_values = Json::Object();
};

// The part of a database that the queue works with.
class Disk {
 public:
  explicit Disk(const std::string& name);
  db::SqliteConnection& Connection() { return *m_connection; }

 private:
  std::shared_ptr<db::SqliteConnection> m_connection;
};

template <const char* Name, class Key>
struct TextRow {
  static constexpr db::TableInfo Table{
      .name = Name, .key = "COL_KEY", .autoIncrement = !std::is_same_v<Key, std::string>};
  Key COL_KEY{};
  std::string VALUE;
  FIELDS(COL_KEY, VALUE)
};

// One table. A row that can't be read is left out.
template <class Record, const char* Name>
class Kept {
 public:
  using Key = std::remove_cvref_t<decltype(std::declval<Record>().Key())>;
  using Row = TextRow<Name, Key>;
  using Records = std::map<Key, Record, std::less<>>;

  explicit Kept(std::shared_ptr<Disk> disk) : m_disk(std::move(disk)) {
    db::SqliteConnection& connection = m_disk->Connection();
    db::CreateTable<Row>(connection);
    for (const Row& row : db::SelectAll<Row>(connection)) {
      engine::Guarded(Name, [&] {
        if (std::optional<Record> record = FromText<Record>(row.VALUE))
          m_records.emplace(row.COL_KEY, *record);
      });
    }
    if constexpr (Row::Table.autoIncrement) {
      db::SqliteQuery last(connection, "SELECT seq FROM sqlite_sequence WHERE name = ?");
      last.Bind(1, Name);
      if (last.Step()) m_lastNumber = int(last.Int(0));
      for (auto& [number, record] : m_records) record.CountId = number;
    }
  }

  const Records& All() const { return m_records; }
  template <class Wanted>
  const Record* Find(const Wanted& key) const {
    const auto at = m_records.find(key);
    return at == m_records.end() ? nullptr : &at->second;
  }

  void Put(std::vector<Record> records) {
    std::vector<Row> rows;
    for (Record& record : records) {
      if constexpr (Row::Table.autoIncrement) {  // no number comes twice
        if (record.CountId == 0) record.CountId = ++m_lastNumber;
      }
      rows.push_back({record.Key(), StringFormat(record)});
      m_records.insert_or_assign(record.Key(), std::move(record));
    }
    Write([rows](db::SqliteConnection& connection) {
      for (const Row& row : rows) {
        if (db::Update(connection, row) == 0) db::Insert(connection, row);
      }
    });
  }
  void Put(Record record) { Put(std::vector{std::move(record)}); }

  void Remove(const std::vector<Key>& keys) {
    if (keys.empty()) return;
    for (const Key& key : keys) m_records.erase(key);
    Write([keys](db::SqliteConnection& connection) {
      for (const Key& key : keys) db::Delete<Row>(connection, key);
    });
  }
  void Clear() {
    if (m_records.empty()) return;
    m_records.clear();
    Write([](db::SqliteConnection& connection) { db::DeleteAll<Row>(connection); });
  }

 private:
  template <class Work>
  void Write(Work work) {  // all of it or nothing
    core::SerialQueue::Post([disk = m_disk, work] {
      db::SqliteTransaction transaction(disk->Connection());
      work(disk->Connection());
      transaction.Commit();
    });
  }

  std::shared_ptr<Disk> m_disk;
  Records m_records;
  int m_lastNumber = 0;
};

namespace tables {
inline constexpr char AppEventMetas[] = "appEventMetas", DefaultCases[] = "defaultCases", Events[] = "events",
                      TopicMetas[] = "topicMetas", LocalCases[] = "localCases",
                      CurrentCases[] = "currentCases", NewUserEvents[] = "newUserEvents",
                      RemoteCases[] = "remoteCases", UpdateInfos[] = "updateInfos";
}

class Memory {
 public:
  Memory();

  // --- of the phone ---
  Settings shared;

 private:
  std::shared_ptr<Disk> m_ofPhone;

 public:
  Kept<AppEventMeta, tables::AppEventMetas> appEventMetas;
  Kept<TopicCase, tables::DefaultCases> defaultCases;
  Kept<EventData, tables::Events> events;
  Kept<TopicMeta, tables::TopicMetas> topicMetas;
  Kept<TopicCase, tables::LocalCases> localCases;

  // --- of the account ---
  const std::string accountId;
  Settings account;

 private:
  std::shared_ptr<Disk> m_ofAccount;

 public:
  Kept<CurrentCase, tables::CurrentCases> currentCases;
  Kept<EventData, tables::NewUserEvents> newUserEvents;  // until the player's group is known
  Kept<TopicCase, tables::RemoteCases> remoteCases;
  Kept<TopicUpdateInfo, tables::UpdateInfos> updateInfos;
};

}  // namespace experiments
