#pragma once
// How far the player is, told once each: to the campaigns that bring players, and to those who make the next levels
// whenever all that there are have been won.
namespace level::WayMilestones {

void OnLogin();         // once it is known how many levels there are
void OnLevelEntered();  // a new try
void OnNextLevelOpen();

}  // namespace level::WayMilestones
