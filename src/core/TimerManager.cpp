/*
 * Issues pooled timers and advances them once in each fixed step. CreateTimer starts an idle one
 * and puts it in m_queues; OnFixedUpdate moves it to m_timers, ticks it, and returns it to
 * m_timerPool once it has ended. Stopping only marks a timer, which stays in its list until a step
 * collects it, so callbacks may create and stop timers while the loop runs.
 */
#include "core/TimerManager.h"

#include <stdexcept>

#include "core/GameServices.h"
#include "core/TypeName.h"
#include "core/utils/Numbers.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace core {
namespace {

constexpr int kPreloaded = 280;

std::string WhereItHappened() {
  GameServices& game = GameServices::Current();
  return engine::Format(", user_pseudo_id:{0} user_adid:{1} Level:{2} levelState:{3}", game.PseudoID(),
                        game.AdID(), game.Level(), game.LevelState());
}

}  // namespace

std::string TimerOwner::Describe() const {
  if (!m_address) return {};
  std::string type = TypeName(*m_type);
  if (auto* component = dynamic_cast<engine::Component*>(m_object.Get())) {
    return component->GetNode().Name() + " (" + type + ")";
  }
  return type;
}

void Timer::Start(TimerData data) {
  m_data = std::move(data);
  m_elapsed = 0;
  m_isStart = true;
}

// The callbacks are kept here, since Stop may be called from inside the body, which must not be
// destroyed while it runs.
void Timer::Stop() {
  m_isStart = false;
  m_data.objthis = {};
}

bool Timer::IsDue(float dt) {
  if (m_data.type == TimerType::enConditionLoop || m_data.type == TimerType::enConditionOnce) {
    return m_data.condition();
  }
  m_elapsed += dt;
  if (!Utils::GreaterThanOrEqual(m_elapsed, m_data.interval)) return false;
  // The surplus is dropped. With an interval of 0.5 and steps of 0.2 it fires at 0.6, and next at
  // 1.2, not at 1.0.
  m_elapsed = 0;
  return true;
}

void Timer::Tick(float dt) {
  if (m_data.objthis.IsDestroyed()) return Stop();
  // Stays false when the condition throws, so the body doesn't run.
  bool due = false;
  engine::Guarded("timer condition", [&] { due = IsDue(dt); });
  if (due) engine::Guarded("timer", m_data.body);

  bool loops = m_data.type == TimerType::enLoop || m_data.type == TimerType::enConditionLoop;
  bool goesOn = loops || !due;
  // Asked in every step, also when the body wasn't due. If it throws, goesOn is still true and the
  // loop continues.
  if (loops) engine::Guarded("timer", [&] { goesOn = m_data.keep(); });
  if (goesOn) return;
  // Cleared before the end action, which therefore already sees the timer as finished.
  m_isStart = false;
  if (m_data.end) engine::Guarded("timer end", m_data.end);
}

TimerManager::TimerManager() {
  for (int guid = 0; guid < kPreloaded; ++guid) {
    m_all.emplace_back(new Timer(guid));
    m_timerPool.push_back(m_all.back().get());
  }
}

TimerManager::~TimerManager() = default;

Timer* TimerManager::CreateTimer(TimerData data) {
  bool loops = data.type == TimerType::enLoop || data.type == TimerType::enConditionLoop;
  bool conditional = data.type == TimerType::enConditionLoop || data.type == TimerType::enConditionOnce;
  // Checked here because Tick calls these without looking; only the end action may be missing.
  if (!data.body || (loops && !data.keep) || (conditional && !data.condition)) {
    throw std::invalid_argument("a timer of " + data.objthis.Describe() + " lacks a callback");
  }
  if (m_timerPool.empty()) {
    // The guid is the index in m_all: after the 280 preloaded ones, 0 to 279, the next gets 280.
    // Timers are never taken out of m_all, which keeps issued pointers valid.
    m_all.emplace_back(new Timer(int(m_all.size())));
    m_timerPool.push_back(m_all.back().get());
  }
  Timer* timer = m_timerPool.front();
  m_timerPool.pop_front();
  timer->Start(std::move(data));
  m_queues.push_back(timer);
  return timer;
}

void TimerManager::ForceStopTimer(Timer* timer, TimerOwner obj, bool needCb) {
  const TimerOwner& owner = timer->m_data.objthis;
  // A timer without an owner may be stopped by anybody.
  if (owner && !(owner == obj)) {
    engine::LogError(engine::Format("timer.objthis:{} :{} useCount:{} timer.Guid:{}{}", owner.Describe(),
                                    obj.Describe(), int(timer->m_isStart), timer->m_guid, WhereItHappened()));
    return;
  }
  if (needCb && timer->m_data.body) engine::Guarded("timer", timer->m_data.body);
  timer->Stop();
}

void TimerManager::OnFixedUpdate() {
  float dt = engine::Time::Delta();
  // Done before the loop, so that m_timers doesn't grow under it; what callbacks create waits in
  // m_queues for the next step.
  m_timers.insert(m_timers.end(), m_queues.begin(), m_queues.end());
  m_queues.clear();
  size_t kept = 0;
  for (size_t i = 0; i < m_timers.size(); ++i) {
    Timer* timer = m_timers[i];
    if (timer->m_isStart) timer->Tick(dt);
    if (timer->m_isStart) {
      // Closes the gaps in place and keeps the order: if the second of three has ended, the third
      // moves to index 1 and two remain.
      m_timers[kept++] = timer;
    } else {
      // Releases what the callbacks hold, now that Tick has returned.
      timer->m_data = {};
      m_timerPool.push_back(timer);
    }
  }
  m_timers.resize(kept);
}

// The lists stay filled; the next step brings the stopped timers back to the pool.
void TimerManager::OnQuit() {
  for (Timer* timer : m_timers) timer->Stop();
  for (Timer* timer : m_queues) timer->Stop();
}

}  // namespace core
