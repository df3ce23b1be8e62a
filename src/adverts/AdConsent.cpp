/*
 * Decides when a European player is asked for consent, and passes the answer on to the networks.
 * Three stored numbers carry the state. CheckIsReShowCmp marks a new question as due and withdraws
 * the old answer, which makes MustAsk true; AskAgain uses up the mark and shows the question;
 * KeepAnswer takes the answer in and marks it as given.
 */
#include "adverts/AdConsent.h"

#include "adverts/AdMediation.h"
#include "adverts/AdReports.h"
#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "experiments/NewSdkInitializer.h"
#include "player/User.h"
#include "player/UserPrefs.h"

namespace adverts::AdConsent {

using app::SdkManager;
using player::User;
using player::UserPrefs;

namespace {

UserPrefs::Number s_isAnswered("IS_REPORT_CMP_PURPOSE");
UserPrefs::Number s_reshow("IS_CMP_RESHOW");  // 1: the next start asks again; 2: it has
UserPrefs::Number s_hasExpired("IS_CMP_INVALID");

}  // namespace

bool MustAsk() { return User::Instance().IsEuropeanCountry && s_isAnswered != 1; }

void AskAgain(std::function<void()> then) {
  const bool hasExpired = s_hasExpired == 1;
  if (!User::Instance().IsEuropeanCountry || (!hasExpired && s_reshow != 1)) return then();
  // After an expired answer this goes back to 0, so that a partial answer can be questioned once
  // more; otherwise 2 bars that.
  s_reshow = hasExpired ? 0 : 2;
  s_hasExpired = 0;
  AdMediation::Current().ShowConsentFlow(std::move(then));
}

void KeepAnswer() {
  AdMediation& networks = AdMediation::Current();
  const std::string purposes = networks.PurposeConsents();
  User& user = User::Instance();
  if (!user.IsEuropeanCountry || purposes.empty()) return;
  const bool mayKnowPhone = purposes.front() == '1';
  // Read before the next line changes it, so that later calls with an answer already kept skip the
  // count and the report.
  const bool isNew = s_isAnswered != 1;
  s_isAnswered = 1;
  UserPrefs::Instance().GdprStatus = mayKnowPhone;
  networks.SetHasUserConsent(mayKnowPhone);
  experiments::NewSdkInitializer::OnConsentAnswered();
  if (!mayKnowPhone) app::Platform::Instance().ForgetAdvertisingId();
  if (!isNew) return;
  user.AdCmpFlowShowTimes += 1;
  AdReports::ReportConsent(purposes, user.AdCmpFlowShowTimes);
}

// Whoever didn't agree to everything is asked once more, and everybody when the answer has grown old.
void CheckIsReShowCmp() {
  // The answer has to be exactly these eleven ones; a shorter or empty one counts as partial.
  constexpr std::string_view kAll = "11111111111";
  User& user = User::Instance();
  if (!user.IsEuropeanCountry || s_isAnswered != 1) return;
  if (user.AppTimeDay_n >= user.AdCmpReshowDay && s_reshow == 0 &&
      AdMediation::Current().PurposeConsents() != kAll) {
    s_reshow = 1;
    s_isAnswered = 0;
  } else if (user.AppTimeDay_n >= user.AdCmpValidDay && s_hasExpired == 0) {
    user.FirstCmpShowAppTime = core::DateTime();
    s_hasExpired = 1;
    s_isAnswered = 0;
  }
}

}  // namespace adverts::AdConsent
