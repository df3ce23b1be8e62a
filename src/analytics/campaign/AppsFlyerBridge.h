#pragma once
// Where the player came from: the attribution service tells, once the player has agreed to be known, and the game
// server what it has heard of the same install. Links that have opened the game are followed at home.
#include "analytics/OutsideServices.h"
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace analytics {

namespace event {
inline constexpr core::Event<std::string> ResponseAbsoluteURL{"ResponseAbsoluteURL"};  // the link's value
}

class AppsFlyerBridge : public core::SingletonBase<AppsFlyerBridge> {
 public:
  void Init();
  static engine::Task<> Follow(std::string link);  // once the player is at home
  void UpdateServerUninstallToken();               // by which the service learns that the game was removed

  // Seconds until the server is asked, and once more.
  static inline float TWO_MINUTES = 120, FIVE_MINUTES = 300;

 private:
  friend class core::SingletonBase<AppsFlyerBridge>;
  AppsFlyerBridge() = default;
  engine::Task<> Run(engine::CancelToken run);
  engine::Task<> AskServer(engine::CancelToken run);
  void OnConversionData(const std::string& json);
  void OnAnswered(bool isSuccess);
  void OnDeepLink(const Attribution::DeepLink& link);
  void ReportAfResultEs(bool isSuccess) const;

  engine::CancelSource m_run;
  bool hasInit = false, appsFlyerSdkStarted = false;
  double m_startedAt = 0;  // real seconds
};

}  // namespace analytics
