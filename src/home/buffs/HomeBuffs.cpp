/*
 * Gathers what the buff managers and the tennis duel report at this moment into one HomeBuffState.
 * Nothing is kept between calls, so whoever shows the state has to ask again after a change. The
 * two buffs that count levels go through ProgressOf.
 */
#include "home/buffs/HomeBuffs.h"

#include <algorithm>

#include "events/activitybuff/ActivityBuffMgr.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "events/tennisduel/TennisDuelManager.h"

namespace home {
namespace {

// Empty unless the buff is still on its way, so a set Progress also means that there is one to
// show. Extra levels are cut off: 7 passed of 5 needed gives 5/5.
std::optional<HomeBuffState::Progress> ProgressOf(activities::TimedBuffManager& buff) {
  if (!buff.IsOnTheWay()) return {};
  const int needed = buff.GetActivationLevelNum();
  return HomeBuffState::Progress{std::min(buff.GetProgress(), needed), needed};
}

}  // namespace

HomeBuffState HomeBuffState::Now() {
  using enum boosters::DoubleStateKind;
  const auto& buffs = boosters::BuffSystemManager::Instance();
  auto& coins = events::CoinBuffMgr::Instance();
  auto& collecting = events::ActivityBuffMgr::Instance();
  const auto coinProgress = ProgressOf(coins);
  const auto collectDouble = buffs.GetDoubleStateNow();
  return {.CollectDouble = collectDouble,
          .DoubleRemainTime = buffs.GetRepayBuffRemainSeconds(),
          .IsActivityBuffActive = collecting.IsBuffActive(),
          .ActivityRemainTime = collecting.GetBuffRemainTime(),
          .ActivityMultiSprite = collectDouble == TimeBased ? "ui_activitybuff_x4" : "ui_activitybuff_x2",
          .ActivityProgress = ProgressOf(collecting),
          .HasCoinIcon = coins.IsBuffActive() || coinProgress,
          .CoinRemainTime = coins.GetBuffRemainTime(),
          .CoinProgress = coinProgress,
          .IsTennisDuel = events::TennisDuelManager::Instance().IsRacing()};
}

}  // namespace home
