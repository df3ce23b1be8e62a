#include "app/states/LoginState.h"

#include "app/device/VibrateManager.h"
#include "core/Call.h"
#include "core/utils/Screen.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"

namespace app {

using core::Call;
using player::User;

void LoginState::OnInit(IState* lastState) {
  Call<&rewards::BackpackManager::Init>();
  Call<&rewards::LifeManager::Init>();
  Call<&User::UserLoginInit>();
  Call<&rewards::DelayRewardManager::CheckSettle>(true);
  Call<&VibrateManager::Init>();
  Call<&core::Utils::CalculateScreenData>();
  OnEnter(lastState);
}

void LoginState::OnEnter(IState*) { SwitchState(ENState::enMain); }

}  // namespace app
