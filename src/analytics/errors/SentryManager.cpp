/*
 * Leaves a report in a file when the process dies, and sends it at a later start. Init starts
 * SendLast for the previous report, fills s_ready with the path and the head, and has Watch
 * install the handlers. On a crash, OnCrash calls WriteReport, which works from those buffers, and
 * then passes the signal on. The file holds the four lines of Head, one line with the reason, and
 * the trace; SendLast reads them back in that order, so both sides must change together.
 */
#include "analytics/errors/SentryManager.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <signal.h>
#include <unistd.h>
#include <unwind.h>

#include <charconv>
#include <cstring>
#include <sstream>

#include "app/device/Platform.h"
#include "app/device/SdkManager.h"
#include "config/GameSettings.h"
#include "config/GlobalConfig.h"
#include "core/DebugView.h"
#include "core/http/HttpClient.h"
#include "core/utils/UniqueId.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "player/User.h"

namespace analytics {

using app::SdkManager;

namespace {

// While it dies, the game may only copy what lies ready.
struct Ready {
  char path[512] = {};
  char head[512] = {};    // the report's id, the version, its code, the player: a line each
  char reason[512] = {};  // of a failure that nobody has caught
} s_ready;

template <size_t Size>
void Copy(char (&to)[Size], const std::string& text) {
  // Text beyond 511 characters is cut. The last byte is never written and stays zero from static
  // initialisation, so the text always ends; strncpy also clears what a longer earlier text left
  // behind.
  std::strncpy(to, text.c_str(), Size - 1);
}

void Write(int file, const char* text) { (void)!::write(file, text, std::strlen(text)); }

struct Trace {
  int file;
  // Keeps the trace short when endless recursion has filled the stack with callers.
  int left = 48;  // lines
};

// "game(Name+0x1f)", or the place in the file where that has no names.
_Unwind_Reason_Code WriteCaller(_Unwind_Context* caller, void* data) {
  Trace& trace = *static_cast<Trace*>(data);
  const uintptr_t place = _Unwind_GetIP(caller);
  // Zeroed, so that for an unknown place the names are null and the base is 0; the distance is
  // then the whole address.
  Dl_info known{};
  ::dladdr(reinterpret_cast<void*>(place), &known);
  const auto begin = reinterpret_cast<uintptr_t>(known.dli_sname ? known.dli_saddr : known.dli_fbase);
  char distance[20] = "";
  // to_chars writes no end mark. The array is zero-filled and its last byte is kept out of reach;
  // 16 hex digits fit in the other 19. A place 0x501f in a function at 0x5000 gives "1f".
  std::to_chars(distance, std::end(distance) - 1, place - begin, 16);
  for (const char* text :
       std::initializer_list<const char*>{known.dli_fname ? known.dli_fname : "", "(",
                                          known.dli_sname ? known.dli_sname : "", "+0x", distance, ")\n"})
    Write(trace.file, text);
  return --trace.left > 0 ? _URC_NO_REASON : _URC_END_OF_STACK;
}

void WriteReport(int signal) {
  // O_TRUNC replaces an earlier report that hasn't been sent yet.
  const int file = ::open(s_ready.path, O_WRONLY | O_CREAT | O_TRUNC, 0600);
  if (file < 0) return;
  Write(file, s_ready.head);
  const char* name = signal == SIGSEGV || signal == SIGBUS ? "bad memory access"
                     : signal == SIGFPE                    ? "bad arithmetic"
                     : signal == SIGILL                    ? "bad instruction"
                                                           : "aborted";
  // OnUncaught fills the reason before it aborts, so an uncaught exception is told by its own text
  // instead of "aborted".
  Write(file, *s_ready.reason ? s_ready.reason : name);
  Write(file, "\n");
  Trace trace{file};
  _Unwind_Backtrace(&WriteCaller, &trace);
  ::close(file);
}

constexpr int kCrashes[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};
struct sigaction s_before[NSIG];

// Who has listened before hears of it next: some phones do in every program, and so does a debugging tool.
void OnCrash(int signal, siginfo_t* info, void* context) {
  WriteReport(signal);
  const struct sigaction& before = s_before[signal];
  // The flag tells which of the two handler fields is in use, as they may share the same memory.
  if (before.sa_flags & SA_SIGINFO) {
    before.sa_sigaction(signal, info, context);
  } else if (before.sa_handler != SIG_DFL && before.sa_handler != SIG_IGN) {
    before.sa_handler(signal);
  }
  ::raise(signal);  // the system does the rest, as if nobody had looked
}

void OnUncaught() {
  try {
    // Rethrowing is the way to get at the exception's type. If terminate was called without one,
    // the reason stays empty.
    if (const auto error = std::current_exception()) std::rethrow_exception(error);
  } catch (const std::exception& e) {
    std::strncpy(s_ready.reason, e.what(), sizeof s_ready.reason - 1);
  } catch (...) {}
  // Raises SIGABRT, which brings OnCrash into play and with it the report.
  std::abort();
}

void Watch() {
  // Static, because the system goes on using it after Watch has returned. After a stack overflow
  // the handler would have no room without it.
  static char stack[64 << 10];  // its own may be full
  const stack_t other{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
  ::sigaltstack(&other, nullptr);
  struct sigaction action {};
  action.sa_sigaction = &OnCrash;
  // SA_RESETHAND restores the default action as OnCrash is entered, so the raise at its end
  // finishes the process instead of calling it again.
  action.sa_flags = int(SA_SIGINFO | SA_RESETHAND | SA_ONSTACK);
  for (const int signal : kCrashes) ::sigaction(signal, &action, &s_before[signal]);
  std::set_terminate(&OnUncaught);
}

std::string Head(const std::string& user) {
  const config::GameSettings& build = config::GameSettings::Get();
  return core::NewUniqueId() + "\n" + build.buildVersion + "\n" + build.buildVersionCode + "\n" + user + "\n";
}

}  // namespace

bool SentryManager::IsNoise(const std::string& message) {
  // Matches parts of words and heeds case: "sql" finds "sqlite3" but not "Sqlite", which therefore
  // has its own entry.
  for (const char* word :
       {"[OrvixLog-e]", "[EGL]", "Curl error", "Connection Timed Out", "Sqlite", "archive", "sql", "disk",
        "Transaction", "Archive file was modified while it was opened", "Request Aborted"}) {
    if (message.find(word) != std::string::npos) return true;
  }
  return false;
}

void SentryManager::Init() {
  const auto& config = config::GlobalConfig::Instance();
  const std::string address = config.SENTRY_DSN, path = engine::Files::PersistentFolder() + "/crash.txt";
  if (address.empty()) {
    // A game without any server misses nothing.
    if (!config.QN_DOMAIN.Get().empty())
      core::DebugView::Assert("[SentryManager] SENTRY_DSN is not configured in AppConstConfigTable!");
    return;
  }
  SendLast(address, path).Start();
  Copy(s_ready.path, path);
  Copy(s_ready.head, Head(""));
  // Watch may run only once: a second time it would save OnCrash itself in s_before, and OnCrash
  // would then call itself.
  if (!std::exchange(isStartSentry, true)) Watch();
}

void SentryManager::SetUserId() {
  // Writes the head anew with the player in its fourth line, which Init had left empty.
  if (isStartSentry) Copy(s_ready.head, Head(player::User::Instance().PseudoID()));
}

engine::Task<> SentryManager::SendLast(std::string address, std::string path) {
  const std::optional<std::string> report = engine::Files::Read(path);
  if (!report) co_return;
  const auto isAnswered = [] { return SdkManager::HasConsent() || SdkManager::HasRefused(); };
  co_await engine::Until(isAnswered);
  std::istringstream lines(*report);
  engine::Json body = engine::Json::Object{{"environment", "production"}};
  for (const char* name : {"id", "version", "version_code", "user", "message"}) {
    std::string line;
    std::getline(lines, line);
    body.Set(name, line);
  }
  body.Set("trace", std::string(std::istreambuf_iterator<char>(lines), {}));
  // Without consent, or for noise, the report skips the sending and is deleted below.
  if (SdkManager::HasConsent() && !IsNoise(body["message"].AsString())) {
    core::HttpRequest request{.url = address,
                              .method = "POST",
                              .headers = {{"Content-Type", "application/json"}},
                              .body = body.Dump(),
                              .timeout = 15,
                              .followsRedirections = false};
    const core::HttpResponse answer = co_await core::HttpClient::Send(std::move(request));
    if (!answer.IsOk()) co_return;  // the next start tries again
  }
  engine::Files::Delete(path);
}

}  // namespace analytics
