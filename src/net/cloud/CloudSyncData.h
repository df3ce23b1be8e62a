#pragma once
// How far this phone and the cloud agree: what the cloud is known to hold of each record, and since which of its
// versions. A record that isn't listed was never seen here, so that nothing may be written over it.
//
// Each text in the cloud carries its version and the phone that wrote it, in a field that records don't have otherwise.
#include "storage/StorageModule.h"

namespace net {

struct CloudRecordState : storage::Record {
  storage::StorageField<int64_t> version{this, "version", 1};  // the last one that was read or sent here
  storage::StorageField<int64_t> phone{this, "phone", 2};      // whose the cloud's is
  storage::StorageField<int64_t> content{this, "content", 3};  // what the cloud is known to hold; 0: unknown
  // Which one the cloud's is: later ones may not have arrived.
  storage::StorageField<int64_t> seen{this, "seen", 4};
};

struct CloudSyncData : storage::StorageModule<CloudSyncData> {
  static constexpr auto ModuleKey = "CloudSyncData";
  storage::StorageField<std::string> account{this, "account", 0};                 // whose records these are
  storage::StorageDictionary<int, CloudRecordState> records{this, "records", 0};  // by UserDataType

  CloudRecordState* Find(storage::UserDataType type) const { return records.Find(int(type)); }
  CloudRecordState& Edit(storage::UserDataType type) {
    CloudRecordState* state = Find(type);
    return state ? *state : records.Add(int(type));
  }
};

struct CloudVersion {
  int64_t number = 0;  // 0: written by a game that had none
  int64_t phone = 0;
  static int64_t ThisPhone();
  static CloudVersion Of(std::string_view bytes);
  void AddTo(std::string& bytes) const;
};

int64_t ContentOf(std::string_view bytes);  // the same for the same record, whoever wrote it and when

}  // namespace net
