/*
 * Makes the journeys' components, their goals window and their controller known to the game's
 * lists. Each list is filled by a callback held in a constant at namespace scope, so including
 * nothing and calling nothing is enough. A linker may leave this object out of a static library if
 * nothing else refers to it.
 */
#include "core/Register.h"
#include "minigames/journey/ConquerGames.h"
#include "minigames/journey/ConquerLevelsController.h"
#include "minigames/journey/JourneyBackdrop.h"
#include "minigames/journey/JourneyRow.h"
#include "minigames/journey/UICtrlJourneyGoals.h"
#include "ui/core/WindowList.h"

namespace minigames {

// The names are written out apart from the types, so renaming a class leaves its registered name
// as it was.
const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<ConquerBaseBlocker>("ConquerBaseBlocker");
  components.Add<ConquerGirl>("ConquerGirl");
  components.Add<ConquerLevelMap>("ConquerLevelMap");
  components.Add<ConquerGame1>("ConquerGame1");
  components.Add<ConquerGame2>("ConquerGame2");
  components.Add<ConquerGame3>("ConquerGame3");
  components.Add<ConquerGame4>("ConquerGame4");
  components.Add<ConquerGame5>("ConquerGame5");
  components.Add<ConquerGame6>("ConquerGame6");
  components.Add<ConquerGame7>("ConquerGame7");
  components.Add<ConquerGame8>("ConquerGame8");
  components.Add<ConquerGame9>("ConquerGame9");
  components.Add<ConquerGame10>("ConquerGame10");
  components.Add<ConquerGame11>("ConquerGame11");
  components.Add<ConquerGame12>("ConquerGame12");
  components.Add<JourneyBackdrop>("JourneyBackdrop");
  components.Add<JourneyRow>("JourneyRow");
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlJourneyGoals>();
});

const core::Registration<MiniGameKinds> s_kinds([](MiniGameKinds& kinds) {
  kinds.Add<ConquerLevelsController>();
});

}  // namespace minigames
