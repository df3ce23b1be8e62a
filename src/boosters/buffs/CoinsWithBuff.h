#pragma once
// What levels pay while an event brings more coins for some time.
namespace boosters {

int CoinsWithBuff(int coins);         // of a level that would begin now
int CoinsWithBuffOfLevel(int coins);  // of the one that is played, though the buff may have ended meanwhile

}  // namespace boosters
