/*
 * Keeps completed achievements as JSON text in the preferences, under a key for the game account.
 * Adding appends, so the stored list runs from the oldest to the newest; taking turns it round,
 * cuts it and deletes the key. Nothing is held in memory between calls: each one reads the list
 * anew.
 */
#include "account/gamecenter/GameCenterMismatchPending.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Preferences.h"
#include "player/User.h"

namespace account {

using engine::Preferences;

std::string GameCenterMismatchPending::GetKey() {
  const std::string& account = player::User::Instance().QNServer_UserID;
  return "gc_mismatch_pending_" + (account.empty() ? "default" : account);
}

std::vector<PendingEntry> GameCenterMismatchPending::Load() {
  std::vector<PendingEntry> entries;
  const std::string text = Preferences::GetString(GetKey(), "");
  if (text.empty()) return entries;
  const bool isRead = engine::Guarded("achievements that wait to be shown",
                                      [&] { engine::FromJson(engine::Json::Parse(text), entries); });
  // Reading that fails halfway may have filled part of the list, so a failure gives an empty one
  // instead.
  return isRead ? entries : std::vector<PendingEntry>();
}

void GameCenterMismatchPending::Add(const std::string& achievementId) {
  std::vector<PendingEntry> entries = Load();
  // An id that is already kept stays where it is, with its first time.
  if (achievementId.empty() || std::ranges::count(entries, achievementId, &PendingEntry::achievementId))
    return;
  entries.push_back({achievementId, core::TimeUtils::GetTotalSecondsSince1970UTC()});
  Preferences::SetString(GetKey(), engine::ToJson(entries).Dump());
}

std::vector<std::string> GameCenterMismatchPending::TakeLatestToShow() {
  std::vector<std::string> ids;
  // Putting each in front reverses the order: of a1 to a7 this makes a7 to a1, and the cut leaves
  // a7 to a3.
  for (const PendingEntry& entry : Load()) ids.insert(ids.begin(), entry.achievementId);
  if (ids.size() > MAX_POPUP_COUNT) ids.resize(MAX_POPUP_COUNT);
  Preferences::DeleteKey(GetKey());
  return ids;
}

}  // namespace account
