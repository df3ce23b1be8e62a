// What follows from a new value of the player's: who is told.
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "experiments/VXEventMgr.h"
#include "player/User.h"
#include "player/UserAvatarData.h"

namespace player {

using core::DebugView;
using core::EventDispatcher;

void UserBaseKeys::GemsWritten(const int&, const int&) { EventDispatcher::Notify(event::GemChange); }

void UserBaseKeys::LivesWritten(const int&, const int&) { EventDispatcher::Notify(event::LifeChange); }

void UserBaseKeys::UnlimitedLifeTimeWritten(const int&, const int& now) {
  // Static, so a negative time is reported at most once in a run, however often one is written;
  // the event below goes out each time.
  static bool isReported = false;
  if (now < 0 && !isReported) {
    isReported = true;
    DebugView::Assert(
        engine::Format("Dev Log: Set UnlimitedLifeTime Error, userID = {0}, UnlimitedLifeTime = {1}",
                       User::Instance().PseudoID(), now));
  }
  EventDispatcher::Notify(event::LifeChange);
}

// The user type is set again only on the step from false to true, while the check of the day and
// both events follow any call.
void UserBaseKeys::IsPurchaseGoodWritten(const bool& before, const bool& now) {
  User& user = User::Instance();
  user.CheckAdPurchaseOpenDay(now, user.Day_n);
  if (now && !before) experiments::VXEventMgr::Instance().SetUserType();
  EventDispatcher::Notify(event::OnIsPurchaseGoodsChange);
  EventDispatcher::Notify(event::ChangeSpendPrediction);
}

// Gaining the state puts the style on; losing it leaves the style as it is.
void UserBaseKeys::SeasonActivityGoldenStateWritten(const bool&, const bool& now) {
  if (now) User::Instance().SetNameStyleId(User::SEASON_VIP_NAME_STYLE_ID);
  EventDispatcher::Notify(event::SeasonActivityGoldenStateChange, now);
}

void UserBaseKeys::SeasonActivitySvipStateWritten(const bool&, const bool& now) {
  // Goes back to the default only if the SVIP style is the one in use, so a style chosen since
  // then survives.
  if (!now && UserAvatarData::Instance().curNameStyle == User::SEASON_SVIP_NAME_STYLE_ID)
    User::Instance().SetNameStyleId(User::DEFAULT_NAME_STYLE_ID);
  EventDispatcher::Notify(event::SeasonActivitySvipStateChange, now);
}

void UserFeatureKeys::FirstCpmWritten(const float&, const float& now) {
  EventDispatcher::Notify(event::FirstCPMChange, now);
}

void UserFeatureKeys::OpenMaxLevelWritten(const int&, const int& now) {
  // Zero is expected while ResetLocalUserDatas clears everything, which the flag tells; otherwise
  // it is worth a sampled report.
  if (now == 0 && !User::Instance().IsClearingUserData) DebugView::assertSampled("User OpenMaxLevel is 0");
}

void UserFeatureKeys::MiniBuildCurrencyCountWritten(const int&, const int&) {
  EventDispatcher::Notify(event::MiniBuildCurrencyChange);
}

void UserFeatureKeys::User_Purchase_Day_NWritten(const int&, const int& now) {
  User& user = User::Instance();
  // The check keeps the first date: should the day become 1 again later, the stored time stays.
  if (now == 1 && !user.FirstPurchaseTime.IsSet()) user.FirstPurchaseTime = core::DateTime::Now();
}

void UserFeatureKeys::LastPassLevelShowMiniWritten(const int&, const int& now) {
  if (now == 0) User::Instance().MiniGameTrycount = 0;
}

}  // namespace player
