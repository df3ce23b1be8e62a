#pragma once
// Hands out the prize of a stage: it waits in home's queue of pop-ups, is given when its turn comes, and is
// shown in a window of TrackReward.
//
//   return OfferPrize<UICtrlPinataReward>({.popId = ui::UIPopDefinitionEnum::PINATA_REWARD_POP,
//                                          .rewardId = row.reward_id,
//                                          .fromWay = "Pinata",
//                                          .onGiven = [this, row] { MarkClaimed(row); },
//                                          .onTaken = [this] { OnClaimRewardComplete(); }});
#include "activities/ForEvents.h"
#include "rewards/ui/UICommonRewardData.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

struct TrackPrize {
  ui::UIPopDefinitionEnum popId{};
  int rewardId = 0, chestLevel = 1, clickCount = 1;
  const char* fromWay = "";
  std::function<void()> onGiven;  // marks it as claimed: the player has it from this moment on
  std::function<void()> onTaken;  // its window has closed
};

// False, with a line in the log, when there is no such bundle: then it can still be claimed once there is.
bool CanGive(const TrackPrize& prize);
rewards::UICommonRewardData Give(const TrackPrize& prize);

template <class TWindow>
bool OfferPrize(TrackPrize prize) {
  if (!CanGive(prize)) return false;
  ui::AutoPopConfig pop = ui::AutoPopUIManager::CreateConfig<TWindow>(prize.popId);
  pop.CreateUI = [prize]() -> ui::IUICtrlBase* { return TWindow::OpenUI(Give(prize)); };
  pop.CompleteCallback = prize.onTaken;
  ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
  return true;
}

}  // namespace activities
