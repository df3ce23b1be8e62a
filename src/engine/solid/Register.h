#pragma once

namespace engine {

void RegisterSolids();  // lets templates name models and the cameras that see them

}  // namespace engine
