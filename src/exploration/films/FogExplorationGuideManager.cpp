/*
 * Runs one guide at a time through three states: None, Active with its bubble on the screen, and
 * Hidden while it waits to appear. CheckGuideOnBubbleShow takes a thing and either shows the
 * bubble at once or leaves LeadThere to wait for a quiet moment and move the camera. Touches and
 * the go button interrupt the guide, and opening its thing completes it. The waiting coroutines
 * hold a token of m_hidden, so cancelling that source is what calls them off.
 */
#include "exploration/films/FogExplorationGuideManager.h"

#include "config/GameTable.h"
#include "engine/content/Template.h"
#include "engine/ui/EventSystem.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/FogExplorationEvents.h"
#include "exploration/land/BubblePanel.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/windows/UICtrlFogExploration.h"
#include "ui/core/GUIManager.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using enum FogExplorationGuideManager::PropGuideState;

namespace {

constexpr float kLongestWay = 6;  // seconds, of the camera

engine::Ref<FogExplorationGuideManager> s_guide;

bool IsPlayerBusy() {
  const auto* camera = MapCameraController::Instance();
  return ui::GUIManager::Instance().IsWindowOpen() || FogStorySessionManager::IsOneBusy() ||
         (camera && camera->IsUserInteracting());
}

// Whoever moves the camera now wants to show something.
bool IsCameraFree() {
  const auto* camera = MapCameraController::Instance();
  return !camera ||
         (camera->CheckIsClickable() && camera->State() != MapCameraController::CameraState::Follow);
}

// Its tasks stand over it, where other things have a price.
bool IsGate(const FogExplorationItem& item) {
  return item.Item().ItemUnlockType == FogExplorationItemUnlockType::CollectItemToUnlock;
}

// The bars would take the tap, or hide the sentence over the price.
bool IsUnderBars(const FogExplorationItem& item) {
  const float sentence = IsGate(item) ? 340 : 240;  // above the price's foot
  const auto* camera = MapCameraController::Instance();
  const auto* bars = UICtrlFogExploration::UICtrl();
  if (!camera || !bars) return false;
  // Two points have to be free: the middle of the thing, which is to be tapped, and, if it has a
  // price, the place of the sentence above that price.
  if (!bars->LeavesFree(camera->WorldToScreenPoint(item.Middle()).XY())) return true;
  if (!item.HasPopWindow()) return false;
  const engine::Vec3 price = item.GetNode().Position() + item.PriceOffset();
  const engine::Vec2 above{0, engine::EventSystem::PixelsHere(sentence)};
  return !bars->LeavesFree(camera->WorldToScreenPoint(price).XY() + above);
}

}  // namespace

FogExplorationGuideManager* FogExplorationGuideManager::Instance() { return s_guide.Get(); }

void FogExplorationGuideManager::OnEnabled() {
  s_guide = this;
  Listen(true);
}
void FogExplorationGuideManager::OnDisabled() {
  Listen(false);
  CompleteGuide();
  // Another instance may have been enabled meanwhile; its entry must stay.
  if (s_guide.Get() == this) s_guide = nullptr;
}

// One list serves both adding and removing, so the two can't drift apart.
void FogExplorationGuideManager::Listen(bool on) {
  const auto listen = [on](auto event, auto handler) {
    on ? EventDispatcher::AddListener(event, handler) : EventDispatcher::RemoveListener(event, handler);
  };
  using Self = FogExplorationGuideManager;
  listen(event::OnUnlockFogExplorationMapItem, On<&Self::OnUnlocked>(this));
  listen(event::OnFogExplorationMapUserInput, On<&Self::OnMapUserInput>(this));
  listen(event::TriggerTimeLineTaskPathShow, On<&Self::OnGoButtonTriggered>(this));
}

void FogExplorationGuideManager::CheckGuideOnBubbleShow(int guideId, FogExplorationItem& item) {
  // After the go button the guide waits for this very moment, so it appears without the checks
  // below.
  if (m_state == Hidden && guideId == m_guideId && m_isHiddenByGoButton) return ShowGuideUI();
  const auto* row = config::GameTable::FogExplorationPropGuideTable.Lookup(guideId);
  const FogExplorationActivityData& data = FogExplorationActivityData::Instance();
  // Comes before the checks that return, since it matters just when another guide is there. There
  // is room for one: a later important thing replaces the earlier.
  if (m_state != None && row && row->NeedForceCameraReset && guideId != m_guideId) m_next = &item;
  if (m_state != None || !row || IsPlayerBusy() || !data.IsAlreadyInMap) return;
  // An ordinary guide that was read stays away until ReadAgain removes it from the list; an
  // important one ignores the list.
  if (!row->NeedForceCameraReset && data.ReadGuides.Contains(guideId)) return;
  Take(item);
  if (IsCameraFree() && !IsUnderBars(item)) return ShowGuideUI();
  m_state = Hidden;
  // Marks a coroutine as under way, so that a touch meanwhile doesn't start ComeBack beside it.
  m_isComingBack = true;
  LeadThere(false, m_hidden.Token()).Start();
}

void FogExplorationGuideManager::Take(FogExplorationItem& item) {
  m_item = &item;
  m_itemId = item.Item().ItemId;
  m_guideId = item.Item().TriggerGuideId;
  const auto* row = config::GameTable::FogExplorationPropGuideTable.Lookup(m_guideId);
  m_comesBack = row && row->NeedForceCameraReset;
}

