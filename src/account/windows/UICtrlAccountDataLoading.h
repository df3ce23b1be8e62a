#pragma once
// Hides the game while another player's data is fetched. It belongs to the task that waits, and goes with it, however
// that ends:
//
//   const AccountDataLoading loading;
//   const auto result = co_await ...;
//
// Several may wait at once.
#include "ui/core/UICtrlBase.h"

namespace account {

class UICtrlAccountDataLoading : public ui::UICtrlBase<UICtrlAccountDataLoading, ui::UIViewBase> {
 public:
  int Waiting = 0;  // tasks

 private:
  void OnShow() override;
  std::string_view OpenClip() const override { return {}; }  // it stands there at once
};

class AccountDataLoading {
 public:
  AccountDataLoading();
  ~AccountDataLoading();
  AccountDataLoading(const AccountDataLoading&) = delete;

 private:
  engine::Ref<UICtrlAccountDataLoading> m_screen;
};

}  // namespace account
