#pragma once
// All that moves by itself, at its place in the loop:
//   Loop::Parts().motion = &AdvanceMotion;
//   Loop::Parts().reset = &ResetMotion;

namespace engine {

void AdvanceMotion(float seconds);  // tweens, clips, state animators, skeletons, particles, in this order
void ResetMotion();                 // forgets all tweens and ends all sounds, without a word to anybody

// Lets templates name the components of motion, particles and sound, and content give them names by pattern.
void RegisterMotion();

}  // namespace engine
