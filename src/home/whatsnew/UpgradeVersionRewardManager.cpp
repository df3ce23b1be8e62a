/*
 * Decides after an update whether the player is told what is new, gives the gift of that table row
 * and shows both. StartUpgradeCheck notes in storage what the start has found;
 * TryShowUpgradeNotice acts on it later, once the cloud had its chance to change that state.
 * DoUpgradeCheck then gives, marks the row as claimed and clears the note before a window opens,
 * so the windows only show what is already settled.
 */
#include "home/whatsnew/UpgradeVersionRewardManager.h"

#include <charconv>

#include "analytics/Report.h"
#include "app/device/Platform.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/loop/Task.h"
#include "net/cloud/QNDataSyncManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ServerGifts.h"
#include "rewards/ui/RareRewardWindows.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/PopOrder.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace config {

const UpgradeNoticeTableData* UpgradeNoticeTable::GetUpgradeNoticeDataByVersionCode(int version) const {
  const UpgradeNoticeTableData* newest = nullptr;
  for (const UpgradeNoticeTableData& row : Rows()) {
    // Rows may stand in any order. With rows for 100, 120 and 150, version 130 gets the one for
    // 120; of two with the same version the first stays.
    if (row.Version <= version && (!newest || row.Version > newest->Version)) newest = &row;
  }
  return newest;
}

}  // namespace config

