/*
 * Ties the names that templates use to their components; a ModelRenderer is called "Model" there.
 */
#include "engine/solid/Register.h"

#include "engine/content/Template.h"
#include "engine/solid/ModelRenderer.h"
#include "engine/solid/SolidCamera.h"

namespace engine {

void RegisterSolids() {
  RegisterComponent<ModelRenderer>("Model");
  RegisterComponent<SolidCamera>("SolidCamera");
}

}  // namespace engine
