#pragma once
// Levels that are tried out in several versions. Which of them a player has is drawn once for each group of levels,
// and stays for as long as the table names the same levels; LevelLoader.h then finds their files.
namespace level {

void LoadLevelVersions();    // reads the table, and chooses
void ChooseLevelVersions();  // by the table that is there

}  // namespace level
