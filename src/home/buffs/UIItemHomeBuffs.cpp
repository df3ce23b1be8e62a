/*
 * Draws a HomeBuffState around the play button and opens the window of the buff when it is tapped.
 * RefreshAllBuffUI is the centre: two events and the clock's callback lead to it, and it takes one
 * state and sets the signs from that. Between refreshes Tick only corrects the times, about once a
 * second and while m_verifySwitch is set. Stars and clock are borrowed from ResourceUIPool, so
 * m_buffEffect and m_buffClock are null while nothing is borrowed.
 */
#include "home/buffs/UIItemHomeBuffs.h"

#include <algorithm>

#include "assets/ResourcePool.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "events/activitybuff/ActivityBuffMgr.h"
#include "events/coinbuff/CoinBuffMgr.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "player/UserEvents.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace home {
namespace {

using assets::ResourceUIPool;
using Double = boosters::DoubleStateKind;

// Picks the one time that the clock shows when several buffs run. Without the activity buff the
// coins go first, then the double buff. With it, the sooner end of activity and double counts, but
// a time of 0 is no end: 120 and 300 give 120, 0 and 300 give 300.
double ClockTime(const HomeBuffState& state) {
  if (!state.IsActivityBuffActive) {
    return state.CoinRemainTime > 0 ? state.CoinRemainTime : state.DoubleRemainTime;
  }
  const auto [sooner, later] = std::minmax(state.ActivityRemainTime, state.DoubleRemainTime);
  return sooner > 0 ? sooner : later;
}

}  // namespace

void UIItemHomeBuffs::OnCreated() {
  UIItemBase::OnCreated();
  AddUIClickEvent(ActivityBuff_Btn, [this] { OnEnterActivityBuff(); });
  AddEvent(event::OnCheckHomepageBuffState, engine::On<&UIItemHomeBuffs::RefreshAllBuffUI>(this));
  AddEvent(player::event::OnAppTimeUpdateSuccess, engine::On<&UIItemHomeBuffs::RefreshAllBuffUI>(this));
}

void UIItemHomeBuffs::RefreshAllBuffUI() {
  const HomeBuffState state = HomeBuffState::Now();
  const bool hasActivityBuff = state.IsActivityBuffActive, hasCoinBuff = state.CoinRemainTime > 0;
  // The clock's prefab depends on the colours, and ShowClock keeps a clock that is already there.
  // So when the colours change the old one must go here, before ShowClock runs.
  if (std::exchange(m_isInTennisColors, state.IsTennisDuel) != state.IsTennisDuel) DropClock();

  m_verifySwitch = hasCoinBuff || hasActivityBuff || state.CollectDouble == Double::TimeBased;
  ShowStars(hasCoinBuff || state.CollectDouble != Double::None);
  BuffTagRoot_obj.SetActive(state.CollectDouble == Double::TimeBased && !hasActivityBuff);
  BuffRemainTime_Txt->SetString(ui::TimeOrFinished(state.DoubleRemainTime));
  DoubleBoostBuffRoot.SetActive(state.CollectDouble == Double::CountBased && !hasActivityBuff);
  if (hasCoinBuff || hasActivityBuff) {
    ShowClock(state);
  } else {
    DropClock();
  }
  ActivityBuffInfo.SetActive(hasActivityBuff);
  ActivityBuffMultiImg.SetActive(hasActivityBuff && !state.ActivityMultiSprite.empty());
  ActivityBuffMultiImg->sprite = assets::AssetManager::LoadSprite(state.ActivityMultiSprite);
  CoinBuffRoot.SetActive(state.HasCoinIcon);
  ShowProgress(state);
  SpreadInfo(hasActivityBuff || state.ActivityProgress, state.HasCoinIcon);

  const bool hasInfo = hasActivityBuff || state.HasCoinIcon || state.CoinProgress.has_value() ||
                       state.ActivityProgress.has_value();
  ActivityBuff_Btn.SetActive(hasInfo);
  ActivityBuffInfoBg_Normal_Obj.SetActive(hasInfo && !state.IsTennisDuel);
  ActivityBuffInfoBg_TennisDuel_Obj.SetActive(hasInfo && state.IsTennisDuel);
}

// The event subscriptions stay, so a later RefreshAllBuffUI can take stars and clock out of the
// pool again.
void UIItemHomeBuffs::CloseBuff() {
  m_verifySwitch = false;
  m_timer = 0;
  ShowStars(false);
  DropClock();
}

// May be called again with the same value: it pops only when it has no effect and pushes only when
// it has one. If the pool gives none, m_buffEffect stays null and the next refresh tries again.
void UIItemHomeBuffs::ShowStars(bool isShown) {
  if (isShown && !m_buffEffect) {
    m_buffEffect =
        ResourceUIPool::Instance().Pop("ButtonStarParticles", &BuffEffectAttachPoint_rect->GetNode());
    if (m_buffEffect) m_buffEffect->SetActive(true);  // it may have been there before
  } else if (!isShown && m_buffEffect) {
    ResourceUIPool::Instance().Push("ButtonStarParticles", m_buffEffect.Get());
    m_buffEffect = nullptr;
  }
}

