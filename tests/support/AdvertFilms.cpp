/*
 * Puts itself in the place of the advert mediation and the remote topics, and answers each load or
 * show at once with the reports that a real film would bring.
 */
#include "support/AdvertFilms.h"

#include "adverts/AdPosters.h"
#include "adverts/ADProxy.h"
#include "engine/loop/Loop.h"

namespace tests {

using adverts::AdMediationListener;
using adverts::ADProxy;

AdvertFilms::AdvertFilms() {
  // Both are in place before StartUp, so the proxy meets them from its first request on.
  AdMediation::SetCurrent(this);
  RemoteTopics::SetCurrent(this);
  ADProxy& proxy = ADProxy::Instance();
  adverts::Poster_AdsIAP::Instance().RemoteValueGet();
  proxy.StartUp().Start();
  engine::Loop::StepTicks().Add(engine::On<&ADProxy::OnFixedUpdate>(&proxy));
}

AdvertFilms::~AdvertFilms() {
  AdMediation::SetCurrent(nullptr);
  RemoteTopics::SetCurrent(&m_others);
}

void AdvertFilms::Load(ADTypeEnum type, const std::string& unit) {
  Tell(&AdMediationListener::OnAdLoaded, type, adverts::MediationAdInfo{.AdUnitIdentifier = unit});
}

void AdvertFilms::Show(ADTypeEnum type, const std::string& unit, const std::string&) {
  const adverts::MediationAdInfo film{.AdUnitIdentifier = unit};
  Tell(&AdMediationListener::OnAdDisplayed, type, film);
  // Runs while the film counts as displayed. A reward is reported after it, and still before the
  // film is hidden.
  meanwhile();
  if (areWatched) Tell(&AdMediationListener::OnAdReceivedReward, type, film);
  Tell(&AdMediationListener::OnAdHidden, type, film);
}

const engine::Json* AdvertFilms::GetTopic(std::string_view name) {
  static const engine::Json fromTheFirstLevelOn = engine::Json::Parse(
      R"({"ad_strategy": "{\"default\": {\"reward_switch_level\": 1, \"inter_switch_level\": 9999}}"})");
  return name == "poster-8vbi1ha2s" ? &fromTheFirstLevelOn : m_others.GetTopic(name);
}

}  // namespace tests
