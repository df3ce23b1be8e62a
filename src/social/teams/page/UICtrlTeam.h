#pragma once
// The team's page of home. Until the player has come far enough it says when; then it invites. Who is in no team finds
// one here, or founds one; who is in one reads its chat. Without a connection it says so after a while.
#include "home/HomePages.h"
#include "social/teams/chat/UICtrlTeamChatTabMenu.h"
#include "social/teams/page/UICtrlCreateTeam.h"
#include "social/teams/page/UICtrlTeamSearchTeamTabMenu.h"
#include "social/teams/TeamRecords.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"
#include "ui/core/UIList.h"
#include "ui/widgets/lists/TabGroupController.h"

namespace social {

// A team that the invitation offers.
class OfferedTeam : public ui::UIItemBase {
 public:
  void Refresh(const M3UnionItem& team);
  BUTTONS(JoinBtn);

 private:
  IMAGES(Badge);
  TEXTS(Name, Members);
};

struct UIViewTeam : ui::UIViewBase {
  PARTS(engine::RectTransform, Column);
  NODES(InvitedRoot_obj, NoTeam_obj, HasTeam_obj, ConnectLost_obj);  // one of them is seen
  TEXTS(TeamInvitedDes_txt);
  NODES(Lock);
  BUTTONS(TeamInvitedJoinBtn_obj);
  PARTS(ui::UIList, OfferedTeams);
  NODES(Badges, Friends);  // in their place while no team is known
  TEXTS(JoinLabel);
  PARTS(ui::TabGroupController, Tabs);
  NODES(JoinRoot, SearchRoot, CreateRoot, ChatRoot);  // what belongs there comes with the first look
  BUTTONS(TeamInfo_chat_obj);
  IMAGES(TeamBadgeIcon_chat_img);
  TEXTS(TeamName_chat_txt, TeamMember_txt);
  BUTTONS(RetryBtn);
  NODES(Trying);  // in its place, until there is a connection
};

class UICtrlTeam : public ui::UICtrlBase<UICtrlTeam, UIViewTeam, home::TabPage> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
  void PureShow() override;
  void Close() override;
  void Tick() override;
  void OnJump2Page() override;
  void OnLeavePage() override;
  void ScreenAdapter(const home::PageRoom& room) override;
  bool TakesTaps() const override { return true; }

  void Render();
  void ReportFace() const;
  void ShowHeader();
  void ShowTab(int tab);
  void OnConnected() { Render(); }
  static bool IsLost();
  void AcceptInvitation();
  engine::Task<> OfferTeams(engine::CancelToken wanted);
  void ShowOffered();
  // Opens a window there, once.
  template <class T>
  void Attach(engine::Ref<T>& window, engine::Node* root, typename T::Data data = {});

  bool m_isHere = false;                      // the player looks at this page
  bool m_isInView = false;                    // or it comes into view; while it is made, it is only active
  bool m_isLost = false, m_isTrying = false;  // as it is shown
  engine::Ref<UICtrlTeamChatTabMenu> m_chat;
  engine::Ref<UICtrlTeamSearchTeamTabMenu> m_join, m_search;
  engine::Ref<UICtrlCreateTeam> m_create;
  std::vector<M3UnionItem> m_offered;
  engine::CancelSource m_offer;
};

struct UIViewTeamUnlock : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBack_btn);
  BUTTONS(JoinBtn_btn);
};

// Teams are open: a window invites, once.
class UICtrlTeamUnlock : public ui::UICtrlBase<UICtrlTeamUnlock, UIViewTeamUnlock> {
 public:
  static void OfferWhenDue();

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnClickClose() override;
};

}  // namespace social
