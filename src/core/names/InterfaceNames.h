#pragma once
// Pictures, animations and pooled elements of the interface, by name.

namespace core {

// Parameters and states of animated buttons.
namespace GCBtnAniParams {
inline constexpr char KEY_NORMAL[] = "Normal";
inline constexpr char KEY_HIGHLIGHTED[] = "Highlighted";
inline constexpr char KEY_PRESSED[] = "Pressed";
inline constexpr char KEY_SELECTED[] = "Selected";
inline constexpr char KEY_DISABLED[] = "Disabled";
inline constexpr char KEY_IF_REMIND[] = "IfRemind";
inline constexpr char KEY_IF_COLLECT[] = "Collect";
inline constexpr char KEY_IF_COLLECT_BUFF[] = "Collect_Repay_Buff";
inline constexpr char KEY_IF_INFINITE_BTN_COLLECT[] = "Collect_Infinite";
}  // namespace GCBtnAniParams

// The level button by the level's difficulty.
namespace DefaultDifficultyImgName {
inline constexpr char LEVEL_BTN_NAME[] = "ui_homepage_btn_green";
inline constexpr char TENNIS_ICON_NAME[] = "ui_tennisduel_dynamic_play";
}  // namespace DefaultDifficultyImgName

namespace HardLevelDifficultyImgName {
inline constexpr char LEVEL_BTN_NAME[] = "ui_homepage_btn_purple";
}  // namespace HardLevelDifficultyImgName

namespace SuperHardLevelDifficultyImgName {
inline constexpr char LEVEL_BTN_NAME[] = "ui_homepage_btn_red";
}  // namespace SuperHardLevelDifficultyImgName

namespace OneHitWinLevelDifficultyImgName {
inline constexpr char LEVEL_BTN_NAME[] = "ui_homepage_btn_orange";
}  // namespace OneHitWinLevelDifficultyImgName

// Elements that are pooled.
namespace UIPrefabPoolName {
inline constexpr char SIMPLE_FLY_ITEM[] = "UICtrlSimpleFlyItem";
inline constexpr char GUI_ITEM_NUM[] = "GUIItemNum";
inline constexpr char REWARD_MOVE_NORMAL_ITEM[] = "RewardMoveNormalItem";
inline constexpr char REWARD_MOVE_ROTATE_ITEM[] = "RewardMoveRotateItem";
inline constexpr char AREA_FINISH_TRAIL_ITEM[] = "AreaFinishTrailItem";
inline constexpr char GUI_GIFT_BOX[] = "UICtrlGiftBox";
}  // namespace UIPrefabPoolName

// Ranks and rewards in lists.
namespace CommonImgName {
inline constexpr char GOLDRANK[] = "ui_listcellcommon_rank_first";
inline constexpr char SILVERRANK[] = "ui_listcellcommon_rank_second";
inline constexpr char COPPERRANK[] = "ui_listcellcommon_rank_third";
inline constexpr char GOLDREWARDIMGNAME[] = "ui_common_gold_rank_reward";
inline constexpr char SILVERREWARDIMGNAME[] = "ui_common_silver_rank_reward";
inline constexpr char COPPERREWARDIMGNAME[] = "ui_common_copper_rank_reward";
inline constexpr char REWARDCOMMONSHADOW[] = "ui_common_rank_reward_common_shadow";
}  // namespace CommonImgName

// Backgrounds of list rows.
namespace ListCellCommonConst {
inline constexpr char DataBg[] = "ui_listcellcommon_data_brown_bg";
inline constexpr char DataBgGreen[] = "ui_listcellcommon_data_green_bg";
inline constexpr char RankBg[] = "ui_listcellcommon_rank_brown_bg";
inline constexpr char RankBgGreen[] = "ui_listcellcommon_rank_green_bg";
inline constexpr char CellBgGreen[] = "ui_listcellcommon_teamlist_green_bg";
}  // namespace ListCellCommonConst

// How windows come and go.
namespace AnimationName {
inline constexpr char PopWindow[] = "CommonPopWindow";
inline constexpr char PopFullWindow[] = "CommonPopFullWindow";
inline constexpr char NoWindowPop[] = "NoWindowPopWindow";
inline constexpr char NoWindowClose[] = "NoWindowCloseWindow";
inline constexpr char PopSeasonWindow[] = "CommonPopSeasonWindow";
inline constexpr char CloseSeasonWindow[] = "CommonCloseSeasonWindow";
}  // namespace AnimationName

// Kinds of pointer events.
namespace UIEvent {
inline constexpr char OnBegin[] = "onBegin";
inline constexpr char OnDragging[] = "onDraging";
inline constexpr char OnEnd[] = "onEnd";
inline constexpr char OnClick[] = "onClick";
inline constexpr char OnDown[] = "onDown";
inline constexpr char OnUp[] = "onUp";
inline constexpr char OnEnter[] = "onEnter";
inline constexpr char OnExit[] = "onExit";
inline constexpr char OnScroll[] = "onScroll";
}  // namespace UIEvent

// From where the page of a player was opened.
namespace PageFormConst {
inline constexpr char AVATAR[] = "avatar";
inline constexpr char VIEW_LEADERBOARD[] = "view_leaderboard";
inline constexpr char TEAM_INFO[] = "team_info";
inline constexpr char TEAM_CHAT[] = "team_chat";
inline constexpr char ACHIEVEMENT_BASE_INFO[] = "achievement_base_info";
inline constexpr char ACHIEVEMENT_CLOSE[] = "achievement_close";
}  // namespace PageFormConst

}  // namespace core
