#pragma once
// The view of the event icons on the home page. Each has a template of its own, with as many of these parts
// as it needs; templates/EventIcon has what all share.
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "home/IconTypes.h"
#include "ui/core/UIViewBase.h"
#include "ui/widgets/GUIUnevenProgressBar.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/TopDynamicCanvasListener.h"

namespace home {

using ui::GUIButton;
using ui::GUITextMeshPro;
using ui::GUIUnevenProgressBar;
using ui::Part;
using ui::Parts;
using ui::SimpleTextMeshPro;

struct UIViewIcon : ui::UIViewBase {
  ui::Number TypeNumber{this, "Type", 0};
  enIconType Type() const { return enIconType(int(TypeNumber)); }

  Part<engine::RectTransform> Self_rect{this, "Self_rect"};
  Part<GUIButton> ClickResponse_obj{this, "ClickResponse_obj"};
  Part<SimpleTextMeshPro> CountDownTime_txt{this, "CountDownTime_txt"};
  Part<SimpleTextMeshPro> CountdownComponent_txt_simple{this, "CountdownComponent_txt_simple"};
  Part<engine::Node> StartBoard_obj{this, "StartBoard_obj"};
  Part<engine::Animation> Root_animation{this, "Root_animation"};
  Part<engine::Animator> Root_animator{this, "Root_animator"};
  Part<engine::RectTransform> Root_rect{this, "Root_rect"};
  Part<engine::Node> RedPointFather_obj{this, "RedPointFather_obj"};
  Part<engine::Node> ExclamationSymbol_obj{this, "ExclamationSymbol_obj"};
  Part<engine::Node> RedPointCount_obj{this, "RedPointCount_obj"};
  Part<engine::Node> NetWordTag_obj{this, "NetWordTag_obj"};
  Part<GUITextMeshPro> RedPointCount_txt{this, "RedPointCount_txt"};
  Part<engine::Animation> GreenPoint_animation{this, "GreenPoint_animation"};
  Part<engine::Animator> SideBanner_animator{this, "SideBanner_animator"};
  Part<engine::Image> ExchangeImg{this, "ExchangeImg"};
  Part<engine::Image> IconBgBoardImgL{this, "IconBgBoardImgL"};
  Part<engine::Image> IconBgBoardImgR{this, "IconBgBoardImgR"};
  Part<engine::RectTransform> ExchangeImgRect{this, "ExchangeImgRect"};
  Part<engine::Node> IconSliceProgressBarBG_obj{this, "IconSliceProgressBarBG_obj"};
  Part<GUIUnevenProgressBar> IconSliceProgressBar{this, "IconSliceProgressBar"};
  Part<engine::Node> IconSideBanner_obj{this, "IconSideBanner_obj"};
  Part<SimpleTextMeshPro> IconSideBannerNum_txt{this, "IconSideBannerNum_txt"};
  Part<engine::Animation> IconSideBannerNum_anim{this, "IconSideBannerNum_anim"};
  Part<SimpleTextMeshPro> Rank_txt_simple{this, "Rank_txt_simple"};
  Part<SimpleTextMeshPro> RankTmp_txt{this, "RankTmp_txt"};
  Part<engine::Node> RankFather_obj{this, "RankFather_obj"};
  Part<engine::Image> SavingPotPigImg{this, "SavingPotPigImg"};
  Part<SimpleTextMeshPro> SavingPotCoinCount_txt{this, "SavingPotCoinCount_txt"};
  Part<SimpleTextMeshPro> SavingPotCoinCountComponent_txt_simple{this,
                                                                 "SavingPotCoinCountComponent_txt_simple"};
  Part<engine::Node> SavingPotCoinTxtGroup_obj{this, "SavingPotCoinTxtGroup_obj"};
  Part<engine::Node> SavingPotFullTxtGroup_obj{this, "SavingPotFullTxtGroup_obj"};
  Part<engine::RectTransform> SavingPotLayoutRect{this, "SavingPotLayoutRect"};
  Part<engine::Node> FlyDogRedBallParts_obj{this, "FlyDogRedBallParts_obj"};
  Part<engine::Node> FlyDogYellowBallParts_obj{this, "FlyDogYellowBallParts_obj"};
  Part<engine::Node> FlyDogBlueBallParts_obj{this, "FlyDogBlueBallParts_obj"};
  Part<SimpleTextMeshPro> RemainRewardCount_txt{this, "RemainRewardCount_txt"};
  Part<engine::Node> RewardOpenRoot_obj{this, "RewardOpenRoot_obj"};
  Part<engine::Skeleton> SkeletonAnimation_skeletonAni{this, "SkeletonAnimation_skeletonAni"};
  Part<engine::RectTransform> DynamicIcon_rect{this, "DynamicIcon_rect"};
  Part<ui::TopDynamicCanvasListener> TopDynamicCanvasListener{this, "TopDynamicCanvasListener"};
  Part<ui::HotfixController> HotfixController{this, "HotfixController"};
  Parts<engine::Node> Particle_objs{this, "Particle_objs"};
  Parts<engine::Image> DragonNestBossIconList{this, "DragonNestBossIconList"};
  Parts<engine::Image> DragonNestBossIconBgList{this, "DragonNestBossIconBgList"};
  Parts<engine::Node> CustomObjects{this, "CustomObjects"};  // what only some icons have

  // Other names for the same.
  const Part<SimpleTextMeshPro>& CountdownComponent_txt() const { return CountdownComponent_txt_simple; }
  const Part<SimpleTextMeshPro>& Rank_txt() const { return Rank_txt_simple; }
  const Part<SimpleTextMeshPro>& SavingPotCoinCountComponent_txt() const {
    return SavingPotCoinCountComponent_txt_simple;
  }
  const Part<SimpleTextMeshPro>& ChampionsTimeText() const { return CountDownTime_txt; }
  const Part<engine::Node>& ChampionsStartObj() const { return StartBoard_obj; }
  const Part<engine::Node>& ChampionsRewardOpenObj() const { return RewardOpenRoot_obj; }
};

}  // namespace home
