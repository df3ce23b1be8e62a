/*
 * Fixes the spelling of words as compile-time views, so that code names a constant instead of
 * typing a literal. The first namespace holds keys of properties and settings and gathers them in
 * two tables: one tells for each property when it is sent and where in the message it goes, the
 * other lists the remaining settings by key alone. The second namespace holds the fields of forms,
 * answers and events. Nothing here runs or changes, and a loop over a table sees only its rows, so
 * a constant and its row belong together.
 */
#pragma once
// The words of experiments: under which they keep what they know, in settings.json and its companions, and by
// which they speak with their server. Players' phones have the former: never change one. The stand-in reads
// the latter here (tools/serve/experiments.py).
#include <string_view>

namespace experiments::keys {

using Word = std::string_view;

// ---------------------------------------------------------------- what is known of the player and the phone

inline constexpr Word TimeZone = "timeZone";
// These views look at string literals, which live as long as the program, so they may be copied
// and kept. Comparing them compares characters and their case: "deviceId" and "deviceID" would be
// two keys.
inline constexpr Word DeviceId = "deviceId";
// Told::WithoutId in the table, where DeviceId is Told::Always: this one goes out only while the
// phone has no id yet. Both go to user/device, and only their spelling keeps them apart.
inline constexpr Word ClientDeviceId = "clientDeviceId";
inline constexpr Word VxUid = "vxUid";
inline constexpr Word BundleId = "bundleId";
inline constexpr Word Platform = "platform";
inline constexpr Word IsUpgradeFromAppVersionWithoutVx = "isUpgradeFromAppVersionWithoutVx";
inline constexpr Word CustomerUserId = "customerUserId";
// The one property placed under topics; the others that have a place lie under app, user or phone.
// It also belongs to the account.
inline constexpr Word CustomUserProperties = "customUserProperties";
inline constexpr Word VxId = "vxId";
inline constexpr Word OsVersion = "osVersion";
inline constexpr Word AppVersion = "appVersion";
inline constexpr Word DeviceType = "deviceType";
inline constexpr Word DeviceBrand = "deviceBrand";
inline constexpr Word DeviceModel = "deviceModel";
inline constexpr Word SdkVersion = "sdkVersion";
inline constexpr Word JsonId = "jsonId";
inline constexpr Word AdvertisingId = "advertisingId";
inline constexpr Word Language = "language";
inline constexpr Word VxSegment = "vxSegment";
// Belongs to the account although its place is phone/system/version, beside AppVersion, which does
// not. Place and ownership are two separate facts, and neither can be worked out from the other.
inline constexpr Word InstallAppVersion = "installAppVersion";
inline constexpr Word LocaleCountry = "localeCountry";
inline constexpr Word SimCountry = "simCountry";
inline constexpr Word AccountId = "accountId";
inline constexpr Word ScreenWidth = "screenWidth";
inline constexpr Word ScreenHeight = "screenHeight";
inline constexpr Word ScreenWidthInPx = "screenWidthInPx";
inline constexpr Word ScreenHeightInPx = "screenHeightInPx";
inline constexpr Word IDFA = "idfa";
inline constexpr Word IDFV = "idfv";
inline constexpr Word FontSize = "fontSize";
inline constexpr Word CPUCores = "cpuCores";
inline constexpr Word CPUMaxFreq = "cpuMaxFreq";
inline constexpr Word MemSize = "memSize";
inline constexpr Word AfId = "afId";
inline constexpr Word AppKey = "appKey";
inline constexpr Word AppInstallId = "appInstallId";
inline constexpr Word DeviceInstallId = "deviceInstallId";
inline constexpr Word TeamId = "teamId";

// When the server is told: always, once a day and when it has changed, or while the phone has no id yet.
enum class Told { Always, WhenNew, WithoutId };
// A row of the table below, filled by position. key and place have the same type, so swapping them
// in a row still compiles and goes unnoticed. isOfAccount comes last with a default, which lets a
// row of three values mean false.
struct UserProperty {
  std::string_view key;
  Told told;
  std::string_view place;  // among what is sent; empty: not there
  bool isOfAccount = false;
};
// Holds each of the 39 words above once. The compiler doesn't compare the two lists: a word added
// above and left out here has no rule for when or where it is sent. As an example, MemSize with
// Told::WhenNew and "user/device" reads: send memSize under user/device once a day and when it has
// changed, and it isn't of the account.
inline constexpr UserProperty UserProperties[] = {
    {JsonId, Told::Always, "app/config"},
    {VxId, Told::Always, "app/config"},
    {IsUpgradeFromAppVersionWithoutVx, Told::WhenNew, "app/state"},
    {SdkVersion, Told::Always, "app/edition"},
    {VxSegment, Told::WhenNew, "app/edition"},
    {AccountId, Told::Always, "user/account", true},
    {TeamId, Told::Always, "user/account", true},
    {IDFV, Told::WhenNew, "user/account"},
    {IDFA, Told::WhenNew, "user/account"},
    {DeviceId, Told::Always, "user/device"},
    {ClientDeviceId, Told::WithoutId, "user/device"},
    {CustomerUserId, Told::WhenNew, "user/device"},
    {AdvertisingId, Told::WhenNew, "user/device"},
    {AfId, Told::WhenNew, "user/device"},
    {MemSize, Told::WhenNew, "user/device"},
    {FontSize, Told::WhenNew, "user/device"},
    {CPUCores, Told::WhenNew, "user/device"},
    {CPUMaxFreq, Told::WhenNew, "user/device"},
    {AppInstallId, Told::Always, "user/device"},
    {DeviceInstallId, Told::Always, "user/device"},
    {Platform, Told::WhenNew, "phone/platform"},
    {BundleId, Told::WhenNew, "phone/platform/region"},
    {LocaleCountry, Told::WhenNew, "phone/platform/region"},
    {SimCountry, Told::WhenNew, "phone/platform/region"},
    {TimeZone, Told::WhenNew, "phone/system"},
    {OsVersion, Told::WhenNew, "phone/system/version"},
    {AppVersion, Told::WhenNew, "phone/system/version"},
    {InstallAppVersion, Told::WhenNew, "phone/system/version", true},
    {DeviceType, Told::WhenNew, "phone/device"},
    {DeviceBrand, Told::WhenNew, "phone/device"},
    {DeviceModel, Told::WhenNew, "phone/device"},
    {Language, Told::WhenNew, "phone/locale"},
    {ScreenWidth, Told::WhenNew, "phone/locale/screen"},
    {ScreenHeight, Told::WhenNew, "phone/locale/screen"},
    {ScreenWidthInPx, Told::WhenNew, "phone/locale/screen"},
    {ScreenHeightInPx, Told::WhenNew, "phone/locale/screen"},
    {CustomUserProperties, Told::WhenNew, "topics", true},
    {AppKey, Told::Always, ""},  // goes as a header
    {VxUid, Told::WithoutId, ""},
};

// ---------------------------------------------------------------- the rest of the settings

inline constexpr Word FirstLaunchTime = "firstLaunchTime";
inline constexpr Word FirstLaunchSdkVersion = "firstLaunchSdkVersion";
// App version, version name and SDK version have a Shared and an Isolated word each, six in all.
// They are separate settings: writing one leaves its twin as it was.
inline constexpr Word SharedLastAppVersion = "sharedLastAppVersion";
inline constexpr Word IsolatedLastAppVersion = "isolatedLastAppVersion";
inline constexpr Word SharedLastAppVersionName = "sharedLastAppVersionName";
inline constexpr Word IsolatedLastAppVersionName = "isolatedLastAppVersionName";
inline constexpr Word SharedLastSdkVersion = "sharedLastSdkVersion";
inline constexpr Word IsolatedLastSdkVersion = "isolatedLastSdkVersion";
// The unit is part of the word, Millis here and Secs in the three intervals below. 5 seconds are
// 5000 here and 5 there, so a value can't be moved from one to the other unchanged.
inline constexpr Word ServerTimeMillisOffset = "serverTimeMillisOffset";
inline constexpr Word CustomAudienceChangedGetIntervalInSecs = "customAudienceChangedGetIntervalInSecs";
inline constexpr Word ConnectivityChangedGetIntervalInSecs = "connectivityChangedGetIntervalInSecs";
inline constexpr Word TimerGetIntervalInSecs = "timerGetIntervalInSecs";
inline constexpr Word CustomAudiencePropertyMetas = "customAudiencePropertyMetas";
inline constexpr Word LoginAccount = "loginAccount";
inline constexpr Word LogActiveTime = "logActiveTime";
inline constexpr Word LastRequestSucceedTime = "lastRequestSucceedTime";
inline constexpr Word FirstLoginTime = "firstLoginTime";
inline constexpr Word FirstLoginAppVersion = "firstLoginAppVersion";
inline constexpr Word FirstLoginAppVersionName = "firstLoginAppVersionName";
inline constexpr Word LastServerSideUserProperty = "lastServerSideUserProperty";
inline constexpr Word HasUserRefreshConfigRequest = "hasUserRefreshConfigRequest";
inline constexpr Word HasUserRefreshConfigRequestVersion = "hasUserRefreshConfigRequestVersion";
inline constexpr Word FakeMainAppCloseCache = "fakeMainAppCloseCache";
inline constexpr Word GdprConsentStatus = "gdprConsentStatus";
inline constexpr Word IsNewInitialUser = "isNewInitialUser";
inline constexpr Word FirstGrantGdprDateTime = "firstGrantGdprDateTime";
inline constexpr Word LastUpgradeTime = "lastUpgradeTime";
inline constexpr Word CpmAssociation = "cpmAssociation";

// Repeats the 28 words of this section in their order. The compiler counts the size but can't tell
// that a word is missing: a new constant needs its own entry, or a loop over Settings passes it
// by. A word is in this list or in UserProperties, never in both.
inline constexpr std::string_view Settings[] = {FirstLaunchTime,
                                                FirstLaunchSdkVersion,
                                                SharedLastAppVersion,
                                                IsolatedLastAppVersion,
                                                SharedLastAppVersionName,
                                                IsolatedLastAppVersionName,
                                                SharedLastSdkVersion,
                                                IsolatedLastSdkVersion,
                                                ServerTimeMillisOffset,
                                                CustomAudienceChangedGetIntervalInSecs,
                                                ConnectivityChangedGetIntervalInSecs,
                                                TimerGetIntervalInSecs,
                                                CustomAudiencePropertyMetas,
                                                LoginAccount,
                                                LogActiveTime,
                                                LastRequestSucceedTime,
                                                FirstLoginTime,
                                                FirstLoginAppVersion,
                                                FirstLoginAppVersionName,
                                                LastServerSideUserProperty,
                                                HasUserRefreshConfigRequest,
                                                HasUserRefreshConfigRequestVersion,
                                                FakeMainAppCloseCache,
                                                GdprConsentStatus,
                                                IsNewInitialUser,
                                                FirstGrantGdprDateTime,
                                                LastUpgradeTime,
                                                CpmAssociation};

}  // namespace experiments::keys

