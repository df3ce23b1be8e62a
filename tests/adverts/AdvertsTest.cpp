// A player who watches a film to its end has his reward, once, and nobody waits for ever: whatever the networks do.
#include <random>

#include "adverts/AdConsent.h"
#include "adverts/AdPosters.h"
#include "adverts/ADProxy.h"
#include "adverts/Adverts.h"
#include "adverts/PurchaseTestManager.h"
#include "adverts/UICtrlADState.h"
#include "analytics/ReportListener.h"
#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "config/RemoteConfig.h"
#include "core/Answers.h"
#include "engine/content/Content.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Stall.h"
#include "engine/loop/Time.h"
#include "player/UserPrefs.h"
#include "support/Player.h"
#include "support/Topics.h"
#include "support/Windows.h"
#include "trial/TrialAds.h"
#include "trial/UICtrlAdConsent.h"
#include "trial/UICtrlHouseFilm.h"

namespace {

using namespace adverts;
using core::DateTime;

// The value of ad_strategy is JSON inside a JSON string, hence the escaped quotes. The page tests
// lean on its numbers: pages begin at level 20, come at every second level and stop at 30 in a
// day.
constexpr char kStrategy[] = R"({"poster-8vbi1ha2s": {"ad_strategy":
  "{\"default\": {\"reward_switch_level\": 1, \"inter_switch_level\": 20, \"inter_interval\": 2, \"inter_day_max\": 30}}"}})";
constexpr char kRemote[] =
    R"({"RewardExpiredTime": 60, "InterstitialExpiredTime": 60, "RewardRequestTimeInterval": 10})";

// Stands last among the bases of the fixture, so the services are connected after the windows and
// the player's data are made, and before the fixture's own members and constructor body.
struct Services {
  Services() { core::ConnectServices(); }
};

struct AdvertsTest : tests::Windows, tests::PlayerData, Services {
  tests::Topics topics{kStrategy};
  AdvertsTest() {
    engine::Content::AddBuiltIn("tables/remoteconfig", config::RemoteConfig::Encode(kRemote));
    engine::Loop::StepTicks().Add(engine::On<&ADProxy::OnFixedUpdate>(&ADProxy::Instance()));
  }
  ~AdvertsTest() override { AdMediation::SetCurrent(nullptr); }
  // As the game does; the networks of the first one in a process stay on.
  void StartWith(AdMediation& networks) {
    // Networks and settings have to be in place before StartUp runs. The level of 30 lies above
    // both switch levels of kStrategy, 1 and 20, so it holds back neither films nor pages.
    AdMediation::SetCurrent(&networks);
    user().MaxLevel = 30;
    Poster_AdsIAP::Instance().RemoteValueGet();
    ADProxy::Instance().StartUp().Start();
    Wait(70);  // what the networks before left unanswered has failed
    ASSERT_TRUE(ADProxy::Instance().IsActive());
  }
};

// ---------------------------------------------------------------- films

// Answers come, or not, in any order, some of them late or twice.
struct WildNetworks : NoAdMediation {
  // The fixed seed gives the same numbers in each run. The test draws from this generator too, so
  // one more draw anywhere shifts all that follow.
  std::mt19937 random{7};
  std::map<std::string, MediationAdInfo> loaded;
  int made = 0, watched = 0;

  bool Chance(int percent) { return int(random() % 100) < percent; }
  float Seconds(float most) { return most * float(random() % 1000) / 1000; }
  template <class... Params, class... Args>
  void Later(float seconds, void (AdMediationListener::*event)(Params...), Args... args) {
    // wait and tell are parameters because a coroutine keeps copies of those in its frame.
    // Captures would stay in the lambda object, which is gone at the end of this statement while
    // the coroutine still waits.
    [](float wait, auto tell) -> engine::Task<> {
      co_await engine::Seconds(wait);
      tell();
    }(seconds, std::function<void()>([=] {
                                   // The copies include this, so the networks must outlive each
                                   // call that still waits; the test therefore keeps them static.
                                   Tell(event, args...);
                                 })).Start();
  }

