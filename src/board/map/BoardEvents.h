#pragma once
// What the board and its moves announce. Screens and guides listen; nothing on the board depends on it.
#include "core/EventDispatcher.h"

namespace board::event {

using core::Event;

inline constexpr Event<> OnOperationElement{"OnOperationElement"};  // a move begins
inline constexpr Event<> OneStepHasDone{"OneStepHasDone"};  // an effect has made its hit; nobody listens
inline constexpr Event<> OneStepHasStabled{"OneStepHasStabled"};  // the move is over and the board rests
inline constexpr Event<> GameLimitChanged{"GameLimitChanged"};    // moves left
inline constexpr Event<> OnLevelStepInRoleNervous{"OnLevelStepInRoleNervous"};  // only three
inline constexpr Event<> OnTiledStabled{"OnTiledStabled"};  // the first move of a level may be made

// A match makes a special piece: its id, its cell's guid, and whether the player's own swap did it. Two go off
// together: an EffectType.
inline constexpr Event<int, int, bool> SpecialPieceMade{"SpecialPieceMade"};
inline constexpr Event<int> SpecialPairSetOff{"SpecialPairSetOff"};
inline constexpr Event<int> KiteArrived{"KiteArrived"};   // made by a match or not: its cell's guid
inline constexpr Event<> SwapTakenBack{"SwapTakenBack"};  // it came to nothing

inline constexpr Event<int, int, bool> TargetCountChange{
    "TargetCountChange"};  // target, collected, with its effect
inline constexpr Event<int> ConvertCoinCountChange{"ConvertCoinCountChange"};

inline constexpr Event<> NoMoreMatches{"NoMoreMatches"};
inline constexpr Event<bool> OnShuffleEnd{"OnShuffleEnd"};  // whether matches may stand ready
inline constexpr Event<> OnUseBoostBreak{"OnUseBoostBreak"};
inline constexpr Event<> GameStuck{"GameStuck"};

inline constexpr Event<> LevelPassBeforeBonus{"LevelPassBeforeBonus"};  // won; the bonus is still to come
inline constexpr Event<int> OnBonusTimeState{"OnBonusTimeState"};       // the base coins, negated
inline constexpr Event<> CompleteWord{"CompleteWord"};
inline constexpr Event<> OnTapSkipComplete{"OnTapSkipComplete"};
inline constexpr Event<> UIGameFailed{"UIGameFailed"};
inline constexpr Event<> OnShowAddFive{"OnShowAddFive"};
inline constexpr Event<std::string> GameFailed{"GameFailed"};  // why

// The move has been counted and its effects are over: obstacles that change with every move do so now.
inline constexpr Event<> OnCheckDecrLevelLimitBlocker{"OnCheckDecrLevelLimitBlocker"};

// A spawner found no cells for what it throws: the template's name.
inline constexpr Event<std::string> ObstacleTriggerFail{"Game_ObstacleTrigger_Fail"};

// Something that flew to a cell of the board has landed there: the cell's id.
inline constexpr Event<int> OnSquareBang{"OnSquareBang"};

}  // namespace board::event
