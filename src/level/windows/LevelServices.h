#pragma once
// What the windows of a level ask of parts of the game that come later: lives, adverts, the shop, boosters
// and events. Each hands in its own at start-up; until then the answers are the ones given here, and the
// windows show nothing of it.
#include <functional>
#include <optional>
#include <string_view>

#include "core/ServiceBase.h"
#include "level/windows/SaveDialogManager.h"

namespace level {

class LevelServices : public core::ServiceBase<LevelServices> {
 public:
  // --- lives ---
  virtual bool IsUnlimitLife() { return true; }
  virtual bool HasLife() { return true; }         // or needs none
  virtual bool SpendLife() { return true; }       // for a new try; false with none left
  virtual bool IsFreeLifeDue() { return false; }  // today's, for a player without any
  virtual void ShowFreeLife(std::function<void()> then) { then(); }
  virtual void ShowBuyLives() {}

  // --- adverts ---
  enum class Place { FreeBooster, AddSteps, DoubleFrom };
  virtual bool IsAdvertOffered(Place) { return false; }  // by the rules for this player
  virtual bool IsAdvertReady(Place) { return false; }
  virtual void ShowAdvert(Place, std::function<void(bool rewarded)> answer) { answer(false); }
  // Between two pages, "failedpage" for instance; calls back when it has gone, at once when none is shown.
  virtual void ShowInterstitial(std::string_view /*place*/, std::function<void()> then) { then(); }

  // --- coins and the shop ---
  virtual bool OpenShop(std::function<void()> /*closed*/) { return false; }  // false: there is none
  virtual int ApplyCoinBuff(int coins) { return coins; }  // what a win pays while one lasts

  // --- boosters and events ---
  virtual void ShowFreeBooster(std::function<void()> then) { then(); }  // won with an advert
  virtual void PlaceBooster(int /*itemType*/) {}                        // onto the board, while it rests
  virtual bool IsOneHitWinLevel() { return false; }
  // What this event would lose if the level were given up now.
  virtual std::optional<SaveDialogCommonData> AtStake(SaveDialogTypeEnum) { return {}; }
};

}  // namespace level
