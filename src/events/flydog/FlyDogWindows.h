#pragma once
// What the player sees of the flying dog: its way from the meadow to the stars, and a small one at home.
#include "activities/EventPage.h"
#include "activities/UICtrlActivityIcon.h"
#include "engine/ui/ScrollRect.h"
#include "events/flydog/FlyDogActivityManager.h"
#include "events/flydog/UIItemFlyDog.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UIList.h"

namespace events {

struct FlyDogLanding : ui::PartGroup {
  PARTS(rewards::PrizeBox, Gift);
  NODES(Reached, Sign);
  TEXTS(Height);  // in won levels, on the sign
};

struct UIViewFlyDog : UIViewEventPage {
  BUTTONS(InfoBtn, ClaimBtn);
  PARTS(engine::ScrollRect, Ladder);
  PARTS(engine::RectTransform, Sky);  // behind it, and slower
  NODES(Meadow, Mask);                // where it begins; over all of it while the dog flies
  PARTS(ui::UIList, Steps);           // a cloud for each level
  PARTS(UIItemFlyDog, Dog);
  LIST_OF(FlyDogLanding, Landings);  // from below
};

class UICtrlFlyDog : public EventPageOf<UICtrlFlyDog, FlyDogActivityManager, UIViewFlyDog> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;
  void OnNewScreen() override { PlaceDog(m_height); }

 private:
  void ShowLandings();
  void ShowSteps();
  void LightSteps();
  void PlaceDog(float height);
  void LookAt(float y);
  void OnScrolled(engine::Vec2 position);
  void ShowDepth();
  float LayInDepth(engine::Node& node, engine::Vec3 place, float size) const;
  engine::Vec3 PlaceOfRank(int rank) const;
  engine::Vec3 PlaceOf(float height) const;
  engine::Task<> Replay(FlyDogSeen from, engine::CancelToken shown);
  engine::Task<> FlyTo(float height, engine::CancelToken shown);
  engine::Task<> ShowTheWay(engine::CancelToken shown);
  void Claim(int rank);

  std::vector<engine::Vec3> m_landings;  // as if all were near
  FlyDogSeen m_from;
  float m_height = 0;  // of the dog, in levels
  int m_litSteps = 0;
};

class UICtrlFlyDogInstruction : public EventRulesOf<UICtrlFlyDogInstruction> {};

struct UIViewFlyDogIcon : home::UIViewIcon {
  PARTS(UIItemFlyDog, Dog);
};

// Here too a balloon bursts only before the player's eyes.
class UICtrlIconFlyDog : public UICtrlActivityIcon<UICtrlIconFlyDog, FlyDogActivityManager, UIViewFlyDogIcon,
                                                   home::CollectIcon> {
  std::string IconCollectItemImgName() const override { return "ui_icon_collect_item_flydog"; }
  void OnCollected() override { SpanTick(); }
  void OnInit() override;
  void Refresh() override;
  engine::Task<> Replay(float last, bool hasFallen, engine::CancelToken shown);
  engine::Task<> MoveBar(float percent, engine::CancelToken shown);
};

}  // namespace events
