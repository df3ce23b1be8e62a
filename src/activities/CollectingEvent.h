#pragma once
// An event that won levels bring something to. It is multiplied by the buffs that run, belongs to the player
// at once, and flies into the event's icon when home is there again; a prize that is due by it comes next. An
// event says what it does with it:
//
//   class TempleDiggingManager
//       : public CollectingEvent<TimeActivityOf<TempleDiggingManager, TempleDiggingActivityData, Poster_TempleDigging>> {
//     std::string BuffIcon() const override { return "ui_icon_digging"; }         // what flies
//     void OnCollected(int pickaxes) override { Data().pickaxeNum += pickaxes; }
//   };
//
// One of each won level, unless it says more: int CollectedInLevel() override { return WithBuffs(m_stars); }.
// Its icon is a UICtrlCollectingIcon.
#include "activities/BaseTimeActivityManager.h"
#include "boosters/buffs/BuffSystemManager.h"

namespace activities {

template <class TBase>
class CollectingEvent : public TBase, public home::ICollectIconManager, public boosters::IBuffSystemActivity {
 public:
  explicit CollectingEvent(ActivityDef def) : TBase(std::move(def)) {
    boosters::BuffSystemManager::Instance().Register(*this);
  }
  bool IsValidForBuff() const override { return this->IsActivityOpenByTime(); }

  // --- home::ICollectIconManager ---
  bool IsCollecting() override { return this->IsUnderWay(); }
  int CurrentCollectNum() override { return m_collected; }
  void OnInitIconData() override { m_collected = 0; }
  void SyncRealData() final {
    m_collected = CollectedInLevel();
    OnCollected(m_collected);
    this->OfferPrize();
  }
  void SyncTempData() override { m_collected = 0; }
  bool CheckIconSettle() override { return false; }
  void IconSettleResult() override {}

 protected:
  virtual int CollectedInLevel() { return WithBuffs(1); }  // in the one that was just won
  virtual void OnCollected(int count) = 0;                 // also when that was nothing
  int WithBuffs(int count) const {
    return boosters::BuffSystemManager::GetFinalCollectCount(*this, count).count;
  }

 private:
  int m_collected = 0;  // flies to the icon after a level
};

}  // namespace activities
