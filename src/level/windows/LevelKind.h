#pragma once
// Most windows of a level have a look for each kind of level: a template of its own. Such a window names
// UICtrlOfLevel as its base, and opens with the look that the present level calls for.
//
//   class UICtrlGame : public ui::UICtrlBase<UICtrlGame, UIViewGame, UICtrlOfLevel>    // UICtrlGameHardLevel
#include "ui/core/IUICtrlBase.h"

namespace level {

enum class LevelKind { Normal, Hard, SuperHard, OneHitWin };
LevelKind KindOfLevel();          // of the present one
LevelKind KindOf(int openLevel);  // of one that may be played next
int InfiniteRankLevel();          // the next of them
bool IsInfiniteLevel();           // one of those after the last is chosen, or played
std::string TitleOfLevel();       // "Level 12"
std::string TitleOf(int openLevel);

class UICtrlOfLevel : public ui::IUICtrlBase {
 public:
  static constexpr std::array<std::string_view, 4> Looks{"Normal", "HardLevel", "SuperHardLevel",
                                                         "OneHitWinLevel"};
  static size_t Look() { return size_t(KindOfLevel()); }
};

}  // namespace level
