/*
 * Sets the volume of sea and birds by how much water and green the plan has around the camera's
 * middle, looking again after at least 0.3 seconds.
 */
#include "exploration/land/LandSounds.h"

#include "engine/loop/Time.h"
#include "exploration/land/MapCameraController.h"

namespace exploration {

void LandSounds::OnFrame() {
  constexpr float kBetween = 0.3f, kAround = 4.5f;  // seconds; units
  const auto* camera = MapCameraController::Instance();
  m_sinceCheck += engine::Time::Delta();
  if (m_sinceCheck < kBetween || !camera || !m_plan || m_plan->IsEmpty() || !sea || !birds) return;
  m_sinceCheck = 0;
  const engine::Vec2 middle = camera->GetNode().Position().XY();
  float water = 0, green = 0;
  // Nine points 4.5 units apart count a ninth each: full water at three of them and none elsewhere
  // gives about 0.33.
  for (const float x : {-kAround, 0.0f, kAround}) {
    for (const float y : {-kAround, 0.0f, kAround}) {
      water += m_plan->Share('~', middle + engine::Vec2{x, y}) / 9;
      green += m_plan->Share('g', middle + engine::Vec2{x, y}) / 9;
    }
  }
  SetVolume(*sea, water);
  SetVolume(*birds, green);
}

void LandSounds::SetVolume(engine::AudioSource& source, float volume) {
  constexpr float kFaint = 0.08f;  // not heard
  source.volume = volume;
  // Play and Stop are called only on a change, so a sound that runs isn't started anew.
  if ((volume > kFaint) == source.IsPlaying()) return;
  if (volume > kFaint)
    source.Play();
  else
    source.Stop();
}

}  // namespace exploration
