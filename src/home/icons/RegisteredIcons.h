#pragma once
// The events that have an icon on the home page.
#include <type_traits>
#include <vector>

#include "home/HomeIcons.h"

namespace home {

struct RegisteredIcon {
  IIconManager* manager = nullptr;
  ICollectIconManager* collectManager = nullptr;  // null when it gathers nothing
  HomeIcon* (*open)(engine::Node* parent, const HomepageIconInfo& info) = nullptr;
};

template <class TIcon>
RegisteredIcon IconOf(IIconManager* manager) {
  return {.manager = manager, .open = [](engine::Node* parent, const HomepageIconInfo& info) -> HomeIcon* {
            return TIcon::OpenChildUI(parent, info);
          }};
}
template <class TManager, class TIcon>
RegisteredIcon IconOf() {
  RegisteredIcon icon = IconOf<TIcon>(&TManager::Instance());
  if constexpr (std::is_base_of_v<ICollectIconManager, TManager>) icon.collectManager = &TManager::Instance();
  return icon;
}

std::vector<RegisteredIcon> RegisteredIcons();

}  // namespace home
