/*
 * Draws the track of mission control and plays what happens on it after a claim. ShowTrack builds
 * the whole state from the manager: a box for each stage, its gems and the final box. After a
 * claim, PlaceOf names the node it belongs to, Land fills the gem there, and OpenBox opens the
 * stage's box and, if the claim carries a final reward, the gold one after it.
 */
#include "events/missions/UICtrlMissionControlMain.h"

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "rewards/ui/RewardWindows.h"

namespace events {

using engine::Node;
using rewards::PrizeBoxState;

namespace {

constexpr int kLastBoxAudio = 705;
constexpr float kPunchTime = 0.3f, kLastBoxTime = 1.2f;
constexpr engine::Color kSky = engine::Color::Hex(0x4AA7E6);
// The looks repeat when there are more stages than colours: stage 6 takes index 5 % 5 = 0, yellow
// again.
constexpr const char* kBoxes[] = {"gift_yellow", "gift_green", "gift_blue", "gift_red", "gift_purple"};
constexpr const char* kLastBox = "gold";

MissionControlActivityManager& Control() { return MissionControlActivityManager::Instance(); }

void SetGem(Node& place, int stage, bool isThere) {
  place.Get<engine::Image>()->sprite = assets::AssetManager::LoadSprite(
      isThere ? engine::Format("ui_missioncontrol_box_diamond_{}", stage) : "ui_missioncontrol_box_hollow");
}

}  // namespace

void UICtrlMissionControlMain::ShowTrack() {
  const int missions = int(Control().Missions().size());
  for (int stage = 1; stage <= int(uiview->StageBoxes.size()); ++stage) {
    MissionStageBox& box = *uiview->StageBoxes[size_t(stage - 1)];
    // The view may hold more boxes than the event has stages; the surplus is hidden.
    box.Root()->SetActive(stage <= Control().MaxStage());
    box.Box->Set(
        {.bundleId = Control().GetStageRewardId(stage),
         .look = kBoxes[size_t(stage - 1) % std::size(kBoxes)],
         .state = Control().IsStageRewardClaimed(stage) ? PrizeBoxState::Open : PrizeBoxState::Shut});
    const int claimed = Control().GetStageClaimedMissionCount(stage);
    // The gems fill from the left by count, whichever missions were claimed. The lambda copies
    // stage and claimed, so it doesn't depend on this loop's variables.
    box.Gems->CreateCells(missions, [=](int index, Node& place) { SetGem(place, stage, index < claimed); });
  }
  uiview->FinalBox->Set({.bundleId = Control().GetFinalRewardId(), .look = kLastBox});
  uiview->Fireworks.SetActive(false);
}

Node& UICtrlMissionControlMain::PlaceOf(const MissionClaim& claim) {
  const MissionStageBox& box = *uiview->StageBoxes[size_t(claim.stage - 1)];
  // Without a cell for this place the box itself stands in, so callers always get a node.
  Node* place = box.Gems->GetItem(claim.place);
  return place ? *place : box.Box->GetNode();
}

void UICtrlMissionControlMain::Land(const MissionClaim& claim) {
  Node& place = PlaceOf(claim);
  // The node of a box may have no image, and SetGem would need one.
  if (place.Get<engine::Image>()) SetGem(place, claim.stage, true);
  engine::TweenPunchScale(&place, {0.5f, 0.5f, 0}, kPunchTime, 3);
}

engine::Task<> UICtrlMissionControlMain::OpenBox(MissionClaim& claim, engine::CancelToken shown) {
  // claim.box counts from 0, unlike claim.stage. The reward is moved out of the claim, so it can't
  // be shown a second time.
  co_await uiview->StageBoxes[size_t(claim.box)]->Box->OpenWith(std::exchange(claim.given, {}), shown);
  if (claim.finalReward.empty()) co_return;
  app::AudiosManager::Instance().PlayOneShot(kLastBoxAudio);
  uiview->FinalBox->SetState(PrizeBoxState::Ready);
  uiview->Fireworks.SetActive(true);
  co_await engine::Seconds(kLastBoxTime);
  // The page may be gone before the reward window closes, so the reference is checked before use.
  const auto leave = [page = engine::Ref(this)] {
    if (page) page->Destroy();
  };
  rewards::UICtrlCommonBoxReward::OpenUI({.RewardDataList = std::exchange(claim.finalReward, {}),
                                          .TitleStrId = kLastPrizeText,
                                          .BoxLook = rewards::PrizeBox::PicturesOf(kLastBox),
                                          .BgColor = kSky},
                                         leave);
}

void UICtrlMissionControlMain::OpenRules() { UICtrlMissionControlInstruction::OpenUI(); }

void UICtrlIconMissionControl::Refresh() {
  // The picture depends on the current stage, so it is loaded anew at each refresh.
  uiview->ExchangeImg->sprite = assets::AssetManager::LoadSprite(Control().PrizeIcon(Control().CurStage()));
}

}  // namespace events
