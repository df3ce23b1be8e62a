/*
 * Turns what happens to an advert, from the request to the payment, into events for the analytics
 * services, and keeps the counts and sums that those events need. Detailed events go out for one
 * segment of players only, while counts, milestones and revenue are kept for the others too. A
 * payment takes the longest way: it is reported, added to several sums, passed to the bid
 * corridor, and then checked against the day's and the total milestones. The last part reports the
 * player's progress to the mediation service; there TrackMaxAppOpen has to note the coins before
 * OnGemChange can measure a change. What must be sent once is remembered by flags in the player's
 * record.
 */
#include "adverts/AdReports.h"

#include <cmath>
#include <span>

#include "account/ThirdPartyLoginManager.h"
#include "adverts/AdPosters.h"
#include "adverts/ADProxy.h"
#include "adverts/NetworkNames.h"
#include "analytics/AppsflyerEvent.h"
#include "analytics/FBController.h"
#include "analytics/Report.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "player/UserPrefs.h"
#include "records/RemoteConfig.pb.h"
#include "shop/page/UICtrlStore.h"

namespace adverts {

using analytics::FBController;
using core::DateTime;
using engine::Format;
using player::User;
using player::UserPrefs;

namespace {

std::string PlacementOf(const MediationAdInfo& ad) { return "placement_" + ad.NetworkPlacement; }
std::string Number(double value) { return Format("{}", value); }

// "3min-4min": how long it is since then.
std::string GetAdTimeIntervalStr(const DateTime& time) {
  // Ticks of 0 mean that there was no earlier time, which counts as the shortest interval.
  if (time.Ticks() == 0) return "0-30s";
  const double seconds = (DateTime::Now() - time).TotalSeconds(), minutes = seconds / 60;
  if (minutes > 20) return "20min+";
  if (minutes >= 10) return "10min-20min";
  if (minutes >= 5) return "5min-10min";
  // Minutes are cut, not rounded: 4.5 minutes give "4min-5min", and 45 seconds give 0 and so
  // "30s-1min". If the clock was set back, the negative time ends as "0-30s". Exactly 20 minutes
  // still belong to "10min-20min".
  const int whole = std::max(0, int(minutes));
  if (whole >= 1) return Format("{}min-{}min", whole, whole + 1);
  return seconds < 30 ? "0-30s" : "30s-1min";
}

std::pair<std::string, std::string> Level() {
  return {"game_current_level", std::to_string(User::Instance().OpenLevel())};
}
std::pair<std::string, std::string> Source() {
  // The value of the enum is the index, so the names have to stay in its order, and a new type of
  // level needs a name here.
  constexpr const char* kNames[] = {"Normal", "CoinLevel", "CoinBlock", "BossLevel"};  // by MainLevelType
  return {"ad_source", kNames[size_t(level::LevelManager::Instance().LevelType())]};
}

// Details are wanted of some players only.
void ReportDetails(std::string_view event, const analytics::Parameters& parameters) {
  if (ADProxy::IsAdESSegment()) analytics::Report(event, parameters);
}

void ReportFilm(std::string_view event, const AdFormat::Showing& film) {
  ReportDetails(event, {{"ad_from", film.Chance.Name},
                        Level(),
                        Source(),
                        {"adunit_id", film.Ad.AdUnitIdentifier},
                        {"network_name", ConvertNetworkName(film.Ad.NetworkName)},
                        {"network_placement_id", PlacementOf(film.Ad)}});
}

void ReportToAll(const std::string& event) {
  analytics::ReportToAttribution(event);
  FBController::Instance().LogEvent(event);
}

// Compares for equality, so the count has to come by in steps of one; a jump from 9 to 11 would
// pass over 10. The count is put into the name: "rewardad_{0}_complete" becomes
// "rewardad_10_complete".
void ReportMilestone(const char* event, int count, std::span<const int> milestones) {
  if (std::ranges::count(milestones, count)) ReportToAll(engine::FormatText(event, count));
}

}  // namespace

// The day's sums are cleared by the event of a new day; DealDailyRevenue itself compares no dates.
AdReports::AdReports() {
  core::EventDispatcher::AddListener(player::event::GemChange, engine::On<&AdReports::OnGemChange>(this));
  core::EventDispatcher::AddListener(player::event::OnNewDay,
                                     engine::On<&AdReports::ResetRevenueDailyInfo>(this));
  core::EventDispatcher::AddListener(shop::event::ShopOpen,
                                     engine::On<&AdReports::TrackMaxGameShopEnter>(this));
}

void AdReports::ReportConsent(const std::string& purposes, int times) {
  analytics::Report("Cmp_Consent",
                    {{"cmp_result", "purpose_" + purposes}, {"cmp_consent_times", std::to_string(times)}});
}

// ---------------------------------------------------------------- asked for and shown

void AdReports::OnAsked(ADTypeEnum type, const std::string& chance) {
  if (type == ADTypeEnum::InterstitialAD) {
    ReportDetails("InterstitialAd_ShouldShown", {Level(), Source(), {"ad_from", chance}});
    return analytics::ReportToTests("interstitial_ad_should_show", 1);
  }
  const DateTime now = DateTime::Now();
  auto& lastTime = UserPrefs::Instance().RewardAdShouldShowTime;
  // Has to come before lastTime is overwritten, or the interval would always be "0-30s".
  ReportDetails("RewardAD_ShouldShow",
                {{"ad_from", chance}, {"interval", GetAdTimeIntervalStr(lastTime)}, Level(), Source()});
  lastTime = now;
  analytics::ReportToTests("reward_ad_should_show", 1);
  // Compared with the last request, not with the first of a row: at a limit of 5 seconds, requests
  // for the same chance at 0, 4 and 8 seconds give two repeats. m_chance and m_lastAsked may
  // change only after this test.
  const bool isAgain = chance == m_chance && m_lastAsked.Ticks() != 0 &&
                       (now - m_lastAsked).TotalSeconds() <= Remote().rewardclickbtntimeinterval();
  if (isAgain) ReportDetails("RewardAd_ButtonReClick", {{"ad_from", chance}, Level(), Source()});
  m_chance = chance;
  m_lastAsked = now;
}

void AdReports::OnWaitingShown() { ReportDetails("Ads_LoadingPage_Show", {}); }
void AdReports::OnWaitedForLoaded() { ReportDetails("Ads_Loading_Success", {}); }

// Takes the chance from the last OnAsked for a film, so that one has to be told of the request
// first.
void AdReports::ReportTooSoon() const {
  ReportDetails("RewardAd_LimitPeriod_Click", {{"ad_from", m_chance}, Level(), Source()});
}

// A page is reported in two steps: its details and the time here, its count and milestones in
// OnDisplayed. For a film OnDisplayed does both.
void AdReports::OnPageStarted(const AdFormat::Showing& page) {
  auto& lastTime = UserPrefs::Instance().InterstitialAdShowTime;
  ReportDetails("InterstitialAd_Shown", {{"interval", GetAdTimeIntervalStr(lastTime)},
                                         Level(),
                                         Source(),
                                         {"network_name", ConvertNetworkName(page.Ad.NetworkName)},
                                         {"adunit_id", page.Ad.AdUnitIdentifier},
                                         {"network_placement_id", PlacementOf(page.Ad)},
                                         {"winner", page.Winner},
                                         {"ad_from", page.Chance.Name}});
  analytics::ReportToTests("interstitial_ad_show", 1);
  lastTime = DateTime::Now();
}

// To be called once for each advert that is shown, since each call raises the session's count and
// the player's total. Whatever isn't a film is counted as a page.
void AdReports::OnDisplayed(ADTypeEnum type, const AdFormat::Showing& showing) {
  User& user = User::Instance();
  ++m_session[size_t(type)].shown;
  if (type == ADTypeEnum::RewardAD) {
    auto& lastTime = UserPrefs::Instance().RewardAdShowTime;
    ReportDetails("RewardAD_Show", {{"ad_from", showing.Chance.Name},
                                    {"interval", GetAdTimeIntervalStr(lastTime)},
                                    Level(),
                                    Source(),
                                    {"network_name", ConvertNetworkName(showing.Ad.NetworkName)},
                                    {"adunit_id", showing.Ad.AdUnitIdentifier},
                                    {"network_placement_id", PlacementOf(showing.Ad)},
                                    {"winner", showing.Winner}});
    lastTime = DateTime::Now();
    if (showing.Chance.IsToDouble)
      analytics::Report("DoubleReward_RewardAd_Show", {{"where_from", showing.Chance.Name}});
    analytics::ReportToTests("reward_ad_show", 1);
    analytics::ReportToTests("ad_rv_ecpm", showing.Ad.Revenue);
    ReportToAll("AD_Reward_Show");
    ReportMilestone("rewardad_{0}_complete", ++user.RewardADTotalShowCount, std::array{10, 20, 50});
  } else {
    analytics::ReportToTests("ad_inters_ecpm", showing.Ad.Revenue);
    ReportToAll("ad_interstitial_show");
    ReportMilestone("interstitial_{0}_complete", ++user.InterstitialADTotalShowCount,
                    std::array{20, 50, 100, 200});
  }
  // One of the two totals has just grown by one, so their sum also moves in single steps and meets
  // each milestone: 6 films and 4 pages give "reward&interstitial_10_complete".
  ReportMilestone("reward&interstitial_{0}_complete",
                  user.RewardADTotalShowCount + user.InterstitialADTotalShowCount,
                  std::array{10, 20, 30, 40, 50, 70});
}

// The click is counted before the segment is looked at, because SetInmobiPPS needs the count for
// other players as well.
void AdReports::OnClicked(ADTypeEnum type, const AdFormat::Showing& showing) {
  ++m_session[size_t(type)].clicked;
  if (type == ADTypeEnum::RewardAD) return ReportFilm("RewardAD_Show_Click", showing);
  ReportDetails("InterstitialAd_Show_Click", {{"adunit_id", showing.Ad.AdUnitIdentifier},
                                              Level(),
                                              {"network_name", ConvertNetworkName(showing.Ad.NetworkName)},
                                              {"network_placement_id", PlacementOf(showing.Ad)}});
}

void AdReports::OnReceivedReward(const AdFormat::Showing& film) {
  ReportFilm("RewardAD_Received_Complete", film);
}
void AdReports::OnWatched(const AdFormat::Showing& film) { ReportFilm("RewardAD_Show_Complete", film); }

// ---------------------------------------------------------------- what they earn

namespace {

// Of the player's earnings, reported once: a bit remembers it.
struct Milestone {
  // In thousandths of a dollar, like the sums that it is compared with: 5000 is 5 dollars.
  int threshold;
  const char* event;
};

// What has come together since the event was sent last.
void CountRevenue(db::Pref<float>& sum, float revenue, float threshold,
                  std::initializer_list<const char*> events) {
  // Sum and threshold are in thousandths of a dollar, the event is in dollars. With 7 in the sum,
  // a revenue of 5 makes 12, which passes a threshold of 10: 0.012 is sent and the sum starts
  // again at 0. What lies above the threshold is sent along, not lost.
  sum += revenue;
  if (sum < threshold) return;
  for (const char* event : events) FBController::Instance().LogRevenue001Event(event, sum / 1000, "USD");
  sum = 0;
}

void RecordRevenue2Firebase(float revenue) {
  User& user = User::Instance();
  // Each threshold has a sum of its own, because sending sets the sum back. At 5 thousandths an
  // advert, the first pair goes out with every second advert and the last event with every tenth.
  // The pair shares one sum and so carries the same value.
  CountRevenue(user.ADRevenueAccumulateRevenue, revenue, 10,
               {"Total_Ads_Revenue_001", "Total_Ads_Revenue_001_2"});
  CountRevenue(user.ADRevenueAccumulateRevenue_002, revenue, 20, {"Total_Ads_Revenue_002"});
  CountRevenue(user.ADRevenueAccumulateRevenue_003, revenue, 30, {"Total_Ads_Revenue_003"});
  CountRevenue(user.ADRevenueAccumulateRevenue_004, revenue, 40, {"Total_Ads_Revenue_004"});
  CountRevenue(user.ADRevenueAccumulateRevenue_005, revenue, 50, {"Total_Ads_Revenue_005"});
}

}  // namespace

void AdReports::OnRevenuePaid(ADTypeEnum type, const MediationAdInfo& ad, const std::string& winner) {
  // An advert without revenue leaves no trace here: neither the counts nor the corridor hear of
  // it.
  if (ad.Revenue <= 0) return;
  const bool isFilm = type == ADTypeEnum::RewardAD;
  const std::string event = isFilm ? "RewardAd_Show_Revenue" : "InterstitialAd_Show_Revenue";
  const std::string network = ConvertNetworkName(ad.NetworkName), revenue = Number(ad.Revenue);
  analytics::Attribution::Values values;
  const auto add = [&](const char* name, const std::string& value) {
    if (!value.empty()) values.emplace_back(name, value);
  };
  add("adunit_id", ad.AdUnitIdentifier);
  add("af_revenue", revenue);
  add("network_name", network);
  add("network_placement_id", ad.NetworkPlacement);
  add("af_currency", "USD");
  analytics::AppsflyerEvent::LogEvent(event, values);

  FBController::Instance().LogAdImpressionData(ad.NetworkName, ad.AdUnitIdentifier, ad.AdFormat, ad.Revenue);
  // From here on the player's sums are kept in thousandths of a dollar: a revenue of 0.012 is
  // added as 12.
  const float thousandths = float(ad.Revenue * 1000);
  RecordRevenue2Firebase(thousandths);
  User& user = User::Instance();
  auto& count = isFilm ? user.RewardADRevenueTotalShowCount : user.InterstitialADRevenueTotalShowCount;
  auto& sum =
      isFilm ? user.RewardADRevenueTotalAccumulateRevenue : user.InterstitialADRevenueTotalAccumulateRevenue;
  // Raised before the report, so the first paid advert is sent with a "show_time" of 1 and its own
  // revenue in the sum.
  ++count;
  sum += thousandths;
  AdFormat& format = isFilm ? ADProxy::Instance().Films() : ADProxy::Instance().Pages();
  BidCorridor& corridor = format.Corridor;
  // Units[1] is the corridor's own unit. For the others, its spare included, average and
  // coefficients are reported as 0 and the corridor isn't told of the payment.
  const bool isOfCorridor = ad.AdUnitIdentifier == format.Settings.Units[1];
  const double average = isOfCorridor ? corridor.AverageEcpm() : 0;
  analytics::Report(event, {{"adunit_id", ad.AdUnitIdentifier},
                            {"publisher_revenue", revenue},
                            {"network_name", network},
                            {"network_placement_id", PlacementOf(ad)},
                            {"country", AdMediation::Current().CountryCode()},
                            {"show_time", std::to_string(count)},
                            {"accumulate_revenue", Number(sum)},
                            {"winner", winner},
                            {"bid_ceiling", Number(isOfCorridor ? corridor.CeilingCoefficient(average) : 0)},
                            {"bid_floor", Number(isOfCorridor ? corridor.FloorCoefficient(average) : 0)},
                            {"avg_ecpm", Number(average)},
                            {"fail_times", std::to_string(corridor.FailTimes())}});
  // After the report, so that the average, the coefficients and the failures sent above are those
  // from before the corridor took note of this payment.
  if (isOfCorridor) corridor.OnPaid();
  DealDailyRevenue(thousandths);
  // Reads the totals that were raised above, so it has to come after them.
  CheckAdTotalRevenue();
}

// At most one a time.
void AdReports::DealDailyRevenue(float revenue) {
  User& user = User::Instance();
  user.ADRevenue_DailyTotalRevenue += revenue;
  // The place in this list is the bit in the player's record. Another order would tie bits that
  // are already set to the wrong events; the same holds for the list in CheckAdTotalRevenue.
  const Milestone milestones[] = {{Remote().adrevenue_top10(), "revenue_top10"},
                                  {Remote().adrevenue_top20(), "revenue_top20"},
                                  {Remote().adrevenue_top30(), "revenue_top30"},
                                  {Remote().adrevenue_top40(), "revenue_top40"},
                                  {Remote().adrevenue_top50(), "revenue_top50"}};
  for (int i = 0; const auto& [threshold, event] : milestones) {
    const int bit = i++;
    // A threshold of 0 turns its event off.
    const bool isReached = threshold != 0 && user.ADRevenue_DailyTotalRevenue >= float(threshold);
    if (!isReached || user.ADRevenue_DailyRecordSwitch.get(bit)) continue;
    user.ADRevenue_DailyRecordSwitch.Set(true, bit);
    // Ends the loop. If one payment passes the first two thresholds, the first is reported now and
    // the second with the next payment, unless a new day has cleared the sum by then.
    return analytics::Report(event);
  }
}

// Sum and bits go together: with the old bits, yesterday's events would stay silent today, and
// with the old sum they would be sent again at the next payment.
void AdReports::ResetRevenueDailyInfo() {
  User::Instance().ADRevenue_DailyTotalRevenue = 0;
  User::Instance().ADRevenue_DailyRecordSwitch.Reset();
}

// In the player's first days.
void AdReports::CheckAdTotalRevenue() {
  User& user = User::Instance();
  const auto& remote = Remote();
  // The time limit comes from the remote configuration, in hours since the player registered;
  // after it no more of these events are sent.
  if ((DateTime::Now() - user.RegisterTime).TotalHours() > remote.adrevenue_72_totalhours()) return;
  const float total = user.RewardADRevenueTotalAccumulateRevenue +
                      user.InterstitialADRevenueTotalAccumulateRevenue +
                      user.BannerADRevenueTotalAccumulateRevenue;
  const Milestone milestones[] = {
      {remote.adrevenue_72_01(), "Revenue_72_01"},   {remote.adrevenue_72_02(), "Revenue_72_02"},
      {remote.adrevenue_72_03(), "Revenue_72_03"},   {remote.adrevenue_72_04(), "Revenue_72_04"},
      {remote.adrevenue_72_001(), "Revenue_72_001"}, {remote.adrevenue_72_002(), "Revenue_72_002"},
      {remote.adrevenue_72_003(), "Revenue_72_003"}};
  for (int i = 0; const auto& [threshold, event] : milestones) {
    const int bit = i++;
    // Goes on after a hit, unlike the daily check: a payment that passes three thresholds sends
    // three events. The bits aren't cleared with the day, so each event goes out once for a
    // player.
    if (total < float(threshold) || user.AdTotalRevenue_RecordSwitch.get(bit)) continue;
    user.AdTotalRevenue_RecordSwitch.Set(true, bit);
    analytics::ReportToAttribution(event);
  }
}

// One network bids by what the player was worth so far.
void AdReports::SetInmobiPPS(ADTypeEnum type) const {
  if (!Poster_AdsInMobiPPS::Instance().GetInMobiPPSSwitch()) return;
  const bool isFilm = type == ADTypeEnum::RewardAD;
  const std::string suffix = isFilm ? "rew" : "int";
  const Counts& counts = m_session[size_t(type)];
  // Films and pages together, since the start of the session. "iaa_type" below is chosen by this:
  // 5 is still "minnow", 6 to 10 "dolphin", 11 to 25 "shark", and 26 or more "whale".
  const int shown = m_session[0].shown + m_session[1].shown;
  const User& user = User::Instance();
  const AdFormat& format = isFilm ? ADProxy::Instance().Films() : ADProxy::Instance().Pages();
  engine::Json value;
  // "i_dep_" takes the player's total, "s_dep_" below the count of this session.
  value.Set("i_dep_" + suffix, int(isFilm ? user.RewardADTotalShowCount : user.InterstitialADTotalShowCount));
  value.Set("abp_5_" + suffix, format.Corridor.AverageEcpm() / 1000);
  value.Set("ua_type", "paid");
  value.Set("s_dep_" + suffix, counts.shown);
  // Clicks for each advert shown: 1 click on 20 gives 0.05. Before the first one is shown it is 0,
  // which avoids the division by zero.
  value.Set("ctr_" + suffix, counts.shown > 0 ? double(counts.clicked) / counts.shown : 0.0);
  value.Set("iaa_type", shown <= 5 ? "minnow" : shown <= 10 ? "dolphin" : shown <= 25 ? "shark" : "whale");
  AdMediation::Current().SetUserValue(value.Dump());
}

// ---------------------------------------------------------------- the player's way

void AdReports::Track(const std::string& event, const AdMediation::Values& values) {
  constexpr int kDays = 180;
  // Events from before the start of the adverts, or from day 180 on, are dropped and not kept for
  // later. The guard keeps a failure of the service away from the caller, which is in the middle
  // of the game.
  if (ADProxy::Instance().IsInit() && User::Instance().Day_n < kDays) {
    engine::Guarded(event, [&] { AdMediation::Current().TrackEvent(event, values); });
  }
}

void AdReports::TrackMaxAppOpen() {
  // The starting point for OnGemChange; without it the first change would be measured from
  // whatever m_gems held before.
  m_gems = User::Instance().Gems;
  Track("app_open");
}

void AdReports::TrackMaxLevelStart(int level) { Track("level_start", {{"value", std::to_string(level)}}); }

void AdReports::TrackMaxLevelComplete(int level) {
  constexpr int kEndOfTutorial = 18;
  Track("level_complete", {{"value", std::to_string(level)}});
  User& user = User::Instance();
  // Level 18 doesn't report the end of the tutorial yet; the first completed level above it does,
  // whichever it is, and the flag keeps later ones silent.
  if (level <= kEndOfTutorial || user.MaxTutorialCompleteReported) return;
  user.MaxTutorialCompleteReported = true;
  Track("tutorial_complete");
}

void AdReports::OnGameEndCheckMaxEvents() {
  auto& isChecked = User::Instance().CheckedFacebookOrAppleLoginOnStart;
  if (isChecked) return;
  // Set whether or not there is a login, so one end of a game is checked for each player, and a
  // login made later isn't reported from here.
  isChecked = true;
  if (!account::ThirdPartyLoginManager::Instance().GetAllLoggedInChannels().empty()) Track("login");
}

// Coins came or went; too few are left to go on with a lost level.
void AdReports::OnGemChange() {
  constexpr int kEnough = 900;
  User& user = User::Instance();
  // The exchange gives the old amount and stores the new one in the same step, so each change is
  // reported once. From 1000 to 850 the delta is -150.
  const int delta = user.Gems - std::exchange(m_gems, user.Gems);
  if (delta == 0) return;
  Track("virtual_resource_transaction", {{"value", std::to_string(delta)}, {"resource_type", "COINS"}});
  const bool isDepleted = user.Gems < kEnough;
  // The flag follows the state and not the event. A fall from 1000 to 850 is reported and a
  // further one to 800 isn't; a rise to 950 clears the flag without an event, so that the next
  // fall below 900 is reported again.
  if (isDepleted == user.MaxEnergyDepletedReported) return;
  // Who gains coins and still has too few isn't reported, and the flag stays unset: from 0 to 500
  // nothing is sent, but spending 100 of them then sends it.
  if (isDepleted && delta > 0) return;
  user.MaxEnergyDepletedReported = isDepleted;
  if (isDepleted) Track("energy_depleted");
}

}  // namespace adverts