  void Initialize(const std::vector<std::string>&, std::function<void()> then) override { then(), then(); }
  bool IsReady(ADTypeEnum, const std::string& unit) override { return loaded.count(unit); }
  void Load(ADTypeEnum type, const std::string& unit) override {
    if (Chance(3)) return;
    if (Chance(15))
      return Later(Seconds(2), &AdMediationListener::OnAdLoadFailed, type, unit, MediationErrorInfo());
    const MediationAdInfo ad{
        .AdUnitIdentifier = unit, .CreativeIdentifier = std::to_string(++made), .Revenue = 0.002};
    // The film is ready from here, though OnAdLoaded follows up to six seconds later: IsReady may
    // say yes before the message comes.
    loaded[unit] = ad;
    // The condition is drawn anew on each pass. The first pass runs in any case, since 0 is below
    // both 1 and 2; the second in one case of ten; a third never, since 2 is not below 2.
    for (int i = 0; i < (Chance(10) ? 2 : 1); ++i)
      Later(Seconds(6), &AdMediationListener::OnAdLoaded, type, ad);
  }
  void Show(ADTypeEnum type, const std::string& unit, const std::string&) override {
    // Show may be asked only for a unit that is loaded: for an absent one extract gives an empty
    // node, and mapped() must not be called on that. Taking the film out makes IsReady false until
    // the next load.
    const MediationAdInfo ad = loaded.extract(unit).mapped();
    if (Chance(5)) return;
    if (Chance(5)) {
      return Later(Seconds(9), &AdMediationListener::OnAdDisplayFailed, type, ad, MediationErrorInfo());
    }
    const int times = Chance(10) ? 2 : 1;
    const float shown = Chance(15) ? Seconds(14) : 0.2f, hidden = shown + 1 + Seconds(20);
    const bool isWatched = Chance(60);
    // Counted once for a film, outside the loop, though its reward may be told twice below.
    watched += isWatched;
    for (int i = 0; i < times; ++i) {
      Later(shown, &AdMediationListener::OnAdDisplayed, type, ad);
      if (isWatched) {
        // In 15 of 100 cases the reward comes up to eight seconds after the closing; the others
        // split evenly between 0.3 seconds after it and 0.1 before. So a closing without a reward
        // does not yet mean that the film was skipped.
        const float late = Chance(15) ? Seconds(8) : Chance(50) ? 0.3f : -0.1f;
        Later(hidden + late, &AdMediationListener::OnAdReceivedReward, type, ad);
      }
      if (Chance(95)) Later(hidden + Seconds(0.1f), &AdMediationListener::OnAdHidden, type, ad);
    }
  }
};

TEST_F(AdvertsTest, AThousandFilmsAreAnsweredOnceAndRewardedWhenTheyWereWatched) {
  static WildNetworks networks;
  StartWith(networks);
  std::vector<int> answers;
  int rewards = 0;
  const auto ask = [&] {
    // The callback keeps the index and not an address, because the vector moves its elements as it
    // grows. The zero is in place before Show, so an answer given from within Show finds it.
    const size_t number = answers.size();
    answers.push_back(0);
    Adverts::Show(place::AddSteps, [&, number](bool isRewarded) {
      ++answers[number];
      rewards += isRewarded;
    });
  };
  while (answers.size() < 1000) {
    ask();
    if (networks.Chance(10)) ask();  // by another window
    if (networks.Chance(10))
      Wait(networks.Seconds(4)), ui::GUIManager::Instance().CloseAllUI();  // the level ends
    Wait(networks.Seconds(40));
  }
  // Longer than the longest film: about 14 seconds to the showing, 21 to the closing and 8 to a
  // late reward make 43.
  Wait(200);
  while (ADProxy::Instance().Films().TakeOwedReward()) ++rewards;  // for the next one who asks
  // A 0 would be somebody who still waits, a 2 somebody answered twice. There may be 1001 answers,
  // when the last round asks two times.
  EXPECT_EQ(std::ranges::count(answers, 1), answers.size());
  // A reward reaches either an answer or the owed ones, so the sum matches the films watched:
  // paying twice would make it larger, losing one smaller.
  EXPECT_EQ(rewards, networks.watched);
  EXPECT_GT(rewards, 200);
  EXPECT_FALSE(UICtrlADState::UICtrl());
}

