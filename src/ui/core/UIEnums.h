#pragma once
// How windows lie, open and end. Tables and the server carry these numbers.

namespace ui {

enum class ENGUILayer { Main = 0, Back = 1, Top = 2, Middle = 3, Max = 999 };  // Max: not known

// How a window comes in: not at all, as a card over the picture, or as a whole page.
enum class CommonPopAnimation { none = -1, normal = 0, full = 1 };

// What becomes of a window that is destroyed.
enum class UIType {
  None = 0,
  DontDestroy = 1,  // hidden, and kept
  Destroy = 2,
  Timer = 3,  // hidden, and destroyed 30 seconds later unless it is opened again
};

// Windows that stay when all others are cleared away; None for ordinary ones.
enum class UIIdentityEnum { None = 0, TAB = 1, USER_PROPERTY = 2, PROGRESS_HUD = 3, OPENING_MOVIE = 4 };

enum class WindowTypeEnum { FullScreen = 0, PopBig = 1, PopMid = 2, PopSmall = 3, Default = 4 };

enum class UIPopDefinitionEnum : int;  // all pop-ups: ui/popups/UIPopDefinitionEnum.h

}  // namespace ui
