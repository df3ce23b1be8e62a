/*
 * Makes the components of motion, particles and sound known by name, and adds makers that turn a
 * name into content by rules from the presets. A maker looks up its presets when called, searches
 * them for the name and gives the content as text, or nothing when no rule fits. RegisterMotion
 * ties it all together and has to run before templates can use these names.
 */
#include "engine/content/Presets.h"
#include "engine/content/Template.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPresets.h"
#include "engine/motion/Motion.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonMix.h"
#include "engine/motion/TweenGraphView.h"
#include "engine/particles/FollowParticle.h"
#include "engine/particles/ParticlePresets.h"
#include "engine/particles/ParticleRenderer.h"
#include "engine/particles/ParticleShadow.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundRecipe.h"

namespace engine {
namespace {

std::optional<std::string> MakeClip(std::string_view name) {
  // Missing presets count the same as a name without a rule.
  const auto* presets = Presets<ClipPresets>();
  const ClipRule* rule = presets ? FindRule(presets->rules, name) : nullptr;
  if (!rule) return std::nullopt;
  return ToJson(rule->clip).Dump();
}

std::optional<std::string> MakeSound(std::string_view name) {
  const auto* presets = Presets<SoundPresets>();
  const SoundRule* rule = presets ? FindRule(presets->rules, name) : nullptr;
  if (!rule || rule->sound.empty()) return std::nullopt;
  // A rule that answers with the very name asked for would lead back to itself, so it counts as no
  // answer.
  if (rule->sound == name) return std::nullopt;  // that has suffered itself
  return "=" + rule->sound;
}

std::optional<std::string> MakeEffect(std::string_view name) {
  const auto* presets = Presets<ParticlePresets>();
  Json tree = presets ? presets->TemplateOf(name) : Json();
  if (tree.IsNull()) return std::nullopt;
  return tree.Dump();
}

}  // namespace

void RegisterMotion() {
  // The strings are what templates write, so changing one breaks the content that uses it, even if
  // the class keeps its name.
  RegisterComponent<Animation>("Animation");
  RegisterComponent<Animator>("Animator");
  RegisterComponent<AudioSource>("AudioSource");
  RegisterComponent<FollowParticle>("FollowParticle");
  RegisterComponent<ParticleRenderer>("ParticleRenderer");
  RegisterComponent<ParticleShadow>("ParticleShadow");
  RegisterComponent<ParticleSystem>("ParticleSystem");
  RegisterComponent<PathCreator>("PathCreator");
  RegisterComponent<Skeleton>("Skeleton");
  RegisterComponent<SkeletonMix>("SkeletonMix");
  RegisterComponent<TweenGraphView>("TweenGraphView");
  // The prefix tells which kind of content a maker is for; clips and templates come as Json text,
  // sounds as a reference to another sound.
  Content::AddMaker("clips/", MakeClip);
  Content::AddMaker("sounds/", MakeSound);
  Content::AddMaker("templates/", MakeEffect);
}

}  // namespace engine