// ---------------------------------------------------------------- how long, and how far

void UIItemHomeBuffs::ShowClock(const HomeBuffState& state) {
  // A clock that is already out only gets the new time; the two Init calls are for a fresh one.
  if (m_buffClock) return m_buffClock->RefreshTime(ClockTime(state));
  m_buffClock = ResourceUIPool::Instance().Pop<ui::CommonActivityClock>(
      state.IsTennisDuel ? "Clock_New_Homepage_TennisDuel" : "Clock_New_Homepage_Normal");
  if (!m_buffClock) return;
  m_buffClock->InitClock(&BuffClockRoot_rect->GetNode());
  m_buffClock->InitTime(ClockTime(state), [this] { RefreshAllBuffUI(); });
}

void UIItemHomeBuffs::DropClock() {
  if (m_buffClock) m_buffClock->Recycle();
  m_buffClock = nullptr;
}

void UIItemHomeBuffs::ShowProgress(const HomeBuffState& state) {
  // There is one bar for two buffs: the coins take it when both are on their way.
  const bool isOfCoins = state.CoinProgress.has_value();
  const auto& progress = isOfCoins ? state.CoinProgress : state.ActivityProgress;
  ActivityBuffProgressRoot_obj.SetActive(progress.has_value());
  activityBuffProgressIcon.SetActive(state.ActivityProgress.has_value());
  if (!progress) return;
  ActivityBuffProgressBar_Txt->SetString(engine::Format("{}/{}", progress->passed, progress->needed));
  // With no levels needed there is nothing to divide by; the bar is then empty for the coins and
  // full for the activity.
  const float whenNoneAreNeeded = isOfCoins ? 0 : 1;
  ActivityBuffProgress_Bar->SetValue(
      progress->needed < 1 ? whenNoneAreNeeded : float(progress->passed) / float(progress->needed), false);
  ActivityBuffProgressBg_Img->sprite = assets::AssetManager::LoadSprite(
      state.IsTennisDuel ? "ui_homepage_tennisduel_pogress_bg" : "ui_homepage_activitybuff_progbg");
}

// The clock and the bar take what the pictures beside them leave.
void UIItemHomeBuffs::SpreadInfo(bool hasLeftPicture, bool hasRightPicture) const {
  constexpr float kEdge = 212, kLeftPicture = 114, kRightPicture = 134;
  // With only the left picture the room runs from -114 to 212: middle 49, width 326. With both it
  // runs from -114 to 134: middle 10, width 248.
  const float left = hasLeftPicture ? -kLeftPicture : -kEdge, right = hasRightPicture ? kRightPicture : kEdge;
  const engine::Vec3 middle{(left + right) / 2, 0, 0};
  BuffClockRoot_rect->GetNode().SetLocalPosition(middle);
  ActivityBuffProgressRoot_obj->SetLocalPosition(middle);
  // Takes the shift of the progress root off again, so that the icon stays at x -170: with the
  // middle at 10 it is put at -180.
  activityBuffProgressIcon->SetLocalPosition({-170 - middle.x, 4, 0});
  engine::RectTransform::Of(ActivityBuffProgress_Bar->GetNode())->SetWidth(right - left);
}

void UIItemHomeBuffs::Tick() {
  m_timer += engine::Time::StepLength();
  if (m_timer < 1) return;
  m_timer = 0;
  if (m_verifySwitch) VerifyBuffRemainTime();
}

// The clock counts by itself; this keeps it right when the player's own clock is set.
void UIItemHomeBuffs::VerifyBuffRemainTime() {
  const HomeBuffState state = HomeBuffState::Now();
  if (m_buffClock) m_buffClock->RefreshTime(ClockTime(state));
  BuffRemainTime_Txt->SetString(ui::TimeOrFinished(state.DoubleRemainTime));
}

void UIItemHomeBuffs::OnEnterActivityBuff() {
  const HomeBuffState state = HomeBuffState::Now();
  const bool isOfCoins = state.CoinRemainTime > 0 || state.CoinProgress;
  if (!isOfCoins && !state.IsActivityBuffActive && !state.ActivityProgress) return;
  level::UICtrlMenuPlayBase* card = level::UICtrlMenuPlayBase::UICtrl();
  // Noted before Close, because PopMain is told whether the level card was open.
  const bool isCardOpen = card && card->IsActive();
  if (isCardOpen) card->Close();
  if (isOfCoins) {
    events::CoinBuffMgr::Instance().PopMain(isCardOpen);
  } else {
    events::ActivityBuffMgr::Instance().PopMain(isCardOpen);
  }
}

}  // namespace home
