#pragma once
// A tin of cookies: the first hit takes its lid off, each further one a cookie, which counts for the target.
// Once it is open a match beside several of its cells takes as many.
#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class ButterCookiesBlocker final : public FilledBoxBlocker {
 public:
  explicit ButterCookiesBlocker(int id) : FilledBoxBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  bool IsDecrTargetCountOnDestroy() const override { return false; }
  bool HasDoor() const { return m_hasDoor; }
  bool TakesHitOf(int guid);  // the one that opened it does no more

 protected:
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  int CookieCount() const { return TableData().data.HP - 1; }
  int FirstCookie() const;  // small tins hold the last ones only
  void OpenDoor();

  bool m_hasDoor = true;
  int m_openedBy = 0;  // guid of the match or effect
  int m_taken = 0;
};

class ButterCookiesComBlocker final : public MultiTiledDestroyableComBlocker {
 public:
  explicit ButterCookiesComBlocker(int id) : MultiTiledDestroyableComBlocker(id) {}
  bool IsSquareTargetSameEntity() const override { return false; }
  bool CheckCanAddDestroy(int guid) override;
  bool HasSpecialTriggerAroundDestroy() const override { return true; }
  void SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) override;
};

}  // namespace board
