#pragma once
// The way through the levels, from the first at the bottom up to the next one to play. It is home while there
// is no larger one.
#include "engine/ui/ScrollRect.h"
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewLevelMap : ui::UIViewBase {
  ui::Part<engine::ScrollRect> Map{this, "Map"};
  ui::Part<engine::Node> Content{this, "Content"};
  ui::Part<engine::Node> LevelSpot{this, "LevelSpot"};  // copied for each level
  ui::Part<engine::Node> PathStone{this, "PathStone"};  // copied between them
  ui::Part<engine::Node> Player{this, "Player"};        // stands at the next level
  ui::Part<ui::GUIButton> PlayBtn{this, "PlayBtn", 10075};
  ui::Part<ui::SimpleTextMeshPro> LevelText{this, "LevelText"};
  ui::Part<ui::SimpleTextMeshPro> CoinText{this, "CoinText"}, DiamondText{this, "DiamondText"};
};

class UICtrlLevelMap : public ui::UICtrlBase<UIViewLevelMap> {
 public:
  void InitCtrl() override;
  void RegisterEvent() override;
  void Show() override;

 private:
  void BuildMap();
  void Refresh();
  void OnPlay();
  std::vector<engine::Ref<engine::Node>> m_spots;  // the first level's first
};

}  // namespace home
