#pragma once
// The player's friends, those who ask to become one, and those whom the server proposes. All of it is kept, and shown
// before the server answers.
//
//   FriendMgr& friends = FriendMgr::Instance();
//   if (!friends.IsFriend(player.user_id)) friends.SendRequestAddFriend(player.user_id, FriendMgr::AddBySearch);
//   button->SetString(GetStr(friends.GetFriendStateDescId(player.user_id)));    // "Add", "Asked", "Friend"
//
// The events tell of each change, whoever made it: the other one may accept at any time.
#include <optional>
#include <set>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "social/LeaderboardCells.h"

namespace social {

namespace event {
inline constexpr core::Event<> OnFriendListChanged{"OnFriendListChanged"};
inline constexpr core::Event<> OnFriendRequestListChange{
    "OnFriendRequestListChange"};  // who asks, or is proposed
inline constexpr core::Event<> OnFriendAddRequestChanged{
    "OnFriendAddRequestChanged"};                           // somebody new has asked
inline constexpr core::Event<> OnFriendAdd{"OnFriendAdd"};  // the player has asked somebody
}  // namespace event

using Stranger = PlayerLeaderboardFriendCellData;

class FriendMgr : public core::SingletonBase<FriendMgr> {
 public:
  static constexpr int MAX_FRIEND_NUM = 100, MAX_ADD_REQUEST_NUM = 50, MAX_RECOMMEND_NUM = 4;
  static constexpr char AddBySearch[] = "search", AddBySuggest[] = "suggest",
                        AddByAchievement[] = "achievement";

  void OnLogin();  // what was kept is there
  void AskAnew();  // they are looked at, and may have gone on; every five minutes at most

  // With the player himself, the best first.
  const std::vector<PlayerLeaderboardCellData>& GetFriendList();
  int GetFriendCount() const;  // without him
  const std::vector<Stranger>& GetAddRequestList() const { return m_requests; }
  const std::vector<Stranger>& GetRecommendList() const { return m_proposed; }

  // --- what somebody is to him ---
  bool IsFriend(const std::string& id) const;
  // And it isn't answered yet.
  bool HasPendingAddRequest(const std::string& id) const { return m_asked.contains(id); }
  int GetFriendStateDescId(const std::string& id) const;               // a text for the button beside him
  static std::string GetFriendRelationDesc(const Stranger& stranger);  // why he is there
  bool HasNewAddRequest() const;
  void ClearNewAddRequest();  // he has seen them

  // --- what he does. False: it isn't sent, and he was told why ---
  bool SendRequestAddFriend(const std::string& id, const char* addBy);
  bool SendRequestReplyAddFriend(const std::string& id, bool isAccepted);
  bool SendRequestRemoveFriend(const std::string& id);
  void RemoveRecommendList(const std::string& id);
  engine::Task<std::optional<Stranger>> SendRequestSearchFriend(std::string id, engine::CancelToken owner);

 private:
  friend class core::SingletonBase<FriendMgr>;
  FriendMgr();
  void OnTeamChanged();
  void OnFriends(const engine::Json& data);
  void OnRequests(const engine::Json& data);
  void OnProposed(const engine::Json& data);
  engine::Task<> Load();
  void AskForAll();
  engine::Task<> AskForProposed();
  engine::Task<> Add(std::string id);
  engine::Task<> Reply(std::string id, bool isAccepted);
  engine::Task<> Remove(std::string id);
  void Forget(const std::string& id);  // he asks no more, and isn't proposed

  std::vector<PlayerLeaderboardCellData> m_friends;
  std::vector<Stranger> m_requests, m_proposed;
  engine::CancelSource m_lists;   // that are asked for
  double m_askedAt = 0;           // in seconds of this run of the game
  std::set<std::string> m_asked;  // in this run of the game
};

inline FriendMgr& Friends() { return FriendMgr::Instance(); }

}  // namespace social
