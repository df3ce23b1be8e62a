/*
 * Collects what the server is told of the phone and the player, and works out which of it a
 * request has to carry. Fill and Refresh write the phone's facts into the shared and the account's
 * settings; FactsForTests and GetDue read them from there, so Fill comes first. ReadDeclared loads
 * the properties that the game may set, and SetCustom checks against them. After a request has
 * succeeded, ServerHas records what was sent, and the next GetDue compares with that record.
 */
#include "experiments/UserProperties.h"

#include <algorithm>
#include <cmath>

#include "app/device/PlatformPropertyManager.h"
#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"

namespace experiments {

using app::PlatformPropertyManager;
using core::DateTime;
using ContentType = CustomUserProperties::ContentType;

namespace {

// What the phone doesn't know becomes null, which GetDue leaves out of requests. A fraction is cut
// off.
template <class T>
Json Known(const std::optional<T>& value) {
  return value ? Json(int64_t(*value)) : Json();
}
Json Known(const std::string& text) { return text.empty() ? Json() : Json(text); }

}  // namespace

void UserProperties::Fill(bool isUpgradeUser) {
  const auto& phone = PlatformPropertyManager::Instance();
  Settings& shared = m_memory.shared;
  // Keeps the first value that was stored. The plain calls of Set below follow the phone instead,
  // as an update of the system or of the game changes those values.
  const auto fillIn = [&](std::string_view key, const Json& value) {
    if (shared[key].IsNull()) shared.Set(key, value);
  };
  // Once the last version name is stored the answer is frozen; a later start can't change it.
  if (shared[keys::SharedLastAppVersionName].IsNull())
    shared.Set(keys::IsUpgradeFromAppVersionWithoutVx, isUpgradeUser);
  // A number is drawn at each start, but only the first is kept. ChooseLocalCases picks cases by
  // it, so it has to stay the same.
  fillIn(keys::VxSegment, core::Utils::RandomRange(0, 100));
  fillIn(keys::BundleId, Known(phone.GetBundleId()));
  fillIn(keys::Platform, "Android");
  fillIn(keys::DeviceType, phone.GetDeviceType());
  shared.Set(keys::OsVersion, Known(phone.GetOsVersion()));
  shared.Set(keys::AppVersion, Known(phone.GetAppVersion()));
  shared.Set(keys::DeviceModel, Known(phone.GetDeviceModel()));
  shared.Set(keys::DeviceBrand, Known(phone.GetDeviceBrand()));
  shared.Set(keys::ScreenWidth, Known(phone.GetScreenWidthInDp()));
  shared.Set(keys::ScreenHeight, Known(phone.GetScreenHeightInDp()));
  shared.Set(keys::ScreenWidthInPx, Known(phone.GetScreenWidthInPx()));
  shared.Set(keys::ScreenHeightInPx, Known(phone.GetScreenHeightInPx()));
  Refresh();

  Settings& account = m_memory.account;
  // Only until the account has a last version name, so that later updates don't overwrite the
  // version it began with.
  if (account[keys::IsolatedLastAppVersionName].IsNull()) {
    account.Set(keys::InstallAppVersion, Known(phone.GetAppVersion()));
    account.Set(keys::AccountId, Known(m_memory.accountId));
  }
}

void UserProperties::Refresh() {
  const auto& phone = PlatformPropertyManager::Instance();
  Settings& shared = m_memory.shared;
  // The offset is in seconds, and its sign is written apart so that hours and minutes come out
  // positive: 19800 gives 330 minutes and "UTC+05:30", -12600 gives 210 and "UTC-03:30". An
  // unknown zone is written as "UTC+00:00".
  const int zone = phone.GetTimezone().value_or(0), minutes = std::abs(zone) / 60;
  shared.Set(keys::TimeZone,
             engine::Format("UTC{}{:02}:{:02}", zone < 0 ? '-' : '+', minutes / 60, minutes % 60));
  shared.Set(keys::Language, Known(phone.GetLocaleLanguage()));
  shared.Set(keys::LocaleCountry, Known(phone.GetLocaleCountry()));
  shared.Set(keys::SimCountry, Known(phone.GetSimCountry()));
  shared.Set(keys::FontSize, phone.GetSystemFontSize());
  shared.Set(keys::MemSize, Known(phone.GetMemorySize()));
  shared.Set(keys::CPUCores, Known(phone.GetCpuCoreCount()));
  shared.Set(keys::CPUMaxFreq, Known(phone.GetMaxCpuFreq()));
}

LocalTests::Facts UserProperties::FactsForTests() const {
  const Settings& shared = m_memory.shared;
  LocalTests::Facts facts;
  for (const std::string_view key : {keys::Platform, keys::DeviceBrand, keys::DeviceModel, keys::BundleId,
                                     keys::AppVersion, keys::OsVersion}) {
    facts.emplace(key, shared[key]);
  }
  // The plain number of seconds, not the text that Refresh stores under the same key.
  facts.emplace(keys::TimeZone, PlatformPropertyManager::Instance().GetTimezone().value_or(0));
  // The country of the SIM card goes first; that of the locale stands in when there is none.
  facts.emplace("region",
                shared[shared.Text(keys::SimCountry).empty() ? keys::LocaleCountry : keys::SimCountry]);
  return facts;
}

// An empty value is refused and a stored one is never replaced; both return false.
bool UserProperties::SetOnce(std::string_view key, const std::string& value) {
  return !value.empty() && m_memory.shared.Text(key).empty() && Set(key, value);
}

// ---------------------------------------------------------------- what the game says of the player

CustomUserProperties UserProperties::Custom() const {
  const std::string text = m_memory.account.Text(keys::CustomUserProperties);
  CustomUserProperties properties;
  if (!text.empty()) {
    // The assignment comes after the parsing, so a text that can't be read leaves the properties
    // empty, at version 0.
    engine::Guarded("what is known of the player", [&] { properties = CustomUserPropertiesFormat(text); });
  }
  return properties;
}

void UserProperties::ReadDeclared() {
  // Cleared first: if the text can't be parsed, nothing is declared and SetCustom refuses every
  // name.
  m_declared.clear();
  engine::Guarded("the properties of players", [&] {
    const std::string text = m_memory.shared.Text(keys::CustomAudiencePropertyMetas);
    for (auto& meta : CustomAudiencePropertyMetasFormat(text)) m_declared[meta.Field] = std::move(meta);
  });
}

// Returns false, and stores nothing, for a name that isn't declared, for another type than the
// declared one, and for a value outside the declared list.
bool UserProperties::SetCustom(std::string_view name, Json value, ContentType type) {
  const auto declared = m_declared.find(name);
  if (declared == m_declared.end() || declared->second.Type != type) return false;
  const std::vector<std::string>& values = declared->second.SelectValues;
  const auto isValue = [&](const std::string& allowed) {
    if (type == ContentType::STRING) return allowed == value.AsString();
    // Allowed numbers are declared as texts, so they are parsed and compared with a small
    // tolerance: 0.1 + 0.2 still matches "0.3". A text that is no number matches nothing.
    const std::optional<double> number = DoubleOf(allowed);
    return number && std::abs(*number - value.AsDouble()) < 1e-9;
  };
  // For switches and levels the list of values isn't looked at, even if there is one.
  const bool isFree = type == ContentType::BOOLEAN || type == ContentType::LEVEL || values.empty();
  if (!isFree && std::ranges::none_of(values, isValue)) return false;

  CustomUserProperties properties = Custom();
  // Grows with each accepted call, also when the value is the same as before.
  ++properties.Version;
  const auto at =
      std::ranges::find_if(properties.Properties, [&](const auto& each) { return each.first == name; });
  // One entry for each name: a known one is replaced in its place, a new one goes to the end.
  if (at == properties.Properties.end()) {
    properties.Properties.push_back({std::string(name), {type, std::move(value)}});
  } else {
    at->second = {type, std::move(value)};
  }
  return m_memory.account.Set(keys::CustomUserProperties, StringFormat(properties));
}

// ---------------------------------------------------------------- requests

const Json& UserProperties::Value(const keys::UserProperty& property) const {
  return (property.isOfAccount ? m_memory.account : m_memory.shared)[property.key];
}

Json UserProperties::OfServer() const {
  Json told = Json::Object();
  const std::string text = m_memory.account.Text(keys::LastServerSideUserProperty);
  if (!text.empty()) {
    // If the text can't be read, the server counts as knowing nothing, and all values look new
    // again.
    engine::Guarded("what the server knows", [&] { told = Json::Parse(text, "properties"); });
  }
  return told;
}

std::vector<UserProperties::Due> UserProperties::GetDue() const {
  const Json told = OfServer();
  const std::optional<DateTime> last = m_memory.account.Time(keys::LastRequestSucceedTime);
  // By the player's local day, and true when no request has succeeded yet.
  const bool isFirstToday = !last || !last->ToLocalTime().IsSameDay(DateTime::Now());
  const bool hasId = !m_memory.shared[keys::DeviceId].IsNull();
  std::vector<Due> due;
  for (const keys::UserProperty& property : keys::UserProperties) {
    const Json& value = Value(property);
    // The second kind goes out in full with the first request of a day, and after that only where
    // the value differs from what the server was told. The last kind goes out only as long as
    // there is no device id.
    const bool isDue = property.told == keys::Told::Always    ? true
                       : property.told == keys::Told::WhenNew ? isFirstToday || told[property.key] != value
                                                              : !hasId;
    // Null and empty values are left out, so a value that has become empty isn't reported.
    if (isDue && !value.IsNull() && value != Json("")) due.push_back({&property, value});
  }
  return due;
}

bool UserProperties::IsNewToServer(const std::vector<Due>& due) const {
  const Json told = OfServer();
  // Being due isn't enough: a property that is sent each time counts as new only if its value has
  // changed.
  return std::ranges::any_of(due, [&](const Due& each) { return told[each.property->key] != each.value; });
}

// Takes the list that was sent, and only after the request succeeded; otherwise GetDue would hold
// back values that the server never got.
void UserProperties::ServerHas(const std::vector<Due>& due) {
  Json told = OfServer();
  // Added to what was told before. A list may carry only the changes, and without the rest the
  // other values would look new next time.
  for (const auto& [property, value] : due) told.Set(property->key, value);
  m_memory.account.Set(keys::LastServerSideUserProperty, told.Dump());
  m_memory.account.Set(keys::LastRequestSucceedTime, DateTime::UtcNow());
}

}  // namespace experiments
