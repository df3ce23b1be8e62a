#pragma once
// Lands as people write them (content/lands/1.txt). One person draws one in an afternoon; tools/explore plays it.
//
//   land                          // a unit each: ~ water, s sand, g grass, p path
//     ~   s@  gP  p12  g   g31    // then what is there: a thing's number, scenery's letter, or @ where she begins
//
//   clouds                        // the area of each unit, in the order in which they open; 0 is open from the start
//     0   0   0   1   1   1
//
//   lawns                         // the colour of the grass there; elsewhere it is a meadow's
//     2A8A5C  2 10 18
//
//   scenery
//     P  palm  0.3                // so far around its foot nobody walks
//     T  temple 1.5 peeks         // its top is seen above the clouds that still lie there
//     C  hearth 0.8 lies  seat 0.4 at -1.2 0.2  tent 0.9 at 0.4 1.5    // a scene: several, and where from the unit's foot
//
//   things
//     11  rock    energy 8        // a tap, and she clears it
//     12  trunk   energy 8  chop  after 11  opens 2     // the clouds over area 2 go
//     13  boulder energy 5 8 12  dig                    // in stages
//     14  chest   energy 10  holds coins 50             // or energy
//     15  lever   tap  with 16                          // opens 16 too
//     16  bridge  follows                               // only with another one
//     17  gate    tasks 101 102  "Light the way first"
//     31  coins 2                                       // small, middle or large
//     32  bottle 1                                      // of energy, likewise
//
//   music 5502                    // of the AudiosTable; without it home's goes on
//   chapter 1  gift 55001  film landing     // its box, a bundle of the reward table; with what it begins
//   region 1                      // tasks of a region come together, regions one after another
//   task 101 lantern "Light the way"  path 11 12 14
//
// Any thing may say "after 11 12" (these first), "opens 2", "with 16", "becomes stump" (what is left of it), and what
// she does: chop, dig, reach, or another of kDeeds. It may begin "hidden", until a film shows it; play a "film rain"
// once it is open (FilmSource.h); be seen above the clouds, "peeks", as such scenery is; teach her a gesture, "teaches wave", which she makes from then on while she rests;
// and bring a guide "What to do with it" when it is seen first: one that "stays" leads back to it. A task counts the
// things on its path that no earlier task counts; the last one is its goal.
#include <map>
#include <string>
#include <string_view>

#include "exploration/FogExplorationTaskTables.h"
#include "exploration/land/LandPlan.h"
#include "exploration/land/LandTables.h"

namespace exploration {

// What is said on lands, with its ids: content/texts/en/land_story.json, the other way round. What stands there can be
// translated, and keeps its translation wherever it moves within a land.
using TextIds = std::map<std::string, int>;
TextIds ReadTextIds(std::string_view json);

struct LandSource {
  static constexpr engine::Color Meadow = engine::Color::Hex(0x8FD156);
  int mapId = 0;
  LandPlan plan;
  std::map<int, engine::Color> lawns;  // by area
  engine::Vec2 start;
  int music = 0;
  std::vector<FogExplorationItemData> things;
  std::vector<TaskRow> tasks;
  std::vector<FogExplorationChapterConfigTableData> chapters;
  std::vector<FogExplorationPropGuideTableData> guides;
  TextIds texts;  // for its films
};

// The things that each film shows, by the film's name.
using FilmShows = std::map<std::string, std::vector<int>>;

// Throws engine::JsonError with the file and the line. Where she stands beside each thing follows from the proof that
// the land can be finished: opening only ever adds, so all that can be opened is, and nothing may be left over.
LandSource ParseLand(int mapId, std::string_view source, const std::string& file = "land",
                     FilmShows shows = {}, TextIds texts = {});

}  // namespace exploration
