#pragma once
// A bar whose first step is never too small to be seen and whose last one leaves a gap until it is full. Its
// fill is a width between two given ones.
//
//   bar->ShowPercentDirectly(3, 10);
//   bar->SetMoveType(GUIUnevenProgressBar::ChangingType::Linear).ShowPercentMove(25, 10, 3, [this] { Claim();
//   });
#include <functional>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/ui/RectTransform.h"

namespace ui {

// One segment; widths are measured from the bar's left end.
struct UnevenProgressInfos {
  int MinProCount = 1;
  float MinProWidth = 0, MaxProWidth = 0, EndOffsetWidth = 0;
  FIELDS(MinProCount, MinProWidth, MaxProWidth, EndOffsetWidth)
};

class GUIUnevenProgressBar : public engine::Component {
 public:
  enum class ChangingType { Lerp, Linear };  // slows down towards its end; or one speed

  engine::Ref<engine::RectTransform> FillL_rect;
  int MinProCount = 1;  // counts up to this one show the first step
  float MinProWidth = 0, MaxProWidth = 0;
  float EndOffsetWidth = 0;  // left free before the end while the count isn't full
  std::vector<UnevenProgressInfos> UnevenInfos;
  float CurChangeRate = 0.2f;
  bool IsSeenEmpty = true;  // else its own Image comes with the first step
  FIELDS(FillL_rect, MinProCount, MinProWidth, MaxProWidth, EndOffsetWidth, UnevenInfos, CurChangeRate,
         IsSeenEmpty)

  GUIUnevenProgressBar& SetMoveType(ChangingType type);
  GUIUnevenProgressBar& SetMoveRate(float rate);  // 0 to 5

  // At once.
  void ShowPercentDirectly(int tarCount, int proMaxCount);
  void ShowPercentDirectly(float tarPre);
  // Each segment's last.
  void ShowMultiUnevenPercentDirectly(int tarCount, const std::vector<int>& proMaxCounts);

  // Moving there. Beyond the whole it runs lap after lap.
  // After the last.
  void ShowPercentMove(int tarCount, int proMaxCount, int oriCount, std::function<void()> act);
  void ShowPercentMove(int tarCount, int proMaxCount);
  void ShowPercentMove(float tarPer, std::function<void()> endact);  // after each lap
  bool IsChange() const { return m_isMoving; }

  void OnFixed() override;

 private:
  bool HasFill(const char* where);
  float WidthOf(int count, int max) const;
  void Stop();
  void SetWidth(float width);
  void MoveTo(float endWidth);
  void CheckEnd();

  ChangingType m_type = ChangingType::Lerp;
  float m_width = 0, m_endWidth = 0;
  bool m_isMoving = false;
  std::function<void()> m_endAction;
  int m_laps = 1;  // still to run, this one included
  bool m_isByShare = false;
  int m_countLeft = 0, m_maxCount = 0;  // for the next lap
  float m_shareLeft = 0;
};

}  // namespace ui
