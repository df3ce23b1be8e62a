#pragma once
// How experiments begin and end with the game, and hear of the player's coming and going, his consent and his
// ids.
#include <string>

namespace experiments::NewSdkInitializer {

void Init();       // once the player's data is there; again when a start has failed
bool IsSettled();  // it has come to its end, well or not: the posters may be asked
void OnTablesLoaded();  // tells the posters their values, and experiments who plays; again should these start later

void OnPause(bool isPause);
void OnConsentAnswered();
void TellLevel();  // of a player who begins, or whose game has come from elsewhere
void OnADIDRequested(const std::string& afid);  // of the service that knows the campaigns
void OnQuit();

}  // namespace experiments::NewSdkInitializer
