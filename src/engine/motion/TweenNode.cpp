/*
 * Makes the tweens that move, turn, scale, fade and tint a node. The functions at the end wrap a
 * ValueChange in a TweenState, with the node as target. Begin in the base class calls Read for the
 * start and then Settle, and Show calls Write with the numbers in between, so the classes here
 * just translate between floats and the node's values. The wanted end goes into m_given on
 * construction. Changes to a component look it up once, then check a Ref before each access, while
 * the others use the node directly.
 */
#include <algorithm>
#include <cmath>

#include "engine/motion/TweenState.h"
#include "engine/scene/Animatable.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// The core of motion drops a tween before its node is gone, so a plain pointer will do. Who gives a tween another target
// has to see to that himself.
template <class Change, class... Args>
Tween Start(Node* node, float seconds, Args&&... args) {
  return TweenState::Create(std::make_unique<Change>(node, std::forward<Args>(args)...), seconds, node)
      .SetTarget(node);
}

// Plain function pointers, which lambdas without captures convert to, let one class serve
// position, world position and scale.
struct Property {
  Vec3 (*read)(const Node&);
  void (*write)(Node&, Vec3);
};
constexpr Property kPosition{[](const Node& n) { return n.LocalPosition(); },
                             [](Node& n, Vec3 v) { n.SetLocalPosition(v); }};
constexpr Property kWorldPosition{[](const Node& n) { return n.Position(); },
                                  [](Node& n, Vec3 v) { n.SetPosition(v); }};
constexpr Property kScale{[](const Node& n) { return n.LocalScale(); },
                          [](Node& n, Vec3 v) { n.SetLocalScale(v); }};

class PropertyChange final : public ValueChange {
 public:
  PropertyChange(Node* node, const Property& property, Vec3 to)
      : ValueChange(3), m_node(node), m_property(property) {
    // Kept as given; Begin makes the end of it. With 2 given and a start of 5 the end is 2, or 7
    // when relative.
    m_given[0] = to.x, m_given[1] = to.y, m_given[2] = to.z;
  }

 private:
  void Read(float* out) override {
    Vec3 value = m_property.read(*m_node);
    out[0] = value.x, out[1] = value.y, out[2] = value.z;
  }
  void Write(const float* value) override { m_property.write(*m_node, {value[0], value[1], value[2]}); }
  Node* m_node;
  // A reference, so the Property has to outlive the tween. The constants above do; a temporary
  // would not.
  const Property& m_property;
};

// Runs through angles in degrees rather than between two rotations, so a turn of 720 degrees makes
// two full rounds, unless Shortest trims it. The adding modes run from zero to the given angles,
// on top of m_base.
class TurnChange final : public ValueChange {
 public:
  TurnChange(Node* node, Vec3 degrees, TurnMode mode) : ValueChange(3), m_node(node), m_mode(mode) {
    m_given[0] = degrees.x, m_given[1] = degrees.y, m_given[2] = degrees.z;
  }

 private:
  bool Adds() const { return m_mode == TurnMode::AddWorld || m_mode == TurnMode::AddLocal; }
  void Read(float* out) override {
    // Remembered at each reading, so that after a restart the adding modes build on the rotation
    // the node has then.
    m_base = m_node->LocalRotation();
    Vec3 angles = Adds() ? Vec3() : m_base.ToEuler();
    out[0] = angles.x, out[1] = angles.y, out[2] = angles.z;
  }
  void Settle() override {
    // A relative turn is an amount to turn by, and is taken in full.
    if (m_mode != TurnMode::Shortest || m_relative) return;
    // The remainder lies between -180 and 180, for each axis by itself. From 350 to 10 the
    // difference is -340, the remainder 20, and the end becomes 370: 20 degrees on instead of 340
    // back.
    for (int i = 0; i < 3; ++i) m_end[i] = m_start[i] + std::remainder(m_end[i] - m_start[i], 360.0f);
  }
  void Write(const float* value) override {
    Quat turn =
        value[0] == 0 && value[1] == 0 ? Quat::Turn(value[2]) : Quat::Euler({value[0], value[1], value[2]});
    // The side matters, as turns about different axes don't commute. `turn` is the whole turn so
    // far and is applied to the unchanged base, so nothing adds up from frame to frame.
    if (m_mode == TurnMode::AddWorld) turn = turn * m_base;
    if (m_mode == TurnMode::AddLocal) turn = m_base * turn;
    m_node->SetLocalRotation(turn);
  }
  Node* m_node;
  TurnMode m_mode;
  Quat m_base;
};

