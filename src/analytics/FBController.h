#pragma once
// What the platform's analytics are told, once they have started. Those of players who are counted twice send
// nothing but what they paid.
//
//   FBController::Instance().LogEvent("level_100_complete");
#include <string>
#include <string_view>

#include "analytics/OutsideServices.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace analytics {

class FBController : public core::SingletonBase<FBController> {
 public:
  void CheckAndFixDependencies();  // starts them, once the player has agreed
  bool IsAvailable() const;

  void LogEvent(std::string_view name);
  void LogRevenue001Event(std::string_view name, double value, const std::string& currency);
  // Of every player.
  void LogRevenue001Event_(std::string_view name, double value, const std::string& currency);
  void LogAdImpressionData(const std::string& networkName, const std::string& adUnitIdentifier,
                           const std::string& adFormat, double revenue);

  // What the crash report says.
  void SetFireBaseCustomKey(const std::string& eventName);  // the last thing that happened
  void SetAdShowNetworknameKey(const std::string& value);   // the advert on the screen; empty: none

  void OnTokenReceived(std::string token);  // from any thread: where messages reach this phone
  const std::string& CachedFcmToken() const { return m_cachedFcmToken; }

 private:
  friend class core::SingletonBase<FBController>;
  FBController() = default;
  engine::Task<> Begin();
  void OnStarted(const PlatformAnalytics::Start& start);
  void Log(std::string_view name, const PlatformAnalytics::Parameters& parameters);
  void UpdateToken(const std::string& token);

  bool m_isAvailable = false;
  std::string m_cachedFcmToken;
};

}  // namespace analytics
