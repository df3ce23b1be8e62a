#pragma once
// The plane on the screen of a level, with the figure in it: its bar fills with the energy that flies there, and it
// glows before it strikes. What happens is decided by UltimateInLevel, with or without this.
#include "engine/motion/Skeleton.h"
#include "events/ultimate/UltimateInLevel.h"
#include "level/windows/screen/UICtrlGameStateHandle.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct UIViewGameUltimateProgress : ui::UIViewBase {
  PARTS(engine::Animation, RootAnim);
  PARTS(engine::Skeleton, SpanAnimation);
  PARTS(ui::ProgressBar, UltimateProgress);
  NODES(UltimateEnergyPoint, UltimateLaunchPoint);  // where energy comes in, and strikes go out
  NODES(People_Root);                               // the figure's seat
  NODES(Effect_Ready, Effect_Fly);
  BUTTONS(TipsBtn);
};

class UICtrlGameUltimateProgress
    : public ui::UICtrlBase<UICtrlGameUltimateProgress, UIViewGameUltimateProgress> {
 public:
  engine::Node* RoleMount() { return uiview->People_Root.Get(); }
  void OnLevelPass();

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnEnd() override { StopReady(); }

  void UpdateUltimateProgress();
  void OnUltimateCharged();
  void OnUltimateReleased();
  void OnClickTipsBtn();
  void PlayReady();
  void StopReady();
  void Play(std::string_view animation);  // and idle after it
  const char* Idle() const;

  float m_PreviousProgress = 0;  // 1: the bar is full
  bool m_isReady = false;
};

}  // namespace events
