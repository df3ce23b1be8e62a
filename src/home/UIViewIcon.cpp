#include "home/UIViewIcon.h"

#include "assets/AssetManager.h"
#include "core/time/Countdown.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace home {

UIViewIcon::UIViewIcon() { MayLackParts(); }
UIViewIcon::~UIViewIcon() = default;

static void ShowRibbon(const UIViewIcon& icon, const char* ribbon, const char* letters) {
  if (icon.TimePill) icon.TimePill->sprite = assets::AssetManager::LoadSprite(ribbon);
  if (icon.CountDownTime_txt) icon.CountDownTime_txt->SetMaterial(letters);
}

void UIViewIcon::ShowTime(double seconds) {
  TimeLeft = seconds;
  const bool isLastDay = seconds <= kLastDay;
  const std::string text =
      isLastDay && seconds > 0 ? core::TimeUtils::GetShortCountDownStr(seconds) : ui::TimeOrFinished(seconds);
  if (CountDownTime_txt) CountDownTime_txt->SetString(text);
  ShowRibbon(*this, "home_icon_label", "OnBlue");
}

void UIViewIcon::ShowPrizeReady() {
  constexpr int kTake = 10106;
  if (CountDownTime_txt) CountDownTime_txt->SetString(kTake);
  ShowRibbon(*this, "home_icon_take", "OnGreen");
}

}  // namespace home
