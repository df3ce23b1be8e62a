/*
 * Runs the page of the team's chat: the list, the line to write in, the buttons for requests and
 * the banner. Refresh builds ChatKinds::Shown from the stored and the pending messages, the newest
 * first; m_kinds and m_known hold the kinds and ids for the same indexes and have to follow it.
 * Between Enter and Leave the player is looking, and messages are reported as seen and marked
 * read. What can't be shown at once, as the page is out of view or somebody is tapping, is noted
 * in m_isOld, and SetInView or Tick makes up for it.
 */
#include "social/teams/chat/UICtrlTeamChatTabMenu.h"

#include <algorithm>

#include "analytics/Report.h"
#include "cards/CollectCardsMgr.h"
#include "cards/ui/TeamCards.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/ui/ScrollRect.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "social/teams/chat/ChatItem.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamMembers.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/widgets/ButtonColor.h"

namespace social {

using ui::On;

namespace {

int IndexOf(const std::string& messageId) {
  const auto at = std::ranges::find(ChatKinds::Shown, messageId, &M3ChatInfo::message_id);
  return at == ChatKinds::Shown.end() ? -1 : int(at - ChatKinds::Shown.begin());
}

}  // namespace

void UICtrlTeamChatTabMenu::RegisterEvent() {
  AddUIClickEvent(uiview->ChatBtn_btn, [this] { SendMessage(); });
  AddUIClickEvent(uiview->RequestLivesBtn_btn, [] { TeamHelp::Instance().RequestLives(); });
  AddUIClickEvent(uiview->RequestCardBtn, &cards::AskTeamForCard);
  AddUIClickEvent(uiview->ChatOnlyBtn_obj, [this] { ToggleChatOnly(); });
  AddUIClickEvent(uiview->MentionedBtn, [this] {
    // The message may have left the list since the button came up; then the tap does nothing.
    if (const int index = IndexOf(m_mention); index >= 0) uiview->ScrollView->JumpToIndex(index);
  });
  uiview->ScrollView->GetNode().Get<engine::ScrollRect>()->Touched.Add(
      On<&UICtrlTeamChatTabMenu::OnTouched>(this));
  uiview->Message_input->Submitted.Add(On<&UICtrlTeamChatTabMenu::OnSubmitted>(this));
  AddEvent(event::OnRefreshTeamChatList, On<&UICtrlTeamChatTabMenu::Refresh>(this));
  AddEvent(event::OnSelfUnionMemberListRefresh, On<&UICtrlTeamChatTabMenu::Refresh>(this));
  AddEvent(event::OnTeamReward, On<&UICtrlTeamChatTabMenu::OnReward>(this));
}

void UICtrlTeamChatTabMenu::InitCtrl() {
  // Starts with no items: m_kinds is read by index without a check, so Refresh fills it before it
  // tells the list how many there are.
  uiview->ScrollView->InitWithMulti(
      0, [](int kind, engine::Node* root) { return ChatKinds::All().Open(kind, root); },
      [this](int index) { return m_kinds[size_t(index)]; });
  uiview->ScrollView->getItemSize = [this](int index) { return HeightOf(index); };
  uiview->ScrollView->StartFromBottom();
  uiview->ScrollView->onRefreshItem.Add(On<&UICtrlTeamChatTabMenu::OnPlaced>(this));
}

void UICtrlTeamChatTabMenu::OnShow() {
  ShowCardButton();
  ShowChatOnly();
  ShowBanner();
  Refresh();
  ShowRequestTimes();
}

// The line to write in makes room for it.
void UICtrlTeamChatTabMenu::ShowCardButton() {
  constexpr float kLeftEdge = -515, kFull = 650, kWithButton = 506;
  const bool hasAlbum = cards::CollectCardsMgr::Instance().GetActivitySwitch();
  const float width = hasAlbum ? kWithButton : kFull;
  engine::RectTransform& line = *engine::RectTransform::Of(uiview->Message_input->GetNode());
  uiview->RequestCardBtn.SetActive(hasAlbum);
  line.SetWidth(width);
  // The place is that of the middle, so the left edge stays at -515: -515 + 325 = -190 at full
  // width, -515 + 253 = -262 beside the button.
  line.SetAnchoredPosition({kLeftEdge + width / 2, line.GetAnchoredPosition().y});
}

// ---------------------------------------------------------------- the player looks

void UICtrlTeamChatTabMenu::Enter() {
  constexpr int kLikesText = 23941;
  // A second Enter without a Leave does nothing. The flag is set first because RefreshBanner,
  // Refresh and OnPlaced, called below, test it.
  if (std::exchange(m_isSeen, true)) return;
  RefreshBanner();
  M3UnChatInfo::Instance().SortNewMessages();
  Refresh();
  uiview->ScrollView->JumpToIndex(0);  // to what is new
  // Cells that were placed before the player came were passed over by OnPlaced, so they get their
  // turn now; m_looked keeps one that has just been reported from counting twice.
  for (ui::IInfiniteScrollViewItem* cell : uiview->ScrollView->Items()) OnPlaced(cell->Index, cell);
  ShowCardButton();
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  // With 12 in total and 9 seen, the toast says 3. In chat-only mode, or if the total has fallen,
  // nothing is said, but the total is stored all the same and counting goes on from there.
  const int likes = chat.totalLikes - chat.lastViewedLikes;
  if (likes > 0 && !chat.chat_only_mode) {
    ui::UICtrlCommonToast::OpenUI(engine::FormatText(config::GameTable::GetStr(kLikesText), likes));
  }
  if (likes != 0) chat.lastViewedLikes = chat.totalLikes.Get();
  TeamChat::Instance().MarkRead();
  ExplainChatOnly();
}

// To who has just come, and once more when there is much to leave out: at most twice, and once a run.
void UICtrlTeamChatTabMenu::ExplainChatOnly() {
  constexpr int kText = 24386, kMostTimes = 2, kManyMilestones = 10;
  static bool s_isExplained = false;
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  const auto milestones = std::ranges::count_if(*chat.list, &M3ChatInfo::IsMilestone);
  // Until the flag is set it is due with any list, afterwards from 10 milestones on. In chat-only
  // mode the function returns before flag or count are used up.
  const bool isDue = !chat.chat_only_guide_join_shown || milestones >= kManyMilestones;
  if (s_isExplained || !isDue || chat.chat_only_mode || chat.chat_only_guide_shown_count >= kMostTimes)
    return;
  s_isExplained = true;
  chat.chat_only_guide_join_shown = true;
  ++chat.chat_only_guide_shown_count;
  ui::UICtrlCommonTips::ShowDescriptionTips(kText,
                                            engine::RectTransform::Of(uiview->ChatOnlyBtn_obj->GetNode()));
  // As long as this isn't 0, ShowBanner keeps the root hidden; Tick clears it once the tips are
  // closed.
  m_explainedAt = TeamNow();
  uiview->JackpotDetailRoot.SetActive(false);  // the bubble would hide most of it
}

void UICtrlTeamChatTabMenu::Leave() {
  if (!std::exchange(m_isSeen, false)) return;
  // The next visit reports its messages anew.
  m_looked.clear();
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  if (!chat.chat_only_mode) chat.lastViewedLikes = chat.totalLikes.Get();  // he has seen them arrive
  TeamChat::Instance().MarkRead();
}

// What he has just said comes once more, from the server.
void UICtrlTeamChatTabMenu::OnPlaced(int index, ui::IInfiniteScrollViewItem*) {
  if (!m_isSeen || index < 0 || size_t(index) >= ChatKinds::Shown.size()) return;
  const M3ChatInfo& message = ChatKinds::Shown[size_t(index)];
  const bool isPending =
      std::ranges::count(TeamChat::Instance().Pending(), message.message_id, &M3ChatInfo::message_id) > 0;
  // insert says false for an id that is there already, so scrolling back and forth reports a
  // message once a visit. A pending one isn't remembered, so it can still be reported when it is
  // no longer pending.
  if (!isPending && m_looked.insert(message.message_id).second) ChatKinds::All().OnSeen(message);
}

// ---------------------------------------------------------------- the list

void UICtrlTeamChatTabMenu::SetInView(bool isInView) {
  m_isInView = isInView;
  if (isInView && m_isOld) Refresh();
}

float UICtrlTeamChatTabMenu::HeightOf(int index) {
  const M3ChatInfo& message = ChatKinds::Shown[size_t(index)];
  const float width = uiview->ScrollView->ViewPortRect().Size().x;
  // Kept by id, as new messages shift the indexes. Only another width or content leads to a new
  // measurement, so the height of a cell may depend on nothing else in its message.
  Measured& known = m_measured[message.message_id];
  if (known.width != width || known.content != message.content)
    known = {message.content, width, uiview->ScrollView->MeasureItem(index)};
  return known.height;
}

void UICtrlTeamChatTabMenu::OnTouched() { m_touched = engine::Time::Real(); }
bool UICtrlTeamChatTabMenu::IsTapping() const {
  constexpr double kMoment = 1;  // seconds
  // A touch at 20.0 counts until 21.0, and another one in between starts the second afresh.
  return engine::Time::Real() < m_touched + kMoment;
}

// Changed messages change in their place; new ones come in from below, and the list follows. Who reads further up goes
// on seeing what he reads. While somebody taps "Help" here and there, nothing moves away under his finger: messages that
// come or go wait for his last tap.
void UICtrlTeamChatTabMenu::Refresh() {
  // Out of view nothing is built; the flag lets SetInView do it when the page comes back.
  m_isOld = !m_isInView;
  if (m_isOld) return;
  std::vector<M3ChatInfo> shown;
  const auto add = [&](const std::vector<M3ChatInfo>& messages) {
    for (const M3ChatInfo& message : messages) {
      if (ChatKinds::All().IsShown(message)) shown.push_back(message);
    }
  };
  const M3UnChatInfo& chat = M3UnChatInfo::Instance();
  for (const M3ChatInfo& message : *chat.list) {
    // The stored list runs from old to new, so the newest mention is the one that stays. This
    // comes before MarkRead below, while what has just arrived still counts as unread.
    if (message.time > chat.last_read_message_time && message.IsToPlayer()) m_mention = message.message_id;
  }
  add(*chat.list);
  // Added last, so that after the reversal they stand from index 0 on, as the newest.
  add(TeamChat::Instance().Pending());
  std::ranges::reverse(shown);

  std::vector<std::string> now;
  for (const M3ChatInfo& message : shown) now.push_back(message.message_id);
  // The ids decide: as long as they are the same, taps hold nothing back and changed messages go
  // on to their cells below.
  m_isOld = now != m_known && IsTapping();
  if (m_isOld) return ChangeInPlace(shown);
  ChatKinds::Shown = std::move(shown);
  // KindsNow reads Shown, so that has to be replaced first; and m_kinds must be new before the
  // list opens cells by it.
  const std::vector<int> before = std::exchange(m_kinds, KindsNow());
  ui::GUIInfiniteScrollView& list = *uiview->ScrollView;
  if (now == m_known && m_kinds == before) {
    RefreshCells();
  } else {
    const int first = list.FirstItemIndexInView();
    const ui::IInfiniteScrollViewItem* cell = list.GetItemByDataIndex(first);
    // At the newest message, or one above it, the list follows to index 0. A first of -1 becomes
    // huge as size_t and counts as the end too, so m_known isn't read outside its range.
    const bool isAtEnd = size_t(first) >= m_known.size() || first <= 1 || !cell;
    const float place = isAtEnd ? 0 : cell->Rect()->GetAnchoredPosition().y;
    list.ShowAnew(int(now.size()));
    if (isAtEnd) {
      // What follows uses m_known while it still has the old ids: it names the message that was
      // first in view, and IndexOf finds its new index in Shown.
      list.JumpToIndex(0);
    } else if (const int index = IndexOf(m_known[size_t(first)]); index >= 0) {
      // A message that stood at -400 and now belongs at -520 has moved by -120; the content goes
      // to CurPos() + 120, and he sees it where it was.
      const float moved = list.Index2Pos(index) - place;
      list.ContentRect().SetAnchoredPosition({0, list.CurPos() - moved});
    }
  }
  m_known = std::move(now);
  if (m_isSeen) TeamChat::Instance().MarkRead();
}

void UICtrlTeamChatTabMenu::ChangeInPlace(const std::vector<M3ChatInfo>& messages) {
  for (const M3ChatInfo& message : messages) {
    const int index = IndexOf(message.message_id);
    // New messages have no index yet and are skipped, and those that are gone stay for now. If the
    // kind has changed, the old state stays too, as the cell was opened for the other kind.
    // m_known isn't touched, so the Refresh after the last tap still finds the difference.
    if (index >= 0 && m_kinds[size_t(index)] == ChatKinds::All().KindOf(message))
      ChatKinds::Shown[size_t(index)] = message;
  }
  RefreshCells();
}

void UICtrlTeamChatTabMenu::RefreshCells() {
  // Goes through a copy, so the loop holds even if refreshing a cell changes the list's items.
  for (ui::IInfiniteScrollViewItem* cell : std::vector(uiview->ScrollView->Items()))
    cell->Refresh(cell->Index);
}

std::vector<int> UICtrlTeamChatTabMenu::KindsNow() {
  std::vector<int> kinds;
  for (const M3ChatInfo& message : ChatKinds::Shown) kinds.push_back(ChatKinds::All().KindOf(message));
  return kinds;
}

void UICtrlTeamChatTabMenu::ToggleChatOnly() {
  M3UnChatInfo& chat = M3UnChatInfo::Instance();
  chat.chat_only_mode = !chat.chat_only_mode;
  analytics::Report("Chat_Only_Click", {{"state", chat.chat_only_mode ? "on" : "off"}});
  ShowChatOnly();
  Refresh();
}

void UICtrlTeamChatTabMenu::ShowChatOnly() {
  const bool isChatOnly = M3UnChatInfo::Instance().chat_only_mode;
  uiview->ChatOnlyOnIcon_obj.SetActive(isChatOnly);
  uiview->ChatOnlyOffIcon_obj.SetActive(!isChatOnly);
}

void UICtrlTeamChatTabMenu::ShowBanner() {
  const TeamEvents::Banner* banner = TeamEvents::All().OpenBanner();
  // The same banner keeps its window; another one, or none, closes it before the root is used
  // again.
  if (std::exchange(m_banner, banner) == banner) return;
  if (m_bannerWindow) m_bannerWindow->Destroy();
  // While chat-only is being explained the window opens under a hidden root, which Tick uncovers
  // later.
  uiview->JackpotDetailRoot.SetActive(banner && !m_explainedAt);
  m_bannerWindow = banner ? banner->Open(uiview->JackpotDetailRoot.Get()) : nullptr;
}

void UICtrlTeamChatTabMenu::RefreshBanner() const {
  if (!m_isSeen || !m_banner) return;
  if (m_banner->OnSeen) m_banner->OnSeen();
  if (m_banner->AskForScores) m_banner->AskForScores();
}

// ---------------------------------------------------------------- what the player says

void UICtrlTeamChatTabMenu::SendMessage() {
  const std::string text = uiview->Message_input->text;
  if (text.empty()) return uiview->Message_input->Focus();
  analytics::Report("Team_Chat_Button_Click");
  if (!TeamChat::Instance().LeaveMessage(text)) return;  // it stays, to be sent later
  uiview->Message_input->text = "";
  uiview->ScrollView->JumpToIndex(0);
}

void UICtrlTeamChatTabMenu::Tick() {
  constexpr int kSecondsBetweenScores = 10;
  const auto now = TeamNow();
  // Explained at 100, this holds from 102 on: sooner, tips that aren't open yet could pass for
  // closed ones.
  if (m_explainedAt && now > m_explainedAt + 1 && !ui::UICtrlCommonTips::UICtrl()) {
    m_explainedAt = 0;
    uiview->JackpotDetailRoot.SetActive(bool(m_bannerWindow));
  }
  if (now != std::exchange(m_second, now)) {
    ShowBanner();
    if (m_isInView && KindsNow() != m_kinds) Refresh();  // an event has ended, and its messages with it
    // Goes by the clock and not by when the player came: at 1230, 1240 and so on. If no Tick falls
    // into such a second, that round is left out.
    if (m_second % kSecondsBetweenScores == 0) RefreshBanner();
  }
  if (m_isInView && m_isOld && !IsTapping()) Refresh();  // new messages have waited
  ShowRequestTimes();
  ShowMention();
}

// While it is out of sight.
void UICtrlTeamChatTabMenu::ShowMention() {
  if (m_mention.empty()) return uiview->MentionedBtn.SetActive(false);
  const int index = IndexOf(m_mention);
  // Forgotten once it has been in view or has left the list, so scrolling away doesn't bring the
  // button back.
  if (index < 0 || uiview->ScrollView->IsItemInViewport(index)) m_mention.clear();
  uiview->MentionedBtn.SetActive(!m_mention.empty());
}

// Until he may ask again the button rests, and how long that is stands in the picture's place.
static bool ShowWait(int64_t remain, int64_t& shown, ui::GUIButton& button, std::string_view color,
                     const ui::Part<engine::Node>& picture, const ui::Part<ui::SimpleTextMeshPro>& time) {
  remain = std::max<int64_t>(0, remain);
  // The caller keeps the last value in shown: from 5 to 4 gives true, and he writes the new time;
  // 4 again gives false, and nothing is touched. Below 0 counts as 0.
  if (std::exchange(shown, remain) == remain) return false;
  ui::SetButtonColor(button, remain > 0 ? "gray" : color);
  picture.SetActive(remain == 0);
  time.SetActive(remain > 0);
  return true;
}

void UICtrlTeamChatTabMenu::ShowRequestTimes() {
  // ShowWait has put the new wait into m_livesWait by the time the text is made from it.
  if (ShowWait(TeamHelp::Instance().RequestRemainTime(), m_livesWait, *uiview->RequestLivesBtn_btn, "green",
               uiview->RequestLivesPicture, uiview->RequestRemainTime_txt))
    uiview->RequestRemainTime_txt->SetString(core::TimeUtils::GetCountDownStrAs_HMS(double(m_livesWait)));
  if (ShowWait(cards::CollectCardsData::Instance().GetRequestCardCoolDown(), m_cardWait,
               *uiview->RequestCardBtn, "orange", uiview->RequestCardPicture, uiview->RequestCardTime_txt))
    uiview->RequestCardTime_txt->SetString(core::TimeUtils::GetShortCountDownStr(double(m_cardWait)));
}

// ---------------------------------------------------------------- what helping and gifts have brought

// It pops up where it came from: the counters are on another page.
void UICtrlTeamChatTabMenu::OnReward(std::string id, rewards::RewardList rewards) {
  constexpr float kRight = 3;
  // The id may be that of a request or of a gift, so both fields are compared.
  const auto isFrom = [&id](const M3ChatInfo& message) {
    return message.request_id == id || message.share_id == id;
  };
  const auto from = std::ranges::find_if(ChatKinds::Shown, isFrom);
  if (!m_isSeen || from == ChatKinds::Shown.end()) return;
  const auto* cell = uiview->ScrollView->GetItemByDataIndex(int(from - ChatKinds::Shown.begin()));
  // A message that is scrolled far away has no cell, and so no place for the rewards to start
  // from: nothing flies then.
  if (!cell) return;
  const engine::Vec3 at = cell->Rect()->GetNode().Position() + engine::Vec3{kRight, 0, 0};
  rewards::SimpleRewardGroup group;
  for (const rewards::RewardData& reward : rewards) group.items.push_back({reward, at});
  rewards::SimpleRewardManager::Instance().PlayRewardEff(std::move(group));
}

}  // namespace social
