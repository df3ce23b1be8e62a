#include "events/tennisduel/TennisDuelProgress.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <utility>

#include "core/utils/Texts.h"
#include "engine/motion/Tween.h"
#include "events/tennisduel/TennisDuelManager.h"
#include "home/profile/BareHead.h"
#include "home/profile/HeadTables.h"
#include "player/User.h"
#include "social/TeamManager.h"

namespace events {

using player::User;

namespace {

struct Scores {
  int self = 0, robot = 0;
  bool operator==(const Scores&) const = default;
};

Scores ScoresNow() {
  Scores now;
  for (const RaceStanding& player : TennisDuelManager::Instance().Progress().rows)
    (player.isSelf ? now.self : now.robot) = player.score;
  return now;
}

Scores ScoresSeen() {
  const User& user = User::Instance();
  const Scores now = ScoresNow();
  return {std::min(user.TennisDuel_SelfScore_LastShow.Get(), now.self),
          std::min(user.TennisDuel_RobotScore_LastShow.Get(), now.robot)};
}

// Of each head's fur, the bear's first.
constexpr std::pair<std::string_view, uint32_t> kFurs[] = {
    {"ui_head_bear", 0xC08A5E},    {"ui_head_rabbit", 0xE4BC94},  {"ui_head_fox", 0xF58A44},
    {"ui_head_panda", 0x5A5470},   {"ui_head_tiger", 0xF8A044},   {"ui_head_frog", 0x78D44A},
    {"ui_head_lion", 0xF6BC5C},    {"ui_head_koala", 0xA6B0D2},   {"ui_head_cat", 0xF59A54},
    {"ui_head_dog", 0xC48C58},     {"ui_head_penguin", 0x5272B4}, {"ui_head_pig", 0xFA9CB8},
    {"ui_head_monkey", 0xB07C4C},  {"ui_head_unicorn", 0xE6DCFF}, {"ui_head_wolf", 0x93A4CE},
    {"ui_head_hamster", 0xF8BE80}, {"ui_head_cow", 0xF6F2FC},     {"ui_head_mouse", 0xB8B8D8},
    {"ui_head_octopus", 0xF480BA}, {"ui_head_raccoon", 0x6A7090}, {"ui_head_polar", 0xDEECFC},
    {"ui_head_chick", 0xFFD450},   {"ui_head_dragon", 0xA070EC},  {"ui_head_chicken", 0xF6F2FC}};

}  // namespace

void TennisDuelFigure::ShowFace(int avatar) const {
  const home::HeadIconTableData* head = home::GameTable::HeadIconTableAsset.Lookup(avatar);
  const auto* fur = std::find_if(std::begin(kFurs), std::end(kFurs),
                                 [&](const auto& each) { return head && each.first == head->ImageName; });
  if (fur == std::end(kFurs)) fur = kFurs;
  const auto face = head ? home::BareHead(head->ImageName) : nullptr;
  Face->sprite = face ? face : home::BareHead(kFurs->first);
  Fur->color = Paw->color = engine::Color::Hex(fur->second);
}

void TennisDuelProgress::ShowAsSeen() {
  const Scores seen = ScoresSeen();
  ShowPlayers();
  ShowScores(seen.self, seen.robot);
  if (seen == ScoresNow()) ShowLeader();
}

void TennisDuelProgress::ShowNow() {
  const Scores now = ScoresNow();
  ShowPlayers();
  ShowScores(now.self, now.robot);
  ShowLeader();
}

float TennisDuelProgress::CountUp() {
  constexpr float kLongest = 1.6f, kEach = 0.06f;
  const Scores from = ScoresSeen(), to = ScoresNow();
  if (from == to) return 0;
  User::Instance().TennisDuel_SelfScore_LastShow = to.self;
  User::Instance().TennisDuel_RobotScore_LastShow = to.robot;
  const float seconds =
      std::min(kLongest, kEach * float(std::max(to.self - from.self, to.robot - from.robot)));
  engine::TweenFloat(0, 1, seconds,
                     [=, this](float part) {
                       const auto between = [part](int a, int b) {
                         return int(std::lround(std::lerp(float(a), float(b), part)));
                       };
                       ShowScores(between(from.self, to.self), between(from.robot, to.robot));
                     })
      .SetTarget(Root().Get())
      .OnComplete([this] { ShowLeader(); });
  return seconds;
}

void TennisDuelProgress::ShowPlayers() {
  for (const RaceStanding& player : TennisDuelManager::Instance().Progress().rows) {
    const TennisDuelProgressData& side = player.isSelf ? *SelfData : *RobotData;
    ShowRacer(player, *side.HeadRoot, *side.NameItem, m_heads[player.isSelf ? 0 : 1]);
    side.Figure->ShowFace(player.isSelf ? social::TeamManager::Instance().GetHeadId() : player.who.avatar);
    side.Win_Obj.SetActive(false);
  }
}

void TennisDuelProgress::ShowScores(int self, int robot) const {
  SelfData->Score_Text->SetString(core::Utils::GetNumberString(self));
  RobotData->Score_Text->SetString(core::Utils::GetNumberString(robot));
  if (Bar) Bar->SetValue(ShareOf(self, robot), false);
}

void TennisDuelProgress::ShowLeader() const {
  const std::vector<RaceStanding> players = TennisDuelManager::Instance().Progress().rows;
  const bool isScored = !players.empty() && players.front().score > 0;
  SelfData->Win_Obj.SetActive(isScored && players.front().isSelf);
  RobotData->Win_Obj.SetActive(isScored && !players.front().isSelf);
}

}  // namespace events
