#pragma once
// What levels pay while an event brings more coins for some time.
namespace boosters {

int CoinsOfWin(int coins);     // by the level that is played, though the buff may have ended meanwhile
int CoinsWithBuff(int coins);  // by one that would begin now

}  // namespace boosters
