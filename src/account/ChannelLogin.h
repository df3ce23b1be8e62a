#pragma once
// What the account server is told of somebody who has signed in at another service.
#include <string>

#include "app/device/SignInChannel.h"

namespace account {

// As which he signs in here, too.
std::string GetChannelLoginQuenmarkBodyData(app::LoginChannelType channel, const app::SignedInPerson& person);
// By which he is linked to a player.
std::string GetLinkToDbInfo(app::LoginChannelType channel, const app::SignedInPerson& person);

}  // namespace account
