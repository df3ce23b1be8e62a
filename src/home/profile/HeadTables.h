#pragma once
// What players look like: the pictures of heads and badges, and everything that the wardrobe offers. One id
// names a look wherever players are shown, also to others: 0 and up heads, from 10001 frames, from 20001
// badges, from 30000 name styles.
//
//   const auto* frame = GameTable::HeadIconChooseTableAsset.LookupByIcon(10006);
//   if (frame && frame->IsUnlock()) ...
#include <array>
#include <memory>

#include "config/Table.h"

namespace engine {
class Sprite;
}

namespace home {

enum class HeadIconType {
  defaultHead,
  defaultFrame,
  seasonFrame,
  restrictedFrame,  // given as a prize
  Badge,
  DefaultNameStyle,
  SeasonNameStyle,
  NameStyle,
  AchievementFrame
};
constexpr auto EnumNames(HeadIconType) {
  return std::array{"defaultHead",      "defaultFrame",    "seasonFrame", "restrictedFrame", "Badge",
                    "DefaultNameStyle", "SeasonNameStyle", "NameStyle",   "AchievementFrame"};
}

struct HeadIconTableData {
  int ID = 0;
  std::string ImageName;
  FIELDS(ID, ImageName)
};

// Heads other than the first one come to the phone after the game. Whoever is shown without his gets it then.
void BringHeads();
bool AreHeadsHere();

class HeadIconTable : public config::Table<HeadIconTableData> {
 public:
  std::shared_ptr<const engine::Sprite> GetIcon(int id) const;  // null when there is none

  // Heads for simulated opponents: those that players can choose, and "real" ones, each of which is given to
  // one opponent only. Refresh both before a new group of them.
  static int HeadRealIndex();  // the first id of the real ones
  void RefreshList();
  int GetRandomIcon(bool isCanReal, bool isCanSystem, bool& isReal);

 private:
  std::vector<int> m_chooseHeadIconList, m_realHeadIconList;
};

struct HeadIconChooseTableData {
  int ID = 0;
  int HeadIconId = 0;
  HeadIconType Type = HeadIconType::defaultHead;
  std::string ActivityId;        // "12|7": the events that may show it
  std::string StartTime = "-1";  // "-1": always to be seen; else only while one of them shows it
  int NameId = 0, TipsId = 0;    // texts: its name, and how it is earned
  int PreConditionId = -1;       // the badge that must be owned before this one is offered
  static constexpr bool CountedLists = true;
  FIELDS(ID, HeadIconId, Type, ActivityId, StartTime, NameId, TipsId, PreConditionId)

  std::vector<int> GetActivityIds() const;
  bool IsSvipSeasonCosmetic() const;
  bool IsSvipSeasonCosmeticHiddenBySwitch() const;
  bool IsUnlock() const;   // the player has it
  bool IsVisible() const;  // offered, though it may be locked
  bool IsFrame() const;
  bool IsNameStyle() const;
};

class HeadIconChooseTable : public config::Table<HeadIconChooseTableData> {
 public:
  const HeadIconChooseTableData* LookupByIcon(int iconId) const;  // null when there is none
  int HeadCount() const;
  int RandomHeadIcon() const;  // of those that every player can choose
};

namespace GameTable {
inline HeadIconTable HeadIconTableAsset;
inline HeadIconChooseTable HeadIconChooseTableAsset;
}  // namespace GameTable

}  // namespace home
