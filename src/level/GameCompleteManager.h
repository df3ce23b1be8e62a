#pragma once
// What a won level brings, from the win to the flight onto the counters at home. It is given at once, what the
// bonus and an advert add when they do, and waits until it lands.
#include <string>

#include "core/SingletonBase.h"
#include "rewards/RewardData.h"

namespace level {

class GameCompleteManager : public core::SingletonBase<GameCompleteManager> {
 public:
  void OnWin();                          // gives what is sure
  void OnBonusCounted();                 // and the rest
  void CheckReward();                    // of the level that was just won
  void OnRewardVideoSucceed();           // grants what the advert adds
  bool IsSendMiniBuildCurrency() const;  // whether diamonds take part

  // --- coins ---
  int BaseRewardCoinCount() const { return m_baseRewardCoinCount; }      // without the coin buff
  int OriginRewardCoinCount() const { return m_originRewardCoinCount; }  // with it
  int TotalRewardCoinCount() const {                                     // and with what an advert added
    return m_originRewardCoinCount + (m_curIsDoubleReward ? m_adSuccessRewardCoinCount : 0);
  }
  bool IsCoinBuffAppliedThisLevel() const { return m_originRewardCoinCount != m_baseRewardCoinCount; }
  bool CurIsDoubleReward() const { return m_curIsDoubleReward; }

  // --- diamonds, the currency of area building ---
  static constexpr int DiamondCount() { return 10; }               // of a win
  int DiamondDoubleCount() const { return m_diamondDoubleCount; }  // with what an advert added

  // --- the flight at home ---
  bool CheckFlyWindow();  // whether there is something to show there
  void OnFlightsShown() { m_isToBeShown = false; }
  rewards::RewardList TakeGiven() { return std::exchange(m_given, {}); }  // what waits to be seen

 private:
  void CheckCoin();
  void SendCoins(int total);  // what is missing of them
  static void ReportCoins();
  void Send(int rewardId, int count, const std::string& from, player::GainFrom gainFrom);
  int m_sentCoins = 0;  // of this win
  rewards::RewardList m_given;
  bool m_curIsDoubleReward = false, m_isToBeShown = false;
  int m_baseRewardCoinCount = 0, m_originRewardCoinCount = 0;
  int m_adSuccessRewardCoinCount = 0;  // what an advert would add
  int m_diamondDoubleCount = DiamondCount();
};

}  // namespace level
