#pragma once
// How the ground of a land looks: pictures from which the shader FogGround draws it at any zoom.
#include "engine/draw/Picture.h"
#include "pack/LandSource.h"

namespace pack {

// Red: how far above the sea, whose edge is a half. Green: how far into grass and paths, likewise. Blue: 0 on grass and on
// the bank of earth right below its edge, 1 on paths and on flat sand.
engine::Picture GroundPicture(const exploration::LandPlan& plan, const engine::Picture& noise);

// Stones and bushes in which the banks end. They are in nobody's way.
std::vector<exploration::LandScenery> BankEnds(const exploration::LandPlan& plan,
                                               const engine::Picture& noise);

// The colour of the grass, softly from area to area.
engine::Picture LawnPicture(const exploration::LandSource& land);

}  // namespace pack
