#pragma once
// The buttons at the foot of home make way while a page with a green button of its own lies over them, as the card of a
// level and prizes do: there is one thing to do at a time.
//
//   m_withoutPlay = home::HideHomeButtons();   // until nobody holds it any more
#include <memory>

namespace home {

[[nodiscard]] std::shared_ptr<void> HideHomeButtons();

}  // namespace home
