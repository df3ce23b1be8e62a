// Settings of earlier releases become those of today, and none is lost on the way.
#include "experiments/MistrelDataMigration.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "support/TemporaryFolder.h"

namespace {

using engine::Files;
using engine::Json;
using engine::Preferences;

// Lays old settings files into a folder of its own, runs the migration and reads what it wrote.
// The folder is a member, so it exists before the constructor's body makes the old directory, and
// clearing the preferences takes away the mark of an earlier test, with which the migration would
// take the work for done.
struct MistrelDataMigrationTest : testing::Test {
  MistrelDataMigrationTest() {
    Preferences::DeleteAll();
    std::filesystem::create_directories(Files::PersistentFolder() + "/mechanicaldial");
  }
  static std::string Path(const std::string& name) { return Files::PersistentFolder() + "/" + name; }
  static void Write(const std::string& name, const std::string& text) { Files::Write(Path(name), text); }
  // A file that is missing reads as JSON null, so a comparison fails instead of the parser.
  static Json Read(const std::string& name) { return Json::Parse(Files::Read(Path(name)).value_or("null")); }
  // Gives back the mark that is left: 0 while something could not be taken over, 2 once all is
  // done.
  static int Migrate() {
    experiments::MistrelDataMigration::MigrateIfNeeded();
    return Preferences::GetInt("mistrel_migration_done");
  }
  static constexpr auto kOldShared = "mechanicaldial/TableServiceSharedSettings.json";
  static constexpr auto kOldAccount = "mechanicaldial/abc_TableServiceIsolatedSettings.json";
  static constexpr auto kFlag = "isUpgradeFromAppVersionWithoutVx";
  tests::TemporaryFolder folder;
};

TEST_F(MistrelDataMigrationTest, EverySettingGetsItsNewNameAndForm) {
  // A null is dropped, a name that is not known stays as it is with its list turned into text, and
  // "yes" for the flag ends as false. That differs from the mending of a file with the mark 1,
  // where "yes" becomes true.
  Write(kOldShared,
        R"({"device_id": "d1", "vx_segment": 7, "font_size": 1.5, "idfa": null, "own_word": [1, 2],
    "is_upgrade_from_app_version_without_vx": "yes",
    "custom_audience_property_metas":
      "[{\"field\": \"level\", \"contentType\": \"d\", \"selectValue\": [1, \"2\"]}, {\"selectValue\": []}]"})");
  // Some values are JSON inside a string, here even two deep, and their inner names are shortened
  // as well. Of the last property only known names with a value survive, and properties that are
  // missing become an empty "p".
  Write(kOldAccount, R"({"first_login_app_version": 12,
    "custom_user_properties": "{\"version\": 3, \"properties\": {\"paid\": {\"contentType\": \"c\", \"value\": true}}}",
    "last_server_side_user_property":
      "{\"deviceId\": \"d1\", \"idfa\": null, \"other\": 1, \"customUserProperties\": \"{\\\"version\\\": 3}\"}"})");
  EXPECT_EQ(Migrate(), 2);
  // Both sides are dumped, so the layout of the expected text doesn't matter, but inside its
  // strings each space counts.
  EXPECT_EQ(Read("settings.json").Dump(), Json::Parse(R"({"deviceId": "d1", "vxSegment": 7, "fontSize": 1.5,
    "own_word": "[1,2]", "isUpgradeFromAppVersionWithoutVx": false,
    "customAudiencePropertyMetas": "[{\"f\":\"level\",\"ct\":\"d\",\"sv\":[\"1\",\"2\"]},{}]"})")
                                              .Dump());
  EXPECT_EQ(Read("secluded_abcsettings.json").Dump(), Json::Parse(R"({"firstLoginAppVersion": 12,
    "customUserProperties": "{\"v\":3,\"p\":{\"paid\":{\"ct\":\"c\",\"v\":true}}}",
    "lastServerSideUserProperty": "{\"deviceId\":\"d1\",\"customUserProperties\":\"{\\\"v\\\":3,\\\"p\\\":{}}\"}"})")
                                                          .Dump());
  EXPECT_FALSE(Files::Exists(Path("mechanicaldial")));
}

TEST_F(MistrelDataMigrationTest, WhatCantBeTakenOverStaysForTheNextStart) {
  // The closing brace is missing, so this file can't be read.
  Write(kOldShared, R"({"device_id": "d1")");
  Write(kOldAccount, R"({"team_id": "t"})");
  EXPECT_EQ(Migrate(), 0);
  EXPECT_FALSE(Files::Exists(Path("settings.json")));
  EXPECT_EQ(Read("secluded_abcsettings.json")["teamId"], "t") << "the others are taken over";
  EXPECT_TRUE(Files::Exists(Path(kOldShared)));

  // Once a newer file exists, the broken old one no longer holds the migration up: it goes with
  // its folder, and the newer values are not overwritten.
  Write("settings.json", R"( {"deviceId": "new"})");
  EXPECT_EQ(Migrate(), 2) << "by now there are newer ones";
  EXPECT_EQ(Read("settings.json")["deviceId"], "new");
  EXPECT_FALSE(Files::Exists(Path("mechanicaldial")));
}

TEST_F(MistrelDataMigrationTest, AFlagThatWasTakenOverAsItWasIsMendedOnce) {
  // Whole numbers and texts become booleans; 1.5 is neither and stays, as does what is a boolean
  // already.
  const struct {
    const char *before, *after;
  } cases[] = {{"0", "false"},     {"5", "true"},           {R"("yes")", "true"}, {R"("0")", "false"},
               {R"("")", "false"}, {R"("False")", "false"}, {"1.5", "1.5"},       {"true", "true"}};
  for (const auto& each : cases) {
    for (const char* name : {"settings.json", "secluded_settings.json"}) {
      // With the mark at 1 only the mending is left to do, so it has to be set again before each
      // case, as each run raises it to 2.
      Preferences::SetInt("mistrel_migration_done", 1);
      Write(name, Json(Json::Object{{kFlag, Json::Parse(each.before)}}).Dump());
      EXPECT_EQ(Migrate(), 2);
      EXPECT_EQ(Read(name)[kFlag].Dump(), each.after) << each.before;
    }
  }
  // The mark is 2 by now, so the same number that would have become true is left alone.
  Write("settings.json", R"({"isUpgradeFromAppVersionWithoutVx": 1})");
  Migrate();
  EXPECT_EQ(Read("settings.json")[kFlag].Dump(), "1");
  EXPECT_TRUE(Files::Exists(Path("mechanicaldial"))) << "not its business any more";
}

}  // namespace
