/*
 * Keeps the player's name, head, frame, badge and name style alike on the phone and the game
 * server, and hands game and server events on to the parts that deal with teams. On each
 * connection AskForBasicInfo fetches the server's looks, TakeLooks merges them, and Send uploads
 * what still differs. The stored record "sent" is what both sides are measured by: where the looks
 * of now equal it, the player has changed nothing since.
 */
#include "social/TeamManager.h"

#include <algorithm>
#include <array>

#include "app/AppEvents.h"
#include "config/GameTable.h"
#include "engine/base/Letters.h"
#include "engine/base/LooseFields.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/UICtrlTab.h"
#include "level/windows/LevelWindowEvents.h"
#include "net/AskPatiently.h"
#include "net/cloud/QNDataSyncManager.h"
#include "net/GameServerManager.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "social/SocialPlayer.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/UICtrlTeam.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamMembers.h"
#include "social/teams/TeamMembership.h"
#include "social/teams/TeamMilestones.h"
#include "social/teams/TeamShares.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {
namespace {

using core::EventDispatcher;
using engine::Json;
using engine::On;
using engine::ReadLoosely;
using net::GameServer;
using net::M3NetCode;
using player::User;
using player::UserAvatarData;

// Stays in the user's data until a head is chosen, which tells TakeLooks that the server's may be
// taken. GetHeadId gives 0 in its place.
constexpr int kNoHeadChosen = -2;
constexpr size_t kShortestName = 3, kShortestIdeographs = 6;  // bytes

// Both ends of a range belong to it.
bool IsCjkIdeographCodePoint(uint32_t letter) {
  constexpr std::array<std::pair<uint32_t, uint32_t>, 9> kRanges{{{0x3400, 0x4DBF},
                                                                  {0x4E00, 0x9FFF},
                                                                  {0xF900, 0xFAFF},
                                                                  {0x20000, 0x2A6DF},
                                                                  {0x2A700, 0x2B738},
                                                                  {0x2B740, 0x2B81D},
                                                                  {0x2B820, 0x2CEA1},
                                                                  {0x2CEB0, 0x2EBE0},
                                                                  {0x30000, 0x3134F}}};
  return std::ranges::any_of(
      kRanges, [letter](const auto& range) { return letter >= range.first && letter <= range.second; });
}

// One other letter, even a space or digit, makes it false, and so does an empty name.
bool IsAllCjkIdeographsForName(const std::string& name) {
  for (size_t at = 0; at < name.size();) {
    if (!IsCjkIdeographCodePoint(engine::NextLetter(name, at))) return false;
  }
  return !name.empty();
}

// Tells whether anything changed, so that callers send only then. The field is set before the
// event, and listeners already read the new value.
bool Set(storage::StorageField<int>& field, int id, core::Event<> changed) {
  if (field == id) return false;
  field = id;
  EventDispatcher::Notify(changed);
  return true;
}

// What the game server has of the player's looks.
struct SentLooks {
  // LooksNow never gives kNoHeadChosen as avatar, so a fresh record always differs from it, and
  // the first Send has something to tell.
  std::string name;
  int avatar = kNoHeadChosen, frame = 0, badge = 0, style = 0;
  FIELDS(name, avatar, frame, badge, style)
  bool operator==(const SentLooks&) const = default;
};
struct TeamLooksData : storage::StorageModule<TeamLooksData> {
  static constexpr auto ModuleKey = "TeamLooksData";
  storage::StorageData<SentLooks> sent{this, "sent"};
  storage::StorageField<int> ordinaryFrame{this, "ordinaryFrame", 0};  // worn last that goes with no pass
};

// A frame that the table doesn't know counts as an ordinary one.
bool IsSeasonFrame(int frameId) {
  const auto* frame = home::GameTable::HeadIconChooseTableAsset.LookupByIcon(frameId);
  return frame && frame->Type == home::HeadIconType::seasonFrame;
}

// Goes through the getters, so it holds the frame that VerifyFrameId lets through, not the bare
// one in the user's data. The name is the bare one, and may be empty.
SentLooks LooksNow() {
  const TeamManager& looks = TeamManager::Instance();
  return {User::Instance().PlayerName, looks.GetHeadId(), looks.GetFrameId(), looks.GetAvatarBadge(),
          looks.GetNameStyleId()};
}

}  // namespace

