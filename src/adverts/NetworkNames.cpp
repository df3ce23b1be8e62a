/*
 * Turns a network's name as others write it into the short one by searching for known parts, first
 * among the short names and then among other names for the same networks.
 */
#include "adverts/NetworkNames.h"

#include <algorithm>
#include <string_view>

namespace adverts {
namespace {

constexpr std::string_view kNames[] = {"admob",       "applovin", "facebook", "host",      "inmobi",
                                       "ironsource",  "vungle",   "tapjoy",   "adcolony",  "pubnative",
                                       "inneractive", "smaato",   "amazon",   "mintegral", "dfp"};
constexpr std::string_view kOtherNames[][2] = {{"verve", "pubnative"},
                                               {"fyber", "inneractive"},
                                               {"dt exchange", "inneractive"},
                                               {"google ad manager", "dfp"},
                                               {"liftoff monetize", "vungle"}};

}  // namespace

std::string ConvertNetworkName(std::string name) {
  for (char& letter : name) letter = letter >= 'A' && letter <= 'Z' ? char(letter + 'a' - 'A') : letter;
  const auto has = [&](std::string_view part) { return name.find(part) != std::string::npos; };
  // The first match in the list's order wins: a name with both "facebook" and "admob" in it
  // becomes "admob".
  for (std::string_view known : kNames) {
    if (has(known)) return std::string(known);
  }
  for (const auto& [other, known] : kOtherNames) {
    if (has(other)) return std::string(known);
  }
  // An unknown network keeps its name in small letters, so "NewNet" is reported as "newnet".
  return name;
}

}  // namespace adverts
