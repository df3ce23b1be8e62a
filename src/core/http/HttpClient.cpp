/*
 * Runs HTTP transfers with libcurl on one worker thread while the callers wait in coroutines. Send
 * puts a Transfer into the worker's queue and polls its isDone flag; the worker opens it, drives
 * it together with the others, closes it and sets the flag. Both sides share ownership of the
 * Transfer, so either may let go first. Requests with the same non-empty line run one after
 * another, and a request may name a following one, which takes its place. The functions at the end
 * take addresses apart and encode text.
 */
#include "core/http/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "core/http/RootCertificates.h"
#include "engine/base/Guard.h"

namespace core {
namespace {

// The request is filled in before the worker gets it, and the response is read only after isDone.
// In between both belong to the worker, so just the two flags need to be atomic.
struct Transfer {
  HttpRequest request;
  HttpResponse response;
  std::atomic<bool> isDone = false, isGivenUp = false;

  CURL* handle = nullptr;  // from here on the worker's own
  curl_slist* headers = nullptr;
  curl_mime* form = nullptr;
  std::FILE* file = nullptr;
  int64_t received = 0;
  char error[CURL_ERROR_SIZE] = {};

  ~Transfer() {
    FreeLists();
    if (file) std::fclose(file);
  }
  // Leaves null behind, so it can run again in the destructor after GoesOn has called it. curl
  // uses both lists during a transfer, so they have to stay until the handle is closed.
  void FreeLists() {
    curl_slist_free_all(std::exchange(headers, nullptr));
    curl_mime_free(std::exchange(form, nullptr));
  }
  int64_t LongestBody() const;
  bool Open();
  void Close(CURLcode result);
  bool GoesOn();
  static size_t OnData(char* data, size_t one, size_t count, void* self);
};

int64_t Transfer::LongestBody() const {
  constexpr int64_t kInMemory = 16 << 20;
  // The request's own limit comes first. Without one a file may grow freely, while a body in
  // memory ends at 16 << 20 = 16777216 bytes.
  if (request.longestBody) return request.longestBody;
  return file ? std::numeric_limits<int64_t>::max() : kInMemory;
}

size_t Transfer::OnData(char* data, size_t, size_t count, void* self) {
  auto& transfer = *static_cast<Transfer*>(self);
  transfer.received += int64_t(count);
  // Any result other than count makes curl end the transfer with a write error.
  if (transfer.received > transfer.LongestBody()) return 0;
  if (transfer.file) return std::fwrite(data, 1, count, transfer.file);
  transfer.response.body.append(data, count);
  return count;
}

// Sets up the handle from the request. The options point into this object, so it must stay in
// place and its request unchanged until Close. False means that the file couldn't be opened; then
// there is no handle.
bool Transfer::Open() {
  if (!request.saveTo.empty() && !(file = std::fopen(request.saveTo.c_str(), "wb"))) {
    response.error = request.saveTo + " can't be written";
    return false;
  }
  handle = curl_easy_init();
  for (const auto& [name, value] : request.headers) {
    headers = curl_slist_append(headers, (name + ": " + value).c_str());
  }
  curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  if (const std::string& roots = RootCertificates(); !roots.empty()) {
    // Not copied: the text from RootCertificates() has to outlive the transfer.
    curl_blob blob{const_cast<char*>(roots.data()), roots.size(), CURL_BLOB_NOCOPY};
    curl_easy_setopt(handle, CURLOPT_CAINFO_BLOB, &blob);
  }
  // Newer ones share a connection, and a request that has waited in vain leaves it to the next. After a change of network
  // it is dead.
  curl_easy_setopt(handle, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
  curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, request.followsRedirections ? 1L : 0L);
  curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
  curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
  // Keeps curl from using signals for its timeouts, which don't go well with several threads.
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
  curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, error);
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &OnData);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
  // Rounded up, because a timeout of 0.0004 seconds would otherwise become 0 and so no limit at
  // all.
  curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(std::ceil(request.timeout * 1000)));  // 0: none
  curl_easy_setopt(handle, CURLOPT_QUICK_EXIT,
                   1L);  // else the end of one waits for its name, and all others with it
  if (request.stallTimeout > 0) {
    // Whole seconds and at least one: 2.9 counts as 2, and 0.5 as 1 instead of a 0 that would
    // switch the check off.
    long seconds = std::max(1L, long(request.stallTimeout));
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, seconds);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, seconds);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
  }
  // A form goes before everything else: with one, method and body aren't looked at.
  if (!request.form.empty()) {
    form = curl_mime_init(handle);
    for (const HttpFormPart& each : request.form) {
      curl_mimepart* part = curl_mime_addpart(form);
      curl_mime_name(part, each.name.c_str());
      curl_mime_data(part, each.data.data(), each.data.size());
      if (!each.fileName.empty()) curl_mime_filename(part, each.fileName.c_str());
      if (!each.contentType.empty()) curl_mime_type(part, each.contentType.c_str());
    }
    curl_easy_setopt(handle, CURLOPT_MIMEPOST, form);
  } else if (request.method == "HEAD") {
    curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
  } else if (request.method != "GET" || !request.body.empty()) {
    // The size is given, so the body may contain zero bytes. curl doesn't copy it and reads it
    // from the request while sending.
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
    if (request.method != "POST") curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }
  return true;
}

