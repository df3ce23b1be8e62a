#pragma once
// How the player came to something.
namespace player {

enum class GainFrom { Reward, Purchase, AD, SpendCoinPurchase, UnLockFree };

}  // namespace player
