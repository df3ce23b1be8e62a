#include "activities/merge/bubbles/UIItemMergeBubbleBar.h"
#include "core/Answers.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.AddItem<UIItemMergeBubbleBar>();
});

const core::Registration<core::Answers> s_answers([](core::Answers&) {
  MergeBubbleServices::SetCurrent(&MergeBubbles::Instance());
});

}  // namespace activities