TeamManager::TeamManager() {
  EventDispatcher::AddListener(net::event::OnConnectedGameServer,
                               On<&TeamManager::OnConnectedGameServer>(this));
  // What the cloud has may be older than what the server has told since.
  EventDispatcher::AddListener(level::event::OnApplyDataEnd, On<&TeamManager::OnConnectedGameServer>(this));
  EventDispatcher::AddListener(player::event::MaxLevelAddSuccess, On<&TeamManager::OnUpdateMaxLevel>(this));
  EventDispatcher::AddListener(events::event::OnLevelStreakMilestone, On<&TeamManager::OnStreak>(this));
  TeamMembership::Instance().Listen();
  GameServer::Listen(M3NetCode::Union_ReceiveMessage, On<&TeamManager::OnChat>(this));
  GameServer::Listen(M3NetCode::Union_ReplyListMessage, On<&TeamManager::OnReplies>(this));
}

// ---------------------------------------------------------------- the run

void TeamManager::OnConnectedGameServer() {
  // Holds back each new Send until this connection's answer has been merged.
  m_areLooksKnown = false;
  // Ends the asking of the connection before; the token for the new one is taken only after that.
  m_connection.Cancel();
  AskForBasicInfo(m_connection.Token()).Start();
  TeamMembership::Instance().RefreshSelfUnion();
  SendMaxLevel().Start();
  TeamHelp::Instance().OnConnected();
  TeamShares::Instance().OnConnected();
  TeamChat::Instance().OnConnected();
  // Without the tab there is nothing to offer it on yet; SyncOnMainEnter makes up for it.
  if (home::UICtrlTab::UICtrl()) UICtrlTeamUnlock::OfferWhenDue();
}

void TeamManager::SyncOnMainEnter() {
  UICtrlTeamUnlock::OfferWhenDue();
  // Old messages go even without a connection; what follows needs both a connection and a team.
  M3UnChatInfo::Instance().DeleteAllTimeOutMessages(TeamNow());
  if (!IsTeamConnected() || !M3UnionInfo::Instance().HasUnion()) return;
  TeamMilestones::Instance().OnConnected();
  TeamChat::Instance().Refresh();
}

void TeamManager::OnChat(const Json& data) { TeamChat::Instance().OnReceived(data); }
void TeamManager::OnReplies(const Json& data) { TeamHelp::Instance().OnReplies(data); }

void TeamManager::OnUpdateMaxLevel() {
  constexpr int kMilestone = 1000;  // levels
  const int level = User::Instance().MaxLevel;
  // Level 1001 saves the milestone 1000, and 1002 saves none. Level 1 is left out because 0 can be
  // divided by 1000 too.
  if (level > 1 && (level - 1) % kMilestone == 0) {
    TeamMilestones::Instance().SavePendingMilestone(TeamMilestones::MilestoneType::MaxLevel, level - 1);
  }
  SendMaxLevel().Start();
  TeamMembers::Instance().OnMaxLevel();
}

void TeamManager::OnStreak(int wins) {
  TeamMilestones::Instance().SavePendingMilestone(TeamMilestones::MilestoneType::Streak, wins);
}

// From the cloud: how far he is, and which pass he has, and so which frame he may wear.
static bool IsProgressHere() {
  return !User::Instance().NeedsAccountSwitchSync && !net::QNDataSyncManager::Instance().IsPullingData();
}

engine::Task<> TeamManager::SendMaxLevel() {
  co_await engine::Until(&IsProgressHere);
  // Read after the wait, so that it is the level from the cloud and not the one before it.
  const Json body = Json::Object{{"main_level", User::Instance().MaxLevel.Get()}};
  co_await GameServer::Ask(M3NetCode::Union_MaxLevel, body);
}

// ---------------------------------------------------------------- the game server's copy of the looks

// That of a pass comes after the ordinary one, and is worn only while the player has it. 0: none
static int FrameAmong(const Json& frames) {
  // The last frame in the list that he may wear wins. With an ordinary frame followed by a pass's,
  // the result is the pass's while he has the pass, else the ordinary one.
  int worn = 0;
  for (const Json& each : frames.Items()) {
    const int frame = ReadLoosely<int>(each);
    if (frame == 0 || (IsSeasonFrame(frame) && !User::Instance().SeasonActivityGoldenState)) continue;
    // Remembered even if a pass's frame follows, so that TakeOffSeasonFrame has one to go back to.
    if (!IsSeasonFrame(frame)) TeamLooksData::Instance().ordinaryFrame = frame;
    worn = frame;
  }
  return worn;
}

