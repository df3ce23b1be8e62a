#pragma once

namespace core {

void RegisterComponents();  // lets templates name the components of this folder

}  // namespace core
