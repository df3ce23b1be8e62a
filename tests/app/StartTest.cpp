// What the game finds out about itself and the phone before the player sees it.
#include <gtest/gtest.h>

#include "analytics/ReportListener.h"
#include "app/AppVersionChecker.h"
#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "app/MultipleLanguageManager.h"
#include "app/StartGuard.h"
#include "assets/AssetManager.h"
#include "assets/ContentSupply.h"
#include "assets/DiskUtils.h"
#include "engine/draw/Sheets.h"
#include "engine/files/Preferences.h"
#include "engine/text/Language.h"
#include "engine/ui/Image.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "support/Comes.h"
#include "support/MotionFixture.h"
#include "support/Pictures.h"
#include "support/TemporaryFolder.h"
#include "support/WholeGame.h"

namespace {

using app::LanguageEnum;
using app::LanguageOfLocale;
using app::MultipleLanguageManager;
using app::Platform;
using app::SdkInitState;
using app::SdkManager;
using app::SdkType;
using player::User;

// Checks what is settled at the start of the game: failures, versions, consent, services,
// language, the letters of names, disk space and the first picture. Most tests set fields of
// shared singletons, run one step of the start and compare what it leaves behind. Since those
// objects outlive a test, the fixture resets the user and initialises the platform on both sides
// of it. What is reported on the way is gathered as one text, so that its order is checked too.
struct StartTest : tests::MotionFixture {
  struct Reports : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
      told += std::string(event);
      // Only the values are kept, not their names: a launch with the value "first" becomes
      // "app_launch first, ".
      for (const auto& [name, value] : parameters) told += " " + value;
      told += ", ";
    }
    std::string told;
  };
  void SetUp() override {
    MotionFixture::SetUp();
    User::Reset();
    Platform::Instance().Init();
  }
  void TearDown() override {
    Platform::Instance().Init();
    User::Reset();
    MotionFixture::TearDown();
  }
  tests::TemporaryFolder folder;
  Reports reports;
};

engine::Task<> FailLater() {
  // The frame in between makes the failure come out of the loop and not out of the call that
  // starts the task, which is why the program is not yet quitting right after Run.
  co_await engine::NextFrame();
  throw std::runtime_error("the tables are gone");
}

TEST_F(StartTest, AFailureEndsTheProgramAndIsTold) {
  app::StartGuard::Run(FailLater());
  EXPECT_FALSE(engine::Loop::IsQuitting());
  engine::Loop::RunSteps(3);
  EXPECT_TRUE(engine::Loop::IsQuitting());
  EXPECT_EQ(app::StartGuard::Failure(), "the tables are gone");
}

TEST_F(StartTest, UpdatesAreNoticedOnce) {
  Platform& platform = Platform::Instance();
  platform.VersionName = "1.0", platform.VersionCode = "7", platform.DeviceOsVersion = "13";
  app::CheckOSAndAppVersion();
  // On the first launch there is nothing to compare with, so no update is told although all three
  // versions are new.
  EXPECT_EQ(reports.told, "app_launch first, ");
  EXPECT_FALSE(User::Instance().IsNewVersion);
  EXPECT_EQ(User::Instance().InstallUser, 0);

  platform.VersionName = "1.1", platform.VersionCode = "8", platform.DeviceOsVersion = "14";
  // The second pass has the same versions as the first and may add only its launch, which shows
  // that the first one has stored them.
  for (int start = 0; start < 2; ++start) app::CheckOSAndAppVersion();
  // An update names what was left behind: 13 and 1.0 with 7, not 14 and 1.1 with 8.
  EXPECT_EQ(reports.told,
            "app_launch first, app_launch other, os_update v13, app_update 1.0 7_c, app_launch other, ");
  EXPECT_TRUE(User::Instance().IsNewVersion);
  EXPECT_EQ(User::Instance().InstallUser, 1);
}

