#pragma once
// What signing in and looking for a player on another kind of phone have in common. Each step is a task, is told all by
// its attempt, and nothing changes before the last of its questions has been answered.
#include <optional>

#include "account/QNLoginManager.h"
#include "account/ThirdPartyLoginManager.h"

namespace account {

struct SignInAttempt {
  LoginChannelType channel = LoginChannelType::none;
  app::SignedInPerson person;
  bool isUnasked = false;     // the player knows nothing of it yet, and plays on meanwhile
  bool isTurnedDown = false;  // he has been asked before: it is linked only if it leads to him already
  bool isFree = false;        // he has no account there
};

void PromiseGift();  // for the first sign-in that works

// Turns over home, whose own pop-ups wait as well.
struct Waiting {
  Waiting();
  ~Waiting();
  Waiting(const Waiting&) = delete;
};

void SayTryAgain();

// Nobody: the player has left the service's page, or it doesn't answer.
engine::Task<std::optional<app::SignedInPerson>> AskService(LoginChannelType channel);

// Links the account to this phone's player, or lets him choose when it is another one's.
engine::Task<SignInEnd> FindPlayerOf(SignInAttempt attempt);
// The same, after a look at the other kind of phone.
engine::Task<SignInEnd> FindProgressElsewhereOf(SignInAttempt attempt);
// Between this phone's player and the one of that login.
engine::Task<SignInEnd> ChooseBetweenPlayers(LoginFlowResult<LoginResponseUserData> login,
                                             SignInAttempt attempt);

}  // namespace account
