/*
 * Lets a copy of the coin with its spinning clip make the collect flight.
 */
#include "board/blockers/single/CoinBlocker.h"

#include "board/flights/CollectData.h"
#include "board/view/BlockerMono.h"

namespace board {

void CoinBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  flight.CollectObj = Mono()->CopyToFly("coin_spins", "coin_spins");
}

}  // namespace board
