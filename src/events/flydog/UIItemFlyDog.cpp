/*
 * Shows the dog's balloons and lets them burst or grow one after the other. m_count is how many
 * are up; Burst only lowers it and BlowUp only raises it, so a caller may run both with the same
 * number and just the fitting one does something.
 */
#include "events/flydog/UIItemFlyDog.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "engine/motion/Tween.h"

namespace events {

using engine::Ease;
using engine::Node;

namespace {

constexpr int kBurstAudio = 219, kBlowUpAudio = 220;
constexpr float kBurstInterval = 0.3f, kBlowUpInterval = 0.12f, kBlowUpTime = 0.45f;

}  // namespace

void UIItemFlyDog::ShowBalloons(int count) {
  m_count = std::clamp(count, 0, int(Balloons.size()));
  for (size_t i = 0; i < Balloons.size(); ++i) {
    Balloons[i]->Skin.SetActive(int(i) < m_count);
    // A burst leaves the skin enlarged and hidden and the shreds switched on, so all three are put
    // back.
    Balloons[i]->Skin->SetLocalScale(1);
    Balloons[i]->Shreds.SetActive(false);
  }
}

engine::Task<> UIItemFlyDog::Burst(int left, engine::CancelToken) {
  while (m_count > left) {
    // Takes the last one first and counts it at once, before any wait: from 3 down to 1, balloons
    // 2 and 1 burst.
    const FlyDogBalloon& balloon = *Balloons[size_t(--m_count)];
    Node &skin = *balloon.Skin, &shreds = *balloon.Shreds;
    app::AudiosManager::Instance().PlayOneShot(kBurstAudio);
    app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::FlyDogBallBreak);
    Act("blast");
    co_await engine::TweenScale(&skin, 1.2f, 0.07f);
    skin.SetActive(false);
    shreds.SetActive(true);
    shreds.SetLocalScale(0.5f);
    engine::TweenScale(&shreds, 1.15f, kBurstInterval).SetEase(Ease::OutCubic);
    // Starts from 1, as an earlier burst has left the shreds faded out. These tweens run together
    // while the wait below lasts as long as they do.
    engine::TweenFade(&shreds, 0, kBurstInterval).StartAt(1).SetEase(Ease::InQuad);
    engine::TweenPunchMove(&GetNode(), {0, -24, 0}, kBurstInterval, 6);
    co_await engine::Seconds(kBurstInterval);
  }
}

engine::Task<> UIItemFlyDog::BlowUp(int count, engine::CancelToken) {
  if (m_count >= count) co_return;
  app::AudiosManager::Instance().PlayOneShot(kBlowUpAudio);
  // The next one starts before the last is fully grown; three take 3 * 0.12 + 0.45 = 0.81 s. The
  // count may be at most the number of balloons.
  while (m_count < count) {
    Node& skin = *Balloons[size_t(m_count++)]->Skin;
    skin.SetActive(true);
    skin.SetLocalScale(0);
    engine::TweenScale(&skin, 1, kBlowUpTime).SetEase(Ease::OutBack);
    co_await engine::Seconds(kBlowUpInterval);
  }
  co_await engine::Seconds(kBlowUpTime);
}

void UIItemFlyDog::Act(const char* how, const char* then) const {
  Figure->SetAnimation(0, how, false);
  Figure->AddAnimation(0, then, true);
}

}  // namespace events
