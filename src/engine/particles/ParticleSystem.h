#pragma once
// Many small pictures that are born, fly and fade: bursts, sparks, dust, confetti. It only moves them; the
// ParticleRenderer that it puts on its node draws them.
//
// The systems on the nodes below play, stop and clear together with it, unless told otherwise.
#include <array>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Gradient.h"
#include "engine/particles/ParticleColor.h"
#include "engine/scene/Component.h"

namespace engine {

// Anything between two numbers. In content one number, or [min, max].
struct Range {
  float min = 0, max = 0;
  Range() = default;
  Range(float both) : min(both), max(both) {}
  Range(float min, float max) : min(min), max(max) {}
  float Pick(float chance) const { return min + (max - min) * chance; }
};
void FromJson(const Json& json, Range& out, FieldLinks* = nullptr);

struct ParticleBurst {
  float time = 0;
  Range count;
  FIELDS(time, count)
};

inline constexpr float kRadians = 3.14159265358979f / 180;  // of a degree

struct Particle {
  Vec3 position, velocity;    // in the node's space, or in the world
  float angle = 0, spin = 0;  // degrees, and degrees a second
  float startSize = 1;
  float size = 1;  // as it is now
  Color startColor, color;
  float age = 0, life = 1;  // seconds
  uint16_t frame = 0;       // of the system's sprites
};

class ParticleSystem final : public Component {
 public:
  // Where they are born: all at one point; in a circle or on its rim; or in a box. `area` is its size.
  enum class Shape { Point, Circle, Rim, Box };
  friend constexpr auto EnumNames(Shape) { return std::array{"Point", "Circle", "Rim", "Box"}; }
  // Each keeps one picture, or shows all of them in the course of its life.
  enum class Frames { One, OverLife };
  friend constexpr auto EnumNames(Frames) { return std::array{"One", "OverLife"}; }

  // Plain values, to be changed at any time. Lengths in units, times in seconds, angles in degrees.
  std::vector<Asset<Sprite>> sprites;
  Frames frames = Frames::One;
  float duration = 1, delay = 0;
  bool loop = false, playAutomatically = true;
  float simulationSpeed = 1;
  int maxParticles = 200;
  float rate = 0;  // births a second, while it plays
  std::vector<ParticleBurst> bursts;
  Range life{1}, speed{1}, size{0.3f}, angle, spin;
  ParticleColor color;
  Shape shape = Shape::Point;
  Vec2 area{1, 1};
  // They fly within this fan; from a circle, away from its middle instead.
  float direction = 90, spread = 360;
  float gravity = 0;         // downwards
  float drag = 0;            // share of the speed that is lost in a second
  Curve sizeOverLife;        // of the size they are born with; 1 without keys
  Gradient colorOverLife;    // multiplied with the colour they are born in
  bool facesFlight = false;  // turned to where it flies, and longer the faster
  bool worldSpace = false;   // those that were born stay behind when the node moves
  FIELDS(sprites, frames, duration, delay, loop, playAutomatically, simulationSpeed, maxParticles, rate,
         bursts, life, speed, size, angle, spin, color, shape, area, direction, spread, gravity, drag,
         sizeOverLife, colorOverLife, facesFlight, worldSpace)

  void Play(bool withChildren = true);   // from the start when it had ended
  void Stop(bool withChildren = true);   // no more births; those there live on
  void Clear(bool withChildren = true);  // removes those there
  bool IsPlaying() const { return m_playing; }
  bool IsAlive(bool withChildren = true) const;  // still plays, or has particles left
  float Time() const { return m_time; }          // since it began to play

  std::vector<Particle>& Particles() { return m_particles; }  // the living; may be changed
  const std::vector<Particle>& Particles() const { return m_particles; }
  void Emit(int count);
  void Simulate(float seconds);  // moves on now

  void OnAttached() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void AdvanceAll(float seconds);  // by AdvanceMotion

 private:
  template <class Call>
  void WithChildren(bool too, Call call);
  void Advance(float seconds);
  void Births(float from, float to);
  void Move(float seconds);
  void Age(Particle& particle) const;  // what its age makes of it

  std::vector<Particle> m_particles;
  float m_time = 0, m_owed = 0;  // of a birth
  float m_unit = 1;              // on the interface 100 of its own
  bool m_playing = false;
};

}  // namespace engine
