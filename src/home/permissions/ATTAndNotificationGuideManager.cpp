#include "home/permissions/ATTAndNotificationGuideManager.h"

#include "analytics/Report.h"
#include "app/notifications/OrvixNotificationManager.h"
#include "core/time/TimeUtils.h"
#include "home/permissions/UICtrlNotificationGuide.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace home {

using app::OrvixNotificationManager;
using player::User;
using ui::AutoPopUIManager;

static int64_t GetCurrentSeconds() { return core::TimeUtils::DateTimeToTimestamp(core::DateTime::UtcNow()); }

static void ReportGuide(const char* event) {
  analytics::Report(event, {{"permission_content", "notification"}});
}

bool ATTAndNotificationGuideManager::CheckNotificationBaseConditions() const {
  constexpr int NOTIFICATION_MIN_LEVEL = 80, DAILY_PASS_LEVEL_THRESHOLD = 10, MAX_SHOW_TIMES = 2;
  constexpr int64_t kCooldown = 72 * 3600;
  const User& user = User::Instance();
  const int64_t closed = user.NotificationGuideLastClosedTime;
  return OrvixNotificationManager::HasNotifications() && !OrvixNotificationManager::Instance().IsSysCanPost &&
         user.MaxLevel >= NOTIFICATION_MIN_LEVEL && user.NotificationGuideShowTimes < MAX_SHOW_TIMES &&
         (closed < 1 || GetCurrentSeconds() - closed >= kCooldown) &&
         user.AttOrNotificationGuideLastShownDayN != user.Day_n &&
         user.GetDayPassLevel(0) >= DAILY_PASS_LEVEL_THRESHOLD;
}

// Whatever else has come by itself goes before it.
void ATTAndNotificationGuideManager::OnBackToMainAfterHomepageLoad() {
  if (AutoPopUIManager::Instance().PopCountExcludeAnimUI() > 0 || !CheckNotificationBaseConditions()) return;
  auto guide =
      AutoPopUIManager::CreateConfig<UICtrlNotificationGuide>(ui::UIPopDefinitionEnum::NOTIFICATION_GUIDE);
  guide.Condition = [this] { return CheckNotificationBaseConditions(); };
  guide.OpenCallback = [] {
    User& user = User::Instance();
    ++user.NotificationGuideShowTimes;
    user.AttOrNotificationGuideLastShownDayN = user.Day_n.Get();
    ReportGuide("Permission_Guide_Show");
  };
  AutoPopUIManager::Instance().OpenUI(std::move(guide));
}

void ATTAndNotificationGuideManager::OpenNotificationSystemSettings() {
  OrvixNotificationManager::Instance().OpenSystemSettingOnly();
  ReportGuide("Permission_Guide_Setting_Click");
}

void ATTAndNotificationGuideManager::OnNotificationGuideClosed() {
  User::Instance().NotificationGuideLastClosedTime = GetCurrentSeconds();
}

}  // namespace home
