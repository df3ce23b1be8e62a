#pragma once
// The game doesn't use this yet: its bars are those of ui/widgets/progress/ProgressBar.h.
// A bar with its count, which shows how it grew and goes by itself soon after.
//
//   auto* bar = GUIManager::Instance().AddUIItem<GUICurveHeadProgress>(parent);
//   bar->ShowPercent(3, 5, 10);
#include <functional>

#include "engine/ui/Image.h"
#include "ui/core/UIItemBase.h"

namespace ui {

class GUICurveHeadProgress : public UIItemBase {
 public:
  IMAGES(FillProgressImg);
  TEXTS(ProgressTxt_simple);
  NUMBER(MinWidth, 0);
  NUMBER(MaxWidth, 0);  // of the fill: empty, full

  // Calls back when it has gone.
  void ShowPercent(int oriCount, int tarCount, int totalCount, std::function<void()> act = {});
  void ShowPercentDirectly(int oriCount, int totalCount);  // and stays; nothing while it moves
  void SetProgressText(std::string content);
  void SetProgressText(int tarCount, int totalCount);
  float MapProgressToWidth(float actualProgress) const;
  void Stop() { m_isMoving = false; }

  void Recycle(float delay = 0) override;
  void Tick() override;

 private:
  void UpdateAmount(float share);

  std::function<void()> m_completeAction;
  bool m_isMoving = false, m_isLeaving = false;
  float m_current = 0, m_target = 0, m_speed = 0;  // shares; the speed a second
  int m_totalCount = 0, m_targetCount = 0;
  float m_hideTimer = 0;  // seconds since it arrived
};

}  // namespace ui
