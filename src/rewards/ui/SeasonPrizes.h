#pragma once
// Packs of cards among the season's own prizes hold the usual number of cards, also in the hour in which all others are
// bigger. This stands on the season's pages, so that they say so:
//
//   "components": { "SeasonPrizes": {} }
//
//   const SeasonPrizes::Opening prizes;                 // what opens now shows such prizes
//   rewards::UICtrlCommonReward::OpenUI({.RewardDataList = all});
#include <utility>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace rewards {

class SeasonPrizes : public engine::Component {
 public:
  static bool AreAround(const engine::Node& place) {
    return s_areOpening || place.GetInParent<SeasonPrizes>();
  }

  class Opening {
   public:
    explicit Opening(bool areThere = true) : m_before(std::exchange(s_areOpening, areThere)) {}
    ~Opening() { s_areOpening = m_before; }
    Opening(const Opening&) = delete;
    Opening& operator=(const Opening&) = delete;

   private:
    const bool m_before;
  };

 private:
  static inline bool s_areOpening = false;
};

}  // namespace rewards
