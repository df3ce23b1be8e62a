#pragma once
// Brings the team's chat here, and what the player says to the team. Who shows it reads M3UnChatInfo and listens:
//
//   EventDispatcher::AddListener(event::OnRefreshTeamChatList, On<&UICtrlTeamChat::Refresh>(this));
//   TeamChat::Instance().LeaveMessage("Fresh lives are on the way");
//
// What was written is shown at once; it waits in Pending() until the server's copy is there.
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "rewards/RewardData.h"
#include "social/teams/M3UnChatInfo.h"

namespace social {

class TeamChat : public core::SingletonBase<TeamChat> {
 public:
  static constexpr int MaxMessageLength = 100;  // letters

  void Refresh() { Receive().Start(); }
  bool IsRead() const { return !m_isFirst; }  // since the connection has come
  void OnConnected();
  void OnReceived(const engine::Json& data);  // an answer, or a message that nobody asked for
  static void Tell();

  bool LeaveMessage(const std::string& text);  // false: there is nothing to say, or no connection
  void SendRichMessage(const RichMessagePayload& payload, const std::string& text);
  void SendAgain(const std::string& messageId);
  const std::vector<M3ChatInfo>& Pending() const { return m_pending; }
  void Clear();

  // A milestone of somebody else. True when the like was still worth coins today.
  bool Like(const std::string& messageId);

  int NewChatMessageCount() const;  // since the player has looked
  void MarkRead();

 private:
  friend class core::SingletonBase<TeamChat>;
  TeamChat() = default;
  void Add(M3ChatInfo message);
  M3ChatInfo& AddPending(const char* type);
  engine::Task<> Receive();
  engine::Task<> AskForLikes();
  engine::Task<> Send(std::string messageId, engine::Json body);
  void OnLikes(const engine::Json& data);
  void CountLikes();
  void DropTaken(const std::vector<std::string>& messageIds);

  std::vector<M3ChatInfo> m_pending;
  std::vector<std::string> m_taken;  // of these, by the server; its copy comes as the chat is read next
  int m_lastPending = 0;
  bool m_isFirst = true;     // of this connection
  bool m_isNewHere = false;  // this phone had no chat of that team
};

namespace event {
inline constexpr core::Event<> OnRefreshTeamChatList{"OnRefreshTeamChatList"};
// What a request or a gift has brought, by its id: to be shown.
inline constexpr core::Event<std::string, rewards::RewardList> OnTeamReward{"OnTeamReward"};
}  // namespace event

}  // namespace social
