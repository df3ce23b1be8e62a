#pragma once
// Stands in for the sign-in services. `--sign-in "one, cancelled"` says who signs in there, time after time; the last
// word goes on, and without one everybody is refused:
//
//   one    anna expired (the proof is too old)    cancelled    silent (no answer ever comes)    slow one
//
// As on a phone, whoever is signed in stays so in later runs.
#include <deque>

#include "app/device/SignInChannel.h"

namespace app {

class TrialSignIn : public SignInChannel {
 public:
  explicit TrialSignIn(const std::string& script = {});
  static void Use(const std::string& script);  // for the rest of this run

  bool IsInitialized(LoginChannelType channel) override;
  std::optional<SignedInPerson> Person(LoginChannelType channel) override;
  void SignIn(LoginChannelType channel, std::function<void(std::optional<SignedInPerson>)> answer) override;
  void SignOut(LoginChannelType channel) override;

 private:
  std::deque<std::string> m_script;
};

}  // namespace app
