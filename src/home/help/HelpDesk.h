#pragma once
// The help desk: articles in topics, and the player's letters with the team's answers. Each question ends, with an answer
// or with none:
//
//   const auto letters = co_await HelpDesk::Instance().GetRequests(Alive());
//   if (!letters) co_return ShowError();
//
// It counts the answers that the player hasn't read yet, at the start and every 35 minutes. Red dots lead to them.
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/base/Fields.h"
#include "engine/loop/Task.h"

namespace home {

struct HelpSection {
  int64_t id = 0, category_id = 0;
  std::string name;
  FIELDS(id, category_id, name)
};

struct HelpArticle {
  int64_t id = 0;
  std::string title, body;  // HTML: HelpArticleReader.h
  std::string words;        // both, in small letters: for a search
};

struct HelpComment {
  int64_t id = 0, request_id = 0;
  std::string body;
  bool is_agent = false;
  int64_t created_at = 0;  // seconds since 1970
};

struct HelpRequest {
  int64_t id = 0;
  int comment_count = 0;
  std::string last_comment;
  bool has_agent = false;  // somebody has answered
  int64_t updated_at = 0;
};

class HelpDesk : public core::SingletonBase<HelpDesk> {
 public:
  template <class T>
  using Answer = engine::Task<std::optional<T>>;

  static bool IsThere();  // this game has one, and is online

  // --- articles ---
  Answer<std::vector<HelpSection>> GetSections(engine::CancelToken owner);  // by their categories
  Answer<std::vector<HelpArticle>> GetArticles(engine::CancelToken owner);  // all of them
  Answer<std::vector<HelpArticle>> GetArticlesBySection(int64_t section, engine::CancelToken owner);
  // Of a picture, or of a link: those of the help desk may be short. Empty: nothing that may be opened.
  static std::string AddressOf(std::string_view written);

  // --- letters ---
  Answer<std::vector<HelpRequest>> GetRequests(engine::CancelToken owner);  // the newest first
  Answer<std::vector<HelpComment>> GetComments(int64_t request, engine::CancelToken owner);
  // What is sent is sent, whoever waits for it. Of a new letter with what the team must know to help.
  Answer<HelpRequest> CreateRequest(std::string text);
  Answer<HelpComment> AddComment(int64_t request, std::string text);
  static std::string WithoutPlayerInfo(std::string text);

  // --- what the player hasn't read ---
  int NewMessagesCount() const;             // of all letters
  int NoteNews(const HelpRequest& letter);  // as it stands now; tells how many there are
  int CommentsRead(int64_t letter) const;
  void MarkRead(int64_t letter, int comments);
  void StartTicketListAutoRefresh();  // the player is signed in

 private:
  friend class core::SingletonBase<HelpDesk>;
  HelpDesk() = default;
  engine::Task<> RefreshForEver(engine::CancelToken signedIn);
  static std::string GetPlayerInfo();

  std::map<int64_t, int> m_news;  // by their letters
  engine::CancelSource m_refresh;
};

namespace event {
inline constexpr core::Event<> OnRefreshNewMessageCount{"OnRefreshNewMessageCount"};
}

}  // namespace home
