#pragma once

namespace ui {

bool IsAnyWindowComing();  // it is open, and unseen until its pictures are here

}  // namespace ui
