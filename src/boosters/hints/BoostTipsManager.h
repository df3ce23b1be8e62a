#pragma once
// Near the end of a level: which booster, on which cell, would finish it. Said once in a level, when neither a
// move nor the special pieces that are there can do it.
//
//   BoostTipsManager& tips = BoostTipsManager::Instance();   // of the level in play
//   if (tips.CheckUseBoostPassLv()) ...                      // the board rests; now it is shown
//   tips.HideBoostTips();                                    // the player does something
#include "board/moves/PossibleMoves.h"
#include "boosters/hints/BoosterPromptBlock.h"
#include "boosters/hints/BoosterTip.h"
#include "boosters/hints/HintCornerEffectDrawer.h"
#include "level/LevelManager.h"

namespace boosters {

enum class BoostTipWay { None = 0, HaveBoost = 1, NoBoost = 2 };  // NoBoost: it has to be bought

class BoostTipsManager {
 public:
  static BoostTipsManager& Instance() { return level::LevelManager::Instance().OfLevel<BoostTipsManager>(); }
  ~BoostTipsManager() { HideBoostTips(); }

  bool CheckUseBoostPassLv();
  void HideBoostTips();
  bool BoostTipShow() const { return m_boostTipShow; }
  bool BoostTipBegin() const { return bool(m_beginTimer); }  // it comes in: no booster is taken up yet
  ItemType BoostTipsItemType() const { return m_itemType; }

  // The booster's button was told, and pressed.
  void BoostTipsShowEvent(BoostTipWay way, int itemId);
  void BoostTipsClickEvent(int itemId);

  // Whatever the settings say: of the board as it is. The first asks with so many moves left.
  static std::optional<BoosterTip> FindTip(int moves);
  static std::optional<board::MatchTipsData> TryGetClearAllHint();

 private:
  static bool IsDue();
  void Show(const BoosterTip& tip);

  bool m_hasTips = false, m_boostTipShow = false, m_boostTipsShouldClick = false;
  ItemType m_itemType = ItemType::none;
  BoostTipWay m_way = BoostTipWay::None;
  int m_itemId = -1, m_boostTipsStep = -1;  // moves that were left
  engine::Ref<BoosterPromptBlock> m_boostTips;
  HintCornerEffectDrawer m_hintCorner;
  board::Delay m_beginTimer;
};

}  // namespace boosters
