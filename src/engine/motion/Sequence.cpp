/*
 * Plays tweens and callbacks on one common timeline, which is itself the change of a tween. The
 * handle's methods find that tween's state and add items, kept in order of time, while its
 * duration grows to hold them. As the tween runs, MoveTo carries the time on to the items,
 * forwards or backwards.
 */
#include "engine/motion/Sequence.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/motion/SequenceChange.h"

namespace engine {

// ---------------------------------------------------------------- what it holds

void SequenceChange::Insert(Item item) {
  // Goes behind items at the same time, so these run in the order they were added.
  auto place =
      std::find_if(m_items.begin(), m_items.end(), [&](const Item& other) { return other.at > item.at; });
  m_items.insert(place, std::move(item));
}

void SequenceChange::Add(double at, TweenState& tween) {
  // An endless tween would leave the sequence without an end, so it plays one round.
  if (tween.IsEndless()) tween.loops = 1;
  tween.parent = owner;
  Insert({at, &tween, {}});
  owner->duration = std::max(owner->duration, at + tween.delay + tween.Total());
}

void SequenceChange::Add(double at, Tween::Callback call) {
  Insert({at, nullptr, std::move(call)});
  owner->duration = std::max(owner->duration, at);
}

void SequenceChange::Delay(double seconds) {
  // Moves the items by the difference from the delay before, so setting it twice doesn't add up:
  // from 0.5 to 2 they shift by 1.5.
  double change = seconds - std::exchange(m_delay, seconds);
  for (Item& item : m_items) item.at += change;
  lastAppended += change;
  owner->duration += change;
}

void SequenceChange::MoveTo(double time, bool tell) {
  if (time >= m_time) {
    MoveForward(time, tell);
  } else {
    MoveBack(time);
  }
}

void SequenceChange::MoveForward(double time, bool tell) {
  m_time = time;
  for (Item& item : m_items) {
    // Items are in order of time, so all after this one are still to come, too.
    if (item.at > time + TweenState::kGrace) return;
    if (item.done) continue;
    if (!item.tween) {
      // Marked before the call, so that it can't run twice if the callback moves the sequence
      // itself. Without tell it counts as done though it was not called.
      item.done = true;
      if (tell) Guarded("a sequence's callback", item.call);
    } else if (item.tween->dead) {
      item.done = true;
    } else if (item.tween->IsTargetGone()) {
      item.tween->Kill();
    } else if (double own = time - item.at - item.tween->delay; own > -TweenState::kGrace) {
      item.tween->Advance(std::max(0.0, own), tell);
      item.done = item.tween->complete;
    }
    // A callback or a tween just advanced may have killed the whole sequence.
    if (owner->dead) return;
  }
}

void SequenceChange::MoveBack(double time) {
  m_time = time;
  // Goes from the last to the first, so that where several tweens set the same value, the earliest
  // has the final word.
  for (auto item = m_items.rbegin(); item != m_items.rend(); ++item) {
    TweenState* tween = item->tween;
    if (!tween) {
      if (item->at >= time) item->done = false;
      continue;
    }
    double begin = item->at + tween->delay;
    // Skips what has not begun or was already over at the new time. Going back from 5 to 2, a
    // tween from 1 to 3 is advanced to 1 of its own time; going back to 0.5, it returns to its
    // beginning.
    if (tween->dead || !tween->began || begin + tween->Total() <= time) continue;
    item->done = false;
    if (tween->IsTargetGone()) continue;
    if (begin >= time) {
      tween->GoBack(false);
    } else {
      tween->Advance(time - begin, false);
    }
  }
}

void SequenceChange::ReadAnew() {
  for (Item& item : m_items) {
    if (!item.tween) continue;
    item.tween->began = false;
    if (item.tween->sequence) item.tween->sequence->ReadAnew();
  }
}

void SequenceChange::KillAll() {
  for (Item& item : m_items) {
    if (item.tween) item.tween->Kill();
  }
}

void SequenceChange::FreeAll() {
  for (Item& item : m_items) {
    if (item.tween) item.tween->Free();
  }
}

// ---------------------------------------------------------------- the handle

namespace {

template <class Do>
void Change(const Sequence& sequence, Do change) {
  TweenState* state = TweenState::Find(sequence);
  // A handle whose tween is gone changes nothing. The duration is handed over as it was before the
  // change, which is where Append puts its tween.
  if (state) change(*state->sequence, state->duration);
}

void AddTween(SequenceChange& items, double at, Tween tween) {
  TweenState* state = TweenState::Find(tween);
  // Refuses a tween that is gone, the sequence itself, and one that already belongs to another
  // sequence.
  if (state && state != items.owner && !state->parent) items.Add(at, *state);
}

}  // namespace

Sequence MakeSequence() {
  auto change = std::make_unique<SequenceChange>();
  // Taken before the pointer is moved away; the object itself stays where it is.
  SequenceChange& items = *change;
  Sequence sequence;
  static_cast<Tween&>(sequence) = TweenState::Create(std::move(change), 0, nullptr);
  TweenState& state = *TweenState::Find(sequence);
  state.sequence = &items;
  state.ease = Ease::Linear;
  items.owner = &state;
  return sequence;
}

Sequence Sequence::Append(Tween tween) const {
  Change(*this, [&](SequenceChange& items, double end) {
    // Remembered for Join: after appending 1 second and then 2 seconds, a joined tween starts at
    // 1, together with the second.
    items.lastAppended = end;
    AddTween(items, end, tween);
  });
  return *this;
}

Sequence Sequence::Join(Tween tween) const {
  Change(*this, [&](SequenceChange& items, double) { AddTween(items, items.lastAppended, tween); });
  return *this;
}

Sequence Sequence::Insert(float at, Tween tween) const {
  Change(*this, [&](SequenceChange& items, double) { AddTween(items, at, tween); });
  return *this;
}

Sequence Sequence::AppendInterval(float seconds) const {
  Change(*this, [&](SequenceChange& items, double end) {
    // A tween joined after an interval starts with the interval, not after it.
    items.lastAppended = end;
    items.owner->duration += std::max(0.0f, seconds);
  });
  return *this;
}

Sequence Sequence::AppendCallback(Callback call) const {
  // Leaves lastAppended alone, so a Join after the callback still goes with the tween or interval
  // before it.
  Change(*this, [&](SequenceChange& items, double end) { items.Add(end, std::move(call)); });
  return *this;
}

Sequence Sequence::InsertCallback(float at, Callback call) const {
  Change(*this, [&](SequenceChange& items, double) { items.Add(at, std::move(call)); });
  return *this;
}

}  // namespace engine
