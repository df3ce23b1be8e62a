#pragma once
// Boosters on the board: the one that the player uses, and those that were chosen before the level.
//
//   BoostUseManager& boosters = BoostUseManager::Instance();
//   boosters.ShowBoostObject(hammer, button);     // waits for the player to press a cell
//   boosters.UseAt(tiled);                        // or is told one
//
// A booster costs the player one when the board has taken it, not before.
#include <map>

#include "boosters/placement/ChosenBoosters.h"
#include "boosters/use/BoostAnimationBase.h"
#include "core/SingletonBase.h"

namespace boosters {

struct StreakReward {
  ItemType type = ItemType::none;
  board::Tiled* tiled = nullptr;
  bool operator==(const StreakReward&) const = default;
};

class BoostUseManager : public core::SingletonBase<BoostUseManager> {
 public:
  // --- used in the level ---
  bool IsUseBoost() const { return bool(m_currentBoostObject); }  // nothing else may be touched meanwhile
  bool IsPlaying() const { return IsUseBoost() && m_currentBoostObject->IsPlaying(); }
  // It starts from this place in the world. False while another one is in use.
  bool ShowBoostObject(const BoostProductTableData& product, engine::Vec3 from);
  void UseAt(board::Tiled* tiled);  // the shuffle takes any
  void PutAway();                   // unless it plays already
  void DestroyBoostObject();
  void OnQuit() { DestroyBoostObject(); }

  // --- special pieces that come onto the board: BoostUseManager_Placement.cpp ---
  // Those that were chosen before the level. Answers after how many seconds all of them are there.
  static float InitChoseBoostBeforeGame();
  static bool CheckReturnChoseBoost(int productId);  // it was placed, and played with: it costs one
  static ChosenBoosters RecordChosen();
  static void GoOnWith(const ChosenBoosters& record);  // without those whose time has run out meanwhile
  // What levels won in a row bring (StreakActivityManager) gets its cells with them, and comes when the player
  // has seen it fly there.
  static const std::vector<StreakReward>& StreakRewards();  // still to come
  static void SendStreakReward(StreakReward reward);
  static void SendStreakRewards();  // all of them
  // With moves that were bought, one after the other on cells of their own.
  static void AddBoostInGame(ItemType type);
  static void ResetAddFiveBoostLaunchList();
  static void RecordAddFiveBoosts();  // the level goes on with them, whatever ends the game

 private:
  engine::Ref<BoostAnimationBase> m_currentBoostObject;
};

// How often the player has used each in this level.
struct BoosterUses {
  std::map<int, int> counts;  // by ItemType
};

}  // namespace boosters
