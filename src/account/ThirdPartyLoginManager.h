#pragma once
// Signing in at a service outside the game, so that the player's progress can be had on other phones, too. All of it
// is led from here, from the tap to its end; windows show what they are given, and answer.
//
//   ThirdPartyLoginManager::Instance().SignIn(LoginChannelType::facebook, LoginClickPage::SettingPage).Start();
//   EventDispatcher::AddListener(event::OnUpdateChannelLoginState, On<&UICtrlTabSetting::RefreshAccount>(this));
//
// One at a time: what is asked for meanwhile ends at once, as Busy. Only what the game does by itself as he comes home is
// waited for.
#include <vector>

#include "account/LinkedAccountsData.h"
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace account {

namespace event {
// Somebody has signed in or out.
inline constexpr core::Event<> OnUpdateChannelLoginState{"OnUpdateChannelLoginState"};
}  // namespace event

// Where the player has tapped.
enum class LoginClickPage {
  SettingPage,
  MapPage,
  GuidePage,
  RankingListPage,
  ChangeFBID,
  Leaderboard,
  ReconnectPopup
};

enum class SignInEnd {
  Busy,         // another one is on its way
  NotSignedIn,  // the player has left the service's page, it didn't answer, or there is no connection
  Linked,       // the account there leads to this phone's player, now or since long
  Kept,         // it leads to another one, and the player stays who he is
  PutOff,       // likewise, but he hasn't said so: the next start asks again
  Switched,     // he is that one after the restart that he is asked for
  Failed        // the server didn't do its part: nothing has changed
};

struct SignInAttempt;

class ThirdPartyLoginManager : public core::SingletonBase<ThirdPartyLoginManager> {
 public:
  void Start();  // once the player's data is there

  bool IsChannelLoggedIn(LoginChannelType channel) const;
  bool IsFacebookLoggedIn() const { return IsChannelLoggedIn(LoginChannelType::facebook); }
  std::vector<LoginChannelType> GetAllLoggedInChannels() const;  // at their services, linked or not

  // --- with all that the player is asked ---
  engine::Task<SignInEnd> SignIn(LoginChannelType channel, LoginClickPage page);
  engine::Task<SignInEnd> RestoreProgress(LoginChannelType channel);  // from the other kind of phone
  engine::Task<SignInEnd> SignOut(LoginChannelType channel);
  // Whom the phone's games service knows, at home: asks only when that is another player.
  engine::Task<SignInEnd> LinkGamesPlayer();
  bool IsBusy() const { return m_isBusy; }

  // --- without a word ---
  void OnLogOut(LoginChannelType channel);  // the player stays who he is
  void OnLogOutAllChannels();

  // Seconds before the game, for a service's answer. Tests are in a hurry.
  static inline float LongestWait = 15;

 private:
  friend class core::SingletonBase<ThirdPartyLoginManager>;
  ThirdPartyLoginManager() = default;
  using Step = engine::Task<SignInEnd> (*)(SignInAttempt);
  engine::Task<SignInEnd> SignInAnd(Step step, LoginChannelType channel);
  engine::Task<bool> IsNext();
  engine::Task<> OfferToSignInAgain();
  bool m_isBusy = false, m_isLinking = false;
  std::string m_hasNoGamesPlayer;  // who has been heard in this run not to be the one at the games service
  std::string m_putOff;            // whom he has closed the question about, there
};

}  // namespace account
