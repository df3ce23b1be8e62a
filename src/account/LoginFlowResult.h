#pragma once
// How a step of signing in ended.
#include <string>

namespace account {

template <class T>
struct LoginFlowResult {
  bool Success = false;
  T Data{};
  std::string ErrorMessage;

  static LoginFlowResult Failed(std::string why) { return {.ErrorMessage = std::move(why)}; }
};

}  // namespace account
