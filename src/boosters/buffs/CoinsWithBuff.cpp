/*
 * Raises a sum of coins by the coin buff, judged by the level's snapshot or by this moment.
 */
#include "boosters/buffs/CoinsWithBuff.h"

#include "boosters/buffs/BuffSystemManager.h"
#include "events/coinbuff/CoinBuffMgr.h"

namespace boosters {

int CoinsWithBuffOfLevel(int coins) {
  // Without the buff in the snapshot, one that runs now still counts.
  const bool isOfLevel = BuffSystemManager::Instance().OfLevel().coins;
  return isOfLevel ? events::CoinBuffMgr::Instance().GetCoinFeverCount(coins) : CoinsWithBuff(coins);
}

int CoinsWithBuff(int coins) {
  const events::CoinBuffMgr& buff = events::CoinBuffMgr::Instance();
  return buff.IsBuffActive() ? buff.GetCoinFeverCount(coins) : coins;
}

}  // namespace boosters
