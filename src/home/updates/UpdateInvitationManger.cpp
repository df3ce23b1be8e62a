/*
 * Invites the player to update and rewards whoever followed. RegisterPops hands two pops to the
 * pop manager, each with a condition and a method to open it. The two are linked by
 * IsGotoUpdateInvitation in User: GotoUpdate sets it, CheckPopUpdateReward waits for it together
 * with a newer version or the end of the invitation, and giving the reward clears it.
 */
#include "home/updates/UpdateInvitationManger.h"

#include <charconv>

#include "activities/EventPrize.h"
#include "analytics/Report.h"
#include "app/device/Platform.h"
#include "core/time/TimeUtils.h"
#include "home/updates/UpdateRewardManger.h"
#include "home/updates/UpdateWindows.h"
#include "player/User.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopManager.h"

namespace home {

using app::Platform;
using player::User;
using enum ui::UIPopDefinitionEnum;

static int TakePart(std::string_view& version) {
  const size_t end = std::min(version.find('.'), version.size());
  int number = 0;
  // The whole part must be a number: "3b", an empty part or one too large for an int counts as 0.
  if (std::from_chars(version.data(), version.data() + end, number).ptr != version.data() + end) number = 0;
  // Takes the dot along; the last part has none, hence the limit.
  version.remove_prefix(std::min(end + 1, version.size()));
  return number;
}

int CompareSharedParts(std::string_view version, std::string_view other) {
  // Stops at the shorter version: "1.2" and "1.2.5" compare as equal. Parts are compared as
  // numbers, so "1.10" is above "1.9", by 1.
  while (!version.empty() && !other.empty()) {
    if (const int by = TakePart(version) - TakePart(other)) return by;
  }
  return 0;
}

static bool IsNewer() {
  const std::string wanted = Poster_UpdateInvitation::Instance().VersionName();
  // Strictly above the wanted version: with 1.9 wanted, 1.9.3 isn't newer, as just the shared
  // parts count, but 1.10 is.
  return CompareSharedParts(Platform::Instance().VersionName, wanted) > 0;
}

void UpdateInvitationManger::RegisterPops() {
  ui::AutoPopManager& pops = ui::AutoPopManager::Instance();
  pops.Register({.ID = MAIN_UPDATE_INVITATION,
                 .OpenMethod = [this] { PopUpdateWindow(); },
                 .ExtraCondition = [this] { return CheckPopUpdateWindow(); }});
  pops.Register({.ID = MAIN_UPDATE_INVITATION_REWARD,
                 .OpenMethod = [this] { PopUpdateSendReward(); },
                 .ExtraCondition = [this] { return CheckPopUpdateReward(); }});
}

// ---------------------------------------------------------------- the invitation

bool UpdateInvitationManger::CanClose() {
  // Offline the window can be closed whatever the settings say, since the update couldn't be
  // fetched.
  return Poster_UpdateInvitation::Instance().CanClose() || !Platform::Instance().NetworkState();
}

bool UpdateInvitationManger::CheckPopUpdateWindow() const {
  const Poster_UpdateInvitation& settings = Poster_UpdateInvitation::Instance();
  if (!settings.IsOn() || IsNewer()) return false;
  // An invitation that can't be declined ignores the frequency and comes whenever there is a
  // network.
  if (!settings.CanClose()) return Platform::Instance().NetworkState();
  core::DateTime last;
  // A date that can't be read, such as that of a player not yet invited, counts as due. With a
  // frequency of 3, a difference of 3 days is too early and 4 is enough.
  return !core::DateTime::TryParse(User::Instance().DateOfUpdateInvitation.Get(), last) ||
         core::TimeUtils::GetDiffTotalDaysToNow(last) > settings.Frequency();
}

// One that can't be declined comes first, with what concerns the game itself.
void UpdateInvitationManger::PopUpdateWindow() {
  constexpr int kOfGame = 90;  // of AutoPopTable
  auto invitation = ui::AutoPopUIManager::CreateConfig<UICtrlUpdateInvitation>(MAIN_UPDATE_INVITATION);
  invitation.OpenCallback = [] {
    // CheckPopUpdateWindow parses this text again, so the format must remain one that TryParse
    // reads.
    User::Instance().DateOfUpdateInvitation = core::DateTime::Now().ToString("yyyy-MM-dd HH:mm:ss");
  };
  if (!CanClose()) {
    invitation.MayWait = false;
    invitation.Group = kOfGame;
    invitation.GroupOrder = ui::AutoPopConfig::FREE_POP_GROUP - kOfGame;
  }
  ui::AutoPopUIManager::Instance().OpenUI(std::move(invitation));
}

void UpdateInvitationManger::GotoUpdate() {
  // Set before the store opens, and it stays set until the reward is given.
  User::Instance().IsGotoUpdateInvitation = true;
  Platform::Instance().OpenRateUrl();
}

// ---------------------------------------------------------------- he has come back with it

// Whoever followed the invitation isn't forgotten when it ends.
bool UpdateInvitationManger::CheckPopUpdateReward() const {
  return User::Instance().IsGotoUpdateInvitation &&
         (!Poster_UpdateInvitation::Instance().IsOn() || IsNewer());
}

void UpdateInvitationManger::PopUpdateSendReward() {
  constexpr int kReward = 382;
  activities::Offer(activities::PrizeOf<rewards::UICtrlCommonReward>(
      {.popId = MAIN_UPDATE_INVITATION_REWARD,
       .rewardId = kReward,
       .fromWay = UpdateRewardManger::kFromWay,
       .onGiven = [] {
         // Cleared on giving, not on showing, so a reward that was shown but not taken is still
         // due.
         User::Instance().IsGotoUpdateInvitation = false;
         UpdateRewardManger::Instance().SetUpdateRewardCode();
         analytics::Report("Update_Popup_Reward_Get");
       }}));
  analytics::Report("Update_Popup_Reward_Show");
}

}  // namespace home
