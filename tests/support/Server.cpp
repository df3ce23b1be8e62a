#include "support/Server.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>

#include "config/ContentSource.h"
#include "config/GlobalConfig.h"
#include "core/time/TimeUtils.h"
#include "engine/content/Content.h"
#include "player/User.h"
#include "support/Content.h"
#include "support/Pictures.h"

namespace tests {

using engine::Json;

Server::Server(const std::string& data, const std::string& packages) {
  int out[2];
  // The flag closes both ends in the child at exec. The copy that dup2 puts on stdout doesn't
  // inherit it, so that one stays open for the script.
  if (::pipe2(out, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
  const std::string script = SourceFolder() / "tools/serve/serve.py";
  m_process = ::fork();
  if (m_process == 0) {
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);  // a test that dies leaves none behind
    ::dup2(out[1], STDOUT_FILENO);
    ::execl("/usr/bin/python3", "python3", script.c_str(), "--port", "0", "--alone", "--experiments", "",
            "--data", data.c_str(), "--packages", packages.c_str(), nullptr);
    ::_exit(1);
  }
  ::close(out[1]);
  std::string line;
  // Blocks until the script has printed a whole line. If exec fails, the child exits, its end of
  // the pipe closes, read returns 0 and the check below throws. That works only because the parent
  // has closed its own copy of the writing end.
  for (char letter; ::read(out[0], &letter, 1) == 1 && letter != '\n';) line += letter;
  ::close(out[0]);
  const size_t start = line.find("http");
  if (start == std::string::npos) throw std::runtime_error("the server doesn't start: " + line);
  m_address = line.substr(start, line.find(' ', start) - start);
  Use(m_address);
  Tell(Json::Object{{"time", core::TimeUtils::GetTotalSecondsSince1970UTC()}});
}

void Server::Use(const std::string& address) {
  const std::string table = "tables/appconstconfig.json";
  const auto packed = config::EncodeContent(table, ReadContent(table));
  engine::Content::AddBuiltIn(packed.name, packed.bytes);
  config::GlobalConfig::Instance().UseServer(address);
}

Server::~Server() {
  config::GlobalConfig::Instance().UseServer({});
  ::kill(m_process, SIGKILL);
  ::waitpid(m_process, nullptr, 0);
}

Json Server::Tell(const std::string& server, const Json& order) {
  std::string answer;
  const std::string body = order.Dump(), address = server + "/control";
  CURL* handle = curl_easy_init();
  curl_easy_setopt(handle, CURLOPT_URL, address.c_str());
  curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");
  curl_slist* headers = curl_slist_append(nullptr, "Content-Type: application/json");
  curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
  // curl keeps only the pointer, so `body` has to live until the transfer is over.
  curl_easy_setopt(handle, CURLOPT_POSTFIELDS, body.c_str());
  // curl may call this several times for one answer, hence the append. Returning anything but
  // `count` would abort the transfer. The plus makes a plain function pointer of the lambda, which
  // a variadic call needs.
  curl_easy_setopt(
      handle, CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t count, void* text) {
        static_cast<std::string*>(text)->append(data, count);
        return count;
      });
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, &answer);
  curl_easy_setopt(handle, CURLOPT_TIMEOUT, 60L);
  const CURLcode result = curl_easy_perform(handle);
  curl_easy_cleanup(handle);
  curl_slist_free_all(headers);
  // Thrown only now, when the handle and the headers have been freed.
  if (result != CURLE_OK) throw std::runtime_error(curl_easy_strerror(result));
  return Json::Parse(answer, "/control");
}

void Server::Next(const std::string& on, const std::string& what, Json::Object more) {
  more.emplace_back("on", on);
  more.emplace_back("do", what);
  Tell(Json::Object{{"rule", Json(std::move(more))}});
}
void Server::SetTime(const core::DateTime& now) {
  Tell(Json::Object{{"time", core::TimeUtils::DateTimeToTimestamp(now)}});
  player::User::Instance().FixAppTime(now);
}
void Server::Forget() { Tell(Json::Object{{"forget", true}}); }
Json::Array Server::Rows(const std::string& sql) { return Tell(Json::Object{{"sql", sql}})["rows"].Items(); }

int Server::Asked(const std::string& on) {
  // An empty order changes nothing here and is sent for the "seen" list in its answer. If that
  // holds "/a", "/b" and "/a", Asked("/a") gives 2 and Asked() gives 3.
  const Json told = Tell(Json::Object());
  int count = 0;
  for (const Json& each : told["seen"].Items()) count += on.empty() || each["on"].AsString() == on;
  return count;
}

}  // namespace tests
