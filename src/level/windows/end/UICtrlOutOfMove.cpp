/*
 * Flies the banner for the level's kind in from the start position to the middle one, and later
 * out to the end position. OnShow sets up both flights, the second one through a timer.
 */
#include "level/windows/end/UICtrlOutOfMove.h"

#include "app/device/AudiosManager.h"
#include "engine/motion/Tween.h"
#include "level/windows/LevelKind.h"

namespace level {
namespace {
constexpr int m_OutOfMoveShowAudioID = 581, m_OutOfMoveHideAudioID = 582;
// The timer starts together with the first flight: the banner arrives at 0.5 s, rests for 0.2 s,
// leaves at 0.7 s and is out at 1.2 s.
constexpr float kFlight = 0.5f, kLeaves = 0.7f;  // seconds
}  // namespace

const ui::Part<engine::Node>& UICtrlOutOfMove::BannerOfLevel() const {
  switch (KindOfLevel()) {
    case LevelKind::Hard:
      return uiview->Hard;
    case LevelKind::SuperHard:
      return uiview->SuperHard;
    case LevelKind::OneHitWin:
      return uiview->OneHitWin;
    default:
      return uiview->Normal;
  }
}

void UICtrlOutOfMove::OnShow() {
  // All four are hidden first, so that a banner from an earlier showing can't stay beside the
  // chosen one.
  for (const auto* banner : {&uiview->Normal, &uiview->Hard, &uiview->SuperHard, &uiview->OneHitWin}) {
    banner->SetActive(false);
  }
  const engine::Ref<engine::Node> banner = BannerOfLevel();
  // A view without a banner for this kind shows nothing and plays no sound.
  if (!banner) return;
  banner->SetPosition(uiview->startPos->Position());
  banner->SetActive(true);
  app::AudiosManager::Instance().PlayOneShot(m_OutOfMoveShowAudioID);
  engine::TweenMoveWorld(banner.Get(), uiview->ShowPos->Position(), kFlight).SetEase(engine::Ease::OutBack);
  RegisterTimer(kLeaves, [this, banner] {
    app::AudiosManager::Instance().PlayOneShot(m_OutOfMoveHideAudioID);
    engine::TweenMoveWorld(banner.Get(), uiview->EndPos->Position(), kFlight).SetEase(engine::Ease::InBack);
  });
}

}  // namespace level
