#pragma once
// Who plays much and doesn't let the game send messages is told what he misses: twice at most, some days apart.
#include "core/SingletonBase.h"

namespace home {

class ATTAndNotificationGuideManager : public core::SingletonBase<ATTAndNotificationGuideManager> {
 public:
  void OnBackToMainAfterHomepageLoad();
  bool CheckNotificationBaseConditions() const;
  void OpenNotificationSystemSettings();
  void OnNotificationGuideClosed();
};

}  // namespace home
