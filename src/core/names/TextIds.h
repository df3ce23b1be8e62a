/*
 * Gives names to row numbers at compile time, so that callers ask for a caption or a sound by
 * name. Texts and sounds are numbered separately: a value from AudioDicID means nothing in a text
 * table, and the compiler can't tell them apart, since all are plain int. A value has to agree
 * with its row in the tables, so neither can be renumbered alone.
 */
#pragma once
// Rows of the text tables and of the sound table that code asks for by number.

namespace core {

// Captions that say where a reward came from.
namespace CommonRewardSourceTxt {
inline constexpr int REWARD = 20226;
// The numbers from here to SEASONOVER run from 20493 to 20507, but two entries from other ranges
// stand between them, so don't derive one from its neighbour.
inline constexpr int SEASON_ID = 20493;
inline constexpr int BOSS_ID = 20494;
inline constexpr int RANK_WATER_ID = 20495;
inline constexpr int GVE_REWARD_ID = 21149;
inline constexpr int UPGRADE_ID = 20496;
inline constexpr int STAR_ID = 20497;
inline constexpr int POP_TASK_ID = 20498;
inline constexpr int LUCKY_DRAW_ID = 20499;
inline constexpr int TASK_ID = 20500;
inline constexpr int DAILY_CHALLENGE_ID = 20501;
inline constexpr int INFINITE_LEVEL_ID = 20502;
inline constexpr int ESCAPE_LEVEL_ID = 20503;
inline constexpr int HOME_SUPRISE_ID = 20504;
inline constexpr int MINI_BUILD_ID = 20505;
inline constexpr int LIF_GIVE_ID = 20506;
inline constexpr int STORE_ID = 10096;
inline constexpr int SEASONOVER = 20507;
inline constexpr int MINI_BUILD_HALF_FINISH = 20658;
inline constexpr int MINI_BUILD_REVIEW = 20646;
inline constexpr int MINI_BUILD_FEEDBACK = 20649;
inline constexpr int MINI_BUILD_SEND_DIAMOND = 20984;
inline constexpr int UpdateInvitation = 20657;
inline constexpr int BREAK_THROUGH_TXT = 20810;
// Shares row 20810 with BREAK_THROUGH_TXT: a new wording of that row shows in both places, and a
// switch can't have both as cases.
inline constexpr int FLYDDOG = 20810;
inline constexpr int STORYLEVEL = 21186;
inline constexpr int FLYDOG_SETTLE_REWARD = 20922;
inline constexpr int COMPENSATION_TITLE = 21345;
inline constexpr int COMPENSATION_DEFAULT_DESC = 21349;
inline constexpr int TENNIS_DUEL_TITLE = 21413;
// Lower than its title's number, while the CHAMPIONS_CLASH pair is consecutive: a description's
// row can't be had by adding 1 to the title's.
inline constexpr int TENNIS_DUEL_DESC = 21262;
inline constexpr int MERGE_ACTIVITY_SEND_REWARD = 21414;
inline constexpr int DEFAULT_BTN_TXT = 10106;
inline constexpr int COLLECTION_BTN_TXT = 21260;
inline constexpr int CHAMPIONS_CLASH_TITLE = 23832;
inline constexpr int CHAMPIONS_CLASH_DESC = 23833;
}  // namespace CommonRewardSourceTxt

// Common captions.
namespace DictionaryIDDefine {
inline constexpr int Start = 20859;
inline constexpr int Play = 10075;
inline constexpr int Continue = 10065;
inline constexpr int OK = 10068;
inline constexpr int CollectCardsProgressTipsDesc = 22254;
inline constexpr int CollectCardsProgressTipsDesc2 = 22255;
inline constexpr int CollectCardsProgressTipsDesc3 = 22256;
inline constexpr int PropellerChase = 22753;
inline constexpr int InfiniteLevelRewardTipsDesc = 23772;
}  // namespace DictionaryIDDefine

// Sounds.
namespace AudioDicID {
inline constexpr int REWARD_PACK = 17;
inline constexpr int REWARD_UP = 222;
inline constexpr int UI_POP = 9;
inline constexpr int Tips_POP = 216;
inline constexpr int Build_Start = 158;
}  // namespace AudioDicID

}  // namespace core
