#pragma once
// Shows how much time is left of an event. It counts real time, so neither a faster game nor a changed device
// clock moves it.
#include <functional>

#include "engine/motion/Animation.h"
#include "engine/ui/Canvas.h"
#include "ui/core/UIItemBase.h"

namespace ui {

enum class ClockTimeFormat { Auto = 0, FullHms = 1 };  // "2d 5h", "05:09"; or always hours, minutes, seconds

std::string TimeOrFinished(double seconds);  // as a clock says it; "Finished" when nothing is left

class CommonActivityClock : public UIItemBase {
 public:
  TEXTS(TimeTxtProSimple);
  NODES(ClockBg_tra);
  NODES(TabBg, CardMainRoot);  // one of the two grounds
  BUTTONS(InfoBtn);
  PARTS(engine::Animation, PointerRotateAnim);

  void InitClock(engine::Node* parent);
  // The action runs once, when the time is up; at once when there is none left.
  void InitTime(double remainSeconds, std::function<void()> endAction = {});
  void RefreshTime(double remainSeconds);  // keeps the action for when it runs out the next time
  void SetText(std::string text);          // in place of the time, which stops; nothing for an empty one
  void SetTimeFormat(ClockTimeFormat format) { m_timeFormat = format; }
  CommonActivityClock& AttachTxtComponent(engine::Ref<SimpleTextMeshPro> text);  // if it has none of its own

  // Its own place in the drawing order, or that of the window.
  void SetCanvasSorting(bool overrideSorting, int sortingLayerID, int sortingOrder);
  void RemoveCanvas();
  void SetClockBgScale(float scale);
  void SetClockRootScale(float scale) { GetNode().SetLocalScale(scale); }
  void SetClockTextScale(float scale);
  void UpdateClockLayout(engine::Ref<engine::Node> clockTarget, float clockScale,
                         engine::Ref<engine::Node> textTarget, float textScale);

  void Recycle(float delay = 0) override;
  void Tick() override;

 private:
  double Remaining() const;
  void ResetAnchorTime(double remain);
  void ShowTime(double remain);
  engine::Ref<SimpleTextMeshPro> TimeText() const;  // its own, or else the one attached
  void SetTime(std::string text);
  void RefreshPointerSpeed();
  void MoveTo(engine::Node& part, const engine::Node& target);

  engine::Ref<SimpleTextMeshPro> m_attachedText;
  std::vector<std::pair<engine::Ref<engine::Node>, engine::Vec3>> m_places;  // of what was moved, before
  std::function<void()> m_endAct;
  ClockTimeFormat m_timeFormat = ClockTimeFormat::Auto;
  double m_end = 0;  // Time::Real
  bool m_switch = false;
  int m_lastDisplayedSecond = -1;
};

}  // namespace ui
