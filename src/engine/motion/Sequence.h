#pragma once
// Tweens, pauses and calls on one line of time. A sequence is a tween itself: it can be delayed, looped,
// paused, awaited, and be part of another one.
//
//   MakeSequence()
//       .Append(TweenScale(star, 1.2f, 0.15f))
//       .Append(TweenScale(star, 1, 0.1f))
//       .Join(TweenTurn(star, 20, 0.1f))        // together with the one before
//       .AppendInterval(0.3f)
//       .AppendCallback([this] { CountUp(); });
//
// A tween that was added belongs to the sequence and takes its orders from it. An endless one plays once.
#include "engine/motion/Tween.h"

namespace engine {

class Sequence : public Tween {
 public:
  Sequence Append(Tween tween) const;  // after all that is there
  Sequence Join(Tween tween) const;    // beginning with the one appended last
  Sequence Insert(float at, Tween tween) const;
  Sequence AppendInterval(float seconds) const;
  Sequence AppendCallback(Callback call) const;
  Sequence InsertCallback(float at, Callback call) const;

 private:
  friend Sequence MakeSequence();
};

Sequence MakeSequence();

}  // namespace engine
