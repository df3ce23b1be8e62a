/*
 * Plays the game's own films where an advert network would deliver its own, and tells the listener
 * what a network would tell it. A film goes from Load, which waits and files it in m_loaded under
 * its unit, to Show, which takes it out, opens the window and leaves the ending to EndLater.
 * Rewarded films follow the words of m_script, and loading and showing draw on that same queue;
 * pages leave it alone. SetExtraParameter has to come before Initialize if the player is to be
 * asked for consent first.
 */
#include "trial/TrialAds.h"

#include <sstream>

#include "adverts/AdPosters.h"
#include "core/utils/Texts.h"
#include "player/UserPrefs.h"
#include "trial/UICtrlAdConsent.h"
#include "trial/UICtrlHouseFilm.h"

namespace adverts {
namespace {

// The shortest waits: the seconds beside a word can lengthen them but not cut them, so "slow 0"
// still loads for 0.8.
constexpr float kAnswerTime = 0.3f, kLoadTime = 0.8f;  // seconds
constexpr char kConsents[] = "trial_ads_consents", kNextFilm[] = "trial_ads_films";

bool IsAboutLoading(const std::string& word) { return word == "none" || word == "slow" || word == "silent"; }

}  // namespace

TrialAds::TrialAds(const std::string& script) {
  for (std::string_view each : core::Utils::Split(script, ",")) {
    std::istringstream text{std::string(each)};
    Answer answer;
    // "slow 4" gives the word and 4 seconds. In "reward after closing" the second word is no
    // number, so the seconds are 0 and the rest is ignored.
    text >> answer.word >> answer.seconds;
    if (!answer.word.empty()) m_script.push_back(answer);
  }
}

void TrialAds::Use(const std::string& script) {
  constexpr int kFirstLevelWithPages = 20;
  static TrialAds ads{script};
  SetCurrent(&ads);
  if (!script.empty()) Poster_AdsIAP::TrialInterSwitchLevel = kFirstLevelWithPages;
}

// The next word, when it says something about this.
TrialAds::Answer TrialAds::Take(bool isLoading) {
  // A word of the other kind stays in front, and the empty answer means the usual course. With
  // "watched, none" the first Load finds "watched" and loads as usual, Show takes it, and the next
  // Load fails by "none".
  if (m_script.empty() || IsAboutLoading(m_script.front().word) != isLoading) return {};
  const Answer answer = m_script.front();
  if (m_script.size() > 1) m_script.pop_front();
  return answer;
}

// ---------------------------------------------------------------- the start

void TrialAds::SetExtraParameter(const std::string& key, const std::string& value) {
  if (key == "consent_flow_enabled") m_asksFirst = value == "True";
}

void TrialAds::Initialize(const std::vector<std::string>&, std::function<void()> then) {
  // Consents kept from an earlier run spare the question. An empty text counts as no answer, so it
  // is asked again.
  if (m_asksFirst && PurposeConsents().empty()) return ShowConsentFlow(std::move(then));
  then();
}

void TrialAds::ShowConsentFlow(std::function<void()> then) {
  const auto answer = [then](const std::string& purposes) {
    player::UserPrefs::SetString(kConsents, purposes);
    then();
  };
  // Without the window nobody would call then, and the start would never go on.
  if (!UICtrlAdConsent::OpenUI({.OnAnswer = answer})) then();
}

bool TrialAds::IsAskingForConsent() { return UICtrlAdConsent::UICtrl(); }
std::string TrialAds::PurposeConsents() { return player::UserPrefs::GetString(kConsents); }

// ---------------------------------------------------------------- films

void TrialAds::Load(ADTypeEnum type, const std::string& unit) {
  const Answer answer = type == ADTypeEnum::RewardAD ? Take(true) : Answer();
  if (answer.word == "silent") return;
  if (answer.word == "none")
    return Tell(&AdMediationListener::OnAdLoadFailed, type, unit, MediationErrorInfo{"NO_FILL"});
  LoadLater(type, unit, std::max(kLoadTime, answer.seconds)).Start();
}

// Takes the unit by value, since the coroutine goes on after Load has returned and a reference
// might no longer hold.
engine::Task<> TrialAds::LoadLater(ADTypeEnum type, std::string unit, float seconds) {
  co_await engine::Seconds(seconds);
  const int number = player::UserPrefs::GetInt(kNextFilm);  // goes on in the next run
  player::UserPrefs::SetInt(kNextFilm, number + 1);
  // A film loaded again for the same unit replaces the one waiting there.
  MediationAdInfo& ad = m_loaded[unit];
  ad = {.AdUnitIdentifier = unit,
        .AdFormat = type == ADTypeEnum::RewardAD ? "REWARDED" : "INTER",
        .NetworkName = "House",
        .NetworkPlacement = UICtrlHouseFilm::NameOf(number),
        .CreativeIdentifier = std::to_string(number)};
  Tell(&AdMediationListener::OnAdLoaded, type, MediationAdInfo(ad));
}

bool TrialAds::IsReady(ADTypeEnum, const std::string& unit) { return m_loaded.count(unit); }

void TrialAds::Show(ADTypeEnum type, const std::string& unit, const std::string& placement) {
  ShowLater(type, unit, placement, type == ADTypeEnum::RewardAD ? Take(false) : Answer()).Start();
}

engine::Task<> TrialAds::ShowLater(ADTypeEnum type, std::string unit, std::string placement, Answer answer) {
  // Taken out before the first wait, so a loaded film is shown once: a second Show for this unit
  // ends on the next line until another is loaded.
  const auto loaded = m_loaded.extract(unit);
  if (loaded.empty()) co_return;
  MediationAdInfo ad = loaded.mapped();
  ad.Placement = placement;
  co_await engine::Seconds(std::max(kAnswerTime, answer.seconds));
  const auto end = [=, this](bool isWatched) { EndLater(type, ad, isWatched, answer).Start(); };
  const bool isShown =
      answer.word != "fails" && UICtrlHouseFilm::OpenUI({.Film = ad.NetworkPlacement,
                                                         .IsPage = type != ADTypeEnum::RewardAD,
                                                         .Choice = answer.word,
                                                         .OnEnd = end});
  if (!isShown)
    co_return Tell(&AdMediationListener::OnAdDisplayFailed, type, ad, MediationErrorInfo{"FAILED"});
  for (int i = 0; i < (answer.word == "shown" ? 2 : 1); ++i)
    Tell(&AdMediationListener::OnAdDisplayed, type, ad);
}

engine::Task<> TrialAds::EndLater(ADTypeEnum type, MediationAdInfo ad, bool isWatched, Answer answer) {
  // The reward normally comes before the closing, and "shown" runs that pair twice. With "reward"
  // the closing comes first and the reward 0.3 seconds later, so a listener can't conclude from
  // the closing that none is due.
  const bool earnsReward = isWatched && type == ADTypeEnum::RewardAD, isLate = answer.word == "reward";
  for (int i = 0; i < (answer.word == "shown" ? 2 : 1); ++i) {
    if (earnsReward && !isLate) Tell(&AdMediationListener::OnAdReceivedReward, type, ad);
    Tell(&AdMediationListener::OnAdHidden, type, ad);
  }
  if (!earnsReward || !isLate) co_return;
  co_await engine::Seconds(kAnswerTime);
  Tell(&AdMediationListener::OnAdReceivedReward, type, ad);
}

}  // namespace adverts
