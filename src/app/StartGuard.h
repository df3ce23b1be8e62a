#pragma once
// What must succeed for the game to begin. When it fails, the program ends with a message, in place of a
// screen on which nothing happens.
//
//   StartGuard::Run(Load());
#include <string>

#include "engine/loop/Task.h"

namespace app {

class StartGuard {
 public:
  static void Run(engine::Task<> step);
  static void Fail(const std::string& reason);
  static const std::string& Failure() { return s_failure; }  // empty while all is well

 private:
  static engine::Task<> Watch(engine::Task<> step);
  static inline std::string s_failure;
};

}  // namespace app
