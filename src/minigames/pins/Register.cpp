/*
 * Makes the pins mini-game known to the rest of the program: its components by name and its
 * controller as a kind of game. Both happen through constants of the namespace, which need no call
 * from elsewhere.
 */
#include "core/Register.h"
#include "minigames/pins/ArrowGuide.h"
#include "minigames/pins/EntityGenerator.h"
#include "minigames/pins/PullPinsCollectors.h"
#include "minigames/pins/PullPinsController.h"
#include "minigames/pins/PullPinsGround.h"
#include "minigames/pins/PullPinsTriggers.h"
#include "minigames/pins/PullPinsWater.h"

namespace minigames {

// The names are plain text beside the types, so renaming a class does not change them. BaseTrigger
// has no entry because it is abstract. This constant is set up before s_kinds, as it stands first.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<ArrowGuide>("ArrowGuide");
  components.Add<BasicTrigger>("BasicTrigger");
  components.Add<CharacterSpinePlayer>("CharacterSpinePlayer");
  components.Add<Coal>("Coal");
  components.Add<CoalGenerator>("CoalGenerator");
  components.Add<CoalStateCounter>("CoalStateCounter");
  // An alias for EntityTrigger<Coal>. Each entity the template is used with is a type of its own
  // and needs its own entry and name.
  components.Add<CoalTrigger>("CoalTrigger");
  components.Add<Coin>("Coin");
  components.Add<CoinGenerator>("CoinGenerator");
  components.Add<CoinStateCounter>("CoinStateCounter");
  components.Add<CoinTrigger>("CoinTrigger");
  components.Add<DefaultPin>("DefaultPin");
  components.Add<EntityDestroyer>("EntityDestroyer");
  components.Add<Ice>("Ice");
  components.Add<IceGenerator>("IceGenerator");
  components.Add<IceTrigger>("IceTrigger");
  components.Add<ProgressText>("ProgressText");
  components.Add<PullPinsCollector>("PullPinsCollector");
  components.Add<PullPinsGame>("PullPinsGame");
  components.Add<PullPinsGround>("PullPinsGround");
  components.Add<PullPinsWater>("PullPinsWater");
  components.Add<TriggerCounter>("TriggerCounter");
  components.Add<Water>("Water");
  components.Add<WaterGenerator>("WaterGenerator");
});

const core::Registration<MiniGameKinds> s_kinds([](MiniGameKinds& kinds) {
  kinds.Add<PullPinsController>();
});

}  // namespace minigames
