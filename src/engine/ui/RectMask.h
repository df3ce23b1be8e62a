#pragma once
// Shows what lies below its node only inside its rectangle; outside, nothing is drawn or hit. The entries of a list that is
// scrolled up and down fade out at an edge beyond which there are more of them.
#include "engine/base/JsonFields.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class ScrollRect;

class RectMask final : public Component {
 public:
  // Over how many units they do. 0 where something solid lies over the edge.
  float fadesAbove = 36, fadesBelow = 36;
  FIELDS(fadesAbove, fadesBelow)

  float coveredBelow = 0;  // by something that lies over its lower end: there the entries end above that

  struct List {
    const Node* content = nullptr;  // which of the children; null where there is no list
    Rect room;                      // all in the world
    float fadesAbove = 0, fadesBelow = 0;
  };
  List ListIn(Rect world) const;  // its place there

  void OnAttached() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<ScrollRect> m_list;
};

}  // namespace engine
