#pragma once
// What the wheel of the nest is made of: its ten places, and how many points the player and his partner have made.
#include "engine/motion/Tween.h"
#include "events/nest/DragonNestData.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UIViewBase.h"

namespace home {
class UIItemCommonHead;
}

namespace events {

// A place of the wheel: points, or what else it brings.
struct UIItemDragonNestWheelInfo : ui::PartGroup {
  TEXTS(ScoreText);
  NODES(FreeText, StrikeText);

  void RefreshScore(int slot, bool isStrike, int multiplier);
};

struct UIItemDragonNestWheelScoreInfo : ui::PartGroup {
  NODES(PlayerHeadRoot);
  PARTS(home::UIItemName, NameItem);
  TEXTS(ScoreText, AddScoreText);
  PARTS(engine::Animation, FlyScore);  // what was added joins the rest

  void ShowSelf();
  void ShowPartner(const DragonSlotInfo& slot);
  void RefreshScore(int score);
  void AddScoreByTween(int to);

 private:
  int m_score = 0;
  engine::Tween m_count;
  engine::Ref<home::UIItemCommonHead> m_head;
};

}  // namespace events
