#pragma once
// Base of the spawners of one cell that are never used up. Each hit brings them closer, the last one sets
// them off, and once all that they threw has landed they begin anew. Those that share a stock (KindTraits)
// close for good when it is empty.
//
// A kind says where it throws, and in its Style how. It has a picture for each hit and one for the time when
// it throws (StageIcon.h); number 9 is the closed one.
#include "board/blockers/core/IdleClips.h"
#include "board/blockers/core/SpoutBaseBlocker.h"

namespace board {

class RechargingSpoutBlocker : public SpoutBaseBlocker {
 public:
  bool CheckSquareTarget() const override { return !IsGone() && !IsClosed(); }

 protected:
  explicit RechargingSpoutBlocker(int id) : SpoutBaseBlocker(id) {}
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;
  void OnPlayPopSuccessEffect() override;
  void OnPopLanded() override;
  void OnPopFailCallBack() override;
  void OnSpent() override;

  // --- a kind's own ---
  virtual std::vector<Tiled*> ChooseTargets() = 0;
  virtual void SetOff() { Throw(); }  // the last hit has come
  virtual bool IsClosed() const;
  virtual int HitSound(int /*hitsLeft*/) const { return TableData().data.SoundId; }
  virtual int CloseSound() const { return 0; }
  virtual int HitsAfterFailure() const { return 1; }  // the next one tries again

  virtual void Close();  // for good

  void Throw();

 private:
  void Recharge(int hits);
  IdleClips m_idle{*this};
};

}  // namespace board
