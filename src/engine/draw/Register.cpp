/*
 * Ties the names by which templates ask for drawing components to their classes, and adds a maker
 * for sprites.
 */
#include "engine/draw/Register.h"

#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Distortion.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteFamilies.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"

namespace engine {

void RegisterDrawing() {
  // Template files refer to these strings, so renaming one breaks the templates that use it.
  RegisterComponent<Camera>("Camera");
  RegisterComponent<Distortion>("Distortion");
  RegisterComponent<MeshRenderer>("MeshRenderer");
  RegisterComponent<SortingGroup>("SortingGroup");
  RegisterComponent<SpriteMask>("SpriteMask");
  RegisterComponent<SpriteRenderer>("SpriteRenderer");
  RegisterComponent<TextRenderer>("TextRenderer");
  // Hooks FindSpriteOfFamily in for the sprites' folder.
  Content::AddMaker(std::string(Sprite::Folder), FindSpriteOfFamily);
}

}  // namespace engine
