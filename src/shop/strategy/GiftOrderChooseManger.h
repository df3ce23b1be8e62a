#pragma once
// At which price an offer is shown next: one step above what the player has paid lately, lower after a pause. An
// offer hands in its steps, from the cheapest on, in the Register.cpp of its folder:
//
//   const core::Registration<PriceSteps> s_steps([](PriceSteps& steps) {
//     steps.Add(GiftType::SavingPot, [] { return PriceSteps::Of(SavingPotRankTableAsset.Rows(), &Row::Rank, &Row::ShopId); });
//   });
//   const int step = GiftOrderChooseManger::Instance().GetGiftOrder(GiftType::SavingPot);   // -1: no choice
#include <vector>

#include "core/Registration.h"
#include "core/SingletonBase.h"

namespace shop {

enum class GiftType {
  BreakIceGift = 0,
  CoinBonanzaGift = 1,
  WeeklyPackGift = 2,
  AddFiveMovesGift = 3,
  OnePlusN = 4,
  OnePlusNHundred = 5,  // the same, at every hundredth level
  SavingPot = 7,
  AddFiveMovesActivity = 8,
  TurntableGift = 9,
  HardLevelGift = 10,
  BubbleGift = 11,
  NewChainGift = 12,
  FourDayGift = 13
};

struct PriceStep {
  int order = 0;    // what the offer's own table calls it
  float price = 0;  // dollars
};

class PriceSteps {
 public:
  using Steps = std::vector<PriceStep>;
  void Add(GiftType type, Steps (*steps)()) { m_steps.push_back({type, steps}); }
  static Steps Find(GiftType type);
  static float PriceOf(int shopId);  // 0: there is no such ware

  // Of a table's rows: each step once, without those whose ware is missing.
  template <class Rows, class Row>
  static Steps Of(const Rows& rows, int Row::*order, int Row::*shopId) {
    Steps steps;
    for (const Row& row : rows) AddOnce(steps, {row.*order, PriceOf(row.*shopId)});
    return SortedByPrice(std::move(steps));
  }

 private:
  static void AddOnce(Steps& steps, PriceStep step);
  static Steps SortedByPrice(Steps steps);
  std::vector<std::pair<GiftType, Steps (*)()>> m_steps;
};

class GiftOrderChooseManger : public core::SingletonBase<GiftOrderChooseManger> {
 public:
  // `orderReduceInterval`: days without a purchase that lower it by a step; 0: as the server says.
  int GetGiftOrder(GiftType type, int orderReduceInterval = 0) const;
};

}  // namespace shop
