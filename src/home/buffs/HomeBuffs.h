#pragma once
// What makes levels pay more for a while, as home shows it around the play button. Who changes any of it tells so:
//
//   EventDispatcher::Notify(home::event::OnCheckHomepageBuffState);
#include <optional>
#include <string>

#include "boosters/buffs/BuffSystemManager.h"
#include "core/EventDispatcher.h"

namespace home {

struct HomeBuffState {
  struct Progress {  // levels on the way to a buff
    int passed = 0, needed = 0;
  };

  boosters::DoubleStateKind CollectDouble = {};
  double DoubleRemainTime = 0;  // seconds, as all times here

  bool IsActivityBuffActive = false;
  double ActivityRemainTime = 0;
  std::string ActivityMultiSprite;  // "x4"; none when empty
  std::optional<Progress> ActivityProgress;

  bool HasCoinIcon = false;
  double CoinRemainTime = 0;
  std::optional<Progress> CoinProgress;

  bool IsTennisDuel = false;  // home is in its colours meanwhile

  static HomeBuffState Now();
};

namespace event {
inline constexpr core::Event<> OnCheckHomepageBuffState{"OnCheckHomepageBuffState"};
}

}  // namespace home
