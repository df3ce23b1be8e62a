#include "board/blockers/single/PenguinBlocker.h"

#include "board/cells/Tiled.h"
#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "core/utils/Random.h"

namespace board {
namespace {

constexpr int kVibrateCollected = 124;
constexpr float kGetsUp = 0.5f;  // seconds, also after a fall

// What it does while it waits, and for how long it then stands still.
struct Standby {
  std::string_view clip;
  float seconds;
};
constexpr Standby kStandbys[] = {{"chessboard_standby1", 9.9f},
                                 {"chessboard_standby2", 7.5f},
                                 {"chessboard_standby3", 5.9f},
                                 {"chessboard_standby3", 5.9f}};

}  // namespace

void PenguinBlocker::OnShown() {
  m_standbyIndex = core::Utils::RandomRange(0, 3);
  PlayStandbyAnim();
}

void PenguinBlocker::PlayStandbyAnim() {
  const Standby& standby = kStandbys[m_standbyIndex];
  PlayCommonAnimation(standby.clip);
  m_standbyIndex = (m_standbyIndex + 1) % int(std::size(kStandbys));
  m_playStandbyTimer.Start(standby.seconds, [this] { PlayStandbyAnim(); });
}

void PenguinBlocker::RestartStandby() {
  m_playStandbyTimer.Start(kGetsUp, [this] { PlayStandbyAnim(); });
}

void PenguinBlocker::StartFalling() {
  Blocker::StartFalling();
  m_playStandbyTimer.Stop();
  PlayCommonAnimation("fall_start");
}

// What flies at something on its cell may now choose anew: it will be gone soon.
void PenguinBlocker::StopFalling(Direction toDir) {
  Blocker::StopFalling(toDir);
  if (!SelfTiled) return;
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
  for (Blocker* blocker : SelfTiled->BlockerList)
    blocker->CheckBlockSquareStateChange(SquareBlockStateChangeType::Pop);
}

void PenguinBlocker::OnPlayDropEndAnimation(Direction) {
  constexpr std::string_view kClips[] = {"", "fall_end_down", "fall_end_up", "fall_end_left",
                                         "fall_end_right"};
  const Direction way = SelfTiled ? SelfTiled->FallingDir() : Direction::None;
  if (IsGone() || way == Direction::None || way > Direction::Right) return;
  PlayCommonAnimation(kClips[size_t(way)]);
  RestartStandby();
}

void PenguinBlocker::PlayMoveDirectionTipsAnimation() {
  Blocker::PlayMoveDirectionTipsAnimation();
  if (Mono()) RestartStandby();
}

// It flies as it is, flapping, and not only its picture.
void PenguinBlocker::OnCollectSetSpecialCollectData(CollectData& flight) const {
  Level().Stage().PlayLimitSound(GetSounds().collected);
  Level().Stage().Vibrate(kVibrateCollected);
  After(kGetsUp, [sound = GetSounds().flies] { Level().Stage().PlayLimitSound(sound); });
  flight.CollectObj = Mono()->CopyToFly("collection_start", "collection_flying");
}

}  // namespace board
