/*
 * Shows the score bar and the safes of the pursuit, and moves them on after a claim. ShowTrack
 * sets everything from the manager's stored state. Land then lets the bar count up to the new
 * score, and OpenBox waits for that count before it opens the safe and passes the light to the
 * next one.
 */
#include "events/missions/UICtrlMissionPursuitMain.h"

#include "app/device/VibrateManager.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "ui/guides/EnGuideType.h"

namespace events {

using app::VibrateScene;
using rewards::PrizeBoxState;

namespace {

// Indexed by the safe's number, so there must be a look for each entry of BoxConfigs.
constexpr const char* kSafes[] = {"safe_bronze", "safe_silver", "safe_gold"};
constexpr float kCountTime = 0.5f;

MissionPursuitActivityManager& Pursuit() { return MissionPursuitActivityManager::Instance(); }

}  // namespace

void UICtrlMissionPursuitMain::ShowTrack() {
  const auto& boxes = Pursuit().BoxConfigs();
  for (size_t i = 0; i < boxes.size(); ++i) {
    MissionSafe& safe = *uiview->Safes[i];
    safe.ScoreText->SetString(core::Utils::GetNumberString(boxes[i].score));
    safe.Box->Set(
        {.bundleId = boxes[i].rewardId,
         .look = kSafes[i],
         .state = Pursuit().IsBoxRewardClaimed(int(i)) ? PrizeBoxState::Open : PrizeBoxState::Shut});
  }
  LightNext();
  // The bar ends at the last safe's score, 3000, and the range is set before ShowScore puts a
  // value in it.
  uiview->ProgressBar->SetValueRange({0, float(boxes.back().score)});
  uiview->Fireworks.SetActive(false);
  ShowScore(float(Pursuit().GetCurScore()));
}

void UICtrlMissionPursuitMain::LightNext() {
  // Stops at the first safe not yet claimed. With all of them claimed, next equals the size and no
  // light is on.
  int next = 0;
  while (next < int(uiview->Safes.size()) && Pursuit().IsBoxRewardClaimed(next)) ++next;
  for (int i = 0; i < int(uiview->Safes.size()); ++i) uiview->Safes[size_t(i)]->Next.SetActive(i == next);
}

void UICtrlMissionPursuitMain::ShowScore(float score) {
  uiview->ProgressBar->SetValue(score, false);
  uiview->ProgressText->SetString(
      core::Utils::GetProgressString(int(score), Pursuit().BoxConfigs().back().score));
}

// The next one goes on from there.
void UICtrlMissionPursuitMain::Land(const MissionClaim& claim) {
  app::VibrateManager::Instance().TriggerVibrate(VibrateScene::MissionSeekProgress);
  const float score = float(claim.scoreBefore + claim.score);
  // Starts from what the bar shows, not from scoreBefore: if a claim up to 660 comes while the bar
  // is at 580 on its way to 600, it runs from 580 to 660 without a jump.
  engine::KillTweens(this);
  engine::TweenFloat(uiview->ProgressBar->Value(), score, kCountTime, [this](float at) {
    ShowScore(at);
  }).SetTarget(this);
}

engine::Task<> UICtrlMissionPursuitMain::OpenBox(MissionClaim& claim, engine::CancelToken shown) {
  // As long as the count in Land, so the bar arrives before the safe opens.
  co_await engine::Seconds(kCountTime);
  app::VibrateManager::Instance().TriggerVibrate(VibrateScene::MissionSeekBoxOpen);
  const bool isLast = claim.box + 1 == int(Pursuit().BoxConfigs().size());
  uiview->Fireworks.SetActive(isLast);
  co_await uiview->Safes[size_t(claim.box)]->Box->OpenWith(std::exchange(claim.given, {}), shown);
  // The manager has already marked this safe as claimed, so lighting the next one earlier would
  // give the opening away.
  LightNext();
  if (!isLast) app::VibrateManager::Instance().TriggerVibrate(VibrateScene::MissionSeekNewLevel);
}

void UICtrlMissionPursuitMain::OpenRules() { UICtrlMissionPursuitInstruction::OpenUI(); }

}  // namespace events
