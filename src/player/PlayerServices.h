#pragma once
// What the player's data asks of the rest of the game, and whom it tells. Each class names who answers, in the
// Register.cpp of its folder (core/Answers.h); until then these answers hold.
#include <string>
#include <string_view>

#include "core/ServiceBase.h"

namespace player {

enum class GainFrom { Reward, Purchase, AD, SpendCoinPurchase, UnLockFree };

// The level in play: level.
class PlayedLevel : public core::ServiceBase<PlayedLevel> {
 public:
  virtual int OpenLevel() { return 0; }  // its number on the way; 0 when none is played
  virtual int RealLevel() { return 0; }  // its own id
  virtual bool IsInfiniteLevel() { return false; }
  virtual int InfiniteRankLevel() { return 0; }  // reached in the player's infinite round
  virtual bool IsTestLevel() { return false; }   // of the group enTopNTestLevel
  virtual int LevelColorCount() { return -1; }
};

// What the player does, after it was done: the missions, which count it.
class PlayerCounts : public core::ServiceBase<PlayerCounts> {
 public:
  virtual void OnCoinsGained(int /*count*/, std::string_view /*source*/, GainFrom) {}
  virtual void OnCoinsSpent(int /*count*/, std::string_view /*target*/) {}
  virtual void OnBuildFinished() {}
};

// The player's looks, which the team knows: home/profile.
class PlayersLooks : public core::ServiceBase<PlayersLooks> {
 public:
  virtual int AvatarNameStyle() { return 0; }  // 0: none chosen
  virtual void SetAvatarNameStyle(int /*styleId*/) {}
  virtual void SetAvatarBadge(int /*badgeId*/) {}
  virtual bool HasHeadIcon(int /*id*/) { return false; }
  // Where the social sign-in service keeps a picture of this size; empty when it isn't there.
  virtual std::string HeadPictureAddress(std::string_view /*account*/, int /*width*/, int /*height*/) {
    return {};
  }
};

// The account, and the application.
class PlayerServices : public core::ServiceBase<PlayerServices> {
 public:
  virtual std::string SdkState() { return {}; }  // which of the services on the phone have started
  virtual void ShowLowMemoryPopup() {}           // the disk is full: nothing can be kept

  virtual void OnMaxOpenLevelKnown() {}  // how far the levels go: for area building

  // --- events and prompts: SeasonActivityManager, RatingPopupManager ---
  virtual bool IsSeasonRunning() { return false; }
  virtual int SeasonThemeCount() { return 0; }
  virtual int PopupConditionId(int popId) { return popId; }  // several pop-ups may share one count
  virtual void ShowVersionUpgradeReward(int /*rewardId*/, int /*textId*/) {}
  enum class Praise { None, Popup, StorePage };
  virtual Praise PraiseToShow() { return Praise::None; }
  virtual void ShowPraise(Praise) {}

  // --- the account: GameServerManager, SdkManager, BuffSystemManager, LifeManager ---
  virtual void OnAttributionKnown() {}  // where the player came from: analytics and the predictor ask for it
  virtual void OnCampaignKnown() {}     // adverts, free rewards and mini games depend on it
  virtual void OnAppInstanceIdKnown(const std::string&) {}    // reports of adverts carry it
  virtual void OnLoginOnAnotherDay(int /*daysSinceLast*/) {}  // -1 when there was no last time
  virtual void OnAppTimeMoves(double /*seconds*/) {}  // running boosters end earlier when it goes back
  virtual bool HasGameServer() { return false; }      // without one, the phone's clock is all there is
  virtual void RequestServerTime() {}                 // answered through User::FixAppTime
  struct DeviceId {
    std::string id;
    int type = 0;  // CUIDType
  };
  virtual DeviceId CustomerDeviceId() { return {}; }
  virtual float RestoreLifeTimer() { return 0; }  // seconds to the next life
  virtual void StorePlayTime() {}                 // the game may end now
  virtual void ClearFeatures() {}                 // the player begins anew: events, backpack, buffs
  virtual void LeaveAccount() {}                  // signs out everywhere; deletes the saved game there
  virtual void ShowDeletionFailed() {}
};

}  // namespace player
