#include "social/TeamManager.h"

#include <algorithm>
#include <array>

#include "config/GameTable.h"
#include "home/profile/UIItemCommonHead.h"
#include "player/User.h"
#include "player/UserAvatarData.h"

namespace social {
namespace {

using app::EventDispatcher;
using player::User;
using player::UserAvatarData;

constexpr int kNoHeadChosen = -2, kDefaultNameText = 21224;
constexpr size_t kShortestName = 3, kShortestIdeographs = 6;  // bytes

// The letter that begins there, and on to the next.
uint32_t NextLetter(const std::string& text, size_t& at) {
  const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
  const uint32_t first = byte(at);
  const size_t length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
  uint32_t letter = length == 1 ? first : first & (0xFFu >> (length + 1));
  for (size_t i = 1; i < length; ++i) letter = letter << 6 | (byte(at + i) & 0x3F);
  at += length;
  return letter;
}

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

bool IsAllCjkIdeographsForName(const std::string& name) {
  for (size_t at = 0; at < name.size();) {
    if (!IsCjkIdeographCodePoint(NextLetter(name, at))) return false;
  }
  return !name.empty();
}

void Set(storage::StorageField<int>& field, int id, app::Event<> changed) {
  if (field == id) return;
  field = id;
  EventDispatcher::Notify(changed);
}

}  // namespace

std::string TeamManager::GetName() const {
  const std::string name = User::Instance().PlayerName;
  return name.empty() ? config::GameTable::GetStr(kDefaultNameText) : name;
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
  if (user.UserHeadIconId == headId && user.UserHeadFrameId == frameId) return;
  user.UserHeadIconId = headId;
  user.UserHeadFrameId = frameId;
  EventDispatcher::Notify(player::event::OnChangeHeadIconId);
}

int TeamManager::GetAvatarBadge() const { return UserAvatarData::Instance().curBadge; }
void TeamManager::SetAvatarBadge(int badgeId) {
  Set(UserAvatarData::Instance().curBadge, badgeId, event::OnChangeHeadBadgeId);
}
int TeamManager::GetNameStyleId() const { return UserAvatarData::Instance().curNameStyle; }
void TeamManager::SetAvatarNameStyle(int styleId) {
  Set(UserAvatarData::Instance().curNameStyle, styleId, event::OnChangeHeadNameStyleId);
}

bool TeamManager::IsNameUtf8ByteCountBelowMinimum(const std::string& name) {
  return name.size() < (IsAllCjkIdeographsForName(name) ? kShortestIdeographs : kShortestName);
}

}  // namespace social
