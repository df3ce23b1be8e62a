#pragma once
// The way through the levels, from the first at the bottom up to the next one to play. It is home while there
// is no larger one.
#include "engine/ui/ScrollRect.h"
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewLevelMap : ui::UIViewBase {
  PARTS(engine::ScrollRect, Map);
  NODES(Content);
  NODES(LevelSpot);  // copied for each level
  NODES(PathStone);  // copied between them
  NODES(Player);     // stands at the next level
  BUTTON(PlayBtn, 10075);
  TEXTS(LevelText);
};

class UICtrlLevelMap : public ui::UICtrlBase<UICtrlLevelMap, UIViewLevelMap> {
 public:
  void InitCtrl() override;
  void OnShow() override;

 private:
  void OnPlay();
  std::vector<engine::Ref<engine::Node>> m_spots;  // the first level's first
};

}  // namespace home
