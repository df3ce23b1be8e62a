#pragma once
// How hard a level is said to be: by its frame, its icon and what it pays.

namespace config {

enum class LevelDifficulty { Default = 0, Hard = 1, SuperHard = 2 };

}  // namespace config
