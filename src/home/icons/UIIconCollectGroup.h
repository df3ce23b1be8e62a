#pragma once
// What flies into an event icon after a level: up to ten pictures of what was won, and "+12" beside them.
#include "engine/motion/Tween.h"
#include "ui/core/UIItemBase.h"
#include "ui/core/UIViewBase.h"

namespace home {

class UIIconCollectGroup : public ui::UIItemBase {
 public:
  struct Gain {
    int count = 1;
    std::string sprite;                        // of each picture; empty: none flies
    bool isLeft = true;                        // the icon stands at that side, and all comes from the other
    engine::Ref<engine::Node> icon = nullptr;  // jumps as they land
    // Where they spring out, in the icon's space; beside it, otherwise.
    std::optional<engine::Vec3> from = {};
  };
  LIST_OF(engine::Image, CollectItems);
  TEXTS(CollectCountTxt);

  void Fly(const Gain& gain);
  bool HasLanded() const { return m_flying == 0; }
  void Recycle(float delay = 0) override;

 private:
  void FlyItem(int index);
  void OnLanded();

  Gain m_gain;
  int m_flying = 0;
};

}  // namespace home
