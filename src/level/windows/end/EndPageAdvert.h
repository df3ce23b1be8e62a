#pragma once
// An advert goes with the page of a won or lost level: before the page comes, or when the player leaves it,
// as the remote configuration says.
//
//   ShowAdvertBefore(EndPage::Failed, [] { ... });     // calls back when it has gone; at once without one
#include <functional>

namespace level {

enum class EndPage { Succeed, Failed };

void PreloadAdvertFor(EndPage page);
void ShowAdvertBefore(EndPage page, const std::function<void()>& then);
void ShowAdvertAfter(EndPage page, const std::function<void()>& then);
bool IsEndPageAdvertShown();  // the level is about to be over, though it doesn't know yet

}  // namespace level
