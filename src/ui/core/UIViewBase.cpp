#include "ui/core/UIViewBase.h"

#include <algorithm>

#include "analytics/errors/Poster_OnlineLog.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Skeleton.h"
#include "ui/core/GUIManager.h"
#include "ui/core/UICtrlConfigTable.h"

namespace ui {
namespace {

constexpr std::string_view kHomeShell = "UICtrlTab";  // lies below all other windows of its layer

// Lifts every component of this kind below the node. Skeletons keep the order of their parts.
template <class C, class Lift>
void LiftBelow(engine::Node& parent, const Lift& lift) {
  for (engine::Node* child : parent.Children()) {
    if (child->Get<engine::Skeleton>()) continue;
    if (C* component = child->Get<C>()) lift(*component);
    LiftBelow<C>(*child, lift);
  }
}

}  // namespace

UIViewBase::UIViewBase() = default;
UIViewBase::~UIViewBase() = default;

// ---------------------------------------------------------------- its row

const UICtrlConfigTableData* UIViewBase::GetPrefabConfig() {
  if (!m_prefabConfig && m_ctrl) {
    const auto* row = config::GameTable::UICtrlConfigTableAsset.Lookup(m_ctrl->Class().config);
    if (row) m_prefabConfig = *row;
  }
  return m_prefabConfig ? &*m_prefabConfig : nullptr;
}

ENGUILayer UIViewBase::GetLayerType() {
  const UICtrlConfigTableData* row = GetPrefabConfig();
  return row ? ENGUILayer(row->LayerType) : ENGUILayer::Max;
}

CommonPopAnimation UIViewBase::GetPopType() {
  const UICtrlConfigTableData* row = GetPrefabConfig();
  return row ? CommonPopAnimation(row->PopType) : CommonPopAnimation::none;
}

UIType UIViewBase::GetDestroyType() {
  const UICtrlConfigTableData* row = GetPrefabConfig();
  return row ? UIType(row->DestroyType) : UIType::None;
}

// ---------------------------------------------------------------- its place

// A window without a row lies on the middle canvas, and is drawn there.
engine::SortingLayer UIViewBase::GetMaskID() {
  switch (GetLayerType()) {
    case ENGUILayer::Main:
      return "UI";
    case ENGUILayer::Back:
      return "Bottom";
    case ENGUILayer::Top:
      return "UITop";
    default:
      return "UIMiddle";
  }
}

void UIViewBase::ResetHierarchy() {
  GetNode().SetLocalScale(1);
  engine::RectTransform::Ensure(GetNode()).FillParent();
}

void UIViewBase::TrySetCanvas(engine::SortingLayer layer) {
  engine::Node& node = GetNode();
  canvas = node.GetOrAdd<engine::Canvas>();
  canvasGroup = node.GetOrAdd<engine::CanvasGroup>();
  node.GetOrAdd<engine::GraphicRaycaster>();
  canvas->overrideSorting = true;
  canvas->sortingLayer = layer;
}

void UIViewBase::OnAwake() {
  ResetHierarchy();
  TrySetCanvas(GetMaskID());
  const std::vector<int> others = GUIManager::Instance().SortingOrdersInSight(GetLayerType(), this);
  const int highest = others.empty() ? 0 : std::ranges::max(others);
  const int count = int(others.size()) + (GetLayerType() == ENGUILayer::Main ? 1 : 0);
  const int above = highest > 0 ? highest + GUIManager::LAYER_NUM : count * GUIManager::LAYER_NUM;
  canvas->sortingOrder = GetNode().Name() == kHomeShell ? 0 : above;
  AdjustChildCanvasSortingOrder(GetNode());
}

void UIViewBase::OnAttach(UIViewBase* parentView, int orderInterval) {
  if (!parentView) return;
  TrySetCanvas(parentView->GetMaskID());
  canvas->sortingOrder = parentView->GetCurrentAttachSortOrder(orderInterval);
  AdjustChildCanvasSortingOrder(GetNode());
}

void UIViewBase::ComeToFront() {
  const std::vector<int> others = GUIManager::Instance().SortingOrdersInSight(GetLayerType(), this);
  const int before = GetCurrentSortOrder(), highest = others.empty() ? -1 : std::ranges::max(others);
  if (!canvas || GetNode().Name() == kHomeShell || before > highest) return;
  const int rise = highest + GUIManager::LAYER_NUM - before;
  canvas->sortingOrder += rise;
  LiftBelow<engine::Canvas>(GetNode(), [&](engine::Canvas& child) { child.sortingOrder += rise; });
  LiftBelow<engine::SortingGroup>(GetNode(), [&](engine::SortingGroup& child) {
    if (child.sortingOrder >= before) child.sortingOrder += rise;  // it was lifted, too
  });
}

int UIViewBase::GetCurrentSortOrder() const { return canvas ? canvas->sortingOrder : 0; }

int UIViewBase::GetCurrentAttachSortOrder(int orderInterval) {
  m_attachedUIOrder += orderInterval;
  return GetCurrentSortOrder() + m_attachedUIOrder;
}

void UIViewBase::AdjustChildCanvasSortingOrder(engine::Node& parent) {
  LiftBelow<engine::Canvas>(parent, [this](engine::Canvas& child) {
    child.overrideSorting = true;
    if (child.sortingLayer == engine::SortingLayer()) child.sortingLayer = canvas->sortingLayer;
    child.sortingOrder += GetCurrentSortOrder();
  });
}

void UIViewBase::AdjustChildSortingGroupOrder(engine::Node& parent) {
  LiftBelow<engine::SortingGroup>(
      parent, [this](engine::SortingGroup& child) { child.sortingOrder += GetCurrentSortOrder(); });
}

void UIViewBase::SetRaycastEnable(bool enable) {
  if (canvasGroup) canvasGroup->blocksRaycasts = enable;
}

// ---------------------------------------------------------------- its controller

void UIViewBase::SetCtrl(std::unique_ptr<IUICtrlBase> ctrl) {
  m_ctrl = std::move(ctrl);
  engine::Node* card = GetNode().Find("Card");
  engine::Node& moving = card ? *card : GetNode();
  moving.GetOrAdd<engine::CanvasGroup>();  // clips fade it as a whole
  RootAnim = moving.GetOrAdd<engine::Animation>();
}

void UIViewBase::OnFixed() {
  if (m_ctrl && m_ctrl->IsActive()) m_ctrl->Tick();
}

// Also of a window that lay in a hidden place: it must hear nothing more.
void UIViewBase::OnEnding() {
  analytics::OnlineLog("OnDestroy, " + GetNode().Name());
  if (m_ctrl) m_ctrl->OnViewDestroyed();
}

}  // namespace ui
