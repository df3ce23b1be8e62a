#pragma once
// Gifts for what the player has reached in levels. They are given at once and shown at home.
namespace rewards {

void GiveFreeBooster();       // a level was won on which a booster was free: one more to keep
void TryPopRewardThousand();  // a level was won: every thousandth is celebrated

}  // namespace rewards
