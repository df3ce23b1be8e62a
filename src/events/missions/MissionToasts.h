#pragma once
// Each mission that reaches a stage says so in a banner, one after the other. What counts when a level is won is said
// at home.
#include <deque>

#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct MissionToastData {
  std::string icon, title, prizeIcon;
  int score = 0;                 // that the claim will bring
  int progress = 0, target = 0;  // before, and now
};

// A gem, or "x40" of something.
class UIItemMissionPrize : public ui::UIItemBase {
 public:
  void Set(const std::string& sprite, int count);
  IMAGES(picture);
  TEXTS(countText);
};

struct UIViewMissionToast : ui::UIViewBase {
  PARTS(engine::Animation, Banner, progressAnim);
  IMAGES(icon);
  PARTS(UIItemMissionPrize, prize);
  TEXTS(missionTitle, missionProgressText);
  PARTS(ui::ProgressBar, missionProgress);
};

class MissionToast : public ui::Shows<MissionToastData> {
 public:
  void OnShow() override;
  void OnEnd() override;
  bool AndroidBackPressed() override { return true; }  // nothing below is closed by mistake

 private:
  engine::Task<> Run(engine::CancelToken shown);
};

class UICtrlMissionControlToast
    : public ui::UICtrlBase<UICtrlMissionControlToast, UIViewMissionToast, MissionToast> {};
class UICtrlMissionPursuitToast
    : public ui::UICtrlBase<UICtrlMissionPursuitToast, UIViewMissionToast, MissionToast> {};

// Null when it can't be shown.
using MissionToastWindow = ui::IUICtrlBase* (*)(MissionToastData, std::function<void()> onClosed);
template <class TToast>
ui::IUICtrlBase* OpenToast(MissionToastData toast, std::function<void()> onClosed) {
  return TToast::OpenUI(std::move(toast), std::move(onClosed));
}

class MissionToasts {
 public:
  explicit MissionToasts(MissionToastWindow window);
  void Add(MissionToastData toast, bool isForHome);

 private:
  void ShowNext();
  engine::Task<> ShowInTurn();
  const MissionToastWindow m_window;
  std::deque<MissionToastData> m_anywhere, m_atHome;
  engine::Ref<ui::IUICtrlBase> m_shown;
  bool m_isNext = false;  // once home is quiet
};

}  // namespace events
