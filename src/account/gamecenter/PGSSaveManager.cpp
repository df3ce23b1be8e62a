/*
 * Writes a copy of the cloud's records into a saved game after a level and reads it back on
 * request. Both ways go through OpenSnapshot, which turns the service's callback into a task with
 * a time limit. Saving demands the linked account; restoring also accepts one that isn't linked
 * yet, unless the player has declined it. Of two versions that conflict, the timestamp inside the
 * payload decides.
 */
#include "account/gamecenter/PGSSaveManager.h"

#include "account/gamecenter/GameCenterManager.h"
#include "account/LinkedAccountsData.h"
#include "boosters/BoostProductTable.h"
#include "config/GameTable.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "engine/base/JsonFields.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/QNDataSyncManager.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"

namespace account {
namespace {

using app::GamesService;
using net::DbServerManager;
using player::User;

// Empty text, or text that isn't JSON, leaves the payload at its defaults with timestamp 0, so it
// loses to any dated copy in ResolveConflict.
PGSPayload Read(const std::string& text) {
  PGSPayload payload;
  if (!text.empty()) {
    engine::Guarded("a saved game", [&] { engine::FromJson(engine::Json::Parse(text), payload); });
  }
  return payload;
}

std::string BuildLevelEndPayload() {
  return engine::ToJson(PGSPayload{core::TimeUtils::GetTotalSecondsSince1970UTC(),
                                   DbServerManager::Instance().GetLevelEndSerializedData()})
      .Dump();
}

int Held(std::initializer_list<int> products) {
  int count = 0;
  for (int id : products) count += rewards::BackpackManager::Instance().GetBackpackItemCount(id);
  return count;
}

// What the phone shows in its list of saved games.
std::string BuildLevelEndDescription() {
  using namespace boosters::BoostProductId;
  const User& user = User::Instance();
  constexpr int kText = 953022;
  return engine::FormatText(config::GameTable::GetStr(kText), user.MaxLevel.Get(), user.Gems.Get(),
                            Held({HammerMallet, Winnower, CrossFirecracker, TNT}),
                            Held({SameColor, FirecrackerAndBomb, Rockets}));
}

}  // namespace

const std::string& PGSSaveManager::ResolveConflict(const std::string& base, const std::string& remote) {
  // At equal times the remote one wins. The result refers to one of the two arguments and lives
  // only as long as that does.
  return Read(base).timestamp > Read(remote).timestamp ? base : remote;
}

engine::Task<std::optional<std::string>> PGSSaveManager::OpenSnapshot() {
  engine::Completion<std::optional<std::string>> opened;
  GamesService::Current().OpenSavedGame(SNAPSHOT_NAME, &ResolveConflict,
                                        [opened](auto text) mutable { opened.Set(std::move(text)); });
  const auto isSet = [opened] { return opened.IsSet(); };
  // An answer that came at once needs no waiting. After Timeout the caller gets nothing, while the
  // callback holds its own copy of the completion for a late answer.
  if (!isSet() && !co_await engine::Until(isSet, Timeout)) co_return std::nullopt;
  co_return co_await opened.Get();
}

// A new phone may still have to restore it, as long as the cloud hasn't said what there is.
void PGSSaveManager::OnLevelEnd() {
  const bool hasSeenCloud = net::CloudSyncData::Instance().Find(storage::UserDataType::level_config);
  if (m_isSavePending || !hasSeenCloud || !GameCenterManager::Instance().IsGPGAccountMatchingGameAccount())
    return;
  // The payload and its description are made now, before the wait, so both show the same moment
  // even if the player goes on meanwhile.
  DoSave(BuildLevelEndPayload(), BuildLevelEndDescription()).Start();
}

// Takes its texts by value, as the caller is gone before the snapshot opens. A level that ends
// during that wait isn't saved by itself; the next one brings the copy up to date.
engine::Task<> PGSSaveManager::DoSave(std::string payload, std::string description) {
  m_isSavePending = true;
  const auto opened = co_await OpenSnapshot();
  // Cleared whether or not the opening worked; otherwise one timeout would stop saving for the
  // rest of the run.
  m_isSavePending = false;
  if (opened) GamesService::Current().WriteSavedGame(SNAPSHOT_NAME, description, payload);
}

// A new phone is linked to nobody yet, as that takes the cloud.
static bool IsOurs() {
  const std::string& player = GameCenterManager::Instance().GetGooglePlayUserId();
  const std::string linked =
      LinkedAccountsData::Instance().GetChannelUid(LoginChannelType::google_play_games);
  // With nothing linked, player "A" passes unless "A" is the one he declined. Once "B" is linked,
  // only "B" does.
  const bool mayBeLinked = linked.empty() && player != User::Instance().GpgBindingDismissedUid.Get();
  return !player.empty() && (linked == player || mayBeLinked);
}

engine::Task<bool> PGSSaveManager::TryRestoreFromCloud() {
  if (!IsOurs()) co_return false;
  const auto opened = co_await OpenSnapshot();
  co_await engine::Until(&net::QNDataSyncManager::MayApply);  // he may have begun a level meanwhile
  // Asked again, because the player may have signed out or changed accounts during the two waits.
  if (!opened || !IsOurs()) co_return false;
  const std::string& whose = GameCenterManager::Instance().GetGooglePlayUserId();
  co_return net::QNDataSyncManager::Instance().ApplySavedGame(Read(*opened).data, whose);
}

// Before the player signs out: whose it is can't be told any more then.
void PGSSaveManager::DeleteCloudSave() {
  if (GameCenterManager::Instance().IsGPGAccountMatchingGameAccount())
    GamesService::Current().DeleteSavedGame(SNAPSHOT_NAME);
}

}  // namespace account
