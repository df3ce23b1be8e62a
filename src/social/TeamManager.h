#pragma once
// What others see of the player: name, head, frame, badge and name style. Whoever shows the player asks here,
// and hears of changes.
//
//   TeamManager::Instance().SetHead(4, 10006);
#include <string>

#include "app/EventDispatcher.h"
#include "core/SingletonBase.h"

namespace social {

class TeamManager : public core::SingletonBase<TeamManager> {
 public:
  std::string GetName() const;  // a common one while the player has none
  int GetHeadId() const;        // -1: the picture of the social account
  int GetFrameId() const;
  void SetHead(int headId, int frameId);
  int GetAvatarBadge() const;  // 0: none
  void SetAvatarBadge(int badgeId);
  int GetNameStyleId() const;  // 0: never chosen; -1: the usual one
  void SetAvatarNameStyle(int styleId);

  // Ideographs say more with fewer of them: two are enough.
  static bool IsNameUtf8ByteCountBelowMinimum(const std::string& name);

 private:
  friend class core::SingletonBase<TeamManager>;
  TeamManager() = default;
};

namespace event {
inline constexpr app::Event<> OnTeamNameSetSuccess{"OnTeamNameSetSuccess"};
inline constexpr app::Event<> OnChangeHeadBadgeId{"OnChangeHeadBadgeId"};
inline constexpr app::Event<> OnChangeHeadNameStyleId{"OnChangeHeadNameStyleId"};
}  // namespace event

}  // namespace social
