#pragma once
// The signs around the play button of what makes levels pay more: stars on the button, tags, a countdown, the
// levels still to be won before a buff begins.
#include "home/buffs/HomeBuffs.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/progress/CommonActivityClock.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace home {

class UIItemHomeBuffs : public ui::UIItemBase {
 public:
  PARTS(engine::RectTransform, BuffEffectAttachPoint_rect);
  PARTS(engine::RectTransform, BuffClockRoot_rect);
  NODES(BuffTagRoot_obj, DoubleBoostBuffRoot);
  TEXTS(BuffRemainTime_Txt);  // of the first of these tags
  NODES(ActivityBuffInfo, CoinBuffRoot);
  IMAGES(ActivityBuffMultiImg);
  NODES(ActivityBuffInfoBg_Normal_Obj, ActivityBuffInfoBg_TennisDuel_Obj);
  NODES(ActivityBuffProgressRoot_obj, activityBuffProgressIcon);
  PARTS(ui::ProgressBar, ActivityBuffProgress_Bar);
  IMAGES(ActivityBuffProgressBg_Img);
  TEXTS(ActivityBuffProgressBar_Txt);
  BUTTONS(ActivityBuff_Btn);

  void OnCreated() override;
  void RefreshAllBuffUI();
  void CloseBuff();  // home has gone: nothing moves any more
  void Tick() override;

 private:
  void ShowStars(bool isShown);
  void ShowClock(const HomeBuffState& state);
  void ShowProgress(const HomeBuffState& state);
  void SpreadInfo(bool hasLeftPicture, bool hasRightPicture) const;
  void DropClock();
  void VerifyBuffRemainTime();
  void OnEnterActivityBuff();

  engine::Ref<engine::Node> m_buffEffect;
  engine::Ref<ui::CommonActivityClock> m_buffClock;
  bool m_isInTennisColors = false, m_verifySwitch = false;
  float m_timer = 0;
};

}  // namespace home
