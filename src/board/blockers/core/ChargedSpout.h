#pragma once
// What makes a spawner answer its hits: each brings it closer, and the last one sets it off. Then it is gone,
// or it begins anew once all that it threw has landed. Those that share a stock (KindTraits) close for good
// when it is empty.
//
// There is one for obstacles of one cell and one for larger ones: ChargedSpoutBlocker,
// MultiTiledSpoutBlocker. A kind says where it throws, and in its Style how. It has a picture for each hit
// and one for the time when it throws (StageIcon.h); number 9 is the closed one.
#include "board/blockers/core/IdleClips.h"
#include "board/blockers/core/Spout.h"

namespace board {

class ChargedSpout : public Spout {
 protected:
  explicit ChargedSpout(Blocker& self) : Spout(self), m_self(self) {}
  void AnswerHit();
  void Throw();

  // --- a kind's own ---
  virtual std::vector<Tiled*> ChooseTargets() = 0;
  virtual int ChildToThrow() const { return -1; }  // that of its row
  virtual void SetOff() { Throw(); }               // the last hit has come
  virtual void ShowStage();                        // in its picture, where it has one
  virtual int FullHits() const;                    // what its first picture shows; that of its row
  virtual int HitSound(int hitsLeft) const;
  virtual int HitsAfterFailure() const { return 1; }  // the next one tries again
  virtual bool IsClosed() const;
  virtual int CloseSound() const { return 0; }
  virtual void Close();  // for good
  virtual void SetHits(int hits);

  void OnPlayPopSuccessEffect() override;
  void OnPopLanded() override;
  void OnPopFailCallBack() override;
  void OnSpent() override;

 private:
  void Recharge(int hits);

  Blocker& m_self;
  IdleClips m_idle{m_self};
};

}  // namespace board
