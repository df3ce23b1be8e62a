#pragma once
// What else lies over the middle page of home, besides icons: it comes with the page, and shows or hides itself.
//
//   const core::Registration<home::HomeExtras> s_extras([](home::HomeExtras& extras) {
//     extras.Add([](engine::Node& page) { UICtrlIconBubbleGift::OpenChildUI(&page); });
//   });
#include <vector>

#include "core/Registration.h"

namespace engine {
class Node;
}

namespace home {

class HomeExtras {
 public:
  using Open = void (*)(engine::Node& page);
  void Add(Open open) { all.push_back(open); }
  std::vector<Open> all;
};

}  // namespace home
