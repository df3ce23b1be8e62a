// What becomes of adverts reaches the back end, once, whatever comes between.
#include "adverts/recorder/AdEventUtils.h"
#include "adverts/recorder/AdHelper.h"
#include "adverts/recorder/DeviceUtils.h"
#include "adverts/recorder/RiskManager.h"
#include "app/AppEvents.h"
#include "app/device/Platform.h"
#include "core/SerialQueue.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "support/Comes.h"
#include "support/Consent.h"
#include "support/Player.h"
#include "support/Server.h"

namespace {

using namespace adverts;
using namespace adverts::recorder;
using tests::Comes;

// Follows adverts from the notices of the mediation to the rows that a test server stores. Film
// describes one advert with three networks that failed, filled and were never tried. Some tests
// pass it to the listeners, let the outbox send in the background and read the result with
// Arrived. Others call the event factory, the matching of clicks or the risk counter directly,
// with times given by hand.
MediationAdInfo Film(double revenue = 0.0025) {
  return {.AdUnitIdentifier = "unit",
          .NetworkName = "Google AdMob",
          .NetworkPlacement = "here",
          .Placement = "AddSteps",
          .Revenue = revenue,
          .Waterfall = {{.LoadState = 2,
                         .Name = "Host",
                         .Credentials = {{"game_id", "77"}},
                         .ErrorCode = "NoFill",
                         .ErrorMessage = "sold out"},
                        {.LoadState = 1, .Name = "Google AdMob", .Credentials = {{"placement_id", "here"}}},
                        {.LoadState = 0, .Name = "AppLovin"}}};
}

struct AdRecorderTest : tests::Player {
  tests::Server server;
  AdRecorderTest() {
    analytics::Outbox::Pause = 0.02;
    app::Platform::SetDeviceId("one");
    app::Platform::Instance().Init();
    AdHelper::Instance().Init();
  }
  // The queue is finished here because the server is a member and still alive while this body
  // runs. The pause is static and goes back to 1 for other tests.
  ~AdRecorderTest() override { core::SerialQueue::Finish(), analytics::Outbox::Pause = 1; }

