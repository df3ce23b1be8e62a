#include "support/TeamEvents.h"

#include <thread>

#include "engine/loop/Time.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "rewards/DelayRewardManager.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/AutoPopUIManager.h"

namespace tests {

using core::DateTime;
using net::GameServer;

TeamEvents::TeamEvents(std::initializer_list<const char*> tables)
    : TimedEvents({"GlobalConfigTable", "TimeSyntaxActivityConfigTable", "TeamIconTable", "HeadIconTable"}) {
  LoadTables(tables);
  net::GameServerManager::Instance();
  social::TeamManager::Instance();
  core::EventDispatcher::AddListener(net::event::gameserver_connect_success,
                                     engine::On<&TeamEvents::OnConnectedAgain>(this));
  // The session's token and user have to match what SignIn gives the player.
  server.Rows("insert into sessions values('one', 'P1')");
  server.Rows(
      "insert into players(uid, name, level) values('P1', 'Ann', 30), ('P2', 'Bob', 50), ('P3', 'Cid', 40)");
  server.Rows("insert into teams(id, name) values('T1', 'Otters'), ('T2', 'Foxes')");
  server.Rows("insert into members values('P1', 'T1', 0, 1), ('P2', 'T1', 1, 1), ('P3', 'T2', 1, 1)");
}
TeamEvents::~TeamEvents() {
  // Removed before the connection is shut down, so that no late event reaches an object that is
  // going away.
  core::EventDispatcher::RemoveListener(net::event::gameserver_connect_success,
                                        engine::On<&TeamEvents::OnConnectedAgain>(this));
  GameServer::Instance().OnAppQuit();
}

void TeamEvents::SignIn() {
  user().QNServer_UserID = "P1";
  user().PlayerName = "Ann";
  user().Token = "one";
}

void TeamEvents::Begin(DateTime now) {
  SignIn();
  user().MaxLevel = 40;
  server.SetTime(now);
  Connect();
  TimedEvents::Begin();
}

void TeamEvents::OnConnectedAgain() {
  // Passes on reconnections only. While Connect waits, the flag is false, because Connect sends
  // this notification itself and listeners would otherwise get it twice.
  if (m_isConnected) core::EventDispatcher::Notify(net::event::OnConnectedGameServer);
}

static bool WaitFor(const std::function<bool()>& condition, void (*eachSecond)()) {
  constexpr int kStepsOfSecond = 60, kSeconds = 60;
  const double slowest = engine::Time::Real() + 120;  // a busy machine's server takes its time
  // Gives up only when both limits are used up: 60 * 60 = 3600 steps and 120 real seconds. A fast
  // machine thus goes on past 3600 steps, and a slow one past 120 seconds.
  for (int i = 0; !condition() && (i < kSeconds * kStepsOfSecond || engine::Time::Real() < slowest); ++i) {
    GameServer::Instance().OnUpdate();
    // Runs first at i = 59, then at 119, and so on.
    if (eachSecond && i % kStepsOfSecond == kStepsOfSecond - 1) eachSecond();
    Windows::Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return condition();
}

// However long it takes, no event looks at the time before all of them know their days.
void TeamEvents::Connect() {
  m_isConnected = false;
  // A failed ASSERT leaves only this function; the caller goes on with its next line.
  ASSERT_TRUE(WaitFor(&GameServer::IsConnected, nullptr));
  m_isConnected = true;
  core::EventDispatcher::Notify(net::event::OnConnectedGameServer);
  ASSERT_TRUE(WaitFor([] { return social::M3UnionInfo::Instance().HasUnion(); }, nullptr));
}

void TeamEvents::Kill() {
  // Kept across the restart and put back before Connect, so the events find the same time as
  // before.
  const DateTime now = user().AppTime;
  GameServer::Instance().OnAppQuit();
  Check();  // what the events remember of the connection ends with it
  // An open window goes with the game; nobody has closed it.
  for (const auto& pop : config::GameTable::AutoPopTableAsset.Rows())
    ui::AutoPopUIManager::Instance().CancelUI(pop.id);
  End();
  Restart();
  rewards::DelayRewardManager::Instance().CheckSettle();
  user().FixAppTime(now);
  Connect();
  TimedEvents::Begin();
}

void TeamEvents::ChangePhone() {
  GameServer::Instance().OnAppQuit();
  Check();
  // This carries the game's time over by itself, so unlike in Kill none is saved here. The player
  // has to be signed in again before connecting.
  TakeOtherPhone();
  SignIn();
  Connect();
  TimedEvents::Begin();
}

bool TeamEvents::Comes(const std::function<bool()>& condition) { return WaitFor(condition, &Check); }

void TeamEvents::Settle() {
  // The question about the time serves as a marker: once it is answered, 20 more updates deliver
  // what else has arrived. Further rounds give questions that arise from answers their turn, too.
  for (int round = 0; round < 4; ++round) {
    const auto time = GameServer::Ask(net::M3NetCode::Union_CurrentSeverTime, engine::Json::Object());
    Comes([&] { return time.IsDone(); });
    for (int i = 0; i < 20; ++i) GameServer::Instance().OnUpdate(), Step();
  }
}

void TeamEvents::JoinTeam(const char* team) {
  // Deleting first keeps the player in one team at most. With an empty name he only leaves, and
  // the wait below is for an empty ID.
  server.Rows("delete from members where uid='P1'");
  if (*team) server.Rows("insert into members values('P1', '" + std::string(team) + "', 0, 1)");
  core::EventDispatcher::Notify(net::event::OnConnectedGameServer);  // it hears of it
  ASSERT_TRUE(Comes([&] { return social::M3UnionInfo::Instance().GetSelfUnionID() == team; }));
  Check();
}

}  // namespace tests
