/*
 * Registers values with their stores, turns them into what the preferences can hold, and saves the
 * file. A value registers its key, then loads through detail::Load; an assignment goes through
 * detail::Store, which sets IsSave. SaveWhenDue, called in every frame, commits the game database
 * first and then writes a snapshot of the preferences on the pool. Its interval and IsSave are
 * plain statics, so they are changed on the main thread only.
 */
#include "db/Prefs.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "core/DebugView.h"
#include "db/DBManager.h"
#include "db/Rows.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Task.h"
#include "storage/StorageManager.h"

namespace db {

using engine::Format;
using engine::Preferences;

namespace {
// Made at first use, so a store that is itself a static object finds the list ready, and the list
// outlives it at exit.
std::vector<PrefsDB*>& Stores() {
  static std::vector<PrefsDB*> all;
  return all;
}
}  // namespace

PrefsDB::PrefsDB() { Stores().push_back(this); }

// Keeps the address of the flag, which must live until ConfirmMoves; a member of the same store
// does.
void PrefsDB::Moved(Pref<int>& flag) { m_moves.push_back(&flag); }
PrefsDB::~PrefsDB() { std::erase(Stores(), this); }
const std::vector<PrefsDB*>& PrefsDB::All() { return Stores(); }

// Deletes the stored keys only. The members keep their values, and a later Save brings a key back.
void PrefsDB::DeleteAllRegisteredKeys() {
  for (const PrefsDataBase* value : m_values) Preferences::DeleteKey(value->Key);
}

// Assigns through Pref, so the 1 is stored and marked for saving. The list is emptied, so a flag
// is confirmed once for each call of Moved.
void PrefsDB::ConfirmMoves() {
  for (Pref<int>* flag : m_moves) *flag = 1;
  m_moves.clear();
}

// `kept` is compared by address, not by key. Tables have no exceptions: the rows of all of them
// are reset.
void PrefsDB::ResetAllBut(const std::vector<PrefsDataBase*>& kept) {
  for (PrefsDataBase* value : m_values) {
    if (std::find(kept.begin(), kept.end(), value) == kept.end()) {
      value->Reset();
    } else {
      value->Save();  // it may have been deleted with all others
    }
  }
  for (RowsBase* table : m_tables) table->ResetSqlite();
}

// The set holds views of the keys, so `key` must outlive the store, as a literal does. Only the
// address is kept here: the derived part isn't built yet, and its virtual methods can't be called.
PrefsDataBase::PrefsDataBase(PrefsDB* store, const char* key) : Key(key) {
  if (!store->m_keys.insert(key).second) {
    core::DebugView::Assert(std::string("register key duplicate !!!") + key);
    throw std::logic_error(std::string("two preferences under ") + key);
  }
  store->m_values.push_back(this);
}

void PrefsDataBase::SaveWhenDue(double now) {
  constexpr double kInterval = 2, kLongestInterval = 60;  // seconds
  static double last = 0, interval = kInterval;
  if (!IsSave || now - last < interval) return;
  last = now;
  // While saves fail, the waits grow 2, 4, 8, 16, 32, 60 seconds and stay at 60; a save that
  // worked sets 2 again. An early return below leaves IsSave true, so the next try comes after the
  // longer wait.
  interval = std::min(interval * 2, kLongestInterval);  // until it has worked
  // The file is never ahead of the game database: coins there, and their gift not yet claimed here, would be
  // paid twice.
  if (!storage::StorageManager::Instance().Commit() && DBManager::Instance().IsOpen()) return;
  // Cleared before the snapshot is written, not after: a change made while the pool is writing
  // sets it again and gets a save of its own.
  IsSave = false;
  engine::RunOnPool([bytes = Preferences::ToBytes(), connection = DBManager::Instance().Connection()] {
    // Commits may still sit in system buffers. The write-ahead log goes to disk first, or a power
    // cut could leave preferences newer than the database.
    if (connection) engine::Files::Sync(connection->Path() + "-wal");
    const bool isSaved = Preferences::Save(bytes);
    engine::RunOnMain([isSaved] { isSaved ? void(interval = kInterval) : void(IsSave = true); });
  });
}

namespace detail {
namespace {

// The whole text must be a number: "12" gives 12, "12a" gives the fallback. A leading plus is cut
// off because from_chars doesn't accept one.
template <class T>
T Parse(const char* key, std::string_view text, T fallback = {}) {
  T value{};
  if (!text.empty() && text.front() == '+') text.remove_prefix(1);
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error == std::errc() && end == text.data() + text.size()) return value;
  core::DebugView::Assert(Format("Failed to parse value: {}, key: {}", text, key));
  return fallback;
}

// "3,,7" gives "3", "" and "7", while "3," gives only "3" and an empty text nothing. The parts
// point into `text`, so they must not be kept.
template <class Each>
void Split(std::string_view text, Each each) {
  while (!text.empty()) {
    size_t end = std::min(text.find(','), text.size());
    each(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

// A part that can't be read is left out and the rest move up: "1,x,3" loads as 1 and 3.
template <class T>
void LoadNumbers(const char* key, std::vector<T>& list) {
  Split(Preferences::GetString(key), [&](std::string_view part) {
    T value{};
    auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), value);
    if (error == std::errc() && end == part.data() + part.size()) {
      list.push_back(value);
    } else {
      core::DebugView::Assert(Format("Failed to parse value: {}, key: {}", part, key));
    }
  });
}

template <class T>
void StoreNumbers(const char* key, const std::vector<T>& list) {
  std::string text;
  for (T value : list) {
    if (!text.empty()) text += ',';
    text += Format("{}", value);  // the shortest text that reads back the same
  }
  Store(key, text);
}

}  // namespace

// Storing the start doesn't set IsSave, so it reaches the disk with the next real change.
void Load(const char* key, int& value) {
  if (Preferences::HasKey(key)) {
    value = Preferences::GetInt(key, value);
  } else {
    Preferences::SetInt(key, value);  // a later version may start others differently, but not this player
  }
}
void Load(const char* key, float& value) {
  if (Preferences::HasKey(key)) {
    value = Preferences::GetFloat(key, value);
  } else {
    Preferences::SetFloat(key, value);
  }
}
void Load(const char* key, std::string& value) {
  if (Preferences::HasKey(key)) {
    value = Preferences::GetString(key, value);
  } else {
    Preferences::SetString(key, value);
  }
}
// Stores no start, unlike the others: a missing key leaves `value` as the caller set it.
void Load(const char* key, int64_t& value) {
  if (std::string text = Preferences::GetString(key); !text.empty()) value = Parse<int64_t>(key, text);
}

void Store(const char* key, int value) {
  Preferences::SetInt(key, value);
  PrefsDataBase::IsSave = true;
}
void Store(const char* key, float value) {
  Preferences::SetFloat(key, value);
  PrefsDataBase::IsSave = true;
}
void Store(const char* key, const std::string& value) {
  Preferences::SetString(key, value);
  PrefsDataBase::IsSave = true;
}
void Store(const char* key, int64_t value) { Store(key, std::to_string(value)); }

void LoadList(const char* key, std::vector<int>& list) { LoadNumbers(key, list); }
void LoadList(const char* key, std::vector<float>& list) { LoadNumbers(key, list); }
void LoadList(const char* key, std::vector<double>& list) { LoadNumbers(key, list); }
void StoreList(const char* key, const std::vector<int>& list) { StoreNumbers(key, list); }
void StoreList(const char* key, const std::vector<float>& list) { StoreNumbers(key, list); }
void StoreList(const char* key, const std::vector<double>& list) { StoreNumbers(key, list); }

void LoadBits(const char* key, core::BitsArray& bits) {
  std::vector<uint32_t> words;
  // An unreadable word becomes 0 and is not left out, so the words after it keep their index.
  Split(Preferences::GetString(key),
        [&](std::string_view part) { words.push_back(Parse<uint32_t>(key, part)); });
  if (!words.empty()) bits = core::BitsArray(std::move(words));
}
void StoreBits(const char* key, const core::BitsArray& bits) {
  std::string text;
  for (uint32_t word : bits.Words()) text += (text.empty() ? "" : ",") + std::to_string(word);
  Store(key, text);
}

}  // namespace detail
}  // namespace db
