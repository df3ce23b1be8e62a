#pragma once
// What goes on between players: teams, friends, contests. A question is a call:
//
//   const engine::Json body = engine::Json::Object{{"clan_id", team}};
//   GameServer::Answer answer = co_await GameServer::Ask(M3NetCode::Union_GetInfo, body, Alive());
//   if (answer.IsOk()) Show(answer.data["name"].AsString());
//
// and what nobody asked for comes to those who listen:
//
//   GameServer::Listen(M3NetCode::Union_ReceiveMessage, On<&TeamChat::OnMessage>(this));  // (const Json&)
//
// The connection stands for as long as the player is signed in and online. Without it, a question is answered
// at once by "no answer". None is sent twice by itself: the server may have done what it asked for.
#include <deque>
#include <map>
#include <optional>
#include <string>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/base/Json.h"
#include "engine/loop/Task.h"
#include "net/socket/M3NetCode.h"
#include "net/socket/M3Network.h"

namespace net {

namespace event {
inline constexpr core::Event<> gameserver_connect_success{"gameserver_connect_success"};
inline constexpr core::Event<std::string> gameserver_disconnect{"gameserver_disconnect"};  // why
}  // namespace event

class GameServer : public core::SingletonBase<GameServer>, private M3Network::Listener {
 public:
  struct Answer {
    static constexpr int kNone = -1;     // nothing came that can be read
    static constexpr int kFailed = 500;  // the server has stumbled, and done nothing
    int code = kNone;                    // 0: done; others are the server's reasons
    std::string message;
    engine::Json data;
    bool IsOk() const { return code == 0; }
    // No refusal: asked again, it may agree.
    bool IsMissing() const { return code == kNone || code == kFailed; }
  };
  static engine::Task<Answer> Ask(M3NetCode code, engine::Json body, engine::CancelToken owner = {});
  // For what may be done twice: asks again, after growing pauses, until the server has agreed or refused. One that fails each
  // time is believed after so many seconds, a minute at least.
  static constexpr double kForever = 1e9;
  static engine::Task<Answer> AskUntilAnswered(M3NetCode code, engine::Json body, engine::CancelToken owner,
                                               double patience = kForever);

  // The same for what each connection asks anew: it ends without an answer if this one breaks.
  static engine::Task<Answer> AskWhileConnected(M3NetCode code, engine::Json body);

  static void Listen(M3NetCode code, engine::Handler<engine::Json> listener);

  // This game has one. Without it the phone's clock is all there is, and nobody else plays.
  static bool IsThere();
  static bool IsConnected() { return Instance().m_isLogin; }
  static double AwayFor();   // seconds without a connection, while the player is here
  static void ConnectNow();  // he doesn't want to wait until it is tried again
  static bool IsBusy();      // somebody waits for an answer

  void OnUpdate();
  void OnPause();
  void OnResume();
  void OnAppQuit() { Leave(); }

  // --- the game doesn't call these yet ---
  static void StopListening(M3NetCode code, engine::Handler<engine::Json> listener);

 private:
  friend class core::SingletonBase<GameServer>;
  GameServer() = default;
  struct Question {
    std::string body;
    double sentAt = 0;  // real seconds
    engine::Completion<Answer> answer = {};
  };

  engine::Completion<Answer> Send(M3NetCode code, engine::Json body);
  void SendNext(int code);
  void Leave();
  void DropQuestions();
  void GiveUpLateAnswers();
  void OnOpen() override;
  void OnDisconnect(DisconnectReason reason, const std::string& message) override;
  void OnMessage(const M3Frames::Message& message) override;
  void OnLogin(const Answer& answer, const std::string& content);

  std::optional<M3Network> m_net;
  std::string m_session;  // whose connection it is
  bool m_isLogin = false;
  int m_connection = 0;  // which one
  double m_awaySince = 0;
  // By their codes. Answers carry no number, so the second waits until the first has its own.
  std::map<int, std::deque<Question>> m_questions;
  std::map<int, engine::HandlerList<engine::Json>> m_listeners;
};

}  // namespace net
