/*
 * Turns a strategy into text and back: Encode writes the wire form, then Base64, and Decode undoes
 * both in reverse.
 */
#include "level/difficulty/DifficultyStrategy.h"

#include "core/Encoding.h"
#include "storage/FieldWire.h"

namespace level {

LevelDifficultyConfig LevelDifficultyConfig::Decode(std::string_view text) {
  return storage::FromWire<LevelDifficultyConfig>(core::Base64Decode(text));
}

std::string LevelDifficultyConfig::Encode(const LevelDifficultyConfig& config) {
  return core::Base64Encode(storage::ToWire(config));
}

}  // namespace level
