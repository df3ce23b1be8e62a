#pragma once
// The view of the event icons on the home page. Each has a template of its own, with as many of these parts
// as it needs; templates/EventIcon has what all share.
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "home/IconTypes.h"
#include "ui/core/UIViewBase.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/progress/GUIUnevenProgressBar.h"
#include "ui/widgets/TopDynamicCanvasListener.h"

namespace home {

using ui::GUIUnevenProgressBar;
using ui::Part;
using ui::SimpleTextMeshPro;

struct UIViewIcon : ui::UIViewBase {
  static constexpr double kLastDay = 24 * 60 * 60;  // seconds
  UIViewIcon();
  ~UIViewIcon() override;
  NUMBER(Type, 0);
  enIconType IconType() const { return enIconType(int(Type)); }

  PARTS(engine::RectTransform, Self_rect);
  BUTTONS(ClickResponse_obj);
  TEXTS(CountDownTime_txt, CountdownComponent_txt_simple);
  IMAGES(TimePill);  // the ribbon that the time stands on
  NODES(StartBoard_obj);
  PARTS(engine::Animation, Root_animation);
  PARTS(engine::Animator, Root_animator);
  PARTS(engine::RectTransform, Root_rect);
  NODES(RedPointFather_obj, ExclamationSymbol_obj, RedPointCount_obj, NetWordTag_obj);
  TEXTS(RedPointCount_txt);
  PARTS(engine::Animation, GreenPoint_animation);
  PARTS(engine::Animator, SideBanner_animator);
  IMAGES(ExchangeImg, IconBgBoardImgL, IconBgBoardImgR);
  PARTS(engine::RectTransform, ExchangeImgRect);
  NODES(IconSliceProgressBarBG_obj);
  PARTS(GUIUnevenProgressBar, IconSliceProgressBar);
  NODES(IconSideBanner_obj);
  TEXTS(IconSideBannerNum_txt);
  PARTS(engine::Animation, IconSideBannerNum_anim);
  TEXTS(Rank_txt_simple, RankTmp_txt);
  NODES(RankFather_obj);
  IMAGES(SavingPotPigImg);
  TEXTS(SavingPotCoinCount_txt, SavingPotCoinCountComponent_txt_simple);
  NODES(SavingPotCoinTxtGroup_obj, SavingPotFullTxtGroup_obj);
  PARTS(engine::RectTransform, SavingPotLayoutRect);
  NODES(FlyDogRedBallParts_obj, FlyDogYellowBallParts_obj, FlyDogBlueBallParts_obj);
  TEXTS(RemainRewardCount_txt);
  NODES(RewardOpenRoot_obj);
  PARTS(engine::Skeleton, SkeletonAnimation_skeletonAni);
  PARTS(engine::RectTransform, DynamicIcon_rect);
  PARTS(ui::TopDynamicCanvasListener, TopDynamicCanvasListener);
  PARTS(ui::HotfixController, HotfixController);
  LIST_OF(engine::Node, Particle_objs);
  LIST_OF(engine::Image, DragonNestBossIconList);
  LIST_OF(engine::Image, DragonNestBossIconBgList);
  LIST_OF(engine::Node, CustomObjects);  // what only some icons have

  void ShowTime(double seconds);  // "2d 4h", or "Finished"
  void ShowPrizeReady();          // in place of the time
  double TimeLeft = 0;            // as shown, in seconds

  // Other names for the same.
  const Part<SimpleTextMeshPro>& Rank_txt() const { return Rank_txt_simple; }

  // --- the game doesn't call these yet ---
  const Part<SimpleTextMeshPro>& CountdownComponent_txt() const { return CountdownComponent_txt_simple; }
  const Part<SimpleTextMeshPro>& SavingPotCoinCountComponent_txt() const {
    return SavingPotCoinCountComponent_txt_simple;
  }
  const Part<SimpleTextMeshPro>& ChampionsTimeText() const { return CountDownTime_txt; }
  const Part<engine::Node>& ChampionsStartObj() const { return StartBoard_obj; }
  const Part<engine::Node>& ChampionsRewardOpenObj() const { return RewardOpenRoot_obj; }
};

}  // namespace home
