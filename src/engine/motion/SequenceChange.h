#pragma once
// What a sequence holds on its line of time. Only the files of engine/motion use it.
#include <list>

#include "engine/motion/TweenState.h"

namespace engine {

class SequenceChange final : public TweenChange {
 public:
  void Add(double at, TweenState& tween);
  void Add(double at, Tween::Callback call);
  void Delay(double seconds);  // moves everything back; replaces an earlier delay

  void MoveTo(double time, bool tell);  // calls are made on the way forward only
  void Show(float progress, int) override { MoveTo(progress * owner->duration, tells); }
  void ReadAnew();  // the start values of all tweens in it, next time
  void KillAll();
  void FreeAll();

  TweenState* owner = nullptr;
  double lastAppended = 0;  // where Join puts its tween
  bool tells = true;        // whether what happens on the way is told

 private:
  struct Item {
    double at;
    TweenState* tween;  // or a call
    Tween::Callback call;
    bool done = false;
  };
  void Insert(Item item);
  void MoveForward(double time, bool tell);
  void MoveBack(double time);

  std::list<Item> m_items;  // by time, then in the order they were added; calls may add more while they run
  double m_time = 0, m_delay = 0;
};

}  // namespace engine
