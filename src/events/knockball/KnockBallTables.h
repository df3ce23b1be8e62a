#pragma once
// The things that stand on the tables of the knock ball event, and the levels with their prizes.
#include "config/Table.h"

namespace events {

struct KnockBallItemConfigTableData {
  int Id = 0;
  std::string PrefabName;  // its template
  int IconId = 0;          // of the card that introduces it; 0: none does
  int EditorOrder = 0;
  std::string DestroyEffectName;   // beside the dust that everything makes
  int NicknameId = 0, DescId = 0;  // texts of that card
  int HitAudioId = 0, DestroyAudioId = 0;
  FIELDS(Id, PrefabName, IconId, EditorOrder, DestroyEffectName, NicknameId, DescId, HitAudioId,
         DestroyAudioId)
};

class KnockBallItemConfigTable
    : public config::Table<KnockBallItemConfigTableData, &KnockBallItemConfigTableData::Id> {
 public:
  std::vector<const KnockBallItemConfigTableData*> GetAllOrdered() const;
};

struct KnockBallLevelRewardTableData {
  int Id = 0;        // KnockBallLevelCode
  int RewardId = 0;  // a bundle of the reward table; 0: none
  int BoxId = 0;     // the chest that stands for it; 0: the prizes themselves are shown
  FIELDS(Id, RewardId, BoxId)
};

class KnockBallLevelRewardTable
    : public config::Table<KnockBallLevelRewardTableData, &KnockBallLevelRewardTableData::Id> {
 public:
  using Table::Lookup;
  const KnockBallLevelRewardTableData* Lookup(int groupId, int levelIndex) const;
  std::vector<KnockBallLevelRewardTableData> GetGroupLevels(int groupId) const;  // from the first on
  std::vector<int> GetGroupIds() const;
};

}  // namespace events

namespace config::GameTable {
inline events::KnockBallItemConfigTable KnockBallItemConfigTableAsset;
inline events::KnockBallLevelRewardTable KnockBallLevelRewardTableAsset;
}  // namespace config::GameTable
