#pragma once
// Opens windows by their class, keeps those that stay, and knows in which order they lie. There is one.
//
// Each class opens its own by UICtrlShop::OpenUI(), which comes here.
//
// A top window is kept under its class's name: opening it again shows the same one. One that is shown already
// keeps what it shows. Child windows lie inside others and belong to whoever opened them.
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "assets/ResourcePool.h"
#include "core/SingletonBase.h"
#include "core/TypeName.h"
#include "ui/core/IUICtrlBase.h"
#include "ui/core/WindowClass.h"

namespace engine {
class Graphic;
}

namespace ui {

class UIItemBase;

// What goes with an opening, beside the class of the window.
struct Opening {
  std::function<void()> onClose = {};              // once it has gone
  std::function<void(IUICtrlBase&)> prepare = {};  // hands it what it shows
  UIPopDefinitionEnum popID = {};
  std::string_view assetName = {};  // another template than that of its class
  bool needStayPosition = false;    // a child stays where its template has it in the world
};

class GUIManager : public core::SingletonBase<GUIManager> {
 public:
  using List = std::vector<engine::Ref<IUICtrlBase>>;

  static constexpr int LAYER_NUM = 20;             // between the orders of two windows of a layer
  static constexpr int InvalidSorting = -999;      // a window without an order of its own
  static constexpr float SCREEN_LONG_RATE = 2.1f;  // height by width, above which a screen is a long one
  static constexpr size_t MAX_RECENT_OPEN_UI_QUEUE_SIZE = 5;
  static constexpr float BannerOffset = 180;  // what layouts leave free for the advert at the bottom

  void Start(engine::Node* uiRoot);  // finds the canvases; with null, it makes the root from its template
  void OnFixedUpdate();              // the back key, in states of the game that heed it

  // --- top windows; null when the template can't be had ---
  template <class T>
  T* OpenUI(const Opening& opening = {}) {
    return Cast<T>(Open(WindowClass::Of<T>(), opening));
  }
  IUICtrlBase* OpenUI(std::string_view className);  // of a registered class
  // Nothing can be touched while it loads. Null for a second request meanwhile.
  template <class T>
  T* GetUI() const {  // shown or hidden; null when there is none
    return Cast<T>(GetUI(WindowClass::Of<T>().name));
  }
  IUICtrlBase* GetUI(std::string_view className) const;
  template <class T>
  void CloseUI() {  // hides it
    if (IUICtrlBase* ctrl = GetUI(WindowClass::Of<T>().name)) ctrl->Close();
  }

  // --- inside another window ---
  template <class T>
  T* OpenChildUI(engine::Node* parent, const Opening& opening = {}) {
    return Cast<T>(OpenChild(WindowClass::Of<T>(), parent, opening));
  }
  // A pooled widget; null when its template is missing.
  template <class I>
  I* AddUIItem(engine::Node* parent, bool needStayPosition = false) {
    return AddUIItem<I>(core::ShortTypeName(typeid(I)), parent, needStayPosition);
  }
  template <class I>
  I* AddUIItem(std::string_view typeName, engine::Node* parent, bool needStayPosition = false) {
    I* item = assets::ResourceUIPool::Instance().Pop<I>(typeName);
    if (item) item->SetParent(parent, needStayPosition);
    return item;
  }

  // --- all windows ---
  const List& UIList() const { return m_uiLst; }  // the last is the topmost; some may have gone
  std::vector<int> SortingOrdersInSight(ENGUILayer layer, const UIViewBase* except = nullptr) const;
  std::string GetTopUIName() const;
  // One that has come in over the page, and not by the queue of pop-ups (AutoPopUIManager.h).
  bool IsWindowOpen() const;
  void HandleBackInput();  // the topmost window that wants the key gets it
  void CloseAllUI();       // ends them, before another part of the game begins
  void RemoveUI(IUICtrlBase* ctrl);

  // --- the screen ---
  engine::Node* GetUIParent(std::string_view configName) const;  // the canvas of its layer
  engine::Node* CanvasOf(ENGUILayer layer) const;                // the middle one for an unknown layer
  // While any is open, nothing can be touched.
  void OpenEventMask();
  void CloseEventMask();
  float UITopSafeDistance();  // what a cut-out takes from the top, in units of the interface

