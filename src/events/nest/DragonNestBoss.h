#pragma once
// A boss of the nest: five figures with the same bones, the templates DragonNestBoss1 to DragonNestBoss5. Its look says
// how many of its three stages it has lost; without any it is small, and cries.
//
//   DragonNestBoss* boss = DragonNestBoss::Make(slot.BossID, place);
//   boss->Show(slot.GetStageRewards.Count());
//   boss->Hit(DragonNestHit::Hard);
//   boss->LoseStage(2);                      // the second one
#include "engine/motion/Skeleton.h"

namespace events {

enum class DragonNestHit { Soft, Hard, Hardest };

class DragonNestBoss : public engine::Component {
 public:
  static constexpr int Stages = 3;
  engine::Ref<engine::Skeleton> skeleton;
  FIELDS(skeleton)

  static DragonNestBoss* Make(int bossID, engine::Node& place);  // null: there is no such boss
  void Show(int lostStages);
  void Hit(DragonNestHit hit);
  void LoseStage(int lostStages);
  void Tap();  // once it is small, it only cries

  void OnCreated() override { Show(m_lostStages); }

 private:
  void Play(std::string_view animation);
  const char* Idle() const;

  int m_lostStages = 0;
};

}  // namespace events
