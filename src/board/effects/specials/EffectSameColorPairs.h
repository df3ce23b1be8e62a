#pragma once
// A lollipop swapped with another special piece: its light turns all pieces of the most frequent colour
// into more of that kind, and then these go off. A super lollipop does so with two colours.
#include "board/blockers/core/BlockerID.h"
#include "board/effects/specials/EffectSameColorInterface.h"
#include "board/effects/specials/IntervalExecEffect.h"

namespace board {

// Base of the three.
class EffectSameColorPair : public EffectSameColorInterface {
 public:
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  struct Kind {
    int tableId, superTableId;
    int piece;       // what it makes
    float interval;  // seconds between two that go off
  };
  EffectSameColorPair(EffectType type, const Kind& kind) : EffectSameColorInterface(type), m_kind(kind) {}
  void OnStart() override;
  void Play() override;
  void Finish() override;
  void MatchCheck(int color) override;
  void LineArrivedAction(Tiled& tiled) override;

  virtual int PieceToMake() { return m_kind.piece; }
  virtual Blocker* Convert(Tiled& tiled);  // into that piece
  void EndPieces();                        // all are made: first thing in Finish
  void AddSrcBlockerToTiledList();         // the partner goes off with them, from the origin
  void FireAll(float interval, std::function<void()> done);

 private:
  const Kind m_kind;
  IntervalExecEffect m_fire;
};

class EffectSameColorLine final : public EffectSameColorPair {
 public:
  explicit EffectSameColorLine(EffectType type)
      : EffectSameColorPair(type, {9, 19, BlockerID::horizontal, 0.25f}) {}

 protected:
  int PieceToMake() override;  // a row or a column, by lot
};

class EffectSameColorSquare final : public EffectSameColorPair {
 public:
  explicit EffectSameColorSquare(EffectType type)
      : EffectSameColorPair(type, {12, 21, BlockerID::squareid, 0.12f}) {}

 protected:
  void Finish() override;
};

// One blast for all of them: what two would reach is hit once. A super lollipop makes them anew, for a
// second. What it hits has been hit by a SameColorArea, or by a SuperSameColorArea.
class EffectSameColorAreaOnceBomb final : public EffectSameColorPair {
 public:
  explicit EffectSameColorAreaOnceBomb(EffectType type)
      : EffectSameColorPair(type == EffectType::SameColorAreaOnceBomb ? EffectType::SameColorArea
                                                                      : EffectType::SuperSameColorArea,
                            {10, 20, BlockerID::package, 0}) {}
  void OnRecovery() override;

 protected:
  void Finish() override;
  Blocker* Convert(Tiled& tiled) override;

 private:
  void Explode();                  // all of them, now
  void SweepAround(Tiled& begin);  // what one of them reaches
  void MakeAgain();

  std::vector<Tiled*> m_chooseTiled;  // swept by this blast
  bool m_isSecondDue = false;         // until then nothing falls
  Delay m_secondBombTimer;
};

}  // namespace board
