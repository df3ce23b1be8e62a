#pragma once
// The one door to experiments and remote settings. Everything on the main thread; nothing waits, neither for
// the disk nor for the server, and what is said before the start has succeeded is dropped.
//
//   VxSDK::Instance().Initialize({.LocalConfig = bytes, .OnSuccess = [] { ... }});
//   if (const auto topic = VxSDK::Instance().GetTopic("poster-978m2cge2")) topic->GetBoolean("switch", false);
//   if (const auto logger = VxSDK::Instance().GetAppEventLogger()) logger->LogEvent("game_start");
//
// The game reads its posters by config::RemoteTopics, and says what it has to say by VXEventMgr.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/NamedEnum.h"
#include "core/SingletonBase.h"
#include "engine/base/Json.h"
#include "engine/loop/Cancel.h"
#include "engine/loop/Task.h"

namespace experiments {

class Experiments;  // all that runs behind the door

NAMED_ENUM(VxInitErrorCode, int32_t, AlreadyInitialized, InitializationFailed, UnexpectedException)
struct VxInitError {
  VxInitErrorCode Code = VxInitErrorCode::InitializationFailed;
  std::string Detail;
  std::string ToString() const { return core::NameOf(Code) + ": " + (Detail.empty() ? "unknown" : Detail); }
};

struct VxInitOption {
  bool IsUpgradeUser = false;           // played before there were experiments
  std::string LocalConfig, KeyPicture;  // as they lie in the content; empty: none
  std::function<void()> OnSuccess = [] {};
  std::function<void(const VxInitError&)> OnFail = [](const VxInitError&) {};
};

class VxTopic {
 public:
  VxTopic(Experiments& owner, std::string_view id) : m_owner(&owner), m_id(id) {}  // the id lives longer

  // All of them, until the next answer; null for a topic that nobody knows.
  const engine::Json* Values() const;
  bool IsRemoteConfig() const;                         // the server has chosen the player's case
  void WhenFetched(std::function<void()> then) const;  // once, with the next answer that brings it

  // --- the game doesn't call these yet ---
  // The default when the topic has no such value, or one of another kind.
  std::string GetString(std::string_view variationName, std::string_view defaultValue) const;
  double GetDouble(std::string_view variationName, double defaultValue) const;
  bool GetBoolean(std::string_view variationName, bool defaultValue) const;

 private:
  Experiments* m_owner;
  std::string_view m_id;
};

class VxAppEventLogger {
 public:
  explicit VxAppEventLogger(Experiments& owner) : m_owner(&owner) {}
  void LogEvent(std::string_view eventName, std::optional<double> eventValue = {}) const;

 private:
  Experiments* m_owner;
};

// What the game knows of its player. The content declares what there is; the rest is ignored. A change may
// put the player into another group.
class VxCustomUserProperty {
 public:
  explicit VxCustomUserProperty(Experiments& owner) : m_owner(&owner) {}
  bool IsDeclared(std::string_view propertyName) const;
  VxCustomUserProperty& Set(std::string_view propertyName, const std::string& value);
  VxCustomUserProperty& Set(std::string_view propertyName, double value);
  VxCustomUserProperty& Set(std::string_view propertyName, bool value);
  VxCustomUserProperty& SetLevel(std::string_view propertyName, int level);
  void Apply();

 private:
  Experiments* m_owner;
  bool m_isChanged = false;
};

// What the phone's services know of the player.
class VxUserProperty {
 public:
  explicit VxUserProperty(Experiments& owner) : m_owner(&owner) {}
  VxUserProperty& SetIsGdprConsentGranted(bool isGranted);
  VxUserProperty& SetCustomerUserId(const std::string& id);
  VxUserProperty& SetAfId(const std::string& id);  // of the campaign; the first one stays
  VxUserProperty& SetAppInstallId(const std::string& id);
  VxUserProperty& SetDeviceInstallId(const std::string& id);
  VxUserProperty& SetGaid(const std::string& id);
  void Apply();

 private:
  VxUserProperty& SetOnce(std::string_view key, const std::string& id);
  Experiments* m_owner;
  bool m_isChanged = false;
};

// When the player is there.
class VxSessionController {
 public:
  explicit VxSessionController(Experiments& owner) : m_owner(&owner) {}
  void StartSession() const;
  void EndSession(int64_t sessionDurationInMillis) const;
  void EnterBackground() const;
  void EnterForeground() const;

 private:
  Experiments* m_owner;
};

class VxSDK : public core::SingletonBase<VxSDK> {
 public:
  void Initialize(VxInitOption option);  // reads what was kept, beside the game
  bool IsInit() const { return m_experiments != nullptr; }
  void Close();  // with the game

  // --- nothing until the start has succeeded ---
  std::optional<VxTopic> GetTopic(std::string_view topicId) const;
  std::optional<VxAppEventLogger> GetAppEventLogger() const { return Door<VxAppEventLogger>(); }
  std::optional<VxCustomUserProperty> GetCustomUserProperty() const { return Door<VxCustomUserProperty>(); }
  std::optional<VxUserProperty> UserProperty() const { return Door<VxUserProperty>(); }
  std::optional<VxSessionController> SessionController() const { return Door<VxSessionController>(); }
  std::string DeviceId() const;  // under which the server knows this phone

 private:
  friend class core::SingletonBase<VxSDK>;
  VxSDK();
  ~VxSDK();
  template <class Part>
  std::optional<Part> Door() const {
    return m_experiments ? std::optional<Part>(*m_experiments) : std::nullopt;
  }
  engine::Task<> Begin(VxInitOption option, engine::CancelToken run);

  std::unique_ptr<Experiments> m_experiments;
  bool m_isStarting = false;
  engine::CancelSource m_run;
};

}  // namespace experiments
