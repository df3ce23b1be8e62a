#pragma once
// A track of prizes for new players: one after so many levels passed, each once. It has no end in time. It is
// there for those who began with it: whoever had passed levels before doesn't see it.
#include "activities/EventProgress.h"
#include "core/SingletonBase.h"
#include "events/milestone/MilestoneTable.h"
#include "home/HomeIcons.h"
#include "storage/StorageModule.h"

namespace events {

struct MilestoneData : storage::StorageModule<MilestoneData> {
  static constexpr auto ModuleKey = "MilestoneData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::milestone, storage::CsDataPriority::Third,
                                           storage::CsDataPriority::Third, 3};
  storage::StorageList<int> claimedLevels{this, "claimedLevels", 1};  // milestone_level, in order of claiming
  storage::StorageField<int> passedLevel{this, "passedLevel", 2};     // while the track was there
};

class MilestoneManager : public core::SingletonBase<MilestoneManager>, public home::IIconManager {
 public:
  void Init();  // once the player is signed in
  home::enIconType IconType() const override { return home::enIconType::enMilestone; }
  bool CheckIconActive() override { return IsOpen(); }
  bool IsOpen();
  EventProgress Progress() const;  // for its page, its icon and its banner

  // The experiment that brings the track; it is over. Tests set it.
  static inline bool (*IsFeatureEnabled)() = nullptr;

 private:
  friend class core::SingletonBase<MilestoneManager>;
  MilestoneManager();
  bool IsLive() const;  // it counts, whether or not its content is there
  void OnMaxLevelAdd();
  void OnNetworkChange(bool isConnected);
  void TryDownloadMilestoneRes();
  bool TryClaimMilestoneReward();
  void OnClaimRewardComplete();

  bool m_isDownloading = false;
};

namespace event {
inline constexpr core::Event<> OnMilestoneChestLevelChanged{"OnMilestoneChestLevelChanged"};
}

}  // namespace events
