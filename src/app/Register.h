#pragma once

namespace app {

void RegisterComponents();  // lets templates name the components of the whole game

}  // namespace app
