#pragma once
// One who goes on with his game on several phones, and what the cloud has of it. His hammers stand for all that lies in
// the backpack:
//
//   ASSERT_TRUE(PlaysOn(phone, 214, 3120, 4));
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "net/cloud/CloudRecords.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/QNDataSyncManager.h"
#include "support/Phones.h"

namespace tests {

inline constexpr int kHammer = 1;  // an item of the backpack

inline void SetHammers(int count) {
  db::SqlItemTableData item = *player::User::Instance().FindItem(kHammer);
  item.count = count;
  item.isLocked = false;
  player::User::Instance().SetItem(item);
}

struct CloudPlayer : testing::Test, Phones {
  void PlayUpTo(int level, int coins, int hammers) {
    Phones::PlayUpTo(level, coins);
    SetHammers(hammers);
  }
  // There, and the cloud knows it.
  bool PlaysOn(const std::string& phone, int level, int coins, int hammers) {
    TakePhone(phone);
    if (!SignsIn()) return false;
    PlayUpTo(level, coins, hammers);
    return Uploads();
  }
  // He signs in, and all that he has is here. A server that is too slow three times in a row, as on a busy machine, leaves out
  // what comes only as he is back in the game.
  static bool GetsEverything() {
    const auto isHere = [](const auto& record) {
      return net::CloudSyncData::Instance().Find(record->Row.DataType) != nullptr;
    };
    return Comes([&] {
      if (!IsInStep()) return false;
      const bool isWhole = std::ranges::all_of(net::CloudRecords::All().List(), isHere);
      if (!isWhole) net::QNDataSyncManager::Instance().OnConnectivityChange(true);
      return isWhole;
    });
  }
  void CloudHas(const std::string& table) {  // as it was when this one was made
    server.Rows("delete from storage");
    server.Rows("insert into storage select * from " + table);
  }
  static int Hammers() { return user().FindItem(kHammer)->count; }
};

}  // namespace tests