TEST_F(StartTest, InEuropeOnlyHisOwnYesCounts) {
  // Must equal what GdprStatus reads when nothing is stored, because the last check of each case
  // compares the two.
  constexpr int kNever = -1;
  // Without a question, the country decides: DE gives no consent even with a stored 1, US does.
  // Once he was asked, the stored answer counts everywhere, so 0 refuses in US as well. Country
  // codes are matched in capitals, hence "gb" is treated like US.
  const struct {
    const char* country;
    int stored;
    bool wasAsked, hasConsent;
  } cases[] = {
      {"DE", kNever, false, false}, {"GB", kNever, false, false},
      {"US", kNever, false, true},  {"gb", kNever, false, true},
      {"DE", 1, false, false},  // noted by an earlier version, elsewhere
      {"DE", 1, true, true},        {"DE", 0, true, false},
      {"US", 0, true, false},  // refused, and then travelled
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.country) + " " + std::to_string(each.stored));
    // Clears the answer of the case before, which a case with kNever would otherwise inherit, as
    // it writes none itself.
    player::UserPrefs::DeleteAll();
    if (each.stored != kNever) player::UserPrefs::Instance().GdprStatus = each.stored;
    if (each.wasAsked) player::UserPrefs::SetInt("IS_REPORT_CMP_PURPOSE", 1);
    Platform::Instance().CurrentCountry = each.country;
    SdkManager::Instance().Init();
    EXPECT_EQ(SdkManager::HasConsent(), each.hasConsent);
    EXPECT_EQ(player::UserPrefs::Instance().GdprStatus, each.stored) << "nobody answers for him";
  }
}

TEST_F(StartTest, TheProgressOfServicesIsToldInOneText) {
  SdkManager& services = SdkManager::Instance();
  services.UpdateSdkState(SdkType::IAP, SdkInitState::InitFailed, "no store");
  services.UpdateSdkState(SdkType::MaxAd, SdkInitState::InitFailed);
  services.UpdateSdkState(SdkType::Facebook, SdkInitState::InitSuccess);
  for (SdkType started : {SdkType::Firebase, SdkType::Mistrel})  // whatever has begun to start them
    services.UpdateSdkState(started, SdkInitState::NotInitialized);
  // The order is fixed and not that of the calls: Facebook was updated before Firebase and still
  // comes last. A reason is added only where one was given, so IAP has it and MaxAd has not.
  // Services that were not touched here are listed as well.
  EXPECT_EQ(services.GetAllSdkStates(),
            "Appsflyer:Initializing; Firebase:NotInitialized; IAP:InitFailed(FailReason:no store); "
            "MaxAd:InitFailed; Mistrel:NotInitialized; AdEvent:NotInitialized; IDSPackage:InitSuccess; "
            "Facebook:InitSuccess; ");
}

TEST_F(StartTest, TheLanguageIsThePhonesWhereThereIsOne) {
  // The part before "-" or "_" is the language, and the old code "in" becomes "id". For Chinese
  // the script goes before the region, so zh-Hans-HK is simplified, while zh_MO, without a script,
  // follows its region. With neither, "zh" stays as it is.
  const std::pair<const char*, const char*> locales[] = {{"de", "de"},
                                                         {"de_AT", "de"},
                                                         {"in-ID", "id"},
                                                         {"zh-Hans-HK", "zhSimplified"},
                                                         {"zh_CN.UTF-8", "zhSimplified"},
                                                         {"zh-Hant", "zhTraditional"},
                                                         {"zh_MO", "zhTraditional"},
                                                         {"zh", "zh"},
                                                         {"zhSimplified", "zhSimplified"},
                                                         {"", ""}};
  for (const auto& [locale, language] : locales) EXPECT_EQ(LanguageOfLocale(locale), language) << locale;
  // Here the language has to come without its region: "pt" is found, "pt-BR" falls back to
  // English. For "zh" the country decides, and HK leads to traditional letters but CN to English.
  const struct {
    const char *device, *country;
    LanguageEnum language;
  } cases[] = {{"pt", "BR", LanguageEnum::pt}, {"pt-BR", "BR", LanguageEnum::en},
               {"zh", "CN", LanguageEnum::en}, {"zh", "HK", LanguageEnum::zhTraditional},
               {"", "", LanguageEnum::en},     {"editor", "", LanguageEnum::en}};
  for (const auto& each : cases) {
    EXPECT_EQ(MultipleLanguageManager::LanguageOf(each.device, each.country), each.language) << each.device;
  }
}

TEST_F(StartTest, ALanguageWhoseLettersDontComeWaitsForTheNextStart) {
  struct Supply : assets::ContentSupply {
    bool IsGroupReady(std::string_view group) override { return group != "letters_ja"; }
  };
  Platform::Instance().DeviceDefaultLanguage = "ja";
  MultipleLanguageManager& languages = MultipleLanguageManager::Instance();
  for (const auto& [supply, language] :
       {std::pair<assets::ContentSupply*, LanguageEnum>(new Supply, LanguageEnum::en),
        {nullptr, LanguageEnum::ja}}) {
    // Takes ownership of the pointer from the list, so each one may be handed over only once. The
    // null of the second pass removes the supply that held the Japanese letters back, and the same
    // phone language now gets through.
    assets::AssetManager::SetSupply(std::unique_ptr<assets::ContentSupply>(supply));
    languages.Init().Start();
    EXPECT_EQ(languages.CurLanguage, language);
    EXPECT_EQ(engine::CurrentLanguage.tag, core::NameOf(language));
  }
  // Both are global and would leave the tests that follow in Japanese.
  languages.CurLanguage = LanguageEnum::en;
  engine::CurrentLanguage = {};
}

