/*
 * Makes up the basic info of robots and holds the draws used for it. A single robot takes its
 * frame, badge and name style from RobotHeadIconTable, by whichever set was refreshed last. The
 * list version starts from single robots, then replaces their ids, season passes and, while the
 * list of names lasts, their names.
 */
#include "social/bots/RobotUtils.h"

#include <numeric>

#include "config/GameTable.h"
#include "core/utils/Random.h"
#include "core/utils/UniqueId.h"
#include "home/profile/HeadTables.h"
#include "social/bots/RobotPlayerInfo.h"
#include "social/bots/RobotTables.h"
#include "social/TeamManager.h"

namespace social::RobotUtils {

using core::Utils::RandomRange;

std::vector<std::shared_ptr<RobotPlayerInfo>> GenerateRandomPlayerInfoList(int count, int vipCount) {
  const std::vector<std::string> names = config::GameTable::GetRobotNameList(count);
  const std::set<int> vips = GetRandomIndices(count, vipCount);
  std::vector<std::shared_ptr<RobotPlayerInfo>> infos;
  for (int i = 0; i < count; ++i) {
    infos.push_back(GenerateRandomPlayerInfo());
    player::PlayerBasicInfo& info = infos.back()->BasicInfo();
    info.userId = "ROBOT_" + info.userId->substr(0, 8);
    if (size_t(i) < names.size()) info.userName = names[size_t(i)];
    info.isSeasonVip = vips.contains(i);
  }
  return infos;
}

// Not the player's own: the two may meet.
static int DrawHead() {
  constexpr int kTries = 10;
  const int own = TeamManager::Instance().GetHeadId();
  int head = own;
  // The tries are limited so that this ends even if the draw keeps giving the player's own head,
  // which the robot then wears.
  for (int i = 0; i < kTries && head == own; ++i)
    head = home::GameTable::HeadIconChooseTableAsset.RandomHeadIcon();
  return head;
}

std::shared_ptr<RobotPlayerInfo> GenerateRandomPlayerInfo() {
  auto robot = std::make_shared<RobotPlayerInfo>();
  player::PlayerBasicInfo& info = robot->BasicInfo();
  info.userId = core::NewUniqueId();
  info.userName = config::GameTable::GetRobotName();
  info.headIconId = DrawHead();
  info.headFrameId = GameTable::RobotHeadIconTableAsset.RandomFrameIcon();
  info.badgeId = GameTable::RobotHeadIconTableAsset.RandomBadgeIcon();
  info.nameStyleId = GameTable::RobotHeadIconTableAsset.RandomNameStyleId();
  info.isSeasonVip = RandomRange(0, 100) < 10;
  info.level = RandomRange(1, 100);
  return robot;
}

std::set<int> GetRandomIndices(int total, int count) {
  if (total <= 0 || count <= 0) return {};
  std::vector<int> all(size_t(total), 0);
  std::iota(all.begin(), all.end(), 0);
  // Cutting the front off a shuffled list gives different indices without drawing again; a count
  // above total gives them all.
  core::Utils::ShuffleList(all);
  return {all.begin(), all.begin() + std::min(total, count)};
}

int WeightedRandomIndex(const std::vector<int>& weights) {
  // With weights 2, 0 and 3, a draw of 2 isn't below 2 and becomes 0, isn't below 0 either, and
  // lands on index 2.
  int drawn = RandomRange(0, std::accumulate(weights.begin(), weights.end(), 0));
  for (size_t i = 0; i < weights.size(); ++i) {
    if (drawn < weights[i]) return int(i);
    drawn -= weights[i];
  }
  return int(weights.size()) - 1;
}

}  // namespace social::RobotUtils
