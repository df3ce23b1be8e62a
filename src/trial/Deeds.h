#pragma once
// What a player does with the phone, for whoever plays in his place: the start options, RandomPlayer, ShellPlayer.
// Places are pixels from the lower left corner.
//
//   if (const engine::Node* button = FindButton("CloseBtn")) co_await Tap(engine::Canvas::MiddleOnScreen(*button));
#include <string>

#include "engine/base/Math.h"
#include "engine/loop/Task.h"

namespace engine {
class Node;
}

namespace app {

bool IsInReach(const engine::Node& node);  // its middle is in sight, and nothing lies over it
// In reach, if there is one: "CloseBtn", or "Team/MainBtn" where several have the same name.
const engine::Node* FindButton(const std::string& name);
std::string DescribeButtons();  // all that are, and where in a picture
engine::Vec2 FromPicture(engine::Vec2 at);

engine::Task<> Tap(engine::Vec2 at);
engine::Task<> TapBoth(engine::Vec2 first, engine::Vec2 second);  // with two fingers at once
engine::Task<> Drag(engine::Vec2 from, engine::Vec2 to);
void PressBack();
bool FollowGuide();  // taps or drags as its hand does, if there is one
void GoAwayFor(double hours);  // timed events end and others begin meanwhile

// The machine makes so many moves in the level that is open, or until it is over. A film shows the last move from its
// beginning.
engine::Task<> LetMachinePlay(int moves, bool isFilmed = false);

engine::Task<> TakePicture(std::string file);                                   // PNG
engine::Task<> TakeFilm(std::string name, int pictures, float secondsBetween);  // name.01.png and on

}  // namespace app
