#pragma once
// What the steps of a film do, by their kind. Those that take time are tasks that end with the film; what only the game
// can end is over after ten seconds at most, and then stands where it should.
#include "exploration/films/FilmRun.h"
#include "exploration/FogExplorationItemData.h"

namespace exploration {

class FogStoryActionFactory {
 public:
  static void Handle(const FilmRunPtr& run, const FogStoryEventMarker& marker);
  // Where people, camera and the rest stand after the film: for one that was cut short.
  static void LeaveAsInTheEnd(const FogFilm& film);
  static engine::Vec3 EndOf(const CameraMoveClip& clip);  // now
};

// What goes with a line that somebody says: sounds by their ids in AudiosTable, "12|13", and gestures,
// "1,ui_anim_...|101,ui_anim_...".
struct FogDialogPerformDispatcher {
  static void Dispatch(const std::string& performSounds, const std::string& performAnims);
};

// What else happens once a thing is open: a conversation, a film, or a look at another place.
struct FogItemUnlockPerformDispatcher {
  static void Dispatch(const FogItemUnlockPerform& perform);
};

}  // namespace exploration
