#include "core/utils/GameState.h"

#include "core/GameServices.h"

namespace core::Utils {

bool IsNetworkState() { return GameServices::Current().IsNetworkState(); }
bool IsGameServerState() { return GameServices::Current().IsGameServerState(); }

bool IsActivityOpenLevelRightNow(int activityId) {
  GameServices& game = GameServices::Current();
  return game.ActivityOpenLevel(activityId) == game.MaxLevel();
}

}  // namespace core::Utils
