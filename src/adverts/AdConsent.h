#pragma once
// Who lives in the European Union is asked at the first start what the networks may know of him, and may say no:
// then films play, but no advertising id leaves the phone. The answer itself is app::SdkManager::HasConsent.
#include <functional>

namespace adverts::AdConsent {

bool MustAsk();
// When that was decided before this start; else `then` follows at once.
void AskAgain(std::function<void()> then);
void KeepAnswer();        // as the networks' service knows it; nothing while there is none
void CheckIsReShowCmp();  // after some days the next start asks again

}  // namespace adverts::AdConsent
