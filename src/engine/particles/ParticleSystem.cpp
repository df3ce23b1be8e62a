/*
 * Gives birth to particles, moves them and lets them die. AdvanceAll reaches the enabled systems,
 * whose Advance scales the time and calls Simulate; that first moves the living, then has Births
 * count what is due and Emit create it. Stop only ends the births, so a system runs on until its
 * list is empty, while disabling drops the list at once. Size and colour are worked out by Age
 * from the values at birth, never from those of the last step.
 */
#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Handler.h"
#include "engine/base/JsonFields.h"
#include "engine/motion/Chance.h"
#include "engine/motion/LoopClock.h"
#include "engine/particles/ParticleRenderer.h"
#include "engine/scene/Animatable.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

HandlerList<float> s_running;

// 0 degrees points right and 90 up.
Vec2 Way(float degrees) { return {std::cos(degrees * kRadians), std::sin(degrees * kRadians)}; }

}  // namespace

void FromJson(const Json& json, Range& out, FieldLinks*) {
  Vec2 both;
  // A single number makes both ends equal, so Pick gives it at any chance.
  if (json.IsNumber()) {
    FromJson(json, both.x);
    out = both.x;
  } else {
    FromJson(json, both);
    out = {both.x, both.y};
  }
}

void ParticleSystem::AdvanceAll(float seconds) { s_running.Notify("particles", seconds); }

void ParticleSystem::OnAttached() { GetNode().GetOrAdd<ParticleRenderer>(); }

void ParticleSystem::OnEnabled() {
  // Read only here: a node that moves below an Anchored later keeps its old unit until it is
  // enabled again.
  m_unit = GetNode().GetInParent<Anchored>() ? 100 : 1;
  s_running.Add(On<&ParticleSystem::Advance>(this));
  // Without children, as each system below decides by its own playAutomatically.
  if (playAutomatically) Play(false);
}

void ParticleSystem::OnDisabled() {
  s_running.Remove(On<&ParticleSystem::Advance>(this));
  m_playing = false;
  m_particles.clear();
}

// ---------------------------------------------------------------- orders

template <class Call>
void ParticleSystem::WithChildren(bool too, Call call) {
  if (!too) return call(*this);
  for (ParticleSystem* system : GetNode().AllInChildren<ParticleSystem>(true)) call(*system);
}

void ParticleSystem::Play(bool withChildren) {
  WithChildren(withChildren, [](ParticleSystem& system) {
    // One that still plays is left alone, so a second Play doesn't set it back.
    if (system.m_playing) return;
    system.m_playing = true;
    system.m_time = 0, system.m_owed = 0;
  });
}

void ParticleSystem::Stop(bool withChildren) {
  WithChildren(withChildren, [](ParticleSystem& system) { system.m_playing = false; });
}

void ParticleSystem::Clear(bool withChildren) {
  WithChildren(withChildren, [](ParticleSystem& system) { system.m_particles.clear(); });
}

bool ParticleSystem::IsAlive(bool withChildren) const {
  if (m_playing || !m_particles.empty()) return true;
  if (!withChildren) return false;
  auto systems = GetNode().AllInChildren<ParticleSystem>(true);
  // Asks each without its children, since the list already reaches down to them.
  return std::any_of(systems.begin(), systems.end(), [](auto* system) { return system->IsAlive(false); });
}

// ---------------------------------------------------------------- running

void ParticleSystem::Advance(float seconds) {
  if (m_playing || !m_particles.empty()) Simulate(seconds * simulationSpeed);
}

void ParticleSystem::Simulate(float seconds) {
  // Comes before the births, so that newborn particles are first shown at age 0 in their place of
  // birth.
  Move(seconds);
  if (!m_playing) return;
  const float length = std::max(duration, 1e-3f);
  if (loop) m_time = SetBackByRounds(m_time, length);
  float from = m_time - delay;
  m_time += seconds;
  float to = m_time - delay;
  if (to <= 0) return;
  if (!loop) {
    // Cut at the end: with a length of 1, a step from 0.9 to 1.1 has births only up to 1.
    Births(from, std::min(to, length));
    if (to >= length) m_playing = false;
    return;
  }
  // A step may touch several rounds. From 0.9 to 2.3 with length 1, Births gets (0.9, 1), (-0.1,
  // 1) and (-1.1, 0.3); a negative start tells it that the round began within this step.
  float begin = std::max(0.0f, std::floor(from / length) * length);  // of the present round
  for (; begin < to; begin += length) Births(from - begin, std::min(to - begin, length));
}

