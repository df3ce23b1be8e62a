#pragma once
// Requests to web servers. They run beside the game; the answer comes back to the main thread.
//
//   HttpRequest request{.url = address, .timeout = 5};
//   HttpResponse answer = co_await HttpClient::Send(request, Alive());
//   if (answer.IsOk()) ...
//
// Several in turn need no frame of the game between them, as there is none in the background: see HttpRequest::next.
// Certificates are checked, redirections followed, compressed answers unpacked.
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/loop/Task.h"

namespace core {

struct HttpFormPart {
  std::string name, data;
  std::string fileName, contentType;  // for a file
};

struct HttpResponse {
  int status = 0;  // 0: there was no answer
  std::string body;
  std::string error;  // why there is no whole answer; empty when there is one, whatever its status
  bool isTimeout = false;
  bool IsOk() const { return error.empty() && status >= 200 && status < 300; }
};

struct HttpRequest {
  std::string url;  // http or https
  std::string method = "GET";
  std::vector<std::pair<std::string, std::string>> headers;
  std::string body;
  std::vector<HttpFormPart> form;   // posted in place of the body
  float timeout = 0;                // real seconds until the whole answer is there; 0: as long as it takes
  float stallTimeout = 0;           // real seconds in which nothing arrives
  std::string saveTo;               // the answer's body goes to this file instead of into memory
  int64_t longestBody = 0;          // bytes; a longer one is a failure. 0: 16 MB, or whatever a file can take
  bool followsRedirections = true;  // not for what is meant for one server alone, as a session is
  // What follows the answer, if anything; asked on the requests' own thread, after each of them. The last answer is the
  // one that is waited for.
  std::function<std::optional<HttpRequest>(const HttpResponse&)> next;
  std::string line;  // those of a line wait for each other, and for all that follows them
};

class HttpClient {
 public:
  // Never fails by an exception. Cancelling the owner gives the request up.
  static engine::Task<HttpResponse> Send(HttpRequest request, engine::CancelToken owner = {});
  static bool IsBusy();  // somebody waits for an answer
};

struct Url {
  std::string scheme, host, path;
};
std::optional<Url> ParseUrl(const std::string& url);  // nothing unless it names a scheme and a host
bool IsSafeAddress(const std::string& url);  // https, or http from this machine: nobody on the way changes it
std::string UrlEncode(const std::string& text);

}  // namespace core
