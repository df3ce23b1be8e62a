#include "events/tennisduel/TennisDuelProgress.h"

#include <cmath>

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

}  // namespace

void TennisDuelFigure::ShowFace(int avatar) const {
  const home::HeadIconTableData* head = home::GameTable::HeadIconTableAsset.Lookup(avatar);
  const auto face = head ? home::BareHead(head->ImageName) : nullptr;
  Face->sprite = face ? face : home::BareHead("ui_head_bear");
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
