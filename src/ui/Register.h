#pragma once

namespace ui {

// Lets templates name the game's widgets, and windows be opened by name. After Engine::Connect, whose plain
// buttons and texts make way for the game's own.
void RegisterComponents();

}  // namespace ui
