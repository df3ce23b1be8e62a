#pragma once
// The head of a card: a scene, before it a large picture that breaks out of the card's upper edge, and a title over both
// their feet. Where a page is too short for the card, the picture shrinks first, and the scene with it.
#include "engine/ui/RectTransform.h"

namespace ui {

class CardHead : public engine::Component {
 public:
  float Foot = 80;      // what lies below the picture's foot: half of the title, and some room
  float Least = 0.84f;  // the picture never gets smaller than this share
  FIELDS(Foot, Least)

  void OnCreated() override;
  // Gives the card this much height, and what the picture needs above it. What is left over stays free.
  void FitInto(float room, const engine::RectTransform& card);
  float Above() const;  // how far the picture stands out of the card

 private:
  engine::Ref<engine::RectTransform> m_picture;  // its child "Picture", which stands on its lower edge
  float m_height = 0;                            // of the whole head, as it was drawn
  float m_share = 1;
};

}  // namespace ui
