/*
 * Checks who hears a notice of EventDispatcher, in which order, and what happens when listeners
 * change or fail in the midst of it. Three players append to one shared string, which therefore
 * records both the hearers and their order. The hook that a player runs after writing lets a test
 * throw, add or remove listeners, or notify again while a notice is under way.
 */
#include "core/EventDispatcher.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/base/Log.h"

namespace {

using core::Event;
using core::EventDispatcher;
using engine::On;

constexpr Event<int> kScored{"TestScored"};
// Same name as kScored but other argument types, for a notice that the registered listeners can't
// take.
constexpr Event<int, std::string> kScoredOther{"TestScored"};
constexpr Event<int, float, std::string, bool> kLong{"TestLong"};

struct Player {
  std::string* heard;
  char name;
  std::function<void()> then = [] {};
  void OnScored(int points) {
    *heard += name + std::to_string(points) + " ";
    then();
  }
  void OnLong(int a, float b, const std::string& c, bool d) {
    *heard += std::to_string(a) + std::to_string(int(b)) + c + std::to_string(d);
  }
};

struct EventDispatcherTest : testing::Test {
  std::string heard;
  Player a{&heard, 'A'}, b{&heard, 'B'}, c{&heard, 'C'};
  engine::LogCapture log;

  void Listen(Player& player) { EventDispatcher::AddListener(kScored, On<&Player::OnScored>(&player)); }
  void Leave(Player& player) { EventDispatcher::RemoveListener(kScored, On<&Player::OnScored>(&player)); }
  std::string Heard(int points) {
    heard.clear();
    EventDispatcher::Notify(kScored, points);
    return heard;
  }
  void SetUp() override { Listen(a), Listen(b), Listen(c); }
  // Some tests have removed players by now, so removing an absent listener has to be accepted.
  void TearDown() override { Leave(a), Leave(b), Leave(c); }
};

TEST_F(EventDispatcherTest, LastAddedHearsFirstAndAFailureStopsNobody) {
  EXPECT_EQ(Heard(1), "C1 B1 A1 ");
  b.then = [] { throw std::runtime_error("no ball"); };
  EXPECT_EQ(Heard(2), "C2 B2 A2 ");
  // The exception ends in the log with its type and text, and A, who comes after B, still hears.
  ASSERT_EQ(log.Lines().size(), 1u);
  EXPECT_EQ(log.Lines()[0].text, "Event::notify: event=TestScored\nstd::runtime_error: no ball");
}

TEST_F(EventDispatcherTest, ASecondRegistrationIsRefused) {
  Listen(b);
  ASSERT_EQ(log.Lines().size(), 1u);
  EXPECT_EQ(log.Lines()[0].text, "duplicate eventname:TestScored funcname:OnScored");
  // One removal is enough, because the refused second registration left no entry behind.
  Leave(b);
  EXPECT_EQ(Heard(1), "C1 A1 ");
}

TEST_F(EventDispatcherTest, EachLiveListenerHearsOnceWhateverChangesMeanwhile) {
  // C is heard first and removes A before its turn, so A misses this very notice.
  c.then = [&] { Leave(a); };
  EXPECT_EQ(Heard(1), "C1 B1 ");
  // A is added during the notice and waits for the next one, where it comes first as the latest
  // added.
  c.then = [&] { Leave(c), Listen(a); };
  EXPECT_EQ(Heard(2), "C2 B2 ");
  EXPECT_EQ(Heard(3), "A3 B3 ");
  a.then = [&] { Leave(a), Leave(b), Listen(b); };  // b is new again, and so waits
  EXPECT_EQ(Heard(4), "A4 ");
  EXPECT_EQ(Heard(5), "B5 ");
  b.then = [&] {
    // Emptied before notifying again, or the inner notice would run this hook without end.
    b.then = [] {};
    EventDispatcher::Notify(kScored, 7);
  };
  EXPECT_EQ(Heard(6), "B6 B7 ");
}

TEST_F(EventDispatcherTest, ANoticeWithOtherArgumentsReachesNobodyAndIsLogged) {
  EventDispatcher::Notify(kScoredOther, 1, "x");
  EXPECT_EQ(heard, "");
  // One line for each of the three listeners whose arguments don't match.
  EXPECT_EQ(log.Lines().size(), 3u);
}

TEST_F(EventDispatcherTest, ValuesArriveInOrder) {
  EventDispatcher::AddListener(kLong, On<&Player::OnLong>(&a));
  EventDispatcher::Notify(kLong, 1, 2.0f, "three", true);
  EventDispatcher::RemoveListener(kLong, On<&Player::OnLong>(&a));
  EventDispatcher::Notify(kLong, 5, 6.0f, "seven", true);
  EXPECT_EQ(heard, "12three1");
}

}  // namespace
