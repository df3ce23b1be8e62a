#include "minigames/journey/ConquerGames.h"

namespace minigames {

using engine::CancelToken;
using engine::Task;

namespace {

constexpr int kGift = 911490, kBreaks = 911491, kLeap = 911492;  // sounds

}  // namespace

// A hungry dog, a brook whose bridge lacks planks, a boulder.
template <>
Task<> ConquerGame1::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enAmazed);
  ShowHand(0);
  co_await Conquered(0);

  co_await Block(0, "win", 454);
  co_await Play(enInterested_Walk);
  PanTo(0, 5.9f);
  co_await Walk(1);
  co_await Walk(2);
  co_await Walk(3);
  Rest(enFear);
  co_await Conquered(1);

  co_await Block(1, "win", 456);
  Play(enWalk);
  PanTo(1, 3.9f);
  co_await Walk(4);
  co_await Walk(5);
  Rest(enThink);
  co_await Conquered(2);

  co_await Block(2, "win", 457);
  co_await Play(enHappy_WalkHappy);
  PanToEnd(2.5f);
  co_await Walk(6);
  co_await Walk(7);
  co_await Walk(8);
}

// A squirrel without nuts, a fire, a fallen trunk.
template <>
Task<> ConquerGame2::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enAmazed);
  co_await Conquered(0);

  co_await Block(0, "win", 458);
  co_await Play(enInterested_Walk);
  PanTo(0, 4.4f);
  co_await Walk(1);
  co_await Walk(2);
  co_await Walk(3);
  Rest(enThink);
  co_await Conquered(1);

  co_await Block(1, "win", 459);
  Play(enWalk);
  PanTo(1, 3.6f);
  co_await Walk(4);
  co_await Walk(5);
  Rest(enFear);
  co_await Conquered(2);

  co_await Block(2, "win", 460);
  co_await Play(enHappy_WalkHappy);
  PanToEnd(3);
  co_await Walk(6);
}

// A snake that wants music, a camel that wants water, a rock at the top of the dune.
template <>
Task<> ConquerGame3::Journey(CancelToken) {
  Play(enWalk);
  PlayLoop(461);
  co_await Walk(0);
  Rest(enAmazed);
  co_await Conquered(0);

  StopLoop(461);
  co_await Block(0, "win", 462);
  co_await Play(enInterested_Walk);
  PanTo(0, 5);
  co_await Walk(1);
  Play(enWalkDown3_1);
  PlayLoop(465);
  co_await WalkIn(1, 3);
  Rest(enFear);
  co_await Conquered(1);

  StopLoop(465);
  Block(1, "win", kGift);
  co_await Play(enInterested_Walk);
  PanToEnd(9);
  co_await Walk(4);
  co_await WalkAs(enWalkUp3_3, 5);
  Play(enWalk);
  co_await Walk(6);
  Rest(enThink);
  co_await Conquered(2);

  co_await Block(2, "win", kBreaks);
  co_await Play(enHappy_WalkHappy);
  co_await Walk(7);
}

// A monkey, a tiger, a wall of stone.
template <>
Task<> ConquerGame4::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enAmazed);
  co_await Conquered(0);

  co_await Block(0, "win", 471);
  co_await Play(enInterested_Walk);
  PanTo(0, 5);
  co_await Walk(1);
  PlayLoop(472);
  co_await Walk(2);
  co_await Walk(3);
  Rest(enFear);
  co_await Conquered(1);

  StopLoop(472);
  co_await Block(1, "win", 474);
  Play(enWalk);
  PanToEnd(7);
  co_await Walk(4);
  co_await WalkAs(enWalkDown, 6);
  Rest(enThink);
  co_await Conquered(2);

  co_await Block(2, "win", kBreaks);
  co_await Play(enHappy_WalkHappy);
  co_await Walk(5);
}

// She swims: a shark, an octopus, a whale; then there is sand under her feet.
template <>
Task<> ConquerGame5::Journey(CancelToken) {
  Play(enSwimMove);
  PlayLoop(476);
  co_await WalkIn(1.87f, 0);
  Rest(enSwimIdle);
  co_await Conquered(0);

  StopLoop(476);
  co_await Block(0, "win", 477);
  Play(enSwimMove);
  PanTo(0, 3.7f);
  co_await WalkIn(3.39f, 1);
  Rest(enSwimIdle);
  co_await Conquered(1);

  co_await Block(1, "win", 478);
  Play(enSwimMove);
  PanToEnd(5.7f);
  co_await WalkIn(5.3f, 2);
  Rest(enSwimIdle);
  co_await Conquered(2);

  co_await Block(2, "win", kGift);
  Play(enSwimMove);
  co_await WalkIn(1.4f, 3);
  co_await WalkAs(enWalkUp, 4);
  co_await Play(enHappy_Blink);
}

// By boat: a trunk in the water, a crocodile, a hippo; then ashore.
template <>
Task<> ConquerGame6::Journey(CancelToken) {
  Carry("Boat");
  Play(enBlink);
  co_await Walk(0);
  Rest(enFear);
  co_await Conquered(0);

  co_await Block(0, "win", 507);
  co_await Play(enInterested_Blink);
  PanTo(0, 5);
  co_await Walk(1);
  PlayLoop(509);
  co_await Walk(2);
  Rest(enAmazed);
  co_await Conquered(1);

  StopLoop(509);
  co_await Block(1, "win", 508);
  Play(enBlink);
  PanTo(1, 6);
  co_await Walk(3);
  Rest(enThink);
  co_await Conquered(2);

  co_await Block(2, "win", 510);
  co_await Play(enHappy_Blink);
  PanToEnd(1);
  co_await Walk(4);
  Leave("Boat");
  Play(enWalkHappy);
  co_await Walk(5);
  co_await Walk(6);
}

