#pragma once
// What going on with a lost level costs and gives: the offers come from the remote configuration, what they
// hold from a table.
//
//   const AddMovesOffer offer = AddMovesManager::Instance().GetOffer(rank);     // the first has rank 1
//   for (const AddFiveRewardData& reward : AddMovesManager::Instance().GetDeal(offer.Coin_Deal)) ...
#include <string>
#include <vector>

#include "config/Table.h"
#include "core/SingletonBase.h"

namespace level {

struct AddFiveRewardData {
  int rewardId = 0, rewardNum = 0;  // an item of the catalogue
  FIELDS(rewardId, rewardNum)
};

struct AddMovesData {
  int ID = 0;
  std::vector<AddFiveRewardData> RewardDatas;
  static constexpr bool CountedLists = true;
  FIELDS(ID, RewardDatas)
};
using AddMovesTable = config::Table<AddMovesData>;

// One offer to go on. The values are those without a remote configuration.
struct AddMovesOffer {
  bool AD_Switch = false;  // it may be paid with an advert
  int AD_Deal = 1;         // the row of AddMovesTable that it then gives
  bool Coin_Switch = true;
  int Coin_Deal = 1;
  int Coin_Count = 900;  // its price
  bool Coin_IsOnLeft = true;
};

class AddMovesManager : public core::SingletonBase<AddMovesManager> {
 public:
  static constexpr int BaseAddSteps = 5;
  static constexpr int kMovesReward = 10;  // the reward that stands for moves

  int GetCurGroupMaxStepsCount() const;  // how often a level can be continued
  static std::string GetSecondGroupName(int stepIndex);
  AddMovesOffer GetOffer(int rank) const;
  bool HasOfferBefore() const;  // moves are offered before the first one is made
  const std::vector<AddFiveRewardData>& GetDeal(int id) const;  // the first row's in place of a missing one

  // Moves for coins, and for an advert. With failures in a row it may become more.
  int GetCoinAddSteps() const;
  int GetAdAddSteps() const;

  // Moves that are bought with money may come late: they belong to the try that ran out of them.
  struct Try {
    int level = 0, number = 0;
    bool operator==(const Try&) const = default;
  };
  static Try CurrentTry();
  static bool GiveMoves(const Try& to, int count);  // false when it is over
  static std::string GetAddStepSprite(int moves) { return "ui_add_step_" + std::to_string(moves); }
};

}  // namespace level

namespace config::GameTable {
inline level::AddMovesTable AddMovesTableAsset;
}
