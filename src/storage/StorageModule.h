#pragma once
// What a feature keeps is declared once, as members. A member loads itself on first use, stores itself after
// every change, however deep the change lies, and travels to and from the feature's record for the cloud.
// When another player begins, it is as new.
//
//   struct GemDashBot : Record {
//     StorageField<int> currentProgress{this, "currentProgress", 2};
//   };
//   struct GemDashData : StorageModule<GemDashData> {
//     static constexpr auto ModuleKey = "GemDashData";
//     static constexpr auto Cloud = UserDataType::gemdash;   // kept by the cloud, too: see CloudRow for priorities
//     StorageField<int> playerBalance{this, "playerBalance", 3};
//     StorageList<GemDashBot> bots{this, "bots", 7};
//     void Reset();                                          // the rules of the event, all that is left
//   };
//   GemDashData::Instance().playerBalance += 5;
//
// Each member names its key in the store and its field in the record for the cloud (0: it stays here). Keys,
// field numbers and types stay as they are once players have them. storage/TestData.h shows every kind.
//
// Changes made in one go, here and to the player's coins, lives or items, reach the disk together: a gift
// that counts as claimed has been paid, however the game ends. See StorageManager.h.
#include <optional>

#include "storage/Lesson.h"
#include "storage/StorageDictionary.h"
#include "storage/StorageField.h"
#include "storage/StorageList.h"
#include "storage/UserDataType.h"

namespace storage {

// What the storage manager sees of a module.
class IStorageModule : public MemberOwner {
 public:
  static std::vector<IStorageModule*> All();          // of the program, used already or not
  const char* GetModuleKey() const { return m_key; }  // the name of its table
  void SaveAllToStorage();                            // every member in use, as if it had changed
  void Clear();  // forgets what is in memory: the next use loads what is stored

  virtual void TryUpgrade2Proto() {}  // moves values of an older layout; once, before the first use
  virtual std::optional<CloudRow> CloudRecord() const { return {}; }

 protected:
  explicit IStorageModule(const char* key) : m_key(key) {}
  void UpgradeTextTable();  // for TryUpgrade2Proto: when the values were last written as text, not as blobs
  void OnTouched(MemberBase& member) override;
  void OnMemberChanged(MemberBase& member) override;
  static void Register(IStorageModule& module);
  static bool List(IStorageModule& (*instance)());

 private:
  const char* const m_key;
};

template <class Self>
class StorageModule : public IStorageModule {
 public:
  static Self& Instance() {
    static Self* one = nullptr;  // never destroyed: others may read it while the process ends
    if (!one) {
      one = new Self;
      Register(*one);
    }
    return *one;
  }

 protected:
  StorageModule() : IStorageModule(Self::ModuleKey) { static_cast<void>(s_isListed); }
  std::optional<CloudRow> CloudRecord() const override {
    if constexpr (requires { Self::Cloud; }) return CloudRow(Self::Cloud);
    return {};
  }

 private:
  static inline const bool s_isListed = List([]() -> IStorageModule& { return Instance(); });
};

// Single values that a module keeps by hand, beside its members.
class StorageModuleExtension {
 public:
  static void ClearAll(IStorageModule& module);  // deletes every stored value; see also Clear

  // --- the game doesn't call these yet ---
  static void Delete(IStorageModule& module, std::string_view key);
  // In the preferences, where they outlive the game database.
  static void SetByPlayerPrefs(IStorageModule& module, std::string_view key, bool value);
  static void SetByPlayerPrefs(IStorageModule& module, std::string_view key, int value);
  static void SetByPlayerPrefs(IStorageModule& module, std::string_view key, const std::string& value);
  static void SetByPlayerPrefs(IStorageModule& module, std::string_view key, const char* value) {
    SetByPlayerPrefs(module, key, std::string(value));
  }
  static bool GetByPlayerPrefs(IStorageModule& module, std::string_view key, bool fallback);
  static int GetByPlayerPrefs(IStorageModule& module, std::string_view key, int fallback);
  static std::string GetByPlayerPrefs(IStorageModule& module, std::string_view key,
                                      const std::string& fallback);
  static std::string GetByPlayerPrefs(IStorageModule& module, std::string_view key, const char* fallback) {
    return GetByPlayerPrefs(module, key, std::string(fallback));
  }
};

}  // namespace storage
