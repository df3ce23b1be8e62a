#pragma once
// Music takes a sixth of its room as Ogg Vorbis, and can be read while it plays.
#include <string>

#include "engine/sound/Sound.h"

namespace pack {

bool IsMusic(const engine::Sound& sound);  // by its length
std::string EncodeMusic(const engine::Sound& sound);

}  // namespace pack
