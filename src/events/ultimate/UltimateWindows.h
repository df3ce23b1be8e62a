#pragma once
// The ultimate race between levels: its banner below the cards, and the page that explains it.
#include "activities/UICtrlActivityIcon.h"
#include "events/ultimate/UltimateManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct UIViewBuffBannerUltimate : ui::UIViewBase {
  IMAGES(Board, Line, Plane);
  TEXTS(UltimateProgress_txt, Des_txt);
  PARTS(ui::ProgressBar, UltimateFill);
  PARTS(engine::Animation, UltimateAnim);
  NODES(ClockRoot);
};

// Goes on from the ultimate level that the player has seen last.
class UICtrlBuffBannerUltimate : public ui::UICtrlBase<UICtrlBuffBannerUltimate, UIViewBuffBannerUltimate,
                                                       home::UICtrlBuffBannerActivityBase> {
  void OnShow() override;
  void OnParentOpenAnimationEnd() override;
  void OnRenderUltimateUI(int level);
  void ChangePlane(int level);
};

struct UIViewUltimate : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, OkBtn);
  NODES(ClockRoot);
  LIST_OF(ui::SimpleTextMeshPro, Strikes);  // of each ultimate level
  LIST_OF(engine::Node, Ticks);
};

class UICtrlUltimate : public ui::UICtrlBase<UICtrlUltimate, UIViewUltimate, ui::UICtrlBaseClock> {
  void OnShow() override;
  void OnClickClose() override;
};

class UICtrlIconUltimate : public UICtrlActivityIcon<UICtrlIconUltimate, UltimateManager> {
  void OnClickBtn() override { UICtrlUltimate::OpenUI(); }
};

}  // namespace events
