/*
 * Finds out who is signed in at a channel and builds the JSON by which the account server
 * recognises him. The games service goes its own way throughout: its person comes from
 * GameCenterManager and its proof is asked for anew, while the other channels go through
 * SignInChannel and prove themselves by the token the person already carries. Both public builders
 * wait for ProofOf and differ only in what they put around it.
 */
#include "account/ChannelLogin.h"

#include "account/gamecenter/GameCenterManager.h"
#include "app/device/Platform.h"
#include "engine/base/Json.h"

namespace account {

using app::LoginChannelType;
using app::SignedInPerson;
using engine::Json;

// An empty id means that nobody is signed in at the games service. The person made here has no
// access token, and ProofOf doesn't use one for this channel.
std::optional<SignedInPerson> PersonAt(LoginChannelType channel) {
  if (channel != LoginChannelType::google_play_games) return app::SignInChannel::Current().Person(channel);
  const GameCenterManager& games = GameCenterManager::Instance();
  if (games.GetGooglePlayUserId().empty()) return {};
  return SignedInPerson{.uid = games.GetGooglePlayUserId(), .name = games.GetGooglePlayUserName()};
}

void SignOutAt(LoginChannelType channel) {
  if (channel == LoginChannelType::google_play_games) return GameCenterManager::Instance().LogoutGooglePlay();
  app::SignInChannel::Current().SignOut(channel);
}

// Others may know a player's number at the games service. So that says itself who is signed in here.
static engine::Task<std::string> AskGamesForProof() {
  constexpr float kLongestWait = 10;  // seconds
  // The callback and the test below hold copies that share one state, so an answer that comes
  // after the wait has ended still has somewhere to go.
  engine::Completion<std::string> proof;
  app::GamesService::Current().RequestProof(
      [proof](std::string text) mutable { proof.Set(std::move(text)); });
  const auto isSet = [proof] { return proof.IsSet(); };
  // An answer that is there at once needs no wait. After ten seconds without one the proof is
  // empty, and the request is still built, with an empty auth_code.
  if (!isSet() && !co_await engine::Until(isSet, kLongestWait)) co_return std::string();
  co_return co_await proof.Get();
}

static engine::Task<Json> ProofOf(LoginChannelType channel, SignedInPerson person) {
  if (channel == LoginChannelType::google_play_games) {
    const std::string proof = co_await AskGamesForProof();
    co_return Json(Json::Object{{"player_id", person.uid}, {"auth_code", proof}});
  }
  co_return Json(Json::Object{{"access_token", person.access_token},
                              {"id", person.uid},
                              {"expiration_date", person.expiration_date}});
}

// The proof stands under the name of its channel and cuid beside it, as in {"google_play_games":
// {"player_id": ..., "auth_code": ...}, "cuid": ...}.
engine::Task<std::string> GetChannelLoginQuenmarkBodyData(LoginChannelType channel, SignedInPerson person) {
  const Json proof = co_await ProofOf(channel, person);
  const std::string& cuid = app::Platform::Instance().ADID();
  co_return Json(Json::Object{{core::NameOf(channel), proof}, {"cuid", cuid}}).Dump();
}

engine::Task<std::string> GetLinkToDbInfo(LoginChannelType channel, SignedInPerson person) {
  const Json proof = co_await ProofOf(channel, person);
  co_return Json(Json::Object{{core::NameOf(channel), proof}}).Dump();
}

}  // namespace account
