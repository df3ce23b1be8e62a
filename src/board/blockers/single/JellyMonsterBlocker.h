#pragma once
// Spits jelly of its colour at pieces of others, which take that colour. The pot does the same as long as the
// level wants more of it.
#include "board/blockers/core/ChargedSpoutBlocker.h"

namespace board {

class JellyMonsterBlocker final : public ChargedSpoutBlocker {
 public:
  explicit JellyMonsterBlocker(int id) : ChargedSpoutBlocker(id) {}
  int GetJellyMonsterColor() const { return TableData().data.ChildId; }

 protected:
  const Style& GetStyle() const override;
  void SetOff() override;
  std::vector<Tiled*> ChooseTargets() override;
  int HitSound(int hitsLeft) const override;
  int HitsAfterFailure() const override { return TableData().data.HP; }
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
  void OnPopFailEnd() override { OnPopFailCallBack(); }

 private:
  Timer m_checkPopTimer{*this};
};

}  // namespace board
