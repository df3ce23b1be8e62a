#pragma once
// Players at home, on one phone or another, with a server behind them:
//
//   struct CloudTest : testing::Test, tests::Phones {};
//   TEST_F(CloudTest, ...) {
//     ASSERT_TRUE(SignsIn());
//     PlayUpTo(214, 3120), ASSERT_TRUE(Uploads());
//     TakePhone(NewPhone());                       // a new one in the same hands: its device has the same name
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "support/Player.h"
#include "support/Server.h"

namespace tests {

struct Phones : PlayerData {
  Server server;
  std::string heard;
  engine::LogCapture log;

  Phones();
  ~Phones();

  static void TurnOn(const std::string& device);
  static void TurnOff();
  std::string NewPhone();  // its folder
  static void TakePhone(const std::string& folder, const std::string& device = "one");

  template <class Condition>
  static bool Comes(Condition condition, double seconds = 20) {
    const double end = engine::Time::Real() + seconds;
    while (!condition() && engine::Time::Real() < end) LetTimePass();
    return condition();
  }
  static bool IsInStep();
  static bool SignsIn() { return Comes(&IsInStep); }  // to the server, by the device's name
  static bool Uploads();                              // all that has changed has arrived

  static void PlayUpTo(int level, int coins) { user().MaxLevel = level, user().Gems = coins; }
  static void LetTimePass();  // a step

 private:
  std::vector<std::string> m_folders;
};

}  // namespace tests
