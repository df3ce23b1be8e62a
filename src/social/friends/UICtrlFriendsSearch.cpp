/*
 * Builds one flat list of entries from whoever was found by id, those who ask and those who are
 * proposed, with the player's own id at the end, and shows it in a scroll view. The cells hold a
 * pointer to the page's m_entries and look up their entry by index, so nothing is copied into
 * them. A tap on a row goes to FriendMgr, whose events bring the page back to ShowEntries, which
 * builds the list again. Search and Leave change m_found and then rebuild the list themselves.
 */
#include "social/friends/UICtrlFriendsSearch.h"

#include <algorithm>

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "engine/motion/Tween.h"
#include "engine/window/Window.h"
#include "social/OwnUserId.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {

using config::GameTable::GetStr;
using enum FriendEntryKind;

// ---------------------------------------------------------------- lines between the rows

void UICtrlFriendsLine::OnRefresh() {
  if (const FriendEntry* entry = Entry()) uiview->Says_txt->SetString(GetStr(entry->text));
}

void UICtrlFriendsOwnId::RegisterEvent() {
  constexpr int kCopied = 21840;
  AddUIClickEvent(uiview->CopyBtn, [] {
    engine::Window::SetClipboard(OwnUserId());
    ui::UICtrlCommonToast::OpenUI(GetStr(kCopied));
    analytics::Report("Friends_ID_Copy", {});
  });
}

void UICtrlFriendsOwnId::OnRefresh() {
  constexpr int kYourId = 21839;
  uiview->UserID->SetStringFormat(kYourId, OwnUserId());
}

// ---------------------------------------------------------------- a row

void UICtrlLeaderBoardFriend::RegisterEvent() {
  AddUIClickEvent(uiview->AgreeFriend_btn, [this] { OnYes(); });
  AddUIClickEvent(uiview->AddFriend_btn, [this] { OnYes(); });
  AddUIClickEvent(uiview->RefuseFriend_btn, [this] { OnNo(); });
}

void UICtrlLeaderBoardFriend::OnRefresh() {
  const FriendEntry* entry = Entry();
  if (!entry) return;
  // A cell is used again for other players, so the lock and the shrunken scale that the last one
  // left are undone here.
  m_isInOperation = false;
  engine::KillTweens(&View()->GetNode());  // it may still shrink, of the one who was there before
  View()->GetNode().SetLocalScale(1);
  uiview->Row->Show(entry->who, 0);
  uiview->Row->Says(entry->kind == Proposed ? FriendMgr::GetFriendRelationDesc(entry->who)
                                            : entry->who.clan_name);
  uiview->Row->Number_txt->SetString(std::to_string(entry->who.main_level));
  // Only a found player can be known already and get the grey text in place of a button. Request
  // shows agree and refuse, Proposed shows add and refuse, and Found shows add alone, unless he is
  // known or is the player himself.
  const bool isKnown = entry->kind == Found && (Friends().IsFriend(entry->who.user_id) ||
                                                Friends().HasPendingAddRequest(entry->who.user_id));
  uiview->AgreeFriend_btn.SetActive(entry->kind == Request);
  const bool isOwn = entry->who.user_id == OwnUserId();
  uiview->AddFriend_btn.SetActive(entry->kind != Request && !isKnown && !isOwn);
  uiview->RefuseFriend_btn.SetActive(entry->kind != Found);
  uiview->GrayBtnTxt_txt.SetActive(isKnown);
  uiview->GrayBtnTxt_txt->SetString(GetStr(Friends().GetFriendStateDescId(entry->who.user_id)));
}

void UICtrlLeaderBoardFriend::OnYes() {
  const FriendEntry* entry = Entry();
  if (!entry || m_isInOperation) return;
  // Id and kind are copied before the call, because entry points into m_entries, and ShowEntries
  // replaces those when a friend event comes.
  const std::string id = entry->who.user_id;
  const bool isFound = entry->kind == Found;
  m_isInOperation =
      entry->kind == Request
          ? Friends().SendRequestReplyAddFriend(id, true)
          : Friends().SendRequestAddFriend(id, isFound ? FriendMgr::AddBySearch : FriendMgr::AddBySuggest);
  // A found player's row stays, as its button gives way to the text for his new state. One who was
  // found but is asking has the kind Request, and so his row does shrink.
  if (m_isInOperation && !isFound) Leave();
}

void UICtrlLeaderBoardFriend::OnNo() {
  const FriendEntry* entry = Entry();
  if (!entry || m_isInOperation) return;
  const std::string id = entry->who.user_id;
  if (entry->kind == Request) {
    m_isInOperation = Friends().SendRequestReplyAddFriend(id, false);
    if (m_isInOperation) Leave();
    return;
  }
  analytics::Report("Friends_Suggest_Remove", {});
  // Nothing is awaited for a proposed player, so neither the lock nor the shrinking is needed.
  Friends().RemoveRecommendList(id);
}

void UICtrlLeaderBoardFriend::Leave() {
  constexpr float kSmall = 0.01f, kSeconds = 0.5f;
  engine::TweenScale(&View()->GetNode(), kSmall, kSeconds);
}

// ---------------------------------------------------------------- all of them

static bool HasPlayer(const std::vector<FriendEntry>& entries, const std::string& id) {
  return std::ranges::any_of(entries, [&id](const FriendEntry& entry) { return entry.who.user_id == id; });
}

