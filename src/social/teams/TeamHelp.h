#pragma once
// Members send each other lives. Who asks gets one for each answer, to be taken later; who answers gets some coins.
//
//   TeamHelp& help = TeamHelp::Instance();
//   if (help.RequestRemainTime() <= 0) help.RequestLives();
//   help.HelpLives(message);                        // a heart for its author, five coins once the server agrees
//   help.TakeFreeLives(2);                          // the caller gives them to the player
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "social/teams/M3ChatInfo.h"

namespace Game::Proto {
class ConfServerFreeTeamLiveList;
}

namespace social {

struct FreeTeamLive {
  std::string liveFrom, replyId;  // whose, and the answer that brought it
};

class TeamHelp : public core::SingletonBase<TeamHelp> {
 public:
  static constexpr int64_t REQUEST_SPAN_TIME = 14400;  // seconds between two requests
  static constexpr int CoinsForHelp = 5;

  // --- lives that others have sent ---
  std::vector<FreeTeamLive> FreeLives() const;  // oldest first
  void Fill(Game::Proto::ConfServerFreeTeamLiveList& record) const;
  void Take(const Game::Proto::ConfServerFreeTeamLiveList& record);
  void TakeFreeLives(int count);  // the newest ones
  void RemoveFreeLiveByIndex(int index);
  void OnReplies(const engine::Json& data);  // of the server, to the player's requests

  // --- asking ---
  int64_t RequestRemainTime() const;  // seconds until the player may ask again; 0 or less: now
  bool RequestLives();                // false, and the player is told why
  static int GetRequestLivesMaxCount(const std::string& userId, int serverCount);

  // --- helping ---
  bool CanHelp(const M3ChatInfo& request) const;
  void HelpLives(const M3ChatInfo& request);
  int HelpLiveCount() const;  // open requests of others
  // The chat tells who has answered. With the first one of a connection, help whose answer was lost is paid, or
  // sent again.
  void OnChat(bool isFirst);

  void OnConnected();

  // Simulated members greet who joins with requests that only the player sees.
  void GreetWithRequests() { Greet().Start(); }
  static bool IsLocal(const std::string& messageId) { return messageId.starts_with("local-help-"); }

 private:
  void Keep(const std::vector<FreeTeamLive>& lives);
  friend class core::SingletonBase<TeamHelp>;
  TeamHelp() = default;
  engine::Task<> Greet();
  engine::Task<> Request();
  engine::Task<> Answer(std::string requestId);
  engine::Task<> AskForReplies();
  engine::Task<> Acknowledge();
  void Pay(const std::string& requestId);
  bool m_isAcknowledging = false;
  int64_t m_askedAt = 0;  // and the server hasn't agreed yet
};

namespace event {
inline constexpr core::Event<> OnRefreshTabLife{
    "OnRefreshTabLife"};  // lives have come from the team, or were taken
}  // namespace event

}  // namespace social
