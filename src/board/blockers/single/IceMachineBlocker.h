#pragma once
// Throws three blocks of ice with each third hit. When the level needs no more, all machines leave.
#include "board/blockers/core/ChargedSpoutBlocker.h"

namespace board {

class IceMachineBlocker final : public ChargedSpoutBlocker {
 public:
  explicit IceMachineBlocker(int id) : ChargedSpoutBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  int HitSound(int hitsLeft) const override;
  void Close() override;

 private:
  Timer m_leaveTimer{*this};
};

}  // namespace board
