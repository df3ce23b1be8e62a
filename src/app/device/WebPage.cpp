/*
 * Hands the address to the phone and drops the margin.
 */
#include "app/device/WebPage.h"

#include "app/device/Phone.h"

namespace app {

void NoWebPage::Show(const std::string& address, int) { Phone::Current().OpenPage(address); }

}  // namespace app
