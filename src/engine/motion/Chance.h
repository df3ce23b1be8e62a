#pragma once

namespace engine {

// Anything from 0 to 1, for looks only: rules have generators of their own, so that a level plays the same
// whatever is to be seen.
float Chance();
inline float Chance(float min, float max) { return min + (max - min) * Chance(); }
void ResetChance();  // from the beginning of the row

}  // namespace engine
