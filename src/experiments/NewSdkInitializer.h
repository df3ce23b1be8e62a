#pragma once
// How experiments begin and end with the game, and hear of the player's coming and going, his consent and his
// ids.
#include <string>

namespace experiments::NewSdkInitializer {

void Init();       // once the player's data is there; again when a start has failed
bool IsSettled();  // it has come to its end, well or not: the posters may be asked

void OnPause(bool isPause);
void OnConsentAnswered();
void OnADIDRequested(const std::string& afid);  // of the service that knows the campaigns
void OnQuit();

}  // namespace experiments::NewSdkInitializer
