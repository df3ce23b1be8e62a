#pragma once
// A box with a prize, on the page of an event: the end of a stage, a door, a landing. Shut, it tells by a tap what
// it holds; ready, it hops and waits to be opened; open, it is empty.
//
//   PARTS(rewards::PrizeBox, Stage1);                                  // { "use": "PrizeBox", "name": "Stage1" }
//   uiview->Stage1->Set({.bundleId = 4501, .look = "gold"});
//   uiview->Stage1->Set({.bundleId = 4502, .look = "silver", .state = PrizeBoxState::Ready,
//                        .onTaken = [this] { Claim(); }});
//   co_await uiview->Stage1->OpenWith(given);                          // that the player has already
//
// The looks are drawn in content/drawings/prize_boxes.svg; a box without one shows its prizes themselves.
#include <functional>
#include <string>
#include <string_view>

#include "engine/loop/Task.h"
#include "engine/motion/Animation.h"
#include "engine/ui/Image.h"
#include "rewards/ui/GUIRewardsDisplay.h"

namespace rewards {

struct SimpleReward;

enum class PrizeBoxState { Shut, Ready, Open };

struct PrizeBoxData {
  int bundleId = 0;
  RewardList rewards = {};           // in place of a bundle
  std::vector<int> alsoInside = {};  // more bundles, of which its tip tells, too
  std::string look;
  PrizeBoxState state = PrizeBoxState::Shut;
  std::function<void()> onTaken = {};      // a ready one was tapped
  std::function<std::string()> says = {};  // above what a shut one holds: "120 points to go"
  int openText = 0;                        // what an open one says to a tap
};

class PrizeBox : public ui::UIItemBase {
 public:
  // By the numbers that tables give them: 421 wood, 422 silver, others gold. Without one (0, 420): no box.
  static std::string LookOf(int boxIconId);
  static std::string LookOfStage(int stage);               // from 1 on: wood, silver, then gold
  static std::string LookOfPlace(int place);               // gold, silver, green; wood for all after these
  static std::string PicturesOf(const std::string& look);  // how the names of its sprites begin
  // Of the gift that a race has promised by a small picture. The red one is what opens anyway, and has none.
  static std::string PicturesOfGift(std::string_view promised);
  void Set(PrizeBoxData data);
  void SetState(PrizeBoxState state);
  PrizeBoxState State() const { return m_data.state; }
  // Its prizes rise out of it; cards are opened after them. Done when all were seen.
  engine::Task<> OpenWith(RewardList given, engine::CancelToken owner);

  PARTS(engine::Animation, Box);
  IMAGES(Body, Lid, Inside);
  NODES(Glow, Tick);
  PARTS(GUIRewardsDisplay, Rewards);  // of one without a look
  BUTTONS(BoxBtn);

 private:
  void OnCreated() override;
  void OnTap();
  float ScaleOfItems() const;
  void PlaceAbove(std::vector<SimpleReward>& items) const;
  PrizeBoxData m_data;
};

}  // namespace rewards
