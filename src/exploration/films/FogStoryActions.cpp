#include "exploration/films/FogStoryActions.h"

#include <charconv>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "config/ConvertorTool.h"
#include "config/GameTable.h"
#include "engine/loop/Task.h"
#include "exploration/films/FilmWindows.h"
#include "exploration/films/FogExplorationMapWeatherEffectManager.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/land/BubbleManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandTables.h"
#include "exploration/land/RoleManager.h"
#include "exploration/things/FogExplorationMap.h"

namespace exploration {

using core::EventDispatcher;
using engine::CancelToken;
using engine::Task;
using engine::Until;
using engine::Vec3;
using enum FogStoryMarkerType;

namespace {

constexpr float kLongestStep = 10;  // seconds
constexpr float kBubbleTime = 3;

IRoleBase* Role(int id) {
  const RoleManager* roles = RoleManager::Instance();
  return roles ? roles->GetRole(id) : nullptr;
}

Vec3 PlaceOf(const FogStoryEventMarker& marker) {
  const Vec3 place = marker.GetVector("TargetPos");
  const IRoleBase* somebody = Role(marker.GetInt("TargetRole"));
  return somebody ? somebody->GetFeetPosition() + place : place;
}

// The yaw of 450 looks to the right, as everywhere on the land.
Vec3 FacedFrom(Vec3 place, const FogStoryEventMarker& marker) {
  constexpr float kDegrees = 57.29578f;
  const float turned = (450 - marker.GetVector("Rotation", {0, 450, 0}).y) / kDegrees;
  return place + Vec3(std::cos(turned), std::sin(turned));
}

// --- steps that take time ---

Task<> MoveCamera(FilmRunPtr run, Vec3 place, CancelToken) {
  const FilmHold hold(run);
  const auto hasCome = std::make_shared<bool>(false);
  EventDispatcher::Notify(event::SetCameraMoveToTargetPos, place, [hasCome] { *hasCome = true; });
  auto isThere = [hasCome] { return *hasCome; };
  if (!co_await Until(isThere, kLongestStep)) {
    EventDispatcher::Notify(event::SetCameraDirectionToTargetPos, place);
  }
}

Task<> MoveRole(FilmRunPtr run, int id, Vec3 place, bool isWaitedFor, CancelToken) {
  const std::unique_ptr<FilmStep> step =
      isWaitedFor ? std::make_unique<FilmHold>(run) : std::make_unique<FilmStep>(run);
  const int walk = ++run->walks[id];
  const auto hasCome = std::make_shared<bool>(false);
  EventDispatcher::Notify(event::SetRoleMoveToWithAction, id, place, [hasCome] { *hasCome = true; });
  auto isThere = [hasCome] { return *hasCome; };
  co_await Until(isThere, kLongestStep);
  constexpr float kThere = 0.6f;  // units: she may have been sent where no way leads
  const IRoleBase* role = Role(id);
  if (!role || run->walks[id] != walk || engine::Distance(role->GetFeetPosition(), place) < kThere) co_return;
  EventDispatcher::Notify(event::StraightMovePlayerToTargetPos, id, place, place + Vec3(1, 0));
}

Task<> WaitForAll(FilmRunPtr run, CancelToken) {
  const FilmHold hold(run);
  auto haveCome = [run] { return run->underWay == run->holds; };
  co_await Until(haveCome, kLongestStep);
}

// Until the player has seen it; whoever skips has.
template <class Open>
Task<> ShowWindow(FilmRunPtr run, Open open, CancelToken) {
  if (run->isSkipped) co_return;
  const FilmHold hold(run);
  const auto isClosed = std::make_shared<bool>(false);
  open([isClosed] { *isClosed = true; });
  auto isOver = [isClosed] { return *isClosed; };
  co_await Until(isOver);
}

// --- steps that are done at once ---

void Say(const FilmRunPtr& run, int dialogId) {
  if (run->isSkipped) return FogDialog::PerformAll(dialogId);
  const auto open = [dialogId](std::function<void()> end) { FogDialog::Open(dialogId, std::move(end)); };
  ShowWindow(run, open, run->plays.Token()).Start();
}

void PutBubble(int id) {
  const auto* row = config::GameTable::FogExplorationBubbleContentTable.Lookup(id);
  if (!row || row->ContentID < 0 || row->RoleID < 0) return;
  BubbleManager::Instance().ShowBubble(row->RoleID, config::GameTable::GetStr(row->ContentID), kBubbleTime);
}

void ShowItem(FilmRun& run, int itemId, bool isShown) {
  if (isShown) {
    run.hidden.erase(itemId);
  } else {
    run.hidden.insert(itemId);
  }
  const FogExplorationMap* map = FogExplorationMap::Instance();
  if (FogExplorationItem* item = map ? map->GetMapItem(itemId) : nullptr) item->ShowHide(isShown);
}

void Spawn(FilmRun& run, const std::string& name, Vec3 place) {
  FogExplorationMap* map = FogExplorationMap::Instance();
  engine::Node* node = map ? assets::AssetManager::InstAsset(name, &map->GetNode()) : nullptr;
  if (!node) return;
  node->SetLocalPosition(place);
  run.spawned.push_back(node);
}

void PlaySound(int id) {
  const auto* row = config::GameTable::FogExplorationAudioTable.Lookup(id);
  if (row) app::AudiosManager::Instance().PlayAudioByName(row->AudioName, row->Volume < 0 ? 1 : row->Volume);
}

void Vibrate(const FilmRun& run, int scene) {
  if (!run.isSkipped) app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene(scene));
}

void SetWeather(int kind, bool isOn) {
  if (auto* weather = FogExplorationMapWeatherEffectManager::Instance()) weather->Show(kind, isOn);
}

}  // namespace

