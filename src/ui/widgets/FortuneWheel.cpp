/*
 * Turns a node by tweens and derives ticks, pointer and blur from the angle. Turn runs one or two
 * Rolls, whose steps go through ShowAngle; that moves the node, and raises m_push when a peg
 * passes. OnFrame then compares the angle with that of the frame before to get the speed for the
 * blur, and lets the push die away.
 */
#include "ui/widgets/FortuneWheel.h"

#include <cmath>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace ui {

void FortuneWheel::SetAngle(float degrees) {
  m_roll.Kill();
  m_angle = m_shownAngle = degrees;
  GetNode().SetLocalAngle(degrees);
}

void FortuneWheel::SetSpeed(float speed) {
  m_speed = speed;
  m_roll.SetTimeScale(speed);
}

engine::Tween FortuneWheel::Roll(float way, float seconds, engine::Ease ease) {
  const float from = m_angle;
  // The tween counts the way already gone, and the angle falls as it grows.
  m_roll = engine::TweenFloat(0, way, seconds, [this, from](float gone) { ShowAngle(from - gone); });
  return m_roll.SetEase(ease).SetTarget(this).SetTimeScale(m_speed);
}

engine::Task<> FortuneWheel::Turn(WheelTurn turn, engine::CancelToken) {
  constexpr float kCreepTime = 1.1f;
  // The way down to the goal, from 0 up to 360. From 36 to 144, fmod gives -108 and the rest is
  // 252; with 8 rounds and a creep of 16 the first roll goes 3116 degrees.
  const float rest = std::fmod(std::fmod(m_angle - turn.to, 360.0f) + 360.0f, 360.0f);
  co_await Roll(rest + 360.0f * float(turn.rounds) - turn.creep, turn.seconds, engine::Ease::OutCubic);
  if (turn.creep > 0) co_await Roll(turn.creep, kCreepTime, engine::Ease::InOutSine);
  // After many rounds the angle is far below zero, such as -3096 for a goal of 144. This is the
  // same direction, and setting m_shownAngle too keeps OnFrame from seeing a jump.
  SetAngle(turn.to);
}

void FortuneWheel::ShowAngle(float degrees) {
  constexpr double kLeastPause = 0.045;  // between two ticks: more can't be told apart
  const float before = std::exchange(m_angle, degrees);
  GetNode().SetLocalAngle(degrees);
  if (pegs < 1) return;
  const float step = 360.0f / float(pegs);
  // Only a change of section counts: with 30 pegs a section is 12 degrees, so 36.5 to 35.5 passes
  // a peg and 35.5 to 34.5 doesn't.
  if (std::floor(before / step) == std::floor(degrees / step)) return;
  m_push = 1;
  if (engine::Time::Scaled() < m_tickedAt + kLeastPause) return;
  m_tickedAt = engine::Time::Scaled();
  if (tickAudio > 0) app::AudiosManager::Instance().PlayOneShot(tickAudio);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
}

void FortuneWheel::OnFrame() {
  constexpr float kPushAngle = 22, kSpringBack = 14, kSlow = 300, kFast = 1400;  // degrees, and a second
  const float seconds = engine::Time::Delta();
  const float speed = seconds > 0 ? std::abs(m_angle - m_shownAngle) / seconds : 0;
  m_shownAngle = m_angle;
  const float share = engine::Clamp01((speed - kSlow) / (kFast - kSlow));
  if (blur) {
    blur->SetEnabled(share > 0);
    blur->color = engine::Color(1, 1, 1, share);
  }
  if (!pointer || m_push <= 0) return;
  // The exponential makes the spring back independent of the frame rate. Below 0.01 it snaps to 0,
  // and the line after still puts the pointer upright once.
  m_push = m_push < 0.01f ? 0 : m_push * std::exp(-kSpringBack * seconds);
  pointer->SetLocalAngle(kPushAngle * m_push);
}

}  // namespace ui