// Tells of a new film each time, and plays the same one.
struct OneFilm : NoAdMediation {
  int told = 0;
  void Initialize(const std::vector<std::string>&, std::function<void()> then) override { then(); }
  bool IsReady(ADTypeEnum, const std::string&) override { return true; }
  void Load(ADTypeEnum type, const std::string& unit) override {
    Tell(&AdMediationListener::OnAdLoaded, type,
         MediationAdInfo{.AdUnitIdentifier = unit, .CreativeIdentifier = std::to_string(++told)});
  }
  void Show(ADTypeEnum type, const std::string& unit, const std::string&) override {
    const MediationAdInfo ad{.AdUnitIdentifier = unit, .CreativeIdentifier = "the same"};
    for (auto event : {&AdMediationListener::OnAdDisplayed, &AdMediationListener::OnAdReceivedReward,
                       &AdMediationListener::OnAdHidden})
      Tell(event, type, ad);
  }
};

TEST_F(AdvertsTest, AFilmThatWasSeenBeforeIsRewardedAgain) {
  static OneFilm networks;
  StartWith(networks);
  std::string answers;
  // The film played has the same identifier in all three rounds. A guard against double rewards
  // that only remembers identifiers would answer no from the second round on.
  for (int i = 0; i < 3; ++i) {
    Adverts::Show(place::AddSteps, [&](bool isRewarded) { answers += isRewarded ? "yes " : "no "; });
    Wait(20);
  }
  EXPECT_EQ(answers, "yes yes yes ");
}

// No network tells of a film that the phone has dropped. One behind which the game runs may still be playing.
TEST_F(AdvertsTest, WhoLeavesAFilmByTheHomeKeyWaitsNoLonger) {
  struct DroppedFilm : OneFilm {
    void Show(ADTypeEnum type, const std::string& unit, const std::string&) override {
      film = {.AdUnitIdentifier = unit, .CreativeIdentifier = std::to_string(++count)};
      if (!isToldLate) TellIt(type);
    }
    void TellIt(ADTypeEnum type) { Tell(&AdMediationListener::OnAdDisplayed, type, film); }
    bool isToldLate = false;
    MediationAdInfo film;
    int count = 0;
  };
  static DroppedFilm networks;
  StartWith(networks);
  // Asleep half a second after the film began, the player has left it, whether its display is told
  // before he sleeps or after he wakes. In the last case the game has run on for ten seconds
  // first.
  const struct { bool isGameStopped, isToldLate; } cases[] = {{true, false}, {true, true}, {false, false}};
  for (const auto& [isGameStopped, isToldLate] : cases) {
    SCOPED_TRACE(isToldLate);
    std::string answer;
    networks.isToldLate = isToldLate;
    Adverts::Show(place::AddSteps, [&](bool isRewarded) { answer = isRewarded ? "yes" : "no"; });
    Wait(isGameStopped ? 0.5f : 10);
    engine::PassAsleep(60);
    Wait(0.1f);
    if (isToldLate) networks.TellIt(ADTypeEnum::RewardAD);
    Wait(5);
    EXPECT_EQ(answer, isGameStopped ? "no" : "");
    // Even the last case gets its no, within about 135 seconds of waking: 0.1, 5 and 130.
    Wait(130);
    EXPECT_EQ(answer, "no");
  }
}

