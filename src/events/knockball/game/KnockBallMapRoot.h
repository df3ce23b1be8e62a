#pragma once
// The field of the knock ball game: its camera, the cannon, and the level that is played. Each level gets a new space, so
// that the same touches always knock the same things down.
//
//   mapRoot->onWin.Add(On<&Page::OnWin>(this));
//   mapRoot->StartLevel(KnockBallLevelData::FromBytes(file));
//
// The page shows what the camera sees, and hands on where it is touched: KnockBallViewportInput.
#include <optional>

#include "engine/base/Handler.h"
#include "engine/physics/Space.h"
#include "events/knockball/game/KnockBallCannon.h"
#include "events/knockball/game/KnockBallLoader.h"

namespace events {

class KnockBallMapRoot : public engine::Component {
 public:
  enum class GameState { Idle, Playing, Won, Lost };

  engine::Ref<engine::SolidCamera> viewCamera;
  engine::Ref<engine::Node> cannonSpawnPoint;
  float fallOutDepth = 1.5f;  // metres below the ground at which a thing is gone
  float loseCheckDelay = 2;   // seconds without balls in which all lies still
  FIELDS(viewCamera, cannonSpawnPoint, fallOutDepth, loseCheckDelay)

  engine::HandlerList<> onWin, onLose, onStuck;
  engine::HandlerList<> onRest;       // all lies still: the level stands, or no shot changes it any more
  bool loseEnabled = true;            // without balls; else it waits for more
  std::function<int()> ammoProvider;  // the player's own balls; none: the level brings some

  GameState State() const { return m_state; }
  int RemainingItems() const { return m_remainingItems; }
  bool IsAnythingMoving() const;
  const KnockBallLevelData& Level() const { return m_loader.Level(); }
  KnockBallCannon* Cannon() const { return m_cannon.Get(); }

  void StartLevel(KnockBallLevelData level);
  void EnsureCannon();
  void AddCannonBalls(int count);
  void Shutdown();
  void FreezeLevelPhysics();

  // The level as it stands now, to go on from there; none while it isn't played or its tables still come.
  std::optional<KnockBallLevelData> CaptureResumeSnapshot() const;

  float PlayPanelsEnterAnim();  // seconds
  float PlayPanelsExitAnim();

  // --- points of the camera's picture ---
  std::optional<float> LowestPanelAimUvY() const;  // touches below it hit nothing
  std::optional<engine::Vec2> LowestPanelSurfaceUv() const;
  std::optional<engine::Vec2> CannonBallCountUv() const;

  void OnFixed() override;

 private:
  void RenewField();
  void MeasureFallOut();
  float FarthestPanelDistance(engine::Vec3 from) const;
  float ClosestView() const;
  void ComeNearer();
  bool AreTablesThere() const;
  engine::Space& Space() const { return *m_space; }

  KnockBallLoader m_loader;
  engine::Ref<engine::Node> m_field;
  engine::Ref<engine::Space> m_space;
  engine::Ref<KnockBallCannon> m_cannon;
  GameState m_state = GameState::Idle;
  int m_remainingItems = 0;
  float m_noBallsTimer = 0;
  bool m_isRestDue = false;
};

}  // namespace events
