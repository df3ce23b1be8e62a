#pragma once
// How a window leaves the picture, and how the rest of the screen dims behind it. Only looks: what a window
// does never waits for them.
//
// What dims is the child of the window's root whose name begins with "BlackBack"; what moves is the node
// "Card", or the root itself.
#include <functional>

namespace ui {

class UIViewBase;

class WindowMotion {
 public:
  static void Enter(UIViewBase& view);   // ends a leaving; nothing is dimmed yet
  static void Dim(UIViewBase& view);     // the rest
  static void Finish(UIViewBase& view);  // ends what is under way, as if it were over
  // Calls back when nothing of the window can be seen any more, or when it is destroyed before.
  static void Leave(UIViewBase& view, std::function<void()> gone);
};

}  // namespace ui