class AnchoredChange final : public ValueChange {
 public:
  AnchoredChange(Node* node, Vec2 to) : ValueChange(2), m_part(node ? node->Get<Anchored>() : nullptr) {
    // Anchored is not a Component by type, so a Ref to the same object under its other type tells
    // whether m_part may still be used. When the node has none, the cast of null stays null and
    // the tween writes nothing.
    m_alive = dynamic_cast<Component*>(m_part);
    m_given[0] = to.x, m_given[1] = to.y;
  }

 private:
  void Read(float* out) override {
    Vec2 now = m_alive ? m_part->GetAnchoredPosition() : Vec2();
    out[0] = now.x, out[1] = now.y;
  }
  void Write(const float* value) override {
    if (m_alive) m_part->SetAnchoredPosition({value[0], value[1]});
  }
  Anchored* m_part;
  Ref<Component> m_alive;
};

// Fades a group, or the colour of what the node shows; without either it only takes its time.
class FadeChange final : public ValueChange {
 public:
  FadeChange(Node* node, float alpha)
      : ValueChange(1),
        m_group(node ? node->Get<Fadable>() : nullptr),
        m_picture(node && !m_group ? node->Get<Tintable>() : nullptr) {
    m_alive = m_group ? dynamic_cast<Component*>(m_group) : dynamic_cast<Component*>(m_picture);
    m_given[0] = alpha;
  }

 private:
  void Read(float* out) override {
    *out = !m_alive ? 1 : m_group ? m_group->GetAlpha() : m_picture->GetColor().a;
  }
  // Takes the current colour each time and replaces its alpha, so the rest may change while the
  // fade runs.
  void Write(const float* value) override {
    if (!m_alive) return;
    if (m_group)
      m_group->SetAlpha(*value);
    else
      m_picture->SetColor(m_picture->GetColor().WithAlpha(*value));
  }
  // Has to stay declared before m_picture: members are initialised in this order, and m_picture's
  // initialiser reads m_group.
  Fadable* m_group;
  Tintable* m_picture;
  Ref<Component> m_alive;
};

class ColorChange final : public ValueChange {
 public:
  ColorChange(Node* node, Color to) : ValueChange(4), m_picture(node ? node->Get<Tintable>() : nullptr) {
    m_alive = dynamic_cast<Component*>(m_picture);
    m_given[0] = to.r, m_given[1] = to.g, m_given[2] = to.b, m_given[3] = to.a;
  }

 private:
  void Read(float* out) override {
    Color now = m_alive ? m_picture->GetColor() : Color();
    out[0] = now.r, out[1] = now.g, out[2] = now.b, out[3] = now.a;
  }
  // Writes alpha along with the colour, so of a fade and a colour tween on one picture, the later
  // write decides the alpha.
  void Write(const float* v) override {
    if (m_alive) m_picture->SetColor({v[0], v[1], v[2], v[3]});
  }
  Tintable* m_picture;
  Ref<Component> m_alive;
};

}  // namespace

Tween TweenMove(Node* node, Vec3 to, float seconds) {
  return Start<PropertyChange>(node, seconds, kPosition, to);
}
Tween TweenMoveWorld(Node* node, Vec3 to, float seconds) {
  return Start<PropertyChange>(node, seconds, kWorldPosition, to);
}
Tween TweenAnchored(Node* node, Vec2 to, float seconds) { return Start<AnchoredChange>(node, seconds, to); }
Tween TweenTurn(Node* node, Vec3 degrees, float seconds, TurnMode mode) {
  return Start<TurnChange>(node, seconds, degrees, mode);
}
// The single angle is about z. x and y are given as 0, so a turn that neither adds nor is relative
// also brings those two axes to 0.
Tween TweenTurn(Node* node, float degrees, float seconds, TurnMode mode) {
  return TweenTurn(node, Vec3(0, 0, degrees), seconds, mode);
}
Tween TweenScale(Node* node, Vec3 to, float seconds) {
  return Start<PropertyChange>(node, seconds, kScale, to);
}
Tween TweenScale(Node* node, float to, float seconds) { return TweenScale(node, Vec3(to, to, to), seconds); }
Tween TweenFade(Node* node, float alpha, float seconds) { return Start<FadeChange>(node, seconds, alpha); }
Tween TweenColor(Node* node, Color to, float seconds) { return Start<ColorChange>(node, seconds, to); }

}  // namespace engine