// What was chosen last counts, on whatever phone. Where nothing has changed since the server was told, its own is later.
static void TakeLooks(const Json& data) {
  constexpr int kLongestName = 12;  // letters
  User& user = User::Instance();
  auto& sent = TeamLooksData::Instance().sent;
  // Taken before anything is changed: it shows what the player has altered since the last sending,
  // and at the end whether the server's answer has altered anything.
  const SentLooks now = LooksNow();
  const auto name = ReadLoosely<std::string>(data["name"]);
  // On a new phone both names are empty, hence equal, and the server's is taken. A name changed
  // here but not yet sent stays, and Send uploads it.
  if (!name.empty() && now.name == sent->name && now.name != name) {
    user.PlayerName = std::string(engine::FirstLetters(name, kLongestName));
    EventDispatcher::Notify(event::OnTeamNameSetSuccess);
    // Noted as it was cut, not as it came: of a name with 15 letters 12 stay, and Send sees no new
    // name in that.
    sent->name = user.PlayerName;
  }
  // The first half serves the new phone, where the fresh record can't equal the head of now.
  const bool isHeadOpen = user.UserHeadIconId == kNoHeadChosen || now.avatar == sent->avatar;
  const bool isFrameOpen = user.UserHeadFrameId == 0 || now.frame == sent->frame;
  if (isHeadOpen && data.Find("avatar")) {
    // Lets -1, the picture of the social account, through; anything below kNoHeadChosen becomes
    // that.
    user.UserHeadIconId = std::max(ReadLoosely<int>(data["avatar"]), kNoHeadChosen);
    // By LooksNow, since a head that isn't chosen is compared as 0 later.
    sent->avatar = LooksNow().avatar;
  }
  // Where no frame of the list may be worn the result is 0, and the player keeps his own.
  if (const int frame = isFrameOpen ? FrameAmong(data["avatar_frame_ids"]) : 0) {
    user.UserHeadFrameId = frame;
    // The frame after VerifyFrameId, as the next comparison will see it.
    sent->frame = LooksNow().frame;
  }
  sent.Save();
  // Once for all that was taken, after the record is saved.
  if (LooksNow() != now) EventDispatcher::Notify(player::event::OnChangeHeadIconId);
}

// On a new phone the player looks as on the old one.
engine::Task<> TeamManager::AskForBasicInfo(engine::CancelToken connection) {
  co_await engine::Until(&IsProgressHere);
  const auto answer =
      co_await GameServer::AskUntilAnswered(M3NetCode::Union_BasicInfo, Json::Object(), connection);
  m_areLooksKnown = true;
  if (answer.IsOk()) TakeLooks(answer.data);
  co_await Send();
}

// The server has refused it. He may have chosen another one meanwhile.
static void TakeBackName(const std::string& refused, const std::string& before) {
  constexpr int kAnotherNameText = 21050;
  if (User::Instance().PlayerName.Get() != refused) return;
  User::Instance().PlayerName = before;
  EventDispatcher::Notify(event::OnTeamNameSetSuccess);
  ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kAnotherNameText));
}

