/*
 * Reads and changes the stored records of one player through shared pointers, so copies of a view
 * act on the same data. EnterStage adds the record of a stage, and the scores, levels and result
 * of that stage go into it until Settle closes it. Without such a record the readers give an empty
 * value and the writers for that stage do nothing.
 */
#include "events/championsclash/ChampionsClashPlayer.h"

#include "activities/race/RaceHost.h"
#include "app/LevelEntry.h"
#include "core/utils/Random.h"
#include "player/User.h"

namespace events {

using player::User;

social::PlayerLeaderboardCellData ChampionsClashPlayer::Looks() const {
  if (IsSelf()) return LooksOfPlayer();
  social::PlayerLeaderboardCellData looks;
  // Tuples are assigned by place and not by name, so the order in Looks of the robot data has to
  // be kept.
  social::LooksOf(looks) = m_robot->Looks();
  // Must follow the assignment, which would otherwise overwrite the style.
  if (looks.is_season_vip) looks.name_style_id = User::SEASON_VIP_NAME_STYLE_ID;
  return looks;
}

ChampionsClashChampionStageData* ChampionsClashPlayer::Stage(int stage) const {
  if (!m_champion) return nullptr;
  for (ChampionsClashChampionStageData& data : m_champion->stages) {
    if (data.stage == stage) return &data;
  }
  return nullptr;
}

// EnterStage stored the partner's id, so only the robot paired with the player in this stage
// passes.
bool ChampionsClashPlayer::IsOpponent(int stage) const {
  const ChampionsClashChampionStageData* data = Stage(stage);
  return data && !IsSelf() && data->pkId == ChampionsClashData::Instance().PlayerId();
}

// Past the last level each fourth is one of three colours, and the others have four.
int ChampionsClashPlayer::GetRunningLevel(int stage) const {
  const ChampionsClashChampionStageData* data = Stage(stage);
  if (!data) return 0;
  // With 100 levels, a start at 98 and 3 won give 101, one beyond, so 4; 104 is the fourth beyond
  // and gives 3.
  const int level = data->startLevel + data->completedLevel, beyond = level - app::LevelCount();
  if (beyond < 1) return level;
  return beyond % 4 == 0 ? 3 : 4;
}

void ChampionsClashPlayer::EnterStage(int stage, const std::string& pkId, int position, int targetLevel) {
  ChampionsClashChampionStageData& data = m_champion->stages.Add();
  data.pkId = pkId;
  data.state = int(ChampionsClashStageState::Playing);
  data.stage = stage;
  data.position = position;
  // Robots start at the real player's level as well.
  data.startLevel = User::Instance().MaxLevel;
  data.targetLevel = targetLevel;
  data.expectWin = core::Utils::RandomRange(0, 2) == 0;
}

void ChampionsClashPlayer::AddScore(int stage, int score) {
  ChampionsClashChampionStageData* data = Stage(stage);
  if (!data) return;
  data->score += score;
  // This time decides between equal scores when the stage is settled.
  m_champion->lastUpdateTime = User::Instance().LongAppTimeSeconds();
}

void ChampionsClashPlayer::GoBackTo(int stage, int score) {
  if (ChampionsClashChampionStageData* data = Stage(stage)) data->score = score;
}

void ChampionsClashPlayer::CompleteLevel(int stage) {
  if (ChampionsClashChampionStageData* data = Stage(stage)) ++data->completedLevel;
}

// A simulated player begins the next stage afresh.
void ChampionsClashPlayer::Settle(int stage, bool isWin) {
  ChampionsClashChampionStageData* data = Stage(stage);
  if (!data) return;
  data->state = int(isWin ? ChampionsClashStageState::Win : ChampionsClashStageState::Lose);
  // The player has no robot, and ExecuteData would follow a null pointer.
  if (IsSelf()) return;
  SetStall(false);
  // The time of 0 makes CatchUp count from the start of the next stage.
  ExecuteData().Enter(ChampionsClashRobotStageType::None, 0);
}

int64_t ChampionsClashPlayer::GetStallSec() const {
  if (!m_champion || m_champion->lastStallTime < 1) return 0;
  return User::Instance().LongAppTimeSeconds() - m_champion->lastStallTime;
}

// Stalling one who is stalled already starts the time anew; ending it stores 0, for which
// GetStallSec gives 0.
void ChampionsClashPlayer::SetStall(bool isStall) {
  m_champion->isStall = isStall;
  m_champion->lastStallTime = isStall ? User::Instance().LongAppTimeSeconds() : 0;
}

}  // namespace events
