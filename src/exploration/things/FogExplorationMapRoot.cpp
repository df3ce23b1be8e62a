/*
 * Sets up the land for a visit, keeps its camera size and role places for the next one, and
 * decides what a returning player is led to. Init comes first and sets the first-visit flag;
 * BeginFirstVisit reads it and OnLoadingPresentationFinished clears it, so these two must run in
 * that order. While it listens, camera and role events go into the kept record, which PlaceAsLeft
 * reads at the next Init. Clear ends the listening and notes the time, which tells the next visit
 * how long the player was away.
 */
#include "exploration/things/FogExplorationMapRoot.h"

#include "app/device/AudiosManager.h"
#include "assets/ResourcePool.h"
#include "config/GameTable.h"
#include "core/GameServices.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "exploration/films/FilmWindows.h"
#include "exploration/films/FogExplorationMapWeatherEffectManager.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/BubbleManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/LandTables.h"
#include "exploration/windows/UICtrlFogExploration.h"
#include "ui/core/GUIManager.h"

namespace exploration {

using core::EventDispatcher;
using engine::On;
using engine::Vec3;

namespace {

// Seconds, in which any touch says that the player knows where to go; and after the welcome.
constexpr float kUntilWay = 1, kUntilWayAgain = 3;
constexpr float kWelcomeTime = 3;
constexpr double kLongAway = 1800;
constexpr int kWelcomeBubble = 48;
constexpr char kWelcomeClip[] = "ui_anim_fogexploration_girl_recite_poem";

// Starts half an hour below zero, so the first return in a run of the program counts as long away
// even at time 0: 0 - (-1800) >= 1800. It is static because the component that sets it in Clear
// doesn't last until the next visit.
double s_leftAt = -kLongAway;  // Time::Real

FogExplorationRecordMapData& Kept() { return FogExplorationActivityData::Instance().RecordMapLastData; }

}  // namespace

engine::Task<bool> FogExplorationMapRoot::Init(int mapId) {
  if (Event().Land().IsEmpty() || !scene) co_return false;
  // The component may go while Init waits. The token is taken before the first wait and asked
  // after each one, before any member is touched again.
  const engine::CancelToken alive = Alive();
  // What is pinned to the land lies below the windows: the same camera shows both.
  if (LandPin::Layer()) {
    LandPin::Layer()->GetInParent<engine::Canvas>()->camera = core::GameServices::Current().Camera2D();
  }
  co_await scene->Show(mapId, Event());
  if (alive.IsCancelled()) co_return false;
  Event().RevealWhatFilmsShow();
  auto* map = scene->things->Add<FogExplorationMap>();
  co_await map->InitItems();
  if (alive.IsCancelled()) co_return false;

  // Read before BeginStory sets IsAlreadyInMap. From here on the member, not the record, tells
  // whether this visit is the first.
  m_isFirstEntry = !FogExplorationActivityData::Instance().IsAlreadyInMap;
  PlaceAsLeft();
  if (auto* weather = FogExplorationMapWeatherEffectManager::Instance()) weather->ShowAsKept();
  // Comes after PlaceAsLeft, so that size or place events raised by the placing itself aren't
  // written into the record while it is being read.
  Listen(true);
  for (const std::string& gesture : FogExplorationActivityData::Instance().CurMapAddedIdelAnims)
    EventDispatcher::Notify(event::OnAddFogExplorationRoleIdleAniName, gesture);
  // A map without a row, or with an audio id of 0, leaves the music as it was.
  const auto* row = config::GameTable::FogExplorationMapInitTableAsset.Lookup(mapId);
  if (row && row->MapLoopBGAudioID > 0) app::AudiosManager::Instance().PlayMusic(row->MapLoopBGAudioID);
  UICtrlFogExploration::OpenUI();
  co_return true;
}

// Reads back what OnCameraOrthoSizeChanged and OnFogExplorationRolePosChanged have kept. A first
// visit leaves camera and roles as the scene has put them.
void FogExplorationMapRoot::PlaceAsLeft() {
  if (m_isFirstEntry) return;
  // A size of 0 means that none was kept, and the camera stays as it is.
  if (Kept().LastCameraOrthoSize > 0) {
    EventDispatcher::Notify(event::SetCameraOrthoSizeDirectToTargetSize, Kept().LastCameraOrthoSize);
  }
  for (const auto& each : Kept().LastRolePos) {
    const Vec3 place(each.x, each.y);
    // A kept role that isn't on this land is passed over, yet its place still draws the camera if
    // its entry is the first. The role is turned to a point one unit below its own place.
    if (IRoleBase* role = scene->roles->GetRole(each.RoleId))
      role->TeleportToAndFace(place, place + Vec3(0, -1));
    // Compares addresses, so the loop variable must stay a reference: a copy would never be the
    // first entry, and the camera wouldn't move.
    if (&each == &Kept().LastRolePos[0]) EventDispatcher::Notify(event::SetCameraDirectionToTargetPos, place);
  }
}

void FogExplorationMapRoot::Clear() {
  s_leftAt = engine::Time::Real();
  Listen(false);
}

void FogExplorationMapRoot::Listen(bool on) {
  // The exchange stores the new state and gives the old one. A second call with the same value
  // does nothing, so no handler is added twice, and Clear after an Init that stopped early removes
  // nothing.
  if (std::exchange(m_isListening, on) == on) return;
  // One list serves both directions, so whatever is added is also what gets removed.
  const auto listen = [on](auto event, auto handler) {
    on ? EventDispatcher::AddListener(event, handler) : EventDispatcher::RemoveListener(event, handler);
  };
  using Self = FogExplorationMapRoot;
  listen(event::OnCameraOrthoSizeChanged, On<&Self::OnCameraOrthoSizeChanged>(this));
  listen(event::OnFogExplorationRolePosChanged, On<&Self::OnFogExplorationRolePosChanged>(this));
  listen(event::OnFogExplorationChapterBegins, On<&Self::OnChapterBegins>(this));
  listen(event::OnClickFogCloud, On<&Self::OnClickFogCloud>(this));
}

void FogExplorationMapRoot::OnCameraOrthoSizeChanged(float size) { Kept().LastCameraOrthoSize = size; }

// Keeps one entry for each role id and overwrites it with each move. Order matters: PlaceAsLeft
// points the camera at entry 0.
void FogExplorationMapRoot::OnFogExplorationRolePosChanged(int roleId, Vec3 position) {
  FogExplorationRecordVector2* kept = nullptr;
  for (auto& each : Kept().LastRolePos) {
    if (each.RoleId == roleId) kept = &each;
  }
  if (!kept) (kept = &Kept().LastRolePos.Add())->RoleId = roleId;
  kept->x = position.x;
  kept->y = position.y;
}

void FogExplorationMapRoot::OnClickFogCloud(Vec3 point) {
  constexpr char kEffect[] = "FogExplorationClickCloudEffect";
  constexpr float kShown = 1.5f;
  app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Fogexploration_CloudTap", 1);
  engine::Node* effect = assets::ResourcePool::Instance().Pop(kEffect, scene->things.Get());
  if (!effect) return;
  effect->SetPosition(point);
  effect->SetActive(true);
  // Handed back with a delay, so the effect shows for 1.5 seconds and nothing here has to wait for
  // it.
  assets::ResourcePool::Instance().Push(kEffect, effect, kShown);
}

// A chapter whose end wasn't seen comes first; else the way to what can be done next.
void FogExplorationMapRoot::OnLoadingPresentationFinished() {
  Event().OnLandEntered();
  // On a first visit the story leads the player, so neither the welcome nor the way is started.
  // The flag falls here, and a BeginFirstVisit after this would do nothing.
  if (std::exchange(m_isFirstEntry, false)) return;
  if (Event().ChapterToShow() > 0 || FogStorySessionManager::IsOneBusy()) return;
  // Left at 100 and back at 2000 gives 1900 >= 1800: she speaks, and the way waits 3 seconds
  // instead of 1.
  const bool wasLongAway = engine::Time::Real() - s_leftAt >= kLongAway;
  if (wasLongAway) WelcomeBack(Alive()).Start();
  // The first task with something remaining gets its way shown. The return ends the loop, so one
  // call starts one wait at most.
  for (const TaskRow* task : Event().CurMapRegionTaskDatas()) {
    if (Event().RemainingOf(*task) > 0)
      return ShowWayLater(task->TaskId, wasLongAway ? kUntilWayAgain : kUntilWay, Alive()).Start();
  }
}

void FogExplorationMapRoot::BeginFirstVisit() {
  if (m_isFirstEntry) BeginStory(Alive()).Start();
}

// The picture book names the first film. Without it, the chapter does.
engine::Task<> FogExplorationMapRoot::BeginStory(engine::CancelToken alive) {
  auto& data = FogExplorationActivityData::Instance();
  // Both marks are set before the book opens, so leaving in the middle of it doesn't make the next
  // entry a first one again.
  data.IsAlreadyInMap = true;
  data.PopupData->HasShownCurCycleOpeningStory = true;
  // Shared, because the window's callback may come after this coroutine has ended.
  const auto isOver = std::make_shared<bool>(false);
  UICtrlFogExplorationOpeningStory::Show(data.CurMapId, [isOver] { *isOver = true; });
  auto isRead = [isOver] { return *isOver; };
  co_await engine::Until(isRead, alive);
  const auto* films = FogStorySessionManager::Instance();
  // The book may have started a film itself. Chapter 1 is begun here only if none is running and
  // none has played.
  if (films && !films->IsBusy() && !films->HasPlayed()) OnChapterBegins(1);
}

void FogExplorationMapRoot::OnChapterBegins(int chapter) {
  const auto* row = ChapterOf(FogExplorationActivityData::Instance().CurMapId, chapter);
  auto* films = FogStorySessionManager::Instance();
  if (films && row && !row->StartTimeLineName.empty()) films->TryPlayTimeline(row->StartTimeLineName);
}

// What is asked for near her waits until she has spoken.
engine::Task<> FogExplorationMapRoot::WelcomeBack(engine::CancelToken alive) {
  const IRoleBase* role = scene->roles->CurrentRole();
  const auto* row = config::GameTable::FogExplorationBubbleContentTable.Lookup(kWelcomeBubble);
  // Returns before the prices are put away, so a missing role or row can't leave them hidden.
  if (!role || !row) co_return;
  FogExplorationMap::Instance()->PutPricesAway(true);
  EventDispatcher::Notify(event::SetRolePlayAnim, role->RoleId(), kWelcomeClip);
  BubbleManager::Instance().ShowBubble(row->RoleID, config::GameTable::GetStr(row->ContentID), kWelcomeTime);
  co_await engine::Seconds(kWelcomeTime, alive);
  // If a film has begun while she spoke, the prices stay away rather than appear in the middle of
  // it.
  if (!FogStorySessionManager::IsOneBusy()) FogExplorationMap::Instance()->PutPricesAway(false);
}

// Who does something by himself isn't led away from it.
engine::Task<> FogExplorationMapRoot::ShowWayLater(int taskId, float wait, engine::CancelToken alive) {
  // Looks again in each frame. One press, an open window or a film ends the wait for good; it
  // isn't started over when the player rests.
  for (float waited = 0; waited < wait; waited += engine::Time::Delta()) {
    using engine::GameInput;
    const bool isBusy = GameInput::AnyPointerPressed() || GameInput::IsHeld() || ui::GUIManager::Instance().IsWindowOpen();
    if (isBusy || FogStorySessionManager::IsOneBusy()) co_return;
    co_await engine::NextFrame(alive);
  }
  EventDispatcher::Notify(event::TriggerTimeLineTaskPathShow, taskId);
}

}  // namespace exploration
