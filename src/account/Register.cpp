/*
 * Adds the state of the linked services to the level report rows and the analytics facts, as
 * functions instead of values fixed at start-up.
 */
#include "account/ThirdPartyLoginManager.h"
#include "analytics/reports/EventFacts.h"
#include "level/windows/ReportRows.h"

namespace account {
namespace {

// The channel is a template argument so that each one yields a plain function without captures.
template <LoginChannelType channel>
std::string IsConnected() {
  return ThirdPartyLoginManager::Instance().IsChannelLoggedIn(channel) ? "True" : "False";
}

}  // namespace

const core::Registration<level::ReportRows> s_rows([](level::ReportRows& rows) {
  rows.Add("facebook_connect", &IsConnected<LoginChannelType::facebook>);
  rows.Add("apple_connection", &IsConnected<LoginChannelType::apple>);
});

const core::Registration<analytics::EventFacts> s_facts([](analytics::EventFacts& facts) {
  facts.Add("facebook_app_uid", [] {
    return engine::Json(LinkedAccountsData::Instance().GetChannelUid(LoginChannelType::facebook));
  });
});

}  // namespace account
