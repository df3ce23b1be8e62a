/*
 * Plays the flows of a name and steers them on their way. Play makes a Run, which counts the steps
 * of its flows and starts the first ones; whenever a step ends, its children begin, and when none
 * is left the callback is told. A Run stays in m_runs after its end, so that it can still be
 * rewound, until the next Play of that name replaces it. Values given from code are written into
 * the flows, and steps already started with the old value are marked, so that rewinding leaves
 * them alone.
 */
#include "engine/motion/TweenGraphView.h"

#include <deque>

#include "engine/base/Log.h"

namespace engine {

// One playing of the flows of a name. Its tweens keep it, so that it ends well when it is replaced in one of
// their callbacks.
class TweenGraphView::Run : public std::enable_shared_from_this<Run> {
 public:
  Run(TweenGraphView& view, std::string id, Callback callBack)
      : m_view(view), m_id(std::move(id)), m_callBack(std::move(callBack)) {}

  void Play() {
    // Everything is counted before anything starts: a step without a tween ends inside Start, and
    // with a partial count the end could be told too early.
    for (const TweenFlow& flow : m_view.flows) {
      if (flow.id != m_id) continue;
      for (const TweenFlowNode& node : flow.steps) m_left += node.Count();
    }
    for (const TweenFlow& flow : m_view.flows) {
      if (flow.id == m_id) Start(flow.steps);
    }
    // For flows without steps, where no EndStep would tell the end. If it was told already, the
    // callback is gone and nothing happens.
    TellEnd();
  }

  bool IsPlaying(bool includeInfiniteLoop) const {
    for (const Started& step : m_started) {
      if (step.unit.tween.IsPlaying() && (includeInfiniteLoop || !IsEndless(step))) return true;
    }
    return false;
  }
  bool IsPaused() const { return m_isPaused; }
  void SetPaused(bool isPaused) {
    m_isPaused = isPaused;
    for (const Started& step : m_started) {
      // Tweens that have ended aren't set going again. An endless one is done after its first
      // round but still runs, so it is paused and resumed with the rest.
      if (step.isDone && !IsEndless(step)) continue;
      if (isPaused) {
        step.unit.tween.Pause();
      } else {
        step.unit.tween.Play();
      }
    }
    ApplySpeed();
  }
  void ApplySpeed() {
    const float scale = m_view.GetTimeScale(m_id);
    for (const Started& step : m_started) {
      step.unit.tween.SetTimeScale(scale);
      // Such a figure doesn't stop with the tween, so a pause has to give it speed 0. With a scale
      // of 2 it gets 0 when paused and 2 again when resumed.
      if (step.unit.setSpeed) step.unit.setSpeed(m_isPaused ? 0 : scale);
    }
  }

  // What a step starts on its way is ended as well.
  void Finish() {
    m_isFinishing = true;
    // Goes by index and asks the size each time, as ending a step adds its children to m_started,
    // which would break the iterators of a range loop.
    for (size_t i = 0; i < m_started.size(); ++i) FinishNow(i);
    m_isFinishing = false;
  }

  void MarkChanged(const TweenFlowNode* node = nullptr) {  // null: all of it
    // Reaches only steps that have started; one that begins later reads the new value anyway.
    for (Started& step : m_started) step.isChanged |= !node || step.node == node;
  }

  // Ends it, with everything back to where it stood but for what was changed since.
  void Rewind() {
    // Set before any tween is touched, so that callbacks coming from here find the run over and
    // start no children.
    m_isOver = true;
    // Last step first, since several may have changed the same thing. If one scaled from 1 to 0.6
    // and the next from 0.6 to 2, going back gives 0.6 and then 1.
    for (size_t i = m_started.size(); i-- > 0;) {
      Started& step = m_started[i];
      // Taken out of the step, so that a second Rewind, such as the one in Play, doesn't run it
      // again.
      const auto rewind = std::exchange(step.unit.rewind, nullptr);
      if (step.isChanged) continue;
      const Tween& tween = step.unit.tween;
      if (step.unit.isFrom) {
        tween.GoTo(tween.Duration(false));  // it ends where things stood
      } else {
        tween.Rewind();
      }
      if (rewind) rewind();
    }
    End();
  }

  void End() {
    // Must come before Kill, whose OnKill leads to EndStep and would otherwise begin the children.
    // It also means that a run ended here no longer calls its callback.
    m_isOver = true;
    for (const Started& step : m_started) {
      step.unit.tween.Kill();
      if (step.unit.setSpeed) step.unit.setSpeed(1);
    }
  }

 private:
  struct Started {
    // Points into the view's flows, so their nodes must stay in place as long as the run is kept.
    const TweenFlowNode* node;
    TweenUnit unit;
    // Has been counted as ended; the tween of an endless step runs on all the same.
    bool isDone = false;
    bool isChanged = false;  // it was given another value since
  };
  // m_isOver is asked first: a tween may keep the run longer than the view lives, and after End
  // m_view must not be touched.
  bool IsOver() const { return m_isOver || !m_view.IsAlive(); }
  static bool IsEndless(const Started& step) { return step.unit.tween.Loops() < 0; }