TEST_F(AdvertsTest, AHouseFilmEndsAsThePlayerWants) {
  struct Case {
    const char* script;
    bool isRewarded;
  };
  // Networks of earlier rounds may still be in use later, so none is destroyed. The vector holds
  // pointers, and its growth leaves the objects where they are.
  static std::vector<std::unique_ptr<TrialAds>> all;
  for (const Case& each : {Case{"watched", true}, Case{"skipped", false}, Case{"slow 4", true},
                           Case{"late 7", true}, Case{"fails", false}, Case{"reward after closing", true},
                           Case{"shown twice", true}, Case{"none", false}, Case{"silent", false}}) {
    SCOPED_TRACE(each.script);
    all.push_back(std::make_unique<TrialAds>(std::string(each.script) + ", watched"));
    StartWith(*all.back());
    std::string answers;
    Adverts::Show(place::DoubleCoins, [&](bool isRewarded) { answers += isRewarded ? "yes" : "no"; });
    Wait(60);
    // The words are joined, so a second answer would give yesno or yesyes and fail. A film that
    // stays silent must also be answered within the 60 seconds.
    EXPECT_EQ(answers, each.isRewarded ? "yes" : "no");
    EXPECT_FALSE(UICtrlADState::UICtrl() || UICtrlHouseFilm::UICtrl());
  }
}

TEST_F(AdvertsTest, OnlyAFilmThatIsSeenIsReportedToDoubleAPrize) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
      if (event == "DoubleReward_RewardAd_Show") told += parameters.front().second + " ";
    }
    std::string told;
  } reports;
  static TrialAds networks("fails, watched");
  StartWith(networks);
  const auto answer = [](bool) {};
  // The script is played in order: the film for missilerace fails and leaves no report, the one
  // for waterrace is seen and leaves one.
  for (const char* place : {"missilerace", "waterrace"}) {
    Adverts::ShowToDouble(place, answer);
    Wait(60);
  }
  Adverts::Show(place::AddSteps, answer);
  Wait(60);
  EXPECT_EQ(reports.told, "waterrace ");
}

TEST_F(AdvertsTest, AFilmOfThisMorningIsTooOldTonight) {
  static TrialAds networks;
  StartWith(networks);
  Adverts::Preload();
  Wait(3);
  EXPECT_TRUE(Adverts::IsReady());
  // Ten hours pass asleep, and the age of the film has to include them.
  engine::PassAsleep(10 * 3600);
  EXPECT_FALSE(Adverts::IsReady());
}

TEST_F(AdvertsTest, WithoutAConnectionOnlyWhatIsLoadedIsOffered) {
  static TrialAds networks;
  StartWith(networks);
  const auto answer = [](bool) {};
  Adverts::Preload();
  Wait(3);
  app::Platform::Instance().OnConnectivityChanged(false);
  EXPECT_TRUE(Adverts::IsOffered(place::AddSteps));
  Adverts::Show(place::AddSteps, answer);
  Wait(20);
  EXPECT_FALSE(Adverts::IsOffered(place::AddSteps));
  EXPECT_FALSE(Adverts::Check());
  app::Platform::Instance().OnConnectivityChanged(true);
  // No Wait comes between, so the offer has to return with the connection itself.
  EXPECT_TRUE(Adverts::IsOffered(place::AddSteps));
}

// ---------------------------------------------------------------- pages

TEST_F(AdvertsTest, PagesComeEverySecondLevelAndNeverTwiceInOne) {
  static TrialAds networks;
  StartWith(networks);
  const auto play = [&](int level) {
    user().MaxLevel = level;
    Adverts::PreloadPage(place::LevelStart);
    Wait(3);
    const int before = user().InterstitialShowTimesPerDay;
    int windows = 0;  // that went on
    for (const char* window : {"failedpage", "succeedpage"}) {
      Adverts::ShowPage(window, [&] { ++windows; });
      Wait(20);
    }
    EXPECT_EQ(windows, 2);
    return user().InterstitialShowTimesPerDay - before;
  };
  std::string seen, expected;
  for (int level = 1; level <= 60; ++level) seen += std::to_string(play(level));
  // Levels 20, 22 and so on to 60 make 21 pages, which stay below the 30 of a day. A second page
  // in one level would put a 2 into the text.
  for (int level = 1; level <= 60; ++level) expected += level >= 20 && level % 2 == 0 ? "1" : "0";
  EXPECT_EQ(seen, expected);

  user().InterstitialShowTimesPerDay = 30;  // the most of a day
  // 62 would be due, two levels after the page at 60, so the zero is the work of the daily limit.
  EXPECT_EQ(play(61) + play(62) + play(63), 0);
  const DateTime evening = DateTime::UtcNow();
  const auto passAMinute = [&] {
    for (int i = 0; i < 60 / engine::Time::StepLength(); ++i) user().OnFixedUpdate();
  };
  {
    // A clock set back must not clear the counter, or pages would begin anew. The block ends this
    // clock before the next one is set.
    core::StoppedClock yesterday(evening.AddSeconds(-86400));
    passAMinute();
    EXPECT_EQ(user().InterstitialShowTimesPerDay, 30);
  }
  core::StoppedClock tomorrow(evening.AddSeconds(86400));
  passAMinute();
  EXPECT_EQ(play(64) + play(65), 1);
  user().IsPurchaseGood = true;
  EXPECT_EQ(play(66) + play(67) + play(68), 0);
}

