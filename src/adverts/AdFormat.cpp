/*
 * Loads, picks and shows the adverts of one kind from several units, and answers once for each
 * that it sent to the screen. Choose picks the unit to show and those to load; Load asks the
 * network, and OnLoaded or OnLoadFailed notes the result. Show stores a Showing, which later calls
 * from the network move along until End answers for it. OnFixedUpdate has to keep running, as it
 * ends loads and showings that the network says nothing more about. Its clock m_now stands still
 * while the game is stopped; engine::Time::Real doesn't.
 */
#include "adverts/AdFormat.h"

#include <cmath>

#include "adverts/NetworkNames.h"
#include "analytics/FBController.h"
#include "app/device/Platform.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"

namespace adverts {

namespace {

// Seconds.
constexpr double kLoadTimeout = 60;    // a load without an answer has failed then
constexpr double kUntilDisplayed = 8;  // an advert that was sent to the screen
constexpr double kLongest = 120;       // on the screen
constexpr double kRewardAfterHidden = 1, kGoneAfterReturn = 3;
constexpr size_t kRemembered = 8;  // adverts that were shown

// Indexes into m_units and kTiers, so Settings.Units has to come in this order. In the methods a
// plain Corridor is the member of that name, hence Role::Corridor there.
enum Role { Default, Corridor, Spare, LowQuality, Black };
constexpr AdQualityType kTiers[] = {AdQualityType::enNormal, AdQualityType::enNormal, AdQualityType::enNormal,
                                    AdQualityType::enLq, AdQualityType::enBlack};

bool IsSame(const MediationAdInfo& one, const MediationAdInfo& other) {
  return one.AdUnitIdentifier == other.AdUnitIdentifier && one.CreativeIdentifier == other.CreativeIdentifier;
}

}  // namespace

// Nothing may be added to m_units later, since Choice and m_deferred keep pointers into it.
AdFormat::AdFormat(AdFormatSettings settings) : Settings(std::move(settings)), Corridor(Settings.Corridor) {
  for (size_t i = 0; i < Settings.Units.size(); ++i) m_units.push_back({Settings.Units[i], kTiers[i]});
}

AdRequestData* AdFormat::Unit(const std::string& id) {
  const auto found = std::ranges::find(m_units, id, &AdRequestData::AdUnitId);
  return found == m_units.end() ? nullptr : &*found;
}

// ---------------------------------------------------------------- what is there

bool AdFormat::IsReady(const AdRequestData& unit) const {
  const double longest = 60.0 * Settings.ExpiredMinutes();  // 0 without a setting: then none is too old
  // On the real clock an advert ages while the game is stopped: a setting of 30 gives 1800
  // seconds. Show doesn't clear RequestSuccessTime; whether the advert is used up is left to the
  // network's IsReady.
  const bool isFresh = longest <= 0 || engine::Time::Real() - unit.RequestSuccessTime <= longest;
  return unit.RequestSuccessTime >= 0 && isFresh &&
         AdMediation::Current().IsReady(Settings.Type, unit.AdUnitId);
}

// With the corridor on, what pays best; the pair of the corridor is kept full. `turn`: the unit whose turn it is
// to be asked by itself.
AdFormat::Choice AdFormat::Choose(const AdRequestData* turn) {
  Choice choice;
  const AdQualityType tier = Settings.Tier();
  if (tier == AdQualityType::enBlack) return choice;
  if (tier == AdQualityType::enLq || !Corridor.IsOn()) {
    AdRequestData& unit = m_units[tier == AdQualityType::enLq ? LowQuality : Default];
    IsReady(unit) ? choice.ready = &unit : choice.missing.emplace_back(&unit);
    choice.count = choice.ready ? 1 : 0;
    return choice;
  }
  for (Role role : {Default, Role::Corridor, Spare}) {
    AdRequestData& unit = m_units[role];
    if (!IsReady(unit)) continue;
    ++choice.count;
    // Equal pay goes to the later role. With the corridor at 0.02 and the spare at 0.03, the spare
    // is chosen, the count is 2 and nothing is missing.
    if (!choice.ready || unit.Ad.Revenue >= choice.ready->Ad.Revenue) choice.ready = &unit;
  }
  AdRequestData &corridor = m_units[Role::Corridor], &spare = m_units[Spare];
  // One advert in hand asks for one more: the spare if the corridor holds it, else the corridor.
  // With none, both are asked, or just one when it is somebody's turn.
  if (choice.count == 1 && choice.ready != turn) {
    choice.missing = {choice.ready == &corridor ? &spare : &corridor};
  } else if (choice.count == 0 && turn) {
    choice.missing = {turn == &spare ? &spare : &corridor};
  } else if (choice.count == 0) {
    choice.missing = {&spare, &corridor};
  }
  return choice;
}

bool AdFormat::IsReady() { return Choose().ready; }

// ---------------------------------------------------------------- loading

void AdFormat::Request(bool isAfterClose) { Load(Choose(), isAfterClose); }

void AdFormat::Load(const Choice& choice, bool isAfterClose) {
  if (!app::Platform::Instance().NetworkState()) return;
  for (AdRequestData* unit : choice.missing) {
    // With a setting of 30, a failure at 100 refuses a load at 120 and allows it at 130. With
    // IsNewLoading the wait is kept by m_retryDelay instead.
    const bool isTooSoon = !IsNewLoading && unit->RequestFailedTime >= 0 &&
                           m_now - unit->RequestFailedTime < Settings.SecondsAfterFailure();
    if (isTooSoon && Settings.OnTooSoon) Settings.OnTooSoon();
    if (isTooSoon || unit->IsRequesting) continue;
    if (!isAfterClose || IsNewLoading) {
      Load(*unit);
    } else if (std::ranges::find(m_deferred, unit) == m_deferred.end()) {
      m_deferred.push_back(unit);  // the network is still busy with what it closes
    }
  }
}

void AdFormat::Load(AdRequestData& unit) {
  if (&unit == &m_units[Role::Corridor]) {
    const BidCorridor::Bids bids = Corridor.Next();
    AdMediation& networks = AdMediation::Current();
    networks.SetAdExtraParameter(Settings.Type, unit.AdUnitId, "jC7Fp", engine::Format("{}", bids.floor));
    networks.SetAdExtraParameter(Settings.Type, unit.AdUnitId, "mCv4b", engine::Format("{}", bids.ceiling));
  }
  if (Settings.BeforeLoad) Settings.BeforeLoad();
  unit.IsRequesting = true;  // first: the answer may come at once
  unit.RequestStartTime = m_now;
  AdMediation::Current().Load(Settings.Type, unit.AdUnitId);
}

// IsRequesting isn't checked, so an advert that arrives after the timeout is still taken. It also
// cancels a waiting retry and starts the doubling over.
void AdFormat::OnLoaded(const MediationAdInfo& ad) {
  AdRequestData* unit = Unit(ad.AdUnitIdentifier);
  if (!unit) return;
  unit->Ad = ad;
  unit->IsRequesting = false;
  unit->RequestSuccessTime = engine::Time::Real();
  unit->AutoRequestTimer = float(Settings.AutoRequestSeconds());
  m_retryAttempt = 0;
  m_retryDelay = -1;
  const bool isOfCorridor = unit == &m_units[Role::Corridor] || unit == &m_units[Spare];
  if (!isOfCorridor || !Corridor.IsOn() || Settings.Tier() != AdQualityType::enNormal) return;
  const Choice choice = Choose();
  // With several ready the corridor learns the best pay: a 0.02 that arrives beside a 0.03 reports
  // 0.03.
  Corridor.OnEarned(choice.count > 1 ? choice.ready->Ad.Revenue : ad.Revenue, ad.NetworkName);
}

void AdFormat::OnLoadFailed(const std::string& id) {
  AdRequestData* unit = Unit(id);
  // OnFixedUpdate calls this at the timeout too. If the network reports the same failure before a
  // new load, IsRequesting is down and it isn't counted twice.
  if (!unit || !unit->IsRequesting) return;
  unit->IsRequesting = false;
  unit->RequestFailedTime = m_now;
  unit->AutoRequestTimer = float(Settings.AutoRequestSeconds());
  if (unit == &m_units[Role::Corridor]) Corridor.OnFailed();
  if (!IsNewLoading || !Settings.CanRetry()) return;
  constexpr int kMostDoublings = 6;
  // In seconds 2, 4, 8, 16, 32, 64, and then 64 each time until a load succeeds. The units share
  // this one delay.
  m_retryDelay = std::pow(2.0, std::min(kMostDoublings, ++m_retryAttempt));
}

// The pair of the corridor is asked again and again, in turn, so that what pays best is at hand.
void AdFormat::AutoRequest(float seconds) {
  if (!IsAutoRequestOn || !Corridor.IsOn() || !Settings.CanAutoRequest()) return;
  for (Role role : {Role::Corridor, Spare}) {
    AdRequestData& unit = m_units[role];
    if (unit.IsRequesting) continue;
    // The timer rests while its unit is loading. One that is already at 0 is only wound up and
    // asks for nothing in this step.
    if (unit.AutoRequestTimer > 0 && (unit.AutoRequestTimer -= seconds) <= 0) {
      unit.AutoRequestTimer = float(Settings.AutoRequestSeconds());
      Load(Choose(&unit), false);
    } else if (unit.AutoRequestTimer <= 0) {
      unit.AutoRequestTimer = float(Settings.AutoRequestSeconds());
    }
  }
}

// Most films stop the game, often before it hears that they are there. Who leaves one by the phone's home key comes back
// to the game, and no network may tell that the film has gone.
void AdFormat::NoteReturn() {
  constexpr double kAway = 3, kUntilStopped = 1;
  const double now = engine::Time::Real();
  if (now - std::exchange(m_lastStep, now) < kAway) return;
  for (const auto& showing : m_showings) {
    // m_now didn't run during the gap, so it tells how long the film was out before the stop. Sent
    // at 50.0, with the game stopped at 50.4 and back 30 seconds later, it gets BackTime 50.4 and
    // ends after 53.4 if nothing ends it sooner.
    if (m_now - showing->Since < kUntilStopped) showing->BackTime = m_now;
  }
}

void AdFormat::OnFixedUpdate(float seconds) {
  NoteReturn();
  m_now += seconds;
  for (AdRequestData* unit : std::exchange(m_deferred, {})) {
    if (!unit->IsRequesting) Load(*unit);
  }
  for (AdRequestData& unit : m_units) {
    if (unit.IsRequesting && m_now - unit.RequestStartTime > kLoadTimeout) OnLoadFailed(unit.AdUnitId);
  }
  if (!IsNewLoading) {
    AutoRequest(seconds);
  } else if (m_retryDelay > 0 && (m_retryDelay -= seconds) <= 0) {
    Request();
  }
  // By index, because End calls the answer, which may show another advert and so change m_showings
  // under an iterator.
  for (size_t i = 0; i < m_showings.size(); ++i) {
    Showing& showing = *m_showings[i];
    if (showing.IsOver) continue;
    // A hidden film has one second more for its reward, and one that the player came back from has
    // three for the network to speak.
    const bool hasGone = (showing.HiddenTime >= 0 && m_now - showing.HiddenTime > kRewardAfterHidden) ||
                         (showing.BackTime >= 0 && m_now - showing.BackTime > kGoneAfterReturn);
    // OnDisplayed sets Since anew, so the longer limit runs from the moment the advert appears.
    const double longest = showing.IsDisplayed ? kLongest : kUntilDisplayed;
    if (hasGone || m_now - showing.Since > longest) End(showing);
  }
}

// ---------------------------------------------------------------- on the screen

const AdFormat::Showing* AdFormat::Current() const {
  const auto found = std::ranges::find(m_showings, false, &Showing::IsOver);
  return found == m_showings.end() ? nullptr : found->get();
}

static void NameInCrashReports(ADTypeEnum type, const MediationAdInfo& ad) {
  analytics::FBController::Instance().SetAdShowNetworknameKey(
      core::NameOf(type) + "_" + ConvertNetworkName(ad.NetworkName) + "_" + ad.CreativeIdentifier);
}

void AdFormat::Show(const AdChance& chance, AdvertAnswer answer) {
  const Choice choice = Choose();
  if (!choice.ready || Current()) return;
  auto showing = std::make_unique<Showing>();
  showing->Ad = choice.ready->Ad;
  showing->Ad.Placement = Settings.Placement;
  showing->Answer = std::move(answer);
  showing->Chance = chance;
  showing->Since = m_now;
  if (choice.ready != &m_units[Default] && choice.ready->Tier == AdQualityType::enNormal) {
    const std::string name = choice.ready == &m_units[Spare] ? "spare" : "bid_corridor";
    // The prefix says that it won without a rival: a lone spare gives "only_spare", one that beat
    // the corridor "spare". The default unit leaves this empty.
    showing->Winner = choice.missing.empty() ? name : "only_" + name;
  }
  const std::string unit = choice.ready->AdUnitId;
  // Current was empty above, so the one dropped here has had its answer.
  if (m_showings.size() == kRemembered) m_showings.erase(m_showings.begin());
  NameInCrashReports(Settings.Type, showing->Ad);  // it may end the game as it opens
  // Stored before the network is called, which may report back at once and must find it.
  m_showings.push_back(std::move(showing));
  AdMediation::Current().Show(Settings.Type, unit, Settings.Placement);
  Load(choice, false);
}

// Newest first, as one creative may be remembered twice. Showings that are over are found too,
// which lets a late reward count.
AdFormat::Showing* AdFormat::Find(const MediationAdInfo& ad) {
  for (size_t i = m_showings.size(); i-- > 0;) {
    if (IsSame(m_showings[i]->Ad, ad)) return m_showings[i].get();
  }
  return nullptr;
}

void AdFormat::End(Showing& showing) {
  // Several ways lead here, and the flag keeps the answer to one. It is set before the answer, so
  // that a new Show from there finds Current empty.
  if (std::exchange(showing.IsOver, true)) return;
  analytics::FBController::Instance().SetAdShowNetworknameKey({});
  showing.Answer(showing.IsRewarded);
}

// A unit may hold another advert by now than the one that it last told of, also one that was seen before.
AdFormat::Showing* AdFormat::OnDisplayed(const MediationAdInfo& ad) {
  Showing *showing = Find(ad), *const seen = showing && showing->IsDisplayed ? showing : nullptr;
  // For an advert that is unknown or was displayed before, look for a newer one of its unit that
  // hasn't appeared yet. One sent as creative A and displayed as B is found this way, and from
  // then on goes by B. A repeated call finds none and gives null.
  for (size_t i = m_showings.size(); showing == seen && i-- > 0 && m_showings[i].get() != seen;) {
    Showing& sent = *m_showings[i];
    if (!sent.IsDisplayed && sent.Ad.AdUnitIdentifier == ad.AdUnitIdentifier) showing = &sent;
  }
  if (!showing || std::exchange(showing->IsDisplayed, true)) return nullptr;
  showing->Ad = ad;
  showing->Since = m_now;
  NameInCrashReports(Settings.Type, ad);
  return showing;
}

void AdFormat::OnDisplayFailed(const MediationAdInfo& ad) {
  Showing* showing = Find(ad);
  if (showing && !showing->IsDisplayed) End(*showing);
  if (IsNewLoading && Settings.CanRetry()) Request();
}

AdFormat::Showing* AdFormat::OnReceivedReward(const MediationAdInfo& ad) {
  Showing* showing = Find(ad);
  if (!showing || std::exchange(showing->IsRewarded, true)) return nullptr;
  // Its answer has gone out without the reward, so ShowRewardVideo pays it at the next ask.
  if (showing->IsOver) ++m_owedRewards;
  if (showing->HiddenTime >= 0) End(*showing);
  return showing;
}

AdFormat::Showing* AdFormat::OnHidden(const MediationAdInfo& ad) {
  Showing* showing = Find(ad);
  if (!showing || showing->HiddenTime >= 0) return nullptr;
  showing->HiddenTime = m_now;
  analytics::FBController::Instance().SetAdShowNetworknameKey({});
  // A film without its reward stays open for OnReceivedReward or, a second later, OnFixedUpdate to
  // end; a page has nothing to wait for.
  if (showing->IsRewarded || Settings.Type == ADTypeEnum::InterstitialAD) End(*showing);
  return showing;
}

}  // namespace adverts
