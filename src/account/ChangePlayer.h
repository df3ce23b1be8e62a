#pragma once
// Makes this phone another player's: the only way there is. Until it is done, nothing has changed; after it, nothing of
// the player before is left, whose progress is safe in the cloud. The game has to start again then, and fetches the new
// one's.
//
//   const NextPlayer next{.login = login.Data, .channel = channel, .person = person};
//   if (co_await ChangePlayer(next)) AskForRestart();
#include "account/LinkedAccountsData.h"
#include "account/QNLoginManager.h"

namespace account {

struct NextPlayer {
  LoginResponseUserData login;                        // his session, just begun
  LoginChannelType channel = LoginChannelType::none;  // by which he was reached; none: by the phone itself
  app::SignedInPerson person;
  std::string dataFrom = "switch";  // for the reports: or "restore"
  bool endsNewGame = false;         // that the phone has beside an old one: see returning/
  // His progress into the cloud, once that of the one before is there.
  std::function<engine::Task<bool>()> fetch = {};
};

engine::Task<bool> ChangePlayer(NextPlayer next);  // false: the progress of the one before can't be saved now
void AskForRestart();                              // by a window with one button, which nothing else closes

}  // namespace account
