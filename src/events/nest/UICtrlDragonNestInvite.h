#pragma once
// Where the player finds somebody who fights a boss with him: those who ask him, those who are proposed, and his team.
#include "engine/ui/InputField.h"
#include "social/PlayerRow.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/TabGroupController.h"

namespace events {

struct DragonNestCandidate {
  enum Kind { Proposed, Player, Robot };  // the latter two have asked
  Kind kind{};
  social::SocialPlayer who;
};

class UICtrlDragonNestInvite;
struct DragonNestInvitePage {
  UICtrlDragonNestInvite* page = nullptr;
};
struct UIViewDragonNestInviteItem : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  BUTTONS(InviteBtn, AgreeFriend_btn, RefuseFriend_btn);
  NODES(InvitedBtn);  // in its place: he was asked
};
class UIDragonNestInviteItem
    : public ui::UICtrlBase<UIDragonNestInviteItem, UIViewDragonNestInviteItem,
                            ui::Shows<DragonNestInvitePage, ui::GUIInfiniteScrollViewItemBase<>>> {
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return !m_isInOperation; }
  void Invite();
  void Agree();
  void Refuse();
  void Leave();  // shrinks, and the others close up
  DragonNestCandidate m_shown;
  bool m_isInOperation = false;
};

struct UIViewDragonNestInvite : ui::UIViewBase {
  CLOSE_BUTTONS(Close_Button, Bg_Button);
  PARTS(ui::TabGroupController, TabGroup);
  PARTS(engine::InputField, SearchView);
  PARTS(ui::GUIInfiniteScrollView, InvitationList);
  TEXTS(EmptyText);
  BUTTONS(UnionInviteBtn);
  NODES(GrayInviteObj);  // the team was asked
};
struct DragonNestPlace {
  int slotIndex = 0;  // 1 to 3
};
class UICtrlDragonNestInvite
    : public ui::UICtrlBase<UICtrlDragonNestInvite, UIViewDragonNestInvite, ui::Shows<DragonNestPlace>> {
 public:
  int SlotIndex() const { return m_data.slotIndex; }
  const DragonNestCandidate& At(int index) const { return m_candidates.at(size_t(index)); }
  ui::GUIInfiniteScrollView& List() const { return *uiview->InvitationList; }
  void ShowCandidates();  // once nobody leaves any more
  void OnLeaves() { ++m_leaving; }
  void OnHasLeft() { --m_leaving, ShowCandidates(); }

 private:
  enum Tab { Invitations, Proposals };
  bool IsOnProposals() const { return uiview->TabGroup->CurrentTabIndex() == Proposals; }
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnEnd() override;
  void OnActivityClosed(int activityId);
  void OnTabChanged(int) { uiview->SearchView->text = "", ShowFromTop(); }
  void OnSearched(std::string) { ShowFromTop(); }
  void ShowFromTop() { List().FinishAnimation(), ShowCandidates(), List().JumpToIndex(0); }
  void AskTeam();
  std::vector<DragonNestCandidate> Candidates() const;
  std::vector<DragonNestCandidate> m_candidates;  // whose names have what is searched
  int m_leaving = 0;                              // rows that shrink
};

}  // namespace events
