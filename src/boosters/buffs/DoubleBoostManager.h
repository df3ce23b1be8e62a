#pragma once
// Double boosts: each doubles what events collect in one level. Whoever has some spends one with every level.
// Whether there are any is settled whenever an event that gives them begins; then what is left of the other
// kind, double for some time, is exchanged for them, or they for it.
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"

namespace boosters {

class DoubleBoostManager : public core::SingletonBase<DoubleBoostManager> {
 public:
  DoubleBoostManager();
  bool IsFeatureEnabled() const;
  bool IsIconActive() const;  // the player knows them
  int RemainingCount() const;
  int PurchasePrice() const;
  int PurchaseCount() const;

  void AddCount(int count, const std::string& fromWay);
  void ConsumeCount();
  bool ConsumedForCurLevel() const;
  void ResetLevelConsumeState();  // the level is won or lost: the next one takes another

  bool TryPurchase(const std::string& pageFrom);  // false without the coins
  bool ShouldForcePopPurchase() const;            // the last one has just gone
  void MarkForcePopShown();
  bool ShouldShowGuide() const;
  void CompleteGuide();
  void TryEnqueueConvertShow();  // at home: what was exchanged

 private:
  void OnActivityOpened(int activityId);
  void TryConvertOnRoundOpened();
};

inline DoubleBoostManager& Boosts() { return DoubleBoostManager::Instance(); }

namespace event {
inline constexpr core::Event<> OnDoubleBoostCountChanged{"OnDoubleBoostCountChanged"};
}

}  // namespace boosters
