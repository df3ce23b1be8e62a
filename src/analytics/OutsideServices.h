#pragma once
// The two services outside the game that hear of its milestones. The phone's own layer hands them in; without
// them nothing is sent.
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "core/OutsideService.h"

namespace analytics {

// Counts the players and their ways through the game, takes the crash reports, and has the messages for them.
class PlatformAnalytics : public core::OutsideService<PlatformAnalytics, class NoPlatformAnalytics> {
 public:
  using Parameters = std::vector<std::pair<std::string, std::variant<std::string, double>>>;
  // Answered from any thread, with the id of this installation, which may be empty, or why it doesn't start.
  struct Start {
    bool isAvailable = false;
    std::string appInstanceId, failReason;
  };
  virtual void Begin(std::function<void(Start)> answer) = 0;
  virtual void LogEvent(std::string_view name, const Parameters& parameters) = 0;
  virtual void SetCrashUser(const std::string& id) = 0;
  virtual void SetCrashKey(std::string_view key, const std::string& value) = 0;
};

class NoPlatformAnalytics : public PlatformAnalytics {
 public:
  void Begin(std::function<void(Start)> answer) override { answer({.failReason = "not on this device"}); }
  void LogEvent(std::string_view, const Parameters&) override {}
  void SetCrashUser(const std::string&) override {}
  void SetCrashKey(std::string_view, const std::string&) override {}
};

// Knows which campaign brought the player.
class Attribution : public core::OutsideService<Attribution, class NoAttribution> {
 public:
  using Values = std::vector<std::pair<std::string, std::string>>;
  // A link that has opened the game, or led to its installation.
  struct DeepLink {
    enum class Status { FOUND, NOT_FOUND, ERROR } status = Status::NOT_FOUND;
    std::string mediaSource, campaign, campaignId;
    std::string data;   // JSON; may name a "deep_link_value"
    std::string error;  // "TIMEOUT"
  };
  // Answered from any thread.
  struct Answers {
    std::function<void(std::string json)> conversionData;  // where the player came from
    std::function<void(std::string why)> noConversionData;
    std::function<void(DeepLink)> deepLink;
  };
  virtual void Begin(const std::string& accountKey, const std::string& appId, const Answers& answers) = 0;
  virtual void Start(const std::string& customerId) = 0;
  virtual std::string Id() = 0;  // of this install
  virtual void LogEvent(std::string_view name, const Values& values) = 0;
  // By which it learns that the game was removed.
  virtual void SetUninstallToken(const std::string& token) = 0;
};

class NoAttribution : public Attribution {
 public:
  void Begin(const std::string&, const std::string&, const Answers& answers) override {
    answers.noConversionData("not on this device");
  }
  void Start(const std::string&) override {}
  std::string Id() override { return {}; }
  void LogEvent(std::string_view, const Values&) override {}
  void SetUninstallToken(const std::string&) override {}
};

}  // namespace analytics
