#pragma once
// What the player sees of the flying dog: its way from the meadow to the stars, and a small one at home.
#include "activities/EventPage.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/flydog/FlyDogActivityManager.h"
#include "rewards/ui/PrizeBox.h"

namespace events {

struct UIViewFlyDog : UIViewEventPage {
  BUTTONS(InfoBtn);
  NODES(Meadow, Dog);                       // where it begins; and itself, under its balloons
  PARTS(engine::Skeleton, Figure);          // the dog alone
  LIST_OF(engine::Node, Balloons, 3);       // of which those it has left are seen
  LIST_OF(rewards::PrizeBox, Landings, 5);  // from below
};

class UICtrlFlyDog : public EventPageOf<UICtrlFlyDog, FlyDogActivityManager, UIViewFlyDog> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;

 private:
  void ShowLandings();
  void ShowBalloons(int count) const;
  engine::Vec3 PlaceOf(int level) const;
  engine::Task<> Replay(int from, int lives, bool hasFallen, engine::CancelToken shown);
  engine::Task<> FlyTo(int level, engine::CancelToken shown);
  engine::Task<> Burst(int from, int to, engine::CancelToken shown);
  void Claim(int rank);
};

class UICtrlFlyDogInstruction : public EventRulesOf<UICtrlFlyDogInstruction> {};

class UICtrlIconFlyDog : public UICtrlActivityIcon<UICtrlIconFlyDog, FlyDogActivityManager> {
  void OnInit() override { AddEvent(event::OnFlyDogActivityEnd, ui::On<&UICtrlIconFlyDog::SpanTick>(this)); }
  void Refresh() override;
};

}  // namespace events
