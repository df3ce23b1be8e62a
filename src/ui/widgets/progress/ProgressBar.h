#pragma once
// The bar of most events: along an edge, or round a circle. It holds a value within a range, shows it at once
// or moves there, and tells each new value, so that a counter beside it can follow. It fills as one reads, from the right
// in Arabic: what stands along it lies in a Row, or where PlaceOf says.
//
//   bar->SetValueRange({0, float(mission.total)});
//   bar->SetValue(float(mission.before), true);
//   bar->SetValueByTween(float(mission.count), true, [this] { OpenBox(); });
//
//   "ProgressBar": { "fillRect": "Bar/Fill" }
#include <functional>

#include "engine/base/Handler.h"
#include "engine/loop/Task.h"
#include "engine/ui/Image.h"
#include "ui/widgets/progress/ProgressBarEffect.h"

namespace ui {

class ProgressBar : public engine::Component {
 public:
  enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
  enum class ProgressBarType { Axis, Circle };
  friend constexpr auto EnumNames(Direction) {
    return std::array{"LeftToRight", "RightToLeft", "BottomToTop", "TopToBottom"};
  }
  friend constexpr auto EnumNames(ProgressBarType) { return std::array{"Axis", "Circle"}; }

  void SetValue(float value, bool notify);  // a move that runs ends first, as if it had arrived
  void SetValueByTween(float targetValue, bool notify, std::function<void()> onFinish = {});
  // Done when the bar is there, and as well when the move was cancelled or the bar has gone.
  engine::Task<> SetValueByTweenAsync(float targetValue, bool notify);
  bool CancelTween();  // stops where it is and calls nobody; false when nothing moved

  engine::HandlerList<float> onValueChanged;  // by what asked to notify

  float Value() const { return m_value; }
  float NormalizedValue() const { return NormalizeValue(m_value); }  // 0 to 1
  float NormalizeValue(float value) const;
  float PlaceOf(float value) const;  // where a bar that lies is full up to there, from its middle
  engine::Vec2 ValueRange() const { return m_valueRange; }
  void SetValueRange(engine::Vec2 range);
  engine::Vec2 GetAdjustedValueRange() const;  // from 0 where the range's start is only the least to be shown
  ProgressBarType Type() const { return m_type; }

  // degreeRange: of a circle, clockwise from where its picture begins. enableMinStartValue: the range begins
  // at 0, and any progress shows at least the start of valueRange.
  MEMBER_FIELDS(direction, degreeRange, type, effectSetting, fillRect, value, enableWholeNumber,
                enableMinStartValue, valueRange)
  void OnCreated() override;
  void OnEnabled() override { UpdateVisual(); }
  void OnFrame() override;

 private:
  void SetValueInternal(float value, bool notify);
  void UpdateVisual();
  void FinishTween();
  void EndTween();

  Direction m_direction = Direction::LeftToRight;
  engine::Vec2 m_degreeRange{0, 360};
  ProgressBarType m_type = ProgressBarType::Axis;
  ProgressBarEffectSetting m_effectSetting;
  engine::Ref<engine::RectTransform> m_fillRect;
  float m_value = 0;
  bool m_enableWholeNumber = false, m_enableMinStartValue = false;
  engine::Vec2 m_valueRange{0, 1};

  ProgressBarEffect m_effect;
  int m_tween = 0, m_lastTween = 0;  // the number of the move that runs; 0: none
  bool m_notifies = false;
  std::function<void()> m_onFinish;
};

// The game doesn't use this yet.
// The head of a round bar: turns with its value.
class CircleProgressBarHeadFollewer : public engine::Component {
 public:
  MEMBER_FIELDS(progressBar, degreeRange, originDegree)
  void OnLate() override;

 private:
  engine::Ref<ProgressBar> m_progressBar;
  engine::Vec2 m_degreeRange{0, 360};
  float m_originDegree = 0;       // at the bar's start
  std::optional<float> m_degree;  // as last shown
};

}  // namespace ui
