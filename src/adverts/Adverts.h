#pragma once
// All that the game asks of adverts: films that a player chooses to watch for something, and pages that come
// between two others.
//
//   if (Adverts::IsOffered(place::AddSteps)) ...                    // the button is there
//   Adverts::Show(place::AddSteps, [](bool isRewarded) { ... });    // answers once
//
// A callback may come when the window that asked has gone: capture it as a Ref.
#include <functional>
#include <string_view>

namespace adverts {

// Where films are offered; reports carry the name. Pages with rewards bring their own.
namespace place {
inline constexpr std::string_view FreeBooster = "FreeBooster";  // before a level
inline constexpr std::string_view ExtraMoves = "ExtraMoves";    // ... and moves for it
inline constexpr std::string_view AddSteps = "AddSteps";        // to go on with a lost one
inline constexpr std::string_view DoubleCoins = "DoubleReward_LevelCoin";
inline constexpr std::string_view LevelStart = "preload_interstitial";  // counts the levels between two pages
}  // namespace place

struct Adverts {
  // --- films ---
  static bool IsOffered(std::string_view place);  // by the rules for this player
  static int LeftToday(std::string_view place);   // -1: as many as the player likes
  static void Preload();
  static bool IsReady();
  static bool Check();  // when none is ready, the player is told why
  static void Show(std::string_view place, std::function<void(bool isRewarded)> answer);
  static void ShowToDouble(std::string_view place, std::function<void(bool isRewarded)> answer);  // a prize

  // --- pages between two others: "failedpage", "succeedpage" ---
  static void PreloadPage(std::string_view place);
  // Calls back when it has gone, at once when none is shown.
  static void ShowPage(std::string_view place, std::function<void()> then);
};

}  // namespace adverts
