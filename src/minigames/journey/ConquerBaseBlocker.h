#pragma once
// A piece on a journey's board.
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animation.h"

namespace minigames {

class ConquerBaseBlocker : public engine::Component {
 public:
  static constexpr const char* PrefabName = "ConquerBaseBlock";
  engine::Ref<engine::SpriteRenderer> Icon;
  engine::Ref<engine::Animation> Anim;
  FIELDS(Icon, Anim)

  void Init(int id);  // 1 to 4: its colour
  void Destroy();     // it bursts, and is gone
  void MoveTo(engine::Vec3 place, float seconds, bool isAbove);

 private:
  int m_Id = 0;
};

}  // namespace minigames
