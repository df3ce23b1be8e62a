#pragma once
// The kinds of messages that every team has: what members write, who comes and goes, requests for lives, gifts, and
// what somebody has achieved.
#include "social/teams/chat/ChatItem.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace social {

// --- a text; one that didn't go out is sent again with a tap ---
struct UIViewTeamChatDialog : ChatBubbleView {
  TEXTS(DialogContent_txt);
  BUTTONS(AgainBtn);
};
class UICtrlTeamChatDialog : public ChatItem<UICtrlTeamChatDialog, UIViewTeamChatDialog> {
 public:
  static bool Shows(const M3ChatInfo& message);

 private:
  void RegisterEvent() override;
  void OnMessage(const M3ChatInfo& message) override;
};

// --- "Ann joined the team" ---
struct UIViewTeamChatSystemDialog : ui::UIViewBase {
  TEXTS(Title_txt);
};
class UICtrlTeamChatSystemDialog : public ChatItem<UICtrlTeamChatSystemDialog, UIViewTeamChatSystemDialog> {
 public:
  static bool Shows(const M3ChatInfo& message);

 private:
  void OnMessage(const M3ChatInfo& message) override;
};

// --- a request for lives ---
struct UIViewTeamDialogRequireLives : ChatBubbleView {
  PARTS(ui::ProgressBar, ProgressFill_bar);
  TEXTS(ProgressCount_txt);
  BUTTONS(HelpBtn_btn);
  NODES(GrayBtn_obj);  // the player has helped, or all lives are there
};
class UICtrlTeamDialogRequireLives
    : public ChatItem<UICtrlTeamDialogRequireLives, UIViewTeamDialogRequireLives> {
 public:
  static bool Shows(const M3ChatInfo& message) { return message.Asks(HelpRequest::Lives); }

 private:
  void RegisterEvent() override;
  void OnMessage(const M3ChatInfo& message) override;
};

// --- a gift for all ---
struct UIViewTeamDialogShare : ChatBubbleView {
  TEXTS(GiftTitle_txt, Coin_txt_simple);
  BUTTONS(ClaimBtn_btn);
  NODES(GrayBtn_obj);
};
class UICtrlTeamDialogShare : public ChatItem<UICtrlTeamDialogShare, UIViewTeamDialogShare> {
 public:
  static bool Shows(const M3ChatInfo& message);

 private:
  void RegisterEvent() override;
  void OnMessage(const M3ChatInfo& message) override;
};

// --- something to be proud of, which others may like ---
struct UIViewTeamDialogMilestone : ChatBubbleView {
  IMAGES(Picture);
  TEXTS(MessageText_txt, LikesCount_txt);
  BUTTONS(LikeBtn_btn);
  NODES(AlreadyLikedObj);
};
class UICtrlTeamDialogMilestone : public ChatItem<UICtrlTeamDialogMilestone, UIViewTeamDialogMilestone> {
 public:
  static bool Shows(const M3ChatInfo& message);
  static void OnSeen(const M3ChatInfo& message);

 private:
  void RegisterEvent() override;
  void OnMessage(const M3ChatInfo& message) override;
};

}  // namespace social
