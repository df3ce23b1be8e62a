/*
 * Talks to the help desk: it asks for articles and letters, sends new ones, and counts the
 * comments that the player hasn't read. Requests go through Ask, which gives nothing when one
 * fails; AskForList and Post turn its JSON into structs with the Read overload of their type. An
 * empty optional therefore means that the asking failed, an empty list that there is nothing.
 * RefreshForEver feeds the letters to NoteNews, which compares them with the counts stored in
 * HelpDeskData and keeps the difference in m_news.
 */
#include "home/help/HelpDesk.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/device/Platform.h"
#include "app/device/QualitySettingManager.h"
#include "app/MultipleLanguageManager.h"
#include "config/GlobalConfig.h"
#include "core/http/HttpClient.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/LooseFields.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "storage/StorageModule.h"

namespace home {

using engine::CancelToken;
using engine::Json;
using net::QNRequestHelper;
using player::User;

namespace {

constexpr size_t kMostRows = 500, kLongestText = 100'000;
// CreateRequest puts this between the player's words and the player info, and WithoutPlayerInfo
// looks for the same text. If it changes, letters sent before will show the info too.
constexpr char kSplit[] = "          \n\n-----------------split---------------\n\n          ";

// What he has read of each letter, on this phone.
struct HelpDeskData : storage::StorageModule<HelpDeskData> {
  static constexpr auto ModuleKey = "HelpDeskData";
  storage::StorageDictionary<int64_t, int> known{this, "known", 0};  // comments that there were
  storage::StorageDictionary<int64_t, int> read{this, "read", 0};    // and that he has seen
};

// In the game's language, unless the path names another.
engine::Task<std::optional<Json>> Ask(const char* verb, std::string path, Json body, CancelToken owner) {
  if (!HelpDesk::IsThere()) co_return std::nullopt;
  // "articles" gets "?locale=" and "articles?section=5" gets "&locale=". A path that names one
  // already is left alone, which AskForArticles relies on for English.
  if (path.find("locale=") == std::string::npos)
    path += (path.find('?') == std::string::npos ? "?locale=" : "&locale=") +
            std::string(core::NameOf(app::MultipleLanguageManager::Instance().CurLanguage));
  const std::string text = body.IsNull() ? std::string() : body.Dump();
  const net::ServerAnswer answer = co_await QNRequestHelper::Instance().DoRequestDataToServerWithCustomUrl(
      "/help/" + path, verb, text, {}, true, owner);
  if (!answer.IsDone()) co_return std::nullopt;
  // An answer that is no JSON, or JSON but no object, counts as none.
  try {
    Json json = Json::Parse(answer.text, path);
    if (json.IsObject()) co_return std::move(json);
  } catch (const engine::JsonError&) {}
  co_return std::nullopt;
}

void Take(const Json& row, std::string_view name, std::string& text) {
  text = engine::CutText(row[name].AsString(), kLongestText);
}

void Read(const Json& row, HelpSection& section) { engine::ReadLoosely(row, section); }
void Read(const Json& row, HelpArticle& article) {
  article.id = row["id"].AsInt();
  Take(row, "title", article.title);
  Take(row, "body", article.body);
  article.words = core::Utils::Lower(article.title + "\n" + article.body);
}
void Read(const Json& row, HelpComment& comment) {
  comment.id = row["id"].AsInt(), comment.request_id = row["request_id"].AsInt();
  comment.is_agent = row["is_agent"].AsBool();
  comment.created_at = row["created_at"].AsInt();
  Take(row, "body", comment.body);
}
void Read(const Json& row, HelpRequest& request) {
  request.id = row["id"].AsInt();
  // Clamped before the cast, so a huge number can't overflow the int. The upper end is also the
  // most comments that GetComments returns.
  request.comment_count = int(std::clamp<int64_t>(row["comment_count"].AsInt(), 0, kMostRows));
  request.has_agent = row["has_agent"].AsBool();
  request.updated_at = row["updated_at"].AsInt();
  Take(row, "last_comment", request.last_comment);
}

// None when the answer has no such list.
template <class T>
engine::Task<std::optional<std::vector<T>>> AskForList(std::string path, const char* list,
                                                       CancelToken owner) {
  const std::optional<Json> answer = co_await Ask("GET", std::move(path), {}, owner);
  if (!answer || !(*answer)[list].IsArray()) co_return std::nullopt;
  std::vector<T> found;
  for (const Json& row : (*answer)[list].Items()) {
    if (found.size() == kMostRows) break;
    Read(row, found.emplace_back());
  }
  co_return found;
}

// In English where the desk has none in the phone's language.
template <class T>
engine::Task<std::optional<std::vector<T>>> AskForArticles(std::string path, const char* list,
                                                           CancelToken owner) {
  // Made before path is moved away below. Only an empty list is asked for again in English; a
  // failed request is not.
  const std::string english = path + (path.find('?') == std::string::npos ? "?" : "&") + "locale=en-us";
  auto found = co_await AskForList<T>(std::move(path), list, owner);
  if (found && found->empty()) found = co_await AskForList<T>(english, list, owner);
  co_return found;
}

template <class T>
engine::Task<std::optional<T>> Post(std::string path, const char* name, std::string text) {
  const Json body = Json::Object{{"body", text}};
  // No owner is passed, so a letter on its way isn't cancelled together with the window that sent
  // it.
  const std::optional<Json> answer = co_await Ask("POST", std::move(path), body, {});
  if (!answer || !(*answer)[name].IsObject()) co_return std::nullopt;
  T made;
  Read((*answer)[name], made);
  co_return made;
}

}  // namespace

// Ask checks this first, so when offline its callers get an empty answer without a request.
bool HelpDesk::IsThere() { return QNRequestHelper::HasServer() && app::Platform::Instance().NetworkState(); }

// ---------------------------------------------------------------- articles

HelpDesk::Answer<std::vector<HelpSection>> HelpDesk::GetSections(CancelToken owner) {
  const auto categories = co_await AskForArticles<HelpSection>("categories", "categories", owner);
  if (!categories) co_return std::nullopt;
  const auto sections = co_await AskForArticles<HelpSection>("sections", "sections", owner);
  if (!sections) co_return std::nullopt;
  std::vector<HelpSection> sorted;
  // Sections follow the order of the categories and keep their own order within one: categories 2,
  // 1 and sections A of 1, B of 2, C of 1 give B, A, C. A section whose category isn't listed is
  // left out.
  for (const HelpSection& category : *categories) {
    std::ranges::copy_if(*sections, std::back_inserter(sorted),
                         [&](const HelpSection& section) { return section.category_id == category.id; });
  }
  co_return sorted;
}

HelpDesk::Answer<std::vector<HelpArticle>> HelpDesk::GetArticles(CancelToken owner) {
  return AskForArticles<HelpArticle>("articles", "articles", owner);
}

HelpDesk::Answer<std::vector<HelpArticle>> HelpDesk::GetArticlesBySection(int64_t section,
                                                                          CancelToken owner) {
  // The task is handed on as it is. AskForArticles takes the path by value, so the string made
  // here may go.
  return AskForArticles<HelpArticle>("articles?section=" + std::to_string(section), "articles", owner);
}

// Completes the address of a link or picture in an article. It is empty when it can't be used, and
// the article reader then leaves out the link or the picture. Without a ':' it belongs to the
// desk: "a.png" becomes QN_DOMAIN + "/help/a.png".
std::string HelpDesk::AddressOf(std::string_view written) {
  const std::string& desk = config::GlobalConfig::Instance().QN_DOMAIN;
  std::string address(written);
  // Quotes and angle brackets would end the link tag into which the article reader writes the
  // address.
  if (address.empty() || address.find_first_of(" <>\"'\\\n\r\t") != std::string::npos) return {};
  if (address.find(':') == std::string::npos) address = desk + "/help/" + address;
  return core::IsSafeAddress(address) ? address : std::string();
}

// ---------------------------------------------------------------- letters

HelpDesk::Answer<std::vector<HelpRequest>> HelpDesk::GetRequests(CancelToken owner) {
  return AskForList<HelpRequest>("requests", "requests", owner);
}

HelpDesk::Answer<std::vector<HelpComment>> HelpDesk::GetComments(int64_t request, CancelToken owner) {
  return AskForList<HelpComment>("requests/" + std::to_string(request) + "/comments", "comments", owner);
}

HelpDesk::Answer<HelpRequest> HelpDesk::CreateRequest(std::string text) {
  return Post<HelpRequest>("requests", "request", text + kSplit + GetPlayerInfo());
}

HelpDesk::Answer<HelpComment> HelpDesk::AddComment(int64_t request, std::string text) {
  return Post<HelpComment>("requests/" + std::to_string(request) + "/comments", "comment", std::move(text));
}

// A text without the split comes back whole, as find then gives npos.
std::string HelpDesk::WithoutPlayerInfo(std::string text) { return text.substr(0, text.find(kSplit)); }

std::string HelpDesk::GetPlayerInfo() {
  const User& user = User::Instance();
  const app::Platform& phone = app::Platform::Instance();
  player::UserPrefs& prefs = player::UserPrefs::Instance();
  // The words and labels are fixed English, whatever the game's language.
  const auto word = [](bool is) { return is ? "True" : "False"; };
  const bool isLow = app::QualitySettingManager::Instance().IsAssetLow();
  return engine::Format("User ID: {}\nfirst version: {}-{}\ncur version: {}-{}\ndevice model: {}\n",
                        user.QNServer_UserID.Get(), prefs.UserFirstLaunchVersionName(phone.VersionName),
                        prefs.UserFirstLaunchVersionCode(phone.VersionCode), phone.VersionName,
                        phone.VersionCode, phone.DeviceModel) +
         engine::Format(
             "device os version: {}\nisLowDevice: {}\nCountry: {}\nIsPurchase: {}\nCurrent Level: {}",
             phone.DeviceOsVersion, word(isLow), phone.CurrentCountry, word(user.IsPurchaseGood),
             user.MaxLevel.Get());
}

// ---------------------------------------------------------------- what he hasn't read

int HelpDesk::NewMessagesCount() const {
  int count = 0;
  for (const auto& [letter, news] : m_news) count += news;
  return count;
}

// A letter that this phone meets for the first time was read on another.
int HelpDesk::NoteNews(const HelpRequest& letter) {
  HelpDeskData& data = HelpDeskData::Instance();
  const int count = letter.comment_count;
  // A new letter with 3 comments sets both counts to 3 and is no news. When it has 5, known rises
  // to 5 with one report, and news is 5 - 3 = 2. The next refresh with 5 reports nothing, and
  // nobody is notified, as news is still 2.
  if (!data.read.ContainsKey(letter.id)) data.read.Set(letter.id, count), data.known.Set(letter.id, count);
  if (data.known.Get(letter.id) < count) {
    data.known.Set(letter.id, count);
    analytics::Report("Feedback_Receive_Success");
  }
  // The count may be lower than what was read; that counts as no news and must not lower the sum.
  const int news = std::max(0, count - data.read.Get(letter.id));
  if (std::exchange(m_news[letter.id], news) != news)
    core::EventDispatcher::Notify(event::OnRefreshNewMessageCount);
  return news;
}

int HelpDesk::CommentsRead(int64_t letter) const { return HelpDeskData::Instance().read.Get(letter); }

void HelpDesk::MarkRead(int64_t letter, int comments) {
  HelpDeskData::Instance().read.Set(letter, comments);
  // known goes along, or the next NoteNews could report comments as received that he has already
  // read.
  HelpDeskData::Instance().known.Set(letter, comments);
  if (std::exchange(m_news[letter], 0) != 0) core::EventDispatcher::Notify(event::OnRefreshNewMessageCount);
}

void HelpDesk::StartTicketListAutoRefresh() {
  // Ends the former loop, so that starting again doesn't add a second one. The counts go too,
  // since letters missing from the next list would otherwise stay in NewMessagesCount.
  m_refresh.Cancel();
  m_news.clear();
  RefreshForEver(m_refresh.Token()).Start();
}

engine::Task<> HelpDesk::RefreshForEver(engine::CancelToken signedIn) {
  // 35 minutes after an answer, but 1 minute after a failure, so that news comes soon once the
  // desk can be reached again. A failure leaves the counts as they were.
  constexpr float kPause = 35 * 60, kOffline = 60;
  for (;;) {
    const auto letters = co_await GetRequests(signedIn);
    for (const HelpRequest& letter : letters.value_or(std::vector<HelpRequest>())) NoteNews(letter);
    co_await engine::RealSeconds(letters ? kPause : kOffline);
  }
}

}  // namespace home
