#pragma once
// What events of teams add to the team's windows. Each hands in its own, in its folder's Register.cpp:
//
//   const core::Registration<social::TeamEvents> s_team([](social::TeamEvents& events) {
//     events.Warnings.push_back({21158, [] { return IsRunning() && HasPoints(); }});
//     events.Banners.push_back({1, IsRunning, [](engine::Node* root) { return UICtrlGVGTeamBanner::OpenChildUI(root); }});
//   });
#include <vector>

#include "core/Registration.h"

namespace engine {
class Node;
}
namespace ui {
class IUICtrlBase;
}

namespace social {

struct TeamEvents {
  // Said to who is about to leave his team: the lowest text of those that are due.
  struct Warning {
    int textId = 0;
    bool (*IsDue)() = nullptr;
  };
  // Over the chat: the lowest place of those that are open.
  struct Banner {
    int place = 0;
    bool (*IsOpen)() = nullptr;
    ui::IUICtrlBase* (*Open)(engine::Node* root) = nullptr;
    // Both again and again, while somebody looks: others play on.
    void (*AskForScores)() = nullptr;
    void (*OnSeen)() = nullptr;
  };
  std::vector<Warning> Warnings;
  std::vector<Banner> Banners;

  static const TeamEvents& All();
  int WarningText() const;  // 0: none
  const Banner* OpenBanner() const;
};

}  // namespace social
