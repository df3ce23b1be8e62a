#pragma once
// Offers that open by themselves when the player comes home: which, in which order, and how often a day. An offer
// hands itself in in the Register.cpp of its folder, and says there when it has something to offer:
//
//   const core::Registration<PurchasePops> s_pops([](PurchasePops& pops) {
//     pops.Add({.id = UIPopDefinitionEnum::REMOVE_ADS_PACK_FORCE_POP, .kind = PurchasePopEnum::RemoveADsPack,
//               .open = [] { AutoPopUIManager::Instance().OpenUI<UICtrlRemoveADsPack>(...); },
//               .isDue = [] { return RemoveAdsPackManager::Instance().IsDue(); }});
//   });
//
// Who was never shown comes whatever the limits say; they stand in content/tables/remoteconfig.
#include <string>
#include <vector>

#include "config/Table.h"
#include "core/Registration.h"
#include "core/SingletonBase.h"
#include "ui/popups/AutoPopManager.h"

namespace shop {

// Players' counters are stored by these numbers.
enum class PurchasePopEnum {
  BreakIceOne = 1,
  BreakIceTwo = 2,
  ActivityBagOne = 3,
  ActivityBagTwo = 4,
  ActivityBagThree = 5,
  SavingPot = 6,
  SeasonRewardPopup = 7,
  FestivalPack = 8,
  RemoveADsPack = 9,
  EverlastingTreasure = 10,
  NewFriendGift = 11,
  NewFriendGift199 = 12,
  NewFriendGift099 = 13
};

struct PurchasePopTableData {
  int ID = 0;  // PurchasePopEnum
  std::string Name;
  int DailyPopLimit = 0;
  int Priority = 0;  // the higher first
  FIELDS(ID, Name, DailyPopLimit, Priority)
};
using PurchasePopTable = config::Table<PurchasePopTableData>;

struct PurchasePop {
  ui::UIPopDefinitionEnum id{};
  PurchasePopEnum kind{};
  void (*open)() = nullptr;  // into the queue of home
  bool (*isDue)() = nullptr;
};

class PurchasePops {
 public:
  void Add(PurchasePop pop) { m_pops.push_back(pop); }
  const std::vector<PurchasePop>& All() const { return m_pops; }

 private:
  std::vector<PurchasePop> m_pops;
};

class PurchasePopManager : public core::SingletonBase<PurchasePopManager>, public ui::BasePopManager {
 public:
  void RegisterAll();  // once the player is signed in
  void CheckLoginCondition();
  void CheckBackToMainCondition(bool isLevelOfPath, bool isWon, bool isLost);
  static void AddPurchasePopTimes(PurchasePopEnum kind);  // also by offers that opened on their own

 private:
  using Rows = std::vector<const PurchasePopTableData*>;
  void ExecuteOpenMethod(const ui::AutoPop& pop) override;
  bool IsDailyLaunchPopLimit() const;
  bool BeginCheck();
  void CheckPop();
  bool IsLimitReached(const PurchasePopTableData& row) const;
  static std::string CheckLimitLagging(size_t opening);

  std::vector<PurchasePop> m_registered, m_candidates;
  bool m_isLoginCheck = false;
};

}  // namespace shop

namespace config::GameTable {
inline shop::PurchasePopTable PurchasePopTableAsset;
}