  // --- for analytics ---
  void AddRecentOpenUI(std::string uiName);
  std::string GetRecentOpenUIString() const;  // "UICtrlTab|UICtrlShop|"
  void NotifyUIShowOrHide(const std::string& uiName, bool isShow);

  // --- timers; whoever owns them is known by his address alone ---
  static void RegisterTimer(const void* owner, float delayTime, std::function<void()> endAction);
  static void RecycleTimer(const void* owner);
  static void UITimerTick();

  // --- the game doesn't call these yet ---
  template <class T>
  engine::Task<T*> AsyncOpenUI(Opening opening = {}) {
    co_return Cast<T>(co_await AsyncOpen(WindowClass::Of<T>(), std::move(opening)));
  }
  template <class T>
  engine::Task<T*> AsyncOpenChildUI(engine::Node* parent, Opening opening = {}) {
    co_return Cast<T>(co_await AsyncOpenChild(WindowClass::Of<T>(), parent, std::move(opening)));
  }
  // Drawn above the view that it is attached to.
  template <class T>
  T* AttachUI(engine::Node* parent, UIViewBase* parentView, int orderInterval = 1,
              const Opening& opening = {}) {
    return Cast<T>(Attach(WindowClass::Of<T>(), parent, parentView, orderInterval, opening));
  }
  template <class T>
  engine::Task<T*> AsyncAttachUI(engine::Node* parent, UIViewBase* parentView, int orderInterval = 1,
                                 Opening opening = {}) {
    co_return Cast<T>(
        co_await AsyncAttach(WindowClass::Of<T>(), parent, parentView, orderInterval, std::move(opening)));
  }
  void ClearAllNotPermanentUI();  // hides them

 private:
  friend class core::SingletonBase<GUIManager>;
  class LoadingMark;

  GUIManager();
  ~GUIManager();
  template <class T>
  static T* Cast(IUICtrlBase* ctrl) {  // throws std::bad_cast when another class has the same name
    return ctrl ? &dynamic_cast<T&>(*ctrl) : nullptr;
  }
  IUICtrlBase* Open(const WindowClass& window, const Opening& opening);
  engine::Task<IUICtrlBase*> AsyncOpen(const WindowClass& window, Opening opening);
  IUICtrlBase* OpenChild(const WindowClass& window, engine::Node* parent, const Opening& opening);
  engine::Task<IUICtrlBase*> AsyncOpenChild(const WindowClass& window, engine::Node* parent, Opening opening);
  IUICtrlBase* Attach(const WindowClass& window, engine::Node* parent, UIViewBase* parentView,
                      int orderInterval, const Opening& opening);
  engine::Task<IUICtrlBase*> AsyncAttach(const WindowClass& window, engine::Node* parent,
                                         UIViewBase* parentView, int orderInterval, Opening opening);
  IUICtrlBase* Reopen(const WindowClass& window, const Opening& opening);
  IUICtrlBase* TryGetUIInCache(const std::string& name, const Opening& opening);
  IUICtrlBase* InitNewCtrl(const WindowClass& window, assets::EntityObject root, const Opening& opening);
  IUICtrlBase* InitChildUI(const WindowClass& window, assets::EntityObject root, const Opening& opening,
                           UIViewBase* parentView = nullptr, int orderInterval = 0);
  IUICtrlBase* InitAttachUI(const WindowClass& window, assets::EntityObject root, UIViewBase* parentView,
                            int orderInterval, const Opening& opening);
  static IUICtrlBase* Begin(engine::Ref<IUICtrlBase> ctrl, const Opening& opening);
  void ChangeUIList(IUICtrlBase* ctrl);  // to the top

  engine::Ref<engine::Node> m_canvases[4];  // by ENGUILayer
  engine::Ref<engine::Graphic> m_eventMask;
  int m_eventMaskCount = 0;
  std::map<std::string, engine::Ref<IUICtrlBase>, std::less<>> m_uiMap;
  List m_uiLst;
  std::vector<std::string> m_asyncLoadingList;
  std::vector<std::string> m_recentOpenUIQueue;
};

}  // namespace ui
