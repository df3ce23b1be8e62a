#pragma once
// The services outside the game at which a player can sign in, each by a page of its own. The phone's layer hands them
// in before the game starts; without one, nobody signs in. The game asks account/ThirdPartyLoginManager.h, not this.
#include <functional>
#include <optional>
#include <string>

#include "core/NamedEnum.h"
#include "core/OutsideService.h"

namespace app {

// Players and servers keep them: neither rename nor renumber.
NAMED_ENUM(LoginChannelType, int32_t, none = -1, facebook, apple, google_play_games, google, email_deprecated,
           Max)

// Who somebody is there.
struct SignedInPerson {
  std::string uid, name, email, head_url;
  std::string access_token;     // proves to the account server who it is
  int64_t expiration_date = 0;  // of the proof, in seconds since 1970; 0: never
};

class SignInChannel : public core::OutsideService<SignInChannel, class NoSignIn> {
 public:
  virtual bool IsInitialized(LoginChannelType) = 0;                    // this phone has the service
  virtual std::optional<SignedInPerson> Person(LoginChannelType) = 0;  // who is signed in there
  // Opens the service's page. The answer may come from any thread, or never; nobody: the player has left it.
  virtual void SignIn(LoginChannelType, std::function<void(std::optional<SignedInPerson>)> answer) = 0;
  virtual void SignOut(LoginChannelType) = 0;
};

class NoSignIn : public SignInChannel {
 public:
  bool IsInitialized(LoginChannelType) override { return false; }
  std::optional<SignedInPerson> Person(LoginChannelType) override { return {}; }
  void SignIn(LoginChannelType, std::function<void(std::optional<SignedInPerson>)> answer) override {
    answer({});
  }
  void SignOut(LoginChannelType) override {}
};

}  // namespace app
