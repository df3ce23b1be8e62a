#pragma once
// The levels of a season with their prizes, its looks, what is kept of it besides the player's own values, and what may
// be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"
#include "storage/StorageModule.h"

namespace events {

struct SeasonRewardData {
  int FreeRewardID = 0, GoldenRewardID = 0;
  int IsFreeSpecial = 0, FreeSpecialIconID = 0, FreeSpecialLightIconID = 0;  // 1: it lies in a box
  int IsGoldenSpecial = 0, GoldenSpecialIconID = 0, GoldenSpecialLightIconID = 0;
  FIELDS(FreeRewardID, GoldenRewardID, IsFreeSpecial, FreeSpecialIconID, FreeSpecialLightIconID,
         IsGoldenSpecial, GoldenSpecialIconID, GoldenSpecialLightIconID)
};

struct SeasonActivityData {
  static constexpr bool CountedLists = true;
  int ID = 0;  // the level, from 0 on without gaps
  // From the level before: by ScoreLevel, then season by season.
  std::vector<std::vector<int>> TargetPointList;
  std::vector<SeasonRewardData> SeasonRewardDataSet;  // by the player's set of prizes
  FIELDS(ID, TargetPointList, SeasonRewardDataSet)
};

struct SeasonThemeData {
  int SeasonId = 0;
  // --- texts ---
  int ThemeNameId = 0, TabTitleNameId = 0;
  int PointTitleNameId = 0;  // nobody reads it
  int BeginDesId = 0;
  int GoldenTicketDes1Id = 0, GoldenTicketDes2Id = 0, GoldenTicketRewardDesId = 0;  // nobody reads them
  int PointsDesId = 0, DoubleDesId = 0, GoldenTicketNameId = 0,
      TabBoxPurchaseBeforeDesId = 0;  // nobody reads them
  // --- looks ---
  std::string ThemeEnglishName;                                    // at the end of its sprites' names
  std::string TabThemeBgImage, BeginBgImage, GoldenTicketBgImage;  // nobody reads them
  std::string DoubleBgUIName, PointBgUIName, TabBoxUIName, MainAssetBundleName,
      BothAssetBundleName;  // nobody reads them
  FIELDS(SeasonId, ThemeNameId, TabTitleNameId, PointTitleNameId, BeginDesId, GoldenTicketDes1Id,
         GoldenTicketDes2Id, GoldenTicketRewardDesId, PointsDesId, DoubleDesId, GoldenTicketNameId,
         TabBoxPurchaseBeforeDesId, ThemeEnglishName, TabThemeBgImage, BeginBgImage, GoldenTicketBgImage,
         DoubleBgUIName, PointBgUIName, TabBoxUIName, MainAssetBundleName, BothAssetBundleName)
};

struct SeasonData : storage::StorageModule<SeasonData> {
  static constexpr auto ModuleKey = "SeasonData";
  // A ticket was paid in a season, and the store told it only after its end.
  storage::StorageField<bool> isNextTicketPaid{this, "isNextTicketPaid", 0};
  storage::StorageField<bool> isNextSvipPaid{this, "isNextSvipPaid", 1};
};

class Poster_Season : public config::PosterOf<Poster_Season, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Season() : PosterOf(22, "poster-7xb691oc7", "mistrel_season") {}
  static std::string GetEventTimeIds() { return "2201"; }
  int ScoreLevel() const { return GetIntValue("score_order", 1); }
  // RemoteTopics/season.json: 1 and 2 in turn.
  std::string SeasonOrder() const { return GetStringValue("season_order", "1"); }
};

// The royal ticket.
class Poster_SeasonSvip : public config::PosterOf<Poster_SeasonSvip> {
 public:
  Poster_SeasonSvip() : PosterOf("poster-a0g7rotet", "mistrel_svip_pass") {}
  bool SvipPassSwitch() const { return GetBoolValue("svip_pass_switch", false); }
};

}  // namespace events

namespace config::GameTable {
inline Table<events::SeasonActivityData> SeasonActivityTableAsset;
inline Table<events::SeasonThemeData, &events::SeasonThemeData::SeasonId> SeasonThemeTableAsset;
}  // namespace config::GameTable
