#pragma once
// A phone without a connection, for as long as it lives; the whole game runs on it:
//
//   const tests::OfflinePhone phone;
//   WholeGame::Start(true);
#include "app/device/Phone.h"

namespace tests {

struct OfflinePhone : app::Desktop {
  OfflinePhone() { SetCurrent(this); }
  ~OfflinePhone() override { SetCurrent(nullptr); }
  bool IsConnected() override { return false; }
};

}  // namespace tests
