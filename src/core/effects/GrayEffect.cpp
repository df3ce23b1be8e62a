#include "core/effects/GrayEffect.h"

namespace core {

void GrayEffect::ModifyMesh(engine::GraphicMesh& mesh) {
  for (engine::Vertex& vertex : mesh.vertices) {
    engine::Color color = engine::Color::Unpacked(vertex.color);
    float gray = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;  // as bright as the eye sees it
    vertex.color = (IsGray ? engine::Color{gray, gray, gray, color.a} : engine::Color()).Packed();
  }
}

}  // namespace core
