#pragma once
// Finds a level's file and makes it ready to be played.
#include "config/level/LevelScriptable.h"

namespace level {

// Versions of the first levels, one for each group of players. `segment`: the player's, from 0 to 9999.
int TopNLevelNumber(int openLevel, int maxLevel, int groupCount, int segment);
inline constexpr int kFirstTopNLevel = 500000;  // their numbers follow it
constexpr bool IsTopNLevelNumber(int number) { return number > kFirstTopNLevel && number < 700000; }

// The player's version, or else the usual one. False when there is no such level or its file is faulty; `out`
// then stays as it was, but for an endless one.
bool LoadLevel(int openLevel, config::LevelScriptable& out);
// One off the path, by its name in levels/trials/; "obstacles" and a number give a page that shows all of
// them.
bool LoadTrial(const std::string& name, config::LevelScriptable& out);
// A level that is already in memory: written in letters, or made by a test.
config::LevelScriptable MakeLevel(config::LevelScriptableData data, int openLevel = 0);
void ResetTargets(config::LevelScriptable& level);  // everything is still to be collected

}  // namespace level
