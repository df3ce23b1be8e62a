// The four that take gems from the same pool. They win levels by their own clocks; all that has fallen due is made up for
// whenever somebody looks.
#include <algorithm>

#include "core/utils/Random.h"
#include "events/gemdash/GemDashManager.h"
#include "level/statistics/UserDailyActiveEsManager.h"
#include "player/User.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotUtils.h"

namespace events {

using config::GameTable::GemDashBotPresetTableAsset;
using config::GameTable::GemDashConfigTableAsset;
using player::User;

namespace {

constexpr float kUsualLevel = 90;  // seconds, while too few are known
constexpr double kTicks = 1e7;     // in a second

float UsualLevelTime() {
  const int seconds = level::UserDailyActiveEsManager::GetAvgTimesUseLast50Levels();
  return seconds < 1 ? kUsualLevel : float(seconds);
}
float Within(float seconds, int least, int most) {
  if (least > 0) seconds = std::max(seconds, float(least));
  return most > 0 ? std::min(seconds, float(most)) : seconds;
}

}  // namespace

// ---------------------------------------------------------------- its table

int GemDashConfigTable::Existing(int group) const {
  const bool isThere = std::ranges::any_of(Rows(), [=](const auto& row) { return row.Group == group; });
  return isThere ? group : 1;
}
const GemDashConfigTableData* GemDashConfigTable::GetByGroupAndRound(int group, int round) const {
  group = Existing(group);
  const GemDashConfigTableData* last = nullptr;
  for (const GemDashConfigTableData& row : Rows()) {
    if (row.Group != group) continue;
    if (row.Id == round) return &row;
    if (!last || row.Id > last->Id) last = &row;
  }
  return last;
}
int GemDashConfigTable::GetFreeRoundCount(int group) const {
  group = Existing(group);
  return int(std::ranges::count_if(
      Rows(), [=](const auto& row) { return row.Group == group && row.UnlockCost == 0; }));
}

// ---------------------------------------------------------------- a round begins

bool GemDashManager::InitializeBotsForRound() {
  const std::string preset(1, char('A' + core::Utils::RandomRange(0, 3)));
  std::vector<float> paces;
  for (const auto& row : GemDashBotPresetTableAsset.Rows()) {
    if (row.PresetId == preset) paces.push_back(row.PassTimeMultiplier);
  }
  if (int(paces.size()) != BotCount) return false;
  core::Utils::ShuffleList(paces);
  const GemDashConfigTableData& round = Round();
  const float usual = Within(UsualLevelTime(), round.BotTimeMin, round.BotTimeMax);
  const auto faces = social::RobotUtils::GenerateRandomPlayerInfoList(BotCount, 1);
  ResetRoundState();
  for (size_t i = 0; i < paces.size() && i < faces.size(); ++i) {
    GemDashBot& bot = Data().bots.Add();
    bot.basicInfo = std::shared_ptr<player::PlayerBasicInfo>(faces[i], &faces[i]->BasicInfo());
    bot.passInterval = Within(usual * paces[i], round.BotTimeMin, round.BotTimeMax);
    const float delay =
        usual * core::Utils::RandomRange(float(round.BotStartDelayMin), float(round.BotStartDelayMax));
    bot.nextUpdateTime = User::Instance().AppTime.Ticks() + int64_t((bot.passInterval + delay) * kTicks);
  }
  return Data().bots.Count() == BotCount;
}

// ---------------------------------------------------------------- they win levels

bool GemDashManager::IsOnline() const { return User::Instance().AppTimeIsValid; }

GemDashBot* GemDashManager::NextDue(int64_t now) const {
  GemDashBot* next = nullptr;
  for (const auto& bot : Data().bots.List()) {
    if (bot->passInterval > 0 && bot->nextUpdateTime <= now &&
        (!next || bot->nextUpdateTime < next->nextUpdateTime))
      next = &*bot;
  }
  return next;
}

// In the order in which they have won. What the pool lacks, they take from what the player won without a network.
void GemDashManager::UpdateBotProgress() {
  GemDashData& data = Data();
  const int tokens = GetTokensPerLevel();
  const bool isOver = RemainTime() < 0;  // who comes later than that has lost nothing since
  if (!IsOnline() || isOver || data.bots.Count() == 0 || tokens < 1) return;
  const int64_t now = User::Instance().AppTime.Ticks();
  int unsettled = data.unsettledTokens;
  bool hasMoved = false;
  while (GemDashBot* bot = NextDue(now)) {
    const int pool = data.currentPoolRemaining, gain = std::min(tokens, pool + unsettled);
    if (gain < 1) break;
    const int fromPool = std::min(gain, pool);
    data.currentPoolRemaining = pool - fromPool;
    unsettled -= gain - fromPool;
    bot->currentProgress += gain;
    bot->pendingSyncProgress += gain;
    bot->nextUpdateTime += int64_t(bot->passInterval * kTicks);
    hasMoved = true;
  }
  if (data.unsettledTokens > 0) {
    data.unsettledTokens = 0;
    AddRoundTokens(unsettled);
    if (data.settledRound == CurrentRound()) Credit(unsettled);  // it had ended already
  }
  if (!hasMoved) return;
  CheckRoundCompletion();
  CheckAndApplySlowdown();
  core::EventDispatcher::Notify(event::OnRefreshGemDashIcon);
}

// ---------------------------------------------------------------- how fast they are

// The last helpings go to a player who has just won quickly.
bool GemDashManager::NeedPlayerProtection() const {
  constexpr int kLeast = 100, kMost = 400;
  constexpr float kQuick = 1.5f;
  return Data().currentPoolRemaining >= kLeast && Data().currentPoolRemaining <= kMost &&
         User::Instance().LevelTimesUse < kQuick * UsualLevelTime();
}

// They keep pace with the player's fastest level of the day once he has taken enough.
void GemDashManager::RecordCompleteTimeAndCheckAcceleration() {
  GemDashData& data = Data();
  const float seconds = User::Instance().LevelTimesUse;
  if (seconds <= 0) return;
  if (data.minCompleteTime <= 0 || seconds < data.minCompleteTime) data.minCompleteTime = seconds;
  const GemDashConfigTableData& round = Round();
  if (IsPoolDepleted() || round.SpeedupThreshold < 1) return;
  if (!data.isRoundAccelerated && EarnedInRound() < round.SpeedupThreshold) return;
  data.isRoundAccelerated = true;
  for (const auto& bot : data.bots.List())
    bot->passInterval = Within(std::min(data.minCompleteTime.Get(), UsualLevelTime()), round.BotTimeMin, 0);
}

// Once in a round whose pool runs low while the player has little.
void GemDashManager::CheckAndApplySlowdown() {
  GemDashData& data = Data();
  const GemDashConfigTableData& round = Round();
  if (IsPoolDepleted() || data.isRoundSlowedDown || round.SlowdownPoolThreshold < 1 ||
      data.currentPoolRemaining > round.SlowdownPoolThreshold ||
      EarnedInRound() > round.SlowdownPlayerThreshold)
    return;
  data.isRoundSlowedDown = true;
  data.slowdownFactor =
      core::Utils::RandomRange(float(round.SlowdownFactorMin), float(round.SlowdownFactorMax));
  for (const auto& bot : data.bots.List())
    bot->passInterval = Within(data.slowdownFactor * bot->passInterval, round.BotTimeMin, round.BotTimeMax);
}

}  // namespace events
