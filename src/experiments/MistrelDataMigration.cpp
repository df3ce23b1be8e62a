/*
 * Takes the settings of experiments over from their old folder into the files of today, then makes
 * a true boolean of one flag in them. The number in the preferences decides which of the two steps
 * still run. All old files are converted in memory first and written together afterwards; the old
 * folder is deleted only if each of them could be converted. What fails leaves the number as it
 * was, so the next start tries again and passes over the files that are already there.
 */
#include "experiments/MistrelDataMigration.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <map>

#include "engine/base/Guard.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "experiments/Records.h"
#include "experiments/Words.h"

namespace experiments {
namespace {

using engine::Files;
using engine::Guarded;
using engine::Json;

constexpr std::string_view kDone = "mistrel_migration_done";
constexpr int MigrationVersion_LegacyMigration = 1, MigrationVersion_BooleanFieldFix = 2;

constexpr std::string_view kOldShared = "TableServiceSharedSettings.json";
constexpr std::string_view kOldIsolated = "_TableServiceIsolatedSettings.json";  // behind the account's id
constexpr std::string_view kShared = "settings.json", kIsolated = "secluded_";   // around it

std::string Folder() { return Files::PersistentFolder() + "/"; }
std::string LegacyDir() { return Folder() + "mechanicaldial/"; }

// Looks at the first character that isn't blank, not at the whole: " {" counts, while an empty or
// missing file and a list don't.
bool IsObject(const std::string& text) {
  const size_t start = text.find_first_not_of(" \t\r\n");
  return start != std::string::npos && text[start] == '{';
}

// ---------------------------------------------------------------- single values

// Of "first_login_time" it is "firstLoginTime"; a name that nobody knows stays.
std::string NewKey(const std::string& old) {
  std::string key;
  for (size_t i = 0; i < old.size(); ++i) {
    // An underscore at the very end has no letter behind it to raise, so it is kept.
    const bool isStart = old[i] == '_' && i + 1 < old.size();
    key += isStart ? char(std::toupper(static_cast<unsigned char>(old[++i]))) : old[i];
  }
  const bool isKnown = std::ranges::find(keys::Settings, key) != std::end(keys::Settings) ||
                       std::ranges::find(keys::UserProperties, key, &keys::UserProperty::key) !=
                           std::end(keys::UserProperties);
  return isKnown ? key : old;
}

// Takes true and "TRUE" as they are, else asks for a number: 1 and "1" give true; 0, "0" and an
// empty text give false.
bool ToBool(const Json& value) { return BoolOf(value).value_or(DoubleOf(value).value_or(0) != 0); }

void Move(const Json& from, std::string_view old, Json& to, std::string_view key) {
  if (const Json& value = from[old]; !value.IsNull()) to.Set(key, value);
}

// ---------------------------------------------------------------- records, which are texts of JSON

Json AudienceProperties(const Json& old) {
  Json all = Json::Array{};
  for (const Json& each : old.Items()) {
    Json property = Json::Object{};
    if (each.Find("field")) property.Set("f", TextOf(each["field"]));
    if (each.Find("contentType")) property.Set("ct", TextOf(each["contentType"]));
    // Null until the first value is appended, so a property without values gets no "sv" at all.
    Json values;
    for (const Json& value : each["selectValue"].Items()) values.Append(TextOf(value));
    if (!values.IsNull()) property.Set("sv", values);
    all.Append(property);
  }
  return all;
}

// {"version":3,"properties":{"level":{"contentType":"b","value":7}}} becomes
// {"v":3,"p":{"level":{"ct":"b","v":7}}}, the form that CustomUserPropertiesFormat reads.
Json PropertiesOfPlayer(const Json& old) {
  Json all = Json::Object{}, properties = Json::Object{};
  Move(old, "version", all, "v");
  for (const auto& [name, value] : old["properties"].Members()) {
    Json property = Json::Object{};
    Move(value, "contentType", property, "ct");
    Move(value, "value", property, "v");
    properties.Set(name, property);
  }
  all.Set("p", properties);
  return all;
}

// One that can't be read stays as it was.
Json Rewritten(const Json& old, Json (*rewrite)(const Json&), bool isList = false) {
  // The old value may be a text or the record itself; the result is a text in both cases.
  Json text = TextOf(old);
  Guarded("a record in old settings", [&] {
    const Json record = Json::Parse(text.AsString(), "record");
    if (isList ? record.IsArray() : record.IsObject()) text = rewrite(record).Dump();
  });
  return text;
}

// Keeps only the names listed in UserProperties. The player's own properties are a text within
// this text, so they are rewritten on their own before the whole is dumped.
Json LastProperties(const Json& old) {
  Json all = Json::Object{};
  for (const keys::UserProperty& each : keys::UserProperties) Move(old, each.key, all, each.key);
  if (const Json* own = all.Find(keys::CustomUserProperties)) {
    all.Set(keys::CustomUserProperties, Rewritten(*own, PropertiesOfPlayer));
  }
  return all;
}

// ---------------------------------------------------------------- whole files

Json Converted(const Json& old) {
  Json settings = Json::Object{};
  for (const auto& [oldKey, value] : old.Members()) {
    if (value.IsNull()) continue;
    // The comparisons below use today's names, so the key has to be renamed first.
    const std::string key = NewKey(oldKey);
    if (key == keys::IsUpgradeFromAppVersionWithoutVx) {
      settings.Set(key, ToBool(value));
    } else if (key == keys::CustomAudiencePropertyMetas) {
      settings.Set(key, Rewritten(value, AudienceProperties, true));
    } else if (key == keys::CustomUserProperties) {
      settings.Set(key, Rewritten(value, PropertiesOfPlayer));
    } else if (key == keys::LastServerSideUserProperty) {
      settings.Set(key, Rewritten(value, LastProperties));
    } else {
      // Nested values are kept as the text of their JSON: the list [1,2] becomes the text "[1,2]".
      settings.Set(key, value.IsArray() || value.IsObject() ? Json(value.Dump()) : value);
    }
  }
  return settings;
}

// All or none: half of them would be taken for the whole.
void Write(const std::map<std::string, std::string>& files) {
  try {
    for (const auto& [path, text] : files) Files::Write(path, text);
  } catch (...) {
    // Deletes each path of the map, written or not. That costs no settings of today, since
    // `convert` leaves out a path that already holds an object.
    for (const auto& [path, text] : files) Files::Delete(path);
    throw;
  }
}

bool MigrateLegacyFiles() {
  std::map<std::string, std::string> converted;
  bool isWhole = true;
  auto convert = [&](const std::string& name, const std::string& newName) {
    // A file that fails doesn't stop the others; it only makes the whole count as unfinished,
    // which keeps the old folder.
    isWhole &= Guarded("old settings of experiments", [&] {
      const std::string old = Files::Read(LegacyDir() + name).value_or(""), path = Folder() + newName;
      // Nothing to take over, or taken over at an earlier start: both count as success.
      if (old.empty() || IsObject(Files::Read(path).value_or(""))) return;
      const Json settings = Json::Parse(old, name);
      if (!settings.IsObject()) throw engine::JsonError(name, 1, "no settings");
      converted[path] = Converted(settings).Dump();
    });
  };
  return Guarded("old settings of experiments",
                 [&] {
                   // Without the old folder there is nothing to do, and the step counts as done.
                   if (!std::filesystem::exists(LegacyDir())) return;
                   convert(std::string(kOldShared), std::string(kShared));
                   for (const auto& file : std::filesystem::directory_iterator(LegacyDir())) {
                     const std::string name = file.path().filename();
                     if (!name.ends_with(kOldIsolated)) continue;
                     // "u1_TableServiceIsolatedSettings.json" gives the account "u1" and the new
                     // name "secluded_u1settings.json".
                     const std::string account = name.substr(0, name.size() - kOldIsolated.size());
                     convert(name, std::string(kIsolated) + account + std::string(kShared));
                   }
                   Write(converted);
                   // Comes after the writing, so the old files are there until the new ones are.
                   // Should the deleting fail, the next start finds the new files and only deletes
                   // again.
                   if (isWhole) std::filesystem::remove_all(LegacyDir());
                 }) &&
         isWhole;
}

// An earlier release took over a flag as it was, a number or a text.
void MendFlag(const std::string& path) {
  const std::string text = Files::Read(path).value_or("");
  if (!IsObject(text)) return;
  Json settings = Json::Parse(text, path);
  const Json flag = settings[keys::IsUpgradeFromAppVersionWithoutVx];
  // A flag that is missing or already a boolean needs nothing, and the file isn't written again.
  if (!flag.IsInt() && !flag.IsString()) return;
  const std::string& word = flag.AsString();
  // Of the texts, "False", "0" and the empty one give false; "true", "1" and other words give
  // true. Of the numbers, only 0 gives false.
  const bool isSet = flag.IsInt() ? flag.AsInt() != 0 : BoolOf(flag).value_or(!word.empty() && word != "0");
  settings.Set(keys::IsUpgradeFromAppVersionWithoutVx, isSet);
  Files::Write(path, settings.Dump());
}

void MendFlags() {
  for (const auto& file : std::filesystem::directory_iterator(Folder())) {
    const std::string name = file.path().filename();
    // Takes the shared file and those of the accounts; the "bak_" copies match neither form and
    // stay as they are.
    const bool isSettings = name == kShared || (name.starts_with(kIsolated) && name.ends_with(kShared));
    if (isSettings) Guarded("a flag in settings", [&] { MendFlag(file.path()); });
  }
}

}  // namespace

void MistrelDataMigration::MigrateIfNeeded() {
  const int done = engine::Preferences::GetInt(kDone);
  if (done >= MigrationVersion_BooleanFieldFix) return;
  // With 1 noted, the files were taken over earlier and only the flags are left to mend. The
  // mending runs even if taking over has failed, but the number is saved only when both have
  // succeeded.
  const bool isMigrated = done == MigrationVersion_LegacyMigration || MigrateLegacyFiles();
  const bool isMended = Guarded("flags in settings", MendFlags);
  // Not saved at once: a second time finds nothing left to do.
  if (isMigrated && isMended) engine::Preferences::SetInt(kDone, MigrationVersion_BooleanFieldFix);
}

}  // namespace experiments
