#pragma once
// What rewards ask of the parts of the game that own some of the items. One that isn't there answers that its
// event is off: its items are then replaced or left out before they are given.
#include <functional>
#include <string>
#include <vector>

#include "core/ServiceBase.h"
#include "rewards/RewardData.h"

namespace rewards {

// The album of cards.
class CardCollection : public core::ServiceBase<CardCollection> {
 public:
  virtual bool AreCardsOn() { return false; }  // and the album still has room
  virtual void AddCardPacks(const std::vector<RewardData>&, const std::string& /*fromWay*/,
                            bool /*isDoubled*/) {}
  virtual void OpenCardPacks(const std::vector<RewardData>&, std::function<void()> then) { then(); }
  virtual bool IsSilverWildCard(int /*rewardId*/) { return false; }
  struct WildCards {
    RewardParam cards;
    RewardData fallback;  // for each of them, should there be no card to choose
    bool isChosenNow = true;
  };
  virtual void ClaimWildCards(const WildCards&) {}
};

// Currencies and items that belong to events.
class EventItems : public core::ServiceBase<EventItems> {
 public:
  virtual bool IsDragonNestOn() { return false; }
  virtual void AddDragonNestCoins(int /*count*/) {}
};

// Energy for the land under clouds.
class FogEnergy : public core::ServiceBase<FogEnergy> {
 public:
  virtual void AddFogEnergy(int /*count*/) {}
};

// Lives that the team has sent.
class TeamLives : public core::ServiceBase<TeamLives> {
 public:
  virtual int TeamFreeLives() { return 0; }
  virtual void TakeTeamFreeLives(int /*count*/) {}
  virtual bool HasPage() { return false; }  // where the player takes them one by one, or asks for some
  virtual void OpenPage() {}
};

// Boosters and buffs: boosters.
class RewardServices : public core::ServiceBase<RewardServices> {
 public:
  // --- buffs ---
  virtual void AddBuff(int /*buffId*/, int /*count*/) {}
  virtual void AddRepayDoubleBuff(const RewardParam&) {}
  virtual void AddDoubleBoosts(int /*count*/, const std::string& /*fromWay*/) {}

  // --- who follows what boosters do ---
  virtual bool IsBoosterGuideRunning() { return false; }  // boosters cost nothing while it explains them
  virtual bool HasBoosterTakenEffect(int /*productId*/) { return true; }  // that was chosen for the level
  virtual void OnBoosterCountChanged(ItemType, int /*change*/) {}         // in a level: its recording
  virtual void OnBoosterSpent(ItemType, int /*count*/) {}                 // missions and adverts
};

}  // namespace rewards