namespace home {

namespace Source = core::CommonSourceAlias;
using rewards::RewardManager;
using ui::AutoPopConfig;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

// The whole text must be a number: "162" gives 162, while "162b", an empty text and one too large
// for an int give -1.
int UpgradeVersionRewardManager::ParseVersionCode(const std::string& text) {
  int code = -1;
  const char* end = text.data() + text.size();
  const auto read = std::from_chars(text.data(), end, code);
  return read.ec == std::errc() && read.ptr == end ? code : -1;
}

void UpgradeVersionRewardManager::StartUpgradeCheck(bool needCheck, const std::string& previousVersionCodeStr,
                                                    bool skipCurrentUpgrade) {
  auto& data = UpgradeVersionRewardData::Instance();
  // A previous version that can't be read counts as none: nothing is pending then, and since
  // needCheck is true, nothing is skipped either.
  const int previous = needCheck ? ParseVersionCode(previousVersionCodeStr) : -1;
  data.hasPendingUpgradeCheck = previous >= 0;
  data.cachedPreviousVersionCode = previous;
  data.shouldSkipCurrentUpgrade = !needCheck && skipCurrentUpgrade;
}

// His game on another phone may be further, and take this one's place: with what would just have been given.
static engine::Task<> OnceInStep(std::function<void()> then) {
  constexpr float kPatience = 30;  // seconds
  const auto isReady = [] { return net::QNDataSyncManager::Instance().IsAccountReady(); };
  // Waits at most kPatience, then goes on even if the account isn't ready, so a player without a
  // connection still gets his notice.
  if (!isReady()) co_await engine::Until(isReady, kPatience);
  then();
}

void UpgradeVersionRewardManager::TryShowUpgradeNotice() {
  OnceInStep([this] {
    // Read only after the wait, as TakeGift may have changed the claimed version and the skip in
    // the meantime.
    const auto& data = UpgradeVersionRewardData::Instance();
    // Who starts with this version has its row marked as claimed unseen, so that a later start
    // doesn't tell him of it.
    if (data.shouldSkipCurrentUpgrade) {
      MarkCurrentVersionAsClaimed();
      return ClearCheckMark();
    }
    if (data.hasPendingUpgradeCheck && !AlreadyClaimed()) DoUpgradeCheck();
  }).Start();
}

const UpgradeVersionRewardManager::Row* UpgradeVersionRewardManager::CurrentRow() {
  const int version = ParseVersionCode(app::Platform::Instance().VersionCode);
  return config::GameTable::UpgradeNoticeTableAsset.GetUpgradeNoticeDataByVersionCode(version);
}

bool UpgradeVersionRewardManager::AlreadyClaimed() const {
  const Row* row = CurrentRow();
  // No row counts as claimed, and DoUpgradeCheck relies on that when it dereferences CurrentRow.
  // The comparison is >=, so a claim of 150 also covers a row for 120.
  return !row || UpgradeVersionRewardData::Instance().lastClaimedUpgradeVersion >= row->Version;
}

void UpgradeVersionRewardManager::MarkCurrentVersionAsClaimed() {
  if (const Row* row = CurrentRow()) SetClaimedVersionCode(*row);
}

void UpgradeVersionRewardManager::SetClaimedVersionCode(const Row& row) {
  UpgradeVersionRewardData::Instance().lastClaimedUpgradeVersion = row.Version;
}

void UpgradeVersionRewardManager::ClearCheckMark() {
  auto& data = UpgradeVersionRewardData::Instance();
  data.hasPendingUpgradeCheck = false;
  data.cachedPreviousVersionCode = -1;
  data.shouldSkipCurrentUpgrade = false;
}

void UpgradeVersionRewardManager::DoUpgradeCheck() {
  const Row row = *CurrentRow();
  const int previous = UpgradeVersionRewardData::Instance().cachedPreviousVersionCode;
  // With a limit of 100, who comes from 90 is not told and gets nothing, who comes from 100 is.
  // The row is marked as claimed in both cases.
  const bool isTold = row.PreVersionLimit == -1 || previous >= row.PreVersionLimit;
  rewards::RewardList given;
  if (isTold)
    given = RewardManager::Instance().SendReward(row.Reward, Source::UpgradeNoticeReward, {.delay = true});
  // The gift is kept under the row's version before the row is marked. All of this runs without a
  // wait, so that gift and mark stay together.
  if (!given.empty())
    rewards::ServerGifts::Instance().Keep({Source::UpgradeNoticeReward, std::to_string(row.Version), given});
  SetClaimedVersionCode(row);
  ClearCheckMark();
  if (isTold) ShowUpgradeNoticeUI(row, given);
}

// ---------------------------------------------------------------- gifts: given with their marks, then shown

// The page shows the gift, and a card after it hands it over.
void UpgradeVersionRewardManager::ShowUpgradeNoticeUI(const Row& row, const rewards::RewardList& given) {
  constexpr int kOk = 10065;
  // Without a gift, a plain tip with the row's texts is enough, and no card follows.
  if (given.empty()) {
    return AutoPopUIManager::Instance().OpenUI<ui::UICtrlCommonConfirmTip>(
        VERSION_UPGRADE_REWARD,
        {.Title = row.Title, .Content = row.Desc, .YesStrId = kOk, .IsHideNoBtn = true});
  }
  AutoPopConfig notice = AutoPopUIManager::CreateConfig<rewards::UICtrlUpgradeNotice>(
      VERSION_UPGRADE_REWARD, {.RewardId = row.Reward,
                               .TitleStrId = row.Title,
                               .ContentStrId = row.Desc,
                               .IsPlayRewardMoveEffect = false});
  // Captures the list by value: the reference is no longer good when the notice completes, long
  // after this method has returned.
  notice.CompleteCallback = [given] {
    AutoPopConfig card = AutoPopUIManager::CreateAnother<rewards::UICtrlCommonReward>(
        MAIN_UPDATE_INVITATION_REWARD, {.RewardDataList = given});
    // Put first, so that the card comes right after its notice and not behind other waiting
    // popups.
    ui::PutFirst(card);
    AutoPopUIManager::Instance().OpenUI(std::move(card));
  };
  AutoPopUIManager::Instance().OpenUI(std::move(notice));
}

// Looks at no claim mark and sets none: each call sends the bundle again, so the caller has to see
// to it that it happens once.
void UpgradeVersionRewardManager::ShowVersionUpgradeReward(int rewardId, int textId) {
  const auto given =
      RewardManager::Instance().SendReward(rewardId, Source::Events_Compensation_Rewards, {.delay = true});
  if (given.empty()) return;
  AutoPopConfig gift = AutoPopUIManager::CreateAnother<rewards::UICtrlUpgradeCommonReward>(
      VERSION_UPGRADE_REWARD, {.RewardDataList = given, .ContentStrId = textId});
  // Reported when the window opens, not when it is queued.
  gift.OpenCallback = [] {
    analytics::Report("GameUpgrade_Show", {{"page_from", "newui_and_newlevelmatch"}});
  };
  AutoPopUIManager::Instance().OpenUI(std::move(gift));
}

}  // namespace home
