#pragma once
// How windows lie, open and end. Tables and the server carry these numbers.
#include "core/NamedEnum.h"

namespace ui {

NAMED_ENUM(ENGUILayer, int, Main = 0, Back = 1, Top = 2, Middle = 3, Max = 999)  // Max: not known

// How a window comes in: not at all, as a card over the picture, or as a whole page.
NAMED_ENUM(CommonPopAnimation, int, none = -1, normal = 0, full = 1)

// What becomes of a window that is destroyed. DontDestroy: it is hidden, and kept. Timer: it is hidden, and
// destroyed 30 seconds later unless it is opened again.
NAMED_ENUM(UIType, int, None = 0, DontDestroy = 1, Destroy = 2, Timer = 3)

// Windows that stay when all others are cleared away; None for ordinary ones.
enum class UIIdentityEnum { None = 0, TAB = 1, USER_PROPERTY = 2, PROGRESS_HUD = 3, OPENING_MOVIE = 4 };

enum class WindowTypeEnum { FullScreen = 0, PopBig = 1, PopMid = 2, PopSmall = 3, Default = 4 };

enum class UIPopDefinitionEnum : int;  // all pop-ups: ui/popups/UIPopDefinitionEnum.h

}  // namespace ui
