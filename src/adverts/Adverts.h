#pragma once
// All that the game asks of adverts: films that a player chooses to watch for something, and pages that come
// between two others.
//
//   if (Adverts::Current().IsOffered(place::AddSteps)) ...                    // the button is there
//   Adverts::Current().Show(place::AddSteps, [](bool isRewarded) { ... });    // answers once
//
// A callback may come when the window that asked has gone: capture it as a Ref.
#include <functional>
#include <string_view>

#include "core/ServiceBase.h"

namespace adverts {

// Where films are offered; reports carry the name. Pages with rewards bring their own.
namespace place {
inline constexpr std::string_view FreeBooster = "FreeBooster";  // before a level
inline constexpr std::string_view ExtraMoves = "ExtraMoves";    // ... and moves for it
inline constexpr std::string_view AddSteps = "AddSteps";        // to go on with a lost one
inline constexpr std::string_view DoubleCoins = "DoubleReward_LevelCoin";
inline constexpr std::string_view LevelStart = "preload_interstitial";  // counts the levels between two pages
}  // namespace place

class Adverts : public core::ServiceBase<Adverts> {
 public:
  // --- films ---
  virtual bool IsOffered(std::string_view /*place*/) { return false; }  // by the rules for this player
  virtual int LeftToday(std::string_view /*place*/) { return -1; }      // -1: as many as the player likes
  virtual void Preload() {}
  virtual bool IsReady() { return false; }
  virtual bool Check() { return IsReady(); }  // when none is ready, the player is told why
  virtual void Show(std::string_view /*place*/, std::function<void(bool isRewarded)> answer) {
    answer(false);
  }

  // --- pages between two others: "failedpage", "succeedpage" ---
  virtual void PreloadPage(std::string_view /*place*/) {}
  // Calls back when it has gone, at once when none is shown.
  virtual void ShowPage(std::string_view /*place*/, std::function<void()> then) { then(); }
};

}  // namespace adverts