// ---------------------------------------------------------------- for whom

TEST_F(AdvertsTest, WhoHasBoughtSeesFilmsOnThatDayOnly) {
  static TrialAds networks;
  StartWith(networks);
  const auto offers = [] {
    const PurchaseTestManager& rules = PurchaseTestManager::Instance();
    return rules.CheckAddFiveAdRealSwitch() + rules.CheckExtraMoveAdRealSwitch() +
           rules.CheckOtherAdRealSwitch();
  };
  EXPECT_FALSE(user().IsPurchaseMode());
  EXPECT_EQ(offers(), 3);
  user().IsPurchaseGood = true;
  EXPECT_TRUE(user().IsPurchaseMode());
  // Already in purchase mode, yet the offers stay until Day_n moves on.
  EXPECT_EQ(offers(), 3);
  EXPECT_EQ(PurchaseTestManager::Instance().GetAddFiveDailyTimes(), -1);
  user().Day_n += 1;
  EXPECT_EQ(offers(), 0);
  EXPECT_TRUE(PurchaseTestManager::Instance().IsAdFullyRemovedForPurchaseUser());
}

struct Loaded {
  int count = 0;
  Loaded() {
    // The dispatcher is given this, so the destructor has to take out the same pair of method and
    // object before the counter is gone.
    core::EventDispatcher::AddListener(adverts::event::OnPurchaseTestLoadFinish,
                                       engine::On<&Loaded::Add>(this));
  }
  ~Loaded() {
    core::EventDispatcher::RemoveListener(adverts::event::OnPurchaseTestLoadFinish,
                                          engine::On<&Loaded::Add>(this));
  }
  void Add() { ++count; }
};

TEST_F(AdvertsTest, ADamagedSettingLeavesWhatHeldBefore) {
  Poster_AdsIAP& poster = Poster_AdsIAP::Instance();
  poster.RemoteValueGet();
  user().LastPlayerActiveAllTime = "10-x-30";
  user().TodayPlayerActiveTime = 3000;
  Loaded loaded;
  // No JSON, JSON of another kind, nothing at all, and a word where a number belongs. The
  // backslashes stay in the raw string because the text is put inside a JSON string below.
  for (const char* text : {"no json", "[1]", "", R"({\"default\": {\"inter_switch_level\": \"many\"}})"}) {
    SCOPED_TRACE(text);
    tests::Topics damaged(std::string(R"({"poster-8vbi1ha2s": {"ad_strategy": ")") + text + "\"}}");
    loaded.count = 0;
    poster.RemoteValueGet();
    EXPECT_EQ(poster.GetInterSwitchLevel(), 20);
    EXPECT_EQ(loaded.count, 1);
    // A new object shares no fields with the instance, as after a start of the game, and must come
    // to 20 with the same damaged text.
    Poster_AdsIAP afterAStart;
    afterAStart.RemoteValueGet();
    EXPECT_EQ(afterAStart.GetInterSwitchLevel(), 20);
  }
  // The x is dropped, and 3000 seconds go in as 50 minutes, a single time although the loop reads
  // the settings eight times.
  EXPECT_EQ(user().LastPlayerActiveAllTime.Get(), "10-30-50");
}

