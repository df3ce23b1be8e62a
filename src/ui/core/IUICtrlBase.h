#pragma once
// What all windows' controllers have in common; UICtrlBase.h adds the class of the view, and has an example.
// A window is opened, shown, hidden and ended here, and all that it listened to is let go with it.
//
// Taps are answered while it stands there: not while it comes in, and not once it was answered (IsClosing).
// It lives as long as its view. Code that keeps one keeps a Ref.
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "assets/AssetManager.h"
#include "core/EventDispatcher.h"
#include "engine/loop/Task.h"
#include "ui/core/StandingTimeCollector.h"
#include "ui/core/UIEnums.h"
#include "ui/core/UIEventListener.h"
#include "ui/widgets/GUIButton.h"

namespace ui {

class UIViewBase;
struct WindowClass;

// Would hear how an advert ended that its window asked for. Nobody calls it: Adverts::Show answers by its callback.
class IUIAdBase {
 public:
  virtual ~IUIAdBase() = default;
  virtual void OnRewardVideoSucceed() {}
  virtual void OnRewardVideoFailed() {}
  virtual void OnRewardVideoShown() {}
  virtual void OnRewardVideoClick() {}
  virtual void OnInterstitialDismissedCallback() {}
};

class IUICtrlBase : public engine::Object, public IUIAdBase {
 public:
  IUICtrlBase();
  ~IUICtrlBase() override;
  const std::string& ClassName() const;  // also that of its template

  // --- what a window overrides; there is no need to call the base's ---
  virtual void RegisterEvent() {}  // once, when its parts are there: adds its handlers
  virtual void InitCtrl() {}       // once, after that
  virtual void OnShow() {}         // each time it is shown: fills in what there is to see
  virtual void OnOpenAnimationEnd() {}
  virtual void OnClickClose() { Destroy(); }  // one of its CLOSE_BUTTONS, or the back key
  virtual void Tick() {}                      // every fixed step while it is shown
  virtual void OnNewScreen() {}               // the phone was folded; all parts have their new places
  virtual void OnEnd() {}                     // once; what lies in it goes by itself, when it has faded
  virtual std::string_view OpenClip() const;  // with which it comes in; the common one of its kind
  virtual bool TakesTaps() const;             // it stands there, and waits for an answer
  virtual bool AndroidBackPressed();          // true: the key was for this window
  virtual ui::WindowTypeEnum WindowTypeEnum() const { return ui::WindowTypeEnum::Default; }
  virtual int GetViewCanvasLayerID() const;  // GUIManager::InvalidSorting when it has no order of its own
  virtual int GetViewCanvasOrder() const;

  // --- its ways ---
  void Show();
  virtual void Close() { OnClose(false); }  // hides it
  void OnClose(bool thenDestroy);
  void Destroy();  // ends it as its row of UICtrlConfig says
  void DestroyImmediately();
  // Runs what an answer asks for, then ends. Only the first answer counts; it may open this window anew.
  void Answer(const std::function<void()>& action);

  // --- shown or not ---
  bool IsActive() const { return m_isActive; }
  bool IsOpening() const { return m_isOpening; }  // its opening animation runs
  bool IsClosing = false;                         // was answered: takes no taps until it is shown anew
  bool IsChildUI = false;                         // belongs to whoever opened it, not to the manager
  void HideUI();
  void SetViewActive(bool act);  // only its looks
  void SetRaycastEnable(bool enable);
  void SetCloseAction(std::function<void()> onClose) { m_closeAction = std::move(onClose); }
  void UnregisterEvent();  // it hears nothing any more

  // --- for the window manager and the queue of pop-ups ---
  virtual UIViewBase* View() const = 0;  // null once it is gone
  bool IsViewValid() const { return View(); }
  bool CanReuseFromCache() const { return !m_isGoingDestory; }
  void CancelGoingDestory() { m_isGoingDestory = false; }
  void CloseAllUI();
  UIPopDefinitionEnum GetPopID() const { return m_popID; }  // its place among home's pop-ups
  bool IsOpenedByTap() const;                               // it didn't come by itself
  const char* CameFrom() const;                             // for reports: what he has tapped, or "popup"
  void SetWayThere(UIPopDefinitionEnum popID, const char* word) { m_popID = popID, m_cameFrom = word; }
  UIIdentityEnum GetIdentityID() const { return m_identityID; }
  void SetIdentityID(UIIdentityEnum id) { m_identityID = id; }
  int AutoPopId() const { return m_autoPopId; }
  void SetAutoPopId(int id) { m_autoPopId = id; }
  void TryNotifyAutoPopComplete();
  static engine::HandlerList<int>& AutoPopCompleted();  // the queue hears here that its window has gone
  const assets::EntityObject& UIRoot() const { return m_uiroot; }
  const WindowClass& Class() const { return *m_class; }
  void OnViewDestroyed();

