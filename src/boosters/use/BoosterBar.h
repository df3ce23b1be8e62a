#pragma once
// The boosters below the board. The level's screen owns it and tells it what happens.
//
//   m_boosters.Show(uiview->BoostGoData_List);      // a level begins
#include "boosters/use/UICtrlBoostItem.h"
#include "level/windows/before/PreBoosters.h"

namespace boosters {

class BoosterBar {
 public:
  void Show(const ui::Parts<level::BoostGoData>& places);
  void Close();
  void Unlock(const std::function<void()>& done);  // the one that opens here, before the first move
  void OnBoardRests();
  void OnMoveBegins() { HidePrompt(); }
  void Tick(float step);
  UICtrlBoostItem* ButtonOf(ItemType type) const;  // null when there is none

 private:
  bool IsRemindDue() const;
  void HidePrompt();
  void TickTap(float step);
  std::vector<engine::Ref<UICtrlBoostItem>> m_boostCtrlList;
  std::vector<engine::Ref<UICtrlBoostItem>> m_needPlayRemindAniItem;  // still to come
  engine::Ref<UICtrlBoostItem> m_tapped;  // while pieces fell: it is taken up as soon as they rest
  float m_tapTimer = 0;                   // unless that takes longer
  float m_remindTimer = 0;
  bool m_hasReminded = false;  // in this level
};

}  // namespace boosters