  // Rows made at the same time are ordered by rowid. Each name is followed by a space, so expected
  // texts end with one too, and a row sent twice would show as a repeated name.
  std::string Arrived() {
    std::string names;
    for (const auto& row :
         server.Rows("select event from adverts where event<>'device_event' order by made, rowid"))
      names += row["event"].AsString() + " ";
    return names;
  }
};

TEST_F(AdRecorderTest, AFilmIsFollowedFromItsRequestToTheReturn) {
  const ADTypeEnum film = ADTypeEnum::RewardAD;
  AdMediation::Tell(&AdMediationListener::OnAdLoaded, film, Film());
  AdMediation::Tell(&AdMediationListener::OnAdDisplayed, film, Film());
  AdMediation::Tell(&AdMediationListener::OnAdClicked, film, Film());
  core::EventDispatcher::Notify(app::event::OnApplicationOutGame);
  // The return is a minute past noon by this stopped clock, which stays in force until the test
  // ends.
  const core::StoppedClock later(core::DateTime(2026, 3, 10, 12, 1, 0, core::DateTimeKind::Utc));
  core::EventDispatcher::Notify(app::event::OnApplicationBackToGame);
  AdMediation::Tell(&AdMediationListener::OnAdReceivedReward, film, Film());
  AdMediation::Tell(&AdMediationListener::OnAdHidden, film, Film());
  EXPECT_TRUE(Comes([&] {
    return server.Rows("select * from adverts where event<>'device_event'").size() == 6;
  })) << Arrived();
  const auto rows = server.Rows("select * from adverts where event='ad_impression'");
  ASSERT_EQ(rows.size(), 1u);
  // The revenue of 0.0025 is for one view; ecpm is for a thousand, so 2.5.
  EXPECT_EQ(rows[0]["ecpm"], engine::Json(2.5));
  EXPECT_EQ(rows[0]["network"], engine::Json("admob"));
  EXPECT_EQ(rows[0]["format"], engine::Json("rewardedvideo"));
}

TEST_F(AdRecorderTest, WhatCannotBeSentWaitsAndComesOnce) {
  // Four answers fail before one succeeds. The event must survive them and still be stored just
  // once.
  server.Next("/collector/*", "fail", {{"times", 4}});
  AdMediation::Tell(&AdMediationListener::OnAdLoaded, ADTypeEnum::InterstitialAD, Film());
  EXPECT_TRUE(Comes([&] { return Arrived() == "request_summary "; })) << Arrived();

  tests::Answer(tests::kNotAsked);
  server.Forget();
  AdMediation::Tell(&AdMediationListener::OnAdDisplayed, ADTypeEnum::InterstitialAD, Film());
  // A negative check has to wait out its 0.3 seconds, since an event sent late would otherwise go
  // unnoticed.
  EXPECT_FALSE(Comes([&] { return server.Asked("/collector/api/v1/g_event") > 0; }, 0.3))
      << "nobody was asked yet";
  tests::Answer(tests::kAgreed);
  EXPECT_TRUE(Comes([&] { return Arrived() == "request_summary ad_impression "; })) << Arrived();
  tests::Answer(tests::kRefused);
  server.Forget();
  // An event made after a refusal is dropped, unlike the one made before anybody was asked: a
  // later consent does not bring it back.
  AdMediation::Tell(&AdMediationListener::OnAdClicked, ADTypeEnum::InterstitialAD, Film());
  Comes([] { return false; }, 0.2);
  tests::Answer(tests::kAgreed);
  EXPECT_FALSE(Comes([&] { return server.Asked("/collector/api/v1/g_event") > 0; }, 0.3));
}

TEST_F(AdRecorderTest, WhatTheServerRefusesHoldsNobodyBack) {
  server.Next("/collector/*", "fail", {{"status", 422}, {"times", 100}});
  AdEventUtils::SaveEventToDB(EventFactory::Build(EventName::slot_event, 5));
  EXPECT_TRUE(Comes([&] { return server.Asked("/collector/api/v1/g_event") > 0; }));
  Comes([] { return false; }, 0.3);
  server.Forget();
  AdEventUtils::SaveEventToDB(EventFactory::Build(EventName::ad_chance, 6));
  EXPECT_TRUE(Comes([&] { return !Arrived().empty(); }));
  // Only the second event arrives. The refused one was given up instead of being tried again ahead
  // of it.
  EXPECT_EQ(Arrived(), "ad_chance ");
}

TEST_F(AdRecorderTest, ARequestTellsOfAllNetworks) {
  const GEvent event =
      EventFactory::BuildRequestEvent({.adInfo = Film(), .adFormat = recorder::AdFormat::rewardedvideo}, 5);
  const auto& networks = event.event_meta().request_list();
  ASSERT_EQ(networks.size(), 3);
  // A failed network shows its code and message joined by "#". The filled one says "match" with
  // its own placement id, and the untried one has no credentials and falls back to the advert's
  // unit.
  EXPECT_EQ(networks[0].load_result(), "NoFill#sold out");
  EXPECT_EQ(networks[0].extra().at("host_game_id"), "77");
  EXPECT_EQ(networks[1].load_result() + " " + networks[1].id(), "match here");
  EXPECT_EQ(networks[1].ecpm(), 2.5);
  EXPECT_EQ(networks[2].load_result() + " " + networks[2].id(), "unload unit");
  EXPECT_EQ(event.request_id().size(), 32u);
  const GEvent failed = EventFactory::BuildRequestFailedEvent("unit", recorder::AdFormat::interstitial,
                                                              {.Waterfall = Film().Waterfall}, 5);
  EXPECT_EQ(failed.event_meta().ecpm(), -1);
  EXPECT_EQ(failed.event_meta().request_list(1).ecpm(), 0);
  EXPECT_TRUE(failed.has_event_type()) << "0 is a kind as well";
}

TEST_F(AdRecorderTest, AReturnBelongsToTheClickThatLedOut) {
  for (const auto& [wait, isMatch] : {std::pair(3000, false), {2999, true}, {-499, true}, {-500, false}}) {
    WrapAd ad{.clickTimeQueue = {10'000}};
    // The click is at 10'000, and a leave counts if it comes less than 3000 after it or less than
    // 500 before it. The duration runs from the click: 61'000 - 10'000 = 51'000. A match uses the
    // click up, so asking again gives -1.
    EXPECT_EQ(ad.MatchAdReturnDuration(10'000 + wait, 61'000), isMatch ? 51'000 : -1) << wait;
    EXPECT_EQ(ad.MatchAdReturnDuration(10'000 + wait, 61'000), -1) << "it counts once";
  }
}

TEST_F(AdRecorderTest, TenClicksInFiveMinutesAreTooMany) {
  RiskManager& risk = RiskManager::Instance();
  const auto click = [&](const char* network, int64_t time) {
    risk.RecordClick({.NetworkName = network}, time);
  };
  for (int i = 0; i < 20; ++i) click("Google AdMob", i);
  EXPECT_FALSE(risk.IsRiskUser()) << "it isn't asked for";
  // The 20 clicks above were made while counting was off and must not be added later.
  EventFactory::Config.IvtEnable = true;
  for (int i = 0; i < 20; ++i) click("AppLovin", i);
  for (int i = 0; i < 9; ++i) click("Google AdMob", i);
  // At 300'001 the click at 0 has dropped out, but the one at 1 is exactly 300'000 old and still
  // counts. That makes eight old clicks and this one, nine in all; the next is the tenth. The
  // clicks on AppLovin do not add to them.
  click("Google AdMob", 300'001);
  EXPECT_FALSE(risk.IsRiskUser());
  click("Google AdMob", 300'001);
  EXPECT_EQ(risk.GetUserLevel(), UserLevel::Black_User_By_Client);
  EventFactory::Config.IvtEnable = false;
}

}  // namespace
