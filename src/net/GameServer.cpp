/*
 * Keeps one socket to the game server for the signed-in player and turns its messages into awaited
 * answers. OnUpdate opens, replaces and drives the connection; OnOpen sends the login, and only
 * after OnLogin has accepted it does Ask let questions through. Questions wait in one queue per
 * code with only the front one sent; OnMessage gives an arriving message to that front, or to the
 * listeners if the queue is empty. When the connection breaks or is left, DropQuestions answers
 * whatever still waits with an empty Answer, so that nobody waits on.
 */
#include "net/GameServer.h"

#include <algorithm>

#include "account/QNLoginManager.h"
#include "app/device/Platform.h"
#include "config/GlobalConfig.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "net/DeviceUserInfo.h"
#include "net/QNRequestHelper.h"
#include "net/ServerDefine.h"
#include "player/User.h"

namespace net {

using app::Platform;
using config::GlobalConfig;
using core::EventDispatcher;
using engine::Json;

namespace {

constexpr uint16_t kMagic = 0x5A17;  // the server has the same

// What the player's own account is asked for: others delete theirs, too.
bool IsAboutHimself(M3NetCode code) { return code == M3NetCode::Login || code == M3NetCode::Union_GetSelf; }

// An answer is {"code", "data"}; a refusal may say why in "message". Whatever else comes is no answer.
GameServer::Answer Read(int error, const std::string& content) {
  // An error of the frame wins over the "code" in the content: error 7 stays 7, while message and
  // data are still read. With error 0 and content that isn't a JSON object, the code stays kNone.
  GameServer::Answer answer{.code = error != 0 ? error : GameServer::Answer::kNone};
  if (content.empty()) {
    answer.message = "result is null";
    return answer;
  }
  try {
    const Json read = Json::Parse(content, "the game server's answer");
    if (error == 0 && read.IsObject()) answer.code = ServerDefine::SafeGetInt(read, "code");
    answer.message = read["message"].AsString();
    answer.data = read["data"];
  } catch (const engine::JsonError&) {
    answer.message = "result is not a json";
  }
  return answer;
}

}  // namespace

// ---------------------------------------------------------------- questions

bool GameServer::IsThere() { return !GlobalConfig::Instance().GAME_SERVER_URL.Get().empty(); }

engine::Task<GameServer::Answer> GameServer::Ask(M3NetCode code, Json body, engine::CancelToken) {
  // Before the login is accepted this is false too, which is why OnOpen calls Send directly.
  if (!IsConnected()) co_return Answer{};
  co_return co_await Instance().Send(code, std::move(body)).Get();
}

engine::Task<GameServer::Answer> GameServer::AskUntilAnswered(M3NetCode code, Json body,
                                                              engine::CancelToken owner, double patience) {
  constexpr float kFirstPause = 2, kLongestPause = 60;  // seconds
  // A patience of 10 still gives 60 seconds.
  const double latest = engine::Time::Real() + std::max<double>(patience, kLongestPause);
  for (float pause = kFirstPause;; pause = std::min(pause * 2, kLongestPause)) {
    co_await engine::Until(&GameServer::IsConnected);
    Answer answer = co_await Ask(code, body, owner);
    // Only kFailed can run out of patience. With kNone the loop goes on, however late it is. The
    // pauses are 2, 4, 8, 16, 32 and then 60 seconds.
    const bool isOver = answer.code == Answer::kFailed && engine::Time::Real() >= latest;
    if (!answer.IsMissing() || isOver) co_return answer;
    co_await engine::RealSeconds(pause);
  }
}

engine::Task<GameServer::Answer> GameServer::AskWhileConnected(M3NetCode code, Json body) {
  constexpr float kFirstPause = 2, kLongestPause = 60;  // seconds
  // DropQuestions raises the number, so a connection that broke and came back during a pause
  // counts as another one and ends the loop.
  const int connection = Instance().m_connection;
  for (float pause = kFirstPause; connection == Instance().m_connection;
       pause = std::min(pause * 2, kLongestPause)) {
    Answer answer = co_await Ask(code, body);
    if (!answer.IsMissing() || !IsConnected()) co_return answer;
    co_await engine::RealSeconds(pause);
  }
  co_return Answer{};
}

bool GameServer::IsBusy() {
  // Queues stay in the map after their last question, so the map itself being filled says nothing.
  return std::ranges::any_of(Instance().m_questions, [](const auto& each) { return !each.second.empty(); });
}

engine::Completion<GameServer::Answer> GameServer::Send(M3NetCode code, Json body) {
  body.Set("user_id", DeviceUserInfo::Instance().uid.Get());
  std::deque<Question>& questions = m_questions[int(code)];
  // Taken out before SendNext, which pops the question if it can't be sent; the caller then gets
  // an answer that is already set.
  const engine::Completion<Answer> answer = questions.emplace_back(Question{body.Dump()}).answer;
  // With one already ahead, this one waits until OnMessage has popped it and calls SendNext.
  if (questions.size() == 1) SendNext(int(code));
  return answer;
}

// Stops at the first question that goes out. Those the socket refuses are answered with "no
// answer" and popped, so they can't block the ones behind them.
void GameServer::SendNext(int code) {
  for (std::deque<Question>& questions = m_questions[code]; !questions.empty(); questions.pop_front()) {
    questions.front().sentAt = engine::Time::Real();
    if (m_net->Send(code, questions.front().body)) return;
    questions.front().answer.Set({});
  }
}

// One that comes still later would reach whoever asks the same next.
void GameServer::GiveUpLateAnswers() {
  const double latest = engine::Time::Real() - M3Network::Limits.answer;
  for (const auto& [code, questions] : m_questions) {
    // Only the front has been sent, so only its time counts. The return below matters:
    // OnDisconnect takes the map away that this loop walks through.
    if (questions.empty() || questions.front().sentAt > latest) continue;
    const std::string name = core::NameOf(M3NetCode(code));
    return m_net->Disconnect(DisconnectReason::Timeout, "no answer to " + name);
  }
}

// ---------------------------------------------------------------- what nobody asked for

void GameServer::Listen(M3NetCode code, engine::Handler<Json> listener) {
  Instance().m_listeners[int(code)].Add(listener);
}

void GameServer::StopListening(M3NetCode code, engine::Handler<Json> listener) {
  Instance().m_listeners[int(code)].Remove(listener);
}

// ---------------------------------------------------------------- the connection

void GameServer::OnUpdate() {
  const std::string& address = GlobalConfig::Instance().WS_SERVER_URL;
  const std::string& session = player::User::Instance().Token;
  if (player::User::Instance().IsClearingUserData)
    return m_net ? Leave() : void();  // of the player who leaves
  // Another session or address needs another connection; the rest of this call can open it
  // already.
  if (m_net && (session != m_session || address != m_net->URL())) Leave();
  if (address.empty() || !account::QNLoginManager::IsLoggedInDb()) return;
  const bool hasNetwork = Platform::Instance().NetworkState();
  if (!m_net) {
    if (!hasNetwork) return;
    // Kept to be compared at the next update, and sent by OnOpen as the session token.
    m_session = session;
    // Has to come before the connection, because OnOpen reads app_id.
    DeviceUserInfo::Instance().init();
    // The base is private, so the conversion has to happen here, inside the class; emplace
    // couldn't do it.
    Listener& self = *this;
    m_net.emplace(address, kMagic, self);
    m_net->StartConnect();
    if (m_awaySince == 0) m_awaySince = engine::Time::Real();  // the first one
  }
  m_net->OnUpdate(hasNetwork);
  GiveUpLateAnswers();
}

double GameServer::AwayFor() { return IsConnected() ? 0 : engine::Time::Real() - Instance().m_awaySince; }

void GameServer::ConnectNow() {
  if (Instance().m_net) Instance().m_net->ReconnectImmediately();
}

void GameServer::OnPause() {
  if (m_net) m_net->OnPause();
}

void GameServer::OnResume() {
  // The time in the background doesn't count as being away.
  m_awaySince = engine::Time::Real();
  if (m_net) m_net->OnResume(Platform::Instance().NetworkState());
}

void GameServer::Leave() {
  m_net.reset();
  DropQuestions();
}

void GameServer::DropQuestions() {
  // The login flag and the number change before any answer is set, so whoever wakes up finds the
  // connection gone. The clock restarts only if there was a login; failed attempts in a row don't
  // reset it.
  if (std::exchange(m_isLogin, false)) m_awaySince = engine::Time::Real();
  ++m_connection;
  // The map is swapped out first: a question added while these are being answered lands in the new
  // map, not in the one being walked through.
  for (auto& [code, questions] : std::exchange(m_questions, {})) {
    for (Question& question : questions) question.answer.Set({});
  }
}

void GameServer::OnOpen() {
  Send(M3NetCode::Login, Json::Object{{"app_id", DeviceUserInfo::Instance().app_id.Get()},
                                      {"session_token", m_session},
                                      {"v", Platform::Instance().VersionName}});
}

void GameServer::OnLogin(const Answer& answer, const std::string& content) {
  if (!answer.IsOk()) {
    return m_net->Disconnect(DisconnectReason::LoginFailed,
                             engine::Format("login_error_{0}_{1}", answer.code, content));
  }
  // Stored before the login counts and is announced, because Send puts it into the body of
  // whatever is asked next.
  DeviceUserInfo::Instance().uid = ServerDefine::SafeGetString(answer.data, "user_id");
  m_isLogin = true;
  EventDispatcher::Notify(event::gameserver_connect_success);
}

void GameServer::OnDisconnect(DisconnectReason reason, const std::string& message) {
  DropQuestions();
  EventDispatcher::Notify(event::gameserver_disconnect, core::NameOf(reason) + "_" + message);
}

void GameServer::OnMessage(const M3Frames::Message& message) {
  const auto& [code, error, content] = message;
  const Answer answer = Read(error, content);
  if (answer.code == GameAnswer::kAccountDeleted && IsAboutHimself(M3NetCode(code)))
    player::User::Instance().IsDeleteAccount = true;
  // Answers and unasked messages share their codes. Whether a question of this code waits decides
  // which one it is; an unasked message that isn't OK is dropped.
  if (auto& asked = m_questions[code]; !asked.empty()) {
    asked.front().answer.Set(answer);
    asked.pop_front();
    SendNext(code);
    // Comes last: a refused login disconnects, and DropQuestions then takes away the queue that
    // asked refers to.
    if (M3NetCode(code) == M3NetCode::Login) OnLogin(answer, content);
  } else if (answer.IsOk()) {
    m_listeners[code].Notify("a message of the game server", answer.data);
  }
}

}  // namespace net
