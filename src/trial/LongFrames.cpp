/*
 * Measures how much processor time the main thread spends from one frame tick to the next, and
 * keeps the worst frames with the place the player was in. Watch takes the first reading and hooks
 * OnFrame to the loop. Each tick then closes the frame that began at the one before, judged by the
 * place and curtain saved back then, and saves both anew. Describe puts the totals and the list
 * into words.
 */
#include "trial/LongFrames.h"

#include <algorithm>
#include <ctime>

#include "app/AppStateManager.h"
#include "app/UIGameLoading.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "level/LevelManager.h"
#include "ui/core/GUIManager.h"

namespace app {
namespace {

constexpr double kLong = 8;  // ms: a cheap phone takes four times as much
constexpr size_t kListed = 20;

double MainThreadMs() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

std::string Place() {
  std::string place = ui::GUIManager::Instance().GetTopUIName();
  if (AppStateManager::Instance().IsGamePlayState())
    place += " in " + level::LevelManager::Instance().CurrentLevelScriptable().LevelFileName;
  return place;
}

bool IsCurtainClosed() {
  constexpr float kEnd = 0.99f;  // sums of steps stray a little
  return std::ranges::any_of(engine::Scene::All<UIGameLoading>(), [](const UIGameLoading* curtain) {
    const engine::Animator::StateInfo state =
        curtain->Main_ani ? curtain->Main_ani->CurrentState() : engine::Animator::StateInfo();
    return state.IsName("Close") && state.normalizedTime > kEnd;
  });
}

}  // namespace

void LongFrames::Watch() {
  m_began = MainThreadMs();
  m_place = Place();
  engine::Loop::FrameTicks().Add(engine::On<&LongFrames::OnFrame>(this));
}

void LongFrames::LeaveOut() { m_began = MainThreadMs(); }

void LongFrames::OnFrame() {
  const double ms = MainThreadMs() - m_began;
  const std::string before = std::exchange(m_place, Place());
  const bool wasClosed = std::exchange(m_isCurtainClosed, IsCurtainClosed());
  ++m_frames;
  // The comparison adds 1 or 0: a frame of 9 ms counts, one of exactly 8 ms or one begun behind a
  // closed curtain doesn't.
  m_long += ms > kLong && !wasClosed;
  m_longest.push_back(
      {ms, engine::Time::Scaled() / 3600, before == m_place ? before : before + " > " + m_place});
  if (wasClosed) m_longest.back().place += ", behind the curtain";
  std::ranges::sort(m_longest, std::greater(), &Frame::ms);
  // Only one frame comes in per tick, so dropping the last after sorting is enough to hold the
  // list at twenty.
  if (m_longest.size() > kListed) m_longest.pop_back();
  // Read again, so that the sorting and the texts above aren't charged to the next frame.
  m_began = MainThreadMs();
}

std::string LongFrames::Describe() const {
  std::string text = engine::Format(
      "{} of {} frames in sight kept the main thread busy for more than {:.0f} ms. The longest:", m_long,
      m_frames, kLong);
  for (const Frame& frame : m_longest)
    text += engine::Format("\n{:7.1f} ms after {:.3f} hours: {}", frame.ms, frame.hour, frame.place);
  return text;
}

}  // namespace app
