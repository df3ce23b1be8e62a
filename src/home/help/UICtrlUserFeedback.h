#pragma once
// Help: topics, their articles, and letters to the team. Each page lies over the one that led to it; a search finds words in
// all articles. A letter and its answers are a chat, which looks for more every five seconds.
//
//   UICtrlUserFeedback::OpenUI();                        // at its topics
//   UICtrlUserFeedback::OpenUI({.isForSupport = true});  // at the letters
//   UICtrlUserFeedback::OpenUI({.isNewLetter = true});   // in a new one
#include "engine/ui/InputField.h"
#include "home/help/HelpCells.h"
#include "home/help/HelpDesk.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace home {

struct UserFeedbackData {
  bool isForSupport = false, isNewLetter = false;
};

struct UIViewUserFeedback : ui::UIViewBase {
  CLOSE_BUTTONS(BackBtn);  // to the page before
  BUTTONS(CloseBtn, GetInTouchBtn, GoToSupportBtn, SendMessageBtn);
  BUTTONS(Mask);  // over the list: nothing has come, and a tap tries again
  TEXTS(HeaderTitle);
  NODES(LoadingBar, RedPoint_obj);
  NODES(SearchBar, FooterPanel, WriteBar);
  NODES(Host);  // below what is short
  PARTS(engine::InputField, SearchInputField, MessageInputField);
  PARTS(ui::GUIInfiniteScrollView, List);
};

class UICtrlUserFeedback
    : public ui::UICtrlBase<UICtrlUserFeedback, UIViewUserFeedback, ui::Shows<UserFeedbackData>> {
 public:
  static inline float AUTO_REFRESH_INTERVAL = 5;  // seconds. Tests are in a hurry

 private:
  struct Page {
    enum class Kind { Topics, Articles, Article, Letters, Letter } kind = Kind::Topics;
    std::string title;
    int64_t id = 0;  // of the topic or the letter; 0: it is still to be sent
    std::vector<HelpEntry> entries = {};
  };
  class Loading;  // the bar is there as long as one of these, and while a search waits for the articles

  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnClickClose() override { Back(); }
  void OnEnd() override { m_page.Cancel(); }

  void Open(Page page);
  void OpenLetters();
  void Back();
  void ShowPage();
  void ShowEntries(int index = 0);
  void ShowRedPoint();
  void ShowLoading();
  void OnTap(const HelpEntry& entry);
  void Load();
  engine::Task<> LoadTopics(engine::CancelToken shown);
  engine::Task<> LoadArticles(engine::CancelToken shown);
  engine::Task<> LoadLetters(engine::CancelToken shown);
  engine::Task<> LoadLetter(engine::CancelToken shown);
  engine::Task<> FollowLetter(engine::CancelToken shown);
  engine::Task<> LoadForSearch(engine::CancelToken owner);
  void Keep(const HelpArticle& article);
  std::string Wanted() const;  // what he looks for; empty on pages without a search
  void OnSearch(std::string text);
  void OnWritten(std::string text);
  void ShowComments(const std::vector<HelpComment>& comments);
  void Send();
  static engine::Task<> Send(engine::Ref<UICtrlUserFeedback> window, std::string text);
  void ShowSent(int64_t letter, const std::string& text, const HelpComment& sent);
  void ShowError();
  static void ShowToast();

  std::vector<Page> m_pages;            // the last one is shown
  std::vector<HelpEntry> m_shown;       // its entries, or what was found
  std::vector<float> m_heights;         // of those, once they are measured
  std::vector<HelpArticle> m_articles;  // of all topics, or those that he has opened
  bool m_hasAll = false, m_isAskingForAll = false;
  engine::CancelSource m_page;
  int64_t m_writesTo = 0;  // the letter that the line below is for
  int m_loading = 0;
  bool m_isSending = false;
  bool m_isLost = false;  // what the page shows couldn't be fetched
};

}  // namespace home
