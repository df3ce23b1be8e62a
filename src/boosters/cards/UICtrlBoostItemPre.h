#pragma once
// A booster on the card before a level: chosen and put back by a tap, bought when there is none. What is
// chosen stands in User::SelectedBoostList; it is spent when it was played with.
#include <optional>

#include "boosters/BoostProductTable.h"
#include "rewards/BackpackManager.h"
#include "ui/core/UICtrlBase.h"

namespace boosters {

engine::Asset<engine::Sprite> IconOnCard(const BoostProductTableData& product);

// Also on the cards in a level.
constexpr int m_BoostersSelAudio = 85;                   // a tap
constexpr int kOpensAtText = 10120, kLevelText = 20178;  // "Opens at level {0}", and short
std::string WithLevel(int text, const BoostProductTableData& product);

struct UIViewBoostItemPre : ui::UIViewBase {
  BUTTONS(click_Btn);
  IMAGES(BgLeftImg, icon_Img);
  NODES(NumBgRoot, selected_Obj, PurchaseGroup_obj, BoostLimted_obj, Locked);
  TEXTS(count_Txt, BoostLimtedTimeCountDown_txt, LockedLevel_txt);
};

class UICtrlBoostItemPre : public ui::UICtrlBase<UICtrlBoostItemPre, UIViewBoostItemPre> {
 public:
  void OnInitBoost(int itemType);  // shows what the player has of it, and whether it is chosen
  bool IsLocked() const;           // until a later level
  int Count() const;
  bool IsUnlimited() const;
  bool IsCurrentSelected() const;
  void AddUnlimtedBoostToList();  // one that costs nothing chooses itself
  void UpdateCountInUI(int count);
  void PlayRemindAni() { Bounce(0.14f); }
  void CloseRemindEffect();
  void PlayLimitedBoostSelectAnim();

  void RegisterEvent() override;
  void Tick() override;

 private:
  const rewards::BackpackItem* Item() const;  // of several rows, the one used first
  const BoostProductTableData* Product() const;
  bool HasTime() const;
  void Refresh();
  void ShowTime();
  void Select(bool isSelected);
  void OnClickBoostBtn();
  void OnTimeIsOver();
  void OnUpdateBoostItem(ItemType type);
  void OnAutoClickBoost(bool success, int itemType, int actionSpace);
  void Bounce(float strength);
  ItemType m_itemType = ItemType::none;
  // The row that is shown, while it has a deadline: from then on the backpack names another one.
  std::optional<rewards::BackpackItem> m_timed;
  int m_remainTime = -1;  // seconds, as they are written there
};

}  // namespace boosters
