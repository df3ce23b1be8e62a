#include "home/UIViewIcon.h"

#include "core/time/Countdown.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace home {

UIViewIcon::UIViewIcon() { MayLackParts(); }
UIViewIcon::~UIViewIcon() = default;

void UIViewIcon::ShowTime(double seconds) {
  constexpr double kDay = 24 * 60 * 60;
  const engine::Color kLastDay = engine::Color::Hex(0xFFCB52);
  const bool isLastDay = seconds <= kDay;
  const std::string text =
      isLastDay && seconds > 0 ? core::TimeUtils::GetShortCountDownStr(seconds) : ui::TimeOrFinished(seconds);
  if (CountDownTime_txt) CountDownTime_txt->SetString(text);
  if (TimePill) TimePill->color = isLastDay ? kLastDay : engine::Color{};
}

}  // namespace home
