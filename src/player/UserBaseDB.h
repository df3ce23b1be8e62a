#pragma once
// The player's base store: the values of UserBaseKeys and UserFeatureKeys, and the rows of times and counts
// that belong to them.
#include "db/Rows.h"
#include "db/Tables.h"
#include "db/Ticks.h"
#include "player/Secret.h"
#include "player/UserFeatureKeys.h"

namespace player {

// A moment in one of the two rows of times; the year 1 stands for never.
template <class Row>
class Moment {
 public:
  Moment(db::Rows<Row>& rows, int64_t Row::*column, core::DateTimeKind kind = core::DateTimeKind::Unspecified)
      : m_rows(rows), m_column(column), m_kind(kind) {}
  Moment(const Moment&) = delete;

  int64_t Ticks() const { return m_rows[1].*m_column; }
  core::DateTime Get() const { return db::DateOf(Ticks(), m_kind); }
  bool IsSet() const { return Get().Ticks() > 0; }
  operator core::DateTime() const { return Get(); }
  Moment& operator=(const core::DateTime& time) {
    m_rows.Edit(1).*m_column = time.Ticks();
    return *this;
  }
  Moment& operator=(const Moment& other) { return *this = other.Get(); }

 private:
  db::Rows<Row>& m_rows;
  int64_t Row::*const m_column;
  const core::DateTimeKind m_kind;
};

class UserBaseDB : public UserFeatureKeys {
 public:
  UserBaseDB();
  ~UserBaseDB() override;
  void OnLoaded() override;
  void ResetData() override;  // all but the settings, the device's identity and where the player came from
  void OnNewDayResetData();

 private:
  using UserRow = db::SqlUserTableData;
  using TimeRow = db::SqlTimeTableData;
  static constexpr auto kUtc = core::DateTimeKind::Utc;
  db::Rows<UserRow> m_user{this};
  db::Rows<TimeRow> m_times{this};

 public:
  // --- base times ---
  Moment<UserRow> RegisterTime{m_user, &UserRow::RegisterTime};  // the first start
  Moment<UserRow> AppTime{m_user, &UserRow::AppTime, kUtc};      // the game's own now: see FixAppTime
  Moment<UserRow> LastUpdateAppTimeDate{m_user, &UserRow::LastUpdateAppTime, kUtc};
  Moment<UserRow> LastRequestUserPurchaseTypeDate{m_user, &UserRow::LastRequestUserPurchaseTypeDate, kUtc};
  Moment<UserRow> DateOfExitTime{m_user, &UserRow::DateOfExit};
  Moment<UserRow> LoginDateTime{m_user, &UserRow::LoginDateTime};  // midnight of the day seen last
  Moment<UserRow> LoginTime{m_user, &UserRow::LoginTime};
  Moment<UserRow> DailyFirstLaunchTime{m_user, &UserRow::DailyFirstLaunchTime};
  Moment<UserRow> FirstCmpShowAppTime{m_user, &UserRow::FirstCmpShowAppTime, kUtc};

  // --- times of features ---
  Moment<TimeRow> ClaimFreeLiveTime{m_times, &TimeRow::ClaimFreeLiveTime};
  Moment<TimeRow> IvtForbidEndTimeOfMalice{m_times, &TimeRow::IvtForbidEndTimeOfMaliceTime};
  Moment<TimeRow> WaterRaceCurRoundBeginTime{m_times, &TimeRow::WaterRaceCurRoundBeginTime};
  Moment<TimeRow> LastFivePassTime{m_times, &TimeRow::LastFivePassTime};
  Moment<TimeRow> FirstPurchaseTime{m_times, &TimeRow::FirstPurchaseTime};
  Moment<TimeRow> FreeGoodsClaimTime{m_times, &TimeRow::FreeGoodsClaimTime};
  Moment<TimeRow> InfiniteLevelEndTime{m_times, &TimeRow::InfiniteLevelEndTime};
  // The next two are read by no feature any more; players have them.
  Moment<TimeRow> FestivalActivityLLTTime{m_times, &TimeRow::FestivalActivityLLTTime};
  Moment<TimeRow> FestivalActivityOpenTime{m_times, &TimeRow::FestivalActivityOpenTime};
  Moment<TimeRow> PraisePopWinningStreakTime{m_times, &TimeRow::PraisePopWinningStreakTime};
  Moment<TimeRow> PraisePopAppearIntervalTime{m_times, &TimeRow::PraisePopAppearIntervalTime};
  Moment<TimeRow> LoginGuideUILastOpenDate{m_times, &TimeRow::LoginGuideUILastOpenDate};
  // Read by no feature any more; players have it.
  Moment<TimeRow> LastUpdateMaxDesignLevelTime{m_times, &TimeRow::LastUpdateMaxDesignLevelTime};
  Moment<TimeRow> DailyRewardLastRefreshTime{m_times, &TimeRow::DailyRewardLastRefreshTime};
  Moment<TimeRow> ReinstallTime{m_times, &TimeRow::ReinstallTime};

  // --- identity ---
  Secret Token{this, "Token", "1"};  // the session with the account back end; "1" is none
  Secret ChannelToken{this, "Facebook_Token"};
  const std::string& UserUUID();  // made when first asked for
  const std::string& PseudoID();  // the same without its hyphens
  db::Pref<int> UserSegment;      // drawn once, from 0 to 9999

  // --- how often pop-ups were shown ---
  int GetDailyWindowPopTimes(int PopID) const;
  void AddDailyWindowPopTimes(int PopID);
  int GetLifeTimeWindowPopTimes(int PopID) const;
  void AddLifeTimeWindowPopTimes(int PopID);
  int GetSuccessTimesWhenWindowPoped(int PopID) const;  // levels won since it was shown last
  void AddSuccessTimesWhenWindowPoped(int PopID);
  void ClearSuccessTimesWhenWindowPoped(int PopID);

  // --- adverts that stand for a purchase, and price tests ---
  int GetPurchaseAdRewardDailyTimes(int rewardType) const { return m_purchaseAdTimes[rewardType].DailyTimes; }
  void AddPurchaseAdRewardDailyTimes(int rewardType) { ++m_purchaseAdTimes.Edit(rewardType).DailyTimes; }
  bool GetGoodsPurchasePriceTestState(int shopType) const {
    return m_priceTests[shopType].PriceTestState == 1;
  }
  void UpdateGoodsPurchasePriceTestState(int shopType, bool state) {
    m_priceTests.Edit(shopType).PriceTestState = state;
  }

 private:
  void MoveOldDates();
  db::Pref<std::string> m_userUUID{this, "UserUUID"}, m_pseudoID{this, "LocalUUID"};
  db::Pref<int> m_isUserRowMoved{this, "s_UpdateUserDatasToSql"},
      m_isTimeRowMoved{this, "s_UpdateUserDatasToSqlTime"};
  db::Pref<int> m_arePopsMoved{this, "s_UpdateUserWindowPopDatasToSql"};
  db::Pref<int> m_areAdTimesMoved{this, "s_UpdateUserPurchaseAdTimesDatasToSql"};
  db::Pref<int> m_arePriceTestsMoved{this, "s_UpdateUserPurchasePriceTestDatasToSql"};
  db::Rows<db::SqlWindowPopTableData> m_windowPops{this};
  db::Rows<db::SqlPurchaseAdTimesTableData> m_purchaseAdTimes{this};
  db::Rows<db::SqlPurchasePriceTestTableData> m_priceTests{this};
};

}  // namespace player
