#pragma once
// A disco ball with eight lights, one for each hit. When all are on it takes the colour of which there is
// most, and all pieces of the next colour take it too.
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class DiscoBallBlocker final : public MultiTiledBlocker {
 public:
  explicit DiscoBallBlocker(int id) : MultiTiledBlocker(id) {}
  void Reborn(int id, int parent) override;
  void DecrHP() override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  void OnDestroyObj(bool isQuit) override;

 protected:
  void OnShown() override;

 private:
  void RefreshLightEffect();
  void CheckPop(int triesLeft);
  void CheckPopSuccess(int mostSameColorId);
  void Claim(const std::vector<Blocker*>& pieces);
  void ReleaseColors();
  void ThrowTails();
  void OnPopSucCallBack(Tiled& tiled);
  void OnSettled(Tiled& tiled);
  void DestroySelfBlock();

  int m_color = -1, m_lessColor = -1;  // what it becomes, and what becomes the same
  bool m_hasClaimed = false;           // both, so that no other ball works with them
  std::vector<Tiled*> m_PopTiledList;
  int m_totalPopCount = 0;  // still to be changed
};

}  // namespace board
