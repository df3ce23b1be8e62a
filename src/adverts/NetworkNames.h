#pragma once
// Networks by the short names under which reports know them: "Google AdMob" is "admob".
#include <string>

namespace adverts {

std::string ConvertNetworkName(std::string name);

}  // namespace adverts
