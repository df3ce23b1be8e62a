/*
 * Fills and runs the list in which the player finds a partner for one boss slot. The page gathers
 * candidates from M3DragonMgr and the robots, filters them by the search text and keeps the rest
 * in m_candidates, from which each row reads its entry by index. A row sends its answer itself
 * and, if it then shrinks away, reports this through OnLeaves and OnHasLeft; until then the page
 * doesn't rebuild the list. Opening and closing the page both ask for players, and the event for
 * changed players leads back to ShowCandidates.
 */
#include "events/nest/UICtrlDragonNestInvite.h"

#include "activities/LeavesWithItsEvent.h"
#include "activities/race/RacerFace.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"
#include "events/nest/M3DragonMgr.h"
#include "events/nest/UICtrlDragonNestMain.h"
#include "home/HomePages.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using core::EventDispatcher;
using enum DragonNestCandidate::Kind;

namespace {

M3DragonMgr& Server() { return M3DragonMgr::Instance(); }

}  // namespace

// ---------------------------------------------------------------- somebody

void UIDragonNestInviteItem::RegisterEvent() {
  AddUIClickEvent(uiview->InviteBtn, [this] { Invite(); });
  AddUIClickEvent(uiview->AgreeFriend_btn, [this] { Agree(); });
  AddUIClickEvent(uiview->RefuseFriend_btn, [this] { Refuse(); });
}

// Rows are used again for other candidates, so whatever the last one left behind is reset: the
// flag that blocks taps, the scale and the buttons. The candidate is copied, so the row keeps its
// own even when the page's list changes.
void UIDragonNestInviteItem::OnRefresh() {
  constexpr int kLevelText = 911000;
  m_isInOperation = false;
  m_shown = m_data.page->At(Index);
  engine::KillTweens(&View()->GetNode());  // it may still shrink, of the one who was there before
  View()->GetNode().SetLocalScale(1);
  uiview->Row->Show(m_shown.who, 0);
  uiview->Row->Says_txt->SetStringFormat(kLevelText, m_shown.who.main_level);
  // Only a proposed player can be invited, and once he was asked InvitedBtn takes the button's
  // place. Those of kind Player or Robot have asked themselves and get the agree and refuse
  // buttons instead.
  const bool isProposed = m_shown.kind == Proposed;
  const bool isInvited = isProposed && Server().IsUserAlreadySendInvite(m_shown.who.user_id);
  uiview->InviteBtn.SetActive(isProposed && !isInvited);
  uiview->InvitedBtn.SetActive(isInvited);
  uiview->AgreeFriend_btn.SetActive(!isProposed);
  uiview->RefuseFriend_btn.SetActive(!isProposed);
}

// He moves to the end of the list.
void UIDragonNestInviteItem::Invite() {
  if (!Server().InviteUserRequest(m_shown.who.user_id)) return;
  Nest().LogInviteSend("friend", m_data.page->SlotIndex());
  Leave();
}

// A robot is settled by AcceptRobot, a real player by a reply to the server. If the call gives
// false, nothing changes and the row can still be tapped. On success the whole page closes, so
// this row isn't shrunk as after Invite or Refuse.
void UIDragonNestInviteItem::Agree() {
  const bool isRobot = m_shown.kind == Robot;
  const std::string& id = m_shown.who.user_id;
  if (!(isRobot ? Server().AcceptRobot(id) : Server().ReplyInviteRequset(id, true))) return;
  Nest().LogInviteAccept(isRobot ? "robot" : "friend");
  m_isInOperation = true;
  m_data.page->OnClickClose();
}

void UIDragonNestInviteItem::Refuse() {
  const std::string& id = m_shown.who.user_id;
  if (m_shown.kind == Robot ? Nest().Robots().RejectInvitation(id) : Server().ReplyInviteRequset(id, false)) {
    Leave();
  }
}

// OnLeaves has to come before the animation and OnHasLeft after it, since they count m_leaving up
// and down. The callback holds a Ref and tests it, for the page may be gone half a second later.
void UIDragonNestInviteItem::Leave() {
  constexpr float kSmall = 0.01f, kSeconds = 0.5f;
  m_isInOperation = true;
  m_data.page->OnLeaves();
  engine::TweenScale(&View()->GetNode(), kSmall, kSeconds);
  m_data.page->List().DoRemoveItemAnimation(*this, kSeconds, nullptr, [page = engine::Ref(m_data.page)] {
    if (page) page->OnHasLeft();
  });
}

