#pragma once
// The films of a land, as the packer has written them from their play (tools/pack/FilmSource.h).
//
//   const FogFilm* film = FogFilms::Of(1).Find("landing");
#include "exploration/FogStoryParams.h"

namespace exploration {

// The kinds of steps. Their numbers stand in packed films.
enum class FogStoryMarkerType {
  CameraMove,  // TargetPos, or TargetRole: to somebody
  DelayPlaceholder,
  PlayAnimation,
  ShowDialog,     // DialogId
  PauseTimeline,  // until all who are under way have come
  ScreenEffect,
  SetVariable,
  SpawnCharacter,
  PlayCharacterAnimation,  // CharacterID, AnimationClipName
  MoveCharacterWait,       // CharacterID, and where to, like the camera
  CameraSetPosition,
  TeleportCharacter,  // and Rotation
  ShowTaskPath,       // TaskId
  ShowBubble,         // ConfigID
  ShowLetter,         // ConfigID
  SetItemShowHide,    // ItemID, Show: 1
  DeviceVibrate,      // VibrateScene
  PlayRoleTimeline,   // CharacterID, AssetName
  MoveCharacterNoWait,
  SetWeatherEffect,       // WeatherType, Show: 1
  ShowMapPointAnimation,  // AnimId
  SpawnAsset,             // AssetName, TargetPos
  PlayAudio,              // AudioID
};

struct FogStoryEventMarker : FogStoryParams {
  float Time = 0;
  FogStoryMarkerType EventType{};
  bool operator==(const FogStoryEventMarker&) const = default;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Time), visit(2, self.EventType), visit(3, self.Params);
  }
};

// Glides there while other steps go on.
struct CameraMoveClip {
  float Start = 0, Duration = 0;
  engine::Vec3 TargetPosition;
  int TargetRole = 0;  // 0: nobody; else where he is, also while he walks
  bool operator==(const CameraMoveClip&) const = default;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Start), visit(2, self.Duration), visit(3, self.TargetPosition), visit(4, self.TargetRole);
  }
};

// A colour over the whole land.
struct ScreenEffectClip {
  float Start = 0, Duration = 0;
  int Color = 0;  // 0x10202A
  float StartAlpha = 0, EndAlpha = 0;
  bool operator==(const ScreenEffectClip&) const = default;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Start), visit(2, self.Duration), visit(3, self.Color), visit(4, self.StartAlpha);
    visit(5, self.EndAlpha);
  }
};

struct FogFilm {
  std::string Name;
  std::vector<FogStoryEventMarker> Markers;  // by their time
  std::vector<CameraMoveClip> CameraMoves;
  std::vector<ScreenEffectClip> ScreenEffects;
  bool operator==(const FogFilm&) const = default;

  std::vector<int> ShownItems() const;                // that began hidden, or were hidden meanwhile
  std::vector<std::pair<int, bool>> Weather() const;  // each kind that it changes, as it is in the end

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Name), visit(2, self.Markers), visit(3, self.CameraMoves), visit(4, self.ScreenEffects);
  }
};

struct FogFilms {
  static const FogFilms& Of(int mapId);            // read once; empty when there are none
  static std::string NameOf(int mapId);            // of their file
  static void Replace(int mapId, FogFilms films);  // for tests

  std::vector<FogFilm> Films;
  const FogFilm* Find(std::string_view name) const;  // null when there is none

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.Films);
  }
};

}  // namespace exploration
