#pragma once
// Gifts on the way of coins, five at a time; some start a frenzy.
//
//   PARTS(JackpotTrack, Track);                    // { "use": "JackpotTrack", "name": "Track" }
#include "events/teamduel/JackpotManager.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

struct JackpotGift : ui::PartGroup {
  PARTS(rewards::PrizeBox, Box);
  TEXTS(Mark_txt);
};

rewards::PrizeBoxData BoxOf(const JackpotManager::Step& step, int progress);

class JackpotTrack : public ui::PartGroup {
 public:
  using Steps = std::vector<JackpotManager::Step>;
  PARTS(ui::ProgressBar, Bar);
  TEXTS(Coins_txt);
  LIST_OF(JackpotGift, Gifts);

  void Show(const Steps& steps, int progress);
  engine::Task<> Fill(const Steps& steps, int progress);          // as far as the gifts that are shown
  const JackpotGift* GiftAt(const Steps& steps, int mark) const;  // null: it isn't shown

 private:
  float PlaceOf(const Steps& steps, int progress) const;  // a gift is a whole number
  size_t m_first = 0;
};

}  // namespace events
