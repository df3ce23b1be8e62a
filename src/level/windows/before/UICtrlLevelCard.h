#pragma once
// The card before a level and that of a lost one do much alike: boosters and the panels of running events
// join them, the page of an event or the shop may cover them for a while, and an advert can win a booster.
#include "level/windows/before/LevelCard.h"
#include "level/windows/LevelKind.h"

namespace level {

class UICtrlLevelCard : public UICtrlOfLevel {
 public:
  explicit UICtrlLevelCard(PopPositionType position);

  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  bool TakesTaps() const override { return UICtrlOfLevel::TakesTaps() && !IsBusy(); }

  // --- the game doesn't call these yet ---
  void RemindPlayerSelectBoost() { m_boosters.RemindPlayerSelectBoost(); }

 protected:
  virtual void LayOut() { m_panels.LayOut(Card()); }
  void OnNewScreen() override { LayOut(); }
  virtual bool IsBusy() const;  // something is being explained to the player
  virtual void OnClickPlay() = 0;
  virtual void OnCovered() = 0;
  virtual void OnReturn() = 0;
  // --- the advert ---
  virtual void OnAdvertChosen() {}
  virtual void OnNoLife() = 0;  // to play with the booster
  virtual void OnFreeBooster() = 0;

  PreBoosterRow m_boosters;
  CardPanels m_panels;

 private:
  UIViewLevelCard& Card() const { return static_cast<UIViewLevelCard&>(*View()); }
  void ShowBtns(bool hasAdvert);
  void OnClickAdvert();
  void ShowAdvert();
  void OnAdvertAnswer(bool rewarded);
  void OnBoostPurchaseClose(bool success, int itemType, int actionSpace);
  void OnPreBoostUnlock();
  void OnGuideShown() { m_boosters.OnGuideShown(); }
  void OnBuffState();
};

}  // namespace level
