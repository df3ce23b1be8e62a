#pragma once

namespace engine {

void RegisterPhysics();  // lets templates name bodies and their spaces

}  // namespace engine
