/*
 * Runs the window in which a figure is tapped until it breaks. OnTap counts the taps in m_taps,
 * and OpenBox waits for that count to reach BoxTaps before it plays the break. Taps before the
 * last one go to Hit, which tears the figure and lets one prize be seen; later ones go to Claim.
 */
#include "activities/track/TrackReward.h"

#include <algorithm>
#include <cmath>

#include "app/device/AudiosManager.h"
#include "core/utils/Random.h"
#include "engine/loop/Time.h"
#include "rewards/flight/SimpleRewardManager.h"

namespace activities {
namespace {

constexpr double CLICK_COOLDOWN = 0.5;                      // seconds between two hits
constexpr float kBreakTime = 0.3f;                          // until the first prize is out
constexpr int kGiftText = 10149;                            // "You got a gift!"
constexpr float kLeastDistance = 150, kMostDistance = 400;  // of a prize that a hit shows

// Keeps a prize away from the middle, on either side: 90 becomes 150, -90 becomes -150, and -300
// stays.
float Distance() {
  const float distance = core::Utils::RandomRange(-kMostDistance, kMostDistance);
  return std::copysign(std::max(std::abs(distance), kLeastDistance), distance);
}

// Switching off first lets an effect that is still on from the last hit begin anew.
void Restart(const ui::Part<engine::Node>& effect) {
  effect.SetActive(false);
  effect.SetActive(true);
}

void PlaySound(float id) {
  if (id > 0) app::AudiosManager::Instance().PlayOneShot(int(id));
}

}  // namespace

void TrackReward::RegisterEvent() {
  RewardWindow::RegisterEvent();
  AddUIClickEvent(Figure().tapBtn, [this] { OnTap(); });
}

void TrackReward::OnShow() {
  m_taps = 0;
  // Half a second before time 0, so the first tap is never too early.
  m_lastTap = -CLICK_COOLDOWN;
  m_toShow.clear();
  RewardWindow::OnShow();
}

engine::Task<> TrackReward::OpenBox(engine::CancelToken) {
  const UIViewTrackReward& figure = Figure();
  figure.dogSpine->SetSkin(std::to_string(m_data.BoxLevel));
  figure.dogSpine->SetAnimation(0, "start", false);
  figure.dogSpine->AddAnimation(0, "animation", true);
  PlaySound(figure.StartAudio);
  co_await engine::Until([this] { return m_taps >= m_data.BoxTaps; });
  figure.tapBtn.SetActive(false);
  figure.dogSpine->SetAnimation(0, "break", false);
  PlaySound(figure.BreakAudio);
  figure.breakRoot.SetActive(true);
  figure.TitleText->SetString(kGiftText);
  co_await engine::Seconds(kBreakTime);
}

void TrackReward::OnTap() {
  // The break hides tapBtn, but the back key still comes through here and then claims.
  if (m_taps >= m_data.BoxTaps) return Claim();
  if (engine::Time::Scaled() - m_lastTap < CLICK_COOLDOWN) return;
  m_lastTap = engine::Time::Scaled();
  // With three taps needed, the first and second are hits. The third only raises the count, which
  // ends the wait in OpenBox.
  if (++m_taps < m_data.BoxTaps) Hit();
}

void TrackReward::Hit() {
  const UIViewTrackReward& figure = Figure();
  for (size_t i = 0; i < figure.Tears.size(); ++i) figure.Tears[i]->SetActive(i < size_t(m_taps));
  figure.dogSpine->SetAnimation(0, "click", false);
  figure.dogSpine->AddAnimation(0, "animation", true);
  PlaySound(figure.HitAudio);
  Restart(figure.clickEffectBackRoot);
  Restart(figure.clickEffectFrontRoot);
  ShowOnePrize();
}

void TrackReward::ShowOnePrize() {
  // Refilled when empty: with three prizes, the fourth hit starts a newly shuffled round.
  if (m_toShow.empty()) {
    m_toShow = m_data.RewardDataList;
    for (rewards::RewardData& each : m_toShow) each.parked = 0;  // he has it once it flies
    core::Utils::ShuffleList(m_toShow);
  }
  if (m_toShow.empty()) return;
  const engine::Vec3 place = Figure().clickRewardRoot->ToWorld(engine::Vec3{Distance(), Distance()});
  rewards::SimpleRewardManager::Instance().PlayRewardEff({.items = {{m_toShow.back(), place, 1.2f}}});
  m_toShow.pop_back();
}

}  // namespace activities
