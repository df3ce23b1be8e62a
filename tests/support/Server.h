#pragma once
// The stand-in for all back ends (tools/serve), for as long as it lives, on a port of its own:
//
//   tests::Server server;                       // the game has its address now
//   server.Next("/qn/user/login", "silent");    // what goes wrong next: see the head of tools/serve/serve.py
//   ... EXPECT_EQ(server.Asked("/qn/user/login"), 1);
//   server.Rows("select value from storage where key='backpack'");
//   server.Tell(Json::Object{{"people", true}});    // simulated players, too
#include <sys/types.h>

#include <string>

#include "core/time/DateTime.h"
#include "engine/base/Json.h"

namespace tests {

class Server {
 public:
  // With a file, its players stay there for the next one. `packages`: the folder of what it hands out.
  explicit Server(const std::string& data = ":memory:", const std::string& packages = {});
  ~Server();
  Server(const Server&) = delete;
  const std::string& Address() const { return m_address; }
  static void Use(const std::string& address);  // the game's, from now on; for another process

  // `more` adds to the rule: {{"times", 3}}, {{"wait", 2.5}}, {{"answer", "{}"}}.
  void Next(const std::string& on, const std::string& what, engine::Json::Object more = {});
  void SetTime(const core::DateTime& now);           // for the game, too; it begins at the device's
  int Asked(const std::string& on = {});             // how often, since the last Forget; empty: anything
  void Forget();                                     // that, and what was to go wrong
  engine::Json::Array Rows(const std::string& sql);  // any statement, on the tables of all features
  engine::Json Tell(const engine::Json& order) {     // the rest of what it takes
    return Tell(m_address, order);
  }
  static engine::Json Tell(const std::string& address, const engine::Json& order);  // one of another process

 private:
  pid_t m_process = 0;
  std::string m_address;
};

// A server is set, and never answers.
struct SilentServer {
  SilentServer() { Server::Use("http://127.0.0.1:1"); }
  ~SilentServer() { Server::Use({}); }
};

}  // namespace tests
