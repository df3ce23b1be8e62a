#pragma once
// The ultimate race in the level in play, seen or unseen: it gathers energy from special pieces that go off, and
// strikes the best cells once the bar is full. The board doesn't rest before. Whether it runs, and how strong it
// is, is decided as the level begins, and holds to its end.
//
//   UltimateInLevel& race = UltimateInLevel::Instance();
//   if (race.IsOn()) bar->SetValue(race.Energy().Count(), true);       // and again on OnUltimateProgress
#include <list>

#include "board/falling/FallingHold.h"
#include "core/EventDispatcher.h"
#include "events/ultimate/UltimateEnergy.h"
#include "events/ultimate/UltimateFlights.h"
#include "level/LevelManager.h"

namespace events {

namespace event {
inline constexpr core::Event<> OnUltimateProgress{"OnUltimateProgress"};  // the bar holds another value
inline constexpr core::Event<> OnUltimateCharged{"OnUltimateCharged"};    // it is full, and strikes soon
inline constexpr core::Event<> OnUltimateReleased{"OnUltimateReleased"};  // now
}  // namespace event

class UltimateInLevel final : public board::IUpdateMono {
 public:
  static UltimateInLevel& Instance() { return level::LevelManager::Instance().OfLevel<UltimateInLevel>(); }
  UltimateInLevel();
  ~UltimateInLevel() override;

  bool IsOn() const { return m_strikeCount > 0; }
  const UltimateEnergy& Energy() const { return m_energy; }
  void GoOnWith(float energy) { m_energy.SetCount(energy); }  // a level that was cut off
  int FiredCount() const { return m_fired; }                  // how often the bar was full

  // Where the figure is seen to take energy in, and to strike from; on the board, in its units.
  engine::Vec3 EnergyPoint, LaunchPoint;

 private:
  void OnFixedUpdateCustom(float seconds) override;
  void OnCombinationEffect(int effectType, int guid, int otherGuid);
  void OnSpecialMadeByLollipop(int guid) { m_energy.AddRecordTileds(guid); }
  void OnUltimateSameColorComposeEnd(int guid, int otherGuid);
  void OnOneStepHasStabled() { m_energy.ForgetRecordTileds(); }

  static bool EnableCollectEnergy();
  void OnCollectEnergy(int guid);
  void CheckOnExecuteUltimateMatch();
  void StartPlayCrushAnimation();
  void Strike(UltimateCrushFlyBehaviour& strike);
  void GameUltimateCheckCurrentSCR(float seconds);
  bool IsUltimateExecuting() const;
  void HoldBoard();

  UltimateEnergy m_energy;
  int m_strikeCount = 0;  // of a full bar
  int m_fired = 0;
  float m_attackTimer = 0;  // since the bar was full
  bool m_isExpandGrapeJuice = false;
  int m_lastStruck = -1;  // the difficulty looks at the board soon after
  float m_sinceStruck = 0;
  std::list<UltimateCollectFlyBehaviour> m_collecting;
  std::list<UltimateCrushFlyBehaviour> m_striking;
  board::FallingHold m_hold;
};

}  // namespace events
