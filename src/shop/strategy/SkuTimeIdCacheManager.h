#pragma once
// By which times the offers run that come back, and which of those that come once are on. A server may change it: the
// answer holds for a week, from Monday morning on, so that no offer changes while it is open.
//
//   const std::string rows = SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig().week_package;
#include <optional>
#include <string>

#include "config/posters/PosterBase.h"
#include "core/time/DateTime.h"
#include "engine/loop/Task.h"
#include "storage/StorageModule.h"

namespace shop {

// Rows of TimeActivityControllerTable, joined by ",".
struct CyclicalSkuTimeConfig {
  std::string week_package, coin_bonanza, everlasting_treasure, golden_wheel, piggy_bank, TeamPack,
      WeeklyPack, NewChainGift, FourDayGift;
  FIELDS(week_package, coin_bonanza, everlasting_treasure, golden_wheel, piggy_bank, TeamPack, WeeklyPack,
         NewChainGift, FourDayGift)
  static CyclicalSkuTimeConfig DefaultValue() {
    return {"4903,4904,4905", "3401", "1501", "4602", "902", "2501", "1701,1702,1703", "6201", "6701"};
  }
};

struct NoncyclicalSkuSwitchConfig {
  bool new_friend = false, new_friend_benefits = false, mini_new_friend = false, starter_bargain = false,
       onetime_offer = false, removeads_pack = false;
  FIELDS(new_friend, new_friend_benefits, mini_new_friend, starter_bargain, onetime_offer, removeads_pack)
  static NoncyclicalSkuSwitchConfig DefaultValue() { return {true, false, true, true, true, true}; }
};

class Poster_SkuArrangement : public config::PosterOf<Poster_SkuArrangement> {
 public:
  Poster_SkuArrangement() : PosterOf("poster-9t82h3xqb", "mistrel_sku_arrangement") {}
  std::string GetCyclicalSkuTimeIdString() const { return GetStringValue("cyclical_sku_time_id", ""); }
  std::string GetNoncyclicalSkuTimeIdString() const { return GetStringValue("noncyclical_sku_time_id", ""); }
};

struct SkuTimeIdCacheData : storage::StorageModule<SkuTimeIdCacheData> {
  static constexpr auto ModuleKey = "SkuTimeIdCacheData";
  static constexpr storage::CloudRow Cloud{storage::UserDataType::sku_time_id_cache,
                                           storage::CsDataPriority::Third, storage::CsDataPriority::Third, 3};
  storage::StorageField<std::string> cyclical_sku_time_id{this, "cyclical_sku_time_id", 1};
  storage::StorageField<std::string> noncyclical_sku_time_id{this, "noncyclical_sku_time_id", 2};
  storage::StorageField<std::string> last_update_time{this, "last_update_time", 3};  // ticks of the app time
};

class SkuTimeIdCacheManager : public core::SingletonBase<SkuTimeIdCacheManager> {
 public:
  const CyclicalSkuTimeConfig& GetCyclicalSkuTimeConfig();
  const NoncyclicalSkuSwitchConfig& GetNoncyclicalSkuSwitchConfig();
  void RefreshSkuTimeIdCache();  // asks anew, and lets the offers look at their times
  bool ShouldResetWeeklyCache() const;
  static core::DateTime GetNextResetTime(const core::DateTime& fromTime);

 private:
  friend class core::SingletonBase<SkuTimeIdCacheManager>;
  SkuTimeIdCacheManager();
  void EnsureDataLoaded();
  void CatchPosterSkuArrangement();
  void OnMaxLevelAddSuccess();
  void CheckAndRefreshCache();
  engine::Task<> CheckNowAndThen(engine::CancelToken life);

  std::optional<CyclicalSkuTimeConfig> m_CachedCyclicalConfig;
  std::optional<NoncyclicalSkuSwitchConfig> m_CachedNoncyclicalConfig;
  bool m_HasLoadedFromStorage = false;
  engine::CancelSource m_life;
};

}  // namespace shop
