/*
 * Sums up an earlier game from the pulled cloud records and the local user. Missing records leave
 * level and coins at 0, and dates that can't be known fall back as described below.
 */
#include "account/returning/OldGame.h"

#include "core/time/TimeUtils.h"
#include "db/Ticks.h"
#include "net/cloud/QNDataSyncManager.h"
#include "player/User.h"
#include "records/DoubleBoost.pb.h"
#include "records/GoodsPurchase.pb.h"
#include "records/LevelConfig.pb.h"

namespace account {

using core::DateTime;
using storage::UserDataType;

OldGame OldGame::Of(const net::DbPullData& pull) {
  const auto exit = pull.Find<Game::Proto::ConfDateOfExitData>(UserDataType::dateofexit);
  const auto level = pull.Find<Game::Proto::ConfLevelConfigData>(UserDataType::level_config);
  const auto coins = pull.Find<Game::Proto::ConfGemsData>(UserDataType::user_goldcount);
  const player::User& user = player::User::Instance();
  const bool knowsExit = exit && exit->date() > 0;
  // The recorded exit counts first; without one, the last change of the level record stands in for
  // it.
  const DateTime left = knowsExit ? db::DateOf(exit->date()) : pull.LevelUpdatedTime;
  const DateTime began = user.RegisterTime.IsSet() ? user.RegisterTime.Get() : pull.LevelCreatedTime;

  OldGame game{.level = level ? level->maxlevel() : 0, .coins = coins ? coins->goldcount() : 0};
  if (left != DateTime()) game.sinceLastDays = DaysSince(left);
  const bool isKnown = left != DateTime() && began != DateTime();
  // The first day is 1, not 0: begun on the 1st and left on the 3rd gives 3.
  const int day = isKnown ? core::TimeUtils::GetDiffTotalDays(left.Date(), began.Date()) + 1 : 0;
  // Unknown dates, or a start after the exit, give less than 1, and the user's own Day_n is taken.
  game.lastActiveDayn = day >= 1 ? day : int(user.Day_n);
  return game;
}

int DaysSince(const DateTime& time) { return int((DateTime::Now().Date() - time.Date()).TotalDays()); }

}  // namespace account
