/*
 * Decodes the configuration's texts about adverts into plain values that getters and the player's
 * record hand on. A strategy is picked by name from a JSON object and copied whole into m_levels,
 * while the bounds of the bid corridor are read from lists with commas. A strategy that can't be
 * decoded leaves the earlier one in force, and a number that can't be read gives way to a fill.
 * OnPosterIAPLoadFinish goes out after each pass over the configuration, and again when the
 * predictor's strategy is switched on later.
 */
#include "adverts/AdPosters.h"

#include <charconv>

#include "adverts/ADProxy.h"
#include "adverts/PurchaseTestManager.h"
#include "app/device/Platform.h"
#include "core/utils/Texts.h"
#include "level/difficulty/predictor/CogvaneData.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace adverts {

using core::EventDispatcher;
using engine::Json;
using player::User;

// ---------------------------------------------------------------- who sees adverts

namespace {

constexpr char kDefault[] = "default", kPredicted[] = "_PredictADs_", kAfterPurchase[] = "adpurchase";

// Stands in when the configuration has no "ad_strategy", and again when nothing could be chosen
// since the start. 99999 is the same number as kNever of the class.
constexpr char kStrategies[] = R"({
  "_IAP_": {"banner_switch_level": 99999, "reward_switch_level": 1, "inter_switch_level": 99999,
            "inter_interval": 2, "inter_day_max": 99999},
  "default": {"banner_switch_level": 10, "reward_switch_level": 1, "inter_switch_level": 20,
              "inter_interval": 2, "inter_day_max": 99999},
  "_PredictADs_": {"banner_switch_level": 10, "reward_switch_level": 1, "inter_switch_level": 20,
                   "inter_interval": 2, "inter_day_max": 99999}
})";

}  // namespace

// The trial level goes before GotTopic(). Without the topic the two getters below still give an
// interval of 2 and a daily maximum of 99999, so they don't hold back pages that are being tried.
int Poster_AdsIAP::GetInterSwitchLevel() const {
  if (TrialInterSwitchLevel > 0) return TrialInterSwitchLevel;
  return GotTopic() ? m_levels.inter_switch_level : kNever;
}
int Poster_AdsIAP::GetInterInterval() const {
  return GotTopic() && m_levels.inter_interval >= 1 ? m_levels.inter_interval : 2;
}
// A maximum below 1 counts as not set: 0 gives 99999, not a day without pages.
int Poster_AdsIAP::GetInterDayMax() const {
  return GotTopic() && m_levels.inter_day_max >= 1 ? m_levels.inter_day_max : kNever;
}

// Decodes into a fresh object and copies it only on success, so a strategy that breaks off halfway
// can't leave m_levels mixed from two.
bool Poster_AdsIAP::Choose(std::string_view strategy, const Json& levels) {
  ADSwitchLevelData chosen;
  const engine::PassOverUnknown newer;
  if (!engine::Guarded(strategy, [&] { engine::FromJson(levels, chosen); })) return false;
  m_levels = chosen;
  m_isChosen = true;
  PurchaseTestManager::Instance().RefreshPurchaseMode();
  return true;
}

// The first strategy that fits the campaign and can be decoded wins; one that fits but fails lets
// the search go on. The usual one is tried only when none was taken.
bool Poster_AdsIAP::ChooseOf(const Json& strategies) {
  bool isChosen = false;
  for (const auto& [name, levels] : strategies.Members()) {
    if (User::Instance().CheckCampaignContainData(name) && (isChosen = Choose(name, levels))) break;
  }
  const Json* usual = strategies.Find(kDefault);
  if (!isChosen && usual) isChosen = Choose(kDefault, *usual);
  const Json* predicted = strategies.Find(kPredicted);
  // Comes last because Choose overwrites m_levels: the prediction beats campaign and default. With
  // |= a prediction that can't be decoded still leaves the earlier choice counted as made.
  if (predicted && level::CogvaneData::Instance().IsPredictedNonPayer)
    isChosen |= Choose(kPredicted, *predicted);
  return isChosen;
}

