#pragma once
// The team's chat: its messages, the newest at the bottom, and below them what the player can say and ask for. Over them
// lies the banner of an event that the team takes part in.
#include <map>
#include <set>

#include "engine/ui/InputField.h"
#include "rewards/RewardData.h"
#include "social/teams/TeamEvents.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace social {

struct M3ChatInfo;

struct UIViewTeamChatTabMenu : ui::UIViewBase {
  PARTS(ui::GUIInfiniteScrollView, ScrollView);
  PARTS(engine::InputField, Message_input);
  BUTTONS(ChatBtn_btn, RequestCardBtn);
  BUTTONS(RequestLivesBtn_btn);
  NODES(RequestLivesPicture);    // while the player may ask
  TEXTS(RequestRemainTime_txt);  // until he may again
  NODES(RequestCardPicture);     // both for cards, too
  TEXTS(RequestCardTime_txt);
  BUTTONS(ChatOnlyBtn_obj);
  NODES(ChatOnlyOnIcon_obj, ChatOnlyOffIcon_obj);
  BUTTONS(MentionedBtn);     // to where somebody speaks to the player
  NODES(JackpotDetailRoot);  // of a banner
};

class UICtrlTeamChatTabMenu : public ui::UICtrlBase<UICtrlTeamChatTabMenu, UIViewTeamChatTabMenu> {
 public:
  void Enter();  // the player has come to look
  void Leave();
  void SetInView(bool isInView);  // messages that come meanwhile wait for it

 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void Tick() override;
  bool TakesTaps() const override { return true; }

  void OnTouched();
  bool IsTapping() const;
  void Refresh();
  void ChangeInPlace(const std::vector<M3ChatInfo>& messages);
  void RefreshCells();
  float HeightOf(int index);
  static std::vector<int> KindsNow();  // of the messages that are shown
  void OnSubmitted(std::string) { SendMessage(); }
  void SendMessage();
  void ShowRequestTimes();
  void ShowCardButton();
  void ToggleChatOnly();
  void ShowChatOnly();
  void ShowBanner();  // of the event that runs now
  void RefreshBanner() const;
  void OnPlaced(int index, ui::IInfiniteScrollViewItem*);
  void ExplainChatOnly();
  void ShowMention();
  void OnReward(std::string id, rewards::RewardList rewards);

  const TeamEvents::Banner* m_banner = nullptr;  // that is shown
  engine::Ref<ui::IUICtrlBase> m_bannerWindow;
  int64_t m_second = 0;
  double m_touched = -1;  // when a finger last came down on the messages
  bool m_isInView = false, m_isOld = false, m_isSeen = false;
  int64_t m_explainedAt = 0;                  // a button, by a bubble; there is no banner until that has gone
  int64_t m_livesWait = -1, m_cardWait = -1;  // seconds, as they are written
  std::string m_mention;                      // the message that speaks to the player, until he has seen it
  std::vector<std::string> m_known;           // of the messages in the list
  std::vector<int> m_kinds;                   // theirs, as they were when the list was made
  std::set<std::string> m_looked;             // those that he has seen on this visit
  struct Measured {
    std::string content;
    float width = 0, height = 0;
  };
  std::map<std::string, Measured> m_measured;  // filling a bubble takes long
};

}  // namespace social
