#include "home/icons/RegisteredIcons.h"

#include "account/returning/UICtrlIconRestoreProgress.h"
#include "activities/Activities.h"
#include "home/previews/FeaturePreviewManager.h"
#include "home/previews/LockedIcons.h"

namespace home {

// Events bring their own (activities/Activities.h). Another icon adds its line here.
std::vector<RegisteredIcon> RegisteredIcons() {
  std::vector<RegisteredIcon> icons = activities::ActivityList::All().Icons();
  const auto locked = [](enIconType type) { return FeaturePreviewManager::Instance().GetIconManager(type); };
  icons.push_back(IconOf<UICtrlIconMerge2Locked>(locked(enIconType::enMerge2Locked)));
  icons.push_back(IconOf<UICtrlIconMerge3Locked>(locked(enIconType::enMerge3Locked)));
  icons.push_back(IconOf<UICtrlIconWaterRaceLocked>(locked(enIconType::enWaterRaceLocked)));
  icons.push_back(IconOf<UICtrlIconRaceVoyageLocked>(locked(enIconType::enRaceVoyageLocked)));
  icons.push_back(IconOf<UICtrlIconMerge5Locked>(locked(enIconType::enMerge5Locked)));
  icons.push_back(IconOf<UICtrlIconMerge4Locked>(locked(enIconType::enMerge4Locked)));
  icons.push_back(IconOf<account::UserProgressRestoreManager, account::UICtrlIconRestoreProgress>());
  return icons;
}

}  // namespace home
