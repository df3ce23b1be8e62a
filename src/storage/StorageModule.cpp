/*
 * Ties the members of a module to the SQLite store, under the module's key and the member's name.
 * A member's first use comes in through OnTouched, which loads it, and a change through
 * OnMemberChanged, which hands the store a function that makes the blob. The store is fetched from
 * the manager on each call and not remembered, so it may be closed and made anew in between.
 */
#include "storage/StorageModule.h"

#include <mutex>

#include "storage/HostPlayerPrefsStorage.h"
#include "storage/SqliteHelper.h"
#include "storage/SqliteStorage.h"
#include "storage/StorageManager.h"
#include "storage/StorageSerializer.h"

namespace storage {
namespace {
SqliteStorage& Store() { return StorageManager::Instance().Sqlite(); }
HostPlayerPrefsStorage& Prefs() { return StorageManager::Instance().PlayerPrefs(); }
}  // namespace

namespace {
// Modules list themselves from static initializers, whose order across files is open; a static
// inside a function is ready for the first of them.
auto& Listed() {
  static std::vector<IStorageModule& (*)()> listed;
  return listed;
}
}  // namespace

bool IStorageModule::List(IStorageModule& (*instance)()) { return Listed().push_back(instance), true; }

std::vector<IStorageModule*> IStorageModule::All() {
  std::vector<IStorageModule*> all;
  // The call makes a module that wasn't used so far, which also registers it and runs its
  // TryUpgrade2Proto.
  for (auto instance : Listed()) all.push_back(&instance());
  return all;
}

void IStorageModule::Register(IStorageModule& module) { StorageManager::Instance().RegisterModule(module); }

void IStorageModule::OnTouched(MemberBase& member) {
  auto blob = Store().Get(m_key, member.name);
  member.Load(blob ? &*blob : nullptr);
}

void IStorageModule::OnMemberChanged(MemberBase& member) {
  // The function refers to the member itself, so the member has to exist for as long as the store
  // may call it.
  Store().Set(m_key, member.name, [&member] { return member.ToBlob(); });
}

void IStorageModule::SaveAllToStorage() {
  for (MemberBase* member : m_members) {
    // An untouched member hasn't loaded its value; saving it would put its default over what is
    // stored.
    if (member->IsTouched()) member->ForceSave();
  }
}

void IStorageModule::Clear() {
  // Settled before Forget, since the functions given to Set read the members, whose values are
  // gone afterwards.
  Store().Settle(m_key);
  for (MemberBase* member : m_members) member->Forget();
}

void IStorageModule::UpgradeTextTable() {
  auto toBlob = [this](std::string_view key, std::string_view text) -> std::optional<std::string> {
    for (MemberBase* member : m_members) {
      if (key != member->name) continue;
      // The member does the conversion itself and so holds the value afterwards. Unreadable text
      // arrives here as a null value.
      member->Load(StorageSerializer::Deserialize(text));
      return member->ToBlob();
    }
    return std::nullopt;  // a member that is no more
  };
  Store().ConvertTable(m_key, "TEXT", toBlob);
}

void StorageModuleExtension::Delete(IStorageModule& module, std::string_view key) {
  Store().Delete(module.GetModuleKey(), key);
}

// Members in memory aren't told: one that changes later is stored again.
void StorageModuleExtension::ClearAll(IStorageModule& module) { Store().ClearAll(module.GetModuleKey()); }

void StorageModuleExtension::SetByPlayerPrefs(IStorageModule& module, std::string_view key, bool value) {
  Prefs().Set(module.GetModuleKey(), key, value);
}
void StorageModuleExtension::SetByPlayerPrefs(IStorageModule& module, std::string_view key, int value) {
  Prefs().Set(module.GetModuleKey(), key, value);
}
void StorageModuleExtension::SetByPlayerPrefs(IStorageModule& module, std::string_view key,
                                              const std::string& value) {
  Prefs().Set(module.GetModuleKey(), key, value);
}
bool StorageModuleExtension::GetByPlayerPrefs(IStorageModule& module, std::string_view key, bool fallback) {
  return Prefs().Get(module.GetModuleKey(), key, fallback);
}
int StorageModuleExtension::GetByPlayerPrefs(IStorageModule& module, std::string_view key, int fallback) {
  return Prefs().Get(module.GetModuleKey(), key, fallback);
}
std::string StorageModuleExtension::GetByPlayerPrefs(IStorageModule& module, std::string_view key,
                                                     const std::string& fallback) {
  return Prefs().Get(module.GetModuleKey(), key, fallback);
}

}  // namespace storage
