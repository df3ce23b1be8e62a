/*
 * Shows a standing as a beam that tips and a pot that fills between two crews. Show sets
 * everything at once, while MoveTo animates only what differs from the standing in m_shown, so
 * Show should come first to give it a start. Decide plays the end and leaves m_shown untouched.
 */
#include "events/teamduel/JackpotScene.h"

#include <cmath>

#include "app/device/AudiosManager.h"
#include "core/utils/Objects.h"
#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"
#include "home/profile/UIItemCommonHead.h"
#include "social/PlayerRow.h"

namespace events {

constexpr float kTip = 5;  // degrees for each stage

// Relies on the best being in front, as JackpotManager::Crew sorts them. If even he has no coins,
// the whole group is hidden.
void JackpotTopPlayer::Show(const std::vector<TeamScorer>& crew) {
  const bool isThere = !crew.empty() && crew.front().score > 0;
  Root()->SetActive(isThere);
  if (!isThere) return;
  social::ShowPlayerHead(m_head, HeadRoot.Get(), crew.front());
  social::ShowPlayerName(*NameItem, crew.front());
}

void JackpotScene::ShowCrews(const std::vector<TeamScorer>& own, const std::vector<TeamScorer>& others) {
  const auto show = [](const auto& places, auto& heads, const std::vector<TeamScorer>& crew) {
    // One head for each place in the layout. Players beyond the places aren't shown, and places
    // beyond the crew are hidden.
    heads.resize(places.size());
    for (size_t i = 0; i < places.size(); ++i) {
      places[i]->GetNode().SetActive(i < crew.size());
      if (i < crew.size()) social::ShowPlayerHead(heads[i], &places[i]->GetNode(), crew[i]);
    }
  };
  show(BlueHeads, m_blueHeads, own);
  show(RedHeads, m_redHeads, others);
}

void JackpotScene::ShowPot(int stage) {
  core::Utils::SetSprite(Pot_img, "jackpot_pot_" + std::to_string(stage));
}

void JackpotScene::Show(const JackpotStanding& standing) {
  m_shown = standing;
  ShowPot(standing.poolStage);
  Pot_txt->SetString(core::Utility::Number2Thousand(standing.pot));
  // A turn still running from MoveTo would go on and overwrite the angle set here.
  engine::KillTweens(Beam.Get());
  Beam->SetLocalAngle(float(standing.sceneStage) * kTip);
}

void JackpotScene::MoveTo(const JackpotStanding& standing) {
  constexpr int kCoinsFall = 838, kCrewsPull = 839;  // sounds
  constexpr float kCounts = 1, kTips = 1.5f, kGrows = 0.5f;
  // The target is stored before anything moves, so a call during the animation compares with this
  // target and not with what is halfway on the screen.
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
    // Stage 2 turns the beam to 10 degrees, stage -1 to -5.
    engine::TweenTurn(Beam.Get(), float(standing.sceneStage) * kTip, kTips).SetEase(engine::Ease::OutBack);
  }
}

// The pot slides down the beam to those who have won it.
engine::Task<> JackpotScene::Decide(bool hasOwnWon) {
  constexpr int kCrewWins = 840;
  // 17.5 degrees, steeper than the 10 of the highest stage, so the decision stands out from a mere
  // lead.
  constexpr float kTips = 1.5f, kDown = 3.5f * kTip, kWay = 210;
  const float side = hasOwnWon ? 1 : -1;  // the own crew stands at the left
  app::AudiosManager::Instance().PlayOneShot(kCrewWins);
  const engine::RectTransform& pot = *engine::RectTransform::Of(*Pot);
  engine::TweenAnchored(Pot.Get(), {-side * kWay, pot.GetAnchoredPosition().y}, kTips)
      .SetEase(engine::Ease::InOutQuad);
  // Only the turn is awaited; the slide of the pot takes the same 1.5 seconds.
  co_await engine::TweenTurn(Beam.Get(), side * kDown, kTips).SetEase(engine::Ease::OutBack);
}

}  // namespace events