void FogStoryActionFactory::Handle(const FilmRunPtr& run, const FogStoryEventMarker& marker) {
  const CancelToken film = run->plays.Token();
  const int who = marker.GetInt("CharacterID");
  const bool isShown = marker.GetInt("Show") == 1;
  switch (marker.EventType) {
    case CameraMove:
      return MoveCamera(run, PlaceOf(marker), film).Start();
    case CameraSetPosition:
      return EventDispatcher::Notify(event::SetCameraDirectionToTargetPos, PlaceOf(marker));
    case MoveCharacterWait:
    case MoveCharacterNoWait:
      return MoveRole(run, who, PlaceOf(marker), marker.EventType == MoveCharacterWait, film).Start();
    case TeleportCharacter:
      ++run->walks[who];
      return EventDispatcher::Notify(event::StraightMovePlayerToTargetPos, who, PlaceOf(marker),
                                     FacedFrom(PlaceOf(marker), marker));
    case PauseTimeline:
      return WaitForAll(run, film).Start();
    case PlayCharacterAnimation:
      return EventDispatcher::Notify(event::SetRolePlayAnim, who, marker.GetString("AnimationClipName"));
    case PlayRoleTimeline:  // a clip of the whole figure
      return EventDispatcher::Notify(event::SetRolePlayAnim, who, marker.GetString("AssetName"));
    case ShowDialog:
      return Say(run, marker.GetInt("DialogId"));
    case ShowBubble:
      return PutBubble(marker.GetInt("ConfigID"));
    case ShowLetter: {
      const auto open = [id = marker.GetInt("ConfigID")](std::function<void()> end) {
        UICtrlFogExplorationStoryLetter::Show(id, std::move(end));
      };
      return ShowWindow(run, open, film).Start();
    }
    case ShowMapPointAnimation: {
      const auto open = [id = marker.GetInt("AnimId")](std::function<void()> end) {
        UICtrlFogExplorationMapPointAnimation::Show(id, std::move(end));
      };
      return ShowWindow(run, open, film).Start();
    }
    case SetItemShowHide:
      return ShowItem(*run, marker.GetInt("ItemID"), isShown);
    case SetWeatherEffect:
      return SetWeather(marker.GetInt("WeatherType"), isShown);
    case ShowTaskPath:
      run->taskToShow = marker.GetInt("TaskId");
      return;
    case SpawnAsset:
      return Spawn(*run, marker.GetString("AssetName"), PlaceOf(marker));
    case DeviceVibrate:
      return Vibrate(*run, marker.GetInt("VibrateScene"));
    case PlayAudio:
      return PlaySound(marker.GetInt("AudioID"));
    case DelayPlaceholder:
    case PlayAnimation:
    case ScreenEffect:
    case SetVariable:
    case SpawnCharacter:
      return;
  }
}

