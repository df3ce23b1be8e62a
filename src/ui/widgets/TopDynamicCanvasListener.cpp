#include "ui/widgets/TopDynamicCanvasListener.h"

#include "ui/core/UIServices.h"

namespace ui {

void TopDynamicCanvasListener::UpdateTopNodePosition(int posSymbol) {
  if (m_posSymbol != posSymbol) PutBack();
  m_posSymbol = posSymbol;
}

void TopDynamicCanvasListener::MoveBackToOrigin() {
  m_posSymbol.reset();
  PutBack();
}

// After the icon's own movements of this frame.
void TopDynamicCanvasListener::OnLate() {
  if (!m_posSymbol || !TextNode) return;
  if (!m_originTextNode) {
    engine::Node* above = UIServices::Current().IconTextParent(*m_posSymbol);
    if (!above) return;
    m_originTextNode = TextNode->Parent();
    TextNode->SetParent(above);
  }
  const engine::Vec3 place = m_originTextNode->Position();
  if (TextNode->Position() != place) TextNode->SetPosition(place);
  if (Animator && TextNode->LocalScale() != Animator->LocalScale()) {
    TextNode->SetLocalScale(Animator->LocalScale());
  }
}

void TopDynamicCanvasListener::PutBack() {
  const auto origin = std::exchange(m_originTextNode, nullptr);
  if (!origin || !TextNode) return;
  TextNode->SetParent(origin.Get(), false);
  TextNode->SetLocalPosition({});
  TextNode->SetLocalRotation({});
  TextNode->SetLocalScale(1);
}

void TopDynamicCanvasListener::OnDisabled() { PutBack(); }

void TopDynamicCanvasListener::OnDestroyed() {
  if (m_originTextNode && TextNode) TextNode->Destroy();
}

}  // namespace ui