// Those due between two times of one round; the round's start belongs to it.
void ParticleSystem::Births(float from, float to) {
  for (const ParticleBurst& burst : bursts) {
    // Open at the start and closed at the end, so that a burst on the border of two steps fires
    // once. A burst at 0 needs the second test, as a step that starts at exactly 0 would miss it.
    bool due = burst.time > from && burst.time <= to;
    if (due || (burst.time == 0 && from <= 0 && to > 0)) Emit(int(std::lround(burst.count.Pick(Chance()))));
  }
  // Fractions are carried over: a rate of 30 in steps of 1/60 owes half a birth, so one comes
  // every second step.
  m_owed += rate * (to - std::max(from, 0.0f));
  const int count = int(m_owed + 1e-4f);  // so that sums of steps are not one short
  m_owed -= float(count);
  Emit(count);
}

void ParticleSystem::Emit(int count) {
  // Births above the limit are dropped, not owed. If the limit was lowered below the number
  // living, the count is negative and the loop doesn't run.
  count = std::min(count, maxParticles - int(m_particles.size()));
  const float played = Clamp01((m_time - delay) / std::max(duration, 1e-3f));
  for (int i = 0; i < count; ++i) {
    Particle& p = m_particles.emplace_back();
    // The spread is the whole fan: direction 90 and spread 60 give 60 to 120 degrees.
    float turn = direction + Chance(-spread, spread) / 2;
    Vec2 place;
    if (shape == Shape::Box) {
      place = {Chance(-0.5f, 0.5f) * area.x, Chance(-0.5f, 0.5f) * area.y};
    } else if (shape != Shape::Point) {
      // The root spreads them evenly over the disc: a chance of 0.25 gives half the radius, within
      // which lies a quarter of the area.
      float far = shape == Shape::Rim ? 1 : std::sqrt(Chance());
      // The same turn serves place and velocity, which is why they fly away from the middle.
      place = Way(turn) * area * (far / 2);
    }
    p.position = place * m_unit;
    p.velocity = Way(turn) * (speed.Pick(Chance()) * m_unit);
    p.angle = angle.Pick(Chance());
    p.spin = spin.Pick(Chance());
    p.startSize = size.Pick(Chance()) * m_unit;
    if (worldSpace) {
      p.position = GetNode().ToWorld(p.position);
      p.velocity = GetNode().World().Direction(p.velocity);
      // The renderer won't apply the node's transform to these, so its scale has to go in now.
      p.startSize *= GetNode().WorldScale().x;
    }
    p.startColor = color.Pick(played, Chance());
    // Age divides by it, so it must not be 0.
    p.life = std::max(life.Pick(Chance()), 1e-3f);
    if (frames == Frames::One && sprites.size() > 1) {
      p.frame = uint16_t(std::min(size_t(Chance() * float(sprites.size())), sprites.size() - 1));
    }
    // Sets size and colour for the time before the first Move.
    Age(p);
  }
}

void ParticleSystem::Move(float seconds) {
  // A power of the time, so that the length of the steps doesn't matter: drag 0.5 leaves a quarter
  // after 2 seconds, in one step or in many.
  const float kept = std::pow(1 - Clamp01(drag), seconds);
  const float fall = gravity * m_unit * (worldSpace ? GetNode().WorldScale().y : 1) * seconds;
  for (Particle& p : m_particles) {
    p.age += seconds;
    p.velocity.y -= fall;
    p.velocity *= kept;
    p.position += p.velocity * seconds;
    p.angle += p.spin * seconds;
  }
  // Keeps the order of the rest, on which drawing and FollowParticle's index rely.
  std::erase_if(m_particles, [](const Particle& p) { return p.age >= p.life; });
  for (Particle& p : m_particles) Age(p);
}

void ParticleSystem::Age(Particle& p) const {
  float share = p.age / p.life;
  p.size = p.startSize * (sizeOverLife.KeyCount() > 0 ? sizeOverLife.Evaluate(share) : 1);
  p.color = p.startColor * colorOverLife.Evaluate(share);
  if (frames == Frames::OverLife && !sprites.empty()) {
    // With 4 pictures a share of 0.6 gives 2.4, so picture 2; the limit holds a share of 1 at the
    // last.
    p.frame = uint16_t(std::min(size_t(share * float(sprites.size())), sprites.size() - 1));
  }
}

}  // namespace engine
