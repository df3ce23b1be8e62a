// What the game tells of its own faults.
#include <signal.h>
#include <sys/wait.h>

#include "analytics/errors/AppLogManager.h"
#include "analytics/errors/SentryManager.h"
#include "analytics/ReportListener.h"
#include "app/AppFacade.h"
#include "core/ActionManager.h"
#include "engine/base/Log.h"
#include "engine/base/LogListener.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "support/Consent.h"
#include "support/KilledProcess.h"
#include "support/Player.h"
#include "support/Server.h"

namespace {

struct ErrorReportsTest : tests::Player, analytics::ReportListener {
  std::string told;
  bool isFailing = false;
  ErrorReportsTest() { analytics::AppLogManager::Instance().Init(); }
  ~ErrorReportsTest() override { engine::SetLogListener(nullptr); }
  void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
    if (isFailing) throw std::runtime_error("no report");
    told += std::string(event) + ": " + parameters.front().second + "; ";
  }
  // OnUpdate delivers what is waiting, and the exchange empties told, so each call gives only what
  // is new.
  std::string Told() { return core::ActionManager::Instance().OnUpdate(), std::exchange(told, {}); }
};

TEST_F(ErrorReportsTest, OneThatComesInEveryFrameIsToldOnce) {
  const engine::LogCapture log;
  engine::LogWarning("a warning");
  // The rows differ in their number only and count as one message, so just the first is told.
  for (int row = 0; row < 100; ++row)
    engine::LogError("row " + std::to_string(row) + " of the shop is missing");
  engine::LogError("no sound, no light");
  engine::LogError("[EGL] lost");
  EXPECT_EQ(Told(), "app_exception: row 0 of the shop is missing; app_exception: no sound, no light; ");
  isFailing = true;
  engine::LogError("something else");
  for (int i = 0; i < 3; ++i) Told();
  // One warning, 100 rows and three single errors make 104; the report that throws adds one line,
  // and the further updates add none.
  EXPECT_EQ(log.Lines().size(), 105u) << "a report that fails is logged, and doesn't report itself";
}

TEST_F(ErrorReportsTest, AContentFileThatCannotBeReadIsRemembered) {
  const engine::LogCapture log;
  for (const char* name : {"garden", "kitchen"})
    engine::LogError(std::string("Failed to read data for the AssetBundle '") + name + "'.");
  Told();
  EXPECT_EQ(user().LocalErrorABFileNames, "garden'kitchen");
}

// ---------------------------------------------------------------- crashes

// As some phones do in every program.
void ListenBefore(int signal, siginfo_t* info, void*) {
  // raise() puts the process's own id into si_pid, so "heard" proves that this handler was passed
  // the original info and not an empty one.
  tests::KilledProcess::Log(signal == SIGSEGV && info->si_pid == ::getpid() ? "heard"
                                                                            : "heard something else");
}

// Does its work only in the process that the test below starts; elsewhere Begin says no and it
// returns.
TEST(CrashTest, DISABLED_Dies) {
  if (!tests::KilledProcess::Begin()) return;
  struct sigaction phone {};
  // Set before Init, so that the manager finds a handler already in place and has to pass the
  // signal on to it.
  phone.sa_sigaction = &ListenBefore;
  phone.sa_flags = SA_SIGINFO;
  ::sigaction(SIGSEGV, &phone, nullptr);
  tests::Server::Use(*engine::Files::Read(engine::Files::PersistentFolder() + "/server"));
  analytics::SentryManager::Instance().Init();
  tests::KilledProcess::Log("ready");
  ::raise(SIGSEGV);
}

TEST_F(ErrorReportsTest, ACrashIsToldAtTheNextStart) {
  tests::Server server;
  const std::string folder = engine::Files::PersistentFolder(), path = folder + "/crash.txt";
  engine::Files::Write(folder + "/server", server.Address());
  // The test starts its own program again, for the crash must end another process. The number in
  // /proc is that of this process, since "self" would mean the shell that system() starts.
  const std::string command =  // a sanitizer would take the crash for its own
      "ASAN_OPTIONS=handle_segv=0 MATCH3_KILLED_IN=" + folder + " /proc/" + std::to_string(::getpid()) +
      "/exe --gtest_also_run_disabled_tests --gtest_filter=CrashTest.DISABLED_Dies >/dev/null 2>&1";
  EXPECT_NE(std::system(command.c_str()), 0);
  ASSERT_TRUE(engine::Files::Exists(path));
  EXPECT_EQ(engine::Files::Read(folder + "/log"), "ready\nheard\n") << "who listened before";

  tests::Answer(tests::kNotAsked);
  analytics::SentryManager::Instance().Init();
  // Ten steps without an answer from the player: nothing may be sent, and the file has to stay for
  // later.
  engine::Loop::RunSteps(10);
  EXPECT_TRUE(server.Rows("select * from crashes").empty()) << "the player wasn't asked yet";
  tests::Answer(tests::kAgreed);
  // The file goes once the crash has been delivered, so its absence is the sign that the rows can
  // be read.
  EXPECT_TRUE(engine::Loop::RunUntil([&] { return !engine::Files::Exists(path); }, 100'000'000));
  const auto rows = server.Rows("select * from crashes");
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]["message"], engine::Json("bad memory access"));
  EXPECT_FALSE(rows[0]["trace"].AsString().empty());
}

}  // namespace