TEST_F(StartTest, NamesKeepTheLettersOfTheLanguage) {
  // Digits, "_" and spaces stay in a name, other signs go, and letters depend on the language: "ë"
  // is kept in French and dropped in English. Broken UTF-8 is dropped without its neighbours, so
  // "a", two stray bytes and "z" give "az". The "々" lies outside the main block of ideographs and
  // needs its own place among the Japanese letters.
  const struct {
    LanguageEnum language;
    const char *typed, *kept;
  } cases[] = {
      {LanguageEnum::en, "Zoë_1 <b>!", "Zo_1 b"}, {LanguageEnum::fr, "Zoë œuf 🐰", "Zoë œuf "},
      {LanguageEnum::ru, "Мишка é", "Мишка "},    {LanguageEnum::vi, "Tiếng Việt ö", "Tiếng Việt "},
      {LanguageEnum::ja, "うさぎ兎", "うさぎ兎"}, {LanguageEnum::en, "\xC3", ""},
      {LanguageEnum::ja, "佐々木", "佐々木"},     {LanguageEnum::tr, "Ayşe Işık Doğan", "Ayşe Işık Doğan"},
      {LanguageEnum::en, "a\x80\x80z", "az"},
  };
  MultipleLanguageManager& languages = MultipleLanguageManager::Instance();
  for (const auto& each : cases) {
    languages.CurLanguage = each.language;
    // Spaces at the end are not trimmed, as "Мишка " shows.
    EXPECT_EQ(languages.MatchInput(each.typed), each.kept);
  }
  languages.CurLanguage = LanguageEnum::en;
  EXPECT_EQ(MultipleLanguageManager::MatchAnyLanguage("Löwen, Мишки!"), "Löwen Мишки") << "others' names";
}

TEST(DiskUtils, KeepsRoomForThePhone) {
  using namespace assets::DiskUtils;
  constexpr int64_t kMegabyte = 1 << 20;
  // 50 MB are held back for the phone: of 60 free, exactly 10 can be used, and asking for 11 falls
  // short by 1. A negative free size counts as no room at all.
  EXPECT_TRUE(Check(10 * kMegabyte, 60 * kMegabyte).HasEnoughSpace);
  EXPECT_EQ(Check(11 * kMegabyte, 60 * kMegabyte).ShortfallBytes, kMegabyte);
  EXPECT_EQ(Check(0, -1).UsableBytes, 0);
  EXPECT_GT(GetAvailableSpaceBytes(), 0);
  // Units step at 1024, with at most two decimals and no zeros at the end: 1300 / 1024 = 1.2695
  // gives "1.27 KB", and 1536 gives "1.5 KB".
  const std::pair<int64_t, const char*> sizes[] = {{-5, "Unknown"},           {0, "0 B"},
                                                   {1023, "1023 B"},          {1536, "1.5 KB"},
                                                   {50 * kMegabyte, "50 MB"}, {1300, "1.27 KB"}};
  for (const auto& [bytes, text] : sizes) EXPECT_EQ(FormatBytes(bytes), text);
}

// As on a phone, where nobody gives options.
struct FirstPictureTest : tests::WholeGame {};
TEST_F(FirstPictureTest, AfterItNoFrameWaitsForASheet) {
  EXPECT_FALSE(engine::DoSheetsComeLater());
  tests::OffscreenPage page(108, 192);
  tests::AddLake();
  engine::Node* lake = engine::Node::Create("Lake", engine::Scene::Find("UIRoot/CanvasMain"));
  lake->Add<engine::Image>()->sprite = engine::Load<engine::Sprite>("Lake");
  // Each turn of the wait runs a frame of 0.02 seconds. The test never turns the switch on itself,
  // so the game has to do it.
  EXPECT_TRUE(tests::Comes(&engine::DoSheetsComeLater, [] { engine::Loop::RunFrame(0.02); }));
  // The switch belongs to no object of this test, so it is put back by hand.
  engine::LetSheetsComeLater(false);
}

}  // namespace
