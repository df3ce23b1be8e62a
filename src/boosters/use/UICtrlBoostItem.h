#pragma once
// A booster's button below the board: how many the player has, what it costs without one, or from which level
// on it is there. A tap takes it up; the last free one or a bought one likewise. While the board is busy the
// tap is handed to the bar, which takes it up later.
#include "boosters/BoostProductTable.h"
#include "rewards/BackpackManager.h"
#include "ui/core/UICtrlBase.h"

namespace boosters {

struct UIViewBoostItem : ui::UIViewBase {
  BUTTONS(click_Btn);
  IMAGES(BgLeftImg, BgLipImg, icon_Img);
  NODES(IconRoot, RemindEffect_obj, RedBG_obj, PurchaseGroup_obj, Locked, FreeRoot_obj);
  TEXTS(count_Num, PurchaseCount_txt, LockedLevel_txt);
};

class UICtrlBoostItem
    : public ui::UICtrlBase<UICtrlBoostItem, UIViewBoostItem, ui::Shows<boosters::ItemType>> {
 public:
  boosters::ItemType ItemType() const { return m_data; }
  const BoostProductTableData* CurrentBoostProductData() const;  // the row that is used first
  int Count() const;
  bool IsLocked() const;
  bool IsFree() const;  // on the level that introduces it

  void Refresh();
  void UpdateCountInUI(int count);
  void PlayRemindAni();    // draws the eye once
  float PlayUnlockAni();   // its seconds
  void OnShowBoostTips();  // this one would finish the level: it draws the eye until
  void StopBoostAnimation();

  std::function<void()> WhenBusy;  // tapped while the board can't take one up
  static bool CanTakeUp();
  void TakeUp();

  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override { Refresh(); }
  void Tick() override;

 private:
  enum class Ground { Blue, Orange, Gray };
  void ShowGround(Ground ground);
  void OnUpdateBoostItem(boosters::ItemType type);
  void OnClickBoostBtn();
  bool HasOneToUse();
  bool IsForSale() const;
  float m_unlockTimer = 0;  // until it has been unlocked before the player's eyes
  engine::Vec3 m_place;     // at the last step
  float m_hasStood = 0;     // seconds since it came there, or since its last one left the stock
  bool m_wasForSale = false;
  bool m_isPriceAgreed = false;  // by the last tap
};

}  // namespace boosters
