/*
 * Keeps the list of running renderers that SolidCamera walks through, and measures the upright box
 * that a model fills in the world.
 */
#include "engine/solid/ModelRenderer.h"

#include "engine/scene/Node.h"

namespace engine {

static std::vector<ModelRenderer*>& Running() {
  static std::vector<ModelRenderer*> renderers;
  return renderers;
}
const std::vector<ModelRenderer*>& ModelRenderer::All() { return Running(); }
void ModelRenderer::OnEnabled() { Running().push_back(this); }
void ModelRenderer::OnDisabled() { std::erase(Running(), this); }

Box ModelRenderer::Bounds() const {
  const Affine& world = GetNode().World();
  if (!model) return {world.origin, world.origin};
  const Vec3 middle = world.Point(model->Bounds().Center()), half = model->Bounds().Half();
  // Absolute values let turned corners fit: a cube with half 1, turned 45 degrees about y, reaches
  // 0.71 + 0.71 = 1.41 along x.
  const auto reach = [&](float Vec3::*axis) {
    return std::abs(world.right.*axis) * half.x + std::abs(world.up.*axis) * half.y +
           std::abs(world.forward.*axis) * half.z;
  };
  const Vec3 out(reach(&Vec3::x), reach(&Vec3::y), reach(&Vec3::z));
  return {middle - out, middle + out};
}

}  // namespace engine