// Unseen at first.
void FogExplorationGuideManager::TakeNext() {
  // The place is emptied first, so a thing that is gone or already open is dropped for good. On
  // success the state is merely Hidden: the caller has to start the coroutine that shows the
  // guide, or mark it as waiting for the price.
  const engine::Ref next = std::exchange(m_next, nullptr);
  if (!next || FogExplorationActivityManager::Instance().IsItemUnlock(next->Item().ItemId)) return;
  Take(*next);
  m_state = Hidden;
}

void FogExplorationGuideManager::ReadAgain(int guideId) {
  auto& read = FogExplorationActivityData::Instance().ReadGuides;
  if (read.Contains(guideId)) read.Remove(guideId);
}

void FogExplorationGuideManager::ShowGuideUI() {
  m_state = Active;
  auto& read = FogExplorationActivityData::Instance().ReadGuides;
  if (!read.Contains(m_guideId)) read.Add(m_guideId);
  // With both flags cleared, the next touch can start a new return.
  m_isHiddenByGoButton = m_isComingBack = false;
  CloseGuideUI();
  const auto* row = config::GameTable::FogExplorationPropGuideTable.Lookup(m_guideId);
  engine::Node* layer = LandPin::Layer();
  const bool hasPrice = m_item && m_item->HasPopWindow();
  // A gate comes first, even if it has a price window; then things with a price, then the rest.
  const char* look = m_item && IsGate(*m_item) ? "FogExplorationTasksGuide"
                     : hasPrice                ? "FogExplorationPriceGuide"
                                               : "FogExplorationPropGuide";
  m_shown = row && layer && m_item ? engine::Instantiate(look, layer) : nullptr;
  if (!m_shown) return;
  m_shown->Get<LandPin>()->SetTarget(m_item->GetNode(), hasPrice ? m_item->PriceOffset() : engine::Vec2());
  m_shown->Get<BubblePanel>()->Show(config::GameTable::GetStr(row->ContentID), 0);
}
void FogExplorationGuideManager::CloseGuideUI() {
  if (m_shown) m_shown->Destroy();
}

// Leaves m_next alone, because OnUnlocked and HandleInterrupt call TakeNext right after this.
void FogExplorationGuideManager::CompleteGuide() {
  m_hidden.Cancel();
  CloseGuideUI();
  m_state = None;
  m_isHiddenByGoButton = m_isComingBack = false;
}
void FogExplorationGuideManager::OnUnlocked(int itemId) {
  if (m_state == None || itemId != m_itemId) return;
  // Cancels before the new token is taken below; the other way round, the next guide's wait would
  // be called off with the old one.
  CompleteGuide();
  TakeNext();
  if (m_state != Hidden) return;
  m_isComingBack = true;
  LeadThere(false, m_hidden.Token()).Start();
}

// ---------------------------------------------------------------- the player does something else

void FogExplorationGuideManager::HandleInterrupt() {
  if (m_state == None) return;
  // An ordinary guide ends here and makes room for the next; an important one keeps its thing and
  // just loses its bubble.
  if (!m_comesBack) {
    CompleteGuide();
    return TakeNext();
  }
  CloseGuideUI();
  m_state = Hidden;
}

void FogExplorationGuideManager::OnMapUserInput() {
  HandleInterrupt();
  // The exchange lets the first touch through and stops the others: with touches at 0, 1 and 2 s,
  // one ComeBack runs and its delay ends at 3 s, not 5. The go button is asked first, so that its
  // wait leaves the flag unset.
  if (m_state != Hidden || m_isHiddenByGoButton || std::exchange(m_isComingBack, true)) return;
  ComeBack(m_hidden.Token()).Start();
}

void FogExplorationGuideManager::OnGoButtonTriggered(int) {
  HandleInterrupt();
  if (m_state != Hidden) return;
  m_isHiddenByGoButton = true;
  m_isComingBack = false;
  // Calls off a return already under way, which would pull the camera away from where the button
  // leads.
  m_hidden.Cancel();
}

engine::Task<> FogExplorationGuideManager::ComeBack(engine::CancelToken hidden) {
  co_await engine::Seconds(RESUME_DELAY_SEC);
  // Passes true: after a touch the camera goes back even if the thing is in plain view.
  co_await LeadThere(true, hidden);
}

// The camera goes to its thing, if it has to or the thing lies under the bars.
engine::Task<> FogExplorationGuideManager::LeadThere(bool always, engine::CancelToken) {
  auto isQuiet = [] { return !IsPlayerBusy() && IsCameraFree(); };
  co_await engine::Until(isQuiet);
  if (m_item && (always || IsUnderBars(*m_item))) {
    // Shared with the callback, which may come after this coroutine has given up waiting or was
    // cancelled.
    const auto hasCome = std::make_shared<bool>(false);
    EventDispatcher::Notify(event::SetCameraMoveToTargetPos, m_item->Item().Position,
                            [hasCome] { *hasCome = true; });
    auto isThere = [hasCome] { return *hasCome; };
    // Goes on after six seconds even if the camera never reports its arrival.
    co_await engine::Until(isThere, kLongestWay);
  }
  // The guide may have been shown or completed during the waits.
  if (m_state != Hidden) co_return;
  // The price comes first, since ShowGuideUI picks the look and the anchor by whether there is
  // one.
  if (m_item) m_item->ShowPopWindow();
  ShowGuideUI();
}

}  // namespace exploration
