/*
 * Draws the tag seen in a level while the buff is active: the combined factor, the time left and
 * the coins of a level that is not a normal one. Show works out the factor and keeps it for the
 * toast that a tap opens.
 */
#include "events/activitybuff/UIItemActivityBuffTag.h"

#include "activities/buffs/UICtrlBuffToast.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/CoinsWithBuff.h"
#include "engine/base/Format.h"
#include "events/activitybuff/ActivityBuffMgr.h"
#include "level/LevelManager.h"
#include "level/windows/LevelKind.h"

namespace events {

using boosters::BuffSystemManager;

void UIItemActivityBuffTag::OnCreated() {
  UIItemBase::OnCreated();
  // Reads the factor at the tap, so the toast names the same number as the label set by the latest
  // Show.
  AddUIClickEvent(ClickBtn, [this] {
    UICtrlBuffToast::ShowLevelStart(engine::RectTransform::Ensure(ClickBtn->GetNode()), m_magnification);
  });
}

bool UIItemActivityBuffTag::IsDue() { return ActivityBuffMgr::Instance().IsBuffActive(); }

void UIItemActivityBuffTag::Show() {
  UIItemBase::Show();
  const BuffSystemManager& buffs = BuffSystemManager::Instance();
  const bool isDoubleByTime = buffs.GetDoubleStateNow() == boosters::DoubleStateKind::TimeBased;
  // The factors multiply: a level factor of 3 with a timed double running gives 3 * 2 * 2, shown
  // as x12.
  m_magnification = BuffSystemManager::MagnificationOfLevel() *
                    ActivityBuffMgr::ACTIVITY_BUFF_COLLECT_MAGNIFICATION * (isDoubleByTime ? 2 : 1);
  MultiTxt->SetString(engine::Format("x{}", m_magnification));
  Clock->InitTime(buffs.GetBuffRemainTime());

  const level::LevelManager& level = level::LevelManager::Instance();
  const int coins = level.Coins().BaseOf(level.CurrentLevelScriptable().data.difficulty);
  HasCoinObj.SetActive(level::KindOfLevel() != level::LevelKind::Normal);
  CoinTxt->SetString(engine::Format("+{}", boosters::CoinsWithBuff(coins)));
}

}  // namespace events
