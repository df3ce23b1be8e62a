#pragma once
// What effects on texts work with: a text's mesh has four corners for each letter, in the order of a quad.
#include <span>

#include "engine/ui/Graphic.h"

namespace ui {

// Calls back with each letter's corners, its number and its middle.
template <class Call>
void ForEachLetter(engine::GraphicMesh& mesh, Call call) {
  for (size_t first = 0; first + 4 <= mesh.vertices.size(); first += 4) {
    const std::span<engine::Vertex, 4> corners(&mesh.vertices[first], 4);
    const engine::Vec3 middle = (corners[0].position + corners[2].position) / 2;
    call(corners, int(first / 4), engine::Vec2{middle.x, middle.y});
  }
}

// Turns a letter about its middle, to the left, and brings it there.
void PlaceLetter(std::span<engine::Vertex, 4> corners, engine::Vec2 middle, engine::Vec2 to, float radians);
void ScaleLetter(std::span<engine::Vertex, 4> corners, engine::Vec2 middle, float scale);
void FadeLetter(std::span<engine::Vertex, 4> corners, float alpha);  // whatever it was before

}  // namespace ui
