#include "activities/LastPrize.h"

#include "engine/base/Guard.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/ShowAtHome.h"
#include "ui/popups/AutoPopUIManager.h"

namespace activities {

void ShowLastPrize(rewards::RewardList given, int title, engine::Color night, const std::string& look,
                   std::function<void()> onClosed) {
  if (given.empty()) return;
  rewards::UICtrlCommonBoxReward::OpenUI({.RewardDataList = std::move(given),
                                          .TitleStrId = title,
                                          .BoxLook = look.empty() ? "" : rewards::PrizeBox::PicturesOf(look),
                                          .BoxTaps = 0,
                                          .BgColor = night},
                                         std::move(onClosed));
}

namespace {

// Home is cleared of all that waits there when another one takes its place.
class Game {
 public:
  static int Number() {
    static const auto& game = *new Game;
    return game.m_number;
  }

 private:
  Game() {
    core::EventDispatcher::AddListener(ui::event::AutoUIPopCheckClear, engine::On<&Game::OnReplaced>(this));
  }
  void OnReplaced() { ++m_number; }
  int m_number = 0;
};

}  // namespace

ShownAtHome::ShownAtHome(std::function<rewards::RewardList()> unseen, int title)
    : m_unseen(std::move(unseen)), m_title(title), m_game(Game::Number()) {}

ShownAtHome::~ShownAtHome() {
  if (m_game != Game::Number()) return;
  engine::Guarded("prizes for home", [this] {
    rewards::RewardList given = m_unseen();
    if (!given.empty()) rewards::ShowAtHome({.RewardDataList = std::move(given), .TitleStrId = m_title});
  });
}

}  // namespace activities