// ---------------------------------------------------------------- what is said to the server, and by it

namespace experiments::wire {

using keys::Word;

// The form, and what it holds.
inline constexpr Word Decoy = "style";
inline constexpr Word Payload = "message";
// Values are signed just as they are written, so a signature fits only the exact text that is
// posted. Writing the JSON anew with other spacing or order would need a new signature.
inline constexpr Word Signature = "signature";
inline constexpr Word KeyVersion = "key";

inline constexpr Word Content = "content";
inline constexpr Word Topics = "topics";
inline constexpr Word Name = "name";
inline constexpr Word Value = "value";
inline constexpr Word Wanted = "wanted";
inline constexpr Word Ids = "ids";
inline constexpr Word Cases = "cases";
inline constexpr Word Configs = "configs";

// A topic, in an answer and in the configuration that comes with the game.
inline constexpr Word Info = "info";
inline constexpr Word TopicId = "topicId";
// The same word as Type below. One JSON object has room for one "type", so the two belong in
// different objects, and only the place where it is found tells which is meant.
inline constexpr Word TopicType = "type";
inline constexpr Word CaseId = "caseId";
inline constexpr Word ConfigId = "configId";
inline constexpr Word Hash = "hash";
inline constexpr Word Tags = "tags";
inline constexpr Word Variations = "variations";
inline constexpr Word Type = "type";
inline constexpr Word Values = "values";
inline constexpr Word LifeTime = "lifeTime";
inline constexpr Word LocalLifeTime = "localLifeTime";

inline constexpr Word FrequentEvents = "frequentEvents";
inline constexpr Word Record = "record";
inline constexpr Word User = "user";
inline constexpr Word ServerTime = "serverTime";

// Events on their way.
inline constexpr Word Basic = "basic";
inline constexpr Word Request = "request";
inline constexpr Word Reason = "reason";
inline constexpr Word Count = "count";
inline constexpr Word Events = "events";
inline constexpr Word Identity = "identity";
inline constexpr Word EventId = "eventId";
inline constexpr Word EventName = "eventName";
inline constexpr Word Kind = "kind";
inline constexpr Word AppEvent = "app";
inline constexpr Word Time = "time";
inline constexpr Word Moment = "moment";
inline constexpr Word Session = "session";
inline constexpr Word Detail = "detail";
inline constexpr Word NeedToFix = "needToFix";
inline constexpr Word Data = "data";
inline constexpr Word Levels = "levels";
inline constexpr Word Triggers = "triggers";
inline constexpr Word Debug = "debug";

// The events that experiments log by themselves.
inline constexpr Word EventActive = "active";
// Names of events are written with underscores, while the keys above use camel case: main_app_open
// is a value, eventName is a key.
inline constexpr Word EventMainAppOpen = "main_app_open";
inline constexpr Word EventMainAppClose = "main_app_close";
inline constexpr Word EventGetRemoteConfig = "get_remote_config";
inline constexpr Word EventTestSent = "test_sent";

// Cases of the server's own rules begin with this.
inline constexpr Word RulePrefix = "rule_";

}  // namespace experiments::wire
