#pragma once
// Films as people write them, like plays (content/lands/1.films.txt). `--story landing` plays one alone, within seconds.
//
//   film landing                                       // a chapter or a thing of the land names it
//     0.0  camera jumps 12 44                          // to a place; glides 12 44 for 3; without either it comes first
//     0.5  explorer walks 14 45  wait                  // the film goes on once she is there; without "wait" at once
//     1.0  parrot flies 31                             // to where one stands beside thing 31
//     1.5  parrot "Land! Land!"  explorer (look_far) "And clouds. So many clouds."
//     2.0  weather rain on                             // it stays; "off" ends it
//     2.5  show 31                                     // a thing that began hidden
//     4.0  end                                         // nothing more happens until then
//
// The first column are seconds. They stand still while somebody speaks, and while a step is waited for.
//
// A place is "start", a thing's number, two coordinates (units from the lower left corner), or somebody's name.
// Other steps:
//
//   explorer at 14 45 facing left      stands there at once
//   explorer wave                      a gesture: ui_anim_fogexploration_girl_wave
//   explorer aside "Hm..."             a bubble, while the film goes on
//   pause                              until all who are under way have come
//   hide 31                            until it is shown again
//   letter "Dear finder," "look up."   a line each
//   picture 2                          unfolds FogExplorationMapPointAnimation2
//   screen #0B1A2A 1 to 0 for 2        a colour over the land, and how much of it
//   spawn FogExplorationGate 14 45     a template, until the film ends
//   sound Thunder                      Audio_UI_Fogexploration_Thunder
//   vibrate StoneGateRise              FogExplorationStoneGateRise
//   path 101                           in the end: the way to a task's goal
#include "exploration/films/FogFilm.h"
#include "pack/LandSource.h"

namespace exploration {

struct FilmSource {
  FogFilms films;
  std::vector<FogExplorationDialogTableData> dialogs;
  std::vector<FogExplorationDialogContentTableData> lines;
  std::vector<FogExplorationBubbleContentTableData> bubbles;
  std::vector<FogExplorationLetterContentTableData> letters;
  std::vector<std::string> templates;  // that have to be there
};

// What ParseLand wants to know of a land's films.
FilmShows ShowsOfFilms(std::string_view source, const std::string& file = "films");

// Throws engine::JsonError with the file and the line. Gestures, weather and sounds are looked up in their tables.
FilmSource ParseFilms(const LandSource& land, std::string_view source, const std::string& file = "films");

int ParrotOf(const LandSource& land);  // his number; hers is the land's

}  // namespace exploration