TEST_F(AdvertsTest, TheLastSevenDaysAreKept) {
  PurchaseTestManager& manager = PurchaseTestManager::Instance();
  struct Case {
    const char *minutes, *days;
    int daysSince;
    const char *newMinutes, *newDays;
    int average;
    float rate;
  };
  // First case: 600 seconds are 10 minutes, which push out the oldest entry; the seven then sum to
  // 280, on average 40. The days gain a 1 for the last one played and a 0 for the one missed, so 3
  // of 5 give 0.6. Second case: nine days add a 1 and eight zeros, and the seven that are kept are
  // all zeros.
  for (const Case& each :
       {Case{"10-20-30-40-50-60-70", "1-1-0", 2, "20-30-40-50-60-70-10", "1-1-0-1-0", 40, 0.6f},
        Case{"", "1-1-0", 9, "10", "0-0-0-0-0-0-0", 10, 0}}) {
    user().IsReportActiveData = false;
    user().TodayPlayerActiveTime = 600;
    user().LastPlayerActiveAllTime = each.minutes;
    user().LastPlayerActiveAllDay = each.days;
    manager.OnLoginOnAnotherDay(each.daysSince);
    EXPECT_EQ(user().LastPlayerActiveAllTime.Get(), each.newMinutes);
    EXPECT_EQ(user().LastPlayerActiveAllDay.Get(), each.newDays);
    EXPECT_EQ(user().AverageDayActiveTime, each.average);
    EXPECT_FLOAT_EQ(user().IntervalActiveDaysRate, each.rate);
  }
}

// ---------------------------------------------------------------- what the networks may know

TEST_F(AdvertsTest, TheMarkFollowsWhatThePlayerSaid) {
  struct Case {
    std::vector<const char*> taps;
    int mark;
  };
  auto& mark = player::UserPrefs::Instance().GdprStatus;
  // 1 stands for agreed, 0 for refused and -1 for no answer yet. Saving the choice without
  // switching anything on counts as a refusal.
  for (const Case& each :
       {Case{{"AgreeBtn"}, 1}, Case{{"RefuseBtn"}, 0}, Case{{"ChooseBtn", "SaveBtn"}, 0}}) {
    SCOPED_TRACE(each.taps.front());
    Restart();
    player::UserPrefs::DeleteAll();
    user().IsEuropeanCountry = true;
    app::Platform::Instance().CurrentCountry = "DE";
    static std::vector<std::unique_ptr<TrialAds>> all;
    all.push_back(std::make_unique<TrialAds>());
    AdMediation::SetCurrent(all.back().get());
    EXPECT_TRUE(AdConsent::MustAsk());
    EXPECT_FALSE(app::SdkManager::HasConsent());
    AdConsent::KeepAnswer();  // there is none
    EXPECT_EQ(mark, -1);
    AdMediation::Current().ShowConsentFlow([] { AdConsent::KeepAnswer(); });
    Wait(1);
    // The back key is no answer: the mark stays, and so does the window, whose buttons are clicked
    // next.
    PressBack();
    EXPECT_EQ(mark, -1);
    for (const char* button : each.taps) Click(button);
    Wait(1);
    EXPECT_EQ(mark, each.mark);
    EXPECT_FALSE(AdConsent::MustAsk());

    // After some days who refused is asked once more, and who agreed a year later.
    bool isAsked = false;
    user().AppTimeDay_n = 10;
    AdConsent::CheckIsReShowCmp();
    EXPECT_EQ(AdConsent::MustAsk(), each.mark == 0);
    // AskAgain must call back in both cases: at once and without a window for who agreed, after
    // the tap for who refused.
    AdConsent::AskAgain([&] { isAsked = true; });
    EXPECT_EQ(UICtrlAdConsent::UICtrl() != nullptr, each.mark == 0);
    if (each.mark == 0) Wait(1), Click("AgreeBtn"), Wait(1);
    EXPECT_TRUE(isAsked);
  }
}

}  // namespace
