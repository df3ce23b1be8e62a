#pragma once
// What is kept of somebody who came back: the levels that are made easier, which other phones hear of, and what has
// become of the old progress, which concerns this one alone.
#include "storage/StorageModule.h"

namespace account {

using storage::StorageField;

enum class ProtectType { None, Return, Reinstall };

enum class RestoreProgressStatus { None, PendingConfirm, UserRejected, Restored, EntryActive };

struct ReturnProtectLocalData : storage::StorageModule<ReturnProtectLocalData> {
  static constexpr auto ModuleKey = "ReturnProtectLocalData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::return_protect,
                                           storage::CsDataPriority::First, storage::CsDataPriority::First, 1};

  StorageField<int> protect_type{this, "protect_type", 1};        // a ProtectType
  StorageField<int> consumed_levels{this, "consumed_levels", 2};  // won since it began
  StorageField<int64_t> trigger_time{this, "trigger_time", 3};    // of the last one after a reinstall; ticks

  StorageField<int> restore_status{this, "restore_status", 0};  // a RestoreProgressStatus,
  // The next two are read by no feature any more; players have them.
  StorageField<int64_t> restore_check_time{this, "restore_check_time", 0};  // and since when; ticks
  StorageField<bool> reinstall_completed{this, "reinstall_completed", 0, true};

  // The old game, as it was found.
  StorageField<int> restore_since_days{this, "restore_since_days", 0};
  StorageField<int> restore_old_level{this, "restore_old_level", 0};
  StorageField<int> restore_old_coin{this, "restore_old_coin", 0};
  StorageField<int> restore_last_active_dayn{this, "restore_last_active_dayn", 0};

  // The new one has an account of its own meanwhile. Device ids are what the phone signs in by.
  StorageField<bool> is_temp_account_active{this, "is_temp_account_active", 0};
  StorageField<bool> restore_entry_active{this, "restore_entry_active", 0};  // the icon at home
  StorageField<std::string> original_device_id{this, "original_device_id", 0};
  StorageField<std::string> temp_device_id{this, "temp_device_id", 0};
  StorageField<std::string> temp_user_id{this, "temp_user_id", 0};  // who plays the new game
};
inline ReturnProtectLocalData& ProtectData() { return ReturnProtectLocalData::Instance(); }

}  // namespace account
