/*
 * Keeps the values of modules in the flat preferences and remembers their names, since ClearAll
 * finds what to delete by the module's own list of keys. Every Set goes through Listed, which
 * enters the full key in that list before the value is written; the Gets build the same key and
 * leave the list alone. Delete takes away both the value and its entry.
 */
#include "storage/HostPlayerPrefsStorage.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "storage/StorageSerializer.h"

namespace storage {
namespace {

using engine::Json;
using engine::Preferences;

std::string Key(std::string_view moduleKey, std::string_view key) {
  return std::string(moduleKey) + "_" + std::string(key);
}

std::string ModuleKeys(std::string_view moduleKey) { return std::string(moduleKey) + "___ModuleKeys___"; }

// The list is a JSON array of full keys, prefix included, so ClearAll can pass them to DeleteKey
// as they are.
std::vector<Json> ReadKeys(std::string_view moduleKey) {
  return StorageSerializer::Deserialize(Preferences::GetString(ModuleKeys(moduleKey))).Items();
}

void WriteKeys(std::string_view moduleKey, std::vector<Json> keys) {
  Preferences::SetString(ModuleKeys(moduleKey), StorageSerializer::Serialize(Json(std::move(keys))));
}

}  // namespace

// Returns the full key and lists it if it isn't listed yet, so the list is written just for new
// keys. Listing comes first: if writing the value then fails, an entry without a value is left,
// not a value that ClearAll would miss.
std::string HostPlayerPrefsStorage::Listed(std::string_view moduleKey, std::string_view key) {
  std::string full = Key(moduleKey, key);
  auto keys = ReadKeys(moduleKey);
  if (std::find(keys.begin(), keys.end(), Json(full)) == keys.end()) {
    keys.emplace_back(full);
    WriteKeys(moduleKey, std::move(keys));
  }
  return full;
}

void HostPlayerPrefsStorage::Set(std::string_view moduleKey, std::string_view key, int value) {
  Preferences::SetInt(Listed(moduleKey, key), value);
}
void HostPlayerPrefsStorage::Set(std::string_view moduleKey, std::string_view key, float value) {
  Preferences::SetFloat(Listed(moduleKey, key), value);
}
void HostPlayerPrefsStorage::Set(std::string_view moduleKey, std::string_view key, bool value) {
  Preferences::SetInt(Listed(moduleKey, key), value ? 1 : 0);
}
void HostPlayerPrefsStorage::Set(std::string_view moduleKey, std::string_view key, const std::string& value) {
  Preferences::SetString(Listed(moduleKey, key), value);
}
void HostPlayerPrefsStorage::Set(std::string_view moduleKey, std::string_view key, const Json& value) {
  Preferences::SetString(Listed(moduleKey, key), StorageSerializer::Serialize(value));
}

int HostPlayerPrefsStorage::Get(std::string_view moduleKey, std::string_view key, int fallback) {
  return Preferences::GetInt(Key(moduleKey, key), fallback);
}
float HostPlayerPrefsStorage::Get(std::string_view moduleKey, std::string_view key, float fallback) {
  return Preferences::GetFloat(Key(moduleKey, key), fallback);
}
bool HostPlayerPrefsStorage::Get(std::string_view moduleKey, std::string_view key, bool fallback) {
  // Anything but 1 reads as false, a stored 2 as well.
  return Preferences::GetInt(Key(moduleKey, key), fallback ? 1 : 0) == 1;
}
std::string HostPlayerPrefsStorage::Get(std::string_view moduleKey, std::string_view key,
                                        const std::string& fallback) {
  return Preferences::GetString(Key(moduleKey, key), fallback);
}
Json HostPlayerPrefsStorage::Get(std::string_view moduleKey, std::string_view key) {
  return StorageSerializer::Deserialize(Preferences::GetString(Key(moduleKey, key)));
}

void HostPlayerPrefsStorage::Delete(std::string_view moduleKey, std::string_view key) {
  std::string full = Key(moduleKey, key);
  Preferences::DeleteKey(full);
  // The value goes before its entry, for the same reason as in Listed. A key that wasn't listed
  // leaves the list unwritten.
  auto keys = ReadKeys(moduleKey);
  if (std::erase(keys, Json(full)) > 0) WriteKeys(moduleKey, std::move(keys));
}

void HostPlayerPrefsStorage::ClearAll(std::string_view moduleKey) {
  for (const Json& key : ReadKeys(moduleKey)) Preferences::DeleteKey(key.AsString());
  // The list goes last: a clearing that was cut short can then be run again over the same keys.
  Preferences::DeleteKey(ModuleKeys(moduleKey));
}

}  // namespace storage
