#pragma once
// What the windows of a level announce, and what they are told.
#include <string>

#include "core/EventDispatcher.h"

namespace level::event {

using core::Event;

// --- the level's screen ---
// What levels won in a row bring may come. Who shows it says so by setting this to true: the level waits until
// it hears that all is there.
inline constexpr Event<bool*> OnStreakRewardShow{"OnStreakRewardShow"};
inline constexpr Event<> OnStreakRewardDone{"OnStreakRewardDone"};
inline constexpr Event<> OnTargetTipsHasDone{"OnTargetTipsHasDone"};  // they were shown: the level begins
// The player knows where to look.
inline constexpr Event<> ObstacleGuideEffectHide{"ObstacleGuideEffectHide"};
inline constexpr Event<> OnHidePanel{"OnHidePanel"};  // both panels leave
inline constexpr Event<> OnHideGameBottomPanel{"OnHideGameBottomPanel"};
inline constexpr Event<> OnShowGameBottomPanel{"OnShowGameBottomPanel"};

// --- more moves ---
// How many; while the level is played.
inline constexpr Event<int, bool> OnGettedAddFiveRevard{"OnGettedAddFiveRevard"};
inline constexpr Event<bool> OnAddFiveCallback{"OnAddFiveCallback"};  // they have arrived, or were declined

inline constexpr Event<std::string> OnSuccessInterrupt{"OnSuccessInterrupt"};  // by "Coins", "ADs" or "Shop"

// --- the end ---
inline constexpr Event<> GameComplete{"GameComplete"};  // won, and its bonus is over
inline constexpr Event<> GameRetry{"GameRetry"};        // nobody listens
inline constexpr Event<> GameRestart{"GameRestart"};    // anew, after a board that was stuck; nobody listens

// --- told to the cards before and after a level, by what lies over them for a while ---
inline constexpr Event<> OnActivityInfoPageReturn{"OnActivityInfoPageReturn"};    // an event's page was left
inline constexpr Event<> OnBoostItemPurchaseUIOpen{"OnBoostItemPurchaseUIOpen"};  // a booster can be bought
inline constexpr Event<> OnSuperColorBombUIOpen{"OnSuperColorBombUIOpen"};        // the page of that event
inline constexpr Event<> OnClickBuffProgressInfo{"OnClickBuffProgressInfo"};  // what the progress leads to
// Whether one was, which, and for what (1: before a level). The card answers by telling it to its boosters.
inline constexpr Event<bool, int, int> OnBoostItemPurchasePanelClose{"OnBoostItemPurchasePanelClose"};
inline constexpr Event<bool, int, int> OnAutoClickBoost{"OnAutoClickBoost"};
inline constexpr Event<> OnPreBoosterGuideShown{"OnPreBoosterGuideShown"};
inline constexpr Event<> OnPreBoostUnlock{"OnPreBoostUnlock"};  // they are explained: the player gets them
inline constexpr Event<> OnUnlockAniDone{"OnUnlockAniDone"};
inline constexpr Event<> OnGameBuyLiveSuccess{"OnGameBuyLiveSuccess"};
inline constexpr Event<> OnApplyDataEnd{"OnApplyDataEnd"};  // a saved game has replaced the player's data

}  // namespace level::event
