/*
 * Hangs the text under another node while one is set, and has it follow its old parent's place and
 * the Animator's scale every frame. UpdateTopNodePosition only notes the node; OnLate does the
 * lifting, and PutBack undoes it.
 */
#include "ui/widgets/TopDynamicCanvasListener.h"

namespace ui {

void TopDynamicCanvasListener::UpdateTopNodePosition(engine::Node* above) {
  // Back to its own parent first, so that OnLate lifts it anew to the other node.
  if (m_above.Get() != above) PutBack();
  m_above = above;
}

void TopDynamicCanvasListener::MoveBackToOrigin() {
  m_above = nullptr;
  PutBack();
}

// After the icon's own movements of this frame.
void TopDynamicCanvasListener::OnLate() {
  if (!m_above || !TextNode) return;
  if (!m_originTextNode) {
    m_originTextNode = TextNode->Parent();
    TextNode->SetParent(m_above.Get());
  }
  const engine::Vec3 place = m_originTextNode->Position();
  if (TextNode->Position() != place) TextNode->SetPosition(place);
  if (Animator && TextNode->LocalScale() != Animator->LocalScale()) {
    TextNode->SetLocalScale(Animator->LocalScale());
  }
}

void TopDynamicCanvasListener::PutBack() {
  // Emptied here, so a second PutBack does nothing.
  const auto origin = std::exchange(m_originTextNode, nullptr);
  if (!origin || !TextNode) return;
  TextNode->SetParent(origin.Get(), false);
  TextNode->SetLocalPosition({});
  TextNode->SetLocalRotation({});
  TextNode->SetLocalScale(1);
}

void TopDynamicCanvasListener::OnDisabled() { PutBack(); }

void TopDynamicCanvasListener::OnDestroyed() {
  // A lifted text is no longer below the icon and wouldn't go with it.
  if (m_originTextNode && TextNode) TextNode->Destroy();
}

}  // namespace ui
