#pragma once
// What makes levels pay more for a while, as home shows it around the play button: BuffSystemManager and
// double boost (what events collect), ActivityBuffMgr, CoinBuffMgr. They tell of a change by
//
//   EventDispatcher::Notify(home::event::OnCheckHomepageBuffState);
#include <optional>
#include <string>

#include "app/EventDispatcher.h"
#include "core/ServiceBase.h"

namespace home {

struct HomeBuffState {
  enum class Double { None, TimeBased, CountBased };  // for some time, or for a level that spends a token
  struct Progress {                                   // levels on the way to a buff
    int passed = 0, needed = 0;
  };

  Double CollectDouble = Double::None;
  double DoubleRemainTime = 0;  // seconds, as all times here

  bool IsActivityBuffActive = false;
  double ActivityRemainTime = 0;
  std::string ActivityMultiSprite;  // "x4"; none when empty
  std::optional<Progress> ActivityProgress;

  bool HasCoinIcon = false;
  double CoinRemainTime = 0;
  std::optional<Progress> CoinProgress;

  bool IsTennisDuel = false;  // home is in its colours meanwhile
};

class HomeBuffs : public core::ServiceBase<HomeBuffs> {
 public:
  virtual HomeBuffState State() { return {}; }
  // Explain the buff. A level's card that was closed for it comes back afterwards.
  virtual void PopCoinBuffMain(bool /*reopensLevelCard*/) {}
  virtual void PopActivityBuffMain(bool /*reopensLevelCard*/) {}
};

namespace event {
inline constexpr app::Event<> OnCheckHomepageBuffState{"OnCheckHomepageBuffState"};
}

}  // namespace home
