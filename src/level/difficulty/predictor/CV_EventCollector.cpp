/*
 * Picks the events worth keeping, adds the player's state to them and hands them to a serial queue
 * that owns the database work. Init makes a shared slot and posts the opening of the file; Run
 * posts further work with the same slot, so it comes after the opening. The calling side only
 * holds or drops the pointer to the slot, while the worker alone looks inside it. OnAppQuit posts
 * the closing last, behind whatever is still waiting.
 */
#include "level/difficulty/predictor/CV_EventCollector.h"

#include <algorithm>

#include "analytics/Report.h"
#include "areas/MiniBuildManager.h"
#include "core/SerialQueue.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Json.h"
#include "player/User.h"
#include "social/teams/M3UnionInfo.h"

namespace level {
namespace {

using player::User;

// Names are compared whole and with case, so an event renamed where it is reported silently drops
// out here.
constexpr std::string_view kTrackedEvents[] = {
    "Upload_IAP_Success",
    "User_Capability_Updown_Switching",
    "homepage_firstopen_show",
    "game_start",
    "game_end",
    "user_engagement",
    "add5steps_show",
    "add5steps_success",
    "add5steps_success_completelevel",
    "Shop_Open",
    "Shop_Click_Goods",
    "Season_GoldenCard_Show",
    "NewFriendBenefits_Pack_Show",
    "StarterBargain_Pack_Show",
    "EverlastingTreasure_Page_Show",
    "RemoveAds_Pack_Show",
    "TeamPack_Page_Show",
    "CoinBonanza_Show",
    "newfriend_package_show",
    "minifriend_package_show",
    "GoldenWheel_Show",
    "week_package_show",
    "Coins_Gain",
    "Coins_Consume",
    "PirateTreasure_Page_Show",
    "MineTreasure_Show",
    "Block_Show",
    "templedigging_show",
    "OneShot_Open_Show",
    "MergeRush_Progress_Unlock",
    "MergeFarm_Progress_Unlock",
    "Merge_block_Unlock",
    "Tennis_Start",
    "PropellerChase_Start",
    "AbyssalStreak_Open_StartClick",
    "AbyssalGemQuest_Open_StartClick",
    "RaceVoyage_Being_PageShow",
    "WaterRace_Start",
    "Booster_Gain",
    "Build_Consume_Complete_New",
};

}  // namespace

void CV_EventCollector::Init(bool isFresh) {
  // A second call while open does nothing, even with isFresh set.
  if (m_isStopped || IsOpen()) return;
  m_database = std::make_shared<Slot>();
  // If the constructor throws, the slot stays empty and Run's work is skipped from then on.
  core::SerialQueue::Post([slot = m_database] { *slot = std::make_unique<CV_DatabaseService>(); });
  // Queued right after the opening, so old rows are gone before a new event or profile is written.
  if (isFresh) Run([](CV_DatabaseService& database) { database.ResetAllData(); });
}

void CV_EventCollector::Run(std::function<void(CV_DatabaseService&)> work) {
  if (!IsOpen()) return;
  // IsOpen tells only that Init was called; whether the file did open is known to the worker,
  // hence the check of the slot there. Sharing the slot keeps it alive even after OnAppQuit has
  // dropped it.
  core::SerialQueue::Post([slot = m_database, work = std::move(work)] {
    if (*slot) work(**slot);
  });
}

void CV_EventCollector::OnAppQuit() {
  m_isStopped = false;
  // Emptying m_database first makes later calls to Run do nothing, and lets Init open the file
  // again with a new slot.
  if (IsOpen()) core::SerialQueue::Post([slot = std::exchange(m_database, {})] { slot->reset(); });
}

void CV_EventCollector::Collect(std::string_view event, const analytics::Parameters& parameters) {
  const User& user = User::Instance();
  // Level 500 is still collected, 501 no longer.
  if (m_isStopped || !IsOpen() || user.MaxLevel > MaxTrackedLevel ||
      std::ranges::find(kTrackedEvents, event) == std::end(kTrackedEvents)) {
    return;
  }
  // The player's state is read now, since it may have changed by the time the worker gets to the
  // row.
  RawEventRow row{.day_n = user.Day_n,
                  .action = std::string(event),
                  .level = user.MaxLevel,
                  .hold_coins = user.Gems,
                  .currency = user.MiniBuildCurrencyCount};
  analytics::Parameters all = parameters;
  all.emplace_back("player_picture_id", std::to_string(user.UserHeadIconId));
  all.emplace_back("player_frame_id", std::to_string(user.UserHeadFrameId));
  const std::string team = social::M3UnionInfo::Instance().GetSelfUnionID();
  all.emplace_back("teams_id", team.empty() ? "0" : team);
  all.emplace_back("current_area", areas::MiniBuildManager::Instance().GetCurAreasNameForES());
  // The work finishes its own row and moves the texts out of its list, so it can be run only once.
  Run([row = std::move(row), all = std::move(all)](CV_DatabaseService& database) mutable {
    engine::Json params;
    for (auto& [name, value] : all) params.Set(name, std::move(value));
    row.params = params.Dump();
    row.ts = core::TimeUtils::GetTotalSecondsSince1970UTC();
    database.InsertEvent(row);
  });
}

void CV_EventCollector::HandleInstall(const UserProfileRow& profile, bool forceUpdate) {
  // Captures a copy of the profile, as the caller's may be gone when this runs. Looking for an
  // existing row must also wait for the worker, which alone may touch the database.
  Run([=](CV_DatabaseService& database) {
    if (forceUpdate || !database.GetUserProfile()) database.UpsertUserProfile(profile);
  });
}

}  // namespace level
