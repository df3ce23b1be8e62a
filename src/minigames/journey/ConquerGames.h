#pragma once
// The twelve journeys, each told in a task. Their places, obstacles and boards are content: the templates "ConquerLevel1" to
// "ConquerLevel12", and content/journeys/.
#include "minigames/journey/ConquerGameBase.h"

namespace minigames {

template <int Number>
class ConquerGame final : public ConquerGameBase {
 protected:
  engine::Task<> Journey(engine::CancelToken alive) override;
};

using ConquerGame1 = ConquerGame<1>;    // the lane
using ConquerGame2 = ConquerGame<2>;    // the wood in autumn
using ConquerGame3 = ConquerGame<3>;    // the desert
using ConquerGame4 = ConquerGame<4>;    // the jungle
using ConquerGame5 = ConquerGame<5>;    // through the sea
using ConquerGame6 = ConquerGame<6>;    // down the river
using ConquerGame7 = ConquerGame<7>;    // the teddy
using ConquerGame8 = ConquerGame<8>;    // the farm
using ConquerGame9 = ConquerGame<9>;    // to the bus
using ConquerGame10 = ConquerGame<10>;  // the evening
using ConquerGame11 = ConquerGame<11>;  // by balloon
using ConquerGame12 = ConquerGame<12>;  // over the ice

}  // namespace minigames
