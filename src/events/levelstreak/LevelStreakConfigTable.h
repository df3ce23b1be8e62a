#pragma once
// Which streaks of won levels are something special: tiers, each with a badge of its own, and milestones.
#include "config/Table.h"

namespace events {

enum class LevelStreakConfigType { Tier = 0, Milestone = 1 };

struct LevelStreakConfigData {
  int ID = 0;
  int Type = 0;  // LevelStreakConfigType
  int TierLevel = 0, MinStreak = 0, MaxStreak = 0;
  int StreakNum = 0;  // of a milestone
  // One that comes again: so many wins after StreakNum, after that, and on.
  bool IsDynamic = false;
  int DynamicInterval = 0;
  bool ShowSettlementPage = false, ShowInChat = false;
  int TitleLanguageID = 0, ContentLanguageID = 0;  // both or none
  FIELDS(ID, Type, TierLevel, MinStreak, MaxStreak, StreakNum, IsDynamic, DynamicInterval, ShowSettlementPage,
         ShowInChat, TitleLanguageID, ContentLanguageID)
  bool IsMilestone(int streak) const;
};

class LevelStreakConfigTable : public config::Table<LevelStreakConfigData> {
 public:
  int TierOf(int streak) const;                                       // from 1 on
  const LevelStreakConfigData* GetMilestoneConfig(int streak) const;  // null: it is none
  int GetMaxMilestoneBelow(int streak) const;                         // that or less; 0: there is none
};

}  // namespace events

namespace config::GameTable {
inline events::LevelStreakConfigTable LevelStreakConfigTableAsset;
}
