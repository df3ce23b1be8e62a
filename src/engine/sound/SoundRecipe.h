#pragma once
// Sounds written as short recipes: what is struck, blown or plucked, on which notes, for how long. tools/pack
// renders them, so that the game only plays samples.
#include <array>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/JsonFields.h"
#include "engine/sound/Sound.h"

namespace engine {

enum class Timbre {
  Marimba,  // a soft mallet on wood
  Bell,     // glassy, rings on
  Soft,     // a flute-like tone
  Pad,      // a warm, slowly swelling chord tone
  Pluck,    // a small string
  Wood,     // a dry knock
  Drop,     // a round plop, its pitch bends up
  Air       // noise around the note's pitch
};
constexpr auto EnumNames(Timbre) {
  return std::array{"Marimba", "Bell", "Soft", "Pad", "Pluck", "Wood", "Drop", "Air"};
}

struct SoundLayer {
  Timbre timbre = Timbre::Marimba;
  std::string notes = "C5";  // "C5+E5" sound together; "C5 E5 - G5" one after another, with a rest
  float gap = 0.1f;          // seconds from one to the next
  int times = 1;             // how often all of them are played
  float at = 0;              // seconds before the first
  float length = 0.4f;       // seconds until a note has faded
  float attack = 0.002f;     // seconds until it is at its loudest
  float slide = 0;           // semitones by which each note glides up, or down
  float volume = 1;
  FIELDS(timbre, notes, gap, times, at, length, attack, slide, volume)
};

struct SoundRecipe {
  std::vector<SoundLayer> layers;
  float volume = 0.6f;  // of its loudest moment
  float room = 0.15f;   // how much of the room is heard
  float loop = 0;  // seconds of a round, for sounds that are played in a loop; what rings on leads into it
  FIELDS(layers, volume, room, loop)
};

// The same recipe always gives the same sound. Throws std::runtime_error for a note that is none.
Sound RenderSound(const SoundRecipe& recipe);

// content/sounds.json: sounds by name, and by pattern the names that share them.
struct SoundRule {
  std::vector<std::string> names;  // patterns
  std::string sound;
  FIELDS(names, sound)
};
struct SoundPresets {
  static constexpr std::string_view File = "presets/sounds";
  std::map<std::string, SoundRecipe> sounds;  // only in the file itself; packages hold them rendered
  std::vector<SoundRule> rules;
  FIELDS(sounds, rules)
};

}  // namespace engine
