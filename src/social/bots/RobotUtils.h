#pragma once
// Faces for simulated players, and draws by weight.
#include <memory>
#include <set>
#include <vector>

namespace social {
class RobotPlayerInfo;
}

namespace social::RobotUtils {

std::shared_ptr<RobotPlayerInfo> GenerateRandomPlayerInfo();
// All of different names as far as there are enough; vipCount of them have the season pass.
std::vector<std::shared_ptr<RobotPlayerInfo>> GenerateRandomPlayerInfoList(int count, int vipCount);

std::set<int> GetRandomIndices(int total, int count);      // different ones, of 0 to total - 1
int WeightedRandomIndex(const std::vector<int>& weights);  // -1 when there are none

}  // namespace social::RobotUtils