void Transfer::Close(CURLcode result) {
  if (handle) {
    // The status has to be fetched before the handle is cleaned up.
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    response.status = int(status);
    curl_easy_cleanup(std::exchange(handle, nullptr));
  }
  // Closing writes out what is still buffered, so a full disk may show only here. The file is
  // closed whatever the result was.
  if (file && std::fclose(std::exchange(file, nullptr)) != 0 && result == CURLE_OK)
    result = CURLE_WRITE_ERROR;
  // A message from Open stays. Otherwise curl's detailed text is preferred, and its general one
  // serves when there is none.
  if (result != CURLE_OK && response.error.empty())
    response.error = *error ? error : curl_easy_strerror(result);
  response.isTimeout = result == CURLE_OPERATION_TIMEDOUT;
}

// Asks the request's callback, on the worker thread, for a request to follow this response. If
// there is one, the Transfer is reset for it and the waiting caller sees only the last response.
// The callback and the line are handed on, so the chain can continue and keeps its place.
bool Transfer::GoesOn() {
  std::optional<HttpRequest> following;
  if (request.next) engine::Guarded("what follows a request", [&] { following = request.next(response); });
  if (!following) return false;
  following->next = std::move(request.next);
  following->line = std::move(request.line);
  request = std::move(*following);
  response = {};
  received = 0;
  *error = 0;
  FreeLists();
  return true;
}

// One thread for all transfers.
class Worker {
 public:
  static Worker& Instance() {
    static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)started;
    static Worker worker;  // ends before what was started above is cleaned up
    return worker;
  }

  void Add(std::shared_ptr<Transfer> transfer) {
    std::lock_guard lock(m_mutex);
    m_new.push_back(std::move(transfer));
    Wake();
  }
  // A wake-up that comes before the worker sleeps isn't lost: the next poll returns at once.
  void Wake() { curl_multi_wakeup(m_multi); }

 private:
  Worker() : m_multi(curl_multi_init()), m_thread([this] { Run(); }) {}
  // The flag is set before the wake-up, so the woken loop sees it. The multi handle may go only
  // after the thread that uses it has ended.
  ~Worker() {
    m_ends = true;
    Wake();
    m_thread.join();
    curl_multi_cleanup(m_multi);
  }

  void Run() {
    while (!m_ends) {
      // Before TakeNew, so that a line freed by a transfer given up can be used in the same round.
      GiveUp();
      TakeNew();
      int running = 0, left = 0;
      curl_multi_perform(m_multi, &running);
      while (CURLMsg* message = curl_multi_info_read(m_multi, &left)) {
        if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
      }
      constexpr int kLongest = 1000;  // milliseconds; with nothing under way it sleeps until it is woken
      curl_multi_poll(m_multi, nullptr, 0, m_running.empty() ? std::numeric_limits<int>::max() : kLongest,
                      nullptr);
    }
    while (!m_running.empty()) End(m_running.begin()->first, CURLE_ABORTED_BY_CALLBACK);
  }

  void TakeNew() {
    {
      std::lock_guard lock(m_mutex);
      // New ones go behind those already waiting, which keeps the order within a line. If A runs
      // and B and C wait, B begins when A ends, and C then finds the line taken by B.
      m_waiting.insert(m_waiting.end(), m_new.begin(), m_new.end());
      m_new.clear();
    }
    // Outside the lock, so that Add doesn't have to wait while files and handles are opened.
    for (auto& transfer : std::exchange(m_waiting, {})) {
      if (IsTaken(transfer->request.line)) {
        m_waiting.push_back(std::move(transfer));
      } else {
        Begin(std::move(transfer));
      }
    }
  }
  bool IsTaken(const std::string& line) const {
    const auto isOfIt = [&](const auto& running) { return running.second->request.line == line; };
    // An empty line means no line: such transfers run side by side.
    return !line.empty() && std::ranges::any_of(m_running, isOfIt);
  }

  void Begin(std::shared_ptr<Transfer> transfer) {
    if (!transfer->isGivenUp && transfer->Open()) {
      curl_multi_add_handle(m_multi, transfer->handle);
      m_running.emplace(transfer->handle, std::move(transfer));
    } else {
      // Reached without a handle. If Open failed, its message is kept and this code only marks the
      // failure.
      transfer->Close(CURLE_WRITE_ERROR);
      transfer->isDone = true;
    }
  }

  void GiveUp() {
    // Collected first, because End takes entries out of m_running and would invalidate the loop's
    // iterator.
    std::vector<CURL*> handles;
    for (auto& [handle, transfer] : m_running) {
      if (transfer->isGivenUp) handles.push_back(handle);
    }
    for (CURL* handle : handles) End(handle, CURLE_ABORTED_BY_CALLBACK);
  }

  // Taken out of m_running first, which frees the line, and off the multi handle before Close
  // destroys the handle. A following request begins right here, ahead of others waiting in its
  // line.
  void End(CURL* handle, CURLcode result) {
    auto transfer = std::move(m_running.extract(handle).mapped());
    curl_multi_remove_handle(m_multi, handle);
    transfer->Close(result);
    if (!m_ends && !transfer->isGivenUp && transfer->GoesOn()) {
      Begin(std::move(transfer));
    } else {
      // Set last: from here on the waiting side may move the response away.
      transfer->isDone = true;
    }
    Wake();  // for what follows, and for who waits in its line
  }

  CURLM* m_multi;
  std::mutex m_mutex;
  std::vector<std::shared_ptr<Transfer>> m_new;  // guarded by the mutex
  std::vector<std::shared_ptr<Transfer>> m_waiting;
  // By handle, since that is how curl's messages name a transfer.
  std::unordered_map<CURL*, std::shared_ptr<Transfer>> m_running;
  std::atomic<bool> m_ends = false;
  std::thread m_thread;  // last: it uses all of the above
};

