#pragma once
// The figure on the level's screen that follows the game: it looks about and points at the targets, holds on when
// something explodes, trembles when few moves are left, and is glad or sad at the end.
#include "engine/motion/Skeleton.h"

namespace level {

enum class TopMonsterRigType { enNormal, enSuccess, enDefeat, enNervous, enEndNervous };

class TopMonster {
 public:
  ~TopMonster() { Forget(); }
  void Reset(engine::Ref<engine::Skeleton> rig);  // a level begins
  void Forget();                                  // it hears nothing any more
  void PlayTopMonsterAnima(TopMonsterRigType type);
  void RefreshTopMonsterByStepCount(int moves);
  void HoldOn();
  TopMonsterRigType Last() const { return m_lastAnim; }

 private:
  void OnCompleted(engine::Track track);
  engine::Ref<engine::Skeleton> m_rig;
  TopMonsterRigType m_lastAnim = TopMonsterRigType::enNormal;
  TopMonsterRigType m_endNervousNext = TopMonsterRigType::enSuccess;  // once it has calmed down
};

}  // namespace level
