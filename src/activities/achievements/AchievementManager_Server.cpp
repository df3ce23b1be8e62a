// The game server has the cups of all players, as names with numbers: "one_shot" counts all wins of a run, and
// "current_one_shot" those for the next cup. Of two reports of a run the higher number stands, there and here.
#include "activities/achievements/AchievementManager.h"
#include "core/time/TimeUtils.h"
#include "engine/base/LooseFields.h"
#include "net/GameServer.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "social/OwnUserId.h"
#include "storage/StorageManager.h"

namespace activities {

using engine::Json;
using engine::Task;
using net::GameServer;
using net::M3NetCode;

constexpr float kPause = 30;  // seconds until it is asked again

// Without a server nobody else can know of any.
bool AchievementManager::SelfDataInit() const { return m_selfDataInit || !net::QNRequestHelper::HasServer(); }

Task<std::optional<AchievementManager::Wins>> AchievementManager::QueryPlayerInfo(std::string userId) {
  const Json body = Json::Object{{"query_user_id", userId}};
  const GameServer::Answer answer = co_await GameServer::Ask(M3NetCode::Achievement_RequestInfo, body);
  const Json* found = answer.IsOk() ? answer.data.Find("achievement") : nullptr;
  if (!found || !found->IsArray()) co_return std::nullopt;
  Wins wins;
  for (const Json& each : found->Items()) {
    const auto name = engine::ReadLoosely<std::string>(each["name"]);
    for (AchievementType type : AchievementShowList()) {
      const AchievementTableData* kind = GetAchievementCfg(type);
      if (kind && kind->Name == name) wins[type] = std::max(engine::ReadLoosely<int>(each["value"]), 0);
    }
  }
  co_return wins;
}

// Also when the connection comes back: what couldn't be reported before is then.
void AchievementManager::OnConnectedGameServer() {
  m_sync.Cancel();
  Sync(m_sync.Token()).Start();
}

Task<> AchievementManager::Sync(engine::CancelToken) {
  std::optional<Wins> wins;
  while (IsOfThisRun() && !(wins = co_await QueryPlayerInfo(social::OwnUserId())))
    co_await engine::RealSeconds(kPause);
  if (wins && IsOfThisRun()) Take(*wins);
}

void AchievementManager::Take(const Wins& fromServer) {
  for (const auto& [type, wins] : fromServer) {
    if (wins > GetTotalProgress(type)) Won().achievements.Set(int(type), wins);
  }
  m_selfDataInit = true;
  for (int type : std::vector<int>(Won().WaitingAddDataList.List())) AddProgress(AchievementType(type));
  Won().WaitingAddDataList.Clear();
  TryDoUpgradeLogic();
  TellServer();
  ShowWhatIsNew();
}

void AchievementManager::TellServer() {
  m_report.Cancel();
  Report(m_report.Token()).Start();
}

// The server never knows more than the phone: else a win that waits here would count twice after a kill.
Task<> AchievementManager::Report(engine::CancelToken owner) {
  constexpr float kLongestPause = 60;
  co_await engine::NextFrame();
  for (float pause = 1; !storage::StorageManager::Instance().Commit();
       pause = std::min(pause * 2, kLongestPause))
    co_await engine::RealSeconds(pause);
  if (!IsOfThisRun()) co_return;
  Json counts{Json::Array()};
  for (AchievementType type : AchievementShowList()) {
    const AchievementTableData* kind = GetAchievementCfg(type);
    if (!kind) continue;
    const auto add = [&counts](const std::string& name, int value) {
      counts.Append(Json::Object{{"name", name}, {"value", std::to_string(value)}});
    };
    add(kind->Name, GetTotalProgress(type));
    add("current_" + kind->Name, GetCup(type).progress);
  }
  const int64_t now = core::TimeUtils::DateTimeToTimestamp(player::User::Instance().AppTime);
  const Json body = Json::Object{{"achievement", counts}, {"deadline", now + int64_t(RemainTime())}};
  while (!(co_await GameServer::AskUntilAnswered(M3NetCode::Achievement_Report, body, owner)).IsOk())
    co_await engine::RealSeconds(kPause);
}

}  // namespace activities
