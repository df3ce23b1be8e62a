/*
 * Changes values over time. A Tween is only a slot and a generation; its methods look up the
 * TweenState there and change it, or do nothing once that is gone. The states live in `s`.
 * AdvanceTweens takes the running ones through their delay into Advance, which works out the
 * round, shows the value and then tells the callbacks. Killing marks a tween and calls OnKill;
 * FreeDead gives the memory back later, since callbacks of the tween may still be running. Tweens
 * in a sequence are moved and freed by that.
 */
#include "engine/motion/Tween.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/base/Guard.h"
#include "engine/loop/Task.h"
#include "engine/motion/SequenceChange.h"
#include "engine/motion/TweenState.h"

namespace engine {
namespace {

// slots, generations and targets share one index. Slot 0 stays empty, so a default Tween finds
// nothing.
struct All {
  std::vector<std::unique_ptr<TweenState>> slots = std::vector<std::unique_ptr<TweenState>>(1);
  std::vector<uint32_t> generations = std::vector<uint32_t>(1);
  // Side by side: they are searched all the time.
  std::vector<Ref<Object>> targets = std::vector<Ref<Object>>(1);
  std::vector<uint32_t> free;
  std::vector<TweenState*> running;  // in the order in which they were made; none of those in sequences
  std::vector<TweenState*> dead;     // killed, and in no sequence: their callbacks may still be running
};
All s;

// The pointers leave s.running before anything is freed, also those of tweens in sequences, which
// are freed along with their sequence.
void FreeDead() {
  if (s.dead.empty()) return;
  std::erase_if(s.running, [](const TweenState* tween) { return tween->dead || tween->parent; });
  for (TweenState* tween : std::exchange(s.dead, {})) tween->Free();
}

}  // namespace

Tween TweenState::Create(std::unique_ptr<TweenChange> change, float seconds, Object* target) {
  auto state = std::make_unique<TweenState>();
  if (s.free.empty()) {
    state->slot = uint32_t(s.slots.size());
    s.slots.emplace_back();
    s.generations.push_back(0);
    s.targets.emplace_back();
  } else {
    state->slot = s.free.back();
    s.free.pop_back();
  }
  // The second tween in a slot gets generation 2, so a handle that still holds 1 finds nothing.
  state->generation = ++s.generations[state->slot];
  state->change = std::move(change);
  state->duration = std::max(0.0f, seconds);
  state->SetTarget(target);
  state->hasTarget = target != nullptr;
  Tween handle;
  handle.m_slot = state->slot;
  handle.m_generation = state->generation;
  s.running.push_back(state.get());
  s.slots[state->slot] = std::move(state);
  return handle;
}

void TweenState::SetTarget(Object* object) { s.targets[slot] = target = object; }

TweenState* TweenState::Find(Tween tween) {
  TweenState* state = tween.m_slot < s.slots.size() ? s.slots[tween.m_slot].get() : nullptr;
  return state && state->generation == tween.m_generation && !state->dead ? state : nullptr;
}

// ---------------------------------------------------------------- running

void TweenState::Notify(Event event) {
  // Counted first, so that a callback added by another one waits for the next time.
  size_t count = calls.size();
  for (auto call = calls.begin(); count > 0; ++call, --count) {
    if (call->event == event) Guarded("a tween's callback", call->body);
    // Once a callback has killed the tween, the rest are left out. Kill itself is told with `dead`
    // already set and goes through them all.
    if (dead && event != Event::Kill) return;
  }
}

// Begins the change once, until GoBack clears `began`. OnStart isn't told again after a restart,
// since GoBack leaves toldStart set; OnPlay is, and after a pause too.
void TweenState::Start(bool tell) {
  if (!began) {
    began = true;
    change->Begin();
  }
  if (!tell) return;
  if (!std::exchange(toldStart, true)) Notify(Event::Start);
  if (!dead && !std::exchange(toldPlay, true)) Notify(Event::Play);
}

void TweenState::ShowNow() {
  if (sequence && loop == loops) return;  // it went to its end by itself
  int round = IsEndless() || loop < loops ? loop : loops - 1;
  double within = position - round * duration;
  float share = duration > 0 ? Clamp01(float(within / duration)) : loop > 0 ? 1.0f : 0.0f;
  if (loop > round) share = 1;  // at its very end
  if (loopType == LoopType::Yoyo && round % 2 == 1) share = 1 - share;
  float progress = curve ? curve->Evaluate(share) : Eased(ease, share, overshoot);
  change->Show(progress, loopType == LoopType::Incremental ? round : 0);
}

// Moves to a time counted over all loops, without the delay. Callbacks come after the change:
// OnUpdate, OnStepComplete for each finished round, OnComplete. Each may kill the tween, hence the
// tests of `dead`.
void TweenState::Advance(double to, bool tell) {
  if (IsTargetGone()) return;
  Start(tell);
  if (dead || IsTargetGone()) return;
  const double total = Total();
  if (to >= total - kGrace) to = total;
  // Has to come before the rounds are counted: going from 2.5 to 1.2 with a duration of 1, loop
  // becomes 0 and then 1.
  if (to < position) ToStart();
  // 1.2 with a duration of 0.5 makes 2 rounds. An endless tween without duration does one round a
  // call.
  int done = to == total ? loops : duration > 0 ? int((to + kGrace) / duration) : loop + 1;
  const int rounds = done - loop;
  if (sequence) {  // it lives through each of its rounds
    sequence->tells = tell;
    while (loop < done && !dead) {
      bool back = loopType == LoopType::Yoyo && loop % 2 == 1;
      sequence->MoveTo(back ? 0 : duration, tell);
      ++loop;
      // Set back without callbacks, so that the next round can go forward through everything
      // again. The last round stays at its end, and Yoyo goes on from where it stands.
      if (loop != loops && loopType != LoopType::Yoyo) sequence->MoveTo(0, false);
    }
    if (dead) return;
  }
  loop = done;
  position = to;
  ShowNow();
  if (dead) return;
  if (!tell) {
    complete = to == total;
    return;
  }
  Notify(Event::Update);
  for (int i = 0; i < rounds && !dead; ++i) Notify(Event::StepComplete);
  // OnUpdate or OnStepComplete may have completed it already or sent it elsewhere; then there is
  // nothing to tell here.
  if (dead || complete || position != total) return;
  // Set before the call, so that an OnComplete that restarts the tween has the last word and
  // AdvanceTweens doesn't kill it afterwards.
  complete = true;
  playing = false;
  Notify(Event::Complete);
}

void TweenState::ToStart() {
  if (sequence) sequence->MoveTo(0, false);
  position = 0, loop = 0;
  complete = false;
}

// Goes back to the start and lets the delay run again. One that never began has shown nothing to
// undo. With readAnew the next Start calls Begin again.
void TweenState::GoBack(bool readAnew) {
  if (began) {
    ToStart();
    if (!sequence) ShowNow();
    if (sequence && readAnew) sequence->ReadAnew();
  }
  waited = 0;
  complete = false, toldPlay = false;
  if (readAnew) began = false;
}

void TweenState::Kill() {
  if (dead) return;
  dead = true;
  // One in a sequence is left to that sequence's FreeAll; listed here as well, it would be freed
  // twice.
  if (!parent) s.dead.push_back(this);
  Notify(Event::Kill);
  if (sequence) sequence->KillAll();
}

void TweenState::Free() {
  if (sequence) sequence->FreeAll();
  s.free.push_back(slot);
  // Destroys this object, so it has to be the last step.
  s.slots[slot].reset();
}

void AdvanceTweens(float seconds) {
  // Those that are made meanwhile wait for the next run.
  for (size_t i = 0, count = s.running.size(); i < count; ++i) {
    TweenState& tween = *s.running[i];
    // A tween added to a sequence can stay in s.running until FreeDead next clears the list, so it
    // is passed over here.
    if (tween.dead || tween.parent) continue;
    if (tween.IsTargetGone()) {
      tween.Kill();
      continue;
    }
    if (!tween.playing) continue;
    double step = double(seconds) * tween.timeScale;
    if (tween.waited < tween.delay) {
      tween.waited += step;
      if (tween.waited < tween.delay - TweenState::kGrace) continue;
      // What goes beyond the delay counts: with a delay of 0.3, waited at 0.25 and a step of 0.1,
      // 0.05 is left for the tween itself.
      step = std::max(0.0, tween.waited - tween.delay);
      tween.waited = tween.delay;
    }
    tween.Advance(tween.position + step, true);
    if (tween.complete && tween.autoKill) tween.Kill();
  }
  FreeDead();
}

// Drops all tweens without calling OnKill. Those in sequences are marked too, but freed through
// their parent.
void ResetTweens() {
  for (auto& slot : s.slots) {
    if (slot && !std::exchange(slot->dead, true) && !slot->parent) s.dead.push_back(slot.get());
  }
  FreeDead();
}

// ---------------------------------------------------------------- the handle

namespace {

using Event = TweenState::Event;

template <class Do>
Tween With(Tween tween, Do change) {
  if (TweenState* state = TweenState::Find(tween)) change(*state);
  return tween;
}

// The same for orders, which a tween in a sequence takes from that alone.
template <class Do>
Tween Steer(Tween tween, Do change) {
  return With(tween, [&](TweenState& state) {
    if (state.parent) return;
    if (state.IsTargetGone())
      state.Kill();
    else
      change(state);
  });
}

Tween AddCall(Tween tween, Event event, Tween::Callback&& call) {
  return With(tween, [&](TweenState& t) { t.calls.push_back({event, std::move(call)}); });
}

// Counts the delay as over. A silent jump to the end doesn't kill the tween, whatever autoKill
// says.
void JumpTo(TweenState& tween, double position, bool tell) {
  tween.waited = tween.delay;
  tween.Advance(position, tell);
  if (tell && tween.complete && tween.autoKill) tween.Kill();
}

}  // namespace

Tween Tween::SetEase(Ease ease, float overshoot) const {
  // ShowNow prefers a curve, so it has to go for the ease to count.
  return With(*this, [&](TweenState& t) { t.ease = ease, t.overshoot = overshoot, t.curve.reset(); });
}
Tween Tween::SetEase(const Curve& curve) const {
  return With(*this, [&](TweenState& t) { t.curve = std::make_unique<Curve>(curve); });
}
Tween Tween::SetDelay(float seconds) const {
  return With(*this, [&](TweenState& t) {
    if (t.sequence)
      t.sequence->Delay(std::max(0.0f, seconds));
    else
      t.delay = std::max(0.0f, seconds);
  });
}
Tween Tween::SetLoops(int count, LoopType type) const {
  return With(*this,
              [&](TweenState& t) { t.loops = count < 0 ? -1 : std::max(1, count), t.loopType = type; });
}
Tween Tween::SetRelative(bool relative) const {
  return With(*this, [&](TweenState& t) { t.change->SetRelative(relative); });
}
Tween Tween::From(bool relative) const {
  return With(*this, [&](TweenState& t) {
    if (t.sequence) throw std::logic_error("a sequence can't run from its end");
    if (!t.IsTargetGone()) t.change->From(relative);
  });
}
Tween Tween::StartAt(float value) const { return StartAt(Color{value, value, value, value}); }
Tween Tween::StartAt(Vec3 value) const { return StartAt(Color{value.x, value.y, value.z, 0}); }
Tween Tween::StartAt(Color value) const {
  return With(*this, [&](TweenState& t) {
    const float numbers[4] = {value.r, value.g, value.b, value.a};
    if (!t.IsTargetGone()) t.change->StartAt(numbers);
  });
}
Tween Tween::SetSnapping(bool whole) const {
  return With(*this, [&](TweenState& t) { t.change->SetSnapping(whole); });
}
Tween Tween::SetId(std::string_view id) const {
  return With(*this, [&](TweenState& t) { t.id = id; });
}
Tween Tween::SetTarget(Object* target) const {
  return With(*this, [&](TweenState& t) { t.SetTarget(target), t.hasTarget = true; });
}
Tween Tween::SetAutoKill(bool autoKill) const {
  return With(*this, [&](TweenState& t) { t.autoKill = autoKill; });
}

Tween Tween::OnStart(Callback call) const { return AddCall(*this, Event::Start, std::move(call)); }
Tween Tween::OnPlay(Callback call) const { return AddCall(*this, Event::Play, std::move(call)); }
Tween Tween::OnPause(Callback call) const { return AddCall(*this, Event::Pause, std::move(call)); }
Tween Tween::OnUpdate(Callback call) const { return AddCall(*this, Event::Update, std::move(call)); }
Tween Tween::OnStepComplete(Callback call) const {
  return AddCall(*this, Event::StepComplete, std::move(call));
}
Tween Tween::OnComplete(Callback call) const { return AddCall(*this, Event::Complete, std::move(call)); }
Tween Tween::OnRewind(Callback call) const { return AddCall(*this, Event::Rewind, std::move(call)); }
Tween Tween::OnKill(Callback call) const { return AddCall(*this, Event::Kill, std::move(call)); }

Tween Tween::Play() const {
  return Steer(*this, [](TweenState& t) {
    if (t.playing || t.complete) return;
    t.playing = true;
    // Before it began or during its delay nothing is told yet; Advance does that when the delay is
    // over.
    if (t.began && t.waited >= t.delay) t.Start(true);
  });
}
Tween Tween::Pause() const {
  return Steer(*this, [](TweenState& t) {
    if (!t.playing) return;
    t.playing = false, t.toldPlay = false;
    t.Notify(Event::Pause);
  });
}
Tween Tween::Rewind() const {
  return Steer(*this, [](TweenState& t) {
    // Read before GoBack sets both to 0. One that is already at its start tells no OnRewind.
    bool moved = t.began && (t.position > 0 || t.loop > 0);
    t.GoBack(false);
    t.playing = false;
    if (moved) t.Notify(Event::Rewind);
  });
}
Tween Tween::Restart() const {
  Rewind();
  // Looked up again, since an OnRewind told by Rewind may have killed it.
  return Steer(*this, [](TweenState& t) {
    t.GoBack(true);
    t.playing = true;
  });
}
Tween Tween::Complete() const {
  return Steer(*this, [](TweenState& t) {
    if (!t.IsEndless() && !t.complete) JumpTo(t, t.Total(), true);
  });
}
void Tween::Kill(bool complete) const {
  if (complete) Complete();
  // Through With, not Steer, so that a tween in a sequence can be killed alone. If Complete has
  // killed it already, nothing is found.
  With(*this, [](TweenState& t) { t.Kill(); });
}
Tween Tween::GoTo(float seconds, bool withCallbacks) const {
  return Steer(*this, [&](TweenState& t) {
    t.playing = false;
    JumpTo(t, std::max(0.0f, seconds), withCallbacks);
  });
}
Tween Tween::SetTimeScale(float scale) const {
  return With(*this, [&](TweenState& t) { t.timeScale = std::max(0.0f, scale); });
}

bool Tween::IsAlive() const { return TweenState::Find(*this) != nullptr; }
bool Tween::IsPlaying() const {
  TweenState* state = TweenState::Find(*this);
  return state && state->playing;
}
bool Tween::IsComplete() const {
  TweenState* state = TweenState::Find(*this);
  return state && state->complete;
}
int Tween::Loops() const {
  TweenState* state = TweenState::Find(*this);
  return state ? state->loops : 0;
}
float Tween::Duration(bool allLoops) const {
  TweenState* state = TweenState::Find(*this);
  return !state ? 0 : float(allLoops ? state->Total() : state->duration);
}

void Tween::await_suspend(std::coroutine_handle<> task) const {
  ResumeWhen(task, [tween = *this] { return tween.await_ready(); });
}

// ---------------------------------------------------------------- many at once

namespace {

// Those whose slot fits.
template <class Fits>
int KillAll(bool complete, Fits fits) {
  int count = 0;
  // By index, since callbacks may add slots and so move the vector; those added at its end are
  // left out.
  for (size_t i = 0, end = s.slots.size(); i < end; ++i) {
    TweenState* state = fits(i) ? s.slots[i].get() : nullptr;
    if (!state || state->dead) continue;
    // Counted before JumpTo, which may kill it itself; Kill then returns at once. A tween in a
    // sequence is killed without being completed.
    ++count;
    if (complete && !state->parent && !state->IsEndless()) JumpTo(*state, state->Total(), true);
    state->Kill();
  }
  return count;
}

}  // namespace

int KillTweens(const Object* target, bool complete) {
  if (!target) return 0;
  const Ref<Object> wanted(const_cast<Object*>(target));
  return KillAll(complete, [&](size_t slot) { return s.targets[slot] == wanted; });
}

int KillTweens(std::string_view id, bool complete) {
  if (id.empty()) return 0;
  return KillAll(complete, [&](size_t slot) { return s.slots[slot] && s.slots[slot]->id == id; });
}

}  // namespace engine
