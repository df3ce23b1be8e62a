// How windows are made: from the cache or from their template, at once or in a later frame.
#include <algorithm>

#include "app/AppStateManager.h"
#include "core/DebugView.h"
#include "core/GameServices.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "ui/core/GUIManager.h"
#include "ui/core/OpeningPop.h"
#include "ui/core/UIViewBase.h"
#include "ui/core/WindowList.h"

namespace ui {

using assets::AssetManager;
using assets::EntityObject;
using core::DebugView;
using engine::Node;

static std::string StateName() {
  return std::to_string(int(app::AppStateManager::Instance().CurrentStateType()));
}

// Marks a window as being loaded, and keeps everything from being touched, for as long as it lives.
class GUIManager::LoadingMark {
 public:
  LoadingMark(GUIManager& manager, std::string name) : m_manager(manager), m_name(std::move(name)) {
    m_manager.m_asyncLoadingList.push_back(m_name);
    m_manager.OpenEventMask();
  }
  ~LoadingMark() {
    // Erasing by name takes out just this mark's entry, as AsyncOpen refuses a second load of a
    // name that is in the list.
    std::erase(m_manager.m_asyncLoadingList, m_name);
    m_manager.CloseEventMask();
  }
  // A copy would close the event mask a second time for a single opening.
  LoadingMark(const LoadingMark&) = delete;

