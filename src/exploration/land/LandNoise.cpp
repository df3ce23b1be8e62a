/*
 * Makes one texture from the noise picture and hands the same one to its callers for as long as
 * somebody holds it.
 */
#include "exploration/land/LandNoise.h"

#include "engine/content/Content.h"

namespace exploration {

std::shared_ptr<const engine::Texture> LandNoise() {
  static std::weak_ptr<const engine::Texture> shared;
  if (auto texture = shared.lock()) return texture;
  const auto picture = engine::Load<engine::Picture>("LandNoise");
  // White isn't kept in shared, so the next call tries to load again.
  if (!picture) return engine::Texture::White();
  const std::shared_ptr<const engine::Texture> texture =
      engine::Texture::Create(*picture, engine::Texture::Filter::Linear);
  shared = texture;
  return texture;
}

}  // namespace exploration