  // What its class says of it: the data that it is opened with, and its looks, of which it has one at a time.
  struct NoData {};
  using Data = NoData;
  static constexpr std::array<std::string_view, 1> Looks{""};
  static size_t Look() { return 0; }

 protected:
  // --- handlers; all of them go with the window ---
  //   AddEvent(event::GameComplete, On<&UICtrlGame::OnGameComplete>(this));
  template <class... Args, auto Method, class F>
  void AddEvent(core::Event<Args...> event, engine::Bound<Method, F> handler) {
    core::EventDispatcher::AddListener(event, handler);
    StoreEvent([=] { core::EventDispatcher::RemoveListener(event, handler); });
  }
  template <class... Args>
  void RemoveEvent(core::Event<Args...> event, std::type_identity_t<engine::Handler<Args...>> handler) {
    core::EventDispatcher::RemoveListener(event, handler);
  }
  // A lambda, or a method that takes the button's node or nothing. A missing button is passed over.
  void AddUIClickEvent(engine::Ref<GUIButton> button, UIEventListener::VoidDelegate handler);
  void AddUIClickEvent(engine::Ref<GUIButton> button, std::function<void()> handler);
  void RemoveUIClickEvent(engine::Ref<GUIButton> button);
  // "onClick" or "onUp" of a node that is no button; then "onDown", "onDraging" and the others.
  void AddUIEvent(engine::Ref<engine::Node> viewObject, UIEventListener::VoidDelegate handler,
                  std::string_view eventName = "onClick");
  void AddUIEvent(engine::Ref<engine::Node> viewObject, UIEventListener::VoidDelgateWithEventdata handler,
                  std::string_view eventName);
  void RemoveUIEvent(engine::Ref<engine::Node> viewObject, UIEventListener::VoidDelegate handler,
                     std::string_view eventName = "onClick");
  void RemoveUIEvent(engine::Ref<engine::Node> viewObject, UIEventListener::VoidDelgateWithEventdata handler,
                     std::string_view eventName);
  void StoreEvent(std::function<void()> removeAction);  // of any other registration

  // --- time: what is still to come is dropped when the window is shown anew, or goes ---
  void RegisterTimer(float delayTime, std::function<void()> endAction);
  void RecycleTimer();  // all of it, now: also the end of its coming in, without which it takes no taps
  engine::Task<> DelayFrameRegisterTimer(float delayTime, std::function<void()> callback);
  engine::CancelToken Alive() const { return m_alive.Token(); }  // for tasks that belong to the window

  // --- motion ---
  void PlayOpenAnim();  // again, when it comes back into view
  // Calls back when the clip has ended, at once when there is none.
  float PlayRootAnimation(std::string_view clipName, std::function<void()> callback = {});

  float GetStandingSeconds() const;

  assets::EntityObject m_uiroot;

 private:
  friend class GUIManager;
  friend struct WindowClass;
  void Begin();
  void AwaitNewPlaces();
  void EndOpening();
  void AddCloseButtons();
  virtual void BindView(engine::Node& node) = 0;  // adds the view and takes hold of it
  virtual void DropView() = 0;
  static void InitView(std::unique_ptr<IUICtrlBase> ctrl, assets::EntityObject uiroot);
  void ShowLooks(bool isShown);
  void NotifyGone();
  void OnFullPopWindowShowHide(bool isShow);
  void StartStandingTime();
  void StopStandingTime();

  UIPopDefinitionEnum m_popID{};
  const char* m_cameFrom = nullptr;
  UIIdentityEnum m_identityID = UIIdentityEnum::None;
  int m_autoPopId = 0;  // of the queue's entry that opened it; 0: none did
  bool m_isActive = false, m_isOpening = false;
  bool m_isDestroy = false;       // a destroying pass has run since it was last shown
  bool m_isGoingDestory = false;  // is not opened again
  bool m_isCloseAllUI = false;    // all windows are closed, without their close actions
  bool m_hasEnded = false;
  std::function<void()> m_closeAction;
  std::vector<std::function<void()>> m_removeActions;
  std::unique_ptr<StandingTimeCollector> m_standingTimeCollector;
  engine::CancelSource m_alive, m_shown;
  const WindowClass* m_class = nullptr;
};

}  // namespace ui
