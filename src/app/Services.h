#pragma once
// Answers what core, the player's data and the windows ask of the game above them. A manager that arrives
// adds its line to the interfaces that name it. Where several answer, they stand in one line, in their order:
//
//   bool HasLife() override { return LifeManager::Instance().HasLife(); }
//   bool OpenAfterWin() override {
//     return GemQuest::Instance().OpenAfterWin() || Race::Instance().OpenAfterWin();
//   }
namespace app {

void ConnectServices();
void ShowProgressLost();  // tells the player that what was kept can't be read any more

}  // namespace app
