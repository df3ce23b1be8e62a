#pragma once
// What others see of the player: name, head, frame, badge and name style. Whoever shows the player asks here,
// and hears of changes; the game server tells the others.
//
//   TeamManager::Instance().SetHead(4, 10006);
//
// It also leads the team's parts through the run: what each of them does with a new connection stands in
// OnConnectedGameServer.
#include <string>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/base/Json.h"
#include "engine/loop/Task.h"

namespace social {

class TeamManager : public core::SingletonBase<TeamManager> {
 public:
  std::string GetName() const;  // a common one while the player has none
  bool CheckUserHaveName() const;
  void SetName(const std::string& name);
  int GetHeadId() const;  // -1: the picture of the social account
  int GetFrameId() const;
  void SetHead(int headId, int frameId);
  void TakeOffSeasonFrame();   // its pass has ended: what he wore before it
  int GetAvatarBadge() const;  // 0: none
  void SetAvatarBadge(int badgeId);
  int GetNameStyleId() const;  // 0: never chosen; -1: the usual one
  void SetAvatarNameStyle(int styleId);

  // Ideographs say more with fewer of them: two are enough.
  static bool IsNameUtf8ByteCountBelowMinimum(const std::string& name);

  void SyncOnMainEnter();  // home stands

 private:
  friend class core::SingletonBase<TeamManager>;
  TeamManager();
  void OnConnectedGameServer();
  void OnUpdateMaxLevel();
  void OnStreak(int wins);
  void OnReplies(const engine::Json& data);
  void OnChat(const engine::Json& data);

  // --- the game server's copy of the looks ---
  void SendLooks() { Send().Start(); }
  engine::Task<> Send();
  engine::Task<> SendMaxLevel();
  engine::Task<> AskForBasicInfo(engine::CancelToken connection);
  engine::CancelSource m_connection;
  bool m_isSending = false, m_areLooksKnown = false;
};

namespace event {
inline constexpr core::Event<> OnTeamNameSetSuccess{"OnTeamNameSetSuccess"};
inline constexpr core::Event<> OnChangeHeadBadgeId{"OnChangeHeadBadgeId"};
inline constexpr core::Event<> OnChangeHeadNameStyleId{"OnChangeHeadNameStyleId"};
}  // namespace event

}  // namespace social