 private:
  GUIManager& m_manager;
  std::string m_name;
};

// ---------------------------------------------------------------- top windows

IUICtrlBase* GUIManager::TryGetUIInCache(const std::string& name, const Opening& opening) {
  auto at = m_uiMap.find(name);
  if (at == m_uiMap.end()) return nullptr;
  IUICtrlBase* ctrl = at->second.Get();
  UIViewBase* view = ctrl ? ctrl->View() : nullptr;
  // The entry has outlived its window or its view. It is swept from both places, so that the
  // caller makes a new one.
  if (!view) {
    std::erase_if(m_uiLst, [ctrl](const auto& one) { return !one || one.Get() == ctrl; });
    m_uiMap.erase(at);
    return nullptr;
  }
  if (!ctrl->CanReuseFromCache()) {
    const UIType type = view->GetDestroyType();
    // A window of another type that can't be reused is left to its end: it only loses its place
    // here, and a new one is made beside it. Timer and DontDestroy windows are taken back instead,
    // and Show then stops the delayed destruction.
    if (type != UIType::Timer && type != UIType::DontDestroy) {
      RemoveUI(ctrl);
      return nullptr;
    }
    ctrl->CancelGoingDestory();
  }
  OpeningPop::TellTo(*ctrl);
  // IUICtrlBase::Answer sets IsClosing and then runs its action, which may open this same window.
  // Closing it here runs the former close action and makes it inactive, so the next step prepares
  // and shows it afresh. Show clears IsClosing, and Answer then leaves the window alone.
  if (ctrl->IsActive() && ctrl->IsClosing) ctrl->OnClose(false);  // it was answered by opening it anew
  if (!ctrl->IsActive()) {
    if (opening.prepare) opening.prepare(*ctrl);
    ctrl->Show();
  }
  ChangeUIList(ctrl);
  view->ComeToFront();
  return ctrl;
}

// Null when there is none, and when the one there was found nothing to show and has gone.
IUICtrlBase* GUIManager::Reopen(const WindowClass& window, const Opening& opening) {
  const engine::Ref<IUICtrlBase> ctrl = TryGetUIInCache(window.name, opening);
  if (!ctrl) return nullptr;
  // Set only now, because TryGetUIInCache may still run the close action of the former showing.
  // Set earlier, the new one would be called there and lost.
  ctrl->SetCloseAction(opening.onClose);
  AddRecentOpenUI(window.name);
  NotifyUIShowOrHide(window.name, true);
  return ctrl.Get();
}

IUICtrlBase* GUIManager::Open(const WindowClass& window, const Opening& opening) {
  if (engine::Loop::IsQuitting()) return nullptr;  // those that end now would call the next ones
  if (IUICtrlBase* ctrl = Reopen(window, opening)) return ctrl;
  // Another template doesn't change the name under which the window is kept. A later opening with
  // a different assetName therefore shows the kept window and loads nothing.
  const std::string_view assetName = opening.assetName.empty() ? window.name : opening.assetName;
  EntityObject root = AssetManager::Instantiate(assetName, GetUIParent(window.config));
  return root.entity ? InitNewCtrl(window, std::move(root), opening) : nullptr;
}

IUICtrlBase* GUIManager::OpenUI(std::string_view className) {
  const WindowClass* window = WindowList::All().Find(className);
  return window ? Open(*window, {}) : nullptr;
}

IUICtrlBase* GUIManager::InitNewCtrl(const WindowClass& window, EntityObject root, const Opening& opening) {
  AddRecentOpenUI(window.name);
  NotifyUIShowOrHide(window.name, true);
  root.entity->SetName(window.name);
  auto made = window.Make();
  // InitView takes the ownership away from made and gives it to the view, so from there on the
  // window is reached through this reference.
  engine::Ref<IUICtrlBase> ctrl = made.get();
  OpeningPop::TellTo(*ctrl);
  ctrl->SetCloseAction(opening.onClose);
  IUICtrlBase::InitView(std::move(made), std::move(root));
  // While OnAwake runs, the window is in neither the map nor the list, so GetUI and
  // SortingOrdersInSight don't count it yet.
  ctrl->View()->OnAwake();
  // Entered before Begin, which may already end the window: RemoveUI must find it then, or a dead
  // entry would be left behind.
  m_uiMap[window.name] = ctrl;
  m_uiLst.push_back(ctrl);
  return Begin(ctrl, opening);
}

// A window that fails while it is set up is taken away again, so that the next opening makes a new one.
IUICtrlBase* GUIManager::Begin(engine::Ref<IUICtrlBase> ctrl, const Opening& opening) {
  try {
    // Comes before the window's own Begin, since InitCtrl and OnShow run in there and may need
    // what is handed over.
    if (opening.prepare) opening.prepare(*ctrl);
    ctrl->Begin();
  } catch (...) {
    // The reference is null if the window had already gone when the error came. The error itself
    // is passed on to whoever opened it.
    if (ctrl) ctrl->DestroyImmediately();
    throw;
  }
  return ctrl.Get();  // null when it found nothing to show and has gone already
}

// The opening is taken by value, since the caller's own may be gone when this goes on after the
// wait. The window class is a mere reference and has to outlive the loading.
engine::Task<IUICtrlBase*> GUIManager::AsyncOpen(const WindowClass& window, Opening opening) {
  // A kept window is shown at once, without any waiting or mask.
  if (IUICtrlBase* ctrl = Reopen(window, opening)) co_return ctrl;
  const auto& loading = m_asyncLoadingList;
  if (std::find(loading.begin(), loading.end(), window.name) != loading.end()) co_return nullptr;
  EntityObject root;
  {
    // Ends with this block, also when loading throws. So the name can be loaded again and the mask
    // is closed before the window is set up.
    LoadingMark mark(*this, window.name);
    root = co_await AssetManager::InstantiateAsync(window.name, GetUIParent(window.config));
  }
  if (!root.entity) {
    DebugView::Assert(engine::Format("orvix : async open ui : {0}, when = {1}, userUUID = {2}", window.name,
                                     StateName(), core::GameServices::Current().PseudoID()));
    co_return nullptr;
  }
  // It may have been opened at once meanwhile: then that one is shown.
  if (IUICtrlBase* ctrl = Reopen(window, opening)) {
    // The template that was just loaded isn't needed beside the window already shown, and is given
    // back.
    root.Release();
    co_return ctrl;
  }
  co_return InitNewCtrl(window, std::move(root), opening);
}

// ---------------------------------------------------------------- inside another window

IUICtrlBase* GUIManager::InitChildUI(const WindowClass& window, EntityObject root, const Opening& opening,
                                     UIViewBase* parentView, int orderInterval) {
  auto made = window.Make();
  engine::Ref<IUICtrlBase> ctrl = made.get();
  // Must be set before Begin: PlayOpenAnim lets a child come in without waiting for its sheets.
  // Later it also decides that a child ends without a motion of its own. A child enters neither
  // the map nor the list, so GetUI and the back key don't reach it.
  ctrl->IsChildUI = true;
  ctrl->SetCloseAction(opening.onClose);
  IUICtrlBase::InitView(std::move(made), std::move(root));
  // Takes the place of OnAwake in a top window. A plain child comes with no parent view and an
  // interval of 0.
  ctrl->View()->OnAttach(parentView, orderInterval);
  return Begin(ctrl, opening);
}

IUICtrlBase* GUIManager::InitAttachUI(const WindowClass& window, EntityObject root, UIViewBase* parentView,
                                      int orderInterval, const Opening& opening) {
  if (root.entity) return InitChildUI(window, std::move(root), opening, parentView, orderInterval);
  DebugView::Assert(
      engine::Format("AttachUI Failed : UI is null, T :{0} _ Name:{0} _ LevelState :{1} _ State: {2}",
                     window.name, core::GameServices::Current().LevelState(), StateName()));
  return nullptr;
}

IUICtrlBase* GUIManager::OpenChild(const WindowClass& window, Node* parent, const Opening& opening) {
  EntityObject root = AssetManager::Instantiate(window.name, parent, opening.needStayPosition);
  return root.entity ? InitChildUI(window, std::move(root), opening) : nullptr;
}

engine::Task<IUICtrlBase*> GUIManager::AsyncOpenChild(const WindowClass& window, Node* parent,
                                                      Opening opening) {
  // Without a LoadingMark: each request makes a child of its own, and touches aren't blocked
  // meanwhile.
  EntityObject root = co_await AssetManager::InstantiateAsync(window.name, parent, opening.needStayPosition);
  co_return root.entity ? InitChildUI(window, std::move(root), opening) : nullptr;
}

IUICtrlBase* GUIManager::Attach(const WindowClass& window, Node* parent, UIViewBase* parentView,
                                int orderInterval, const Opening& opening) {
  return InitAttachUI(window, AssetManager::Instantiate(window.name, parent, opening.needStayPosition),
                      parentView, orderInterval, opening);
}

engine::Task<IUICtrlBase*> GUIManager::AsyncAttach(const WindowClass& window, Node* parent,
                                                   UIViewBase* parentView, int orderInterval,
                                                   Opening opening) {
  // The parent view may be destroyed while the template loads. The reference then gives null, and
  // the child is set up as one without a parent view.
  engine::Ref<UIViewBase> above = parentView;
  EntityObject root = co_await AssetManager::InstantiateAsync(window.name, parent, opening.needStayPosition);
  co_return InitAttachUI(window, std::move(root), above.Get(), orderInterval, opening);
}

}  // namespace ui
