#pragma once
// A prize that may come long after what has earned it: a line in its window says where it comes from.
//
//   return PrizeFrom<rewards::UICtrlCommonReward, kLadderText>({.popId = COINBONANZA_FINAL_REWARD, ...});
#include "activities/EventPrize.h"

namespace activities {

template <class TWindow, int Text>
EventPrize PrizeFrom(EventPrize prize) {
  prize.window = [](ui::UIPopDefinitionEnum place, rewards::UICommonRewardData shown) {
    shown.ContentStrId = Text;
    return ui::AutoPopUIManager::CreateConfig<TWindow>(place, std::move(shown));
  };
  return prize;
}

}  // namespace activities
