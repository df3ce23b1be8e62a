/*
 * Hits the board in one blast and shows it as a wave of rings from the centre. OnStart sets the
 * wait before the blast, Play collects the hits and starts the wave, and Finish ends the blast
 * once both the countdown and the wave's callback are through.
 */
#include "board/effects/obstacles/EffectWholeBoardBlasts.h"

#include "board/blockers/core/ColorName.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/ProgressSteering.h"

namespace board {
namespace {

constexpr float kRingPause = 0.08f;  // seconds

}  // namespace

void EffectWholeBoardBlast::Reset(Tiled* orign, std::function<void()> callback, EffectData& data,
                                  EffectArgs args) {
  EffectSameColorAndSameColorBase::Reset(orign, std::move(callback), data, std::move(args));
  // Paired with EndBlast in Finish.
  BeginBlast();
}

void EffectWholeBoardBlast::OnRecovery() {
  EffectSameColorAndSameColorBase::OnRecovery();
  m_wave.Stop();
}

engine::Vec3 EffectWholeBoardBlast::Centre() const {
  return m_args.piece ? m_args.piece->LocalPosition() : m_orign->LocalPosition();
}

void EffectWholeBoardBlast::OnStart() {
  InitTableData(11);
  // A 0 in the Blast record means no sound; the same goes for the vibration.
  if (m_blast.soundStart > 0) Level().Stage().PlayOneShot(m_blast.soundStart);
  WaitTime = m_blast.before;
}

void EffectWholeBoardBlast::Play() {
  if (EffType() == EffectType::TntMonster) TellLargeEffect(*m_orign, EffType());
  PauseFalling();
  CheckAllRowAndColMatch();
  if (m_blast.soundBlast > 0) Level().Stage().PlayOneShot(m_blast.soundBlast);
  if (m_blast.vibrate > 0) Level().Stage().Vibrate(m_blast.vibrate);
  Level().Map().PlayShake(true);
  // Cleared before StartExpl, so that a callback that comes at once isn't overwritten.
  m_isWaveOver = false;
  m_wave.StartExpl(View(), Centre(), StillThere(m_matchItems), m_blast.ringsAtOnce, kRingPause,
                   [this] { m_isWaveOver = true; });
  WaitTime = m_blast.after;
}

void EffectWholeBoardBlast::Finish() {
  EndBlast();
  m_data->isSucced = true;
  End();
}

std::string EffectTntMonster::View() const {
  // With no piece given, colour 0 completes the name.
  return EffectWholeBoardBlast::View() + ColorName(m_args.piece ? m_args.piece->Color() : 0);
}

}  // namespace board
