#pragma once
// The player's group in a round, as the game server tells it. He is put there the first time that he is online in it.
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "events/infinite/InfiniteLevelServer.h"
#include "net/QNRequestHelper.h"

namespace events {

class InfiniteLevelGroup : public InfiniteLevelServer, public core::SingletonBase<InfiniteLevelGroup> {
 public:
  std::vector<int> Levels() override;
  bool IsBetterGroup() override;
  void Update(const InfiniteLevelUserData& self) override;
  std::vector<InfiniteLevelUserData> OthersOfGroup() override { return m_others; }
  bool AreRanksFinal(int round) override;

 private:
  engine::Task<> Ask(InfiniteLevelUserData self);
  engine::Task<bool> Enter();
  void Read(const engine::Json& list);

  std::vector<InfiniteLevelUserData> m_others;
  int m_finalRound = 0;  // whose last places are known
  bool m_isAsking = false;
};

}  // namespace events
