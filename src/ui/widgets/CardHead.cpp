/*
 * Shrinks the picture in a card's head, and the head with it, to fit the card into a given height.
 */
#include "ui/widgets/CardHead.h"

#include <algorithm>

namespace ui {

using engine::RectTransform;

void CardHead::OnCreated() {
  m_height = RectTransform::Ensure(GetNode()).Size().y;
  if (engine::Node* picture = GetNode().Find("Picture")) m_picture = &RectTransform::Ensure(*picture);
}

void CardHead::FitInto(float room, const RectTransform& card) {
  if (!m_picture) return;
  RectTransform& head = RectTransform::Ensure(GetNode());
  const float others = card.Size().y - head.Size().y;
  // With 600 for the rest of the card, Foot 80, a picture of 500 and a room of 1130 the share is
  // 0.9; at 1000 it would be 0.64 and stops at Least.
  const float share = std::clamp((room - others - Foot) / m_picture->Size().y, Least, 1.0f);
  if (share == m_share) return;
  m_share = share;
  m_picture->GetNode().SetLocalScale(share);
  head.SetHeight(Foot + (m_height - Foot) * share);
  engine::Layout::Settle();  // the card gets lower
}

float CardHead::Above() const {
  return m_picture ? std::max(0.0f, (m_picture->Size().y - (m_height - Foot)) * m_share) : 0;
}

}  // namespace ui
