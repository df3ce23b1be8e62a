#include "app/device/Phone.h"

#include "core/DebugView.h"

namespace app {

void Desktop::ShowReviewSheet() {
  core::DebugView::log("the phone's review sheet would open now", core::LogLevel::RatingPopup);
}

}  // namespace app
