/*
 * Keeps the chosen speed level on the user and turns it into the engine's time scale. A change
 * only raises m_isUpdateGameTimeScale and UpdateGameTimeScale lowers it again, so a call with
 * nothing new does nothing. AddGameTimeScaleLevel applies its change at once; a remote one waits
 * for the next update.
 */
#include "level/GameAcceleration.h"

#include <cmath>

#include "config/tables/GlobalConfigTable.h"
#include "engine/loop/Time.h"
#include "player/User.h"

namespace level {
namespace {

using config::GlobalTableID;
using player::User;

constexpr float kUnknownLevelScale = 1.15f;

// Nothing when the table doesn't say.
std::optional<float> ScaleOf(int level) {
  if (level < 1 || level > Poster_GameAcceleration::MAX_GAME_SPEED_LEVEL) return kUnknownLevelScale;
  const auto* row =
      config::GameTable::GlobalConfigAsset.Lookup(int(GlobalTableID::GameTimeScaleLevel1) + level - 1);
  if (!row) return {};
  // Param is what comes on top of 100 per cent: 15 gives 115 / 100 = 1.15.
  return float(std::nearbyint(100 + row->Param) / 100);
}

}  // namespace

void Poster_GameAcceleration::AddGameTimeScaleLevel() {
  User& user = User::Instance();
  user.GameTimeScaleLevel = user.GameTimeScaleLevel >= MAX_GAME_SPEED_LEVEL ? 1 : user.GameTimeScaleLevel + 1;
  // From here on RemoteValueGet leaves the player's level alone.
  user.GameTimeScaleRemoteEffective = false;
  m_isUpdateGameTimeScale = true;
  UpdateGameTimeScale();
}

void Poster_GameAcceleration::UpdateGameTimeScale() {
  if (!std::exchange(m_isUpdateGameTimeScale, false)) return;
  // Without a row the scale stays as it is.
  if (const auto scale = ScaleOf(User::Instance().GameTimeScaleLevel)) engine::Time::SetScale(*scale);
  m_currentGameTimeScale = engine::Time::Scale();
  core::EventDispatcher::Notify(event::MistrelPoster_GameTimeScaleChanged, m_currentGameTimeScale);
}

void Poster_GameAcceleration::RemoteValueGet() {
  User& user = User::Instance();
  const int rate = GetDefaultRate();
  if (user.GameDefaultTimeScaleLevel != -1 && user.GameDefaultTimeScaleLevel == rate) return;
  user.GameDefaultTimeScaleLevel = rate;
  if (!user.GameTimeScaleRemoteEffective) return;
  m_isUpdateGameTimeScale = true;
  user.GameTimeScaleLevel = rate;
}

}  // namespace level
