#pragma once
// A window that a task waits for. It shows what it is given, knows nothing of what it is for, and ends with an answer:
//
//   class UICtrlLogout : public Question<UICtrlLogout, UIViewLogout, ui::Shows<LoginChannelType>> {};
//   if (co_await UICtrlLogout::Ask(LoginChannelType::facebook)) ...
//
// `Dismissed` is the answer when it was closed, has gone with all others, or couldn't open. Where only the player's own
// "no" counts, AskHimself tells it from the others. In the queue of pop-ups the task begins once it is the window's turn:
//
//   gift.CreateUI = []() -> ui::IUICtrlBase* { return OfferSignIn().Start(), UICtrlLoginGuide::UICtrl(); };
#include <optional>

#include "ui/core/UICtrlBase.h"

namespace account {

struct UIViewMessage : ui::UIViewBase {  // there is nothing to choose
  CLOSE_BUTTONS(blackBack_btn, close_btn);
  BUTTONS(yes_btn);
};
struct UIViewQuestion : UIViewMessage {
  CLOSE_BUTTONS(no_btn);
};

template <class TCtrl, class TView = UIViewQuestion, class TBase = ui::IUICtrlBase, auto Dismissed = false>
class Question : public ui::UICtrlBase<TCtrl, TView, TBase> {
 public:
  using Reply = decltype(Dismissed);

  static engine::Task<Reply> Ask(typename TBase::Data data = {}) {
    const std::optional<Reply> reply = co_await AskHimself(std::move(data));
    co_return reply.value_or(Dismissed);
  }
  static engine::Task<std::optional<Reply>> AskHimself(typename TBase::Data data = {}) {
    const TCtrl* window = TCtrl::OpenUI(std::move(data));
    if (!window) co_return std::nullopt;
    const engine::Completion<std::optional<Reply>> reply = window->m_reply;
    co_return co_await reply.Get();
  }

 protected:
  void RegisterEvent() override {
    if constexpr (std::is_base_of_v<UIViewMessage, TView>) AddReply(this->uiview->yes_btn, true);
  }
  void AddReply(engine::Ref<ui::GUIButton> button, Reply reply) {
    this->AddUIClickEvent(button, [this, reply] { EndWith(reply); });
  }
  void EndWith(Reply reply) {
    m_reply.Set(reply);
    this->Answer({});
  }
  void OnClickClose() override { EndWith(Dismissed); }
  void OnEnd() override { m_reply.Set(std::nullopt); }

 private:
  engine::Completion<std::optional<Reply>> m_reply;
};

}  // namespace account
