#pragma once
// A card for each kind of obstacle in the level that is played, and what special pieces do.
#include "boosters/obstacles/ObstacleInfoTable.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"

namespace boosters {

using ObstacleInfoRows = std::vector<const ObstacleInfoTableData*>;
ObstacleInfoRows ObstacleInfosOfLevel();
void OpenObstacleInfo(std::string_view pageFrom);  // "objective_bar" or "settings_icon", for reports

class UIItemObstacleInfo : public ui::UIItemBase {
 public:
  void Init(const ObstacleInfoTableData& info);
  TEXTS(Title_txt, Desc_txt);
  IMAGES(Instruction_img);
};

struct UIViewObstacleInfo : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBackBtn);
  NODES(ItemRoot);
  PARTS(engine::RectTransform, Card);  // as tall as its rows need
};

class UICtrlObstacleInfo : public ui::UICtrlBase<UICtrlObstacleInfo, UIViewObstacleInfo> {
 public:
  void OnShow() override;

 private:
  std::vector<engine::Ref<UIItemObstacleInfo>> m_obstacleInfoItems;
};

}  // namespace boosters
