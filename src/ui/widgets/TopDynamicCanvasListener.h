#pragma once
// Lifts the text of an event icon out of its column, so that it is seen above everything around it, and keeps
// it where it stands on the icon.
#include "engine/base/Fields.h"
#include "engine/scene/Node.h"

namespace ui {

// The game doesn't use this yet: no template has it.
class TopDynamicCanvasListener : public engine::Component {
 public:
  engine::Ref<engine::Node> Animator;  // what moves on the icon: the text is scaled with it
  engine::Ref<engine::Node> TextNode;
  FIELDS(Animator, TextNode)

  void UpdateTopNodePosition(engine::Node* above);  // where the texts of the icon's column lie above all
  void MoveBackToOrigin();

  void OnLate() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void PutBack();
  engine::Ref<engine::Node> m_above;           // to be lifted there
  engine::Ref<engine::Node> m_originTextNode;  // the text's own place, while it is lifted
};

}  // namespace ui
