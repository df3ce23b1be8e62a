#pragma once
// The bubble over a thing on the land: what it costs, the tasks that it waits for, or a hand that says: tap. A tap on it
// pays, and opens the thing.
#include "engine/motion/Animation.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "exploration/FogExplorationItemData.h"
#include "ui/core/UIItemBase.h"

namespace exploration {

struct FogExplorationPopWindowTask : ui::PartGroup {
  IMAGES(ItemIcon);
  TEXTS(ItemCollectCountText);
  NODES(ItemCollectCompleteObj);
};

class FogExplorationItemPopWindow : public ui::UIItemBase {
 public:
  void Init(engine::Node& thing, const FogExplorationItemData& item, engine::Vec2 offset);  // from its foot
  void RefreshRender();
  void ShowPopWindow();
  void PlayCloseAnim();
  bool IsShown() const { return m_isShown; }
  void OnClickPopWindow();
  void Tick() override;

  BUTTONS(Btn);
  NODES(EnergyPanel, EnoughGround, HandPanel, TaskPanel);
  TEXTS(CollectText, DescText);
  LIST_OF(FogExplorationPopWindowTask, ItemCollectDataList);
  LIST_OF(engine::Image, MultiProgress);  // the stages that are still to be paid
  PARTS(engine::CanvasGroup, Body);
  PARTS(engine::Animation, Motion);

 private:
  void ShowPrice();
  bool IsPriceRead() const;
  void ShowTasks();
  void OnEnergyChanged(int) { RefreshRender(); }
  void OnOpened(int) { RefreshRender(); }

  const FogExplorationItemData* m_item = nullptr;
  bool m_isShown = false;
  std::pair<int, size_t> m_price;  // and how many stages are left
  double m_pricedAt = 0;
};

}  // namespace exploration
