/*
 * Fixes the spelling of the keys under which values are stored and told to the server. The two
 * arrays list the words by purpose: those that describe the player and the phone, and those that
 * are the experiments' own bookkeeping; no word is in both. Four words have a constant of their
 * own, and the arrays take them from there, so that each of the four is spelled once. Those
 * constants therefore have to stand above the arrays. The text of a word is what ties a stored
 * value to its reader: under another spelling the old value is simply not found, and counts as
 * never set.
 */
#pragma once
// The words under which experiments keep what they know of the install and of each account, in settings.json
// and its companions. Nothing reads them yet; once a release does, players have them: never change one then.
#include <string_view>

namespace experiments::keys {

// The value is itself a text in JSON, kept in the shared settings. ReadDeclared parses it into the
// list of properties that SetCustom accepts; without it each name is refused.
inline constexpr std::string_view CustomAudiencePropertyMetas = "customAudiencePropertyMetas";
// One text in the account's settings holds all properties that the game has set, together with
// their version. SetCustom reads the whole, changes one and writes the whole back.
inline constexpr std::string_view CustomUserProperties = "customUserProperties";
// Fill rewrites this one as long as the shared settings have no last app version name, and leaves
// it alone from then on.
inline constexpr std::string_view IsUpgradeFromAppVersionWithoutVx = "isUpgradeFromAppVersionWithoutVx";
// Not a property but a record of them: a JSON object, kept as a text with the account, of the
// values that the server was last told. GetDue compares with it to find what is new.
inline constexpr std::string_view LastServerSideUserProperty = "lastServerSideUserProperty";

// What the server is told of the player and the phone.
inline constexpr std::string_view UserProperties[] = {"timeZone",
                                                      "deviceId",
                                                      "clientDeviceId",
                                                      "vxUid",
                                                      "bundleId",
                                                      "platform",
                                                      IsUpgradeFromAppVersionWithoutVx,
                                                      "customerUserId",
                                                      CustomUserProperties,
                                                      "vxId",
                                                      "osVersion",
                                                      "appVersion",
                                                      "deviceType",
                                                      "deviceBrand",
                                                      "deviceModel",
                                                      "sdkVersion",
                                                      "jsonId",
                                                      "advertisingId",
                                                      "language",
                                                      "vxSegment",
                                                      "installAppVersion",
                                                      "localeCountry",
                                                      "simCountry",
                                                      "accountId",
                                                      "screenWidth",
                                                      "screenHeight",
                                                      "screenWidthInPx",
                                                      "screenHeightInPx",
                                                      "idfa",
                                                      "idfv",
                                                      "fontSize",
                                                      "cpuCores",
                                                      "cpuMaxFreq",
                                                      "memSize",
                                                      "afId",
                                                      "appKey",
                                                      "appInstallId",
                                                      "deviceInstallId",
                                                      "teamId"};

// The list mixes words of both stores, so being in it doesn't tell where a value lies:
// sharedLastAppVersionName is looked up in the shared settings, isolatedLastAppVersionName,
// lastRequestSucceedTime and hasUserRefreshConfigRequest in those of the account.
inline constexpr std::string_view Settings[] = {"firstLaunchTime",
                                                "firstLaunchSdkVersion",
                                                "sharedLastAppVersion",
                                                "isolatedLastAppVersion",
                                                "sharedLastAppVersionName",
                                                "isolatedLastAppVersionName",
                                                "sharedLastSdkVersion",
                                                "isolatedLastSdkVersion",
                                                "serverTimeMillisOffset",
                                                "customAudienceChangedGetIntervalInSecs",
                                                "connectivityChangedGetIntervalInSecs",
                                                "timerGetIntervalInSecs",
                                                CustomAudiencePropertyMetas,
                                                "loginAccount",
                                                "logActiveTime",
                                                "lastRequestSucceedTime",
                                                "firstLoginTime",
                                                "firstLoginAppVersion",
                                                "firstLoginAppVersionName",
                                                LastServerSideUserProperty,
                                                "hasUserRefreshConfigRequest",
                                                "hasUserRefreshConfigRequestVersion",
                                                "fakeMainAppCloseCache",
                                                "gdprConsentStatus",
                                                "isNewInitialUser",
                                                "firstGrantGdprDateTime",
                                                "lastUpgradeTime",
                                                "cpmAssociation"};

}  // namespace experiments::keys
