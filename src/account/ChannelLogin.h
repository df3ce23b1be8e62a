#pragma once
// Who is signed in at another service, and what the account server is told of him. The phone's games service signs him
// in by itself; the others have a page for it.
#include <optional>
#include <string>

#include "app/device/SignInChannel.h"
#include "engine/loop/Task.h"

namespace account {

std::optional<app::SignedInPerson> PersonAt(app::LoginChannelType channel);
void SignOutAt(app::LoginChannelType channel);

// As which he signs in here, too. Each request needs its own: a proof of the games service holds once.
engine::Task<std::string> GetChannelLoginQuenmarkBodyData(app::LoginChannelType channel,
                                                          app::SignedInPerson person);
// By which he is linked to a player. For one request, too.
engine::Task<std::string> GetLinkToDbInfo(app::LoginChannelType channel, app::SignedInPerson person);

}  // namespace account