// ---------------------------------------------------------------- all of them

void UICtrlDragonNestInvite::RegisterEvent() {
  uiview->TabGroup->OnTabChanged.Add(engine::On<&UICtrlDragonNestInvite::OnTabChanged>(this));
  uiview->SearchView->Changed.Add(engine::On<&UICtrlDragonNestInvite::OnSearched>(this));
  AddUIClickEvent(uiview->UnionInviteBtn, [this] { AskTeam(); });
  AddEvent(event::OnDragonNestPlayersChanged, engine::On<&UICtrlDragonNestInvite::ShowCandidates>(this));
  AddEvent(activities::event::OnActivityClosed, engine::On<&UICtrlDragonNestInvite::OnActivityClosed>(this));
}

void UICtrlDragonNestInvite::InitCtrl() {
  List().Init(0, [this](engine::Node* root) -> ui::GUIInfiniteScrollView::Cell* {
    return UIDragonNestInviteItem::OpenChildUI(root, {this});
  });
}

void UICtrlDragonNestInvite::OnShow() {
  uiview->GrayInviteObj.SetActive(DragonNestData::Instance().IsSendUnionInvite);
  uiview->TabGroup->InitializeTabs();
  ShowFromTop();
  Server().AskForPlayers();
}

// The event is sent for other activities too, so the id decides whether this page is meant.
void UICtrlDragonNestInvite::OnActivityClosed(int activityId) {
  if (activityId == Nest().Def.ActivityID) activities::LeavesWithItsEvent (*this)();
}

void UICtrlDragonNestInvite::OnEnd() { Server().AskForPlayers(); }

std::vector<DragonNestCandidate> UICtrlDragonNestInvite::Candidates() const {
  std::vector<DragonNestCandidate> all;
  if (IsOnProposals()) {
    for (const auto& player : Server().GetUserRecommendList()) all.push_back({Proposed, player});
    return all;
  }
  // Real players come first, then robots. A robot's id and level are filled in by hand, because
  // Agree and Refuse pass on user_id and the row prints main_level.
  for (const auto& player : Server().GetInviteList()) all.push_back({Player, player});
  for (const auto& robot : Nest().Robots().GetDisplayRobotList()) {
    all.push_back({Robot, RacerFace::Of(*robot->basicInfo).Looks()});
    all.back().who.user_id = robot->basicInfo->userId;
    all.back().who.main_level = robot->basicInfo->level;
  }
  return all;
}

void UICtrlDragonNestInvite::ShowCandidates() {
  constexpr int kNobodyAsksText = 919710, kNobodyProposedText = 919711, kNotFoundText = 919712;
  // A rebuild now would disturb a row that still shrinks. With two rows leaving, the first
  // OnHasLeft brings the count to 1 and this returns; the second brings it to 0 and the list is
  // built.
  if (m_leaving > 0) return;
  const std::string wanted = core::Utils::Lower(std::string(uiview->SearchView->text));
  m_candidates = Candidates();
  // Noted before the filter, so that an empty list can be explained: either nobody was there, or
  // nobody matched. The match ignores case and may lie anywhere in the name, so "ann" keeps
  // "Joanna".
  const bool isAnybodyThere = !m_candidates.empty();
  std::erase_if(m_candidates, [&wanted](const DragonNestCandidate& each) {
    return core::Utils::Lower(each.who.user_name).find(wanted) == std::string::npos;
  });
  uiview->EmptyText.SetActive(m_candidates.empty());
  const int reason = isAnybodyThere ? kNotFoundText : IsOnProposals() ? kNobodyProposedText : kNobodyAsksText;
  uiview->EmptyText->SetString(reason);
  List().ShowAnew(int(m_candidates.size()));
}

// The team is asked in its chat, once; who has none looks for one first.
void UICtrlDragonNestInvite::AskTeam() {
  constexpr int kAskedText = 23077;
  if (DragonNestData::Instance().IsSendUnionInvite)
    return void(ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kAskedText)));
  Nest().LogInviteSend("guild", m_data.slotIndex);
  // If the request can't be sent, the page stays open. Otherwise the callback closes the island
  // window, if it is there, before the home screen turns to the team tab.
  if (!Server().SendRequestActivityToChat()) return;
  Answer([] {
    if (auto* page = UICtrlDragonNestMain::UICtrl()) page->Destroy();  // its music ends, too
    EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
  });
}

}  // namespace events
