// Who this install is to others: ids, where it came from, and the facts that servers are told.
#include "app/device/IDs.h"

#include <gtest/gtest.h>

#include "analytics/AppsFlyerHelper.h"
#include "app/device/Platform.h"
#include "app/device/PlatformPropertyManager.h"
#include "engine/files/Preferences.h"
#include "net/DeviceUserInfo.h"
#include "storage/StorageManager.h"
#include "support/Player.h"

namespace {

using namespace app;

// Stands in for the device while it lives and answers with whatever the test has put into its
// fields. Requests for the advertising id are answered before they return, so tests can read the
// result right away.
struct PhoneWithIds : Desktop {
  PhoneWithIds() { SetCurrent(this); }
  ~PhoneWithIds() override { SetCurrent(nullptr); }
  DeviceFacts Facts() override { return facts; }
  void InitIds(const std::string& known) override { knownIds += known + " "; }
  CustomerId GetCUID() override { return customer; }
  void RequestAdvertisingId(std::function<void(std::string)> answer) override { answer(advertisingId); }
  DeviceFacts facts;
  CustomerId customer;
  std::string knownIds, advertisingId;
};

struct IDsTest : tests::Player {
  PhoneWithIds phone;
};

TEST_F(IDsTest, ThePhoneLearnsTheKnownIdOnceAndItsAnswersComeThrough) {
  IDs& ids = IDs::Instance();
  // IDs is shared by the whole process and is initialised once. If something before this test has
  // done that, the first half is skipped; either way, the second Init must not reach the phone.
  if (!ids.IsInit()) {
    ids.SetCUID("early").Init();
    EXPECT_EQ(phone.knownIds, "early ");
  }
  phone.knownIds.clear();
  ids.SetCUID("late").Init();
  EXPECT_EQ(phone.knownIds, "");

  phone.facts.DeviceId = "device";
  Platform::Instance().Init();
  // What the phone finds is passed on as it is, even an error. An answer left at its defaults is
  // replaced by the DeviceId from the facts, marked as DIID.
  const struct {
    CustomerId found;
    const char* id;
    CUIDType type;
    IDsError error;
  } cases[] = {
      {{{"ad", IDsError::NOT_ERR}, CUIDType::GAID}, "ad", CUIDType::GAID, IDsError::NOT_ERR},
      {{{"", IDsError::INIT_ERR}, CUIDType::None}, "", CUIDType::None, IDsError::INIT_ERR},
      {{}, "device", CUIDType::DIID, IDsError::NOT_ERR},
  };
  for (const auto& each : cases) {
    phone.customer = each.found;
    CustomerId later;
    ids.GetCUIDAsync([&](CustomerId found) { later = found; });
    // Both ways of asking must agree. The callback has run by now, since later is read without any
    // step in between.
    for (const CustomerId& found : {ids.GetCUID(), later}) {
      EXPECT_EQ(found.id, each.id);
      EXPECT_EQ(found.type, each.type);
      EXPECT_EQ(found.error, each.error);
    }
  }

  for (const char* id : {"", "ad"}) {
    phone.advertisingId = id;
    // Starts with an id that no case expects, so an empty answer shows that the callback really
    // ran.
    FoundId found{"none"};
    ids.GetGAIDAsync([&](FoundId answer) { found = answer; });
    EXPECT_EQ(found.id, id);
    EXPECT_EQ(found.error, *id ? IDsError::NOT_ERR : IDsError::NOT_GOT);
  }
  EXPECT_EQ(ids.GetAppsFlyerId().error, IDsError::AF_ERR);
}

TEST_F(IDsTest, WhatTheAttributionServiceToldAddsUp) {
  analytics::AppsFlyerHelper& from = analytics::AppsFlyerHelper::Instance();
  // Text that cannot be parsed is dropped and leaves the fields as they were.
  from.onConversionDataSuccess("{broken");
  EXPECT_EQ(from.MediaSource, "");
  // A message without a media source counts as organic, and a campaign id given as a number is
  // kept as text. The install time is read as UTC, with its 250 ms as the last digits.
  from.onConversionDataSuccess(
      R"({"af_c_id": 17, "campaign": "spring", "install_time": "2026-03-01 10:00:00.250"})");
  EXPECT_EQ(from.MediaSource, "organic");
  EXPECT_EQ(from.CampaignId, "17");
  EXPECT_EQ(from.InstallTimeInMs, 1772359200250);
  // Here the campaign id comes under another key and replaces the old one, while the null leaves
  // the campaign alone. A time without a fraction of a second does not replace the exact one.
  from.onAppOpenAttribution(
      R"({"campaign": null, "campaign_id": "18", "media_source": "films", "install_time": "2026-04-01 10:00:00"})");
  EXPECT_EQ(from.Campaign, "spring") << "nothing takes away what was known";
  EXPECT_EQ(from.CampaignId, "18");
  EXPECT_EQ(from.MediaSource, "films");
  EXPECT_EQ(from.InstallTimeInMs, 1772359200250) << "no exact time";
}

TEST_F(IDsTest, FactsAreToldInTheServersUnits) {
  const PlatformPropertyManager& properties = PlatformPropertyManager::Instance();
  // 1080 pixels at a density of 2.75 are 392.7 dp, rounded to 393. The frequency is multiplied by
  // 1.024, and country codes are put in capitals. Memory that was not given, and a version code
  // that is no number, come out as no value instead of zero.
  phone.facts = {.VersionCode = "none",
                 .CurrentCountry = "de",
                 .SimCountryCode = "us",
                 .ScreenRealWidth = 1080,
                 .ScreenRealHeight = 2400,
                 .ScreenDensity = 2.75,
                 .CPUMaxFreqKHz = 2'000'000};
  phone.facts.VersionName = "1.2";
  Platform::Instance().Init();
  EXPECT_EQ(properties.GetScreenWidthInDp(), 393);
  EXPECT_EQ(properties.GetScreenHeightInPx(), 2400);
  EXPECT_EQ(properties.GetMaxCpuFreq(), 2'048'000);
  EXPECT_EQ(properties.GetLocaleCountry() + properties.GetSimCountry(), "DEUS");
  EXPECT_EQ(properties.GetMemorySize(), std::nullopt);
  EXPECT_EQ(properties.GetAppVersionCode(), std::nullopt);

  phone.facts = {};
  Platform::Instance().Init();
  EXPECT_EQ(properties.GetSimCountry(), "");
  EXPECT_EQ(properties.GetMaxCpuFreq(), std::nullopt);
}

TEST_F(IDsTest, TheGameServerKnowsTheInstallAsItWasAtFirst) {
  phone.facts = {.DeviceModel = "P7", .DeviceBrand = "Pear", .VersionName = "1.0", .CurrentCountry = "FR"};
  Platform::Instance().Init();
  net::DeviceUserInfo& info = net::DeviceUserInfo::Instance();
  info.init();
  const engine::Json first = info.GetContent();
  // The brand is what goes out as the model, not DeviceModel.
  EXPECT_EQ(first["model"], "Pear");
  EXPECT_EQ(first["source"], "unknown");
  EXPECT_EQ(first["uuid"], user().UserUUID());
  EXPECT_EQ(first["ts"], 1773144000);

  phone.facts.VersionName = "2.0", phone.facts.CurrentCountry = "IT";
  engine::Preferences::SetString("user_property_af_status", "organic");
  Platform::Instance().Init();
  // Committed before Clear and Restart, so that what init finds afterwards comes from storage and
  // not from memory.
  storage::StorageManager::Instance().Commit();
  info.Clear();
  Restart();
  info.init();
  // Compares the whole content as text: the new version, country and attribution status must not
  // show in any field.
  EXPECT_EQ(info.GetContent().Dump(), first.Dump());
}

}  // namespace