  void Start(const std::vector<TweenFlowNode>& nodes) {
    for (const TweenFlowNode& node : nodes) {
      // Asked before each node, as the step before it may have led to a Rewind, for instance
      // through OnEvent.
      if (!IsOver()) Start(node);
    }
  }

  // One that fails lets those after it begin.
  void Start(const TweenFlowNode& node) {
    const size_t index = m_started.size();
    // Listed before it starts, so that the index is fixed and its children come after it, which
    // the order in Rewind relies on. If Start throws, the unit stays empty and the step ends at
    // once below.
    m_started.push_back({&node, {}});
    const bool isSound = Guarded("a step of the flow " + m_id, [&] {
      m_started[index].unit = std::visit([](const auto& step) { return step.Start(); }, node.step);
    });
    // Told from here because the step itself knows no view.
    if (const auto* event = std::get_if<EventReference>(&node.step); event && isSound) {
      m_view.OnEvent.Notify("OnEvent", *event->Event, *event->Parameter);
    }
    const Tween& tween = m_started[index].unit.tween;
    if (!tween) return EndStep(index);
    const auto end = [run = shared_from_this(), index] { run->EndStep(index); };
    // An endless one counts after its first round. One whose target is destroyed ends with it.
    tween.SetAutoKill(false).OnStepComplete([=, this] {
      // Comes after every round. With three rounds nothing happens here and OnComplete ends the
      // step; an endless one never completes, and EndStep ignores its later rounds.
      if (IsEndless(m_started[index])) end();
    });
    // Both may come for one step; EndStep counts only the first.
    tween.OnComplete(end).OnKill(end);
    ApplySpeed();
    if (m_isFinishing) FinishNow(index);
  }

  void FinishNow(size_t index) {
    const Tween tween = m_started[index].unit.tween;
    if (m_started[index].isDone) return;
    if (IsEndless(m_started[index])) {
      // It has no end to be completed to, so it goes to the end of one round.
      tween.GoTo(tween.Duration(false), true);
    } else {
      tween.Complete();
    }
  }

  // Ends a step once, however often it is called. In the header's example m_left begins at 4;
  // Prepare makes it 3 and starts its two children, and the callback waits until those and the
  // event have ended too.
  void EndStep(size_t index) {
    if (IsOver() || std::exchange(m_started[index].isDone, true)) return;
    const TweenFlowNode& node = *m_started[index].node;
    if (IsEndless(m_started[index])) {
      // An endless step with two steps after it takes off 3, so the end can be told while it still
      // runs.
      m_left -= node.Count();  // what comes after it never begins
    } else {
      --m_left;
      Start(node.children);
    }
    TellEnd();
  }

  void TellEnd() {
    if (IsOver() || m_left > 0) return;
    // Taken out before the call, so that it is called once at most, even if the call leads back
    // here.
    if (const Callback call = std::exchange(m_callBack, nullptr))
      Guarded("the end of the flow " + m_id, call);
  }

