/*
 * Looks up the same person on the account servers of both platforms and, if wanted, replaces his
 * progress here with that from the other one. The query logs in on both sides and returns two
 * sessions, which the copy then uses. Copying reads both sides completely before it writes
 * anything, raises the version of each record above the one here, and sends them in bulk. What was
 * read here also serves as the backup that is written back when the sending fails.
 */
#include "account/CrossPlatform.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "account/ChannelLogin.h"
#include "core/Encoding.h"
#include "engine/base/Guard.h"
#include "engine/base/Json.h"
#include "net/cloud/CloudRecords.h"
#include "net/cloud/CloudSyncData.h"
#include "net/QNRequestHelper.h"

namespace account {

using engine::Json;
using net::CloudVersion;
using net::RequestDbMethod;
using net::ServerAnswer;
using storage::UserDataType;

engine::Task<LoginFlowResult<CrossPlatformDataInfo>> QueryCrossPlatformDataAsync(
    app::LoginChannelType channel, app::SignedInPerson person) {
  using Result = LoginFlowResult<CrossPlatformDataInfo>;
  QNLoginManager& server = QNLoginManager::Instance();
  const std::string bodyHere = co_await GetChannelLoginQuenmarkBodyData(channel, person);
  const auto here = co_await server.ExecuteLoginRequestAsync(bodyHere);
  if (!here.Success) co_return Result::Failed("Current platform login failed: " + here.ErrorMessage);
  // Built a second time instead of sending bodyHere again, because the first login may have used
  // up its proof.
  const std::string bodyThere = co_await GetChannelLoginQuenmarkBodyData(channel, person);
  const auto there = co_await server.ExecuteLoginRequestAsync(bodyThere, AccountServer::OtherPlatform);
  if (!there.Success) co_return Result::Failed("Other platform login failed: " + there.ErrorMessage);
  const auto stateHere = co_await server.QueryAccountDetailInfoAsync(here.Data);
  if (!stateHere.Success) co_return Result::Failed(stateHere.ErrorMessage);
  Result result{.Success = true, .Data = {{here.Data, stateHere.Data}, {there.Data, {}}}};
  // The state there keeps its defaults then, gold 0 and level 1, so HasData is false for it and
  // nothing is offered for copying from a player to himself.
  if (here.Data.user.uid == there.Data.user.uid) co_return result;  // they share one server
  const auto stateThere =
      co_await server.QueryAccountDetailInfoAsync(there.Data, AccountServer::OtherPlatform);
  if (!stateThere.Success) co_return Result::Failed(stateThere.ErrorMessage);
  result.Data.there.state = stateThere.Data;
  co_return result;
}

namespace {

using Records = std::map<const net::CsDataBase*, std::string>;  // their bytes; empty: he has none of it

// What belongs to a team, which is on one platform only, or to the version of the game.
bool IsCopied(const storage::CloudRow& row) {
  constexpr UserDataType kStay[] = {UserDataType::gve_round,     UserDataType::team,
                                    UserDataType::new_team_gvg,  UserDataType::gvg_group_id,
                                    UserDataType::teamfreelives, UserDataType::teampackdata,
                                    UserDataType::upgrade_reward};
  // Both must hold: first download priority, and a type that isn't in the list above. A new type
  // of that priority is copied unless it is added there.
  return row.DownloadPriority == storage::CsDataPriority::First && !std::ranges::count(kStay, row.DataType);
}

// None when one of them can't be had.
engine::Task<std::optional<Records>> ReadAll(LoginResponseUserData player, AccountServer server) {
  // The requests are gathered first and their answers taken in the same order. Any failure but a
  // missing record gives up the whole reading, so that a gap is never mistaken for an empty
  // record.
  const std::string token = player.user.session.session_token;
  std::vector<std::pair<const net::CsDataBase*, engine::Task<ServerAnswer>>> asked;
  for (const auto& record : net::CloudRecords::All().List()) {
    if (!IsCopied(record->Row)) continue;
    asked.emplace_back(record.get(), QNLoginManager::RequestAs(token, server, RequestDbMethod::GetStorage, {},
                                                               record->Server_Key()));
  }
  Records records;
  for (auto& [record, request] : asked) {
    const ServerAnswer answer = co_await request;
    // Makes the entry before the answer is judged. A record the server doesn't have stays in the
    // map with empty bytes, so the maps of both players have the same keys, on which the at()
    // calls below rely.
    std::string& bytes = records[record];
    if (answer.Says("item_not_found")) continue;
    if (!answer.IsDone()) co_return std::nullopt;
    // Text that can't be parsed or read counts as a failure of the whole, not as a missing record.
    const bool isRead = engine::Guarded("a record of " + record->Server_Key(), [&] {
      const Json json = Json::Parse(answer.text, record->Server_Key());
      bytes = record->ReadServerData(json["storage"]["content_value"].AsString());
    });
    if (!isRead) co_return std::nullopt;
  }
  co_return records;
}

// All at once, as one request: half of them would be a gift, or a loss.
// Those that are missing are made first: some servers refuse to make what is there.
engine::Task<bool> WriteAll(LoginResponseUserData player, Records records,
                            std::set<const net::CsDataBase*> missing) {
  Json::Array all, made;
  for (const auto& [record, bytes] : records) {
    const Json item = Json::Object{
        {"category", 1}, {"content_key", record->Server_Key()}, {"content_value", core::Base64Encode(bytes)}};
    all.push_back(item);
    if (missing.contains(record)) made.push_back(item);
  }
  const auto send = [token = player.user.session.session_token](RequestDbMethod method, Json::Array items) {
    return QNLoginManager::RequestAs(token, AccountServer::Own, method,
                                     Json(Json::Object{{"storages", std::move(items)}}).Dump());
  };
  // With 5 records of which 2 are missing: the update of 5 says item_not_found, the 2 are made,
  // and the update of 5 is sent again. A server that makes missing records by itself is done after
  // the first request.
  const ServerAnswer answer = co_await send(RequestDbMethod::UpdateStorageInBulk, all);
  if (!answer.Says("item_not_found")) co_return answer.IsDone();
  const ServerAnswer making = co_await send(RequestDbMethod::CreateStorageInBulk, made);
  // When all of them were missing, making them has already stored everything and the second update
  // is left out.
  if (!making.IsDone() || made.size() == all.size()) co_return making.IsDone();
  const ServerAnswer again = co_await send(RequestDbMethod::UpdateStorageInBulk, all);
  co_return again.IsDone();
}

// Later than what the player's other phones know, so that they take it.
void MakeNewer(Records& records, const Records& than) {
  // If the record here has version 12, the new one gets 13 whatever number it had before. Each key
  // must be in both maps, or at() throws.
  for (auto& [record, bytes] : records) {
    CloudVersion{CloudVersion::Of(than.at(record)).number + 1, CloudVersion::ThisPhone()}.AddTo(bytes);
  }
}

}  // namespace

engine::Task<bool> CopyCrossPlatformDataAsync(CrossPlatformDataInfo players) {
  auto there = ReadAll(players.there.login, AccountServer::OtherPlatform);
  auto here = ReadAll(players.here.login, AccountServer::Own);
  // Both readings are awaited before either is judged, and up to here nothing has been written.
  auto progress = co_await there, before = co_await here;
  if (!progress || !before) co_return false;
  // Records that neither side has are dropped. One that is empty there but not here stays, so that
  // the old progress here is replaced and not mixed with the new.
  std::erase_if(*progress,
                [&](const auto& each) { return each.second.empty() && before->at(each.first).empty(); });
  // Cut to the same keys, so that the backup covers exactly what is about to be written.
  std::erase_if(*before, [&](const auto& each) { return !progress->contains(each.first); });
  // Seen from the server here: only these may have to be made, whatever the other one has.
  std::set<const net::CsDataBase*> missing;
  for (const auto& [record, bytes] : *before)
    if (bytes.empty()) missing.insert(record);
  // Has to come before the sending, and before the backup gets its own versions, which are counted
  // from these.
  MakeNewer(*progress, *before);
  if (co_await WriteAll(players.here.login, *progress, missing)) co_return true;
  // It may have arrived all the same, without an answer.
  MakeNewer(*before, *progress);
  // Where the record here had 12 and the copy went out as 13, the backup goes out as 14 and counts
  // as the latest. Its own answer isn't looked at: the result is false either way.
  co_await WriteAll(players.here.login, *before, missing);
  co_return false;
}

}  // namespace account
