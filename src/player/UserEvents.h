#pragma once
// What the player's data announces.
#include "core/EventDispatcher.h"

namespace player::event {

using core::Event;

inline constexpr Event<> GemChange{"GemChange"};
inline constexpr Event<> LifeChange{"LifeChange"};
inline constexpr Event<> MiniBuildCurrencyChange{"MiniBuildCurrencyChange"};
inline constexpr Event<> OnIsPurchaseGoodsChange{"OnIsPurchaseGoodsChange"};
inline constexpr Event<> ChangeSpendPrediction{"ChangeSpendPrediction"};
inline constexpr Event<float> FirstCPMChange{"FirstCPMChange"};  // nobody listens

inline constexpr Event<> MaxLevelAddSuccess{"MaxLevelAddSuccess"};  // the next level is open
inline constexpr Event<> OnNewDay{"OnNewDay"};
inline constexpr Event<> OnNewDayIngame{"OnNewDayIngame"};  // midnight passed while playing
inline constexpr Event<> OnAppTimeUpdateSuccess{"OnAppTimeUpdateSuccess"};
inline constexpr Event<> OnChannelUpdateData{"OnChannelUpdateData"};  // the player began anew

inline constexpr Event<> OnChangeHeadIconId{"OnChangeHeadIconId"};  // the player looks different now
inline constexpr Event<> RefreshUnlockHeadNewFlag{"RefreshUnlockHeadNewFlag"};
inline constexpr Event<> RefreshUnlockBadgeNewFlag{"RefreshUnlockBadgeNewFlag"};
inline constexpr Event<> RefreshUnlockNameStyleNewFlag{"RefreshUnlockNameStyleNewFlag"};
inline constexpr Event<bool> SeasonActivityGoldenStateChange{"SeasonActivityGoldenStateChange"};
inline constexpr Event<bool> SeasonActivitySvipStateChange{"SeasonActivitySvipStateChange"};

}  // namespace player::event
