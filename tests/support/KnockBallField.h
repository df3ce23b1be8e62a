#pragma once
// The knock ball game without its page: levels as they are in content/, and somebody who shoots. For fixtures that are
// tests::Windows:
//
//   struct KnockBallGameTest : tests::Windows { tests::KnockBallField field; };
//   field.Start(field.Read(100001).level);
//   field.Shoot(field.Things()[0]->GetNode().Position());
//   field.Settle();
#include <vector>

#include "events/knockball/game/KnockBallItem.h"
#include "events/knockball/game/KnockBallLevelSource.h"
#include "events/knockball/game/KnockBallMapRoot.h"

namespace tests {

class KnockBallField {
 public:
  KnockBallField();
  ~KnockBallField();

  static std::vector<int> AllLevels();
  static events::KnockBallLevelSource Read(int levelId);
  void Start(const events::KnockBallLevelData& level, int balls = 999);
  void Start(std::string_view drawing) { Start(events::ParseKnockBallLevel(drawing).level); }

  events::KnockBallMapRoot& Map() const { return *m_map; }
  std::vector<events::KnockBallItem*> Things() const;  // those that are left
  std::vector<engine::Vec3> Places() const;            // of them
  void Shoot(engine::Vec3 at);
  void Settle(int mostSteps = 240);  // until all lies still
  bool IsWon() const { return m_map->State() == events::KnockBallMapRoot::GameState::Won; }

  // How many balls somebody needs who misses by so many metres; `most` when even those don't do.
  int PlayLevel(const events::KnockBallLevelData& level, unsigned seed, float miss, int most = 60);

 private:
  engine::Vec3 LowestOfNearest() const;
  engine::Ref<events::KnockBallMapRoot> m_map;
};

}  // namespace tests
