#pragma once
// A phone that is too slow leaves steps out. What shows the player real time counts them all the same: with this, the
// lengths of the steps add up to what a watch says. One that sleeps has no steps at all, but Time::Real goes on.

namespace engine {

float LeftOutSeconds();           // between this step and the one before
void PassAsleep(double seconds);  // for trials

}  // namespace engine