// She frees a teddy from the ice and carries it to the snowman who has lost it.
template <>
Task<> ConquerGame7::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enThink);
  co_await Conquered(0);

  Block(0, "win", 541);
  co_await Play(enGlacier_Hoehead);
  Play(enWalk);
  PanTo(0, 3.8f);
  co_await Walk(1);
  co_await Walk(2);
  Rest(enAmazed);
  co_await Conquered(1);

  Play(enGlacier_Pickup);
  co_await Block(1, "win", 543);
  Carry("Teddy");
  Play(enGlacier_PickupWalk);
  PanTo(1, 2.9f);
  co_await Walk(3);
  Rest(enGlacier_PickupIdle);
  co_await Conquered(2);

  Leave("Teddy");
  Block(1, "jump");
  Play(enGlacier_PickDown);
  co_await Block(2, "win", 548);
  co_await Play(enHappy_WalkHappy);
  PanToEnd(4);
  co_await Walk(4);
}

// An ox, a rooster, a ram.
template <>
Task<> ConquerGame8::Journey(CancelToken) {
  Play(enWalk);
  PlayLoop(526);
  co_await Walk(0);
  Rest(enInterested_Idle);
  co_await Conquered(0);

  StopLoop(526);
  co_await Block(0, "win", 527);
  Play(enWalk);
  PanTo(0, 5.5f);
  co_await Walk(1);
  PlayLoop(528);
  Rest(enFear);
  co_await Conquered(1);

  StopLoop(528);
  co_await Block(1, "win", 529);
  Play(enWalk);
  PanTo(1, 5);
  co_await Walk(2);
  Rest(enThink);
  co_await Conquered(2);

  co_await Block(2, "win", 530);
  co_await Play(enHappy_WalkHappy);
  PanToEnd(2);
  co_await Walk(3);
}

// A barrier, a cat, a bus without a wheel; it takes her along.
template <>
Task<> ConquerGame9::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enFear);
  co_await Conquered(0);

  co_await Block(0, "win", 519);
  co_await Play(enInterested_Walk);
  PanTo(0, 4);
  co_await Walk(1);
  Rest(enAmazed);
  co_await Conquered(1);

  co_await Block(1, "win", 511);
  Play(enWalk);
  PanTo(1, 4.6f);
  co_await Walk(2);
  Rest(enThink);
  co_await Conquered(2);

  PanToEnd(3);
  co_await Block(2, "win", 520);
  co_await Play(enHappy_WalkHappy);
  co_await Walk(3);
  Girl->GetNode().SetActive(false);  // her face is at its window now
  co_await Block(2, "win2", 525);
}

// A ghost that is afraid of the dark, a brook that she leaps over, a dragon with a cold.
template <>
Task<> ConquerGame10::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enAmazed);
  co_await Conquered(0);

  co_await Block(0, "win", 513);
  co_await Play(enInterested_Walk);
  PanTo(0, 3.5f);
  co_await Walk(1);
  Rest(enFear);
  co_await Conquered(1);

  Block(1, "win", kLeap);
  PanTo(1, 5);
  co_await Leap(enJump10_2, 2, 3);
  Play(enWalk);
  co_await Walk(3);
  Rest(enFear);
  co_await Conquered(2);

  co_await Block(2, "win", 521);
  co_await Play(enHappy_WalkHappy);
  PanToEnd(1.6f);
  co_await Walk(4);
  co_await Walk(5, 0.726f);
  co_await Walk(6, 0.726f);
}

// Balloons carry her over the wood; then an elephant, and a flying saucer that takes her home.
template <>
Task<> ConquerGame11::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enAmazed);
  co_await Conquered(0);

  co_await Block(0, "win", 522);
  Carry("Balloons");
  PanTo(0, 4.5f);
  co_await Leap(enFly11_1, 1, 5);
  Leave("Balloons");
  Block(0, "win2");
  Play(enWalk);
  PlayLoop(516);
  co_await Walk(2);
  Rest(enFear);
  co_await Conquered(1);

  StopLoop(516);
  co_await Block(1, "win", 515);
  Play(enWalk);
  PanToEnd(4);
  co_await Walk(3);
  Rest(enThink);
  co_await Conquered(2);

  Block(2, "win", 523);
  co_await Play(enHappy_WalkHappy);
  co_await Walk(4);
  Girl->GetNode().SetActive(false);
  co_await Block(2, "win2", 524);
}

// A torch against a wall of ice, a slide, a seal and a penguin.
template <>
Task<> ConquerGame12::Journey(CancelToken) {
  Play(enWalk);
  co_await Walk(0);
  Rest(enFear);
  co_await Conquered(0);

  Block(0, "win", 532);
  co_await Play(enGlacier_Torch);
  co_await Play(enInterested_Walk);
  PanTo(0, 7.8f);
  co_await Walk(1);
  co_await WalkAs(enGlacier_Sliding, 2);
  Play(enWalk);
  co_await Walk(3);
  Rest(enAmazed);
  co_await Conquered(1);

  co_await Block(1, "win", 534);
  Play(enWalk);
  PanToEnd(3.8f);
  co_await Walk(4);
  co_await Walk(5);
  Rest(enThink);
  co_await Conquered(2);

  co_await Block(2, "win", 535);
  co_await Play(enHappy_WalkHappy);
  co_await Walk(6);
}

}  // namespace minigames
