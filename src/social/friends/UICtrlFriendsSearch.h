#pragma once
// Where friends are found: those who ask, those who are proposed, and anybody by the id that he tells. The player's own
// stands below.
#include "engine/ui/InputField.h"
#include "social/friends/FriendMgr.h"
#include "social/PlayerRow.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace social {

enum class FriendEntryKind { Line, Request, Proposed, Found, OwnId };
struct FriendEntry {
  FriendEntryKind kind{};
  int text = 0;  // of a line
  Stranger who;
};
struct FriendsShown {
  const std::vector<FriendEntry>* entries = nullptr;  // the page has them
};

template <class TCell, class TView>
class FriendsCellOf
    : public ui::UICtrlBase<TCell, TView, ui::Shows<FriendsShown, ui::GUIInfiniteScrollViewItemBase<>>> {
 protected:
  const FriendEntry* Entry() const {
    const auto& entries = *this->m_data.entries;
    return this->Index >= 0 && this->Index < int(entries.size()) ? &entries[size_t(this->Index)] : nullptr;
  }
};

struct UIViewFriendsLine : ui::UIViewBase {
  TEXTS(Says_txt);
};
class UICtrlFriendsLine : public FriendsCellOf<UICtrlFriendsLine, UIViewFriendsLine> {
  void OnRefresh() override;
};

struct UIViewFriendsOwnId : ui::UIViewBase {
  TEXTS(UserID);
  BUTTONS(CopyBtn);
};
class UICtrlFriendsOwnId : public FriendsCellOf<UICtrlFriendsOwnId, UIViewFriendsOwnId> {
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
};

struct UIViewLeaderBoardFriend : ui::UIViewBase {
  PARTS(PlayerRow, Row);
  BUTTONS(AgreeFriend_btn, AddFriend_btn, RefuseFriend_btn);
  TEXTS(GrayBtnTxt_txt);  // in place of the buttons: he is a friend, or was asked
};
class UICtrlLeaderBoardFriend : public FriendsCellOf<UICtrlLeaderBoardFriend, UIViewLeaderBoardFriend> {
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
  void OnYes();
  void OnNo();
  void Leave();  // the row shrinks, until the list is shown anew
  bool m_isInOperation = false;
};

struct UIViewFriendsSearch : ui::UIViewBase {
  PARTS(engine::InputField, Search_input);
  BUTTONS(SearchBtn);
  PARTS(ui::GUIInfiniteScrollView, Scroll_slider);
};
class UICtrlFriendsSearch : public ui::UICtrlBase<UICtrlFriendsSearch, UIViewFriendsSearch> {
 public:
  void Leave();  // whoever was found goes

 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override { ShowFromTop(); }
  bool TakesTaps() const override { return true; }
  void OnSubmitted(std::string) { Search(); }
  void Search();
  engine::Task<> Find(std::string id, engine::CancelToken wanted);
  std::vector<FriendEntry> Entries() const;
  void ShowEntries();
  void ShowFromTop();

  std::vector<FriendEntry> m_entries;
  std::optional<Stranger> m_found;  // above all others
  engine::CancelSource m_search;
};

}  // namespace social
