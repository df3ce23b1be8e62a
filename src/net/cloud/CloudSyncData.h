#pragma once
// How far this phone and the cloud agree: what the cloud is known to hold of each record, and since which of its
// versions. A record that isn't listed was never seen here, so that nothing may be written over it.
//
// Each text in the cloud carries its version and the phone that wrote it, in a field that records don't have otherwise;
// and the last version of another phone that it goes on from. By that one the other phone knows that its own has arrived,
// even if it was put away before the answer came.
#include "storage/StorageModule.h"

namespace net {

struct CloudRecordState : storage::Record {
  storage::StorageField<int64_t> version{this, "version", 1};  // the last one that was read or sent here
  storage::StorageField<int64_t> phone{this, "phone", 2};      // whose the cloud's is
  storage::StorageField<int64_t> content{this, "content", 3};  // what the cloud is known to hold; 0: unknown
  // Which one the cloud's is: later ones may not have arrived.
  storage::StorageField<int64_t> seen{this, "seen", 4};
  storage::StorageField<int64_t> sent{this, "sent", 5};  // the content of the last one that was sent here
  storage::StorageField<int64_t> otherPhone{this, "otherPhone", 6};  // of which one was read last, and which
  storage::StorageField<int64_t> otherVersion{this, "otherVersion", 7};
};

struct CloudSyncData : storage::StorageModule<CloudSyncData> {
  static constexpr auto ModuleKey = "CloudSyncData";
  storage::StorageField<std::string> account{this, "account", 0};                 // whose records these are
  storage::StorageDictionary<int, CloudRecordState> records{this, "records", 0};  // by UserDataType
  // By UserDataType: fields of his that only a newer version of the game knows. They go up again with the others, until
  // that version has come and looked for its own.
  storage::StorageDictionary<int, std::string> newer{this, "newer", 0};
  storage::StorageField<std::string> lookedThroughBy{this, "lookedThroughBy", 0};  // the last version
  // What is played here came from the games service, and the cloud hasn't answered since.
  storage::StorageField<bool> isCopy{this, "isCopy", 0};
  // Whose it is at the games service, until that account is linked: there lies all of his game.
  storage::StorageField<std::string> copyOf{this, "copyOf", 0};
  storage::StorageDictionary<int, int> copyBeganWith{this, "copyBeganWith",
                                                     0};  // coins and items, by product
  // The record of purchases of a new game that has ended here, until the old one has come: they go with him.
  storage::StorageField<std::string> boughtBefore{this, "boughtBefore", 0};

  CloudRecordState* Find(storage::UserDataType type) const { return records.Find(int(type)); }
  CloudRecordState& Edit(storage::UserDataType type) {
    CloudRecordState* state = Find(type);
    return state ? *state : records.Add(int(type));
  }
};

struct CloudVersion {
  static constexpr int kField = 100'000;  // above all that records have
  int64_t number = 0;                     // 0: written by a game that had none
  int64_t phone = 0;
  int64_t otherPhone = 0, otherNumber = 0;  // that it goes on from
  static int64_t ThisPhone();
  static CloudVersion Of(std::string_view bytes);
  void AddTo(std::string& bytes) const;
  int64_t LastOf(int64_t which) const {
    return which == phone ? number : which == otherPhone ? otherNumber : 0;
  }
};

// What this phone knows of a record in the cloud, for any thread.
struct KnownRecord {
  int64_t version = 0, phone = 0, content = 0, seen = 0, thisPhone = 0;
  static KnownRecord Of(storage::UserDataType type);  // nothing at all of one that was never seen here
  bool IsNews(
      std::string_view bytes) const;  // another phone has written it since this one last read or wrote
};

int64_t ContentOf(std::string_view bytes);  // the same for the same record, whoever wrote it and when

}  // namespace net
