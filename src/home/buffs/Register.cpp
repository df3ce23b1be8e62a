/*
 * Implements HomeBuffs on top of the buff managers and registers it with core::Answers. State()
 * builds a fresh HomeBuffState on each call, while the two Pop methods pass straight on to the
 * manager of their buff. BuffsOfPlayer has no fields, so what it reports is held by the managers.
 */
#include "activities/buffs/TimedBuffManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "core/Answers.h"
#include "events/activitybuff/ActivityBuffMgr.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "home/buffs/HomeBuffs.h"

namespace home {

using events::ActivityBuffMgr;
using events::CoinBuffMgr;

namespace {

struct BuffsOfPlayer : HomeBuffs {
  using Progress = HomeBuffState::Progress;
  static std::optional<Progress> ProgressOf(activities::TimedBuffManager& buff) {
    if (!buff.IsOnTheWay()) return {};
    const int needed = buff.GetActivationLevelNum();
    // The count is held to the need: 7 levels of 5 needed give 5/5.
    return Progress{std::min(buff.GetProgress(), needed), needed};
  }
  HomeBuffState State() override {
    const auto& buffs = boosters::BuffSystemManager::Instance();
    auto& coins = CoinBuffMgr::Instance();
    auto& collecting = ActivityBuffMgr::Instance();
    // Worked out before the return, since it fills CoinProgress and also decides HasCoinIcon,
    // which is set for a running buff as well as for one on its way.
    const auto coinProgress = ProgressOf(coins);
    const bool isDoubleByTime = buffs.GetDoubleStateNow() == boosters::DoubleStateKind::TimeBased;
    return {.CollectDouble = HomeBuffState::Double(int(buffs.GetDoubleStateNow())),
            .DoubleRemainTime = buffs.GetRepayBuffRemainSeconds(),
            .IsActivityBuffActive = collecting.IsBuffActive(),
            .ActivityRemainTime = collecting.GetBuffRemainTime(),
            .ActivityMultiSprite = isDoubleByTime ? "ui_activitybuff_x4" : "ui_activitybuff_x2",
            .ActivityProgress = ProgressOf(collecting),
            .HasCoinIcon = coins.IsBuffActive() || coinProgress,
            .CoinRemainTime = coins.GetBuffRemainTime(),
            .CoinProgress = coinProgress};
  }
  void PopCoinBuffMain(bool reopensLevelCard) override { CoinBuffMgr::Instance().PopMain(reopensLevelCard); }
  void PopActivityBuffMain(bool reopensLevelCard) override {
    ActivityBuffMgr::Instance().PopMain(reopensLevelCard);
  }
};

}  // namespace

// The object is there for its constructor, which takes the lambda; nothing else here uses
// s_answers.
const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<BuffsOfPlayer>();
});

}  // namespace home
