#pragma once
#include "player/User.h"

namespace social {

// The player's id among others.
inline const std::string& OwnUserId() { return player::User::Instance().QNServer_UserID; }

}  // namespace social
