/*
 * Keeps top windows in two places: a map by class name, which finds a window again, and a list
 * whose end is the topmost one. ChangeUIList moves a window to that end, RemoveUI takes it out of
 * both, and the back key and the question for the top window walk the list backwards. Start has to
 * find the canvases and the event mask before windows can be hung under them. The references in
 * both places may go null by themselves, so loops test them before use.
 */
#include "ui/core/GUIManager.h"

#include <algorithm>

#include "analytics/errors/Poster_OnlineLog.h"
#include "app/LoadingManager.h"
#include "core/DebugView.h"
#include "core/GameServices.h"
#include "engine/base/Format.h"
#include "engine/input/GameInput.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"
#include "engine/window/Window.h"
#include "ui/core/UICtrlConfigTable.h"
#include "ui/core/UIEvents.h"
#include "ui/core/UIViewBase.h"
#include "ui/popups/AutoPopUIManager.h"

namespace ui {
namespace {

using core::DebugView;
using engine::Node;

constexpr std::string_view kRootTemplate = "UIRoot";
// Tags are compared as whole strings. A layer whose tag isn't found stays null, and CanvasOf then
// gives null for it.
constexpr std::pair<std::string_view, ENGUILayer> kCanvasTags[] = {
    {"maincanvas", ENGUILayer::Main},
    {"backcanvas", ENGUILayer::Back},
    {"topcanvas", ENGUILayer::Top},
    {"middlecanvas", ENGUILayer::Middle},
};
constexpr float kSafeAreaTopOffset = 30;  // a cut-out of so many units is no trouble

// Lie over the others all the time, and are no answer to "where is the player".
constexpr std::string_view kOverlays[] = {"UICtrlUserProperty", "UICtrlRewardPos"};

// On the interface's root, so that windows work in every state of the game: a prompt may come up while it
// starts.
class WindowClock : public engine::Component {
 public:
  void OnFixed() override { GUIManager::UITimerTick(); }
};

}  // namespace

GUIManager::GUIManager() = default;
GUIManager::~GUIManager() = default;

void GUIManager::Start(Node* uiRoot) {
  if (!uiRoot) uiRoot = assets::AssetManager::InstAsset(kRootTemplate);
  // Every clock takes time off the same shared timers, so two on one root would make them run
  // twice as fast. GetOrAdd keeps it at one when Start runs again.
  if (uiRoot) uiRoot->GetOrAdd<WindowClock>();
  if (uiRoot && !uiRoot->Parent()) uiRoot->KeepOnSceneChange();
  // Cleared first, so that a second Start keeps no canvas of the former search.
  for (auto& canvas : m_canvases) canvas = nullptr;
  m_eventMask = nullptr;
  for (auto* rectangle : engine::Scene::All<engine::RectTransform>(true)) {
    Node& node = rectangle->GetNode();
    for (const auto& [tag, layer] : kCanvasTags) {
      if (node.Tag() == tag) m_canvases[size_t(layer)] = &node;
    }
  }
  const auto& top = m_canvases[size_t(ENGUILayer::Top)];
  AutoPopUIManager::Instance();  // hears from now on when home stands
  if (Node* mask = top ? top->Find("EventMask") : nullptr) m_eventMask = mask->Get<engine::Graphic>();
  // Counted as open once and closed at once: the count ends at zero, and the mask lets touches
  // through whatever its template had set.
  m_eventMaskCount = 1;
  CloseEventMask();
}

void GUIManager::OnFixedUpdate() {
  if (engine::GameInput::BackPressed()) engine::EventSystem::DeliverKey([this] { HandleBackInput(); });
}

// ---------------------------------------------------------------- canvases

Node* GUIManager::CanvasOf(ENGUILayer layer) const {
  // Max stands for an unknown layer and becomes the middle canvas. Any other value outside the
  // array, as a table row might hold, falls back to the main one.
  const size_t index = layer == ENGUILayer::Max ? size_t(ENGUILayer::Middle) : size_t(layer);
  return m_canvases[index < std::size(m_canvases) ? index : size_t(ENGUILayer::Main)].Get();
}

Node* GUIManager::GetUIParent(std::string_view configName) const {
  const auto* row = config::GameTable::UICtrlConfigTableAsset.Lookup(std::string(configName));
  return CanvasOf(row ? ENGUILayer(row->LayerType) : ENGUILayer::Max);
}

void GUIManager::OpenEventMask() {
  // Openings are counted, as several may overlap: after two of them and one close the count is 1
  // and the mask still blocks.
  ++m_eventMaskCount;
  if (m_eventMask) m_eventMask->raycastTarget = true;
}

void GUIManager::CloseEventMask() {
  // A surplus close stays at zero. With a count of -1, two openings and one close would give 0 and
  // free the mask while one opening still holds it.
  m_eventMaskCount = std::max(0, m_eventMaskCount - 1);
  if (m_eventMask) m_eventMask->raycastTarget = m_eventMaskCount > 0;
}

float GUIManager::UITopSafeDistance() {
  const engine::Rect safe = engine::Window::SafeArea();
  const float gap = engine::Window::Size().y - safe.Top();
  const Node* main = CanvasOf(ENGUILayer::Main);
  const auto* canvas = main ? main->GetInParent<engine::Canvas>() : nullptr;
  const float pixelsPerUnit = canvas ? canvas->ScaleFactor() : 1;
  // The gap is in pixels and is turned into units first. With a gap of 132 and a scale of 1.5 that
  // is 88, less 30 gives 58; a gap of 40 at scale 2 gives -10 and so 0.
  return std::max(0.0f, gap / pixelsPerUnit - kSafeAreaTopOffset);
}

// ---------------------------------------------------------------- all windows

IUICtrlBase* GUIManager::GetUI(std::string_view className) const {
  auto at = m_uiMap.find(className);
  return at == m_uiMap.end() ? nullptr : at->second.Get();
}

void GUIManager::ChangeUIList(IUICtrlBase* ctrl) {
  auto at = std::find(m_uiLst.begin(), m_uiLst.end(), engine::Ref<IUICtrlBase>(ctrl));
  // The others keep their order: with A moved, A B C becomes B C A. A window that isn't in the
  // list, such as a child, changes nothing.
  if (at != m_uiLst.end()) std::rotate(at, at + 1, m_uiLst.end());
}

void GUIManager::RemoveUI(IUICtrlBase* ctrl) {
  if (!ctrl) return;
  const std::string& name = ctrl->ClassName();
  // Another window may be kept under this name by now, or this one may be a child that was never
  // in the map. Then the list alone is swept and the map's entry stays.
  const bool isKept = GetUI(name) == ctrl;
  if (isKept) analytics::OnlineLog("RemoveUI, " + name);
  if (std::erase_if(m_uiLst, [ctrl](const auto& one) { return !one || one.Get() == ctrl; }) && isKept) {
    analytics::OnlineLog("RemoveUI, m_uiLst.Contains(tmpctrl), " + name);
  }
  if (!isKept) return;
  m_uiMap.erase(name);
  analytics::OnlineLog("RemoveUI, m_uiMap.Contains(typename), " + name);
}

std::vector<int> GUIManager::SortingOrdersInSight(ENGUILayer layer, const UIViewBase* except) const {
  std::vector<int> orders;
  for (const auto& ctrl : m_uiLst) {
    UIViewBase* view = ctrl && ctrl->IsActive() ? ctrl->View() : nullptr;
    if (view && view != except && view->canvas && view->GetLayerType() == layer)
      orders.push_back(view->GetCurrentSortOrder());
  }
  return orders;
}

std::string GUIManager::GetTopUIName() const {
  // While something loads, its name goes before that of any window.
  if (std::string loading = app::LoadingManager::Instance().GetCurrentMonoName(); !loading.empty())
    return loading;
  for (size_t i = m_uiLst.size(); i-- > 0;) {
    const auto& ctrl = m_uiLst[i];
    if (!ctrl || !ctrl->IsActive()) continue;
    const std::string& name = ctrl->ClassName();
    if (std::find(std::begin(kOverlays), std::end(kOverlays), name) == std::end(kOverlays)) return name;
  }
  return {};
}

void GUIManager::HandleBackInput() {
  // References in the copy go null when an earlier answer destroys their window, so each is tested
  // again in its turn.
  const List windows = m_uiLst;  // the answer may open and close others
  for (size_t i = windows.size(); i-- > 0;) {
    const auto& ctrl = windows[i];
    if (!ctrl || !ctrl->IsActive()) continue;
    bool isTaken = true;  // by a window that fails, too
    engine::Guarded("back key", [&] { isTaken = ctrl->AndroidBackPressed(); });
    if (isTaken) return;
  }
}

void GUIManager::ClearAllNotPermanentUI() {
  // Goes over a copy, since closing runs code of the windows that may change m_uiMap.
  for (const auto& [name, ctrl] : std::map(m_uiMap)) {
    if (!ctrl || !ctrl->IsActive() || !ctrl->View()) continue;
    // A window with any other identity is a permanent one and stays.
    if (ctrl->GetIdentityID() != UIIdentityEnum::None) continue;
    try {
      ctrl->Close();
    } catch (const std::exception& e) {
      DebugView::assertSampled("uiname = " + name + ", error = " + e.what());
    }
  }
}

void GUIManager::CloseAllUI() {
  // A window that ends erases its own entry through RemoveUI, which would break a loop over
  // m_uiMap itself.
  for (const auto& [name, ctrl] : std::map(m_uiMap)) {
    if (ctrl && ctrl->View()) {
      engine::Guarded(name, [&] { ctrl->CloseAllUI(); });
    } else {
      m_uiMap.erase(name);
    }
  }
}

// ---------------------------------------------------------------- for analytics

bool GUIManager::IsWindowOpen() const {
  return std::ranges::any_of(m_uiLst, [](const engine::Ref<IUICtrlBase>& window) {
    UIViewBase* view = window && window->IsActive() ? window->View() : nullptr;
    // A pop type of none belongs to a page, and an id other than 0 to a window that the queue
    // brought.
    return view && window->AutoPopId() == 0 && view->GetPopType() != CommonPopAnimation::none;
  });
}

void GUIManager::AddRecentOpenUI(std::string uiName) {
  if (uiName.empty()) return;
  if (m_recentOpenUIQueue.size() >= MAX_RECENT_OPEN_UI_QUEUE_SIZE) {
    // The oldest makes room: after A B C D E, opening F leaves B C D E F. A window opened twice is
    // listed twice.
    m_recentOpenUIQueue.erase(m_recentOpenUIQueue.begin());
  }
  m_recentOpenUIQueue.push_back(std::move(uiName));
}

std::string GUIManager::GetRecentOpenUIString() const {
  std::string names;
  for (const std::string& name : m_recentOpenUIQueue) names += name + "|";
  return names;
}

void GUIManager::NotifyUIShowOrHide(const std::string& uiName, bool isShow) {
  core::EventDispatcher::Notify(event::UIShowHide, uiName, isShow);
  core::EventDispatcher::Notify(event::AnyUIShowHide);
}

}  // namespace ui
