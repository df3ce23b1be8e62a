/*
 * Shows icons for events that are still shut and handles taps on them. LockedIcon takes its look
 * from the event's next round and opens the preview; LockedRaceIcon only names the unlock level,
 * on the icon and in a toast. Both report being shown and being tapped.
 */
#include "home/previews/LockedIcons.h"

#include "activities/ActivitySchedule.h"
#include "activities/merge/MergeLook.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/previews/FeaturePreviewManager.h"
#include "home/previews/FeaturePreviewTable.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace home {

void LockedIcon::OnInit() {
  const enIconType type = IconInfo().Type;
  // This must come first: a passed check proves that the table has a row for the type, which is
  // why row is used below without a test.
  if (!FeaturePreviewManager::Instance().CheckLockedIconActive(type)) return DynamicDestroy();
  const auto* row = config::GameTable::FeaturePreviewTableAsset.GetByIconType(type);
  const std::string theme = FeaturePreviewManager::ScheduleOf(row->activity_type).GetUpcomingThemeId();
  if (IconView().HotfixController && !theme.empty()) IconView().HotfixController->SetTheme(theme);
  activities::MergeLook::Show(IconView().GetNode(), std::atoi(theme.c_str()));
  FeaturePreviewManager::LogLockedIconShowEvent(type);
}

void LockedIcon::OnClickBtn() {
  FeaturePreviewManager::LogLockedIconClickEvent(IconInfo().Type);
  FeaturePreviewManager::OpenPreview(IconInfo().Type, ui::UIPopDefinitionEnum::UNDEFINED);
}

int LockedRaceIcon::GetUnlockLevel() const {
  const auto* row = config::GameTable::FeaturePreviewTableAsset.GetByIconType(IconInfo().Type);
  return row ? row->unlock_level : 0;
}

// Replaces LockedIcon's version without calling it, so there is no check and no theme here. A
// level of 0 leaves the text as it was.
void LockedRaceIcon::OnInit() {
  constexpr int kLevelText = 23984;
  if (const int level = GetUnlockLevel(); level && IconView().CountDownTime_txt) {
    IconView().CountDownTime_txt->SetStringFormat(kLevelText, level);
  }
  FeaturePreviewManager::LogLockedIconShowEvent(IconInfo().Type);
}

void LockedRaceIcon::OnClickBtn() {
  FeaturePreviewManager::LogLockedIconClickEvent(IconInfo().Type);
  // Without a known level the tap is still reported, but no toast appears.
  if (const int level = GetUnlockLevel()) {
    ui::UICtrlCommonToast::OpenUI(engine::FormatText(config::GameTable::GetStr(m_toastText), level));
  }
}

}  // namespace home
