#pragma once

namespace engine {

void RegisterDrawing();  // lets templates name the components that draw: sprites, masks, texts, cameras

}  // namespace engine
