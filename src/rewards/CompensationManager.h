#pragma once
// Gifts that make up for something, an outage for example. The game server names those that the player may
// have; at home they are claimed and shown one after another. What it names is checked, and each is given once
// however often it is named.
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "engine/base/Json.h"
#include "engine/loop/Task.h"
#include "rewards/RewardCheckManager.h"

namespace rewards {

// As the server writes it.
struct Compensation {
  struct Item {
    int item_id = 0, num = 0;
    FIELDS(item_id, num)
  };
  std::string compensation_id;
  int desc = 0;  // text id
  std::vector<Item> content;
  FIELDS(compensation_id, desc, content)

  RewardList Rewards() const;  // those that the game knows, and in amounts that can be meant
};

class CompensationManager : public core::SingletonBase<CompensationManager> {
 public:
  void OnFixedUpdate();  // at home: none is claimed during a level

 private:
  friend class core::SingletonBase<CompensationManager>;
  CompensationManager();
  void OnCompensationList(const engine::Json& data);
  engine::Task<> SendRewardRequest(std::string id);
  static void SendCompensationReward(const Compensation& gift);

  std::vector<std::string> m_compensations;  // still to be claimed
  double m_namedAt = 0;                      // the first of them, in real seconds
  bool m_isRequestRewarding = false;
};

}  // namespace rewards
