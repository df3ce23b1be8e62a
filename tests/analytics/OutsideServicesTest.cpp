// What the services outside the game are told of a player, and when.
#include <gtest/gtest.h>

#include "analytics/AppsflyerEvent.h"
#include "analytics/campaign/AppsFlyerBridge.h"
#include "analytics/FBController.h"
#include "app/device/SdkManager.h"
#include "config/RemoteConfig.h"
#include "core/ActionManager.h"
#include "core/names/KnownNames.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/loop/Loop.h"
#include "support/Consent.h"
#include "support/Player.h"
#include "support/Purchases.h"

namespace {

using analytics::FBController;
namespace AppsflyerEvent = analytics::AppsflyerEvent;

// Plays both outside services at once. The two Begin methods keep the functions that the game
// hands over, so a test decides when a service answers; the events of both go into told in the
// order they come.
struct OutsideServicesTest : tests::Player, analytics::NoPlatformAnalytics, analytics::NoAttribution {
  std::string told;
  std::function<void(PlatformAnalytics::Start)> answer;
  Answers answers;
  std::string started;

  OutsideServicesTest() {
    engine::Content::AddBuiltIn("tables/remoteconfig",
                                config::RemoteConfig::Encode(R"({"IsSwitchFilterDupUser": true})"));
    PlatformAnalytics::SetCurrent(this);
    Attribution::SetCurrent(this);
    tests::Answer(tests::kAgreed);
  }
  ~OutsideServicesTest() override {
    // Both pointers lead to this fixture and must be cleared before it goes.
    PlatformAnalytics::SetCurrent(nullptr);
    Attribution::SetCurrent(nullptr);
  }
  void Begin(std::function<void(PlatformAnalytics::Start)> then) override { answer = std::move(then); }
  void LogEvent(std::string_view name, const Parameters&) override { told += std::string(name) + " "; }
  // The star marks what went to the attribution service, so that one text shows who heard what.
  void LogEvent(std::string_view name, const Values&) override { told += std::string(name) + "* "; }
  void Begin(const std::string&, const std::string&, const Answers& to) override { answers = to; }
  void Start(const std::string& customer) override { started = "as " + customer; }
  void SetUninstallToken(const std::string& token) override { told += token + " "; }

  std::string Told() { return core::ActionManager::Instance().OnUpdate(), std::exchange(told, {}); }
  std::string TellAll() {
    FBController::Instance().LogEvent("Level_10_Complete");
    AppsflyerEvent::LogEvent("Level_Start");
    FBController::Instance().LogRevenue001Event_("Shop_Purchase_Success", 4.99, "USD");
    AppsflyerEvent::LogEvent_("purchase_5", {{"af_price", "4.99"}, {"af_currency", "USD"}});
    return Told();
  }
};

TEST_F(OutsideServicesTest, HearWhatTheyMay) {
  FBController::Instance().CheckAndFixDependencies();
  // The platform's service has not answered yet, so its two events are dropped, not kept: the next
  // Told is empty even after the answer.
  EXPECT_EQ(TellAll(), "Level_Start* purchase_5* ") << "before it has started";
  answer({.isAvailable = true, .appInstanceId = "installed"});
  EXPECT_EQ(Told(), "");
  EXPECT_EQ(user().AppInstanceId, "installed");
  EXPECT_EQ(TellAll(), "Level_10_Complete Level_Start* Shop_Purchase_Success purchase_5* ");
  // With IsSwitchFilterDupUser on, the level events of a reinstalled player go to neither service,
  // while his purchases still go to both.
  user().Tag = int(player::UserTag::reinstallUser);  // counted before
  EXPECT_EQ(TellAll(), "Shop_Purchase_Success purchase_5* ");
}

TEST_F(OutsideServicesTest, HearNothingOfWhoHasNotAgreed) {
  tests::Answer(tests::kNotAsked);
  FBController::Instance().CheckAndFixDependencies();
  analytics::AppsFlyerBridge::Instance().Init();
  engine::Loop::RunSteps(3);
  // An empty function here means that Begin was not called, so neither service was even started.
  EXPECT_FALSE(answer || answers.conversionData);
  EXPECT_EQ(TellAll(), "");

  tests::Answer(tests::kAgreed);
  engine::Loop::RunSteps(3);
  // Begin must have been called by now, since an empty std::function throws when it is called.
  answer({.isAvailable = true});
  EXPECT_EQ(Told(), "") << "not what was before";
  FBController::Instance().LogEvent("Level_10_Complete");
  EXPECT_EQ(Told(), "Level_10_Complete ");
  // A refusal holds at once: no step of the loop lies between it and the events.
  tests::Answer(tests::kRefused);
  EXPECT_EQ(TellAll(), "");
}

TEST_F(OutsideServicesTest, TheAttributionServiceSaysWhereThePlayerCameFrom) {
  FBController::Instance().OnTokenReceived("too early");
  Told();
  analytics::AppsFlyerBridge::Instance().Init();
  // Each look also runs the waiting actions through Told and throws away what they tell, so the
  // comparisons below begin with an empty text.
  const auto hasStarted = [&] { return Told(), !started.empty(); };
  ASSERT_TRUE(engine::Loop::RunUntil(hasStarted, 10'000'000));
  answers.conversionData(R"({"campaign": "summer_IAP_2", "media_source": "trial"})");
  EXPECT_EQ(Told(), "");
  EXPECT_EQ(user().UserCampaign, "summer_IAP_2");
  EXPECT_EQ(player::UserPrefs::GetString("user_property_af_media_source"), "trial");
  // The empty token is passed over and the repeated one is told once. The token that came too
  // early does not turn up later either.
  for (const char* token : {"", "a", "a", "b"}) FBController::Instance().OnTokenReceived(token);
  EXPECT_EQ(Told(), "a b ");

  answers.deepLink(
      {.status = DeepLink::Status::FOUND, .campaign = "friends", .data = R"({"deep_link_value": "gift"})"});
  Told();
  EXPECT_EQ(user().AfDeepLinkCampaign, "friends");
  EXPECT_EQ(user().AfDeepLinkValue, "gift");
}

struct PaidServicesTest : OutsideServicesTest, tests::Purchases {};

TEST_F(PaidServicesTest, HearWhatWasPaidAlsoByPlayersWhoAreCountedTwice) {
  FBController::Instance().CheckAndFixDependencies();
  answer({.isAvailable = true});
  user().Tag = int(player::UserTag::reinstallUser);
  Answer("paid");
  // Empties told, so that only the purchase is compared below.
  Told();
  Buy(101), Wait(1);
  // The purchase leaves one event with the attribution service and two with the platform's, in
  // spite of the tag.
  EXPECT_EQ(Told(), "purchase_2* purchase_2 Shop_Purchase_Success ");
}

TEST(KnownNamesTest, AMisspeltNameIsToldOnce) {
  engine::LogCapture log;
  // Locked_Icon_Cick is the spelling that is known, so it passes without a line, and the one with
  // Click is what gets logged.
  for (const char* name : {"Locked_Icon_Cick", "level_150_complete", "Goods_Name"})
    core::KnownNames::CheckReport(name);
  core::KnownNames::CheckSetting("event_time_id");
  EXPECT_TRUE(log.Lines().empty());
  for (int i = 0; i < 2; ++i) core::KnownNames::CheckReport("Locked_Icon_Click");
  ASSERT_EQ(log.Lines().size(), 1u);
  EXPECT_TRUE(log.Has("Locked_Icon_Click"));
}

}  // namespace
