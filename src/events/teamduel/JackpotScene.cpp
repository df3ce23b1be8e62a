#include "events/teamduel/JackpotScene.h"

#include <cmath>

#include "app/device/AudiosManager.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"

namespace events {

constexpr float kTip = 5;  // degrees for each stage

void JackpotScene::ShowPot(int stage) {
  core::Utils::SetSprite(Pot_img, "jackpot_pot_" + std::to_string(stage));
}

void JackpotScene::Show(const JackpotStanding& standing) {
  m_shown = standing;
  ShowPot(standing.poolStage);
  Pot_txt->SetString(core::Utility::Number2Thousand(standing.pot));
  engine::KillTweens(Beam.Get());
  Beam->SetLocalAngle(float(standing.sceneStage) * kTip);
}

void JackpotScene::MoveTo(const JackpotStanding& standing) {
  constexpr int kCoinsFall = 838, kCrewsPull = 839;  // sounds
  constexpr float kCounts = 1, kTips = 1.5f, kGrows = 0.5f;
  const JackpotStanding before = std::exchange(m_shown, standing);
  if (before.pot != standing.pot) {
    engine::TweenFloat(float(before.pot), float(standing.pot), kCounts, [this](float coins) {
      Pot_txt->SetString(core::Utility::Number2Thousand(int(std::lround(coins))));
    }).SetTarget(Pot.Get());
  }
  if (before.poolStage != standing.poolStage) {
    app::AudiosManager::Instance().PlayOneShot(kCoinsFall);
    ShowPot(standing.poolStage);
    engine::TweenPunchScale(Pot.Get(), {0.25f, 0.25f, 0}, kGrows, 4);
  }
  if (before.sceneStage != standing.sceneStage) {
    app::AudiosManager::Instance().PlayOneShot(kCrewsPull);
    engine::TweenTurn(Beam.Get(), float(standing.sceneStage) * kTip, kTips).SetEase(engine::Ease::OutBack);
  }
}

}  // namespace events
