#pragma once
// A picture that an effect shows on the board: taken from the pool by the name of its template, and given
// back with its owner at the latest. While the board isn't shown, or has no such template, it is empty;
// effects play on all the same.
//
//   m_bang.Show(m_row->PlayAniName, m_orign->LocalPosition());
//   m_bang.Recycle(1.5f);                          // once its last sparks are gone
#include <string>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/scene/Object.h"

namespace engine {
class Node;
}

namespace board {

class EffectView {
 public:
  EffectView() = default;
  EffectView(const EffectView&) = delete;
  EffectView& operator=(const EffectView&) = delete;
  ~EffectView() { Recycle(); }

  // In the board's space; gives back the one before.
  engine::Node* Show(std::string_view name, engine::Vec3 at);
  engine::Node* Get() const;      // null when empty
  void Recycle(float delay = 0);  // seconds

 private:
  engine::Ref<engine::Node> m_node;
  std::string m_name;
};

}  // namespace board
