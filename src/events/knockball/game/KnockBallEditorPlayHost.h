#pragma once
// Plays a knock ball level alone, without its event: for those who draw levels. `--knock 100001` opens it. Won or lost,
// it begins again. With `--moves 3` the machine shoots first.
#include "events/knockball/game/KnockBallViewportInput.h"

namespace events {

class KnockBallEditorPlayHost : public engine::Component {
 public:
  engine::Ref<KnockBallViewportInput> View;
  FIELDS(View)

  static bool Open(int levelId, int shots);  // false: there is no such level
  void OnFixed() override;

 private:
  void Start(std::string level);
  void Restart();

  engine::Ref<KnockBallMapRoot> m_mapRoot;
  std::string m_level;
  int m_shots = 0;     // that the machine still has
  float m_toShot = 1;  // seconds until the next
};

}  // namespace events
