#include "home/UIViewIcon.h"

#include "ui/widgets/progress/CommonActivityClock.h"

namespace home {

UIViewIcon::UIViewIcon() { MayLackParts(); }
UIViewIcon::~UIViewIcon() = default;

void UIViewIcon::ShowTime(double seconds) {
  constexpr double kDay = 24 * 60 * 60;
  if (CountDownTime_txt) CountDownTime_txt->SetString(ui::TimeOrFinished(seconds));
  if (TimePill) TimePill->SetEnabled(seconds <= kDay);
}

}  // namespace home
