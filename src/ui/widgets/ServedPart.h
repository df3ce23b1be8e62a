#pragma once
// A part of a page whose pictures come to the phone after the game. What lies below it stands in for it until then:
//
//   { "name": "Friends", "components": { "ServedPart": { "group": "teams", "part": "TeamFriends" } },
//     "children": [{ "use": "Picture", "name": "Sign" }] }
#include <string>

#include "engine/scene/Node.h"

namespace ui {

class ServedPart : public engine::Component {
 public:
  std::string group;  // of content/groups.json
  std::string part;   // the template
  FIELDS(group, part)

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnConnectivityChanged(bool isOnline) {
    if (isOnline) Ask();
  }
  void Ask();
  void Show();
  bool m_isAsked = false;
};

}  // namespace ui
