/*
 * Draws the player's way through the bay and moves his boat on by one place after a win. OnShow
 * lays the boat where it was before a win that is still to be shown; when the window has opened,
 * Jump carries it over, takes the jump from the manager and opens a box if one is due. Until then
 * Refresh hides the buttons, and the call at the end of Jump decides on them anew.
 */
#include "events/waterrace/WaterRaceWindows.h"

#include "activities/LeavesWithItsEvent.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"

namespace events {

using config::GameTable::GetStr;
using player::User;

void UICtrlWaterRaceBoxReward::OnShow() {
  activities::ShowSelfAsCaptain(*uiview->Captain, *uiview->PlayerHeadRoot);
  // With 3 wins and a jump due the boat lies at place 2 first, so that Jump has a way to go.
  LieAfter(User::Instance().WaterRaceWinCount - (Manager().IsJumpDue() ? 1 : 0));
  ShowBoxes();
  RacePage::OnShow();
}

const engine::Node* UICtrlWaterRaceBoxReward::PlaceAfter(int wins) const {
  const auto& places = uiview->RewardPos;
  // Place 0 is that of no wins. More wins than places end at the last one.
  return places.empty() ? nullptr : places[size_t(std::clamp(wins, 0, int(places.size()) - 1))].Get();
}

void UICtrlWaterRaceBoxReward::LieAfter(int wins) {
  // Kept even if there is no place, as OnNewScreen lays the boat by this number again.
  m_winsShown = wins;
  const engine::Node* place = PlaceAfter(wins);
  if (!place) return;
  uiview->PlayerRoot->SetLocalPosition(place->LocalPosition());
  uiview->PlayerRoot->SetLocalScale(place->LocalScale());
}

// One that comes with the last win is still shut.
void UICtrlWaterRaceBoxReward::ShowBoxes() {
  constexpr const char* kLooks[] = {"green", "silver", "gold"};
  const std::vector<WaterRaceBox> boxes = Manager().Boxes();
  for (size_t i = 0; i < uiview->RewardBoxList.size(); ++i) {
    rewards::PrizeBox& box = *uiview->RewardBoxList[i];
    box.GetNode().SetActive(i < boxes.size());
    if (i >= boxes.size()) continue;
    // DueBox counts from 1 and i from 0: box 1 is the one at index 0.
    const bool isOpen = boxes[i].isWon && Manager().DueBox() != int(i) + 1;
    box.Set({.bundleId = boxes[i].prize,
             .look = kLooks[std::min(i, std::size(kLooks) - 1)],
             .state = isOpen ? rewards::PrizeBoxState::Open : rewards::PrizeBoxState::Shut});
  }
}

void UICtrlWaterRaceBoxReward::Refresh(const RaceProgress& progress) {
  constexpr int kLeft = 23056, kLastOne = 23057, kAllWon = 915202;
  RacePage::Refresh(progress);
  const int left = Manager().WaterRaceMaxRoundCount() - User::Instance().WaterRaceWinCount;
  uiview->StageName->SetString(Manager().GetStageName());
  // The order matters: a race that is over says so only while wins are left, and one that is won
  // to the end keeps its own text.
  uiview->Description->SetString(IsTooLate(progress) && left > 0 ? GetStr(activities::kIsOverText)
                                 : left > 1                      ? engine::FormatText(GetStr(kLeft), left)
                                 : left == 1                     ? GetStr(kLastOne)
                                                                 : GetStr(kAllWon));
  uiview->PlayBtn.SetActive(!Manager().IsJumpDue() && left > 0 && Manager().State() == ActivityState::ON);
  uiview->Close.SetActive(!Manager().IsJumpDue());
}

void UICtrlWaterRaceBoxReward::OnOpenAnimationEnd() {
  if (Manager().IsJumpDue()) Jump(Alive()).Start();
}

// To the next float, or to an island, whose box opens for him.
engine::Task<> UICtrlWaterRaceBoxReward::Jump(engine::CancelToken) {
  constexpr int kJumpAudio = 297;
  constexpr float kHeight = 130, kSeconds = 0.7f;
  using app::VibrateManager;
  const int wins = User::Instance().WaterRaceWinCount;
  app::AudiosManager::Instance().PlayOneShot(kJumpAudio);
  if (const engine::Node* place = PlaceAfter(wins)) {
    const engine::Vec3 from = uiview->PlayerRoot->LocalPosition(), to = place->LocalPosition();
    const float size = place->LocalScale().x;
    // The crest lies halfway, above the higher end: from y 100 to y 200 at size 0.5 it is at 200 +
    // 130 * 0.5 = 265.
    const std::vector<engine::Vec3> arc{
        {(from.x + to.x) / 2, std::max(from.y, to.y) + kHeight * size, from.z}, to};
    uiview->Rig->Play("boat_sail");
    engine::TweenScale(uiview->PlayerRoot.Get(), size, kSeconds);
    co_await engine::TweenPath(uiview->PlayerRoot.Get(), arc, kSeconds).SetEase(engine::Ease::InOutSine);
    uiview->Rig->Play("boat_rest");
  }
  // Also stores the new number of wins, without which a new screen would put the boat back.
  LieAfter(wins);
  VibrateManager::Instance().TriggerVibrate(app::VibrateScene::WaterRaceIslandJump);
  // Read before this call, IsJumpDue would still hide the buttons in Refresh. The number counts
  // from 1, and 0 opens nothing.
  const size_t box = size_t(Manager().TakeJump());
  if (box > 0 && box <= uiview->RewardBoxList.size()) {
    co_await uiview->RewardBoxList[box - 1]->OpenWith(Manager().PrizeOfBox(box), Alive());
  }
  Refresh(Manager().Progress());
}

}  // namespace events
