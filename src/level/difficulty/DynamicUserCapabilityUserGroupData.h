#pragma once
// What is kept of the player's ability group, and of the stretch of levels after which it is judged again.
#include "storage/StorageModule.h"

namespace level {

struct DynamicUserCapabilityUserGroupData : storage::StorageModule<DynamicUserCapabilityUserGroupData> {
  static constexpr auto ModuleKey = "DynamicUserCapabilityUserGroupData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::dynamic_user_capability_group,
                                           storage::CsDataPriority::First, storage::CsDataPriority::First, 1};
  storage::StorageField<std::string> current_ability_group{this, "current_ability_group", 1};
  storage::StorageField<std::string> last_ability_group{this, "last_ability_group", 2};  // before that
  // Where the player joined; 0 later on.
  storage::StorageField<int> upgrade_at_level{this, "upgrade_at_level", 3};
  storage::StorageField<int> rule_version{this, "rule_version", 4};  // 1 once the player has
  storage::StorageField<int> current_segment_start_level{this, "current_segment_start_level", 5};
  // The next two are read by no feature any more; players have them.
  storage::StorageField<int> last_segment_start_level{this, "last_segment_start_level", 6};
  storage::StorageField<int> last_segment_end_level{this, "last_segment_end_level", 7};
  // The player's totals as the stretch began, and what the last one added to them.
  storage::StorageField<float> predict_moves_segment_baseline{this, "predict_moves_segment_baseline", 8};
  storage::StorageField<float> predict_add5steps_show_num_segment_baseline{
      this, "predict_add5steps_show_num_segment_baseline", 9};
  storage::StorageField<float> predict_moves_last_segment{this, "predict_moves_last_segment", 10};
  storage::StorageField<float> predict_add5steps_show_num_last_segment{
      this, "predict_add5steps_show_num_last_segment", 11};
  // Read by no feature any more; players have it.
  storage::StorageField<int> last_segment_closed_at_level{this, "last_segment_closed_at_level", 12};
  // Ms since 1970.
  // Read by no feature any more; players have it.
  storage::StorageField<int64_t> last_segment_committed_at{this, "last_segment_committed_at", 13};
};

}  // namespace level
