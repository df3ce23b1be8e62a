#pragma once
// The game as a whole can run faster, at one of three speeds that the player chooses in the settings. Until
// then the remote configuration may choose.
//
//   Poster_GameAcceleration::Instance().AddGameTimeScaleLevel();      // the next one, at once
//   Poster_GameAcceleration::Instance().UpdateGameTimeScale();        // a level or home begins
#include "config/posters/PosterBase.h"
#include "core/EventDispatcher.h"
#include "storage/StorageModule.h"

namespace level {

class Poster_GameAcceleration
    : public config::PosterOf<Poster_GameAcceleration, config::PosterBaseForRemoteListener> {
 public:
  static constexpr int MAX_GAME_SPEED_LEVEL = 3;
  Poster_GameAcceleration() : PosterOf("poster-9ts92xxbo") {}
  int GetDefaultRate() const { return GetIntValue("default_rate", 1); }
  void AddGameTimeScaleLevel();
  void UpdateGameTimeScale();
  void RemoteValueGet() override;

  // --- the game doesn't call these yet ---
  float CurrentGameTimeScale() const { return m_currentGameTimeScale; }

 private:
  bool m_isUpdateGameTimeScale = true;  // the chosen level is still to be applied
  float m_currentGameTimeScale = 1;
};

// What the player has been told about it.
struct GameAccelerationData : storage::StorageModule<GameAccelerationData> {
  static constexpr auto ModuleKey = "GameAccelerationData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::game_acceleration,
                                           storage::CsDataPriority::First, storage::CsDataPriority::First, 1};
  storage::Lesson<bool> inGameGuideFinished{this, "inGameGuideFinished", 1};
  storage::StorageField<bool> inGameTipsGuideFinished{this, "inGameTipsGuideFinished", 2};
};

namespace event {
// Clocks on the interface go by the wall, not by the game.
inline constexpr core::Event<float> MistrelPoster_GameTimeScaleChanged{
    "MistrelPoster_GameTimeScaleChanged"};  // nobody listens
}  // namespace event

}  // namespace level
