/*
 * Hooks the upgrade notice into two registries: its table into the config tables, and the state of
 * its gift into the cloud records. FillGift sends all four fields, but TakeGift takes back only
 * two, so the pending check and the previous version code remain those of this phone.
 */
#include <algorithm>

#include "config/TableFormat.h"
#include "core/Registration.h"
#include "home/whatsnew/UpgradeNoticeTable.h"
#include "home/whatsnew/UpgradeVersionRewardManager.h"
#include "net/cloud/CloudRecords.h"
#include "records/TurntableGift.pb.h"

namespace home {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("UpgradeNoticeTable", config::GameTable::UpgradeNoticeTableAsset);
});

namespace {

using Game::Proto::ConfUpgradeVersionRewardData;

void FillGift(ConfUpgradeVersionRewardData& record) {
  const auto& data = UpgradeVersionRewardData::Instance();
  record.set_haspendingupgradecheck(data.hasPendingUpgradeCheck);
  record.set_lastclaimedupgradeversion(data.lastClaimedUpgradeVersion);
  record.set_cachedpreviousversioncode(data.cachedPreviousVersionCode);
  record.set_shouldskipcurrentupgrade(data.shouldSkipCurrentUpgrade);
}

// Each phone is updated by itself, and its start has noted that before the cloud was asked.
void TakeGift(const ConfUpgradeVersionRewardData& record) {
  auto& data = UpgradeVersionRewardData::Instance();
  // The higher one wins, so a row claimed on either phone stays claimed: 120 here and 150 in the
  // record give 150, while 90 in the record leaves 120.
  data.lastClaimedUpgradeVersion =
      std::max<int>(data.lastClaimedUpgradeVersion, record.lastclaimedupgradeversion());
  // Replaced, not merged: a false in the record lifts the skip that an install has set here.
  data.shouldSkipCurrentUpgrade = record.shouldskipcurrentupgrade();  // who has played elsewhere isn't new
}

}  // namespace

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using enum storage::CsDataPriority;
  records.Add<ConfUpgradeVersionRewardData>({storage::UserDataType::upgrade_reward, First, First, 0},
                                            &FillGift, &TakeGift);
});

}  // namespace home
