/*
 * Feeds home's pop-ups to two queues and answers what these ask through the Listener methods.
 * OpenUI hands a pop-up to the main queue; when its turn comes, PutsOff may move it to
 * m_forNextVisit, and MayOpen may hold it back until the ground is free. After a refusal or a
 * closed window the queues stand still until one of the tasks here calls Continue. BeginVisit
 * returns what was put off, while the pause and restart events stop and start both queues.
 */
#include "ui/popups/AutoPopUIManager.h"

#include <algorithm>

#include "activities/Activities.h"
#include "app/UILoading.h"
#include "engine/base/Guard.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/window/Window.h"
#include "shop/strategy/PurchasePopManager.h"
#include "ui/core/ComingWindows.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopGathering.h"
#include "ui/popups/AutoPopManager.h"
#include "ui/popups/AutoPopSilence.h"
#include "ui/popups/AutoPopTable.h"
#include "ui/popups/BetweenLevels.h"
#include "ui/popups/PlaceIn.h"
#include "ui/popups/PopOrder.h"

namespace ui {

using core::EventDispatcher;
using engine::On;
using enum UIPopSceneEnum;

namespace {

constexpr std::string_view kGrounds[] = {"UICtrlTab", "UICtrlFogExploration"};  // home, and the land

// Null for one of no event, or of an event without an icon.
activities::ActivityManagerBase* EventOf(const AutoPopConfig& pop) {
  // Whole division gives the event: 5101 / 100 is 51. Ids below 100 belong to none.
  constexpr int kOfAnEvent = 100;
  if (pop.Id < kOfAnEvent) return nullptr;
  for (activities::ActivityManagerBase* event : activities::ActivityList::All().Everything()) {
    if (event->Def.ActivityID == pop.Id / kOfAnEvent && event->IconType() != home::enIconType::enAbandoned)
      return event;
  }
  return nullptr;
}

}  // namespace

AutoPopUIManager::~AutoPopUIManager() = default;

AutoPopUIManager::AutoPopUIManager() {
  EventDispatcher::AddListener(event::AutoUIPopCheckClear, On<&AutoPopUIManager::OnClear>(this));
  EventDispatcher::AddListener(event::AutoUIPopCheckPause, On<&AutoPopUIManager::OnPause>(this));
  EventDispatcher::AddListener(event::AutoUIPopCheckRestart, On<&AutoPopUIManager::OnRestart>(this));
  EventDispatcher::AddListener(event::AutoPopFogExplorationOn,
                               On<&AutoPopUIManager::OnFogExplorationOn>(this));
  EventDispatcher::AddListener(event::AutoPopFogExplorationClear,
                               On<&AutoPopUIManager::OnFogExplorationClear>(this));
  IUICtrlBase::AutoPopCompleted().Add(On<&AutoPopUIManager::NotifyComplete>(this));
}

template <class Method, class... Args>
void AutoPopUIManager::Both(Method method, Args... args) {
  // The list holds copies of the two pointers, so both queues get the call once, even if a
  // callback opens a pop-up and the roles are swapped meanwhile.
  for (AutoPopController* controller : {m_mainController, m_noBlockRaycastController}) {
    (controller->*method)(args...);
  }
}

// ---------------------------------------------------------------- asked for

// One that the table doesn't know waits behind all others, in the order in which they came.
AutoPopConfig AutoPopUIManager::PlaceOf(UIPopDefinitionEnum popId) {
  AutoPopConfig config;
  config.MayWait = !engine::EventSystem::IsDelivering();
  if (const auto* row = config::GameTable::AutoPopTableAsset.Lookup(int(popId))) {
    config.Id = row->id;
    config.Scene = UIPopSceneEnum(row->scene);
    config.Group = row->group;
    // Turns the table's "larger is earlier" into the queue's "lower is earlier": group 20 gets a
    // smaller GroupOrder than group 10 and is shown before it.
    config.GroupOrder = AutoPopConfig::FREE_POP_GROUP - row->group;
    config.GroupInternalOrder = OrderOfPriority(row->priority);
    return config;
  }
  // The running number gives the order of arrival. An id below 1 stands for a tap and takes the
  // number as its id too, so that several taps can wait together; another id without a row keeps
  // its own.
  const int next = m_nextPopId++;
  config.IsClickPoped = int(popId) < 1;
  config.Id = config.IsClickPoped ? next : int(popId);
  config.GroupInternalOrder = next + 1;
  return config;
}

void AutoPopUIManager::OpenUI(AutoPopConfig config) {
  if (AutoPopSilence::IsSilent()) return;
  if (config.Id == 0) config.Id = m_nextPopId++, config.GroupInternalOrder = config.Id + 1;
  // The queues keep the first pop-up of an id, the put-off list gives way to the newer. Without
  // this the same id could wait in both places.
  TakePutOff(config.Id);                              // the newer one knows more
  if (config.IsClickPoped) m_visit.OnOpened(config);  // greetings don't come before it
  // An invitation is judged when its turn comes, not now: by then the icon may have gone. Its own
  // condition is moved into the new one, and is asked only if the event passes.
  if (auto* event = HomeVisit::IsInvitation(config) ? EventOf(config) : nullptr) {
    config.Condition = [event, isDue = std::move(config.Condition)] {
      return event->CheckIconActive() && !event->IsSettling() && (!isDue || isDue());
    };
  }
  // A tapped pop-up that blocks touches gets a queue to itself if the main one has pop-ups for
  // that screen that all let touches through. The other queue must be empty, or the tapped one
  // would have to wait there as well.
  const bool mayGoBeside =
      config.IsClickPoped && config.BlockRaycast && m_noBlockRaycastController->PopCount() == 0 &&
      m_mainController->HasPopupInScene(config.Scene) && !m_mainController->IsSceneBlockRaycast(config.Scene);
  if (mayGoBeside) std::swap(m_mainController, m_noBlockRaycastController);
  m_mainController->Add(std::move(config));
}

void AutoPopUIManager::CancelUI(int popId) {
  if (m_mainController->Remove(popId) || m_noBlockRaycastController->Remove(popId)) return;
  const std::optional<AutoPopConfig> pop = TakePutOff(popId);
  if (pop && pop->CancelledCallback) engine::Guarded("pop-up cancelled", pop->CancelledCallback);
}

void AutoPopUIManager::CancelThose(const std::function<bool(const AutoPopConfig&)>& isMeant) {
  // Collected before anything is cancelled, because CancelUI takes elements out of the very lists
  // that are searched.
  std::vector<AutoPopConfig> pops = m_forNextVisit;
  for (const AutoPopController* controller : {&m_first, &m_second})
    std::ranges::copy(controller->Waiting(), std::back_inserter(pops));
  for (const AutoPopConfig& pop : pops) {
    if (isMeant(pop)) CancelUI(pop.Id);
  }
}

// EventOf finds no event whose icon is abandoned, so the pop-ups of such an event stay.
void AutoPopUIManager::CancelInvitations(const home::IIconManager& event) {
  CancelThose(
      [&](const AutoPopConfig& pop) { return HomeVisit::IsInvitation(pop) && EventOf(pop) == &event; });
}

void AutoPopUIManager::ForgetTaps() {
  CancelThose([](const AutoPopConfig& pop) { return pop.IsClickPoped; });
}

bool AutoPopUIManager::BringForward(UIPopDefinitionEnum popId, const char* pageFrom,
                                    std::function<void()> onClosed) {
  std::optional<AutoPopConfig> pop = TakePutOff(int(popId));
  if (!pop) return false;
  // As a tapped one it passes MayOpen even over an open window, and ForgetTaps takes it out if it
  // still waits when home is left.
  pop->IsClickPoped = true;
  pop->PageFrom = pageFrom;
  pop->CompleteCallback = [first = std::move(pop->CompleteCallback), then = std::move(onClosed)] {
    if (first) first();
    if (then) then();
  };
  OpenUI(std::move(*pop));
  return true;
}

std::optional<AutoPopConfig> AutoPopUIManager::TakePutOff(int popId) {
  const auto at = std::ranges::find(m_forNextVisit, popId, &AutoPopConfig::Id);
  if (at == m_forNextVisit.end()) return std::nullopt;
  AutoPopConfig pop = std::move(*at);
  m_forNextVisit.erase(at);
  return pop;
}

void AutoPopUIManager::BeginVisit() {
  m_visit.Begin();
  BetweenLevels::OnVisitBegins();
  // The list is emptied before the loop: a pop-up added here can be put off again, and PutsOff
  // then appends to m_forNextVisit.
  for (AutoPopConfig& pop : std::exchange(m_forNextVisit, {})) m_mainController->Add(std::move(pop));
  // If the queue stands still, OnRestart starts the wait for rest instead.
  if (m_mainController->IsProcessable()) AwaitRest().Start();
}

// From then on he looks around, and is about to tap something.
engine::Task<> AutoPopUIManager::AwaitRest() {
  constexpr double kPause = 2;  // seconds
  // A later call, or OnPause, raises the number. The older task notices after its next frame and
  // ends without reporting rest.
  const int own = ++m_restsAwaited;
  m_visit.SetAtRest(false);
  double busyAt = engine::Time::Scaled();
  while (engine::Time::Scaled() - busyAt < kPause) {
    co_await engine::NextFrame();
    if (own != m_restsAwaited) co_return;
    // Whatever is going on starts the pause anew: if the last pop-up goes at 13.5 seconds, rest
    // begins at 15.5.
    if (HasPopInScene(Main) || AutoPopGathering::IsOn() || !IsGroundFree()) busyAt = engine::Time::Scaled();
  }
  m_visit.SetAtRest(true);
}

// Both are told, since either may have opened the window: the roles can have changed since.
void AutoPopUIManager::NotifyComplete(int id) { Both(&AutoPopController::NotifyComplete, id); }

// ---------------------------------------------------------------- questions

bool AutoPopUIManager::HasPop(UIPopDefinitionEnum popId) const {
  return m_first.HasPopup(int(popId)) || m_second.HasPopup(int(popId)) ||
         std::ranges::count(m_forNextVisit, int(popId), &AutoPopConfig::Id) > 0;
}
// Conditions are asked here ahead of their turn and again when it comes, so they must bear being
// asked more than once.
bool AutoPopUIManager::TellsOfNewEvent() const {
  return std::ranges::any_of(m_mainController->Waiting(), [this](const AutoPopConfig& pop) {
    return HomeVisit::NewEventOf(pop) != 0 && !m_visit.PutsOff(pop) && (!pop.Condition || pop.Condition());
  });
}
bool AutoPopUIManager::HasPopInScene(UIPopSceneEnum scene) const {
  return m_first.HasPopupInScene(scene) || m_second.HasPopupInScene(scene);
}
bool AutoPopUIManager::IsSceneBlockRaycast(UIPopSceneEnum scene) const {
  return m_first.IsSceneBlockRaycast(scene) || m_second.IsSceneBlockRaycast(scene);
}

// A window that has only begun to come in can't be touched yet. One that was cancelled stays, and keeps nobody waiting.
bool AutoPopUIManager::IsGroundFree() {
  if (GUIManager::Instance().IsWindowOpen() || IsAnyWindowComing() || app::UILoading::IsStarting())
    return false;
  // The page in the middle of the screen decides. No page there counts as free ground, and so does
  // the page of a pop-up that is neither queued nor put off any more.
  const UIViewBase* page = PageAt(engine::Window::Size() / 2);
  if (!page || std::ranges::count(kGrounds, page->Ctrl()->ClassName()) > 0) return true;
  const int popId = page->Ctrl()->AutoPopId();
  return popId > 0 && !Instance().HasPop(UIPopDefinitionEnum(popId));
}

int AutoPopUIManager::PopCount() const { return m_first.PopCount() + m_second.PopCount(); }

int AutoPopUIManager::PopCountExcludeAnimUI() const {
  using enum UIPopDefinitionEnum;
  int count = PopCount();
  for (UIPopDefinitionEnum flight :
       {MAIN_GAMECOMPLETE_FLY, MAIN_MINIGAMEREWARDFLY, MAIN_STORYMINIGAME_REWARD_FLY,
        MAIN_INFINITELEVEL_CUPS_FLY, MAIN_ICON_COLLECT_EFFECT, BREAKTHROUGH_BANNER_COLLECT}) {
    count -= HasPop(flight);
  }
  return count;
}

// ---------------------------------------------------------------- screens

void AutoPopUIManager::OnClear() {
  m_waitsForWindows = false;
  // Those put off are dropped without a call of their CancelledCallback.
  m_forNextVisit.clear();
  m_visit.Begin();
  Both(&AutoPopController::ForgetScene, Main);
}

void AutoPopUIManager::OnPause() {
  ++m_restsAwaited;
  // Comes before the scene is suspended, so that a pop-up that arrives from now on can't trigger
  // it again.
  Both(&AutoPopController::ExitWaitTriggerScene, Main);
  Both(&AutoPopController::SuspendScene, Main);
  Both(&AutoPopController::SetProcessable, false);
}

void AutoPopUIManager::OnRestart() {
  Both(&AutoPopController::SetProcessable, true);
  Both(&AutoPopController::TriggerScene, Main);
  // If nothing was waiting at the trigger, the next arrival starts the scene.
  Both(&AutoPopController::EnterWaitTriggerScene, Main);
  AwaitRest().Start();
}

void AutoPopUIManager::OnFogExplorationOn() {
  Both(&AutoPopController::TriggerScene, FogExploration);
  Both(&AutoPopController::EnterWaitTriggerScene, FogExploration);
  Both(&AutoPopController::SetProcessable, true);
}

void AutoPopUIManager::OnFogExplorationClear() {
  Both(&AutoPopController::ExitWaitTriggerScene, FogExploration);
  Both(&AutoPopController::CancelScene, FogExploration);
}

void AutoPopUIManager::OnSceneCompleted(UIPopSceneEnum scene) {
  if (scene == Main) EventDispatcher::Notify(event::OnAutoPopSceneCompleted);
}

bool AutoPopUIManager::PutsOff(const AutoPopConfig& next) {
  if (!m_visit.PutsOff(next)) return false;
  m_forNextVisit.push_back(next);
  return true;
}

bool AutoPopUIManager::MayOpen(const AutoPopConfig& next) {
  if (next.IsClickPoped || (IsGroundFree() && !AutoPopGathering::IsOn())) return true;
  // One task serves both queues, so a second refusal while it waits starts no other.
  if (!std::exchange(m_waitsForWindows, true)) ContinueAfterWindows().Start();
  return false;
}

void AutoPopUIManager::OnOpened(const AutoPopConfig& opened) {
  m_visit.OnOpened(opened);
  AutoPopManager::Instance().OnOpened(UIPopDefinitionEnum(opened.Id));
  shop::PurchasePopManager::Instance().OnOpened(UIPopDefinitionEnum(opened.Id));
}

// What follows from the last window's answer comes before what waits.
engine::Task<> AutoPopUIManager::ContinueAfterWindows() {
  co_await engine::Until([] { return IsGroundFree(); });
  co_await engine::NextFrame();
  // Cleared before Continue, which can lead to MayOpen again: while pop-ups are still gathering it
  // refuses once more, and must be able to start a new wait.
  m_waitsForWindows = false;
  Both(&AutoPopController::Continue);
}

void AutoPopUIManager::OnClosed() { ContinueNextFrame().Start(); }

engine::Task<> AutoPopUIManager::ContinueNextFrame() {
  // The frame between lets code that reacts to the closed window add pop-ups, which then compete
  // for the next turn.
  co_await engine::NextFrame();
  Both(&AutoPopController::Continue);
}

void AutoPopUIManager::OnBlockRaycastChanged() {
  const bool isBlocked = m_mainController->IsProcessable() && IsSceneBlockRaycast(Main);
  // Only a change is told: blocked, blocked, free gives two notices. The new value is stored
  // first, so a listener that causes another call here is compared with it.
  if (std::exchange(m_isHomeBlocked, isBlocked) != isBlocked) {
    EventDispatcher::Notify(event::OnAutoPopBlockRaycast, isBlocked);
  }
}

}  // namespace ui
