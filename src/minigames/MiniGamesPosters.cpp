/*
 * Supplies the built-in values for settings too long for the header: each getter hands
 * GetJsonValue a key and a ready-made struct to use as the default.
 */
#include "minigames/MiniGamesPosters.h"

namespace minigames {

MinigameShowStrategyData Poster_MinigameStrategy::GetMinigameShowStrategy() const {
  const engine::Json campaignOnly = engine::Json::Object{{"user_preference", 1}};
  MinigameShowStrategyData usual;
  // Both phases get the same object. It names user_preference alone, so the other two kinds stay
  // at the 0 their struct starts with.
  usual.game_type_interval_take_off = usual.game_type_interval_cycle = campaignOnly;
  return GetJsonValue("minigame_show_strategy", usual);
}

PullPinsLvSequenceData Poster_MinigameContentPullpins::GetLvSequence() const {
  // A permutation of 1001 to 1054: each number stands here once, so an edit should move numbers
  // and not repeat them.
  return GetJsonValue("pullpins_lv_sequence",
                      PullPinsLvSequenceData{
                          {1054, 1021, 1022, 1028, 1005, 1006, 1007, 1023, 1024, 1044, 1011, 1020, 1047, 1014,
                           1015, 1009, 1045, 1019, 1002, 1003, 1016, 1008, 1053, 1012, 1049, 1038, 1042, 1030,
                           1031, 1037, 1018, 1013, 1035, 1036, 1043, 1017, 1039, 1032, 1052, 1033, 1026, 1027,
                           1034, 1050, 1025, 1046, 1041, 1010, 1040, 1051, 1004, 1048, 1029, 1001}});
}

PullPinsLvSequenceData Poster_MinigameContentChallenge::GetLvSequence() const {
  // Likewise 2001 to 2012, each once.
  return GetJsonValue("challenge_lv_sequence", PullPinsLvSequenceData{{2001, 2002, 2003, 2008, 2010, 2006,
                                                                       2011, 2012, 2009, 2005, 2004, 2007}});
}

}  // namespace minigames
