#pragma once
// The icons at home of events that aren't open to the player yet. They stand still.
#include "home/icons/UICtrlIconBase.h"

namespace home {

// Leads to a pop-up that introduces the event.
class LockedIcon : public HomeIcon {
 public:
  void OnInit() override;
  void OnClickBtn() override;
  std::vector<std::string> IdleAnimBox() const override { return {}; }
};

// Says at which level the race opens, and nothing more.
class LockedRaceIcon : public LockedIcon {
 public:
  explicit LockedRaceIcon(int toastText) : m_toastText(toastText) {}
  void OnInit() override;
  void OnClickBtn() override;

 private:
  int GetUnlockLevel() const;  // 0: not known
  const int m_toastText;
};

template <class TCtrl, class TBase = LockedIcon>
using LockedIconOf = ui::UICtrlBase<TCtrl, UIViewIcon, TBase>;

class UICtrlIconMerge2Locked : public LockedIconOf<UICtrlIconMerge2Locked> {};
class UICtrlIconMerge3Locked : public LockedIconOf<UICtrlIconMerge3Locked> {};
class UICtrlIconMerge4Locked : public LockedIconOf<UICtrlIconMerge4Locked> {};
class UICtrlIconMerge5Locked : public LockedIconOf<UICtrlIconMerge5Locked> {};

class UICtrlIconWaterRaceLocked : public LockedIconOf<UICtrlIconWaterRaceLocked, LockedRaceIcon> {
 public:
  UICtrlIconWaterRaceLocked() : UICtrlBase(23982) {}
};
class UICtrlIconRaceVoyageLocked : public LockedIconOf<UICtrlIconRaceVoyageLocked, LockedRaceIcon> {
 public:
  UICtrlIconRaceVoyageLocked() : UICtrlBase(23983) {}
};

}  // namespace home