void UICtrlFriendsSearch::RegisterEvent() {
  AddUIClickEvent(uiview->SearchBtn, [this] { Search(); });
  uiview->Search_input->Submitted.Add(ui::On<&UICtrlFriendsSearch::OnSubmitted>(this));
  for (const auto& changed :
       {event::OnFriendRequestListChange, event::OnFriendAdd, event::OnFriendListChanged})
    AddEvent(changed, engine::On<&UICtrlFriendsSearch::ShowEntries>(this));
}

void UICtrlFriendsSearch::InitCtrl() {
  // The address of the vector is handed out, not its content: ShowEntries may swap the entries,
  // but m_entries itself has to stay where it is while there are cells.
  const FriendsShown data{&m_entries};
  const auto create = [data](int kind, engine::Node* root) -> ui::GUIInfiniteScrollView::Cell* {
    switch (FriendEntryKind(kind)) {
      case Line:
        return UICtrlFriendsLine::OpenChildUI(root, data);
      case OwnId:
        return UICtrlFriendsOwnId::OpenChildUI(root, data);
      default:
        return UICtrlLeaderBoardFriend::OpenChildUI(root, data);
    }
  };
  const auto kindOf = [this](int index) {
    // Request, Proposed and Found share one sort of cell, so all three are given out as Request,
    // and a cell made for one can serve the others. Line and OwnId keep their own.
    const FriendEntryKind kind = m_entries.at(size_t(index)).kind;
    return int(kind == Line || kind == OwnId ? kind : Request);
  };
  uiview->Scroll_slider->InitWithMulti(0, create, kindOf);
}

// An id has thirteen letters and more, all of them capitals. Without one, whoever was found before goes.
void UICtrlFriendsSearch::Search() {
  constexpr int kNobodyHasThisId = 21831;
  constexpr size_t SUPER_SERVER_ID_LENGTH = 13;
  std::string id = uiview->Search_input->text;
  // Spaces go first, so that they don't count towards the length: " ab12 cd" becomes "AB12CD", six
  // letters, and is turned down without asking the server. The letters are taken as unsigned char
  // because isspace and toupper are undefined for negative values.
  std::erase_if(id, [](unsigned char letter) { return std::isspace(letter); });
  std::ranges::transform(id, id.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
  // The search before this one is given up and its result dropped before anything else, so even an
  // empty or too short id clears the page.
  m_search.Cancel();
  m_found.reset();
  ShowFromTop();
  if (id.empty()) return;
  if (id.size() >= SUPER_SERVER_ID_LENGTH) return Find(id, m_search.Token()).Start();
  ui::UICtrlCommonToast::OpenUI(GetStr(kNobodyHasThisId));
  analytics::Report("Friends_Search", {{"search_result", "wrong id"}});
}

// The id and the token are taken by value, since the coroutine goes on after Search has returned
// and its locals are gone. If nobody is found, m_found stays empty and the list is shown without
// him.
engine::Task<> UICtrlFriendsSearch::Find(std::string id, engine::CancelToken wanted) {
  m_found = co_await Friends().SendRequestSearchFriend(id, wanted);
  ShowFromTop();
}

void UICtrlFriendsSearch::Leave() {
  m_search.Cancel();
  // If nobody was found, the list needn't be built again, and what was typed stays in the field.
  if (!m_found) return;
  m_found.reset();
  uiview->Search_input->text = "";
  ShowFromTop();
}

// Each player once: who was found may ask himself, and is answered there.
std::vector<FriendEntry> UICtrlFriendsSearch::Entries() const {
  constexpr int kAsk = 917505, kProposed = 917506, kFound = 917507;
  std::vector<FriendEntry> entries;
  // Drops the players who stand in an earlier group, and adds the heading only if somebody is
  // left. The order of the calls thus decides where a player appears: if the found one is also the
  // only one asking, he stands under kFound with the buttons of a request, and the heading kAsk is
  // left out.
  const auto add = [&entries](int text, FriendEntryKind kind, std::vector<Stranger> rows) {
    std::erase_if(rows, [&entries](const Stranger& who) { return HasPlayer(entries, who.user_id); });
    if (!rows.empty()) entries.push_back({Line, text, {}});
    for (const Stranger& who : rows) entries.push_back({kind, 0, who});
  };
  const std::vector<Stranger>& asking = Friends().GetAddRequestList();
  if (m_found) {
    const bool isAsking = std::ranges::count(asking, m_found->user_id, &Stranger::user_id) > 0;
    add(kFound, isAsking ? Request : Found, {*m_found});
  }
  add(kAsk, Request, asking);
  add(kProposed, Proposed, Friends().GetRecommendList());
  entries.push_back({OwnId, 0, {}});
  return entries;
}

// Whoever answers one after the other goes on where he is. Somebody who has asked meanwhile is seen at once.
void UICtrlFriendsSearch::ShowEntries() {
  const auto before = std::exchange(m_entries, Entries());
  // A player counts as new only if he had no row of any kind before. One who was proposed or found
  // and now asks doesn't make the list jump.
  const bool isAnybodyNew = std::ranges::any_of(m_entries, [&before](const FriendEntry& entry) {
    return entry.kind == Request && !HasPlayer(before, entry.who.user_id);
  });
  uiview->Scroll_slider->ShowAnew(int(m_entries.size()));
  if (isAnybodyNew) uiview->Scroll_slider->JumpToIndex(0);
}

void UICtrlFriendsSearch::ShowFromTop() {
  ShowEntries();
  uiview->Scroll_slider->JumpToIndex(0);
}

}  // namespace social
