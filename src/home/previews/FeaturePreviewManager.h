#pragma once
// Announces events that the player can't take part in yet: a locked icon at home from one level on, a pop-up
// that introduces the event at another. Of two events that exclude each other, the one that opens first is
// announced. An experiment that is over has switched all of it off.
//
//   { "icon_type": 60, "activity_type": 11,
//     "unlock_level": 40, "icon_show_level": 30, "preview_popup_level": 35 }
//
// in FeaturePreviewTable, a line in LockedIcons.h and one in icons/RegisteredIcons.cpp announce another one.
#include <map>

#include "core/SingletonBase.h"
#include "home/HomeIcons.h"
#include "home/HomePosters.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace activities {
class ActivitySchedule;
}

namespace home {

class FeaturePreviewManager;
struct FeaturePreviewTableData;

// Answers the registry of icons for one locked icon.
class LockedIconHelper : public IIconManager {
 public:
  LockedIconHelper(FeaturePreviewManager& manager, enIconType type) : m_manager(manager), m_iconType(type) {}
  enIconType IconType() const override { return m_iconType; }
  bool CheckIconActive() override;

 private:
  FeaturePreviewManager& m_manager;
  enIconType m_iconType;
};

class FeaturePreviewManager : public core::SingletonBase<FeaturePreviewManager> {
 public:
  FeaturePreviewManager();
  void Init() { TryDownloadPreviewRes(); }
  bool IsFeatureEnabled() const { return m_isEnabled; }
  void SetFeatureEnabled(bool isEnabled) { m_isEnabled = isEnabled; }
  bool IsResReady();  // its content is on the phone

  IIconManager* GetIconManager(enIconType type);
  bool CheckLockedIconActive(enIconType type);
  // As the player asked for it, or at its place among the pop-ups of home. Races have none.
  static void OpenPreview(enIconType type, ui::UIPopDefinitionEnum place);

  // By the event's ActivityID. Nobody knows when one comes that isn't in the game: it has an empty one.
  static const activities::ActivitySchedule& ScheduleOf(int activity);

  static void LogLockedIconShowEvent(enIconType type);
  static void LogLockedIconClickEvent(enIconType type);

 private:
  void OnMaxLevelAddSuccess() { CheckAndNotifyIconVisible(); }
  void OnActivityChanged(int activity);
  void OnNetworkChange(bool isConnected);
  void TryDownloadPreviewRes();
  void CheckAndNotifyIconVisible();
  void TryRefreshPreviewIconByActivity(int activity);
  void PopPreviewUI(const FeaturePreviewTableData& row);

  std::map<enIconType, LockedIconHelper> m_iconHelpers;
  bool m_isEnabled = Poster_PreExperience::FeaturePreviewSwitch();
  bool m_resReady = false, m_isDownloading = false;
};

}  // namespace home
