/*
 * Runs the window of an earned buff as two flows of one tween graph: "show" when it opens, and
 * "fly" when the player clicks to close it. Both ways out of Fly end in Arrive, which notifies the
 * listeners, removes the window and then calls OnArrived. The flight is only decoration, so the
 * buff also begins when there is nowhere to fly to.
 */
#include "activities/buffs/BuffReward.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "rewards/flight/RewardMoveManager.h"

namespace activities {
namespace {

constexpr int m_audioIdStartFly = 708, m_audioIdEndFly = 709;

}  // namespace

void BuffReward::RegisterEvent() {
  AddUIClickEvent(Parts().CloseBtn, [this] { Fly(); });
}

void BuffReward::OnShow() {
  Parts().RewardDesc->SetString(Text());
  app::AudiosManager::Instance().PlayOneShot(m_audioIdStartFly);
  Parts().tweenGraph->Play(
      "show", [] { app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::BuffRewardActivate); });
}

void BuffReward::Fly() {
  engine::TweenGraphView& graph = *Parts().tweenGraph;
  // A click is ignored until the opening flow has finished.
  if (graph.IsPlaying("show")) return;
  IsClosing = true;
  engine::Node* target = Target();
  if (!target) return Arrive();
  graph.SetPropertyValue("target_end", engine::Ref<engine::Node>(target));
  app::AudiosManager::Instance().PlayOneShot(m_audioIdEndFly);
  graph.Play("fly", [this] { Arrive(); });
}

engine::Node* BuffReward::Target() const {
  // Null without a home page, in which case Fly goes straight to Arrive.
  const home::UICtrlHomepage* page = home::UICtrlTab::HomePageCtrl();
  return page ? page->GetPlayButtonTransform() : nullptr;
}

void BuffReward::Arrive() {
  core::EventDispatcher::Notify(rewards::event::OnOneRewardArriveHaveTrail, rewards::ItemType::Buff);
  Destroy();
  OnArrived();
}

}  // namespace activities
