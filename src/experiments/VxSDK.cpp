/*
 * Starts experiments without holding up the game and hands out small parts, such as VxTopic or
 * VxUserProperty, that forward to the one Experiments object. Initialize runs Begin, which reads
 * the kept memory and the local config on the serial queue and sets m_experiments last; until then
 * the getters return nothing. A part holds a bare pointer to Experiments, so it must not be used
 * after Close. The property parts gather changes in m_isChanged, and a new config is asked for
 * only in Apply.
 */
#include "experiments/VxSDK.h"

#include "experiments/Experiments.h"

namespace experiments {

using ContentType = CustomUserProperties::ContentType;

// ---------------------------------------------------------------- start and end

VxSDK::VxSDK() = default;
VxSDK::~VxSDK() = default;

void VxSDK::Initialize(VxInitOption option) {
  if (m_experiments || m_isStarting) {
    return option.OnFail(
        {VxInitErrorCode::AlreadyInitialized, "Initialize called again, the SDK is already initialized"});
  }
  // Set before Begin runs, so that a second Initialize is refused during the reading too, when
  // m_experiments is still null.
  m_isStarting = true;
  Begin(std::move(option), m_run.Token()).Start();
}

engine::Task<> VxSDK::Begin(VxInitOption option, engine::CancelToken) {
  struct Kept {
    std::shared_ptr<Memory> memory;
    std::shared_ptr<const LocalConfig> config;
  };
  std::string failure;
  try {
    // The job owns copies of both texts, because it runs on the queue, apart from this coroutine.
    const auto read = [bytes = option.LocalConfig, picture = option.KeyPicture] {
      return Kept{std::make_shared<Memory>(), LocalConfig::Decipher(bytes, picture)};
    };
    const Kept kept = co_await core::SerialQueue::Run(read);
    auto experiments = std::make_unique<Experiments>(kept.memory, kept.config.get(), option.IsUpgradeUser);
    // An empty job: once it has had its turn, whatever the constructor put on the queue before it
    // is done as well.
    const auto written = [] {};
    co_await core::SerialQueue::Run(written);  // a group that the player has seen outlives a crash
    // Only here does IsInit turn true, so nobody gets a part while the queue is still being waited
    // for.
    m_experiments = std::move(experiments);
  } catch (const std::exception& e) {
    failure = e.what();
  }
  m_isStarting = false;
  // The object decides, not the text: an exception may come with an empty message, which ToString
  // then shows as "unknown".
  if (!m_experiments) {
    option.OnFail({VxInitErrorCode::UnexpectedException, failure});
    co_return;
  }
  // The callback can already use the parts, and what it sets is there before Start runs.
  option.OnSuccess();
  m_experiments->Start();
}

void VxSDK::Close() {
  m_run.Cancel();
  m_isStarting = false;
  m_experiments.reset();
}

// A result says only that experiments have started, not that the topic exists; for an unknown one
// Values is null and the getters give their defaults.
std::optional<VxTopic> VxSDK::GetTopic(std::string_view topicId) const {
  return m_experiments ? std::optional(VxTopic(*m_experiments, topicId)) : std::nullopt;
}

std::string VxSDK::DeviceId() const {
  return m_experiments ? m_experiments->memory.shared.Text(keys::DeviceId) : "";
}

// ---------------------------------------------------------------- topics and events

const Json* VxTopic::Values() const { return m_owner->topics.Values(m_id); }
bool VxTopic::IsRemoteConfig() const { return m_owner->topics.IsRemote(m_id); }
void VxTopic::WhenFetched(std::function<void()> then) const {
  m_owner->topics.WhenFetched(m_id, std::move(then));
}

std::string VxTopic::GetString(std::string_view variationName, std::string_view defaultValue) const {
  const Json* values = Values();
  const Json* value = values ? values->Find(variationName) : nullptr;
  return value && value->IsString() ? value->AsString() : std::string(defaultValue);
}
double VxTopic::GetDouble(std::string_view variationName, double defaultValue) const {
  const Json* values = Values();
  return values ? (*values)[variationName].AsDouble(defaultValue) : defaultValue;
}
bool VxTopic::GetBoolean(std::string_view variationName, bool defaultValue) const {
  const Json* values = Values();
  return values ? (*values)[variationName].AsBool(defaultValue) : defaultValue;
}

void VxAppEventLogger::LogEvent(std::string_view eventName, std::optional<double> eventValue) const {
  m_owner->events.Log(eventName, eventValue);
}

// ---------------------------------------------------------------- what is known of the player

bool VxCustomUserProperty::IsDeclared(std::string_view propertyName) const {
  return m_owner->properties.IsDeclared(propertyName);
}
VxCustomUserProperty& VxCustomUserProperty::Set(std::string_view propertyName, const std::string& value) {
  // The |= calls SetCustom each time, where a short-circuiting || would skip it once an earlier
  // change in the chain had been noted.
  m_isChanged |= m_owner->properties.SetCustom(propertyName, value, ContentType::STRING);
  return *this;
}
VxCustomUserProperty& VxCustomUserProperty::Set(std::string_view propertyName, double value) {
  m_isChanged |= m_owner->properties.SetCustom(propertyName, value, ContentType::NUMBER);
  return *this;
}
// A bare string literal would land here and not in the text overload, since a pointer converts to
// bool before it converts to std::string. Texts must therefore come as std::string, as VXEventMgr
// passes them.
VxCustomUserProperty& VxCustomUserProperty::Set(std::string_view propertyName, bool value) {
  m_isChanged |= m_owner->properties.SetCustom(propertyName, value, ContentType::BOOLEAN);
  return *this;
}
VxCustomUserProperty& VxCustomUserProperty::SetLevel(std::string_view propertyName, int level) {
  m_isChanged |= m_owner->properties.SetCustom(propertyName, level, ContentType::LEVEL);
  return *this;
}
void VxCustomUserProperty::Apply() {
  // When nothing was accepted there is neither a save nor a request. The mark isn't reset, but
  // each GetCustomUserProperty gives a fresh part, so it lasts for one chain of calls.
  if (!m_isChanged) return;
  m_owner->memory.account.Save();
  m_owner->fetch.RefreshConfig(RequestReason::CUSTOM_AUDIENCE_CHANGE);
}

VxUserProperty& VxUserProperty::SetIsGdprConsentGranted(bool isGranted) {
  Settings& shared = m_owner->memory.shared;
  m_isChanged |= shared.Set(keys::GdprConsentStatus, isGranted ? "b" : "c");
  // A refusal also takes back the advertising id. The time below is written only while it is null,
  // so granting, refusing and granting again keeps the first one.
  if (!isGranted) shared.Set(keys::AdvertisingId, Json());
  if (isGranted && shared[keys::FirstGrantGdprDateTime].IsNull())
    shared.Set(keys::FirstGrantGdprDateTime, core::DateTime::UtcNow());
  return *this;
}
VxUserProperty& VxUserProperty::SetOnce(std::string_view key, const std::string& id) {
  m_isChanged |= m_owner->properties.SetOnce(key, id);
  return *this;
}
VxUserProperty& VxUserProperty::SetCustomerUserId(const std::string& id) {
  m_isChanged |= m_owner->properties.Set(keys::CustomerUserId, id);
  return *this;
}
VxUserProperty& VxUserProperty::SetAppInstallId(const std::string& id) {
  SetOnce(keys::DeviceId, id);  // until the server has a better one
  return SetOnce(keys::AppInstallId, id);
}
VxUserProperty& VxUserProperty::SetAfId(const std::string& id) { return SetOnce(keys::AfId, id); }
VxUserProperty& VxUserProperty::SetDeviceInstallId(const std::string& id) {
  return SetOnce(keys::DeviceInstallId, id);
}
// What the phone says now. One that the player has deleted comes as zeros: whoever knew it has to hear of that.
VxUserProperty& VxUserProperty::SetGaid(const std::string& id) {
  // "0000-0000" has nothing but zeros and dashes and counts as deleted. So would an empty text,
  // which is why the condition below rules that out separately. Zeros are stored only over an id
  // that was known; a real id is stored in either case.
  const bool isDeleted = id.find_first_not_of("0-") == id.npos;
  const bool isKnown = !m_owner->memory.shared.Text(keys::AdvertisingId).empty();
  if (!id.empty() && (isKnown || !isDeleted)) m_isChanged |= m_owner->properties.Set(keys::AdvertisingId, id);
  return *this;
}

void VxUserProperty::Apply() {
  // Saved even without m_isChanged, because clearing the advertising id and noting the first
  // consent don't set that mark.
  m_owner->memory.shared.Save();
  if (m_isChanged) m_owner->fetch.RefreshConfig(RequestReason::CUSTOM_AUDIENCE_CHANGE);
}

// ---------------------------------------------------------------- sessions

void VxSessionController::StartSession() const { m_owner->StartSession(); }
void VxSessionController::EndSession(int64_t sessionDurationInMillis) const {
  // Converted before dividing, so the fraction stays: 90500 ms become 90.5 s.
  m_owner->EndSession(double(sessionDurationInMillis) / 1000);
}
void VxSessionController::EnterBackground() const { m_owner->EnterBackground(); }
void VxSessionController::EnterForeground() const { m_owner->EnterForeground(); }

}  // namespace experiments