// Gives the transfer up when nobody waits for it any more.
struct Waiting {
  // A plain int, so Waiting objects and IsBusy have to stay on one thread.
  static inline int s_count = 0;
  std::shared_ptr<Transfer> transfer = std::make_shared<Transfer>();
  Waiting() { ++s_count; }
  Waiting(const Waiting&) = delete;
  ~Waiting() {
    --s_count;
    if (transfer->isDone) return;
    transfer->isGivenUp = true;
    Worker::Instance().Wake();
  }
};

std::string UrlPart(CURLU* url, CURLUPart part) {
  char* text = nullptr;
  if (curl_url_get(url, part, &text, 0) != CURLUE_OK) return {};
  std::string copy = text;
  curl_free(text);
  return copy;
}

}  // namespace

// The Waiting object lives in the coroutine, so destroying the task before the answer has come
// runs its destructor and gives the transfer up.
engine::Task<HttpResponse> HttpClient::Send(HttpRequest request, engine::CancelToken) {
  Waiting waiting;
  waiting.transfer->request = std::move(request);
  Worker::Instance().Add(waiting.transfer);
  co_await engine::Until([&waiting] { return waiting.transfer->isDone.load(); });
  co_return std::move(waiting.transfer->response);
}

bool HttpClient::IsBusy() { return Waiting::s_count > 0; }

std::optional<Url> ParseUrl(const std::string& url) {
  std::unique_ptr<CURLU, void (*)(CURLU*)> parsed(curl_url(), curl_url_cleanup);
  if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK)
    return {};
  Url parts{UrlPart(parsed.get(), CURLUPART_SCHEME), UrlPart(parsed.get(), CURLUPART_HOST),
            UrlPart(parsed.get(), CURLUPART_PATH)};
  if (parts.scheme.empty() || parts.host.empty()) return {};
  return parts;
}

bool IsSafeAddress(const std::string& url) {
  const std::optional<Url> parts = ParseUrl(url);
  if (!parts) return false;
  const bool isOnThisMachine = parts->host == "127.0.0.1" || parts->host == "localhost";
  return parts->scheme == "https" || (parts->scheme == "http" && isOnThisMachine);
}

std::string UrlEncode(const std::string& text) {
  char* encoded = curl_easy_escape(nullptr, text.data(), int(text.size()));
  // curl returns null when it fails, which becomes an empty text here.
  std::string copy = encoded ? encoded : "";
  curl_free(encoded);
  return copy;
}

}  // namespace core
