/*
 * Runs the help window as a stack of pages, m_pages, with the last one on show. Open and Back
 * change the stack, ShowPage sets the bars and copies the page's entries to m_shown, and
 * ShowEntries lays out the list from that copy. Load starts a task that waits for HelpDesk and
 * then writes into the top page, which is why a change of page cancels m_page. A search fills
 * m_shown from m_articles and leaves the page's own entries alone. Drafts live outside the window,
 * and a message on its way doesn't need the window to stay open.
 */
#include "home/help/UICtrlUserFeedback.h"

#include <algorithm>

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/time/DateTime.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/ui/Layout.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace home {

using config::GameTable::GetStr;
using engine::CancelToken;
using ui::ScrollFocusPosition;

namespace {

constexpr int kTeamText = 21357, kLettersText = 21360, kHelpText = 911080;
constexpr int kNewLetterText = 911082;
constexpr int kYouText = 911098, kTeamAndYouText = 911099;  // "you  ·  2026-03-10"
constexpr int kNoLettersText = 911086, kNothingFoundText = 911085;

HelpDesk& Desk() { return HelpDesk::Instance(); }

// What isn't sent yet, by the letters that it goes to; 0: a new one.
std::map<int64_t, std::string>& Drafts() {
  // Allocated once and not freed, so the drafts outlast each window and last as long as the
  // program runs.
  static auto& drafts = *new std::map<int64_t, std::string>;
  return drafts;
}

void Report(const char* event, const char* parameter, std::string value) {
  analytics::Report(event, {{parameter, std::move(value)}});
}

// The row carries only the id. OnTap looks it up in m_articles, so an article must go through Keep
// before its row can be opened.
HelpEntry RowOf(const HelpArticle& article) {
  return {.text = ShownAsWritten(article.title), .id = article.id, .isArticle = true};
}
HelpEntry InPlaceOfRows(int text) {
  return {.kind = HelpEntry::Kind::Text, .text = GetStr(text), .isNothing = true};
}

// The day is the player's own: 23:30 UTC on 2026-03-10 gives 2026-03-11 for somebody one hour
// ahead of UTC.
std::string DayOf(int64_t time) {
  return core::DateTime::UnixEpoch().AddSeconds(double(time)).ToLocalTime().ToString("yyyy-MM-dd");
}

}  // namespace

// Counts one piece of waiting for as long as it lives, so the bar goes away on every way out of a
// task, early returns included. Several may overlap; the bar stays until the last is gone. A copy
// would be subtracted without having been added, so copying is deleted. If the window has gone
// meanwhile, nothing is touched.
class UICtrlUserFeedback::Loading {
 public:
  explicit Loading(UICtrlUserFeedback& window) : m_window(&window) { Add(1); }
  ~Loading() { Add(-1); }
  Loading(const Loading&) = delete;

 private:
  void Add(int count) {
    if (!m_window || !m_window->uiview) return;
    m_window->m_loading += count;
    m_window->ShowLoading();
  }
  engine::Ref<UICtrlUserFeedback> m_window;
};

void UICtrlUserFeedback::ShowLoading() {
  // The articles for the search are fetched as soon as the window opens. That alone doesn't show
  // the bar; it appears once the player has typed something on the topics page.
  const bool isSearching = m_isAskingForAll && !Wanted().empty();
  uiview->LoadingBar.SetActive(m_loading > 0 || isSearching);
}

void UICtrlUserFeedback::RegisterEvent() {
  AddUIClickEvent(uiview->CloseBtn, [this] { Destroy(); });
  AddUIClickEvent(uiview->Mask, [this] { Load(); });
  AddUIClickEvent(uiview->SendMessageBtn, [this] { Send(); });
  AddUIClickEvent(uiview->GoToSupportBtn, [this] { OpenLetters(); });
  AddUIClickEvent(uiview->GetInTouchBtn, [this] {
    const bool isFromLetters = m_pages.back().kind == Page::Kind::Letters;
    Report("Feedback_Contact_Click", "page_from", isFromLetters ? "message" : "support");
    if (!isFromLetters && Desk().NewMessagesCount() > 0) return OpenLetters();  // an answer waits there
    Open({Page::Kind::Letter, GetStr(kNewLetterText)});
  });
  uiview->SearchInputField->Changed.Add(ui::On<&UICtrlUserFeedback::OnSearch>(this));
  uiview->MessageInputField->Changed.Add(ui::On<&UICtrlUserFeedback::OnWritten>(this));
  AddEvent(event::OnRefreshNewMessageCount, engine::On<&UICtrlUserFeedback::ShowRedPoint>(this));
}

void UICtrlUserFeedback::InitCtrl() {
  // The cells get a pointer to m_shown, not a copy, so m_shown is refilled in place and the list
  // must be refreshed after each change. The lambda below keeps its own copy of data because it is
  // used after InitCtrl has returned.
  const HelpEntries data{&m_shown, [this](const HelpEntry& entry) { OnTap(entry); }};
  const auto create = [data](int kind, engine::Node* root) -> ui::GUIInfiniteScrollView::Cell* {
    switch (HelpEntry::Kind(kind)) {
      case HelpEntry::Kind::Row:
        return UICtrlHelpRow::OpenChildUI(root, data);
      case HelpEntry::Kind::Text:
        return UICtrlHelpText::OpenChildUI(root, data);
      case HelpEntry::Kind::Picture:
        return UICtrlHelpPicture::OpenChildUI(root, data);
      default:
        return UICtrlHelpMessage::OpenChildUI(root, data);
    }
  };
  uiview->List->InitWithMulti(0, create, [this](int index) { return int(m_shown.at(size_t(index)).kind); });
  uiview->List->getItemSize = [this](int index) {
    // 0 stands for not measured yet. Each height is measured when it is first asked for and kept
    // until ShowEntries resets them all.
    float& height = m_heights.at(size_t(index));
    if (height == 0) height = uiview->List->MeasureItem(index);
    return height;
  };
}

void UICtrlUserFeedback::OnShow() {
  m_pages.clear();
  uiview->SearchInputField->text = "";
  // Were m_isAskingForAll still true from an earlier showing, LoadForSearch below would return at
  // once. m_hasAll and m_articles are kept, so a full set isn't fetched again.
  m_isSending = m_isAskingForAll = false;
  ShowRedPoint();
  LoadForSearch(Alive()).Start();
  // If both flags are set, the new letter wins. Either way the stack starts with one page, so Back
  // from there closes the window.
  if (m_data.isNewLetter) return Open({Page::Kind::Letter, GetStr(kNewLetterText)});
  Open(m_data.isForSupport ? Page{Page::Kind::Letters, GetStr(kLettersText)}
                           : Page{Page::Kind::Topics, GetStr(kHelpText)});
}

void UICtrlUserFeedback::ShowRedPoint() { uiview->RedPoint_obj.SetActive(Desk().NewMessagesCount() > 0); }

// ---------------------------------------------------------------- pages

void UICtrlUserFeedback::Open(Page page) {
  m_pages.push_back(std::move(page));
  ShowPage();
  // An article page arrives with its entries filled in by OnTap, so it is shown without a load.
  if (m_pages.back().entries.empty()) Load();
}

void UICtrlUserFeedback::OpenLetters() { Open({Page::Kind::Letters, GetStr(kLettersText)}); }

void UICtrlUserFeedback::Back() {
  if (m_pages.size() < 2) return Destroy();
  m_pages.pop_back();
  ShowPage();
  // The letters are fetched again on every return, since reading or writing one changes its row.
  // Other pages load only if they are still empty, for example because their load was cancelled
  // when another page covered them.
  if (m_pages.back().kind == Page::Kind::Letters || m_pages.back().entries.empty()) Load();
}

void UICtrlUserFeedback::ShowPage() {
  const Page& page = m_pages.back();
  // The load tasks write into m_pages.back() after they have waited. One left running from the
  // page before would fill the wrong page.
  m_page.Cancel();
  m_isLost = false;
  uiview->HeaderTitle->SetString(page.title);
  uiview->SearchBar.SetActive(page.kind == Page::Kind::Topics);
  const bool isLetter = page.kind == Page::Kind::Letter;
  if (isLetter) {
    // Set before the text of the field: a change of that text goes to OnWritten, which files it
    // under m_writesTo. In the other order this letter's draft could land under the one before.
    m_writesTo = page.id;
    uiview->MessageInputField->text = Drafts()[page.id];
  }
  uiview->WriteBar.SetActive(isLetter);
  uiview->FooterPanel.SetActive(!isLetter);
  uiview->GoToSupportBtn.SetActive(page.kind != Page::Kind::Letters);
  if (page.kind == Page::Kind::Topics) return OnSearch(Wanted());  // he may come back to what he had found
  ShowLoading();
  m_shown = page.entries;
  ShowEntries();
}

void UICtrlUserFeedback::ShowEntries(int index) {
  ui::GUIInfiniteScrollView& list = *uiview->List;
  uiview->Mask.SetActive(m_isLost && m_shown.empty());
  // As many heights as entries, all unmeasured. This must come before the list is refreshed,
  // because getItemSize reads m_heights by index.
  m_heights.assign(m_shown.size(), 0);
  list.RecycleAll();
  list.RefreshCount(int(m_shown.size()));
  engine::Layout::Settle();  // the list is as high as the bars leave it
  constexpr float kHostHeight = 500;
  const float room = engine::RectTransform::Of(list.GetNode())->Size().y - list.RefreshContentSize();
  const bool isNewLetter = m_pages.back().kind == Page::Kind::Letter && m_pages.back().id == 0;
  // With a list 900 high and rows of 300, 600 are left and the Host fits; with rows of 450 it
  // doesn't. An empty page shows it only for a new letter, so it doesn't flash up while a page is
  // still loading.
  uiview->Host.SetActive(room > kHostHeight && (isNewLetter || !m_shown.empty()));
  // A chat passes its last index and so opens at its end; index 0 starts at the top.
  list.JumpToIndex(index, index > 0 ? ScrollFocusPosition::Bottom : ScrollFocusPosition::Top);
}

void UICtrlUserFeedback::OnTap(const HelpEntry& entry) {
  const Page::Kind kind = m_pages.back().kind;
  // On the letters page a row is a letter, whatever its other flags say. The new Page copies what
  // it needs from entry first, as Open replaces the contents of m_shown, where entry may live.
  if (kind == Page::Kind::Letters) return Open({Page::Kind::Letter, GetStr(kTeamText), entry.id});
  if (!entry.isArticle) {
    Report("Feedback_Question_Section_Click", "section_title", entry.text);
    return Open({Page::Kind::Articles, entry.text, entry.id});
  }
  const auto article = std::ranges::find(m_articles, entry.id, &HelpArticle::id);
  if (article == m_articles.end()) return;
  Report("Feedback_Section_Article_Click", "article_title", article->title);
  Page page{Page::Kind::Article, ShownAsWritten(article->title)};
  for (ArticlePiece& piece : ReadArticle(article->body)) {
    const bool isPicture = piece.kind == ArticlePiece::Kind::Picture;
    page.entries.push_back({.kind = isPicture ? HelpEntry::Kind::Picture : HelpEntry::Kind::Text,
                            .text = std::move(piece.text),
                            .look = piece.kind});
  }
  Open(std::move(page));
}

void UICtrlUserFeedback::Load() {
  // One load at a time for a page: the old one is cancelled before the new one takes its token. A
  // tap on the Mask comes here too, to try again.
  m_page.Cancel();
  m_isLost = false;
  uiview->Mask.SetActive(false);
  const CancelToken shown = m_page.Token();
  switch (m_pages.back().kind) {
    case Page::Kind::Topics:
      return LoadTopics(shown).Start();
    case Page::Kind::Articles:
      return LoadArticles(shown).Start();
    case Page::Kind::Letters:
      return LoadLetters(shown).Start();
    case Page::Kind::Letter:
      if (m_pages.back().id > 0) LoadLetter(shown).Start();
      return;
    case Page::Kind::Article:
      return;  // it has come with its topic
  }
}

void UICtrlUserFeedback::ShowError() {
  m_isLost = true;
  // The Mask covers the list only if there is nothing in it. Rows that are already there stay
  // usable, and the toast alone tells of the failure.
  uiview->Mask.SetActive(m_shown.empty());
  ShowToast();
}

void UICtrlUserFeedback::ShowToast() {
  constexpr int kOffline = 21132;
  ui::UICtrlCommonToast::OpenUI(GetStr(kOffline));
}

// ---------------------------------------------------------------- articles

engine::Task<> UICtrlUserFeedback::LoadTopics(CancelToken shown) {
  const Loading bar(*this);
  const auto sections = co_await Desk().GetSections(shown);
  if (!sections) co_return ShowError();
  // Taken only after the wait, since a push to m_pages in between could have moved the pages in
  // memory.
  std::vector<HelpEntry>& entries = m_pages.back().entries;
  entries.clear();
  for (const HelpSection& section : *sections)
    entries.push_back({.text = ShownAsWritten(section.name), .id = section.id, .isTopic = true});
  OnSearch(Wanted());  // he may have typed already
}

engine::Task<> UICtrlUserFeedback::LoadArticles(CancelToken shown) {
  const Loading bar(*this);
  const auto articles = co_await Desk().GetArticlesBySection(m_pages.back().id, shown);
  if (!articles) co_return ShowError();
  std::vector<HelpEntry>& entries = m_pages.back().entries;
  entries.clear();
  for (const HelpArticle& article : *articles) {
    entries.push_back(RowOf(article));
    // Makes the article known to OnTap, which can't open it otherwise, and to the search, even
    // before all articles have come.
    Keep(article);
  }
  m_shown = entries;
  ShowEntries();
}

// Once. Those of a topic may be in English, and so be missing in the list of all.
void UICtrlUserFeedback::Keep(const HelpArticle& article) {
  // The newer copy replaces the older one with the same id, so a search can't list an article
  // twice.
  std::erase_if(m_articles, [&](const HelpArticle& known) { return known.id == article.id; });
  m_articles.push_back(article);
}

// What he has typed meanwhile is looked for as soon as they are here.
engine::Task<> UICtrlUserFeedback::LoadForSearch(CancelToken owner) {
  // Does nothing once all articles are here or while they are being asked for. After a failure
  // both flags are false, so the next search text that is long enough asks again.
  if (m_hasAll || std::exchange(m_isAskingForAll, true)) co_return;
  auto articles = co_await Desk().GetArticles(owner);
  m_isAskingForAll = false;
  ShowLoading();
  const std::string wanted = Wanted();
  if (articles) {
    for (const HelpArticle& article : *articles) Keep(article);
    // Must be set before OnSearch, which would otherwise start another request.
    m_hasAll = true;
    if (!wanted.empty()) OnSearch(wanted);
  } else if (!wanted.empty()) {
    ShowToast();
  }
}

std::string UICtrlUserFeedback::Wanted() const {
  const bool hasSearch = !m_pages.empty() && m_pages.back().kind == Page::Kind::Topics;
  return hasSearch ? *uiview->SearchInputField->text : std::string();
}

void UICtrlUserFeedback::OnSearch(std::string text) {
  constexpr size_t kLeast = 3;  // letters
  // There is no page yet while OnShow is clearing the fields, and other pages have no search bar.
  if (m_pages.empty() || m_pages.back().kind != Page::Kind::Topics) return;
  m_shown = m_pages.back().entries;
  // Shorter text leaves the topics in place: "ab" still shows them, "abc" searches. The text is
  // lowered because words is kept in small letters.
  if (text.size() >= kLeast) {
    m_shown.clear();
    const std::string wanted = core::Utils::Lower(text);
    for (const HelpArticle& article : m_articles) {
      if (article.words.find(wanted) != std::string::npos) m_shown.push_back(RowOf(article));
    }
    // Only a search through all articles can say that nothing was found. Until then the list stays
    // empty, and LoadForSearch searches again when they have come.
    if (m_shown.empty() && m_hasAll) m_shown.push_back(InPlaceOfRows(kNothingFoundText));
    if (!m_hasAll) LoadForSearch(Alive()).Start();
  }
  ShowLoading();
  ShowEntries();
}

// ---------------------------------------------------------------- letters

engine::Task<> UICtrlUserFeedback::LoadLetters(CancelToken shown) {
  const Loading bar(*this);
  const auto letters = co_await Desk().GetRequests(shown);
  if (!letters) co_return ShowError();
  std::vector<HelpEntry>& entries = m_pages.back().entries;
  entries.clear();
  for (const HelpRequest& letter : *letters) {
    entries.push_back({.text = ShownAsWritten(HelpDesk::WithoutPlayerInfo(letter.last_comment)),
                       .says = engine::FormatText(GetStr(letter.has_agent ? kTeamAndYouText : kYouText),
                                                  DayOf(letter.updated_at)),
                       .id = letter.id,
                       .isNew = Desk().NoteNews(letter) > 0});
  }
  if (entries.empty()) entries.push_back(InPlaceOfRows(kNoLettersText));
  // Counts the letters, not the entries, so the row that stands in for an empty list is reported
  // as 0.
  Report("Feedback_Message_Click", "message_number", std::to_string(letters->size()));
  m_shown = entries;
  ShowEntries();
}

engine::Task<> UICtrlUserFeedback::LoadLetter(CancelToken shown) {
  {
    const Loading bar(*this);
    const auto comments = co_await Desk().GetComments(m_pages.back().id, shown);
    if (!comments) co_return ShowError();
    ShowComments(*comments);
  }
  // Outside the block above, so that its Loading has ended. FollowLetter loops without an end and
  // would keep the bar up.
  co_await FollowLetter(shown);
}

engine::Task<> UICtrlUserFeedback::FollowLetter(CancelToken shown) {
  for (;;) {
    co_await engine::RealSeconds(AUTO_REFRESH_INTERVAL);
    const auto comments = co_await Desk().GetComments(m_pages.back().id, shown);
    // Redraws only for more comments than are shown, because a redraw jumps to the end of the
    // chat. With 4 shown, an answer of 4 changes nothing and one of 5 rebuilds the page. A failed
    // request is passed over without a word until the next round.
    if (comments && comments->size() > m_pages.back().entries.size()) ShowComments(*comments);
  }
}

void UICtrlUserFeedback::ShowComments(const std::vector<HelpComment>& comments) {
  Page& page = m_pages.back();
  page.entries.clear();
  // A day is written only where it changes: comments of the 10th, 10th and 11th carry it on the
  // first and the third. Starting empty, it always gives the first comment its day.
  std::string lastDay;
  for (const HelpComment& comment : comments) {
    const std::string day = DayOf(comment.created_at);
    page.entries.push_back({.kind = HelpEntry::Kind::Message,
                            .text = HelpDesk::WithoutPlayerInfo(comment.body),
                            .says = day == lastDay ? "" : day,
                            .id = comment.id,
                            .isOwn = !comment.is_agent});
    lastDay = day;
  }
  Desk().MarkRead(page.id, int(comments.size()));
  m_shown = page.entries;
  ShowEntries(int(m_shown.size()) - 1);
}

// It waits there for the player, also when he leaves in the middle of a word.
void UICtrlUserFeedback::OnWritten(std::string text) { Drafts()[m_writesTo] = std::move(text); }

void UICtrlUserFeedback::Send() {
  const std::string text = uiview->MessageInputField->text;
  if (text.empty()) return uiview->MessageInputField->Focus();
  // A second tap while a message is on its way is ignored, so the same text isn't sent twice.
  if (!m_isSending) Send(this, text).Start();
}

// What was typed stays in the line until it is sent. Then it is, whether or not its page can be read or is still open.
// Whoever comes back to that page meanwhile doesn't find it there, to be sent twice, unless it couldn't be sent.
engine::Task<> UICtrlUserFeedback::Send(engine::Ref<UICtrlUserFeedback> window, std::string text) {
  // The letter and its count are read before the wait, as the player may be on another page, or
  // the window gone, when the answer comes.
  const int64_t letter = window->m_pages.back().id;
  const int seen = int(window->m_pages.back().entries.size());
  // If 4 are shown but 5 were already read, this message is the 6th.
  const int comments = std::max(seen, Desk().CommentsRead(letter)) + 1;  // with this one
  Drafts().erase(letter);
  const char* from = letter == 0 ? "contact" : "message";
  std::optional<HelpComment> sent;
  {
    const Loading bar(*window);
    window->m_isSending = true;
    if (letter > 0) {
      sent = co_await Desk().AddComment(letter, text);
    } else if (const auto made = co_await Desk().CreateRequest(text)) {
      // The id stays 0, as CreateRequest gives back the letter and not its first comment. ShowSent
      // relies on that.
      sent = HelpComment{.request_id = made->id, .body = text, .created_at = made->updated_at};
    }
    if (window) window->m_isSending = false;
  }
  Report(sent ? "Feedback_Sent_Success" : "Feedback_Sent_Fail", "message_from", from);
  // The count never goes down: if 6 was worked out above but a refresh has meanwhile marked 7 as
  // read, 7 stays. A new letter has just its first comment.
  if (sent)
    Desk().MarkRead(sent->request_id, letter == 0 ? 1 : std::max(comments, Desk().CommentsRead(letter)));
  // Puts the text back after a failure, unless the player has written something else for this
  // letter since. The window open now may be another one than the one that sent, so it is asked
  // for afresh.
  if (std::string& draft = Drafts()[letter]; !sent && draft.empty()) {
    draft = text;
    UICtrlUserFeedback* open = UICtrl();
    if (open && open->m_writesTo == letter) open->uiview->MessageInputField->text = text;
  }
  if (window && sent) window->ShowSent(letter, text, *sent);
  if (window && !sent) ShowToast();
}

// The page may have asked for news meanwhile, and have it already.
void UICtrlUserFeedback::ShowSent(int64_t letter, const std::string& text, const HelpComment& sent) {
  // Only the text that was sent is cleared; what was typed while waiting stays in the field.
  const bool hasTypedOn = *uiview->MessageInputField->text != text;
  if (!hasTypedOn) uiview->MessageInputField->text = "";
  Page& page = m_pages.back();
  if (page.kind != Page::Kind::Letter || page.id != letter) return;  // the player has gone on
  Drafts().erase(letter);
  // A new letter gets its real id here, so the next message is added to it instead of starting
  // another letter. The draft under the old id is erased first, and OnWritten then files what is
  // left in the field under the new one.
  page.id = m_writesTo = sent.request_id;
  OnWritten(uiview->MessageInputField->text);
  // A refresh during the sending may have brought this comment already. The first comment of a new
  // letter has id 0 and is added without a look.
  const bool isThere = sent.id != 0 && std::ranges::count(page.entries, sent.id, &HelpEntry::id) > 0;
  if (!isThere)
    page.entries.push_back({.kind = HelpEntry::Kind::Message, .text = text, .id = sent.id, .isOwn = true});
  m_shown = page.entries;
  ShowEntries(int(m_shown.size()) - 1);
  // Ends the loop that may already follow this letter before starting one, so that two don't run
  // side by side. A new letter had none, because Load starts nothing for id 0.
  m_page.Cancel();
  FollowLetter(m_page.Token()).Start();
}

}  // namespace home
