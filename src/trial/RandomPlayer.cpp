/*
 * Plays the game by chance until the time is up, then quits. Start hooks Report to the quitting
 * loop and sets Play going, which repeats one round: see whether the player is stuck, note the
 * window on top, let Act do one thing, wait a little. The chances here come from the one seeded
 * m_luck, so one draw more or less changes all that follows. IsStuck relies on m_seen, which Play
 * fills, and on m_moves, which MakeMove counts.
 */
#include "trial/RandomPlayer.h"

#include <algorithm>
#include <cstdio>

#include "app/StartGuard.h"
#include "board/moves/FSM.h"
#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/window/Window.h"
#include "level/LevelManager.h"
#include "level/MachinePlayer.h"
#include "player/User.h"
#include "trial/Deeds.h"
#include "ui/core/GUIManager.h"

namespace app {

using engine::Vec2;
using engine::WindowEvent;
using level::LevelManager;
using player::User;
using Kind = engine::WindowEvent::Kind;

void RandomPlayer::Start(float seconds, int seed) {
  // Made once and never deleted, since the loop's hooks and the running Play keep pointing to it.
  // A second call would get the same player, with the first seconds and seed.
  static RandomPlayer& player = *new RandomPlayer(seconds, seed);
  engine::Loop::Quitting().Add(engine::On<&RandomPlayer::Report>(&player));  // some button may end the game
  player.m_longFrames.Watch();
  player.Play().Start();
}

static std::string DescribeLevel() {
  const LevelManager& level = LevelManager::Instance();
  const board::FSM& moves = board::FSM::Instance();
  return engine::Format("{}: its state is {} and {}, {} moves are left, {} after step {}\n",
                        level.CurrentLevelScriptable().LevelFileName, int(level.GameState()),
                        int(level.State), level.CurrentLevelLimit(), moves.IsFinished() ? "at rest" : "busy",
                        int(moves.LastState()));
}

engine::Task<> RandomPlayer::Play() {
  m_began = m_lookedAt = engine::Time::Scaled();
  while (engine::Time::Scaled() - m_began < m_seconds) {
    const std::string window = ui::GUIManager::Instance().GetTopUIName();
    if (IsStuck())
      co_return StartGuard::Fail("Nothing leads on from " + window + ". In reach:\n" + DescribeButtons() +
                                 DescribeLevel());
    ++m_windows[window];
    m_seen.insert(window);
    ++m_actions;
    Act();
    // One pause in four may last up to three seconds, so that animations can finish; the others
    // stay below 0.4, so that taps also fall into the middle of them.
    co_await engine::Seconds(m_luck.Next(4) == 0 ? m_luck.Next(0.0f, 3.0f) : m_luck.Next(0.0f, 0.4f));
  }
  engine::Loop::Quit();
}

void RandomPlayer::Act() {
  User& user = User::Instance();
  if (user.Gems < 10'000) user.Gems = 100'000;
  if (user.MiniBuildCurrencyCount < 100) user.MiniBuildCurrencyCount = 1000;
  if (user.Lives < 1) user.Lives = 5;
  if (ui::GUIManager::Instance().GetTopUIName() == "UICtrlDeleteAccount")
    return PressBack();  // it ends the game
  // Of the thousand numbers, 0 to 2 go away and 3 to 19 go back. From 20 on an odd one tries the
  // guide first. Then 20 to 99 drag, 100 to 299 tap anywhere, and 300 to 899 make a move if a
  // level is ready with moves left; the rest tap a button. So 451 tries the guide, then a move,
  // and outside a level a button.
  const int choice = m_luck.Next(1000);
  if (choice < 3) return GoAwayForHours();
  if (choice < 20) return PressBack();
  if (choice % 2 && FollowGuide()) return;
  if (choice < 100) return Swipe(AnyPlace(), AnyPlace());
  if (choice < 300) {
    const Vec2 place = AnyPlace();
    return Swipe(place, place);
  }
  const LevelManager& level = LevelManager::Instance();
  if (choice < 900 && level.IsReady() && level.CurrentLevelLimit() > 0) return MakeMove();
  TapSomeButton();
}

Vec2 RandomPlayer::AnyPlace() {
  const Vec2 size = engine::Window::Size();
  return {m_luck.Next(0.0f, size.x), m_luck.Next(0.0f, size.y)};
}

void RandomPlayer::Swipe(Vec2 from, Vec2 to) {
  engine::Input::Feed({.kind = Kind::PointerDown, .position = from, .pointer = 0});
  // Without a move between down and up it is a tap, which is how the callers with two equal places
  // use it.
  if (from != to) engine::Input::Feed({.kind = Kind::PointerMove, .position = to, .pointer = 0});
  engine::Input::Feed({.kind = Kind::PointerUp, .position = to, .pointer = 0});
}

// One that can be reached, of those that are there.
std::optional<Vec2> RandomPlayer::SomeButton() {
  const auto buttons = engine::Scene::All<engine::Selectable>();
  // Ten draws, not a full search: with few buttons in reach it may find none, and then this turn
  // passes without a tap.
  for (int tries = 0; tries < 10 && !buttons.empty(); ++tries) {
    const engine::Node& button = buttons[size_t(m_luck.Next(int(buttons.size())))]->GetNode();
    if (IsInReach(button)) return engine::Canvas::MiddleOnScreen(button);
  }
  return std::nullopt;
}

// Now and then two at once.
void RandomPlayer::TapSomeButton() {
  const std::optional<Vec2> first = SomeButton();
  if (!first) return;
  if (m_luck.Next(20) > 0) return Swipe(*first, *first);
  TapBoth(*first, SomeButton().value_or(*first)).Start();
}

void RandomPlayer::MakeMove() {
  LevelManager& level = LevelManager::Instance();
  // While the board is still busy the turn passes, too; Act doesn't choose again.
  if (!board::FSM::Instance().IsFinished()) return;
  const board::MatchTipsData move = level::MachinePlayer().Choose(level);
  if (!move.Orign) return;
  level::MachinePlayer::Play(level, move);
  ++m_moves;
}

void RandomPlayer::GoAwayForHours() {
  const int hours = m_luck.Next(1, 30);
  GoAwayFor(hours);
  // Must follow the going away: it starts the frame's measure afresh, so the work done for the
  // absence isn't listed as a long frame.
  m_longFrames.LeaveOut();
  m_hoursAway += hours;
}

// For minutes no move was made, and nothing was to be seen but a window or two and their hints.
bool RandomPlayer::IsStuck() {
  constexpr double kPatience = 400;  // seconds
  constexpr size_t kFew = 3;
  // Judges one span of 400 seconds at a time and then starts the next, whatever the outcome. Three
  // windows without a new move mean stuck; a fourth window or a single move is enough to go on.
  if (engine::Time::Scaled() - m_lookedAt < kPatience) return false;
  const bool isStuck = m_seen.size() <= kFew && m_moves == m_movesThen;
  m_seen.clear();
  m_movesThen = m_moves;
  m_lookedAt = engine::Time::Scaled();
  return isStuck;
}

void RandomPlayer::Report() {
  std::printf(
      "%d actions and %d moves in %.2f hours of play, %d hours away, up to level %d. On top, how often:\n",
      m_actions, m_moves, (engine::Time::Scaled() - m_began) / 3600, m_hoursAway,
      User::Instance().MaxLevel.Get());
  for (const auto& [window, times] : m_windows) std::printf("%7d %s\n", times, window.c_str());
  std::puts(m_longFrames.Describe().c_str());
}

}  // namespace app
