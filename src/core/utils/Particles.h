#pragma once
// The game doesn't use this yet.
// Effects that are taken from the pool by name and go back by themselves.
#include <string_view>

#include "engine/base/Math.h"
#include "engine/scene/Object.h"

namespace engine {
class Node;
class ParticleColor;
class ParticleSystem;
}  // namespace engine

namespace core::Utils {

// Shows an effect at a place in the world, or on a parent; null, and reported, when there is none of that
// name. With a time it goes back to the pool after so many seconds; without, its caller gives it back.
engine::Node* PlayParticle(std::string_view name, engine::Vec3 position);
engine::Node* PlayParticle(std::string_view name, engine::Vec3 position, float timeInMill);
engine::Node* PlayParticle(std::string_view name, engine::Vec3 position, engine::Vec3 rotation,
                           float timeInMill);
engine::Node* PlayParticle(std::string_view name, engine::Node* parent);  // keeps its place, turn and size
engine::Node* PlayParticle(std::string_view name, engine::Node* parent, float timeInMill);  // at the parent's

// Gives an effect back after so many seconds.
void PushParticle(std::string_view name, engine::Node& node, float timeInMill = 0);

void ChangeParticleColor(const engine::ParticleColor& color, engine::Ref<engine::ParticleSystem> particle);

}  // namespace core::Utils
