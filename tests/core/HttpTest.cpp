/*
 * Checks the HTTP client, the text helpers above it and the download module with its file cache,
 * against a small server on the loopback address. The server runs on its own thread, answers one
 * connection at a time and notes the paths in the order they came, so tests can prove how often
 * and in which order requests were sent. Results come back through tasks that need loop steps,
 * which Wait supplies on the test's thread. A test that holds the server has to let it go again
 * before it ends.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

#include "core/http/Http.h"
#include "core/http/HttpClient.h"
#include "core/http/RemoteDownloadDemo.h"
#include "core/http/RemoteDownloadModule.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace core;
using engine::Task;

// Answers one request at a time, by its path: "/404" with that status, "/slow" never, "/endless" with 17 MB, others
// with the path.
class Server {
 public:
  // The port stays 0, so the system picks a free one, and getsockname writes it back into the
  // address for the URL. Listening starts before the constructor returns, so a request can't come
  // too early. The thread starts last, when all it uses is ready.
  Server() : m_socket(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ::bind(m_socket, reinterpret_cast<sockaddr*>(&address), size);
    ::listen(m_socket, 16);
    ::getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    m_address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    m_thread = std::thread([this] { Run(); });
  }
  // Shutting the socket down makes the waiting accept fail, which ends Run and lets the join
  // return. The sockets are closed only after that, when the thread can't use them any more. If
  // isHeld were still true with a request in hand, the join would wait for ever.
  ~Server() {
    ::shutdown(m_socket, SHUT_RDWR);
    m_thread.join();
    ::close(m_socket);
    for (int connection : m_kept) ::close(connection);
  }
  std::string At(const std::string& path) const { return m_address + path; }
  std::atomic<bool> isHeld = false;  // answers nobody meanwhile
  std::string Seen() {               // the paths asked for so far
    std::lock_guard lock(m_mutex);
    return m_seen;
  }

 private:
  // Collects parts until the headers and as many body bytes as Content-Length tells have come,
  // since one read may deliver only a piece. Without that header the body counts as empty. If the
  // client closes early, what came so far is returned.
  static std::string ReadRequest(int connection) {
    std::string request;
    char part[8192];
    for (ssize_t count; (count = ::read(connection, part, sizeof part)) > 0;) {
      request.append(part, size_t(count));
      size_t body = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
      // "Content-Length: " has 16 characters, so the number starts there. The comparison with the
      // end of the headers keeps a match inside the body from counting.
      size_t wanted = length < body ? std::stoul(request.substr(length + 16)) : 0;
      if (body != std::string::npos && request.size() >= body + 4 + wanted) break;
    }
    return request;
  }
  // The next connection is accepted only when the current one is done, so m_seen shows the order
  // in which requests were taken up. A path is noted before the hold, so a held request is already
  // seen.
  void Run() {
    for (int connection; (connection = ::accept(m_socket, nullptr, nullptr)) >= 0;) {
      std::string request = ReadRequest(connection);
      // The path stands between the first two spaces, as in "GET /level HTTP/1.1".
      size_t start = request.find(' ') + 1;
      std::string path = request.substr(start, request.find(' ', start) - start);
      {
        std::lock_guard lock(m_mutex);
        m_seen += path + " ";
      }
      while (isHeld) std::this_thread::yield();
      if (path == "/slow") {
        // Left open without an answer, so the client runs into its own timeout rather than a
        // closed connection.
        m_kept.push_back(connection);
        continue;
      }
      // A POST gets its own body back, which lets a test read exactly what the client sent.
      std::string body = request.starts_with("POST") ? request.substr(request.find("\r\n\r\n") + 4) : path;
      if (path == "/endless") body.assign(17 << 20, 'x');
      std::string answer = "HTTP/1.1 " + std::string(path == "/404" ? "404 Not Found" : "200 OK") +
                           "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
                           "\r\n\r\n" + body;
      // MSG_NOSIGNAL turns a client that has hung up into a failed send; otherwise SIGPIPE would
      // end the whole test process.
      [[maybe_unused]] ssize_t written = ::send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
      ::close(connection);
    }
  }
  int m_socket;
  std::string m_address;
  std::mutex m_mutex;
  std::string m_seen;  // guarded by the mutex
  // Needs no lock: Run fills it, and the destructor reads it after the join.
  std::vector<int> m_kept;
  std::thread m_thread;
};

struct HttpTest : testing::Test {
  tests::TemporaryFolder folder;
  Server server;
  engine::LogCapture log;
  // Exempts the loopback address from a proxy set in the environment, which couldn't reach this
  // server.
  void SetUp() override {
    ::setenv("no_proxy", "127.0.0.1", 1);
    engine::Loop::Reset();
  }
  void TearDown() override { engine::Loop::Reset(); }

  // Steps the loop with a pause of 1 ms, up to 5000 times, so a task has at least five seconds
  // before this throws. An exception kept in the task comes out of await_resume, which the
  // EXPECT_THROW checks count on.
  template <class T>
  static T Wait(Task<T> task) {
    for (int i = 0; i < 5000 && !task.IsDone(); ++i) {
      engine::Loop::RunSteps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    if (!task.IsDone()) throw std::logic_error("the task has no result");
    return task.await_resume();
  }
  static std::string ReadFile(const std::string& path) {
    return engine::Files::Read(path).value_or("no file");
  }
};

TEST_F(HttpTest, AnswersArrive) {
  EXPECT_EQ(Wait(Utility::Http::Get(server.At("/level"))), "/level");
  // The space turns into %20 and the & within a value into %26, so it can't be taken for the sign
  // between two fields.
  EXPECT_EQ(Wait(Utility::Http::Post(server.At("/form"),
                                     std::map<std::string, std::string>{{"a b", "1&2"}, {"c", "3"}})),
            "a%20b=1%262&c=3");
  std::vector<HttpFormPart> parts{{.name = "note", .data = "hi"},
                                  {.name = "face", .data = "\x89PNG", .fileName = "face.png"}};
  std::string form = Wait(Utility::Http::Post(server.At("/form"), parts));
  EXPECT_NE(form.find("name=\"note\"\r\n\r\nhi\r\n"), std::string::npos) << form;
  EXPECT_NE(form.find("filename=\"face.png\""), std::string::npos) << form;
  EXPECT_THROW(Wait(Utility::Http::Get(server.At("/404"))), std::runtime_error);
  // The same 404 that makes Http::Get throw is an ordinary response here: it has a status, and
  // error stays empty because the transfer itself worked.
  HttpResponse missing = Wait(HttpClient::Send({.url = server.At("/404")}));
  EXPECT_EQ(missing.status, 404);
  EXPECT_FALSE(missing.IsOk());
  EXPECT_TRUE(missing.error.empty());
  // A scheme other than the web's is refused with an error, even though the file may exist.
  EXPECT_FALSE(Wait(HttpClient::Send({.url = "file:///etc/passwd"})).error.empty());
}

TEST_F(HttpTest, RequestsInTurnNeedNoFrame) {
  // Gets the last response and names the request to follow, or nothing to end the turn. As the
  // server echoes the path, the turn runs /first, /second, /third and stops.
  const auto next = [this](const HttpResponse& last) -> std::optional<HttpRequest> {
    if (last.body == "/third") return std::nullopt;
    return HttpRequest{.url = server.At(last.body == "/first" ? "/second" : "/third")};
  };
  auto turn = HttpClient::Send({.url = server.At("/first"), .next = next, .line = "a"});
  // Being in the same line, this one has to wait for the whole turn, not just for /first.
  auto later = HttpClient::Send({.url = server.At("/later"), .line = "a"});
  const double end = engine::Time::Real() + 20;
  // No loop step is run here on purpose: the follow-up requests must go out without the main
  // thread. The end time keeps a failure from waiting for ever.
  while (!server.Seen().ends_with("/later ") && engine::Time::Real() < end)
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(server.Seen(), "/first /second /third /later ");
  // The task of a turn yields only its last response.
  EXPECT_EQ(Wait(std::move(turn)).body, "/third");
  EXPECT_EQ(Wait(std::move(later)).body, "/later");
}

TEST_F(HttpTest, AnAnswerThatWouldFillTheMemoryIsAFailure) {
  EXPECT_FALSE(Wait(HttpClient::Send({.url = server.At("/endless")})).IsOk());
}

TEST_F(HttpTest, ATimeoutIsAWarningAndCountsRealTime) {
  // Scaled time stands still at 0, so the timeout below can pass only if it counts real time.
  engine::Time::SetScale(0);
  // A timeout gives an empty text and a warning, not an exception like the 404 above.
  EXPECT_EQ(Wait(Utility::Http::Get(server.At("/slow"), 0.05f)), "");
  EXPECT_TRUE(log.Has("HttpPost " + server.At("/slow") + " be canceled!"));
}

TEST_F(HttpTest, AFileIsFetchedOnce) {
  std::string url = server.At("/portrait.png?size=2");
  DownloadResult first = Wait(RemoteDownloadModule::DownloadFileAsync(url));
  ASSERT_TRUE(first.Success) << first.Error;
  EXPECT_FALSE(first.FromCache);
  // The extension comes from the path alone, without "?size=2".
  EXPECT_TRUE(first.LocalPath.ends_with(".png"));
  EXPECT_EQ(ReadFile(first.LocalPath), "/portrait.png?size=2");
  DownloadTextResult second = Wait(RemoteDownloadModule::DownloadTextAsync(url));
  EXPECT_TRUE(second.FromCache);
  EXPECT_EQ(second.Text, "/portrait.png?size=2");
  // The cached text is no picture, so decoding fails, but without asking the server again, as the
  // single path below proves.
  EXPECT_EQ(Wait(RemoteDownloadModule::DownloadSpriteAsync(url)).Error, "Failed to decode texture.");
  EXPECT_EQ(server.Seen(), "/portrait.png?size=2 ");
  EXPECT_FALSE(Wait(RemoteDownloadModule::DownloadFileAsync(url, {.Overwrite = true})).FromCache);
}

// As the help has them, of large phones.
TEST_F(HttpTest, AScreenshotIsShownAndWhatWouldFillTheMemoryIsNot) {
  // Writes the picture to the place where the cache looks for this URL, so that only loading is
  // tested and no such file has to travel. The folder must be made first, as no download has done
  // it.
  const auto isShown = [this](int width, int height) {
    const std::string url = server.At("/" + std::to_string(width) + ".png");
    const std::string file = RemoteDownloadModule::GetCachedFilePath(url);
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    engine::Files::Write(file, engine::Picture(width, height).ToPng());
    return Wait(RemoteDownloadModule::DownloadTextureAsync(url)).Success;
  };
  // That is 4,608,000 pixels, against 16,000,000 for the refused one.
  EXPECT_TRUE(isShown(1440, 3200));
  EXPECT_FALSE(isShown(4000, 4000));
}

TEST_F(HttpTest, AFailureLeavesTheKeptFile) {
  // The subfolder is cleaned to "demo/img/x": backslashes count as separators, and "..", "." and
  // empty parts are dropped, so the file stays below the cache root. The slash in the key becomes
  // "_", and the extension gets its dot.
  DownloadOptions options{.CacheKey = "a/b", .SubDirectory = "..\\demo//img/./x", .FileExtension = "txt"};
  DownloadResult kept = Wait(RemoteDownloadModule::DownloadFileAsync(server.At("/good"), options));
  EXPECT_EQ(kept.LocalPath, RemoteDownloadModule::CacheRootPath() + "/demo/img/x/a_b.txt");
  options.Overwrite = true;
  DownloadResult failed = Wait(RemoteDownloadModule::DownloadFileAsync(server.At("/404"), options));
  EXPECT_EQ(failed.Error, "Http status code: 404");
  EXPECT_EQ(ReadFile(kept.LocalPath), "/good");
  // A failed download is tried once more by default, hence /404 twice.
  EXPECT_EQ(server.Seen(), "/good /404 /404 ");
  int files = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.Path()))
    files += entry.is_regular_file();
  // Only the kept file is there, so the failed attempts left no partial file behind.
  EXPECT_EQ(files, 1);
  EXPECT_EQ(Wait(RemoteDownloadModule::DownloadFileAsync("")).Error, "Url is empty.");
  EXPECT_EQ(Wait(RemoteDownloadModule::DownloadFileAsync("ftp://x/y")).Error, "Url is invalid: ftp://x/y");
}

TEST_F(HttpTest, TheMostUrgentComesNextAndEqualRequestsShareOneTransfer) {
  // 0 is raised to 1. With a single place the order of the transfers is fully determined.
  RemoteDownloadModule::SetMaxConcurrentDownloads(0);
  EXPECT_EQ(RemoteDownloadModule::MaxConcurrentDownloads(), 1);
  // While /first is held it occupies the only place, so all the others queue up before one is
  // chosen.
  server.isHeld = true;
  std::vector<Task<DownloadResult>> tasks;
  auto ask = [&](const char* path, DownloadPriority priority) {
    tasks.push_back(RemoteDownloadModule::DownloadFileAsync(server.At(path), {.Priority = priority}));
  };
  ask("/first", DownloadPriority::Low);
  ask("/normal", DownloadPriority::Normal);
  ask("/late", DownloadPriority::Low);
  ask("/high", DownloadPriority::High);
  // Joins the waiting /late and lifts it from Low to Critical: it is fetched once, right after
  // /first, and both tasks succeed.
  ask("/late", DownloadPriority::Critical);
  ask("/face1", DownloadPriority::Low);
  ask("/face2", DownloadPriority::Low);
  server.isHeld = false;
  for (auto& task : tasks) EXPECT_TRUE(Wait(std::move(task)).Success);
  // Among the two equal Low requests left at the end, the one asked for last goes first.
  EXPECT_EQ(server.Seen(), "/first /late /high /normal /face2 /face1 ");
  // The limit belongs to the module and not to this test, so it is put back for the tests that
  // follow.
  RemoteDownloadModule::SetMaxConcurrentDownloads(4);
}

TEST_F(HttpTest, WhatIsInNoHurryNeverTakesAllPlaces) {
  std::vector<Task<DownloadResult>> blocked;
  for (const char* face : {"1", "2", "3", "4"}) {
    // Each request has its own key, or the four equal URLs would share one transfer and block only
    // one place. Without a retry they are over after one second.
    const DownloadOptions options{
        .CacheKey = face, .TimeoutSeconds = 1, .RetryCount = 0, .Priority = DownloadPriority::Low};
    blocked.push_back(RemoteDownloadModule::DownloadFileAsync(server.At("/slow"), options));
  }
  EXPECT_TRUE(Wait(RemoteDownloadModule::DownloadFileAsync(server.At("/help"))).Success);
  // At most three times "/slow " may come before /help, which puts it at index 18 or less. If
  // /help were missing, find would give the largest number and fail as well.
  EXPECT_LE(server.Seen().find("/help"), std::string("/slow /slow /slow ").size())
      << "three go ahead at most";
  for (auto& face : blocked) EXPECT_FALSE(Wait(std::move(face)).Success);
}

TEST_F(HttpTest, TheDemoShowsWhatItFetched) {
  auto* demo = engine::Node::Create("Demo")->Add<RemoteDownloadDemo>();
  demo->m_TextUrl = server.At("/hello");
  demo->m_ImageUrl = server.At("/hello");
  demo->RunDemo();
  // The second run cancels the first, which the log line about cancelling shows.
  demo->RunDemo();
  for (int i = 0; i < 5000 && !log.Has("Image download failed: Failed to decode texture."); ++i) {
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(log.Has("Remote download demo canceled."));
  EXPECT_TRUE(log.Has("Text downloaded. FromCache=false\n/hello"));
  EXPECT_TRUE(log.Has("Image download failed: Failed to decode texture."));
}

TEST_F(HttpTest, DroppedRequestsCancelWhoWaits) {
  server.isHeld = true;
  bool cancelled = false;
  // Url and flag are passed as arguments, because the temporary lambda is gone while the coroutine
  // still waits; captures would be gone with it.
  [](std::string url, bool& cancelled) -> Task<> {
    try {
      co_await RemoteDownloadModule::DownloadFileAsync(url);
    } catch (const engine::Cancelled&) {
      cancelled = true;
    }
  }(server.At("/x"), cancelled)
                                              .Start();
  RemoteDownloadModule::ClearInflightTasks();
  engine::Loop::RunSteps(2);
  EXPECT_TRUE(cancelled);
  // Without this the server's thread would spin on, and neither the next request nor the
  // destructor could finish. The same URL must then work anew.
  server.isHeld = false;
  EXPECT_TRUE(Wait(RemoteDownloadModule::DownloadFileAsync(server.At("/x"))).Success);
}

}  // namespace
