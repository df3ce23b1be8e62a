#pragma once
// The dog under its balloons: on its page, and small on its icon at home.
#include "engine/loop/Task.h"
#include "engine/motion/Skeleton.h"
#include "ui/core/UIItemBase.h"

namespace events {

struct FlyDogBalloon : ui::PartGroup {
  NODES(Skin, Shreds);
};

class UIItemFlyDog : public ui::UIItemBase {
 public:
  void ShowBalloons(int count);                                 // at once
  engine::Task<> Burst(int left, engine::CancelToken owner);    // one after the other, down to so many
  engine::Task<> BlowUp(int count, engine::CancelToken owner);  // up to so many
  void Act(const char* how, const char* then = "animation") const;

  PARTS(engine::Skeleton, Figure);
  LIST_OF(FlyDogBalloon, Balloons);

 private:
  int m_count = 0;
};

}  // namespace events
