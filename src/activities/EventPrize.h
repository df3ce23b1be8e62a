#pragma once
// The windows of an event that come by themselves. They wait in home's queue of pop-ups for their turn. The
// event names its page once, and its prize whenever one is due; the base does the rest:
//
//   .Page = PageOf<UICtrlPinataMain>(PINATA_MAIN_POP)                  // in its ActivityDef
//
//   std::optional<EventPrize> PinataManager::DuePrize() {
//     if (!IsRewardDue()) return {};
//     return PrizeOf<UICtrlPinataReward>({.popId = PINATA_REWARD_POP,
//                                         .rewardId = row.reward_id,
//                                         .onGiven = [row] { MarkClaimed(row); }});
//   }
//
// What is no timed event calls Offer(PrizeOf<...>({...})) itself.
#include "activities/ActivityManagerBase.h"
#include "rewards/ui/UICommonRewardData.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

struct EventPrize {
  ui::UIPopDefinitionEnum popId{};
  int rewardId = 0;                    // a bundle of the reward table
  rewards::RewardList rewards = {};    // or these
  int chestLevel = 1, clickCount = 1;  // of a figure that is broken for it: which one, and by how many hits
  const char* fromWay = "";            // for reports; empty: the event's name
  std::function<void()> onGiven = {};  // marks it as claimed: the player has it from this moment on
  std::function<void()> onTaken = {};  // its window has closed
  ui::AutoPopConfig (*window)(ui::UIPopDefinitionEnum popId, rewards::UICommonRewardData) = nullptr;
};

template <class TWindow>
EventPrize PrizeOf(EventPrize prize) {
  prize.window = &ui::AutoPopUIManager::CreateConfig<TWindow>;
  return prize;
}

// It is given as its window opens. False, with a line in the log, when there is no such bundle: then it can
// still be claimed once there is. What can also be taken on the event's page, while the window waits for its turn,
// is asked for again by `dueNow`.
bool Offer(EventPrize prize, std::function<std::optional<EventPrize>()> dueNow = {});

template <class TWindow>
PageEntry PageOf(ui::UIPopDefinitionEnum popId) {
  return {popId,
          [](ui::UIPopDefinitionEnum place) { return ui::AutoPopUIManager::CreateConfig<TWindow>(place); }};
}

}  // namespace activities
