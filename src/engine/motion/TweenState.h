#pragma once
// What stands behind the Tween handles. Only the files of engine/motion use it.
#include <limits>
#include <list>
#include <memory>
#include <string>

#include "engine/motion/Curve.h"
#include "engine/motion/Tween.h"

namespace engine {

// What a tween changes, and between which values.
class TweenChange {
 public:
  virtual ~TweenChange() = default;
  virtual void Begin() {}  // before the first Show, and again after each Restart: reads the start value
  // `progress` is eased: mostly 0 to 1. `rounds` counts the loops that Incremental has added up.
  virtual void Show(float progress, int rounds) = 0;

  virtual void SetRelative(bool) {}
  virtual void SetSnapping(bool) {}
  virtual void From(bool) {}
  virtual void StartAt(const float* /*four numbers*/) {}
};

// One to four numbers that run from a start to an end.
class ValueChange : public TweenChange {
 public:
  void Begin() override;
  void Show(float progress, int rounds) override;
  void SetRelative(bool relative) override { m_relative = relative; }
  void SetSnapping(bool whole) override { m_whole = whole; }
  void From(bool relative) override;
  void StartAt(const float* value) override;

 protected:
  explicit ValueChange(int size) : m_size(size) {}
  virtual void Read(float* out) = 0;
  virtual void Write(const float* value) = 0;
  virtual void Settle() {}  // start and end are known; a turn chooses its way here

  float m_given[4] = {}, m_start[4] = {}, m_end[4] = {};
  const int m_size;
  bool m_relative = false, m_whole = false, m_startGiven = false, m_endKnown = false;
};

class SequenceChange;

struct TweenState {
  static constexpr double kGrace = 1e-5;  // seconds, so that sums of steps are not a step late

  enum class Event : uint8_t { Start, Play, Pause, Update, StepComplete, Complete, Rewind, Kill };
  struct Call {
    Event event;
    Tween::Callback body;
  };

  uint32_t slot = 0, generation = 0;
  std::unique_ptr<TweenChange> change;
  SequenceChange* sequence = nullptr;  // the same, for a sequence
  TweenState* parent = nullptr;        // the sequence that it belongs to
  Ref<Object> target;
  bool hasTarget = false;
  std::string id;

  Ease ease = Ease::OutQuad;
  float overshoot = 1.70158f;
  std::unique_ptr<Curve> curve;  // in place of the ease

  double delay = 0, waited = 0;
  double duration = 0, position = 0;  // seconds; the position counts all loops
  int loops = 1, loop = 0;            // wanted, and done
  LoopType loopType = LoopType::Restart;
  float timeScale = 1;
  bool playing = true, began = false, toldStart = false, toldPlay = false, complete = false;
  bool autoKill = true, dead = false;
  std::list<Call> calls;  // a list, since a callback may add others while it runs

  bool IsEndless() const { return loops < 0; }
  double Total() const { return IsEndless() ? std::numeric_limits<double>::infinity() : duration * loops; }
  bool IsTargetGone() const { return hasTarget && !target; }

  void SetTarget(Object* object);
  static Tween Create(std::unique_ptr<TweenChange> change, float seconds, Object* target);
  static TweenState* Find(Tween tween);  // null when it is gone

  void Notify(Event event);
  void Start(bool tell);               // reads the start value, when that is still to be done
  void Advance(double to, bool tell);  // to this position, with all that happens on the way
  void ShowNow();                      // what its position means
  void GoBack(bool readAnew);          // to its start and its delay, silently
  void Kill();
  void Free();  // with all that it holds: what is killed in a sequence stays until that goes

 private:
  void ToStart();
};

void AdvanceTweens(float seconds);
void ResetTweens();

}  // namespace engine
