#pragma once
#include <string>

namespace social {

const std::string& OwnUserId();  // the player's, among others

}  // namespace social
