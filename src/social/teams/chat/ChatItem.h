#pragma once
// The cells of the chat: one for each kind of message. A feature that has messages of its own hands in their cell, in
// its Register.cpp; the chat doesn't know it:
//
//   struct UIViewTeamDialogShare : ChatBubbleView { BUTTONS(ClaimBtn_btn); };
//   class UICtrlTeamDialogShare : public ChatItem<UICtrlTeamDialogShare, UIViewTeamDialogShare> {
//    public:
//     static bool Shows(const M3ChatInfo& message) { return message.IsGift(); }
//     static void OnSeen(const M3ChatInfo& message) { ... }    // may be left out: once a visit, for reports
//    private:
//     void OnMessage(const M3ChatInfo& message) override { ... }
//   };
//   const core::Registration<ChatKinds> s_chat([](ChatKinds& kinds) { kinds.Add<UICtrlTeamDialogShare>(); });
//
// What no kind shows isn't in the list.
#include "core/Registration.h"
#include "home/profile/UIItemName.h"
#include "social/teams/M3ChatInfo.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"

namespace home {
class UIItemCommonHead;
}

namespace social {

class ChatKinds {
 public:
  struct Kind {
    bool (*Shows)(const M3ChatInfo&);
    ui::IInfiniteScrollViewItem* (*Open)(engine::Node* root);
    void (*OnSeen)(const M3ChatInfo&) = nullptr;
  };
  template <class T>
  void Add() {
    Kind& kind = m_kinds.emplace_back(
        &T::Shows, [](engine::Node* root) -> ui::IInfiniteScrollViewItem* { return T::OpenChildUI(root); });
    if constexpr (requires { &T::OnSeen; }) kind.OnSeen = &T::OnSeen;
  }
  static const ChatKinds& All();
  int KindOf(const M3ChatInfo& message) const;    // -1: nobody shows it
  bool IsShown(const M3ChatInfo& message) const;  // and its author is still in the team
  ui::IInfiniteScrollViewItem* Open(int kind, engine::Node* root) const {
    return m_kinds[size_t(kind)].Open(root);
  }
  void OnSeen(const M3ChatInfo& message) const;  // by the player, who looks at the chat

  // What the chat shows now, the newest first.
  static inline std::vector<M3ChatInfo> Shown;

 private:
  std::vector<Kind> m_kinds;
};

// A bubble beside its author's head; the player's own to the right, and green.
struct ChatBubbleView : ui::UIViewBase {
  PARTS(engine::RectTransform, Bubble, Content);  // what is said, over the bubble
  NODES(OtherGround, SelfGround, HeadRoot);
  PARTS(home::UIItemName, NameItem);
  IMAGES(Badge_img);  // that he has won in the last contest of teams
  TEXTS(Time_txt);
};

class ChatBubble : public ui::GUIInfiniteScrollViewItemBase<> {
 public:
  void Tick() final;

 protected:
  void ShowAuthor(const ChatBubbleView& view, const M3ChatInfo& message);
  static void ShowBadge(const ChatBubbleView& view, int medal);
  virtual void OnSecond();  // what the cell says of time goes on

 private:
  engine::Ref<home::UIItemCommonHead> m_head;
  engine::Ref<ui::SimpleTextMeshPro> m_age;
  int64_t m_said = 0, m_second = 0;  // when; and when it was looked at last
};

template <class TCtrl, class TView>
class ChatItem : public ui::UICtrlBase<TCtrl, TView, ChatBubble> {
 protected:
  virtual void OnMessage(const M3ChatInfo& message) = 0;  // fills itself, and takes the height that it needs
  const M3ChatInfo* Message() const {
    const bool isThere = this->Index >= 0 && size_t(this->Index) < ChatKinds::Shown.size();
    return isThere ? &ChatKinds::Shown[size_t(this->Index)] : nullptr;
  }
  void SetHeight(float height) { this->Rect()->SetHeight(height); }

 private:
  void OnRefresh() override {
    const M3ChatInfo* message = Message();
    if (!message) return;
    if constexpr (std::is_base_of_v<ChatBubbleView, TView>) this->ShowAuthor(*this->uiview, *message);
    OnMessage(*message);
  }
  void RefreshSize(int index) override { this->Refresh(index); }
  bool TakesTaps() const override { return true; }
};

}  // namespace social
