/*
 * Shows a button that asks somebody to be a friend, or a text that says what he is already.
 * ShowFor sets whose state it is, and Refresh works it out from FriendMgr, again whenever the
 * friend list changes or a request goes out.
 */
#include "social/friends/UIItemFriendState.h"

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "social/OwnUserId.h"

namespace social {

void UIItemFriendState::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(AddFriend_btn, [this] {
    analytics::Report("Add_Friend_Click");
    Friends().SendRequestAddFriend(m_userId, FriendMgr::AddByAchievement);
  });
  AddEvent(event::OnFriendAdd, engine::On<&UIItemFriendState::Refresh>(this));
  AddEvent(event::OnFriendListChanged, engine::On<&UIItemFriendState::Refresh>(this));
}

void UIItemFriendState::ShowFor(std::string userId) {
  // Refresh writes to the button and the text, so the parts have to be there before it runs.
  if (!Root()) FillParts(GetNode());  // before its window has been seen
  Show();
  m_userId = std::move(userId);
  Refresh();
}

void UIItemFriendState::Refresh() {
  const FriendMgr& friends = Friends();
  // An empty id counts as nobody, which hides both parts, also when an event comes before ShowFor
  // has been called.
  const bool isOther = !m_userId.empty() && m_userId != OwnUserId();
  const bool isKnown = friends.IsFriend(m_userId) || friends.HasPendingAddRequest(m_userId);
  AddFriend_btn.SetActive(isOther && !isKnown);
  State_txt.SetActive(isOther && isKnown);
  State_txt->SetString(config::GameTable::GetStr(friends.GetFriendStateDescId(m_userId)));
}

}  // namespace social
