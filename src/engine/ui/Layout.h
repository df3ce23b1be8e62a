#pragma once
// Settles sizes and places where something about them changed, once in each frame. Most parts of the
// interface have no layout and cost nothing here; rows of a list are looked at only when one of them changes
// its size.
#include "engine/scene/Node.h"

namespace engine {

class RectTransform;

// How long a node wants to be along one axis. Negative: no opinion.
struct LayoutSizes {
  float min = -1, preferred = -1;
  float flexible = -1;  // its share of the room that is left over
};

// A component with an opinion on its node's size: a text, a picture, a layout group, a LayoutElement.
class LayoutSource {
 public:
  virtual LayoutSizes SizesAlong(int axis) = 0;     // 0: width, 1: height; the width is settled by then
  virtual int LayoutPriority() const { return 0; }  // the highest with an opinion counts

 protected:
  ~LayoutSource() = default;
};

// A component that sets sizes or places: of its node's children, or of its own node.
class LayoutDriver {
 public:
  virtual void Arrange(int axis) = 0;
  virtual bool ArrangesChildren() const = 0;

 protected:
  ~LayoutDriver() = default;
};

class Layout {
 public:
  // Loop::Parts().layout: all that changed. Code that needs the new sizes within the frame may call it, too.
  static void Settle();

  static void Changed(RectTransform& rectangle);  // something that layouts go by: a text, a child, a size
  static LayoutSizes Sizes(RectTransform& rectangle, int axis);  // what all its sources say; never negative
  static void Reset();

 private:
  static void Arrange(RectTransform& rectangle, int axis);
};

}  // namespace engine