void FogStoryActionFactory::LeaveAsInTheEnd(const FogFilm& film) {
  std::map<int, const FogStoryEventMarker*> last;  // of the camera, 0, and of each who is there
  for (const FogStoryEventMarker& marker : film.Markers) {
    switch (marker.EventType) {
      case CameraMove:
      case CameraSetPosition:
        last[0] = &marker;
        break;
      case MoveCharacterWait:
      case MoveCharacterNoWait:
      case TeleportCharacter:
        last[marker.GetInt("CharacterID")] = &marker;
        break;
      default:
        break;
    }
  }
  for (auto [who, marker] : last) {
    if (who == 0) continue;
    const Vec3 place = PlaceOf(*marker);
    EventDispatcher::Notify(event::StraightMovePlayerToTargetPos, who, place, FacedFrom(place, *marker));
  }
  const bool hasGlided =
      !film.CameraMoves.empty() && (!last.contains(0) || film.CameraMoves.back().Start >= last[0]->Time);
  if (hasGlided) {
    EventDispatcher::Notify(event::SetCameraDirectionToTargetPos, EndOf(film.CameraMoves.back()));
  } else if (last.contains(0)) {
    EventDispatcher::Notify(event::SetCameraDirectionToTargetPos, PlaceOf(*last[0]));
  }
}

Vec3 FogStoryActionFactory::EndOf(const CameraMoveClip& clip) {
  const IRoleBase* somebody = Role(clip.TargetRole);
  return somebody ? somebody->GetFeetPosition() : clip.TargetPosition;
}

// What can't be read is passed over.
void FogDialogPerformDispatcher::Dispatch(const std::string& performSounds, const std::string& performAnims) {
  const auto toId = [](const std::string& text, int& id) {
    return std::from_chars(text.data(), text.data() + text.size(), id).ec == std::errc();
  };
  int id = 0;
  for (const std::string& sound : config::ConvertorTool::StringToList_String(performSounds, '|')) {
    if (toId(sound, id)) app::AudiosManager::Instance().PlayOneShot(id);
  }
  for (const std::string& gesture : config::ConvertorTool::StringToList_String(performAnims, '|')) {
    const size_t comma = gesture.find(',');
    if (comma == std::string::npos || !toId(gesture, id)) continue;
    EventDispatcher::Notify(event::SetRolePlayAnim, id, gesture.substr(comma + 1));
  }
}

void FogItemUnlockPerformDispatcher::Dispatch(const FogItemUnlockPerform& perform) {
  switch (perform.PerformType) {
    case FogItemUnlockPerformType::None:
      return;
    case FogItemUnlockPerformType::Dialog:
      return FogDialog::Open(perform.GetInt("DialogId"), [] {});
    case FogItemUnlockPerformType::PlayTimeline:
      if (auto* films = FogStorySessionManager::Instance())
        films->TryPlayTimeline(perform.GetString("TimelineName"));
      return;
    case FogItemUnlockPerformType::CameraMove:
      return EventDispatcher::Notify(event::SetCameraMoveToTargetPos, perform.GetVector("EndPos"), {});
  }
}

}  // namespace exploration
