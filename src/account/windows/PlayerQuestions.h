#pragma once
// Which player goes on? Two are compared, or one is confirmed:
//
//   const ComparedPlayers both{.here = mine, .there = theirs};
//   if (co_await UICtrlSwitchAccount::Ask(both) == Chosen::There) ...
//
// How they look, and what they say, stands in their templates, around "ComparePlayers" and "ConfirmPlayer".
#include <optional>

#include "account/AccountComparison.h"
#include "account/windows/Question.h"

namespace account {

// The template "PlayerState".
struct PlayerState : ui::PartGroup {
  TEXTS(level_txt, gold_txt);
  void Show(const AccountBasicInfo& player) const;
};

// ---------------------------------------------------------------- two

enum class Chosen { Neither, Here, There };

struct ComparedPlayers {
  std::optional<AccountBasicInfo> here, there;  // one alone is offered as it is
};

struct UIViewComparePlayers : ui::UIViewBase {
  CLOSE_BUTTONS(blackBack_btn, close_btn);
  PARTS(PlayerState, Here, There);
  BUTTONS(here_btn, there_btn);  // each below its player
};

template <class TCtrl>
class ComparePlayers
    : public Question<TCtrl, UIViewComparePlayers, ui::Shows<ComparedPlayers>, Chosen::Neither> {
  void RegisterEvent() override {
    this->AddReply(this->uiview->here_btn, Chosen::Here);
    this->AddReply(this->uiview->there_btn, Chosen::There);
  }
  void OnShow() override {
    Fill(this->uiview->Here, this->m_data.here);
    Fill(this->uiview->There, this->m_data.there);
  }
  static void Fill(const ui::Part<PlayerState>& state, const std::optional<AccountBasicInfo>& player) {
    state.SetActive(player.has_value());
    if (player) state->Show(*player);
  }
};

// The account that the player has signed in with has a game of its own.
class UICtrlSwitchAccount : public ComparePlayers<UICtrlSwitchAccount> {};
// The player signs out of it, on a phone that had another player before.
class UICtrlLeaveAccount : public ComparePlayers<UICtrlLeaveAccount> {};
// So has the same player on the other kind of phone.
class UICtrlCrossPlatformSelect : public ComparePlayers<UICtrlCrossPlatformSelect> {};
// The game was installed again, and begun anew before the old progress was found.
class UICtrlRestoreProgressConfirm : public ComparePlayers<UICtrlRestoreProgressConfirm> {
  void OnClickClose() override { EndWith(Chosen::Here); }  // goes on as it is, and is asked about it
};

// ---------------------------------------------------------------- one

struct ConfirmedPlayer {
  AccountBasicInfo player;
  int descTextId = 0;  // 0: what its template says
};

struct UIViewConfirmPlayer : UIViewQuestion {
  PARTS(PlayerState, Player);
  TEXTS(desc_txt);
};

template <class TCtrl>
class ConfirmPlayer : public Question<TCtrl, UIViewConfirmPlayer, ui::Shows<ConfirmedPlayer>> {
  void OnShow() override {
    this->uiview->Player->Show(this->m_data.player);
    if (this->m_data.descTextId) this->uiview->desc_txt->SetString(this->m_data.descTextId);
  }
};

class UICtrlConfirmMigration : public ConfirmPlayer<UICtrlConfirmMigration> {};
class UICtrlRestoreSecondConfirm : public ConfirmPlayer<UICtrlRestoreSecondConfirm> {};

}  // namespace account