// What can't be read leaves what held before, and after a start the usual strategies. That the choice was made is
// always said: others wait for it.
void Poster_AdsIAP::OnGetRemoteConfigCallback() {
  const auto readFilms = [this](const Json& strategies) {
    if (const Json* films = strategies.Find(kAfterPurchase)) {
      ADUserStrategyData chosen;
      engine::FromJson(*films, chosen);
      m_films = chosen;
    }
  };
  const auto readStrategies = [this](const Json& strategies) {
    if (strategies.IsObject()) m_strategies = strategies;
  };
  // Guarded apart from the strategies below, so that a broken text here doesn't keep those from
  // being read.
  engine::Guarded("the films for those who paid",
                  [&] { ReadText(GetStringValue("user_startegy", "{}"), "user_startegy", readFilms); });
  engine::Guarded("the strategy of adverts", [&] {
    ReadText(GetStringValue("ad_strategy", kStrategies), "ad_strategy", readStrategies);
  });
  // The built-in strategies are also stored in m_strategies, since ActivatePredictAdsStrategy
  // looks there later.
  if (!ChooseOf(m_strategies) && !m_isChosen) ChooseOf(m_strategies = Json::Parse(kStrategies));
  EventDispatcher::Notify(event::OnPosterIAPLoadFinish);
}

void Poster_AdsIAP::ActivatePredictAdsStrategy() {
  const Json* predicted = m_strategies.Find(kPredicted);
  if (predicted && Choose(kPredicted, *predicted)) EventDispatcher::Notify(event::OnPosterIAPLoadFinish);
}

// ---------------------------------------------------------------- what they have to bid

bool Poster_AdsBidCorridor::GetRewardSwitch() const {
  return ADProxy::IsOpenBidCorridor() && Remote().adrewardedbidcorridor_switch();
}
bool Poster_AdsBidCorridor::GetInterSwitch() const {
  return ADProxy::IsOpenBidCorridor() && Remote().adinterstitialbidcorridor_switch();
}

// "4,x" is 4 and the fill.
template <size_t N>
static std::array<double, N> ReadNumbers(const std::string& text, double fill) {
  // Only the first N pieces are looked at, and those that can be read move up: for N = 2 and a
  // fill of 10, "x,4,5" gives 4 and 10. The check of end refuses a piece such as "8x", of which
  // from_chars would take the 8.
  std::array<double, N> numbers;
  numbers.fill(fill);
  size_t piece = 0, read = 0;
  for (std::string_view each : core::Utils::Split(text, ",")) {
    if (piece++ == N) break;
    double number = 0;
    const auto [end, error] = std::from_chars(each.data(), each.data() + each.size(), number);
    if (error == std::errc() && end == each.data() + each.size()) numbers[read++] = number;
  }
  return numbers;
}

// The last argument fills up a list that is too short; it is not the default text. "3" as the
// ceiling gives 3 and 10, while a ceiling that isn't configured gives 2 and 8.
void Poster_AdsBidCorridor::Read(const std::string& kind, Lists& lists) const {
  lists.ceiling = ReadNumbers<2>(GetStringValue(kind + "_bid_ceiling", "2,8"), 10);
  lists.floor = ReadNumbers<2>(GetStringValue(kind + "_bid_floor", "0,0"), 0);
  lists.maxWaterfall = ReadNumbers<4>(GetStringValue(kind + "_max_waterfall", "5.5,2.3,1.8,0.9"), 10);
  lists.minWaterfall = ReadNumbers<4>(GetStringValue(kind + "_min_waterfall", "0.3,0.1,0.03,0.02"), 1);
}

void Poster_AdsBidCorridor::RefreshConfigValue() {
  Read("reward", Reward);
  Read("inter", Inter);
}

// ---------------------------------------------------------------- the others

void Poster_AdsCmp::RemoteValueGet() {
  User::Instance().AdCmpReshowDay = GetReShowDay();
  User::Instance().AdCmpValidDay = GetValidDay();
}

void Poster_AdsInMobiPPS::RemoteValueGet() { User::Instance().MidSdkSwitch = GetMidSdkSwitch(); }

void Poster_AdsLoadNew::RemoteValueGet() {
  const std::string countries = GetCountryStr();
  bool isHere = false;
  for (std::string_view country : core::Utils::Split(countries, ",")) {
    isHere |= country == app::Platform::Instance().CurrentCountry;
  }
  User::Instance().AdsLoadNewSwitch = GetTopicSwitch() && isHere;
}

bool Poster_AdsLoadNew::GetSwitch() {
  const User& user = User::Instance();
  return user.AdsLoadNewSwitch || user.GetDeviceInfoAdWay() == player::DeviceInfoAdWay::NewLogic;
}

}  // namespace adverts
