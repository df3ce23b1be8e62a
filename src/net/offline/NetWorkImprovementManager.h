#pragma once
// What the player sees of a missing connection: a small sign on the icons that need one, and a pop-up that
// says so when one of them is tapped.
//
//   auto& network = NetWorkImprovementManager::Instance();
//   network.AddNetWorkTag(NetWorkTagMember::Task, uiview->NetTag.Get(), [] { return true; });
//   if (network.CheckIsWaitOpenActAndOpenTipsUI(NetWorkTagMember::Task)) return;
#include <functional>
#include <map>
#include <string>

#include "core/NamedEnum.h"
#include "core/SingletonBase.h"
#include "engine/scene/Node.h"

namespace net {

NAMED_ENUM(NetWorkTagMember, int32_t, MiniBuild, Task, StarCollectReward, WaterRace, TeamGvg, RaceVoyage)

class NetWorkImprovementManager : public core::SingletonBase<NetWorkImprovementManager> {
 public:
  static bool IsShowNetWorkTag();  // the phone is offline

  // The sign is shown while the phone is offline and the icon needs a connection.
  void AddNetWorkTag(NetWorkTagMember member, engine::Node* sign, std::function<bool()> needsNetwork);
  void Refresh(NetWorkTagMember member);                          // the icon needs one now, or no longer
  bool CheckIsWaitOpenAct(NetWorkTagMember member);               // its sign is shown
  bool CheckIsWaitOpenActAndOpenTipsUI(NetWorkTagMember member);  // and a tap on it is answered by the pop-up

  // Exclusive: in the queue of home's pop-ups.
  static void OpenConnectionLostUI(bool isExclusive, std::string source);

 private:
  friend class core::SingletonBase<NetWorkImprovementManager>;
  NetWorkImprovementManager();
  struct Tag {
    engine::Ref<engine::Node> sign;
    std::function<bool()> needsNetwork;
  };
  void OnConnectivityChanged(bool isOnline);

  std::map<NetWorkTagMember, Tag> m_tags;
};

}  // namespace net
