/*
 * Carries a window from its making to its end. InitView ties the controller to its view, which
 * then owns it; Begin adds the handlers and calls Show, and HideUI or Destroy leads out again.
 * Hidden windows can be shown anew, while DestroyImmediately runs just once and is final. Flags
 * such as m_isActive, m_isOpening and IsClosing decide whether taps count. Callbacks may open the
 * same window again in the middle of a step, so state is settled, and stored actions are taken
 * out, before anyone is told.
 */
#include "ui/core/IUICtrlBase.h"

#include "analytics/errors/Poster_OnlineLog.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/draw/Sheets.h"
#include "ui/core/ComingWindows.h"
#include "ui/core/GUIManager.h"
#include "ui/core/OwnedTap.h"
#include "ui/core/SecondTap.h"
#include "ui/core/UIEvents.h"
#include "ui/core/UIItemBase.h"
#include "ui/core/UIViewBase.h"
#include "ui/core/WindowClass.h"
#include "ui/core/WindowMotion.h"
#include "ui/popups/CommonAnimationManager.h"
#include "ui/popups/UIPopDefinitionEnum.h"
#include "ui/widgets/UIDimGroup.h"

namespace ui {

// How long a window of type Timer stays hidden before it is destroyed. Opened within that time, it
// is shown again, as Show stops the timer.
constexpr float kTimerDestroyDelay = 30;  // seconds

namespace {

int s_coming = 0;
// Counts by its lifetime, so that each way out of the wait in ShowWhole lowers the number again.
struct Coming {
  Coming() { ++s_coming; }
  ~Coming() { --s_coming; }
};

}  // namespace

// True while a window waits for its sheets in ShowWhole; its opening animation no longer counts.
bool IsAnyWindowComing() { return s_coming > 0; }

// Keeps the window all but invisible until its sheets are here, then lets it come in. When they
// take longer than kLongestWait, it comes in without them.
engine::Task<> ShowWhole(engine::Ref<IUICtrlBase> window, std::function<void()> comeIn, engine::CancelToken) {
  constexpr float kLongestWait = 1, kUnseen = 0.001f;
  // A window that has gone counts as ready, so that nobody waits for it; the test after the wait
  // then stops.
  const auto isHere = [window] { return !window || engine::AreSheetsHere(window->View()->GetNode()); };
  const engine::Ref looks = window->View()->GetNode().GetOrAdd<engine::CanvasGroup>();
  if (!isHere()) {
    const Coming coming;
    looks->alpha = kUnseen;
    co_await engine::Until(isHere, kLongestWait);
    // It may have been hidden or destroyed during the wait, and comeIn would bring it back into
    // sight.
    if (!window || !window->IsActive()) co_return;
  }
  looks->alpha = 1;
  if (comeIn) comeIn();
}

IUICtrlBase::IUICtrlBase() = default;

IUICtrlBase::~IUICtrlBase() {
  UnregisterEvent();
  // Timers know their owner by address alone. One left behind would call into a dead window.
  GUIManager::RecycleTimer(this);
}

std::vector<WindowClass> WindowClass::MakeLooks(const std::type_info& type,
                                                std::span<const std::string_view> looks,
                                                std::unique_ptr<IUICtrlBase> (*construct)()) {
  std::string family = core::ShortTypeName(type);
  // With several looks the ending "Base", 4 letters, is dropped: UICtrlFooBase with the looks Red
  // and Blue gives UICtrlFooRed and UICtrlFooBlue, both of the family UICtrlFoo. With a single
  // look the name stays whole.
  if (looks.size() > 1 && family.ends_with("Base")) family.resize(family.size() - 4);
  std::vector<WindowClass> all;
  for (std::string_view look : looks) all.push_back({family + std::string(look), family, construct});
  return all;
}

std::unique_ptr<IUICtrlBase> WindowClass::Make() const {
  auto window = construct();
  // ClassName reads through this pointer. So it can't be used in a window's constructor, and the
  // class has to outlive its windows.
  window->m_class = this;
  return window;
}

const std::string& IUICtrlBase::ClassName() const { return m_class->name; }

engine::HandlerList<int>& IUICtrlBase::AutoPopCompleted() {
  // Never deleted, so that a window which ends while the program shuts down still finds it.
  static auto& completed = *new engine::HandlerList<int>;
  return completed;
}

void IUICtrlBase::TryNotifyAutoPopComplete() {
  // The id is cleared before anyone hears of it. So each pop-up is reported once, and a listener
  // may open this window again under a new id.
  if (const int id = std::exchange(m_autoPopId, 0); id > 0) {
    AutoPopCompleted().Notify("pop-up complete", id);
  }
}

// ---------------------------------------------------------------- made and shown

void IUICtrlBase::InitView(std::unique_ptr<IUICtrlBase> ctrl, assets::EntityObject uiroot) {
  // Taken now, because ctrl is empty after the last line. From then on the view owns the
  // controller.
  IUICtrlBase& self = *ctrl;
  engine::Node& node = *uiroot.entity;
  self.m_uiroot = std::move(uiroot);
  self.m_isActive = true;
  self.BindView(node);
  self.View()->FillParts(node);
  for (UIItemBase* item : node.AllInChildren<UIItemBase>(true)) {  // some are used while they are hidden
    // A widget with a root has had its parts filled already.
    if (!item->Root()) item->FillParts(item->GetNode());
  }
  self.View()->SetCtrl(std::move(ctrl));
}

void IUICtrlBase::Begin() {
  AddCloseButtons();
  AddEvent(event::OnScreenResolutionChanged, engine::On<&IUICtrlBase::AwaitNewPlaces>(this));
  RegisterEvent();
  InitCtrl();
  // InitCtrl may find nothing to show and end the window, and Show must not bring that back.
  if (!m_hasEnded) Show();
}

// They come with the next frame.
void IUICtrlBase::AwaitNewPlaces() {
  // Bound to this showing: RecycleTimer stops it both while it waits for the frame and afterwards.
  DelayFrameRegisterTimer(0, [this] { OnNewScreen(); }).Start();
}

void IUICtrlBase::Show() {
  UIViewBase* view = View();
  if (!view) return GUIManager::Instance().RemoveUI(this);
  // Stops a delayed destruction as well as the unfinished opening of an earlier showing.
  RecycleTimer();
  m_isActive = true;
  m_isOpening = IsClosing = false;  // their ends were among the timers
  // Destroy returns early while m_isDestroy is set, so a window shown again could not be ended
  // without this.
  m_isDestroy = m_isCloseAllUI = false;
  if (view->RootAnim) CommonAnimationManager::Instance().AddWindowAnim(*view->RootAnim, view->GetPopType());
  WindowMotion::Enter(*view);
  ShowLooks(true);
  StartStandingTime();
  OnShow();
  // OnShow may have closed the window again.
  if (m_isActive) PlayOpenAnim();
}

// With a canvas group the node stays active when hidden, and just its alpha and its input are
// switched off. Without one the whole node is switched off.
void IUICtrlBase::ShowLooks(bool isShown) {
  UIViewBase* view = View();
  if (view->canvasGroup) {
    view->canvasGroup->alpha = isShown ? 1 : 0;
    view->canvasGroup->interactable = isShown;
    view->canvasGroup->blocksRaycasts = isShown;
    if (isShown) view->GetNode().SetActive(true);
  } else {
    view->GetNode().SetActive(isShown);
  }
}

// Quieter than HideUI: it runs no close action, doesn't call NotifyGone and lets the standing time
// go on.
void IUICtrlBase::SetViewActive(bool act) {
  m_isActive = act;
  if (!act && std::exchange(m_isOpening, false)) m_shown.Cancel();  // else it would never end
  if (UIViewBase* view = View()) {
    WindowMotion::Finish(*view);
    ShowLooks(act);
  } else {
    core::DebugView::Assert("uiview is Null!!!: " + ClassName());
  }
}

void IUICtrlBase::SetRaycastEnable(bool enable) {
  if (UIViewBase* view = View()) view->SetRaycastEnable(enable);
}

// ---------------------------------------------------------------- hidden

void IUICtrlBase::HideUI() {
  OnFullPopWindowShowHide(false);
  UIViewBase* view = View();
  if (!view) return;
  StopStandingTime();
  // Only the first of several calls hides the window and tells others; a further one is merely
  // logged.
  if (std::exchange(m_isActive, false)) {
    m_isOpening = false;
    const bool isSeen = view->canvasGroup && view->GetPopType() != CommonPopAnimation::none;
    if (isSeen) {
      WindowMotion::Leave(*view, [self = engine::Ref<IUICtrlBase>(this)] {
        // The window may be opened again while it is still moving out. Then it is active, and its
        // looks must stay.
        if (self && !self->m_isActive && self->View()) self->ShowLooks(false);
      });
    } else {
      ShowLooks(false);
    }
    NotifyGone();
  } else {
    analytics::OnlineLog("Hide, m_isActive = false, " + std::to_string(int(m_popID)));
  }
}

// Whoever hears it may open the same window again at once, as the queue does with its next pop-up. So what
// belongs to this showing is settled before, and the next one is not reported as hidden.
void IUICtrlBase::NotifyGone() {
  TryNotifyAutoPopComplete();
  GUIManager& manager = GUIManager::Instance();
  // Asked after the pop-up was reported complete, since the queue may have opened this class again
  // in that call. An active window under the name means that the class is still in sight.
  const IUICtrlBase* next = manager.GetUI(ClassName());
  if (!next || !next->IsActive()) manager.NotifyUIShowOrHide(ClassName(), false);
}

void IUICtrlBase::OnClose(bool thenDestroy) {
  if (thenDestroy) m_isGoingDestory = true;
  // Taken out before hiding. HideUI tells others, who may open this window again with a new close
  // action, and that one must neither be run nor lost here.
  const auto onClose = std::exchange(m_closeAction, nullptr);
  HideUI();
  if (onClose) engine::Guarded("close action", onClose);
}

// ---------------------------------------------------------------- answered

bool IUICtrlBase::TakesTaps() const { return m_isActive && !m_isOpening && !IsClosing; }

void IUICtrlBase::Answer(const std::function<void()>& action) {
  // From here on TakesTaps is false, so a second tap can't answer again.
  IsClosing = true;
  if (action) engine::Guarded("answer", action);
  // When the action has opened this same window anew, Show has cleared the flag and the window
  // stays.
  if (IsClosing) Destroy();
}

void IUICtrlBase::AddCloseButtons() {
  for (PartBase* part : View()->DeclaredParts()) {
    if (!part->Closes()) continue;
    // The cast is unchecked: a part whose Closes() is true has to be a Part<GUIButton>.
    AddUIClickEvent(static_cast<Part<GUIButton>&>(*part), [this] {
      KeepSecondTap();
      OnClickClose();
    });
  }
}

// A card keeps the key from what lies below it, even when it can't be closed.
bool IUICtrlBase::AndroidBackPressed() {
  const auto& parts = View()->DeclaredParts();
  const bool canClose =
      std::any_of(parts.begin(), parts.end(), [](const PartBase* part) { return part->Closes(); });
  // While the window is still opening or already closing, the key is taken but does nothing.
  if (canClose && TakesTaps()) OnClickClose();
  // A page without a close button returns false, and HandleBackInput goes on to the window below.
  return canClose || View()->GetPopType() != CommonPopAnimation::none;
}

// ---------------------------------------------------------------- ended

// What lies in a window fades with it, and does nothing any more meanwhile.
static void LetRest(engine::Node& window) {
  for (UIViewBase* view : window.AllInChildren<UIViewBase>(true)) {
    view->SetEnabled(false);
    if (!view->Ctrl()) continue;
    view->Ctrl()->UnregisterEvent();
    GUIManager::RecycleTimer(view->Ctrl());
  }
  for (UIItemBase* widget : window.AllInChildren<UIItemBase>(true)) {
    widget->SetEnabled(false);
    GUIManager::RecycleTimer(widget);
  }
}

// Its widgets return to their pools, the innermost first, in their own colours.
static void Release(assets::EntityObject root) {
  if (root.entity) {
    for (UIDimGroup* group : root.entity->AllInChildren<UIDimGroup>(true)) group->SetDim(false);
  }
  using Widgets = std::vector<engine::Ref<assets::AssetBehaviour>>;
  const auto all = root.entity ? root.entity->AllInChildren<assets::AssetBehaviour>(true)
                               : std::vector<assets::AssetBehaviour*>();
  // Held as references, since recycling one widget may take others with it.
  const Widgets widgets(all.rbegin(), all.rend());
  for (const auto& widget : widgets) {
    if (widget && widget->PoolBase) engine::Guarded("a window's widget", [&] { widget->Recycle(); });
  }
  for (const auto& widget : widgets) {
    // Undoes LetRest for widgets that are out of sight by now, so that a pooled one works when it
    // is used again.
    if (widget && !widget->GetNode().IsActiveInHierarchy()) widget->SetEnabled(true);
  }
  // Comes last, when the pooled widgets have been handed back.
  root.Release();
}

bool IUICtrlBase::IsOpenedByTap() const { return m_popID == UIPopDefinitionEnum::UNDEFINED; }

const char* IUICtrlBase::CameFrom() const {
  if (m_cameFrom) return m_cameFrom;
  return IsOpenedByTap() ? "icon" : "popup";
}

void IUICtrlBase::CloseAllUI() {
  // The first flag gets past an earlier Destroy, skips the motion and keeps the close action from
  // running; the second lets hidden windows through as well. A DontDestroy window is still only
  // closed, not destroyed.
  m_isCloseAllUI = m_isGoingDestory = true;
  Destroy();
}

void IUICtrlBase::Destroy() {
  UIViewBase* view = View();
  if (!view) return GUIManager::Instance().RemoveUI(this);
  // A Timer window that already waits for its end doesn't start a second wait.
  if (m_isDestroy && !m_isCloseAllUI) return;
  // A hidden top window is being kept for the next opening. It goes only when it was marked for
  // that; a child always does.
  if (!IsChildUI && !m_isActive && !m_isGoingDestory) return;
  m_isDestroy = m_isGoingDestory = true;
  switch (view->GetDestroyType()) {
    case UIType::None:
    case UIType::Destroy:
      DestroyImmediately();
      // The manager has forgotten the window by now, so an action that opens the same class gets a
      // new one.
      if (m_closeAction && !m_isCloseAllUI) {
        engine::Guarded("close action", std::exchange(m_closeAction, nullptr));
      }
      break;
    case UIType::DontDestroy:
      if (m_isActive) Close();
      break;
    case UIType::Timer:
      m_closeAction = nullptr;
      if (m_isCloseAllUI) {
        DestroyImmediately();
      } else {
        // Registered before hiding: HideUI tells others, who may show the window again at once,
        // and Show must find this timer to stop it. Set afterwards, it would destroy a window in
        // plain sight 30 seconds later.
        RegisterTimer(kTimerDestroyDelay, [this] { DestroyImmediately(); });
        HideUI();
      }
      break;
  }
}

void IUICtrlBase::DestroyImmediately() {
  // Set before anything else, because the steps below can lead back here, for example through
  // OnViewDestroyed.
  if (std::exchange(m_hasEnded, true)) return;
  if (m_isActive) OnFullPopWindowShowHide(false);
  // Runs while the view and the handlers are still there.
  engine::Guarded(ClassName(), [this] { OnEnd(); });
  UnregisterEvent();
  RecycleTimer();
  m_alive.Cancel();
  GUIManager::Instance().RemoveUI(this);

  // What can be seen of it leaves in its own time.
  UIViewBase* view = View();
  // Just a visible top window with a pop type moves out. Children, hidden windows and pages are
  // released at once, and so is everything that CloseAllUI ends.
  const bool leaves = view && !IsChildUI && !m_isCloseAllUI && view->canvasGroup &&
                      view->canvasGroup->alpha > 0 && view->GetPopType() != CommonPopAnimation::none;
  DropView();
  // Taken out of the controller, so that the motion can hold the view's nodes after the
  // controller's end. Its callback releases them.
  const assets::EntityObject root = std::exchange(m_uiroot, {});
  if (leaves) {
    LetRest(view->GetNode());
    WindowMotion::Leave(*view, [root] { Release(root); });
  } else {
    Release(root);
  }
  // Cleared before NotifyGone, so that nobody who hears of it takes this window for a shown one.
  m_isActive = false;
  StopStandingTime();
  NotifyGone();
  MarkDestroyed();
}

void IUICtrlBase::OnViewDestroyed() {
  // Covers a view that is destroyed from outside, so that handlers, timers and the manager's entry
  // are still cleared. After a regular end there is nothing left to do.
  if (!m_hasEnded) DestroyImmediately();
}

// ---------------------------------------------------------------- handlers

void IUICtrlBase::StoreEvent(std::function<void()> removeAction) {
  m_removeActions.push_back(std::move(removeAction));
}

void IUICtrlBase::UnregisterEvent() {
  // The list is emptied before its actions run, so a second call, as from the destructor, removes
  // nothing twice.
  for (const auto& remove : std::exchange(m_removeActions, {})) {
    if (remove) engine::Guarded("removing a handler", remove);
  }
}

void IUICtrlBase::AddUIClickEvent(engine::Ref<GUIButton> button, UIEventListener::VoidDelegate handler) {
  if (!button) return;
  button->Add(OwnedTap{this, [this, handler](engine::Node* node) {
                         // Asked at the moment of the tap, so one handler serves all showings and
                         // is silent while the window opens or closes.
                         if (TakesTaps()) handler(node);
                       }});
  StoreEvent([this, button] { RemoveUIClickEvent(button); });
}

void IUICtrlBase::AddUIClickEvent(engine::Ref<GUIButton> button, std::function<void()> handler) {
  if (!button) return;
  button->Add(OwnedTap{this, [this, handler = std::move(handler)](engine::Node*) {
                         if (TakesTaps()) handler();
                       }});
  StoreEvent([this, button] { RemoveUIClickEvent(button); });
}

void IUICtrlBase::RemoveUIClickEvent(engine::Ref<GUIButton> button) {
  if (button) button->Remove();
}

void IUICtrlBase::AddUIEvent(engine::Ref<engine::Node> viewObject, UIEventListener::VoidDelegate handler,
                             std::string_view eventName) {
  if (!viewObject) return;
  UIEventListener& listener = UIEventListener::Get(*viewObject);
  // Two names are known in this form; a handler for any other is never attached.
  if (eventName == "onClick") listener.AddClick(handler);
  if (eventName == "onUp") listener.onUp.Add(handler);
  // The name is copied into a string, since the view of it may be gone when the removal runs.
  StoreEvent([=, this, name = std::string(eventName)] { RemoveUIEvent(viewObject, handler, name); });
}

void IUICtrlBase::RemoveUIEvent(engine::Ref<engine::Node> viewObject, UIEventListener::VoidDelegate handler,
                                std::string_view eventName) {
  if (!viewObject) return;
  UIEventListener& listener = UIEventListener::Get(*viewObject);
  if (eventName == "onClick") listener.RemoveClick(handler);
  if (eventName == "onUp") listener.onUp.Remove(handler);
}

void IUICtrlBase::AddUIEvent(engine::Ref<engine::Node> viewObject,
                             UIEventListener::VoidDelgateWithEventdata handler, std::string_view eventName) {
  if (!viewObject) return;
  // An unknown name has no list, and nothing is added.
  if (auto* list = UIEventListener::Get(*viewObject).ListOf(eventName)) list->Add(handler);
  StoreEvent([=, this, name = std::string(eventName)] { RemoveUIEvent(viewObject, handler, name); });
}

void IUICtrlBase::RemoveUIEvent(engine::Ref<engine::Node> viewObject,
                                UIEventListener::VoidDelgateWithEventdata handler,
                                std::string_view eventName) {
  if (!viewObject) return;
  if (auto* list = UIEventListener::Get(*viewObject).ListOf(eventName)) list->Remove(handler);
}

// ---------------------------------------------------------------- time and motion

void IUICtrlBase::RegisterTimer(float delayTime, std::function<void()> endAction) {
  GUIManager::RegisterTimer(this, delayTime, std::move(endAction));
}

void IUICtrlBase::RecycleTimer() {
  GUIManager::RecycleTimer(this);
  // A delay that still waits for its frame isn't among the timers yet, so it has to be cancelled
  // separately.
  m_shown.Cancel();
}

engine::Task<> IUICtrlBase::DelayFrameRegisterTimer(float delayTime, std::function<void()> callback) {
  co_await engine::NextFrame(m_shown.Token());
  // The view may have gone during the frame. The delay counts from here, not from the call.
  if (View()) RegisterTimer(delayTime, std::move(callback));
}

std::string_view IUICtrlBase::OpenClip() const {
  UIViewBase* view = View();
  return view ? CommonAnimationManager::ClipOf(view->GetPopType()) : std::string_view();
}

void IUICtrlBase::PlayOpenAnim() {
  constexpr int kPopUpsAudio = 9;
  // A second call during an opening would play the clip and report its end twice.
  if (std::exchange(m_isOpening, true)) return;
  const auto comeIn = [this] {
    WindowMotion::Dim(*View());
    // Without a clip the result is 0 and EndOpening has already run, so the window takes taps at
    // once and no sound is played.
    const bool isMoving = PlayRootAnimation(OpenClip(), [this] { EndOpening(); }) > 0;
    if (isMoving) app::AudiosManager::Instance().PlayOneShot(kPopUpsAudio);
  };
  if (IsChildUI || View()->GetPopType() == CommonPopAnimation::none) return comeIn();
  // A window with a pop type waits for its sheets first. The token belongs to this showing, so
  // hiding it through SetViewActive or ending it cancels the wait.
  ShowWhole(this, comeIn, m_shown.Token()).Start();
}

void IUICtrlBase::EndOpening() {
  m_isOpening = false;
  // Said only of a window that is still shown; it is the counterpart of the false that HideUI
  // sends.
  if (m_isActive) OnFullPopWindowShowHide(true);
  OnOpenAnimationEnd();
}

float IUICtrlBase::PlayRootAnimation(std::string_view clipName, std::function<void()> callback) {
  UIViewBase* view = View();
  if (!view || !view->RootAnim || !view->RootAnim->Has(clipName)) {
    // Called at once, so whoever waits for the end of the animation isn't left waiting when there
    // is no such clip.
    if (callback) callback();
    return 0;
  }
  const float length = view->RootAnim->Play(clipName);
  DelayFrameRegisterTimer(length, std::move(callback)).Start();
  return length;
}

// ---------------------------------------------------------------- told to others

int IUICtrlBase::GetViewCanvasLayerID() const {
  const UIViewBase* view = View();
  // A canvas that doesn't override its sorting follows its parent, so its own values mean nothing
  // and InvalidSorting is given.
  const bool hasOwn = view && view->canvas && view->canvas->overrideSorting;
  return hasOwn ? view->canvas->sortingLayer.Value() : GUIManager::InvalidSorting;
}

int IUICtrlBase::GetViewCanvasOrder() const {
  const UIViewBase* view = View();
  const bool hasOwn = view && view->canvas && view->canvas->overrideSorting;
  return hasOwn ? view->canvas->sortingOrder : GUIManager::InvalidSorting;
}

void IUICtrlBase::OnFullPopWindowShowHide(bool isShow) {
  if (WindowTypeEnum() != ui::WindowTypeEnum::FullScreen) return;
  core::EventDispatcher::Notify(event::FullPopWindowShowHide, isShow);
}

void IUICtrlBase::StartStandingTime() {
  if (!dynamic_cast<ICollectStandingTimeUI*>(this)) return;
  if (!m_standingTimeCollector) m_standingTimeCollector = std::make_unique<StandingTimeCollector>();
  m_standingTimeCollector->Start();
}

void IUICtrlBase::StopStandingTime() {
  // Taken out first: a window that is hidden and later destroyed comes here twice but reports its
  // time once.
  auto collector = std::exchange(m_standingTimeCollector, nullptr);
  if (!collector) return;
  // Can't be null, as StartStandingTime makes a collector only after the same cast has succeeded.
  auto* page = dynamic_cast<ICollectStandingTimeUI*>(this);
  if (page->EventName().empty()) return;  // nobody asks how long it stood there
  // The time goes out as text with two decimals, 12.5 seconds as "12.50".
  analytics::Report(page->EventName(),
                    {{"page_from", page->PageFrom()},
                     {"standing_time", engine::Format("{:.2f}", collector->StandingSeconds())}});
}

float IUICtrlBase::GetStandingSeconds() const {
  return m_standingTimeCollector ? m_standingTimeCollector->StandingSeconds() : 0;
}

}  // namespace ui
