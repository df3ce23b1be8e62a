#pragma once
// The two services outside the game that hear of its milestones. The phone's own layer hands them in; without
// them nothing is sent.
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "core/ServiceBase.h"

namespace analytics {

// Counts the players and their ways through the game, takes the crash reports, and has the messages for them.
class PlatformAnalytics : public core::ServiceBase<PlatformAnalytics> {
 public:
  using Parameters = std::vector<std::pair<std::string, std::variant<std::string, double>>>;
  // Answered from any thread, with the id of this installation, which may be empty, or why it doesn't start.
  struct Start {
    bool isAvailable = false;
    std::string appInstanceId, failReason;
  };
  virtual void Begin(std::function<void(Start)> answer) { answer({.failReason = "not on this device"}); }
  virtual void LogEvent(std::string_view /*name*/, const Parameters&) {}
  virtual void SetCrashUser(const std::string& /*id*/) {}
  virtual void SetCrashKey(std::string_view /*key*/, const std::string& /*value*/) {}
};

// Knows which campaign brought the player.
class Attribution : public core::ServiceBase<Attribution> {
 public:
  using Values = std::vector<std::pair<std::string, std::string>>;
  virtual std::string Id() { return {}; }  // of this install; what it knows comes to AppsFlyerHelper
  virtual void LogEvent(std::string_view /*name*/, const Values&) {}
  // By which it learns that the game was removed.
  virtual void SetUninstallToken(const std::string& /*token*/) {}
};

}  // namespace analytics
