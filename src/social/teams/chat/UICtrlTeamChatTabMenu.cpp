#include "social/teams/chat/UICtrlTeamChatTabMenu.h"

#include <algorithm>

#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/base/Format.h"
#include "rewards/flight/RewardMoveManager.h"
#include "social/teams/chat/ChatItem.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamEvents.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamReports.h"
#include "social/teams/TeamShares.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {

using ui::On;

namespace {

constexpr int kCoinsItem = 11;

}  // namespace

void UICtrlTeamChatTabMenu::RegisterEvent() {
  AddUIClickEvent(uiview->ChatBtn_btn, [this] { SendMessage(); });
  AddUIClickEvent(uiview->RequestLivesBtn_btn, [] { TeamHelp::Instance().RequestLives(); });
  AddUIClickEvent(uiview->ChatOnlyBtn_obj, [this] { ToggleChatOnly(); });
  uiview->Message_input->Submitted.Add(On<&UICtrlTeamChatTabMenu::OnSubmitted>(this));
  AddEvent(event::OnRefreshTeamChatList, On<&UICtrlTeamChatTabMenu::Refresh>(this));
  AddEvent(event::OnSelfUnionMemberListRefresh, On<&UICtrlTeamChatTabMenu::Refresh>(this));
  AddEvent(event::OnTeamHelpPaid, On<&UICtrlTeamChatTabMenu::OnCoins>(this));
  AddEvent(event::OnTeamGiftPaid, On<&UICtrlTeamChatTabMenu::OnGift>(this));
}

void UICtrlTeamChatTabMenu::InitCtrl() {
  uiview->ScrollView->InitWithMulti(
      0, [](int kind, engine::Node* root) { return ChatKinds::All().Open(kind, root); },
      [](int index) { return ChatKinds::All().KindOf(ChatKinds::Shown[size_t(index)]); });
  uiview->ScrollView->StartFromBottom();
}

void UICtrlTeamChatTabMenu::OnShow() {
  ShowBanner();
  Refresh();
  ShowRequestTime();
}

// ---------------------------------------------------------------- the player looks

void UICtrlTeamChatTabMenu::Enter() {
  constexpr int kLikesText = 23941;
  m_isSeen = true;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  const int likes = chat.totalLikes - chat.lastViewedLikes;
  if (likes > 0 && !chat.chat_only_mode) {
    ui::UICtrlCommonToast::OpenUI(engine::FormatText(config::GameTable::GetStr(kLikesText), likes));
  }
  if (likes != 0) chat.lastViewedLikes = chat.totalLikes.Get();
  TeamChat::Instance().MarkRead();
}

void UICtrlTeamChatTabMenu::Leave() {
  if (!std::exchange(m_isSeen, false)) return;
  TeamChat::Instance().MarkRead();
  M3UnChatInfo::Instance().SortNewMessages();
}

// ---------------------------------------------------------------- the list

// Changed messages change in their place; new ones come in from below, and the list follows unless the player reads
// further up.
void UICtrlTeamChatTabMenu::Refresh() {
  auto& shown = ChatKinds::Shown;
  shown.clear();
  const auto add = [&](const std::vector<M3ChatInfo>& messages) {
    for (const M3ChatInfo& message : messages) {
      if (ChatKinds::All().KindOf(message) >= 0) shown.push_back(message);
    }
  };
  add(*M3UnChatInfo::Instance().list);
  add(TeamChat::Instance().Pending());
  std::ranges::reverse(shown);

  std::vector<std::string> now;
  for (const M3ChatInfo& message : shown) now.push_back(message.message_id);
  ui::GUIInfiniteScrollView& list = *uiview->ScrollView;
  if (now == m_known) {
    for (ui::IInfiniteScrollViewItem* cell : std::vector(list.Items())) cell->Refresh(cell->Index);
  } else {
    const bool isAtEnd = m_known.empty() || list.FirstItemIndexInView() <= 1;
    list.RecycleAll();
    list.RefreshCount(int(shown.size()));
    list.RefreshContentSize();
    if (isAtEnd) {
      list.JumpToIndex(0);
    } else {
      list.RefreshAllItem();
    }
  }
  m_known = std::move(now);
  if (m_isSeen) TeamChat::Instance().MarkRead();
}

void UICtrlTeamChatTabMenu::ToggleChatOnly() {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  chat.chat_only_mode = !chat.chat_only_mode;
  TeamReport("Chat_Only_Click", {{"state", chat.chat_only_mode ? "on" : "off"}});
  ShowBanner();
  Refresh();
}

void UICtrlTeamChatTabMenu::ShowBanner() {
  const bool isChatOnly = M3UnChatInfo::Instance().chat_only_mode;
  uiview->ChatOnlyOnIcon_obj.SetActive(isChatOnly);
  uiview->ChatOnlyOffIcon_obj.SetActive(!isChatOnly);
  const TeamEvents::Banner* banner = TeamEvents::All().OpenBanner();
  uiview->JackpotDetailRoot.SetActive(banner != nullptr);
  if (banner && uiview->JackpotDetailRoot->ChildCount() == 0) banner->Open(uiview->JackpotDetailRoot.Get());
}

// ---------------------------------------------------------------- what the player says

void UICtrlTeamChatTabMenu::SendMessage() {
  const std::string text = uiview->Message_input->text;
  if (text.empty()) return uiview->Message_input->Focus();
  TeamReport("Team_Chat_Button_Click");
  TeamChat::Instance().LeaveMessage(text);
  uiview->Message_input->text = "";
  uiview->ScrollView->JumpToIndex(0);
}

void UICtrlTeamChatTabMenu::Tick() { ShowRequestTime(); }

void UICtrlTeamChatTabMenu::ShowRequestTime() {
  const int64_t remain = std::max<int64_t>(0, TeamHelp::Instance().RequestRemainTime());
  if (remain == m_remain) return;
  m_remain = remain;
  uiview->RequestLivesPicture.SetActive(remain == 0);
  uiview->RequestRemainTime_txt.SetActive(remain > 0);
  uiview->RequestRemainTime_txt->SetString(core::TimeUtils::GetCountDownStrAs_HMS(double(remain)));
}

// ---------------------------------------------------------------- coins that have come

void UICtrlTeamChatTabMenu::OnCoins(int count) {
  if (!m_isSeen) return;
  rewards::RewardMoveManager::Instance().StartMove(
      {.ItemId = kCoinsItem, .ItemNum = count, .OriPos = uiview->ScrollView->GetNode().Position()});
}

void UICtrlTeamChatTabMenu::OnGift(int type) {
  if (TeamShares::IsSeasonPassShareType(type)) OnCoins(TeamShares::SHARE_SEASON_COIN_NUM);
}

}  // namespace social