  TweenGraphView& m_view;  // ends this before it goes
  std::string m_id;
  Callback m_callBack;
  std::deque<Started> m_started;  // in their order
  int m_left = 0;                 // steps that haven't ended
  bool m_isPaused = false, m_isFinishing = false, m_isOver = false;
};

// ---------------------------------------------------------------- flows

void TweenGraphView::OnStarted() {
  std::vector<std::string> ids;
  for (const TweenFlow& flow : flows) {
    if (flow.autoPlay) ids.push_back(flow.id);
  }
  // Two such flows with the id "fly" put it in the list twice. The first Play starts both, and
  // Find then skips the second, as it does a flow that code has played before.
  for (const std::string& id : ids) {
    if (!Find(id)) Play(id);
  }
}

TweenGraphView::~TweenGraphView() {
  // Things stay where they are; only the tweens are killed, and the runs are told not to use the
  // view again.
  for (const auto& [id, run] : m_runs) run->End();
}

// Null if the name was never played. A run that has ended is found as well, and the pointer holds
// only until another Play replaces it.
TweenGraphView::Run* TweenGraphView::Find(std::string_view tweenId) const {
  const auto found = m_runs.find(tweenId);
  return found == m_runs.end() ? nullptr : found->second.get();
}

bool TweenGraphView::Play(std::string_view tweenId, Callback callBack) {
  const std::string id(tweenId);
  const bool hasFlow = !id.empty() && std::any_of(flows.begin(), flows.end(),
                                                  [&](const TweenFlow& flow) { return flow.id == id; });
  if (!hasFlow) return false;
  if (IsPlaying(id)) {
    LogWarning(id + " is already in the play queue; duplicate playback skipped");
    return false;
  }
  const auto run = std::make_shared<Run>(*this, id, std::move(callBack));
  // The old run goes back before the new one starts, because steps read their starting positions
  // when they begin: a node that flew from 0 to 10 flies from 0 again.
  if (const auto before = std::exchange(m_runs[id], run)) before->Rewind();
  run->Play();
  return true;
}

bool TweenGraphView::IsPlaying(std::string_view tweenId, bool includeInfiniteLoop) const {
  const Run* run = Find(tweenId);
  return run && run->IsPlaying(includeInfiniteLoop);
}

bool TweenGraphView::IsPause(std::string_view tweenId) const {
  const Run* run = Find(tweenId);
  return run && run->IsPaused();
}

bool TweenGraphView::Pause(std::string_view tweenId) {
  Run* run = Find(tweenId);
  if (run) run->SetPaused(true);
  // True if there is a run of this name, even one that has ended.
  return run;
}

bool TweenGraphView::Resume(std::string_view tweenId) {
  Run* run = Find(tweenId);
  if (run) run->SetPaused(false);
  return run;
}

bool TweenGraphView::Finish(std::string_view tweenId) {
  const auto found = m_runs.find(tweenId);
  if (found == m_runs.end()) return false;
  const std::shared_ptr<Run> run = found->second;  // its end may begin another
  run->Finish();
  return true;
}

bool TweenGraphView::Rewind(std::string_view tweenId) {
  Run* run = Find(tweenId);
  if (run) run->Rewind();
  return run;
}

void TweenGraphView::Rewind() {
  for (const auto& [id, run] : m_runs) run->Rewind();
}

void TweenGraphView::Refresh(std::string_view tweenId) {
  // For things moved by other code: the steps started so far are then left as they are by a
  // Rewind.
  if (Run* run = Find(tweenId)) run->MarkChanged();
}

void TweenGraphView::Refresh() {
  for (const auto& [id, run] : m_runs) run->MarkChanged();
}

float TweenGraphView::GetTimeScale(std::string_view tweenId) const {
  const auto found = m_timeScales.find(tweenId);
  // A name's own scale replaces the common one and isn't multiplied with it: with 2 for all and
  // 0.5 for this name it is 0.5.
  return found == m_timeScales.end() ? m_timeScale : found->second;
}

void TweenGraphView::SetTimeScale(float timeScale) {
  m_timeScale = timeScale;
  for (const auto& [id, run] : m_runs) run->ApplySpeed();
}

void TweenGraphView::SetTimeScale(float timeScale, std::string_view tweenId) {
  // Kept without a run too; steps started later ask for it.
  m_timeScales[std::string(tweenId)] = timeScale;
  if (Run* run = Find(tweenId)) run->ApplySpeed();
}

// ---------------------------------------------------------------- values

namespace {

// Calls back with the value of each step that has this name and type, and the step's node.
template <class T, class Nodes, class Call>
void EachValue(Nodes& nodes, std::string_view name, const Call& call) {
  for (auto& node : nodes) {
    std::visit(
        [&](auto& step) {
          step.Fields(step, [&](std::string_view, auto& member) {
            // Fields that aren't a PropertyReference, such as the maps of
            // AnimatorControlReference, have no Type and no name, and are passed over.
            if constexpr (requires { typename std::remove_cvref_t<decltype(member)>::Type; }) {
              using Type = typename std::remove_cvref_t<decltype(member)>::Type;
              // The type must be the same; a float given under a name doesn't reach an int field
              // with that name.
              if constexpr (std::is_same_v<Type, T>) {
                if (member.name == name) call(member.value, node);
              }
            }
          });
        },
        node.step);
    EachValue<T>(node.children, name, call);
  }
}

}  // namespace

template <class T>
bool TweenGraphView::SetValue(std::string_view name, const T& value) {
  bool isThere = false;
  for (TweenFlow& flow : flows) {
    EachValue<T>(flow.steps, name, [&](T& mine, const TweenFlowNode& node) {
      // Changes the flow, not a tween already made from it; the new value counts the next time the
      // step starts.
      mine = value;
      isThere = true;
      if (Run* run = Find(flow.id)) run->MarkChanged(&node);
    });
  }
  return isThere;
}

bool TweenGraphView::SetPropertyValue(std::string_view name, Ref<Node> value) {
  return SetValue(name, value);
}
bool TweenGraphView::SetPropertyValue(std::string_view name, Ref<PathCreator> value) {
  return SetValue(name, value);
}
bool TweenGraphView::SetPropertyValue(std::string_view name, Vec3 value) { return SetValue(name, value); }
bool TweenGraphView::SetPropertyValue(std::string_view name, float value) { return SetValue(name, value); }

template <class T>
T TweenGraphView::GetPropertyValue(std::string_view name) const {
  // If several fields have the name, the last one found counts; if none has, the answer is an
  // empty T.
  T found{};
  for (const TweenFlow& flow : flows) {
    EachValue<T>(flow.steps, name, [&](const T& value, const TweenFlowNode&) { found = value; });
  }
  return found;
}
// The template's body is only in this file, so the types other files may ask for are made here.
template Ref<Node> TweenGraphView::GetPropertyValue(std::string_view) const;
template Ref<PathCreator> TweenGraphView::GetPropertyValue(std::string_view) const;
template Vec3 TweenGraphView::GetPropertyValue(std::string_view) const;
template float TweenGraphView::GetPropertyValue(std::string_view) const;

}  // namespace engine
