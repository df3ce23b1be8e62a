/*
 * Tells the game at once, without any network, that the given campaign brought its player, and
 * writes logged events to the debug view.
 */
#include "trial/TrialAttribution.h"

#include "core/DebugView.h"
#include "engine/base/Json.h"

namespace analytics {

void TrialAttribution::Use(const std::string& campaign) {
  static TrialAttribution service;
  service.m_campaign = campaign;
  SetCurrent(&service);
}

void TrialAttribution::Begin(const std::string&, const std::string&, const Answers& answers) {
  // The status is "Non-organic" even when the campaign is empty; a campaign changes nothing but
  // its own field.
  answers.conversionData(
      engine::Json(engine::Json::Object{
                       {"campaign", m_campaign}, {"media_source", "trial"}, {"af_status", "Non-organic"}})
          .Dump());
}

void TrialAttribution::LogEvent(std::string_view name, const Values&) {
  core::DebugView::log([&] { return "attribution hears of " + std::string(name); });
}

}  // namespace analytics
