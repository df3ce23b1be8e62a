#pragma once
// The game doesn't use this yet: its bars are those of ui/widgets/progress/ProgressBar.h.
// A ring that fills between two of its points, with a head that turns along. On a filled image of all 360
// degrees.
//
//   ring->ProgressShow({.TarValue = 0.7f, .HasProgress = true, .EndAction = [this] { Claim(); }});
#include <functional>
#include <map>

#include "engine/base/Fields.h"
#include "engine/ui/Image.h"

namespace ui {

struct GUICircleProgressStruct {
  float OriValue = 0, TarValue = 0;
  bool HasProgress = false;   // moves there; else it is there at once
  bool LinearChange = false;  // at one speed, in LinearTotalTime; else slower towards its end
  float LinearTotalTime = 0;  // seconds
  std::function<void()> EndAction;
  std::map<float, std::function<void()>> ProgressDoing;  // each once, when that share is reached
};

class GUICircleProgress : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> Head_rect;
  float Origin_FillAmount = 0, Destination_FillAmount = 1;
  float Origin_Head_ZRotateValue = 0, Destination_Head_ZRotateValue = 0;  // degrees
  float ChangeSpeed = 5;
  FIELDS(Head_rect, Origin_FillAmount, Origin_Head_ZRotateValue, Destination_FillAmount,
         Destination_Head_ZRotateValue, ChangeSpeed)

  void ProgressShow(GUICircleProgressStruct data);
  void SetAmount(float percent);  // empty and full rings have no head
  void Stop() { m_isMoving = false; }

  void OnFixed() override;

 private:
  engine::Image* Ring() const;  // null, and reported, when there is no fitting one
  void CallReached();

  GUICircleProgressStruct m_data;
  float m_current = 0;
  bool m_isMoving = false;
};

}  // namespace ui