// The last wish wins: what changes meanwhile goes after it, what didn't arrive with the next connection. Until the
// server has told what it has, a new phone would overwrite it.
engine::Task<> TeamManager::Send() {
  // Whoever comes while a sending runs can leave at once: the loop below compares anew after each
  // answer and finds his change too.
  if (m_isSending || !m_areLooksKnown) co_return;
  m_isSending = true;
  auto& sent = TeamLooksData::Instance().sent;
  for (;;) {
    SentLooks now = LooksNow();
    // An empty name is never sent as a new one; the server's known name stands in for it.
    if (now.name.empty()) now.name = sent->name;
    if (now == *sent) break;
    // A new name has a message of its own and goes first. If name and badge have changed, the
    // first round sends the name, the second the rest, and the third finds nothing left.
    const bool isRenamed = now.name != sent->name;
    Json body = Json::Object{{"name", now.name}};
    if (!isRenamed) {
      body = Json::Object{
          {"avatar", now.avatar},
          {"avatar_badge", now.badge},
          {"name_style", now.style},
          {"avatar_frame", Json::Object{{"type", IsSeasonFrame(now.frame) ? "season_vip" : "normal"},
                                        {"id", std::to_string(now.frame)},
                                        {"deadline", 0}}}};
    }
    const auto answer =
        co_await net::AskPatiently(isRenamed ? M3NetCode::Union_SetName : M3NetCode::Union_SetHead, body);
    // The record stays as it was, so the difference is still there for the next connection.
    if (answer.IsMissing()) break;
    // Only a name is taken back when refused. The other looks are noted as sent whatever the
    // answer says, or the loop would send them again and again.
    if (isRenamed && !answer.IsOk()) {
      // With the old name back, the next round sees no new name and doesn't repeat the refused
      // one.
      TakeBackName(now.name, sent->name);
    } else if (isRenamed) {
      sent->name = now.name;
    } else {
      *sent = now;
    }
    // After every round, so that what has arrived is remembered even if a later message fails.
    sent.Save();
  }
  m_isSending = false;
}

// ---------------------------------------------------------------- the looks

bool TeamManager::CheckUserHaveName() const { return !User::Instance().PlayerName->empty(); }

void TeamManager::SetName(const std::string& name) {
  User::Instance().PlayerName = name;
  EventDispatcher::Notify(event::OnTeamNameSetSuccess);
  SendLooks();
}

// The default is for show only: LooksNow reads PlayerName itself, so the server isn't told it as a
// name.
std::string TeamManager::GetName() const {
  const std::string name = User::Instance().PlayerName;
  return name.empty() ? DefaultPlayerName() : name;
}

int TeamManager::GetHeadId() const {
  const int head = User::Instance().UserHeadIconId;
  return head == kNoHeadChosen ? 0 : head;
}

int TeamManager::GetFrameId() const {
  return home::UIItemCommonHead::VerifyFrameId(User::Instance().UserHeadFrameId, false);
}

void TeamManager::SetHead(int headId, int frameId) {
  User& user = User::Instance();
  // GetHeadId shows 0 for no choice; when that 0 comes back here, kNoHeadChosen is kept, and a
  // head from the server can still be taken.
  if (headId == GetHeadId()) headId = user.UserHeadIconId;  // who has never chosen one hasn't now
  if (user.UserHeadIconId == headId && user.UserHeadFrameId == frameId) return;
  // The frame being taken off is noted, before it is overwritten, and only if it belongs to no
  // pass.
  if (!IsSeasonFrame(user.UserHeadFrameId))
    TeamLooksData::Instance().ordinaryFrame = user.UserHeadFrameId.Get();
  user.UserHeadIconId = headId;
  user.UserHeadFrameId = frameId;
  EventDispatcher::Notify(player::event::OnChangeHeadIconId);
  SendLooks();
}

void TeamManager::TakeOffSeasonFrame() {
  if (!IsSeasonFrame(User::Instance().UserHeadFrameId)) return;
  // The head stays, and as a pass's frame is worn now, SetHead leaves ordinaryFrame alone.
  SetHead(GetHeadId(), home::UIItemCommonHead::VerifyFrameId(TeamLooksData::Instance().ordinaryFrame, false));
}

int TeamManager::GetAvatarBadge() const { return UserAvatarData::Instance().curBadge; }
void TeamManager::SetAvatarBadge(int badgeId) {
  if (Set(UserAvatarData::Instance().curBadge, badgeId, event::OnChangeHeadBadgeId)) SendLooks();
}
int TeamManager::GetNameStyleId() const { return UserAvatarData::Instance().curNameStyle; }
void TeamManager::SetAvatarNameStyle(int styleId) {
  if (Set(UserAvatarData::Instance().curNameStyle, styleId, event::OnChangeHeadNameStyleId)) SendLooks();
}

// Counts bytes, not letters: "ab" has 2 and is too short, "abc" is enough. A single ideograph has
// 3 or 4 bytes and would pass as well, so names of ideographs alone need 6, which two of them
// reach.
bool TeamManager::IsNameUtf8ByteCountBelowMinimum(const std::string& name) {
  return name.size() < (IsAllCjkIdeographsForName(name) ? kShortestIdeographs : kShortestName);
}

}  // namespace social
