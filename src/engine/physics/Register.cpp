/*
 * Ties the names that templates use to the component classes of the body and its two spaces.
 */
#include "engine/physics/Register.h"

#include "engine/content/Template.h"
#include "engine/physics/Space2D.h"
#include "engine/physics/Space3D.h"

namespace engine {

void RegisterPhysics() {
  RegisterComponent<Body>("Body");
  RegisterComponent<Space2D>("Space2D");
  RegisterComponent<Space3D>("Space3D");
}

}  // namespace engine
