#pragma once
// The base of all views: the component on the root of a window, with the list of its parts. It gives the
// window its place in the drawing order and owns the window's controller, so both end together.
#include <memory>
#include <optional>

#include "engine/motion/Animation.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "ui/core/Parts.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/UIEnums.h"
#include "ui/widgets/GUIButton.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

class IUICtrlBase;

class UIViewBase : public engine::Component, public PartGroup {
 public:
  UIViewBase();
  ~UIViewBase() override;

  // Plays the window's clips. Lies on the node "Card" where the template has one, else on the root.
  engine::Ref<engine::Animation> RootAnim;
  engine::Ref<engine::Canvas> canvas;
  engine::Ref<engine::CanvasGroup> canvasGroup;

  // --- from its row of UICtrlConfig, read once ---
  const UICtrlConfigTableData* GetPrefabConfig();  // null when there is none
  ENGUILayer GetLayerType();
  CommonPopAnimation GetPopType();
  UIType GetDestroyType();

  // --- its place in the drawing order ---
  // A window of its own lies above the others of its layer, one inside another above that and all it has.
  void OnAwake();
  void OnAttach(UIViewBase* parentView, int orderInterval);
  void ComeToFront();  // above the others of its layer, with all that it has; home stays below them
  engine::SortingLayer GetMaskID();
  int GetCurrentSortOrder() const;
  int GetCurrentAttachSortOrder(int orderInterval);  // for the next one that is attached
  // Lifts the canvases, or the groups of sprites, below a node above the window; once for each node.
  void AdjustChildCanvasSortingOrder(engine::Node& parent);

  void SetRaycastEnable(bool enable);  // whether the pointer reaches it

  void SetCtrl(std::unique_ptr<IUICtrlBase> ctrl);
  IUICtrlBase* Ctrl() const { return m_ctrl.get(); }
  void OnFixed() override;
  void OnEnding() override;

  // --- the game doesn't call these yet ---
  void AdjustChildSortingGroupOrder(engine::Node& parent);
  void RefreshSortOrder() { AdjustChildCanvasSortingOrder(GetNode()); }
  void RefreshSortingGroupOrder() { AdjustChildSortingGroupOrder(GetNode()); }

 private:
  void ResetHierarchy();
  void TrySetCanvas(engine::SortingLayer layer);

  std::unique_ptr<IUICtrlBase> m_ctrl;
  std::optional<UICtrlConfigTableData> m_prefabConfig;
  int m_attachedUIOrder = 0;
};

}  // namespace ui
