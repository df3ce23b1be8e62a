/*
 * Works out the price and contents of going on with a lost level, and hands over the moves.
 * Offers() finds the configured group; GetOffer picks an entry by rank, and GetDeal turns the deal
 * number in it into rewards. The posters may raise the number of moves. For moves that arrive
 * late, a caller keeps CurrentTry() and passes it to GiveMoves, which refuses them once another
 * try has begun.
 */
#include "level/windows/end/AddMovesManager.h"

#include <algorithm>

#include "app/LevelRecord.h"
#include "app/LoadingManager.h"
#include "board/map/TiledMap.h"
#include "config/RemoteConfig.h"
#include "level/LevelManager.h"
#include "level/windows/end/AddMovesPosters.h"
#include "level/windows/end/EndPageAdvert.h"
#include "player/User.h"
#include "records/RemoteConfig.pb.h"

namespace level {
namespace {

using Game::Proto::JsonAddFiveMoveAll;

constexpr char DefaultGroupName[] = "Default", kBeforeLevel[] = "Before";
constexpr int kMostContinues = 5;

// The offers by their keys; null while the configuration has none.
const JsonAddFiveMoveAll* Offers() {
  const auto* data = config::RemoteConfig::Instance().Data();
  if (!data) return nullptr;
  for (const auto& group : data->addfivemovecfg()) {
    if (group.key() == DefaultGroupName) return &group.value();
  }
  return nullptr;
}

}  // namespace

// The entry for before the level is no continue and isn't counted: "Before", "Add_1st" and
// "Add_2nd" give 2. Without offers it is 5.
int AddMovesManager::GetCurGroupMaxStepsCount() const {
  const JsonAddFiveMoveAll* offers = Offers();
  if (!offers) return kMostContinues;
  int count = 0;
  for (const auto& offer : offers->addfivemove()) count += offer.key() != kBeforeLevel;
  return count;
}

// Counts from 0, so 2 gives "Add_3rd". Anything outside 0 to 4 falls back to "Add_1st".
std::string AddMovesManager::GetSecondGroupName(int stepIndex) {
  static constexpr const char* kNames[] = {"Add_1st", "Add_2nd", "Add_3rd", "Add_4th", "Add_5th"};
  return kNames[stepIndex >= 1 && stepIndex <= 4 ? stepIndex : 0];
}

// Ranks count from 1, names from 0, hence the subtraction. Without a matching entry the defaults
// of AddMovesOffer hold: coins only, for 900.
AddMovesOffer AddMovesManager::GetOffer(int rank) const {
  const JsonAddFiveMoveAll* offers = Offers();
  const std::string key = GetSecondGroupName(rank - 1);
  if (!offers) return {};
  for (const auto& entry : offers->addfivemove()) {
    if (entry.key() != key) continue;
    const auto& offer = entry.value();
    // Filled by position, so the order must stay that of the fields in AddMovesOffer.
    return {offer.ad_switch(), offer.ad_deal(),    offer.coin_switch(),
            offer.coin_deal(), offer.coin_count(), offer.coin_isonleft()};
  }
  return {};
}

// Here a missing configuration means no, whereas GetOffer then still offers coins.
bool AddMovesManager::HasOfferBefore() const {
  const JsonAddFiveMoveAll* offers = Offers();
  if (!offers) return false;
  return std::ranges::any_of(offers->addfivemove(), [](const auto& entry) {
    return entry.key() == kBeforeLevel && (entry.value().coin_switch() || entry.value().ad_switch());
  });
}

// Returns a reference, so the empty list for a table without row 1 has to be static.
const std::vector<AddFiveRewardData>& AddMovesManager::GetDeal(int id) const {
  static const std::vector<AddFiveRewardData> none;
  const auto& table = config::GameTable::AddMovesTableAsset;
  const AddMovesData* row = table.Lookup(id);
  if (!row) row = table.Lookup(1);
  return row ? row->RewardDatas : none;
}

int AddMovesManager::GetCoinAddSteps() const {
  const Poster_AddSteps& poster = Poster_AddSteps::Instance();
  return poster.IsOpen() ? poster.GetFailedAddStep(player::User::Instance().FailedTimes) : BaseAddSteps;
}

// A number set for adverts wins only if it differs from the usual 5. Otherwise an advert gives
// what coins give, including the extra for failures.
int AddMovesManager::GetAdAddSteps() const {
  const Poster_AddstepsOptimization& poster = Poster_AddstepsOptimization::Instance();
  return poster.IsAdStepsFixed() ? poster.GetAdAddSteps() : GetCoinAddSteps();
}

AddMovesManager::Try AddMovesManager::CurrentTry() {
  const player::User& user = player::User::Instance();
  return {user.LastPlayingLevel, user.LevelAttemptTime};
}

// Whoever has given it up, or is being led home, doesn't come back to it, though its record is still there.
static bool IsLevelGoingOn() {
  // An interrupted level counts by its record alone, so this is asked before the map and the state
  // of the running one.
  if (app::LevelRecord::Current().Interrupted()) return true;
  const LevelManager& level = LevelManager::Instance();
  return !level.Map().IsDestroyed() && level.State == board::CurLevelState::None && !IsEndPageAdvertShown() &&
         !app::LoadingManager::Instance().IsInterluding();
}

// A level that was cut off finds them in its record.
bool AddMovesManager::GiveMoves(const Try& to, int count) {
  // The order matters: the record is touched only when the try is still the same and going on, and
  // the level gets its moves only after the record has taken them.
  if (to != CurrentTry() || !IsLevelGoingOn() || !app::LevelRecord::AddMoves(count)) return false;
  LevelManager::Instance().AddPaidMoves(count);
  return true;
}

}  // namespace level
