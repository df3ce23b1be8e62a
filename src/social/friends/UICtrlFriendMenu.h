#pragma once
// What may be done with a friend: a bubble beside his row.
#include "social/LeaderboardCells.h"
#include "ui/core/UICtrlBase.h"
#include "ui/popups/UITipsBase.h"

namespace social {

struct FriendMenuData : ui::UITipsBaseData {
  PlayerLeaderboardCellData who;
};

struct UIViewFriendMenu : ui::UIViewTips {
  BUTTONS(ViewBtn, RemoveBtn);
};

class UICtrlFriendMenu
    : public ui::UICtrlBase<UICtrlFriendMenu, UIViewFriendMenu, ui::Shows<FriendMenuData, ui::UITipsBase>> {
 public:
  static void OpenFor(const PlayerLeaderboardCellData& player, const engine::Node& row);

 private:
  void RegisterEvent() override;
  void OnShow() override { PlaceAt(m_data); }
  void AskToRemove();
};

}  // namespace social
