#include "account/ChannelLogin.h"

#include "account/gamecenter/GameCenterManager.h"
#include "app/device/Platform.h"
#include "engine/base/Json.h"

namespace account {

using app::LoginChannelType;
using app::SignedInPerson;
using engine::Json;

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

static Json ProofOf(LoginChannelType channel, const SignedInPerson& person) {
  if (channel == LoginChannelType::google_play_games) return Json::Object{{"player_id", person.uid}};
  return Json::Object{
      {"access_token", person.access_token}, {"id", person.uid}, {"expiration_date", person.expiration_date}};
}

std::string GetChannelLoginQuenmarkBodyData(LoginChannelType channel, const SignedInPerson& person) {
  const std::string& cuid = app::Platform::Instance().ADID();
  return Json(Json::Object{{core::NameOf(channel), ProofOf(channel, person)}, {"cuid", cuid}}).Dump();
}

std::string GetLinkToDbInfo(LoginChannelType channel, const SignedInPerson& person) {
  return Json(Json::Object{{core::NameOf(channel), ProofOf(channel, person)}}).Dump();
}

}  // namespace account
