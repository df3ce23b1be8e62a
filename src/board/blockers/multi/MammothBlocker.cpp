/*
 * Adds the mammoth's clips, sounds and flight times to the collector base class, which calls these
 * hooks as fuel comes in, the stove fills up and the ice is hit. Only OnBroken ends the piece.
 */
#include "board/blockers/multi/MammothBlocker.h"

#include <algorithm>

#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr int kSoundMammothCollects = 693, kSoundBurns = 691, kSoundIceCracks = 688, kSoundIceBreaks = 689,
              kSoundFree = 690;
constexpr int kVibrateHit = 121, kVibrateFree = 147;
constexpr int kThinIce = 2;  // hits left; it breaks with another sound

}  // namespace

void MammothBlocker::SetFlight(CollectData& flight) const {
  // Time grows with distance up to a limit: 10 units take 0.4 seconds, 15 or more take 0.55.
  flight.CBTime = std::min(engine::Distance(flight.StartPos, flight.EndPos) * 0.03f + 0.1f, 0.55f);
  flight.CurveType = CollectCurveType::enMapItemCollect;
}

void MammothBlocker::OnCollected(int missing) {
  CubeCollectorBlocker::OnCollected(missing);
  Level().Stage().PlayLimitSound(kSoundMammothCollects);
}

void MammothBlocker::OnFull() {
  PlayCommonAnimation("ele_anim_Mammoth_machine");
  Level().Stage().PlayLimitSound(kSoundBurns);
  CubeCollectorBlocker::OnFull();
}

void MammothBlocker::OnOpened() { PlayCommonAnimation("ele_anim_Mammoth_ice_1to2"); }

void MammothBlocker::OnHit() {
  // 3 hits left still crack; 2 or fewer use the breaking sound.
  Level().Stage().PlayLimitSound(CurHP > kThinIce ? kSoundIceCracks : kSoundIceBreaks);
  Level().Stage().Vibrate(kVibrateHit);
}

void MammothBlocker::OnBroken() {
  Level().Stage().PlayLimitSound(kSoundFree);
  Level().Stage().Vibrate(kVibrateFree);
  End();
}

}  // namespace board
