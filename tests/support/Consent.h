#pragma once
// What a player in Europe has answered to the question whether data about them may be sent.
#include "app/device/Platform.h"
#include "player/UserPrefs.h"

namespace tests {

constexpr int kRefused = 0, kAgreed = 1, kNotAsked = -1;
inline void Answer(int consent) {
  app::Platform::Instance().CurrentCountry = "DE";
  player::UserPrefs::SetInt("IS_REPORT_CMP_PURPOSE", consent != kNotAsked);
  player::UserPrefs::Instance().GdprStatus = consent;
}

}  // namespace tests
