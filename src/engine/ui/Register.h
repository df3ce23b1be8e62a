#pragma once

namespace engine {

void RegisterInterface();  // lets templates name the components of the interface
void ResetInterface();     // forgets pointers, keys and layouts that wait; by Loop::Reset

}  // namespace engine
