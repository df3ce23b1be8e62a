#pragma once
// Where on a guide's page there is room for its hand and its buttons: beside all that the player taps or reads.
//
//   GuideRoom room(*uiview);
//   room.Take(dialog);
//   skip.SetLocalPosition(room.PlaceAtRight(skipSize));
#include <vector>

#include "ui/core/UIViewBase.h"

namespace ui {

class GuideRoom {
 public:
  explicit GuideRoom(const UIViewBase& guide);
  void Take(const engine::Rect& place) { m_taken.push_back(place); }
  float Covered(const engine::Rect& place) const;      // how much of it is taken, or beyond the page
  engine::Vec2 PlaceAtRight(engine::Vec2 size) const;  // the middle of the highest free one at that edge

 private:
  engine::Rect m_page;
  std::vector<engine::Rect> m_taken;
};

}  // namespace ui
