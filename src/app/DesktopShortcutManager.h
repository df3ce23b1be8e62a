#pragma once
// Ways into the game beside its icon, which the phone offers: each opens it by a link, "orvixshortcut://...". They are
// reported, and one leads on to the player's support. `--link` follows one on a desktop.
#include <string>

#include "core/SingletonBase.h"

namespace app {

class DesktopShortcutManager : public core::SingletonBase<DesktopShortcutManager> {
 public:
  static constexpr std::string_view SCHEME_PREFIX = "orvixshortcut://";

 private:
  friend class core::SingletonBase<DesktopShortcutManager>;
  DesktopShortcutManager();
  void OnResponseAbsoluteURL(const std::string& url);
  void OpenContactUs();
};

}  // namespace app
