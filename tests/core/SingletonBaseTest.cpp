/*
 * Checks that an instance is made on first use and once, even when several threads ask together,
 * and that a constructor which throws leaves room for another try. Each test has types of its own,
 * because the counters are static and would carry over.
 */
#include "core/SingletonBase.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>
#include <vector>

namespace {

using core::SingletonBase;

struct Slow : SingletonBase<Slow> {
  static inline std::atomic<int> made = 0;
  Slow() {
    // Stretches the construction so that the other threads arrive while it is under way.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    ++made;
  }
};

TEST(SingletonBaseTest, ThreadsThatAskAtOnceGetTheSameObject) {
  // Sized up front, as every thread writes through a reference to its own element and growing
  // would move them.
  std::vector<Slow*> got(8);
  std::vector<std::thread> threads;
  for (Slow*& one : got) threads.emplace_back([&one] { one = &Slow::Instance(); });
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(Slow::made, 1);
  for (Slow* one : got) EXPECT_EQ(one, got[0]);
}

struct Inner : SingletonBase<Inner> {
  int value = 7;
};
struct Outer : SingletonBase<Outer> {
  // Runs while Outer is being made, so one plain lock held for both types would hang here.
  int seen = Inner::Instance().value;
};

TEST(SingletonBaseTest, OneMayMakeAnother) { EXPECT_EQ(Outer::Instance().seen, 7); }

struct Moody : SingletonBase<Moody> {
  static inline int tries = 0;
  Moody() {
    // Counted before the throw, so the failed try and the good one make 2.
    if (++tries == 1) throw std::runtime_error("not now");
  }
};

TEST(SingletonBaseTest, AFailedOneIsTriedAgain) {
  EXPECT_THROW(Moody::Instance(), std::runtime_error);
  EXPECT_NO_THROW(Moody::Instance());
  EXPECT_EQ(Moody::tries, 2);
}

struct Circle : SingletonBase<Circle> {
  Circle() { Circle::Instance(); }
};

TEST(SingletonBaseTest, OneThatNeedsItselfFailsInsteadOfHanging) {
  try {
    Circle::Instance();
    FAIL();
  } catch (const std::logic_error& e) {
    EXPECT_NE(std::string(e.what()).find("Circle"), std::string::npos);
  }
}

}  // namespace
