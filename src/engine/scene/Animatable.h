#pragma once
// What tweens and clips can change on a component without knowing its class. A component that has such a
// value derives from the interface as well: class Image : public Component, public Tintable.
#include "engine/base/Math.h"

namespace engine {

// Something drawn in a colour: a sprite, an image, a text.
class Tintable {
 public:
  virtual Color GetColor() const = 0;
  virtual void SetColor(Color color) = 0;

 protected:
  ~Tintable() = default;
};

// Something that fades all that lies below its node: a canvas group.
class Fadable {
 public:
  virtual float GetAlpha() const = 0;
  virtual void SetAlpha(float alpha) = 0;

 protected:
  ~Fadable() = default;
};

// Something that places its node by an anchor in the parent's rectangle, and so would undo a change of the
// node's own position.
class Anchored {
 public:
  virtual Vec2 GetAnchoredPosition() const = 0;
  virtual void SetAnchoredPosition(Vec2 position) = 0;

 protected:
  ~Anchored() = default;
};

}  // namespace engine
