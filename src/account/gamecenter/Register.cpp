/*
 * Answers the shop's question whether gifts may be claimed: only with a network, a login to the
 * database and the linked games account. A static object registers the answer at program start.
 */
#include "account/gamecenter/GameCenterManager.h"
#include "account/QNLoginManager.h"
#include "app/device/Platform.h"
#include "core/Answers.h"
#include "shop/purchase/PlayGamesRewardManager.h"

namespace account {
namespace {

struct ForGifts : shop::LinkedGamesAccount {
  bool CanClaimReward() override {
    return app::Platform::Instance().NetworkState() && QNLoginManager::IsLoggedInDb() &&
           GameCenterManager::Instance().IsGPGAccountMatchingGameAccount();
  }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForGifts>(); });

}  // namespace account
