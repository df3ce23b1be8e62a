#pragma once
// A part of home that leaves the picture while the player builds, and comes back afterwards. It fills its
// parent, and moves this far when it goes:
//
//   "SlidesAway": { "to": [0, -460] }
#include "engine/ui/RectTransform.h"

namespace home {

class SlidesAway : public engine::Component {
 public:
  engine::Vec2 to;
  FIELDS(to)
  void Show(float away) const {  // from 0, at its place, to 1
    engine::RectTransform::Of(GetNode())->SetAnchoredPosition(to * away);
  }
};

}  // namespace home
