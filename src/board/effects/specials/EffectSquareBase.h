#pragma once
// Base of the square pieces' effects: the pieces beside it break, and planes take off towards what the level
// needs most. The run is over when its own blast is done and the last plane has landed.
#include <deque>

#include "board/effects/EffectBase.h"
#include "board/effects/specials/SquareCrushBehaviour.h"
#include "board/effects/views/ExplAroundEffect.h"

namespace board {

class EffectSquareBase : public EffectBase {
 public:
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  explicit EffectSquareBase(EffectType type) : EffectBase(type) {}
  void OnStart() override;
  void Play() override;
  void Finish() override;

  virtual bool IsBigBang() const { return false; }  // the pair: all eight neighbours, and more planes
  virtual int TargetSpType() const { return 0; }    // the special piece that the planes carry; 0: none
  virtual void OnArrivedTargetTiled(SquareTarget& target);  // crushes what is there
  virtual bool IsEverythingOver() const { return true; }    // beyond blast and planes
  void CheckStepEnd();

  void MarkPartner(Tiled& tiled);  // of a pair; its piece breaks with the blast
  void HideBoth();

 private:
  int GetRockCount() const;
  void GetNeighborAround();
  void CheckValidMatch(Tiled* tiled);
  static void CheckIsNeedSetSquareEffect(Tiled& tiled);
  static std::vector<SquareTarget> RecordedTargets(int count);
  std::vector<SquareTarget> ChooseTargets(int count);
  void ReorderTargetsForCrossing(std::vector<SquareTarget>& targets) const;
  void Launch(Tiled& from, const SquareTarget& target, int index, int count, bool isGhostPlane);
  void OnArrived(SquareCrushBehaviour& plane);
  void TrySpawnGhostPlane(Tiled& from);
  void OnDestoryNeighborAround();

  BlockerRefs m_NeighborTiledList;              // what its own blast hit
  std::vector<Tiled*> m_squareTargetTiledList;  // on these cells
  std::deque<SquareCrushBehaviour> m_planes;
  int m_flying = 0;
  bool m_IsFinished = false, m_isSameColorBornSquare = false, m_isEnded = false;
  ExplAroundEffect m_SquareFly;
  EffectView m_BangEffect;
};

class EffectSquareCrush final : public EffectSquareBase {
 public:
  explicit EffectSquareCrush(EffectType type) : EffectSquareBase(type) {}

 protected:
  void OnStart() override;
};

class EffectSquareAndSquare final : public EffectSquareBase {
 public:
  explicit EffectSquareAndSquare(EffectType type) : EffectSquareBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override;
  bool IsBigBang() const override { return true; }
};

}  // namespace board
